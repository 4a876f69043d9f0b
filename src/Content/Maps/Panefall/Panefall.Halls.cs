/*
 * Builds the body of the arcade: BuildFloors lays the ground, BuildBlocks cuts rooms and halls out
 * of solid blocks, and BuildGalleries adds the walkways above with their bridges, stairs, rails
 * and columns. Mass turns a block and its holes into walls and a roof, while Gallery splits a slab
 * around its holes and hangs a ceiling under the pieces. The parts meet only through coordinates,
 * so a room that moves needs its hole, its floor and its gap in the shop fronts moved together.
 * GirdersAt gives columns and girders one roof line.
 */
namespace Quellor.Content;

/// <summary>What the arcade is cut out of: blocks of shops with halls between them, their floors, and the galleries one storey up.</summary>
public sealed partial class Panefall
{
    /// <summary>
    /// Deck is the surface one walks on upstairs and Slab the thickness below it, which leaves 4.7
    /// m in the halls. Plant is the lower roof of block SW, where the roof stair ends; the other
    /// tall blocks end at Roofs.
    /// </summary>
    private const float Deck = 5f, Slab = 0.3f, Plant = 10f, Roofs = 10.7f, Court = -1.2f;

    /// <summary>Shops that one walks into: 4.4 m high, their fronts towards a hall.</summary>
    private static readonly (string Name, (float From, float To) X, (float From, float To) Z, char Front)[] Units =
    [
        ("TOYS",     (-14f, -6.5f), (-31f, -22f),  'E'),
        ("TEA ROOM", (-34f, -25f),  (-13f, -6.5f), 'N'),
        ("RECORDS",  (6.5f, 14f),   (-42f, -33f),  'W'),
        ("TAILOR",   (22f, 31f),    (-13f, -6.5f), 'N'),
        ("BOOKS",    (-27f, -19f),  (6.5f, 13f),   'S'),
        ("CAMERAS",  (19f, 27f),    (6.5f, 13f),   'S'),
        ("FLORIST",  (38f, 46f),    (6.5f, 13f),   'S'),
    ];

    /// <summary>
    /// Shared by the holes in the blocks, the front walls and the lamps, so that they agree on
    /// where the ceiling is.
    /// </summary>
    private const float UnitTop = 4.4f;

    private void BuildFloors()
    {
        _kit.Group("Arcade");
        var tiles = Surfaces.Tiles("#b4aa94");
        // The rectangles meet at their edges and do not overlap, since two floors at one height
        // would flicker.
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)[((-58f, 56f), (-6.5f, 6.5f)), ((-16.5f, 16.5f), (-13f, -6.5f)), ((-16.5f, 16.5f), (6.5f, 17f)), ((-6.5f, 6.5f), (-49.5f, -13f))])
            _kit.Land("Stone hall", x, z, 0f, tiles, 1.5f, Worn);
        var boards = Surfaces.Planks("#a8835f");
        foreach (var unit in Units) _kit.Land("Wood shop", unit.X, unit.Z, 0f, boards, 2.2f, Worn);
        var plain = Surfaces.Concrete("#aaa69b");
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)[((-42f, 21.5f), (29f, 33.5f)), ((-40f, -37f), (6.5f, 29f)), ((30f, 33f), (6.5f, 30f)), ((-12f, -9f), (22f, 29f))])
            _kit.Land("Concrete corridor", x, z, 0f, plain, 1.8f, Worn);
        Inlays();
    }

    /// <summary>Pale down the middle, where feet have polished the stones for a century; grey with dust and glass towards the walls.</summary>
    private static Color Worn(float x, float z)
    {
        // 1 at x 0, z -3, and down to 0 about 11 m away along x or 7.7 m along z.
        var dome = Maths.Clamp01(1f - new Vector2(x * 0.09f, (z + 3f) * 0.13f).Length());
        var grain = Noise.Layered(x * 0.22f + 40f, z * 0.22f + 9f, 3);
        // 0 is pale and 1 is grey, and the dome term pushes towards grey. With a grain of 0.5 the
        // share is 0.4 out in the halls and 0.8 at the centre of the dome term.
        return Color.Lerp(new Color(0.98f, 0.97f, 0.94f), new Color(0.72f, 0.7f, 0.66f), Maths.Clamp01(grain * 1.5f - 0.35f + dome * 0.4f));
    }

    /// <summary>Green and red stone along the halls, and a star around the fountain.</summary>
    private void Inlays()
    {
        // Lifts the inlays 6 mm off the floor, so that the two surfaces do not fight over the same
        // depth.
        const float Above = 0.006f;
        var shape = new MeshBuilder();
        foreach (var (z, wide, tone) in (ReadOnlySpan<(float, float, string)>)[(5.2f, 0.34f, "#3f6656"), (-5.2f, 0.34f, "#3f6656"), (4.75f, 0.12f, "#8f4a38"), (-4.75f, 0.12f, "#8f4a38")])
        {
            Strip((-57.5f, -16.5f), (z - wide * 0.5f, z + wide * 0.5f), tone);
            Strip((16.5f, 55.5f), (z - wide * 0.5f, z + wide * 0.5f), tone);
            // The hall to the south is as wide as the others, so the same offsets serve here as x.
            Strip((z - wide * 0.5f, z + wide * 0.5f), (-49f, -13f), tone);
        }

        var middle = new Vector3(0f, Above, 0.4f);
        // Sixteen points, 22.5 degrees apart: even ones are green and 7 m long, odd ones red and
        // 5.2 m. Their bases lie on a radius of 3.4 m, 11.25 degrees to either side, so neighbours
        // share a corner and the pale triangles close into one field.
        for (var i = 0; i < 16; i++)
        {
            Vector3 tip = middle + Look.Yaw(i * 22.5f).Forward() * (i % 2 == 0 ? 7f : 5.2f), left = middle + Look.Yaw(i * 22.5f - 11.25f).Forward() * 3.4f, right = middle + Look.Yaw(i * 22.5f + 11.25f).Forward() * 3.4f;
            shape.Painted(Color.Hex(i % 2 == 0 ? "#3f6656" : "#a1573f")).Triangle(left, tip, right, Vector3.UnitY);
            shape.Painted(Color.Hex("#d9c79c")).Triangle(middle, left, right, Vector3.UnitY);
        }

        _kit.Backdrop("Inlays", shape.Build("Inlays"), Surfaces.Plain("#ffffff", 0.55f));

        void Strip((float From, float To) x, (float From, float To) z, string tone)
        {
            // In parts, so that light falls on each as on the floor around it.
            var along = x.To - x.From > z.To - z.From;
            // Rounded up, so a part is at most 3 m long: the strip of 41 m becomes 14 parts of
            // about 2.93 m.
            var count = (int)MathF.Ceiling((along ? x.To - x.From : z.To - z.From) / 3f);
            for (var i = 0; i < count; i++)
            {
                (float From, float To) px = along ? (Maths.Lerp(x.From, x.To, (float)i / count), Maths.Lerp(x.From, x.To, (i + 1f) / count)) : x, pz = along ? z : (Maths.Lerp(z.From, z.To, (float)i / count), Maths.Lerp(z.From, z.To, (i + 1f) / count));
                shape.Painted(Color.Hex(tone).Times(0.85f + 0.3f * Noise.At(px.From * 0.4f, pz.From * 0.4f)))
                    .Quad(new(px.From, Above, pz.From), new(px.From, Above, pz.To), new(px.To, Above, pz.To), new(px.To, Above, pz.From), Vector3.UnitY);
            }
        }
    }

    /// <summary>
    /// Room starts at the ground and Through has no heights, so it goes up through the roof as
    /// well. The two upper holes of SW make the way to the roof: the stairwell is open up to Plant,
    /// while its doorway, the 0.3 m next to the hall, stops at 9.4 and keeps 0.6 m of wall above
    /// it.
    /// </summary>
    private void BuildBlocks()
    {
        _kit.Group("Shops");
        //     name   x                z               rooms
        Mass("SW", (-58f, -6.5f),  (-49.5f, -6.5f), Plant, Through((-16.5f, -6.5f), (-13f, -6.5f)), Unit(0), Unit(1), new Hole((-41f, -38.6f), (-15.5f, -6.8f), (Deck, Plant)), new Hole((-41f, -38.6f), (-6.8f, -6.5f), (Deck, 9.4f)));
        Mass("SE", (6.5f, 56f),    (-49.5f, -6.5f), Roofs, Through((6.5f, 16.5f), (-13f, -6.5f)), Unit(2), Unit(3));
        Mass("NW", (-58f, -16.5f), (6.5f, 33.5f),   Roofs, new Hole((-54.5f, -43.5f), (6.5f, 14.4f), (Deck - 0.5f, 9f)), Room((-40f, -37f), (6.5f, 29f), 3.6f), Unit(4), Room((-42f, -16.5f), (29f, 33.5f), 3.6f));
        Mass("N",  (-16.5f, 16.5f), (17f, 33.5f),   Roofs, Through((-9f, 9f), (17f, 29f)), Room((-12f, -9f), (22f, 29f), 3.6f), Room((-16.5f, 16.5f), (29f, 33.5f), 3.6f));
        Mass("NE", (16.5f, 56f),   (6.5f, 33.5f),   Roofs, Room((16.5f, 21.5f), (29f, 33.5f), 3.6f), Unit(5), Room((30f, 33f), (6.5f, 33.5f), 3.6f), Unit(6));
        Mass("dock", (9f, 21.5f),  (33.5f, 54f),    Roofs, Room((9.3f, 21.5f), (33.5f, 46f), 4f));

        // Goes by position in Units, so the order there matters: 0 and 1 lie in SW, 2 and 3 in SE,
        // 4 in NW, 5 and 6 in NE. After a reordering, a block would be cut for a shop that stands
        // elsewhere.
        static Hole Unit(int index) => Room(Units[index].X, Units[index].Z, UnitTop);

        static Hole Room((float, float) x, (float, float) z, float height) => new(x, z, (0f, height));

        static Hole Through((float, float) x, (float, float) z) => new(x, z);
    }

    /// <summary>A block of shops with rooms in it, and its roof.</summary>
    private void Mass(string name, (float From, float To) x, (float From, float To) z, float top, params Hole[] rooms)
    {
        _kit.Block($"Stone block {name}", x, z, top - Skin, _kit.Palette.Plaster, rooms);
        // Only holes that reach the roof may open its thin cover. A room without heights counts as
        // reaching it, and 0.01 allows for rounding. In SW the stairwell up to 10 opens the cover,
        // while the doorway up to 9.4 and the shops stay covered.
        Hole[] open = [.. rooms.Where(room => (room.Y?.Top ?? top) >= top - 0.01f).Select(room => new Hole(room.X, room.Z))];
        _kit.Block($"Concrete top {name}", x, z, (top - Skin, top), Felt, open);
    }

    /// <summary>Felt is only seen from above: on an upright side it would be drawn out.</summary>
    private const float Skin = 0.04f;

    private static Material Felt => field ??= MapKit.Felt(Color.White);

    private void BuildGalleries()
    {
        _kit.Group("Galleries");
        Gallery((-58f, -16.5f), (1.2f, 6.5f));
        Gallery((-58f, -16.5f), (-6.5f, -3f));
        Gallery((16.5f, 56f), (1.2f, 6.5f));
        Gallery((16.5f, 56f), (-6.5f, -3f));
        Gallery((-6.5f, -3f), (-49.5f, -13f));
        Gallery((3f, 6.5f), (-49.5f, -13f));
        // Bridges over the open middle between the galleries on both sides of a hall.
        foreach (var x in (ReadOnlySpan<(float, float)>)[(-54f, -50f), (-30f, -27f), (46f, 50f)])
        {
            Gallery(x, (-3f, 1.2f));
            // The text names the sides that get a rail, and after a side the stretches left open
            // on it; a side without stretches is closed from end to end. Here the last 0.3 m at
            // both ends stay free, where the gallery rails meet the bridge.
            _kit.Rails(x, (-3f, 1.2f), Deck, "E -3..-2.7 0.9..1.2, W -3..-2.7 0.9..1.2");
        }

        foreach (var z in (ReadOnlySpan<(float, float)>)[(-40f, -37f), (-49.5f, -46.5f)]) Gallery((-3f, 3f), z);
        _kit.Rails((-3f, 3f), (-40f, -37f), Deck, "N, S");
        _kit.Rails((-3f, 3f), (-49.5f, -46.5f), Deck, "N");
        (float From, float To) hub = (-16.5f, 16.5f), hubZ = (-13f, 17f), stairs = (-12.5f, -4.01f);
        // The stair holes end at -4 and the stairs at -4.01, so the top step comes up right at the
        // edge of the slab.
        Gallery(hub, hubZ, VoidHole, new Hole((-13.5f, -11.3f), (stairs.From, -4f)), new Hole((11.3f, 13.5f), (stairs.From, -4f)));
        // Rails along whatever one could fall from.
        _kit.Rails((-58f, -16.5f), (1.2f, 6.5f), Deck, "S -54.1..-49.9 -30.15..-26.85 -16.8..-16.5");
        // The open stretches belong to the bridges at -54 to -50 and -30 to -27, with a little
        // room to spare, and to the passage into the hub. A bridge that moves needs its gap moved
        // on both galleries.
        _kit.Rails((-58f, -16.5f), (-6.5f, -3f), Deck, "N -54.1..-49.9 -30.15..-26.85 -16.8..-16.5");
        _kit.Rails((16.5f, 56f), (1.2f, 6.5f), Deck, "S 16.5..16.8 46..50");
        _kit.Rails((16.5f, 56f), (-6.5f, -3f), Deck, "N 16.5..16.8 46..50");
        _kit.Rails((-6.5f, -3f), (-49.5f, -13f), Deck, "E -40..-37 -49.5..-46.5");
        _kit.Rails((3f, 6.5f), (-49.5f, -13f), Deck, "W -40..-37 -49.5..-46.5");
        // West and east stay open where the galleries and the blocks join on, which leaves a rail
        // only from -2.7 to 0.9, over the middle of the hall.
        _kit.Rails(hub, hubZ, Deck, "W -13..-2.7 0.9..17, E -13..-2.7 0.9..17, S -16.5..-3 3..16.5");
        // The rails stand 0.1 m back from the edge of the hole.
        _kit.Rails((VoidHole.X.From - 0.1f, VoidHole.X.To + 0.1f), (VoidHole.Z.From - 0.1f, VoidHole.Z.To + 0.1f), Deck, "N, S, W, E");
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            (float From, float To) x = side < 0f ? (-13.5f, -11.3f) : (11.3f, 13.5f);
            _kit.Stairs("Metal hub stair", x, stairs, Deck, towards: 0f);
            // Near the top one steps off sideways as well.
            _kit.Rails((x.From - 0.05f, x.To + 0.05f), (stairs.From - 0.05f, stairs.To), Deck, "E -4.8..-4, W -4.8..-4, S");
            _kit.Costly(new Vector3(x.From, 0.4f, stairs.From), new Vector3(x.To, 5.6f, stairs.To));
        }

        _kit.Stairs("Metal roof stair", (-41f, -38.6f), (-15.5f, -6.51f), (Deck, Plant), towards: 180f);
        _kit.Costly(new Vector3(-41f, Deck + 0.3f, -15.5f), new Vector3(-38.6f, Plant + 0.6f, -6.5f));
        Columns();
    }

    /// <summary>
    /// Used for both the cut in the hub slab and the rails around it, so the two cannot drift
    /// apart.
    /// </summary>
    private static readonly Hole VoidHole = new((-8f, 8f), (-9.5f, 7f));

    private static Material GalleryStone => field ??= Surfaces.Slabs("#d8d0bf");

    /// <summary>In strips, so that no part of it covers the open middle, with cast iron along the edge.</summary>
    private void Gallery((float From, float To) x, (float From, float To) z, params Hole[] holes)
    {
        // Only x and z of a hole count: the cut goes through the full slab, whatever heights the
        // hole has.
        var cuts = Array.ConvertAll(holes, hole => (new Vector3(hole.X.From, Deck - Slab, hole.Z.From), new Vector3(hole.X.To, Deck, hole.Z.To)));
        foreach (var (from, to) in new Carving(new Vector3(x.From, Deck - Slab, z.From), new Vector3(x.To, Deck, z.To), cuts).Boxes())
        {
            _kit.Block("Concrete gallery", (from.X, to.X), (from.Z, to.Z), (from.Y, to.Y), GalleryStone);
            Ceiling((from.X, to.X), (from.Z, to.Z));
        }
    }

    /// <summary>Coffers of pale plaster, so that it is bright below.</summary>
    private void Ceiling((float From, float To) x, (float From, float To) z)
    {
        const float Field = 2.1f, Low = Deck - Slab - 0.012f;
        var shape = new MeshBuilder().Painted(new Color(0.97f, 0.94f, 0.86f), Color.White);
        // Fields are stretched to fit: a gallery of 41.5 by 5.3 m gets 20 by 3. Strips beside a
        // hole can be narrower than half a field, so at least one is kept.
        int across = Math.Max(1, (int)MathF.Round((x.To - x.From) / Field)), along = Math.Max(1, (int)MathF.Round((z.To - z.From) / Field));
        for (var i = 0; i < across; i++)
            for (var k = 0; k < along; k++)
            {
                float px = Maths.Lerp(x.From, x.To, (float)i / across), pz = Maths.Lerp(z.From, z.To, (float)k / along), nx = Maths.Lerp(x.From, x.To, (i + 1f) / across), nz = Maths.Lerp(z.From, z.To, (k + 1f) / along);
                shape.Quad(new(px, Low, pz), new(px, Low, nz), new(nx, Low, nz), new(nx, Low, pz), -Vector3.UnitY);
            }

        shape.Painted(new Color(0.84f, 0.8f, 0.7f), Color.White);
        // Ribs start at 1 and run only between fields, not along the edges. These hang 0.12 m down
        // and the crossing ones 0.1 m, so their undersides do not lie in one plane where they
        // meet.
        for (var i = 1; i < across; i++) shape.Box(new Vector3(Maths.Lerp(x.From, x.To, (float)i / across), Low - 0.06f, (z.From + z.To) * 0.5f), new Vector3(0.16f, 0.12f, z.To - z.From - 0.04f));
        for (var k = 1; k < along; k++) shape.Box(new Vector3((x.From + x.To) * 0.5f, Low - 0.05f, Maths.Lerp(z.From, z.To, (float)k / along)), new Vector3(x.To - x.From - 0.04f, 0.1f, 0.16f));
        _kit.Cladding("Coffers", shape.Build("Coffers"), _kit.Palette.Painted);
    }

    /// <summary>Cast iron carries the galleries and the roof: a column on each floor, and brackets that spread below the slab and the girders.</summary>
    private void Columns()
    {
        var places = new List<(float X, float Z)>();
        // The steps give six pairs here, from -50 to -17.5, and six more from 18 to 49.5. The hall
        // to the south gets five, from -45.2 to -20.
        for (var x = -50f; x < -17f; x += 6.5f) Pair(x);
        for (var x = 18f; x < 55f; x += 6.3f) Pair(x);
        for (var z = -45.2f; z < -14f; z += 6.3f)
        {
            places.Add((-3.2f, z));
            places.Add((3.2f, z));
        }

        foreach (var x in (ReadOnlySpan<float>)[-8.25f, 8.25f])
            foreach (var z in (ReadOnlySpan<float>)[-9.75f, -1.2f, 7.25f]) places.Add((x, z));
        foreach (var (x, z) in places)
        {
            var piece = new Piece("Metal column");
            // Under open sky GirdersAt returns 0, which is below Deck, so the upper column is left
            // out while the one on the ground still stands.
            foreach (var (floor, top) in (ReadOnlySpan<(float, float)>)[(0f, Deck - Slab), (Deck, GirdersAt(x, z))])
            {
                // The dome is gone, and what stood under it.
                if (top < floor) continue;
                // The solid part is 0.22 m square, slimmer than the foot with its 0.4 m.
                piece.Solid(new Vector3(x - 0.11f, floor, z - 0.11f), new Vector3(x + 0.11f, top, z + 0.11f));
                // Foot and capital keep their size and only the shaft between them stretches. The
                // profile needs more than 1.9 m from floor to top, or its points would run back
                // down.
                piece.Shape.Painted(Iron, IronEdge).Push(new Vector3(x, floor, z)).Lathe(
                    [new(0.2f, 0f), new(0.2f, 0.1f), new(0.13f, 0.2f), new(0.14f, 0.9f), new(0.1f, 1f), new(0.085f, top - floor - 0.9f), new(0.13f, top - floor - 0.82f), new(0.1f, top - floor - 0.74f), new(0.24f, top - floor - 0.12f), new(0.24f, top - floor)], 8).Pop();
                piece.Shape.Painted(Brass).Cylinder(new Vector3(x, floor + 0.93f, z), new Vector3(x, floor + 0.99f, z), 0.15f, 8);
            }

            piece.Stand(_kit.Root, _kit.Palette.Painted);
        }

        foreach (var (from, to) in (ReadOnlySpan<(Vector2, Vector2)>)
                 [
                     (new(-57.9f, 1.4f), new(-16.6f, 1.4f)), (new(-57.9f, -3.2f), new(-16.6f, -3.2f)), (new(16.6f, 1.4f), new(55.9f, 1.4f)), (new(16.6f, -3.2f), new(55.9f, -3.2f)),
                     (new(-3.2f, -49.4f), new(-3.2f, -13.1f)), (new(3.2f, -49.4f), new(3.2f, -13.1f)), (new(-9.9f, -9.75f), new(9.9f, -9.75f)), (new(-11.8f, 7.25f), new(11.8f, 7.25f)),
                 ])
        {
            // The ends are x and z on the plan. One of the two differences is 0, so adding 0.16 m
            // gives the girder its width and lengthens it a little.
            var (middle, size) = ((from + to) * 0.5f, Vector2.Abs(to - from) + new Vector2(0.16f));
            // The height is taken at the middle alone, so a run must keep to one roof height over
            // its whole length. A run with its middle under open sky would end up near the floor.
            _kit.Backdrop("Girder", new MeshBuilder().Painted(Iron, IronEdge).BevelBox(new Vector3(middle.X, GirdersAt(middle.X, middle.Y) + Girder * 0.5f, middle.Y), new Vector3(size.X, Girder, size.Y), 0.02f).Build("Girder"), _kit.Palette.Painted, shadows: true);
        }

        void Pair(float x)
        {
            places.Add((x, 1.4f));
            places.Add((x, -3.2f));
        }
    }

    private const float Girder = 0.26f;

    /// <summary>The lower edge of the girders that bear the ribs of the glass; 0 where the sky is open.</summary>
    private static float GirdersAt(float x, float z)
    {
        const float Rib = 0.15f, Half = 6.5f;
        // Distance from the middle of the hall: halls beyond 16.5 run along x and are measured in
        // z, the one to the south in x.
        var aside = MathF.Abs(x) > 16.5f ? z : x;
        // An arch across the hall, from Crown in the middle down to Roofs at the walls 6.5 m out.
        // At 3.2 m about 24 percent of that drop is gone. Rib and Girder take off another 0.41 m,
        // so the lower edge at the wall is at 10.29.
        if (MathF.Abs(x) > 16.5f || z < -13f) return Crown - (Crown - Roofs) * aside * aside / (Half * Half) - Rib - Girder;
        // North of the opening the roof slopes evenly from Curb to Roofs at z 17; south of it, it
        // stays level at Curb.
        if (z > OpenZ.To) return Maths.Lerp(Curb, Roofs, (z - OpenZ.To) / (17f - OpenZ.To)) - Rib - Girder;
        return z < OpenZ.From ? Curb - Rib - Girder : 0f;
    }

    private static readonly Color Iron = Color.Hex("#2b5c4a"), IronEdge = Color.Hex("#7fa896"), Brass = Color.Hex("#b8924e"), Cream = Color.Hex("#bfb59c"), CreamEdge = Color.Hex("#d8ceb7");
}
