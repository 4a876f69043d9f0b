namespace Quellor.Content;

/// <summary>South of the line: turntable, coal, goods. North of it: signal box, wagon works, water.</summary>
public sealed partial class Rimeyard
{
    private void BuildEngineYard()
    {
        _kit.Group("South side");
        _kit.Block("Turntable bridge_Metal", (-28.3f, -18.1f), (-26.8f, -25.4f), 0.9f, _kit.Palette.Steel);
        _kit.Block("Stone coal stage", (-18f, -12f), (-38f, -33.5f), 3f, _kit.Palette.Concrete);
        _kit.House("Workers hut", (-30f, -21f), (-17f, -9f), 3.2f, "E 1.8@-13, S 1.8@-27.5, wN 2.4@-25", _kit.Palette.Wood, _kit.Palette.Roof);
        _kit.House("Goods shed", (9f, 25f), (-35f, -23f), 6f, "N 4@13 h3.6, N 4@21 h3.6, W 3@-29 h3, S 2.4@17, E 2.4@-27", _kit.Palette.Brick, _kit.Palette.Roof);
    }

    private void BuildNorthSide()
    {
        _kit.Group("North side");
        _kit.House("Signal box", (-44f, -37f), (8f, 14f), 5.2f, "E 1.8@11, S 1.8@-41, wN 3@-40.5", _kit.Palette.Brick, _kit.Palette.Roof);
        _kit.House("Wagon works", (4f, 20f), (16f, 25f), 5f, "S 4@9 h3.6, W 2.4@20, E 3@21 h3, N 2@16", _kit.Palette.Sheet, _kit.Palette.Roof);
        _kit.Block("Water tower_Metal", (-15f, -11.5f), (15f, 18.5f), 9f, _kit.Palette.Plates);
    }
}
