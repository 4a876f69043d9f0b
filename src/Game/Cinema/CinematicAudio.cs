namespace Quellor;

/// <summary>What one hears while the camera tells something.</summary>
public static class CinematicAudio
{
    /// <summary>Seconds from the start of these recordings to their peak.</summary>
    public const float EntryRiserLead = 0.782f, EntryLandLead = 0.124f;

    public static void Zoom(float volume, float pitch = 1f) => AudioPlayer.Cue2D("Cinematic/zoom__whoosh", Sfx.Land, volume, 0.6f, pitch);

    public static void Chirp(float volume, float pitch = 1f) => AudioPlayer.Cue2D("Cinematic/data__chirp", Sfx.Beep, volume, 1.4f, pitch);

    public static void LastKill(float volume) => AudioPlayer.Cue2D("Cinematic/lastkill__hit", Sfx.Land, volume, 0.4f);

    public static void Arrival(float volume) => AudioPlayer.Cue2D("Cinematic/arrival__hit", Sfx.Explosion, volume, 0.5f);

    public static void Heartbeat(float volume) => AudioPlayer.Cue2D("Body/heart__beat", Sfx.Land, volume, 0.45f);

    public static void EntryChatter() => AudioPlayer.Play2D(SoundBank.Named("Cinematic/entry__chatter"));

    public static void EntryZoom(float volume, float pitch) => AudioPlayer.Cue2D("Cinematic/entry__zoom", Sfx.Land, volume, 0.6f, pitch);

    public static void EntryRiser() => AudioPlayer.Play2D(SoundBank.Named("Cinematic/entry__riser"));

    public static void EntryLand() => AudioPlayer.Play2D(SoundBank.Named("Cinematic/entry__land"));
}
