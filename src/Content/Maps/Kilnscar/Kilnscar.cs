namespace Quellor.Content;

/// <summary>
/// A quarry of white limestone in the late afternoon: a horseshoe of benches around a yard, the crusher house in its middle, kilns in the south.
/// A causeway leads from the house's mouth up to the first bench, and tracks go on to the rim, where the way out is.
/// </summary>
public sealed partial class Kilnscar : MapDefinition
{
    private const float Sump = -4f, Tip = 5f, First = 8f, Second = 14f, Rim = 20f, Spur = 22f;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Kilnscar>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(
        Surfaces.Rock, Surfaces.Earth, Surfaces.Concrete, Surfaces.Brick, Surfaces.Plaster, Surfaces.Planks, Surfaces.Sheet, Surfaces.Plates, Surfaces.PaintedMetal, Surfaces.Grass, Surfaces.Sandbag);

    private protected override int Seed => 90;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((-54f, 58f), (-46f, 68f));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(-1.5f, Tip, -8.2f), 0f), (new Vector3(0.5f, Tip, -8.2f), 0f)];

    private protected override Bounds Walkable => new(new Vector3(-63f, -6f, -55f), new Vector3(67f, 21.5f, 69f));

    private protected override void BuildPlaces()
    {
        BuildGround();
        BuildFaces();
        BuildWays();
        BuildHouse();
        FurnishRooms();
        BuildCauseway();
        BuildYard();
        DressYard();
        Scrub();
        BuildKilns();
        BuildDragline();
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
            Ground = Lime,
            Concrete = Surfaces.Concrete("#cfc6b4"),
            Plaster = Surfaces.Plaster("#ddd0b4"),
            Brick = Surfaces.Brick("#c88a6c"),
            Sheet = Surfaces.Sheet("#c9b38c"),
            Roof = Surfaces.Sheet("#a88a66"),
            Plates = Surfaces.Plates("#b7a888"),
            Steel = Surfaces.PaintedMetal("#d08a2e"),
            Wood = Surfaces.Planks("#ffdcae"),
            Trim = Surfaces.PaintedMetal("#5f7a80"),
            Dirt = new Dirt("Dirt", new Color(0.95f, 0.91f, 0.82f), 0.5f, Color.Hex("#e6dcc6")),
        };
        return palette with { Wall = new WallLook(palette.Concrete), Cover = [QuarryThings.Block(Sawn), QuarryThings.Block(Sawn, 1), QuarryThings.Block(Sawn, 2)] };
    }
}
