/*
 * Builds the trainshed at the end of the line and all that stands in it. BuildTrainshed is the way
 * in: it lays the floors, for the booking hall as well, raises walls and glass roof, then adds
 * sandbags and a raised platform before it calls the methods for piers, end fans, clock, buffer
 * stops and furnishings. These all measure from ShedX, ShedZ, Eaves and Crown, though several
 * places are plain numbers that fit those values. Swept is handed to the floors as a function of x
 * and z and colours them with drifted snow.
 */
namespace Quellor.Content;

/// <summary>The place to hold: a vault of iron and glass over the end of the line.</summary>
public sealed partial class Rimeyard
{
    /// <summary>
    /// The middle in z, 4.75, stands as a plain number in the openings, the clock, the ties and the
    /// departures board, and the snow effect holds the shed's middle and half size too. If the shed
    /// is moved, all of these have to follow.
    /// </summary>
    private static readonly (float From, float To) ShedX = (26f, 50f), ShedZ = (-4f, 13.5f);

    /// <summary>Where the rails end, in the feet of the buffer stops.</summary>
    private const float BufferX = 34.4f;

    /// <summary>
    /// The walls end at Eaves and the vault rises to Crown. The west opening in ShedOpenings is as
    /// high as Eaves, so the whole end stands open below the fan.
    /// </summary>
    private const float Eaves = 7.2f, Crown = 12.4f;
    /// <summary>
    /// Written as in HallOpenings. The N door at 44 has its sill at 0.9, level with the platform
    /// inside, and opens on the hall's landing; it and the wN entry must match the hall's S and wS.
    /// </summary>
    private const string ShedOpenings = "W 16.9@4.75 h7.2, N 2.4@44 s0.9 h3.3, S 3@33 h2.8, S 3@45.2 h2.8, E 2.4@5, wS 3.4@37.8 s1 h3, wN 4@31 s1.9 h3.3";

    private void BuildTrainshed()
    {
        _kit.Group("Trainshed");
        var slabs = Surfaces.Slabs("#9d978e");
        _kit.Land("Stone floor", ShedX, ShedZ, 0f, slabs, 1.5f, Swept);
        // Swept lets no snow lie from ShedZ.To on, so the hall gets clean slabs from the same
        // function.
        _kit.Land("Stone floor", HallX, HallZ, 0f, slabs, 1.5f, Swept);
        // The hall begins farther in than the shed: beside it lies snow.
        _kit.Land("Yard ground", (ShedX.From, HallX.From), HallZ, 0f, _kit.Palette.Ground, 1.5f, Trodden);
        // No roof material is given, since the glass roof on the next line covers the walls.
        _kit.House("Trainshed", ShedX, ShedZ, Eaves, ShedOpenings, _kit.Palette.Brick, null);
        // The roof reaches 1.6 beyond the west wall, and the fan and the clock are placed by the
        // same overhang. The last pair of ranges is the hole in the glass, x 29 to 32.5 and z 0 to
        // 5; Swept drops snow around (31, 2.5) to go with it.
        _kit.GlassRoof("Trainshed", (ShedX.From - 1.6f, ShedX.To), ShedZ, (Eaves, Crown), 'x', 0.14f, ((29f, 32.5f), (0f, 5f)));
        // The two stacks leave ways in through the mouth: along the siding up to -1.2, and between
        // 7 and 9.5.
        _kit.SackStack("Sandbag wall", (25.7f, 26.3f), (-1.2f, 7f), 1f, Surfaces.Sandbag());
        _kit.SackStack("Sandbag wall", (25.7f, 26.3f), (9.5f, 13f), 1f, Surfaces.Sandbag());
        _kit.Block("Stone platform", (28.5f, 49.7f), (9.5f, 13.2f), 0.9f, _kit.Palette.Concrete);
        // The ramp climbs towards +x and the steps towards +z, both to the platform's 0.9.
        _kit.Ramp("Stone platform ramp", (26.3f, 28.5f), (9.5f, 13.2f), 0.9f, towards: 90f);
        _kit.Steps("Stone platform steps", (46f, 49f), (7.6f, 9.5f), 0.9f, towards: 0f);
        // The box repeats the footprint of the steps, so the two have to be moved together.
        _kit.Costly(new Vector3(46f, 0.1f, 7.6f), new Vector3(49f, 1.3f, 9.5f));
        Piers();
        foreach (var x in (ReadOnlySpan<float>)[ShedX.From - 1.55f, ShedX.To - 0.1f]) Fan(x);
        Clock(new Vector3(ShedX.From - 1.6f, 9.1f, 4.75f));
        foreach (var z in (ReadOnlySpan<float>)[Line, Siding]) Buffers(new Vector3(BufferX, 0f, z));
        Furnish();
    }

    /// <summary>Brick piers carry the ribs, a frieze runs around below the glass.</summary>
    private void Piers()
    {
        var shape = new MeshBuilder().Painted(new Color(0.82f, 0.78f, 0.74f), Color.White);
        // The second number points from the wall into the shed, so one loop body serves both
        // walls.
        foreach (var (z, way) in (ReadOnlySpan<(float, float)>)[(ShedZ.From, 1f), (ShedZ.To, -1f)])
        {
            foreach (var x in (ReadOnlySpan<float>)[26.35f, 30.2f, 35.3f, 40.4f, 43f, 49.3f])
            {
                // On the hall's side the piers at 30.2 and 43 would stand in the window (29 to 33)
                // and the door (42.8 to 45.2). In the pattern, "and" binds tighter than "or",
                // which gives two separate ranges.
                if (way < 0f && x is > 28f and < 33f or > 42f and < 46f) continue;
                shape.BevelBox(new Vector3(x, Eaves * 0.5f, z + way * 0.36f), new Vector3(0.56f, Eaves, 0.2f), 0.03f);
                // Outside piers go on the open side only; against the other wall stands the
                // booking hall.
                if (way > 0f) shape.BevelBox(new Vector3(x, Eaves * 0.5f, z - 0.08f), new Vector3(0.6f, Eaves, 0.22f), 0.03f);
            }

            // Adding half the depth keeps the back of each band 0.3 from the wall line, so the
            // deeper one steps out further into the shed.
            foreach (var (y, deep) in (ReadOnlySpan<(float, float)>)[(6.95f, 0.3f), (6.7f, 0.16f), (1.02f, 0.08f)])
                if (y > 3.4f) shape.BevelBox(new Vector3(38f, y, z + way * (0.3f + deep * 0.5f)), new Vector3(23.3f, 0.2f, deep), 0.02f);
        }

        _kit.Backdrop("Piers", shape.Build("Piers"), _kit.Palette.Concrete, shadows: true);
    }

    /// <summary>Iron rays and rings close the end of the vault.</summary>
    private void Fan(float x)
    {
        // An even number puts one ray exactly on the crown.
        const int Rays = 16;
        var iron = new MeshBuilder().Painted(new Color(0.75f, 0.8f, 0.78f), Color.White);
        var glass = new MeshBuilder();
        float middle = (ShedZ.From + ShedZ.To) * 0.5f, half = (ShedZ.To - ShedZ.From) * 0.5f;
        var hub = new Vector3(x, Eaves + 0.15f, middle);
        for (var i = 0; i <= Rays; i++)
        {
            var rim = Rim(i);
            // Rays start at 0.22 of the way out, where the innermost ring runs, and leave the hub
            // itself open.
            Beam(hub + (rim - hub) * 0.22f, rim, 0.07f);
            // Rings and panes join a ray to the one before it, which the first does not have: 17
            // rays enclose 16 fields.
            if (i == 0) continue;
            foreach (var share in (ReadOnlySpan<float>)[0.22f, 0.62f, 1f]) Beam(hub + (Rim(i - 1) - hub) * share, hub + (rim - hub) * share, share > 0.9f ? 0.2f : 0.08f);
            // Fields 2, 7 and 12 stay without glass, as if the panes were broken. Each of the
            // others is one sheet from the inner ring to the rim.
            if (i % 5 != 2) glass.Quad(hub + (Rim(i - 1) - hub) * 0.22f, Rim(i - 1), rim, hub + (rim - hub) * 0.22f, -Vector3.UnitX);
        }

        // The tie beam closes the fan at the bottom, from wall to wall.
        Beam(new Vector3(x, Eaves, ShedZ.From), new Vector3(x, Eaves, ShedZ.To), 0.3f);
        _kit.Backdrop("Fan ribs", iron.Build("Fan ribs"), _kit.Palette.Steel, shadows: true);
        _kit.Backdrop("Fan panes", glass.Build("Fan panes"), Surfaces.Glass("#b9d2cc", 0.3f));

        Vector3 Rim(int i)
        {
            // The share runs from -1 at one wall to 1 at the other, and its square makes the rim a
            // parabola. For i = 4 it is -0.5: the height is 12.4 - 0.25 * 5.2 = 11.1 and z is 4.75
            // - 4.375 = 0.375. For i = 8 it is 0, the crown.
            var share = i * 2f / Rays - 1f;
            return new Vector3(x, Maths.Lerp(Crown, Eaves, share * share), middle + share * half);
        }

        // The box is laid along its own z, halfway between the ends. It is longer than the
        // distance by 0.4 of its thickness, so beams that meet at an angle overlap and leave no
        // notch.
        void Beam(Vector3 from, Vector3 to, float thick) => iron.Push((from + to) * 0.5f, Look.Along(to - from)).Box(Vector3.Zero, new Vector3(thick, thick, Vector3.Distance(from, to) + thick * 0.4f)).Pop();
    }

    /// <summary>It stopped at seven minutes to four, when the pass closed.</summary>
    private void Clock(Vector3 middle)
    {
        // A single disc right through the clock, with its axis along x, gives both faces.
        var dial = new MeshBuilder().Cylinder(new Vector3(-0.13f, 0f, 0f), new Vector3(0.13f, 0f, 0f), 1.22f, 32).Build("Clock dial");
        _kit.Backdrop("Clock dial", dial, Dial, middle);
        var iron = new MeshBuilder().Painted(Color.Hex("#23302b"), Color.Hex("#7f9088"));
        // Pieces 0.36 long at a radius of 1.3 stand 0.34 apart and so close the ring.
        for (var i = 0; i < 24; i++)
            iron.Push(Vector3.Zero, Look.Euler(i * 15f, 0f)).Box(new Vector3(0f, 1.3f, 0f), new Vector3(0.4f, 0.16f, 0.36f)).Pop();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            for (var i = 0; i < 12; i++) iron.Push(new Vector3(side * 0.15f, 0f, 0f), Look.Euler(i * 30f, 0f)).Box(new Vector3(0f, 1.02f, 0f), new Vector3(0.03f, i % 3 == 0 ? 0.26f : 0.15f, i % 3 == 0 ? 0.1f : 0.06f)).Pop();
            // The faces are seen from opposite sides, so the turn changes its sign with the side;
            // otherwise one would run backwards. The turns are those of the tower's hands, seven
            // minutes to four.
            foreach (var (turn, length, wide) in (ReadOnlySpan<(float, float, float)>)[(-42f, 0.95f, 0.07f), (116f, 0.62f, 0.11f)])
                iron.Push(new Vector3(side * 0.17f, 0f, 0f), Look.Euler(turn * side, 0f)).Box(new Vector3(0f, length * 0.45f, 0f), new Vector3(0.02f, length, wide)).Pop();
        }

        iron.Box(new Vector3(0f, 2f, 0f), new Vector3(0.12f, 1.4f, 0.12f));
        _kit.Backdrop("Station clock", iron.Build("Station clock"), _kit.Palette.Painted, middle, shadows: true);
        // It hangs from the tie beam, and is read from the yard and from the platform.
        var board = new Vector3(middle.X, Eaves - 0.65f, middle.Z);
        _kit.Backdrop("Sign board", new MeshBuilder().Painted(Color.Hex("#23463a"), Color.Hex("#7fa092")).BevelBox(Vector3.Zero, new Vector3(0.1f, 0.95f, 7.4f), 0.03f).Build("Sign board"), _kit.Palette.Painted, board, shadows: true);
        // Each text lies 0.07 from the middle, just off the board's face at 0.05, and its yaw
        // looks back at the board from its own side.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) _kit.Sign("RIMEYARD", board + Vector3.UnitX * (side * 0.07f), -90f * side, 0.62f, Color.Hex("#f5e7c4"));
    }

    private void Buffers(Vector3 at)
    {
        // Built around the point where the rails end, with its face towards -x, from where trains
        // come.
        var shape = new MeshBuilder().Painted(Color.Hex("#9c2f22"), Color.Hex("#e0907f")).BevelBox(new Vector3(0f, 1.02f, 0f), new Vector3(0.34f, 0.4f, 2.4f), 0.03f);
        // The white stripe stands a few millimetres off the beam, so the two surfaces do not
        // flicker through each other.
        shape.Painted(Color.White).Box(new Vector3(-0.175f, 1.02f, 0f), new Vector3(0.006f, 0.14f, 2.2f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Its feet stand on the rails, its plates where carriages have theirs.
            float z = side * 0.7175f, plate = side * 0.87f;
            // The paint is set again on each pass, because the floor plates below change it.
            shape.Painted(Color.Hex("#3b4245"), Color.Hex("#8b9498")).BevelBox(new Vector3(0.1f, 0.5f, z), new Vector3(0.3f, 1f, 0.22f), 0.02f);
            // Tilted by 42 degrees, the brace runs from behind the beam, at about x 0.1 and height
            // 1.05, down to the second floor plate at x 1.
            shape.Push(new Vector3(0.55f, 0.55f, z), Look.Euler(0f, 0f, 42f)).BevelBox(Vector3.Zero, new Vector3(0.16f, 1.35f, 0.18f), 0.02f).Pop();
            // Each stands on a plate that is bolted to the floor.
            foreach (var x in (ReadOnlySpan<float>)[0.1f, 1f]) shape.Painted(Color.Hex("#3b4245")).BevelBox(new Vector3(x, 0.03f, z), new Vector3(0.5f, 0.06f, 0.4f), 0.015f);
            shape.Cylinder(new Vector3(-0.15f, 1.02f, plate), new Vector3(-0.5f, 1.02f, plate), 0.08f, 8).Cylinder(new Vector3(-0.5f, 1.02f, plate), new Vector3(-0.56f, 1.02f, plate), 0.21f, 12);
        }

        _kit.PutMachine("Steel buffer stop", shape.Build("Buffer stop"), at);
    }

    /// <summary>Whoever was stranded here has made a camp of it.</summary>
    private void Furnish()
    {
        // They hang from Eaves + 0.1 at x 31, 38 and 45, which is where the ties run; move a tie
        // and its two lamps must go along.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(31f, 1f), (31f, 8.4f), (38f, 1f), (38f, 8.4f), (45f, 1f), (45f, 8.4f)]) _kit.HangingLamp(new Vector3(x, 5.6f, z), Eaves + 0.1f, 28f, 9.6f);
        var ties = new MeshBuilder().Painted(new Color(0.75f, 0.8f, 0.78f), Color.White);
        foreach (var x in (ReadOnlySpan<float>)[31f, 38f, 45f]) ties.Box(new Vector3(x, Eaves + 0.1f, 4.75f), new Vector3(0.07f, 0.07f, 17f));
        _kit.Backdrop("Ties", ties.Build("Ties"), _kit.Palette.Steel, shadows: true);

        Departures(new Vector3(49.6f, 4.7f, 4.75f));

        // The kiosk on the platform, shut.
        var kiosk = new MeshBuilder().Painted(Color.Hex("#2f5a4a"), Color.Hex("#86a898")).BevelBox(new Vector3(0f, 1.15f, 0f), new Vector3(2.6f, 2.3f, 1.6f), 0.04f);
        kiosk.Painted(Color.Hex("#d8c48c"), Color.White).BevelBox(new Vector3(0f, 2.38f, -0.1f), new Vector3(3f, 0.14f, 2.2f), 0.03f).BevelBox(new Vector3(0f, 1.02f, -0.88f), new Vector3(2.2f, 0.07f, 0.3f), 0.02f);
        // Seven slats of 0.11, one every 0.14, make the closed shutter, from just above the
        // counter and barely in front of the kiosk's face.
        for (var i = 0; i < 7; i++) kiosk.Painted(Color.Hex("#5e6b66")).Box(new Vector3(0f, 1.14f + i * 0.14f, -0.81f), new Vector3(2f, 0.11f, 0.03f));
        _kit.PutMachine("Wood kiosk", kiosk.Build("Kiosk"), new Vector3(38f, 0.9f, 12.3f));
        _kit.Sign("TICKETS", new Vector3(38f, 3.02f, 11.4f), 0f, 0.24f, Color.Hex("#f1e6c8"));
        _kit.Backdrop("Ticket board", new MeshBuilder().Painted(Color.Hex("#23463a")).BevelBox(Vector3.Zero, new Vector3(1.9f, 0.36f, 0.05f), 0.01f).Build("Ticket board"), _kit.Palette.Painted, new Vector3(38f, 3.02f, 11.44f));

        // Trunks and bags that nobody came back for.
        var dice = new Dice(8);
        // The bags are what one sees; the felt piece collects a plain box for each of them.
        var (bags, felt) = (new MeshBuilder(), new Piece("Wood luggage"));
        // The middle number is what a bag stands on: 0.9 is the platform, 0 the floor, and 1.3 and
        // 0.42 the top of other bags.
        foreach (var (x, y, z) in (ReadOnlySpan<(float, float, float)>)[(34.2f, 0.9f, 12.6f), (35f, 0.9f, 12.7f), (34.6f, 1.3f, 12.65f), (41.3f, 0.9f, 12.7f), (42f, 0.9f, 12.5f), (49.3f, 0f, 0.6f), (49.2f, 0f, 1.4f), (49.25f, 0.42f, 0.9f), (49.2f, 0f, 7f)])
        {
            var tone = dice.Pick([Color.Hex("#7a4a32"), Color.Hex("#3f5660"), Color.Hex("#8a6b3c"), Color.Hex("#5b3036")]);
            // Bags beyond x 49 stand along the east wall and are turned by a quarter. The push
            // stays open until the straps on the next line are drawn, so they turn with their bag.
            bags.Painted(tone, tone.Times(1.6f)).Push(new Vector3(x, y + 0.21f, z), Look.Yaw(dice.Range(-14f, 14f) + (x > 49f ? 90f : 0f))).BevelBox(Vector3.Zero, new Vector3(0.72f, 0.4f, 0.36f), 0.04f);
            bags.Painted(Color.Hex("#c9a45c")).Box(new Vector3(-0.2f, 0f, 0f), new Vector3(0.05f, 0.41f, 0.37f)).Box(new Vector3(0.2f, 0f, 0f), new Vector3(0.05f, 0.41f, 0.37f)).Pop();
            // The box swaps its half width and half depth for a turned bag, but leaves out the
            // random twist of up to 14 degrees.
            var half = x > 49f ? new Vector3(0.18f, 0f, 0.36f) : new Vector3(0.36f, 0f, 0.18f);
            felt.Solid(new Vector3(x, y, z) - half, new Vector3(x, y + 0.41f, z) + half);
        }

        _kit.Backdrop("Luggage", bags.Build("Luggage"), _kit.Palette.Painted, shadows: true);
        felt.Stand(_kit.Root);
        _kit.Backdrop("Fire barrel", Props.Drum(), Surfaces.PaintedMetal("#5c4638"), new Vector3(44.6f, 0f, 6.4f), shadows: true);
        // The barrel's box and its fire are centred on the same 44.6 and 6.4 as the drum, written
        // out each time, so all three have to be moved at once.
        new Piece("Steel barrel").Solid(new Vector3(44.3f, 0f, 6.1f), new Vector3(44.9f, 0.9f, 6.7f)).Stand(_kit.Root);
        BarrelFire.Build(new Vector3(44.6f, 0f, 6.4f), 0.5f, 0.4f);
    }

    /// <summary>All trains are late.</summary>
    private void Departures(Vector3 middle)
    {
        var board = new MeshBuilder().Painted(Color.Hex("#1d2a26"), Color.Hex("#7f9088")).BevelBox(Vector3.Zero, new Vector3(0.12f, 2.5f, 7f), 0.03f);
        board.Painted(Color.Hex("#b08a45"), Color.Hex("#f0d69a")).BevelBox(new Vector3(0f, 1.36f, 0f), new Vector3(0.2f, 0.2f, 7.3f), 0.03f).BevelBox(new Vector3(0f, -1.32f, 0f), new Vector3(0.2f, 0.14f, 7.3f), 0.03f);
        _kit.Backdrop("Departures", board.Build("Departures"), _kit.Palette.Painted, middle, shadows: true);
        // The rows below the heading are filled with spaces to 21 characters each, so that their
        // ends line up in letters of equal width.
        ReadOnlySpan<string> rows = ["DEPARTURES", "1612 VALLEY      LATE", "1745 PASS      CLOSED", "2130 NIGHT TRAIN LATE"];
        // Rows lie 0.62 apart from 0.95 down to -0.91, within a board that reaches 1.25 either
        // way; a fifth would hang below it. A yaw of 90 has them read from the west, towards the
        // mouth.
        for (var i = 0; i < rows.Length; i++)
            _kit.Sign(rows[i], middle + new Vector3(-0.08f, 0.95f - i * 0.62f, 0f), 90f, i == 0 ? 0.38f : 0.3f, i == 0 ? Color.Hex("#f5e7c4") : Color.Hex("#f0b848"));
    }

    /// <summary>Snow blows in through the mouth and the broken panes.</summary>
    private static Color Swept(float x, float z)
    {
        // Two sources are added: the mouth, fading from x 26 to 33, and the hole in the roof,
        // fading over 5 around its middle. At (29.5, 2.5) that is 0.5 + 0.7 = 1.2.
        var blown = Maths.Clamp01(1f - (x - 26f) / 7f) + Maths.Clamp01(1f - Vector2.Distance(new Vector2(x, z), new Vector2(31f, 2.5f)) / 5f);
        var grain = Noise.Layered(x * 0.4f + 9f, z * 0.4f + 2f, 3);
        // The grain breaks the drift into patches: below about 0.18 the bracket is negative and
        // the slabs stay bare. With 1.2 blown and a grain of 0.5 it gives 1.2 * 0.7 * 0.9, about
        // 0.76 of the way to snow; 0.9 is the most, so the stone still shows a little.
        return Color.Lerp(new Color(0.72f, 0.7f, 0.67f).Times(0.75f + 0.5f * grain), new Color(1.25f, 1.3f, 1.38f), z >= ShedZ.To ? 0f : Maths.Clamp01(blown * (grain * 2.2f - 0.4f)) * 0.9f);
    }
}
