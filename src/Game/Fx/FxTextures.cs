namespace Quellor;

/// <summary>
/// The pictures that effects are made of, painted when they are first wanted. Colour comes from the material or the particle.
/// Sheets hold four pictures of the same thing.
/// </summary>
public static partial class FxTextures
{
    private static readonly Dictionary<string, Texture> Painted = [];

    /// <summary>A soft light with a small hot middle.</summary>
    public static Texture Glow => Paint("Glow", 64, static (u, v) =>
        Length(u, v) is var r ? Color.White.WithAlpha((MathF.Exp(-9f * r * r) + 0.6f * Maths.Rise(0.28f, 0.1f, r)) * Maths.Rise(1f, 0.85f, r)) : default);

    /// <summary>Soft across and equal all along.</summary>
    public static Texture LaserLine => Paint("LaserLine", 16, static (_, v) => Color.White.WithAlpha(MathF.Exp(-3f * v * v)));

    /// <summary>A hard core in a faint halo: where a laser lands.</summary>
    public static Texture LaserDot => Paint("LaserDot", 64, static (u, v) =>
        Math.Max(0f, 1f - Length(u, v)) is var near ? Color.White.WithAlpha(Math.Max(Maths.Clamp01((near - 0.66f) * 14f), 0.35f * near * near)) : default);

    /// <summary>A hard little shard.</summary>
    public static Texture Chip => Paint("Chip", 32, static (u, v) =>
    {
        var corner = (MathF.Atan2(v, u) + MathF.PI) / MathF.Tau * Corners.Length;
        var first = (int)corner % Corners.Length;
        var edge = Maths.Lerp(Corners[first], Corners[(first + 1) % Corners.Length], corner - MathF.Floor(corner));
        var light = first % 2 == 1 ? 0.78f : 1f;
        return new Color(light, light, light, Maths.Rise(edge + 0.06f, edge - 0.06f, Length(u, v)));
    });

    /// <summary>Blades too fast for the eye: four smears that fade behind their leading edge, and the bright line of their tips.</summary>
    public static Texture RotorDisc => Paint("RotorDisc", 256, static (u, v) =>
    {
        var (r, turn) = (MathF.Sqrt(u * u + v * v), MathF.Atan2(v, u) / MathF.Tau * 4f);
        var smear = 0.13f + 0.4f * MathF.Exp(-5f * Maths.Repeat(turn, 1f)) * Maths.Rise(0f, 0.07f, Maths.Repeat(turn, 1f));
        var tip = Maths.Clamp01(1f - Math.Abs(r - 0.955f) / 0.03f);
        var alpha = Maths.Clamp01((r - 0.04f) * 14f) * Maths.Clamp01((0.985f - r) * 40f) * smear * (1f - 0.35f * r);
        return Color.Lerp(new Color(0.1f, 0.105f, 0.11f), new Color(0.55f, 0.42f, 0.22f), tip).WithAlpha(alpha + 0.12f * tip);
    });

    /// <summary>Dust or water that runs outwards: dense at its rim, thin within.</summary>
    public static Texture Ring => Paint("Ring", 128, static (u, v) =>
    {
        var r = Length(u, v);
        var rim = 0.72f + (Around(u, v, 2.2f, 7.7f) - 0.5f) * 0.16f;
        var band = MathF.Exp(-MathF.Pow((r - rim) / 0.14f, 2f)) * (0.3f + 0.75f * Noise.Layered(4f * u + 9f, 4f * v + 3f, 3));
        return Color.White.WithAlpha(Maths.Rise(1f, 0.9f, r) * (band + 0.22f * Maths.Rise(rim, 0f, r)));
    });

    private static ReadOnlySpan<float> Corners => [0.82f, 0.55f, 0.9f, 0.62f, 0.95f, 0.5f, 0.78f];

    private static float Length(float u, float v) => MathF.Sqrt(u * u + v * v);

    /// <summary>Noise that joins up all around the middle.</summary>
    private static float Around(float u, float v, float lumps, float seed)
    {
        var way = new Vector2(u, v) / Math.Max(Length(u, v), 1e-4f) * lumps;
        return Noise.At(way.X + seed, way.Y + seed * 0.37f);
    }

    /// <summary>The same chance for the same number, 0 to 1.</summary>
    private static float Chance(float seed) => Maths.Repeat(MathF.Sin(seed * 127.1f + 311.7f) * 43758.547f, 1f);

    /// <summary>u and v run from -1 to 1, v upwards.</summary>
    /// <param name="side">A power of two, as all are: where no graphics processor draws, others need a program of their own, which is made in the middle of a fight.</param>
    private static Texture Paint(string name, int side, Func<float, float, Color> paint) =>
        Painted.TryGetValue(name, out var known) && known.Exists() ? known
        : Painted[name] = Texture.Paint(side, side, (x, y) => paint(x * 2f - 1f, y * 2f - 1f), "Fx " + name, TextureWrap.Clamp);

    /// <summary>Metal after a fire: soot, with ash and fresh rust where the paint has come off.</summary>
    public static Texture Burnt =>
        Painted.TryGetValue("Burnt", out var known) && known.Exists() ? known
        : Painted["Burnt"] = Texture.Paint(256, 256, static (x, y) =>
        {
            var (burns, peels) = (Pattern.Cloud(x, y, 3), Pattern.Cloud(x, y, 11, seed: 5));
            var metal = Color.Lerp(new Color(0.34f, 0.33f, 0.32f), new Color(0.44f, 0.35f, 0.3f), Maths.Rise(0.45f, 0.8f, peels));
            return Color.Lerp(metal, new Color(0.62f, 0.6f, 0.58f), Maths.Rise(0.4f, 0.85f, burns)).Times(0.75f + 0.5f * Pattern.Streaks(x, y, 14, 301));
        }, "Fx Burnt");

    /// <summary>Four tiles; a clear rim keeps each from showing its neighbours.</summary>
    private static Texture Sheet(string name, int tile, Func<int, float, float, Color> paint) =>
        Painted.TryGetValue(name, out var known) && known.Exists() ? known
        : Painted[name] = Texture.Paint(tile * 2, tile * 2, (x, y) =>
        {
            var (u, v) = (x * 4f % 2f - 1f, y * 4f % 2f - 1f);
            return Math.Max(Math.Abs(u), Math.Abs(v)) > 1f - 2f / tile ? default : paint((int)(x * 2f) + (int)(y * 2f) * 2, u, v);
        }, "Fx " + name, TextureWrap.Clamp);
}
