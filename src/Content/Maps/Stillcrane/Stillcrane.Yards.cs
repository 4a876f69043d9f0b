namespace Quellor.Content;

/// <summary>Silos, cabins and machines around the tower, and the city behind the hoardings.</summary>
public sealed partial class Stillcrane
{
    private static readonly Vector3[] Hatches = [new(-11.2f, 11.3f, 21.8f), new(-6.2f, 11.3f, 21.8f)];

    private void BuildYards()
    {
        _kit.Group("Yards");
        foreach (var hatch in Hatches) Silo(hatch.Flat());
        Batcher();
        const string OfficeOpenings = "S 2@15, W 2@29.5, E 2@29.5, wS 3@19, wN 3@16", CabinOpenings = "S 2@-29, N 2@-29, wS 3@-32, wN 1.8@-26";
        _kit.House("Wood site office", (10f, 22f), (26f, 33f), 2.9f, OfficeOpenings, Surfaces.Sheet("#cdb06a"), Surfaces.Sheet("#8d9394"));
        _kit.Glaze((10f, 22f), (26f, 33f), OfficeOpenings);
        _kit.Sign("SITE OFFICE", new Vector3(15f, 2.66f, 25.94f), 0f, 0.34f, Color.Hex("#2e3436"));
        _kit.House("Wood canteen", (-34f, -24f), (8f, 13f), 2.9f, CabinOpenings, Surfaces.Sheet("#8fa3ad"), Surfaces.Sheet("#8d9394"));
        _kit.Glaze((-34f, -24f), (8f, 13f), CabinOpenings);
        _kit.Sign("CANTEEN", new Vector3(-29f, 2.66f, 7.94f), 0f, 0.34f, Color.Hex("#efece2"));
        _kit.TubeLamp(new Vector3(16f, 2.82f, 29.5f), 90f, AmbientFlicker.Mode.Faulty, 5, 12f);
        _kit.TubeLamp(new Vector3(-29f, 2.82f, 10.5f), 90f, AmbientFlicker.Mode.Faulty, 8, 12f);
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)[(11.2f, 32.2f, 0f), (20.4f, 27f, 180f)]) _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(x, 0f, z), yaw);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Painted, new Vector3(-32.48f, 0f, 12.4f), 180f);
        _kit.House("Wheel wash", (-44f, -36f), (-42f, -36f), 3.6f, "S 4@-40 h3.3, N 4@-40 h3.3", _kit.Palette.Sheet, _kit.Palette.Roof);
        _kit.HangingLamp(new Vector3(-40f, 3.1f, -39f), 3.6f, 12f, 10f);

        // The fitters' cage: mesh on posts, with a workbench.
        _kit.Fence((-41.5f, -36f), (11.4f, 11.5f), 3f);
        _kit.Fence((-41.5f, -36f), (5f, 5.1f), 3f, (-39.5f, -37.5f));
        _kit.Fence((-41.5f, -41.4f), (5f, 11.5f), 3f);
        _kit.Fence((-36.1f, -36f), (5f, 11.5f), 3f, (7.5f, 9.5f));
        _kit.PutOpen("Table bench", Props.Desk(), _kit.Palette.Wood, new Vector3(-40.4f, 0f, 10.4f), 0f);
        Rebar("Steel rebar store", (-41f, -35f), (-1f, 2f), 1.5f);
        Jig();
        _kit.Park("Mixer lorry_Metal", SiteMachines.Mixer(), new Vector3(-7.7f, 0f, -25.5f), 90f,
            new(new(-1.22f, 0f, -3.9f), new(1.22f, 1f, 3.75f)), new(new(-1.22f, 1f, -2.2f), new(1.22f, 3.1f, 3.75f)), new(new(-0.5f, 1f, -3.65f), new(0.5f, 2.95f, -2.2f)));
        Rig();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            foreach (var end in (ReadOnlySpan<float>)[-2.8f, 2.8f]) _kit.CoverSpot(new Vector3(-7.7f + end, 0f, -25.5f + side * 2.1f), new Vector3(0f, 0f, -side), low: false);
    }

    private void Rig()
    {
        var at = new Vector3(-15f, 0f, 34f);
        // Between its tracks one sees through, but nobody crawls in.
        _kit.Park("Piling rig_Metal", SiteMachines.PilingRig(), at, 180f, new(new(-1.95f, 0f, -3.1f), new(1.95f, 3.2f, 2.8f)), new(new(0f, 0f, 2.2f), new(0.8f, 15f, 3.6f)));
        // Timber mats for its tracks.
        var mats = new MeshBuilder();
        for (var i = 0; i < 20; i++) mats.Painted(Color.Hex("#8a7153").Times(0.85f + 0.2f * (i * 7 % 5) / 4f)).Box(new Vector3(-23f, 0.03f, 34.25f + i * 0.39f), new Vector3(9.8f, 0.05f, 0.36f));
        MapKit.Bed(_kit.Backdrop("Timber mats", mats.Build("Timber mats"), _kit.Palette.Painted));
    }

    /// <summary>Bars from one end to the other, in five bays.</summary>
    private void Rebar(string name, (float From, float To) x, (float From, float To) z, float high)
    {
        var piece = new Piece(name).Solid(new Vector3(x.From, 0f, z.From), new Vector3(x.To, high, z.To));
        var dice = new Dice(12);
        for (var bay = 0; bay < 5; bay++)
        {
            var middle = z.From + (z.To - z.From) * (bay + 0.5f) / 5f;
            foreach (var px in (ReadOnlySpan<float>)[x.From + 0.5f, (x.From + x.To) * 0.5f, x.To - 0.5f])
                piece.Shape.Painted(Yellow, Color.Hex("#f2d68c")).BevelBox(new Vector3(px, high * 0.5f, middle + (z.To - z.From) * 0.1f), new Vector3(0.1f, high, 0.08f), 0.012f)
                    .Painted(Color.Hex("#a98a60"), Color.Hex("#d8bd92")).BevelBox(new Vector3(px, 0.05f, middle - 0.05f), new Vector3(0.14f, 0.1f, 0.46f), 0.01f);
            for (var i = 0; i < 16 + bay * 3; i++)
                piece.Shape.Painted(Rust.Times(dice.Range(0.8f, 1.4f))).Cylinder(new Vector3(x.From + dice.Range(0f, 0.3f), 0.14f + i / 3 * 0.105f, middle - 0.2f + i % 3 * 0.15f), new Vector3(x.To - dice.Range(0f, 0.5f), 0.14f + i / 3 * 0.105f, middle - 0.2f + i % 3 * 0.15f), 0.06f, 5);
        }

        piece.StandAsSeen(_kit.Root, _kit.Palette.Painted);
    }

    /// <summary>Where cages for columns are bound: two lie ready.</summary>
    private void Jig()
    {
        var piece = new Piece("Steel rebar jig").Solid(new Vector3(-20.5f, 0f, -18.8f), new Vector3(-17f, 0.45f, -9f)).Solid(new Vector3(-20.14f, 0.45f, -18.7f), new Vector3(-19.06f, 1.56f, -9.1f)).Solid(new Vector3(-18.44f, 0.45f, -18.7f), new Vector3(-17.36f, 1.56f, -9.1f));
        foreach (var x in (ReadOnlySpan<float>)[-19.6f, -17.9f])
        {
            piece.Shape.Painted(Rust.Times(1.3f));
            foreach (var (dx, dy) in (ReadOnlySpan<(float, float)>)[(-0.5f, 0.5f), (0f, 0.5f), (0.5f, 0.5f), (-0.5f, 1.5f), (0f, 1.5f), (0.5f, 1.5f), (-0.5f, 1f), (0.5f, 1f)]) piece.Shape.Cylinder(new Vector3(x + dx, dy, -18.7f), new Vector3(x + dx, dy, -9.1f), 0.035f, 5, caps: false);
            for (var z = -18.5f; z < -9.1f; z += 0.34f)
            {
                foreach (var y in (ReadOnlySpan<float>)[0.47f, 1.53f]) piece.Shape.Box(new Vector3(x, y, z), new Vector3(1.06f, 0.03f, 0.03f));
                foreach (var side in (ReadOnlySpan<float>)[-0.53f, 0.53f]) piece.Shape.Box(new Vector3(x + side, 1f, z), new Vector3(0.03f, 1.06f, 0.03f));
            }
        }

        piece.Shape.Painted(Yellow, Color.Hex("#f2d68c"));
        for (var z = -18f; z < -9f; z += 2.1f) piece.Shape.BevelBox(new Vector3(-18.75f, 0.4f, z), new Vector3(3.3f, 0.1f, 0.12f), 0.015f).BevelBox(new Vector3(-20.2f, 0.2f, z), new Vector3(0.1f, 0.4f, 0.1f), 0.012f).BevelBox(new Vector3(-17.3f, 0.2f, z), new Vector3(0.1f, 0.4f, 0.1f), 0.012f);
        piece.StandAsSeen(_kit.Root, _kit.Palette.Painted);
    }

    private void Silo(Vector3 foot)
    {
        var shape = new MeshBuilder().Painted(new Color(0.9f, 0.9f, 0.88f), Color.White);
        shape.Lathe([new(0f, 1.1f), new(0.24f, 1.1f), new(1.6f, 3.4f), new(1.62f, 10.4f), new(1.2f, 11f), new(0f, 11.1f)], 20, 25f);
        foreach (var y in (ReadOnlySpan<float>)[3.5f, 5.8f, 8.1f]) shape.Painted(new Color(0.7f, 0.71f, 0.7f)).Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.1f, 0f), 1.66f, 20, caps: false);
        shape.Painted(Yellow).Cylinder(new Vector3(0f, 9f, 0f), new Vector3(0f, 9.6f, 0f), 1.645f, 20, caps: false).Painted(Color.Hex("#5a6063"), Color.Hex("#9aa2a5"));
        foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f])
            foreach (var z in (ReadOnlySpan<float>)[-1.2f, 1.2f]) shape.BevelBox(new Vector3(x, 1.9f, z), new Vector3(0.18f, 3.8f, 0.18f), 0.02f);
        foreach (var side in (ReadOnlySpan<float>)[-1.2f, 1.2f]) shape.Cylinder(new Vector3(-1.2f, 0.3f, side), new Vector3(1.2f, 2.9f, side), 0.04f, 5, caps: false).Cylinder(new Vector3(side, 2.9f, -1.2f), new Vector3(side, 0.3f, 1.2f), 0.04f, 5, caps: false);
        shape.BevelBox(new Vector3(0f, 11.2f, 0f), new Vector3(0.7f, 0.24f, 0.7f), 0.03f);
        // One sees and shoots through between its legs.
        var silo = shape.Build("Cement silo");
        _kit.Put("Cement silo_Metal", silo, _kit.Palette.Plates, foot).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (silo, false));
        _kit.Sign("CEMENT", foot + new Vector3(0f, 7.2f, -1.63f), 0f, 0.42f, Color.Hex("#454a4c"), round: 1.63f);
    }

    private void Batcher()
    {
        var shape = new MeshBuilder().Painted(Yellow, Color.Hex("#f2d68c")).BevelBox(new Vector3(0f, 0.275f, 0f), new Vector3(9f, 0.55f, 3f), 0.04f);
        for (var i = 0; i < 3; i++)
        {
            // A funnel on legs, with a rim and ribs.
            shape.Painted(Color.Hex("#8f999c")).Push(new Vector3(-3f + i * 3f, 0.9f, 0f), Look.Euler(-90f, 0f)).Frustum(new Vector2(0.7f), new Vector2(2.7f), 1.8f).Pop();
            shape.Push(new Vector3(-3f + i * 3f, 0f, 0f)).Painted(Color.Hex("#aab2b3"), Color.White).Box(new Vector3(0f, 3.1f, 0f), new Vector3(2.7f, 0.8f, 2.7f));
            foreach (var side in (ReadOnlySpan<float>)[-1.34f, 1.34f])
            {
                shape.Painted(Yellow).Box(new Vector3(0f, 3.62f, side), new Vector3(2.8f, 0.28f, 0.1f)).Box(new Vector3(side, 3.62f, 0f), new Vector3(0.1f, 0.28f, 2.6f)).Painted(Color.Hex("#5a6063"), Color.Hex("#9aa2a5"));
                foreach (var end in (ReadOnlySpan<float>)[-1.34f, 1.34f]) shape.Box(new Vector3(side, 2f, end), new Vector3(0.14f, 3.1f, 0.14f));
                foreach (var rib in (ReadOnlySpan<float>)[-0.45f, 0.45f]) shape.Box(new Vector3(rib, 3.1f, side), new Vector3(0.08f, 0.8f, 0.1f)).Box(new Vector3(side, 3.1f, rib), new Vector3(0.1f, 0.8f, 0.08f));
            }

            shape.Pop();
            shape.Painted(Color.Hex("#9d8f78")).Push(new Vector3(-3f + i * 3f, 3.4f, 0f)).Lathe([new(1.25f, 0f), new(0.5f, 0.42f), new(0f, 0.5f)], 9).Pop();
        }

        var batcher = shape.Occlude(0.4f, 0.4f, floor: 0f).Build("Batcher");
        _kit.Put("Batcher_Metal", batcher, _kit.Palette.Painted, new Vector3(-8.5f, 0f, 17f)).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (batcher, false));
        _kit.Costly(new Vector3(-13f, -0.1f, 18.6f), new Vector3(-4f, 2f, 20f));
    }

    /// <summary>Over the roofs of the city, and as much beside them as a rotor needs.</summary>
    private protected override Func<float, float, float> Hillsides
    {
        get
        {
            const float rotor = 7f;
            // Whoever keeps the function doesn't keep the whole map with it.
            var houses = _houses;
            return (x, z) =>
            {
                var highest = float.MinValue;
                foreach (var (roof, half) in houses)
                    if (roof.Y > highest && MathF.Abs(x - roof.X) < half.X + rotor && MathF.Abs(z - roof.Z) < half.Y + rotor) highest = roof.Y;
                return highest;
            };
        }
    }

    /// <summary>The middle of each roof around the site, and half its width and depth.</summary>
    private readonly List<(Vector3 Roof, Vector2 Half)> _houses = [];

    /// <summary>Flat fronts with dead windows. From the ground the fog hides them; from above they stand in it up to their chests.</summary>
    private void BuildCity()
    {
        _kit.Group("Far away");
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)[((-260f, 260f), (North + 0.3f, 240f)), ((-260f, 260f), (-240f, South - 0.3f)), ((East + 0.3f, 260f), (South - 0.3f, North + 0.3f)), ((-260f, West - 0.3f), (South - 0.3f, North + 0.3f))])
            _kit.Backdrop("Streets", MapKit.Field("Streets", x, z, -0.6f, 20f, static (px, pz) => Color.White.Times(0.5f + 0.2f * Noise.At(px * 0.05f, pz * 0.05f))), new Material("Streets") { Smoothness = 0.3f, Color = Color.Hex("#8d8f90") });
        var (town, dice) = (new MeshBuilder(), new Dice(33));
        for (var i = 0; i < 46; i++)
        {
            var out_ = Look.Yaw(i * 360f / 46f + dice.Range(-2f, 2f)).Forward();
            var at = out_ * dice.Range(92f, 150f) + new Vector3(-2f, -1f, -3f);
            float wide = dice.Range(12f, 24f), tall = dice.Range(14f, 44f), deep = dice.Range(10f, 16f), light = dice.Range(0.4f, 0.62f);
            var turns = MathF.Round(Look.YawOf(out_) / 90f);
            _houses.Add((at + Vector3.UnitY * tall, (turns % 2f == 0f ? new Vector2(wide, deep) : new Vector2(deep, wide)) * 0.5f));
            town.Push(at, Look.Yaw(turns * 90f)).Painted(new Color(light, light * 0.99f, light * 0.97f));
            FarHouses.Walls(town, new Vector3(wide, tall, deep), dice.Range(0f, 0.69f), new Vector2(2.6f, 3.2f)).Painted(new Color(light * 0.7f, light * 0.73f, light * 0.76f));
            // Felt, the lift's house, and a tank.
            MapKit.FarRoof(town, wide, deep, tall + 0.2f).Painted(new Color(light, light * 0.97f, light * 0.94f)).Box(new Vector3(wide * -0.2f, tall + 1.3f, 1f), new Vector3(4.4f, 2.6f, 3.4f)).Cylinder(new Vector3(wide * 0.28f, tall, -1f), new Vector3(wide * 0.28f, tall + 2.2f, -1f), 1.2f, 6);
            town.Pop();
        }

        _kit.Backdrop("City", town.Build("City"), FarHouses.Look);
    }
}
