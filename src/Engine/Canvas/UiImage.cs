namespace Quellor.Engine;

public enum UiImageMode { Simple, Sliced, Tiled, FilledFromLeft, FilledFromRight, FilledFromBottom, FilledFromTop, FilledRound }

/// <summary>A sprite, or a plain rectangle without one.</summary>
public sealed class UiImage : UiGraphic
{
    private Sprite? _sprite;
    private UiImageMode _mode;
    private float _fill = 1f;
    private float _borderScale = 1f;
    private bool _keepAspect;

    public Sprite? Sprite
    {
        get => _sprite;
        set { if (_sprite != value) { _sprite = value; Redraw(); } }
    }

    public UiImageMode Mode
    {
        get => _mode;
        set { if (_mode != value) { _mode = value; Redraw(); } }
    }

    /// <summary>How much of it shows in the filled modes, 0 to 1. Round ones run clockwise from the top.</summary>
    public float Fill
    {
        get => _fill;
        set { if (_fill != value) { _fill = value; Redraw(); } }
    }

    /// <summary>Above 1 the borders of a sliced sprite get finer.</summary>
    public float BorderScale
    {
        get => _borderScale;
        set { if (_borderScale != value) { _borderScale = value; Redraw(); } }
    }

    public bool KeepAspect
    {
        get => _keepAspect;
        set { if (_keepAspect != value) { _keepAspect = value; Redraw(); } }
    }

    protected internal override void Paint(UiPainter painter, Vector2 size)
    {
        if (size.X <= 0f || size.Y <= 0f) return;
        var texture = (_sprite?.Texture).Live() ?? Texture.White;
        var picture = _sprite?.Coordinates ?? new Rect(0f, 0f, 1f, 1f);
        var place = new Rect(0f, 0f, size.X, size.Y);
        if (_keepAspect && _sprite is not null) place = Fitted(size, _sprite.Aspect);
        switch (_mode)
        {
            case UiImageMode.Sliced when _sprite is { Border: var border } && border != Vector4.Zero:
                PaintSliced(painter, size, _sprite, border);
                break;
            case UiImageMode.Tiled when _sprite is not null:
                PaintTiled(painter, size, _sprite);
                break;
            case UiImageMode.FilledRound:
                PaintRound(painter, place, picture, texture);
                break;
            default:
                var fill = Maths.Clamp01(_fill);
                if (_mode is UiImageMode.FilledFromLeft or UiImageMode.FilledFromRight or UiImageMode.FilledFromBottom or UiImageMode.FilledFromTop && fill <= 0f) return;
                painter.Quad(Part(place, fill), Part(picture, fill), Color, texture, _sprite?.Texture is RenderTarget ? CanvasPaint.Premultiplied : CanvasPaint.Picture);
                break;
        }
    }

    private Rect Part(Rect whole, float fill) => _mode switch
    {
        UiImageMode.FilledFromLeft => whole with { Width = whole.Width * fill },
        UiImageMode.FilledFromRight => whole with { X = whole.X + whole.Width * (1f - fill), Width = whole.Width * fill },
        UiImageMode.FilledFromBottom => whole with { Height = whole.Height * fill },
        UiImageMode.FilledFromTop => whole with { Y = whole.Y + whole.Height * (1f - fill), Height = whole.Height * fill },
        _ => whole,
    };

    private static Rect Fitted(Vector2 size, float aspect)
    {
        var width = Math.Min(size.X, size.Y * aspect);
        var height = width / aspect;
        return new Rect((size.X - width) * 0.5f, (size.Y - height) * 0.5f, width, height);
    }

    private void PaintSliced(UiPainter painter, Vector2 size, Sprite sprite, Vector4 border)
    {
        var drawn = border / Math.Max(0.05f, _borderScale);
        // Borders that don't fit shrink together.
        var fitX = Math.Min(1f, size.X / Math.Max(0.001f, drawn.X + drawn.Z));
        var fitY = Math.Min(1f, size.Y / Math.Max(0.001f, drawn.Y + drawn.W));
        ReadOnlySpan<float> x = [0f, drawn.X * fitX, size.X - drawn.Z * fitX, size.X];
        ReadOnlySpan<float> y = [0f, drawn.Y * fitY, size.Y - drawn.W * fitY, size.Y];
        var region = sprite.Region;
        float width = sprite.Texture.Width, height = sprite.Texture.Height;
        ReadOnlySpan<float> u = [region.X / width, (region.X + border.X) / width, (region.Right - border.Z) / width, region.Right / width];
        ReadOnlySpan<float> v = [region.Y / height, (region.Y + border.Y) / height, (region.Top - border.W) / height, region.Top / height];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
            {
                if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
                painter.Quad(
                    new Rect(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]),
                    new Rect(u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]), Color, sprite.Texture);
            }
    }

    private void PaintTiled(UiPainter painter, Vector2 size, Sprite sprite)
    {
        var tile = sprite.Region.Size / Math.Max(0.05f, _borderScale);
        var picture = sprite.Coordinates;
        // Beyond this many tiles nobody could tell them apart.
        if (size.X / tile.X * (size.Y / tile.Y) > 4000f) tile = new Vector2(Math.Max(tile.X, size.X / 60f), Math.Max(tile.Y, size.Y / 60f));
        for (var y = 0f; y < size.Y; y += tile.Y)
            for (var x = 0f; x < size.X; x += tile.X)
            {
                var part = new Vector2(Math.Min(tile.X, size.X - x), Math.Min(tile.Y, size.Y - y));
                painter.Quad(new Rect(x, y, part.X, part.Y),
                    picture with { Width = picture.Width * part.X / tile.X, Height = picture.Height * part.Y / tile.Y }, Color, sprite.Texture);
            }
    }

    private void PaintRound(UiPainter painter, Rect place, Rect picture, Texture texture)
    {
        const int pieces = 32;
        var middle = place.Center;
        var end = Maths.Clamp01(_fill) * pieces;
        for (var i = 0; i < end; i++)
        {
            var a = Rim(i / (float)pieces);
            var b = Rim(Math.Min(i + 1f, end) / pieces);
            painter.Quad(middle, At(a), At(b), middle, picture.Center, On(a), On(b), picture.Center, Color, texture);
        }

        Vector2 At(Vector2 rim) => new(place.X + rim.X * place.Width, place.Y + rim.Y * place.Height);
        Vector2 On(Vector2 rim) => new(picture.X + rim.X * picture.Width, picture.Y + rim.Y * picture.Height);
    }

    /// <summary>Where a hand that has gone this part of the way round meets the edge of a unit square.</summary>
    private static Vector2 Rim(float turn)
    {
        var way = new Vector2(MathF.Sin(turn * MathF.Tau), MathF.Cos(turn * MathF.Tau));
        return new Vector2(0.5f) + way * (0.5f / Math.Max(MathF.Abs(way.X), MathF.Abs(way.Y)));
    }
}

/// <summary>A texture of any kind, a camera's picture included, with a window that may move and repeat.</summary>
public sealed class UiRawImage : UiGraphic
{
    private Texture? _texture;
    private Rect _window = new(0f, 0f, 1f, 1f);

    public Texture? Texture
    {
        get => _texture;
        set { if (!ReferenceEquals(_texture, value)) { _texture = value; Redraw(); } }
    }

    /// <summary>The part that shows; beyond 1 it repeats.</summary>
    public Rect Window
    {
        get => _window;
        set { if (_window != value) { _window = value; Redraw(); } }
    }

    protected internal override void Paint(UiPainter painter, Vector2 size)
    {
        var texture = _texture.Live() ?? Engine.Texture.White;
        painter.Quad(new Rect(0f, 0f, size.X, size.Y), _window, Color, texture, texture is RenderTarget ? CanvasPaint.Premultiplied : CanvasPaint.Picture);
    }
}
