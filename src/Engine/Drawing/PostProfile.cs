namespace Quellor.Engine;

/// <summary>What happens to the finished picture. Null leaves a value to the volumes below.</summary>
public sealed record PostProfile
{
    /// <summary>Steps of exposure: +1 doubles the light.</summary>
    public float? Exposure { get; set; }

    /// <summary>-100 to 100.</summary>
    public float? Contrast { get; set; }

    /// <summary>-100 (grey) to 100.</summary>
    public float? Saturation { get; set; }

    /// <summary>-100 (cold) to 100 (warm).</summary>
    public float? Warmth { get; set; }

    /// <summary>Multiplied with the light.</summary>
    public Color? Filter { get; set; }

    /// <summary>Factors on red, green and blue of dark parts; w is added to all. Neutral is (1, 1, 1, 0), as for the four below.</summary>
    public Vector4? Shadows { get; set; }

    public Vector4? Highlights { get; set; }

    /// <summary>Raises black.</summary>
    public Vector4? Lift { get; set; }

    /// <summary>Brightens the middle.</summary>
    public Vector4? Gamma { get; set; }

    /// <summary>Stretches white.</summary>
    public Vector4? Gain { get; set; }

    /// <summary>Hue that dark parts lean to; middle grey for none.</summary>
    public Color? SplitShadows { get; set; }

    public Color? SplitHighlights { get; set; }

    /// <summary>-100 to 100: where dark parts end.</summary>
    public float? SplitBalance { get; set; }

    /// <summary>Strength of the glow around bright things.</summary>
    public float? Bloom { get; set; }

    /// <summary>Brightness from which things glow; white paper in the sun has about 1.</summary>
    public float? BloomThreshold { get; set; }

    /// <summary>0 keeps the glow close, 1 lets it reach far.</summary>
    public float? BloomSpread { get; set; }

    /// <summary>0 to 1.</summary>
    public float? Vignette { get; set; }

    public float? VignetteSmoothness { get; set; }

    public Color? VignetteColor { get; set; }

    /// <summary>0 to 1.</summary>
    public float? Grain { get; set; }

    /// <summary>0 to 1.</summary>
    public float? ChromaticAberration { get; set; }

    /// <summary>Metres from which things begin to blur.</summary>
    public float? FocusStart { get; set; }

    /// <summary>Metres from which they are as blurred as they get.</summary>
    public float? FocusEnd { get; set; }

    /// <summary>Strength of the blur, 0 for none, 1 for a strong one.</summary>
    public float? FocusRadius { get; set; }
}
