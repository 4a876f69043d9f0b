namespace Quellor.Engine;

/// <summary>For whom a mesh is built. Metres.</summary>
public sealed record NavigationSettings
{
    public float Cell { get; init; } = 0.2f;

    public float Radius { get; init; } = 0.36f;

    public float Height { get; init; } = 1.8f;

    /// <summary>Keep it below the step of those who walk on it.</summary>
    public float Step { get; init; } = 0.32f;

    /// <summary>Degrees.</summary>
    public float Slope { get; init; } = 46f;

    /// <summary>Distance kept from ledges.</summary>
    public float LedgeMargin { get; init; } = 0.2f;

    /// <summary>Layers that can be stood on and bumped into.</summary>
    public int Mask { get; init; } = Physics.Everything;
}

/// <summary>The kinds of ground; each agent may price them differently.</summary>
public static class NavigationArea
{
    public const byte Blocked = 0;
    public const byte Walkable = 1;
    public const byte Jump = 2;

    /// <summary>Free for the game to name.</summary>
    public const byte First = 3;

    public const int Count = 16;
}
