namespace Quellor.Engine;

public enum QualityLevel
{
    /// <summary>For machines without a GPU.</summary>
    Software,

    Low,
    Medium,
    High,
    Ultra,
}

/// <summary>All that a picture may cost. <see cref="Of"/> has what belongs together; <c>with</c> changes single things.</summary>
public sealed record PictureQuality
{
    public QualityLevel Level { get; init; }

    /// <summary>Share of the window's pixels in each direction that the world is drawn with.</summary>
    public float Scale { get; init; }

    /// <summary>Pixels a side of the sun's shadow maps; 0 for no shadows.</summary>
    public int ShadowSize { get; init; }

    /// <summary>Metres around the camera that have shadows.</summary>
    public float ShadowDistance { get; init; }

    /// <summary>A second shadow map for what is near.</summary>
    public bool SharpShadows { get; init; }

    public float SharpShadowDistance { get; init; }

    /// <summary>Rooms and alleys get less light from the sky.</summary>
    public bool SkyShade { get; init; }

    /// <summary>Darker corners and contacts.</summary>
    public bool CornerShade { get; init; }

    /// <summary>Hard shadow edges, no reflections, no relief.</summary>
    public bool Fast { get; init; }

    /// <summary>Smooth surfaces show the sun and lamps.</summary>
    public bool Highlights { get; init; }

    /// <summary>Smoke and fire fade out where they meet solid things.</summary>
    public bool SoftParticles { get; init; }

    public bool Bloom { get; init; }

    public bool SmoothEdges { get; init; }

    /// <summary>How often each pixel looks where edges run through it.</summary>
    public int Samples { get; init; }

    /// <summary>How plainly surfaces show what is finer than their own picture; 0 to spare the look-ups.</summary>
    public float Grain { get; init; }

    /// <summary>Below 1, simpler meshes come nearer; 1 uses them only where nobody can tell, and above it they stay farther still.</summary>
    public float Detail { get; init; }

    /// <summary>The same for what whoever looks wears and carries.</summary>
    public float OwnDetail { get; init; }

    /// <summary>Percent over what a scene asks for: a plainer picture looks less flat with it.</summary>
    public float Contrast { get; init; }

    public float Saturation { get; init; }

    /// <summary>Factors on the light from the sky and all around.</summary>
    public float AmbientSaturation { get; init; } = 1f;

    public float AmbientBrightness { get; init; } = 1f;

    /// <summary>Metres: rigid things that are smaller than this cast no shadow, but for what is drawn together with its neighbours.</summary>
    public float SmallestCaster { get; init; }

    /// <summary>Things with <see cref="ShadowMode.Minor"/> cast shadows too.</summary>
    public bool MinorShadows { get; init; } = true;

    public static PictureQuality Of(QualityLevel level)
    {
        var (scale, shadowSize, shadowDistance) = level switch
        {
            QualityLevel.Software => (0.444f, 1024, 48f),
            QualityLevel.Low => (0.75f, 1024, 48f),
            QualityLevel.Medium => (0.8f, 2048, 64f),
            QualityLevel.High => (1f, 2048, 80f),
            _ => (1f, 4096, 110f),
        };
        var detail = level switch { QualityLevel.Software => 0.17f, QualityLevel.Low => 0.6f, QualityLevel.Ultra => 2f, _ => 1f };
        return new PictureQuality
        {
            Level = level,
            Scale = scale,
            ShadowSize = shadowSize,
            ShadowDistance = shadowDistance,
            SharpShadows = level >= QualityLevel.Medium,
            SharpShadowDistance = 24f,
            SkyShade = true,
            CornerShade = level >= QualityLevel.High,
            Fast = level <= QualityLevel.Low,
            Highlights = level >= QualityLevel.Low,
            SoftParticles = level >= QualityLevel.Medium,
            Bloom = level >= QualityLevel.Low,
            SmoothEdges = level >= QualityLevel.Medium,
            Samples = level switch { QualityLevel.Software or QualityLevel.Low => 1, QualityLevel.Medium => 2, _ => 4 },
            Grain = level switch { <= QualityLevel.Low => 0f, QualityLevel.Medium => 0.5f, QualityLevel.High => 1f, _ => 1.7f },
            Detail = detail,
            OwnDetail = level == QualityLevel.Software ? 0.07f : detail,
        };
    }
}
