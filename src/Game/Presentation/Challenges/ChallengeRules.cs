namespace Quellor;

public enum ChallengeKind : byte { None, Headshots, Sapper, Frenzy, CleanStreak, Wipeout, ColdSteel, Blindside }

public enum ChallengeState : byte { Hidden, Active, Complete, Failed }

/// <summary>How one of the challenges stands, as every peer is told.</summary>
/// <param name="slot">0 or 1.</param>
/// <param name="reward">Money for each player.</param>
public readonly record struct ChallengeUpdate(int slot, ChallengeKind kind, ChallengeState state, int progress, int goal, int reward);

/// <summary>What the squad can be challenged to, and what it pays.</summary>
public static class ChallengeRules
{
    /// <summary>Challenges at a time.</summary>
    public const int Slots = 2;

    /// <summary>Each time it is done again in a wave it pays that much more, up to the last tier.</summary>
    public const int BaseReward = 300, MaxRepeatMultiplier = 5;

    /// <summary>Seconds between two kills of a frenzy, and for all those of a wipeout.</summary>
    public const float ChainSeconds = 3f, BurstSeconds = 1f;

    private const int WipeoutFromWave = 3;

    private static readonly (string Label, int Goal)[] Rows =
    [
        /* None        */ ("",               1),
        /* Headshots   */ ("HEADSHOT KILLS", 4),
        /* Sapper      */ ("STOP A SAPPER",  1),
        /* Frenzy      */ ("QUICK KILLS",    4),
        /* CleanStreak */ ("NO-DAMAGE KILLS",   5),
        /* Wipeout     */ ("KILLS AT ONCE",  4),
        /* ColdSteel   */ ("MELEE KILLS",    3),
        /* Blindside   */ ("KILL THE STUNNED", 4),
    ];

    public static string Label(ChallengeKind kind) => Rows[(int)kind].Label;

    public static int Goal(ChallengeKind kind) => Rows[(int)kind].Goal;

    /// <param name="done">How often it was done in this wave already.</param>
    public static int Reward(int done) => BaseReward * Math.Min(done + 1, MaxRepeatMultiplier);

    public static int Tier(int reward) => Math.Clamp(Maths.RoundToInt((float)reward / BaseReward), 1, MaxRepeatMultiplier);

    /// <summary>What a wave can be challenged with; what stands there twice comes twice as often.</summary>
    public static List<ChallengeKind> Options(int wave, bool sappers)
    {
        List<ChallengeKind> options = [ChallengeKind.Headshots, ChallengeKind.CleanStreak, ChallengeKind.Frenzy, ChallengeKind.ColdSteel, ChallengeKind.Blindside];
        if (wave >= WipeoutFromWave) options.Add(ChallengeKind.Wipeout);
        if (sappers) options.AddRange([ChallengeKind.Sapper, ChallengeKind.Sapper]);
        return options;
    }

    /// <summary>Two different ones, neither of which the last wave had while others are left.</summary>
    public static ChallengeKind[] Choose(List<ChallengeKind> options, ChallengeKind[] last, Dice dice)
    {
        var chosen = new ChallengeKind[Slots];
        for (var slot = 0; slot < Slots; slot++)
        {
            var left = options.FindAll(kind => !chosen.Contains(kind));
            var fresh = left.FindAll(kind => !last.Contains(kind));
            chosen[slot] = dice.Pick(fresh.Count > 0 ? fresh : left);
        }

        return chosen;
    }
}
