namespace Quellor.Engine;

/// <summary>
/// Simpler versions of meshes, for what is far away or casts a shadow: vertices that lie close together, face the same way and have about
/// the same colour and place in the texture become one. They are made when first needed, and only drawn where nobody can tell.
/// </summary>
internal static class CoarseMesh
{
    /// <summary>Smaller meshes cost less than the trouble.</summary>
    private const int FewVertices = 120;

    /// <summary>Metres within which vertices are joined, level by level.</summary>
    private static readonly float[] Cells = [0.025f, 0.06f, 0.14f];

    /// <param name="visible">Metres, in the mesh's own measure, that may go unnoticed.</param>
    public static Mesh For(Mesh mesh, float visible)
    {
        if (visible < Cells[0] || mesh.Positions.Length < FewVertices) return mesh;
        var level = visible >= Cells[2] ? 2 : visible >= Cells[1] ? 1 : 0;
        return mesh.Coarse[level] ??= Make(mesh, Cells[level]);
    }

    private static Mesh Make(Mesh mesh, float cell)
    {
        var known = new Dictionary<(int, int, int, int, uint, int, Vector2), int>();
        var place = new int[mesh.Positions.Length];
        var kept = new List<int>();
        for (var i = 0; i < place.Length; i++)
        {
            var at = mesh.Positions[i] / cell;
            var key = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y), (int)MathF.Floor(at.Z), i < mesh.Normals.Length ? Side(mesh.Normals[i]) : 0,
                i < mesh.Colors.Length ? mesh.Colors[i] & 0xC0C0C0C0 : 0, i < mesh.Weights.Length ? mesh.Weights[i].Bone0 : 0,
                i < mesh.Coordinates.Length ? Vector2.Round(mesh.Coordinates[i] * 2f) : default);
            if (!known.TryGetValue(key, out var to))
            {
                known[key] = to = kept.Count;
                kept.Add(i);
            }

            place[i] = to;
        }

        var indices = new List<int>();
        var parts = new SubMesh[mesh.Parts.Length];
        for (var part = 0; part < parts.Length; part++)
        {
            var first = indices.Count;
            var (start, count) = mesh.Parts[part];
            for (var i = start; i < start + count; i += 3)
            {
                int a = place[mesh.Indices[i]], b = place[mesh.Indices[i + 1]], c = place[mesh.Indices[i + 2]];
                if (a != b && b != c && c != a) indices.AddRange([a, b, c]);
            }

            parts[part] = new SubMesh(first, indices.Count - first);
        }

        return new Mesh
        {
            Name = mesh.Name, BindPoses = mesh.BindPoses, Indices = [.. indices], Parts = parts,
            Positions = Pick(mesh.Positions), Normals = Pick(mesh.Normals), Coordinates = Pick(mesh.Coordinates), Colors = Pick(mesh.Colors), Weights = Pick(mesh.Weights),
        }.Changed();

        T[] Pick<T>(T[] all) => all.Length < mesh.Positions.Length ? [] : kept.ConvertAll(i => all[i]).ToArray();
    }

    /// <summary>Which side of a cube a normal points through.</summary>
    private static int Side(Vector3 normal)
    {
        var size = Vector3.Abs(normal);
        if (size.X >= size.Y && size.X >= size.Z) return normal.X > 0f ? 0 : 1;
        return size.Y >= size.Z ? normal.Y > 0f ? 2 : 3 : normal.Z > 0f ? 4 : 5;
    }
}
