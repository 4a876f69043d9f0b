namespace Quellor.Content;

/// <summary>What a free-standing wall is made of.</summary>
internal sealed record WallLook(Material Material)
{
    /// <summary>Posts between its fields.</summary>
    public bool Posts { get; init; }

    /// <summary>Of sheet metal, whose ribs stand upright on its posts too.</summary>
    public bool IsRibbed { get; init; }

    /// <summary>A row of flat stones along its top.</summary>
    public bool Coping { get; init; }

    /// <summary>Walls higher than this carry barbed wire.</summary>
    public float WireAbove { get; init; } = float.MaxValue;
}
