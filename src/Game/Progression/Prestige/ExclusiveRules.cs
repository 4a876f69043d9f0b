namespace Quellor;

/// <summary>
/// A second place for points, once every track is full: a card for the player and one for each companion, with levels of health and of damage.
/// Nobody can buy any yet. Records and partners' messages have their room already, so that none has to be written anew.
/// </summary>
public static class ExclusiveRules
{
    /// <summary>Levels in a record: two for each of seven cards.</summary>
    public const int Fields = 14;

    private const int WireFields = 8, LevelBits = 7, WireMax = (1 << LevelBits) - 1;

    /// <summary>Marks the number, so that one with no levels isn't 0.</summary>
    private const ulong WireTag = 0xf000_0000_0000_0000;

    /// <summary>Levels that partners are told of, as one number.</summary>
    public static ulong Pack(ReadOnlySpan<int> levels)
    {
        var word = WireTag;
        for (var i = 0; i < Math.Min(levels.Length, WireFields); i++) word |= (ulong)Math.Clamp(levels[i], 0, WireMax) << (i * LevelBits);
        return word;
    }
}
