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

/// <summary>What the picture may cost. Changes count from the next frame on; <see cref="Use"/> sets everything at once.</summary>
public static class RenderQuality
{
    /// <summary>Share of the window's pixels in each direction that the world is drawn with.</summary>
    public static float Scale { get; set; }

    /// <summary>Pixels a side of the sun's shadow maps; 0 for no shadows.</summary>
    public static int ShadowSize { get; set; }

    /// <summary>Metres around the camera that have shadows.</summary>
    public static float ShadowDistance { get; set; }

    /// <summary>A second shadow map for what is near.</summary>
    public static bool SharpShadows { get; set; }

    public static float SharpShadowDistance { get; set; }

    /// <summary>Rooms and alleys get less light from the sky.</summary>
    public static bool SkyShade { get; set; }

    /// <summary>Darker corners and contacts.</summary>
    public static bool CornerShade { get; set; }

    /// <summary>Hard shadow edges, no reflections, no relief.</summary>
    public static bool Fast { get; set; }

    /// <summary>Smooth surfaces show the sun and lamps.</summary>
    public static bool Highlights { get; set; }

    /// <summary>Smoke and fire fade out where they meet solid things.</summary>
    public static bool SoftParticles { get; set; }

    public static bool Bloom { get; set; }

    public static bool SmoothEdges { get; set; }

    /// <summary>How often each pixel looks where edges run through it.</summary>
    public static int Samples { get; set; }

    /// <summary>How plainly surfaces show what is finer than their own picture; 0 to spare the look-ups.</summary>
    public static float Grain { get; set; }

    /// <summary>Below 1, simpler meshes come nearer; 1 uses them only where nobody can tell.</summary>
    public static float Detail { get; set; }

    public static QualityLevel Level { get; private set; }

    static RenderQuality() => Use(QualityLevel.High);

    public static void Use(QualityLevel level)
    {
        Level = level;
        WarmUp.Restart();
        (Scale, ShadowSize, ShadowDistance) = level switch
        {
            QualityLevel.Software => (0.5f, 1024, 48f),
            QualityLevel.Low => (0.75f, 1024, 48f),
            QualityLevel.Medium => (1f, 2048, 64f),
            QualityLevel.High => (1f, 2048, 80f),
            _ => (1f, 4096, 110f),
        };
        Detail = level switch { QualityLevel.Software => 0.35f, QualityLevel.Low => 0.6f, _ => 1f };
        SharpShadowDistance = 15f;
        SharpShadows = level >= QualityLevel.Medium;
        SkyShade = true;
        CornerShade = level >= QualityLevel.High;
        Fast = level <= QualityLevel.Low;
        Highlights = level >= QualityLevel.Low;
        SoftParticles = level >= QualityLevel.Medium;
        Grain = level >= QualityLevel.Medium ? 1f : 0f;
        Bloom = level >= QualityLevel.Low;
        SmoothEdges = level >= QualityLevel.Medium;
        Samples = level switch { QualityLevel.Software or QualityLevel.Low => 1, QualityLevel.Medium => 2, _ => 4 };
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Use(QualityLevel.High);
}
