/*
 * Turns a sprite, or a plain colour when there is none, into quads for the painter. A setter that
 * changes a value calls Redraw; Paint then chooses one route from the sprite and the mode. The
 * routes with a sprite ask PictureStore for a source, passing how many sprite pixels fall on one
 * screen pixel, and take their texture coordinates from the place it returns. Part cuts the
 * straight fills and PaintRound the circular one.
 */
namespace Quellor.Engine;

/// <summary>How a sprite fills its rectangle.</summary>
public enum UiImageMode
{
    Simple,

    /// <summary>Its borders keep their size, the rest stretches.</summary>
    Sliced,

    /// <summary>Repeats at its own size from the lower left corner.</summary>
    Tiled,

    FilledFromLeft,
    FilledFromRight,
    FilledFromBottom,
    FilledFromTop,

    /// <summary>Clockwise from the top.</summary>
    FilledRound,
}

/// <summary>A sprite, or a plain rectangle without one.</summary>
public sealed class UiImage : UiGraphic
{
    /// <summary>Beyond this many tiles nobody could tell them apart, so they get larger.</summary>
    private const float MostTiles = 2_000f;

    /// <summary>Thinner lines are as thick as whole pixels, so that all of them look alike and none vanishes.</summary>
    private const float ThinPixels = 5f;

    private Sprite? _sprite;
    private UiImageMode _mode;
    private float _fill = 1f;
    private float _density = 1f;
    private bool _keepAspect;

    public Sprite? Sprite
    {
        get => _sprite;
        set { if (!ReferenceEquals(_sprite, value)) { _sprite = value; Redraw(); } }
    }

    public UiImageMode Mode
    {
        get => _mode;
        set { if (_mode != value) { _mode = value; Redraw(); } }
    }

    /// <summary>How much of it shows in the filled modes, 0 to 1.</summary>
    public float Fill
    {
        get => _fill;
        set
        {
            // Clamped before the comparison, so setting 1.5 on a full image changes nothing and
            // causes no redraw.
            value = Maths.Clamp01(value);
            if (_fill != value) { _fill = value; Redraw(); }
        }
    }

    /// <summary>Pixels of the sprite for a unit, as far as borders and tiles go: 2 draws them half as large.</summary>
    public float Density
    {
        get => _density;
        set
        {
            // The lower bound keeps the divisions by the density finite when borders and tiles are
            // measured.
            value = Math.Max(value, 0.01f);
            if (_density != value) { _density = value; Redraw(); }
        }
    }

    /// <summary>As large as it fits without being distorted, in the middle.</summary>
    public bool KeepAspect
    {
        get => _keepAspect;
        set { if (_keepAspect != value) { _keepAspect = value; Redraw(); } }
    }

    protected internal override void Paint(UiPainter painter, Vector2 size)
    {
        // The routes below divide by the size, so an empty one must end here.
        if (size.X <= 0f || size.Y <= 0f) return;
        // The order matters: a missing or destroyed sprite comes first, since the other routes
        // read its region. A sliced sprite without borders ends up in PaintWhole and simply
        // stretches.
        if (_sprite is not { } sprite || !sprite.Exists()) PaintPlain(painter, size);
        else if (_mode == UiImageMode.Sliced && sprite.Border != Vector4.Zero) PaintSliced(painter, size, sprite);
        else if (_mode == UiImageMode.Tiled) PaintTiled(painter, size, sprite);
        else PaintWhole(painter, size, sprite);
    }

    private void PaintPlain(UiPainter painter, Vector2 size)
    {
        var place = new Rect(0f, 0f, size.X, size.Y);
        if (_mode == UiImageMode.FilledRound) PaintRound(painter, place, PictureStore.Find(null, default, 1f));
        else painter.Fill(Thickened(Part(place), painter.PixelsPerUnit), Color);
    }

    /// <summary>
    /// Rounds thin sides to whole pixels about the same centre. At 2 pixels a unit, a length of 1.2
    /// is 2.4 pixels, becomes 2 and so 1 unit; 0.1 is raised to one pixel, 0.5 units. Zero stays
    /// zero, so that an empty fill doesn't turn into a line.
    /// </summary>
    private static Rect Thickened(Rect place, float pixelsPerUnit)
    {
        float width = Whole(place.Width), height = Whole(place.Height);
        return new Rect(place.X + (place.Width - width) * 0.5f, place.Y + (place.Height - height) * 0.5f, width, height);

        float Whole(float length) => length <= 0f || length * pixelsPerUnit > ThinPixels ? length : Math.Max(1f, MathF.Round(length * pixelsPerUnit)) / pixelsPerUnit;
    }

    private void PaintWhole(UiPainter painter, Vector2 size, Sprite sprite)
    {
        var place = new Rect(0f, 0f, size.X, size.Y);
        if (_keepAspect)
        {
            // The narrower limit decides: a square sprite in 200 by 100 becomes 100 by 100,
            // starting at x = 50. Only this route looks at the aspect.
            var width = Math.Min(size.X, size.Y * sprite.Aspect);
            var height = width / sprite.Aspect;
            place = new Rect((size.X - width) * 0.5f, (size.Y - height) * 0.5f, width, height);
        }

        // Sprite pixels for a screen pixel, by the less shrunken axis. A 64 by 64 region on 32 by
        // 16 units gives 2 and 4; at 2 pixels a unit the result is 1.
        var density = Math.Min(sprite.Region.Width / place.Width, sprite.Region.Height / place.Height) / painter.PixelsPerUnit;
        var source = PictureStore.Find(sprite.Texture, sprite.Region, density);
        if (_mode == UiImageMode.FilledRound) PaintRound(painter, place, source);
        else if (Part(place) is { Width: > 0f, Height: > 0f } part)
            painter.SmoothQuad(Thickened(part, painter.PixelsPerUnit), Part(source.Place), Color, source.Texture, source.Paint);
    }

    /// <summary>
    /// Used on the place and on the picture alike, so that a fill cuts the sprite instead of
    /// squeezing it. With a width of 200 and a fill of 0.25, filling from the right gives x = 150
    /// and a width of 50.
    /// </summary>
    private Rect Part(Rect whole) => _mode switch
    {
        UiImageMode.FilledFromLeft => whole with { Width = whole.Width * _fill },
        UiImageMode.FilledFromRight => whole with { X = whole.X + whole.Width * (1f - _fill), Width = whole.Width * _fill },
        UiImageMode.FilledFromBottom => whole with { Height = whole.Height * _fill },
        UiImageMode.FilledFromTop => whole with { Y = whole.Y + whole.Height * (1f - _fill), Height = whole.Height * _fill },
        _ => whole,
    };

    private void PaintSliced(UiPainter painter, Vector2 size, Sprite sprite)
    {
        // X, Y, Z and W are left, bottom, right and top. Two side borders of 30 on a width of 40
        // are scaled by 40/60 to 20 each, leaving no middle. The 0.001 below avoids dividing by
        // zero where an axis has no borders.
        var border = sprite.Border / _density;
        // Borders that don't fit shrink together.
        border *= Math.Min(1f, Math.Min(size.X / Math.Max(0.001f, border.X + border.Z), size.Y / Math.Max(0.001f, border.Y + border.W)));
        ReadOnlySpan<float> x = [0f, border.X, size.X - border.Z, size.X];
        ReadOnlySpan<float> y = [0f, border.Y, size.Y - border.W, size.Y];
        var source = PictureStore.Find(sprite.Texture, sprite.Region, _density / painter.PixelsPerUnit);
        // Converts sprite pixels to the source's coordinates. The cuts in the picture use the
        // sprite's own borders, not the shrunken ones, so a shrunken border still shows its whole
        // strip.
        float wide = source.Place.Width / sprite.Region.Width, tall = source.Place.Height / sprite.Region.Height;
        ReadOnlySpan<float> u = [source.Place.X, source.Place.X + sprite.Border.X * wide, source.Place.Right - sprite.Border.Z * wide, source.Place.Right];
        ReadOnlySpan<float> v = [source.Place.Y, source.Place.Y + sprite.Border.Y * tall, source.Place.Top - sprite.Border.W * tall, source.Place.Top];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
            {
                // Columns and rows without extent, such as a missing border, add no triangles.
                if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
                painter.Quad(
                    new Rect(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]),
                    new Rect(u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]), Color, source.Texture, source.Paint);
            }
    }

    private void PaintTiled(UiPainter painter, Vector2 size, Sprite sprite)
    {
        var tile = sprite.Region.Size / _density;
        // A count by area. 1000 by 1000 units with tiles of 10 make 10,000, five times the limit,
        // so each side grows by the root of 5 to about 22.4. Cut tiles at the edges may add a few
        // more.
        var tiles = size.X / tile.X * (size.Y / tile.Y);
        if (tiles > MostTiles) tile *= MathF.Sqrt(tiles / MostTiles);
        var source = PictureStore.Find(sprite.Texture, sprite.Region, _density / painter.PixelsPerUnit);
        for (var y = 0f; y < size.Y; y += tile.Y)
            for (var x = 0f; x < size.X; x += tile.X)
            {
                // The last tile of a row or column is cut at the edge, and its picture by the same
                // share, so it isn't squeezed.
                var part = Vector2.Min(tile, size - new Vector2(x, y));
                painter.Quad(new Rect(x, y, part.X, part.Y),
                    source.Place with { Width = source.Place.Width * part.X / tile.X, Height = source.Place.Height * part.Y / tile.Y }, Color, source.Texture, source.Paint);
            }
    }

    private void PaintRound(UiPainter painter, Rect place, in PictureSource source)
    {
        // A multiple of 8 puts the square's corners, at odd eighths of a turn, exactly between two
        // pieces; otherwise a piece would cut straight across a corner.
        const int pieces = 32;
        // May be fractional: a fill of 0.3 gives 9.6, so ten pieces are drawn and the last ends at
        // 9.6/32. A fill of 0 draws none.
        var end = _fill * pieces;
        for (var i = 0; i < end; i++)
        {
            Vector2 a = Rim(i / (float)pieces), b = Rim(Math.Min(i + 1f, end) / pieces);
            // The centre is given twice, which makes each quad a single wedge; its second triangle
            // has no area.
            painter.Quad(
                place.Center, At(place, a), At(place, b), place.Center,
                source.Place.Center, At(source.Place, a), At(source.Place, b), source.Place.Center, Color, source.Texture, source.Paint);
        }

        static Vector2 At(Rect place, Vector2 share) => new(place.X + share.X * place.Width, place.Y + share.Y * place.Height);
    }

    /// <summary>Where a hand that has gone this part of the way round meets the edge of a unit square.</summary>
    private static Vector2 Rim(float turn)
    {
        var way = new Vector2(MathF.Sin(turn * MathF.Tau), MathF.Cos(turn * MathF.Tau));
        // Dividing by the longer component pushes the point from the circle out to the square: an
        // eighth of a turn gives (1, 1). That component is never 0, as sine and cosine don't
        // vanish together.
        return new Vector2(0.5f) + way * (0.5f / Math.Max(MathF.Abs(way.X), MathF.Abs(way.Y)));
    }
}
