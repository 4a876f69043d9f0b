namespace Quellor.Content;

/// <summary>
/// A flat shape on a grid of 24 by 24, y upwards, known by the distance to its edge: negative inside. Shapes add up, cut each other, or
/// stand in front of one another with a gap that keeps them apart at the size of a fingernail.
/// </summary>
internal sealed record IconShape(Func<Vector2, float> Distance)
{
    public const float Grid = 24f;

    private const float Gap = 1.3f;

    public static IconShape operator +(IconShape a, IconShape b) => new(at => Math.Min(a.Distance(at), b.Distance(at)));

    public static IconShape operator -(IconShape a, IconShape b) => new(at => Math.Max(a.Distance(at), -b.Distance(at)));

    /// <summary>In front of another shape, whose rim it pushes back.</summary>
    public IconShape Over(IconShape behind) => behind - Grown(Gap) + this;

    public IconShape Grown(float by) => new(at => Distance(at) - by);

    public IconShape Moved(float x, float y) => new(at => Distance(at - new Vector2(x, y)));

    /// <summary>About the middle of the grid.</summary>
    public IconShape Scaled(float by) => new(at => Distance((at - Middle) / by + Middle) * by);

    /// <summary>Clockwise about the middle of the grid.</summary>
    public IconShape Turned(float degrees)
    {
        var turn = Matrix3x2.CreateRotation(degrees * Maths.DegreesToRadians, Middle);
        return new(at => Distance(Vector2.Transform(at, turn)));
    }

    public IconShape Mirrored() => new(at => Distance(at with { X = Grid - at.X }));

    public static IconShape Disc(float x, float y, float radius) => new(at => Vector2.Distance(at, new Vector2(x, y)) - radius);

    public static IconShape Ring(float x, float y, float radius, float width) => new(at => Math.Abs(Vector2.Distance(at, new Vector2(x, y)) - radius) - width * 0.5f);

    public static IconShape Box(float left, float bottom, float right, float top, float round = 0.5f)
    {
        var middle = new Vector2(left + right, bottom + top) * 0.5f;
        var half = new Vector2(right - left, top - bottom) * 0.5f - new Vector2(round);
        return new(at =>
        {
            var beyond = Vector2.Abs(at - middle) - half;
            return Vector2.Max(beyond, Vector2.Zero).Length() + Math.Min(Math.Max(beyond.X, beyond.Y), 0f) - round;
        });
    }

    /// <summary>Through points in order, with corners a little rounded.</summary>
    public static IconShape Area(params (float x, float y)[] corners)
    {
        const float round = 0.35f;
        var points = Points(corners);
        return new(at =>
        {
            var (least, inside) = (float.MaxValue, false);
            for (int i = 0, before = points.Length - 1; i < points.Length; before = i++)
            {
                var (a, b) = (points[i], points[before]);
                least = Math.Min(least, ToLine(at, a, b));
                if (a.Y > at.Y != b.Y > at.Y && at.X < (b.X - a.X) * (at.Y - a.Y) / (b.Y - a.Y) + a.X) inside = !inside;
            }

            return (inside ? -least : least) - round;
        });
    }

    /// <summary>A stroke with round ends.</summary>
    public static IconShape Line(float width, params (float x, float y)[] corners)
    {
        var points = Points(corners);
        return new(at =>
        {
            var least = float.MaxValue;
            for (var i = 1; i < points.Length; i++) least = Math.Min(least, ToLine(at, points[i - 1], points[i]));
            return least - width * 0.5f;
        });
    }

    /// <summary>A part of a ring, anticlockwise from the right.</summary>
    public static IconShape Arc(float x, float y, float radius, float from, float to, float width)
    {
        const int pieces = 24;
        return Line(width, [.. Enumerable.Range(0, pieces + 1).Select(i =>
        {
            var (sin, cos) = MathF.SinCos((from + (to - from) * i / pieces) * Maths.DegreesToRadians);
            return (x + radius * cos, y + radius * sin);
        })]);
    }

    public static IconShape Star(float x, float y, int points, float outer, float inner) =>
        Area([.. Enumerable.Range(0, points * 2).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / points);
            var radius = (i & 1) == 0 ? outer : inner;
            return (x + radius * sin, y + radius * cos);
        })]);

    /// <summary>White on nothing.</summary>
    public Texture Paint(int side, string name) =>
        Texture.Paint(side, side, (x, y) => Color.White.WithAlpha(Maths.Clamp01(0.5f - Distance(new Vector2(x, y) * Grid) * side / Grid)), name);

    private static Vector2 Middle => new(Grid * 0.5f);

    private static Vector2[] Points((float x, float y)[] corners) => [.. corners.Select(corner => new Vector2(corner.x, corner.y))];

    private static float ToLine(Vector2 at, Vector2 from, Vector2 to)
    {
        var way = to - from;
        return Vector2.Distance(at, from + way * Maths.Clamp01(Vector2.Dot(at - from, way) / Math.Max(way.LengthSquared(), 1e-6f)));
    }
}
