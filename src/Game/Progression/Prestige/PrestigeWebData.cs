namespace Quellor;

/// <summary>
/// What prestige is worth: the nine tracks, what a level of each gives, where points come from, and how far a player's level opens a track.
/// Every level costs one point, and there are exactly as many points as levels.
/// </summary>
public static partial class PrestigeWebData
{
    public const int TrackCount = 9, MaxLevel = 15, MedalCount = 5;

    /// <summary>From the first of these levels on, each brings a point; from the second on, every tenth brings two; the last is where it ends.</summary>
    public const int FirstPointLevel = 50, LevelCap = 100, PointCapLevel = 150;

    public const float ReviveFloorSeconds = 2f;

    private const float BasePlayerHealth = 100f, BaseSentryHealth = 900f, BaseArmorCap = 250f, SentryArmorCap = 0.5f;

    /// <summary>Best waves that bring a point each, on whichever map.</summary>
    public static readonly int[] MilestoneWaves = [30, 40, 50, 60, 70, 80, 90];

    /// <summary>The most useful first: who lets the game spend gets these, and a build that is too large loses them last.</summary>
    public static readonly PrestigeTrack[] AutoOrder =
    [
        PrestigeTrack.PlayerHealth, PrestigeTrack.WeaponDamage, PrestigeTrack.PlayerArmor, PrestigeTrack.SentryHealth, PrestigeTrack.SquadHealth,
        PrestigeTrack.SentryDamage, PrestigeTrack.SquadDamage, PrestigeTrack.SentryArmor, PrestigeTrack.SquadRevive,
    ];

    private static readonly PrestigeTrack[][] Rows =
    [
        [PrestigeTrack.PlayerHealth, PrestigeTrack.PlayerArmor, PrestigeTrack.WeaponDamage],
        [PrestigeTrack.SquadHealth, PrestigeTrack.SquadRevive, PrestigeTrack.SquadDamage],
        [PrestigeTrack.SentryHealth, PrestigeTrack.SentryArmor, PrestigeTrack.SentryDamage],
    ];

    internal static readonly (int Levels, float Step, PrestigeStat Stat, string Name)[] Tracks =
    [
        (15, 15f,         PrestigeStat.MaxHealth,         "HEALTH"),
        ( 8, 31.25f,      PrestigeStat.StartArmor,        "START ARMOUR"),
        (15, 0.05f,       PrestigeStat.WeaponDamage,      "GUN DAMAGE"),
        (15, 0.105f,      PrestigeStat.CompanionHealth,   "HEALTH"),
        (15, 0.125f,      PrestigeStat.CompanionDamage,   "DAMAGE"),
        ( 8, 0.375f / 7f, PrestigeStat.CompanionRevive,   "REVIVE TIME"),
        (15, 0.105f,      PrestigeStat.SentryHealth,      "HEALTH"),
        (15, 0.125f,      PrestigeStat.SentryDamage,      "DAMAGE"),
        ( 7, 0.5f / 7f,   PrestigeStat.SentryDamageTaken, "ARMOUR"),
    ];

    public static int TotalCost { get; } = Tracks.Sum(static track => track.Levels);

    public static int MaxPoints => LevelPoints(PointCapLevel) + MilestoneWaves.Length;

    /// <summary>0 for what is no track.</summary>
    public static int MaxLevelOf(PrestigeTrack track) => IsTrack(track) ? Tracks[(int)track].Levels : 0;

    public static PrestigeStat StatOf(PrestigeTrack track) => Tracks[(int)track].Stat;

    public static PrestigePath PathOf(PrestigeTrack track) => (PrestigePath)((int)track / 3);

    /// <summary>Top to bottom, as pages show them.</summary>
    public static PrestigeTrack[] RowsOf(PrestigePath path) => Rows[(int)path];

    /// <summary>All points that a player's level has brought so far.</summary>
    public static int LevelPoints(int level) => level < FirstPointLevel ? 0 : Math.Min(level, LevelCap) - FirstPointLevel + 1 + VeteranPoints(level);

    public static int PointsAtLevel(int level) => LevelPoints(level) - LevelPoints(level - 1);

    public static int MilestonePoints(int bestWave) => MilestoneWaves.Count(wave => wave <= bestWave);

    /// <summary>Highest level of a track that a player of this level may buy.</summary>
    public static int BarLock(PrestigeTrack track, int playerLevel)
    {
        if (playerLevel < FirstPointLevel) return 0;
        var levels = MaxLevelOf(track);
        return Math.Min(levels, Math.Max(1, levels * (Math.Min(playerLevel, PointCapLevel) - FirstPointLevel + 1) / (PointCapLevel - FirstPointLevel + 1)));
    }

    /// <summary>The player's level that opens a level of a track.</summary>
    public static int LevelOpening(PrestigeTrack track, int barLevel)
    {
        var level = FirstPointLevel;
        while (level < PointCapLevel && BarLock(track, level) < barLevel) level++;
        return level;
    }

    /// <summary>The level at which a medal of a bar is won.</summary>
    public static int MedalMark(PrestigeTrack track, int index) => (int)MathF.Round((index + 1) * MaxLevelOf(track) / (float)MedalCount, MidpointRounding.AwayFromZero);

    public static PrestigeMedal MedalState(PrestigeTrack track, int index, int barLevel, int playerLevel)
    {
        var (mark, open) = (MedalMark(track, index), BarLock(track, playerLevel));
        if (barLevel >= mark) return PrestigeMedal.Lit;
        if (index > 0 && barLevel < MedalMark(track, index - 1)) return mark <= open ? PrestigeMedal.Later : PrestigeMedal.Locked;
        return open > barLevel ? PrestigeMedal.Next : PrestigeMedal.Locked;
    }

    /// <summary>What a track gives at a level: hit points, armour points, or a share of what it is without.</summary>
    public static float Amount(PrestigeTrack track, int level)
    {
        level = Math.Clamp(level, 0, MaxLevelOf(track));
        if (level == 0) return 0f;
        var amount = Tracks[(int)track].Step * level;
        return track switch
        {
            PrestigeTrack.PlayerArmor => Math.Min(amount, BaseArmorCap),
            PrestigeTrack.SentryArmor => Math.Min(amount, SentryArmorCap),
            PrestigeTrack.SquadRevive => 1f / ReviveFactor(level) - 1f,
            _                         => amount,
        };
    }

    /// <summary>Share of the usual time in which companions help somebody up.</summary>
    public static float ReviveFactor(int level)
    {
        const float Least = ReviveFloorSeconds / CompanionDefs.BaseReviveSeconds;
        return level >= MaxLevelOf(PrestigeTrack.SquadRevive) ? Least : Math.Max(Least, 1f - Tracks[(int)PrestigeTrack.SquadRevive].Step * Math.Max(0, level));
    }

    public static bool IsTrack(PrestigeTrack track) => (uint)track < TrackCount;

    private static int VeteranPoints(int level)
    {
        if (level <= LevelCap) return 0;
        var last = Math.Min(level, PointCapLevel);
        return last - LevelCap + last / 10 - LevelCap / 10;
    }
}
