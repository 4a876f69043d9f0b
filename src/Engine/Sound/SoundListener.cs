namespace Quellor.Engine;

/// <summary>
/// The ear. Positional sources are heard from where the last enabled one is, and without any from the main camera.
/// Volume, pause and muffling hold for everything that is heard, whoever listens.
/// </summary>
public sealed class SoundListener : Component
{
    /// <summary>A cut-off this high muffles nothing.</summary>
    public const float OpenCutoff = 20_000f;

    private static readonly List<SoundListener> Ears = [];
    private static readonly Dictionary<object, float> Filters = [];

    [Live]
    public static SoundListener? Current => Ears.Count > 0 ? Ears[^1] : null;

    /// <summary>Where one hears from: the listener, else the main camera, else nowhere, and all is heard as if it were right here.</summary>
    [Live]
    public static Transform? Ear => Current?.Transform ?? Camera.Main?.Transform;

    /// <summary>0 to 1; sources that ignore it stay as loud as they are.</summary>
    public static float Volume { get; set; } = 1f;

    /// <summary>Holds every sound where it is, save those of sources that ignore it.</summary>
    public static bool Paused { get; set; }

    /// <summary>In hertz; what lies above it is muffled.</summary>
    public static float Cutoff { get; private set; } = OpenCutoff;

    /// <summary>Muffles everything above this frequency until the same owner releases it. The lowest wish wins.</summary>
    public static void HoldFilter(object owner, float cutoff)
    {
        Filters[owner] = cutoff;
        Settle();
    }

    public static void ReleaseFilter(object owner)
    {
        if (Filters.Remove(owner)) Settle();
    }

    protected override void OnEnabled() => Ears.Add(this);

    protected override void OnDisabled() => Ears.Remove(this);

    private static void Settle()
    {
        Cutoff = OpenCutoff;
        foreach (var wish in Filters.Values) Cutoff = Math.Clamp(wish, 20f, Cutoff);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Ears.Clear();
        Filters.Clear();
        (Volume, Paused, Cutoff) = (1f, false, OpenCutoff);
    }
}
