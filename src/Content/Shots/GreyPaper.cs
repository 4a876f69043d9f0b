namespace Quellor.Content;

/// <summary>Where bodies are looked at: before plain grey, in the light of one sun.</summary>
internal static class GreyPaper
{
    /// <returns>The eyes, which whoever takes the picture places.</returns>
    public static Camera Unroll()
    {
        Light.Sun(2.3f, 42f, -40f);
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        (eyes.DrawsSky, eyes.Background, eyes.Fog) = (false, Color.Hex("#b9c0c4"), false);
        return eyes;
    }
}
