namespace Quellor.Content;

/// <summary>Long low sun from over the sea, warm lamps, haze that smells of salt.</summary>
public sealed partial class Zirodidez
{
    private void PlaceLight()
    {
        _kit.Group("Lights");
        foreach (var (x, z) in LampPoles) _kit.LampPole(x, z, 8f, Look.YawOf(new Vector3(-3f - x, 0f, 4f - z)), z < -34f ? Quay : 0f);
        _kit.WallLamp(new Vector3(-2f, 3f, -9.62f), 180f);
        _kit.WallLamp(new Vector3(-5.5f, 3f, 1.62f), 0f);
        _kit.Mood("Dusk", MoodPresets.All());
    }
}
