/*
 * Holds the shared colours, two painted sprites and the helpers that put images and texts on a
 * canvas page. Image and Text do the placing, with y counted downwards from the parent's upper
 * edge; Caption and Title are built on them.
 */
namespace Quellor.Content;

/// <summary>The look of the canvas pages: a few colours, and parts placed from the upper left corner.</summary>
internal static class Paper
{
    public static readonly Color Ground = Color.Hex("#12161a");
    public static readonly Color Ink = new(0.93f, 0.92f, 0.88f);
    /// <summary>
    /// Static fields are set in the order in which they stand, so Ink has to come before this one.
    /// </summary>
    public static readonly Color Dim = Ink.WithAlpha(0.55f);
    public static readonly Color Accent = new(1f, 0.72f, 0.25f);
    public static readonly Color Plate = new(1f, 1f, 1f, 0.06f);

    private static readonly Vector2 TopLeft = new(0f, 1f);

    /// <summary>A bevelled plate whose border is 12 pixels wide.</summary>
    public static Sprite Bevel { get; } = Sprite.Paint(64, 64, (x, y) =>
    {
        // Distance to the nearest edge, from 0 to 0.5. The steps at 0.045 and 0.16 are about 3 and
        // 10 of 64 pixels, so both lie within the border.
        var rim = Math.Min(Math.Min(x, 1f - x), Math.Min(y, 1f - y));
        var shine = rim < 0.045f ? 0.9f : rim < 0.16f ? 0.32f + 0.3f * (y - x) : 0.2f + 0.14f * y;
        return Color.Lerp(Color.Hex("#0d0c0a"), Color.Hex("#ffc46a"), shine);
    }, new Vector4(12f));

    /// <summary>Two chevrons: one sees at once which way up it is.</summary>
    public static Sprite Chevrons { get; } = Sprite.Paint(128, 128, (x, y) =>
    {
        // Zero along a bent line that peaks at y = 0.55 in the middle and falls to both sides.
        var height = y - 0.55f + MathF.Abs(x - 0.5f) * 0.6f;
        var inside = Math.Clamp((0.42f - MathF.Abs(x - 0.5f)) * 128f, 0f, 1f);
        // A band 0.13 thick above the given height, with edges that fade over about a pixel. The
        // two bands begin at 0 and -0.22, which leaves a gap of 0.09.
        float Bar(float from) => Math.Clamp((height - from) * 110f, 0f, 1f) * Math.Clamp((from + 0.13f - height) * 110f, 0f, 1f);
        return Accent.WithAlpha(inside * Math.Max(Bar(0f), Bar(-0.22f)));
    });

    public static UiImage Image(UiRect parent, float x, float y, float width, float height, Color? color = null, Sprite? sprite = null)
    {
        var image = parent.AddChild<UiImage>("Image");
        // Positive y points up in a rect, hence the minus.
        image.Rect.Place(TopLeft, TopLeft, new Vector2(x, -y), new Vector2(width, height));
        (image.Color, image.Sprite) = (color ?? Color.White, sprite);
        return image;
    }

    public static UiText Text(UiRect parent, float x, float y, float width, float height, string words, float size = 24f)
    {
        var text = parent.AddChild<UiText>("Text");
        text.Rect.Place(TopLeft, TopLeft, new Vector2(x, -y), new Vector2(width, height));
        (text.Text, text.FontSize, text.Color) = (words, size, Ink);
        return text;
    }

    public static void Caption(UiRect parent, float x, float y, string words) => Text(parent, x, y, 400f, 24f, words, 19f).Color = Dim;

    public static void Title(UiRect parent, string words)
    {
        var title = Text(parent, 60f, 28f, 1_400f, 70f, words, 58f);
        (title.Face, title.Bold, title.Tracking) = (FontFace.Condensed, true, 0.03f);
        Image(parent, 60f, 106f, 1_800f, 1f, Accent.WithAlpha(0.4f));
    }
}
