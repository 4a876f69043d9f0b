namespace Quellor.Content;

/// <summary>The ground, what closes it off, and the ways in. x is east, z north.</summary>
public sealed partial class Redline
{
    private const float RunwayEdge = -29.3f;

    /// <summary>No grass grows through containers, nor through the floor of the wreck.</summary>
    private static readonly ((float From, float To) X, (float From, float To) Z)[] Bare = [.. MapKit.FootprintsOf(Containers), ((-2.5f, 13f), (HullZ - 2.1f, HullZ + 2.1f))];

    private void BuildField()
    {
        _kit.Group("Field");
        Material asphalt = Surfaces.Asphalt("#a6a2a1").With(Surfaces.Earth("#a8957a"), 0.34f, tracks: 0.6f, yaw: 90f), grass = Surfaces.Grass("#e2d5a6").With(Surfaces.Earth("#8d7a58"), 0.36f);
        _kit.Land("Asphalt runway", (West - 0.3f, East + 0.3f), (South - 0.3f, RunwayEdge), 0f, asphalt, 1.6f, Worn);
        _kit.Land("Concrete stand", (West - 0.3f, -16f), (RunwayEdge, -4f), 0f, _kit.Palette.Ground, 1.6f, Worn);
        _kit.Land("Grass field", (-16f, 36f), (RunwayEdge, -4f), 0f, grass, 1.1f, Torn);
        _kit.Sward((-15.8f, 35.8f), (RunwayEdge + 0.2f, -4.2f), 10f, static (x, z) => MapKit.IsOutside(Bare, x, z) && Torn(x, z) is var soil ? Color.Hex("#a3a45a").Times(soil.G).WithAlpha(Maths.Clamp01((soil.G / soil.R - 0.84f) * 14f)) : default);
        _kit.Land("Asphalt taxiway", (36f, East + 0.3f), (RunwayEdge, 18f), 0f, asphalt, 1.6f, Worn);
        _kit.Land("Concrete apron", (West - 0.3f, 36f), (-4f, North + 0.3f), 0f, _kit.Palette.Ground, 1.6f, Worn);
        _kit.Land("Concrete corner", (36f, East + 0.3f), (18f, North + 0.3f), 0f, _kit.Palette.Ground, 1.6f, Worn);

        const float High = 4f, Thick = 0.3f;
        _kit.Wall("Blast wall N", (West - Thick, East + Thick), (North, North + Thick), High, (4.4f, 7.6f), (31.4f, 34.6f));
        _kit.Wall("Blast wall W", (West - Thick, West), (RunwayEdge, North), High, (32.4f, 35.6f), (1.4f, 4.6f));
        _kit.Wall("Blast wall E", (East, East + Thick), (RunwayEdge, North), High, (6.4f, 9.6f));
        _kit.Fence((West - Thick, East + Thick), (South - 0.06f, South), High, (-30.6f, -27.4f), (18.4f, 21.6f));
        _kit.Fence((West - 0.06f, West), (South, RunwayEdge), High);
        _kit.Fence((East, East + 0.06f), (South, RunwayEdge), High);

        // Nobody climbs out.
        _kit.Bar(new Vector3(West - Thick, -1f, South - Thick), new Vector3(West, 16f, North + Thick));
        _kit.Bar(new Vector3(East, -1f, South - Thick), new Vector3(East + Thick, 16f, North + Thick));
        _kit.Bar(new Vector3(West, -1f, South - Thick), new Vector3(East, 16f, South));
        _kit.Bar(new Vector3(West, -1f, North), new Vector3(East, 16f, North + Thick));
    }

    private void PlaceGates()
    {
        _kit.Group("Entrances");
        //        zone         landmark       where                            out   from wave, looks like
        _kit.Gate("North",     "Radar",      new Vector3(6f, 0f, North),      0f,   1, BlastDoor);
        _kit.Gate("NorthWest", "Barracks",   new Vector3(West, 0f, 34f),      270f, 1, HutGate);
        _kit.Gate("West",      "Main Road",  new Vector3(West, 0f, 3f),       270f, 1, BarrierGate);
        _kit.Gate("NorthEast", "Fuel Depot", new Vector3(33f, 0f, North),     0f,   2, FuelGate);
        _kit.Gate("East",      "Apron",      new Vector3(East, 0f, 8f),       90f,  3, CheckerGate);
        _kit.Gate("South",     "Runway",     new Vector3(20f, 0f, South),     180f, 4, FieldGate);
        _kit.Gate("SouthWest", "Hangars",    new Vector3(-29f, 0f, South),    180f, 5, RevetmentGate);
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        _kit.Station(ArmoryKind.Weapons, new Vector3(-21.32f, TowerTop, 41.72f), 180f);
        _kit.Station(ArmoryKind.Equipment, new Vector3(-18.52f, TowerStorey, 43.22f), 180f);
        _kit.Station(ArmoryKind.Support, new Vector3(-16.52f, 0f, 29.52f), 180f);
    }

    /// <summary>Darker where wheels and oil have been, paler where rain dries.</summary>
    private static Color Worn(float x, float z)
    {
        var cloud = Noise.Layered(x * 0.06f + 20f, z * 0.06f + 40f, 4);
        var stain = Noise.Layered(x * 0.22f + 3f, z * 0.22f + 9f, 3);
        return Color.Lerp(new Color(0.66f, 0.65f, 0.66f), new Color(1f, 0.98f, 0.96f), Maths.SmoothStep(0f, 1f, (cloud - 0.33f) * 2.8f)).Times(0.8f + 0.26f * stain);
    }

    /// <summary>Grass, burnt black and torn up where the transport slid.</summary>
    private static Color Torn(float x, float z)
    {
        var patch = Noise.Layered(x * 0.14f + 9f, z * 0.14f + 31f, 4);
        var slide = MathF.Abs(z + 16.4f - MathF.Sin(x * 0.21f) * 0.9f) - (x < 3f ? 2.6f : 4.6f);
        var burnt = 1f - Maths.SmoothStep(0f, 1f, (slide + (patch - 0.5f) * 5f) / 2.6f);
        return Color.Lerp(new Color(1f, 0.97f, 0.88f).Times(0.8f + 0.5f * patch), new Color(0.56f, 0.47f, 0.4f), burnt * 0.8f);
    }
}
