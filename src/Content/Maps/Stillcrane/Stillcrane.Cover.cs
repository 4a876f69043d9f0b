/*
 * Sets out what stands about on the site: cover, containers, drums, canisters, crates, supply
 * stations and the gates. The tables hold plain places, and PlaceCover feeds them to the kit,
 * which does the building. The cover strings carry no height, so deck and yard need separate
 * lists. LampPoles is read elsewhere: PlaceLight puts up the poles and PlaceWeather hangs haze at
 * the same spots, so moving a lamp there moves both.
 */
namespace Quellor.Content;

/// <summary>What stands about: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Stillcrane
{
    /// <summary>
    /// An entry such as 13.2,-5.8z has its middle at x 13.2, z -5.8 and lies along z. The list is
    /// placed at Deck height, so a new entry needs floor below it; the last, at x 45.5, is past the
    /// podium's edge at 42 and rests on the hoist deck.
    /// </summary>
    private const string DeckCover = "13,-15.5x 13.2,-5.8z 15,-2x 17.5,-18x 23,-18x 28.5,-16.5z 21.5,-12.8x 26.5,-7z 21.6,1.2x 28,2.5z 16,2.8x 35.5,-15.6z 39.5,-10x 40,2.5z 38.8,-17x 45.5,-1.5z";

    /// <summary>
    /// These are placed without a height, so they keep out of the pit and the podium's outline.
    /// </summary>
    private const string YardCover =
        """
        -30,-22x -24,-26z -38,-23x -46,-20z -50,-27x -13,-33z -6,-36x -20,-37z -28,-32x 5,-31z 9,-38x -5,-45z 8.2,-27.5x -25,-45z -44,-46x -48,-34z -9,-20.4x 2,-6z 0.5,-14.5x -9,-13.5z -12,-4x -24,-12z -27,-4x
        -22,2z -30,1x -47,2z -50,15x -44,20z 3,8x 10,12z -2,11x -16,9z 29,9x 35,8z 15,17x 27,18z 30,28x 36,34z 44,27x 46,14z 45,38x 4,33z -2,39x 12,39z 22,39x -5,29z -28,20x -22,26z -25,32x -44,37z -46,29x -34,40z
        45,-9x 43.5,-20z 46,-27x 42,-30z 44,-36x 41,-42z 46,-46x
        """;

    private static readonly (float X, float Z)[] LampPoles = [(-27f, -28f), (-8f, -17f), (8f, 8f), (-24f, 16f), (-46f, -15f), (24f, 22f), (44f, 20f), (-7f, -47f), (44.8f, -25.4f)];

    /// <summary>
    /// The third number is the ground a drum stands on. The last three lie within PitX and PitZ and
    /// need Floor; they also keep clear of the haul ramp between z -40 and -35.
    /// </summary>
    private static readonly (float X, float Z, float Floor)[] Drums = [(29.4f, -12.6f, 0f), (30.2f, -13.2f, 0f), (24.2f, -12.8f, 0f), (23f, 27.4f, 0f), (23.6f, 28.2f, 0f), (21f, -42f, Floor), (34f, -28.4f, Floor), (16f, -33f, Floor)];

    private static readonly (float X, float Z)[] Canisters = [(-21.2f, -8.2f), (-16.4f, -19.4f), (-22f, -19.2f), (-16.2f, -8.4f), (-34.6f, 5.4f), (9.2f, 30.8f)];

    private static readonly (float X, float Z)[] CrateStacks = [(-36f, -12f), (-14f, -40f), (5f, 24f), (33f, 20f), (-50.6f, 6f), (44.6f, 7f), (-30.6f, 15f), (24f, 34f)];

    private void PlaceCover()
    {
        _kit.Group("Stock");
        _kit.Cover(DeckCover, Deck, SiteCover.Blocks(_kit.Palette), SiteCover.Boards(_kit.Palette), SiteCover.Blocks(_kit.Palette));
        _kit.Cover(YardCover);
        _kit.Containers("-20,-30.5x -47.6,-40z 36.5,40z -10,4x");
        foreach (var (x, z, floor) in Drums) _kit.Drum(x, z, floor);
        foreach (var (x, z) in Canisters) _kit.Canister(x, z);
        foreach (var (x, z) in CrateStacks) _kit.CrateStack(x, z);
    }

    private void PlaceStations()
    {
        _kit.Group("Supplies");
        _kit.Station(ArmoryKind.Weapons, new Vector3(30.22f, Deck, -5.02f), 270f);
        _kit.Station(ArmoryKind.Equipment, new Vector3(27.42f, Deck, -10.62f), 180f);
        _kit.Station(ArmoryKind.Support, new Vector3(14.82f, 0f, -4.62f), 0f);
    }

    private void PlaceGates()
    {
        // Places and heights match the openings that BuildSite cuts: the east gate at z 2 on Deck
        // belongs to the gap from z 0.4 to 3.6. Move a gate and its opening together.
        _kit.Group("Entrances");
        //        zone         landmark         where                                    out    from wave  looks like
        _kit.Gate("East",      "Hoist Deck",    new Vector3(East + 0.012f, Deck, 2f),    90f,   1, Pale(GateFace.Stairwell));
        _kit.Gate("NorthEast", "Crane Base",    new Vector3(31f, 0f, North),             0f,    1, Pale(GateFace.Yard));
        _kit.Gate("North",     "Silo Yard",     new Vector3(2f, 0f, North),              0f,    1, Pale(GateFace.Shed));
        _kit.Gate("South",     "Pile Ramp",     new Vector3(8f, 0f, South - 0.012f),     180f,  1, Pale(GateFace.Garage));
        _kit.Gate("SouthEast", "Sump Culvert",  new Vector3(30f, Floor, South - 0.012f), 180f,  2, Pale(GateFace.Culvert));
        _kit.Gate("SouthWest", "Wash Bay",      new Vector3(-34f, 0f, South - 0.012f),   180f,  3, Pale(GateFace.Hangar));
        _kit.Gate("West",      "Main Road",     new Vector3(West, 0f, -12f),             270f,  4, Pale(GateFace.Yard));
    }

    /// <summary>In flat light, whoever comes out shows only before a pale wall.</summary>
    private static GateFace Pale(GateFace face) => face with { Shell = static palette => palette.Plaster };
}
