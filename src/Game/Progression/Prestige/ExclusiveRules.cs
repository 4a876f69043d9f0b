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

    /// <summary>What partners are told of the levels: none. The lower bits are kept free for them.</summary>
    public const ulong NoLevels = 0xf000_0000_0000_0000;

    public static int MaxOf(int field) => field < EndlessFields ? EndlessMax : OtherMax;
}
