/*
 * Walks the tree of elements depth first from the canvas's root, an element's own graphics before
 * its children, so that later quads land on top. Walk hands each branch its own copy of Inherited,
 * Add decides whether a graphic is a target and has it repainted, and Copy sends its quads through
 * Move when they are whole or Cut when a mask's edge crosses them. Compose has to set the canvas,
 * the quad list and the scale first, since the other steps read them from fields.
 */
namespace Quellor.Engine;

/// <summary>
/// Puts a canvas together from back to front: what each graphic looks like is copied into the canvas's batch, placed, faded and cut by masks.
/// Also notes who can be pointed at.
/// </summary>
internal sealed class CanvasComposer
{
    /// <summary>Below this an element can't be seen.</summary>
    private const float LeastAlpha = 0.002f;

    private readonly UiPainter _painter = new();
    private Canvas _canvas = null!;
    private QuadList _quads = null!;
    private float _pixelsPerUnit;

    /// <summary>Something has moved, and will be drawn a little sharper once it stands still.</summary>
    public bool Unsettled { get; private set; }

    /// <summary>
    /// Only appends, to the quads and to the canvas's Targets; neither is emptied here.
    /// </summary>
    public void Compose(Canvas canvas, QuadList quads, in Inherited from)
    {
        _canvas = canvas;
        _quads = quads;
        _pixelsPerUnit = canvas.ScaleFactor;
        Unsettled = false;
        if (from.Alpha > LeastAlpha) Walk(canvas.Rect, from);
    }

    /// <summary>
    /// The state comes by value: what a group or mask changes here reaches the children but not the
    /// siblings.
    /// </summary>
    private void Walk(UiRect element, Inherited from)
    {
        if (element.Group is { Enabled: true } group)
        {
            from = from.Under(group);
            if (from.Alpha <= LeastAlpha) return;
        }

        element.Settle();
        foreach (var graphic in element.Graphics)
            if (graphic.Enabled && !graphic.Destroyed) Add(graphic, element, from);
        // Comes after the element's own graphics, so its mask cuts only what lies below it. An
        // empty area ends the branch, targets included.
        if (element.Mask is { Enabled: true } mask)
        {
            from.Clip = mask.AreaWithin(from.Clip, element);
            if (from.Clip.IsEmpty) return;
        }

        foreach (var child in element.Transform.Children)
        {
            if (!child.Object.ActiveSelf || child.Mirror is not UiRect next) continue;
            if (next.OwnCanvas is { } nested && !Canvas.Takes(nested)) continue;
            Walk(next, from);
        }
    }

    private void Add(UiGraphic graphic, UiRect element, in Inherited from)
    {
        var matrix = element.Matrix;
        // Tested before Repaint, which spares painting what is wholly masked out.
        if (from.Clip is { } clip && !clip.Bounds.Overlaps(graphic.Reach(element.MeasuredSize).Moved(matrix))) return;
        // Noted before the colour is looked at, so that a fully transparent graphic can still
        // catch the pointer.
        if (graphic.IsTarget && from.Reachable) _canvas.Targets.Add((graphic, from.Clip));
        if (graphic.Color.A <= 0f) return;
        var still = graphic.Repaint(_painter, element.MeasuredSize, matrix, _pixelsPerUnit) && !_canvas.InWorld;
        Unsettled |= !still && !_canvas.InWorld;
        if (graphic.SnapsToPixels && still && matrix.IsUpright())
        {
            // At 2 pixels per unit, 10.3 becomes 20.6, then 21, then 10.5 units: a whole pixel.
            matrix.M31 = MathF.Round(matrix.M31 * _pixelsPerUnit) / _pixelsPerUnit;
            matrix.M32 = MathF.Round(matrix.M32 * _pixelsPerUnit) / _pixelsPerUnit;
        }

        Copy(graphic, matrix, from);
    }

    private void Copy(UiGraphic graphic, in Matrix3x2 matrix, in Inherited from)
    {
        var bounds = graphic.Bounds.Moved(matrix);
        var clip = from.Clip;
        if (clip is not null)
        {
            if (!clip.Bounds.Overlaps(bounds)) return;
            // Wholly inside, its quads can be copied without cutting.
            if (clip.ContainsAll(bounds)) clip = null;
        }

        // In 256ths, so full opacity is 256 and leaves colours as they are. Just above LeastAlpha
        // it still rounds to 1.
        var fade = (uint)MathF.Round(from.Alpha * 256f);
        foreach (ref readonly var draw in graphic.Quads.Draws)
        {
            var vertices = graphic.Quads.Vertices.Slice(draw.Start, draw.Count);
            if (clip is null) Move(vertices, _quads.Add(draw.Count / 4, draw.Texture, draw.Paint), matrix, fade);
            else Cut(vertices, draw, matrix, fade, clip);
        }
    }

    private static void Move(ReadOnlySpan<CanvasVertex> from, Span<CanvasVertex> to, in Matrix3x2 matrix, uint fade)
    {
        for (var i = 0; i < from.Length; i++)
        {
            ref readonly var vertex = ref from[i];
            to[i] = new CanvasVertex(Vector2.Transform(vertex.Position, matrix), vertex.Coordinate, Faded(vertex.Color, fade));
        }
    }

    private void Cut(ReadOnlySpan<CanvasVertex> from, in CanvasDraw draw, in Matrix3x2 matrix, uint fade, ClipArea clip)
    {
        Span<CanvasVertex> quad = stackalloc CanvasVertex[4];
        for (var i = 0; i < from.Length; i += 4)
        {
            // Placed first, because the clip's edges are in canvas units.
            Move(from.Slice(i, 4), quad, matrix, fade);
            // These corners lie in the clip's own buffers and last only until its next Cut. Five
            // give the quads 0 1 2 3 and 0 3 4 4.
            var left = clip.Cut(quad);
            // A shape with many corners becomes a fan of quads; the last one may be a triangle.
            for (var corner = 1; corner + 1 < left.Length; corner += 2)
            {
                var to = _quads.Add(1, draw.Texture, draw.Paint);
                to[0] = left[0];
                to[1] = left[corner];
                to[2] = left[corner + 1];
                to[3] = left[Math.Min(corner + 2, left.Length - 1)];
            }
        }
    }

    /// <summary>
    /// Only the top byte, the opacity, is scaled: 200 at a fade of 128 becomes 100.
    /// </summary>
    private static uint Faded(uint color, uint fade) => fade >= 256 ? color : color & 0x00FFFFFF | (((color >> 24) * fade + 128) >> 8) << 24;
}

/// <summary>What an element has from those above it.</summary>
internal struct Inherited
{
    public float Alpha;

    /// <summary>Pointers may find it.</summary>
    public bool Reachable;
    /// <summary>
    /// Null while no mask lies above.
    /// </summary>
    public ClipArea? Clip;

    /// <summary>
    /// The start for a root; a default value would have no opacity and draw nothing.
    /// </summary>
    public static readonly Inherited Nothing = new() { Alpha = 1f, Reachable = true };

    /// <summary>
    /// Opacities multiply, 0.5 within 0.5 giving 0.25; once unreachable, everything further down
    /// stays so.
    /// </summary>
    public readonly Inherited Under(CanvasGroup group) => this with
    {
        Alpha = Alpha * group.Alpha,
        Reachable = group.BlocksPointer && Reachable,
    };
}
