/*
 * Draws three boss helicopters in code and defines each as a template under its name. Register
 * hands over the drawing methods, and AircraftModel calls one when the first copy is made, then
 * shares the meshes. Each method fills one body mesh, then adds the parts that need a transform of
 * their own, such as rotors, guns and racks, and empty places such as lamps and muzzles. Paint is
 * a state of the mesh builder: Plated or Glazed holds for the shapes that follow until the next
 * such call. Left and right come from one loop in which side, -1 or 1, mirrors x.
 */
using static Quellor.Content.AircraftPaint;
using static Quellor.Content.HelicopterParts;

namespace Quellor.Content;

/// <summary>The helicopters of bosses. Each is larger than any other, and has an outline that no other has.</summary>
internal static class BossHelicopters
{
    private static readonly Color Oxide = Color.Hex("#6e3a30"), OxideDark = Color.Hex("#3a2422"), Bone = Color.Hex("#c9bfa6"), Black = Color.Hex("#2a2c2f");
    private static readonly Color Mustard = Color.Hex("#8a7a3c"), MustardDark = Color.Hex("#4c4528"), Cream = Color.Hex("#cbbf95");
    /// <summary>
    /// Rust and Coal belong to the rocket craft and its racks, while Warning marks all three craft;
    /// a change to it shows on each.
    /// </summary>
    private static readonly Color Rust = Color.Hex("#8c5a34"), Coal = Color.Hex("#3b3c3e"), Warning = Color.Hex("#e0912b");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        // The methods are passed, not called, so no mesh is built while the hook runs.
        AircraftModel.Define(AircraftArt.AttackHelicopter, Attack);
        AircraftModel.Define(AircraftArt.DoorGunChopper, DoorGuns);
        AircraftModel.Define(AircraftArt.RocketHeli, Rockets);
    }

    /// <summary>A shark: two domes over a heavy jaw, a cannon as long as the cabin below it, wings that point at the ground.</summary>
    private static AircraftModel Attack()
    {
        // The ribs below run from the nose at z 7.0 to the tail at -9.0. Skin joins them in the
        // order given, so a new rib belongs between its neighbours in z.
        var model = new AircraftModel();
        var made = model.Body;
        made.Plated(Oxide).Skin([
            Rib(7.0f, -0.78f, 0.28f, 0.16f), Rib(6.5f, -0.68f, 0.66f, 0.42f, 0.5f), Rib(5.4f, -0.46f, 0.9f, 0.72f, 0.55f), Rib(3.8f, -0.2f, 1.02f, 0.98f, 0.55f), Rib(1.6f, 0f, 1.14f, 1.14f, 0.55f),
            Rib(-0.8f, 0.06f, 1.16f, 1.16f, 0.55f), Rib(-2.8f, 0.24f, 0.84f, 0.86f, 0.5f), Rib(-4.2f, 0.46f, 0.44f, 0.5f), Rib(-8.2f, 0.86f, 0.24f, 0.3f), Rib(-9.0f, 0.92f, 0.16f, 0.22f)], 28);
        // Teeth along the jaw, as its crew likes it.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The dark strip turns by 5 degrees because the jaw narrows towards the nose. The
            // teeth keep to the same line: 0.026 inwards for each 0.31 forwards is nearly 5
            // degrees as well.
            made.Plated(Black).Push(new(side * 0.90f, -0.78f, 5.1f), Look.Yaw(side * -5f)).BevelBox(default, new(0.05f, 0.34f, 2.3f), 0.02f).Pop();
            made.Plated(Bone);
            for (var tooth = 0; tooth < 7; tooth++)
            {
                // Seven teeth run from z 4.15 to 6.01, while x goes from 0.945 down to 0.789. The
                // lower row is shifted by 0.15, about half a step, so its points come up between
                // those of the upper row, near y -0.8.
                var z = 4.15f + tooth * 0.31f;
                var x = side * (0.945f - 0.026f * tooth);
                made.Cylinder(new(x, -0.60f, z), new(x, -0.80f, z), 0.15f, 4, 0.01f).Cylinder(new(x, -0.97f, z + 0.15f), new(x, -0.79f, z + 0.15f), 0.14f, 4, 0.01f);
            }

            // An eye: the black pupil sits 0.07 further out than the orange ball, or it would
            // vanish inside it.
            made.Plated(Warning).Ellipsoid(new(side * 0.80f, -0.30f, 5.75f), new(0.10f, 0.13f, 0.16f), 10).Plated(Black).Ellipsoid(new(side * 0.87f, -0.30f, 5.80f), new(0.05f, 0.07f, 0.07f), 8);
        }

        made.Glazed().Skin([Rib(5.5f, 0.12f, 0.26f, 0.1f), Rib(5.0f, 0.42f, 0.56f, 0.42f, 0.3f), Rib(4.1f, 0.66f, 0.66f, 0.56f, 0.3f), Rib(3.4f, 0.62f, 0.6f, 0.44f, 0.3f)], 20);
        // The rear dome, still in glass: Glazed from the line before holds until the frames are
        // painted.
        made.Skin([Rib(3.3f, 0.98f, 0.46f, 0.3f, 0.3f), Rib(2.8f, 1.22f, 0.64f, 0.54f, 0.3f), Rib(1.9f, 1.26f, 0.66f, 0.56f, 0.3f), Rib(1.1f, 1.1f, 0.56f, 0.32f, 0.3f)], 20);
        made.Plated(OxideDark);
        // Two arches over the front dome, then two over the rear one. Each goes from side to side
        // through five points; with top 1.06 they lie at 0.52, 0.93, 1.06, 0.93 and 0.52.
        foreach (var (z, top, wide) in (ReadOnlySpan<(float, float, float)>)[(4.7f, 1.06f, 0.60f), (3.6f, 1.12f, 0.62f), (2.7f, 1.78f, 0.64f), (1.6f, 1.80f, 0.64f)])
            made.Tube([new(-wide, top - 0.54f, z), new(-wide * 0.78f, top - 0.13f, z), new(0f, top, z), new(wide * 0.78f, top - 0.13f, z), new(wide, top - 0.54f, z)], 0.04f, 6);

        made.Plated(Oxide).Skin([Rib(1.2f, 1.3f, 0.5f, 0.2f), Rib(0.5f, 1.5f, 0.8f, 0.42f, 0.6f), Rib(-1.8f, 1.5f, 0.78f, 0.42f, 0.6f), Rib(-3.6f, 1.05f, 0.32f, 0.24f)], 18);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Turbine(made, new(side * 1.12f, 1.28f, 0.8f), 2.9f, 0.46f, OxideDark);
            made.Plated(Oxide);
            // Wing is given no colour and takes the paint set just before, so Oxide has to be
            // chosen again after the turbine.
            Wing(made, new(side * 1f, 0.22f, -0.1f), new(side * 3.7f, -1.0f, -0.5f), 2.1f, 1.3f, 0.3f);
            // The plate at the tip leans as the wing does: that falls 1.22 over a span of 2.7,
            // which is about 24 degrees. Change the wing's ends and this angle must follow.
            made.Plated(Warning).Push(new(side * 3.72f, -1.02f, -0.5f), Look.Euler(0f, 0f, side * -24f)).BevelBox(default, new(0.12f, 0.42f, 1.6f), 0.04f).Pop();
            // Two missiles below each wing.
            foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(2.0f, -0.34f), (3.0f, -0.80f)])
            {
                // Both values of y lie about 0.11 below the middle of the sloping wing at their x.
                // The pylon reaches from there down to the missile, whose axis is at y - 0.46.
                made.Plated(OxideDark).BevelBox(new(side * x, y - 0.16f, -0.2f), new(0.12f, 0.34f, 0.8f), 0.02f);
                made.Plated(Bone).Loft([(new(side * x, y - 0.46f, -1.3f), 0.12f), (new(side * x, y - 0.46f, 0.9f), 0.14f), (new(side * x, y - 0.46f, 1.25f), 0.09f), (new(side * x, y - 0.46f, 1.4f), 0.02f)], 14);
                // A red band at 0.145, just wider than the missile's 0.14, so that it shows on the
                // outside.
                made.Plated(Red).Cylinder(new(side * x, y - 0.46f, 0.62f), new(side * x, y - 0.46f, 0.78f), 0.145f, 14);
                // Turns of 45, 135, 225 and 315 degrees make a cross. The fin is set off from the
                // axis after Push, so the turn carries it round the missile; Pop must follow each
                // time, or the turns would add up.
                for (var fin = 0; fin < 4; fin++) made.Plated(Black).Push(new(side * x, y - 0.46f, -1.1f), Look.Euler(0f, 0f, 45f + fin * 90f)).BevelBox(new(0f, 0.19f, 0f), new(0.02f, 0.22f, 0.34f), 0.006f).Pop();
            }

            Wheel(made, new(side * 0.9f, -0.8f, 1.6f), new(side * 1.5f, -1.75f, 1.4f), 0.42f);
            made.Plated(Oxide);
            Wing(made, new(side * 0.16f, 0.9f, -7.9f), new(side * 2.0f, 1.3f, -8.3f), 1.1f, 0.7f, 0.14f);
        }

        Wheel(made, new(0f, 0.5f, -7.6f), new(0f, -0.3f, -8.1f), 0.28f);
        // The pale band repeats the fin's own slope. At y 2.5, between the ribs at 2.0 and 3.2, z
        // is -9.35 and the chord 0.725; the band takes 0.735 and 1.06 times the thickness, so it
        // lies just outside the skin.
        made.Plated(Oxide).Skin([Fin(0.8f, -8.5f, 1.1f), Fin(2.0f, -9.1f, 0.85f), Fin(3.2f, -9.7f, 0.55f)], 14).Plated(Bone).Skin([Fin(2.5f, -9.35f, 0.735f, 1.06f), Fin(2.85f, -9.52f, 0.645f, 1.06f)], 14);
        made.Plated(Black).Cylinder(new(0f, 1.6f, -0.5f), new(0f, 2.4f, -0.5f), 0.18f, 12).Cylinder(new(0f, 2.0f, -0.5f), new(0f, 2.1f, -0.5f), 0.4f, 14);
        made.Occlude(0.6f, 0.5f);

        // Turret and gun get meshes of their own, so each can turn apart from the body. Their
        // coordinates start from their own pivots.
        var turret = new MeshBuilder().Plated(OxideDark).Cylinder(new(0f, 0f, 0f), new(0f, 0.3f, 0f), 0.48f, 18).Ellipsoid(new(0f, -0.1f, 0f), new(0.44f, 0.36f, 0.5f), 18);
        var gun = new MeshBuilder().Plated(Black).BevelBox(new(0f, 0f, 0.3f), new(0.34f, 0.36f, 1.1f), 0.06f).Cylinder(new(0f, 0f, 0.8f), new(0f, 0f, 1.1f), 0.17f, 16);
        gun.Cylinder(new(0f, 0f, 1.1f), new(0f, 0f, 2.9f), 0.085f, 14).Plated(Steel).Cylinder(new(0f, 0f, 1.5f), new(0f, 0f, 2.2f), 0.115f, 14).Plated(Black).Cylinder(new(0f, 0f, 2.75f), new(0f, 0f, 3.05f), 0.13f, 14);
        // A part must be added after the one it hangs on, since the builder looks that up by name
        // among those already made: turret, gun, muzzle. At rest the muzzle comes to y -1.62 and z
        // 8.0, a metre before the nose. Parts without a shape are only places and draw nothing.
        return model.Add(AircraftArt.MainRotor, new(0f, 2.46f, -0.5f), Rotor(5, 7.8f, 0.6f, Red))
            .Add(AircraftArt.TailRotor, new(-0.36f, 2.3f, -9.25f), Rotor(5, 1.55f, 0.26f, Bone), Sideways)
            .Add(AircraftArt.Turret, new(0f, -1.42f, 4.9f), turret)
            .Add(AircraftArt.Gun, new(0f, -0.2f, 0f), gun, on: AircraftArt.Turret)
            .Add(AircraftArt.Muzzle, new(0f, 0f, 3.1f), on: AircraftArt.Gun)
            .Add(AircraftArt.PodLeft, new(-2.5f, -1.0f, 1.2f)).Add(AircraftArt.PodRight, new(2.5f, -1.0f, 1.2f))
            .Add(AircraftArt.Lamp, new(0f, -1.15f, 6.3f)).Add(AircraftArt.Beacon, new(0f, 3.3f, -9.8f)).Add(AircraftArt.Exhaust, new(0f, 1.5f, -2.3f));
    }

    /// <summary>
    /// One level cut through the tail fin: the chord lies along z, the thickness along x. A thick
    /// above 1 lifts a painted band off the surface below it.
    /// </summary>
    private static MeshBuilder.Section Fin(float y, float z, float chord, float thick = 1f) => new(new Vector3(0f, y, z), new Vector3(0f, 0f, chord), new Vector3(0.09f * thick, 0f, 0f), 0.4f);

    /// <summary>A long box with a rotor at either end, a ramp behind, and a gunner in the door on each side.</summary>
    private static AircraftModel DoorGuns()
    {
        var model = new AircraftModel();
        var made = model.Body;
        // The ribs at z 3.0 and -3.2 are equal, which gives the long straight box between them.
        // Doors, windows and wheels count on its flank at x 1.2.
        made.Plated(Mustard).Skin([
            Rib(5.6f, -0.5f, 0.32f, 0.3f), Rib(5.2f, -0.4f, 0.8f, 0.66f, 0.5f), Rib(4.2f, -0.12f, 1.14f, 1.04f, 0.65f), Rib(3.0f, 0f, 1.2f, 1.2f, 0.75f), Rib(-3.2f, 0f, 1.2f, 1.2f, 0.75f),
            Rib(-4.6f, 0.28f, 1.14f, 0.94f, 0.7f), Rib(-5.8f, 0.7f, 0.96f, 0.54f, 0.6f)], 28);
        made.Glazed().Skin([Rib(5.2f, 0.02f, 0.5f, 0.1f, 0.5f), Rib(4.75f, 0.34f, 0.9f, 0.42f, 0.6f), Rib(4.1f, 0.5f, 1.06f, 0.48f, 0.65f), Rib(3.7f, 0.5f, 1.1f, 0.46f, 0.65f)], 20);
        made.Plated(MustardDark).Tube([new(0f, 0.08f, 5.22f), new(0f, 0.78f, 4.75f), new(0f, 1.0f, 4.1f), new(0f, 1.0f, 3.6f)], 0.05f, 6);
        // The towers that carry the rotors: a low one before, a high one behind.
        made.Plated(Mustard).Skin([Rib(4.6f, 1.0f, 0.4f, 0.14f), Rib(4.0f, 1.3f, 0.64f, 0.42f, 0.5f), Rib(2.6f, 1.3f, 0.6f, 0.4f, 0.5f), Rib(1.6f, 1.1f, 0.36f, 0.16f)], 18);
        made.Skin([Deck(1.0f, 1.3f, 0.62f), Deck(2.0f, 1.05f, 0.5f), Deck(3.05f, 0.8f, 0.36f)], 18);
        // A band around the rear tower, a little larger than the tower at the same height: at y
        // 2.35 that is 0.967 by 0.453, the band 0.99 by 0.475.
        made.Plated(Cream).Skin([Deck(2.35f, 0.99f, 0.475f), Deck(2.65f, 0.92f, 0.43f)], 18);
        made.Plated(MustardDark).BevelBox(new(0f, 1.24f, -1.2f), new(0.5f, 0.16f, 5.6f), 0.05f);
        // A ramp that never quite closes.
        made.Plated(Rubber).BevelBox(new(0f, -0.3f, -4.9f), new(1.8f, 1.2f, 0.3f), 0.05f).Plated(MustardDark).Push(new(0f, -0.95f, -4.6f), Look.Euler(34f, 0f)).BevelBox(default, new(2.0f, 0.1f, 1.9f), 0.03f).Pop();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Turbine(made, new(side * 0.94f, 1.46f, -3.1f), 2.0f, 0.40f, MustardDark);
            // The doorway is a dark panel on the flank, not a hole: it stands out just past x 1.2.
            // Its middle, z 1.5, is also that of the gunner's seat and of the gun mount.
            made.Plated(Rubber).BevelBox(new(side * 1.205f, 0.02f, 1.5f), new(0.03f, 1.7f, 1.9f), 0.01f);
            made.Plated(Cream).BevelBox(new(side * 1.215f, -0.88f, 1.5f), new(0.07f, 0.09f, 2.1f), 0.02f).BevelBox(new(side * 1.215f, 0.90f, 1.5f), new(0.07f, 0.07f, 2.1f), 0.02f);
            made.Glazed();
            // Three round windows at z -0.3, -1.4 and -2.5, each pushed through the flank from x
            // 1.19 to 1.225 so that the glass shows outside.
            for (var window = 0; window < 3; window++) made.Cylinder(new(side * 1.19f, 0.3f, -0.3f - window * 1.1f), new(side * 1.225f, 0.3f, -0.3f - window * 1.1f), 0.25f, 16);
            made.Plated(Mustard).Loft([(new(side * 1.3f, -0.9f, 0.2f), 0.12f), (new(side * 1.3f, -0.9f, -0.3f), 0.42f), (new(side * 1.3f, -0.9f, -3.2f), 0.42f), (new(side * 1.3f, -0.86f, -3.9f), 0.12f)], 16);
            made.Plated(Cream).Cylinder(new(side * 1.3f, -0.9f, -1.0f), new(side * 1.3f, -0.9f, -1.25f), 0.43f, 16);
            foreach (var z in (ReadOnlySpan<float>)[3.0f, -3.0f]) Wheel(made, new(side * 1.1f, -1f, z), new(side * 1.42f, -1.55f, z), 0.36f);
            // What the gun stands on.
            made.Plated(Steel).Tube([new(side * 1.2f, -0.85f, 1.5f), new(side * 1.6f, -0.6f, 1.5f), new(side * 1.72f, -0.42f, 1.5f)], 0.05f, 8);
        }

        made.Plated(Black).Cylinder(new(0f, 1.5f, 3.3f), new(0f, 2.1f, 3.3f), 0.16f, 12).Cylinder(new(0f, 3.0f, -5.0f), new(0f, 3.62f, -5.0f), 0.16f, 12);
        made.Occlude(0.6f, 0.5f);
        // TailRotor is here the second lifting rotor: it gets no turn, so it lies flat like the
        // first, 1.52 higher. Each sits 0.06 above the end of its mast.
        model.Add(AircraftArt.MainRotor, new(0f, 2.16f, 3.3f), Rotor(3, 5.2f, 0.5f, Warning)).Add(AircraftArt.TailRotor, new(0f, 3.68f, -5.0f), Rotor(3, 5.2f, 0.5f, Warning));
        for (var seat = 0; seat < 2; seat++)
        {
            // Seat 0 is on the left and seat 1 on the right, and the number becomes part of the
            // name. The turn of 90 degrees makes each gunner face out of his door.
            var side = seat == 0 ? -1f : 1f;
            model.Add(AircraftArt.Seat + seat, new(side * 1.02f, -0.76f, 1.5f), MachineGunner(Color.Hex(seat == 0 ? "#9c3a2e" : "#3f5368")), Look.Yaw(side * 90f));
        }

        return model.Add(AircraftArt.DoorLeft, new(-1.2f, -1.2f, -1.6f)).Add(AircraftArt.DoorRight, new(1.2f, -1.2f, -1.6f))
            .Add(AircraftArt.Lamp, new(0f, -1.1f, 4.6f)).Add(AircraftArt.Beacon, new(0f, 3.2f, -5.9f)).Add(AircraftArt.Exhaust, new(0f, 1.7f, -5f));

        // The tower leans slightly forward as it rises: z goes from -4.95 at y 1.0 to about -4.85
        // at y 3.05.
        static MeshBuilder.Section Deck(float y, float chord, float wide) => new(new Vector3(0f, y, -5f + 0.05f * y), new Vector3(0f, 0f, chord), new Vector3(wide, 0f, 0f), 0.45f);
    }

    /// <summary>He sits in the door like any other, behind a gun with a belt and a shield of steel.</summary>
    private static MeshBuilder MachineGunner(Color scarf)
    {
        var made = Gunner(Color.Hex("#4c4a38"), Color.Hex("#33352b"), scarf);
        // The gun is in the gunner's own mesh and turns with him. From his seat, facing outwards,
        // it lies at x 1.64 and y -0.33 of the craft, right above the end of the mount at 1.72 and
        // -0.42. Move seat, gun and mount together.
        made.Plated(Black).BevelBox(new(0f, 0.43f, 0.62f), new(0.13f, 0.15f, 0.52f), 0.02f).Cylinder(new(0f, 0.435f, 0.85f), new(0f, 0.435f, 1.10f), 0.032f, 10).Cylinder(new(0f, 0.435f, 1.02f), new(0f, 0.435f, 1.12f), 0.045f, 10);
        made.Plated(MustardDark).BevelBox(new(-0.17f, 0.36f, 0.60f), new(0.18f, 0.22f, 0.26f), 0.02f).Plated(Color.Hex("#b98a3c")).Tube([new(-0.13f, 0.46f, 0.60f), new(-0.08f, 0.52f, 0.60f), new(-0.02f, 0.48f, 0.60f)], 0.028f, 6);
        // Two plates with a gap of 0.14 between them, from x -0.07 to 0.07, which leaves room for
        // the gun, 0.13 wide.
        made.Plated(Steel).Push(new(0f, 0.50f, 0.82f), Look.Euler(-8f, 0f)).BevelBox(new(-0.20f, 0f, 0f), new(0.26f, 0.42f, 0.02f), 0.006f).BevelBox(new(0.20f, 0f, 0f), new(0.26f, 0.42f, 0.02f), 0.006f).Pop();
        return made;
    }

    /// <summary>Short and round, without a tail to speak of, two rotors on one mast, and on either side a rack of rockets as large as the cabin.</summary>
    private static AircraftModel Rockets()
    {
        var model = new AircraftModel();
        var made = model.Body;
        made.Plated(Rust).Skin([
            Rib(3.9f, -0.5f, 0.3f, 0.26f), Rib(3.5f, -0.4f, 0.86f, 0.66f, 0.4f), Rib(2.6f, -0.1f, 1.18f, 1.1f, 0.5f), Rib(1.0f, 0.06f, 1.3f, 1.3f, 0.55f), Rib(-1.4f, 0.08f, 1.28f, 1.28f, 0.55f),
            Rib(-2.8f, 0.26f, 0.96f, 0.94f, 0.5f), Rib(-4.4f, 0.56f, 0.4f, 0.42f), Rib(-5.0f, 0.62f, 0.28f, 0.3f)], 28);
        made.Glazed().Skin([Rib(3.6f, -0.1f, 0.56f, 0.16f, 0.3f), Rib(3.1f, 0.32f, 0.96f, 0.56f, 0.4f), Rib(2.3f, 0.62f, 1.14f, 0.62f, 0.5f), Rib(1.7f, 0.70f, 1.14f, 0.52f, 0.5f)], 22);
        made.Plated(Coal).Tube([new(0f, 0.08f, 3.66f), new(0f, 0.90f, 3.1f), new(0f, 1.26f, 2.3f), new(0f, 1.24f, 1.6f)], 0.06f, 6);
        // The front arch is lower, as the canopy falls towards the nose: its top is 1.13 at z 2.7
        // and 1.3 at 1.85.
        foreach (var z in (ReadOnlySpan<float>)[2.7f, 1.85f]) made.Tube([new(-1.12f, 0.3f, z), new(-0.96f, 0.92f, z), new(0f, 1.3f - (z - 1.85f) * 0.2f, z), new(0.96f, 0.92f, z), new(1.12f, 0.3f, z)], 0.045f, 6);
        made.Plated(Rust).Skin([Rib(1.3f, 1.35f, 0.5f, 0.18f), Rib(0.6f, 1.6f, 0.86f, 0.44f, 0.6f), Rib(-1.6f, 1.6f, 0.84f, 0.44f, 0.6f), Rib(-3.0f, 1.1f, 0.36f, 0.24f)], 18);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            Turbine(made, new(side * 0.86f, 1.62f, 0.9f), 2.3f, 0.38f, Coal);
            // The beam that the racks hang on.
            made.Plated(Coal).BevelBox(new(side * 1.75f, 0.05f, 0.1f), new(1.2f, 0.30f, 0.62f), 0.06f);
            Wheel(made, new(side * 1f, -1f, -1.0f), new(side * 1.45f, -1.75f, -1.0f), 0.42f);
            made.Plated(Rust);
            Wing(made, new(side * 0.2f, 0.66f, -4.5f), new(side * 1.7f, 0.72f, -4.6f), 0.9f, 0.8f, 0.14f);
            // The end plate stands at x 1.74, just beyond the tip of the tailplane at 1.7. Its
            // orange band is slightly larger than the plate there, 0.575 against 0.559 at y 1.45,
            // and 1.1 times as thick.
            made.Skin([Plate(side, -0.15f, 0.5f), Plate(side, 0.72f, 0.72f), Plate(side, 1.9f, 0.46f)], 14).Plated(Warning).Skin([Plate(side, 1.45f, 0.575f, 1.1f), Plate(side, 1.65f, 0.525f, 1.1f)], 14);
        }

        Wheel(made, new(0f, -0.8f, 2.7f), new(0f, -1.75f, 2.8f), 0.34f);
        made.Plated(Black).Cylinder(new(0f, 1.7f, 0f), new(0f, 3.75f, 0f), 0.15f, 12).Cylinder(new(0f, 2.15f, 0f), new(0f, 2.25f, 0f), 0.36f, 14);
        made.Occlude(0.6f, 0.5f);
        // Both rotors share the mast at x 0 and z 0, 1.2 apart in height, and neither is turned on
        // its side.
        model.Add(AircraftArt.MainRotor, new(0f, 2.42f, 0f), Rotor(3, 6.4f, 0.55f, Warning)).Add(AircraftArt.TailRotor, new(0f, 3.62f, 0f), Rotor(3, 6.4f, 0.55f, Warning));
        // A rack's inner face is at x 2.10, while the beam from the body ends at 2.35, so the two
        // overlap. The pod hangs on its rack, 1.75 before the middle, and so moves along when the
        // rack bows.
        foreach (var (rack, pod, side) in (ReadOnlySpan<(string, string, float)>)[(AircraftArt.RackLeft, AircraftArt.PodLeft, -1f), (AircraftArt.RackRight, AircraftArt.PodRight, 1f)])
            model.Add(rack, new(side * 2.85f, 0.05f, 0.1f), Rack(side)).Add(pod, new(0f, 0f, 1.75f), on: rack);
        return model.Add(AircraftArt.Lamp, new(0f, -1.0f, 3.4f)).Add(AircraftArt.Beacon, new(0f, 2.1f, -2.4f)).Add(AircraftArt.Exhaust, new(0f, 1.7f, -1.4f));

        // The plate is swept back both ways from y 0.7, the height of the tailplane: z is about
        // -4.6 there, -4.9 at y 1.9 and -4.81 at y -0.15.
        static MeshBuilder.Section Plate(float side, float y, float chord, float thick = 1f) => new(new Vector3(side * 1.74f, y, -4.6f - 0.25f * Math.Abs(y - 0.7f)), new Vector3(0f, 0f, chord), new Vector3(0.07f * thick, 0f, 0f), 0.4f);
    }

    /// <summary>Four rows of four tubes in a frame. It bows about its middle.</summary>
    private static MeshBuilder Rack(float side)
    {
        var made = new MeshBuilder().Plated(Coal).BevelBox(new(0f, 0f, -0.1f), new(1.50f, 1.50f, 3.0f), 0.08f);
        made.Plated(Warning).BevelBox(new(0f, 0f, 1.22f), new(1.56f, 1.56f, 0.16f), 0.04f).BevelBox(new(0f, 0f, -1.35f), new(1.56f, 1.56f, 0.12f), 0.04f);
        made.Plated(Rust).BevelBox(new(side * 0.76f, 0f, 0f), new(0.06f, 0.9f, 1.8f), 0.02f);
        for (var row = 0; row < 4; row++)
            for (var tube = 0; tube < 4; tube++)
            {
                // Taking off 1.5 centres four tubes on the axis: -0.525, -0.175, 0.175 and 0.525.
                // Their z of 1.40 is the front of the box, which is 3.0 long about -0.1.
                var at = new Vector3((tube - 1.5f) * 0.35f, (row - 1.5f) * 0.35f, 1.40f);
                // The dark disc starts 0.001 before the end of the steel tube, so the two faces
                // don't flicker in one plane. The red tip reaches to 0.12 and so stands out of the
                // disc.
                made.Plated(Steel).Cylinder(at, at + Vector3.UnitZ * 0.07f, 0.155f, 12).Plated(Rubber).Cylinder(at + Vector3.UnitZ * 0.071f, at + Vector3.UnitZ * 0.074f, 0.125f, 12);
                made.Plated(Red).Cylinder(at + Vector3.UnitZ * 0.04f, at + Vector3.UnitZ * 0.12f, 0.07f, 10, 0.01f);
            }

        return made.Occlude(0.3f, 0.5f);
    }
}
