namespace Quellor;

/// <summary>
/// A second place for points, once every track is full: a card for the player and one for each companion, with levels of health and of damage.
/// Nobody can buy any yet, so they change nothing in a match. Records and partners' messages have room for the levels already.
/// </summary>
public static partial class ExclusiveRules
{
    /// <summary>Levels in a record: health and damage of each card in turn.</summary>
    public const int Fields = 14;

    public const int UnlockLevel = 100;

    /// <summary>The first three cards belong to companions who are paid for, and go on without end.</summary>
    private const int EndlessFields = 6, EndlessMax = 100_000, OtherMax = 20;

    private const float Step = 0.02f;

    private const int WireFields = 8, LevelBits = 7, WireMax = (1 << LevelBits) - 1;

    /// <summary>Marks the number, so that one without levels isn't 0.</summary>
    private const ulong WireTag = 0xf000_0000_0000_0000;

    public static int MaxOf(int field) => field < EndlessFields ? EndlessMax : OtherMax;

    /// <summary>On health or damage.</summary>
    public static float Scale(int field, int level) => 1f + Step * Math.Clamp(level, 0, MaxOf(field));

    /// <param name="points">That no track can take any more.</param>
    public static bool Buy(int[] levels, int field, int playerLevel, bool tracksFull, int points)
    {
        if (playerLevel < UnlockLevel || !tracksFull || points < 1 || levels[field] >= MaxOf(field)) return false;
        levels[field]++;
        return true;
    }

    /// <summary>Makes levels that somebody sent possible: what is too much goes from the highest, of equal ones from the first.</summary>
    public static void Clamp(int[] levels, int points)
    {
        for (var i = 0; i < levels.Length; i++) levels[i] = Math.Clamp(levels[i], 0, MaxOf(i));
        for (var over = levels.Sum(static level => (long)level) - Math.Max(0, points); over > 0;)
        {
            // Down to the next lower one at a stroke, as levels may be high.
            var highest = Array.IndexOf(levels, levels.Max());
            var next = levels.Where((_, i) => i != highest).Max();
            var cut = (int)Math.Min(over, Math.Max(1, levels[highest] - next));
            levels[highest] -= cut;
            over -= cut;
        }
    }

    /// <summary>The levels that partners are told of, as one number.</summary>
    public static ulong Pack(ReadOnlySpan<int> levels)
    {
        var word = WireTag;
        for (var i = 0; i < Math.Min(levels.Length, WireFields); i++) word |= (ulong)Math.Clamp(levels[i], 0, WireMax) << (i * LevelBits);
        return word;
    }

    public static int[] Unpack(ulong word)
    {
        var levels = new int[Fields];
        for (var i = 0; i < WireFields && (word & WireTag) == WireTag; i++) levels[i] = (int)(word >> (i * LevelBits)) & WireMax;
        return levels;
    }
}
