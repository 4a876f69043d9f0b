namespace Quellor.Content;

/// <summary>Main Street and the houses along it: cafe, hotel, garage and bazaar.</summary>
public sealed partial class Dustline
{
    private const float CafeRoof = 3.59f, GarageRoof = 3.34f;

    private void BuildMainStreet()
    {
        _kit.Group("Downtown");
        _kit.House("Cafe", (-4f, 11f), (-9f, 0.5f), 3.29f, "N 2@3, S 1.8@7.6, E 1.8@-6, wN 2.4@7.5, wN 1.6@-1.5", _kit.Palette.Plaster, _kit.Palette.Roof);
        RoofEdge("Cafe", (-4f, 11f), (-9f, 0.5f), CafeRoof, 0.6f, ('S', 3.2f, 5f));
        _kit.Steps("Stone stair", (-4f, 3.2f), (-10.8f, -9f), CafeRoof, towards: 90f, _kit.Palette.Plaster);
        _kit.Block("Stone stair top", (3.2f, 5f), (-10.8f, -9f), CafeRoof, _kit.Palette.Plaster);
        _kit.Costly(new Vector3(-4f, 0.4f, -10.8f), new Vector3(11f, 4.6f, 0.5f));

        _kit.House("Hotel", (-13f, -4.5f), (-14f, 0.5f), 3.3f, "N 2@-8.5, W 1.8@-9, S 1.8@-6.5", _kit.Palette.Brick, _kit.Palette.Concrete);
        _kit.House("Hotel upstairs", (-13f, -4.5f), (-14f, 0.5f), (3.6f, 6.6f), "wN 1.2@-11, wN 1.2@-8.7, wN 1.2@-6.4, wW 1.2@-10, wW 1.2@-6.6, wW 1.2@-3.2", _kit.Palette.Brick, _kit.Palette.Roof);

        _kit.House("Garage", (-28f, -16.5f), (-19f, 0f), 3.04f, "N 4@-22 h2.7, E 2.4@-14, W 1.8@-4, S 3@-24 h2.7", _kit.Palette.Plaster, _kit.Palette.Roof);
        RoofEdge("Garage", (-28f, -16.5f), (-19f, 0f), GarageRoof, 0.6f, ('W', -10f, -8.2f));
        _kit.Steps("Stone stair", (-29.8f, -28f), (-17f, -10f), GarageRoof, towards: 0f, _kit.Palette.Plaster);
        _kit.Block("Stone stair top", (-29.8f, -28f), (-10f, -8.2f), GarageRoof, _kit.Palette.Plaster);
        _kit.Costly(new Vector3(-29.8f, 0.4f, -19f), new Vector3(-16.5f, 4.4f, 0f));

        _kit.House("Houses SW", (-43f, -33f), (-16f, 0f), 4f, "N 1.8@-38, E 1.8@-5, S 1.8@-36", _kit.Palette.Brick, _kit.Palette.Roof);
        _kit.House("Depot", (-7f, 9f), (-38f, -24f), 5f, "W 3@-28 h3, N 2.4@4, S 2.4@-3", _kit.Palette.Plaster, _kit.Palette.Roof);
        _kit.House("Bazaar", (-12f, 9f), (10f, 20f), 4f, "S 3@-7 h3, S 3@4 h3, N 2.4@-2, E 2@15, W 2@16", _kit.Palette.Brick, _kit.Palette.Roof, ((-9f, -6f), (13f, 16f)), ((2f, 5f), (13.5f, 16.5f)));
    }
}
