namespace Quellor;

/// <summary>Puts the chosen graphics tier and frame rate in force.</summary>
public static class MobileRuntime
{
    public const int TierLow = 1, TierMedium = 2, TierLite = 3, TierUltra = 4;

    /// <summary>The level in force on a phone; 0 on a desktop.</summary>
    [Pending("Phone graphics tiers")]
    public static int ActiveTier => 0;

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
        var percent = GameSettings.RenderScaleChoices[GameSettings.RenderScaleRow];
        if (RenderQuality.Level != level || percent == 0) RenderQuality.Use(level);
        if (percent > 0) RenderQuality.Scale = percent / 100f;
    }

    public static void ApplyFrameRate() => Display.FrameCap = GameSettings.FrameCap;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _automatic = null;
}
