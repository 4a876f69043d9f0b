/*
 * Describes shapes as queries test them. A QueryShape holds position, axes and sizes; hulls and
 * triangles add a HullData, whose corners and planes stay in local space and already include
 * scale, so moving the shape leaves them untouched. Turn sets the axes, ToLocal and ToWorld carry
 * directions across them, Bounds gives the box that the trees sort by, and Corners reduces any
 * kind to points with a radius.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

internal enum ShapeKind : byte { Sphere, Capsule, Box, Hull, Triangle }

/// <summary>The corners and outward planes of a convex piece, in its own space. A triangle has one plane.</summary>
internal sealed class HullData
{
    public HullData(Vector3[] corners)
    {
        Corners = corners;
        // Exactly three corners keep their winding and get one plane, so they have a front. Other
        // counts go through the search, which finds nothing for fewer than three.
        Planes = corners.Length == 3 ? [PlaneOf(corners[0], corners[1], corners[2])] : FindPlanes(corners);
    }

    public Vector3[] Corners { get; }

    /// <summary>Normal and offset: a point is inside when dot(normal, point) is at most w.</summary>
    public Vector4[] Planes { get; }

    /// <summary>
    /// The normal follows the winding: (0,0,0), (1,0,0), (0,1,0) give (0, 0, 1) with offset 0.
    /// Corners on one line would make it NaN.
    /// </summary>
    private static Vector4 PlaneOf(Vector3 a, Vector3 b, Vector3 c)
    {
        var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        return new Vector4(normal, Vector3.Dot(normal, a));
    }

    /// <summary>
    /// Tries the plane through every triple and keeps those with the whole piece behind them. Work
    /// grows steeply: 8 corners make 56 triples, 30 make 4060, each checked against all corners.
    /// </summary>
    private static Vector4[] FindPlanes(Vector3[] corners)
    {
        var planes = new List<Vector4>();
        for (var i = 0; i < corners.Length; i++)
            for (var j = i + 1; j < corners.Length; j++)
                for (var k = j + 1; k < corners.Length; k++)
                {
                    if (Vector3.Cross(corners[j] - corners[i], corners[k] - corners[i]).LengthSquared() < 1e-10f) continue;
                    var plane = PlaneOf(corners[i], corners[j], corners[k]);
                    Consider(planes, corners, plane);
                    // The triple's winding says nothing about which side is outside, so the plane
                    // is tried facing both ways. Negating all four numbers flips normal and offset
                    // together.
                    Consider(planes, corners, -plane);
                }

        return [.. planes];
    }

    /// <summary>
    /// Refuses a plane with a corner more than 0.0001 in front of it. Then it drops repeats, since
    /// a square face yields four triples with the same plane. Comparing normals is enough: two
    /// planes that face the same way and both touch the piece from outside coincide.
    /// </summary>
    private static void Consider(List<Vector4> planes, Vector3[] corners, Vector4 plane)
    {
        var normal = plane.AsVector3();
        foreach (var corner in corners)
            if (Vector3.Dot(normal, corner) > plane.W + 1e-4f) return;
        foreach (var known in planes)
            if (Vector3.Dot(known.AsVector3(), normal) > 0.9999f) return;
        planes.Add(plane);
    }
}

/// <summary>One shape in the query world, posed and ready to be tested.</summary>
internal struct QueryShape
{
    public Vector3 Position;
    public float Radius;
    public Vector3 Right;

    /// <summary>Half the length of a capsule's core.</summary>
    public float HalfCore;

    public Vector3 Up;
    public Vector3 Forward;
    public Vector3 HalfSize;
    public ShapeKind Kind;
    public bool IsTrigger;
    public int LayerBit;
    public HullData? Hull;

    /// <summary>Null for a place that is free.</summary>
    public Collider? Owner;

    public static QueryShape Box(Vector3 center, Vector3 halfSize, Quaternion rotation)
    {
        var shape = new QueryShape { Kind = ShapeKind.Box, Position = center, HalfSize = halfSize };
        shape.Turn(rotation);
        return shape;
    }

    /// <summary>
    /// Expects a rotation of length 1; otherwise the axes come out distorted, and ToLocal and
    /// Bounds rely on them being unit length and at right angles.
    /// </summary>
    public void Turn(Quaternion rotation)
    {
        Right = Vector3.Transform(Vector3.UnitX, rotation);
        Up = Vector3.Transform(Vector3.UnitY, rotation);
        Forward = Vector3.Transform(Vector3.UnitZ, rotation);
    }

    /// <summary>
    /// Undoes ToWorld by projecting onto the axes. Position isn't involved, so subtract it first
    /// when converting a point.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public readonly Vector3 ToLocal(Vector3 direction) =>
        new(Vector3.Dot(direction, Right), Vector3.Dot(direction, Up), Vector3.Dot(direction, Forward));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public readonly Vector3 ToWorld(Vector3 direction) => direction.X * Right + direction.Y * Up + direction.Z * Forward;

    public readonly Bounds Bounds()
    {
        Vector3 reach;
        switch (Kind)
        {
            case ShapeKind.Sphere:
                reach = new Vector3(Radius);
                break;
            case ShapeKind.Capsule:
                reach = Vector3.Abs(Up) * HalfCore + new Vector3(Radius);
                break;
            case ShapeKind.Box:
                // Each axis adds its absolute share: a box of half size 1 turned 45 degrees about
                // Z reaches about 1.414 in X and Y, and 1 in Z.
                reach = Vector3.Abs(Right) * HalfSize.X + Vector3.Abs(Up) * HalfSize.Y + Vector3.Abs(Forward) * HalfSize.Z;
                break;
            default:
                var all = Engine.Bounds.Empty;
                foreach (var corner in Hull!.Corners) all = all.With(Position + ToWorld(corner));
                return all;
        }

        return new Bounds(Position - reach, Position + reach);
    }

    /// <summary>The shape as corners in world space plus a radius around them; returns how many corners.</summary>
    public readonly int Corners(Span<Vector3> corners, out float radius)
    {
        // Round kinds are a point or a segment grown by the radius; the others are fully given by
        // their corners.
        radius = Kind is ShapeKind.Sphere or ShapeKind.Capsule ? Radius : 0f;
        switch (Kind)
        {
            case ShapeKind.Sphere:
                corners[0] = Position;
                return 1;
            case ShapeKind.Capsule:
                corners[0] = Position - Up * HalfCore;
                corners[1] = Position + Up * HalfCore;
                return 2;
            case ShapeKind.Box:
                // The three low bits of i pick the signs: 5 is binary 101, so plus Right, minus
                // Up, plus Forward.
                for (var i = 0; i < 8; i++)
                    corners[i] = Position
                        + Right * ((i & 1) == 0 ? -HalfSize.X : HalfSize.X)
                        + Up * ((i & 2) == 0 ? -HalfSize.Y : HalfSize.Y)
                        + Forward * ((i & 4) == 0 ? -HalfSize.Z : HalfSize.Z);
                return 8;
            default:
                // A buffer that is too short cuts off the remaining hull corners silently, whereas
                // the fixed kinds need room for 1, 2 or 8 and throw without it.
                var count = Math.Min(Hull!.Corners.Length, corners.Length);
                for (var i = 0; i < count; i++) corners[i] = Position + ToWorld(Hull.Corners[i]);
                return count;
        }
    }
}
