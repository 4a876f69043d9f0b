namespace Quellor.Engine;

public enum TextAlign { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

/// <summary>
/// A text. Its preferred size is right in the moment in which anything of it changes, and remembered until then.
/// </summary>
public class UiText : UiGraphic
{
    private readonly TextLayout _layout = new();
    private readonly TextLayout _single = new();
    private string _text = "";
    private FontFace _face = FontFace.Default;
    private float _size = 24f;
    private float _minSize;
    private float _spacing = 1f;
    private float _tracking;
    private bool _bold;
    private bool _wrap;
    private bool _truncate;
    private bool _rich = true;
    private TextAlign _align;
    private Color? _shadow;
    private Vector2 _shadowOffset = new(1.5f, -1.5f);
    private Color? _outline;
    private float _outlineWidth = 1f;
    private float _builtWidth = -1f;
    private float _builtHeight = -1f;
    private float _fittedSize;
    private bool _singleBuilt;

    public virtual string Text
    {
        get => _text;
        set { if (!string.Equals(_text, value, StringComparison.Ordinal)) { _text = value ?? ""; Rewritten(); } }
    }

    public FontFace Face
    {
        get => _face;
        set { if (!ReferenceEquals(_face, value)) { _face = value; Rewritten(); } }
    }

    /// <summary>Canvas units.</summary>
    public float FontSize
    {
        get => _size;
        set { if (_size != value) { _size = value; Rewritten(); } }
    }

    /// <summary>Above 0 the text shrinks, down to this size, until it fits.</summary>
    public float MinFontSize
    {
        get => _minSize;
        set { if (_minSize != value) { _minSize = value; Rewritten(); } }
    }

    public bool Bold
    {
        get => _bold;
        set { if (_bold != value) { _bold = value; Rewritten(); } }
    }

    /// <summary>Lines break at the element's width; otherwise they run on beyond it.</summary>
    public bool Wrap
    {
        get => _wrap;
        set { if (_wrap != value) { _wrap = value; Rewritten(); } }
    }

    /// <summary>Lines below the element's edge are left out.</summary>
    public bool Truncate
    {
        get => _truncate;
        set { if (_truncate != value) { _truncate = value; Redraw(); } }
    }

    /// <summary>Reads tags. Off for names that others chose.</summary>
    public bool Rich
    {
        get => _rich;
        set { if (_rich != value) { _rich = value; Rewritten(); } }
    }

    public float LineSpacing
    {
        get => _spacing;
        set { if (_spacing != value) { _spacing = value; Rewritten(); } }
    }

    /// <summary>Extra room between letters, in parts of the font size.</summary>
    public float Tracking
    {
        get => _tracking;
        set { if (_tracking != value) { _tracking = value; Rewritten(); } }
    }

    public TextAlign Align
    {
        get => _align;
        set { if (_align != value) { _align = value; Redraw(); } }
    }

    public Color? Shadow
    {
        get => _shadow;
        set { if (_shadow != value) { _shadow = value; Redraw(); } }
    }

    public Vector2 ShadowOffset
    {
        get => _shadowOffset;
        set { if (_shadowOffset != value) { _shadowOffset = value; Redraw(); } }
    }

    public Color? Outline
    {
        get => _outline;
        set { if (_outline != value) { _outline = value; Redraw(); } }
    }

    public float OutlineWidth
    {
        get => _outlineWidth;
        set { if (_outlineWidth != value) { _outlineWidth = value; Redraw(); } }
    }

    /// <summary>Width in one go, without breaking lines.</summary>
    public float PreferredWidth => Single().Width;

    /// <summary>Height at the element's present width, if it wraps.</summary>
    public float PreferredHeight => _wrap ? HeightFor(Rect.Width) : Single().Height;

    public int LineCount => (_wrap ? Fit(Rect.Size) : Single()).Lines.Count;

    /// <summary>What is drawn; a subclass may translate.</summary>
    protected virtual string Shown => _text;

    public float HeightFor(float width)
    {
        var probe = new TextLayout();
        probe.Build(Shown, _face, _size, _bold, _rich, width, _spacing, _tracking);
        return probe.Height;
    }

    /// <summary>Call when <see cref="Shown"/> has changed.</summary>
    protected void Rewritten()
    {
        _singleBuilt = false;
        _builtWidth = -1f;
        Redraw();
    }

    protected internal override void Paint(UiPainter painter, Vector2 size)
    {
        var layout = Fit(size);
        if (layout.Glyphs.Count == 0) return;
        if (_outline is { } outline)
            for (var i = 0; i < 8; i++)
            {
                var angle = i * MathF.Tau / 8f;
                Paint(painter, layout, size, new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * _outlineWidth, outline.WithAlpha(outline.A * Color.A));
            }

        if (_shadow is { } shadow) Paint(painter, layout, size, _shadowOffset, shadow.WithAlpha(shadow.A * Color.A));
        Paint(painter, layout, size, Vector2.Zero, null);
    }

    private void Paint(UiPainter painter, TextLayout layout, Vector2 size, Vector2 offset, Color? cover)
    {
        var across = (int)_align % 3;
        var top = ((int)_align / 3) switch { 0 => size.Y, 1 => (size.Y + layout.Height) * 0.5f, _ => layout.Height };
        var pixels = painter.PixelsPerUnit * painter.LocalScale;
        foreach (var line in layout.Lines)
        {
            if (_truncate && line.Baseline > size.Y + 0.5f) break;
            var left = across switch { 0 => 0f, 1 => (size.X - line.Width) * 0.5f, _ => size.X - line.Width };
            for (var i = line.FirstGlyph; i < line.EndGlyph; i++)
            {
                var glyph = layout.Glyphs[i];
                var step = GlyphAtlas.StepOf(glyph.Size * pixels);
                var drawn = GlyphAtlas.Get(glyph.Face, glyph.Glyph, step);
                if (drawn.Width == 0) continue;
                var unit = glyph.Size / step;
                var pen = new Vector2(left + glyph.X, top - glyph.Y) + offset;
                // On whole pixels small letters stay sharp.
                if (step <= 40) pen = new Vector2(MathF.Round(pen.X * pixels) / pixels, MathF.Round(pen.Y * pixels) / pixels);
                painter.Quad(
                    new Rect(pen.X + drawn.Left * unit, pen.Y + (drawn.Top - drawn.Height) * unit, drawn.Width * unit, drawn.Height * unit), drawn.Place,
                    cover ?? (glyph.Color is { } own ? own.WithAlpha(own.A * Color.A) : Color), GlyphAtlas.Texture, CanvasPaint.Glyphs);
            }
        }
    }

    private TextLayout Single()
    {
        if (_singleBuilt) return _single;
        _singleBuilt = true;
        _single.Build(Shown, _face, _size, _bold, _rich, float.PositiveInfinity, _spacing, _tracking);
        return _single;
    }

    private TextLayout Fit(Vector2 size)
    {
        if (!_wrap && _minSize <= 0f) return Single();
        if (_builtWidth == size.X && (_minSize <= 0f || _builtHeight == size.Y)) return _layout;
        _builtWidth = size.X;
        _builtHeight = size.Y;
        _fittedSize = _size;
        Build(size.X);
        if (_minSize <= 0f || Fits(size)) return _layout;
        // The largest whole size that fits, found by halving.
        int low = (int)MathF.Ceiling(_minSize), high = (int)_size;
        while (low < high)
        {
            _fittedSize = (low + high + 1) / 2;
            Build(size.X);
            if (Fits(size)) low = (int)_fittedSize;
            else high = (int)_fittedSize - 1;
        }

        _fittedSize = Math.Max(low, _minSize);
        Build(size.X);
        return _layout;
    }

    private void Build(float width) =>
        _layout.Build(Shown, _face, _fittedSize, _bold, _rich, _wrap ? width : float.PositiveInfinity, _spacing, _tracking);

    private bool Fits(Vector2 size) => _layout.Width <= size.X + 0.5f && _layout.Height <= size.Y + 0.5f;
}
