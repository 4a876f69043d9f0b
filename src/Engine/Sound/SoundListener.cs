namespace Quellor.Engine;

/// <summary>
/// The ear. Positional sources are heard from where the last enabled one is, and without any from the main camera.
/// Volume, pause and muffling hold for everything that is heard, whoever listens.
/// </summary>
public sealed class SoundListener : Component
{
    /// <summary>A cut-off this high muffles nothing.</summary>
    public const float OpenCutoff = 20_000f;

    private const float LowestCutoff = 20f;

    private static readonly List<SoundListener> Ears = [];
    private static readonly Held<float> Filter = Held.Lowest(OpenCutoff);

    [Live]
    public static SoundListener? Current => Ears.Count > 0 ? Ears[^1] : null;

    /// <summary>Where one hears from: the listener, else the main camera, else nowhere, and all is heard as if it were right here.</summary>
    [Live]
    public static Transform? Ear => Current?.Transform ?? Camera.Main?.Transform;

    /// <summary>How loud the player wants everything, 0 to 1.</summary>
    public static float Volume { get; set; } = 1f;

    /// <summary>Who wants everything quieter for a while holds a part of the volume.</summary>
    public static Held<float> Duck { get; } = Held.Factor();

    /// <summary>Volume and ducking together; sources that ignore the volume stay as loud as they are.</summary>
    public static float Loudness => Volume * Duck;

    /// <summary>Holds every sound where it is, save those of sources that ignore it.</summary>
    public static Held<bool> Paused { get; } = Held.Flag();

    /// <summary>In hertz; what lies above it is muffled. In a pause nothing is: one hears the menu then, not the world.</summary>
    public static float Cutoff => Paused ? OpenCutoff : Filter.Value;

    /// <summary>Muffles everything above this frequency until the same owner releases it or is destroyed. The lowest wish wins.</summary>
    public static void HoldFilter(object owner, float cutoff) => Filter.Hold(owner, Math.Max(LowestCutoff, cutoff));

    public static void ReleaseFilter(object owner) => Filter.Release(owner);

    protected override void OnEnabled() => Ears.Add(this);

    protected override void OnDisabled() => Ears.Remove(this);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Ears.Clear();
        Filter.ReleaseAll();
        Paused.ReleaseAll();
        Duck.ReleaseAll();
        Volume = 1f;
    }
}
