namespace Quellor.Content;

/// <summary>
/// An airfield under siege at sunset: the control tower in the north-west, hangars south-west and north-east, a transport that came down in the
/// infield, and the runway along the south, which goes on beyond the fence.
/// </summary>
public sealed partial class Redline : MapDefinition
{
    private const float West = -51.5f, East = 51.5f, South = -39.5f, North = 53.5f;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Redline>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(
        Surfaces.Concrete, Surfaces.Asphalt, Surfaces.Grass, Surfaces.Plaster, Surfaces.Sheet, Surfaces.Plates, Surfaces.PaintedMetal, Surfaces.Planks, Surfaces.Ribs, Surfaces.Sandbag);

    private protected override int Seed => 47;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((West, East), (South, North));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(-18.15f, TowerTop, 38.4f), 115f), (new Vector3(-16f, TowerTop, 39.5f), 115f)];

    private protected override Bounds Walkable => new(new Vector3(-61f, -1f, -49f), new Vector3(61f, 12f, 63f));

    private protected override void BuildPlaces()
    {
        BuildField();
        BuildTower();
        BuildUplink();
        BuildHangars();
        BuildOps();
        BuildCrash();
        BuildJets();
        BuildHorizon();
        PaintMarks();
        PlaceCover();
        PlaceGates();
        PlaceStations();
        PlaceLight();
    }

    private protected override Palette Materials()
    {
        var palette = new Palette
        {
            Ground = Surfaces.Concrete("#a9a6a4").With(Surfaces.Earth("#8d8478"), 0.42f, tracks: 0.3f, yaw: 90f),
            Concrete = Surfaces.Concrete("#a5a2a0"),
            Plaster = Surfaces.Plaster("#b9b3a6"),
            Sheet = Surfaces.Sheet("#8b9482"),
            Roof = Dull(Surfaces.Sheet("#6d7368")),
            Plates = Surfaces.Plates("#b4b8ba"),
            Steel = Surfaces.PaintedMetal("#6f7a80"),
            Trim = Surfaces.Plates("#7d4038"),
            Containers = [.. "#5d6b4b #77795f #8d3a2e #4f5a5e #a39a80".Split(' ').Select(Surfaces.Container)],
        };
        return palette with
        {
            Wall = new WallLook(palette.Concrete) { Posts = true, WireAbove = 3.5f },
            Cover = [CoverModel.Barrier(palette), CoverModel.Blocks(palette), CoverModel.Crates(palette), CoverModel.Sandbags, CoverModel.Sandbags],
        };
    }

    /// <summary>A low sun would set a smooth roof on fire.</summary>
    private static Material Dull(Material sheet)
    {
        (sheet.Smoothness, sheet.Metal) = (0.1f, 0f);
        return sheet;
    }
}
