namespace Quellor.Engine;

/// <summary>For whom a mesh is built. Lengths in metres.</summary>
public sealed record NavigationSettings
{
    /// <summary>Edge of the squares that the ground is sampled in.</summary>
    public float Cell { get; init; } = 0.2f;

    public float Radius { get; init; } = 0.36f;

    public float Height { get; init; } = 1.8f;

    /// <summary>Keep it below the step of those who walk on it.</summary>
    public float Step { get; init; } = 0.32f;

    /// <summary>Degrees.</summary>
    public float Slope { get; init; } = 46f;

    /// <summary>Distance kept from ledges; walls keep a radius away already.</summary>
    public float LedgeMargin { get; init; } = 0.2f;

    /// <summary>Ground that leads nowhere and is smaller than this, such as the top of a crate, is left out. Square metres.</summary>
    public float SmallestIsland { get; init; } = 4f;

    /// <summary>Layers that can be stood on and bumped into.</summary>
    public int Mask { get; init; } = Physics.Everything;
}
