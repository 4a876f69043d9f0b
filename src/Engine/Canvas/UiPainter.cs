/*
 * Begin sets the batch and the scale, then Draw walks down from an object, painting its graphics
 * before its children. For each graphic it stores matrix, alpha and clip in fields, which Quad and
 * Triangle apply to whatever Paint hands them. Those two therefore only make sense during a Paint
 * call. Sizes and matrices are read as last settled, so the layout has to be settled beforehand.
 */
namespace Quellor.Engine;

/// <summary>Walks a canvas from back to front and lets every graphic add its triangles, placed, faded and clipped.</summary>
public sealed class UiPainter
{
    /// <summary>
    /// Room for two triangles, overwritten by every shape.
    /// </summary>
    private readonly CanvasVertex[] _corners = new CanvasVertex[6];
    private CanvasBatch _batch = null!;
    private Matrix3x2 _matrix;
    private Rect? _clip;
    private float _alpha;

    /// <summary>Pixels a canvas unit.</summary>
    public float PixelsPerUnit { get; private set; }

    /// <summary>How much larger than a canvas unit things are drawn here.</summary>
    public float LocalScale => MathF.Sqrt(Math.Abs(_matrix.GetDeterminant()));

    internal void Begin(CanvasBatch batch, float pixelsPerUnit)
    {
        _batch = batch;
        PixelsPerUnit = pixelsPerUnit;
    }

    internal void Draw(SceneObject at, float alpha, Rect? clip)
    {
        // Returning here leaves out everything below as well, as does an object without a UiRect.
        if (!at.ActiveSelf || at.Get<Canvas>() is { Enabled: false }) return;
        if (at.Get<UiRect>() is not { } rect) return;
        // Nested groups multiply: 0.5 within 0.5 gives 0.25. One that ignores its parents starts
        // afresh, but is not reached below a group that has faded out, because the walk ends
        // there.
        if (at.Get<CanvasGroup>() is { Enabled: true } group) alpha = group.IgnoreParents ? group.Alpha : alpha * group.Alpha;
        if (alpha <= 0.001f) return;
        foreach (var component in at.Components)
        {
            // Skips just this graphic; the children are still drawn.
            if (component is not UiGraphic { Enabled: true } graphic || graphic.Color.A <= 0f) continue;
            _matrix = rect.Matrix;
            _alpha = alpha;
            _clip = clip;
            graphic.Paint(this, rect.MeasuredSize);
        }

        if (at.Get<UiMask>() is { Enabled: true } mask)
        {
            // Comes after the element's own graphics, so a mask cuts its children but not itself.
            var own = UiRect.BoundsOf(rect.Matrix, rect.MeasuredSize).Grown(mask.Margin);
            clip = clip is { } outer ? Common(outer, own) : own;
            // Nothing below could show, so the whole branch is skipped.
            if (clip.Value.Width <= 0f || clip.Value.Height <= 0f) return;
        }

        // Later children are added later and so lie on top. Alpha and clip are passed by value, so
        // siblings don't affect each other.
        foreach (var child in at.Transform.Children) Draw(child.Object, alpha, clip);
    }

    /// <summary>An upright rectangle of the element's own space with a part of a texture.</summary>
    public void Quad(Rect place, Rect picture, Color color, Texture texture, CanvasPaint paint = CanvasPaint.Picture) => Quad(
        new Vector2(place.X, place.Y), new Vector2(place.X, place.Top), new Vector2(place.Right, place.Top), new Vector2(place.Right, place.Y),
        new Vector2(picture.X, picture.Y), new Vector2(picture.X, picture.Top), new Vector2(picture.Right, picture.Top), new Vector2(picture.Right, picture.Y),
        color, texture, paint);

    /// <summary>Any four corners in order, each with its place in the texture.</summary>
    public void Quad(
        Vector2 a, Vector2 b, Vector2 c, Vector2 d, Vector2 atA, Vector2 atB, Vector2 atC, Vector2 atD, Color color, Texture texture,
        CanvasPaint paint = CanvasPaint.Picture)
    {
        var bytes = Faded(color);
        _corners[0] = new CanvasVertex(Vector2.Transform(a, _matrix), atA, bytes);
        _corners[1] = new CanvasVertex(Vector2.Transform(b, _matrix), atB, bytes);
        _corners[2] = new CanvasVertex(Vector2.Transform(c, _matrix), atC, bytes);
        // The second triangle is a, c, d and shares the diagonal with a, b, c.
        _corners[3] = _corners[0];
        _corners[4] = _corners[2];
        _corners[5] = new CanvasVertex(Vector2.Transform(d, _matrix), atD, bytes);
        _batch.Add(_corners, texture, paint, _clip);
    }

    /// <summary>A plain triangle with a colour for each corner.</summary>
    public void Triangle(Vector2 a, Vector2 b, Vector2 c, Color colorA, Color colorB, Color colorC)
    {
        _corners[0] = new CanvasVertex(Vector2.Transform(a, _matrix), new Vector2(0.5f), Faded(colorA));
        _corners[1] = new CanvasVertex(Vector2.Transform(b, _matrix), new Vector2(0.5f), Faded(colorB));
        _corners[2] = new CanvasVertex(Vector2.Transform(c, _matrix), new Vector2(0.5f), Faded(colorC));
        // Just the first three corners; the others still hold an earlier quad.
        _batch.Add(_corners.AsSpan(0, 3), Texture.White, CanvasPaint.Picture, _clip);
    }

    private uint Faded(Color color) => color.WithAlpha(color.A * _alpha).ToBytes();

    private static Rect Common(Rect a, Rect b)
    {
        // Rectangles that don't meet give a negative size: 0 to 10 and 20 to 30 yield x = 20 and a
        // width of -10, which Draw takes as empty.
        float x = Math.Max(a.X, b.X), y = Math.Max(a.Y, b.Y);
        return new Rect(x, y, Math.Min(a.Right, b.Right) - x, Math.Min(a.Top, b.Top) - y);
    }
}
