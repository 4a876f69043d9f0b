namespace Quellor;

// Levels as one number, for partners. The cards of free companions have no room there: they stay with their owner.
public static partial class ExclusiveRules
{
    /// <summary>What partners are told by whoever has none.</summary>
    public const ulong NoLevels = 0xf000_0000_0000_0000;

    private const int SentFields = 8, BitsEach = 7, MostSent = (1 << BitsEach) - 1;

    public static ulong Pack(ReadOnlySpan<int> levels)
    {
        var word = NoLevels;
        for (var i = 0; i < Math.Min(SentFields, levels.Length); i++) word |= (ulong)Math.Clamp(levels[i], 0, MostSent) << (i * BitsEach);
        return word;
    }

    /// <summary>0 for what isn't sent, and in a word that is none.</summary>
    public static int LevelIn(ulong word, int field) => (word & NoLevels) != NoLevels || field >= SentFields ? 0 : (int)(word >> (field * BitsEach)) & MostSent;

    /// <summary>What came in, as far as it keeps to the rules.</summary>
    public static ulong Mended(ulong word, int points)
    {
        Span<int> levels = stackalloc int[Fields];
        for (var i = 0; i < levels.Length; i++) levels[i] = LevelIn(word, i);
        Clamp(levels, points);
        return Pack(levels);
    }
}
