namespace Quellor;

/// <summary>What one hears while the camera tells something.</summary>
public static class CinematicAudio
{
    /// <summary>Seconds from the start of these recordings to their peak.</summary>
    public const float EntryRiserLead = 0.782f, EntryLandLead = 0.124f;

    public static void Zoom(float volume, float pitch = 1f) => AudioPlayer.Cue2D("Cinematic/zoom__whoosh", Sfx.Land, volume, 0.6f, pitch);

    /// <summary>The report comes up beside a film.</summary>
    public static void Report() => Zoom(0.3f, 0.8f);

    public static void Chirp(float volume, float pitch = 1f) => AudioPlayer.Cue2D("Cinematic/data__chirp", Sfx.Beep, volume, 1.4f, pitch);

    public static void LastKill(float volume) => AudioPlayer.Cue2D("Cinematic/lastkill__hit", Sfx.Land, volume, 0.4f);

    /// <summary>Somebody mighty comes; one feels his steps.</summary>
    public static void Arrival(float volume)
    {
        AudioPlayer.Cue2D("Cinematic/arrival__hit", Sfx.Explosion, volume, 0.5f);
        Haptics.BossArrival();
    }

    public static void Heartbeat(float volume) => AudioPlayer.Cue2D("Body/heart__beat", Sfx.Land, volume, 0.45f);

    /// <summary>Somebody reports on the radio, so he gets his turn there.</summary>
    public static void EntryChatter()
    {
        if (SoundBank.Named("Cinematic/entry__chatter") is not { } clip) return;
        if (!RadioVoice.Talk(100, clip.Length, 1f, Play)) Play();

        void Play() => AudioPlayer.Play2D(clip);
    }

    public static void EntryZoom(float volume, float pitch) => AudioPlayer.Cue2D("Cinematic/entry__zoom", Sfx.Land, volume, 0.6f, pitch);

    public static void EntryRiser() => AudioPlayer.Play2D(SoundBank.Named("Cinematic/entry__riser"));

    public static void EntryLand() => AudioPlayer.Play2D(SoundBank.Named("Cinematic/entry__land"));
}
