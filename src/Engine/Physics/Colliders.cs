/*
 * Turns collider settings and the object's Transform into QueryShape values, the form in which the
 * query world tests them. Each collider's Pose starts a shape from a kind and a local center, adds
 * the scaled sizes and returns it in an array that the collider keeps and fills again on the next
 * call. Setters store their value first and then call Refit. Box, sphere and capsule give one
 * shape; a mesh gives a single hull or one shape for each triangle.
 */
namespace Quellor.Engine;

public sealed class BoxCollider : Collider
{
    private readonly QueryShape[] _posed = new QueryShape[1];
    private Vector3 _center;
    private Vector3 _size = Vector3.One;

    public Vector3 Center
    {
        get => _center;
        set { _center = value; Refit(); }
    }

    /// <summary>Full edge lengths.</summary>
    public Vector3 Size
    {
        get => _size;
        set { _size = value; Refit(); }
    }

    private protected override ReadOnlySpan<QueryShape> Pose()
    {
        _posed[0] = Start(ShapeKind.Box, _center);
        // Abs keeps the half size positive under a mirroring scale: size (2, 1, 1) at scale (-3,
        // 1, 1) gives (3, 0.5, 0.5).
        _posed[0].HalfSize = Vector3.Abs(_size * Transform.Scale) * 0.5f;
        return _posed;
    }
}

public sealed class SphereCollider : Collider
{
    private readonly QueryShape[] _posed = new QueryShape[1];
    private Vector3 _center;
    private float _radius = 0.5f;

    public Vector3 Center
    {
        get => _center;
        set { _center = value; Refit(); }
    }

    public float Radius
    {
        get => _radius;
        set { _radius = value; Refit(); }
    }

    private protected override ReadOnlySpan<QueryShape> Pose()
    {
        var scale = Transform.Scale;
        _posed[0] = Start(ShapeKind.Sphere, _center);
        // A ball can't be stretched, so the largest axis counts: radius 0.5 at scale (1, 3, 2)
        // becomes 1.5.
        _posed[0].Radius = _radius * Math.Max(scale.X, Math.Max(scale.Y, scale.Z));
        return _posed;
    }
}

public enum CapsuleAxis { X, Y, Z }

public class CapsuleCollider : Collider
{
    private readonly QueryShape[] _posed = new QueryShape[1];
    private Vector3 _center;
    private float _radius = 0.5f;
    private float _height = 2f;
    private CapsuleAxis _axis = CapsuleAxis.Y;

    public Vector3 Center
    {
        get => _center;
        set { _center = value; Refit(); }
    }

    public float Radius
    {
        get => _radius;
        set { _radius = value; Refit(); }
    }

    /// <summary>From end to end, both round caps included.</summary>
    public float Height
    {
        get => _height;
        set { _height = value; Refit(); }
    }

    public CapsuleAxis Axis
    {
        get => _axis;
        set { _axis = value; Refit(); }
    }

    private protected override ReadOnlySpan<QueryShape> Pose()
    {
        var scale = Transform.Scale;
        var shape = Start(ShapeKind.Capsule, _center);
        // Scale along the axis stretches the height; the larger of the other two widens the
        // radius, as the cross-section stays round.
        var (along, across) = _axis switch
        {
            CapsuleAxis.X => (scale.X, Math.Max(scale.Y, scale.Z)),
            CapsuleAxis.Y => (scale.Y, Math.Max(scale.X, scale.Z)),
            _ => (scale.Z, Math.Max(scale.X, scale.Y)),
        };
        // The query world knows capsules along their own up only.
        if (_axis == CapsuleAxis.X) (shape.Up, shape.Right) = (shape.Right, shape.Up);
        // Swapping two axes mirrors the frame, which doesn't matter here: Bounds and Corners read
        // only Up for a capsule.
        if (_axis == CapsuleAxis.Z) (shape.Up, shape.Forward) = (shape.Forward, shape.Up);
        shape.Radius = _radius * across;
        // Height includes the caps, so the radius comes off each half: height 2 and radius 0.5
        // leave 0.5. Height 0.8 would leave -0.1; clamped to 0, the capsule becomes a ball of the
        // full radius.
        shape.HalfCore = Math.Max(0f, _height * along * 0.5f - shape.Radius);
        _posed[0] = shape;
        return _posed;
    }
}

/// <summary>
/// The triangles of a mesh, hit from the front only; or, when <see cref="Convex"/>, the solid piece that its corners span.
/// </summary>
public sealed class MeshCollider : Collider
{
    private QueryShape[] _posed = [];
    private HullData[] _hulls = [];
    private Vector3 _hullScale;
    private Mesh? _mesh;
    private bool _convex;

    public Mesh? Mesh
    {
        get => _mesh;
        // Emptying the hulls makes the next Pose rebuild them. Pose doesn't compare the mesh's
        // contents, so corners edited in place go unnoticed until then.
        set { _mesh = value; _hulls = []; Refit(); }
    }

    /// <summary>For pieces of up to some thirty corners. Can be moved; a mesh of triangles should stand still.</summary>
    public bool Convex
    {
        get => _convex;
        set { _convex = value; _hulls = []; Refit(); }
    }

    private protected override ReadOnlySpan<QueryShape> Pose()
    {
        var scale = Transform.Scale;
        // Scale is baked into the corners before their planes are computed, so a new scale needs
        // new hulls, while moving or turning reuses them. An empty result is worked out again on
        // each call.
        if (_hulls.Length == 0 || scale != _hullScale)
        {
            _hullScale = scale;
            _hulls = !_mesh.Exists() ? [] : _convex ? [new HullData(DistinctCorners(_mesh, scale))] : Triangles(_mesh, scale);
            _posed = new QueryShape[_hulls.Length];
        }

        if (_posed.Length == 0) return _posed;
        // All pieces share one pose, because their corners stay in the object's space; only the
        // hull differs.
        var shape = Start(_convex ? ShapeKind.Hull : ShapeKind.Triangle, Vector3.Zero);
        for (var i = 0; i < _hulls.Length; i++)
        {
            _posed[i] = shape;
            _posed[i].Hull = _hulls[i];
        }

        return _posed;
    }

    /// <summary>
    /// Rounding to 1/10000 after scaling merges corners that a mesh repeats, which matters because
    /// HullData tries every triple. A cube stored with 24 corners shrinks to 8, so 56 triples
    /// instead of 2024.
    /// </summary>
    private static Vector3[] DistinctCorners(Mesh mesh, Vector3 scale) =>
        [.. mesh.Positions.Select(corner => Vector3.Round(corner * scale * 1e4f) / 1e4f).Distinct()];

    private static HullData[] Triangles(Mesh mesh, Vector3 scale)
    {
        var triangles = new List<HullData>(mesh.Indices.Length / 3);
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            var a = mesh.Positions[mesh.Indices[i]] * scale;
            var b = mesh.Positions[mesh.Indices[i + 1]] * scale;
            var c = mesh.Positions[mesh.Indices[i + 2]] * scale;
            // Drops slivers, whose cross product is too short to give a reliable normal. The order
            // a, b, c decides which way the triangle faces.
            if (Vector3.Cross(b - a, c - a).LengthSquared() > 1e-12f) triangles.Add(new HullData([a, b, c]));
        }

        return [.. triangles];
    }
}
