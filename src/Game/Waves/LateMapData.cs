/*
 * Holds a table of spots placed by hand, one row for each map, with separate lists for mortar
 * pits, gun lanes and rope points. For looks a row up by scene name and gives null when the map
 * has none, so callers must cope with maps that offer no such places. The table is built once by
 * its static initializer and then shared by all readers. LateSquads.Validate walks the same table
 * and reports empty or repeated scene names, but it does not look at the spots themselves: a
 * mistyped coordinate or yaw passes it unnoticed. The metre limits for pits, ropes and lanes are
 * constants in LateSquads.
 */
namespace Quellor;

/// <summary>
/// Places for those who come late in a run, map by map: open ground for mortar crews, free lanes for heavy guns, and room to rope down from a helicopter.
/// A mortar pit faces the players' holdout, whatever its yaw says.
/// </summary>
public static class LateMapData
{
    /// <summary>
    /// The scene name is the key, and a row's position matters only if a name occurs twice: For
    /// would then stop at the first, and the second row's spots would never be reached through it.
    /// Each row here fills all three lists with two to five spots. A list left out of a new row
    /// becomes an empty array, not null, through the defaults in LateMapSpots, so loops over it
    /// still work. The field is readonly, but that guards only the reference: the arrays can still
    /// be written to, and such a change would last for the whole run.
    /// </summary>
    public static readonly LateMapSpots[] Maps =
    [
        new("Zirodidez")
        {
            // Positions are metres on the map: x grows to the east, z to the north, and y is the
            // height of the floor, which is why roofs, decks and pits have a y other than 0. A yaw
            // turns clockwise from north, so the way ahead is (sin yaw, cos yaw) in x and z.
            // Traced for the first pit: 147.9 degrees gives about (0.53, -0.85), and 58 m along it
            // leads from (-33, 45.5) to about (-2, -4). The other two pits, followed for 53 m and
            // 57 m, end near the same point. Whoever moves a pit has to work out both numbers
            // again.
            mortarPits =
            [
                S(-33, 0, 45.5f, 147.9f, "north-west strip, west of the chimney, hidden by the hall (58 m)"),
                S(34.5f, 0, -43, 316.9f, "south-east pocket between the quay end and the silo (53 m)"),
                S(-43.5f, 0, -42.5f, 47.1f, "south-west nook south of the quay ramp (57 m)"),
            ],
            gunLanes =
            [
                S(-29.3f, 0, 10.2f, 117.4f, "north-west 'Tower' lane across the west yard (31 m; moved 1 m: sees 5 of 7 holdout points, was 3)"),
                S(14, 0, -27, 325.2f, "south-east apron, through the apron-wall gap (28 m)"),
                S(15.7f, 0, 10.2f, 231.3f, "east 'Stacks' lane, yard north-east gap (23 m; moved 3 m west in the audit: the old spot had no room for the crew)"),
            ],
            ropePoints =
            [
                S(-19, 0, -2.5f, 200, "west yard: nothing over 0.3 m within 4 m (17 m)"),
                S(-16.8f, 0, 10.2f, 200, "west yard north (21 m; audit: replaces (-18.5, 4.5), whose ground was not clear)"),
                S(13.2f, 0, -14.8f, 160, "south-east yard (19 m; audit: replaces the east-yard row (9, 1), under cover and cluttered)"),
            ],
        },
        new("Redline")
        {
            mortarPits =
            [
                S(-45.5f, 0, -20.5f, 24.9f, "south-west back lane behind the hangar (65 m)"),
                S(37.6f, 0, -10.4f, 311.2f, "east apron (74 m, 97 m on foot; audit: replaces the south-east taxiway corner, 121 m on foot)"),
            ],
            gunLanes =
            [
                S(15.1f, 0, 22.1f, 296.1f, "south-east yard, at the cab's east face (37 m; audit: sees 5 of 7 holdout points. Replaces the south lane, which saw none: the tower base is in the way)"),
                S(5.1f, 0, 27.1f, 295.9f, "east yard (26 m; audit: sees 3 of 7; from here the gunner's head shows over the shield to the cab)"),
                S(6.3f, 3.6f, 40.8f, 264.6f, "uplink platform (raised deck), at the east window (25 m; audit: yaw now dead on the cab, sees 2 of 7. The north-west yard row saw none and is gone)"),
            ],
            ropePoints =
            [
                S(-21.5f, 0, 22.5f, 270, "south yard (16 m)"),
                S(-35, 0, 47.5f, 225, "north-west yard (19 m)"),
                S(-9.9f, 0, 19.6f, 270, "south yard, east side (21 m; audit: moved 3 m, the old ground was not clear)"),
            ],
        },
        new("Dustline")
        {
            mortarPits =
            [
                S(-19, 0, -34.8f, 57.6f, "south back parking area (53 m, 96 m on foot; replaces the south-west parking area, 106 m on foot)"),
                S(17.5f, 0, 44, 170.5f, "north-east field, hidden by the kiosk and the flyover (51 m)"),
            ],
            gunLanes =
            [
                S(26, 0, -37.3f, 359.8f, "forecourt south, at the south parapet (31 m; audit: 24 m clear in front, sees 3 of 7)"),
                S(31, 0, -38.6f, 352.6f, "forecourt south end, at the south parapet and south door (33 m; sees 4 of 7, but a wrecked car stands 12.2 m in front)"),
            ],
            ropePoints =
            [
                S(18.2f, 0.03f, -17, 270, "forecourt north-west (13 m)"),
                S(38.5f, 0.03f, -4.8f, 180, "highway east of the customs house (13 m; audit: moved 2 m, the old ground was not clear)"),
                S(34, 0.03f, -23.5f, 180, "forecourt south-east (19 m)"),
            ],
        },
        new("Rimeyard")
        {
            mortarPits =
            [
                S(-40, 0, 26.3f, 105.1f, "north-west nook (82 m)"),
                S(-15.5f, 0, -26, 60.4f, "east of the turntable (63 m)"),
                S(-32.3f, -1.2f, -28.3f, 65, "south-west, west of the turntable (79 m, 88 m on foot; audit: replaces the stream-bed pocket, 108 m on foot and always the farthest)"),
            ],
            gunLanes =
            [
                S(13.5f, 0, 3, 90, "lane L2, in front of the cab face, over the sack wall (26 m)"),
                S(2.7f, 0, -0.8f, 80.9f, "lane L1, between the platforms (37 m; audit: sees 7 of 7. Replaces the platform 1 gap: a ramp 9.9 m in front)"),
                S(8, 0, -13.5f, 59.2f, "lane L3, through the platform 2 screen gap (36 m)"),
            ],
            ropePoints =
            [
                S(37, 0, -15, 275, "south-east yard, bare snow (20 m)"),
                S(46, 0, 26.5f, 260, "station forecourt (23 m): the walk into the shed may be long"),
            ],
        },
        new("Chaffmoor")
        {
            mortarPits =
            [
                S(-43, 0, -10.5f, 82, "west stubble field (75 m)"),
                S(-31, 0, -23.5f, 69.4f, "south-west stubble, the clearest ground (67 m)"),
                S(-5, 0, 36.5f, 135, "behind the barn (52 m): in sight of the turf roof"),
            ],
            gunLanes =
            [
                S(6, 0, 1.5f, 91.6f, "lane L1 by the hay stack, at the door (26 m)"),
                S(-2.8f, 0, 5.2f, 98.6f, "lane L1 from farther back, at the door (35 m; audit: sees 2 of 7)"),
            ],
            ropePoints =
            [
                S(24, 0, 22.5f, 180, "north paddock (24 m)"),
                S(27, 0, -23.5f, 0, "south strip (24 m)"),
            ],
        },
        new("Nightweir")
        {
            mortarPits =
            [
                S(-38.5f, 0, -17, 72.7f, "south-west, corner of the tailrace apron (74 m)"),
                S(-41.5f, 0, 20.5f, 101.9f, "north-west, between the river road and the canteen (75 m)"),
            ],
            gunLanes =
            [
                S(0, 0, 6, 90, "lane L1, outside the loading door, at the gallery parapet (32 m)"),
                S(-14.8f, 0, 5.2f, 90.2f, "lane L1 from farther back, at the loading door (47 m; audit: sees 7 of 7, 52 m clear)"),
            ],
            ropePoints =
            [
                S(27.5f, 0, 26.5f, 255, "north yard (22 m)"),
                S(16.5f, 0, 21.5f, 260, "north apron (23 m)"),
                S(15.6f, 0, -10.2f, 270, "south strip: tight (22 m)"),
            ],
        },
        new("Stillcrane")
        {
            mortarPits =
            [
                S(-46, 0, 8, 103.8f, "west yard behind the fitters' cage and the rebar store (67 m)"),
                S(-16, 0, -44, 44.2f, "south yard between the Wash Bay and Pile Ramp gates (50 m)"),
                S(-22, 0, 38, 138.3f, "north-west, beside the piling mat (61 m)"),
            ],
            gunLanes =
            [
                S(-17.3f, 0, -20.8f, 73.3f, "lane L1-L2 corner, haul road north kerb by the jig's south end, at the west opening (39 m; sees 2/7. The planned (-10, -11) saw 0/7 from below the +4.5 slab)"),
                S(-1, 0, -24.5f, 50.5f, "lane L2, haul road east of the mixer lorry, at the south-west corner (26 m)"),
                S(27.7f, -3.5f, -45.8f, 348.8f, "the pit's south end, firing up at the bay's south openings (37 m; greybox audit: replaces the slab row, which failed: no slab spot passes)"),
            ],
            ropePoints =
            [
                S(-3, 0, -10, 90, "west laydown yard, on lane L1 (22 m)"),
                S(24, -3.5f, -27, 0, "the pit, below the south openings (21 m)"),
                S(3, 0, -21.8f, 60, "haul road by the tower's south-west corner (22 m; greybox r2: 0.2 m north, the pit-trench rail was 3.9 m away)"),
            ],
        },
        new("Panefall")
        {
            mortarPits =
            [
                S(-38, 0, -74, 22, "forecourt, south-west corner behind the bus shelter (103 m)"),
                S(39, 0, -73, 338, "forecourt, south-east corner (102 m)"),
                S(-14, 10, -41, 12, "plant roof, between the cooling tower and the duct run (+10; 64 m)"),
                S(24, -1.2f, 51, 219, "dock court, north-west corner beside the pallets (38 m straight, about 60 walked)"),
            ],
            gunLanes =
            [
                S(6, 0, -11.5f, 348.2f, "lane L1: south side of the hub void, at the display window (34 m)"),
                S(-16.5f, 0, -1.5f, 32.1f, "lane L2: the west arcade's mouth, at the shop's west door (28 m)"),
                S(16.5f, 0, -1.5f, 327.9f, "lane L3: the east arcade's mouth, at the shop's east door (28 m)"),
            ],
            ropePoints =
            [
                S(5, 0, -4.5f, 270, "THE HUB VOID through the broken dome, south-east of the fountain (26 m)"),
                S(-5, 0, -3.2f, 90, "the hub void, south-west of the fountain (25 m)"),
                S(28, -1.2f, 44.5f, 200, "dock court (36 m): only when the squad is on the service side"),
                S(-24, 10, -39, 0, "plant roof, the spine walk (+10): only when the squad is on the roof"),
                S(0, 0, -67.5f, 0, "forecourt, between the portico's tree planters: the extraction's last stand"),
            ],
        },
        new("Emberloft")
        {
            mortarPits =
            [
                S(-7, -1.2f, -35, 0, "D, between the flue bank and the washhouse, 14 m from both south gates (63 m)"),
                S(38, 0, -10.5f, 300, "F, south-east corner under the pad roof's wall (57 m)"),
                S(-43.5f, -3.5f, 19.9f, 70, "C, south-west corner, 13 m from the Loft Stair gate (62 m walked; greybox r3: 0.5 m east, a chimney breast stood in its room box)"),
            ],
            gunLanes =
            [
                S(24, 4, 27.6f, 270, "E, on the North Gantry's axis, at the cabin's east door and windows across the Alley (29 m)"),
                S(-8, 0, -6.5f, 0, "B, between the hoarding's rakers, at the cabin's south window (33 m)"),
                S(18.5f, 4, 14.5f, 296, "E, south-west corner at the Alley rail, across at the cabin's east face and south terrace (26 m; greybox r4: replaces the C lane, which saw 0/7 of the holdout from 7.5 m below and had no room for the crew)"),
            ],
            ropePoints =
            [
                S(3.1f, 0, 2.6f, 270, "B, between the vent and the bulkhead (25 m; greybox r3: moved for the stair-approach chimney)"),
                S(-16, 0, 8, 0, "B, west of the skirts (21 m)"),
                S(-25.5f, -3.5f, 28.5f, 90, "C, between the beds and the lean-to (21 m)"),
                S(19.9f, 4, 27.4f, 180, "E, the North Gantry landing between its two chimney jambs (25 m; greybox r3)"),
            ],
        },
        new("Kilnscar")
        {
            mortarPits =
            [
                S(-46, 8, 24, 126, "west arm, north end, behind the berm (55 m)"),
                S(30, 14, 44, 208, "bench 2, east of the manway, behind the berm (61 m)"),
                S(53, -4, 17, 244, "the sump: pool pit, north shore, 9 m under the tipping floor (60 m)"),
                S(-31, 0, -42, 41, "south-west corner behind the magazine bund (45 m)"),
            ],
            gunLanes =
            [
                S(1.9f, 7.67f, 23.5f, 184, "SIGNATURE: the causeway head, 2.7 m above the tipping floor, down lane L1 into the mouth (32 m)"),
                S(-39.2f, 8, -8.5f, 90, "the west arm's edge in a berm gap, 3 m up, at the west window (38 m)"),
                S(33, 0, -8, 270, "lane L3 between the thickener and the east truck, at the east window and the discharge door (34 m)"),
            ],
            ropePoints =
            [
                S(-16, 0, -2, 0, "west yard between the two stockpiles (15 m)"),
                S(13, 0, 9, 180, "east yard west of the stacker cone (22 m)"),
                S(0, 6.1f, 11.5f, 90, "the causeway deck over the underpass (20 m): tight"),
                S(-12, 8, 37, 90, "bench 1 behind the firing gap's traverse (greybox: moved from (-22, 33), under the dragline's boom; room for the crew)"),
                S(30, 8, 29, 270, "bench 1 east, on the haul road (greybox: 1 m west, clear of the bowser)"),
            ],
        },
    ];

    /// <summary>
    /// Compares names exactly, case included: "Redline" finds its row, "redline" gives null. A null
    /// or empty scene is answered before the search, so it can never match a row. Null therefore
    /// means that the map has no row at all, which differs from a row whose list is empty; callers
    /// have to allow for both. The row handed out is the shared one from Maps, not a copy. Sorting
    /// or overwriting one of its arrays would change the places for every later caller, so copy a
    /// list before reordering it.
    /// </summary>
    public static LateMapSpots? For(string? scene) => string.IsNullOrEmpty(scene) ? null : Array.Find(Maps, map => map.scene == scene);

    /// <summary>
    /// Keeps the rows short and passes its values on unchanged: no range check, no rounding, no
    /// wrapping of the yaw. The order is x, height, z, yaw, with the height in the middle, so a
    /// pair read off a ground plan must be split around it. S(24, 4, 27.6f, 270, ...) is a spot 4 m
    /// up at x 24 and z 27.6 that looks west, and its Position is (24, 4, 27.6). The note stays in
    /// the spot at run time and counts in record equality: two spots that differ only in their note
    /// are not equal.
    /// </summary>
    private static LateSpot S(float x, float y, float z, float yaw, string note) => new(x, y, z, yaw, note);
}
