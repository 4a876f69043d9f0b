namespace Quellor;

// A heavy fight has more sounds than there are sources. What is missed least gives way.
public sealed partial class AudioPlayer
{
    /// <summary>Metres within which a blast is heard to its end.</summary>
    private const float NearBlast = 20f;

    /// <summary>What is said of a danger, and where it comes from.</summary>
    private static readonly string[] Warnings =
    [
        "UI/grenade__warn", "UI/lock__", "UI/beep__warn", "UI/alert", "Device/klaxon", "Device/heavy__warning", "Device/drone__beep", "Device/sapper__fuse", "Device/frag__beep",
        "Weapons/mortar__whistle", "Boss/rocketheli__",
    ];

    /// <summary>What tells the player something. All else is the noise of the fight.</summary>
    private static readonly string[] Telling = ["Voice/", "Radio/", "UI/", "Device/", "Boss/", "Enemy/", "Air/", "Cinematic/"];

    /// <summary>Whoever of these speaks is to be understood, as companions and the radio are, which have sources of their own.</summary>
    private const string Friends = "Voice/ally__";

    /// <summary>What is as loud as the player wants voices. All else is as loud as he wants effects.</summary>
    private static readonly string[] Words = [Friends, "Voice/radio__", "Cinematic/entry__chatter", "Radio/squelch__"];

    private readonly bool[] _lasts = new bool[PoolSize];

    private static bool Warns(SoundClip clip) => Begins(clip, Warnings);

    private static bool Speaks(SoundClip clip) => clip.Name.StartsWith(Friends, StringComparison.Ordinal);

    private static float Wanted(SoundClip clip) => Begins(clip, Words) ? GameSettings.RadioVolume : GameSettings.EffectsVolume;

    /// <summary>It has to be heard to its end.</summary>
    private static bool Lasts(SoundClip clip, float distance) =>
        Begins(clip, Telling) || Warns(clip) || (distance < NearBlast && clip.Name.StartsWith("Explosions/", StringComparison.Ordinal));

    private static bool Begins(SoundClip clip, string[] families)
    {
        foreach (var family in families)
            if (clip.Name.StartsWith(family, StringComparison.Ordinal)) return true;
        return false;
    }

    /// <summary>A source that is free, or the one that is missed least: far away, quiet, or nearly over.</summary>
    /// <param name="loudness">Of the new sound, as it is heard.</param>
    /// <returns>Null where the new one itself would be missed least.</returns>
    private SoundSource? Next(SoundClip clip, float distance, float loudness)
    {
        var lasts = Lasts(clip, distance);
        var (chosen, least) = (-1, Missed(loudness, lasts));
        for (var i = 0; i < PoolSize; i++)
        {
            var source = _sources[i];
            if (!source.Playing)
            {
                chosen = i;
                break;
            }

            var left = 1f - source.Time / Math.Max(source.Clip!.Length, 0.01f);
            var heard = source.SpatialBlend > 0f ? source.Volume * source.LoudnessAt(ListenerDistance(source.Transform.Position)) : source.Volume;
            if (Missed(heard * left * left, _lasts[i]) is var missed && missed < least) (chosen, least) = (i, missed);
        }

        if (chosen < 0) return null;
        (_lasts[chosen], _makers[chosen]) = (lasts, default);
        (_sources[chosen].IgnoreFilter, _sources[chosen].IsSpeech) = (Warns(clip), Speaks(clip));
        return _sources[chosen];

        static float Missed(float heard, bool lasts) => lasts ? 100f + heard : heard;
    }
}
