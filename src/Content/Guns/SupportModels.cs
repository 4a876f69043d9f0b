/*
 * Registers four templates at load, each a single mesh with one material. Define pairs a name with
 * a method that shapes the mesh, and the method runs only when a template's callback finds no mesh
 * to reuse. Crate and parachute are modelled around a common origin: the lines of the one end at
 * the height where the straps of the other meet, so that height has to change in both. Being
 * single meshes, the models have no parts that could move by themselves, propellers included.
 */
namespace Quellor.Content;

/// <summary>What support from the sky looks like: a case of supplies, its parachute, the plane that drops it, and a guided missile.</summary>
internal static class SupportModels
{
    /// <summary>
    /// Has to be even: the strips alternate between two colours, and with an odd count the last and
    /// the first would be neighbours of the same colour.
    /// </summary>
    private const int Gores = 14;

    private static readonly Color Olive = Color.Hex("#5a6140"), Dark = Color.Hex("#26292b"), Steel = Color.Hex("#7d8388"), Signal = Color.Hex("#d9e04a");
    private static readonly Color Cloth = Color.Hex("#6d7350"), Pale = Color.Hex("#c9c4a4"), Hull = Color.Hex("#6f7a80"), Belly = Color.Hex("#a3acb0"), Glass = Color.Hex("#1b2730");

    /// <summary>
    /// The canopy is a single sheet without thickness, so it has to be drawn from both sides to be
    /// seen from below as well as from above.
    /// </summary>
    private static readonly Material Canopy = new("Parachute") { Smoothness = 0.08f, TwoSided = true };

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define(SupportArt.Crate, Crate, GunMaterials.Polymer);
        Define(SupportArt.Parachute, Parachute, Canopy);
        Define(SupportArt.DropPlane, Plane, GunMaterials.Metal);
        Define(SupportArt.Missile, Missile, GunMaterials.Metal);
    }

    private static void Define(string name, Func<MeshBuilder> shape, Material look)
    {
        // Captured by the callback and so kept between objects: the first one builds the mesh,
        // later ones reuse it, and it is built again where Live() gives null.
        Mesh? mesh = null;
        Templates.Define(name, thing => thing.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh.Live() ?? (mesh = shape().Build(name)), look)));
    }

    /// <summary>A ribbed case with corner guards, latches, straps and a band that is seen from afar.</summary>
    private static MeshBuilder Crate()
    {
        // Heights above the ground: low is the top of the feet, seam the gap between case and lid,
        // top the lid. The parts below are derived from these, but the handles have fixed numbers
        // and don't follow.
        const float wide = 1.1f, deep = 0.8f, low = 0.09f, seam = 0.56f, top = 0.82f;
        var made = new MeshBuilder().Painted(Olive, Olive.Times(1.4f));
        made.BevelBox(new Vector3(0f, (low + seam) * 0.5f, 0f), new Vector3(wide, seam - low, deep), 0.02f);
        made.BevelBox(new Vector3(0f, (seam + top) * 0.5f + 0.006f, 0f), new Vector3(wide + 0.02f, top - seam - 0.006f, deep + 0.02f), 0.03f);
        for (var rib = -2; rib <= 2; rib++)
        {
            // The middle is left free for the signal band, which is 0.16 wide and stands out less
            // than the ribs do.
            if (rib == 0) continue;
            made.BevelBox(new Vector3(rib * 0.19f, (low + seam) * 0.5f, 0f), new Vector3(0.05f, seam - low - 0.08f, deep + 0.03f), 0.008f);
            made.BevelBox(new Vector3(rib * 0.19f, top + 0.006f, 0f), new Vector3(0.05f, 0.02f, deep - 0.12f), 0.006f);
        }

        made.Painted(Signal, Signal.Times(1.15f)).BevelBox(new Vector3(0f, (low + seam) * 0.5f, 0f), new Vector3(0.16f, seam - low - 0.06f, deep + 0.012f), 0.004f);
        made.BevelBox(new Vector3(0f, top + 0.004f, 0f), new Vector3(0.16f, 0.01f, deep - 0.08f), 0.003f);
        made.Painted(Dark, Dark.Times(2f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            made.BevelBox(new Vector3(side * 0.34f, low * 0.5f, 0f), new Vector3(0.13f, low, deep - 0.04f), 0.012f);
            foreach (var end in (ReadOnlySpan<float>)[-1f, 1f])
            {
                made.BevelBox(new Vector3(side * (wide * 0.5f - 0.025f), low + 0.045f, end * (deep * 0.5f - 0.025f)), new Vector3(0.08f, 0.1f, 0.08f), 0.012f);
                made.BevelBox(new Vector3(side * (wide * 0.5f - 0.018f), top - 0.034f, end * (deep * 0.5f - 0.018f)), new Vector3(0.08f, 0.09f, 0.08f), 0.012f);
                // Four straps run from the lid and end in one point at 0.82 + 0.34 = 1.16. The
                // small sphere added last, at 1.17, hides where they join.
                made.Tube([new(side * 0.28f, top, end * 0.36f), new(side * 0.28f, top + 0.09f, end * 0.2f), new(0f, top + 0.34f, 0f)], 0.011f, 6);
            }

            // A handle at each end.
            made.Tube([new(side * 0.56f, 0.36f, -0.13f), new(side * 0.62f, 0.36f, -0.11f), new(side * 0.62f, 0.36f, 0.11f), new(side * 0.56f, 0.36f, 0.13f)], 0.014f, 8);
        }

        made.Painted(Steel, Steel.Times(1.4f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            foreach (var end in (ReadOnlySpan<float>)[-1f, 1f]) made.BevelBox(new Vector3(side * 0.3f, seam, end * (deep * 0.5f + 0.022f)), new Vector3(0.07f, 0.12f, 0.022f), 0.005f);
        return made.Sphere(new Vector3(0f, top + 0.35f, 0f), 0.028f, 10).Occlude(0.2f, 0.5f);
    }

    /// <summary>Fourteen strips of cloth that the air fills, and a line from each seam to the ring over the case.</summary>
    private static MeshBuilder Parachute()
    {
        const int rows = 7, across = 4;
        const float radius = 2.9f, hem = 5.4f, height = 1.7f;
        var made = new MeshBuilder();
        for (var gore = 0; gore < Gores; gore++)
        {
            made.Painted(gore % 2 == 0 ? Cloth : Pale);
            for (var row = 0; row < rows; row++)
                for (var part = 0; part < across; part++)
                {
                    Vector3 a = At(gore, part, row), b = At(gore, part + 1, row), c = At(gore, part + 1, row + 1), d = At(gore, part, row + 1);
                    // The last argument points from the axis at height 4.2, below the whole
                    // canopy, out through the middle of the piece. It therefore faces outwards
                    // everywhere and can't have a length of zero.
                    made.Quad(a, b, c, d, Vector3.Normalize((a + c) * 0.5f - Vector3.UnitY * (hem - 1.2f)));
                }

            // One line for each strip, at its first seam, is enough, as that seam is also the end
            // of the strip before. The lines meet at 1.17, in the ring on top of the crate.
            made.Painted(Dark.Times(1.6f)).Tube([At(gore, 0, 0), new Vector3(0f, 1.17f, 0f)], 0.006f, 4, caps: false);
        }

        return made;

        // From the hem up to the hole in the middle; between the seams the cloth stands out, and its hem hangs lower there.
        Vector3 At(int gore, int part, int row)
        {
            // At the seams fill is 0, so neighbouring strips meet without a gap; in the middle of
            // a strip, part 2 of 4, it is 1.
            var (up, fill) = (row / (float)rows, MathF.Sin(MathF.PI * part / across));
            var (sin, cos) = MathF.SinCos((gore + part / (float)across) * MathF.Tau / Gores);
            // The angle runs from -10.8 degrees at the hem to 84.6 at the top. The hem therefore
            // curls in below the widest point, and as 90 degrees isn't reached, a hole with a
            // radius of about 0.27 stays open: 2.9 * cos(84.6°).
            var lean = Maths.Lerp(-0.12f, 0.94f, up) * MathF.PI * 0.5f;
            // The bulge fades towards the top. At the hem, the middle of a strip stands out by 5.5
            // percent and hangs 0.1 lower than its seams.
            var away = radius * MathF.Cos(lean) * (1f + 0.055f * fill * (1f - up));
            return new Vector3(cos * away, hem + height * MathF.Sin(lean) - 0.1f * fill * (1f - up) * (1f - up), sin * away);
        }
    }

    /// <summary>A high-winged cargo plane with two propellers and an open ramp.</summary>
    private static MeshBuilder Plane()
    {
        var made = new MeshBuilder().Painted(Hull, Hull.Times(1.25f));
        // Centres and radii from nose to tail. Behind z = -2.5 the centres rise while the radii
        // shrink, which lifts the underside towards the tail, where the ramp is put.
        made.Loft([(new(0f, -0.25f, 8.6f), 0.12f), (new(0f, -0.15f, 8.1f), 0.75f), (new(0f, 0f, 6.8f), 1.3f), (new(0f, 0f, 5f), 1.55f), (new(0f, 0f, -2.5f), 1.55f), (new(0f, 0.45f, -5.5f), 1.05f), (new(0f, 0.95f, -8.8f), 0.34f), (new(0f, 1f, -9.2f), 0.1f)], 20);
        // Wings taper outwards and hang on the roof; the tail carries the same in small.
        Wing(made, new Vector3(0f, 1.5f, 0.9f), 11.6f, 2.5f, 1.35f, 0.3f);
        Wing(made, new Vector3(0f, 1.35f, -8.2f), 4.2f, 1.6f, 0.95f, 0.14f);
        made.Skin([new(new Vector3(0f, 1.1f, -7.7f), new Vector3(0.13f, 0f, 0f), new Vector3(0f, 0f, 1.35f), 0.8f), new(new Vector3(0f, 4.2f, -8.7f), new Vector3(0.06f, 0f, 0f), new Vector3(0f, 0f, 0.7f), 0.8f)], 12);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var x = side * 3.9f;
            made.Painted(Hull, Hull.Times(1.25f)).Loft([(new(x, 1.25f, 3.3f), 0.3f), (new(x, 1.25f, 2.9f), 0.46f), (new(x, 1.25f, 0.8f), 0.5f), (new(x, 1.35f, -0.8f), 0.16f)], 14);
            made.Painted(Dark, Dark.Times(2f)).Loft([(new(x, 1.25f, 3.85f), 0.03f), (new(x, 1.25f, 3.6f), 0.15f), (new(x, 1.25f, 3.3f), 0.2f)], 12);
            // Blades reach from 0.1 to 1.6 off the hub's axis, so their roots are hidden in the
            // spinner. The 20 degrees keep them from standing exactly upright.
            for (var blade = 0; blade < 4; blade++)
                made.Push(new Vector3(x, 1.25f, 3.5f), Look.Euler(0f, 0f, blade * 90f + 20f)).BevelBox(new Vector3(0f, 0.85f, 0f), new Vector3(0.17f, 1.5f, 0.035f), 0.01f).Pop();
            made.Painted(Belly).Loft([(new(side * 1.5f, -1f, 2.2f), 0.15f), (new(side * 1.5f, -1f, 1.5f), 0.42f), (new(side * 1.5f, -1f, -1f), 0.42f), (new(side * 1.5f, -0.9f, -1.9f), 0.1f)], 12);
        }

        made.Painted(Glass, Glass.Times(1.6f));
        for (var pane = -2; pane <= 2; pane++) made.Push(new Vector3(0f, 0.62f, 7.05f), Look.Yaw(pane * 24f)).BevelBox(new Vector3(0f, 0f, 0.92f), new Vector3(0.36f, 0.34f, 0.06f), 0.02f).Pop();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var window = 0; window < 5; window++) made.Cylinder(new Vector3(side * 1.5f, 0.45f, 3.6f - window * 1.2f), new Vector3(side * 1.535f, 0.45f, 3.6f - window * 1.2f), 0.15f, 12);
        return made.Painted(Dark).Push(new Vector3(0f, -1.12f, -3.4f), Look.Euler(20f, 0f)).BevelBox(Vector3.Zero, new Vector3(1.9f, 0.09f, 2.6f), 0.02f).Pop().Occlude(0.8f, 0.45f);
    }

    /// <summary>
    /// Spans a skin between a section at the root and a smaller one at the tip, for both sides. The
    /// tip rises by 0.6 of the thickness and moves back by a fifth of the difference in chord: for
    /// the main wing 0.18 up and 0.23 back.
    /// </summary>
    private static void Wing(MeshBuilder onto, Vector3 root, float half, float chord, float tip, float thick)
    {
        // The chord vector changes sign along with the direction of the span. Chord, thickness and
        // span thus keep the same handedness on both sides; without it, one half would be wound
        // the other way round from its twin.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            onto.Skin([
                new(root, new Vector3(0f, 0f, side * chord * 0.5f), new Vector3(0f, thick * 0.5f, 0f), 0.55f),
                new(root + new Vector3(side * half, thick * 0.6f, -(chord - tip) * 0.2f), new Vector3(0f, 0f, side * tip * 0.5f), new Vector3(0f, thick * 0.22f, 0f), 0.55f)], 16);
    }

    /// <summary>A long body with a seeker of glass, small wings before the middle and fins at the end.</summary>
    private static MeshBuilder Missile()
    {
        // Lathe turns its profiles around y, so the missile is modelled upright and this frame
        // lays it along z. It has to stay pushed until the last part is added, which is why its
        // Pop stands at the end.
        var made = new MeshBuilder().Push(Vector3.Zero, Look.Euler(90f, 0f));
        made.Painted(Belly, Belly.Times(1.2f)).Lathe([new(0f, -1.05f), new(0.075f, -1.05f), new(0.088f, -1.0f), new(0.088f, 0.78f), new(0.082f, 0.88f), new(0.066f, 0.97f), new(0f, 0.97f)], 20);
        made.Painted(Glass, Glass.Times(2f)).Lathe([new(0f, 0.97f), new(0.064f, 0.97f), new(0.052f, 1.02f), new(0.028f, 1.052f), new(0f, 1.06f)], 18);
        made.Painted(Signal).Cylinder(new Vector3(0f, 0.56f, 0f), new Vector3(0f, 0.61f, 0f), 0.0885f, 20);
        made.Painted(Dark).Cylinder(new Vector3(0f, -0.42f, 0f), new Vector3(0f, -0.40f, 0f), 0.0887f, 20).Cylinder(new Vector3(0f, -1.09f, 0f), new Vector3(0f, -1.04f, 0f), 0.06f, 16, endRadius: 0.05f);
        made.Painted(Steel, Steel.Times(1.4f));
        for (var fin = 0; fin < 4; fin++)
        {
            // A second frame within the first, turned around the missile's own axis, sets the fins
            // in a diagonal cross. They start 0.085 from the axis, 3 mm inside the body of 0.088,
            // so no gap shows at the root.
            made.Push(Vector3.Zero, Look.Yaw(fin * 90f + 45f));
            made.BevelBox(new Vector3(0.17f, -0.9f, 0f), new Vector3(0.17f, 0.2f, 0.008f), 0.003f).BevelBox(new Vector3(0.15f, 0.2f, 0f), new Vector3(0.13f, 0.26f, 0.008f), 0.003f);
            made.Pop();
        }

        return made.Pop().Occlude(0.1f, 0.4f);
    }
}
