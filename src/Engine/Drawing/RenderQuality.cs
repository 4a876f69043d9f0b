namespace Quellor.Engine;

/// <summary>The quality that pictures are drawn with from the next frame on. <see cref="PictureQuality"/> says what each part means.</summary>
public static class RenderQuality
{
    public static PictureQuality Now { get; private set; } = PictureQuality.Of(QualityLevel.High);

    public static QualityLevel Level => Now.Level;
    public static float Scale => Now.Scale;
    public static int ShadowSize => Now.ShadowSize;
    public static float ShadowDistance => Now.ShadowDistance;
    public static bool SharpShadows => Now.SharpShadows;
    public static float SharpShadowDistance => Now.SharpShadowDistance;
    public static bool SkyShade => Now.SkyShade;
    public static bool CornerShade => Now.CornerShade;
    public static bool Fast => Now.Fast;
    public static bool Highlights => Now.Highlights;
    public static bool SoftParticles => Now.SoftParticles;
    public static bool Bloom => Now.Bloom;
    public static bool SmoothEdges => Now.SmoothEdges;
    public static int Samples => Now.Samples;
    public static float Grain => Now.Grain;
    public static float Detail => Now.Detail;
    public static float OwnDetail => Now.OwnDetail;
    public static float SmallestCaster => Now.SmallestCaster;
    public static bool MinorShadows => Now.MinorShadows;

    public static void Use(QualityLevel level) => Use(PictureQuality.Of(level));

    public static void Use(PictureQuality quality)
    {
        if (quality == Now) return;
        Now = quality;
        WarmUp.Restart();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Use(QualityLevel.High);
}
