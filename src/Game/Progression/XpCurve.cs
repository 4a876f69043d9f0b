namespace Quellor;

/// <summary>
/// How much experience each level takes. An older, flatter curve is still known, because profiles that were earned on it keep their
/// level when they are read.
/// </summary>
public static class XpCurve
{
    public const int Version = 2;

    private const int LadderTop = 100;

    /// <summary>The last rank on which both curves agree.</summary>
    private const int SplitRank = 40;

    private const int LateXp = 560;

    /// <summary>By rank; asked for every frame of a match.</summary>
    private static readonly int[] Thresholds = [.. Enumerable.Range(0, LadderTop + 2).Select(ComputeV2)];

    public static int XpForRankV1(int rank) => rank < 2 ? 0 : (int)MathF.Round((float)Math.Pow(rank - 1, 1.668f) * 250f, MidpointRounding.ToEven);

    public static int XpForRankV2(int rank) => rank < 2 ? 0 : rank < Thresholds.Length ? Thresholds[rank] : ComputeV2(rank);

    /// <param name="v2">The curve in force; false for the older one.</param>
    public static int XpForLevel(int level, bool v2) =>
        level <= LadderTop ? Ladder(level, v2) : Clamped(Ladder(LadderTop, v2) + (long)VeteranStep(v2) * (level - LadderTop));

    /// <summary>Every level above the last rank takes as much as that rank did.</summary>
    public static int VeteranStep(bool v2) => Math.Max(1, Ladder(LadderTop, v2) - Ladder(LadderTop - 1, v2));

    public static int RankFor(int xp, bool v2)
    {
        var rank = 1;
        while (rank < LadderTop && xp >= Ladder(rank + 1, v2)) rank++;
        return rank;
    }

    public static int LevelFor(int xp, bool v2)
    {
        var rank = RankFor(xp, v2);
        return rank < LadderTop ? rank : LadderTop + Math.Max(0, (int)(((long)xp - Ladder(LadderTop, v2)) / VeteranStep(v2)));
    }

    /// <summary>The experience that means the same level, and the same way into it, on the curve in force. Never less.</summary>
    public static int MigrateFromV1(int xp)
    {
        var level = xp < 1 ? 0 : LevelFor(xp, v2: false);
        if (level < 2) return Math.Max(0, xp);
        long from = XpForLevel(level, false), to = XpForLevel(level, true);
        var spanOld = Math.Max(1, XpForLevel(level + 1, false) - from);
        var spanNew = Math.Max(1, XpForLevel(level + 1, true) - to);
        var into = Math.Min(Math.Max(0, xp - from), spanOld - 1);
        return Math.Max(xp, Clamped(to + spanNew * into / spanOld));
    }

    /// <summary>What the profile had when a run began that goes on now. It may have come over to the curve in force in between.</summary>
    /// <param name="runXpGained">In the run so far.</param>
    /// <param name="migratedFromXp">What the profile had before that, and <paramref name="migratedToXp"/> right after it; 0 for one that never did.</param>
    public static int RunStartXp(int profileXp, int runXpGained, int migratedFromXp, int migratedToXp)
    {
        var gained = Math.Max(0, runXpGained);
        return gained > 0 && migratedToXp > 0 && profileXp == migratedToXp && migratedFromXp >= gained
            ? Math.Min(migratedToXp, MigrateFromV1(migratedFromXp - gained))
            : Math.Max(0, profileXp - gained);
    }

    private static int Ladder(int rank, bool v2) => v2 ? XpForRankV2(rank) : XpForRankV1(rank);

    private static int ComputeV2(int rank) => Clamped(XpForRankV1(rank) + (rank > SplitRank ? (long)LateXp * (rank - SplitRank) * (rank - SplitRank) : 0));

    private static int Clamped(long xp) => (int)Math.Min(xp, int.MaxValue);
}
