/*
 * Hangs cables, sets lamps and hands the dusk mood to the kit.
 */
namespace Quellor.Content;

/// <summary>Long low sun from over the sea, warm lamps, haze that smells of salt.</summary>
public sealed partial class Zirodidez
{
    /// <summary>
    /// The first four runs share their ends over the yard wall's corners and lead on to the hall's
    /// south front, so a moved corner has to be changed in both neighbours. The last starts at a
    /// leg of the lamp tower.
    /// </summary>
    private static readonly (Vector3 From, Vector3 To, float Sag)[] Cables =
    [
        (new Vector3(-26.15f, 7.8f, 14.15f), new Vector3(-26.15f, 7.8f, -22.15f), 1.1f), (new Vector3(-26.15f, 7.8f, -22.15f), new Vector3(20.15f, 7.8f, -22.15f), 1.1f),
        (new Vector3(20.15f, 7.8f, -22.15f), new Vector3(20.15f, 7.8f, 6.2f), 1.1f), (new Vector3(20.15f, 7.8f, 6.2f), new Vector3(14.8f, 8.4f, 17.9f), 1.1f),
        (new Vector3(-26.15f, 7.8f, 14.15f), new Vector3(-23.8f, 8.4f, 17.9f), 1.1f), (new Vector3(-43.34f, 13.5f, 17.84f), new Vector3(-26.15f, 7.9f, 14.15f), 1.1f),
    ];

    private void PlaceLight()
    {
        _kit.Group("Lights");
        // Poles turn towards the point (-3, 4). South of z -34 they are raised to the quay,
        // whatever their x, so such a pole has to stand between x -37 and 29.
        foreach (var (x, z) in LampPoles) _kit.LampPole(x, z, 8f, Look.YawOf(new Vector3(-3f - x, 0f, 4f - z)), z < -34f ? Quay : 0f);
        _kit.Wires(0.035f, Cables);
        _kit.WallLamp(new Vector3(-2f, 3.12f, -9.62f), 180f);
        _kit.WallLamp(new Vector3(-5.5f, 3f, 1.62f), 0f);
        Atmosphere.Indoors = 0.74f;
        _kit.Mood("Dusk", MoodPresets.All());
    }
}
