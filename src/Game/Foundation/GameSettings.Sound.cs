namespace Quellor;

/// <summary>How loud everything is.</summary>
public static partial class GameSettings
{
    private const string EffectsVolumeKey = P + "effectsVolume";
    private const string MusicVolumeKey = "zorvik.musicVolume";

    private static float _effectsVolume = -1f;
    private static float _musicVolume = -1f;

    /// <summary>Voices and radio, 0 to 1.</summary>
    public static float RadioVolume = 1f;

    /// <summary>Captions of voices.</summary>
    public static bool Subtitles;

    public static float EffectsVolume => _effectsVolume >= 0f ? _effectsVolume : _effectsVolume = Part(EffectsVolumeKey);

    public static float MusicVolume => _musicVolume >= 0f ? _musicVolume : _musicVolume = Part(MusicVolumeKey);

    public static void SetVolume(float part)
    {
        MatchConfig.masterVolume = Maths.Clamp01(part);
        ApplyVolume();
        SaveF("zorvik.masterVolume", MatchConfig.masterVolume);
    }

    public static void SetEffectsVolume(float part)
    {
        _effectsVolume = Maths.Clamp01(part);
        SaveF(EffectsVolumeKey, _effectsVolume);
    }

    public static void SetMusicVolume(float part)
    {
        _musicVolume = Maths.Clamp01(part);
        SaveF(MusicVolumeKey, _musicVolume);
    }

    public static void SetRadioVolume(float part)
    {
        RadioVolume = Maths.Clamp01(part);
        SaveF(P + "radioVolume", RadioVolume);
    }

    public static void SetSubtitles(bool on)
    {
        Subtitles = on;
        SaveFlag(P + "subtitles", on);
    }

    private static void LoadSound()
    {
        MatchConfig.masterVolume = Part("zorvik.masterVolume", MatchConfig.masterVolume);
        RadioVolume = Part(P + "radioVolume");
        Subtitles = GetBool(P + "subtitles", false);
        _effectsVolume = _musicVolume = -1f;
        ApplyVolume();
    }

    private static void ResetSound() => (_effectsVolume, _musicVolume, RadioVolume, Subtitles) = (-1f, -1f, 1f, false);

    private static void ApplyVolume() => SoundListener.Volume = MatchConfig.masterVolume;
}
