using System.Globalization;

namespace Quellor;

/// <summary>What a card makes stronger; each has both.</summary>
public enum ExclusiveStat : byte { Health, Damage }

// The cards as their page shows them.
public static partial class ExclusiveRules
{
    /// <summary>The one of the player himself. All others belong to a companion.</summary>
    public const int YouSlot = 3;

    private const int LevelsOfAMedal = 10, Medals = 3;

    private static readonly CompanionKind?[] Kinds =
        [CompanionKind.Grenadier, CompanionKind.Engineer, CompanionKind.Harrier, null, CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Marksman];

    /// <summary>In the order in which they are shown: the player comes first.</summary>
    private static readonly int[] Order = [YouSlot, 4, 5, 6, 0, 1, 2];

    public static CompanionKind? KindOf(int slot) => Kinds[slot];

    public static int SlotOf(CompanionKind kind) => Array.IndexOf(Kinds, kind);

    public static int FieldOf(int slot, ExclusiveStat stat) => slot * 2 + (int)stat;

    /// <summary>Companions whom the player hasn't met yet have no card.</summary>
    public static IEnumerable<int> VisibleSlots(Func<CompanionKind, bool> known) => Order.Where(slot => Kinds[slot] is not { } kind || known(kind));

    /// <summary>From 0 for none to 3 for gold, and how much of that medal is won, from 0 to 1.</summary>
    public static (int Tier, float Part) Medal(int level)
    {
        var tier = level < 1 ? 0 : Math.Min((level - 1) / LevelsOfAMedal + 1, Medals);
        return (tier, tier == 0 ? 0f : Math.Min(1f, (level - (tier - 1f) * LevelsOfAMedal) / LevelsOfAMedal));
    }

    /// <summary>Why a level can't be bought now. Null when it can.</summary>
    public static string? WhyNot(int field, int level, bool canEdit, int playerLevel, bool tracksFull, int points) =>
        level >= MaxOf(field) ? "MAX"
        : !canEdit ? "NOT DURING A MATCH"
        : playerLevel < UnlockLevel ? $"LEVEL {UnlockLevel}"
        : !tracksFull ? "FILL ALL PRESTIGE FIRST"
        : points < 1 ? "NO POINTS LEFT"
        : PointsRemoved ? "NOT FOR SALE YET"
        : null;

    public static string LevelLine(ExclusiveStat stat, int level) => Say($"{Name(stat)} LVL {level}  (+{Percent(level)}%)");

    public static string NowNext(int field, int level) => level >= MaxOf(field) ? Say($"+{Percent(MaxOf(field))}%") : Say($"+{Percent(level)}%  »  +{Percent(level + 1)}%");

    public static string ButtonLabel(int field, ExclusiveStat stat, int level) => level >= MaxOf(field) ? "MAX" : Say($"{Name(stat)} +{Percent(1)}%");

    /// <summary>Empty for cards that go on without end.</summary>
    public static string Tag(int slot) => MaxOf(FieldOf(slot, ExclusiveStat.Health)) == OtherMax ? Say($"MAX +{Percent(OtherMax)}%") : "";

    private static string Name(ExclusiveStat stat) => stat == ExclusiveStat.Health ? "HEALTH" : "DAMAGE";

    private static int Percent(int level) => Maths.RoundToInt(level * Step * 100f);

    private static string Say(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
