namespace Quellor;

/// <summary>Puts the chosen graphics tier and frame rate in force.</summary>
public static class MobileRuntime
{
    public const int TierLow = 1, TierMedium = 2, TierLite = 3, TierUltra = 4;

    /// <summary>The level in force on a phone; 0 on a desktop.</summary>
    [Pending("Phone graphics tiers")]
    public static int ActiveTier => 0;

    /// <summary>How soon simpler shapes stand in, by map detail.</summary>
    private static readonly float[] DetailOf = [1f, 0.35f, 0.6f, 1f];

    /// <summary>What the program found fitting for this machine when it started.</summary>
    private static QualityLevel? _automatic;

    /// <summary>0 leaves it to the screen.</summary>
    public static int DefaultFrameCap => !Device.IsMobile ? 0 : GameSettings.GraphicsTier == TierLow ? 30 : 60;

    public static void ApplyTier()
    {
        _automatic ??= RenderQuality.Level;
        var level = GameSettings.GraphicsTier switch
        {
            TierLow => QualityLevel.Low,
            TierLite => QualityLevel.Medium,
            TierMedium => QualityLevel.High,
            TierUltra => QualityLevel.Ultra,
            _ => _automatic.Value,
        };
        RenderQuality.Use(level);
        if (GameSettings.RenderPct > 0) RenderQuality.Scale = GameSettings.RenderPct / 100f;
        if (GameSettings.MapDetail > 0) RenderQuality.Detail = DetailOf[GameSettings.MapDetail];
        GfxSettings.Apply();
    }

    public static void ApplyFrameRate() => Display.FrameCap = GameSettings.FrameCap;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _automatic = null;
}
