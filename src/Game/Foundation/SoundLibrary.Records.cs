namespace Quellor;

public sealed partial class SoundLibrary
{
    /// <summary>Takes of one sound.</summary>
    public sealed record ClipSet(string key, params SoundClip[] clips);

    /// <summary>The recorded form of an effect, for the pitches it is asked at.</summary>
    /// <param name="far">Heard from a distance; may be empty.</param>
    public sealed record SfxMap(Sfx sfx, string[] near, string[] far, float volume = 1f, float minPitch = 0.7f, float maxPitch = 1.4f);

    public sealed record KeyTrim(string key, float volume = 1f);

    /// <summary>Another sound that serves an effect when it is asked for at these pitches.</summary>
    /// <param name="pitch">The pitch at which the clips are really played.</param>
    public sealed record PitchBend(Sfx sfx, float minPitch, float maxPitch, string key, float pitch = 1f, float volume = 1f);

    /// <summary>The keys of a family of guns.</summary>
    public sealed record GunVoice(string id, string near, string far, string magOut, string magIn, string bolt, string supp, string suppFar, float volume = 1f);

    /// <summary>Gives a weapon its voice.</summary>
    /// <param name="soundPitchAtBuild">The weapon's sound pitch when this was tuned; a later change bends the voice.</param>
    public sealed record WeaponVoice(string weapon, string gun, float pitch = 1f, float volume = 1f, float soundPitchAtBuild = 1f);
}
