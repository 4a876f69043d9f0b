namespace Quellor.Engine;

/// <summary>A flat rectangle; y grows upwards unless its user says otherwise.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Center => new(X + Width * 0.5f, Y + Height * 0.5f);
    public Vector2 Min => new(X, Y);
    public Vector2 Size => new(Width, Height);

    public bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;

    public bool Overlaps(Rect other) => X < other.Right && other.X < Right && Y < other.Top && other.Y < Top;

    public Rect Grown(float by) => new(X - by, Y - by, Width + by * 2f, Height + by * 2f);

    /// <summary>What lies in both; without width or height when nothing does.</summary>
    public Rect Common(Rect other)
    {
        float x = Math.Max(X, other.X), y = Math.Max(Y, other.Y);
        return new Rect(x, y, Math.Max(0f, Math.Min(Right, other.Right) - x), Math.Max(0f, Math.Min(Top, other.Top) - y));
    }

    /// <summary>The upright rectangle around this one after a matrix has moved it.</summary>
    public Rect Moved(in Matrix3x2 by)
    {
        var center = Vector2.Transform(Center, by);
        var half = new Vector2(Math.Abs(by.M11) * Width + Math.Abs(by.M21) * Height, Math.Abs(by.M12) * Width + Math.Abs(by.M22) * Height) * 0.5f;
        return new Rect(center.X - half.X, center.Y - half.Y, half.X * 2f, half.Y * 2f);
    }
}

/// <summary>An upright box in space.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    /// <summary>Holds nothing, and grows to whatever is added.</summary>
    public static readonly Bounds Empty = new(new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));

    public Vector3 Center => (Min + Max) * 0.5f;
    public Vector3 Size => Max - Min;
    public Vector3 Extents => (Max - Min) * 0.5f;
    public bool IsEmpty => Min.X > Max.X;

    public static Bounds Around(Vector3 center, Vector3 size) => new(center - size * 0.5f, center + size * 0.5f);

    public Bounds With(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

    public Bounds With(Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public Bounds Grown(float by) => new(Min - new Vector3(by), Max + new Vector3(by));

    public bool Contains(Vector3 point) => Vector3.Clamp(point, Min, Max) == point;

    public bool Overlaps(Bounds other) =>
        Min.X <= other.Max.X && Max.X >= other.Min.X && Min.Y <= other.Max.Y && Max.Y >= other.Min.Y && Min.Z <= other.Max.Z && Max.Z >= other.Min.Z;

    /// <summary>Half the surface, which tells how likely a ray is to cross it; 0 when empty.</summary>
    internal float Area()
    {
        var size = Max - Min;
        return size.X < 0f ? 0f : size.X * size.Y + size.Y * size.Z + size.Z * size.X;
    }

    public Vector3 Closest(Vector3 point) => Vector3.Clamp(point, Min, Max);

    /// <summary>The upright box around this one after a matrix has moved it.</summary>
    public Bounds Moved(in Matrix4x4 by)
    {
        if (IsEmpty) return this;
        var center = Vector3.Transform(Center, by);
        var extents = Extents;
        var reach = new Vector3(
            Math.Abs(by.M11) * extents.X + Math.Abs(by.M21) * extents.Y + Math.Abs(by.M31) * extents.Z,
            Math.Abs(by.M12) * extents.X + Math.Abs(by.M22) * extents.Y + Math.Abs(by.M32) * extents.Z,
            Math.Abs(by.M13) * extents.X + Math.Abs(by.M23) * extents.Y + Math.Abs(by.M33) * extents.Z);
        return new Bounds(center - reach, center + reach);
    }
}
