namespace Quellor;

/// <summary>
/// Single parts of the picture that the player has switched, over what the graphics quality brings. They tell what is in force;
/// another quality forgets them.
/// </summary>
public static class GfxSettings
{
    public const int ShadowsOff = 0, ShadowsLow = 1, ShadowsOn = 2;

    public static readonly string[] ShadowNames = ["OFF", "LOW", "ON"];

    private const string P = "zorvik.settings.gfx.";
    private const string ShadowsKey = P + "shadows", PostKey = P + "post", AntiAliasingKey = P + "aa", FogWeatherKey = P + "fogWeather";

    public static int Shadows => RenderQuality.ShadowSize == 0 ? ShadowsOff : RenderQuality.SharpShadows ? ShadowsOn : ShadowsLow;

    /// <summary>Glow around lights, darkness in corners.</summary>
    public static bool Post => RenderQuality.Bloom;

    public static bool AntiAliasing => RenderQuality.SmoothEdges;

    /// <summary>The picture isn't quite what its quality says.</summary>
    public static bool Custom => Preferences.Has(ShadowsKey) || Preferences.Has(PostKey) || Preferences.Has(AntiAliasingKey) || !FogWeather;

    /// <summary>All that falls and blows; without it only the least.</summary>
    public static bool FogWeather => Preferences.GetInt(FogWeatherKey, 1) != 0;

    /// <summary>How much falls and blows, 1 to 3, on a map shown in this much detail.</summary>
    public static int WeatherLevel(int mapDetail) => FogWeather ? mapDetail : Math.Min(mapDetail, 1);

    public static void SetFogWeather(bool on) => GameSettings.SaveI(FogWeatherKey, on ? 1 : 0);

    public static void SetShadows(int value) => GameSettings.SaveI(ShadowsKey, Math.Clamp(value, ShadowsOff, ShadowsOn));

    public static void SetPost(bool on) => GameSettings.SaveI(PostKey, on ? 1 : 0);

    public static void SetAntiAliasing(bool on) => GameSettings.SaveI(AntiAliasingKey, on ? 1 : 0);

    internal static void Forget()
    {
        foreach (var key in (ReadOnlySpan<string>)[ShadowsKey, PostKey, AntiAliasingKey, FogWeatherKey]) Preferences.Delete(key);
    }

    internal static PlayerQuality AddTo(PlayerQuality chosen) => chosen with
    {
        Shadows = Preferences.Has(ShadowsKey) ? Math.Clamp(Preferences.GetInt(ShadowsKey), ShadowsOff, ShadowsOn) : null,
        Post = Preferences.Has(PostKey) ? Preferences.GetInt(PostKey) != 0 : null,
        AntiAliasing = Preferences.Has(AntiAliasingKey) ? Preferences.GetInt(AntiAliasingKey) != 0 : null,
    };
}
