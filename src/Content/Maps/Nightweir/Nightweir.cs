namespace Quellor.Content;

/// <summary>
/// A power station in a gorge, at night, in the rain. The turbine hall stands under the dam, its roof torn open; water comes down the spillway beside it
/// and leaves through a basin. West of the hall lies a wide apron, and beyond it the road along the river.
/// </summary>
public sealed partial class Nightweir : MapDefinition
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Nightweir>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(
        Surfaces.Concrete, Surfaces.Asphalt, Surfaces.Rock, Surfaces.Plates, Surfaces.PaintedMetal, Surfaces.Sheet, Surfaces.Tiles, Surfaces.Planks, Surfaces.Plaster, Surfaces.Brick, Surfaces.Ribs, Surfaces.Slabs, Surfaces.Sandbag);

    private protected override int Seed => 50;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((West, East), (South, North));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(32f, Gallery, 5f), 270f), (new Vector3(30.5f, Gallery, 7f), 270f)];

    private protected override Bounds Walkable => new(new Vector3(-63f, -3.2f, -53f), new Vector3(58.5f, 12f, 49f));

    private protected override void BuildPlaces()
    {
        BuildGorge();
        BuildDam();
        BuildBasin();
        BuildHall();
        BuildGallery();
        BuildAnnex();
        BuildYards();
        FurnishRooms();
        PlaceCover();
        PlaceGates();
        KeepPlayersIn();
        PlaceStations();
        PlaceLight();
        PlaceWeather();
    }

    private protected override Palette Materials()
    {
        var palette = new Palette
        {
            Ground = Surfaces.Asphalt("#a3a9a8").With(Surfaces.Earth("#86816c"), 0.38f),
            Concrete = Surfaces.Concrete("#a3a7a2"),
            Plaster = Surfaces.Plaster("#c9ccbf"),
            Brick = Surfaces.Brick("#c9bcb0"),
            Sheet = Surfaces.Sheet("#7b9291"),
            Roof = Surfaces.Sheet("#5e6a6c"),
            Plates = Surfaces.Plates("#9fb0ae"),
            Steel = Surfaces.PaintedMetal("#3f8286"),
            Wood = Surfaces.Planks("#b3a087"),
            Trim = Surfaces.PaintedMetal("#3f6f73"),
            Containers = [.. "#3a6b70 #7a4a38 #6c7577 #a08a3c".Split(' ').Select(Surfaces.Container)],
            Dirt = new Dirt("Dirt", new Color(0.34f, 0.37f, 0.33f), 0.5f, Color.Hex("#4b504a")),
        };
        return palette with
        {
            Wall = new WallLook(palette.Concrete) { Coping = true },
            Cover = [CoverModel.Barrier(palette), CoverModel.Blocks(palette), CoverModel.Sandbags, CoverModel.Crates(palette), CoverModel.Pipes(palette)],
        };
    }
}
