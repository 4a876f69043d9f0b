namespace Quellor.Content;

/// <summary>Something that one takes cover behind. Its mesh stands on the ground with its long side along x.</summary>
/// <param name="Size">What is bumped into: length, height, depth.</param>
internal sealed record CoverModel(string Name, Func<Mesh> Mesh, Material Material, Vector3 Size)
{
    /// <summary>Most plans count on this.</summary>
    public static readonly Vector3 Usual = new(2.4f, 1.1f, 0.8f);

    /// <summary>Shots meet what one sees of it. Other things that have a size of their own fill it.</summary>
    public bool IsOpen { get; init; } = Size == Usual;

    /// <summary>The same mesh without what is too fine to bump into; null where nothing is.</summary>
    public Func<Mesh>? Plain { get; init; }

    public static CoverModel Sandbags => new("Sandbags", Props.Sacks, Surfaces.Sandbag(), Usual);

    public static CoverModel Barrier(Palette palette) => new("Barrier", Props.Barrier, palette.Concrete, Usual);

    public static CoverModel Blocks(Palette palette) => new("Concrete blocks", Props.Blocks, palette.Concrete, Usual);

    public static CoverModel Crates(Palette palette) => new("Crate row", Props.Crates, palette.Wood, Usual);

    public static CoverModel Pipes(Palette palette) => new("Pipe stack", Props.Pipes, palette.Steel, Usual);
}
