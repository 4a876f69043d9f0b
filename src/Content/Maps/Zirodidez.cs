namespace Quellor.Content;

/// <summary>
/// A coastal salt port at dusk: a walled yard with its office in the middle, the refinery hall north of it, containers in the east,
/// the open quay and the sea in the south.
/// </summary>
public sealed partial class Zirodidez : SceneDefinition
{
    private MapKit _kit = null!;

    public override string Name => "Zirodidez";

    public override void Build()
    {
        _kit = new MapKit(Materials(), seed: 31);
        BuildLand();
        BuildYard();
        BuildHall();
        BuildQuay();
        BuildOutskirts();
        PlaceCover();
        PlaceGates();
        PlaceStations();
        PlaceLight();
        MatchObjects.Place(_kit, (new Vector3(-2f, 0f, -3.95f), 0f), (new Vector3(0.5f, 0f, -3.95f), 0f));
        _kit.Survey(new Bounds(new Vector3(-57f, -1f, -57f), new Vector3(57f, 9f, 59f)));
    }

    private static Palette Materials() => new()
    {
        Ground = Surfaces.Concrete("#b9b1a3"),
        Concrete = Surfaces.Concrete("#b3aa9c"),
        Plaster = Surfaces.Plaster("#c9b691"),
        Brick = Surfaces.Brick("#d9c3b4"),
        Sheet = Surfaces.Corrugated("#7e959b"),
        Roof = Surfaces.Corrugated("#8d7f74"),
        Steel = Surfaces.PaintedMetal("#8a9499"),
        Painted = Surfaces.Plain("#ffffff", 0.35f, 0.1f),
        Wood = Surfaces.Planks(),
        Trim = Surfaces.PaintedMetal("#2f6570"),
        Marking = Surfaces.Concrete("#e6dfca"),
        Containers = [.. "#a8472f #2f6a7c #c48a34 #5d6f52 #8b8d8c #3d4f73 #9c5a3c".Split(' ').Select(tone => Surfaces.Corrugated(tone))],
    };
}
