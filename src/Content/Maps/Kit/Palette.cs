namespace Quellor.Content;

/// <summary>
/// The materials of one map, made once, so that everything on it belongs together. A map names those that matter to it;
/// the others are plain, and cost nothing as long as nobody asks for them.
/// </summary>
internal sealed record Palette
{
    public Material Ground { get => field ??= Surfaces.Concrete("#b9b4aa"); init; }

    public Material Concrete { get => field ??= Surfaces.Concrete(); init; }

    public Material Plaster { get => field ??= Surfaces.Plaster(); init; }

    public Material Brick { get => field ??= Surfaces.Brick(); init; }

    public Material Sheet { get => field ??= Surfaces.Sheet(); init; }

    public Material Roof { get => field ??= Surfaces.Sheet("#8b8984"); init; }

    public Material Plates { get => field ??= Surfaces.Plates(); init; }

    public Material Steel { get => field ??= Surfaces.PaintedMetal("#8a9499"); init; }

    /// <summary>Small things that carry their colours in their vertices.</summary>
    public Material Painted { get => field ??= Surfaces.Used(); init; }

    public Material Wood { get => field ??= Surfaces.Planks(); init; }

    public Material Bark { get => field ??= Surfaces.Bark(); init; }

    /// <summary>Frames and leaves of doors and windows.</summary>
    public Material Trim { get => field ??= Surfaces.Plates("#55605f"); init; }

    public Material Marking { get => field ??= Surfaces.Concrete("#ece3c4"); init; }

    public Material Glass { get => field ??= Surfaces.Glass("#a9c0c0", 0.13f); init; }

    /// <summary>Of large roofs, where nobody has cleaned for years.</summary>
    public Material RoofGlass { get => field ??= Surfaces.Glass("#aebbb0", 0.34f); init; }

    public Material[] Containers { get => field ??= [.. "#8a4a36 #4b6a74 #9c7a3f #64785a #8f908c".Split(' ').Select(Surfaces.Container)]; init; }

    /// <summary>Free-standing walls, unless they say otherwise.</summary>
    public WallLook Wall { get => field ??= new WallLook(Concrete) { Posts = true, Coping = true }; init; }

    /// <summary>What lies about to take cover behind; each block is one of them by chance.</summary>
    public CoverModel[] Cover { get => field ??= [CoverModel.Barrier(this), CoverModel.Blocks(this), CoverModel.Crates(this), CoverModel.Pipes(this), CoverModel.Sandbags]; init; }

    public Dirt Dirt { get; init; } = Dirt.Dust;
}
