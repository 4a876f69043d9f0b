namespace Quellor;

/// <summary>What the player has chosen for picture and effects. Null leaves a part to the level.</summary>
public sealed record PlayerQuality
{
    /// <summary>0 leaves it to the machine.</summary>
    public int Tier { get; init; }

    /// <summary>0 leaves it to the level.</summary>
    public int RenderPct { get; init; }

    /// <summary>0 leaves it to the level.</summary>
    public int MapDetail { get; init; }

    /// <summary>0 for no limit; null leaves it to the machine.</summary>
    public int? FrameCap { get; init; }

    public int? Shadows { get; init; }

    public bool? Post { get; init; }

    public bool? AntiAliasing { get; init; }

    /// <summary>All that falls and blows; without it only the least.</summary>
    public bool FogWeather { get; init; } = true;

    public bool? LowEffects { get; init; }

    public bool? MuzzleLights { get; init; }

    public bool? WorldShells { get; init; }

    public bool? BarrelSmoke { get; init; }

    public bool? DroppedMags { get; init; }

    public bool? BlastScreenFx { get; init; }

    public bool? EarRinging { get; init; }

    public float? BlastShake { get; init; }
}
