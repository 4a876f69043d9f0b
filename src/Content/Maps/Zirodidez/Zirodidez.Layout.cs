/*
 * Lays down ground, walls, quay, movement limits, gates and supplies through calls to _kit with
 * literal map coordinates. Many of these numbers depend on each other across methods: the ground
 * leaves out the rectangle that the quay fills, gaps in the outer walls match the gates, and the
 * invisible bars begin where the walls end. The yard lies at height 0 and the quay at Quay, with
 * three ramps between them. Yaw counts clockwise from north, so 90 is east and 180 south.
 */
namespace Quellor.Content;

/// <summary>The plan of the port. x is east, z north.</summary>
public sealed partial class Zirodidez
{
    /// <summary>
    /// Height of quay and pier above the yard. Whatever is placed on them has to add it, as the
    /// bollards, the pier gate and the quay markings do.
    /// </summary>
    private const float Quay = 1.2f;

    private void BuildLand()
    {
        _kit.Group("Land");
        // The three slabs leave x -37 to 29, z -45.4 to -34 uncovered, which is where BuildQuay
        // sets its raised block.
        _kit.Land("Concrete yard", (-47.8f, 47.8f), (-34f, 49.5f), 0f, _kit.Palette.Ground, 1.6f, Crust);
        _kit.Land("Concrete nook", (-47.8f, -37f), (-45.4f, -34f), 0f, _kit.Palette.Ground, 1.6f, Crust);
        _kit.Land("Concrete pocket", (29f, 47.8f), (-45.4f, -34f), 0f, _kit.Palette.Ground, 1.6f, Crust);
        // The trailing pairs are gaps in the wall, and in these three walls they're the gates'
        // openings: the North gate at x -4.5 with a Gap of 5 needs -7 to -2. Move a gate and its
        // gap together.
        _kit.Wall("Wall edge N", (-47.5f, 47.5f), (49.2f, 49.5f), 4f, (-7f, -2f));
        _kit.Wall("Wall edge W", (-47.8f, -47.5f), (-45.4f, 49.5f), 4f, (28.5f, 33.5f), (-8.5f, -3.5f));
        _kit.Wall("Wall edge E", (47.5f, 47.8f), (-45.4f, 49.5f), 4f, (31.5f, 36.5f), (-0.5f, 4.5f), (-30.5f, -25.5f));
    }

    private void BuildYard()
    {
        _kit.Group("Yard");
        _kit.Wall("Wall yard W", (-26.3f, -26f), (-22f, 14f), 2.4f, (5f, 11.5f), (-13f, -7f));
        _kit.Wall("Wall apron", (-26.3f, 20.3f), (-22.3f, -22f), 2.4f, (6.5f, 13f), (-24f, -19f));
        _kit.Wall("Wall yard E", (20f, 20.3f), (-22f, 6f), 2.4f, (-8f, -1.5f));
        _kit.Wall("Wall yard N", (-26.3f, 8f), (14f, 14.3f), 2.4f, (-9f, -4f), (-24f, -20f));
        _kit.Canopy("Canopy", (5.5f, 11f), (-4.5f, 2f), 2.9f);
        _kit.SackStack("Salt sack stack", (7f, 10f), (-3.5f, -1.5f), 1.3f, Surfaces.Sack());
        // IsOpenGround leaves out this plinth with a margin of 0.4, so that cracks, drips and
        // litter don't end up on it.
        _kit.Block("Concrete plinth", (-14.8f, -11f), (6.8f, 9.8f), 0.31f, _kit.Palette.Concrete);
        _kit.Block("Concrete kerb", (-19f, -11f), (-21.5f, -17f), 0.06f, _kit.Palette.Concrete);
        // An opening is written as side, width and centre along that wall in map coordinates, so E
        // 1.8@-19 spans z -19.9 to -18.1.
        _kit.House("Harbour office", (-45f, -36f), (-25f, -16.5f), 3.2f, "E 1.8@-19, N 1.8@-42, wE 2@-22.5, wN 2@-38.5", _kit.Palette.Brick, _kit.Palette.Concrete);
        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(-44.2f, 0f, -22.4f), 270f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(-39.2f, 0f, -24.45f), 0f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(-44.4f, 0f, -18.6f), 90f);
        _kit.TubeLamp(new Vector3(-40.5f, 3.12f, -20.7f), 90f, AmbientFlicker.Mode.Hum, 1, 9f);
        _kit.Sign("OFFICE", new Vector3(-35.95f, 2.8f, -20.8f), 270f, 0.46f, Color.Hex("#f1e6c8"));
    }

    private void BuildQuay()
    {
        _kit.Group("Harbour side");
        _kit.Block("Concrete quay", (-37f, 29f), (-45.4f, -34f), (-4f, Quay), _kit.Palette.Concrete);
        _kit.Block("Concrete pier", (-14.05f, -2f), (-55.3f, -45.4f), (-4f, Quay), _kit.Palette.Concrete);
        // A ramp climbs in the direction of towards, and the high end has to meet the quay: this
        // one rises eastwards to x -37, the next westwards to x 29, the third southwards to z -34.
        _kit.Ramp("Concrete ramp W", (-42f, -37f), (-38.6f, -34.4f), Quay, towards: 90f);
        _kit.Ramp("Concrete ramp E", (29f, 34f), (-37.5f, -34.5f), Quay, towards: 270f);
        _kit.Ramp("Concrete ramp mid", (-9f, -4f), (-34f, -29.5f), Quay, towards: 180f);
        _kit.Park("Truck", Vehicles.Truck(), new Vector3(-15.5f, 0f, -30.6f), 84f, Vehicles.TruckSolids);
        _kit.Backdrop("Tug", Vehicles.Tug(), Surfaces.Plain(smoothness: 0.42f), new Vector3(15.5f, SeaLevel, -48.6f), 87f, shadows: true);
        // The wide step from -17 to 1.5 leaves the mouth of the pier free.
        foreach (var x in (ReadOnlySpan<float>)[-33f, -24f, -17f, 1.5f, 8f, 15f, 22f, 27f]) _kit.Bollard(new Vector3(x, Quay, -44.8f));
        _kit.Gulls((new Vector3(0f, 0f, -62f), 26f, 15f, 12), (new Vector3(16f, 0f, -52f), 12f, 8f, 5), (new Vector3(-5f, 0f, 30f), 23f, 24f, 7));
        // These mark places along the quay's north edge away from the middle ramp at x -9 to -4.
        // The offset leads down to height 0 at z -33, one unit clear of the edge at -34.
        foreach (var x in (ReadOnlySpan<float>)[-27f, -20f, -1f, 7f, 16f, 24f]) _kit.Ledge(new Vector3(x, Quay, -34.4f), new Vector3(0f, -Quay, 1.4f));
        _kit.Costly(new Vector3(-14f, 0.8f, -57f), new Vector3(-2f, 2f, -45.6f));
    }

    /// <summary>Nobody falls into the sea, or climbs out over the walls.</summary>
    private void KeepPlayersIn()
    {
        // Side, Shore and North repeat the inner faces of the outer walls and the edge of the
        // quay, so they have to follow BuildLand and BuildQuay. Wall is the height of the outer
        // walls: the bars above them start there and leave the gate openings below free.
        const float Side = 47.5f, Shore = -45.4f, Pier = -47.5f, North = 49.2f, Wall = 4f, Thick = 0.3f;
        _kit.Group("Bars");
        Bar((-Side - Thick, -Side), (Shore, North), Wall);
        Bar((Side, Side + Thick), (Shore, North), Wall);
        Bar((-Side, Side), (North, North + Thick), Wall);
        // The shore has no wall, so its bars start below the ground at the default of -1. They
        // leave x -14 to -2 open, and the next three close off the pier at z -47.5, where its gate
        // stands, although the concrete runs on to -55.3.
        Bar((-Side, -14f), (Shore - Thick, Shore));
        Bar((-2f, Side), (Shore - Thick, Shore));
        Bar((-14f - Thick, -14f), (Pier, Shore));
        Bar((-2f, -2f + Thick), (Pier, Shore));
        Bar((-14f, -2f), (Pier - Thick, Pier));

        void Bar((float From, float To) x, (float From, float To) z, float low = -1f) => _kit.Bar(new Vector3(x.From, low, z.From), new Vector3(x.To, 14f, z.To));
    }

    private void PlaceGates()
    {
        _kit.Group("Entrances");
        // Width shared by the gates. The positions below are repeated in the wall gaps of
        // BuildLand, in KeptClear, in the runs of PileSalt and on the chart in the office, and
        // nothing derives one from another.
        const float Gap = 5f;
        //        zone         landmark   where                              out    from wave  looks like
        _kit.Gate("North",     "Hall",   new Vector3(-4.5f, 0f, 49.5f),      0f,   1, GateFace.Shed,      Gap);
        _kit.Gate("NorthEast", "Field",  new Vector3(47.5f, 0f, 34f),        90f,  4, GateFace.Yard,      Gap);
        _kit.Gate("NorthWest", "Tower",  new Vector3(-47.5f, 0f, 31f),       270f, 2, GateFace.Garage,    Gap);
        _kit.Gate("West",      "Office", new Vector3(-47.5f, 0f, -6f),       270f, 1, GateFace.Stairwell, Gap);
        _kit.Gate("East",      "Stacks", new Vector3(47.5f, 0f, 2f),         90f,  1, GateFace.Hangar,    Gap);
        _kit.Gate("SouthEast", "Silo",   new Vector3(47.5f, 0f, -28f),       90f,  3, GateFace.Culvert with { SignAt = 4.1f }, Gap);
        _kit.Gate("Pier",      "Crane",  new Vector3(-8.5f, Quay, -47.5f),   180f, 6, GateFace.Shop,      Gap);
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        // The supplies stand outside the office walls, x -8 to 4 and z -9.5 to 1.5, so whoever
        // holds the room has to leave it to reach them.
        _kit.Station(ArmoryKind.Weapons, new Vector3(-7.02f, 0f, 4.22f), 180f);
        GunBench.Place(_kit.Root, new Vector3(-10.3f, 0f, 4.28f), 180f, "Kestrel", "Wasp", "Mauler");
        _kit.Station(ArmoryKind.Equipment, new Vector3(6.02f, 0f, -11.52f), 0f);
        _kit.Station(ArmoryKind.Support, new Vector3(-11.52f, 0f, -2.82f), 90f);
    }

    /// <summary>Paler where salt has dried, darker where trucks drive and water stands.</summary>
    private static Color Crust(float x, float z)
    {
        // Salt varies in patches three times as broad as the stains. The ground starts to pale at
        // 0.35 and is palest near 0.68; a value of 0.5 gives a blend of about 0.43. Stain then
        // scales the brightness from 0.82 upwards.
        var salt = Noise.Layered(x * 0.07f + 20f, z * 0.07f + 40f, 4);
        var stain = Noise.Layered(x * 0.21f + 3f, z * 0.21f + 9f, 3);
        return Color.Lerp(new Color(0.62f, 0.6f, 0.58f), new Color(1f, 0.99f, 0.97f), Maths.SmoothStep(0f, 1f, (salt - 0.35f) * 3f)).Times(0.82f + 0.25f * stain);
    }
}
