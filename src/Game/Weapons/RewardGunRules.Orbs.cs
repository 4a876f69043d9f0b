namespace Quellor;

/// <summary>How a ball of lightning chooses whom to follow, how it turns, and what its burst does.</summary>
public static partial class RewardGunRules
{
    /// <summary>Degrees off its way at which it loses whom it follows, and metres from a chest at which it bursts.</summary>
    public const float OrbLoseAngle = 100f, OrbFuse = 0.9f;

    /// <summary>Metres within which it turns faster.</summary>
    private const float OrbNear = 6f;

    private const float OrbEdgeLoss = 0.65f;

    /// <summary>The lowest is followed; below 0 is out of reach.</summary>
    public static float OrbSeekScore(float angle, float distance, float cone, float range) =>
        distance < 0f || angle > cone || distance > range ? -1f : (1f + angle / Math.Max(1f, cone)) * distance;

    /// <summary>Degrees a second.</summary>
    public static float OrbTurn(float turn, float distance) => turn * (1f + 2f * Maths.Clamp01(1f - distance / OrbNear));

    public static float OrbNova(float damage, float distance, float radius) => radius <= 0f || distance > radius ? 0f : damage * (1f - OrbEdgeLoss * Maths.Clamp01(distance / radius));
}
