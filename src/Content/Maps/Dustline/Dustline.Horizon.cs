/*
 * Surrounds the town with scenery that is handed to the kit mostly as backdrops. BuildHorizon
 * opens the group "Far away" and then adds sand and road, houses, mesas, landmarks and the storm.
 * Outskirts and Mesas each gather many shapes into a single MeshBuilder and hand it over once, at
 * the end. Positions are in world units around the town, whose edges are North, South, East and
 * West.
 */
namespace Quellor.Content;

/// <summary>The world around the town: its outer quarters, table mountains, the road, and the storm that is on its way.</summary>
public sealed partial class Dustline
{
    private void BuildHorizon()
    {
        _kit.Group("Far away");
        Desert();
        Outskirts();
        Mesas();
        Landmarks();
        _kit.Backdrop("Dust storm", StormMesh(), Storm);
    }

    /// <summary>Open land behind the walls, and the road that crosses it.</summary>
    private void Desert()
    {
        const float Low = -0.08f, Out = 420f, Behind = 59.65f;
        // Six fields frame the town without overlapping: north and south take the full width, the
        // others lie between them. Towards the west they leave a gap from z 10.65 to 21.35, which
        // ends at x -Behind, where the outer western field begins.
        foreach (var (x, z, field) in (ReadOnlySpan<((float, float), (float, float), float)>)
                 [
                     ((-Out, Out), (North + 0.3f, Out), 22f), ((-Out, Out), (-Out, South - 0.3f), 22f), ((East + 0.3f, Out), (South - 0.3f, North + 0.3f), 16f),
                     ((-Out, -Behind), (South - 0.3f, North + 0.3f), 16f), ((-Behind, West - 0.3f), (South - 0.3f, 10.65f), 8f), ((-Behind, West - 0.3f), (21.35f, North + 0.3f), 8f),
                 ])
            _kit.Backdrop("Sand", MapKit.Field("Sand", x, z, Low, field, Sand), _kit.Palette.Ground);
        // The road starts 8 units outside the town at either end. At -0.03 it lies 0.05 above the
        // sand, so the sand doesn't cover it.
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-Out, South - 8f), (North + 8f, Out)])
            _kit.Backdrop("Far road", MapKit.Field("Far road", (35.5f, 51f), (from, to), -0.03f, 9f, BlownOver), Surfaces.Asphalt("#e8dcc6"));
    }

    /// <summary>Houses that look over the walls. None stands where a gate's room is.</summary>
    private void Outskirts()
    {
        // Houses, tones, windows and roofs draw from this one dice in turn. Another house or one
        // more draw therefore changes those that come after it, the near row included.
        var dice = new Dice(12);
        var town = new MeshBuilder();
        Color[] tones = [Color.Hex("#e5cfa5"), Color.Hex("#d9ae83"), Color.Hex("#efe4cb"), Color.Hex("#cfa074"), Color.Hex("#c6c6a4")], woods = [Color.Hex("#3b8079"), Color.Hex("#7a5236"), Color.Hex("#4f6d8a")];
        for (var i = 0; i < 74; i++)
        {
            var west = i % 2 == 0;
            // Most of the town lies north and west; the border's other side is empty.
            var at = west ? new Vector3(dice.Range(-125f, -72f), 0f, dice.Range(-80f, 110f)) : new Vector3(dice.Range(-110f, 26f), 0f, dice.Range(72f, 140f));
            var size = new Vector3(dice.Range(7f, 15f), dice.Range(4f, 9.5f), dice.Range(7f, 14f));
            House(at, size, dice.Range(-7f, 7f), tones[dice.Range(0, tones.Length)], near: false);
        }

        // A near row, whose roofs show over the wall.
        foreach (var (x, z, wide, tall) in (ReadOnlySpan<(float, float, float, float)>)
                 [
                     (-37f, 61f, 11f, 7.6f), (-24f, 63f, 9f, 6.2f), (-13f, 61f, 8f, 8.4f), (12.5f, 62f, 9f, 6.6f), (23f, 63f, 9f, 5.6f), (-46f, 63f, 6f, 5.8f),
                     (-67f, -30f, 10f, 6.4f), (-66f, -12f, 9f, 7.8f), (-68f, 32f, 10f, 6.2f), (-67f, 46f, 9f, 8f), (-44f, -52f, 9f, 6.6f), (-13f, -52f, 10f, 7.4f), (2f, -54f, 10f, 6f),
                 ]) House(new Vector3(x, 0f, z), new Vector3(wide, tall, 8f), 0f, tones[dice.Range(0, tones.Length)], near: true);
        _kit.Backdrop("Outer quarters", town.Build("Outer quarters"), Surfaces.Plaster("#ffffff"), shadows: false);
        foreach (var (x, z, height) in (ReadOnlySpan<(float, float, float)>)[(-57f, -16f, 9f), (-60f, 2f, 10.5f), (-58f, 27f, 9.5f), (-62f, 38f, 11f), (-18f, 58f, 10f), (7f, 59f, 9f), (-30f, 59f, 11f), (17.75f, 60f, 10.5f), (-36f, -47f, 10f), (-19f, -48f, 9f)]) FarPalm(x, z, height);

        void House(Vector3 at, Vector3 size, float yaw, Color tone, bool near)
        {
            // Of windows so far away only the front is seen.
            ReadOnlySpan<Vector3> flat = [-Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY];
            // The directions after the size name the faces to leave out, here the underside, which
            // stands on the ground.
            town.Push(at, Look.Yaw(yaw)).Painted(tone).Box(new Vector3(0f, size.Y * 0.5f, 0f), size, -Vector3.UnitY);
            town.Painted(tone.Times(0.92f));
            // The second pair of parapets leaves out its z ends, which would lie in the same plane
            // as the outer sides of the first pair.
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) town.Box(new Vector3(0f, size.Y + 0.35f, side * (size.Z * 0.5f - 0.15f)), new Vector3(size.X, 0.7f, 0.3f), -Vector3.UnitY).Box(new Vector3(side * (size.X * 0.5f - 0.15f), size.Y + 0.35f, 0f), new Vector3(0.3f, 0.7f, size.Z), -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ);
            var wood = woods[dice.Range(0, woods.Length)];
            for (var turn = 0f; turn < 360f; turn += 90f)
            {
                // Nobody sees what looks away from the town.
                var outwards = Look.Yaw(turn).Forward();
                // The dot product is how far the house lies from the town's middle in the wall's
                // direction. For the house at (-67, -30) the west wall gives 67 and is skipped,
                // while the others give 30, -30 and -67 and get windows. The small yaw is ignored
                // here.
                if (Vector3.Dot(outwards, at) > 45f) continue;
                // Walls at 0 and 180 degrees are as wide as size.X and stand half of size.Z from
                // the middle; at 90 and 270 the two change places.
                var (wide, deep) = turn % 180f == 0f ? (size.X, size.Z * 0.5f) : (size.Z, size.X * 0.5f);
                town.Push(outwards * deep, Look.Yaw(turn));
                town.Painted(Color.Lerp(tone, Color.White, 0.3f)).Box(new Vector3(0f, size.Y - 0.2f, 0f), new Vector3(wide + 0.16f, 0.24f, 0.16f), -Vector3.UnitZ);
                // Columns start 1.2 from the wall's edge. Rows go down from the top by 3 and end
                // above 1.2: a house 7.6 tall gets them at 5.8 and 2.8.
                for (var x = -wide * 0.5f + 1.2f; x < wide * 0.5f - 0.6f; x += 2.3f)
                    for (var y = size.Y - 1.8f; y > 1.2f; y -= 3f)
                    {
                        if (dice.Chance(0.16f)) continue;
                        // The dark pane is smaller than its frame but deeper, 0.12 against 0.08,
                        // so it stands 0.02 in front and isn't hidden by it.
                        town.Painted(Color.Lerp(tone, Color.White, 0.35f)).Box(new Vector3(x, y, 0f), new Vector3(1.04f, 1.5f, 0.08f), flat).Painted(Color.Hex("#3a2f28")).Box(new Vector3(x, y, 0f), new Vector3(0.76f, 1.2f, 0.12f), flat);
                        // A distant house gets at most one window per column: the topmost that the
                        // dice didn't skip, because a skipped one goes on to the row below.
                        if (!near) break;
                        // Shutters, most of them folded back.
                        var open = dice.Chance(0.7f) ? 0.62f : 0.2f;
                        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) town.Painted(wood).Box(new Vector3(x + side * open, y, 0f), new Vector3(0.4f, 1.24f, 0.18f), -Vector3.UnitZ, -Vector3.UnitY);
                    }

                town.Pop();
            }

            // A roof carries a dome or a tank, never both: the second chance is drawn only when
            // the first fails, which makes 0.78 * 0.5, or about 39 in 100, for the tank.
            if (dice.Chance(0.22f)) town.Painted(Color.Hex("#3f9a92")).Lathe([new(size.X * 0.3f, size.Y), new(size.X * 0.31f, size.Y + 0.8f), new(size.X * 0.24f, size.Y + 2.2f), new(size.X * 0.1f, size.Y + 3.1f), new(0f, size.Y + 3.4f)], 14, 60f);
            else if (dice.Chance(0.5f)) town.Painted(Color.Hex("#4a4d4c")).Cylinder(new Vector3(size.X * 0.25f, size.Y, 0f), new Vector3(size.X * 0.25f, size.Y + 1.9f, 0f), 0.6f, 8);
            town.Pop();
        }

        // Variant and turn are worked out from height and place, so palms take nothing from the
        // dice. The cast comes before the remainder: 10.5 becomes 10, and 10 % 3 is 1.
        void FarPalm(float x, float z, float height) => _kit.FarPalm(new Vector3(x, 0f, z), height, (int)height % 3, x * 31f);
    }

    /// <summary>Table mountains in red and yellow layers.</summary>
    private void Mesas()
    {
        var rock = new MeshBuilder();
        foreach (var (x, z, wide, tall, seed) in (ReadOnlySpan<(float, float, float, float, int)>)
                 [
                     (-210f, 60f, 62f, 52f, 1), (-190f, -70f, 40f, 38f, 2), (-120f, -190f, 54f, 46f, 3), (-20f, -230f, 70f, 40f, 4), (90f, -210f, 38f, 54f, 5), (-110f, 230f, 60f, 48f, 6), (20f, 260f, 44f, 60f, 7), (-260f, 0f, 50f, 64f, 8),
                 ])
        {
            rock.Push(new Vector3(x, 0f, z)).Painted(Color.White);
            // The outline is given as radius and height, from foot to top. It starts at -1, below
            // the sand, so the lower edge stays hidden, and it ends at radius 0, which closes the
            // summit.
            Vector2[] profile = [new(wide * 1.35f, -1f), new(wide * 1.02f, tall * 0.34f), new(wide * 0.92f, tall * 0.42f), new(wide * 0.88f, tall * 0.7f), new(wide * 0.8f, tall * 0.74f), new(wide * 0.77f, tall), new(0f, tall * 1.02f)];
            // More rings than the outline needs: each holds a layer's colour.
            Span<Vector2> layers = new Vector2[(profile.Length - 1) * 4 + 1];
            // Four rings per stretch make 6 * 4 + 1 = 25. Ring 9 lies a quarter of the way from
            // point 2 to point 3. The last is taken directly, since 24 / 4 + 1 would read past the
            // outline's end.
            for (var i = 0; i < layers.Length; i++) layers[i] = i == layers.Length - 1 ? profile[^1] : Vector2.Lerp(profile[i / 4], profile[i / 4 + 1], i % 4 / 4f);
            rock.Lathe(layers, 26, 20f).Pop();
        }

        rock.Repaint(static (at, _, _) =>
        {
            // Height has the greater weight and changes the noise quickly, which gives level
            // bands; the slow noise over x and z makes them drift a little.
            var layer = Noise.At(at.Y * 0.45f, 4f) * 0.7f + Noise.At(at.X * 0.04f, at.Z * 0.04f) * 0.3f;
            return Color.Lerp(Color.Hex("#a8633f"), Color.Hex("#e3b27c"), layer);
        });
        var mesh = rock.Build("Mesas");
        // Cliffs aren't turned on a lathe. At sharp edges several corners share a place: they go the same way, or the sky would show between two layers.
        var ways = new Dictionary<Vector3, Vector3>();
        // Sums the flattened normals of all corners at one place. This has to be finished before
        // any corner moves, because the original positions are the keys.
        for (var i = 0; i < mesh.Positions.Length; i++) ways[mesh.Positions[i]] = ways.GetValueOrDefault(mesh.Positions[i]) + mesh.Normals[i] with { Y = 0f };
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            var at = mesh.Positions[i];
            // The noise depends on x and z alone, so corners that share a place get the same push.
            // Taking off 0.5 lets the rock go inwards as well as outwards.
            var push = Noise.Layered(at.X * 0.045f + 40f, at.Z * 0.045f + 70f, 3) - 0.5f;
            // Long sums are cut to length 1, short ones are left as they are. A level summit,
            // whose flattened normals nearly vanish, thus hardly moves, and a sum of zero is never
            // divided by zero.
            mesh.Positions[i] = at + ways[at] / Math.Max(1f, ways[at].Length()) * (push * 34f);
        }

        // The loop wrote into the mesh's own positions, so Changed() comes after it, before the
        // mesh is handed over.
        _kit.Backdrop("Mesas", mesh.Changed(), new Material("Mesas") { Smoothness = 0f });
    }

    /// <summary>One thing above each gate that tells it from the others.</summary>
    private void Landmarks()
    {
        // East: a watch tower of the other side.
        var post = new MeshBuilder().Painted(Color.Hex("#8d8a80"), Color.Hex("#c9c4b6"));
        foreach (var x in (ReadOnlySpan<float>)[-1.5f, 1.5f])
            foreach (var z in (ReadOnlySpan<float>)[-1.5f, 1.5f]) post.Cylinder(new Vector3(x * 1.3f, 0f, z * 1.3f), new Vector3(x, 8.1f, z), 0.11f, 6);
        for (var y = 1f; y < 7.5f; y += 2.2f)
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                // From leg to leg, which lean inwards.
                float low = 1.95f - 0.056f * y, high = low - 0.112f;
                post.Cylinder(new Vector3(-low, y, side * low), new Vector3(high, y + 2f, side * high), 0.05f, 4, caps: false).Cylinder(new Vector3(side * high, y + 2f, -high), new Vector3(side * low, y, low), 0.05f, 4, caps: false);
            }

        post.Painted(Color.Hex("#b39a74"), Color.Hex("#e0caa4")).BevelBox(new Vector3(0f, 8.7f, 0f), new Vector3(3.8f, 1.3f, 3.8f), 0.05f).Painted(Color.Hex("#2d3436")).Box(new Vector3(0f, 9.8f, 0f), new Vector3(3.3f, 1.2f, 3.3f));
        post.Painted(Color.Hex("#2f7d76"), Color.Hex("#7fc4ba")).BevelBox(new Vector3(0f, 10.5f, 0f), new Vector3(4.6f, 0.24f, 4.6f), 0.05f).Painted(Color.Hex("#d8d0bc")).Cylinder(new Vector3(1.2f, 10.5f, 1.2f), new Vector3(1.2f, 14f, 1.2f), 0.04f, 5);
        _kit.Backdrop("Watch post", post.Build("Watch post"), _kit.Palette.Painted, new Vector3(60f, 0f, 9f), 12f, shadows: true);

        // South-east: the sign of a truck stop.
        var fuel = new MeshBuilder().Painted(Color.Hex("#b9b2a2"), Ivory);
        foreach (var x in (ReadOnlySpan<float>)[-1.3f, 1.3f]) fuel.BevelBox(new Vector3(x, 6f, 0f), new Vector3(0.3f, 12f, 0.3f), 0.03f);
        fuel.Painted(Color.Hex("#b8402f"), Ivory).BevelBox(new Vector3(0f, 12.2f, 0f), new Vector3(6f, 2.4f, 0.5f), 0.08f).Painted(Ivory, Color.White).BevelBox(new Vector3(0f, 9.9f, 0f), new Vector3(4.6f, 1.8f, 0.4f), 0.06f);
        _kit.Backdrop("Fuel board", fuel.Build("Fuel board"), _kit.Palette.Painted, new Vector3(60.5f, 0f, -45.5f), 0f, shadows: true);
        // The board's face is at -45.5 + 0.25 = -45.25, so the letters float 0.05 in front. The
        // lower board is thinner, with its face at -45.3, hence the other z below.
        _kit.Sign("DIESEL", new Vector3(60.5f, 12.2f, -45.2f), 180f, 1.2f, Ivory);
        _kit.Sign("FOOD 24 H", new Vector3(60.5f, 9.9f, -45.26f), 180f, 0.62f, Color.Hex("#b8402f"));

        // South-west: decks of a car park that was never finished.
        var decks = new MeshBuilder().Painted(Color.Hex("#c9bda4"), Color.Hex("#e6dcc6"));
        // Slabs lie at 3.1, 6.2 and 9.3. The columns below reach 10.8 and so stick out 1.3 above
        // the topmost slab.
        for (var floor = 1; floor < 4; floor++) decks.BevelBox(new Vector3(0f, floor * 3.1f, 0f), new Vector3(20f, 0.4f, 14f), 0.04f).BevelBox(new Vector3(0f, floor * 3.1f + 0.6f, 6.9f), new Vector3(20f, 0.9f, 0.16f), 0.03f);
        for (var x = -9f; x < 10f; x += 4.5f)
            foreach (var z in (ReadOnlySpan<float>)[-6f, 6f]) decks.BevelBox(new Vector3(x, 5.4f, z), new Vector3(0.5f, 10.8f, 0.5f), 0.04f);
        decks.Painted(Ivory, Color.White).BevelBox(new Vector3(0f, 8f, 7.03f), new Vector3(2.2f, 2.5f, 0.12f), 0.03f);
        _kit.Backdrop("Parking decks", decks.Build("Parking decks"), _kit.Palette.Painted, new Vector3(-29f, 0f, -60f), 0f, shadows: true);
        // The panel's face is at -60 + 7.09 = -52.91, which puts the letter 0.01 in front. It has
        // its own world position and must be moved along with the decks.
        _kit.Sign("P", new Vector3(-29f, 8f, -52.9f), 180f, 2f, Color.Hex("#35576a"));

        // The line that came with the road.
        var pole = new MeshBuilder { Paint = Color.Hex("#6d5038") }.Cylinder(Vector3.Zero, new Vector3(0f, 11f, 0f), 0.17f, 6, 0.11f).Box(new Vector3(0f, 10.2f, 0f), new Vector3(2.6f, 0.16f, 0.16f)).Build("Power pole");
        var cables = new List<(Vector3, Vector3, float)>();
        for (var i = 0; i < 9; i++)
        {
            var z = -130f + i * 34f;
            _kit.Backdrop("Power pole", pole, _kit.Palette.Painted, new Vector3(55.5f, 0f, z));
            // Each pole is wired back to the one before, so the first adds nothing and nine poles
            // give eight spans of two cables. The 34 here must equal the spacing above, or the
            // cables would miss the poles. At 1.2 they rest near the ends of the crossarm, which
            // reaches 1.3.
            if (i > 0) foreach (var side in (ReadOnlySpan<float>)[-1.2f, 1.2f]) cables.Add((new(55.5f + side, 10.3f, z - 34f), new(55.5f + side, 10.3f, z), 1.3f));
        }

        _kit.Wires(0.04f, [.. cables]);
    }
}
