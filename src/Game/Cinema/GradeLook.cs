namespace Quellor;

/// <summary>What a moment does to the colours of the whole picture, and how strongly. Of several looks the strongest shows, never a mix.</summary>
public readonly record struct GradeLook(float weight, float saturation, float contrast, float exposure, Color filter, float vignette, float grain = 0f)
{
    public static GradeLook None => new(0f, 0f, 0f, 0f, Color.White, 0f);

    //                                                           satur. contr. light  filter                    edges  grain
    /// <summary>A cold picture from far above, which also sees in the dark.</summary>
    public static GradeLook Satellite(float weight, bool night) => new(weight, -88f, 30f, night ? 2.8f : -0.35f, new(0.86f, 0.95f, 1f), 0.38f, 0.55f);

    /// <summary>Life goes out of it.</summary>
    public static GradeLook Drain(float weight) =>     new(weight, -82f, 12f,  0f,    Color.White,              0.32f);

    public static GradeLook WaveHit(float weight) =>   new(weight, -10f, 22f,  0.06f, new(1f, 0.97f, 0.92f),    0.28f);

    /// <summary>The two ends of a lost run.</summary>
    public static GradeLook Fallen =>                  new(1f,     -90f, 16f, -0.22f, new(0.97f, 0.97f, 1f),    0.5f);
    public static GradeLook Dusk =>                    new(1f,     -30f, 14f,  0.22f, new(1f, 0.88f, 0.72f),    0.3f);

    public static GradeLook Lerp(GradeLook a, GradeLook b, float part) => new(
        Maths.Lerp(a.weight, b.weight, part), Maths.Lerp(a.saturation, b.saturation, part), Maths.Lerp(a.contrast, b.contrast, part), Maths.Lerp(a.exposure, b.exposure, part),
        Color.Lerp(a.filter, b.filter, part), Maths.Lerp(a.vignette, b.vignette, part), Maths.Lerp(a.grain, b.grain, part));

    public static GradeLook Strongest(GradeLook a, GradeLook b) => b.weight > a.weight ? b : a;
}
