namespace Quellor;

/// <summary>What belongs to a clip beside its samples, and how a near sound is heard from afar.</summary>
public static partial class SoundBank
{
    /// <summary>Near recordings that no table pairs with their far ones.</summary>
    private static readonly (string Near, string[] Far)[] NamedFar =
    [
        ("Explosions/claymore__near", ["Explosions/explosion__far", "Explosions/explosion__farmine", "Explosions/explosion__farcannon"]),
    ];

    private static readonly Dictionary<SoundClip, string[]> FarOf = [];
    private static bool _farIndexed;
    private static Tagged _pending;

    private readonly record struct Tagged(SoundClip? Clip, SoundClip? Far, float Pitch, float Volume, long Frame);

    /// <summary>Says how a clip is to be played, to whoever plays it in this frame or the next.</summary>
    public static void Tag(SoundClip clip, float pitch, float volume, SoundClip? far) => _pending = new Tagged(clip, far, pitch, volume, Clock.Frame);

    /// <summary>Takes what was said of this clip; false, and plain values, when nothing fresh was.</summary>
    public static bool TakeTag(SoundClip? clip, out float pitch, out float volume, out SoundClip? far)
    {
        if (clip is not null && _pending.Clip == clip && Clock.Frame - _pending.Frame <= 1)
        {
            (pitch, volume, far) = (_pending.Pitch, _pending.Volume, _pending.Far);
            _pending = default;
            return true;
        }

        (pitch, volume, far) = (1f, 1f, FarFor(clip));
        return false;
    }

    /// <summary>How a near recording sounds from afar, or null.</summary>
    public static SoundClip? FarFor(SoundClip? near)
    {
        if (near is null || Lib is not { } library) return null;
        if (!_farIndexed) IndexFar(library);
        return FarOf.TryGetValue(near, out var keys) ? library.Pick(keys) : null;
    }

    private static void IndexFar(SoundLibrary library)
    {
        _farIndexed = true;
        foreach (var map in library.sfx)
        {
            if (map.far.Length == 0) continue;
            foreach (var key in map.near)
                foreach (var clip in library.Clips(key) ?? []) FarOf[clip] = map.far;
        }

        foreach (var gun in library.guns)
        {
            if (gun.far.Length == 0) continue;
            string[] far = [gun.far];
            foreach (var clip in library.Clips(gun.near) ?? []) FarOf.TryAdd(clip, far);
        }

        foreach (var (near, far) in NamedFar)
            foreach (var clip in library.Clips(near) ?? []) FarOf.TryAdd(clip, far);
    }
}
