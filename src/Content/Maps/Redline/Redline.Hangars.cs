namespace Quellor.Content;

/// <summary>Two hangars under round roofs.</summary>
public sealed partial class Redline
{
    private const float Eaves = 7f, Rise = 3.8f;

    private const string WestOpenings = "E 12@-18 h6, N 4.6@-20.4 h4.5, W 2.2@-13, S 3@-35 h3", EastOpenings = "W 10@32 h6, S 10@35 h6, E 3@38 h3, N 2.4@28";

    private static readonly (float From, float To) WestHangarX = (-42f, -17f), WestHangarZ = (-29f, -6f), EastHangarX = (24f, 46f), EastHangarZ = (20f, 44f);

    private void BuildHangars()
    {
        _kit.Group("West side");
        _kit.House("Hangar", WestHangarX, WestHangarZ, Eaves, WestOpenings, _kit.Palette.Sheet, roof: null);
        Vault(WestHangarX, WestHangarZ, alongX: true);
        _kit.Gallery("Steel mezzanine", (-41.7f, -30.5f), (-14.5f, -6.3f), TowerStorey, "S, E -8.5..-6.7");
        _kit.Stairs("Steel stair", (-30.5f, -23.5f), (-8.5f, -6.7f), TowerStorey, towards: 270f, rails: "S");
        _kit.Costly(new Vector3(-42f, 3f, -14.5f), new Vector3(-30.5f, 5f, -6f));
        _kit.Costly(new Vector3(-30.5f, 0.4f, -8.5f), new Vector3(-23.5f, 5f, -6f));

        _kit.Group("East side");
        _kit.House("Hangar", EastHangarX, EastHangarZ, Eaves, EastOpenings, _kit.Palette.Sheet, roof: null);
        Vault(EastHangarX, EastHangarZ, alongX: false);
        DressHangars();
    }

    /// <summary>A barrel roof over a hangar, with its two gables.</summary>
    private void Vault((float From, float To) x, (float From, float To) z, bool alongX)
    {
        const int Parts = 12;
        const float Thick = 0.16f, Over = 0.5f;
        var (run, across) = alongX ? (x, z) : (z, x);
        float half = (across.To - across.From) * 0.5f, middle = (across.From + across.To) * 0.5f, length = run.To - run.From;
        Span<Vector2> shell = new Vector2[Parts * 2 + 2], gable = new Vector2[Parts + 1];
        for (var i = 0; i <= Parts; i++)
        {
            var angle = MathF.PI * i / Parts;
            Vector2 way = new(-MathF.Cos(angle), MathF.Sin(angle));
            gable[i] = new Vector2(way.X * half, Eaves + way.Y * Rise);
            shell[i] = new Vector2(way.X * (half + 0.25f), Eaves + way.Y * (Rise + Thick));
            shell[Parts * 2 + 1 - i] = new Vector2(way.X * half, Eaves + way.Y * Rise);
        }

        // Outlines lie in the plane that faces along the run.
        var place = alongX ? new Vector3(run.From, 0f, middle) : new Vector3(middle, 0f, run.From);
        var yaw = alongX ? 90f : 0f;
        var roof = new MeshBuilder().Push(new Vector3(0f, 0f, -Over)).Extrude(shell, length + Over * 2f).Pop().Build("Hangar roof");
        _kit.Put("Hangar roof", roof, _kit.Palette.Roof, place, yaw).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (roof, false));
        var ends = new MeshBuilder();
        foreach (var at in (ReadOnlySpan<float>)[0f, length - 0.3f]) ends.Push(new Vector3(0f, 0f, at)).Extrude(gable, 0.3f).Pop();
        var gables = ends.Build("Hangar gable");
        _kit.Put("Hangar gable", gables, _kit.Palette.Sheet, place, yaw).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (gables, false));
    }
}
