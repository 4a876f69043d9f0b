namespace Quellor;

/// <summary>The match loop of a map: breaks, waves, pushes. The host runs it, everybody sees its state.</summary>
[Pending("Wave loop and phases")]
public sealed partial class WaveDirector : NetworkComponent
{
    public static WaveDirector? I { get; private set; }

    public int CurrentWave => 0;

    public int CurveWave => CurrentWave;

    public WavePhase Phase => WavePhase.Waiting;
}
