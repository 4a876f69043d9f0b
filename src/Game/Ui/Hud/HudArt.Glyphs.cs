/*
 * Paints HUD symbols from lines in a unit square and keeps each sprite in Made under its name. The
 * properties hand their name and lines to Glyph, which asks Distance how far each pixel lies from
 * the nearest segment and turns that into a solid stroke with a glow. The cache looks at the name
 * alone, so two different drawings must not share one.
 */
namespace Quellor;

// Glyphs drawn with a pen: lines in a unit square, y up, with a faint glow.
public static partial class HudArt
{
    private const int GlyphSide = 128;
    /// <summary>
    /// The full width in pixels of the painted sprite, so 3.25 to each side of the line.
    /// </summary>
    private const float Stroke = 6.5f;
    private const float GlowSigma = 4.5f;

    /// <summary>
    /// Lines aren't closed by themselves: an outline has to repeat its first point at the end. Each
    /// array is a stroke of its own, not joined to the next.
    /// </summary>
    public static Sprite Shield => Glyph("HudShield",
        [new(0.2f, 0.8f), new(0.5f, 0.9f), new(0.8f, 0.8f), new(0.8f, 0.52f), new(0.72f, 0.32f), new(0.5f, 0.11f), new(0.28f, 0.32f), new(0.2f, 0.52f), new(0.2f, 0.8f)],
        [new(0.5f, 0.78f), new(0.5f, 0.26f)]);

    public static Sprite Claymore => Glyph("HudClaymore",
        [new(0.12f, 0.62f), new(0.3f, 0.68f), new(0.5f, 0.7f), new(0.7f, 0.68f), new(0.88f, 0.62f), new(0.88f, 0.36f), new(0.7f, 0.42f), new(0.5f, 0.44f), new(0.3f, 0.42f), new(0.12f, 0.36f), new(0.12f, 0.62f)],
        [new(0.3f, 0.4f), new(0.2f, 0.16f)], [new(0.7f, 0.4f), new(0.8f, 0.16f)], [new(0.44f, 0.7f), new(0.44f, 0.8f), new(0.56f, 0.8f), new(0.56f, 0.7f)]);

    public static Sprite Flashbang => Glyph("HudFlashbang",
        [new(0.34f, 0.72f), new(0.66f, 0.72f), new(0.66f, 0.14f), new(0.34f, 0.14f), new(0.34f, 0.72f)], [new(0.34f, 0.52f), new(0.66f, 0.52f)],
        [new(0.34f, 0.34f), new(0.66f, 0.34f)], [new(0.66f, 0.72f), new(0.76f, 0.66f), new(0.76f, 0.3f)], [new(0.44f, 0.72f), new(0.44f, 0.84f), new(0.56f, 0.84f), new(0.56f, 0.72f)]);

    public static Sprite C4 => Glyph("HudC4",
        [new(0.12f, 0.58f), new(0.88f, 0.58f), new(0.88f, 0.24f), new(0.12f, 0.24f), new(0.12f, 0.58f)], [new(0.5f, 0.58f), new(0.5f, 0.24f)],
        [new(0.26f, 0.58f), new(0.26f, 0.7f), new(0.46f, 0.7f), new(0.46f, 0.58f)], [new(0.4f, 0.7f), new(0.4f, 0.88f)]);

    public static Sprite Handgun => Glyph("HudHandgun",
        [new(0.1f, 0.78f), new(0.9f, 0.78f), new(0.9f, 0.58f), new(0.46f, 0.58f), new(0.36f, 0.18f), new(0.14f, 0.18f), new(0.2f, 0.56f), new(0.1f, 0.6f), new(0.1f, 0.78f)],
        [new(0.58f, 0.58f), new(0.54f, 0.44f), new(0.42f, 0.44f)]);

    public static Sprite KitBox => Glyph("HudKitBox",
        [new(0.14f, 0.64f), new(0.86f, 0.64f), new(0.86f, 0.2f), new(0.14f, 0.2f), new(0.14f, 0.64f)], [new(0.36f, 0.64f), new(0.36f, 0.8f), new(0.64f, 0.8f), new(0.64f, 0.64f)]);

    public static Sprite Cross => Glyph("HudCross", [new(0.5f, 0.18f), new(0.5f, 0.82f)], [new(0.18f, 0.5f), new(0.82f, 0.5f)]);

    public static Sprite Glyph(string name, params Vector2[][] lines)
    {
        // A sprite that has been destroyed since is painted again and replaces its entry.
        if (Made.TryGetValue(name, out var known) && known.Exists()) return known;
        return Made[name] = Sprite.Paint(GlyphSide, GlyphSide, (x, y) =>
        {
            var distance = Distance(new Vector2(x, y), lines) * GlyphSide;
            // Solid up to 2.75 pixels from the line, half at 3.25 and gone at 3.75, which smooths
            // the edge.
            var core = Maths.Clamp01(Stroke * 0.5f + 0.5f - distance);
            var beyond = Math.Max(0f, distance - Stroke * 0.5f);
            // The glow starts at 0.55 at the stroke's edge and is down to about 0.33 after 4.5
            // pixels. Taking the larger of both, not the sum, keeps alpha within 1.
            return Color.White.WithAlpha(Math.Max(core, 0.55f * MathF.Exp(-beyond * beyond / (2f * GlowSigma * GlowSigma))));
        }, default, name);
    }

    private static float Distance(Vector2 point, Vector2[][] lines)
    {
        var least = float.MaxValue;
        foreach (var line in lines)
            for (var i = 1; i < line.Length; i++)
            {
                var way = line[i] - line[i - 1];
                // Clamping to the segment's ends makes the strokes' ends round. The floor avoids a
                // division by zero when two points coincide.
                var part = Maths.Clamp01(Vector2.Dot(point - line[i - 1], way) / Math.Max(way.LengthSquared(), 0.00001f));
                least = Math.Min(least, Vector2.Distance(point, line[i - 1] + way * part));
            }

        // Without any segment this stays at float.MaxValue, and the pixel comes out transparent.
        return least;
    }
}
