namespace Quellor;

/// <summary>
/// A second place for points, once every track is full: a card for the player and one for each companion, with levels of health and of damage.
/// </summary>
public static partial class ExclusiveRules
{
    /// <summary>Levels in a record: health and damage of each card in turn.</summary>
    public const int Fields = 14;

    public const int UnlockLevel = 100;

    /// <summary>The first three cards belong to companions who are paid for, and go on without end.</summary>
    private const int EndlessFields = 6, EndlessMax = 100_000, OtherMax = 20;

    private const float Step = 0.02f;

    /// <summary>Nobody can buy levels, they change nothing in a match, and no menu leads to the cards. What is stored stays as it is.</summary>
    public static bool PointsRemoved { get; internal set; } = true;

    public static int MaxOf(int field) => field < EndlessFields ? EndlessMax : OtherMax;

    /// <summary>On the health or the damage of whoever the card is about.</summary>
    public static float Scale(int field, int level) => 1f + Step * Math.Clamp(level, 0, MaxOf(field));

    /// <summary>What a player has more than his usual health: the card counts for all of it, his tracks included.</summary>
    public static float YouHealthBonus(float usual, float fromTracks, float scale) =>
        scale <= 1f ? fromTracks : Math.Max(fromTracks, Maths.Round(scale * (usual + fromTracks) - usual));

    /// <summary>Points in the cards.</summary>
    public static int Spent(ReadOnlySpan<int> levels)
    {
        var spent = 0;
        foreach (var level in levels) spent += Math.Max(0, level);
        return spent;
    }

    /// <summary>The most points that somebody can have put into cards: what he has earned beyond all tracks.</summary>
    public static int Ceiling(int playerLevel, int milestones) =>
        playerLevel < UnlockLevel ? 0 : Math.Max(0, PrestigeWebData.LevelPoints(playerLevel) + milestones - PrestigeWebData.TotalCost);

    /// <summary>Makes levels keep to the rules: the highest lose first, so that the cuts spread. True when all did.</summary>
    public static bool Clamp(Span<int> levels, int points)
    {
        var clean = true;
        for (var i = 0; i < levels.Length; i++)
        {
            var level = Math.Clamp(levels[i], 0, MaxOf(i));
            clean &= level == levels[i];
            levels[i] = level;
        }

        for (var over = Spent(levels) - Math.Max(0, points); over > 0;)
        {
            var (highest, second) = (0, 0);
            for (var i = 1; i < levels.Length; i++)
                if (levels[i] > levels[highest]) highest = i;
            for (var i = 0; i < levels.Length; i++)
                if (i != highest) second = Math.Max(second, levels[i]);
            var cut = Math.Max(1, Math.Min(over, levels[highest] - second));
            levels[highest] -= cut;
            over -= cut;
            clean = false;
        }

        return clean;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => PointsRemoved = true;
}
