/*
 * Paints bullet holes, soot, blood and worn ground as functions of a spot (u, v), with the middle
 * at 0 and the sides at -1 and 1. Reading a property calls Paint, which hands back the picture
 * stored under that name while it exists and otherwise runs the function over the pixels, so two
 * pictures must not share a name. The functions capture nothing and use fixed seeds, so a picture
 * that is painted again looks as it did before. Borders are thresholds on the distance from the
 * middle, bent by noise or stretched, and Mark and Blood turn shade and cover into a colour.
 */
namespace Quellor;

// What a fight leaves on surfaces. Marks darken or lighten what they lie on, so they take its light and its grain; a middle grey changes nothing.
public static partial class FxTextures
{
    /// <summary>Drops around a splash: where, and how large.</summary>
    private static ReadOnlySpan<float> Droplets =>
    [
        0.62f, 0.22f, 0.07f,    -0.5f, 0.55f, 0.05f,    0.1f, -0.74f, 0.06f,    -0.7f, -0.28f, 0.045f,    0.45f, 0.62f, 0.04f,    0.8f, -0.35f, 0.035f,
    ];

    /// <summary>A dark hole in a crater, with chipped plaster around it.</summary>
    public static Texture HoleConcrete => Paint("HoleConcrete", 128, static (u, v) =>
    {
        var r = Length(u, v);
        var ragged = 0.012f * MathF.Sin(7f * MathF.Atan2(v, u)) + (Around(u, v, 2.5f, 1.7f) - 0.5f) * 0.2f;
        var grain = Noise.Layered(5f * u + 13f, 5f * v + 11f, 3);
        // One raggedness moves the three borders by different amounts, the hole least. At 0.05
        // they lie at 0.125, 0.35 and 0.89.
        var (hole, crater, end) = (0.11f + 0.3f * ragged, 0.3f + ragged, 0.8f + 1.8f * ragged);
        if (r < hole) return Mark(0.02f, 1f);
        if (r < crater) return Mark(0.08f * grain + Maths.Lerp(0.14f, 0.38f, (r - hole) / (crater - hole)), Maths.Rise(hole * 0.8f, hole, r) * 0.2f + 0.8f);
        if (r >= end) return Mark(0.5f, 0f);
        var left = 1f - (r - crater) / (end - crater);
        var chipped = Maths.Rise(0.35f, 0.6f, grain + 0.35f * left);
        // Where nothing is chipped the shade is the neutral 0.5. The cover holds for the first
        // third of the way out, then thins to 0 at the end.
        return Mark(0.5f + 0.2f * chipped, Maths.Clamp01(1.5f * left) * (0.3f + 0.55f * chipped));
    });

    /// <summary>A punched hole with a bright, bare rim.</summary>
    public static Texture HoleMetal => Paint("HoleMetal", 64, static (u, v) =>
    {
        var r = Length(u, v);
        var ragged = (Around(u, v, 3f, 5.5f) - 0.5f) * 0.05f;
        if (r < 0.22f + ragged) return Mark(0.02f, 1f);
        if (r < 0.34f + 2f * ragged) return Mark(0.8f, 0.9f);
        // Runs from 0 at 0.33 to 1 at 0.83, where the shade reaches neutral just as alpha reaches
        // 0, so the smudge shows no border.
        var out_ = Maths.Clamp01((r - 0.33f) / 0.5f);
        return Mark(Maths.Lerp(0.26f, 0.5f, out_), MathF.Pow(1f - out_, 1.4f));
    });

    /// <summary>A hole that is longer along the grain, with splinters raised beside it.</summary>
    public static Texture HoleWood => Paint("HoleWood", 128, static (u, v) =>
    {
        // A stretched distance: the border at 0.18 lies 0.215 out along u, but 0.12 along v.
        var q = MathF.Sqrt(0.7f * u * u + 2.2f * v * v);
        if (q < 0.18f) return Mark(0.03f, 1f);
        if (q < 0.28f) return Mark(0.22f, 1f);
        var grain = Maths.Rise(0f, 1f, Maths.Clamp01((Noise.At(2.5f * u + 4f, 16f * v + 22f) - 0.45f) * 4f));
        var splinter = grain * Maths.Rise(0.42f * (1f - Math.Abs(u)), 0.1f, Math.Abs(v)) * Maths.Rise(0.9f, 0.6f, Math.Abs(u));
        var dark = 0.6f * Maths.Rise(0.55f, 0.28f, q);
        // Light and dark are not mixed: whichever covers more takes the pixel, with its own shade.
        return splinter > dark ? Mark(0.74f, splinter) : Mark(0.3f, dark);
    });

    /// <summary>A dent in earth or sacks.</summary>
    public static Texture HoleSoft => Paint("HoleSoft", 128, static (u, v) =>
    {
        var r = Length(u, v);
        var end = 0.62f + 0.3f * Around(u, v, 2f, 6.6f);
        // A rise times a fall, with its peak at 0.8 of the end. The shade there is 0.55, a little
        // lighter than neutral, so the lip looks raised.
        var rim = Maths.Rise(0.5f * end, 0.8f * end, r) * Maths.Rise(end, 0.8f * end, r);
        var alpha = Math.Max(MathF.Pow(Maths.Clamp01(1f - r / end), 0.9f), 0.25f * rim);
        var bottom = Maths.Rise(0.2f, 0.06f, r);
        return Mark(Maths.Lerp(Maths.Lerp(0.3f + 0.12f * Noise.Layered(4f * u + 9f, 4f * v + 9f, 3), 0.55f, rim), 0.08f, bottom), Math.Max(alpha, bottom));
    });

    /// <summary>A small hole, cracks that run outwards, and rings of finer ones.</summary>
    public static Texture HoleGlass => Paint("HoleGlass", 128, static (u, v) =>
    {
        var (r, turn) = (Length(u, v), MathF.Atan2(v, u));
        if (r < 0.06f) return Mark(0.05f, 1f);
        if (r < 0.14f) return Mark(0.8f, 0.85f);
        var cracks = 0.55f * Maths.Rise(0.3f, 0.14f, r);
        for (var i = 0; i < 9; i++)
        {
            // Chance shifts a crack by at most 0.6 of the gap to the next, so the nine keep their
            // order; the noise bends each on its way out.
            var off = Apart(turn + (Noise.At(6f * r, 1.7f * i) - 0.5f) * 0.12f, (0.6f * Chance(3.3f * i) + i) / 9f * MathF.Tau);
            var length = Maths.Lerp(0.5f, 0.98f, Chance(7.1f * i));
            // The angle times r is a width, so a crack doesn't broaden outwards. Taking the
            // greater cover keeps crossings from adding up.
            cracks = Math.Max(cracks, Maths.Rise(length, 0.8f * length, r) * Maths.Rise(0.018f, 0f, r * off));
        }

        cracks = Math.Max(cracks, 0.8f * Maths.Rise(0.016f, 0f, Math.Abs(r - 0.3f - 0.03f * Around(u, v, 3f, 2f))));
        cracks = Math.Max(cracks, 0.5f * Maths.Rise(0.014f, 0f, Math.Abs(r - 0.52f - 0.05f * Around(u, v, 3f, 8f))));
        return Mark(0.8f, cracks);
    });

    public static Texture ContactShadow => Paint("ContactShadow", 32, static (u, v) => Color.White.WithAlpha(0.62f * Maths.Rise(1f, 0.25f, Length(u, v))));

    /// <summary>Worn concrete that fades out towards the rim.</summary>
    public static Texture StagePool => Paint("StagePool", 256, static (u, v) =>
    {
        // The fourth power leaves little but the peaks of the fine noise: 0.5 darkens by 0.016,
        // 0.9 by 0.16.
        var shade = 0.78f + 0.3f * Noise.Layered(5f * u + 8f, 5f * v + 3f, 4) - 0.25f * MathF.Pow(Noise.Layered(11f * u + 2f, 11f * v + 6f, 3), 4f);
        return new Color(shade, shade, shade, Maths.Rise(1f, 0.15f, Length(u, v)));
    });

    public static Texture Scorch => Paint("Scorch", 128, static (u, v) =>
    {
        var (r, soot, rays) = (Length(u, v), Noise.Layered(2.2f * u + 14f, 2.2f * v + 12f, 4), Around(u, v, 3.5f, 9.1f));
        // Distance as a share of the reach in this direction. Squaring the rays keeps middling
        // ones short and lets strong ones stand out.
        var out_ = r / (0.3f * soot + 0.42f + 0.5f * rays * rays);
        // What was right below it was blown clean.
        var shade = Maths.Lerp(0.34f, 0.17f + 0.14f * soot + 0.2f * Maths.Clamp01(out_), Maths.Rise(0f, 0.14f, r));
        return new Color(1.05f * shade, shade, 0.92f * shade, 0.85f * Maths.Rise(1f, 0.9f, r) * Maths.Rise(0f, 0.6f, 1f - out_) * (0.7f + 0.5f * soot));
    });

    public static Texture Splat => Paint("Splat", 128, static (u, v) =>
    {
        var r = Length(u, v);
        var reach = 0.34f + 0.2f * Around(u, v, 2.6f, 4.2f) + 0.12f * Around(u, v, 7f, 1.3f);
        var body = Maths.Rise(reach + 0.03f, reach - 0.03f, r);
        // Three numbers make a drop, hence the step. The greater cover merges drops with the body.
        for (var i = 0; i < Droplets.Length; i += 3)
            body = Math.Max(body, Maths.Rise(Droplets[i + 2] + 0.015f, Droplets[i + 2] - 0.015f, Length(u - Droplets[i], v - Droplets[i + 1])));
        // Depth is 0 from the reach outwards, so drops beyond it get the lighter red of the rim.
        return Blood(body, Maths.Rise(reach, 0f, r));
    });

    public static Texture Pool => Paint("Pool", 128, static (u, v) =>
    {
        var r = Length(u, v);
        var reach = 0.55f + 0.28f * Around(u, v, 1.6f, 2.2f) + 0.08f * Around(u, v, 5f, 7.7f);
        return Blood(Maths.Rise(reach + 0.04f, reach - 0.04f, r), Maths.Rise(reach, 0f, r));
    });

    private static Color Mark(float shade, float alpha) => new(shade, shade, shade, Maths.Clamp01(alpha));

    /// <summary>
    /// Red sinks from 0.42 at the rim to 0.3 in the middle, which makes deep blood look darker.
    /// </summary>
    private static Color Blood(float shape, float depth) => new(Maths.Lerp(0.42f, 0.3f, depth), 0.09f, 0.08f, 0.95f * shape);
}
