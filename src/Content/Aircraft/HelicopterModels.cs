/*
 * Builds four helicopters and one rocket from code and registers a builder method for each under
 * its art name. A helicopter's builder first gathers the fixed hull in the model's body, using the
 * shared shapes of HelicopterParts, then calls Occlude on it, and last adds rotors and other named
 * parts that are placed separately. Names added without a mesh mark places such as lamps, exhausts
 * and rocket pods. Forward is +z, up is +y and left is -x. Paint is a state of the mesh builder
 * that stays until it is changed, so the order of the calls decides the colours.
 */
using static Quellor.Content.AircraftPaint;
using static Quellor.Content.HelicopterParts;

namespace Quellor.Content;

/// <summary>Four helicopters that one tells apart against the sky.</summary>
internal static class HelicopterModels
{
    private static readonly Color Slate = Color.Hex("#566059"), SlateDark = Color.Hex("#3d4541"), Sand = Color.Hex("#8a7350"), SandDark = Color.Hex("#5d4d38");
    private static readonly Color Faded = Color.Hex("#6f8058"), Cream = Color.Hex("#cbbf95"), Night = Color.Hex("#343a41"), Copper = Color.Hex("#96603f"), Amber = Color.Hex("#e0912b");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        AircraftModel.Define(AircraftArt.Gunship, Gunship);
        AircraftModel.Define(AircraftArt.RocketGunship, RocketGunship);
        AircraftModel.Define(AircraftArt.MilitiaChopper, Militia);
        AircraftModel.Define(AircraftArt.Transport, Transport);
        AircraftModel.Define(AircraftArt.Rocket, Rocket);
    }

    /// <summary>Slim, two seats one behind the other, stub wings, and a gun that turns under its chin.</summary>
    private static AircraftModel Gunship()
    {
        var model = new AircraftModel();
        var made = model.Body;
        // The ribs run from the nose at z 6.15 to the tail at -7.2, and the skin joins them in
        // list order. A rib out of order would fold the hull back over itself. Width and height
        // are half sizes, so the rib at 2.4 is 1.28 wide.
        made.Plated(Slate).Skin([
            Rib(6.15f, -0.42f, 0.16f, 0.14f), Rib(5.85f, -0.4f, 0.36f, 0.33f), Rib(5.1f, -0.3f, 0.53f, 0.5f), Rib(3.9f, -0.14f, 0.6f, 0.68f), Rib(2.4f, 0.02f, 0.64f, 0.84f),
            Rib(0.8f, 0.04f, 0.7f, 0.96f), Rib(-1.1f, 0.06f, 0.7f, 0.94f), Rib(-2.4f, 0.2f, 0.52f, 0.7f), Rib(-3.3f, 0.34f, 0.32f, 0.42f), Rib(-6.6f, 0.56f, 0.19f, 0.25f), Rib(-7.2f, 0.6f, 0.14f, 0.19f)], 24);
        // The front edge of the glass tops out at 0.16 + 0.08 = 0.24, almost level with the hull
        // there, so the canopy seems to grow out of the nose.
        made.Glazed().Skin([Rib(4.95f, 0.16f, 0.2f, 0.08f), Rib(4.55f, 0.34f, 0.42f, 0.3f, 0.55f), Rib(3.85f, 0.5f, 0.46f, 0.4f, 0.55f), Rib(3.3f, 0.5f, 0.44f, 0.38f, 0.55f)], 18);
        // The second canopy starts at z 3.32, a little ahead of where the first ends at 3.3, so no
        // slit opens between them. It also starts higher, with its top at 1.06 against 0.88, which
        // makes the step between the two seats.
        made.Skin([Rib(3.32f, 0.76f, 0.4f, 0.3f, 0.55f), Rib(2.85f, 0.9f, 0.46f, 0.42f, 0.55f), Rib(2.0f, 0.92f, 0.47f, 0.42f, 0.55f), Rib(1.35f, 0.82f, 0.42f, 0.24f, 0.4f)], 18);
        made.Plated(SlateDark);
        // Each entry becomes an arch of five points across the glass, with its peak set slightly
        // above it. At z 2.85 the glass peaks at 0.9 + 0.42 = 1.32 and the arch at 1.34, so the
        // frame has to be moved when the canopy ribs are.
        foreach (var (z, top, wide) in (ReadOnlySpan<(float, float, float)>)[(4.5f, 0.66f, 0.4f), (3.3f, 0.92f, 0.45f), (2.85f, 1.34f, 0.45f), (1.95f, 1.36f, 0.46f)])
            made.Tube([new(-wide, top - 0.42f, z), new(-wide * 0.86f, top - 0.12f, z), new(0f, top, z), new(wide * 0.86f, top - 0.12f, z), new(wide, top - 0.42f, z)], 0.03f, 6);

        // The spine that carries mast and engines.
        made.Plated(Slate).Skin([Rib(1.5f, 0.95f, 0.24f, 0.1f), Rib(0.9f, 1.1f, 0.42f, 0.26f), Rib(-0.8f, 1.12f, 0.42f, 0.27f), Rib(-2.4f, 0.8f, 0.2f, 0.16f)], 16);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Turbine(made, new(side * 0.82f, 0.72f, 0.95f), 1.95f, 0.36f, SlateDark);
            // Turbine leaves the builder in Rubber and Wing sets no paint of its own, so without
            // this line the wing would take the colour of the engine's last piece. The same goes
            // for the paint set after Wheel, which ends in Steel.
            made.Plated(Slate);
            // The root lies at x 0.6, inside a hull that is 0.7 wide to each side here, so the
            // open joint is hidden. The tip is lower than the root, which gives the wing its
            // droop.
            Wing(made, new(side * 0.6f, -0.12f, 0.35f), new(side * 2.35f, -0.24f, 0.2f), 1.25f, 0.85f, 0.2f);
            made.Plated(Red).BevelBox(new(side * 2.38f, -0.24f, 0.2f), new(0.07f, 0.13f, 0.9f), 0.02f);
            made.Plated(SlateDark).BevelBox(new(side * 1.3f, -0.34f, 0.3f), new(0.1f, 0.2f, 0.6f), 0.02f).BevelBox(new(side * 2f, -0.38f, 0.25f), new(0.1f, 0.2f, 0.6f), 0.02f);
            RocketPod(made, new(side * 1.3f, -0.62f, 0.4f), 0.2f, 1.5f, 6, SlateDark);
            // A fuel tank outside.
            made.Plated(Slate).Loft([(new(side * 2f, -0.64f, 1.15f), 0.03f), (new(side * 2f, -0.64f, 0.8f), 0.16f), (new(side * 2f, -0.64f, -0.25f), 0.17f), (new(side * 2f, -0.64f, -0.75f), 0.05f)], 14);
            Wheel(made, new(side * 0.55f, -0.5f, 2.3f), new(side * 1.05f, -1.32f, 2.1f), 0.3f);
            made.Plated(Slate);
            Wing(made, new(side * 0.12f, 0.62f, -6.35f), new(side * 1.55f, 0.66f, -6.5f), 0.75f, 0.5f, 0.1f);
        }

        Wheel(made, new(0f, 0.4f, -6.3f), new(0f, -0.25f, -6.7f), 0.2f);
        made.Plated(Slate).Skin([Fin(0.55f, -6.85f, 0.8f), Fin(1.5f, -7.2f, 0.6f), Fin(2.35f, -7.5f, 0.42f)], 14);
        // The band is a slightly larger slice of the fin just built. At height 2.0 the fin's own
        // values work out at z -7.376 and chord 0.494, and the band uses -7.375 and 0.515 with
        // 1.06 times the thickness, so it lies over the surface. Changing the fin means working
        // these out again.
        made.Plated(Red).Skin([Fin(2.0f, -7.375f, 0.515f, 1.06f), Fin(2.18f, -7.44f, 0.47f, 1.06f)], 14);
        made.Plated(Dark).Cylinder(new(0f, 1.2f, -0.1f), new(0f, 1.78f, -0.1f), 0.13f, 12).Cylinder(new(0f, 1.42f, -0.1f), new(0f, 1.5f, -0.1f), 0.28f, 14);
        // Eyes above the gun.
        made.Plated(SlateDark).Ellipsoid(new(0f, -0.5f, 6.12f), new(0.27f, 0.25f, 0.27f), 16).Glazed().Ellipsoid(new(-0.09f, -0.48f, 6.32f), new(0.09f, 0.09f, 0.08f), 10).Ellipsoid(new(0.11f, -0.5f, 6.33f), new(0.06f, 0.06f, 0.06f), 10);
        made.Occlude(0.5f, 0.5f);

        // Turret and gun get builders of their own, each drawn around its own pivot, because they
        // turn apart from the hull.
        var turret = new MeshBuilder().Plated(SlateDark).Cylinder(new(0f, 0f, 0f), new(0f, 0.2f, 0f), 0.3f, 16).Ellipsoid(new(0f, -0.06f, 0f), new(0.27f, 0.22f, 0.3f), 16);
        var gun = new MeshBuilder().Plated(Dark).BevelBox(new(0f, 0f, 0.12f), new(0.2f, 0.2f, 0.55f), 0.04f).Cylinder(new(0f, 0f, 0.38f), new(0f, 0f, 0.52f), 0.1f, 14);
        for (var barrel = 0; barrel < 3; barrel++)
        {
            // A third of a full turn lies between barrels. Their centres are about 0.087 apart on
            // a circle of radius 0.05, more than the 0.052 that two barrels take up, so they stay
            // separate.
            var (sin, cos) = MathF.SinCos(barrel * MathF.Tau / 3f);
            gun.Cylinder(new(cos * 0.05f, sin * 0.05f, 0.5f), new(cos * 0.05f, sin * 0.05f, 1.5f), 0.026f, 8);
        }

        // The clamp's radius of 0.09 encloses the barrels, whose outer edge is at 0.05 + 0.026 =
        // 0.076.
        gun.Plated(Steel).Cylinder(new(0f, 0f, 1.36f), new(0f, 0f, 1.42f), 0.09f, 14);
        // Gun rides on the turret and the muzzle on the gun, so their offsets add up: at rest the
        // muzzle is at y -1.02 - 0.12 = -1.14 and z 4.75 + 1.55 = 6.3. The pod markers sit 0.05
        // ahead of the pods' front faces at z 1.15 and must follow if the pods move. The main
        // rotor reaches back to z -6.0 and the tail rotor forward to -6.05, so neither radius has
        // room to grow.
        return model.Add(AircraftArt.MainRotor, new(0f, 1.84f, -0.1f), Rotor(4, 5.9f, 0.42f, Amber))
            .Add(AircraftArt.TailRotor, new(-0.3f, 1.55f, -7.25f), Rotor(4, 1.2f, 0.2f, Red), Sideways)
            .Add(AircraftArt.Turret, new(0f, -1.02f, 4.75f), turret)
            .Add(AircraftArt.Gun, new(0f, -0.12f, 0f), gun, on: AircraftArt.Turret)
            .Add(AircraftArt.Muzzle, new(0f, 0f, 1.55f), on: AircraftArt.Gun)
            .Add(AircraftArt.PodLeft, new(-1.3f, -0.62f, 1.2f)).Add(AircraftArt.PodRight, new(1.3f, -0.62f, 1.2f))
            .Add(AircraftArt.Lamp, new(0f, -0.85f, 5.65f)).Add(AircraftArt.Beacon, new(0f, 2.45f, -7.5f)).Add(AircraftArt.Exhaust, new(0f, 0.9f, -1.2f));
    }

    /// <summary>
    /// Here chord is the reach to each side of z, not the whole length: 0.8 at z -6.85 spans -6.05
    /// to -7.65. Wing in HelicopterParts halves its chord, so numbers can't be carried over from
    /// one to the other.
    /// </summary>
    private static MeshBuilder.Section Fin(float y, float z, float chord, float thick = 1f) => new(new Vector3(0f, y, z), new Vector3(0f, 0f, chord), new Vector3(0.07f * thick, 0f, 0f), 0.4f);

    /// <summary>Broad and low, its crew side by side, two pods of rockets on each drooping wing, two fins and a tail rotor in a ring.</summary>
    private static AircraftModel RocketGunship()
    {
        var model = new AircraftModel();
        var made = model.Body;
        made.Plated(Sand).Skin([
            Rib(5.0f, -0.5f, 0.3f, 0.16f), Rib(4.6f, -0.42f, 0.78f, 0.4f, 0.5f), Rib(3.7f, -0.22f, 1.0f, 0.68f, 0.55f), Rib(2.2f, 0f, 1.1f, 0.95f, 0.6f), Rib(0f, 0.05f, 1.14f, 1.04f, 0.6f),
            Rib(-2.2f, 0.1f, 1.02f, 0.94f, 0.55f), Rib(-3.6f, 0.36f, 0.56f, 0.52f), Rib(-5.6f, 0.58f, 0.32f, 0.32f), Rib(-6.5f, 0.62f, 0.24f, 0.24f)], 26);
        made.Glazed().Skin([Rib(4.35f, 0.02f, 0.6f, 0.1f, 0.5f), Rib(3.75f, 0.36f, 0.88f, 0.4f, 0.6f), Rib(2.9f, 0.58f, 0.98f, 0.5f, 0.65f), Rib(2.1f, 0.68f, 0.95f, 0.42f, 0.6f)], 20);
        made.Plated(SandDark).Tube([new(0f, 0.08f, 4.36f), new(0f, 0.76f, 3.75f), new(0f, 1.09f, 2.9f), new(0f, 1.11f, 2.1f)], 0.045f, 6);
        // The peak of each arch follows the slope of the glass: 1.1 at z 2.2, and 1.1 - 1.1 * 0.13
        // = 0.957 at z 3.3, where the glass has dropped to about 0.93.
        foreach (var z in (ReadOnlySpan<float>)[3.3f, 2.2f]) made.Tube([new(-0.98f, 0.35f, z), new(-0.86f, 0.86f, z), new(0f, 1.1f - (z - 2.2f) * 0.13f, z), new(0.86f, 0.86f, z), new(0.98f, 0.35f, z)], 0.04f, 6);
        made.Plated(Sand).Skin([Rib(2.2f, 1f, 0.5f, 0.14f), Rib(1.4f, 1.2f, 0.72f, 0.32f, 0.55f), Rib(-1.4f, 1.2f, 0.7f, 0.32f, 0.55f), Rib(-3f, 0.85f, 0.3f, 0.16f)], 18);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Turbine(made, new(side * 0.72f, 1.22f, 1.75f), 2.3f, 0.34f, SandDark);
            made.Plated(Sand);
            Wing(made, new(side * 1f, 0.3f, 0.1f), new(side * 3.1f, -0.32f, -0.2f), 1.7f, 1.15f, 0.26f);
            made.Plated(Amber).BevelBox(new(side * 3.13f, -0.33f, -0.2f), new(0.08f, 0.3f, 1.2f), 0.03f);
            // The pairs give the distance from the middle and a height close to the wing's at that
            // point, lower further out because the wing droops. From that height y, the pylon runs
            // from y - 0.03 down to y - 0.29 and the pod's top is at y - 0.25, so wing, pylon and
            // pod overlap and leave no gaps.
            foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(1.75f, 0.02f), (2.6f, -0.2f)])
            {
                made.Plated(SandDark).BevelBox(new(side * x, y - 0.16f, 0f), new(0.12f, 0.26f, 0.7f), 0.02f);
                RocketPod(made, new(side * x, y - 0.58f, 0.15f), 0.33f, 2.1f, 7, SandDark);
            }

            Wheel(made, new(side * 0.85f, -0.75f, 0.3f), new(side * 1.25f, -1.4f, 0.1f), 0.36f);
            made.Plated(Sand);
            Wing(made, new(side * 0.2f, 0.66f, -5.9f), new(side * 1.75f, 0.72f, -6f), 0.95f, 0.8f, 0.12f);
            made.Skin([Plate(side, -0.05f, 0.42f), Plate(side, 0.72f, 0.62f), Plate(side, 1.75f, 0.4f)], 14);
            made.Plated(Amber).Skin([Plate(side, 1.42f, 0.475f, 1.1f), Plate(side, 1.58f, 0.44f, 1.1f)], 14);
        }

        Wheel(made, new(0f, -0.5f, 3.6f), new(0f, -1.35f, 3.7f), 0.28f);
        // The ring that the tail rotor turns in.
        made.Plated(Sand).Push(new(0f, 0.72f, -7.25f), Sideways).Lathe([new(0.72f, -0.15f), new(0.94f, -0.13f), new(1.0f, 0f), new(0.94f, 0.13f), new(0.72f, 0.15f), new(0.68f, 0f), new(0.72f, -0.15f)], 28).Pop();
        made.Plated(SandDark).Cylinder(new(0f, 1.3f, 0.1f), new(0f, 1.86f, 0.1f), 0.17f, 12).Cylinder(new(0f, 1.54f, 0.1f), new(0f, 1.62f, 0.1f), 0.36f, 14);
        made.Plated(SandDark).Ellipsoid(new(0f, -0.78f, 4.35f), new(0.26f, 0.26f, 0.28f), 14).Glazed().Ellipsoid(new(0f, -0.8f, 4.56f), new(0.14f, 0.14f, 0.1f), 12);
        made.Occlude(0.5f, 0.5f);
        // The tail rotor shares its centre with the ring, and its radius of 0.67 fits within the
        // ring's narrowest 0.68, so the two must be resized together. One marker on each side
        // serves two pods: they hang at x 1.75 and 2.6 and at y -0.56 and -0.78, and the marker
        // lies about half way between.
        return model.Add(AircraftArt.MainRotor, new(0f, 1.93f, 0.1f), Rotor(5, 6.5f, 0.5f, Amber))
            .Add(AircraftArt.TailRotor, new(0f, 0.72f, -7.25f), Rotor(8, 0.67f, 0.14f, Steel), Sideways)
            .Add(AircraftArt.PodLeft, new(-2.2f, -0.68f, 1.25f)).Add(AircraftArt.PodRight, new(2.2f, -0.68f, 1.25f))
            .Add(AircraftArt.Lamp, new(0f, -0.8f, 4.6f)).Add(AircraftArt.Beacon, new(0f, 1.56f, -3.1f)).Add(AircraftArt.Exhaust, new(0f, 1.3f, -1.2f));

        // The plate leans back the further y is from 0.7, close to the height of the tailplane: z
        // is -6 at 0.7 and about -6.26 at the top, 1.75. The stripe goes through the same formula
        // and so keeps to the lean without numbers of its own for z.
        static MeshBuilder.Section Plate(float side, float y, float chord, float thick = 1f) => new(new Vector3(side * 1.78f, y, -6f - 0.25f * Math.Abs(y - 0.7f)), new Vector3(0f, 0f, chord), new Vector3(0.06f * thick, 0f, 0f), 0.4f);
    }

    /// <summary>An old bubble on skids with a tail of bare tubes, and four men who sit in its doors.</summary>
    private static AircraftModel Militia()
    {
        var model = new AircraftModel();
        var made = model.Body;
        made.Glazed().Skin([Rib(3.3f, -0.3f, 0.25f, 0.25f, 0.1f), Rib(3.0f, -0.25f, 0.72f, 0.66f, 0.1f), Rib(2.3f, -0.1f, 1.0f, 0.98f, 0.15f), Rib(1.4f, 0f, 1.08f, 1.1f, 0.25f)], 24);
        made.Plated(Faded);
        foreach (var turn in (ReadOnlySpan<float>)[0f, 45f, 90f, 135f, 180f, 225f, 270f, 315f])
        {
            var (sin, cos) = MathF.SinCos(turn * Maths.DegreesToRadians);
            // From the second point on, these repeat the centres and half sizes of the glass ribs
            // above, made about 0.01 larger so that the frame lies on the outside. The rib at z
            // 2.3 is 1.0 by 0.98 around y -0.1, and the tube passes it at 1.01 by 0.99. Change
            // both together.
            made.Tube([new(cos * 0.24f, -0.3f + sin * 0.24f, 3.31f), new(cos * 0.72f, -0.25f + sin * 0.67f, 3.02f), new(cos * 1.01f, -0.1f + sin * 0.99f, 2.3f), new(cos * 1.09f, sin * 1.11f, 1.4f)], 0.03f, 6);
        }

        // The cabin is open on both sides: floor, roof, back wall, and a post between the doors.
        made.BevelBox(new(0f, -0.86f, 0f), new(1.9f, 0.34f, 3.1f), 0.08f);
        made.Skin([Rib(1.5f, 0.96f, 0.98f, 0.14f, 0.7f), Rib(-0.2f, 1.02f, 1.0f, 0.16f, 0.7f), Rib(-1.7f, 0.94f, 0.86f, 0.14f, 0.7f)], 16);
        made.Skin([Rib(-1.3f, 0.05f, 0.92f, 1.0f, 0.6f), Rib(-2.0f, 0.1f, 0.76f, 0.86f, 0.5f), Rib(-2.5f, 0.2f, 0.42f, 0.5f)], 20);
        // The tall box is a wall along the middle of the cabin, behind the backs of the men who
        // face outwards on both sides.
        made.Plated(Dark).BevelBox(new(0f, 0.05f, -0.1f), new(0.1f, 1.8f, 2.5f), 0.02f).BevelBox(new(0f, -0.66f, 0f), new(1.86f, 0.05f, 2.9f), 0.01f);
        made.Plated(Cream).BevelBox(new(0f, -0.86f, 0f), new(1.93f, 0.12f, 2.96f), 0.03f).Skin([Rib(-1.62f, 0.08f, 0.89f, 0.965f, 0.57f), Rib(-1.82f, 0.09f, 0.835f, 0.925f, 0.54f)], 20);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            made.Plated(Faded).BevelBox(new(side * 0.95f, 0.1f, 0f), new(0.09f, 1.7f, 0.12f), 0.02f);
            made.Plated(Steel).Tube([new(side * 0.8f, -1f, 1.1f), new(side * 1.25f, -1.5f, 1.25f)], 0.045f, 8).Tube([new(side * 0.8f, -1f, -1f), new(side * 1.25f, -1.5f, -1.15f)], 0.045f, 8);
            made.Plated(Dark).Tube([new(side * 1.25f, -1.22f, 2.75f), new(side * 1.25f, -1.46f, 2.4f), new(side * 1.25f, -1.52f, 1.9f), new(side * 1.25f, -1.52f, -2.1f)], 0.06f, 8);
            // Jerry cans and a rolled tarpaulin: it is lived in.
            made.Plated(side < 0f ? Copper : Color.Hex("#4d5a3f")).BevelBox(new(side * 0.5f, -1.16f, 0.2f), new(0.5f, 0.26f, 1.1f), 0.06f);
        }

        // A boom of tubes: four that run together at the end, with braces between.
        var (near, far) = (new Vector3(0f, 0.3f, -2.3f), new Vector3(0f, 0.78f, -7.1f));
        made.Plated(Steel);
        // The corners go round in a ring, so the next index is a neighbour and never the one
        // across; the braces below rely on that order.
        Span<Vector2> rails = [new(-0.42f, 0.42f), new(0.42f, 0.42f), new(0.42f, -0.42f), new(-0.42f, -0.42f)];
        for (var rail = 0; rail < 4; rail++) made.Tube([OnBoom(rails[rail], 0f), OnBoom(rails[rail], 1f)], 0.042f, 8);
        // Each of the six bays gets a square frame at its front end and one diagonal on each of
        // its four faces. The division is by 6f because whole numbers would give 0 for every bay.
        for (var bay = 0; bay < 6; bay++)
            for (var rail = 0; rail < 4; rail++)
            {
                var (one, next) = (rails[rail], rails[(rail + 1) % 4]);
                // The diagonal changes direction from bay to bay. Bay 0 goes from one to next and
                // bay 1 from next back to one, so it starts where the last ended and a face
                // carries one unbroken zigzag.
                made.Tube([OnBoom(one, bay / 6f), OnBoom(next, bay / 6f)], 0.024f, 6).Tube([OnBoom(bay % 2 == 0 ? one : next, bay / 6f), OnBoom(bay % 2 == 0 ? next : one, (bay + 1) / 6f)], 0.022f, 6);
            }

        made.Plated(Faded).Skin([Fin(0.1f, -7.1f, 0.3f), Fin(0.85f, -7.15f, 0.46f), Fin(1.65f, -7.5f, 0.26f)], 12);
        made.Plated(Cream).Skin([Fin(1.05f, -7.235f, 0.42f, 1.15f), Fin(1.28f, -7.335f, 0.365f, 1.15f)], 12);
        // An engine that nobody has covered.
        made.Plated(Dark).BevelBox(new(0f, 1.25f, -1f), new(0.72f, 0.4f, 1.2f), 0.08f).Cylinder(new(0f, 1.1f, 0.1f), new(0f, 2.0f, 0.1f), 0.09f, 10);
        made.Plated(Copper).Tube([new(-0.42f, 1.25f, -0.8f), new(-0.62f, 1.3f, -1.3f), new(-0.6f, 1.45f, -2.1f)], 0.1f, 10).Tube([new(0.42f, 1.25f, -0.8f), new(0.62f, 1.3f, -1.3f), new(0.6f, 1.45f, -2.1f)], 0.1f, 10);
        made.Occlude(0.5f, 0.5f);
        model.Add(AircraftArt.MainRotor, new(0f, 2.06f, 0.1f), Rotor(2, 5.6f, 0.5f, Cream)).Add(AircraftArt.TailRotor, new(-0.3f, 0.85f, -7.25f), Rotor(2, 0.95f, 0.16f, Red), Sideways);
        Color[] scarves = [Color.Hex("#9c3a2e"), Color.Hex("#b39b62"), Color.Hex("#3f5368"), Color.Hex("#7c8a4a")];
        for (var seat = 0; seat < 4; seat++)
        {
            // Seats 0 and 1 are on the left and 2 and 3 on the right, with the even ones in front.
            // A gunner is modelled looking to +z, so a quarter turn towards his side makes him
            // look out. His knees then come to about x 1.28, past the floor's edge at 0.95, and
            // his legs hang free.
            var side = seat < 2 ? -1f : 1f;
            model.Add(AircraftArt.Seat + seat, new(side * 0.82f, -0.62f, seat % 2 == 0 ? 0.72f : -0.78f), Gunner(Color.Hex("#5b5a44"), Color.Hex("#3d3f33"), scarves[seat]), Look.Yaw(side * 90f));
        }

        return model.Add(AircraftArt.Lamp, new(0f, -1.1f, 2.3f)).Add(AircraftArt.Beacon, new(0f, 1.75f, -7.5f)).Add(AircraftArt.Exhaust, new(0f, 1.3f, -1.4f));

        // Moves along the boom's middle line while shrinking the square of rails to 0.3 of its
        // size. The rail at (-0.42, 0.42) starts at (-0.42, 0.72, -2.3) and ends at (-0.126,
        // 0.906, -7.1).
        Vector3 OnBoom(Vector2 rail, float along) => Vector3.Lerp(near, far, along) + new Vector3(rail * Maths.Lerp(1f, 0.3f, along), 0f);
    }

    /// <summary>A long cabin with open doors and a beam above each for the ropes.</summary>
    private static AircraftModel Transport()
    {
        var model = new AircraftModel();
        var made = model.Body;
        // Nose and tail; between them a floor and a roof, with open doors on both sides.
        made.Plated(Night).Skin([
            Rib(5.7f, -0.55f, 0.3f, 0.25f), Rib(5.3f, -0.42f, 0.82f, 0.62f, 0.45f), Rib(4.4f, -0.15f, 1.12f, 0.98f, 0.55f), Rib(3.3f, 0f, 1.2f, 1.16f, 0.65f), Rib(2.72f, 0f, 1.2f, 1.16f, 0.65f)], 28);
        // This second shell begins at z 0.28 and the nose ended at 2.72, with the same
        // cross-section at both edges. The gap of 2.44 is the doorway, and the door sill below has
        // exactly that length.
        made.Skin([
            Rib(0.28f, 0f, 1.2f, 1.16f, 0.65f), Rib(-2.4f, 0f, 1.2f, 1.16f, 0.65f),
            Rib(-3.9f, 0.3f, 0.8f, 0.8f, 0.5f), Rib(-5f, 0.56f, 0.42f, 0.46f), Rib(-8.3f, 0.78f, 0.22f, 0.26f), Rib(-8.9f, 0.8f, 0.15f, 0.18f)], 28);
        // Roof and floor run from z 2.9 to 0.1, which is 0.18 into the shells at either end, so
        // they bridge the doorway without a visible seam.
        made.Skin([Rib(2.9f, 0.98f, 1.14f, 0.17f, 0.6f), Rib(0.1f, 0.98f, 1.14f, 0.17f, 0.6f)], 20).Skin([Rib(2.9f, -0.96f, 1.17f, 0.18f, 0.75f), Rib(0.1f, -0.96f, 1.17f, 0.18f, 0.75f)], 20);
        // What is seen inside: padded walls, and a lamp over the doors.
        made.Plated(Rubber).BevelBox(new(0f, 0f, 2.74f), new(2.1f, 1.6f, 0.05f), 0.02f).BevelBox(new(0f, 0f, 0.26f), new(2.1f, 1.6f, 0.05f), 0.02f);
        made.Plated(Dark);
        // The strips stand on the two padded walls, one on each wall's cabin side: 2.705 is just
        // behind the front wall and 0.295 just ahead of the rear one.
        foreach (var z in (ReadOnlySpan<float>)[2.705f, 0.295f]) made.BevelBox(new(0f, 0.28f, z), new(1.9f, 0.05f, 0.03f), 0.01f).BevelBox(new(0f, -0.32f, z), new(1.9f, 0.05f, 0.03f), 0.01f);
        made.Glazed().Skin([Rib(5.25f, 0.05f, 0.5f, 0.1f, 0.5f), Rib(4.75f, 0.36f, 0.95f, 0.42f, 0.6f), Rib(4.1f, 0.5f, 1.1f, 0.5f, 0.65f), Rib(3.7f, 0.52f, 1.14f, 0.5f, 0.65f)], 20);
        made.Plated(Night).Tube([new(0f, 0.14f, 5.28f), new(0f, 0.8f, 4.75f), new(0f, 1.03f, 4.1f), new(0f, 1.05f, 3.6f)], 0.05f, 6);
        made.Skin([Rib(2.7f, 1.1f, 0.5f, 0.14f), Rib(1.8f, 1.36f, 0.74f, 0.34f, 0.6f), Rib(-1.8f, 1.36f, 0.72f, 0.34f, 0.6f), Rib(-3.9f, 0.95f, 0.28f, 0.2f)], 18);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The door stands open, slid back along the wall.
            made.Plated(Copper).BevelBox(new(side * 1.16f, -0.83f, 1.5f), new(0.08f, 0.07f, 2.44f), 0.01f).BevelBox(new(side * 1.205f, 0.84f, 0.6f), new(0.05f, 0.06f, 4.6f), 0.01f);
            // The door covers z 0.2 to -1.7, behind the opening, and its rear edge meets the end
            // of the rail above it. Its inner face at x 1.215 clears the cabin wall at 1.2.
            made.Plated(Night).BevelBox(new(side * 1.25f, 0f, -0.75f), new(0.07f, 1.6f, 1.9f), 0.03f);
            made.Glazed();
            // The panes are centred 0.007 beyond the door's outer face at 1.285, so they stand out
            // from it instead of sharing its plane.
            foreach (var z in (ReadOnlySpan<float>)[-0.4f, -1.15f]) made.BevelBox(new(side * 1.292f, 0.25f, z), new(0.02f, 0.46f, 0.5f), 0.008f);
            Turbine(made, new(side * 0.78f, 1.4f, 2.1f), 2.5f, 0.34f, Night);
            made.Plated(Night).Loft([(new(side * 1.3f, -0.85f, 0.1f), 0.1f), (new(side * 1.3f, -0.85f, -0.3f), 0.38f), (new(side * 1.3f, -0.85f, -2.1f), 0.38f), (new(side * 1.3f, -0.8f, -2.8f), 0.1f)], 16);
            Wheel(made, new(side * 1.3f, -1f, -1.1f), new(side * 1.4f, -1.5f, -1.1f), 0.34f);
            // An arm for the rope, held by the frame of the door.
            made.Plated(Copper).BevelBox(new(side * 1.42f, 0.24f, 2.62f), new(0.7f, 0.07f, 0.09f), 0.02f).BevelBox(new(side * 1.72f, 0.2f, 2.62f), new(0.1f, 0.13f, 0.14f), 0.02f)
                .BevelBox(new(side * 1.12f, 0.24f, 2.67f), new(0.14f, 0.2f, 0.18f), 0.02f);
            made.Plated(Night);
            Wing(made, new(side * 0.15f, 0.82f, -8.1f), new(side * 1.8f, 0.86f, -8.2f), 0.85f, 0.65f, 0.12f);
        }

        Wheel(made, new(0f, -0.9f, 4.1f), new(0f, -1.5f, 4.2f), 0.28f);
        made.Plated(Night).Skin([Fin(0.7f, -8.5f, 0.9f), Fin(1.7f, -9f, 0.65f), Fin(2.7f, -9.4f, 0.45f)], 14).Plated(Copper).Skin([Fin(2.2f, -9.2f, 0.56f, 1.1f), Fin(2.42f, -9.29f, 0.515f, 1.1f)], 14);
        made.Plated(Dark).Cylinder(new(0f, 1.5f, 0.3f), new(0f, 2.1f, 0.3f), 0.17f, 12).Cylinder(new(0f, 1.78f, 0.3f), new(0f, 1.86f, 0.3f), 0.36f, 14);
        made.Occlude(0.6f, 0.5f);
        // The hub reaches 0.12 below its origin, to y 2.04, so it closes over the mast that ends
        // at 2.1. Raising the rotor by more than 0.06 would leave it floating.
        return model.Add(AircraftArt.MainRotor, new(0f, 2.16f, 0.3f), Rotor(5, 7.2f, 0.5f, Copper))
            .Add(AircraftArt.TailRotor, new(-0.33f, 1.85f, -9.1f), Rotor(4, 1.4f, 0.22f, Copper), Sideways)
            .Add(AircraftArt.Lamp, new(0f, -1f, 4.9f)).Add(AircraftArt.Beacon, new(0f, 2.8f, -9.4f)).Add(AircraftArt.Exhaust, new(0f, 1.4f, -1.2f));
    }

    /// <summary>Flies along z.</summary>
    private static AircraftModel Rocket()
    {
        var model = new AircraftModel();
        var made = model.Body.Plated(Color.Hex("#8b8164"));
        made.Loft([(new(0f, 0f, -0.4f), 0.05f), (new(0f, 0f, 0.2f), 0.05f), (new(0f, 0f, 0.36f), 0.035f), (new(0f, 0f, 0.42f), 0.008f)], 12).Plated(Red).Cylinder(new(0f, 0f, 0.14f), new(0f, 0f, 0.2f), 0.052f, 12);
        // One fin is drawn above the body and rolled about z in quarter turns. It begins at 0.04
        // from the axis, inside the body's radius of 0.05, so its root is buried. Pop takes the
        // roll off again, which keeps the turns from adding up.
        for (var fin = 0; fin < 4; fin++) made.Plated(Dark).Push(Vector3.Zero, Look.Euler(0f, 0f, fin * 90f)).BevelBox(new(0f, 0.09f, -0.33f), new(0.01f, 0.1f, 0.14f), 0.003f).Pop();
        return model;
    }
}
