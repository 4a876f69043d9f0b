using System.Globalization;

namespace Quellor;

// Where points come from, and how the player hears of them.
public static partial class PrestigeWeb
{
    /// <summary>New points, and all that were ever earned.</summary>
    public static Signal<int, int> PointsEarned { get; } = new();

    /// <summary>The best wave has passed one that brings a point.</summary>
    public static Signal<int> MilestoneReached { get; } = new();

    /// <summary>What to do for the next one; empty when there are no more.</summary>
    public static string NextPointText
    {
        get
        {
            var level = Math.Max(Level + 1, PrestigeWebData.FirstPointLevel);
            var wave = Array.Find(PrestigeWebData.MilestoneWaves, static wave => wave > BestWave);
            var ways = new List<string>(2);
            if (PrestigeWebData.PointsAtLevel(level) is > 0 and var points) ways.Add(points > 1 ? string.Create(CultureInfo.InvariantCulture, $"level {level} (+{points})") : $"level {level}");
            if (wave > 0) ways.Add($"wave {wave} on any map");
            return ways.Count > 0 ? $"Next point: {string.Join(", or ", ways)}" : "";
        }
    }

    /// <summary>The player has come to a wave. Returns the points that this has brought.</summary>
    public static int ReportWave(int wave)
    {
        var (before, allowed) = (BestWave, MapCatalog.Current is not { } map || MapRewardRules.MayEarn(Profile.Rank, map.unlockRank));
        if (allowed && wave > before)
        {
            Data.bestWave = wave;
            foreach (var milestone in PrestigeWebData.MilestoneWaves)
                if (milestone > before && milestone <= wave) MilestoneReached.Raise(milestone);
        }

        return CheckPoints();
    }

    /// <summary>To be asked after every promotion. Returns the points that weren't told yet.</summary>
    public static int CheckPoints()
    {
        var (level, told) = (Data.bestLevel, Data.notified);
        Data.bestLevel = Math.Max(level, Profile.Level);
        var gained = EarnedPoints - told;
        Data.notified = EarnedPoints;
        if (gained != 0 || Data.bestLevel != level) Save();
        if (gained < 1) return 0;
        PointsEarned.Raise(gained, EarnedPoints);
        return gained;
    }

    /// <summary>Says in a match that there is something to spend later. Waves bring the first points long before a player's level opens the tracks.</summary>
    public static void ShowHudNotice(int gained)
    {
        var cards = FullyInvested && !ExclusiveRules.PointsRemoved && Level >= ExclusiveRules.UnlockLevel;
        if (gained < 1 || (FullyInvested && !cards)) return;
        var where = cards ? gained == 1 ? "Spend it in EXCLUSIVE" : "Spend them in EXCLUSIVE"
            : !Unlocked ? LockedText
            : PointsForTracks < 1 ? ""
            : gained == 1 ? "Spend it in the main menu" : "Spend them in the main menu";
        SideNotice.Show(UnlockKinds.Points(gained), where, HudIcons.Perks);
    }
}
