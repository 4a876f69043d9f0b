/*
 * Draws one page that shows image modes, text alignments, languages and text effects together.
 * Build works through it from top to bottom and creates each part with the local Image and Text
 * helpers. Both take the upper left corner of a part but measure it from the lower left corner of
 * the canvas, so y grows upwards and later rows have smaller values. The helpers return the
 * component, on which Build then sets whatever is special about that sample.
 */
namespace Quellor.Content;

/// <summary>Every way to draw an image, every alignment, and a line of each language.</summary>
public sealed class CanvasPage : Shot
{
    /// <summary>
    /// The order here is the order down the page, and the loop in Build takes its length from this
    /// list.
    /// </summary>
    private static readonly (string Language, string Text)[] Lines =
    [
        ("English", "Hold the yard until the helicopter comes."), ("Español", "Resiste en el patio hasta que llegue el helicóptero."),
        ("Français", "Tenez la cour jusqu’à l’arrivée de l’hélicoptère."), ("Deutsch", "Halte den Hof, bis der Hubschrauber kommt."),
        ("Türkçe", "Helikopter gelene kadar avluyu tut: İğne ılık."), ("Русский", "Держите двор, пока не прилетит вертолёт."),
        ("中文", "守住院子，直到直升机到来。"), ("日本語", "ヘリが来るまで中庭を守れ。"), ("한국어", "헬기가 올 때까지 마당을 지켜라."),
    ];

    public override string Name => "canvas";

    public override void Build()
    {
        var canvas = Canvas.Create("Page", 0);
        // The zero position and size don't matter, because Stretch fits the image to the canvas.
        // It is made first so that the rest is drawn over it.
        Image(canvas.Transform, Vector2.Zero, Vector2.Zero, new Color(0.09f, 0.11f, 0.13f)).Rect.Stretch();
        var sprite = new Sprite(Texture.Paint(48, 48, (x, y) =>
        {
            // Distance to the nearest edge as a fraction. The bright line ends at about 4 pixels
            // and the dark band at about 10, so both stay within the 12 pixel border.
            var edge = Math.Min(Math.Min(x, 1f - x), Math.Min(y, 1f - y));
            return edge < 0.08f ? Color.Hex("#e8a03c") : edge < 0.2f ? Color.Hex("#3a4650") : Color.Lerp(Color.Hex("#20282f"), Color.Hex("#4a5a66"), y);
        }), new Vector4(12f));
        // Reading the modes from the enum gives a new mode its own column without a change here.
        // Columns are 230 apart and 210 wide.
        var modes = Enum.GetValues<UiImageMode>();
        for (var i = 0; i < modes.Length; i++)
        {
            var image = Image(canvas.Transform, new Vector2(40f + i * 230f, 980f), new Vector2(210f, 90f), Color.White);
            image.Sprite = sprite;
            image.Mode = modes[i];
            // The same sprite and fill go to each mode, so differences between the pictures come
            // from the mode.
            image.Fill = 0.65f;
            Text(canvas.Transform, new Vector2(40f + i * 230f, 880f), new Vector2(210f, 24f), modes[i].ToString(), 18f);
        }

        for (var i = 0; i < 9; i++)
        {
            // The rows step downwards by subtraction: 7 is column 1 of row 2, so x = 230 and y =
            // 600.
            var at = new Vector2(40f + i % 3 * 190f, 820f - i / 3 * 110f);
            Image(canvas.Transform, at, new Vector2(180f, 100f), new Color(1f, 1f, 1f, 0.06f));
            var text = Text(canvas.Transform, at, new Vector2(180f, 100f), ((TextAlign)i).ToString(), 22f);
            text.Align = (TextAlign)i;
        }

        for (var i = 0; i < Lines.Length; i++)
        {
            Text(canvas.Transform, new Vector2(660f, 820f - i * 44f), new Vector2(180f, 40f), Lines[i].Language, 24f).Color = Color.Hex("#8fa3b3");
            Text(canvas.Transform, new Vector2(850f, 820f - i * 44f), new Vector2(900f, 40f), Lines[i].Text, 28f);
        }

        var title = Text(canvas.Transform, new Vector2(40f, 450f), new Vector2(1800f, 120f), "WAVE 12  ·  SHIELD WALL", 96f);
        title.Face = FontFace.Condensed;
        title.Bold = true;
        title.Object.Add<UiShadow>().Offset = new Vector2(4f, -4f);
        var rich = Text(canvas.Transform, new Vector2(40f, 320f), new Vector2(820f, 200f),
            "Rich text wraps: <color=#e8a03c>+$250</color> for a clean wave, <b>bold</b> where it matters, <size=44>large</size> numbers, and an <unknown> tag that stays. A last sentence makes it long enough to need a third line.", 28f);
        rich.Wrap = true;
        // The starting size equals the upper limit, so fitting can make the sentence smaller but
        // not larger than 40, and not smaller than 12.
        var fit = Text(canvas.Transform, new Vector2(900f, 320f), new Vector2(420f, 60f), "This sentence shrinks until it fits its narrow box.", 40f);
        (fit.BestFit, fit.MinFontSize, fit.MaxFontSize) = (true, 12f, 40f);
        var outlined = Text(canvas.Transform, new Vector2(900f, 240f), new Vector2(600f, 60f), "Outlined 30 / 180", 44f);
        (outlined.Object.Add<UiOutline>().Width, outlined.Object.Get<UiOutline>()!.Color) = (2f, Color.Black);
        outlined.Color = Color.Hex("#9fe08a");
        var turned = Text(canvas.Transform, new Vector2(1480f, 300f), new Vector2(300f, 50f), "TURNED", 40f);
        turned.Rect.Rotation = -15f;
    }

    /// <summary>
    /// The anchor is the canvas's lower left corner and the pivot the image's upper left. A top
    /// left of (40, 980) with a size of 210 by 90 therefore covers heights 890 to 980.
    /// </summary>
    private static UiImage Image(Transform parent, Vector2 topLeft, Vector2 size, Color color)
    {
        var image = new SceneObject("Image", parent).Add<UiImage>();
        image.Rect.Place(Vector2.Zero, new Vector2(0f, 1f), topLeft, size);
        image.Color = color;
        return image;
    }

    /// <summary>
    /// Places like Image does. Colour and wrapping aren't set here, so a caller that needs them
    /// sets them on the result.
    /// </summary>
    private static UiText Text(Transform parent, Vector2 topLeft, Vector2 size, string text, float fontSize)
    {
        var made = new SceneObject("Text", parent).Add<UiText>();
        made.Rect.Place(Vector2.Zero, new Vector2(0f, 1f), topLeft, size);
        made.Text = text;
        made.FontSize = fontSize;
        return made;
    }
}
