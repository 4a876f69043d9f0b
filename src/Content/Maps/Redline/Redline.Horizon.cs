namespace Quellor.Content;

/// <summary>The plain around the field: the runway goes on in both directions, and things burn far away.</summary>
public sealed partial class Redline
{
    private const float Far = 330f;

    private void BuildHorizon()
    {
        _kit.Group("Horizon");
        const float Below = -0.07f;
        Material grass = Surfaces.Grass("#a39a7c").With(Surfaces.Earth("#7c7552"), 0.4f), asphalt = Surfaces.Asphalt("#a6a2a1").With(Surfaces.Earth("#a8957a"), 0.34f, tracks: 0.6f, yaw: 90f);
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)
                 [
                     ((-Far, Far), (North, Far)), ((-Far, Far), (-Far, South)),
                     ((-Far, West), (RunwayEdge, North)), ((East, Far), (RunwayEdge, North)),
                 ]) _kit.Backdrop("Plain", MapKit.Field("Plain", x, z, Below, 24f, Torn), grass);
        foreach (var x in (ReadOnlySpan<(float, float)>)[(-Far, West - 0.3f), (East + 0.3f, Far)])
            _kit.Backdrop("Runway beyond", MapKit.Field("Runway beyond", x, (South - 0.3f, RunwayEdge), Below + 0.05f, 16f, Worn), asphalt);
        RunwayLights();
        Radome(new Vector3(-64f, 0f, 74f));
        Skyline();
        var wind = new Vector3(2.4f, 0f, -2.2f);
        SmokeColumn.Build(new Vector3(22.2f, 1.8f, -10.8f), 1.7f, wind, 80, Color.Hex("#2c2926"));
        SmokeColumn.Build(new Vector3(-150f, 0f, 96f), 7f, wind * 1.6f, 16, Color.Hex("#3a3431"));
        SmokeColumn.Build(new Vector3(96f, 0f, 150f), 8f, wind * 1.6f, 16, Color.Hex("#3a3431"));
        SmokeColumn.Build(new Vector3(40f, 0f, -170f), 7f, wind * 1.6f, 16, Color.Hex("#3a3431"));
    }

    /// <summary>White along the edges, red at both ends and on the way in from the west.</summary>
    private void RunwayLights()
    {
        MeshBuilder white = new(), red = new(), stands = new();
        for (var x = -240f; x <= 240f; x += 12f)
            foreach (var z in (ReadOnlySpan<float>)[South + 0.5f, RunwayEdge - 0.4f])
            {
                if (z < South + 1f ? x is > -33f and < -25f or > 16f and < 24f : x is > -37f and < -33f) continue;
                if (MathF.Abs(x) > 60f) (MathF.Abs(x) > 200f ? red : white).Sphere(new Vector3(x, 0.22f, z), 0.2f, 6);
                else Lantern(new Vector3(x, 0f, z));
            }

        // The way in from the west, bar behind bar.
        for (var i = 0; i < 8; i++)
            for (var k = -3; k <= 3; k++) red.Sphere(new Vector3(-110f - i * 14f, 0.5f, -34.4f + k * 1.3f), 0.2f, 5);
        _kit.Backdrop("Runway lights", white.Build("Runway lights"), Surfaces.Glowing(Color.Hex("#ffd596"), 2f));
        _kit.Backdrop("Runway end lights", red.Build("Runway end lights"), Surfaces.Glowing(Color.Hex("#ff3a22"), 5f));
        _kit.Backdrop("Runway stands", stands.Build("Runway stands"), _kit.Palette.Painted);

        // Glass in a cage, on a yellow foot.
        void Lantern(Vector3 foot)
        {
            white.Cylinder(foot + Vector3.UnitY * 0.17f, foot + Vector3.UnitY * 0.3f, 0.065f, 8, caps: false);
            stands.Painted(Color.Hex("#c9a13c")).Cylinder(foot, foot + Vector3.UnitY * 0.15f, 0.09f, 10);
            stands.Painted(Color.Hex("#33383a")).Cylinder(foot + Vector3.UnitY * 0.15f, foot + Vector3.UnitY * 0.18f, 0.1f, 10).Cylinder(foot + Vector3.UnitY * 0.29f, foot + Vector3.UnitY * 0.34f, 0.09f, 10, 0.03f);
            for (var i = 0; i < 4; i++) stands.Push(foot, Look.Yaw(i * 90f + 30f)).Box(new Vector3(0f, 0.24f, 0.078f), new Vector3(0.016f, 0.13f, 0.016f)).Pop();
        }
    }

    /// <summary>A white ball on a lattice tower, as high as anything here.</summary>
    private void Radome(Vector3 foot)
    {
        var shape = new MeshBuilder { Paint = Color.Hex("#7f8589") };
        const float High = 17f;
        for (var i = 0; i < 4; i++)
        {
            Vector3 Leg(int leg, float y) => Look.Yaw(45f + leg * 90f).Forward() * Maths.Lerp(5.4f, 3.6f, y / High) + Vector3.UnitY * y;
            shape.Cylinder(Leg(i, 0f), Leg(i, High), 0.22f, 5);
            for (var y = 0f; y < High - 1f; y += 4.2f) shape.Cylinder(Leg(i, y), Leg(i + 1, y + 4.2f), 0.1f, 4).Cylinder(Leg(i + 1, y), Leg(i, y + 4.2f), 0.1f, 4);
        }

        shape.Painted(Color.Hex("#5f666a")).Cylinder(new Vector3(0f, High, 0f), new Vector3(0f, High + 0.6f, 0f), 5f, 20);
        shape.Painted(Color.Hex("#e9e6de")).Ellipsoid(new Vector3(0f, High + 5.6f, 0f), new Vector3(6f, 5.9f, 6f), 20);
        _kit.Backdrop("Radome", shape.Build("Radome"), _kit.Palette.Painted, foot);
        _kit.Beacon(foot + new Vector3(0f, High + 11.6f, 0f));
    }

    private void Skyline()
    {
        var far = new MeshBuilder();
        // Woods and low hills close the plain; the runway leaves a gap in the west, where the sun goes down.
        MapKit.FarWoods(far, 235f, (-92f, 252f), 9f, new Color(0.26f, 0.27f, 0.22f));
        MapKit.FarWoods(far, 285f, (-180f, 180f), 17f, new Color(0.3f, 0.31f, 0.29f));

        // More hangars, and masts.
        far.Painted(Color.Hex("#6d7368"), Color.Hex("#9a9f92"));
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)[(-128f, 6f, 90f), (-131f, 40f, 90f), (-24f, 132f, 0f), (14f, 136f, 0f), (126f, 22f, 90f), (129f, 58f, 90f), (-92f, -118f, 0f)])
        {
            far.Push(new Vector3(x, 0f, z), Look.Yaw(yaw));
            far.Push(new Vector3(0f, 0f, -14f), null, new Vector3(1f, 0.75f, 1f));
            Span<Vector2> arch = new Vector2[11];
            for (var i = 0; i <= 10; i++) arch[i] = new Vector2(-MathF.Cos(MathF.PI * i / 10f) * 12f, MathF.Sin(MathF.PI * i / 10f) * 13f);
            far.Extrude(arch, 28f).Pop();
            // Doors in leaves, a window band above them, ribs over the roof: on both ends and all along.
            foreach (var end in (ReadOnlySpan<float>)[-14f, 14f])
            {
                for (var leaf = -3; leaf < 3; leaf++) far.Painted(Color.Hex("#54605f").Times(leaf % 2 == 0 ? 1f : 0.86f)).Box(new Vector3(leaf * 2.7f + 1.35f, 2.7f, end), new Vector3(2.6f, 5.4f, 0.3f));
                far.Painted(Color.Hex("#2f3a40")).Box(new Vector3(0f, 6.3f, end), new Vector3(11f, 0.9f, 0.2f)).Painted(Color.Hex("#a8553f")).Box(new Vector3(0f, 5.6f, end), new Vector3(16.8f, 0.24f, 0.5f));
            }

            far.Painted(Color.Hex("#7d8377"));
            for (var rib = -12f; rib <= 12f; rib += 4f)
                for (var i = 0; i < 10; i++)
                {
                    Vector2 a = arch[i] * new Vector2(1.012f, 0.765f), b = arch[i + 1] * new Vector2(1.012f, 0.765f);
                    far.Push(new Vector3((a.X + b.X) * 0.5f, (a.Y + b.Y) * 0.5f, rib), Look.Euler(0f, 0f, MathF.Atan2(b.Y - a.Y, b.X - a.X) * Maths.RadiansToDegrees)).Box(Vector3.Zero, new Vector3(Vector2.Distance(a, b), 0.18f, 0.3f)).Pop();
                }

            far.Painted(Color.Hex("#6d7368"), Color.Hex("#9a9f92")).Pop();
        }

        _kit.Backdrop("Skyline", far.Build("Skyline"), FarHouses.Look);
        var masts = new MeshBuilder();
        foreach (var (x, z, high) in (ReadOnlySpan<(float, float, float)>)[(72f, 84f, 40f), (86f, 96f, 34f), (-86f, -74f, 38f)])
        {
            for (var i = 0; i < 8; i++) masts.Painted(i % 2 == 0 ? RedPaint : Color.Hex("#e4dfd2")).Cylinder(new Vector3(x, high * i / 8f, z), new Vector3(x, high * (i + 1) / 8f, z), 0.4f, 5, caps: false);
            _kit.Beacon(new Vector3(x, high + 0.1f, z));
        }

        _kit.Backdrop("Masts", masts.Build("Masts"), _kit.Palette.Painted);
    }
}
