namespace Quellor.Engine;

/// <summary>How a positional sound gets quieter with distance.</summary>
public enum RollOff
{
    /// <summary>Half as loud at twice the distance; never quite silent.</summary>
    Natural,

    /// <summary>Evenly down to silence at the greatest distance.</summary>
    Linear,

    /// <summary>By <see cref="SoundSource.RollOffCurve"/>: loudness over the share of the greatest distance.</summary>
    Curve,
}
