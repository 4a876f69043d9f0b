namespace Quellor;

/// <summary>Follows the local player through a match: counts, experience, promotions, and the record for the report.</summary>
[Pending("Match progression tracker")]
public sealed partial class ProgressionTracker : Component
{
    public static ProgressionTracker? I { get; private set; }

    public int Kills { get; private set; }

    public RunSummary? FinishRun(string scene, int waveReached) => null;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => I = null;
}
