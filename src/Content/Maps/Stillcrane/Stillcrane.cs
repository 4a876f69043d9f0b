namespace Quellor.Content;

/// <summary>
/// A building site that stood still when the fog came: a tower of bare slabs in the middle, a pit south of it, yards all around, and a crane whose load
/// still hangs over everything. Beyond the hoardings there is a city that nobody sees.
/// </summary>
public sealed partial class Stillcrane : MapDefinition
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Stillcrane>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(
        Surfaces.Earth, Surfaces.Concrete, Surfaces.Planks, Surfaces.Sheet, Surfaces.Plates, Surfaces.PaintedMetal, Surfaces.Ribs, Surfaces.Slabs, Surfaces.Plaster, Surfaces.Sandbag, Surfaces.Cloth, Surfaces.Brick);

    private protected override int Seed => 60;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((West, East), (South, North));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(19f, Deck, -8f), 270f), (new Vector3(19f, Deck, -10f), 270f)];

    private protected override Bounds Walkable => new(new Vector3(-63f, -5f, -59f), new Vector3(57.5f, 9f, 53f));

    private protected override void BuildPlaces()
    {
        BuildSite();
        BuildPit();
        BuildTower();
        BuildCore();
        BuildCrane();
        BuildYards();
        BuildCity();
        PlaceCover();
        LeaveTraces();
        PlaceGates();
        _kit.KeepIn(Reach.X, Reach.Z, (Floor, 18f));
        PlaceStations();
        PlaceLight();
        PlaceWeather();
    }

    private protected override Palette Materials()
    {
        var palette = new Palette
        {
            Ground = Mud,
            Concrete = Surfaces.Concrete("#bdbab2"),
            Plaster = Surfaces.Plaster("#d8d5cb"),
            Sheet = Surfaces.Sheet("#c9cbc6"),
            Roof = Surfaces.Sheet("#9aa0a0"),
            Plates = Surfaces.Plates("#c6c8c4"),
            Steel = Surfaces.PaintedMetal("#d9a521"),
            Wood = Surfaces.Planks("#d9b98a"),
            Trim = Surfaces.PaintedMetal("#8b9092"),
            Containers = [.. "#d0a02a #3f6d8c #c4c6c2 #a8482e".Split(' ').Select(Surfaces.Container)],
            Dirt = new Dirt("Dirt", new Color(0.6f, 0.55f, 0.48f), 0.4f, Color.Hex("#8f867a")),
        };
        return palette with
        {
            Wall = new WallLook(palette.Concrete),
            Cover = [CoverModel.Barrier(palette), SiteCover.Blocks(palette), SiteCover.Rebar(palette), SiteCover.Boards(palette), CoverModel.Pipes(palette), CoverModel.Barrier(palette)],
        };
    }
}
