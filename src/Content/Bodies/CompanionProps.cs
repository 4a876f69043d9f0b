/*
 * Shapes in code what companions hold or carry and registers it as templates. Register gives
 * Define a name, a shape method, a material and a list of named points; Define adds the mesh and
 * turns each point into an empty child object. The points are worked out from the measures in the
 * shape methods, so a handle or muzzle moved there has to be moved in Register as well. Both
 * shields share one shape and differ in the colour of the band; Barrel serves the two launchers.
 */
namespace Quellor.Content;

/// <summary>What companions carry in their hands or on their backs, each by the name under which the game finds it. Grips are at the origin, muzzles ahead.</summary>
internal static class CompanionProps
{
    private static readonly Color Sand = Color.Hex("#a8976c"), Dark = Color.Hex("#25272a"), Gunmetal = Color.Hex("#3b4045"), Olive = Color.Hex("#5a6140"), Brass = Color.Hex("#b98a3c"), Signal = Color.Hex("#b3e614");
    private static readonly Color Case = Color.Hex("#1f7a35"), Lid = Color.Hex("#165a27"), White = Color.Hex("#f0f0e6");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        // Grip is the middle of the handle: BallisticShield runs it from -0.05 to 0.13 in height,
        // so 0.04, at x 0.02 and z -0.0975.
        Define("BallisticShield", () => BallisticShield(Color.Hex("#f2c759")), GunMaterials.Polymer, ("Grip", new(0.02f, 0.04f, -0.0975f)));
        Define("TeamShield", () => BallisticShield(Color.Hex("#2f7bf0")), GunMaterials.Polymer, ("Grip", new(0.02f, 0.04f, -0.0975f)));
        // The barrel starts at 0.20 and is 0.32 long, so its mouth is at 0.52 and the muzzle 0.01
        // ahead. Its height of 0.075 less the 0.055 by which the whole shape is lowered makes
        // 0.02.
        Define("CompanionGrenadeLauncher", GrenadeLauncher, GunMaterials.Metal, ("Socket_Muzzle", new(0f, 0.02f, 0.53f)), ("Socket_GripL", new(0f, -0.055f, 0.27f)));
        // The mouth of the sleeve that Barrel adds: 0.70 and 0.08 of length make 0.78.
        Define("AirLauncher", AirLauncher, GunMaterials.Metal, ("Muzzle", new(0f, 0f, 0.78f)));
        Define("RepairTorch", RepairTorch, GunMaterials.Metal, ("Nozzle", new(0f, 0.045f, 0.25f)));
        Define("MedkitCase", MedkitCase, GunMaterials.Polymer);
    }

    private static void Define(string name, Func<MeshBuilder> shape, Material look, params (string Name, Vector3 At)[] points)
    {
        Mesh? mesh = null;
        Templates.Define(name, thing =>
        {
            // The mesh is built when Live finds none; the assignment inside the fallback keeps it
            // for the next call, so one name doesn't build it twice while it lives.
            thing.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh.Live() ?? (mesh = shape().Occlude(0.05f, 0.5f).Build(name)), look));
            foreach (var point in points) new SceneObject(point.Name, thing.Transform).Transform.LocalPosition = point.At;
        });
    }

    /// <summary>As tall as a crouching man, with wings, a slit to look through, and a word on its band.</summary>
    /// <param name="band">Across the front, for all to see whose he is.</param>
    private static MeshBuilder BallisticShield(Color band)
    {
        var made = new MeshBuilder().Painted(Sand, Sand.Times(1.35f));
        // The lower plate ends at 0.42 and the upper begins at 0.53, which leaves the slit open
        // between them.
        made.BevelBox(new Vector3(0f, -0.125f, 0f), new Vector3(0.44f, 1.09f, 0.045f), 0.012f).BevelBox(new Vector3(0f, 0.625f, 0f), new Vector3(0.44f, 0.19f, 0.045f), 0.012f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            made.BevelBox(new Vector3(0.185f * side, 0.475f, 0f), new Vector3(0.07f, 0.14f, 0.045f), 0.01f);
            made.Push(new Vector3(0.272f * side, 0.02f, -0.026f), Look.Yaw(24f * side)).BevelBox(Vector3.Zero, new Vector3(0.13f, 1.38f, 0.04f), 0.012f).Pop();
        }

        // The pane is 0.31 by 0.12 in an opening of 0.30 by 0.11, so its rim is buried in the
        // plates around it.
        made.Painted(Color.Hex("#1b2a33"), Color.Hex("#5f8296")).BevelBox(new Vector3(0f, 0.475f, 0f), new Vector3(0.31f, 0.12f, 0.026f), 0.006f);
        made.Painted(Dark, Dark.Times(2.2f));
        foreach (var y in (ReadOnlySpan<float>)[0.412f, 0.538f]) made.BevelBox(new Vector3(0f, y, 0.022f), new Vector3(0.35f, 0.026f, 0.020f), 0.005f);
        foreach (var x in (ReadOnlySpan<float>)[-0.162f, 0.162f]) made.BevelBox(new Vector3(x, 0.475f, 0.022f), new Vector3(0.026f, 0.15f, 0.020f), 0.005f);
        for (var i = 0; i < 4; i++)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) made.Cylinder(new Vector3(0.19f * side, -0.60f + i * 0.27f, 0.02f), new Vector3(0.19f * side, -0.60f + i * 0.27f, 0.031f), 0.013f, 6);
        made.Painted(band).BevelBox(new Vector3(0f, 0.285f, 0.024f), new Vector3(0.40f, 0.10f, 0.008f), 0.002f);
        // The band's front lies at 0.028, so the word is set just ahead of it, and turned half
        // round to be read from the front.
        made.Painted(Dark).Push(new Vector3(0f, 0.285f, 0.029f), Look.Yaw(180f)).Append(Lettering.Word("ESCORT", 0.068f, 0.002f)).Pop();
        return made.Painted(Dark).Cylinder(new Vector3(0.02f, -0.05f, -0.0975f), new Vector3(0.02f, 0.13f, -0.0975f), 0.018f, 8).BevelBox(new Vector3(0.02f, 0.14f, -0.06f), new Vector3(0.04f, 0.03f, 0.08f), 0.006f).BevelBox(new Vector3(0.02f, -0.06f, -0.06f), new Vector3(0.04f, 0.03f, 0.08f), 0.006f);
    }

    /// <summary>A drum of six, a fat barrel, a fore grip and a stock.</summary>
    private static MeshBuilder GrenadeLauncher()
    {
        // Stays in force for the whole gun and is popped in the return line, so heights below are
        // 0.055 more than in the finished prop.
        var made = new MeshBuilder().Painted(Dark, Dark.Times(2f)).Push(new Vector3(0f, -0.055f, 0f), Quaternion.Identity);
        made.BevelBox(new Vector3(0f, 0.075f, -0.02f), new Vector3(0.055f, 0.075f, 0.20f), 0.012f).BevelBox(new Vector3(0f, 0.03f, -0.27f), new Vector3(0.045f, 0.13f, 0.05f), 0.012f);
        made.Cylinder(new Vector3(0f, 0.06f, -0.27f), new Vector3(0f, 0.075f, -0.10f), 0.019f, 8);
        made.Push(new Vector3(0f, -0.005f, -0.01f), Look.Euler(14f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.038f, 0.12f, 0.05f), 0.012f).Pop();
        made.BevelBox(new Vector3(0f, 0.018f, 0.290f), new Vector3(0.046f, 0.084f, 0.14f), 0.016f).BevelBox(new Vector3(0f, 0.145f, 0.05f), new Vector3(0.022f, 0.045f, 0.14f), 0.006f);
        // All of it is darker than any plate or cloth that it is carried before; a band tells where the drum is.
        made.Painted(Gunmetal, Gunmetal.Times(1.8f)).Cylinder(new Vector3(0f, 0.065f, 0.07f), new Vector3(0f, 0.065f, 0.21f), 0.086f, 12);
        made.Painted(Color.Hex("#ff9438")).Cylinder(new Vector3(0f, 0.065f, 0.182f), new Vector3(0f, 0.065f, 0.196f), 0.091f, 12);
        made.Painted(Brass, Brass.Times(1.3f));
        for (var i = 0; i < 6; i++)
        {
            // Six rounds on a circle of 0.054, 60 degrees apart: number 0 lies at x 0.054 and
            // height 0.065, number 1 at 0.027 and 0.112. Neighbours are 0.054 apart and 0.042
            // wide, so they don't touch.
            var at = new Vector3(MathF.Cos(i * MathF.Tau / 6f) * 0.054f, 0.065f + MathF.Sin(i * MathF.Tau / 6f) * 0.054f, 0.07f);
            made.Cylinder(at - Vector3.UnitZ * 0.012f, at, 0.021f, 8);
        }

        return Barrel(made.Painted(Gunmetal, Gunmetal.Times(1.8f)), new Vector3(0f, 0.075f, 0.20f), 0.32f, 0.032f, 0.026f).Pop();
    }

    /// <summary>A pipe along z that one can look into.</summary>
    private static MeshBuilder Barrel(MeshBuilder onto, Vector3 from, float length, float radius, float bore)
    {
        // Lathe spins a profile about y, so the quarter turn lays that axis along +z. The outline
        // goes up the outside and then inwards to the bore.
        onto.Push(from, Look.Euler(90f, 0f)).Lathe([new(radius, 0f), new(radius, length), new(bore, length)], 14);
        // The inside goes back from the mouth to half the length and closes at the axis: 0.16 deep
        // for a length of 0.32. The builder is left on this near black, so paint again before
        // adding more.
        return onto.Painted(Color.Hex("#08090a")).Lathe([new(bore, length), new(bore, length * 0.5f), new(0f, length * 0.5f)], 14).Pop();
    }

    /// <summary>A tube as long as a leg, with a sight and a box of cold gas.</summary>
    private static MeshBuilder AirLauncher()
    {
        var made = new MeshBuilder().Painted(Olive.Times(0.8f), Olive.Times(1.3f)).Cylinder(new Vector3(0f, 0f, -0.56f), new Vector3(0f, 0f, 0.74f), 0.058f, 14);
        made.Painted(Dark, Dark.Times(2f));
        made.Cylinder(new Vector3(0f, 0f, -0.58f), new Vector3(0f, 0f, -0.52f), 0.074f, 14).BevelBox(new Vector3(0f, -0.105f, 0.10f), new Vector3(0.04f, 0.12f, 0.05f), 0.012f).BevelBox(new Vector3(0f, -0.085f, 0.32f), new Vector3(0.07f, 0.08f, 0.16f), 0.014f);
        made.BevelBox(new Vector3(-0.095f, 0.045f, 0.14f), new Vector3(0.07f, 0.10f, 0.16f), 0.014f);
        made.Painted(Signal).Cylinder(new Vector3(0f, 0f, 0.44f), new Vector3(0f, 0f, 0.49f), 0.061f, 14).Cylinder(new Vector3(0f, 0f, -0.40f), new Vector3(0f, 0f, -0.37f), 0.061f, 14);
        // The sleeve covers the last 0.04 of the tube and juts 0.04 beyond it.
        return Barrel(made.Painted(Dark, Dark.Times(2f)), new Vector3(0f, 0f, 0.70f), 0.08f, 0.074f, 0.056f);
    }

    private static MeshBuilder RepairTorch()
    {
        var made = new MeshBuilder().Painted(Dark, Dark.Times(2f)).BevelBox(Vector3.Zero, new Vector3(0.034f, 0.12f, 0.045f), 0.01f);
        made.Painted(Color.Hex("#c9702c"), Color.Hex("#e69a55")).BevelBox(new Vector3(0f, 0.055f, 0.03f), new Vector3(0.046f, 0.05f, 0.13f), 0.012f).Cylinder(new Vector3(0f, -0.055f, -0.005f), new Vector3(0f, -0.15f, -0.02f), 0.028f, 9);
        return made.Painted(Brass, Brass.Times(1.4f)).Cylinder(new Vector3(0f, 0.055f, 0.09f), new Vector3(0f, 0.045f, 0.25f), 0.010f, 7);
    }

    /// <summary>Green with a white cross, the handle towards whoever carries it.</summary>
    private static MeshBuilder MedkitCase()
    {
        var made = new MeshBuilder().Painted(Case, Case.Times(1.4f)).BevelBox(new Vector3(0f, 0.06f, 0f), new Vector3(0.36f, 0.12f, 0.25f), 0.014f);
        made.Painted(Lid, Lid.Times(1.5f)).BevelBox(new Vector3(0f, 0.108f, 0f), new Vector3(0.37f, 0.026f, 0.26f), 0.008f);
        // The two bars cross at one height and start at 0.1205, just under the lid's top at 0.121,
        // so they seem laid on it without a gap.
        made.Painted(White).Box(new Vector3(0f, 0.1235f, 0f), new Vector3(0.05f, 0.006f, 0.17f)).Box(new Vector3(0f, 0.1235f, 0f), new Vector3(0.17f, 0.006f, 0.05f));
        made.Painted(Dark, Dark.Times(2f)).BevelBox(new Vector3(0f, 0.075f, -0.133f), new Vector3(0.13f, 0.022f, 0.02f), 0.005f);
        foreach (var x in (ReadOnlySpan<float>)[-0.12f, 0.12f]) made.Box(new Vector3(x, 0.095f, -0.128f), new Vector3(0.03f, 0.04f, 0.012f));
        return made;
    }
}
