namespace Quellor.Content;

/// <summary>
/// The roofs of an old block at dusk, the streets below on fire. Seven roofs between -3.5 and 8 m hang together by stairs and gantries, alleys lie open
/// between them. The studio in the north is the place to hold, the pad in the south-east the way out.
/// </summary>
public sealed partial class Emberloft : MapDefinition
{
    private const float A = 4f, C = -3.5f, D = -1.2f, Pad = 8f, Street = -18f;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Emberloft>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(
        Surfaces.Brick, Surfaces.Concrete, Surfaces.Plaster, Surfaces.Planks, Surfaces.Earth, Surfaces.Slabs, Surfaces.Sheet, Surfaces.Plates, Surfaces.PaintedMetal, Surfaces.Cloth);

    private protected override int Seed => 80;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((-52f, 46f), (-42f, 40f));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(-5f, A, 26.5f), 90f), (new Vector3(-3f, A, 26.5f), 90f)];

    private protected override Bounds Walkable => new(new Vector3(-56f, -6f, -50f), new Vector3(56f, 9.2f, 50f));

    private protected override void BuildPlaces()
    {
        BuildRoofs();
        BuildWays();
        BuildStudio();
        BuildRoofA();
        BuildRoofB();
        BuildGarden();
        BuildRoofD();
        BuildRoofE();
        BuildPad();
        BuildTenements();
        BuildStreets();
        BuildCity();
        PlaceCover();
        StrewAshes();
        PlaceGates();
        PlaceStations();
        PlaceLight();
        PlaceWeather();
    }

    private protected override Palette Materials()
    {
        var palette = new Palette
        {
            Ground = Surfaces.Concrete("#86807a"),
            Concrete = Surfaces.Concrete("#a69e94"),
            Plaster = Surfaces.Plaster("#c9b08c"),
            Brick = Surfaces.Brick("#b5a298"),
            Sheet = Surfaces.Sheet("#7f6f62"),
            Roof = Surfaces.Sheet("#5d6a6a"),
            Plates = Surfaces.Plates("#8f8a82"),
            Steel = Surfaces.PaintedMetal("#4c5658"),
            Wood = Surfaces.Planks("#b39a80"),
            Trim = Surfaces.PaintedMetal("#7a3f2c"),
            Dirt = new Dirt("Dirt", new Color(0.5f, 0.44f, 0.4f), 0.42f, Color.Hex("#6e645b")),
        };
        return palette with
        {
            Wall = new WallLook(palette.Brick) { Coping = true },
            Cover = [RoofCover.Chimney(palette)],
        };
    }
}
