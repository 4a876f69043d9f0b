namespace Quellor.Content;

/// <summary>Sand on the wind, sun shafts in the houses, and air that boils over the highway.</summary>
public sealed partial class Dustline
{
    private static void PlaceWeather() => new SceneObject("Weather").Add<DustlineWeather>(weather => weather.sandMaterial = SandOnTheWind());

    private static Material SandOnTheWind() => new("Sand on the wind")
    {
        Texture = Texture.Paint(64, 64, (u, v) =>
        {
            var away = new Vector2(u * 2f - 1f, v * 2f - 1f).Length();
            return Color.White.WithAlpha(Maths.SmoothStep(0f, 1f, 1f - away));
        }, "Sand grain"),
        Shading = Shading.Unlit, Blend = Blend.Alpha, Softness = 0.5f,
    };
}
