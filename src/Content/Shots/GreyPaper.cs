namespace Quellor.Content;

/// <summary>Where bodies are looked at: before plain grey, in the light of one sun.</summary>
internal static class GreyPaper
{
    /// <returns>The eyes, which whoever takes the picture places.</returns>
    public static Camera Unroll()
    {
        var sun = new SceneObject("Sun").Add<Light>();
        (sun.Kind, sun.Shadows, sun.Intensity) = (LightKind.Sun, true, 2.3f);
        sun.Transform.Angles = new Vector3(42f, -40f, 0f);
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        (eyes.DrawsSky, eyes.Background, eyes.Fog) = (false, Color.Hex("#b9c0c4"), false);
        return eyes;
    }
}
