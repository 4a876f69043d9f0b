namespace Quellor.Content;

// What stands on the quay, and what lies out at sea.
public sealed partial class MenuScene
{
    private const float Edge = 13f, SeaLevel = -2.2f;

    private static void BuildQuay()
    {
        var kit = new MapKit(Materials(), seed: 9);
        kit.Group("Quay");
        kit.Land("Ground", (-34f, 34f), (-12f, Edge), 0f, kit.Palette.Ground, 1.5f, static (x, z) =>
        {
            var light = 0.62f + 0.3f * Noise.At(x * 0.35f, z * 0.35f);
            return new Color(light, light, light);
        });
        kit.Wall("Quay edge", (-34f, 34f), (Edge - 0.4f, Edge), 0.22f);
        for (var x = -21f; x < 24f; x += 7f) kit.Bollard(new Vector3(x, 0f, Edge - 0.9f));
        kit.Containers("9.4,6.6x3 13,11x4 -11.5,7.5x2 -16,3z3");
        kit.Cover("6.3,5.2x");
        kit.SackStack("Salt sacks", (-0.9f, 1.1f), (7.9f, 8.7f), 0.7f, Surfaces.Sack());
        kit.Drum(5.2f, 2.6f);
        kit.Drum(5.9f, 2.2f);
        kit.LampPole(-13.5f, 11f, 7f, 150f);
        kit.Backdrop("Fire barrel", new MeshBuilder().Painted(Color.Hex("#3a2a22"), Color.Hex("#7a4a30"))
            .Lathe([new(0.29f, 0f), new(0.3f, 0.02f), new(0.28f, 0.28f), new(0.3f, 0.3f), new(0.28f, 0.58f), new(0.3f, 0.6f), new(0.29f, 0.88f), new(0.25f, 0.88f), new(0.24f, 0.6f), new(0f, 0.6f)], 18).Build("Fire barrel"),
            kit.Palette.Painted, Fire, shadows: true);
    }

    /// <summary>Water to the horizon, a ship that nobody sails any more, and the lights of a town that still stands.</summary>
    private static void BuildSea()
    {
        var sea = new Material("Water") { Color = Color.Hex("#16303c"), Smoothness = 0.88f, Effect = SurfaceEffects.Water };
        sea["waterFlow"] = new Vector4(0.22f, 0.16f, 0.35f, 0.5f);
        var water = new MeshBuilder();
        for (var x = -300f; x < 300f; x += 60f)
            for (var z = Edge; z < 420f; z += 60f) water.Quad(new(x, 0f, z), new(x, 0f, z + 60f), new(x + 60f, 0f, z + 60f), new(x + 60f, 0f, z), Vector3.UnitY);
        Far("Sea", water.Build("Sea"), sea, new Vector3(0f, SeaLevel, 0f));

        var dark = Surfaces.Plain("#1d2733", 0.2f);
        var ship = new MeshBuilder();
        ship.Box(new(0f, 4f, 0f), new(64f, 8f, 10f)).Box(new(22f, 12f, 0f), new(11f, 9f, 9f)).Box(new(25f, 18f, 0f), new(3.4f, 5f, 3.4f));
        foreach (var x in (ReadOnlySpan<float>)[-22f, -7f, 8f]) ship.Box(new(x, 13f, 0f), new(1.2f, 11f, 1.2f)).Push(new(x - 4f, 16f, 0f), Look.Euler(0f, 0f, -28f)).Box(Vector3.Zero, new(11f, 0.6f, 0.6f)).Pop();
        Far("Ship", ship.Build("Ship"), dark, new Vector3(-34f, SeaLevel, 132f), 12f);

        var dice = new Dice(4);
        var (coast, windows) = (new MeshBuilder(), new MeshBuilder());
        for (var i = 0; i < 70; i++)
        {
            var at = new Vector3(dice.Range(-190f, 190f), 0f, dice.Range(255f, 300f));
            var size = new Vector3(dice.Range(6f, 20f), dice.Range(3f, 17f), 6f);
            coast.Box(at + new Vector3(0f, size.Y * 0.5f, 0f), size);
            for (var lit = dice.Range(0, 4); lit > 0; lit--)
                windows.Box(at + new Vector3(dice.Range(-0.45f, 0.45f) * size.X, dice.Range(0.2f, 0.95f) * size.Y, -3.2f), new Vector3(0.9f, 0.8f, 0.2f));
        }

        coast.Box(new(0f, 0f, 285f), new(460f, 3f, 50f));
        Far("Coast", coast.Build("Coast"), dark, new Vector3(0f, SeaLevel, 0f));
        Far("Windows", windows.Build("Windows"), Surfaces.Glowing(Color.Kelvin(2700f), 7f), new Vector3(0f, SeaLevel, 0f));
        // Its light comes from higher up, or the sea would blind everybody.
        Far("Moon", new MeshBuilder().Sphere(Vector3.Zero, 3.1f, 24).Build("Moon"), Surfaces.Glowing(Color.Hex("#e8e2cf"), 1.3f), new Vector3(15f, 31f, 118f));
        var signals = new MeshBuilder().Sphere(new(-12.5f, 22f, 128f), 0.35f, 6).Sphere(new(-55f, 17f, 133f), 0.3f, 6).Sphere(new(70f, 24f, 250f), 0.6f, 6);
        Far("Signals", signals.Build("Signals"), Surfaces.Glowing(Color.Hex("#ff3a22"), 9f), new Vector3(0f, SeaLevel, 0f));

        static void Far(string name, Mesh mesh, Material material, Vector3 at, float yaw = 0f)
        {
            var made = Primitives.Make(name, mesh, material);
            made.Transform.SetPose(at, Look.Yaw(yaw));
            made.Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
        }
    }

    private static Palette Materials()
    {
        var palette = new Palette
        {
            Ground = Surfaces.Concrete("#8f8b84"),
            Concrete = Surfaces.Concrete("#a39c90"),
            Plates = Surfaces.PaintedMetal("#7c858a"),
            Containers = [.. "#8f4330 #2f5a6c #a87a34 #4f5f4a".Split(' ').Select(Surfaces.Container)],
        };
        // One cover block stands here, and what isn't seen need not be painted before the menu comes.
        return palette with { Wall = new WallLook(palette.Concrete), Cover = [CoverModel.Crates(palette)] };
    }
}
