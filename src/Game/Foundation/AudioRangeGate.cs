namespace Quellor;

/// <summary>On phones, holds looping sounds that nobody is near enough to hear.</summary>
[Order(late: 10_000)]
public sealed class AudioRangeGate : Component
{
    /// <summary>Metres beyond the range of a sound; it resumes one metre sooner, so that it doesn't flicker at the edge.</summary>
    private const float Margin = 4f;

    private static readonly List<Entry> Entries = [];
    private static AudioRangeGate? _instance;

    public static bool Gating { get; set; } = true;

    private record struct Entry(SoundSource Source, bool Paused);

    /// <summary>Watches a looping source that has a place.</summary>
    public static void Track(SoundSource? source)
    {
        if (!Device.IsMobile || !source.Exists()) return;
        foreach (var entry in Entries)
            if (entry.Source == source) return;
        Entries.Add(new Entry(source, false));
        if (!_instance.Exists()) _instance = new SceneObject("[AudioRangeGate]").Persist().Add<AudioRangeGate>();
    }

    /// <summary>Whether nothing is left of the sound at its greatest distance.</summary>
    public static bool SilentPastMax(SoundSource source) => source.SpatialBlend >= 0.999f && source.RollOff switch
    {
        RollOff.Linear => true,
        RollOff.Curve => source.RollOffCurve is { Keys: [.., { Time: <= 1.0001f, Value: <= 0.0001f }] },
        _ => false,
    };

    protected override void OnLateUpdate()
    {
        for (var i = Entries.Count - 1; i >= 0; i--)
        {
            var (source, paused) = Entries[i];
            if (source.Exists()) Entries[i] = new Entry(source, paused ? StaysPaused(source) : Pauses(source));
            else Entries.RemoveAt(i);
        }
    }

    private static bool StaysPaused(SoundSource source)
    {
        // Somebody else started it again.
        if (source.Playing) return false;
        if (Gating && source.Running && AudioPlayer.ListenerDistance(source.Transform.Position) >= source.MaxDistance + Margin - 1f) return true;
        source.Resume();
        return false;
    }

    private static bool Pauses(SoundSource source)
    {
        if (!Gating || !source.Loop || !source.Playing || !SilentPastMax(source)) return false;
        if (AudioPlayer.ListenerDistance(source.Transform.Position) <= source.MaxDistance + Margin) return false;
        source.Pause();
        return true;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Entries.Clear();
        (_instance, Gating) = (null, true);
    }
}
