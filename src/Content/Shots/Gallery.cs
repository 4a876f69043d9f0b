namespace Quellor.Content;

/// <summary>A street corner at three times of day: what the renderer makes of plain things.</summary>
public sealed class Gallery : Shot
{
    private Light _sun = null!;

    public override string Name => "gallery";

    public override void Build()
    {
        var camera = new SceneObject("Camera") { Tag = "Main" };
        camera.Add<Camera>();
        camera.Transform.Position = new Vector3(-7f, 2.6f, -13f);
        camera.Transform.LookAt(new Vector3(1.5f, 1.6f, 4f));
        _sun = new SceneObject("Sun").Add<Light>();
        _sun.Kind = LightKind.Sun;
        _sun.Shadows = true;

        var ground = new Material("Ground") { Color = Color.Hex("#8d8478"), Smoothness = 0.15f };
        var wall = new Material("Wall") { Color = Color.Hex("#b9a78c"), Smoothness = 0.1f };
        var steel = new Material("Steel") { Color = Color.Hex("#55606b"), Smoothness = 0.6f, Metal = 0.7f };
        var red = new Material("Red") { Color = Color.Hex("#a8452f"), Smoothness = 0.35f };
        Put(Primitives.Cube, ground, new Vector3(0f, -0.5f, 0f), new Vector3(120f, 1f, 120f));
        var house = new MeshBuilder().BevelBox(Vector3.Zero, new Vector3(8f, 6f, 6f), 0.08f).Build("House");
        Put(house, wall, new Vector3(6f, 3f, 9f), Vector3.One);
        Put(house, wall, new Vector3(-8f, 3f, 14f), Vector3.One);
        var crate = new MeshBuilder().BevelBox(Vector3.Zero, Vector3.One, 0.04f).Build("Crate");
        for (var i = 0; i < 9; i++) Put(crate, i % 3 == 0 ? red : steel, new Vector3(-3f + i % 3 * 1.15f, 0.5f + i / 3, 2f + i / 3 * 0.1f), Vector3.One, i * 7f);
        for (var i = 0; i < 6; i++)
        {
            Put(Primitives.Cylinder, steel, new Vector3(-9f + i * 5f, 2f, 5.2f), new Vector3(0.12f, 2f, 0.12f));
            var lamp = Put(Primitives.Sphere, new Material("Lamp") { Glow = new Color(1f, 0.8f, 0.5f).Times(3f) }, new Vector3(-9f + i * 5f, 4.1f, 5.2f), new Vector3(0.3f));
            var light = lamp.Add<Light>();
            light.Color = Color.Hex("#ffc27a");
            light.Intensity = 14f;
            light.Range = 11f;
        }

        for (var i = 0; i < 4; i++) Put(Primitives.Capsule, red, new Vector3(1.5f + i * 1.4f, 0.9f, -1f + i * 1.3f), new Vector3(0.55f, 0.9f, 0.55f));
        Put(Primitives.Sphere, steel, new Vector3(-4.5f, 0.6f, -3f), new Vector3(1.2f));
    }

    public override IEnumerable<string> Play()
    {
        Run(0.1f);
        Set(new Vector3(35f, -50f, 0f), Color.Hex("#fff1d8"), 2.6f, 1f);
        yield return "noon";
        Set(new Vector3(9f, -62f, 0f), Color.Hex("#ff9a52"), 2.4f, 0.55f);
        Atmosphere.SkyTop = Color.Hex("#33507c");
        Atmosphere.SkyHorizon = Color.Hex("#e8a87a");
        yield return "dusk";
        Set(new Vector3(40f, 30f, 0f), Color.Hex("#8fa8d8"), 0.25f, 0.10f);
        Atmosphere.SkyTop = Color.Hex("#0c1426");
        Atmosphere.SkyHorizon = Color.Hex("#25324a");
        Atmosphere.Stars = 1f;
        yield return "night";
    }

    private void Set(Vector3 angles, Color color, float intensity, float ambient)
    {
        _sun.Transform.Angles = angles;
        _sun.Color = color;
        _sun.Intensity = intensity;
        Atmosphere.AmbientBrightness = ambient;
        Fog.Mode = FogMode.Exponential;
        Fog.BaseDensity = 0.012f;
        Fog.BaseColor = Color.Lerp(Color.Black, Atmosphere.SkyHorizon, ambient);
    }

    private static SceneObject Put(Mesh mesh, Material material, Vector3 at, Vector3 scale, float yaw = 0f)
    {
        var made = Primitives.Make(mesh.Name, mesh, material);
        made.Transform.SetPose(at, Look.Yaw(yaw));
        made.Transform.LocalScale = scale;
        made.Get<MeshRenderer>()!.Static = true;
        return made;
    }
}
