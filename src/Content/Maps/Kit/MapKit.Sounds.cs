namespace Quellor.Content;

/// <summary>What is heard at a place of the map, beside what is heard everywhere.</summary>
internal sealed partial class MapKit
{
    /// <param name="key">Of a recording without beginning or end.</param>
    /// <param name="far">Metres from which on it is silent.</param>
    public void Sound(string key, Vector3 at, float volume, float far = 26f)
    {
        var place = new SceneObject("Sound", _group);
        place.Transform.Position = at;
        place.Add<AmbientLoop>(sound => (sound.key, sound.volume, sound.near, sound.far, sound.Effort) = (key, volume, far * 0.1f, far, 1f));
    }
}
