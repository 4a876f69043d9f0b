namespace Quellor;

// Light that flies, and light at muzzles.
public static partial class FxTextures
{
    /// <summary>Light that one sees from the side: dense in the middle, with soft edges and a few streaks of dust.</summary>
    public static Texture SearchBeam => Paint("SearchBeam", 64, static (_, v) =>
    {
        var streaks = 1f + 0.16f * MathF.Sin(10.3f * v + 1.7f) + 0.1f * MathF.Sin(22.3f * v + 0.4f);
        return Color.White.WithAlpha(Maths.Clamp01(streaks * (0.55f * MathF.Exp(-9f * v * v) + 0.45f * Maths.Rise(1f, 0f, Math.Abs(v)))));
    });

    /// <summary>From its faint tail on the left to the bright head.</summary>
    public static Texture Beam => Paint("Beam", 64, static (u, v) =>
    {
        var along = 0.5f * u + 0.5f;
        var light = 0.12f + 0.88f * MathF.Pow(along, 2.4f);
        light += (1f - light) * Maths.Clamp01((along - 0.9f) / 0.1f);
        return Color.White.WithAlpha(Maths.Clamp01(light * (0.55f * MathF.Exp(-5f * v * v) + 0.6f * MathF.Exp(-28f * v * v)) * Maths.Rise(1f, 0.8f, Math.Abs(v))));
    });

    /// <summary>A hard white thread in its own glow.</summary>
    public static Texture Arc => Paint("Arc", 32, static (_, v) => Color.White.WithAlpha(Maths.Clamp01(MathF.Exp(-45f * v * v) + 0.16f * MathF.Exp(-5f * v * v)) * Maths.Rise(1f, 0.8f, Math.Abs(v))));

    /// <summary>A ragged tongue of fuel that flies to the right.</summary>
    public static Texture Flame => Paint("Flame", 64, static (u, v) =>
    {
        var along = 0.5f * u + 0.5f;
        var width = 0.95f * MathF.Pow(1f - along, 0.55f) * (0.75f + 0.35f * Noise.At(5f * along, 3.3f)) * Maths.Rise(-0.1f, 0.35f, along) + 0.04f;
        var light = Maths.Rise(0f, 0.4f, along) * Maths.Rise(width, 0f, Math.Abs(v)) * (1f - MathF.Pow(along, 2.5f)) * (0.4f + 0.8f * Noise.Layered(4f * along + 2f, 2.5f * v + 5f, 3));
        return new Color(1f, 0.95f - 0.45f * along, 0.8f - 0.65f * along, Maths.Clamp01(light));
    });

    /// <summary>Sunlight on a lens: a hot point with a long cross.</summary>
    public static Texture Glint => Paint("Glint", 128, static (u, v) =>
    {
        var (r, x, y) = (Length(u, v), Math.Abs(u), Math.Abs(v));
        var cross = MathF.Exp(-32f * y) * MathF.Pow(1f - x, 1.6f) + 0.7f * MathF.Exp(-32f * x) * MathF.Pow(1f - y, 2f);
        return Color.White.WithAlpha(Maths.Clamp01(MathF.Exp(-40f * r * r) + 0.3f * MathF.Exp(-9f * r * r) + cross) * Maths.Rise(1f, 0.85f, r));
    });

    /// <summary>Flashes as seen from in front: a hot core with uneven rays.</summary>
    public static Texture MuzzleStar => Sheet("MuzzleStar", 128, static (tile, u, v) =>
    {
        var (seed, rays) = (17.3f * tile + 3.1f, (3 * tile + 1) % 4 + 4);
        var (r, turn) = (Length(u, v), MathF.Atan2(v, u));
        var reach = 0.2f;
        for (var i = 0; i < rays; i++)
        {
            var way = ((Chance(seed + i) - 0.5f) * 0.55f + i) / rays * MathF.Tau + tile;
            var off = Apart(turn, way) / Maths.Lerp(0.24f, 0.42f, Chance(seed + 9.1f * i));
            if (off < 1f) reach = Math.Max(reach, 0.26f + (0.24f + 0.47f * Chance(seed + 3.7f * i)) * MathF.Pow(1f - off, 1.25f));
        }

        var cool = Maths.Clamp01(r / Math.Max(reach, 0.25f));
        var core = Maths.Rise(0.44f, 0.05f, r);
        var light = Math.Max(core, (0.75f + 0.25f * Noise.At(seed + 4f * turn, 6f * r)) * Maths.Rise(reach, 0.55f * reach, r));
        return Burning(cool).WithAlpha(Maths.Clamp01((1f - 0.45f * cool) * light));
    });

    /// <summary>Tongues of fire as seen from the side, their tips upwards.</summary>
    public static Texture MuzzleSide => Sheet("MuzzleSide", 128, static (tile, u, v) => Tongue(tile, v, u));

    /// <summary>The same with their tips to the right, as particles that are drawn out want it.</summary>
    public static Texture MuzzleJet => Sheet("MuzzleJet", 128, Tongue);

    /// <param name="u">From the muzzle to the tip.</param>
    private static Color Tongue(int tile, float u, float v)
    {
        var (along, seed) = (0.5f * u + 0.5f, 7.9f * tile + 1.3f);
        var torn = tile % 2 == 1 ? Maths.Rise(0.55f, 0.9f, along) * Math.Abs(MathF.Sin((2.2f * v + Chance(seed + 2f)) * 3.1f)) * 0.8f : 0f;
        var belly = Math.Max(0f, 1f - Math.Abs(along - Maths.Lerp(0.16f, 0.28f, Chance(seed))) / Maths.Lerp(0.12f, 0.2f, Chance(seed + 1f)));
        var width = MathF.Sqrt(belly) * 0.55f + 0.14f + 0.3f * MathF.Pow(Maths.Clamp01(1f - along), 0.8f) * Maths.Rise(0f, 0.12f, along);
        var hot = Maths.Clamp01(1f - 1.2f * along) * Maths.Clamp01(1f - Math.Abs(v) / Math.Max(width, 0.1f));
        width *= 0.85f + 0.3f * Noise.At(seed + 6f * along, 3f * v + 9f);
        var light = (1f - torn) * Maths.Rise(width, 0.35f * width, Math.Abs(v)) * Maths.Rise(0f, 0.05f, along) * Maths.Rise(1f, 0.72f, along) * (0.7f + 0.3f * Noise.At(11f * along + 2f * seed, 4f * v + 7f));
        return new Color(1f, 0.52f + 0.43f * hot, 0.17f + 0.63f * hot, Maths.Clamp01(light));
    }

    /// <summary>From white heat at 0 to a dull orange at 1.</summary>
    private static Color Burning(float cool) => cool < 0.35f
        ? Color.Lerp(new Color(1f, 0.98f, 0.92f), new Color(1f, 0.86f, 0.5f), cool / 0.35f)
        : Color.Lerp(new Color(1f, 0.86f, 0.5f), new Color(1f, 0.5f, 0.16f), (cool - 0.35f) / 0.65f);

    private static float Apart(float a, float b) => Math.Abs(Maths.Repeat(a - b + MathF.PI, MathF.Tau) - MathF.PI);
}
