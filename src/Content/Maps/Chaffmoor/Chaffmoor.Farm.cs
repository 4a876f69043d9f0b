namespace Quellor.Content;

/// <summary>The farmhouse, the sheds and the store, and machines that nobody moves any more.</summary>
public sealed partial class Chaffmoor
{
    private const string HouseOpenings = "S 1.8@18, W 1.8@35, E 1.8@33, wS 1.6@20.3, wW 1.4@30.5, wE 1.4@30", StoreOpenings = "E 2.4@13, S 2.4@-29, W 2.4@15, wS 1.8@-25, wN 2@-28";

    private void BuildFarm()
    {
        _kit.Group("Yards");
        var slate = Surfaces.Sheet("#5c5f63");
        _kit.House("Farmhouse", (14.5f, 21.5f), (28f, 37f), 5.4f, HouseOpenings, _kit.Palette.Plaster, null);
        _kit.GableRoof("Farmhouse", (14.5f, 21.5f), (28f, 37f), (5.4f, 8.6f), 'z', slate, _kit.Palette.Plaster);
        _kit.Glaze((14.5f, 21.5f), (28f, 37f), HouseOpenings);
        Storey();
        foreach (var z in (ReadOnlySpan<float>)[29f, 36.1f]) Chimney(new Vector3(18f, 8.3f, z));
        _kit.HangingLamp(new Vector3(18f, 2.7f, 32.6f), 8.6f, 12f, 9f);
        _kit.PutOpen("Table", Props.Desk(), _kit.Palette.Wood, new Vector3(20.7f, 0f, 35.6f), 90f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Painted, new Vector3(15.1f, 0f, 32.6f), 90f);

        _kit.House("Machine shed", (-40f, -25f), (33f, 41f), 3.9f, "S 5@-33 h3.6, E 2.4@37, W 2.4@37", _kit.Palette.Sheet, null);
        _kit.GableRoof("Machine shed", (-40f, -25f), (33f, 41f), (3.9f, 5.9f), 'x', _kit.Palette.Roof, _kit.Palette.Sheet);
        _kit.HangingLamp(new Vector3(-33f, 3.3f, 37f), 5.9f, 15f, 12f);
        _kit.PutSolid("Crate bench", Props.Crates(), _kit.Palette.Wood, new Vector3(-38.4f, 0f, 40f), 0f);

        _kit.House("Store", (-33f, -22f), (9f, 18f), 3.6f, StoreOpenings, _kit.Palette.Brick, null);
        _kit.GableRoof("Store", (-33f, -22f), (9f, 18f), (3.6f, 6f), 'x', slate, _kit.Palette.Brick);
        _kit.Glaze((-33f, -22f), (9f, 18f), StoreOpenings);
        _kit.Sign("CHAFFMOOR CO-OP", new Vector3(-21.96f, 3.1f, 13f), 270f, 0.42f, Color.Hex("#efe5cc"));
        foreach (var x in (ReadOnlySpan<float>)[-30f, -25f]) _kit.HangingLamp(new Vector3(x, 2.9f, 13.5f), 6f, 11f, 9f);
        foreach (var x in (ReadOnlySpan<float>)[-31.4f, -26f]) _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Painted, new Vector3(x, 0f, x < -30f ? 9.6f : 17.3f), x < -30f ? 0f : 180f);
        _kit.PutSolid("Grain sacks bag", Props.Sacks(), Surfaces.Sack("#d8c69c"), new Vector3(-23.2f, 0f, 16.45f), 90f);

        // Its header is twice as wide as all behind it.
        _kit.Park("Harvester_Metal", FarmMachines.Harvester(), new Vector3(-34.3f, 0f, -5f), 93f, new(new(-1.45f, 0f, -3.5f), new(1.45f, 3.4f, 1.6f)), new(new(-2f, 0f, 1.6f), new(2f, 1.3f, 3.5f)));
        _kit.Park("Tractor_Metal", FarmMachines.Tractor(), new Vector3(-11.2f, 0f, -1.4f), 76f, new(new(-0.95f, 0f, -1.65f), new(0.95f, 1.57f, 0f)), new(new(-0.72f, 0f, 0f), new(0.72f, 1.48f, 1.66f)), new(new(-0.68f, 2.3f, -1.42f), new(0.68f, 2.41f, -0.02f)));
        _kit.Park("Lorry_Metal", Vehicles.Truck(), new Vector3(17.9f, 0f, 10.7f), 88f, Vehicles.TruckSolids);
        CoverAround(new Vector3(17.9f, 0f, 10.7f), 4.4f, 1.9f);
        CoverAround(new Vector3(-34.3f, 0f, -5f), 4.2f, 2.6f);
    }

    /// <summary>Behind each corner of something long that lies along x.</summary>
    private void CoverAround(Vector3 middle, float half, float aside)
    {
        foreach (var x in (ReadOnlySpan<float>)[-1f, 1f])
            foreach (var z in (ReadOnlySpan<float>)[-1f, 1f]) _kit.CoverSpot(middle + new Vector3(x * (half - 1.4f), 0f, z * aside), new Vector3(0f, 0f, -z), low: false);
    }

    /// <summary>The farmhouse's upper windows, behind which nobody can be.</summary>
    private void Storey()
    {
        var (shape, panes) = (new MeshBuilder(), new MeshBuilder().Painted(Color.Hex("#39474c"), Color.Hex("#5c6d73")));
        foreach (var (at, yaw) in (ReadOnlySpan<(Vector3, float)>)
                 [(new(16.2f, 4.1f, 27.98f), 0f), (new(19.8f, 4.1f, 27.98f), 0f), (new(14.48f, 4.1f, 30.5f), 90f), (new(14.48f, 4.1f, 34.6f), 90f), (new(21.52f, 4.1f, 30.5f), 270f), (new(21.52f, 4.1f, 34.6f), 270f)])
        {
            shape.Push(at, Look.Yaw(yaw));
            shape.Painted(Color.Hex("#f0ead8"), Color.White).BevelBox(Vector3.Zero, new Vector3(1.1f, 1.3f, 0.09f), 0.02f).BevelBox(new Vector3(0f, -0.72f, -0.06f), new Vector3(1.3f, 0.1f, 0.2f), 0.02f);
            panes.Push(at, Look.Yaw(yaw));
            foreach (var x in (ReadOnlySpan<float>)[-0.235f, 0.235f])
                foreach (var y in (ReadOnlySpan<float>)[-0.29f, 0.29f]) panes.Box(new Vector3(x, y, -0.04f), new Vector3(0.4f, 0.5f, 0.02f));
            panes.Pop();
            shape.Painted(Color.Hex("#5f7a63"), Color.Hex("#9db39f"));
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) shape.BevelBox(new Vector3(side * 0.86f, 0f, -0.04f), new Vector3(0.52f, 1.32f, 0.05f), 0.015f);
            shape.Pop();
        }

        _kit.Cladding("Timber shutters", shape.Build("Timber shutters"), _kit.Palette.Painted, shadows: true);
        _kit.Cladding("Upper windows", panes.Build("Upper windows"), _kit.Palette.Painted);
    }

    private void Chimney(Vector3 foot) => _kit.Backdrop("Chimney", new MeshBuilder().Painted(Color.Hex("#9a6652"), Color.Hex("#c29a86")).BevelBox(new Vector3(0f, 0.75f, 0f), new Vector3(0.9f, 1.5f, 0.62f), 0.03f).BevelBox(new Vector3(0f, 1.54f, 0f), new Vector3(1.06f, 0.16f, 0.78f), 0.03f)
        .Painted(Color.Hex("#b8785a")).Cylinder(new Vector3(-0.22f, 1.6f, 0f), new Vector3(-0.22f, 2.05f, 0f), 0.12f, 8).Cylinder(new Vector3(0.22f, 1.6f, 0f), new Vector3(0.22f, 1.98f, 0f), 0.12f, 8).Build("Chimney"), _kit.Palette.Painted, foot, shadows: true);
}
