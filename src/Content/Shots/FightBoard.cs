namespace Quellor.Content;

/// <summary>What a fight leaves and throws up: hits on each surface, flashes, tracers, a blast in four moments.</summary>
public sealed class FightBoard : Shot
{
    private static readonly (SurfaceType Surface, Func<Material> Look)[] Walls =
    [
        (SurfaceType.Concrete, () => Surfaces.Concrete("#b3aa9c")),
        (SurfaceType.Metal, () => Surfaces.Corrugated("#7e959b")),
        (SurfaceType.Wood, () => Surfaces.Planks()),
        (SurfaceType.Dirt, () => Surfaces.Earth("#7a6a50")),
        (SurfaceType.Salt, () => Surfaces.Concrete("#e6dfca")),
        (SurfaceType.Glass, () => Surfaces.Plain("#9fc0c8", 0.9f, 0.1f)),
    ];

    public override string Name => "fight";

    public override int Width => 1600;

    public override int Height => 900;

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" };
        eyes.Transform.Position = new Vector3(0f, 2.3f, -7.5f);
        eyes.Transform.LookAt(new Vector3(0f, 1.2f, 2f));
        eyes.Add<Camera>().FieldOfView = 52f;
        var sun = new SceneObject("Sun").Add<Light>();
        (sun.Kind, sun.Shadows, sun.Intensity, sun.Color) = (LightKind.Sun, true, 2.2f, Color.Kelvin(3600f));
        sun.Transform.Angles = new Vector3(24f, 35f, 0f);
        Atmosphere.AmbientBrightness = 0.8f;
        Block("Ground", Surfaces.Concrete("#8f8a80"), new Vector3(0f, -0.5f, 0f), new Vector3(80f, 1f, 80f));
        for (var i = 0; i < Walls.Length; i++) Block($"{Walls[i].Surface}", Walls[i].Look(), new Vector3(-5f + i * 2f, 1.4f, 2f), new Vector3(1.85f, 2.8f, 0.3f));
    }

    public override IEnumerable<string> Play()
    {
        Run(0.05f);
        for (var i = 0; i < 12; i++)
        {
            foreach (var (surface, _) in Walls)
            {
                var x = -5f + Array.FindIndex(Walls, wall => wall.Surface == surface) * 2f;
                if (i % 2 == 0) Fx.Impact(new Vector3(x + MathF.Sin(i * 2.1f) * 0.5f, 1.3f + MathF.Cos(i * 1.3f) * 0.6f, 1.84f), -Vector3.UnitZ, surface, true, Vector3.UnitZ, 1f, true);
            }

            Run(0.06f);
        }

        yield return "impacts";
        var rifle = GameAssets.I!.weapons.First(gun => gun.Name == "Kestrel");
        Fx.WorldMuzzleFlash(new Vector3(-3f, 1.5f, -2f), new Vector3(0.9f, 0f, 0.35f), rifle, false);
        Fx.WorldMuzzleFlash(new Vector3(2.2f, 1.5f, -2.6f), new Vector3(-0.25f, 0f, -0.95f), GameAssets.I.weapons.First(gun => gun.Name == "Mauler"), false);
        Fx.Tracer(new Vector3(-6f, 1.5f, -1f), new Vector3(20f, 2f, 4f), rifle.tracerColor);
        Fx.Impact(new Vector3(0.3f, 1.4f, -2f), -Vector3.UnitZ, SurfaceType.Flesh, false, Vector3.UnitZ, 1f, true);
        Run(0.025f);
        yield return "flashes";
        Run(3f);
        Fx.Explosion(new Vector3(0f, 0.1f, -0.5f), 1f);
        foreach (var (wait, name) in (ReadOnlySpan<(float, string)>)[(0.04f, "a"), (0.12f, "b"), (0.4f, "c"), (1.4f, "d")]) _moments.Add((wait, name));
        foreach (var (wait, name) in _moments)
        {
            Run(wait);
            yield return "blast-" + name;
        }
    }

    private readonly List<(float, string)> _moments = [];

    private static void Block(string name, Material material, Vector3 center, Vector3 size)
    {
        var block = Primitives.Make(name, new MeshBuilder().Box(Vector3.Zero, size).Build(name), material);
        block.Transform.Position = center;
        block.Add<BoxCollider>(box => box.Size = size);
    }
}
