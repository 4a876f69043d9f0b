/*
 * Lays out the ground, the edge wall, the store, cover, a gate and an armory station through _kit.
 * BuildPlaces calls it before it closes the map in.
 */
namespace Quellor.Content;

/// <summary>The yard and its house of two storeys.</summary>
public sealed partial class Depot
{
    private void BuildYard()
    {
        _kit.Group("Yard");
        _kit.Land("Sand", (-30f, 30f), (-30f, 30f), 0f, Surfaces.Earth(), 2f, static (x, z) => Color.White.Times(0.8f + 0.3f * Noise.At(x * 0.2f, z * 0.2f)));
        _kit.Wall("Wall edge N", (-30f, 30f), (30f, 30.3f), 5f, (-1.6f, 1.6f, 0f, 3f));                       // a gap for a gate, 3 m high
        _kit.House("Store", (-6f, 6f), (-4f, 4f), 3f, "S 2.4@0, N 1.8@-3, wE 2@0", _kit.Palette.Brick, null);
        // The last rectangle is the opening for the stairs and is repeated in the call below;
        // change both together. The top, 3.25, is also where the stairs end and the upper storey
        // begins.
        _kit.Block("Wood floor", (-6f, 6f), (-4f, 4f), (3f, 3.25f), _kit.Palette.Wood, ((-5f, -0.2f), (1.9f, 3.6f)));
        _kit.Stairs("Wood stair", (-5f, -0.2f), (1.9f, 3.6f), 3.25f, towards: 90f, _kit.Palette.Wood);
        _kit.House("Store upstairs", (-6f, 6f), (-4f, 4f), (3.25f, 6f), "wS 2.4@0", _kit.Palette.Brick, _kit.Palette.Concrete);
        _kit.Cover("12,-8x 14,5z -12,9x -15,-6z");
        _kit.Gate("North", "Barracks", new Vector3(0f, 0f, 30f), @out: 0f, fromWave: 1, GateFace.Garage);
        _kit.Station(ArmoryKind.Weapons, new Vector3(8.02f, 0f, 0.02f), 90f);
    }
}
