namespace Quellor.Content;

/// <summary>What the quarry works with: stockpiles, trucks, kilns, the dragline, and the sheds in the south.</summary>
public sealed partial class Kilnscar
{
    private static readonly Vector3[] Stacks = [new(11.5f, 17f, -37.5f), new(27f, 17f, -37.5f), new(31.6f, 17f, -37.5f)];

    private void BuildYard()
    {
        _kit.Group("Works");
        Stockpile((-22f, -15.2f), (4.5f, 10.5f), 4.5f);
        Stockpile((-19.5f, -13f), (-10.5f, -6f), 3.8f);
        Stockpile((18f, 25.5f), (5f, 12.5f), 5f);
        Stacker();
        Thickener(new Vector3(33f, 0f, -16.25f));
        _kit.PutMachine("Truck_Metal", QuarryThings.DumpTruck(), new Vector3(39.25f, 0f, -4.1f), 90f);
        _kit.PutMachine("Truck_Metal", QuarryThings.DumpTruck(), new Vector3(-27.5f, 0f, 13.5f), 270f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(39.25f, -4.1f), (-27.5f, 13.5f)])
            foreach (var end in (ReadOnlySpan<float>)[-2.6f, 2.6f])
                foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) _kit.CoverSpot(new Vector3(x + end, 0f, z + side * 2.3f), new Vector3(0f, 0f, -side), low: false);

        _kit.House("Concrete magazine", (-26f, -20.5f), (-40.5f, -36f), 3f, "N 2@-23.5", _kit.Palette.Concrete, _kit.Palette.Concrete);
        _kit.Sign("EXPLOSIVES", new Vector3(-23.5f, 2.72f, -35.93f), 180f, 0.34f, Color.Hex("#b03a26"));
        _kit.Mound("Soil bund", (-28.9f, -27.1f), (-44f, -33f), 2.2f, Surfaces.Earth("#b9a27c"));
        _kit.Mound("Soil bund", (-27.5f, -19f), (-44.2f, -42.4f), 2.2f, Surfaces.Earth("#b9a27c"));
        const string Office = "N 2@-10, W 2@-33, wE 2@-33";
        _kit.House("Wood weighbridge", (-13f, -7f), (-36f, -30f), 3f, Office, Surfaces.Planks("#d3b48a"), _kit.Palette.Roof);
        _kit.Sign("WEIGHBRIDGE", new Vector3(-10f, 2.74f, -29.94f), 180f, 0.32f, Color.Hex("#5b4028"));
        _kit.HangingLamp(new Vector3(-10f, 2.3f, -33f), 3f, 10f, 8f);
        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(-11.6f, 0f, -35f), 180f);
        _kit.House("Sheet workshop", (40f, 52f), (-38f, -28f), 5f, "W 4@-33 h4, N 4@46 h4", _kit.Palette.Sheet, _kit.Palette.Roof);
        foreach (var x in (ReadOnlySpan<float>)[43f, 49f]) _kit.HangingLamp(new Vector3(x, 4.1f, -33f), 5f, 14f, 10f);
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)[(44f, -37.3f, 0f), (48f, -37.3f, 0f), (51.3f, -34f, 270f)]) _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Painted, new Vector3(x, 0f, z), yaw);
        _kit.Park("Metal forklift", Vehicles.Forklift(), new Vector3(49.4f, 0f, -30.6f), 210f, Vehicles.ForkliftSolids);
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)[(51.5f, 13.5f, 0f), (56.3f, 8f, 90f), (50.3f, 5f, 0f)]) _kit.PutMachine("Metal pump", Pump(), new Vector3(x, Sump, z), yaw);
    }

    /// <summary>Stone that came off the faces, boards that say which way is which, hoses, and soot where kilns were raked out.</summary>
    private void DressYard()
    {
        _kit.Group("Traces");
        MeshBuilder shape = new(), boards = new();
        _kit.Scree(
            Stone,
            // from             to                floor  away from the face
            (new(-38f, 26f), new(-4f, 26f), 0f, new(0f, -1f)), (new(4f, 26f), new(37f, 26f), 0f, new(0f, -1f)), (new(-38.5f, -15f), new(-38.5f, 11f), 0f, new(1f, 0f)), (new(-38f, -46f), new(-9f, -46f), 0f, new(0f, 1f)), (new(58f, -21f), new(58f, -1f), 0f, new(-1f, 0f)),
            (new(-29.6f, 50f), new(-20f, 50f), Rim, new(0f, 1f)), (new(-30f, 49.9f), new(-20f, 49.9f), Spur - 0.05f, new(0f, -1f)),
            (new(-19f, 40.5f), new(18f, 40.5f), First, new(0f, -1f)), (new(23f, 40.5f), new(42f, 40.5f), First, new(0f, -1f)), (new(-54f, -44f), new(-54f, -9f), First, new(1f, 0f)), (new(-54f, -3f), new(-54f, 38f), First, new(1f, 0f)), (new(-3f, 50f), new(33f, 50f), Second, new(0f, -1f)));
        foreach (var (at, yaw, word) in (ReadOnlySpan<(Vector3, float, string)>)
                 [(new(37f, 0f, 3.4f), 0f, "BENCH 1"), (new(45.6f, 0f, -2.2f), 45f, "SUMP"), (new(19.4f, 0f, -24.4f), 180f, "KILNS"), (new(-34f, 0f, -37.8f), 0f, "WEST ARM"), (new(46.2f, First, 28.4f), 0f, "BENCH 2"), (new(-17.2f, Second, 46.6f), 0f, "RIM")])
        {
            boards.Push(at, Look.Yaw(yaw)).Painted(Color.Hex("#6f6a5e"), Color.Hex("#b5ad9c"));
            foreach (var x in (ReadOnlySpan<float>)[-0.5f, 0.5f]) boards.Box(new Vector3(x, 0.95f, 0f), new Vector3(0.06f, 1.9f, 0.06f));
            boards.Painted(Color.Hex("#2f5560"), Color.Hex("#7f9aa0")).BevelBox(new Vector3(0f, 1.62f, -0.05f), new Vector3(1.5f, 0.46f, 0.05f), 0.015f).Painted(Color.Hex("#ece4cf")).Push(new Vector3(0f, 1.62f, -0.085f)).Append(Lettering.Word(word, 0.21f, 0.01f)).Pop().Pop();
        }

        // Soldiers walk by through their posts, so nobody else is held up by them.
        _kit.Cladding("Metal boards", boards.Build("Metal boards"), _kit.Palette.Painted, shadows: true);
        // What the pumps lift runs off over the edge.
        shape.Painted(Color.Hex("#3f6f7c"), Color.Hex("#9fc0c8"));
        const float Outlet = Sump + 1.28f, Bed = Sump + 0.09f;
        foreach (var (hose, over) in (ReadOnlySpan<(Vector3[], Vector3)>)
                 [
                     ([new(51f, Outlet, 13.5f), new(50.65f, Outlet, 13.55f), new(49.9f, Bed, 14.1f)], new(46.3f, 0.2f, 15f)),
                     // Around the foot of the ramp.
                     ([new(49.8f, Outlet, 5f), new(49.8f, Outlet - 0.06f, 5.5f), new(49.8f, Bed, 6.3f), new(49.8f, Bed, 10.8f)], new(46.3f, 0.2f, 12f)),
                     ([new(56.3f, Outlet, 8.5f), new(56.3f, Outlet, 8.9f), new(56.2f, Bed, 9.7f)], new(57.4f, 0.2f, 19.2f)),
                 ])
            shape.Tube([.. hose, over with { Y = Bed }, over - new Vector3(-0.05f, 1.4f, 0f), over, over + new Vector3(over.X > 50f ? 0f : -1.2f, -0.08f, over.X > 50f ? 1.4f : 0.3f)], 0.09f, 7);
        _kit.Backdrop("Yard traces", shape.Build("Yard traces"), _kit.Palette.Painted, shadows: true);
        _kit.Worn(Soot, 0.006f, (new(11.5f, -34.4f), new(11.4f, -32.6f), 2.6f), (new(27f, -34.4f), new(27.3f, -32.4f), 2.8f), (new(31.6f, -34.4f), new(31f, -32.8f), 2.6f), (new(38f, -33f), new(40f, -33f), 2.6f));
    }

    /// <summary>Where nobody has dug for years, scrub and dry grass come back: on the rim, and at the foot of the faces.</summary>
    private void Scrub()
    {
        _kit.Group("Scrub");
        var dice = new Dice(92);
        //   from                        to                      floor  bushes
        foreach (var (from, to, floor, count) in (ReadOnlySpan<(Vector2, Vector2, float, int)>)
                 [
                     (new(-29f, 67.2f), new(49f, 67.2f), Rim, 34), (new(49.2f, 52f), new(49.2f, 67f), Rim, 7), (new(-29f, 52f), new(-29f, 56f), Rim, 3), (new(-53f, -44f), new(-53f, -9f), First, 9), (new(-53f, -2f), new(-53f, 37f), First, 10),
                     (new(-19f, 49.2f), new(-6f, 49.2f), Second, 3), (new(8f, 49f), new(30f, 49f), Second, 7), (new(-36f, -45f), new(-10f, -45f), 0f, 7), (new(57f, -20f), new(57f, -2f), 0f, 5),
                 ])
            for (var i = 0; i < count; i++)
            {
                var at = Vector2.Lerp(from, to, dice.Value) + new Vector2(dice.Range(-0.5f, 0.5f), dice.Range(-0.5f, 0.5f));
                _kit.Bush(at.X, at.Y, dice.Range(0.6f, 1.5f), i % 3 == 0 ? Color.Hex("#a39a62") : Color.Hex("#7f8350"), floor);
            }

        foreach (var (x, z, floor) in (ReadOnlySpan<((float, float), (float, float), float)>)[((-30f, 50f), (51.2f, 68f), Rim), ((-54f, -40f), (-46f, 39f), First), ((-20f, 52f), (41.5f, 46.8f), Second)])
            _kit.Sward(x, z, 5f, (px, pz) => Color.Hex("#c9b886").WithAlpha(Maths.Clamp01((Noise.Layered(px * 0.16f + 60f, pz * 0.16f, 3) - 0.5f) * 7f) * (1f - Maths.Clamp01(2.6f - 2f * RoadAway(px, pz)))), (_, _) => floor);
    }

    private static float RoadAway(float x, float z)
    {
        var near = 9f;
        foreach (var (from, to, wide) in Roads) near = Math.Min(near, Maths.DistanceToLine(new Vector2(x, z), from, to) / wide);
        return near;
    }

    /// <summary>Crushed stone as it falls, too steep to walk on.</summary>
    private void Stockpile((float From, float To) x, (float From, float To) z, float high)
    {
        Vector2 middle = new((x.From + x.To) * 0.5f, (z.From + z.To) * 0.5f), half = new((x.To - x.From) * 0.5f, (z.To - z.From) * 0.5f);
        var mesh = MapKit.Surface("Gravel stockpile", (x.From - 0.4f, x.To + 0.4f), (z.From - 0.4f, z.To + 0.4f), 0.42f, Height, static (px, pz, _) => Color.White.Times(0.86f + 0.22f * Noise.Layered(px * 0.9f, pz * 0.9f, 2)), steep: true);
        _kit.Put("Gravel stockpile", mesh, Lime, Vector3.Zero).Add<MeshCollider>(heap => (heap.Mesh, heap.Convex) = (mesh, false));

        float Height(float px, float pz)
        {
            var away = ((new Vector2(px, pz) - middle) / half).Length() + 0.1f * (Noise.Layered(px * 0.8f + high, pz * 0.8f, 2) - 0.5f);
            // It goes on below the ground: if it were flat there, its foot would have teeth.
            return high * Math.Min(1f - away, 0.94f) * 1.06f;
        }
    }

    private static Mesh Pump()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#4c6a70"), Color.Hex("#a4bcc0")).BevelBox(new Vector3(0f, 0.1f, 0f), new Vector3(1.8f, 0.2f, 1.1f), 0.02f).BevelBox(new Vector3(-0.35f, 0.27f, 0f), new Vector3(0.6f, 0.2f, 0.5f), 0.02f).Cylinder(new Vector3(-0.75f, 0.7f, 0f), new Vector3(0.2f, 0.7f, 0f), 0.42f, 14);
        shape.Painted(Color.Hex("#d08a2e"), Color.Hex("#f2c88a")).Push(new Vector3(0.55f, 0.7f, 0f), Look.Euler(90f, 0f)).Cylinder(new Vector3(0f, -0.25f, 0f), new Vector3(0f, 0.25f, 0f), 0.5f, 14).Pop();
        return shape.Tube([new(0.55f, 1.1f, 0f), new(0.55f, 1.26f, 0f), new(0.2f, 1.3f, 0f), new(-0.5f, 1.28f, 0f)], 0.1f, 8).Occlude(0.25f, 0.4f, floor: 0f).Build("Pump");
    }

    /// <summary>The belt that has heaped up the cone.</summary>
    private void Stacker()
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#d08a2e"), Color.Hex("#f2c88a"));
        Vector3 foot = new(26.4f, 0.9f, 19.4f), head = new(22f, 6.6f, 9.4f);
        var turn = Look.Along(head - foot);
        shape.Push((foot + head) * 0.5f, turn);
        var length = Vector3.Distance(foot, head);
        foreach (var side in (ReadOnlySpan<float>)[-0.5f, 0.5f]) shape.Box(new Vector3(side, -0.1f, 0f), new Vector3(0.1f, 0.3f, length));
        shape.Painted(Color.Hex("#37332f")).Box(new Vector3(0f, 0.08f, 0f), new Vector3(0.9f, 0.05f, length)).Pop().Painted(Color.Hex("#d08a2e"), Color.Hex("#f2c88a"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // A long one under the middle of each beam, a short one under its lower end.
            float aside = side * 0.46f, back = side * -0.2f;
            foreach (var (leg, top) in (ReadOnlySpan<(Vector3, Vector3)>)[(new(25f + side * 0.9f, 0f, 15.8f), new(24f + aside, 3.8f, 14f + back)), (new(26.26f + aside, 0f, 19.08f + back), new(26.26f + aside, 0.95f, 19.08f + back))])
            {
                shape.Cylinder(leg, top, 0.08f, 6);
                // Felt as far up as people reach: canopies come down beside it.
                var felt = new MeshBuilder().Cylinder(leg, Vector3.Lerp(leg, top, Math.Min(1f, 2f / top.Y)), 0.08f, 6).Build("Stacker leg");
                new SceneObject("Metal stacker leg", _kit.Root).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (felt, true));
            }
        }

        _kit.Backdrop("Stacker", shape.Build("Stacker"), _kit.Palette.Painted, shadows: true);
        // Its lower end stops shots, and nobody crawls below.
        new Piece("Metal stacker").Solid(new Vector3(25.6f, 0.75f, 18.75f), new Vector3(26.9f, 1.3f, 19.45f)).Solid(new Vector3(25.3f, 1.15f, 18f), new Vector3(26.6f, 1.75f, 18.75f)).Stand(_kit.Root);
        _kit.Bar(new Vector3(25.6f, 0f, 18f), new Vector3(27.2f, 1.5f, 20f));
    }

    private void Thickener(Vector3 middle)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#8fa3a2"), Color.White).Lathe([new(4.85f, 0f), new(4.85f, 2.3f), new(4.98f, 2.3f), new(4.98f, 2.42f), new(4.6f, 2.42f), new(4.6f, 2.05f), new(0f, 2.05f)], 32, 24f);
        shape.Painted(Color.Hex("#d08a2e"), Color.Hex("#f2c88a")).Box(new Vector3(0f, 2.7f, 0f), new Vector3(9.8f, 0.24f, 0.9f)).Cylinder(new Vector3(0f, 2.1f, 0f), new Vector3(0f, 3.5f, 0f), 0.4f, 12);
        // The bridge rests on the rim.
        foreach (var x in (ReadOnlySpan<float>)[-4.78f, 4.78f]) shape.Box(new Vector3(x, 2.5f, 0f), new Vector3(0.2f, 0.2f, 0.86f));
        foreach (var side in (ReadOnlySpan<float>)[-0.42f, 0.42f])
        {
            shape.Cylinder(new Vector3(-4.9f, 3.6f, side), new Vector3(4.9f, 3.6f, side), 0.03f, 5);
            for (var x = -4.8f; x < 5f; x += 2.4f) shape.Cylinder(new Vector3(x, 2.8f, side), new Vector3(x, 3.6f, side), 0.025f, 5);
        }

        var mesh = shape.Occlude(0.4f, 0.35f, floor: 0f).Build("Thickener");
        _kit.Put("Metal thickener", mesh, _kit.Palette.Painted, middle).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (mesh, false));
        _kit.Backdrop("Slurry", new MeshBuilder().Cylinder(new Vector3(0f, 2.12f, 0f), new Vector3(0f, 2.16f, 0f), 4.58f, 28).Build("Slurry"), new Material("Water slurry") { Color = Color.Hex("#cfd6cc"), Smoothness = 0.9f }, middle);
        foreach (var yaw in (ReadOnlySpan<float>)[0f, 90f, 180f, 270f])
        {
            var away = Look.Yaw(yaw + 20f).Forward();
            _kit.CoverSpot(middle + away * 5.7f, -away, low: false);
        }
    }

    private void BuildKilns()
    {
        _kit.Group("Kilns");
        foreach (var (x, stack) in (ReadOnlySpan<((float From, float To), float)>)[((9.5f, 13.5f), 11.5f), ((25f, 29f), 27f), ((29.6f, 33.6f), 31.6f)])
        {
            var middle = (x.From + x.To) * 0.5f;
            // It has eight sides.
            var piece = new Piece("Brick kiln").Solid(new Vector3(x.From, 0f, -38.5f), new Vector3(x.To, First, -35.9f)).Solid(new Vector3(x.From + 0.6f, 0f, -35.9f), new Vector3(x.To - 0.6f, First, -35.35f))
                .Solid(new Vector3(x.From + 1.2f, 0f, -35.35f), new Vector3(x.To - 1.2f, First, -34.8f)).Solid(new Vector3(stack - 0.7f, First, -38.2f), new Vector3(stack + 0.7f, 17f, -36.8f));
            var shape = piece.Shape;
            shape.Painted(new Color(0.9f, 0.86f, 0.8f), Color.White).Push(new Vector3(middle, 0f, -36.75f), Look.Yaw(22.5f)).Lathe([new(2.15f, 0f), new(1.95f, 2.6f), new(1.86f, 6.6f), new(2f, 7f), new(2f, First), new(0f, First)], 8, 20f).Pop();
            shape.Painted(new Color(0.8f, 0.76f, 0.7f), Color.White).Push(new Vector3(stack, First, -37.5f)).Lathe([new(0.72f, 0f), new(0.56f, 8.2f), new(0.68f, 8.5f), new(0.68f, 9f), new(0.46f, 9f), new(0.46f, 8f), new(0f, 8f)], 12, 24f).Pop();
            piece.StandAsSeen(_kit.Root, Surfaces.Brick("#cf9474"));
            var bands = new MeshBuilder().Painted(Color.Hex("#4f4a42"), Color.Hex("#a49a88"));
            foreach (var (y, wide) in (ReadOnlySpan<(float, float)>)[(1.4f, 2.08f), (3.4f, 1.96f), (5.4f, 1.92f)]) bands.Push(new Vector3(middle, y, -36.75f), Look.Yaw(22.5f)).Cylinder(Vector3.Zero, new Vector3(0f, 0.16f, 0f), wide, 8, caps: false).Pop();
            // The draw hole glows still.
            bands.Painted(Color.Hex("#37322d"), Color.Hex("#8c8274")).BevelBox(new Vector3(middle, 0.95f, -34.96f), new Vector3(1.5f, 1.9f, 0.4f), 0.05f);
            _kit.Backdrop("Iron bands", bands.Build("Iron bands"), _kit.Palette.Painted, shadows: true);
            _kit.Backdrop("Kiln glow", new MeshBuilder().Box(new Vector3(middle, 0.8f, -34.74f), new Vector3(1f, 1.1f, 0.02f)).Build("Kiln glow"), Surfaces.Glowing(Color.Hex("#ff7a30"), 1.8f));
            _kit.CoverSpot(new Vector3(middle, 0f, -33.9f), -Vector3.UnitZ, low: false);
        }
    }

    /// <summary>It stands on the first bench, its boom over the yard. The bucket hangs where the last shift let go.</summary>
    private void BuildDragline()
    {
        _kit.Group("Digger");
        Vector3 foot = new(-33.5f, First, 32.75f), heel = new(-30f, First + 3.4f, 32.8f), tip = new(-18.5f, 24f, 32.8f), mast = new(-34.1f, First + 8.4f, 32.75f);
        // Base, house and cab.
        _kit.PutMachine("Metal dragline", QuarryThings.Dragline(), foot, 90f);
        // The boom's feet stand beside the cab.
        const float Aside = 1.05f;
        var shape = new MeshBuilder().Painted(Color.Hex("#d9962c"), Color.Hex("#f4d190"));
        var up = Vector3.Cross(tip - heel, Vector3.UnitZ).Direction() * (Vector3.Cross(tip - heel, Vector3.UnitZ).Y < 0f ? -1f : 1f);
        for (var i = 0; i < 12; i++)
        {
            float from = i / 12f, to = (i + 1f) / 12f;
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                var lower = 1f - i / 13f;
                Vector3 a = Vector3.Lerp(heel, tip, from) + Vector3.UnitZ * side * Maths.Lerp(Aside, 0.3f, from), b = Vector3.Lerp(heel, tip, to) + Vector3.UnitZ * side * Maths.Lerp(Aside, 0.3f, to);
                shape.Cylinder(a, b, 0.09f, 5, caps: false).Cylinder(a + up * 0.9f * lower, b + up * 0.9f * (1f - (i + 1f) / 13f), 0.07f, 5, caps: false).Cylinder(a, b + up * 0.9f * (1f - (i + 1f) / 13f), 0.04f, 4, caps: false);
                if (side > 0f) shape.Cylinder(a, a - Vector3.UnitZ * 2f * Maths.Lerp(Aside, 0.3f, from), 0.05f, 4, caps: false);
                // Its upper bars begin at the lower ones.
                if (i == 0) shape.Cylinder(a, a + up * 0.9f, 0.05f, 4, caps: false);
            }
        }

        // Its mouth is towards the machine, which drags it home by both cheeks.
        Vector3 bucket = new(-18.5f, 12.2f, 32.8f), hook = bucket + Vector3.UnitY * 2f, ring = bucket + new Vector3(-2.6f, 0.2f, 0f);
        _kit.Cladding("Metal bucket", QuarryThings.Bucket(), _kit.Palette.Painted, bucket, shadows: true);
        // The feet of the boom are hinged to the house.
        shape.Painted(Color.Hex("#55524c"), Color.Hex("#a49d90"));
        foreach (var side in (ReadOnlySpan<float>)[-Aside, Aside]) shape.BevelBox(heel + new Vector3(-0.45f, 0f, side), new Vector3(1.1f, 0.44f, 0.26f), 0.03f);
        // A wheel between its tips carries the cables.
        shape.Cylinder(tip - Vector3.UnitZ * 0.38f, tip + Vector3.UnitZ * 0.38f, 0.06f, 6).Cylinder(tip - Vector3.UnitZ * 0.06f, tip + Vector3.UnitZ * 0.06f, 0.26f, 14);
        _kit.Cladding("Boom", shape.Build("Boom"), _kit.Palette.Painted, shadows: true);
        _kit.Wires(0.05f, (mast, tip, 0.3f), (tip, hook, 0f), (heel, ring, 1f), (hook, bucket + new Vector3(0f, 0.68f, -1f), 0f), (hook, bucket + new Vector3(0f, 0.68f, 1f), 0f), (ring, bucket + new Vector3(-0.96f, -0.1f, -1f), 0f), (ring, bucket + new Vector3(-0.96f, -0.1f, 1f), 0f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) _kit.CoverSpot(new Vector3(-29.2f, First, 32.75f + side * 2f), -Vector3.UnitX, low: false);
    }
}
