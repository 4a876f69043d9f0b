namespace Quellor;

/// <summary>What the player does in matches and tasks ask for. The classes of guns stand in the order of the guns' own.</summary>
public enum LiveStat
{
    Kills, Headshots, KillsSidearm, KillsSMG, KillsRifle, KillsShotgun, KillsMarksman, KillsLMG, MeleeKills, ExplosiveKills,

    /// <summary>Three kills within two seconds.</summary>
    MultiKills,

    WavesCleared, WaveChallenges, Revives,

    /// <summary>Given or received.</summary>
    ReviveEvents,

    RevivedByCompanion, WavesNoDown, RunsFinished, CoopRuns, Extractions, ArmoryBuys, GunUpgrades, GunsBought, FullSquadMatches,

    /// <summary>The best one counts, not the sum.</summary>
    WaveReached,
}

/// <summary>What a reward's experience came from; each has its own limit.</summary>
public enum LiveXpKind { Other, Daily, Weekly, AchievementTier }

/// <summary>One reward. What isn't part of it is 0 or empty.</summary>
/// <param name="tokens">For the boost, see <see cref="XpBoost"/>.</param>
/// <param name="cash">For the next matches.</param>
/// <param name="source">What paid it.</param>
public readonly record struct LiveGrant(int xp = 0, int tokens = 0, int cash = 0, string banner = "", string title = "", string source = "", LiveXpKind kind = LiveXpKind.Other)
{
    public bool Empty => xp < 1 && tokens < 1 && cash < 1 && string.IsNullOrEmpty(banner) && string.IsNullOrEmpty(title);
}

/// <summary>No reward outside of matches brings more than the way to the next rank, and most bring only a part of it.</summary>
public static class LiveXpCap
{
    private const int Step = 50;

    /// <summary>The experience that leads from a rank to the next. The last rank is worth what the one before was.</summary>
    public static int RankCost(int rank)
    {
        rank = Math.Clamp(rank, 1, Profile.MaxRank - 1);
        return Math.Max(0, Profile.XpForRank(rank + 1) - Profile.XpForRank(rank));
    }

    /// <summary>0 for no limit.</summary>
    public static int Limit(LiveXpKind kind, int rankCost)
    {
        var share = kind switch { LiveXpKind.Daily => 0.25, LiveXpKind.Weekly => 1.0, LiveXpKind.AchievementTier => 0.5, _ => 0.0 };
        return share <= 0.0 || rankCost < 1 ? 0 : Math.Max(Step, (int)(share * rankCost) / Step * Step);
    }

    public static int Cap(LiveXpKind kind, int xp, int rankCost) => Limit(kind, rankCost) is > 0 and var limit ? Math.Min(limit, xp) : xp;
}
