namespace Quellor;

/// <summary>Where a run may begin later than at wave 1, and what that is worth.</summary>
public sealed class CheckpointTuning
{
    public int[] waves =    [10, 20, 30, 40, 50, 60, 70, 80, 90];

    /// <summary>Money at the start.</summary>
    public int[] cash =     [1000, 2000, 3000, 4000, 5000, 6000, 7000, 8000, 9000];

    /// <summary>Share of a wave's experience.</summary>
    public float[] waveXp = [0.95f, 0.9f, 0.85f, 0.8f, 0.75f, 0.7f, 0.65f, 0.6f, 0.55f];

    /// <summary>Seconds to buy a kit before the first wave.</summary>
    public float firstBreakSeconds = 60f;
}
