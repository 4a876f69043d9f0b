namespace Quellor.Content;

/// <summary>
/// A coastal salt port at dusk: a walled yard with its office in the middle, the refinery hall north of it, containers in the east,
/// the open quay and the sea in the south.
/// </summary>
public sealed partial class Zirodidez : MapDefinition
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Zirodidez>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(
        Surfaces.Concrete, Surfaces.Masonry, Surfaces.Plaster, Surfaces.Brick, Surfaces.Sheet, Surfaces.Plates, Surfaces.PaintedMetal, Surfaces.Planks, Surfaces.Snow, Surfaces.Ribs, Surfaces.Sack);

    private protected override int Seed => 31;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((-55f, 55f), (-40.5f, 55.5f));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(-2f, 0f, -3.95f), 180f), (new Vector3(0.5f, 0f, -3.95f), 180f)];

    private protected override Bounds Walkable => new(new Vector3(-57f, -1f, -57f), new Vector3(57f, 9f, 59f));

    private protected override void BuildPlaces()
    {
        BuildLand();
        BuildYard();
        BuildOffice();
        BuildHall();
        BuildQuay();
        BuildOutskirts();
        BuildHorizon();
        PaintMarks();
        PlaceCover();
        PlaceGates();
        KeepPlayersIn();
        PlaceStations();
        PlaceLight();
        PlaceSounds();
        BuildWorks();
    }

    private protected override Palette Materials()
    {
        var palette = new Palette
        {
            Ground = Surfaces.Concrete("#c3c0b8").With(Surfaces.Earth("#cdb693"), 0.4f, tracks: 0.35f, yaw: 90f),
            Concrete = Surfaces.Concrete("#bdb8ad"),
            Plaster = Surfaces.Plaster("#d8c39a"),
            Brick = Surfaces.Brick("#d9c3b4"),
            Sheet = Surfaces.Sheet("#8fa9ab"),
            Roof = Surfaces.Sheet("#a08d7e"),
            Plates = Surfaces.Plates("#c2c3bc"),
            Trim = Surfaces.Plates("#2f6f7a"),
            Containers = [.. "#b04a30 #2f7286 #d0913a #64785a #a3a49f #43597f #a8623e".Split(' ').Select(Surfaces.Container)],
            Dirt = new Dirt("Salt", new Color(0.86f, 0.81f, 0.72f), 0.45f, Color.Hex("#a89a82")),
        };
        return palette with
        {
            Wall = new WallLook(palette.Concrete) { Posts = true, Coping = true, WireAbove = 3.5f },
            Cover = [CoverModel.Barrier(palette), CoverModel.Blocks(palette), CoverModel.Crates(palette), CoverModel.Pipes(palette), new CoverModel("Salt sacks", Props.Sacks, Surfaces.Sack(), CoverModel.Usual)],
        };
    }
}
