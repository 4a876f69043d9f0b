namespace Quellor;

/// <summary>The pictures that effects are made of, painted when they are first wanted. Colour comes from the material or the particle.</summary>
public static class FxTextures
{
    private static readonly Dictionary<string, Texture> Painted = [];

    public static Texture Glow => Paint("Glow", 64, static (x, y) => Color.White.WithAlpha(MathF.Pow(Inside(x, y), 2.2f)));

    /// <summary>Four lumpy clouds.</summary>
    public static Texture Puff => Paint("Puff", 256, static (x, y) => Cloud(x, y, 0.9f, 4));

    /// <summary>Finer and more torn than <see cref="Puff"/>.</summary>
    public static Texture DustPuff => Paint("DustPuff", 256, static (x, y) => Cloud(x, y, 1.25f, 5));

    /// <summary>Four flashes as seen from in front: a hot core and uneven rays.</summary>
    public static Texture MuzzleStar => Paint("MuzzleStar", 256, static (x, y) =>
    {
        var (u, v, tile) = Tile(x, y);
        var radius = MathF.Sqrt(u * u + v * v);
        var turn = MathF.Atan2(v, u) + tile * 0.9f;
        var rays = MathF.Pow(Math.Abs(MathF.Cos(turn * (2.5f + tile % 2 * 0.5f))), 7f) * (0.65f + 0.35f * MathF.Sin(turn * 3f + tile * 2f));
        var core = MathF.Exp(-radius * radius * 26f);
        var light = Maths.Clamp01(core + rays * MathF.Exp(-radius * 3.4f) * Maths.SmoothStep(1f, 0f, radius));
        return new Color(1f, 0.72f + 0.28f * core, 0.4f + 0.6f * core, light);
    });

    /// <summary>Four tongues of fire as seen from the side, their tips upwards.</summary>
    public static Texture MuzzleSide => Paint("MuzzleSide", 256, static (x, y) =>
    {
        var (u, v, tile) = Tile(x, y);
        var along = (v + 1f) * 0.5f;
        var width = 0.55f * MathF.Sin(MathF.Min(1f, along * 1.25f + 0.08f) * MathF.PI) * (0.75f + 0.5f * Noise.Layered(along * 4f, tile * 5f, 2));
        var light = Maths.Clamp01(1f - Math.Abs(u) / Math.Max(width, 0.01f)) * Maths.Clamp01((1f - along) * 2.2f);
        return new Color(1f, 0.65f + 0.35f * light, 0.3f + 0.6f * light * light, light);
    });

    /// <summary>A hard little shard.</summary>
    public static Texture Chip => Paint("Chip", 32, static (x, y) =>
        Color.White.WithAlpha(Math.Abs(x - 0.5f) * 1.4f + Math.Abs(y - 0.5f) * 2f + (x - 0.5f) * (y - 0.5f) < 0.72f ? 1f : 0f));

    public static Texture Ring => Paint("Ring", 128, static (x, y) =>
        Color.White.WithAlpha(MathF.Exp(-MathF.Pow((1f - Inside(x, y) - 0.82f) * 12f, 2f)) * (0.7f + 0.3f * Noise.Layered(x * 8f, y * 8f, 2))));

    /// <summary>Soft across, full along.</summary>
    public static Texture Beam => Paint("Beam", 32, static (_, y) => Color.White.WithAlpha(MathF.Pow(1f - Math.Abs(y * 2f - 1f), 1.6f)));

    // Marks darken what lies behind them; a middle grey changes nothing.
    public static Texture HoleConcrete => Hole("HoleConcrete", 0.24f, 0.85f, new Color(0.62f, 0.61f, 0.59f));

    public static Texture HoleMetal => Hole("HoleMetal", 0.42f, 0.62f, new Color(0.78f, 0.78f, 0.8f));

    public static Texture HoleWood => Hole("HoleWood", 0.3f, 0.8f, new Color(0.66f, 0.56f, 0.42f));

    public static Texture HoleSoft => Hole("HoleSoft", 0.1f, 0.95f, new Color(0.34f, 0.32f, 0.3f));

    public static Texture HoleGlass => Paint("HoleGlass", 128, static (x, y) =>
    {
        var (u, v) = (x * 2f - 1f, y * 2f - 1f);
        var radius = MathF.Sqrt(u * u + v * v);
        var cracks = MathF.Pow(Math.Abs(MathF.Cos(MathF.Atan2(v, u) * 5f + Noise.Layered(x * 6f, y * 6f, 2) * 1.5f)), 40f) * (1f - radius);
        return new Color(0.85f, 0.88f, 0.9f, Maths.Clamp01(cracks + MathF.Exp(-radius * radius * 60f)));
    });

    public static Texture Scorch => Paint("Scorch", 128, static (x, y) =>
        new Color(0.1f, 0.09f, 0.08f, Maths.SmoothStep(0f, 0.9f, (Inside(x, y) - 0.12f + (Noise.Layered(x * 5f, y * 5f, 4) - 0.5f) * 0.7f) * 1.6f)));

    /// <summary>A splash with drops around it.</summary>
    public static Texture Splat => Paint("Splat", 128, static (x, y) =>
    {
        var (u, v) = (x * 2f - 1f, y * 2f - 1f);
        var turn = MathF.Atan2(v, u);
        var reach = 0.42f + 0.28f * Noise.Layered(MathF.Cos(turn) * 2.2f + 9f, MathF.Sin(turn) * 2.2f + 4f, 3);
        var drops = Noise.Layered(x * 13f, y * 13f, 2) > 0.7f && MathF.Sqrt(u * u + v * v) < 0.9f ? 0.8f : 0f;
        return new Color(0.26f, 0.02f, 0.02f, Math.Max(drops, Maths.Clamp01((reach - MathF.Sqrt(u * u + v * v)) * 9f)) * 0.92f);
    });

    public static Texture Pool => Paint("Pool", 128, static (x, y) =>
        new Color(0.16f, 0.012f, 0.012f, Maths.Clamp01((Inside(x, y) - 0.16f + (Noise.Layered(x * 3f, y * 3f, 3) - 0.5f) * 0.5f) * 9f) * 0.95f));

    private static Texture Hole(string name, float core, float rim, Color chipped) => Paint(name, 64, (x, y) =>
    {
        var radius = 1f - Inside(x, y) + (Noise.Layered(x * 7f, y * 7f, 3) - 0.5f) * 0.35f;
        return radius < core ? new Color(0.04f, 0.035f, 0.03f, 0.97f) : Color.Lerp(new Color(0.16f, 0.15f, 0.14f), chipped, (radius - core) / (rim - core)).WithAlpha(Maths.Clamp01((rim - radius) * 5f) * 0.85f);
    });

    private static float Inside(float x, float y) => Math.Max(0f, 1f - Vector2.Distance(new(x, y), new(0.5f)) * 2f);

    private static (float u, float v, int tile) Tile(float x, float y) => (x * 4f % 2f - 1f, y * 4f % 2f - 1f, (int)(x * 2f) + (int)(y * 2f) * 2);

    private static Color Cloud(float x, float y, float torn, int layers)
    {
        var (u, v, tile) = Tile(x, y);
        var radius = MathF.Sqrt(u * u + v * v);
        var lumps = Noise.Layered(u * 1.6f + tile * 7.3f + 20f, v * 1.6f + tile * 3.1f + 20f, layers);
        var edge = Maths.SmoothStep(0f, 1f, (0.95f - radius - (lumps - 0.5f) * torn) * 1.6f) * Maths.SmoothStep(0f, 1f, (0.97f - radius) * 6f);
        var light = 0.84f + 0.32f * (lumps - 0.5f);
        return new Color(light, light, light, edge * (0.5f + 0.65f * lumps));
    }

    private static Texture Paint(string name, int side, Func<float, float, Color> paint)
    {
        if (Painted.TryGetValue(name, out var known) && known.Exists()) return known;
        return Painted[name] = Texture.Paint(side, side, paint, "Fx " + name);
    }
}
