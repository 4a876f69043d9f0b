namespace Quellor;

/// <summary>Light and ground of all little stages, made to go with the dark pages that their pictures lie on.</summary>
public static class StageLook
{
    public static readonly Color Ambient = new(0.34f, 0.37f, 0.42f);

    private static Material? _ground;

    /// <summary>Worn concrete in a pool of light.</summary>
    public static Material Ground => _ground.Live() ?? (_ground = new Material("StageGround")
    {
        Blend = Blend.Alpha, Texture = FxTextures.StagePool, Color = new Color(0.3f, 0.31f, 0.32f), Smoothness = 0f,
    });

    /// <summary>A warm one from the front casts the shadows, a cool one fills them, and one from behind draws the outline.</summary>
    public static void Light(Transform root)
    {
        Lamp("Key", 42f, 28f, 2.5f, new Color(1f, 0.95f, 0.88f)).Shadows = true;
        Lamp("Fill", 8f, -52f, 0.8f, new Color(0.84f, 0.89f, 1f));
        Lamp("Rim", 28f, 200f, 1.8f, new Color(0.8f, 0.87f, 1f));

        Light Lamp(string name, float height, float yaw, float strength, Color color)
        {
            var lamp = new SceneObject(name, root).Add<Light>();
            (lamp.Kind, lamp.Intensity, lamp.Color) = (LightKind.Sun, strength, color);
            lamp.Transform.LocalRotation = Look.Euler(height, yaw);
            return lamp;
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _ground = null;
}
