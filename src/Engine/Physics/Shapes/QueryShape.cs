/*
 * Keeps a shape's pose and size in one flat struct and derives from them the upright box, the
 * corner points and the changes between world and local axes. Kind decides which of the size
 * fields, Hull and Surface are read. The three axes stand in for a rotation: they must be unit
 * length and at right angles, or ToLocal and ToWorld no longer undo each other. Nothing derived is
 * stored, so after a change in place QueryWorld.Changed has to pass the new box to its tree.
 */
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

internal enum ShapeKind : byte { Sphere, Capsule, Box, Hull, Surface }

/// <summary>One shape in the query world, posed and ready to be tested.</summary>
internal struct QueryShape
{
    public Vector3 Position;
    public float Radius;
    /// <summary>
    /// Right, Up and Forward are all zero until Turn has run. A sphere gets by without them, but a
    /// box would shrink to its centre.
    /// </summary>
    public Vector3 Right;

    /// <summary>Half the length of a capsule's core, which lies along <see cref="Up"/>.</summary>
    public float HalfCore;

    public Vector3 Up;
    public int LayerBit;
    public Vector3 Forward;
    public ShapeKind Kind;
    public bool IsTrigger;
    public Vector3 HalfSize;
    public ConvexHull? Hull;
    public TriangleSurface? Surface;

    /// <summary>Null for a shape that no scene object stands behind.</summary>
    public Collider? Owner;

    public static QueryShape Box(Vector3 center, Vector3 halfSize, Quaternion rotation)
    {
        var shape = new QueryShape { Kind = ShapeKind.Box, Position = center, HalfSize = halfSize, LayerBit = 1 };
        shape.Turn(rotation);
        return shape;
    }

    public void Turn(Quaternion rotation)
    {
        Right = Vector3.Transform(Vector3.UnitX, rotation);
        Up = Vector3.Transform(Vector3.UnitY, rotation);
        Forward = Vector3.Transform(Vector3.UnitZ, rotation);
    }

    /// <summary>
    /// The axes go in as rows because Vector3 transforms multiply a row vector from the left, so
    /// UnitX comes out as Right again, just as Turn made it.
    /// </summary>
    public readonly Quaternion Rotation() => Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
        Right.X, Right.Y, Right.Z, 0f,
        Up.X, Up.Y, Up.Z, 0f,
        Forward.X, Forward.Y, Forward.Z, 0f,
        0f, 0f, 0f, 1f)));

    /// <summary>Turns only: subtract the position first where a point is meant.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public readonly Vector3 ToLocal(Vector3 direction) =>
        new(Vector3.Dot(direction, Right), Vector3.Dot(direction, Up), Vector3.Dot(direction, Forward));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public readonly Vector3 ToWorld(Vector3 direction) => direction.X * Right + direction.Y * Up + direction.Z * Forward;

    public readonly Bounds Bounds()
    {
        switch (Kind)
        {
            case ShapeKind.Sphere:
                return Engine.Bounds.Around(Position, new Vector3(Radius * 2f));
            case ShapeKind.Capsule:
                // With Up = (0, 1, 0), HalfCore 0.5 and Radius 0.3 the half size is (0.3, 0.8,
                // 0.3), doubled because Around is given full sizes here.
                return Engine.Bounds.Around(Position, (Vector3.Abs(Up) * HalfCore + new Vector3(Radius)) * 2f);
            case ShapeKind.Box:
                return Engine.Bounds.Around(Position, Reach(HalfSize) * 2f);
            case ShapeKind.Surface:
                var own = Surface!.Bounds;
                // A surface's own box needn't be centred on its origin, so its centre is turned as
                // well. The result encloses the turned box, which can be looser than the triangles
                // need.
                return Engine.Bounds.Around(Position + ToWorld(own.Center), Reach(own.Extents) * 2f);
            default:
                var all = Engine.Bounds.Empty;
                foreach (var corner in Hull!.Corners) all = all.With(Position + ToWorld(corner));
                return all;
        }
    }

    /// <summary>The shape as corners in world space plus a radius around them; returns how many. Not for surfaces.</summary>
    public readonly int Corners(Span<Vector3> corners, out float radius)
    {
        // Boxes and hulls have their real corners listed, so no radius is left to add.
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
                // Each bit of i picks the side on one axis: i = 5 (binary 101) gives +X, -Y, +Z.
                for (var i = 0; i < 8; i++)
                    corners[i] = Position
                        + Right * ((i & 1) == 0 ? -HalfSize.X : HalfSize.X)
                        + Up * ((i & 2) == 0 ? -HalfSize.Y : HalfSize.Y)
                        + Forward * ((i & 4) == 0 ? -HalfSize.Z : HalfSize.Z);
                return 8;
            default:
                // The caller's span must have room for the hull's whole corner count; a shorter
                // one throws.
                for (var i = 0; i < Hull!.Corners.Length; i++) corners[i] = Position + ToWorld(Hull.Corners[i]);
                return Hull.Corners.Length;
        }
    }

    /// <summary>Half size of the upright box around a turned one.</summary>
    private readonly Vector3 Reach(Vector3 halfSize) =>
        Vector3.Abs(Right) * halfSize.X + Vector3.Abs(Up) * halfSize.Y + Vector3.Abs(Forward) * halfSize.Z;
}
