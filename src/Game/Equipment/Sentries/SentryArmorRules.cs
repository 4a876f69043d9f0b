namespace Quellor;

/// <summary>What a kit of plates does for a sentry, which sentry gets it, and which one makes room for another.</summary>
public static class SentryArmorRules
{
    /// <summary>Half of the arc before the gun that the shield covers, what a bullet from there still does, and how steep one must shoot to come over it.</summary>
    public const float FrontArcHalfDeg = 60f, FrontBulletScale = 0.25f, SteepDeg = 50f;

    private const float HealthScale = 2f;

    /// <summary>Shares of health that count as equal.</summary>
    private const float TieShare = 0.005f, ReplaceTie = 0.01f;

    /// <param name="Taken">It can't be chosen: carried, or gone.</param>
    /// <param name="Share">Of its health, 0 to 1.</param>
    public readonly record struct Choice(bool Taken, bool Armored, float Share);

    public static float ArmoredMax(float max) => MathF.Ceiling(HealthScale * Math.Max(0f, max));

    /// <summary>The share of health stays.</summary>
    public static float FittedHp(float hp, float max) => max <= 0f ? 1f : Math.Min(ArmoredMax(max), Math.Max(1f, ArmoredMax(max) * Maths.Clamp01(hp / max)));

    /// <summary>The most damaged one without plates; of two equal ones the later. -1 when there is none.</summary>
    public static int PickTarget(ReadOnlySpan<Choice> sentries)
    {
        var best = -1;
        for (var i = 0; i < sentries.Length; i++)
            if (sentries[i] is { Taken: false, Armored: false } one && (best < 0 || one.Share <= sentries[best].Share + TieShare)) best = i;
        return best;
    }

    /// <summary>The weakest one; of two equal ones that without plates, then the earlier. -1 when there is none.</summary>
    public static int ReplaceIndex(ReadOnlySpan<Choice> sentries)
    {
        var best = -1;
        for (var i = 0; i < sentries.Length; i++)
        {
            var one = sentries[i];
            if (one.Taken) continue;
            if (best < 0 || one.Share < sentries[best].Share - ReplaceTie || (Math.Abs(one.Share - sentries[best].Share) <= ReplaceTie && !one.Armored && sentries[best].Armored)) best = i;
        }

        return best;
    }

    /// <summary>What is left of a bullet that flies this way, when the shield faces that yaw.</summary>
    public static float HitScale(Vector3 travel, float facing)
    {
        var level = travel.Flat().Length();
        if (!Maths.IsFinite(travel) || level < 0.0001f || MathF.Atan2(-travel.Y, level) >= SteepDeg * Maths.DegreesToRadians) return 1f;
        return Math.Abs(Maths.DeltaAngle(facing, Look.YawOf(-travel))) <= FrontArcHalfDeg ? FrontBulletScale : 1f;
    }
}
