namespace Quellor;

// How near to an enemy the view must be to be helped: as wide as he looks from here, within what the player's level allows.
public static partial class FeelV4Look
{
    /// <summary>Metres from the middle of a body.</summary>
    private const float SlowHalfWidth = 0.55f, PullHalfWidth = 0.8f;

    /// <summary>Degrees.</summary>
    private const float MinSlowCone = 0.8f, MinPullCone = 1.2f, ReferenceSlowCone = 3f;

    private const float ConeMaxScale = 1.5f;

    /// <summary>Whoever turns faster than this means to get past.</summary>
    private const float FlickDegPerSec = 120f;

    public static float SlowCone(float slowCone, float distance, float scopeScale) => TargetCone(slowCone, slowCone, SlowHalfWidth, MinSlowCone, distance, scopeScale);

    public static float PullCone(float pullCone, float slowCone, float distance, float scopeScale) => TargetCone(pullCone, slowCone, PullHalfWidth, MinPullCone, distance, scopeScale);

    /// <summary>Through a scope everything is larger, so less around it counts.</summary>
    public static float ScopeConeScale(bool scoped, float zoomRatio) => !scoped || zoomRatio > 1f ? 1f : Math.Max(zoomRatio, 0.05f);

    public static bool IsFlick(float look, float delta, float lookScale) => delta > 0f && look / delta * Math.Max(lookScale, 0.05f) > FlickDegPerSec;

    private static float TargetCone(float cone, float slowCone, float halfWidth, float least, float distance, float scopeScale)
    {
        if (cone <= 0f || slowCone <= 0f) return 0f;
        var scope = Math.Clamp(scopeScale, 0.05f, 1f);
        var cap = cone * ConeMaxScale * scope;
        var seen = MathF.Atan2(slowCone / ReferenceSlowCone * halfWidth, Math.Max(distance, 0.05f)) * Maths.RadiansToDegrees;
        return Math.Max(Math.Min(scope * least, cap), Math.Min(cap, seen));
    }
}
