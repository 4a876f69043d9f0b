namespace Quellor.Content;

/// <summary>Where they come from, and what one buys.</summary>
public sealed partial class Rimeyard
{
    private void PlaceGates()
    {
        _kit.Group("Entrances");
        //        zone         landmark        where                              out    from wave  looks like
        _kit.Gate("East",      "Goods Yard",   new Vector3(54f, 0f, -15.5f),      90f,   1, GateFace.Hangar);
        _kit.Gate("SouthEast", "Coal Road",    new Vector3(43f, 0f, -40f),        180f,  1, GateFace.Yard);
        _kit.Gate("NorthEast", "Forecourt",    new Vector3(46f, 0f, 44f),         0f,    1, GateFace.Garage);
        _kit.Gate("South",     "Engine Shed",  new Vector3(-2f, 0f, -40f),        180f,  2, GateFace.Shed);
        _kit.Gate("North",     "High Road",    new Vector3(-12f, Road, 44f),      0f,    3, GateFace.Culvert);
        _kit.Gate("West",      "Main Tunnel",  new Vector3(-54f, 0f, Line),       270f,  3, GateFace.Tunnel);
        _kit.Gate("NorthWest", "Old Tunnel",   new Vector3(-54f, 0f, 19f),        270f,  5, GateFace.Tunnel);
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        _kit.Station(ArmoryKind.Weapons, new Vector3(48.52f, 0f, -2.22f), 0f);
        _kit.Station(ArmoryKind.Equipment, new Vector3(41.42f, 0f, -4.62f), 180f);
        _kit.Station(ArmoryKind.Support, new Vector3(23.02f, 0f, 9.52f), 270f);
    }
}
