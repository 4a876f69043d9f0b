namespace Quellor;

/// <summary>The graphics tiers by the numbers under which they are stored.</summary>
public static class MobileRuntime
{
    public const int TierLow = 1, TierMedium = 2, TierLite = 3, TierUltra = 4, TierSmooth = 5;

    /// <summary>The tier in force on a phone, <see cref="TierLow"/> or <see cref="TierMedium"/>; 0 on a desktop.</summary>
    public static int ActiveTier => !Device.IsMobile ? 0 : RenderQuality.Level <= QualityLevel.Low ? TierLow : TierMedium;

    /// <summary>A phone draws less than its screen could show.</summary>
    public static bool LiteActive => Device.IsMobile && RenderQuality.Level == QualityLevel.Medium;

    public static QualityLevel LevelOf(int tier) => tier switch
    {
        TierSmooth => QualityLevel.Software,
        TierLow => QualityLevel.Low,
        TierLite => QualityLevel.Medium,
        TierMedium => QualityLevel.High,
        _ => QualityLevel.Ultra,
    };
}
