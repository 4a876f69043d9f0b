namespace Quellor.Content;

/// <summary>
/// A bleached desert town that the border cuts in two: the customs house and the highway in the east, Main Street with its bazaar west of the wall,
/// a dry riverbed beyond, a fallen flyover in the north, and a wall of dust that comes nearer.
/// </summary>
public sealed partial class Dustline : MapDefinition
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Dustline>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(
        Surfaces.PalmBark, Surfaces.Earth, Surfaces.Plaster, Surfaces.Concrete, Surfaces.Asphalt, Surfaces.Slabs, Surfaces.Planks, Surfaces.Sheet, Surfaces.Plates, Surfaces.PaintedMetal, Surfaces.Ribs, Surfaces.Rock,
        Surfaces.Cloth, Surfaces.Sandbag, Surfaces.Tiles);

    private protected override int Seed => 20;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((West, East), (South, North));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(25.9f, 0f, -6.3f), 180f), (new Vector3(23.4f, 0f, -6.3f), 180f)];

    private protected override Bounds Walkable => new(new Vector3(-61f, -4f, -51f), new Vector3(61f, 9f, 63f));

    private protected override void BuildPlaces()
    {
        BuildLand();
        BuildRiverbed();
        BuildCustoms();
        BuildCheckpoint();
        BuildFlyover();
        BuildMainStreet();
        BuildOldTown();
        BuildYards();
        BuildHorizon();
        PlaceCover();
        PaintMarks();
        PlaceGates();
        _kit.KeepIn(Reach.X, Reach.Z, (Bed, 16f));
        PlaceStations();
        PlaceLight();
        PlaceWeather();
    }

    private protected override Palette Materials()
    {
        var palette = new Palette
        {
            Ground = Surfaces.Earth("#e6c79a").With(Surfaces.Earth("#b8875c"), 0.4f),
            Concrete = Surfaces.Concrete("#d6c8ab"),
            Plaster = Surfaces.Plaster("#ead6ae"),
            Brick = Surfaces.Plaster("#c99b70"),
            Sheet = Surfaces.Sheet("#b79f7c"),
            Roof = Surfaces.Plaster("#cdb78f"),
            Plates = Surfaces.Plates("#c9b894"),
            Wood = Surfaces.Planks("#cfae84"),
            Trim = Surfaces.PaintedMetal("#5f9a90"),
            Containers = [.. "#a8683f #4b8a86 #9a4a34 #7d8a74 #c2b08c #55708a".Split(' ').Select(Surfaces.Container)],
            Dirt = new Dirt("Sand", new Color(0.86f, 0.71f, 0.49f), 0.6f, Color.Hex("#b38a59")),
        };
        return palette with
        {
            Wall = new WallLook(palette.Plaster) { Coping = true },
            Cover = [CoverModel.Sandbags, CoverModel.Sandbags, CoverModel.Barrier(palette), CoverModel.Crates(palette)],
        };
    }
}
