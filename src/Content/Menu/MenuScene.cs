namespace Quellor.Content;

/// <summary>The scene behind the menu: a guarded corner of the port by night, one lamp, mist, and the menu itself.</summary>
public sealed class MenuScene : SceneDefinition
{
    public override string Name => "MainMenu";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Scenes.Define<MenuScene>();
        Loop.FirstScene = "MainMenu";
    }

    public override void Build()
    {
        BuildYard();
        PlaceGuards();
        PlaceLight();
        new SceneObject("MainMenu").Add<MainMenu>();
    }

    private static void BuildYard()
    {
        var kit = new MapKit(Materials(), seed: 9);
        kit.Group("Yard");
        kit.Land("Ground", (-30f, 34f), (-12f, 40f), 0f, kit.Palette.Ground, 1.5f, static (x, z) =>
        {
            var light = 0.62f + 0.3f * Noise.At(x * 0.35f, z * 0.35f);
            return new Color(light, light, light);
        });
        kit.Container(9.6f, 9f, 'x', 2);
        kit.Container(4.2f, 13.5f, 'x', 3);
        kit.Container(12.5f, 15f, 'z', 3);
        kit.Container(-4.5f, 17f, 'x', 2);
        kit.Container(-13f, 15f, 'z', 1);
        kit.CoverBlock(3.1f, 3.4f, 'x');
        kit.CoverBlock(7.4f, 4.6f, 'x');
        kit.LampPole(1.2f, 9.2f, 6.5f, 150f);
        kit.LampPole(16.5f, 22f, 8f, 200f);
        kit.WallLamp(new Vector3(9.6f, 2.3f, 7.62f), 180f, 7f, 9f);
    }

    private static void PlaceGuards()
    {
        Guard("Body_Player_01", new Vector3(2.35f, 0f, 1.2f), 205f);
        Guard("Body_Soldier_02", new Vector3(4.25f, 0f, 2.35f), 158f);
        Guard("Body_Heavy_01", new Vector3(6.4f, 0f, 5.6f), 190f);
    }

    private static void Guard(string model, Vector3 at, float yaw)
    {
        var body = Templates.Find(model)!.Spawn(at, Look.Yaw(yaw));
        body.Get<Animator>()!.Controller = Assets.Load<AnimationController>("Human");
        TrainingRifle.Give(body.Get<Skeleton>()!);
    }

    private static void PlaceLight()
    {
        var moon = new SceneObject("Moon").Add<Light>();
        (moon.Kind, moon.Shadows, moon.Intensity, moon.Color) = (LightKind.Sun, true, 1.3f, Color.Kelvin(9000f));
        moon.Transform.Angles = new Vector3(28f, -118f, 0f);
        // Warm from the right, so that the guards stand out from the night.
        var lamp = new SceneObject("Warm lamp").Add<Light>();
        (lamp.Intensity, lamp.Range, lamp.Color) = (26f, 15f, Color.Kelvin(2900f));
        lamp.Transform.Position = new Vector3(5.2f, 3f, -2.6f);
        Atmosphere.SkyTop = Color.Hex("#0a1222");
        Atmosphere.SkyHorizon = Color.Hex("#2a3a52");
        Atmosphere.SkyGround = Color.Hex("#10151f");
        (Atmosphere.Clouds, Atmosphere.Stars, Atmosphere.Wetness, Atmosphere.SunDisc) = (0.6f, 0.6f, 0.75f, 0f);
        (Atmosphere.AmbientSky, Atmosphere.AmbientSide, Atmosphere.AmbientGround, Atmosphere.AmbientBrightness) = (Color.Hex("#4a628f"), Color.Hex("#3f4a63"), Color.Hex("#2b2c33"), 1.3f);
        (Fog.Mode, Fog.BaseColor, Fog.BaseDensity, Fog.HeightFalloff) = (FogMode.Exponential, Color.Hex("#2a3a52"), 0.03f, 0.05f);
        new SceneObject("Grade").Add<PostVolume>().Profile = new PostProfile
        {
            Exposure = 0.8f, Contrast = 12f, Saturation = -2f, Bloom = 0.6f, BloomThreshold = 0.9f, BloomSpread = 0.7f, Vignette = 0.25f, Grain = 0.12f,
        };
        var eyes = new SceneObject("Eyes") { Tag = "Main" };
        eyes.Add<Camera>().FieldOfView = 33f;
        eyes.Add<MenuCamera>();
    }

    private static Palette Materials() => new()
    {
        Ground = Surfaces.Concrete("#8f8b84"),
        Concrete = Surfaces.Concrete("#a39c90"),
        Plaster = Surfaces.Plaster("#b3a78f"),
        Brick = Surfaces.Brick("#b5a093"),
        Sheet = Surfaces.Corrugated("#7e959b"),
        Roof = Surfaces.Corrugated("#8d7f74"),
        Steel = Surfaces.PaintedMetal("#8a9499"),
        Painted = Surfaces.Plain("#ffffff", 0.35f, 0.1f),
        Wood = Surfaces.Planks(),
        Trim = Surfaces.PaintedMetal("#2f6570"),
        Marking = Surfaces.Concrete("#e6dfca"),
        Plates = Surfaces.PaintedMetal("#7c858a"),
        Salt = Surfaces.Plain("#ffffff", 0.3f),
        Containers = [.. "#8f4330 #2f5a6c #a87a34 #4f5f4a".Split(' ').Select(tone => Surfaces.Corrugated(tone))],
    };
}
