namespace Quellor;

/// <summary>The moment at which the squad gets out, for whoever tells it.</summary>
public static class ExtractionEvents
{
    /// <summary>Once on every peer, with all that its film needs.</summary>
    public static Signal<Boarding> Boarded { get; } = new();

    /// <summary>The last film has the camera.</summary>
    public static bool OutroActive { get; internal set; }

    /// <param name="Zone">Where the helicopter stands.</param>
    /// <param name="Heading">The way it flies, over the ground.</param>
    /// <param name="Cast">Who is seen to run and ride.</param>
    public readonly record struct Boarding(Vector3 Zone, Vector3 Heading, ExtractionHelicopter? Helicopter, ExtractionCast Cast);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => OutroActive = false;
}
