/*
 * Measures how a text's size, line breaks, tags, best fit and alignment come out on one text
 * element that the constructor places on a canvas. Expected values are derived from other
 * measurements, such as double the width at double the font size. Most checks read sizes straight
 * after a change, without a frame in between, so the element has to bring itself up to date when
 * asked. Drawn looks at the finished vertices, and Letters counts the glyphs that a text is shaped
 * into.
 */
namespace Quellor.Engine.Tests;

/// <summary>How texts are measured and broken into lines. No test knows which fonts are installed, so all compare texts with one another.</summary>
public sealed class TextTests : EngineTest
{
    private readonly UiText _text;

    public TextTests()
    {
        _text = Canvas.Create("Page", 0).Rect.AddChild<UiText>("Text");
        _text.FontSize = 20f;
    }

    [Fact]
    public void Size_is_right_at_once_whatever_changes()
    {
        _text.Text = "Ammunition";
        var width = _text.PreferredWidth;
        _text.FontSize = 40f;
        Assert.Equal(width * 2f, _text.PreferredWidth, 0.1f);
        _text.Text = "Ammunition Ammunition";
        // Two words at double size make four times the width, and the space between them may add
        // up to 0.4 more.
        Assert.InRange(_text.PreferredWidth, width * 4f, width * 4.4f);
        _text.Text = "Ammunition\nAmmunition\n";
        // The width is that of the longest line, not of the whole text, and the line break at the
        // end opens a third, empty line.
        Assert.Equal((width * 2f, 3), (_text.PreferredWidth, _text.LineCount));
        _text.Text = "<color=#ff0000>Ammu</color>nition";
        Assert.Equal(width * 2f, _text.PreferredWidth, 1f);
        _text.Rich = false;
        // With tags switched off they are drawn as letters, which makes the text much wider.
        Assert.True(_text.PreferredWidth > width * 3f);
        (_text.Rich, _text.Text, _text.Tracking) = (true, "Ammunition", 0.5f);
        // Tracking counts in font sizes and falls between letters only: ten letters have nine gaps
        // of 0.5 * 40 = 20 each.
        Assert.Equal(width * 2f + 9 * 20f, _text.PreferredWidth, 0.1f);
        // Measure uses the element's tracking at the size it is given: nine gaps of 0.5 * 20 = 10.
        Assert.Equal(width, _text.Measure("Ammunition", 20f).Width - 9 * 10f, 0.1f);
    }

    [Theory]
    [InlineData("one two three", 7, "one two|three")]
    [InlineData("one    two", 5, "one|two")]
    [InlineData("unbreakable", 4, "unbr|eaka|ble")]
    [InlineData("half-way", 5, "half-|way")]
    [InlineData("up to 45 m, at 3 gates", 9, "up to|45 m, at|3 gates")]
    [InlineData("about -20", 7, "about|-20")]
    [InlineData("Держись в доме", 9, "Держись|в доме")]
    [InlineData("стой 5 с там", 7, "стой 5 с|там")]
    [InlineData("a\n\nb", 9, "a||b")]
    [InlineData("守住院子，直到", 4, "守住院|子，直到")]
    [InlineData("彼は「ヘリ」だ", 3, "彼は|「ヘ|リ」だ")]
    [InlineData("敵のドローン群", 5, "敵の|ドローン群")]
    [InlineData("마당을 지켜라", 5, "마당을|지켜라")]
    public void Lines_break_where_readers_expect_it(string text, int letters, string expected)
    {
        _text.Face = new FontFace("Noto Sans Mono CJK JP");
        _text.Wrap = true;
        // Room for this many of the widest letters.
        var widest = text.Where(letter => letter != '\n').Max(letter => _text.Measure(letter.ToString(), 20f).Width);
        // The bar marks the expected breaks. Spaces at a break are left out, as they must not
        // count towards a line's width.
        var lines = expected.Split('|');
        // Half a unit is added so that rounding does not push out a line that just fits. For
        // "unbreakable" with room for 4 letters this gives 4 + 4 + 3, so 3 lines.
        Assert.Equal(lines.Length, _text.Measure(text, 20f, widest * letters + 0.5f).Lines);
        Assert.Equal(
            lines.Max(line => _text.Measure(line, 20f).Width),
            _text.Measure(text, 20f, widest * letters + 0.5f).Width, 0.1f);
    }

    [Fact]
    public void Best_fit_finds_the_largest_size_that_fits()
    {
        (_text.Text, _text.Wrap, _text.BestFit, _text.MinFontSize, _text.MaxFontSize) = ("Some words that wrap in their box", true, true, 8f, 60f);
        // One box is flat, one narrow and tall, and one has room for a single low line, so that
        // now the height and now the width sets the limit.
        foreach (var box in (Vector2[])[new(200f, 60f), new(90f, 200f), new(400f, 30f)])
        {
            _text.Rect.SizeDelta = box;
            var size = _text.DrawnFontSize;
            var fits = _text.Measure(_text.Text, size, box.X);
            Assert.True(fits.Width <= box.X + 0.5f && fits.Height <= box.Y + 0.5f, $"{box}: {size}");
            var larger = _text.Measure(_text.Text, size + 1f, box.X);
            // A size one larger must overflow on at least one side, which pins the result to less
            // than one step below the best.
            Assert.True(larger.Width > box.X + 0.5f || larger.Height > box.Y + 0.5f, $"{box}: {size}");
        }

        _text.Rect.SizeDelta = Vector2.Zero;
        // A box without room gives the smallest allowed size, not zero.
        Assert.Equal(8f, _text.DrawnFontSize);

        // A word stays whole where a smaller size makes room for it.
        (_text.Text, _text.Rect.SizeDelta) = ("Ammunition", new Vector2(_text.Measure("Ammunition", 20f).Width, 200f));
        // The height of 200 would allow larger letters if the word were broken; the width of the
        // whole word at 20 must win.
        Assert.Equal(20f, _text.DrawnFontSize);
    }

    [Theory]
    [InlineData("Never closed: <b>bold <color=#ff6040>red", "Never closed: bold red")]
    [InlineData("</b> < > <color=red> <size=-3> <size=NaN>", "</b> < > <color=red> <size=-3> <size=NaN>")]
    [InlineData("<b>crossed <i>tags</b> here</i>", "crossed tags</b> here")]
    [InlineData("lone ~ halves ^", "lone \ufffd halves \ufffd")]
    [InlineData("missing \u0e01\ue123", "missing \u0e01\ue123")]
    public void Damaged_texts_show_what_can_be_read(string text, string shown)
    {
        // Halves of a pair don't survive in an attribute.
        text = text.Replace('~', '\ud83d').Replace('^', '\ude00');
        // Compares the number of glyphs and not their shapes, so it holds whichever fonts are
        // installed. Each lone half must give one glyph, as the replacement character does.
        Assert.Equal(Letters(shown), Letters(text));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Endless_texts_and_boxes_without_size_hold_nobody_up()
    {
        (_text.Text, _text.Wrap) = (new string('x', 100_000), true);
        // The last box is narrower than any letter but extremely high, so neither the wrapping nor
        // the height may lead to an endless search for room.
        foreach (var size in (Vector2[])[new(500f, 100f), Vector2.Zero, new(0.001f, 1e9f)])
        {
            _text.Rect.SizeDelta = size;
            // Processor time and not the clock, so that other programs on a busy machine don't
            // fail the test.
            var before = Environment.CpuUsage.TotalTime;
            Loop.Step(0.01f);
            Assert.InRange((Environment.CpuUsage.TotalTime - before).TotalSeconds, 0.0, 2.0);
        }

        Assert.True(_text.Rect.Canvas!.Batch.Vertices.Length > 0);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Alignment_and_cut_lines_keep_a_text_in_its_box()
    {
        _text.Text = "first\nsecond\nthird\nfourth";
        var line = _text.PreferredHeight / 4f;
        // The box runs from 300 to 500 across and has room for two of the four lines, plus 2 to
        // spare.
        _text.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(300f, 300f), new Vector2(200f, line * 2f + 2f));
        _text.Truncate = true;
        foreach (var align in Enum.GetValues<TextAlign>())
        {
            _text.Align = align;
            var (low, high) = Drawn();
            Assert.True(low.X >= 299f && high.X <= 501f && low.Y >= 299f && high.Y <= 301f + line * 2f + 2f, $"{align}: {low} {high}");
            // The alignments are numbered row by row, so the remainder by 3 gives the column: 0
            // left, 1 centre, 2 right.
            var side = (int)align % 3;
            // Centred text lies evenly around 400, so its two edges add up to 800.
            Assert.True(side == 0 ? low.X < 303f : side == 2 ? high.X > 497f : MathF.Abs(low.X + high.X - 800f) < 4f, $"{align}: {low} {high}");
        }

        (_text.Truncate, _text.Align) = (false, TextAlign.TopLeft);
        // Without the cut, the lines that do not fit hang out below the lower edge at 300; y grows
        // upwards.
        Assert.True(Drawn().Low.Y < 300f - line);
    }

    private static int Letters(string text) => ShapedText.Of(text, FontFace.Default, FontStyle.Plain, rich: true).Glyphs.Length;

    private (Vector2 Low, Vector2 High) Drawn()
    {
        // Starts inside out, so that the first vertex sets both corners. With nothing drawn they
        // stay that way, and the check of the sides fails.
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var vertex in _text.Rect.Canvas!.Batch.Vertices)
        {
            low = Vector2.Min(low, vertex.Position);
            high = Vector2.Max(high, vertex.Position);
        }

        return (low, high);
    }
}
