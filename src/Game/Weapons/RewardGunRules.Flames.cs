namespace Quellor;

/// <summary>How the fuel of a flamethrower flies. What burns and what is seen agree on it.</summary>
public static partial class RewardGunRules
{
    /// <summary>Metres a second.</summary>
    public const float FlameSpeed = 22f;

    public static float FlameReach(float range) => Math.Max(0f, range);

    /// <summary>Seconds until the fuel has gone its whole way.</summary>
    public static float FlameFlight(float range) => FlameReach(range) / FlameSpeed;

    /// <summary>Metres that the fuel has sunk after this way.</summary>
    public static float FlameDroopAt(float distance) => Math.Max(0f, distance) / FlameSpeed is var seconds ? seconds * seconds : 0f;

    /// <param name="spread">Degrees from the middle of the jet to its edge.</param>
    public static float FlameRadius(float distance, float spread) => Math.Max(0f, distance) * MathF.Tan(Math.Max(0f, spread) * Maths.DegreesToRadians) * 0.8f;
}
