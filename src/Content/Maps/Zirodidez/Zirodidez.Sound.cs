namespace Quellor.Content;

/// <summary>Surf along the quay, wind, the boiler's valve in the hall, and the horn of the ship at anchor.</summary>
public sealed partial class Zirodidez
{
    private static void PlaceSounds()
    {
        var harbour = new SceneObject("Harbour sounds").Add<AmbientAudio>();
        harbour.seaPoints = [new(-34f, SeaLevel, -49f), new(-8f, SeaLevel, -58f), new(24f, SeaLevel, -49f)];
        harbour.hissPoints = [new(13f, 4f, 32f)];
        harbour.hornPoint = new Vector3(78f, 8f, -168f);
    }
}
