namespace Quellor;

/// <summary>Puts the chosen graphics tier and frame rate in force.</summary>
public static class MobileRuntime
{
    public const int TierLow = 1, TierMedium = 2, TierLite = 3, TierUltra = 4;

    /// <summary>The level in force on a phone; 0 on a desktop.</summary>
    [Pending("Phone graphics tiers")]
    public static int ActiveTier => 0;

    /// <summary>0 leaves it to the screen.</summary>
    public static int DefaultFrameCap => !Device.IsMobile ? 0 : GameSettings.GraphicsTier == TierLow ? 30 : 60;

    public static void ApplyTier() => Quality.Refresh();

    public static void ApplyFrameRate() => Display.FrameCap = Quality.Heat?.cap ?? GameSettings.FrameCap;
}
