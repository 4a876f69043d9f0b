namespace Quellor.Content;

/// <summary>The scene behind the menu: a squad keeps watch on the quay by night, around a fire in a barrel. And the menu itself.</summary>
public sealed partial class MenuScene : SceneDefinition
{
    private static readonly Vector3 Fire = new(3.15f, 0f, 2.5f);

    private readonly List<Light> _lamps = [];

    public override string Name => "MainMenu";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Scenes.Define<MenuScene>();
        Scenes.Define(BootSplash.FirstScene, static () => new EmptyScene());
        Loop.FirstScene = BootSplash.FirstScene;
    }

    private sealed class EmptyScene : SceneDefinition
    {
        public override string Name => BootSplash.FirstScene;

        public override void Build() { }
    }

    public override void Build()
    {
        _lamps.Clear();
        BuildQuay();
        BuildSea();
        PlaceLight();
        PlaceStage();
        new SceneObject("MainMenu").Add<MainMenu>();
        new SceneObject("Work ahead").Add<WorkAhead>();
    }

    private void PlaceStage()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        var grade = new SceneObject("Grade").Add<PostVolume>();
        grade.Profile = new PostProfile
        {
            Exposure = 0.75f, Contrast = 12f, Saturation = 2f, Bloom = 0.75f, BloomThreshold = 0.85f, BloomSpread = 0.8f, Vignette = 0.22f, Grain = 0.1f,
            SplitShadows = Color.Hex("#6a7686"), SplitHighlights = Color.Hex("#8d7d6c"),
        };
        var stage = new SceneObject("Stage").Add<MenuStage>();
        (stage.cam, stage.volume, stage.flicker) = (eyes, grade, [.. _lamps]);
        stage.spots =
        [
            //            from                          towards                       field  blur from, to
            View("Hub",     new(0.45f, 1.42f, -4.6f),  new(1.35f, 1.36f, 4f),        34f,   9f, 34f),
            // From here on people stand between what is written on the left and on the right.
            View("Tiles",   new(0.45f, 1.42f, -4.6f),  new(2.85f, 1.3f, 4f),         34f,   9f, 34f),
            View("Maps",    new(0.9f, 1.55f, -2.6f),   new(2.97f, 1.1f, 3f),         40f,   6f, 20f),
            View("Host",    new(0.9f, 1.55f, -2.6f),   new(1.45f, 0.5f, 3f),         40f,   6f, 20f),
            View("Join",    new(0.9f, 1.55f, -2.6f),   new(3.14f, 1.1f, 3f),         40f,   6f, 20f),
            View("Profile", new(0.6f, 1.45f, -4.4f),   new(3.24f, 1.0f, 5.25f),      40f,   7f, 20f),
            View("Outfit",  new(1.45f, 1.35f, -2.6f),  new(1.25f, 0.98f, 1.15f),     34f,   7f, 20f),
            View("Settings", new(2.1f, 1.15f, -0.6f),  new(2.8f, 1.0f, 2.5f),        40f,   9f, 34f),
            View("Picture", new(0.35f, 1.5f, -1.3f),   new(2.5f, 1.15f, 2.2f),       40f,   9f, 34f),
        ];
        stage.actors =
        [
            new("Body_Player_01", Place(new(1.75f, 0f, 1.15f), 202f), "Kestrel", player: true),
            new("Body_Light_01", Place(new(4.75f, 0f, 3.5f), 232f), "Wasp"),
            new("Body_Player_01", Place(new(3.4f, 0f, 5.5f), 192f), "Longreach"),
        ];

        static MenuStage.Spot View(string name, Vector3 from, Vector3 to, float field, float sharp, float blurred)
        {
            var pose = new SceneObject($"Spot {name}").Transform;
            pose.SetPose(from, Look.Along(to - from));
            return new MenuStage.Spot(name, pose, field, sharp, blurred);
        }

        static Transform Place(Vector3 at, float yaw)
        {
            var slot = new SceneObject("Slot").Transform;
            slot.SetPose(at, Look.Yaw(yaw));
            return slot;
        }
    }

    private void PlaceLight()
    {
        // The moon stands over the sea: it draws the edges of everything.
        var moon = new SceneObject("Moon").Add<Light>();
        (moon.Kind, moon.Shadows, moon.Intensity, moon.Color) = (LightKind.Sun, true, 0.8f, Color.Kelvin(9500f));
        moon.Transform.Angles = new Vector3(29f, 184f, 0f);
        _lamps.Add(BarrelFire.Build(Fire, soot: 0.3f, thick: 0.45f));
        Lamp("Fire on the ground", Fire + new Vector3(0.3f, 1.5f, -1.1f), 1900f, 6f, 6f, burns: true);
        Lamp("Work light", new(0.4f, 3.1f, -3.4f), 3400f, 11f, 8f);
        (Atmosphere.SkyTop, Atmosphere.SkyHorizon, Atmosphere.SkyGround) = (Color.Hex("#0b1526"), Color.Hex("#33475f"), Color.Hex("#10151f"));
        (Atmosphere.Clouds, Atmosphere.Stars, Atmosphere.Wetness, Atmosphere.SunDisc) = (0.5f, 0f, 0f, 0f);
        (Atmosphere.AmbientSky, Atmosphere.AmbientSide, Atmosphere.AmbientGround, Atmosphere.AmbientBrightness) = (Color.Hex("#4a628f"), Color.Hex("#3f4a63"), Color.Hex("#2b2c33"), 1f);
        (Fog.Mode, Fog.BaseColor, Fog.BaseDensity, Fog.HeightFalloff) = (FogMode.Exponential, Color.Hex("#26364c"), 0.012f, 0.05f);
    }

    private void Lamp(string name, Vector3 at, float kelvin, float intensity, float range, bool burns = false)
    {
        var lamp = new SceneObject(name).Add<Light>();
        lamp.Transform.Position = at;
        (lamp.Color, lamp.Intensity, lamp.Range) = (Color.Kelvin(kelvin), intensity, range);
        if (burns) _lamps.Add(lamp);
    }
}
