namespace Quellor.Engine;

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

    /// <summary>The part that shows; beyond 1 it repeats, if the texture does.</summary>
    public Rect Window
    {
        get => _window;
        set { if (_window != value) { _window = value; Redraw(); } }
    }

    protected internal override void Paint(UiPainter painter, Vector2 size)
    {
        var place = new Rect(0f, 0f, size.X, size.Y);
        if (_texture.Exists()) painter.Quad(place, _window, Color, _texture, _texture is RenderTarget ? CanvasPaint.Premultiplied : CanvasPaint.Picture);
        else painter.Fill(place, Color);
    }
}
