/*
 * Reads volumes and the subtitle switch from Options at each request, while the listener's own
 * volume has to be pushed to it.
 */
namespace Quellor;

/// <summary>How loud everything is, from 0 to 1.</summary>
public static partial class GameSettings
{
    public static float EffectsVolume => Options.EffectsVolume;

    public static float MusicVolume => Options.MusicVolume;

    /// <summary>Voices and radio.</summary>
    public static float RadioVolume => Options.RadioVolume;

    /// <summary>Captions of voices.</summary>
    public static bool Subtitles => Options.Subtitles;

    public static void SetVolume(float part)
    {
        Options.MasterVolume.Set(part);
        ApplyVolume();
    }

    public static void SetSubtitles(bool on) => Options.Subtitles.Set(on);

    /// <summary>
    /// Load calls this too, so the listener gets its volume without waiting for SetVolume.
    /// </summary>
    private static void ApplyVolume() => SoundListener.Volume = MatchConfig.masterVolume;
}
