/*
 * Fills a page with samples of text settings, so that their effects can be compared side by side.
 * Build lays out the boxed samples in the upper part and then calls BuildTitles for the large
 * lines, effects and font sizes below. Boxed backs a text with a plate of the same bounds, which
 * makes it visible where words wrap, stop or run over.
 */
namespace Quellor.Content;

/// <summary>Alignments, lines that wrap, run on or are cut, texts that fit themselves, tags, shadows and outlines.</summary>
internal static class TextsPage
{
    private const string Sentence = "Hold the yard until the helicopter comes, then run for the gate and don't look back.";

    public static void Build(UiRect page)
    {
        Paper.Title(page, "TEXTS");
        for (var i = 0; i < 9; i++)
        {
            // The index gives column and row: 5 is column 2 of row 1, so x = 460 and y = 250. The
            // division is one of integers and must stay so, or the rows would slant.
            var box = Boxed(page, 60f + i % 3 * 200f, 140f + i / 3 * 110f, 190f, 100f, ((TextAlign)i).ToString(), 24f);
            box.Align = (TextAlign)i;
        }

        var wrap = Boxed(page, 700f, 140f, 360f, 130f, Sentence, 24f);
        wrap.Wrap = true;
        Paper.Caption(page, 700f, 278f, "Wrap");
        var cut = Boxed(page, 1_100f, 140f, 360f, 60f, Sentence, 24f);
        (cut.Wrap, cut.Truncate) = (true, true);
        Paper.Caption(page, 1_100f, 208f, "Wrap, Truncate");
        // Neither Wrap nor Truncate is set here, in contrast to the box above it.
        Boxed(page, 1_100f, 250f, 360f, 40f, "Runs on beyond its box, which may be right.", 24f);
        var fit = Boxed(page, 1_500f, 140f, 360f, 150f, Sentence, 24f);
        (fit.Wrap, fit.BestFit, fit.MaxFontSize) = (true, true, 60f);
        // The size is read once into the caption, so the text must have its wrapping, fitting and
        // upper limit before this line.
        Paper.Caption(page, 1_500f, 298f, $"BestFit: drawn at {fit.DrawnFontSize:0}");
        // Same words, box and font size as the next sample; the line spacing alone differs.
        var tight = Boxed(page, 700f, 330f, 360f, 130f, Sentence, 24f);
        (tight.Wrap, tight.LineSpacing) = (true, 0.85f);
        var wide = Boxed(page, 1_100f, 330f, 360f, 130f, Sentence, 24f);
        (wide.Wrap, wide.LineSpacing) = (true, 1.3f);
        Paper.Caption(page, 700f, 468f, "LineSpacing 0.85");
        Paper.Caption(page, 1_100f, 468f, "LineSpacing 1.3");
        var tags = Boxed(page, 1_500f, 340f, 360f, 140f,
            "<color=#ffb840>+$250</color> for a clean wave, <b>bold</b> where it matters, <size=44>large</size> numbers, <i>slanted</i> asides, <unknown> tags.", 24f);
        tags.Wrap = true;
        BuildTitles(page);
    }

    private static void BuildTitles(UiRect page)
    {
        var title = Paper.Text(page, 60f, 540f, 1_800f, 130f, "WAVE 12  ·  SHIELD WALL", 110f);
        (title.Face, title.Bold) = (FontFace.Condensed, true);
        title.Object.Add<UiShadow>().Offset = new Vector2(5f, -5f);
        var outlined = Paper.Text(page, 60f, 690f, 500f, 90f, "30 / 180", 74f);
        (outlined.Face, outlined.Bold, outlined.Color) = (FontFace.Condensed, true, Paper.Accent);
        (outlined.Object.Add<UiOutline>().Color, outlined.Object.Get<UiOutline>()!.Width) = (Color.Black, 4f);
        var both = Paper.Text(page, 400f, 690f, 700f, 90f, "REINFORCED  »  45 s", 54f);
        both.Bold = true;
        both.Object.Add<UiShadow>().Color = Color.Hex("#b3402a");
        var spaced = Paper.Text(page, 1_060f, 700f, 800f, 60f, "EXTRACTION", 44f);
        (spaced.Tracking, spaced.Color) = (0.35f, Paper.Dim);
        var turned = Paper.Text(page, 1_500f, 790f, 380f, 60f, "TURNED 45 / 60", 44f);
        turned.Rect.Rotation = 12f;
        // Sizes go from 12 to 36 in steps of 3. For example, 4 gives 24 units at x = 510 and y =
        // 872.
        for (var i = 0; i < 9; i++) Paper.Text(page, 60f + i % 3 * 450f, 810f + i / 3 * 62f, 440f, 60f, $"{12 + i * 3} units: 0123456789 Rifle", 12f + i * 3f);
    }

    /// <summary>
    /// The plate is made first so that the words lie over it. Only the text is returned, since
    /// callers change nothing on the plate.
    /// </summary>
    private static UiText Boxed(UiRect page, float x, float y, float width, float height, string words, float size)
    {
        Paper.Image(page, x, y, width, height, Paper.Plate);
        return Paper.Text(page, x, y, width, height, words, size);
    }
}
