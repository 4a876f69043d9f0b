/*
 * Paints the camouflage textures from noise fields and holds the shader code that lays one over a
 * gun. Patterns fills itself once, when the class is initialised, by reading the private
 * properties; a read of one of those runs Draw and paints a new texture, so they aren't meant for
 * repeated use. Alpha in these textures isn't opacity: the shader turns it into glow, which is why
 * matt patterns end on zero while Ember and Circuit don't.
 */
namespace Quellor.Content;

/// <summary>
/// Paint for guns. A pattern is laid on from three sides, as the model itself is shaped, so that it has no seams; worn edges shine through it.
/// </summary>
internal static class Camouflage
{
    private const int Size = 512;

    /// <summary>Of a pattern in a metre.</summary>
    private const float Repeats = 5.5f;

    /// <summary>
    /// The eighth power makes the side that faces the surface win: for a normal of (0.8, 0.6, 0)
    /// the weights come to about 0.91 and 0.09. Dividing by their sum keeps the brightness even.
    /// Where the gun is 1.7 times as bright as its own shade, paint begins to wear, and from 2.6
    /// times on a quarter of it is left.
    /// </summary>
    public static SurfaceEffect Paint { get; } = new("camouflage", """
        vec3 side = pow(abs(normalize(outwards)), vec3(8.0));
        side /= side.x + side.y + side.z;
        vec3 spot = place * camoTiling.x + camoTiling.yzw;
        vec4 coat = texture(detail, spot.zy) * side.x + texture(detail, spot.zx) * side.y + texture(detail, spot.xy) * side.z;
        // Shades of the gun stay, its own colours don't.
        float light = dot(s.color, vec3(0.25, 0.6, 0.15)) / max(own, 0.0005);
        float worn = smoothstep(1.7, 2.6, light), on = smoothstep(0.4, 0.6, paint.a) * (1.0 - 0.75 * worn);
        vec3 colour = toLinear(coat.rgb);
        s.color = mix(s.color, colour * clamp(pow(light, 0.6), 0.25, 1.35), on);
        s.metal *= 1.0 - 0.9 * on;
        s.smoothness = mix(s.smoothness, 0.30, on);
        s.glow += colour * coat.a * on * 2.2;
        """, ("camoTiling", new Vector4(Repeats, 0.13f, 0.29f, 0.41f))) { SeesShape = true };

    /// <summary>In the order of the ladder on which they are earned.</summary>
    public static Texture[] Patterns { get; } = [Woodland, Desert, Urban, Digital, Tiger, Arctic, Ember, Circuit];

    private static Texture Woodland => Draw("Woodland", static (x, y) => Layers("#6d6f44", (Blot(x, y, 5, 401), 0.50f, "#3e5a31"), (Blot(x, y, 4, 402), 0.56f, "#4f4430"), (Blot(x, y, 9, 403), 0.66f, "#1e1c17")));

    private static Texture Desert => Draw("Desert", static (x, y) =>
    {
        // A width of 0.16 blends the two sands slowly, from 0.42 to 0.58 of the field, where the
        // brown blotches below have a much firmer edge.
        var sand = Color.Lerp(Color.Hex("#c9b083"), Color.Hex("#e0cda3"), Soft(Blot(x, y, 4, 411), 0.50f, 0.16f));
        return Color.Lerp(sand, Color.Hex("#9a7146"), Soft(Blot(x, y, 5, 412), 0.57f, 0.07f)).WithAlpha(0f);
    });

    private static Texture Urban => Draw("Urban", static (x, y) => Layers("#8b8f91", (Blot(x, y, 6, 421), 0.50f, "#5a5f63"), (Blot(x, y, 7, 422), 0.62f, "#1f2123"), (Blot(x, y, 9, 423), 0.68f, "#dcdedb")));

    private static Texture Digital => Draw("Digital", static (x, y) =>
    {
        // Both coordinates snap to the middle of their cell before any noise is read, so a whole
        // square gets one colour: x = 0.5 becomes 28.5 / 56. The count must stay whole, or the
        // squares are cut at the border of the texture.
        const float cells = 56f;
        (x, y) = ((MathF.Floor(x * cells) + 0.5f) / cells, (MathF.Floor(y * cells) + 0.5f) / cells);
        return Layers("#a39a6c", (Pattern.Cloud(x, y, 7, 3, 431), 0.50f, "#67683f"), (Pattern.Cloud(x, y, 8, 3, 432), 0.58f, "#3a4229"), (Pattern.Cloud(x, y, 12, 2, 433), 0.70f, "#cbc299"));
    });

    private static Texture Tiger => Draw("Tiger", static (x, y) =>
    {
        var bent = y + 0.10f * (Pattern.Cloud(x, y, 4, 3, 441) - 0.5f);
        // Seven whole waves, so that the stripes meet again at the border.
        var stroke = MathF.Sin(bent * MathF.Tau * 7f) * 0.5f + 0.5f;
        var thick = 0.52f + 0.55f * (Pattern.Cloud(x, y, 5, 3, 442) - 0.5f);
        // Averaging lets the second field set how thick a stripe is: with thick at 0.52 the stroke
        // must pass 0.68 to turn dark, with 0.63 only 0.57.
        return Layers("#b19a55", (Pattern.Streaks(x, bent, 18, 443), 0.62f, "#8a7a3e"), (stroke * 0.5f + thick * 0.5f, 0.60f, "#2b2217"));
    });

    private static Texture Arctic => Draw("Arctic", static (x, y) => Layers("#eef1f3", (Blot(x, y, 4, 451), 0.54f, "#b9c4cd"), (Blot(x, y, 6, 452), 0.64f, "#8596a4")));

    private static Texture Ember => Draw("Ember", static (x, y) =>
    {
        var crack = Pattern.Cracks(x, y, 6, 0.036f, 461);
        // Cracks stay cold where the cloud is below 0.26 and burn fully from about 0.59 on.
        var heat = crack * Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 4, 3, 462) - 0.26f) * 3f);
        var coal = Color.Hex("#221f1f").Times(0.7f + 0.6f * Pattern.Cloud(x, y, 12, 4, 463));
        return Color.Lerp(coal, Color.Lerp(Color.Hex("#d8420c"), Color.Hex("#ffb13d"), heat), Math.Min(1f, heat * 1.4f)).WithAlpha(heat);
    });

    /// <summary>Traces run along a grid, turn here and there, and end in pads.</summary>
    private static Texture Circuit => Draw("Circuit", static (x, y) =>
    {
        const int cells = 16;
        var (column, row) = ((int)(x * cells) % cells, (int)(y * cells) % cells);
        var (u, v) = (x * cells % 1f - 0.5f, y * cells % 1f - 0.5f);
        // Adding cells before the remainder wraps a neighbour of -1 round to column 15, so traces
        // go on across the border.
        static float Chance(int column, int row, int seed) => Pattern.Rows((column + cells + 0.5f) / cells % 1f, (row + cells + 0.5f) / cells % 1f, cells, cells, 0f, seed).Chance;
        static bool Runs(int column, int row, int way) => Chance(column, row, 481 + way) < 0.46f;
        // Distance to the nearest trace, in cells; 9 means none. A link belongs to the cell before
        // it, so a cell also asks its left and previous neighbours, and both halves of a link
        // agree.
        var trace = 9f;
        if (Runs(column, row, 0)) trace = Math.Min(trace, u > 0f ? Math.Abs(v) : 9f);
        if (Runs(column - 1, row, 0)) trace = Math.Min(trace, u < 0f ? Math.Abs(v) : 9f);
        if (Runs(column, row, 1)) trace = Math.Min(trace, v > 0f ? Math.Abs(u) : 9f);
        if (Runs(column, row - 1, 1)) trace = Math.Min(trace, v < 0f ? Math.Abs(u) : 9f);
        var pad = Chance(column, row, 483) < 0.16f ? MathF.Sqrt(u * u + v * v) : 9f;
        // Traces are 0.09 of a cell to either side; pads are rings between 0.11 and 0.24 from the
        // middle.
        var lit = Math.Max(Soft(0.09f - trace, 0f, 0.03f), Soft(0.24f - pad, 0f, 0.03f) * Soft(pad, 0.11f, 0.03f));
        var board = Color.Hex("#14233f").Times(0.85f + 0.3f * Pattern.Cloud(x, y, 6, 3, 471));
        return Color.Lerp(board, Color.Hex("#2fb7ae"), lit).WithAlpha(lit * 0.35f);
    });

    private static Texture Draw(string name, Func<float, float, Color> at) => Texture.Paint(Size, Size, at, $"Camo {name}");

    /// <summary>Blotches with ragged edges.</summary>
    private static float Blot(float x, float y, int count, int seed)
    {
        // Twice as fine a noise, with its own seed, shifts the place at which the blotch is read.
        var bend = 0.06f * (Pattern.Cloud(x, y, count * 2, 3, seed + 50) - 0.5f);
        return Pattern.Cloud(x + bend, y - bend, count, 3, seed);
    }

    /// <summary>Colours that cover one another wherever their field is high enough. Nothing glows.</summary>
    private static Color Layers(string ground, params ReadOnlySpan<(float Field, float From, string Colour)> layers)
    {
        var colour = Color.Hex(ground);
        // Order matters: a later layer covers the earlier ones.
        foreach (var (field, from, paint) in layers) colour = Color.Lerp(colour, Color.Hex(paint), Soft(field, from, 0.008f));
        return colour.WithAlpha(0f);
    }

    /// <summary>
    /// Half at from, nothing half a width below it, all half a width above: 0.50 with a width of
    /// 0.008 runs from 0.496 to 0.504.
    /// </summary>
    private static float Soft(float field, float from, float width) => Maths.SmoothStep(0f, 1f, (field - from) / width + 0.5f);
}
