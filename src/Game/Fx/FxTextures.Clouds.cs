/*
 * Paints the sheets that smoke, fire and dust particles pick from. Each property gives Sheet a
 * name, a size and a function that turns a tile number and a place in the tile into a colour. The
 * tile number only feeds the seed, so tiles differ but come out the same each time. Alpha reaches
 * 0 before the tile's edge or at it, so neighbours don't show.
 */
namespace Quellor;

// Smoke, fire and dust.
public static partial class FxTextures
{
    /// <summary>Billows: lumps that grew out of one another.</summary>
    public static Texture Puff => Sheet("Puff", 128, static (tile, u, v) =>
    {
        var seed = 5.3f * tile + 0.7f;
        var r = Length(u, v);
        // Starts with one disc of radius 0.55; the loop adds six smaller ones around it. Keeping
        // the greatest value joins them into one lumpy outline.
        var inside = 1f - r / 0.55f;
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * Chance(seed + i));
            var out_ = Maths.Lerp(0.18f, 0.42f, Chance(seed + 2.3f * i));
            inside = Math.Max(inside, 1f - Length(u - out_ * cos, v - 0.9f * out_ * sin) / Maths.Lerp(0.36f, 0.52f, Chance(seed + 4.1f * i)));
        }

        var lumps = Noise.Layered(3f * u + seed + 20f, 3f * v - seed + 40f, 4);
        var light = Maths.Clamp01(Maths.Lerp(0.72f, 1f, 1.3f * lumps - 0.1f) + 0.08f * v);
        var body = 2.4f * (inside + 0.6f * (lumps - 0.5f));
        return new Color(light, light, light, Maths.Rise(0.98f, 0.55f, r) * Maths.Rise(0f, 1.1f, body) * (0.6f + 0.5f * lumps));
    });

    /// <summary>Billows with soot between them.</summary>
    public static Texture Fire => Sheet("Fire", 128, static (tile, u, v) =>
    {
        var seed = 2.9f * tile + 31f;
        // The bend shifts the noise below one way in u and the other in v, which twists the
        // billows.
        var (r, bend) = (Length(u, v), Noise.Layered(1.3f * u + seed, 1.3f * v + seed, 2) - 0.5f);
        var billows = Noise.Layered(1.9f * u + bend + seed + 7f, 1.9f * v - bend + seed, 4);
        var heat = Maths.Rise(0.25f, 0.75f, billows + 0.3f * (0.5f - r));
        var body = 0.84f - r + 0.7f * (billows - 0.5f);
        return new Color(0.62f + 0.38f * heat, 0.46f + 0.54f * heat, 0.36f + 0.64f * heat, Maths.Rise(0.98f, 0.6f, r) * Maths.Rise(0f, 0.75f, body));
    });

    /// <summary>Thinner than smoke, and torn.</summary>
    public static Texture DustPuff => Sheet("DustPuff", 128, static (tile, u, v) =>
    {
        var seed = 3.7f * tile + 9.2f;
        var r = Length(u, v);
        var wisps = Noise.Layered(1.8f * u + seed + 20f, 1.8f * v + 0.5f * seed + 20f, 4);
        // The radius changes with the direction, which gives the cloud its torn outline.
        var reach = 0.66f + 0.34f * Around(u, v, 1.4f, seed);
        var light = Maths.Clamp01(0.82f + 0.06f * v + 0.36f * (wisps - 0.5f));
        var body = Maths.Rise(reach, 0f, r);
        return new Color(light, light, light, Maths.Rise(1f, 0.85f, r) * body * Maths.Rise(0.15f, 0.9f, wisps + 0.3f * body));
    });
}
