namespace Quellor.Content;

/// <summary>The harbour crane: a portal that runs on rails, and a house with its arm that turns on top of it.</summary>
public sealed partial class Zirodidez
{
    /// <summary>From the tip of the arm. What hangs there stays seven metres over the heads on the quay.</summary>
    private const float RopeLength = 6.5f;

    private static readonly Color CraneYellow = Color.Hex("#cf9530"), CraneEdge = Color.Hex("#ecca80"), CraneGrey = Color.Hex("#575e61"), CraneDark = Color.Hex("#2a2c2d");

    private void Crane(Vector3 foot, float yaw)
    {
        var paint = Surfaces.PaintedMetal("#ffffff");
        var portal = new Piece("Crane base steel");
        foreach (var x in (ReadOnlySpan<float>)[-1.45f, 1.45f])
            foreach (var z in (ReadOnlySpan<float>)[-1.45f, 1.45f]) portal.Solid(foot + new Vector3(x - 0.28f, 0f, z - 0.28f), foot + new Vector3(x + 0.28f, 4.6f, z + 0.28f));
        portal.Solid(foot + new Vector3(-1.75f, 4.6f, -1.75f), foot + new Vector3(1.75f, 5.2f, 1.75f)).Solid(foot + new Vector3(-1.1f, 0f, -1.1f), foot + new Vector3(1.1f, 1.5f, 1.1f));
        portal.Shape.Push(foot);
        Portal(portal.Shape);
        portal.Shape.Pop().Repaint((at, _, color) => Dirt(at - foot, color));
        portal.StandAsSeen(_kit.Root, paint);

        var rails = new MeshBuilder { Paint = Color.Hex("#6d6259") };
        foreach (var z in (ReadOnlySpan<float>)[-1.45f, 1.45f]) rails.Box(new Vector3(1.7f, 0.012f, z), new Vector3(16f, 0.024f, 0.09f));
        _kit.Backdrop("Crane rails", rails.Build("Crane rails"), _kit.Palette.Painted, foot);

        var top = new SceneObject("Crane top", _kit.Root);
        top.Transform.SetPose(foot + new Vector3(0f, 5.8f, 0f), Look.Yaw(yaw));
        MeshBuilder house = new(), glass = new();
        House(house);
        Winch(house);
        Cab(house, glass);
        Truss(house, new Vector3(0f, 0.75f, 0.95f), new Vector3(0f, 8.6f, 17.2f), 1.2f, CraneYellow);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            house.Push(new Vector3(side * 1.075f, 1.55f, -2.85f), Look.Yaw(side * -90f)).Painted(Color.Hex("#2b3436")).Append(Lettering.Word("3", 0.8f)).Pop();
        var slew = _kit.MovingPart("Crane house", top.Transform, house.Repaint((point, _, color) => Dirt(point, color)).Build("Crane house"), paint).Transform;
        _kit.MovingPart("Crane glass", slew, glass.Build("Crane glass"), Surfaces.Glass("#86a4ac", 0.42f), shadows: false);
        Rope("Crane ropes", slew, (new(0f, 1.15f, -0.3f), new(0f, 9f, 17.3f), 0.2f), (new(0f, 4.25f, -1f), new(0f, 9.68f, 16.7f), 0f), (new(0f, 4.15f, -1f), new(0f, 5.75f, 8.5f), 0f));

        var tip = new SceneObject("Crane tip", slew).Transform;
        tip.LocalPosition = new Vector3(0f, 8.72f, 17.5f);
        var hook = _kit.MovingPart("Crane hook", _kit.Root, Hook(RopeLength), paint).Transform;
        Rope("Crane rope", hook, (Vector3.Zero, new(0f, -RopeLength, 0f), 0f));
        top.Add<AmbientLoop>(motor => (motor.key, motor.volume) = ("Ambience/crane__motor", 0.42f));
        top.Add<AmbientCrane>(crane =>
        {
            (crane.slew, crane.jibTip, crane.hook, crane.beacon, crane.motor) = (slew, tip, hook, WarningLight(slew, new Vector3(0f, 4.28f, -1f)), top.Get<AmbientLoop>());
            (crane.minYaw, crane.maxYaw, crane.pendulumLength) = (-85f, -62f, RopeLength);
        });
    }

    private void Rope(string name, Transform parent, params ReadOnlySpan<(Vector3 From, Vector3 To, float Sag)> runs) =>
        _kit.MovingPart(name, parent, Wire.Mesh(name, runs), Wire.Look, shadows: false).Get<MeshRenderer>()!.Override = new MaterialOverride(Own: 0.05f);

    /// <summary>An amber lamp that turns below its dome while the crane does.</summary>
    private AmbientBeacon WarningLight(Transform parent, Vector3 at)
    {
        var foot = _kit.MovingPart("Warning light", parent, new MeshBuilder().Painted(CraneDark).Cylinder(Vector3.Zero, new Vector3(0f, 0.12f, 0f), 0.16f, 10).Build("Warning light"), _kit.Palette.Painted, at);
        var dome = new MeshBuilder().Lathe([new(0.13f, 0f), new(0.13f, 0.14f), new(0.09f, 0.22f), new(0f, 0.25f)], 12).Build("Warning dome");
        var lens = _kit.MovingPart("Warning dome", foot.Transform, dome, new Material("Amber glass") { Color = Color.Hex("#a85a14"), Smoothness = 0.8f }, new Vector3(0f, 0.12f, 0f), shadows: false);
        var halo = _kit.MovingPart("Warning halo", foot.Transform, MapKit.Halos(1.5f, Vector3.Zero), MapKit.Halo(Color.White), new Vector3(0f, 0.24f, 0f), shadows: false);
        var rotor = new SceneObject("Warning rotor", foot.Transform).Transform;
        rotor.LocalPosition = new Vector3(0f, 0.3f, 0f);
        var lamp = new SceneObject("Warning lamp", rotor).Add<Light>(light =>
            (light.Kind, light.SpotAngle, light.Color, light.Range, light.Enabled) = (LightKind.Spot, 46f, Color.Hex("#ff9a30"), 26f, false));
        lamp.Transform.LocalRotation = Look.Euler(16f, 0f);
        return foot.Add<AmbientBeacon>(beacon =>
            (beacon.rotor, beacon.lamp, beacon.lens, beacon.glow, beacon.intensity) = (rotor, lamp, lens.Get<MeshRenderer>(), halo.Get<MeshRenderer>(), 60f));
    }

    /// <summary>Four legs on wheels with ties between them, and the switch room below.</summary>
    private static void Portal(MeshBuilder shape)
    {
        const float Reach = 1.45f;
        Span<Vector3> corners = [new(-Reach, 0f, -Reach), new(Reach, 0f, -Reach), new(Reach, 0f, Reach), new(-Reach, 0f, Reach)];
        for (var i = 0; i < 4; i++)
        {
            Vector3 leg = corners[i], next = corners[(i + 1) % 4];
            shape.Painted(CraneYellow, CraneEdge).BevelBox(leg + new Vector3(0f, 2.62f, 0f), new Vector3(0.42f, 3.96f, 0.42f), 0.04f);
            shape.Painted(CraneGrey, Color.Hex("#8d9598")).BevelBox(leg + new Vector3(0f, 0.47f, 0f), new Vector3(0.78f, 0.34f, 0.4f), 0.05f);
            shape.Painted(CraneDark);
            foreach (var wheel in (ReadOnlySpan<float>)[-0.2f, 0.2f]) shape.Cylinder(leg + new Vector3(wheel, 0.2f, -0.1f), leg + new Vector3(wheel, 0.2f, 0.1f), 0.18f, 10);
            shape.Painted(CraneYellow);
            shape.Cylinder(leg + new Vector3(0f, 1.8f, 0f), next + new Vector3(0f, 4.45f, 0f), 0.055f, 5, caps: false).Cylinder(next + new Vector3(0f, 1.8f, 0f), leg + new Vector3(0f, 4.45f, 0f), 0.055f, 5, caps: false);
            shape.Cylinder(leg + new Vector3(0f, 1.75f, 0f), next + new Vector3(0f, 1.75f, 0f), 0.075f, 6, caps: false);
        }

        shape.Painted(CraneYellow, CraneEdge).BevelBox(new Vector3(0f, 4.9f, 0f), new Vector3(3.5f, 0.6f, 3.5f), 0.06f);
        shape.Painted(Color.Hex("#7b8486"), Color.Hex("#b3babb")).BevelBox(new Vector3(0f, 0.72f, 0f), new Vector3(2.2f, 1.44f, 2.2f), 0.04f).BevelBox(new Vector3(0f, 1.47f, 0f), new Vector3(2.3f, 0.07f, 2.3f), 0.02f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            foreach (var door in (ReadOnlySpan<float>)[-0.5f, 0.5f])
            {
                shape.Painted(Color.Hex("#6b7476"), Color.Hex("#a5adae")).BevelBox(new Vector3(side * 1.11f, 0.74f, door), new Vector3(0.04f, 1.24f, 0.92f), 0.012f);
                shape.BevelBox(new Vector3(door, 0.74f, side * 1.11f), new Vector3(0.92f, 1.24f, 0.04f), 0.012f);
            }

            shape.Painted(Color.Hex("#e2b23c")).Box(new Vector3(side * 1.135f, 1.1f, 0.5f), new Vector3(0.012f, 0.24f, 0.24f)).Box(new Vector3(0.5f, 1.1f, side * 1.135f), new Vector3(0.24f, 0.24f, 0.012f));
        }

        shape.Painted(CraneGrey);
        Ladder(shape, new Vector3(1.77f, 0.25f, 0f), 5f);
    }

    /// <summary>The engine's house on its deck, with the weight behind it.</summary>
    private static void House(MeshBuilder shape)
    {
        shape.Painted(CraneGrey).Cylinder(new Vector3(0f, -0.6f, 0f), Vector3.Zero, 1.1f, 16, caps: false).Cylinder(new Vector3(0f, -0.2f, 0f), new Vector3(0f, -0.06f, 0f), 1.3f, 18);
        shape.Painted(CraneGrey, Color.Hex("#8d9598")).BevelBox(new Vector3(0f, 0.09f, -1.3f), new Vector3(3.4f, 0.18f, 5.4f), 0.03f);
        shape.Painted(CraneYellow, CraneEdge).BevelBox(new Vector3(0f, 1.2f, -2.3f), new Vector3(2.1f, 2.06f, 2.5f), 0.05f);
        shape.Painted(CraneGrey, Color.Hex("#8d9598")).BevelBox(new Vector3(0f, 2.27f, -2.3f), new Vector3(2.34f, 0.1f, 2.74f), 0.03f).Cylinder(new Vector3(0.6f, 2.3f, -3.1f), new Vector3(0.6f, 3.05f, -3.1f), 0.08f, 7);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(CraneYellow.Times(0.85f), CraneEdge).BevelBox(new Vector3(side * 1.06f, 1.08f, -1.5f), new Vector3(0.04f, 1.7f, 0.7f), 0.012f);
            shape.Painted(CraneDark);
            for (var i = 0; i < 5; i++) shape.Box(new Vector3(side * 1.06f, 0.42f + i * 0.12f, -2.85f), new Vector3(0.05f, 0.05f, 0.95f));
        }

        shape.Painted(Color.Hex("#6a6c69"), Color.Hex("#9b9d99")).BevelBox(new Vector3(0f, 0.75f, -4.35f), new Vector3(2.9f, 1.5f, 0.95f), 0.06f);
        for (var i = 0; i < 6; i++) shape.Painted(i % 2 == 0 ? Color.Hex("#d9ac3c") : CraneDark).Box(new Vector3(-1.15f + i * 0.46f, 0.2f, -4.83f), new Vector3(0.46f, 0.24f, 0.03f));
        shape.Painted(Color.Hex("#d9b96a"));
        Rail(shape, new Vector3(1.62f, 0.18f, -3.8f), new Vector3(1.62f, 0.18f, 0.5f));
        Rail(shape, new Vector3(-1.62f, 0.18f, -3.8f), new Vector3(-1.62f, 0.18f, 1.3f));
        Rail(shape, new Vector3(-1.62f, 0.18f, 1.3f), new Vector3(-0.75f, 0.18f, 1.3f));
    }

    /// <summary>The drum with its rope, and the mast that holds the arm.</summary>
    private static void Winch(MeshBuilder shape)
    {
        shape.Painted(Color.Hex("#3b3733")).Cylinder(new Vector3(-0.6f, 0.85f, -0.35f), new Vector3(0.6f, 0.85f, -0.35f), 0.32f, 14, caps: false);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            shape.Painted(Color.Hex("#a5402f")).Cylinder(new Vector3(side * 0.6f, 0.85f, -0.35f), new Vector3(side * 0.66f, 0.85f, -0.35f), 0.47f, 14);
            shape.Painted(CraneGrey, Color.Hex("#8d9598")).BevelBox(new Vector3(side * 0.74f, 0.52f, -0.35f), new Vector3(0.1f, 0.7f, 0.5f), 0.02f);
            shape.Painted(CraneYellow, CraneEdge).BevelBox(new Vector3(side * 0.54f, 0.5f, 0.98f), new Vector3(0.16f, 0.72f, 0.46f), 0.03f);
            shape.Cylinder(new Vector3(side * 0.95f, 0.18f, -0.8f), new Vector3(side * 0.3f, 4.2f, -1f), 0.08f, 6, caps: false).Cylinder(new Vector3(side * 0.3f, 4.2f, -1f), new Vector3(side * 0.85f, 2.3f, -3.4f), 0.055f, 5, caps: false);
        }

        shape.Cylinder(new Vector3(-0.42f, 4.2f, -1f), new Vector3(0.42f, 4.2f, -1f), 0.1f, 8);
        shape.Painted(CraneDark).Cylinder(new Vector3(-0.09f, 8.72f, 17.25f), new Vector3(0.09f, 8.72f, 17.25f), 0.3f, 12);
    }

    /// <summary>As it hangs below the end of its rope.</summary>
    private static Mesh Hook(float rope)
    {
        var shape = new MeshBuilder().Push(new Vector3(0f, -rope, 0f));
        shape.Painted(Color.Hex("#b5402e"), Color.Hex("#dd8a70")).BevelBox(new Vector3(0f, -0.3f, 0f), new Vector3(0.5f, 0.7f, 0.34f), 0.06f);
        shape.Painted(CraneDark).Tube([new(0f, -0.64f, 0f), new(0f, -0.84f, 0f), new(0.13f, -0.98f, 0f), new(0.06f, -1.14f, 0f), new(-0.1f, -1.12f, 0f), new(-0.15f, -1f, 0f)], 0.045f, 5);
        return shape.Pop().Build("Crane hook");
    }

    /// <summary>Where the driver sits, beside the foot of the arm: panes all around, the front one leaning out.</summary>
    private static void Cab(MeshBuilder shape, MeshBuilder glass)
    {
        const float Left = 0.86f, Right = 1.96f, Back = 0.75f, Sill = 0.35f, Top = 1.72f, Front = 2.12f, Lean = 0.26f;
        const float Middle = (Left + Right) * 0.5f;
        Color cream = Color.Hex("#cfc4a8"), edge = Color.Hex("#f2ead6");
        shape.Painted(cream, edge).BevelBox(new Vector3(Middle, 0f, (Back + Front) * 0.5f), new Vector3(Right - Left, Sill * 2f, Front - Back), 0.04f);
        shape.BevelBox(new Vector3(Middle, (Sill + Top) * 0.5f, Back + 0.03f), new Vector3(Right - Left, Top - Sill, 0.06f), 0.015f);
        shape.BevelBox(new Vector3(Middle, Top + 0.05f, (Back + Front + Lean) * 0.5f + 0.04f), new Vector3(Right - Left + 0.14f, 0.1f, Front + Lean - Back + 0.2f), 0.03f);
        foreach (var x in (ReadOnlySpan<float>)[Left + 0.04f, Right - 0.04f])
        {
            shape.Cylinder(new Vector3(x, Sill, Front - 0.04f), new Vector3(x, Top, Front + Lean - 0.04f), 0.045f, 4, caps: false).Cylinder(new Vector3(x, Sill, 1.4f), new Vector3(x, Top, 1.4f), 0.03f, 4, caps: false);
            Vector3 low = new(x, Sill, Front - 0.04f), high = new(x, Top, Front + Lean - 0.04f);
            glass.Quad(new(x, Sill, Back), low, high, new(x, Top, Back), Vector3.UnitX);
        }

        glass.Quad(new(Left, Sill, Front - 0.04f), new(Right, Sill, Front - 0.04f), new(Right, Top, Front + Lean - 0.04f), new(Left, Top, Front + Lean - 0.04f), new Vector3(0f, -Lean, Top - Sill).Direction());
        shape.Painted(Color.Hex("#33393b"), Color.Hex("#6f787b")).BevelBox(new Vector3(Middle, 0.5f, 1.2f), new Vector3(0.52f, 0.16f, 0.5f), 0.04f).BevelBox(new Vector3(Middle, 0.86f, 0.96f), new Vector3(0.5f, 0.66f, 0.12f), 0.04f);
        shape.BevelBox(new Vector3(Middle, 0.52f, 1.86f), new Vector3(0.8f, 0.34f, 0.26f), 0.03f);
    }

    private static void Rail(MeshBuilder shape, Vector3 from, Vector3 to)
    {
        var fields = Math.Max(1, (int)MathF.Round(Vector3.Distance(from, to) / 1.3f));
        for (var i = 0; i <= fields; i++)
        {
            var foot = Vector3.Lerp(from, to, (float)i / fields);
            shape.Cylinder(foot, foot + Vector3.UnitY, 0.024f, 4, caps: false);
        }

        foreach (var up in (ReadOnlySpan<float>)[0.5f, 1f]) shape.Cylinder(from + Vector3.UnitY * up, to + Vector3.UnitY * up, 0.024f, 4, caps: false);
    }

    /// <summary>Soot, grease and faded paint, more of it low down.</summary>
    private static Color Dirt(Vector3 at, Color color)
    {
        var patch = Noise.Layered(at.X * 0.9f + at.Z * 0.7f + 40f, at.Y * 0.8f + 20f, 3);
        return Color.Lerp(color.Times(0.74f + 0.4f * patch), Color.Hex("#6b4a34"), 0.45f * Maths.SmoothStep(0f, 1f, (patch - 0.52f) * 5f));
    }
}
