namespace Quellor.Engine;

/// <summary>Copies triangles of meshes, placed and tinted, into one mesh.</summary>
internal sealed class MeshMerger
{
    private readonly List<Vector3> _positions = [];
    private readonly List<Vector3> _normals = [];
    private readonly List<Vector2> _coordinates = [];
    private readonly List<uint> _colors = [];
    private readonly List<int> _indices = [];
    private readonly Dictionary<int, int> _known = [];

    /// <param name="corners">Three a triangle.</param>
    public void Add(Mesh mesh, ReadOnlySpan<int> corners, in Matrix4x4 pose, Color tint)
    {
        Matrix4x4.Invert(pose, out var inverse);
        // Uneven scale tilts normals the other way than it tilts faces.
        var normals = Matrix4x4.Transpose(inverse);
        _known.Clear();
        foreach (var from in corners)
        {
            if (!_known.TryGetValue(from, out var to))
            {
                _known[from] = to = _positions.Count;
                _positions.Add(Vector3.Transform(mesh.Positions[from], pose));
                _normals.Add(from < mesh.Normals.Length ? Vector3.TransformNormal(mesh.Normals[from], normals).Direction() : Vector3.UnitY);
                _coordinates.Add(from < mesh.Coordinates.Length ? mesh.Coordinates[from] : default);
                _colors.Add((from < mesh.Colors.Length ? Color.FromBytes(mesh.Colors[from]) * tint : tint).ToBytes());
            }

            _indices.Add(to);
        }
    }

    public void Build(Mesh target)
    {
        target.Positions = [.. _positions];
        target.Normals = [.. _normals];
        target.Coordinates = [.. _coordinates];
        target.Colors = [.. _colors];
        target.Indices = [.. _indices];
        target.Parts = [new SubMesh(0, _indices.Count)];
        target.Changed();
    }
}
