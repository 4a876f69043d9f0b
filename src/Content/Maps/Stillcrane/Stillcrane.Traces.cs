/*
 * Dresses the site with still scenery and flat ground marks. LeaveTraces opens the kit's Traces
 * group, then calls seven methods, one for each area or kind of trace. Each fills MeshBuilders of
 * its own, shifting the local frame with Push and restoring it with Pop, and hands the built mesh
 * to _kit.Backdrop with a material; worn ground goes straight to _kit.Worn. The methods pass
 * nothing to one another: they share just the kit, the colours below and layout values such as
 * North, Deck and LampPoles. Layers that lie on one another are kept apart by height steps of a
 * few millimetres.
 */
namespace Quellor.Content;

/// <summary>What a site looks like that was left on a working day: roads of rubble, cables, promises on the hoardings, tea for six in the canteen.</summary>
public sealed partial class Stillcrane
{
    /// <summary>
    /// Rubble, Rut and Cement have an alpha below 1, so what lies under a worn strip can still show
    /// through it. Vest and Hat are opaque and go to the coat hooks on the slab and in both cabins.
    /// </summary>
    private static readonly Color Rubble = new(0.47f, 0.46f, 0.44f, 0.8f), Rut = new(0.13f, 0.115f, 0.1f, 0.72f), Cement = new(0.72f, 0.71f, 0.68f, 0.6f), Vest = Color.Hex("#d8641e"), Hat = Color.Hex("#e3c243");

    private void LeaveTraces()
    {
        _kit.Group("Traces");
        Roads();
        Promises();
        LeftInTheYard();
        LeftOnTheSlab();
        LeftInTheCabins();
        LeftInThePit();
        OtherCranes();
    }

    /// <summary>Rubble where lorries go, and two ruts in it.</summary>
    private void Roads()
    {
        // A route with bends is a chain of straight pieces, where one piece begins at or close to
        // the end of the last. Move a shared corner in both entries, or the road breaks there.
        ReadOnlySpan<(Vector2 From, Vector2 To)> roads = [(new(-52f, -12f), new(-42f, -23f)), (new(-42f, -23.4f), new(8f, -24f)), (new(-14f, -22f), new(-14f, 13f)), (new(-14f, 13f), new(-1f, 13f)), (new(-1f, 13f), new(-1f, 25f)), (new(-1f, 25f), new(2f, 42f)), (new(-1f, 23f), new(30f, 22f)), (new(30f, 22f), new(31f, 42f)), (new(-34f, -48f), new(-30f, -25f)), (new(8f, -48f), new(6f, -27f)), (new(43.85f, 17f), new(43.85f, -6f)), (new(43.85f, -6f), new(43f, -14f)), (new(43f, -14f), new(43f, -44f))];
        var (wide, ruts) = (new (Vector2, Vector2, float)[roads.Length], new List<(Vector2, Vector2, float)>());
        for (var i = 0; i < roads.Length; i++)
        {
            var (from, to) = roads[i];
            wide[i] = (from, to, 6.4f);
            // The two ends of a road must differ: normalizing a zero vector gives NaN, which would
            // spread into both ruts.
            var way = Vector2.Normalize(to - from);
            foreach (var side in (ReadOnlySpan<float>)[-1.05f, 1.05f])
            {
                // Swapping the parts of a unit vector and negating one turns it a quarter, so the
                // ruts run 1.05 to either side of the middle. The road from (-14, -22) to (-14,
                // 13) has way (0, 1), which puts its ruts at x = -15.05 and x = -12.95.
                var aside = new Vector2(way.Y, -way.X) * side;
                ruts.Add((from + aside, to + aside, 0.75f));
            }
        }

        _kit.Worn(Rubble, 0f, wide);
        // Ruts lie 0.003 above the rubble, so the two strips do not share one plane.
        _kit.Worn(Rut, 0.003f, [.. ruts]);
        // Steel plates bridge what was dug up last.
        var plates = new MeshBuilder();
        // Each entry is a row of count plates centred on x and z. The term i - (count - 1) * 0.5
        // gives offsets of -1.56, 0 and 1.56 for three plates, or -0.78 and 0.78 for two; at 1.5
        // wide they leave gaps of 0.06. Yaw, depth and shade also change a little with i, so that
        // the row looks laid by hand.
        foreach (var (x, z, yaw, count) in (ReadOnlySpan<(float, float, float, int)>)[(-20f, -23.6f, 2f, 3), (-14f, -5.6f, 92f, 3), (8f, 22.6f, -2f, 2), (43.4f, -12.6f, 90f, 2), (-50f, -12f, 0f, 2), (2f, 41f, 90f, 2)])
            for (var i = 0; i < count; i++) plates.Push(new Vector3(x, 0.02f, z), Look.Yaw(yaw + i * 1.3f)).Painted(Color.Hex("#5f564e").Times(0.85f + i * 0.12f), Color.Hex("#9a8f84")).BevelBox(new Vector3((i - (count - 1) * 0.5f) * 1.56f, 0f, i * 0.07f), new Vector3(1.5f, 0.03f, 3.2f), 0.01f).Pop();
        _kit.Backdrop("Road plates", plates.Build("Road plates"), _kit.Palette.Painted);
    }

    /// <summary>Pictures of how it was going to be, torn and faded; below them what was leant there for a moment.</summary>
    private void Promises()
    {
        // Paint and wood need different materials, so the leaning boards get a builder apart from
        // everything else here.
        var (shape, boards, dice) = (new MeshBuilder(), new MeshBuilder(), new Dice(61));
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)
                 [(-46f, North, 0f), (-27f, North, 0f), (-7f, North, 0f), (10f, North, 0f), (24f, North, 0f), (40f, North, 0f), (-48f, South, 180f), (-26f, South, 180f), (-12f, South, 180f), (West, 36f, 270f), (West, 22f, 270f), (West, 4f, 270f), (West, -22f, 270f), (West, -40f, 270f)])
        {
            // Both builders get the same frame, 0.1 off the line of the hoarding, so Picture and
            // Leaning can work in local coordinates whichever builder they write to. The two Pops
            // at the end of the loop must match, or the next hoarding would be placed relative to
            // this one.
            foreach (var one in (ReadOnlySpan<MeshBuilder>)[shape, boards]) one.Push(new Vector3(x, 0f, z) - Look.Yaw(yaw).Forward() * 0.1f, Look.Yaw(yaw));
            Picture(dice.Range(3f, 4.2f), dice);
            // The stack begins 2.9 to 3.9 from the middle on a side picked at random, while even
            // the widest picture ends 2.1 from it.
            if (dice.Chance(0.75f)) Leaning(dice.Range(2.9f, 3.9f) * (dice.Chance(0.5f) ? 1f : -1f), dice);
            shape.Pop();
            boards.Pop();
        }

        foreach (var (at, yaw) in (ReadOnlySpan<(Vector3, float)>)[(new(West + 0.1f, 1.9f, -16.4f), 270f), (new(5.4f, 1.9f, North - 0.1f), 0f), (new(26.5f, 1.9f, North - 0.1f), 0f), (new(11.4f, 1.9f, South + 0.1f), 180f), (new(-38.8f, 1.9f, South + 0.1f), 180f)]) Rules(at, yaw);
        _kit.Backdrop("Promises", shape.Build("Promises"), _kit.Palette.Painted);
        _kit.Backdrop("Wood leant boards", boards.Build("Leant boards"), _kit.Palette.Wood);

        // Stacks thin layers towards negative z, the side that is looked at. The front of the
        // backing is at 0.005, the sky at -0.008, houses at -0.017, windows at -0.021, and the
        // bushes and the torn corner are centred at -0.024 and -0.03. A new layer has to fit into
        // this order or it will be hidden.
        void Picture(float wide, Dice dice)
        {
            const float High = 2.1f, Middle = 2.3f;
            shape.Painted(Color.Hex("#d5dde0"), Color.White).Box(new Vector3(0f, Middle, 0.02f), new Vector3(wide + 0.16f, High + 0.16f, 0.03f));
            // Five bands of 0.42 fill the height of 2.1 exactly, from 1.25 to 3.35, going from
            // sand at the bottom to blue at the top.
            for (var i = 0; i < 5; i++) shape.Painted(Color.Lerp(Color.Hex("#d9c7a4"), Color.Hex("#6f9fb8"), i / 4f)).Box(new Vector3(0f, Middle - High * 0.4f + i * High * 0.2f, -0.002f), new Vector3(wide, High * 0.2f, 0.012f));
            // Houses are 0.42 wide and at least 0.5 apart, so they do not touch. The last may pass
            // the edge of the picture by 0.01 at most, which the 0.08 border of the backing takes
            // up.
            for (var x = -wide * 0.5f + 0.3f; x < wide * 0.5f - 0.2f; x += dice.Range(0.5f, 0.8f))
            {
                var house = High * dice.Range(0.35f, 0.82f);
                shape.Painted(Color.Hex("#f1efe8").Times(dice.Range(0.86f, 1f))).Box(new Vector3(x, Middle - High * 0.5f + house * 0.5f, -0.012f), new Vector3(0.42f, house, 0.01f));
                // Rows of windows stop 0.08 short of the roof: a house 0.8 high gets four, at
                // 0.16, 0.32, 0.48 and 0.64.
                for (var y = 0.16f; y < house - 0.08f; y += 0.16f) shape.Painted(Color.Hex("#7f9dac")).Box(new Vector3(x, Middle - High * 0.5f + y, -0.019f), new Vector3(0.34f, 0.07f, 0.004f));
            }

            for (var x = -wide * 0.5f + 0.14f; x < wide * 0.5f - 0.1f; x += dice.Range(0.22f, 0.44f)) shape.Painted(Color.Lerp(Color.Hex("#6f8f4e"), Color.Hex("#98a95f"), dice.Value)).Ellipsoid(new Vector3(x, Middle - High * 0.42f, -0.024f), new Vector3(0.14f, 0.2f, 0.01f), 6);
            // A corner has come off, and the boards show.
            if (dice.Chance(0.6f)) shape.Painted(Color.Hex("#b8c1c2")).Triangle(new Vector3(wide * 0.51f, Middle + High * 0.52f, -0.03f), new Vector3(wide * 0.5f - dice.Range(0.5f, 1.2f), Middle + High * 0.52f, -0.03f), new Vector3(wide * 0.51f, Middle + High * 0.5f - dice.Range(0.4f, 1f), -0.03f), -Vector3.UnitZ);
        }

        void Leaning(float x, Dice dice)
        {
            // Drawn once for the stack, so its six pieces are all tubes or all boards; the choice
            // also sets how closely they stand.
            var tubes = dice.Chance(0.4f);
            for (var i = 0; i < 6; i++)
            {
                // A piece tipped by 6 degrees has its top about tall * 0.5 * sin(6°) = tall *
                // 0.052 in front of its middle along z. Moving the middle back by as much leaves
                // the top at z = 0.01 for any length. With tall = 2 the middle is at -0.094 and
                // the foot near -0.2. Change the angle and 0.052 must change too.
                var tall = dice.Range(1.7f, 2.7f);
                // Its top is at the wall, however long it is.
                var (middle, lean) = (new Vector3(x + i * (tubes ? 0.09f : 0.155f), tall * 0.5f, 0.01f - tall * 0.052f), dice.Range(-3f, 3f));
                if (tubes) shape.Push(middle, Look.Euler(6f, 0f, lean)).Painted(Color.Hex("#8b9394")).Cylinder(new Vector3(0f, -tall * 0.5f, 0f), new Vector3(0f, tall * 0.5f, 0f), 0.026f, 5).Pop();
                else Board(middle, lean, tall, i, dice.Range(0.7f, 1.05f));
            }
        }

        // Lying, each is one plank of the picture, with its grain along it; then it is stood up.
        void Board(Vector3 middle, float lean, float tall, int plank, float light)
        {
            const float Wide = 0.15f;
            // The box is given a different centre for each plank, 0.075 for the first and 0.375
            // for the third, and the inner Push(-across) cancels it again. Each board therefore
            // still lands on middle, and only the coordinates that Box sees differ.
            var across = Vector3.UnitY * ((plank + 0.5f) * Wide);
            // Pushes apply from the inside out: first the offset is taken away, then the 90
            // degrees added to lean stand the length, which runs along x, upright.
            boards.Push(middle, Look.Euler(6f, 0f, lean + 90f)).Push(-across).Painted(new Color(light, light * 0.98f, light * 0.94f)).Box(across, new Vector3(tall, Wide - 0.012f, 0.035f)).Pop().Pop();
        }

        // Hat, boots, vest: three blue discs that everybody walks past.
        void Rules(Vector3 at, float yaw)
        {
            // The front of the panel is at z = -0.015, so stripes, discs and lines of text all
            // begin at or before that plane. The frame stays pushed until the end of the method.
            shape.Push(at, Look.Yaw(yaw)).Painted(Color.Hex("#e9e6da"), Color.White).Box(Vector3.Zero, new Vector3(1.5f, 1.1f, 0.03f)).Stripes(new Vector3(0f, -0.45f, -0.018f), 0f, new Vector2(1.5f, 0.18f));
            // The discs are 0.46 apart around the middle. The one at i = 0 carries a tall white
            // shape, its neighbours a broad one set slightly higher.
            for (var i = -1; i < 2; i++)
                shape.Painted(Color.Hex("#2f6c9c")).Cylinder(new Vector3(i * 0.46f, 0.16f, -0.015f), new Vector3(i * 0.46f, 0.16f, -0.022f), 0.2f, 14).Painted(Color.White).Ellipsoid(new Vector3(i * 0.46f, i == 0 ? 0.13f : 0.18f, -0.024f), new Vector3(i == 0 ? 0.06f : 0.11f, i == 0 ? 0.12f : 0.06f, 0.006f), 8);
            foreach (var y in (ReadOnlySpan<float>)[-0.14f, -0.24f]) shape.Painted(Color.Hex("#3a4042")).Box(new Vector3(0f, y, -0.018f), new Vector3(1.1f, 0.04f, 0.004f));
            shape.Pop();
        }
    }

    /// <summary>Cables and hoses that run to where somebody worked, pegs and string, cement that was spilt.</summary>
    private void LeftInTheYard()
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(62));
        Color power = Color.Hex("#d8641e"), water = Color.Hex("#3f6f94"), black = Color.Hex("#26292b");
        foreach (var (paint, radius, path) in (ReadOnlySpan<(Color, float, Vector2[])>)
                 [
                     (power, 0.025f, [new(25f, -14.5f), new(12f, -15.4f), new(2f, -12.6f), new(-9f, -16.2f), new(-16.8f, -14f)]), (power, 0.025f, [new(9.8f, 1.6f), new(6.4f, 9f), new(10f, 20f), new(13f, 25.8f)]), (black, 0.035f, [new(-24f, 12f), new(-19f, 15.4f), new(-13f, 17f)]),
                     (water, 0.03f, [new(-36f, -39f), new(-32f, -36f), new(-27f, -34.4f), new(-18f, -34.8f), new(-9f, -28f)]), (water, 0.03f, [new(-4f, 19.4f), new(0f, 17f), new(5f, 13f), new(9.6f, 7f)]), (power, 0.025f, [new(-35.9f, 8f), new(-33f, 5.6f), new(-29.6f, 6.6f)]),
                 ])
        {
            // Each leg gives five points, at 0, 0.2, 0.4, 0.6 and 0.8 of its length, moved at
            // random by up to 0.22 on both axes so that the cable does not lie straight.
            var points = new List<Vector3>();
            for (var i = 1; i < path.Length; i++)
                for (var k = 0; k < 5; k++)
                {
                    var at = Vector2.Lerp(path[i - 1], path[i], k / 5f) + new Vector2(dice.Range(-0.22f, 0.22f), dice.Range(-0.22f, 0.22f));
                    points.Add(new Vector3(at.X, radius + 0.01f, at.Y));
                }

            // The loop stops at 0.8 of the last leg, so the end is added here, without any random
            // shift. A path of five corners makes 4 * 5 + 1 = 21 points. The height of radius +
            // 0.01 keeps the underside 0.01 off the ground.
            points.Add(new Vector3(path[^1].X, radius + 0.01f, path[^1].Y));
            shape.Painted(paint).Tube([.. points], radius, 5);
        }

        // Pegs and string mark out a house that nobody has begun.
        foreach (var (x, z) in (ReadOnlySpan<((float From, float To), (float From, float To))>)[((-49f, -38f), (17.6f, 26.6f)), ((13.6f, 26f), (11.4f, 20f))])
            foreach (var (px, pz) in (ReadOnlySpan<(float, float)>)[(x.From, z.From), (x.To, z.From), (x.To, z.To), (x.From, z.To)])
            {
                // The peg reaches from -0.01 to 0.45, so its foot is sunk in the ground. The red
                // band is 0.004 wider and ends 0.01 higher, which keeps its faces outside those of
                // the peg.
                shape.Painted(Color.Hex("#c9a877"), Color.Hex("#ecd3a2")).Box(new Vector3(px, 0.22f, pz), new Vector3(0.05f, 0.46f, 0.05f)).Painted(Color.Hex("#d8452e")).Box(new Vector3(px, 0.42f, pz), new Vector3(0.054f, 0.08f, 0.054f));
                // Comparing floats with == is exact here, since px was copied from x.From or x.To
                // without any arithmetic.
                var end = px == x.From ? x.To : x.From;
                // The string along x needs Math.Abs because end may be on either side of px. The
                // one along z uses To - From as it stands, so the z ranges must be given in rising
                // order.
                shape.Painted(Color.Hex("#e8e2d2")).Box(new Vector3((px + end) * 0.5f, 0.3f, pz), new Vector3(Math.Abs(end - px), 0.008f, 0.008f)).Box(new Vector3(px, 0.3f, (z.From + z.To) * 0.5f), new Vector3(0.008f, 0.008f, z.To - z.From));
            }

        // Mesh for floors, flat where the crane put it down.
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)[(-24.6f, -16.6f, 4f), (-24.4f, -16.3f, 7f), (36f, 26f, 62f), (5.6f, -9.6f, 88f)])
        {
            shape.Push(new Vector3(x, 0.03f, z), Look.Yaw(yaw)).Painted(Rust.Times(dice.Range(0.9f, 1.4f)));
            // The limit is a little past the last bar at 1.2, so rounding in the repeated
            // additions cannot drop it. The loop for the cross bars does the same, and those lie
            // 0.014 higher, on top of these.
            for (var i = -1.2f; i < 1.25f; i += 0.3f) shape.Box(new Vector3(i, 0f, 0f), new Vector3(0.016f, 0.016f, 4.6f));
            for (var i = -2.2f; i < 2.3f; i += 0.4f) shape.Box(new Vector3(0f, 0.014f, i), new Vector3(2.5f, 0.014f, 0.016f));
            shape.Pop();
        }

        // Pennants from pole to pole keep crane hooks off the cables.
        foreach (var (from, to) in (ReadOnlySpan<(int, int)>)[(0, 1), (1, 2), (1, 3), (3, 4), (2, 5), (5, 6), (0, 7), (0, 4)])
        {
            const float Sag = 1.6f;
            // Only X and Z come from the lamp poles; the height is fixed at 7.6. The number pairs
            // above are indexes into LampPoles, so reordering or shortening that array changes
            // these lines or makes them fail.
            Vector3 a = new(LampPoles[from].X, 7.6f, LampPoles[from].Z), b = new(LampPoles[to].X, 7.6f, LampPoles[to].Z), along = (b - a).Direction();
            _kit.Wires(0.02f, (a + Vector3.UnitY, b + Vector3.UnitY, Sag * 0.8f), (a, b, Sag));
            // One pennant for about every 0.8, rounded down. The loop leaves out both ends: a span
            // of 8.4 gives a count of 10 and nine pennants, and a count of 1 or 0 gives none.
            var count = (int)(Vector3.Distance(a, b) / 0.8f);
            for (var i = 1; i < count; i++)
            {
                var share = (float)i / count;
                // The drop is a parabola, 0 at the poles, 1.2 at a quarter of the span and the
                // full 1.6 in the middle. It takes its Sag from the same constant as the lower
                // wire, so that the pennants follow it.
                var at = Vector3.Lerp(a, b, share) - Vector3.UnitY * (4f * Sag * share * (1f - share));
                Vector3 across = Vector3.Cross(Vector3.UnitY, along), tip = at - Vector3.UnitY * 0.42f + across * dice.Range(-0.16f, 0.16f);
                // The same triangle is added twice with opposite normals, so a pennant has a face
                // on both sides.
                shape.Painted(i % 2 == 0 ? Color.Hex("#c8452c") : Color.Hex("#ece7da")).Triangle(at - along * 0.13f, at + along * 0.13f, tip, across).Triangle(at - along * 0.13f, at + along * 0.13f, tip, -across);
            }
        }

        _kit.Backdrop("Yard traces", shape.Build("Yard traces"), _kit.Palette.Painted);
        _kit.Sign("STORE", new Vector3(17f, 2.24f, -10.04f), 0f, 0.34f, Color.Hex("#efece2"));
        // Cement lies at 0.006, above the rubble at 0 and the ruts at 0.003.
        _kit.Worn(Cement, 0.006f, (new(-12f, 14f), new(-5f, 14.2f), 3.4f), (new(-10f, 19.6f), new(-6f, 19.4f), 2.4f), (new(-12.6f, -25.4f), new(-11.4f, -25.2f), 2f), (new(8f, -12f), new(10f, -16f), 2.2f));
    }

    /// <summary>Axes are written on every column, and bulbs burn along the edge of the bay.</summary>
    private void LeftOnTheSlab()
    {
        // The bulbs have their own builder because they get a glowing material, while their
        // sockets go into shape with the rest.
        var (shape, bulbs, dice) = (new MeshBuilder(), new MeshBuilder(), new Dice(63));
        foreach (var floor in (ReadOnlySpan<float>)[0f, Deck])
            for (var i = 0; i < Across.Length; i++)
                for (var k = 0; k < Along.Length; k++)
                {
                    // The letter comes from the index in Across and the number from that in Along,
                    // counted from 1: i = 2, k = 0 reads C1. This gives letters for up to 26
                    // entries in Across. The offset of 0.306 puts the word just outside the metre
                    // line, whose half width is 0.303.
                    shape.Painted(Color.Hex("#b03a28")).Push(new Vector3(Across[i] - 0.306f, floor + 2.1f, Along[k]), Look.Yaw(90f)).Append(Lettering.Word($"{(char)('A' + i)}{k + 1}", 0.22f, 0.006f)).Pop();
                    // A line at one metre, from which all else is measured.
                    shape.Box(new Vector3(Across[i], floor + 1f, Along[k]), new Vector3(0.606f, 0.014f, 0.606f));
                }

        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(new(11.8f, 8.4f, -19.2f), new(11.8f, 8.4f, -11.5f)), (new(11.8f, 8.4f, -11.5f), new(11.8f, 8.4f, -3.6f)), (new(11.8f, 8.4f, -3.6f), new(11.8f, 8.4f, 4.2f)), (new(11.8f, 8.4f, -19.2f), new(18f, 8.4f, -19.2f)), (new(18f, 8.4f, -19.2f), new(24.4f, 8.4f, -19.2f)), (new(24.4f, 8.4f, -19.2f), new(30.6f, 8.4f, -19.2f))])
        {
            const float Sag = 0.3f;
            _kit.Wires(0.014f, (from, to, Sag));
            for (var i = 1; i < 5; i++)
            {
                // Four bulbs hang at the fifths of a span. The drop is that of the wire plus 0.1:
                // for i = 1 it is 4 * 0.3 * 0.2 * 0.8 + 0.1 = 0.292. The socket reaches 0.11 above
                // the bulb's centre and so meets the wire.
                var at = Vector3.Lerp(from, to, i / 5f) - Vector3.UnitY * (4f * Sag * i / 5f * (1f - i / 5f) + 0.1f);
                bulbs.Sphere(at, 0.05f, 6);
                shape.Painted(Yellow).Cylinder(at + Vector3.UnitY * 0.04f, at + Vector3.UnitY * 0.11f, 0.04f, 6);
            }
        }

        // The wall of the core is where everybody hung his things.
        shape.Hooks(new Vector3(CoreX.From, Deck + 1.8f, -7.4f), 90f, 4, Vest, Hat).Extinguisher(new Vector3(CoreX.From, Deck + 1.2f, -2.95f), 90f);
        shape.Tally(new Vector3(33f, Deck + 1.8f, CoreZ.From), 0f, "DAYS TO GO", ("DECK 3", 12), ("DECK 4", 21)).FuseBox(new Vector3(36.4f, Deck + 1.5f, CoreZ.From), 0f, pipe: 15.6f);
        for (var i = 0; i < 60; i++)
        {
            Vector3 at = new(dice.Range(12f, 41f), Deck + 0.012f, dice.Range(-19f, 4f));
            // Scraps that would fall in this rectangle are dropped and not drawn again, so about
            // 54 of the 60 are left on average. The limits are plain numbers and do not follow
            // CoreX or CoreZ if those change.
            if (at is { X: > 31f and < 37.6f, Z: > -8.8f and < 0.8f }) continue;
            shape.Painted(dice.Chance(0.5f) ? Color.Hex("#b89a6c") : Rust).Push(at, Look.Yaw(dice.Range(0f, 360f))).Box(Vector3.Zero, new Vector3(dice.Range(0.03f, 0.12f), 0.02f, dice.Range(0.15f, 0.7f))).Pop();
        }

        _kit.Backdrop("Slab traces", shape.Build("Slab traces"), _kit.Palette.Painted);
        _kit.Backdrop("Site bulbs", bulbs.Build("Site bulbs"), Surfaces.Glowing(Color.Kelvin(2900f), 4f));
        _kit.Worn(new Color(0.24f, 0.22f, 0.2f, 0.42f), Deck, (new(11f, -8.6f), new(20f, -9f), 1.4f), (new(20f, -9f), new(29.6f, -5f), 1.3f), (new(21.5f, 4.6f), new(20.4f, -8f), 1.5f), (new(34.5f, -19.4f), new(33f, -11f), 1.4f), (new(33f, -11f), new(22f, -9f), 1.3f), (new(42f, 0f), new(38.6f, -1.6f), 1.5f));
        // On the deck, dirt is at Deck, cement 0.003 above it and the painted axes 0.004 above it,
        // so the axes stay visible where they cross a stain.
        _kit.Worn(Cement, Deck + 0.003f, (new(14f, -17f), new(17f, -14f), 2.6f), (new(25f, 1.6f), new(29f, 0f), 2.4f), (new(38f, -14f), new(40f, -6f), 2.8f));
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)[(39.4f, -13f, 1.1f), (34f, 3f, 0.9f), (33.4f, -17.4f, 1.2f)]) _kit.Puddle(x, z, radius, Deck);
        _kit.Lines("Axes", Color.Hex("#b8563f"), Deck + 0.004f, (new(11.4f, -11.5f), new(41.6f, -11.5f), 0.04f, 0f), (new(18f, -19.6f), new(18f, 4.6f), 0.04f, 0f), (new(24.4f, -19.6f), new(24.4f, 4.6f), 0.04f, 0f));
    }

    /// <summary>Beams that brace the piles, mats of bars for the next cap, and a hose that no longer keeps the water down. Under the slab hang its drains.</summary>
    private void LeftInThePit()
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(64));
        foreach (var y in (ReadOnlySpan<float>)[-0.8f, -2.3f])
            foreach (var (from, to) in (ReadOnlySpan<(Vector2, Vector2)>)[(new(13.42f, South), new(13.42f, -40.2f)), (new(13.42f, -34.8f), new(13.42f, -22.5f)), (new(13.3f, -22.62f), new(36.8f, -22.62f)), (new(38.78f, South), new(38.78f, -35.4f))])
            {
                // Each beam runs along x or z, so one part of the difference is 0 and Max turns it
                // into the beam's thickness: (0, 12.3) becomes (0.22, 12.3). A slanting pair would
                // come out as a slab that fills the whole rectangle between its ends.
                var size = Vector2.Max(Vector2.Abs(to - from), new Vector2(0.22f));
                shape.Painted(Color.Hex("#7b5a46"), Color.Hex("#a98a72")).Box(new Vector3((from.X + to.X) * 0.5f, y, (from.Y + to.Y) * 0.5f), new Vector3(size.X, 0.3f, size.Y));
            }

        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)[(24f, -30f, 12f), (24.3f, -30.2f, 16f), (29.4f, -46.4f, 84f), (17.4f, -27.4f, 50f)])
        {
            shape.Push(new Vector3(x, Floor + 0.03f, z), Look.Yaw(yaw)).Painted(Rust.Times(dice.Range(1f, 1.5f)));
            // Each pass lays one bar along z and one across it, 0.016 higher. Eight passes, from
            // -1 to 0.96, make the mat, and the factor 1.2 spreads the cross bars over its greater
            // length.
            for (var i = -1f; i < 1.05f; i += 0.28f) shape.Box(new Vector3(i, 0f, 0f), new Vector3(0.018f, 0.018f, 2.6f)).Box(new Vector3(0f, 0.016f, i * 1.2f), new Vector3(2.1f, 0.018f, 0.018f));
            shape.Pop();
        }

        // Planks from cap to cap, over the worst of the mud.
        foreach (var (from, to) in (ReadOnlySpan<(Vector2, Vector2)>)[(new(21.6f, -36.4f), new(28.4f, -34f)), (new(28.4f, -34f), new(34f, -36.6f)), (new(26f, -41f), new(28.6f, -47f))])
        {
            var turn = Look.Yaw(Look.YawOf(new Vector3(to.X - from.X, 0f, to.Y - from.Y)));
            // Planks are 2.1 long and set every 2, so ends overlap by 0.1. The height grows by
            // 0.003 from one plank to the next and differs slightly between the two sides, which
            // keeps the overlapping faces out of one plane. A length of 7.2 gives pairs at 1, 3, 5
            // and 7.
            var length = Vector2.Distance(from, to);
            // Each lies on the end of the one before, and on the edge of the one beside it.
            for (var at = 1f; at < length; at += 2f)
                foreach (var side in (ReadOnlySpan<float>)[-0.14f, 0.13f])
                    shape.Painted(Color.Hex("#b89a6c").Times(dice.Range(0.65f, 1f))).Push(new Vector3(Maths.Lerp(from.X, to.X, at / length), Floor + 0.03f + at * 0.0015f + side * 0.005f, Maths.Lerp(from.Y, to.Y, at / length)), turn * Look.Yaw(dice.Range(-3f, 3f))).Box(new Vector3(side, 0f, 0f), new Vector3(0.24f, 0.04f, 2.1f)).Pop();
        }

        shape.Painted(Color.Hex("#3f6f94")).Tube([new(22f, Floor + 0.05f, -33f), new(18.8f, Floor + 0.05f, -32f), new(16.9f, Floor + 0.05f, -31.4f), new(14.4f, Floor + 0.05f, -29.4f), new(13.6f, Floor + 0.5f, -29.2f), new(13.5f, 0.26f, -29f), new(12.6f, 0.18f, -29f), new(9f, 0.04f, -30.4f)], 0.045f, 6);
        // Drains come out of the slab, lead into one, and that goes down at a column.
        const float Under = Deck - Slab, Main = 3.95f;
        Color drain = Color.Hex("#b4552c"), power = Color.Hex("#8b9394");
        // Main is the z where the collecting pipe runs, not a height. Each branch falls from 3.82
        // to 3.66 on its way there, and the collecting pipe itself falls from 3.68 to 3.64 towards
        // the column.
        foreach (var (x, from) in (ReadOnlySpan<(float, float)>)[(14.8f, -19f), (22.4f, -18f), (29f, -12f)])
        {
            Hang(drain, 0.09f, new(x, 3.82f, from), new(x, 3.66f, Main));
            // The upright ends at 3.73, which is the branch's 3.82 less its radius of 0.09, so it
            // passes through the whole pipe and leaves no gap at the corner. The upright of the
            // power pipe ends by the same rule, 3.95 - 0.05.
            shape.Pipe(drain, 0.09f, new(x, Under, from), new(x, 3.73f, from));
        }

        Hang(drain, 0.12f, new(14.6f, 3.68f, Main), new(30.8f, 3.64f, Main));
        // Begins at the top of the collecting pipe, 3.64 + 0.12, and runs down to the ground.
        shape.Pipe(drain, 0.12f, new(30.8f, 3.76f, Main), new(30.8f, 0f, Main));
        // Power comes from the core.
        Hang(power, 0.05f, new(12f, 3.95f, -8f), new(CoreX.From + 0.1f, 3.95f, -8f));
        shape.Pipe(power, 0.05f, new(12f, Under, -8f), new(12f, 3.9f, -8f));
        _kit.Backdrop("Pit traces", shape.Build("Pit traces"), _kit.Palette.Painted);
        _kit.Worn(Rut, Floor + 0.003f, (new(21f, -36.4f), new(32f, -40f), 0.8f), (new(21f, -38.6f), new(32f, -42f), 0.8f), (new(24f, -45f), new(36f, -30f), 3f));
        _kit.Worn(Rubble, Floor, (new(21f, -37.5f), new(34f, -41f), 5.4f));
        _kit.Worn(Rut, 0.003f, (new(10f, -9f), new(21f, -2f), 1.5f), (new(21f, -2f), new(34f, -11f), 1.5f), (new(17f, -4.8f), new(16f, 5f), 1.4f), (new(21f, -20f), new(25f, -6f), 1.6f));

        // Draws a pipe and the thin rods that carry it from the underside of the slab. Rods begin
        // 0.5 from the start and follow every 1.9 until 0.2 before the end, so a pipe of 16.2 gets
        // nine and one of 0.7 or less gets none.
        void Hang(Color paint, float radius, Vector3 from, Vector3 to)
        {
            shape.Pipe(paint, radius, from, to);
            var length = Vector3.Distance(from, to);
            for (var at = 0.5f; at < length - 0.2f; at += 1.9f)
            {
                var clamp = Vector3.Lerp(from, to, at / length);
                // Changing only Y keeps the rod upright, and on a falling pipe each rod is a
                // little longer than the last.
                shape.Cylinder(clamp, clamp with { Y = Under }, 0.014f, 4, caps: false);
            }
        }
    }

    private void LeftInTheCabins()
    {
        var shape = new MeshBuilder();
        // Boards are 0.59 wide at steps of 0.6, and starting 0.3 in puts the first against the
        // wall; the office, 11.4 long, takes 19. Their shade comes from Noise at the board's
        // position, so this method needs no Dice.
        foreach (var (x, z) in (ReadOnlySpan<((float From, float To), (float From, float To))>)[((-33.7f, -24.3f), (8.3f, 12.7f)), ((10.3f, 21.7f), (26.3f, 32.7f))])
            for (var at = x.From + 0.3f; at < x.To; at += 0.6f) shape.Painted(Color.Hex("#5f584c").Times(0.8f + 0.3f * Noise.At(at * 3f, z.From))).Box(new Vector3(at, 0.008f, (z.From + z.To) * 0.5f), new Vector3(0.59f, 0.012f, z.To - z.From));
        // The canteen: mugs on the sill, coats on their hooks.
        shape.Hooks(new Vector3(-24.3f, 1.8f, 10.4f), 90f, 7, Vest, Hat).Clock(new Vector3(-33.7f, 2.2f, 10.5f), 270f).Notices(new Vector3(-33.7f, 1.5f, 9.2f), 270f, 1.1f, 0.8f).Rack(new Vector3(-26.6f, 0f, 8.3f), 180f, 2f, 4, Color.Hex("#c8452c"), Color.Hex("#e3c243"), Color.Hex("#dcd5c4"));
        for (var i = 0; i < 6; i++) shape.Painted(i % 2 == 0 ? Color.Hex("#e8e2d2") : Color.Hex("#3f6f94")).Cylinder(new Vector3(-33.1f + i * 0.42f, 1.02f, 8.32f), new Vector3(-33.1f + i * 0.42f, 1.12f, 8.32f), 0.042f, 8);
        // The office: drawings of all floors, and keys of machines that still stand where they stood.
        shape.Notices(new Vector3(21.7f, 1.7f, 31.6f), 90f, 1.7f, 1.1f).Notices(new Vector3(10.3f, 1.7f, 27.35f), 270f, 1.7f, 1.1f).Tally(new Vector3(19.6f, 1.75f, 32.7f), 0f, "NO ACCIDENT", ("DAYS", 23), ("BEST", 22)).Clock(new Vector3(13.6f, 2.3f, 32.7f), 0f).Hooks(new Vector3(12.2f, 1.8f, 26.3f), 180f, 4, Vest, Hat);
        shape.FuseBox(new Vector3(22f, 1.5f, 26.8f), 270f, pipe: 1.04f).Extinguisher(new Vector3(12.4f, 1.3f, 26f), 0f).Extinguisher(new Vector3(-26.4f, 1.3f, 8f), 0f);
        _kit.Backdrop("Cabin traces", shape.Build("Cabin traces"), _kit.Palette.Painted);
        // The floor boards end at 0.014, so the trodden paths lie at 0.016 to show on top of them.
        _kit.Worn(Rut, 0.016f, (new(15f, 24.6f), new(15f, 29f), 1.5f), (new(-29f, 6.6f), new(-29f, 14.4f), 1.5f), (new(10.4f, 29.5f), new(14f, 29.5f), 1.2f));
    }

    /// <summary>Theirs was not the only site that stopped.</summary>
    private void OtherCranes()
    {
        // The paint is set once and serves all four cranes, since nothing in the loop changes it.
        var shape = new MeshBuilder().Painted(Color.Hex("#8f9290"));
        foreach (var (x, z, high, yaw) in (ReadOnlySpan<(float, float, float, float)>)[(-78f, 30f, 46f, 130f), (27f, 91f, 52f, 210f), (-40f, -92f, 44f, 30f), (97f, -40f, 50f, 290f)])
        {
            // Everything for one crane is built around its foot, with the jib along local z; the
            // Pop that matches this Push closes the last chain of boxes in the loop.
            shape.Push(new Vector3(x, 0f, z), Look.Yaw(yaw));
            // The same pass makes one upright of the mast and one lower beam of the jib. The beam
            // is 46 long and centred at 11, so it reaches 34 to the front and 12 to the back.
            foreach (var side in (ReadOnlySpan<float>)[-0.8f, 0.8f]) shape.Box(new Vector3(side, high * 0.5f, 0f), new Vector3(0.34f, high, 0.34f)).Box(new Vector3(side * 0.6f, high + 0.4f, 11f), new Vector3(0.26f, 0.26f, 46f));
            // Steps of 3.2 are half of 6.4, so the remainder alternates between about 1 and 4.2
            // and the braces form a zigzag. Beginning at 1 keeps both values well away from the
            // limit of 3.2, where rounding could turn a brace the wrong way.
            for (var y = 1f; y < high; y += 3.2f) shape.Push(new Vector3(0f, y, 0f), Look.Euler(0f, 0f, y % 6.4f < 3.2f ? 44f : -44f)).Box(Vector3.Zero, new Vector3(2.2f, 0.2f, 0.2f)).Pop();
            for (var at = -10f; at < 33f; at += 2.4f) shape.Push(new Vector3(0f, high + 1f, at), Look.Euler(at % 4.8f < 2.4f ? 38f : -38f, 0f)).Box(Vector3.Zero, new Vector3(0.16f, 0.16f, 2.8f)).Pop();
            shape.Box(new Vector3(0f, high + 1.7f, 11f), new Vector3(0.26f, 0.26f, 44f)).Box(new Vector3(0f, high + 0.13f, 0f), new Vector3(2f, 0.34f, 2f)).Box(new Vector3(0f, high, -10f), new Vector3(2f, 2.4f, 3f)).Box(new Vector3(0f, high + 3f, 0f), new Vector3(0.5f, 6f, 0.5f)).Pop();
        }

        _kit.Backdrop("Other cranes", shape.Build("Other cranes"), new Material("City") { Smoothness = 0.1f });
    }
}
