namespace Quellor;

/// <summary>
/// Single parts of the picture that the player has switched, over what the graphics quality brings. They tell what is in force;
/// another quality forgets them.
/// </summary>
public static class GfxSettings
{
    public const int ShadowsOff = 0, ShadowsLow = 1, ShadowsOn = 2;

    public static readonly string[] ShadowNames = ["OFF", "LOW", "ON"];

    public static int Shadows => RenderQuality.ShadowSize == 0 ? ShadowsOff : RenderQuality.SharpShadows ? ShadowsOn : ShadowsLow;

    /// <summary>Glow around lights, darkness in corners.</summary>
    public static bool Post => RenderQuality.Bloom;

    public static bool AntiAliasing => RenderQuality.SmoothEdges;

    /// <summary>The picture isn't quite what its quality says.</summary>
    public static bool Custom => !FogWeather || Quality.IsCustom || (Device.IsMobile && GameSettings.Bodies != Options.Bodies.Usual);

    /// <summary>All that falls and blows; without it only the least.</summary>
    public static bool FogWeather => Options.FogWeather;

    public static void SetFogWeather(bool on) => Options.FogWeather.Set(on);

    public static void SetShadows(int value) => Options.Shadows.Set(value);

    public static void SetPost(bool on) => Options.Post.Set(on);

    public static void SetAntiAliasing(bool on) => Options.AntiAliasing.Set(on);

    internal static void Forget()
    {
        Options.Shadows.Forget();
        Options.Post.Forget();
        Options.AntiAliasing.Forget();
        Options.FogWeather.Forget();
        if (!Device.IsMobile) return;
        // A phone's presets are whole: frame rate, pixels, shapes and effects with them.
        Options.FrameCap.Forget();
        Options.RenderPct.Forget();
        Options.MapDetail.Forget();
        GameSettings.ForgetEffects();
    }
}
