namespace Quellor.Engine;

/// <summary>A band through points in space that turns its flat side to the camera. Lines and trails are made of it.</summary>
public abstract class Ribbon : Renderer
{
    /// <summary>Below this many pixels a band would flicker: it stays as wide and turns fainter instead.</summary>
    private const float ThinnestPixels = 1.3f;

    /// <summary>Metres.</summary>
    public float Width { get; set; } = 0.1f;

    /// <summary>Factor on the width, from the first point (0) to the last (1).</summary>
    public Curve? WidthCurve { get; set; }

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White;

    /// <summary>Colours from the first point to the last, in place of the two above.</summary>
    public Gradient? Colors { get; set; }

    /// <summary>Metres of a repeat of the texture; 0 stretches it once over the whole length.</summary>
    public float TextureLength { get; set; }

    /// <param name="looks">Width and colour of each point, in place of what the ribbon says for all; or empty.</param>
    private protected void Draw(DrawList list, in DrawView view, ReadOnlySpan<Vector3> points, ReadOnlySpan<(float Width, Color Color)> looks = default)
    {
        if (points.Length < 2 || !Material.Exists()) return;
        var bounds = Bounds.Empty;
        var length = 0f;
        for (var i = 0; i < points.Length; i++)
        {
            bounds = bounds.With(points[i]);
            if (i > 0) length += Vector3.Distance(points[i - 1], points[i]);
        }

        if (length < 1e-5f || !view.Frustum.Sees(bounds.Center, bounds.Extents + new Vector3(Width))) return;
        SeenIn = DrawnFrames;
        var target = list.AddRibbon((points.Length - 1) * 6, Material, Object.Layer, Vector3.Distance(bounds.Center, view.Eye));
        var tint = Override.Color ?? Material.Color;
        var linearTint = new Vector4(tint.ToLinear(), tint.A);
        RibbonVertex left = default, right = default;
        var way = 0f;
        for (var i = 0; i < points.Length; i++)
        {
            if (i > 0) way += Vector3.Distance(points[i - 1], points[i]);
            var part = way / length;
            var along = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
            var toEye = view.Eye - points[i];
            var side = Vector3.Cross(along, toEye).Direction();
            var wide = looks.Length > 0 ? looks[i].Width : Width * (WidthCurve?.At(part) ?? 1f);
            var thinnest = toEye.Length() * view.Pixel * ThinnestPixels;
            var color = looks.Length > 0 ? looks[i].Color : Colors?.At(part) ?? Color.Lerp(StartColor, EndColor, part);
            var ink = new Vector4(color.ToLinear(), color.A) * linearTint;
            if (wide < thinnest)
            {
                ink.W *= wide / thinnest;
                wide = thinnest;
            }

            var (lastLeft, lastRight) = (left, right);
            var across = TextureLength > 0f ? way / TextureLength : part;
            left = new RibbonVertex { Position = points[i] - side * (wide * 0.5f), Coordinate = new Vector2(across, 0f), Tint = ink };
            right = new RibbonVertex { Position = points[i] + side * (wide * 0.5f), Coordinate = new Vector2(across, 1f), Tint = ink };
            if (i == 0) continue;
            var corners = target[((i - 1) * 6)..];
            corners[0] = lastLeft;
            corners[1] = lastRight;
            corners[2] = right;
            corners[3] = lastLeft;
            corners[4] = right;
            corners[5] = left;
        }
    }
}
