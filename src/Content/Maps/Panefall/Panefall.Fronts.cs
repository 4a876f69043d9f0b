/*
 * Covers the walls of the halls and the forecourt with closed shop fronts, and builds the fronts
 * and fittings of the rooms one can enter. BuildFronts hands the walls to Dress in the order of
 * Fronts; Dress splits a wall into bays and fills them through Shop or Sashes. OpenShop then
 * handles the entries of Units. Geometry is written in a wall's own space, which Stand pushes onto
 * the mesh builders and Local applies to the openings. The counter _shop runs on from wall to wall
 * and picks names and dice seeds, so a wall that uses more or fewer names changes the walls after
 * it.
 */
namespace Quellor.Content;

/// <summary>Shop fronts along the halls and around the forecourt: pilasters, windows, shutters, boards, and a name over each.</summary>
public sealed partial class Panefall
{
    /// <summary>A wall as it is seen by whoever looks towards a side of the compass.</summary>
    /// <param name="At">Where it lies across that side.</param>
    /// <param name="Run">From where to where it goes.</param>
    /// <param name="Ground">Stretches without a shop on the ground floor, because there is an opening.</param>
    /// <param name="Upper">The same for the floor above.</param>
    private sealed record Front(char Looking, float At, (float From, float To) Run, (float From, float To)[] Ground, (float From, float To)[] Upper, bool Street = false);

    /// <summary>
    /// Ranges are world coordinates along the wall: x for N and S, z for W and E. The gaps must
    /// match what is cut out of the blocks: 19 to 27 on the wall at 6.5 is the front of CAMERAS,
    /// and -41.2 to -38.4 upstairs leaves the roof stair free. A room moved without its gap gets a
    /// shop built across its entrance.
    /// </summary>
    private static readonly Front[] Fronts =
    [
        new('N', 6.5f,   (-58f, -16.5f),  [(-40.4f, -36.6f), (-27f, -19f)], [(-51f, -47f)]),
        new('S', -6.5f,  (-58f, -16.5f),  [(-34f, -25f)], [(-41.2f, -38.4f)]),
        new('N', 6.5f,   (16.5f, 56f),    [(19f, 27f), (29.6f, 33.4f), (38f, 46f)], []),
        new('S', -6.5f,  (16.5f, 56f),    [(22f, 31f)], []),
        new('W', -6.5f,  (-49.2f, -13f),  [(-31f, -22f)], []),
        new('E', 6.5f,   (-49.2f, -13f),  [(-42f, -33f)], []),
        new('S', -13f,   (-16.5f, -6.5f), [], []),
        new('S', -13f,   (6.5f, 16.5f),   [], []),
        new('W', -16.5f, (6.5f, 17f),     [], []),
        new('E', 16.5f,  (6.5f, 17f),     [], []),
        new('N', 17f,    (-16.5f, -9.2f), [], []),
        new('N', 17f,    (9.2f, 16.5f),   [], []),
        new('N', -49.5f, (-46.5f, -12.2f), [], [], Street: true),
        new('N', -49.5f, (12.2f, 46.5f),  [], [], Street: true),
        new('W', -46.5f, (-79.5f, -49.5f), [(-77.7f, -74.95f), (-64f, -60f)], [], Street: true),
        new('E', 46.5f,  (-79.5f, -49.5f), [(-77.7f, -74.95f), (-70f, -66f)], [], Street: true),
        new('S', -79.5f, (-46.5f, 46.5f), [], [], Street: true),
    ];

    /// <summary>
    /// NextName steps through these by 11. The step shares no factor with 32, so no name returns
    /// before the list is used up; with 33 names it would repeat after three. A new name shows jars
    /// in its window unless GoodsOf lists it.
    /// </summary>
    private static readonly string[] Names =
    [
        "GLOVES", "OPTICIAN", "SHOES", "HATS", "TOBACCO", "PERFUME", "CLOCKS", "MUSIC", "BAKER", "LINEN", "STAMPS", "PIPES", "UMBRELLAS", "CHINA", "SILVER", "FABRICS", "SWEETS", "PRINTS", "LAMPS", "GIFTS",
        "CHEMIST", "PENS", "COATS", "MAPS", "SILKS", "RADIOS", "KNIVES", "COFFEE", "WINES", "SALON", "CARPETS", "LACE",
    ];

    private static readonly Color[] Liveries = [.. "#27503f #6d2b28 #25405c #8a6427 #4a2f4c #2c5a5e #3a3a38 #7c4a2a".Split(' ').Select(Color.Hex)];

    private static Material Dressed => field ??= Surfaces.Plaster("#ffffff");

    /// <summary>
    /// Counts names handed out, not shops built: an upstairs shop without a name leaves it as it
    /// is.
    /// </summary>
    private int _shop;

    private void BuildFronts()
    {
        _kit.Group("Fronts");
        foreach (var front in Fronts) Dress(front);
        // Takes neither names nor dice, so a unit can change here without altering the closed
        // shops.
        foreach (var unit in Units) OpenShop(unit);
    }

    private void Dress(Front front)
    {
        const float Wide = 4.1f;
        // The seed depends on the names used up so far, and is 3 for the first wall. It has to be
        // read before this wall takes its own names.
        var (shape, stone, windows, felt, dice) = (new MeshBuilder(), new MeshBuilder(), new MeshBuilder(), new MeshBuilder(), new Dice(_shop * 7 + 3));
        Stand(shape, windows, front);
        Stand(stone, felt, front);
        var length = front.Run.To - front.Run.From;
        // Whole bays as near to 4.1 m as the wall allows: 41.5 m gives 10.12, so 10 bays of 4.15
        // m. The lower limit of 1 keeps a very short wall from dividing by zero. The lanterns in
        // PlaceLight are placed by these bays and have to move with them.
        var count = Math.Max(1, (int)MathF.Round(length / Wide));
        var bay = length / count;
        for (var i = 0; i <= count; i++)
        {
            // One pilaster more than there are bays. The margin of 0.3 m keeps its widest part,
            // 0.5 m, clear of an opening. Indoors the lower one ends at 4.7 under the gallery
            // slab, and the upper one starts on the deck at 5.
            if (!Opens(front.Ground, i * bay, i * bay, 0.3f)) Pilaster(i * bay, 0f, front.Street ? 4.3f : Deck - Slab);
            if (!Opens(front.Upper, i * bay, i * bay, 0.3f)) Pilaster(i * bay, front.Street ? 4.55f : Deck, front.Street ? 8.4f : 9.9f);
        }

        for (var i = 0; i < count; i++)
        {
            // The outer pilasters stand inside their ends of the wall.
            float from = i * bay + (i == 0 ? 0.56f : 0.3f), to = (i + 1) * bay - (i == count - 1 ? 0.56f : 0.3f);
            // An opening removes the whole bay, however little they overlap. On the first wall the
            // gap from -40.4 to -36.6 lies at 17.6 to 21.4 and reaches into the shops from 16.9 to
            // 20.45 and from 21.05 to 24.6, so neither is built.
            if (!Opens(front.Ground, from, to, 0f)) Shop(shape, windows, felt, dice, from, to, 0f, NextName());
            if (Opens(front.Upper, from, to, 0f)) continue;
            // Walls on the forecourt have flats upstairs. Indoors the chance is rolled before
            // NextName is called, so a shop left blank uses up no name.
            if (front.Street) Sashes(shape, windows, from, to);
            else Shop(shape, windows, felt, dice, from, to, Deck, dice.Chance(0.7f) ? NextName() : "");
        }

        // A cornice holds all of it together.
        foreach (var (y, tall, deep) in front.Street ? (ReadOnlySpan<(float, float, float)>)[(4.45f, 0.22f, 0.26f), (8.6f, 0.3f, 0.4f)] : [(9.55f, 0.16f, 0.12f), (9.82f, 0.22f, 0.26f)])
            stone.Painted(Cream, CreamEdge).BevelBox(new Vector3(length * 0.5f, y, deep * -0.5f), new Vector3(length, tall, deep), 0.02f);
        // Felt goes in with the painted fronts: it holds the plain boxes that Shop gathers to stop
        // shots. Pilasters and panes are handed over without any.
        _kit.Cladding("Shop fronts", shape.Build("Shop fronts"), _kit.Palette.Painted, felt: felt.Build("Wood fronts"));
        _kit.Cladding("Stone pilasters", stone.Build("Stone pilasters"), Dressed);
        _kit.Cladding("Shop windows", windows.Build("Shop windows"), Interiors.Panes);

        void Pilaster(float at, float floor, float top)
        {
            // At the ends of the wall half a pilaster would stick out. Moved to 0.26, its 0.5 m
            // band still ends 0.01 m inside, and the first and last shop keep 0.56 m clear for it.
            at = Math.Clamp(at, 0.26f, length - 0.26f);
            stone.Painted(new Color(0.7f, 0.665f, 0.585f), CreamEdge).BevelBox(new Vector3(at, (floor + top) * 0.5f, -0.06f), new Vector3(0.42f, top - floor + 0.01f, 0.13f), 0.015f);
            stone.Box(new Vector3(at, floor + 0.19f, -0.09f), new Vector3(0.48f, 0.42f, 0.2f)).Box(new Vector3(at, top - 0.4f, -0.09f), new Vector3(0.5f, 0.12f, 0.2f));
        }

        // The comparison is strict, so ranges that only touch do not count. A pilaster passes one
        // point twice and gets its width from room; a bay has a width of its own and passes 0.
        bool Opens((float From, float To)[] ranges, float from, float to, float room) => Array.Exists(ranges, range =>
        {
            var (near, far) = Local(front, range);
            return near - room < to && far + room > from;
        });
    }

    /// <summary>Local space: x to the right of whoever looks at the wall, z into it.</summary>
    private static void Stand(MeshBuilder shape, MeshBuilder windows, Front front)
    {
        // The origin is the viewer's left end of the wall: the smaller coordinate when looking
        // north or west, the larger when looking south or east. Local must split the compass the
        // same way, or gaps would land mirrored.
        var (yaw, left) = front.Looking switch
        {
            'N' => (0f, new Vector3(front.Run.From, 0f, front.At)), 'S' => (180f, new Vector3(front.Run.To, 0f, front.At)),
            'E' => (90f, new Vector3(front.At, 0f, front.Run.To)), _ => (270f, new Vector3(front.At, 0f, front.Run.From)),
        };
        // No Pop follows, so the pose holds for what the two builders receive until they are
        // built, and later pushes stack on it.
        shape.Push(left, Look.Yaw(yaw));
        windows.Push(left, Look.Yaw(yaw));
    }

    /// <summary>
    /// Turns world coordinates into metres from the left end. Looking south or east the axis runs
    /// backwards, so the ends swap to keep From below To: on the wall from -58 to -16.5 at -6.5,
    /// the gap -34 to -25 becomes 8.5 to 17.5.
    /// </summary>
    private static (float From, float To) Local(Front front, (float From, float To) range) =>
        front.Looking is 'N' or 'W' ? (range.From - front.Run.From, range.To - front.Run.From) : (front.Run.To - range.To, front.Run.To - range.From);

    private static Interiors.Goods GoodsOf(string name) => name switch
    {
        "GLOVES" or "HATS" or "LINEN" or "FABRICS" or "COATS" or "SILKS" or "CARPETS" or "LACE" or "UMBRELLAS" => Interiors.Goods.Cloth,
        "CLOCKS" or "RADIOS" => Interiors.Goods.Clocks,
        "BAKER" => Interiors.Goods.Loaves,
        "STAMPS" or "PRINTS" or "MAPS" or "PENS" or "GIFTS" or "MUSIC" or "OPTICIAN" or "SHOES" or "KNIVES" => Interiors.Goods.Prints,
        _ => Interiors.Goods.Jars,
    };

    /// <summary>
    /// The first four are GLOVES, PIPES, COATS and OPTICIAN, as 3 times 11 wraps round to 1.
    /// </summary>
    private string NextName() => Names[_shop++ * 11 % Names.Length];

    /// <summary>One shop: a riser of panels, a window that is whole, shuttered or boarded up, and a name.</summary>
    /// <param name="felt">Gets what stops shots before the window and the wall.</param>
    private static void Shop(MeshBuilder shape, MeshBuilder windows, MeshBuilder felt, Dice dice, float from, float to, float floor, string name)
    {
        float middle = (from + to) * 0.5f, wide = to - from, sill = floor + 0.62f, head = floor + 2.85f;
        // The shops of a wall share its dice, so one roll more or less in here changes the shops
        // that follow on that wall.
        var livery = dice.Pick(Liveries);
        Color edge = Color.Lerp(livery, Color.White, 0.35f), gold = Color.Hex("#e7c877");
        shape.Painted(livery, edge).BevelBox(new Vector3(middle, floor + 0.31f, -0.05f), new Vector3(wide, 0.62f, 0.1f), 0.012f);
        var panels = Math.Max(2, (int)(wide / 0.9f));
        for (var i = 0; i < panels; i++) shape.Painted(livery.Times(0.75f)).Box(new Vector3(from + wide * (i + 0.5f) / panels, floor + 0.33f, -0.104f), new Vector3(wide / panels - 0.18f, 0.36f, 0.012f), Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX, -Vector3.UnitY);
        // These boxes cover riser, moulding, board and cornice. The stretch from sill to head gets
        // none here; shutters and boards add their own below.
        Stops(floor, sill, wide, 0.11f);
        Stops(head, head + 0.1f, wide, 0.14f);
        Stops(head + 0.1f, head + 0.72f, wide, 0.12f);
        Stops(head + 0.73f, head + 0.83f, wide + 0.1f, 0.2f);
        Interiors.Add(windows, from, to, sill, head, shop: true, dice.Value, GoodsOf(name));
        // 0 to 2 is a shutter, of which 0 leaves the lowest 0.7 m open; 3 is boards, and anything
        // higher leaves the window whole.
        var kind = dice.Range(0, 10);
        if (kind < 3)
        {
            // Shut: slats down to somewhere.
            var low = kind == 0 ? sill + 0.7f : sill;
            Stops(low, head, wide - 0.16f, 0.075f);
            // Without a sheet behind them, the shop flashes up in the seams, and from afar through the slats.
            shape.Painted(Color.Hex("#78817d")).Box(new Vector3(middle, (low + head) * 0.5f, -0.035f), new Vector3(wide - 0.16f, head - low, 0.01f), Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY);
            shape.Painted(Color.Hex("#8d9793"), Color.Hex("#c3cbc7"));
            // Slats of 0.154 m every 0.16 m leave a seam of 6 mm. On the half shut window the
            // tenth slat runs 0.057 m past head, where the 0.1 m moulding hides it.
            for (var y = low; y < head - 0.05f; y += 0.16f) shape.Box(new Vector3(middle, y + 0.07f, -0.05f), new Vector3(wide - 0.16f, 0.154f, 0.05f), Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY);
        }
        else if (kind == 3)
        {
            // Neighbours are 0.42 m apart and lean up to 5 degrees, enough to cross near the ends
            // of a wide window. Their depths differ by 0.036 m at a thickness of 0.035, so
            // crossing boards do not cut into each other.
            shape.Painted(Color.Hex("#a8835a"), Color.Hex("#d8b486"));
            for (var i = 0; i < 5; i++)
            {
                // Where two cross, one lies on the other, and both behind the bars.
                var (at, lean, size) = (new Vector3(middle + dice.Range(-0.1f, 0.1f), sill + 0.3f + i * 0.42f, i % 2 == 0 ? -0.031f : -0.067f), Look.Euler(0f, 0f, dice.Range(-5f, 5f)), new Vector3(wide - 0.1f, 0.24f, 0.035f));
                shape.Push(at, lean).Box(Vector3.Zero, size).Pop();
                felt.Push(at, lean).Box(Vector3.Zero, size, Vector3.UnitZ).Pop();
            }
        }

        // Paint holds until the next Painted, and a shutter or boards have changed it by now.
        shape.Painted(livery, edge);
        // A shop 3.55 m wide gets 3 fields and so 4 bars. The outer bars move 0.05 m inwards to
        // stay within its width.
        var mullions = Math.Max(2, (int)MathF.Round(wide / 1.25f));
        for (var i = 0; i <= mullions; i++) shape.Box(new Vector3(Math.Clamp(from + wide * i / mullions, from + 0.05f, to - 0.05f), (sill + head) * 0.5f, -0.055f), new Vector3(0.08f, head - sill, 0.11f), Vector3.UnitZ, Vector3.UnitY, -Vector3.UnitY);
        shape.Box(new Vector3(middle, head - 0.5f, -0.045f), new Vector3(wide, 0.06f, 0.09f), Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX).BevelBox(new Vector3(middle, head + 0.05f, -0.07f), new Vector3(wide, 0.1f, 0.14f), 0.012f);
        shape.BevelBox(new Vector3(middle, head + 0.42f, -0.06f), new Vector3(wide, 0.6f, 0.12f), 0.015f).Painted(Cream, CreamEdge).BevelBox(new Vector3(middle, head + 0.78f, -0.1f), new Vector3(wide + 0.1f, 0.1f, 0.2f), 0.015f);
        if (name.Length == 0) return;
        // Letters shrink only where a name is long for its shop: UMBRELLAS over 2.79 m gets about
        // 0.356 instead of 0.36. They stand just before the board, whose face is at -0.12.
        shape.Painted(gold).Push(new Vector3(middle, head + 0.42f, -0.135f)).Append(Lettering.Word(name, Math.Min(0.36f, wide * 1.15f / name.Length))).Pop();

        void Stops(float low, float high, float across, float deep) => felt.Box(new Vector3(middle, (low + high) * 0.5f, deep * -0.5f), new Vector3(across, high - low, deep), Vector3.UnitZ);
    }

    /// <summary>Flats over the shops of the forecourt.</summary>
    private static void Sashes(MeshBuilder shape, MeshBuilder windows, float from, float to)
    {
        foreach (var share in (ReadOnlySpan<float>)[0.27f, 0.73f])
        {
            var at = Maths.Lerp(from, to, share);
            // The last value comes from the start of the bay, not from the dice: both windows of a
            // bay share it, and the shops' rolls stay as they are. A bay from 0.56 gets about
            // 0.207.
            Interiors.Add(windows, at - 0.5f, at + 0.5f, 5.4f, 7.6f, shop: false, from * 0.37f % 0.9f);
            shape.Painted(Cream, CreamEdge);
            foreach (var x in (ReadOnlySpan<float>)[-0.53f, 0f, 0.53f]) shape.Box(new Vector3(at + x, 6.5f, -0.05f), new Vector3(x == 0f ? 0.05f : 0.12f, 2.3f, 0.1f), Vector3.UnitZ);
            foreach (var (y, wide, tall) in (ReadOnlySpan<(float, float, float)>)[(5.34f, 1.5f, 0.12f), (6.6f, 1.1f, 0.06f), (7.7f, 1.4f, 0.2f)]) shape.Box(new Vector3(at, y, -0.07f), new Vector3(wide, tall, 0.15f), Vector3.UnitZ);
        }
    }

    /// <summary>A shop that one walks into: a door, two windows that can be shot out, a counter, shelves, and a lamp that still burns.</summary>
    private void OpenShop((string Name, (float From, float To) X, (float From, float To) Z, char Front) unit)
    {
        const float Sill = 0.7f, Head = 3f, Thick = 0.3f;
        var alongX = unit.Front is 'N' or 'S';
        var run = alongX ? unit.X : unit.Z;
        // A window gets half the front less half the door, 0.4 m of wall beside the door and 0.5 m
        // at the end. TOYS is 9 m wide and has 2.3 m on either side. A front of 4.4 m or less
        // would leave nothing for windows.
        float middle = (run.From + run.To) * 0.5f, door = 1.3f, window = (run.To - run.From) * 0.5f - door - 0.9f;
        (float From, float To) left = (middle - door - 0.4f - window, middle - door - 0.4f), right = (middle + door + 0.4f, middle + door + 0.4f + window);
        (float From, float To) x = unit.Front switch { 'E' => (unit.X.To - Thick, unit.X.To), 'W' => (unit.X.From, unit.X.From + Thick), _ => unit.X }, z = unit.Front switch { 'N' => (unit.Z.To - Thick, unit.Z.To), 'S' => (unit.Z.From, unit.Z.From + Thick), _ => unit.Z };
        _kit.Wall("Wood shop front", x, z, UnitTop, _kit.Palette.Trim, (middle - door, middle + door, 0f, 2.9f), (left.From, left.To, Sill, Head), (right.From, right.To, Sill, Head));
        _kit.Glaze(unit.X, unit.Z, Plan(left) + ", " + Plan(right));
        // Front names the side of the room and looking the way a viewer faces it, hence the
        // opposite. This lets Stand place the sign too; the second builder it asks for stays
        // empty.
        var looking = unit.Front switch { 'N' => 'S', 'S' => 'N', 'E' => 'W', _ => 'E' };
        var face = new Front(looking, unit.Front switch { 'N' => unit.Z.To, 'S' => unit.Z.From, 'E' => unit.X.To, _ => unit.X.From }, run, [], []);
        var (shape, unused) = (new MeshBuilder(), new MeshBuilder());
        Stand(shape, unused, face);
        var length = run.To - run.From;
        // The length of the name decides, so RECORDS, CAMERAS and FLORIST share a colour.
        var livery = Liveries[unit.Name.Length % Liveries.Length];
        shape.Painted(livery, Color.Lerp(livery, Color.White, 0.35f)).BevelBox(new Vector3(length * 0.5f, 3.55f, -0.08f), new Vector3(length, 0.8f, 0.16f), 0.02f);
        shape.Painted(Cream, CreamEdge).BevelBox(new Vector3(length * 0.5f, 4.04f, -0.13f), new Vector3(length, 0.14f, 0.26f), 0.02f);
        shape.Painted(Color.Hex("#e7c877")).Push(new Vector3(length * 0.5f, 3.55f, -0.18f)).Append(Lettering.Word(unit.Name, 0.46f)).Pop();
        _kit.Cladding("Shop sign", shape.Build("Shop sign"), _kit.Palette.Painted);
        var center = new Vector3((unit.X.From + unit.X.To) * 0.5f, 0f, (unit.Z.From + unit.Z.To) * 0.5f);
        // Same angles as in Stand, so the offsets below mean x to the visitor's right and z deeper
        // into the shop, whichever way it faces. The added 180 degrees turn counter and shelves
        // back towards the door.
        var inwards = Look.Yaw(looking switch { 'N' => 0f, 'E' => 90f, 'S' => 180f, _ => 270f });
        _kit.HangingLamp(center + Vector3.UnitY * 3f, UnitTop, 15f, 9f, floorAbove: true);
        // Soldiers get behind it too, or whoever crouches there would wait for them in vain.
        _kit.PutMachine("Wood counter", Counter(livery), center + Vector3.Transform(new Vector3(1.2f, 0f, 0.9f), inwards), Look.YawOf(inwards.Forward()) + 180f);
        var shelf = Props.Shelf();
        foreach (var aside in (ReadOnlySpan<float>)[-2.45f, 0f, 2.45f])
            _kit.PutOpen("Shelf", shelf, _kit.Palette.Wood, center + Vector3.Transform(new Vector3(aside, 0f, (alongX ? unit.Z.To - unit.Z.From : unit.X.To - unit.X.From) * 0.5f - 0.32f), inwards), Look.YawOf(inwards.Forward()) + 180f);

        // Invariant, because a decimal comma would mix with the comma that parts the two windows.
        // The left window of TOYS reads about wE 2.3@-29.35 s0.7 h3.
        string Plan((float From, float To) hole) => FormattableString.Invariant($"w{unit.Front} {hole.To - hole.From}@{(hole.From + hole.To) * 0.5f} s{Sill} h{Head}");
    }

    private static Mesh Counter(Color livery)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#7b4f31"), Color.Hex("#c08e62")).BevelBox(new Vector3(0f, 0.48f, 0f), new Vector3(2.4f, 0.96f, 0.6f), 0.02f).BevelBox(new Vector3(0f, 1f, 0f), new Vector3(2.6f, 0.07f, 0.78f), 0.02f);
        for (var i = 0; i < 4; i++) shape.Painted(livery).Box(new Vector3(-0.9f + i * 0.6f, 0.5f, 0.304f), new Vector3(0.46f, 0.6f, 0.012f));
        shape.Painted(Brass, Color.Hex("#f0d898")).BevelBox(new Vector3(0.7f, 1.2f, 0f), new Vector3(0.44f, 0.34f, 0.4f), 0.04f).Painted(Cream).Box(new Vector3(-0.5f, 1.05f, 0.05f), new Vector3(0.3f, 0.04f, 0.22f));
        return shape.Occlude(0.25f, 0.4f, floor: 0f).Build("Counter");
    }
}
