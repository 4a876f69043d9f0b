namespace Quellor.Content;

/// <summary>
/// A farm co-op among hedges that an army has made its dump, at dawn: the bunker lies under turf in the east, behind it a lane, before it another that cuts
/// the farm in two. Barn, elevator and mill stand in the west, up to the stream. Mist lies wherever the ground is low.
/// </summary>
public sealed partial class Chaffmoor : MapDefinition
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Chaffmoor>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(
        Surfaces.Earth, Surfaces.Grass, Surfaces.Leaves, Surfaces.Straw, Surfaces.Planks, Surfaces.Brick, Surfaces.Plaster, Surfaces.Concrete, Surfaces.Slabs, Surfaces.Rock, Surfaces.Sheet, Surfaces.Plates, Surfaces.PaintedMetal,
        Surfaces.Ribs, Surfaces.Sandbag, Surfaces.Sack);

    private protected override int Seed => 40;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((West, East), (South, North));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(31.5f, 0f, 0f), 270f), (new Vector3(31.5f, 0f, 2.6f), 270f)];

    private protected override Bounds Walkable => new(new Vector3(-61f, -3f, -53f), new Vector3(61f, 8f, 53f));

    private protected override void BuildPlaces()
    {
        BuildLand();
        BuildBunker();
        BuildBarn();
        BuildElevator();
        BuildFarm();
        BuildMill();
        BuildHorizon();
        PlaceCover();
        PlaceGates();
        _kit.KeepIn(Reach.X, Reach.Z, (Bed, 16f));
        PlaceStations();
        SecondLine();
        PlaceLight();
        PlaceMist();
    }

    private protected override Palette Materials()
    {
        var palette = new Palette
        {
            Ground = Meadow,
            Concrete = Surfaces.Concrete("#a7a596"),
            Plaster = Surfaces.Plaster("#e4dcc6"),
            Brick = Surfaces.Brick("#e0c4ac"),
            Sheet = Surfaces.Sheet("#8f9a8c"),
            Roof = Surfaces.Sheet("#7b736a"),
            Plates = Surfaces.Plates("#a9ad9f"),
            Wood = Surfaces.Planks("#a8998a"),
            Steel = Surfaces.PaintedMetal("#5d6f5c"),
            Trim = Surfaces.PaintedMetal("#6f7f63"),
            Containers = [.. "#5e6b4b #7c7a55 #4c5a4f #8b5a3c".Split(' ').Select(Surfaces.Container)],
            Dirt = new Dirt("Soil", new Color(0.5f, 0.44f, 0.34f), 0.55f, Color.Hex("#6d5c42")),
        };
        return palette with
        {
            Wall = new WallLook(Fieldstone) { Coping = true },
            Cover = [CoverModel.Sandbags, CoverModel.Crates(palette), CoverModel.Sandbags, CoverModel.Barrier(palette)],
        };
    }

    private static Material Fieldstone => field ??= Surfaces.Slabs("#b3a890");
}
