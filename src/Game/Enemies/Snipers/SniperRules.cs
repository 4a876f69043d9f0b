namespace Quellor;

/// <summary>How far a marksman wants to be from his target, and between which limits he stays. Metres.</summary>
public readonly record struct SniperBand(float Min, float Max, float HardMin, float HardMax);

/// <summary>What a marksman does about his place.</summary>
public enum SniperMove : byte { Hold, Relocate, BackOff }

/// <summary>A place as seen from somebody who is to be watched from it. Distances are over the ground.</summary>
public record struct SniperSpotFacts
{
    public float dist, heightAdv;

    /// <summary>From 0 to 1.</summary>
    public float cover;

    public bool seesPlayer, playerIndoors;

    /// <summary>Doors through which he may come out, in sight from there.</summary>
    public int exitsSeen;

    /// <summary>Chosen by hand.</summary>
    public bool perch;

    /// <summary>Somebody there should be in sight; not yet tried.</summary>
    public bool laneOpen;

    public float nearestSniper, nearestThreat, fromHere, sinceUsed;

    /// <summary>Metres on foot, below 0 as long as nobody has looked, and how near they lead to a player.</summary>
    public float pathLength, pathClosest;

    /// <summary>Bends of that way that he can see.</summary>
    public int pathExposed;
}

/// <summary>Where a marksman stands.</summary>
public record struct SniperSituation
{
    public bool hasSpot, travelling, aiming, hasSight, spotWatchesHim;

    /// <summary>Seconds since he saw his target, for which he has been here, and for which he may stay.</summary>
    public float sinceSeen, onSpot, holdLimit;

    public int shotsHere;
    public float nearestThreat, targetDist;
}

/// <summary>Which places are good for a marksman, and when he looks for another. Metres and seconds.</summary>
public static class SniperRules
{
    public const int ShotsPerSpot = 4;

    /// <summary>No player may be this near to a place; nor does anybody shoot from it at somebody so near.</summary>
    public const float NoBreach = 15f;

    public const float BackOffAt = 12f, PathClearance = 12f, LostSightLimit = 12f, MinMove = 6f, SpreadRadius = 12f;

    private const float SightGrace = 2.5f, TravelSeconds = 12f, RecentUse = 40f;

    public static readonly SniperBand Spotter = new(28f, 50f, 25f, 60f);

    public static bool CheapValid(in SniperSpotFacts spot, in SniperBand band, float runSpeed) =>
        !(spot.pathLength < 0f && spot.fromHere > TravelSeconds * Math.Max(1f, runSpeed))
        && spot.dist >= Math.Max(band.HardMin, NoBreach) && spot.dist <= band.HardMax && spot.nearestThreat >= NoBreach;

    /// <summary>From what is known without looking.</summary>
    public static float CheapScore(in SniperSpotFacts spot, in SniperBand band)
    {
        var score = spot.dist < band.Min ? 0.8f * (spot.dist - band.Min) : spot.dist > band.Max ? 0.8f * (band.Max - spot.dist) : 4f - 0.08f * Math.Abs(spot.dist - (band.Min + band.Max) / 2f);
        score += spot.heightAdv >= 0f ? 1.2f * Math.Min(spot.heightAdv, 6f) : 0.8f * spot.heightAdv;
        score += 5f * Maths.Clamp01(spot.cover);
        if (spot.nearestSniper < SpreadRadius) score -= 1.2f * (SpreadRadius - spot.nearestSniper);
        score -= 0.06f * (spot.pathLength >= 0f ? spot.pathLength : spot.fromHere);
        if (spot.sinceUsed < RecentUse) score -= 0.12f * (RecentUse - spot.sinceUsed);
        return score + (spot.laneOpen ? 10f : 0f) + (spot.perch ? 15f : 0f) - 2f * spot.pathExposed;
    }

    public static bool Watches(in SniperSpotFacts spot) => spot.seesPlayer || (spot.playerIndoors && spot.exitsSeen > 0);

    /// <summary>Once one has looked.</summary>
    public static float Score(in SniperSpotFacts spot, in SniperBand band) =>
        CheapScore(spot, band) - (spot.laneOpen ? 10f : 0f) + (spot.seesPlayer ? 12f : 0f) + (spot.playerIndoors ? 3f * Math.Min(spot.exitsSeen, 3) : 0f);

    /// <param name="threatHere">How near somebody is now: his way out begins there, and may lead no nearer.</param>
    public static bool PathValid(in SniperSpotFacts spot, float runSpeed, float threatHere) =>
        spot.pathLength >= 0f && spot.pathLength <= TravelSeconds * Math.Max(1f, runSpeed) && KeepsClear(spot.pathClosest, threatHere);

    public static bool KeepsClear(float pathClosest, float threatHere) => pathClosest >= Math.Min(PathClearance, threatHere - 0.5f);

    public static SniperMove Decide(in SniperSituation now, in SniperBand band)
    {
        if (now.nearestThreat < BackOffAt) return SniperMove.BackOff;
        if (!now.hasSpot) return SniperMove.Relocate;
        if (now.travelling || now.aiming) return SniperMove.Hold;
        var leaves = now.shotsHere >= ShotsPerSpot || now.onSpot >= now.holdLimit
            || (!now.hasSight && now.sinceSeen >= (now.spotWatchesHim ? LostSightLimit : SightGrace))
            || now.targetDist < Math.Max(band.HardMin, NoBreach) || now.targetDist > band.HardMax;
        return leaves ? SniperMove.Relocate : SniperMove.Hold;
    }

    /// <summary>Without a good place he keeps this far away.</summary>
    public static float FallbackRange(float distance, in SniperBand band) => distance > band.Max ? band.Max - 5f : Math.Max(distance, Math.Max(band.Min, 25f));
}
