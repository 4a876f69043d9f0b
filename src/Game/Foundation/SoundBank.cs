namespace Quellor;

/// <summary>
/// Turns the wish for a sound into a clip: a recording of the <see cref="SoundLibrary"/> if there is one, else a synthesised voice.
/// What else belongs to a recording (its loudness, pitch, and how it sounds from afar) travels as a tag to whoever plays it next.
/// </summary>
public static partial class SoundBank
{
    /// <summary>Whether recordings are used at all; read at the start.</summary>
    public static bool RecordedEnabled { get; private set; } = true;

    /// <summary>The recordings, or null without any.</summary>
    public static SoundLibrary? Lib => RecordedEnabled ? SoundLibrary.I : null;

    /// <summary>The clip of an effect that is about to be played at this pitch.</summary>
    public static SoundClip Get(Sfx effect, float pitch = 1f)
    {
        if (Lib is not { } library) return Synth(effect);
        if (library.Map(effect) is { } map && map.minPitch <= pitch && pitch <= map.maxPitch && library.Pick(map.near) is { } near)
        {
            Tag(near, 1f, map.volume, map.far.Length > 0 ? library.Pick(map.far) : null);
            return near;
        }

        if (library.Bend(effect, pitch) is { } bend && library.Pick(bend.key) is { } bent)
        {
            Tag(bent, bend.pitch / Math.Max(pitch, 0.05f), bend.volume * Trim(bend.key), null);
            return bent;
        }

        return Synth(effect);
    }

    /// <summary>How loud the recordings of a key are played.</summary>
    public static float Trim(string key) => Lib?.Trim(key) ?? 1f;

    /// <summary>Any recording of a key, or null.</summary>
    public static SoundClip? Named(string? key) => Lib?.Pick(key);

    /// <summary>The recording of a key that carries this number, counted from 0.</summary>
    public static SoundClip? NamedAt(string key, int index)
    {
        if (index < 0 || Lib?.Clips(key) is not { } clips) return null;
        foreach (var clip in clips)
            if (clip.Name.Length > 4 && clip.Name[^4..^2] == "__" && int.TryParse(clip.Name.AsSpan(^2..), out var number) && number == index + 1) return clip;
        return null;
    }

    /// <summary>The shot of a weapon.</summary>
    public static SoundClip Gun(WeaponData? weapon, bool suppressed = false)
    {
        if (Lib is not { } library || weapon is null || library.VoiceFor(weapon, out var pitch, out var volume) is not { } voice) return SynthGun(weapon);
        var quiet = suppressed ? library.Pick(voice.supp) : null;
        if ((quiet ?? library.Pick(voice.near)) is not { } shot) return SynthGun(weapon);
        Tag(shot, pitch, volume * voice.volume, library.Pick(quiet is null ? voice.far : voice.suppFar));
        return shot;
    }

    public static bool HasRecordedSuppressed(WeaponData? weapon) => Lib?.VoiceFor(weapon, out _, out _) is { } voice && Lib.Has(voice.supp);

    /// <summary>A sound of the weapon's mechanism, bent half as far as its shots.</summary>
    public static SoundClip Mech(WeaponData? weapon, GunMech kind)
    {
        if (Lib is not { } library || library.VoiceFor(weapon, out var pitch, out _) is not { } voice || library.Pick(KeyOf(voice, kind)) is not { } clip)
            return Get(FallbackOf(kind));
        Tag(clip, 1f + (pitch - 1f) * 0.5f, 1f, null);
        return clip;
    }

    private static string KeyOf(SoundLibrary.GunVoice voice, GunMech kind) => kind switch
    {
        GunMech.MagOut => voice.magOut,
        GunMech.MagIn => voice.magIn,
        GunMech.Bolt => voice.bolt,
        _ => "",
    };

    private static Sfx FallbackOf(GunMech kind) => kind switch
    {
        GunMech.MagOut => Sfx.MagOut,
        GunMech.MagIn => Sfx.MagIn,
        GunMech.Bolt => Sfx.BoltRack,
        GunMech.ShellIn => Sfx.ShellIn,
        _ => Sfx.DryFire,
    };

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        SynthClips.Clear();
        GunClips.Clear();
        FarOf.Clear();
        _farIndexed = false;
        _pending = default;
        RecordedEnabled = Preferences.GetInt("zorvik.recordedAudio", 1) != 0;
    }
}
