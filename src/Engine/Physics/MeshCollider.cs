namespace Quellor.Engine;

/// <summary>
/// The triangles of a mesh, hit from the front only; or, when <see cref="Convex"/>, the solid piece that its corners span.
/// </summary>
public sealed class MeshCollider : Collider
{
    private ConvexHull? _hull;
    private TriangleSurface? _surface;
    private Vector3 _scale;

    /// <summary>Set it again after changing the mesh's triangles.</summary>
    public Mesh? Mesh
    {
        get;
        set
        {
            field = value;
            Forget();
        }
    }

    /// <summary>For simple pieces of up to some thirty corners. Only convex ones can fall as part of a rigid body.</summary>
    public bool Convex
    {
        get;
        set
        {
            field = value;
            Forget();
        }
    }

    private protected override void Pose(ref QueryShape shape)
    {
        if ((_hull is null && _surface is null) || _scale != Transform.Scale) Measure();
        shape.Kind = _hull is null ? ShapeKind.Surface : ShapeKind.Hull;
        shape.Hull = _hull;
        shape.Surface = _surface;
    }

    private void Forget()
    {
        _hull = null;
        _surface = null;
        Refit();
    }

    private void Measure()
    {
        _scale = Transform.Scale;
        _hull = Convex && Mesh.Exists() ? MeshShapes.Hull(Mesh, _scale) : null;
        // A flat piece has no inside to be solid.
        if (_hull is { IsFlat: true }) _hull = null;
        _surface = _hull is not null ? null : Mesh.Exists() ? MeshShapes.Surface(Mesh, _scale) : TriangleSurface.Nothing;
    }
}
