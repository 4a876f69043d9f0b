namespace Quellor.Content;

/// <summary>
/// One standing thing of a map: what is seen and what is bumped into, built together in the map's own coordinates.
/// Its name tells what it is made of, see <see cref="SurfaceLookup"/>.
/// </summary>
internal sealed class Piece(string name)
{
    /// <summary>Large faces are cut into fields of this size, so that dirt and salt can be painted on.</summary>
    private const float Field = 3.2f;

    private readonly List<Bounds> _solids = [];

    public MeshBuilder Shape { get; } = new();

    /// <summary>A solid block between two corners.</summary>
    public Piece Block(Vector3 from, Vector3 to)
    {
        Faces(from, to);
        return Solid(from, to);
    }

    /// <summary>A block with edges that catch the light.</summary>
    public Piece Bevelled(Vector3 from, Vector3 to, float bevel)
    {
        Shape.BevelBox((from + to) * 0.5f, to - from, bevel);
        return Solid(from, to);
    }

    /// <summary>Bumped into, but not seen.</summary>
    public Piece Solid(Vector3 from, Vector3 to)
    {
        _solids.Add(new Bounds(from, to));
        return this;
    }

    public SceneObject Stand(Transform parent, params Material[] materials)
    {
        var made = new SceneObject(name, parent);
        if (Shape.VertexCount > 0)
        {
            var renderer = made.Add<MeshRenderer>();
            (renderer.Mesh, renderer.Materials, renderer.Static) = (Shape.Build(name), materials, true);
        }

        foreach (var solid in _solids) made.Add<BoxCollider>(box => (box.Center, box.Size) = (solid.Center, solid.Size));
        return made;
    }

    /// <summary>The faces of a block in fields, all but the one below.</summary>
    private void Faces(Vector3 from, Vector3 to)
    {
        var size = to - from;
        for (var axis = 0; axis < 3; axis++)
            foreach (var far in (ReadOnlySpan<bool>)[false, true])
            {
                if (axis == 1 && !far && from.Y <= 0.01f) continue;
                int u = (axis + 1) % 3, v = (axis + 2) % 3;
                int across = Fields(size[u]), along = Fields(size[v]);
                var normal = Vector3.Zero;
                normal[axis] = far ? 1f : -1f;
                for (var i = 0; i < across; i++)
                    for (var k = 0; k < along; k++)
                    {
                        var low = from;
                        low[axis] = far ? to[axis] : from[axis];
                        low[u] = from[u] + size[u] * i / across;
                        low[v] = from[v] + size[v] * k / along;
                        Vector3 right = low, high = low, corner = low;
                        right[u] = corner[u] = from[u] + size[u] * (i + 1) / across;
                        high[v] = corner[v] = from[v] + size[v] * (k + 1) / along;
                        Shape.Quad(low, high, corner, right, normal);
                    }
            }
    }

    private static int Fields(float length) => Math.Max(1, (int)MathF.Round(length / Field));
}
