namespace Quellor.Content;

/// <summary>
/// A railhead in a narrow valley, snowed in: the main line runs from the tunnels in the west past a stranded train into the glass trainshed in the east.
/// The turntable and the engine yard lie south of it, the station's forecourt in the north-east, and the valley road high above the north side.
/// </summary>
public sealed partial class Rimeyard : MapDefinition
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Rimeyard>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(
        Surfaces.Snow, Surfaces.Rock, Surfaces.Masonry, Surfaces.Brick, Surfaces.Concrete, Surfaces.Slabs, Surfaces.Plaster, Surfaces.Planks, Surfaces.Sheet, Surfaces.Plates, Surfaces.PaintedMetal, Surfaces.Ribs, Surfaces.Sandbag);

    private protected override int Seed => 26;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((-54f, 54f), (-40f, 44f));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(39.05f, 0f, 5f), 270f), (new Vector3(39.05f, 0f, 7f), 270f)];

    private protected override Bounds Walkable => new(new Vector3(-63f, -4f, -49f), new Vector3(63f, 9f, 53f));

    private protected override void BuildPlaces()
    {
        BuildLand();
        BuildCliffs();
        BuildDrifts();
        BuildTrainshed();
        BuildStation();
        BuildPlatforms();
        BuildTrain();
        BuildEngineYard();
        BuildNorthSide();
        BuildHorizon();
        PlaceCover();
        PlaceGates();
        PlaceStations();
        PlaceLight();
        PlaceWeather();
    }

    private protected override Palette Materials()
    {
        var palette = new Palette
        {
            Ground = Ground(),
            Concrete = Snowy(Surfaces.Concrete("#a9a9a6")),
            Plaster = Snowy(Surfaces.Plaster("#c9b48c")),
            Brick = Snowy(Surfaces.Brick("#c3a696")),
            Sheet = Snowy(Surfaces.Sheet("#86a392")),
            Roof = Snowy(Surfaces.Sheet("#5a6463")),
            Plates = Snowy(Surfaces.Plates("#7f8a88")),
            Steel = Snowy(Surfaces.PaintedMetal("#2f5a4a")),
            Painted = Snowy(Surfaces.Used()),
            Wood = Snowy(Surfaces.Planks("#a78a70")),
            Trim = Surfaces.Plates("#2c5344"),
            Marking = Surfaces.Concrete("#d8c48c"),
            Containers = [.. "#7d3a2e #2f5a4a #8f6a35 #4b5b66".Split(' ').Select(tone => Snowy(Surfaces.Container(tone)))],
            Dirt = new Dirt("Snow ground", new Color(0.93f, 0.96f, 1f), 0.7f, Color.Hex("#e4ebf4")),
        };
        return palette with
        {
            Wall = new WallLook(palette.Concrete) { Coping = true },
            Cover = [RailCover.Sleepers(palette), RailCover.Sleepers(palette), RailCover.Wheels(palette), CoverModel.Barrier(palette), RailCover.Sandbags(Snowy(Surfaces.Sandbag()))],
        };
    }
}
