namespace Quellor.Content;

/// <summary>The materials of one map, made once, so that everything on it belongs together.</summary>
internal sealed record Palette
{
    public required Material Ground { get; init; }

    public required Material Concrete { get; init; }

    public required Material Plaster { get; init; }

    public required Material Brick { get; init; }

    public required Material Sheet { get; init; }

    public required Material Roof { get; init; }

    public required Material Plates { get; init; }

    public required Material Steel { get; init; }

    /// <summary>Small things that carry their colours in their vertices.</summary>
    public required Material Painted { get; init; }

    public required Material Wood { get; init; }

    /// <summary>Frames of doors and windows.</summary>
    public required Material Trim { get; init; }

    public required Material Marking { get; init; }

    /// <summary>Heaps, drifts and crusts of it.</summary>
    public required Material Salt { get; init; }

    public required Material[] Containers { get; init; }
}
