namespace Quellor.Content;

/// <summary>
/// A shopping arcade on a cold clear morning: three halls of iron and glass meet under a broken dome, with galleries one floor up. The hardware store
/// north of the dome is the place to hold. Behind it lie corridors and a dock court, beyond the street doors in the south a forecourt with its tram.
/// </summary>
public sealed partial class Panefall : MapDefinition
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Define() => Scenes.Define<Panefall>();

    public override IEnumerable<float> Prepare() => Surfaces.Paint(
        Surfaces.Tiles, Surfaces.Concrete, Surfaces.Plaster, Surfaces.Planks, Surfaces.Slabs, Surfaces.Cobble, Surfaces.Brick, Surfaces.Sheet, Surfaces.Plates, Surfaces.PaintedMetal, Surfaces.Cloth);

    private protected override int Seed => 70;

    private protected override ((float From, float To) X, (float From, float To) Z) Reach => ((-62f, 60f), (-79.5f, 55.5f));

    private protected override (Vector3 At, float Yaw)[] Starts => [(new Vector3(0f, 0f, 21.5f), 180f), (new Vector3(1.8f, 0f, 21.5f), 180f)];

    /// <summary>The roofs over the shops are higher than this: only the plant roof is walked on.</summary>
    private protected override Bounds Walkable => new(new Vector3(-67f, -2f, -80f), new Vector3(65f, Plant + 0.3f, 56f));

    private protected override void BuildPlaces()
    {
        BuildFloors();
        BuildBlocks();
        BuildGalleries();
        BuildFronts();
        BuildStore();
        BuildGlassRoofs();
        BuildPlantRoof();
        DressPlantRoof();
        BuildForecourt();
        BuildDock();
        BuildCity();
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
            Ground = Surfaces.Cobble("#b3afa6").With(Surfaces.Earth("#a59a84"), 0.36f),
            Concrete = Surfaces.Concrete("#c2bdb1"),
            Plaster = Surfaces.Plaster("#e9dfc6"),
            Brick = Surfaces.Brick("#c08c74"),
            Sheet = Surfaces.Sheet("#6f8a80"),
            Roof = Surfaces.Sheet("#7d8784"),
            Plates = Surfaces.Plates("#98a3a0"),
            Steel = Surfaces.PaintedMetal("#2f6a56"),
            Wood = Surfaces.Planks("#b5835a"),
            Trim = Surfaces.PaintedMetal("#2d5546"),
            RoofGlass = Surfaces.Glass("#c4d6d2", 0.2f),
            Dirt = new Dirt("Dirt", new Color(0.7f, 0.67f, 0.6f), 0.32f, Color.Hex("#9d978a")),
        };
        return palette with
        {
            Wall = new WallLook(palette.Brick) { Coping = true },
            Cover = [ShopCover.Planter(palette), ShopCover.Bench(palette), ShopCover.Planter(palette)],
        };
    }
}
