namespace Quellor;

/// <summary>What an engineer mends next, and how far.</summary>
public static class RepairRules
{
    /// <summary>Metres by which two ways may differ and still count as equally long: then the one that is worse off comes first.</summary>
    private const float SameWay = 2f;

    /// <summary>Share of the health below which something is damaged at all.</summary>
    private const float Whole = 0.995f, Spare = 0.005f;

    /// <summary>Something that he could mend.</summary>
    /// <param name="Given">What it has had from him in this break.</param>
    /// <param name="IsLeaders">His own leader has set it up.</param>
    public readonly record struct Job(float Distance, float Health, float Full, float Given, bool IsLeaders = false);

    public static bool NeedsWork(CompanionDef def, in Job job) =>
        job.Health > 0f && job.Health < job.Full * Math.Min(Whole, def.repairCeiling - Spare) && job.Given < job.Full * def.repairCap - 0.5f && job.Distance <= def.repairReach;

    /// <summary>Whether the first of two comes before the second: what his leader owns, then what is near.</summary>
    public static bool ComesFirst(in Job job, in Job other) => job.IsLeaders != other.IsLeaders ? job.IsLeaders
        : Math.Abs(job.Distance - other.Distance) <= SameWay ? job.Health / job.Full < other.Health / other.Full : job.Distance < other.Distance;

    /// <summary>What it gets at once.</summary>
    public static float Step(CompanionDef def, in Job job, float delta) => job.Health <= 0f ? 0f
        : Math.Max(0f, Math.Min(def.repairPerSecond * delta, Math.Min(Math.Min(1f, def.repairCeiling) * job.Full - job.Health, def.repairCap * job.Full - job.Given)));

    /// <summary>Seconds in which he must have got there.</summary>
    public static float GivesUpAfter(float metres, float speed) => Math.Max(12f, 2f * metres / Math.Max(1f, speed) + 6f);
}
