namespace Quellor.Engine;

/// <summary>What the picture may cost. Changes count from the next frame on.</summary>
public static class RenderQuality
{
    /// <summary>Share of the window's pixels in each direction that the world is drawn with.</summary>
    public static float Scale { get; set; } = 1f;

    /// <summary>Pixels of the sun's shadow map; 0 for no shadows.</summary>
    public static int ShadowSize { get; set; } = 2048;

    /// <summary>Metres around the camera that have shadows.</summary>
    public static float ShadowDistance { get; set; } = 64f;

    /// <summary>One shadow sample and no reflections.</summary>
    public static bool Fast { get; set; }

    public static bool Bloom { get; set; } = true;

    public static bool SmoothEdges { get; set; } = true;

    /// <summary>For machines without a GPU.</summary>
    public static void Software()
    {
        Scale = 0.5f;
        ShadowSize = 1024;
        ShadowDistance = 48f;
        Fast = true;
        Bloom = false;
        SmoothEdges = false;
    }
}
