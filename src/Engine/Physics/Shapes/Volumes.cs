/*
 * Volumes that overlap queries test against shapes and single triangles. For a surface, the
 * capsule and the box hand themselves to its Touches, which finds triangles by the volume's Bounds
 * and calls back with each candidate; other shapes are measured directly.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>A piece of space that shapes may reach into.</summary>
internal interface IVolume
{
    /// <summary>
    /// Has to enclose the whole volume, because triangles outside it are never tested.
    /// </summary>
    Bounds Bounds { get; }

    bool Touches(in QueryShape shape);

    bool Touches(in Triangle triangle);
}

/// <summary>Everything within a radius of the line a-b.</summary>
internal readonly struct CapsuleVolume(Vector3 a, Vector3 b, float radius) : IVolume
{
    public readonly Vector3 A = a, B = b;
    public readonly float Radius = radius;

    /// <summary>
    /// A and B may come in either order, so the box is sorted axis by axis before it grows.
    /// </summary>
    public Bounds Bounds => new Bounds(Vector3.Min(A, B), Vector3.Max(A, B)).Grown(Radius);

    public bool Touches(in QueryShape shape) =>
        shape.Kind == ShapeKind.Surface ? shape.Surface!.Touches(shape, this) : ShapeDistance.ToSegment(shape, A, B, out _, out _) <= Radius;

    public bool Touches(in Triangle triangle) => triangle.ToSegment(A, B, out _, out _) <= Radius;
}

internal struct BoxVolume : IVolume
{
    private BoxCorners _corners;

    public BoxVolume(in QueryShape box)
    {
        Bounds = box.Bounds();
        box.Corners(_corners, out _);
    }

    public Bounds Bounds { get; }

    /// <summary>
    /// The corner buffer isn't cleared, so only the first count entries may be read.
    /// </summary>
    [SkipLocalsInit]
    public readonly bool Touches(in QueryShape shape)
    {
        if (shape.Kind == ShapeKind.Surface) return shape.Surface!.Touches(shape, this);
        Span<Vector3> corners = stackalloc Vector3[ConvexHull.MostCorners];
        var count = shape.Corners(corners, out var radius);
        // The shape is its corners with a radius around them, so a gap up to that radius still
        // touches.
        return Gjk.Distance(_corners, Vector3.Zero, corners[..count], out _, out _) <= radius;
    }

    public readonly bool Touches(in Triangle triangle) =>
        Gjk.Distance(_corners, Vector3.Zero, [triangle.A, triangle.B, triangle.C], out _, out _) <= 0f;

    [InlineArray(8)]
    private struct BoxCorners
    {
        /// <summary>
        /// An inline array must declare exactly one field; the runtime repeats it eight times.
        /// </summary>
        private Vector3 _first;
    }
}

/// <summary>An upright box that takes all whose own upright boxes reach into it.</summary>
internal readonly struct RoughVolume(Bounds bounds) : IVolume
{
    public Bounds Bounds { get; } = bounds;

    /// <summary>
    /// Leaves the decision to the box test made before.
    /// </summary>
    public bool Touches(in QueryShape shape) => true;

    public bool Touches(in Triangle triangle) => true;
}
