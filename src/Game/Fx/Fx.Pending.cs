namespace Quellor;

// Looks that come with the features they belong to.
public sealed partial class Fx
{
    /// <summary>A bullet strikes a sentry gun; its plates answer with a <see cref="ShieldGlint"/>.</summary>
    [Pending("Sentries")]
    public static void SentryShieldHit(Vector3 point, Vector3 normal, Vector3 travel) { }
}
