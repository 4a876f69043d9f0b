using System.Runtime.InteropServices;

namespace Quellor.Content;

/// <summary>
/// One standing thing of a map: what is seen and what is bumped into, built together in the map's own coordinates.
/// Its name tells what it is made of, see <see cref="SurfaceLookup"/>.
/// </summary>
internal sealed class Piece(string name)
{
    /// <summary>Large faces are cut into fields of this size, so that dirt can be painted into their corners.</summary>
    private const float Field = 3.2f;

    private readonly List<Bounds> _solids = [];

    public MeshBuilder Shape { get; } = new();

    /// <summary>A solid block between two corners, without what is cut out of it. What lies on the ground has no underside.</summary>
    public Piece Block(Vector3 from, Vector3 to, params ReadOnlySpan<(Vector3 From, Vector3 To)> holes)
    {
        var carving = new Carving(from, to, holes);
        foreach (var face in carving.Faces())
            if (face.Axis != 1 || face.Far || face.From.Y > from.Y || from.Y > 0.01f) Face(face.From, face.To, face.Axis, face.Far);
        foreach (var (low, high) in carving.Boxes()) Solid(low, high);
        return this;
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
        var made = Show(parent, materials);
        foreach (var solid in _solids) made.Add<BoxCollider>(box => (box.Center, box.Size) = (solid.Center, solid.Size));
        return made;
    }

    /// <summary>The same, but only players feel its solids: shots and soldiers meet what one sees.</summary>
    public SceneObject StandAsSeen(Transform parent, params Material[] materials)
    {
        var made = Show(parent, materials);
        MapKit.AsSeen(made, CollectionsMarshal.AsSpan(_solids));
        return made;
    }

    private SceneObject Show(Transform parent, Material[] materials)
    {
        var made = new SceneObject(name, parent);
        if (materials.Length > 0 && _solids.TrueForAll(static solid => solid.Size.Y < 0.4f)) PlainRims(Shape, materials[0]);
        if (Shape.VertexCount > 0)
        {
            var renderer = made.Add<MeshRenderer>();
            (renderer.Mesh, renderer.Materials, renderer.Static) = (Shape.Build(name), materials, true);
        }

        return made;
    }

    /// <summary>Waves run over a roof, but not along its edge, which would look like teeth.</summary>
    public static void PlainRims(MeshBuilder roof, Material material)
    {
        if (material.Name.StartsWith("Metal_", StringComparison.Ordinal)) roof.Lay(static (_, normal, old) => MathF.Abs(normal.Y) < 0.3f ? old with { X = 0.4f } : old);
    }

    private void Face(Vector3 from, Vector3 to, int axis, bool far)
    {
        int u = (axis + 1) % 3, v = (axis + 2) % 3;
        var size = to - from;
        int across = Fields(size[u]), along = Fields(size[v]);
        var normal = Vector3.Zero;
        normal[axis] = far ? 1f : -1f;
        for (var i = 0; i < across; i++)
            for (var k = 0; k < along; k++)
            {
                var low = from;
                low[u] = from[u] + size[u] * i / across;
                low[v] = from[v] + size[v] * k / along;
                Vector3 right = low, high = low, corner = low;
                right[u] = corner[u] = from[u] + size[u] * (i + 1) / across;
                high[v] = corner[v] = from[v] + size[v] * (k + 1) / along;
                Shape.Quad(low, high, corner, right, normal);
            }
    }

    private static int Fields(float length) => Math.Max(1, (int)MathF.Round(length / Field));
}
