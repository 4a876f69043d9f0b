namespace Quellor;

/// <summary>Where two people are while one helps the other up.</summary>
public static partial class AnimHookup
{
    /// <summary>Metres: between the two, off its spot at which the helper counts as being there, and within which it will do after a while.</summary>
    public const float PairDistance = 0.9f, SpotTolerance = 0.15f, StepInRange = 0.75f;

    /// <summary>Seconds beside a body after which <see cref="StepInRange"/> will do.</summary>
    public const float BesideStart = 0.8f;

    /// <summary>The farthest that a body is slid into its place, in metres.</summary>
    public const float MaxPairSlide = 1.2f;

    /// <param name="slide">How far the helper has to go; a pair fits up to <see cref="MaxPairSlide"/>.</param>
    public static void PairLayout(Vector3 downed, Vector3 reviver, Vector3 downedForward, out Vector3 reviverAt, out float reviverYaw, out float downedYaw, out float slide)
    {
        var away = (reviver - downed).Flat();
        if (away.Length() < 0.01f) away = downedForward.Flat();
        away = away.Length() < 0.01f ? Vector3.UnitZ : Vector3.Normalize(away);
        reviverAt = (downed + away * PairDistance) with { Y = reviver.Y };
        downedYaw = Look.YawOf(away);
        reviverYaw = Look.YawOf(-away);
        slide = Maths.FlatDistance(reviverAt, reviver);
    }

    /// <summary>Beside a body, on the side that is given.</summary>
    public static Vector3 KneelSpot(Vector3 body, Vector3 away)
    {
        var side = away.Flat();
        return body + (side.Length() < 0.001f ? Vector3.UnitZ : Vector3.Normalize(side)) * PairDistance;
    }

    public static bool ReviveStartOk(float flatToSpot, float dist, float startRange, bool urgent, float besideFor, bool spotUnreachable) =>
        dist <= startRange && (flatToSpot <= SpotTolerance || urgent || spotUnreachable || (flatToSpot <= StepInRange && besideFor >= BesideStart));

    /// <summary>Seconds into the round that follows the first kneeling down.</summary>
    public static float LoopTime(float now, float start) => Maths.Repeat(now - start - ReviveEnterLength, ReviveLoopLength);
}
