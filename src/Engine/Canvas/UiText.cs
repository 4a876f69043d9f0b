namespace Quellor.Engine;

public enum TextAlign { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

/// <summary>
/// A text. How much room it wants is known at once, also just after a change, and remembered until the next one.
/// Tags in angle brackets colour, enlarge, embolden or slant parts of it: color=#RRGGBB, size=n, b, i, each closed by a slash.
/// </summary>
public class UiText : UiGraphic
{
    private static readonly List<TextLine> Lines = [];

    private string _text = "";
    private FontFace _face = FontFace.Default;
    private FontStyle _style;
    private float _fontSize = 24f;
    private float _minSize = 10f;
    private float _maxSize = 40f;
    private float _lineSpacing = 1f;
    private float _tracking;
    private bool _bestFit;
    private bool _wrap;
    private bool _truncate;
    private bool _rich = true;
    private TextAlign _align;

    private ShapedText? _shaped;
    private TextSize? _single;
    private (float Width, TextSize Size)? _wrapped;
    private (Vector2 Box, float Size)? _fitted;

    public virtual string Text
    {
        get => _text;
        set
        {
            value ??= "";
            if (_text == value) return;
            _text = value;
            _shaped = null;
            Changed();
        }
    }

    public FontFace Face
    {
        get => _face;
        set
        {
            if (ReferenceEquals(_face, value)) return;
            _face = value;
            _shaped = null;
            Changed();
        }
    }

    public bool Bold
    {
        get => (_style & FontStyle.Bold) != 0;
        set => Style(value ? _style | FontStyle.Bold : _style & ~FontStyle.Bold);
    }

    /// <summary>Reads tags. Off for names that others chose.</summary>
    public bool Rich
    {
        get => _rich;
        set
        {
            if (_rich == value) return;
            _rich = value;
            _shaped = null;
            Changed();
        }
    }

    /// <summary>Units.</summary>
    public float FontSize { get => _fontSize; set => Set(ref _fontSize, Math.Clamp(value, 0.1f, 5_000f)); }

    /// <summary>Draws at the largest whole size between <see cref="MinFontSize"/> and <see cref="MaxFontSize"/> at which it fits the element, words unbroken if possible.</summary>
    public bool BestFit { get => _bestFit; set => Set(ref _bestFit, value); }

    public float MinFontSize { get => _minSize; set => Set(ref _minSize, value); }

    public float MaxFontSize { get => _maxSize; set => Set(ref _maxSize, value); }

    /// <summary>Lines break at the element's width; otherwise they run on beyond it.</summary>
    public bool Wrap { get => _wrap; set => Set(ref _wrap, value); }

    /// <summary>Lines that don't fit the element's height are left out; otherwise they run on beyond it.</summary>
    public bool Truncate { get => _truncate; set => Set(ref _truncate, value); }

    /// <summary>Factor on the distance from line to line.</summary>
    public float LineSpacing { get => _lineSpacing; set => Set(ref _lineSpacing, value); }

    /// <summary>Extra room after each letter, in parts of the font size.</summary>
    public float Tracking { get => _tracking; set => Set(ref _tracking, value); }

    public TextAlign Align
    {
        get => _align;
        set { if (_align != value) { _align = value; Redraw(); } }
    }

    /// <summary>Width in one go, without breaking lines.</summary>
    public float PreferredWidth => Single.Width;

    /// <summary>Height at the element's present width, if it wraps.</summary>
    public float PreferredHeight => _wrap ? Wrapped(Rect.Width).Height : Single.Height;

    public int LineCount => _wrap ? Wrapped(Rect.Width).Lines : Single.Lines;

    /// <summary>The size at which it is drawn in its element as that is now.</summary>
    public float DrawnFontSize => SizeIn(Rect.Size);

    internal override bool SnapsToPixels => true;

    internal override bool CanSpread => true;

    private ShapedText Shaped => _shaped ??= ShapedText.Of(_text, _face, _style, _rich);

    private TextSize Single => _single ??= Break(_fontSize, float.PositiveInfinity);

    /// <summary>Height that it wants at a width.</summary>
    public float HeightFor(float width) => _wrap ? Wrapped(width).Height : Single.Height;

    /// <summary>How large some text would be with the looks of this one.</summary>
    /// <param name="text">With tags, if this one reads them.</param>
    /// <param name="fontSize">Units.</param>
    /// <param name="width">Where lines break; infinite for none.</param>
    public TextSize Measure(string text, float fontSize, float width = float.PositiveInfinity) =>
        TextLines.Break(ShapedText.Of(text, _face, _style, _rich), new TextSetting(fontSize, width, _lineSpacing, _tracking));

    /// <summary>The font size at which the text is drawn in a box. Subclasses may have reasons of their own to shrink it.</summary>
    protected virtual float SizeIn(Vector2 box)
    {
        if (!_bestFit) return _fontSize;
        if (_fitted is not { } fitted || fitted.Box != box) _fitted = fitted = (box, FindFit(box));
        return fitted.Size;
    }

    protected internal override Rect Reach(Vector2 size)
    {
        var place = base.Reach(size);
        if (_wrap && _truncate) return place;
        // What overflows is at most as long as all letters side by side, or one below the other.
        var reach = Math.Max(_fontSize, _bestFit ? _maxSize : 0f) * (_text.Length + 1) * (1f + MathF.Abs(_tracking)) * Math.Max(1f, _lineSpacing);
        return place.Grown(_rich && _text.Contains('<', StringComparison.Ordinal) ? reach * 4f : reach);
    }

    protected internal override void Paint(UiPainter painter, Vector2 size)
    {
        if (_text.Length == 0) return;
        var setting = new TextSetting(SizeIn(size), _wrap ? size.X : float.PositiveInfinity, _lineSpacing, _tracking);
        var height = TextLines.Break(Shaped, setting, Lines).Height;
        var lines = Lines.Count;
        if (_truncate)
        {
            // A line counts as fitting when its middle does: boxes are often drawn a little tight.
            while (lines > 1 && Lines[lines - 1].Baseline - setting.Size * 0.3f > size.Y) lines--;
            height = Lines[lines - 1].Bottom;
        }

        var top = ((int)_align / 3) switch { 0 => size.Y, 1 => (size.Y + height) * 0.5f, _ => height };
        for (var i = 0; i < lines; i++)
        {
            var line = Lines[i];
            var left = ((int)_align % 3) switch { 0 => 0f, 1 => (size.X - line.Width) * 0.5f, _ => size.X - line.Width };
            PaintLine(painter, line, new Vector2(left, top - line.Baseline), setting);
        }
    }

    private void PaintLine(UiPainter painter, in TextLine line, Vector2 pen, in TextSetting setting)
    {
        var shaped = Shaped;
        var pixels = painter.PixelsPerUnit;
        // Baselines stand on whole pixels.
        var baseline = MathF.Round(pen.Y * pixels);
        for (var i = line.First; i < line.End; i++)
        {
            ref readonly var glyph = ref shaped.Glyphs[i];
            var style = shaped.Styles[glyph.Style];
            var fontSize = style.Size > 0f ? style.Size : setting.Size;
            if ((glyph.Role & GlyphRole.Space) == 0)
            {
                var place = new Vector2((pen.X + glyph.X * fontSize) * pixels, baseline + glyph.Y * fontSize * pixels);
                PaintGlyph(painter, glyph, place, fontSize * pixels, style.Color is { } own ? own.WithAlpha(own.A * Color.A) : Color);
            }

            pen.X += glyph.Advance * fontSize;
            if (i + 1 >= line.End || shaped.Glyphs[i + 1].Role != GlyphRole.Joined) pen.X += setting.Tracking * fontSize;
        }
    }

    /// <param name="painter">Painter.</param>
    /// <param name="glyph">What to paint.</param>
    /// <param name="pen">Pixels from the element's lower left corner.</param>
    /// <param name="size">Pixels.</param>
    /// <param name="color">Already with the text's own opacity.</param>
    private static void PaintGlyph(UiPainter painter, in ShapedGlyph glyph, Vector2 pen, float size, Color color)
    {
        var painted = GlyphStore.PaintedSize(size, painter.Moving);
        // At rest small letters are drawn pixel by pixel; moving and large ones are stretched.
        var stretch = MathF.Abs(size / painted - 1f) < 0.02f ? 1f : size / painted;
        var stored = GlyphStore.Get(glyph.Face, glyph.Glyph, painted, ref pen.X, painter.Moving, painter.Spread * painter.PixelsPerUnit / stretch);
        if (stored.Width == 0) return;
        var unit = 1f / painter.PixelsPerUnit;
        var corner = (pen + new Vector2(stored.Left, stored.Bottom) * stretch) * unit;
        painter.Quad(
            new Rect(corner.X, corner.Y, stored.Width * stretch * unit, stored.Height * stretch * unit),
            CanvasAtlas.Coordinates(stored.X, stored.Y, stored.Width, stored.Height), color, CanvasAtlas.Texture, CanvasPaint.Premultiplied);
    }

    private float FindFit(Vector2 box)
    {
        int low = Math.Max(1, (int)MathF.Ceiling(Math.Min(_minSize, _maxSize))), high = Math.Max(low, (int)_maxSize);
        // Rather small than broken in the middle of a word, if that helps.
        var breaksWords = _wrap && !Break(low, box.X).Whole;
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            var size = Break(middle, _wrap ? box.X : float.PositiveInfinity);
            if (size.Width <= box.X + 0.5f && size.Height <= box.Y + 0.5f && (size.Whole || breaksWords)) low = middle;
            else high = middle - 1;
        }

        return low;
    }

    private TextSize Break(float fontSize, float width) => TextLines.Break(Shaped, new TextSetting(fontSize, width, _lineSpacing, _tracking));

    /// <summary>The size at which its height is asked for, before it has one.</summary>
    protected virtual float SizeAt(float width) => _fontSize;

    private TextSize Wrapped(float width)
    {
        if (_wrapped is not { } known || known.Width != width) _wrapped = known = (width, Break(SizeAt(width), width));
        return known.Size;
    }

    private void Style(FontStyle style)
    {
        if (_style == style) return;
        _style = style;
        _shaped = null;
        Changed();
    }

    private void Set<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value)) return;
        field = value;
        Changed();
    }

    private void Changed()
    {
        _single = null;
        _wrapped = null;
        _fitted = null;
        Redraw();
        Rect?.NoteContent();
    }
}
