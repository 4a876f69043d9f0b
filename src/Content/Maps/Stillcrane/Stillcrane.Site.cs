/*
 * Lays the ground, digs the pit and puts up the walls around the site. BuildSite leaves a hole in
 * the land where BuildPit sets a lower floor, sheet piles, ramp, stairs and column feet. Trodden
 * paints both grounds and hides the wetness in the paint's alpha, which the Churned effect reads
 * to darken and smooth the mud. The bounds, the pit's outline and the colours are shared with the
 * other parts of the map. East is +x and north is +z.
 */
namespace Quellor.Content;

/// <summary>The ground, the pit, and the hoardings around both.</summary>
public sealed partial class Stillcrane
{
    /// <summary>
    /// Inner faces of the four walls, and the pit's ground. The walls grow outwards from these
    /// numbers.
    /// </summary>
    private const float West = -54f, East = 48.6f, South = -50f, North = 44f, Floor = -3.5f;

    /// <summary>
    /// The pit reaches the south wall, so that side has no piles. Footprints copies both values
    /// when the class starts up, and static fields are set in the order they are written, so these
    /// must stay above it.
    /// </summary>
    private static readonly (float From, float To) PitX = (13f, 39.2f), PitZ = (South, -22.2f);

    /// <summary>Ruts with water in them; the number tells how wet a place is.</summary>
    private static readonly SurfaceEffect Churned = new("churned", """
        float wet = smoothstep(0.5, 0.72, (1.0 - paint.a) * 0.55 + noise(at.xz * 0.9) * 0.45);
        s.color *= 1.0 - 0.45 * wet;
        s.smoothness = mix(s.smoothness, 0.75, wet);
        #ifndef FAST
        float rut = noise(vec2(at.x * 1.3, at.z * 5.0)) * 0.5 + noise(at.xz * 6.0) * 0.5;
        // Gravel from near by, which the eye can't tell apart farther away.
        float near = clamp(1.0 - length(eye.xyz - at) / 22.0, 0.0, 1.0), grit = noise(at.xz * 26.0) * 0.6 + noise(at.xz * 57.0) * 0.4;
        s.color *= (0.82 + 0.36 * rut) * mix(1.0, 0.62 + 0.76 * grit, near * (1.0 - 0.7 * wet));
        s.normal = normalize(mix(s.normal + vec3(noise(at.xz * 5.0) - 0.5, 0.0, noise(at.xz * 5.0 + 30.0) - 0.5) * 0.3, vec3(0.0, 1.0, 0.0), wet));
        #endif
        s.alpha = 1.0;
        """) { Merges = true };

    /// <summary>
    /// Made at first use and then kept, so yard and pit share one material; a change to it shows in
    /// both.
    /// </summary>
    private static Material Mud => field ??= Churn(Surfaces.Earth("#a6a29a"));

    /// <summary>
    /// Changes the material it is given and hands the same one back, so pass a fresh one.
    /// </summary>
    private static Material Churn(Material soil)
    {
        soil.Effect = Churned;
        return soil;
    }

    private void BuildSite()
    {
        _kit.Group("Land");
        // The last argument leaves the pit out. Without it the yard's ground at 0 would lie over
        // the pit like a lid.
        _kit.Land("Dirt site", (West, East), (South, North), 0f, Mud, 1.7f, Trodden, (PitX, PitZ));
        var (boards, shield) = (new WallLook(Surfaces.Sheet("#c3d0d4")) { Posts = true, IsRibbed = true }, new WallLook(Surfaces.Brick("#d6cbc0")) { Coping = true });
        // The openings are given as from, to, bottom, top along the wall. Each is 3.2 wide with a
        // gate at its middle: 0.4 to 3.6 belongs to the gate at x 2.
        _kit.Wall("Hoarding edge N", (West, East), (North, North + 0.3f), 6f, boards, (0.4f, 3.6f, 0f, 3f), (29.4f, 32.6f, 0f, 3f));
        // This wall starts at Floor, not at 0, because the pit lies against it, and its third
        // opening is down there.
        _kit.Wall("Hoarding edge S", (West, East), (South - 0.3f, South), (Floor, 6f), boards, (-35.6f, -32.4f, -0.03f, 3f), (6.4f, 9.6f, -0.03f, 3f), (28.4f, 31.6f, Floor, Floor + 3f));
        _kit.Wall("Hoarding edge W", (West - 0.3f, West), (South, North), 6f, boards, (-13.6f, -10.4f, 0f, 3f));
        // The one opening is at Deck height, where the hoist deck meets the wall.
        _kit.Wall("Party wall E", (East, East + 0.3f), (South, North), 9f, shield, (0.4f, 3.6f, Deck - 0.03f, Deck + 3f));
        PaintHoardings();
        LeaveRooms();
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)
                 [(-40f, -24.6f, 1.8f), (-26f, -22.6f, 1.4f), (-15.5f, -25.4f, 1.2f), (1f, -22.8f, 1.5f), (-46f, 4f, 1.6f), (-18f, 22f, 1.7f), (8.5f, 22f, 1.4f), (33f, 22f, 1.5f), (-5f, -33f, 1.5f), (43f, -28f, 1.3f), (-36f, 24f, 1.6f), (-1f, 3f, 1.2f)])
            _kit.Puddle(x, z, radius);
        // Litter keeps 1 away from the walls and off the footprints, and the noise gathers what is
        // left into patches.
        _kit.Litter((West + 1f, East - 1f), (South + 1f, North - 1f), 420, static (x, z) => IsOpen(x, z) && Noise.At(x * 0.4f + 31f, z * 0.4f + 17f) > 0.46f);
    }

    /// <summary>The house that stood here is gone, but its rooms are still on the neighbour's wall: paint, tiles, floors, and the soot of its stoves.</summary>
    private void LeaveRooms()
    {
        // The paint hangs 0.02 in front of the neighbour's wall so that the two don't flicker.
        const float Storey = 2.9f, At = East - 0.02f;
        Color[] tones = [.. "#b7a37c #8fa39a #b98f7d #c9c0ab #7f93a3 #a9a878".Split(' ').Select(Color.Hex)];
        // One run of dice decides widths, tones, breaks and soot, so an extra draw changes the
        // rooms that come after it.
        var (walls, dice) = (new MeshBuilder(), new Dice(52));
        // The gap from z -6 to 7 leaves the hoist deck and its gate free. Three storeys of 2.9 end
        // at 8.72, just under the wall's top at 9.
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-46f, -6f), (7f, 41f)])
            for (var floor = 0; floor < 3; floor++)
                for (var z = from; z < to - 2f;)
                {
                    // The last room takes what is left of the stretch. The loop stops once 2 or
                    // less remains, so no room is narrower than that, and z moves on at every
                    // turn.
                    float wide = Math.Min(dice.Range(2.8f, 5.2f), to - z), low = floor * Storey + 0.3f, high = low + Storey - 0.28f;
                    var tone = Color.Lerp(dice.Pick(tones), Color.Hex("#d8d2c6"), 0.6f);
                    // The plaster has come off from above, in steps as it broke.
                    for (var part = 0; part < 4; part++)
                    {
                        // The fourth strip stops 0.16 short, which leaves a bare line where the
                        // partition stood. About a third of the strips have lost a further 0.2 to
                        // 1.5 at the top.
                        float left = z + wide * part / 4f, right = z + wide * (part + 1) / 4f - (part == 3 ? 0.16f : 0f), top = high - (dice.Chance(0.35f) ? dice.Range(0.2f, 1.5f) : 0f);
                        walls.Painted(tone.Times(dice.Range(0.86f, 1f))).Quad(new(At, low, left), new(At, low, right), new(At, top, right), new(At, top - dice.Range(0f, 0.3f), left), -Vector3.UnitX);
                    }

                    // Soot lies 0.01 in front of the plaster and narrows from 0.5 at the floor to
                    // 0.32 at the ceiling.
                    if (dice.Chance(0.4f)) walls.Painted(Color.Hex("#3b3632")).Quad(new(At - 0.01f, low, z + wide * 0.42f), new(At - 0.01f, low, z + wide * 0.42f + 0.5f), new(At - 0.01f, high, z + wide * 0.42f + 0.42f), new(At - 0.01f, high, z + wide * 0.42f + 0.1f), -Vector3.UnitX);
                    z += wide;
                }

        _kit.Backdrop("Rooms that were", walls.Build("Rooms that were"), Surfaces.Plaster("#ffffff"));
    }

    /// <summary>A yellow band runs along all hoardings, with the builder's name and what he has promised.</summary>
    private void PaintHoardings()
    {
        var band = new MeshBuilder();
        foreach (var (from, to, inwards) in (ReadOnlySpan<(Vector3, Vector3, Vector3)>)
                 [(new(West, 0f, North), new(East, 0f, North), -Vector3.UnitZ), (new(West, 0f, South), new(East, 0f, South), Vector3.UnitZ), (new(West, 0f, South), new(West, 0f, North), Vector3.UnitX)])
        {
            var length = Vector3.Distance(from, to);
            var along = (to - from).Direction();
            // Rounded down, and the pieces stretch to fit: 102.6 gives 42 pieces of about 2.44, so
            // the band ends at the corner.
            var count = (int)(length / 2.4f);
            for (var i = 0; i < count; i++)
            {
                Vector3 a = from + along * (length * i / count) + inwards * 0.09f, b = from + along * (length * (i + 1f) / count) + inwards * 0.09f;
                var worn = 0.72f + 0.3f * Noise.At(a.X * 0.3f + 9f, a.Z * 0.3f);
                band.Paint = Yellow.Times(worn);
                // From 5.1 to 5.62 the band runs above the openings and below the hoardings' top
                // at 6.
                band.Quad(a + Vector3.UnitY * 5.1f, b + Vector3.UnitY * 5.1f, b + Vector3.UnitY * 5.62f, a + Vector3.UnitY * 5.62f, inwards);
            }
        }

        _kit.Backdrop("Hoarding band", band.Build("Hoarding band"), _kit.Palette.Painted);
        // The angle is the way the reader looks, not the way the sign faces: 0 on the north wall,
        // 180 on the south, 270 on the west.
        foreach (var (x, word) in (ReadOnlySpan<(float, string)>)[(-40f, "STILL & CRANE"), (-14f, "HOMES IN THE SKY"), (17f, "READY THIS SPRING")]) _kit.Sign(word, new Vector3(x, 4.3f, North - 0.1f), 0f, 0.62f, Color.Hex("#2c4a58"));
        foreach (var (x, word) in (ReadOnlySpan<(float, string)>)[(-20f, "HOMES IN THE SKY"), (-3f, "STILL & CRANE")]) _kit.Sign(word, new Vector3(x, 4.3f, South + 0.1f), 180f, 0.62f, Color.Hex("#2c4a58"));
        _kit.Sign("READY THIS SPRING", new Vector3(West + 0.1f, 4.3f, 14f), 270f, 0.62f, Color.Hex("#2c4a58"));
        _kit.Sign("STILL & CRANE", new Vector3(West + 0.1f, 4.3f, -30f), 270f, 0.62f, Color.Hex("#2c4a58"));
    }

    private void BuildPit()
    {
        _kit.Group("Deep end");
        _kit.Land("Dirt pit", PitX, PitZ, Floor, Mud, 1.5f, static (x, z) => Trodden(x, z).Times(0.86f));
        // Sheet piles hold the ground back: where a way leaves, they end lower.
        var piles = Surfaces.Ribs("#8e6a52");
        // The piles stand this much above the yard, and the rails run along their tops.
        const float Lip = 0.14f;
        // The break from z -40 to -35 is the mouth of the haul ramp. Ramp, piles and rails hold
        // these numbers separately and have to move together.
        _kit.Block("Steel piles", (13f, 13.3f), (South, -40f), (Floor, Lip), piles);
        _kit.Block("Steel piles", (13f, 13.3f), (-35f, -22.2f), (Floor, Lip), piles);
        _kit.Block("Steel piles", (13.3f, 39.2f), (-22.5f, -22.2f), (Floor, Lip), piles);
        _kit.Block("Steel piles", (38.9f, 39.2f), (South, -34.8f), (Floor, Lip), piles);
        _kit.Block("Steel piles", (38.9f, 39.2f), (-33f, -22.5f), (Floor, Lip), piles);
        // Here the piles stop just under 0, so that one can step from the stair's landing into the
        // yard.
        _kit.Block("Steel piles", (38.9f, 39.2f), (-34.8f, -33f), (Floor, -0.02f), piles);
        _kit.Ramp("Dirt haul ramp", (13f, 21.5f), (-40f, -35f), (Floor, 0f), towards: 270f, Surfaces.Earth("#b5ab9b"));
        // Climbs southwards to the landing. The rail is on the west, as the piles close the east
        // side.
        _kit.Stairs("Metal pit stair", (37.2f, 38.8f), (-33f, -26f), (Floor, 0f), towards: 180f, _kit.Palette.Steel, rails: "W");
        _kit.Gallery("Metal pit landing", (37.2f, 38.86f), (-34.8f, -33f), (Floor, 0f), "W, S");
        // Rises 8 over a length of 16, from the pit to the podium's south edge at z -20. WaysUp
        // leaves the rail open there from x 33.4 to 35.6.
        _kit.Stairs("Metal gangway", (33.5f, 35.5f), (-36f, -20f), (Floor, Deck), towards: 0f, _kit.Palette.Steel, rails: "WE");
        // The box reaches 0.2 past the gangway's sides; it doesn't follow when the gangway is
        // moved.
        _kit.Costly(new Vector3(33.3f, -3.4f, -36f), new Vector3(35.7f, 5.5f, -19.5f));
        // Two breaks: at the haul ramp on the west side and at the landing on the east. The north
        // rail can run through, as the gangway is already about 3.4 above the yard where it
        // crosses.
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)
                 [(new(13.22f, 0.1f, -49.8f), new(13.22f, 0.1f, -40.2f)), (new(13.22f, 0.1f, -34.8f), new(13.22f, 0.1f, -22.42f)), (new(13.22f, 0.1f, -22.46f), new(38.66f, 0.1f, -22.46f)), (new(38.93f, 0.1f, -22.8f), new(38.93f, 0.1f, -32.1f)), (new(38.93f, 0.1f, -35.1f), new(38.93f, 0.1f, -49.8f))])
            _kit.Rail(from, to);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(18.5f, -30f), (19.5f, -45.5f), (24f, -38.5f), (30.5f, -32.5f), (33.5f, -42.5f), (29f, -25f), (35.5f, -46f), (15.5f, -25f)]) PileCap(x, z);
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)[(22f, -33f, 1.7f), (33f, -37.6f, 1.3f), (26f, -43f, 1.8f)]) _kit.Puddle(x, z, radius, Floor);
    }

    /// <summary>The foot of a column that was never poured: its bars stand up like grass.</summary>
    private void PileCap(float x, float z)
    {
        // The height is fixed to Floor, so a cap can stand in the pit and nowhere else.
        _kit.Block("Concrete cap", (x - 1f, x + 1f), (z - 1f, z + 1f), (Floor, Floor + 1.2f), _kit.Palette.Concrete);
        var bars = new MeshBuilder();
        Starters(bars, new Vector3(x, Floor + 1.2f, z), 0.5f, 0.5f, 0.62f);
        _kit.Backdrop("Starter bars", bars.Build("Starter bars"), _kit.Palette.Painted, shadows: true);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Spots lie 0.7 off the cap's faces and look at it. They are low because the concrete
            // is 1.2 high.
            _kit.CoverSpot(new Vector3(x, Floor, z + side * 1.7f), new Vector3(0f, 0f, -side), low: true);
            _kit.CoverSpot(new Vector3(x + side * 1.7f, Floor, z), new Vector3(-side, 0f, 0f), low: true);
        }
    }

    /// <summary>Reinforcement that waits for the next storey. Caps keep people from falling into it.</summary>
    private static void Starters(MeshBuilder shape, Vector3 foot, float halfX, float halfZ, float high)
    {
        foreach (var x in (ReadOnlySpan<float>)[-1f, -0.33f, 0.33f, 1f])
            foreach (var z in (ReadOnlySpan<float>)[-1f, -0.33f, 0.33f, 1f])
            {
                // Leaves out the four inner places of the grid, so twelve bars stand around the
                // edge as in a real column.
                if (MathF.Abs(x) < 0.5f && MathF.Abs(z) < 0.5f) continue;
                var at = foot + new Vector3(x * halfX, 0f, z * halfZ);
                // Bars differ by up to a tenth either way. The noise goes by place, so the same
                // foot gets the same bars again.
                var tall = high * (0.9f + 0.2f * Noise.At(at.X * 5f, at.Z * 5f));
                shape.Painted(Rust).Cylinder(at, at + Vector3.UnitY * tall, 0.016f, 4, caps: false);
                shape.Painted(Color.Hex("#e0701f")).Cylinder(at + Vector3.UnitY * (tall - 0.05f), at + Vector3.UnitY * (tall + 0.03f), 0.035f, 5);
            }
    }

    private static readonly Color Yellow = Color.Hex("#d9a521"), Rust = Color.Hex("#7a4630"), Orange = Color.Hex("#d8641e");

    /// <summary>Transparent is wet: wheels have pressed it down.</summary>
    private static Color Trodden(float x, float z)
    {
        var light = 0.74f + 0.36f * Noise.Layered(x * 0.09f + 30f, z * 0.09f + 12f, 4);
        // Four roads: along z -24, x -14, z 22 and x 43. The strongest wins where they cross.
        var road = Math.Max(Track(z + 24f, 3.4f), Math.Max(x < 12f ? Track(x + 14f, 2.8f) : 0f, Math.Max(z > 10f ? Track(z - 22f, 2.8f) : 0f, Track(x - 43f, 2.4f))));
        // Crushed stone was tipped on the clay, but not everywhere, and rain stays in its hollows.
        var stone = Maths.SmoothStep(0f, 1f, (Noise.Layered(x * 0.055f + 70f, z * 0.055f + 3f, 3) - 0.42f) * 6f);
        // Dry up to a noise of 0.56, full of water from about 0.7.
        var hollow = Maths.Clamp01((Noise.Layered(x * 0.08f + 5f, z * 0.08f + 50f, 3) - 0.56f) * 7f);
        // None gets into the store and the core: their wet floors would mirror lamps that hang outside.
        if ((x is > 12f and < 22f && z is > -12f and < -3f) || (x is > 29f and < 39.5f && z is > -10.5f and < 2.5f)) hollow = 0f;
        // Alpha 1 is dry. In the middle of a road with a noise of 0.5, wetness is 0.775 and alpha
        // 0.225; Churned sets alpha back to 1 after reading it, so the ground stays solid. Store
        // and core need no test for roads: the nearest, at x 43, has faded out by 39.64.
        return Color.Lerp(new Color(0.9f, 0.78f, 0.64f), new Color(1.16f, 1.18f, 1.18f), stone).Times(light).WithAlpha(1f - Math.Max(hollow, road * (0.55f + 0.45f * Noise.Layered(x * 0.25f, z * 0.25f, 2))));

        // Full within 0.4 of the half width, gone at 1.4 of it: for 3.4 that is 1.36 and 4.76 from
        // the middle.
        static float Track(float aside, float half) => Maths.Clamp01(1.4f - MathF.Abs(aside) / half);
    }

    //                                                                                        x              z
    private static readonly ((float From, float To) X, (float From, float To) Z)[] Footprints =
        [((10f, 42f), (-20.5f, 5.4f)), (PitX, PitZ), ((-13.4f, -3.6f), (15f, 24f)), ((9.6f, 22.4f), (25.6f, 33.4f)), ((-34.4f, -23.6f), (7.6f, 13.4f)), ((-44.4f, -35.6f), (-42.4f, -35.6f)), ((-42f, -35f), (-2f, 12f))];

    /// <summary>
    /// Goes by the outline seen from above, so a point beneath the podium counts as built over.
    /// </summary>
    private static bool IsOpen(float x, float z) => MapKit.IsOutside(Footprints, x, z);
}
