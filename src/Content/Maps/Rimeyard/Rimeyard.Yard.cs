namespace Quellor.Content;

/// <summary>South of the line: turntable, coal and goods.</summary>
public sealed partial class Rimeyard
{
    private static readonly Vector3 Turntable = new(-23.2f, 0f, -26.1f);

    private void BuildEngineYard()
    {
        _kit.Group("South side");
        BuildTurntable();
        BuildCoalStage();
        _kit.House("Workers hut", (-30f, -21f), (-17f, -9f), 3.2f, "E 1.8@-13, S 1.8@-27.5, wN 2.4@-25", _kit.Palette.Wood, null);
        _kit.GableRoof("Hut", (-30f, -21f), (-17f, -9f), (3.2f, 5.8f), 'z', _kit.Palette.Roof, _kit.Palette.Wood);
        _kit.Icicles(new Vector3(-30.55f, 2.9f, -17f), new Vector3(-30.55f, 2.9f, -9f));
        _kit.Icicles(new Vector3(-20.45f, 2.9f, -17f), new Vector3(-20.45f, 2.9f, -9f));
        _kit.TubeLamp(new Vector3(-25.5f, 2.91f, -11.8f), 90f, AmbientFlicker.Mode.Faulty, 7, 13f);
        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(-29.2f, 0f, -12.4f), 270f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(-22f, 0f, -9.8f), 180f);
        Chimney(new Vector3(-28.2f, 4.2f, -11f), 2.6f);

        _kit.House("Goods shed", (9f, 25f), (-35f, -23f), 5f, "N 4@13 h3.6, N 4@21 h3.6, W 3@-29 h3, S 2.4@17, E 2.4@-27", _kit.Palette.Brick, null);
        _kit.GableRoof("Goods shed", (9f, 25f), (-35f, -23f), (5f, 8.6f), 'x', _kit.Palette.Roof, _kit.Palette.Wood);
        _kit.Icicles(new Vector3(9f, 4.7f, -22.45f), new Vector3(25f, 4.7f, -22.45f), 0.9f);
        _kit.Sign("GOODS", new Vector3(17f, 4.3f, -22.94f), 180f, 0.6f, Color.Hex("#f1e6c8"));
        foreach (var x in (ReadOnlySpan<float>)[13f, 21f])
        {
            _kit.HangingLamp(new Vector3(x, 4.2f, -29f), 8.6f, 15f, 10f);
            _kit.WallLamp(new Vector3(x, 4.15f, -22.88f), 0f, 12f, 11f);
        }

        _kit.CrateStack(11.2f, -33.6f);
        _kit.CrateStack(22.8f, -33.8f);
    }

    private void BuildTurntable()
    {
        const float Ring = 5.4f;
        // Boards swept clean, a ring rail, and a kerb of stone.
        var disc = new MeshBuilder().Painted(new Color(0.42f, 0.38f, 0.35f));
        for (var i = 0; i < 36; i++)
        {
            Vector3 a = Rim(i, Ring), b = Rim(i + 1, Ring);
            var light = 0.36f + 0.12f * (i * 7 % 5) / 4f;
            disc.Paint = new Color(light, light * 0.95f, light * 0.9f);
            disc.Triangle(new Vector3(0f, 0.012f, 0f), a, b, Vector3.UnitY);
        }

        _kit.Backdrop("Turntable floor", disc.Build("Turntable floor"), Surfaces.Planks("#9c8f84"), Turntable);
        var kerb = new MeshBuilder();
        for (var i = 0; i < 36; i++)
        {
            var turn = Look.Yaw(i * 10f + 5f);
            kerb.Painted(new Color(0.8f, 0.8f, 0.8f), Color.White).Push(turn.Forward() * (Ring + 0.18f), turn).Box(Vector3.Zero, new Vector3(0.97f, 0.11f, 0.42f)).Pop();
            kerb.Painted(Color.Hex("#8d7667")).Push(turn.Forward() * (Ring - 0.5f), turn).Box(new Vector3(0f, 0.05f, 0f), new Vector3(0.88f, 0.1f, 0.07f)).Pop();
        }

        MapKit.Bed(_kit.Backdrop("Turntable kerb", kerb.Build("Turntable kerb"), _kit.Palette.Concrete, Turntable, shadows: true));

        // The bridge: two girders, rails on top, and a gallows with its lamp.
        var bridge = new Piece("Turning bridge_Metal").Solid(new Vector3(-28.3f, 0f, -26.8f), new Vector3(-18.1f, 0.9f, -25.4f));
        bridge.Shape.Painted(new Color(0.8f, 0.86f, 0.82f), Color.White);
        foreach (var z in (ReadOnlySpan<float>)[-26.72f, -25.48f])
        {
            bridge.Shape.BevelBox(new Vector3(Turntable.X, 0.46f, z), new Vector3(10.2f, 0.78f, 0.08f), 0.02f).BevelBox(new Vector3(Turntable.X, 0.86f, z), new Vector3(10.2f, 0.08f, 0.26f), 0.015f);
            for (var x = -28.1f; x < -18f; x += 0.98f) bridge.Shape.BevelBox(new Vector3(x, 0.45f, z + (z < -26f ? -0.05f : 0.05f)), new Vector3(0.09f, 0.78f, 0.1f), 0.01f);
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) bridge.Shape.Push(new Vector3(Turntable.X + side * 1.1f, 2.6f, z), Look.Euler(0f, 0f, side * 16f)).BevelBox(Vector3.Zero, new Vector3(0.16f, 3.6f, 0.16f), 0.02f).Pop();
        }

        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) bridge.Shape.Push(new Vector3(Turntable.X + side * 2.72f, 2.55f, Turntable.Z), Look.Euler(0f, 0f, side * 52.7f)).Box(Vector3.Zero, new Vector3(0.05f, 5.6f, 0.05f)).Pop();
        bridge.Shape.BevelBox(new Vector3(Turntable.X, 4.3f, Turntable.Z), new Vector3(1.4f, 0.2f, 1.5f), 0.03f).BevelBox(new Vector3(Turntable.X, 0.8f, Turntable.Z), new Vector3(10f, 0.12f, 1.1f), 0.02f);
        bridge.StandAsSeen(_kit.Root, _kit.Palette.Steel);
        _kit.WallLamp(new Vector3(Turntable.X, 4.12f, Turntable.Z), 0f, 26f, 15f);
        foreach (var (yaw, from, to) in (ReadOnlySpan<(float, float, float)>)[(90f, 5.9f, 13f), (115f, 5.9f, 22f), (192f, 5.9f, 11f), (12f, 5.9f, 8.6f), (64f, 5.9f, 12f)])
            _kit.Track(Turntable + Look.Yaw(yaw).Forward() * from, Turntable + Look.Yaw(yaw).Forward() * to);

        static Vector3 Rim(int i, float radius) => Look.Yaw(i * 10f).Forward() * radius + Vector3.UnitY * 0.012f;
    }

    private void BuildCoalStage()
    {
        _kit.Block("Stone coal stage", (-18f, -12f), (-38f, -33.5f), 3f, _kit.Palette.Concrete);
        var heap = new MeshBuilder().Painted(Color.Hex("#202225"), Color.Hex("#4b4e52"));
        var dice = new Dice(3);
        foreach (var (x, z, size) in (ReadOnlySpan<(float, float, float)>)[(-16.4f, -36f, 1.3f), (-14.2f, -35.6f, 1.6f), (-13f, -36.6f, 1f)])
            heap.Push(new Vector3(x, 2.95f, z), scale: new Vector3(size)).Lathe([new(1f, 0f), new(0.66f, 0.36f), new(0.3f, 0.6f), new(0f, 0.66f)], 9).Pop();
        for (var i = 0; i < 46; i++)
            heap.Push(new Vector3(dice.Range(-18.6f, -11.4f), 0.06f, -33.3f + dice.Range(0f, 1.1f)), Look.Euler(dice.Range(0f, 90f), dice.Range(0f, 360f))).Box(Vector3.Zero, new Vector3(dice.Range(0.1f, 0.26f), 0.14f, 0.17f)).Pop();
        _kit.Backdrop("Coal", heap.Build("Coal"), _kit.Palette.Painted, shadows: true);

        // A crane with a tub fills the tenders.
        var crane = new MeshBuilder().Painted(Color.Hex("#9c2f22"), Color.Hex("#e0907f"));
        crane.BevelBox(new Vector3(0f, 1.7f, 0f), new Vector3(0.34f, 3.4f, 0.34f), 0.03f).Push(new Vector3(0f, 3.5f, 1.6f), Look.Euler(-16f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.2f, 0.26f, 4.4f), 0.03f).Pop();
        crane.Push(new Vector3(0f, 2.5f, 1f), Look.Euler(-52f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.12f, 0.14f, 2.9f), 0.02f).Pop();
        crane.Painted(Color.Hex("#33383a"), Color.Hex("#8b9498")).Cylinder(new Vector3(0f, 4f, 3.6f), new Vector3(0f, 1.9f, 3.6f), 0.02f, 4).Push(new Vector3(0f, 1.05f, 3.6f)).Lathe([new(0f, 0f), new(0.4f, 0.02f), new(0.55f, 0.8f), new(0.5f, 0.8f), new(0.36f, 0.1f), new(0f, 0.1f)], 12).Tube([new(-0.52f, 0.78f, 0f), new(0f, 0.95f, 0f), new(0.52f, 0.78f, 0f)], 0.02f, 4).Pop();
        _kit.Backdrop("Coal crane", crane.Build("Coal crane"), _kit.Palette.Painted, new Vector3(-17f, 3f, -33.8f), 12f, shadows: true);
    }

    private void Chimney(Vector3 foot, float height)
    {
        _kit.Backdrop("Chimney", new MeshBuilder().Painted(Color.Hex("#8a5a48"), Color.Hex("#b98a78")).BevelBox(new Vector3(0f, height * 0.5f, 0f), new Vector3(0.6f, height, 0.6f), 0.03f)
            .BevelBox(new Vector3(0f, height, 0f), new Vector3(0.76f, 0.16f, 0.76f), 0.03f).Build("Chimney"), _kit.Palette.Painted, foot, shadows: true);
    }
}
