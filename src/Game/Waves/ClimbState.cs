using System.Text.Json.Serialization;

namespace Quellor;

/// <summary>Where a saved run stood.</summary>
public struct ClimbState
{
    public const int CurrentVersion = 1;

    public int version;
    public int wave;
    public int wavesCleared;

    /// <summary>Bit i: milestone i (wave 30 + 10 i) was reached.</summary>
    public int milestoneMask;

    public float runSeconds;

    [JsonIgnore]
    public readonly bool IsValid => version == CurrentVersion && wave is >= 1 and <= 100 && wavesCleared is >= 0 and <= 99;

    [JsonIgnore]
    public readonly int ResumeWave => wavesCleared >= 99 ? ClimbTuning.FinalWave : Math.Max(wavesCleared + 1, 1);
}
