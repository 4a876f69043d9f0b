namespace Quellor.Engine;

/// <summary>
/// Simpler versions of meshes, for what is far away or casts a shadow: vertices that lie close together, face the same way and have about
/// the same colour and place in the texture become one. They are made when first needed, and only drawn where nobody can tell.
/// </summary>
internal static class CoarseMesh
{
    /// <summary>How many versions a mesh can have.</summary>
    public const int Kinds = 8;

    /// <summary>Meshes with fewer vertices cost less than the trouble.</summary>
    private const int Few = 120, FewInShadows = 30;

    /// <summary>
    /// Metres that may go unnoticed, and within which vertices are then joined. The first is for what is made of very many small faces, as
    /// hands are.
    /// </summary>
    private static readonly (float Visible, float Cell, int Vertices)[] Levels = [(0.003f, 0.006f, 4_000), (0.025f, 0.025f, 0), (0.06f, 0.06f, 0), (0.14f, 0.14f, 0)];

    /// <param name="visible">Metres, in the mesh's own measure, that may go unnoticed.</param>
    /// <param name="shadow">Only its outline counts.</param>
    public static Mesh For(Mesh mesh, float visible, bool shadow)
    {
        if (mesh.Positions.Length < (shadow ? FewInShadows : Few)) return mesh;
        for (var level = Levels.Length - 1; level >= 0; level--)
            if (visible >= Levels[level].Visible && mesh.Positions.Length >= Levels[level].Vertices)
                return mesh.Coarse[shadow ? level + Levels.Length : level] ??= Make(mesh, Levels[level].Cell, shadow);
        return mesh;
    }

    private static Mesh Make(Mesh mesh, float cell, bool shadow)
    {
        var known = new Dictionary<(int, int, int, int, uint, int, Vector2), int>();
        var place = new int[mesh.Positions.Length];
        var kept = new List<int>();
        for (var i = 0; i < place.Length; i++)
        {
            var at = mesh.Positions[i] / cell;
            var (x, y, z) = ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y), (int)MathF.Floor(at.Z));
            var bone = i < mesh.Weights.Length ? mesh.Weights[i].Bone0 : 0;
            var key = shadow ? (x, y, z, 0, 0, bone, default) : (x, y, z, i < mesh.Normals.Length ? Side(mesh.Normals[i]) : 0,
                i < mesh.Colors.Length ? mesh.Colors[i] & 0xC0C0C0C0 : 0, bone, i < mesh.Coordinates.Length ? Vector2.Round(mesh.Coordinates[i] * 2f) : default);
            if (!known.TryGetValue(key, out var to))
            {
                known[key] = to = kept.Count;
                kept.Add(i);
            }

            place[i] = to;
        }

        var indices = new List<int>();
        var faces = new HashSet<(int, int, int)>();
        var parts = new SubMesh[mesh.Parts.Length];
        for (var part = 0; part < parts.Length; part++)
        {
            var first = indices.Count;
            faces.Clear();
            var (start, count) = mesh.Parts[part];
            for (var i = start; i < start + count; i += 3)
            {
                int a = place[mesh.Indices[i]], b = place[mesh.Indices[i + 1]], c = place[mesh.Indices[i + 2]];
                if (a == b || b == c || c == a) continue;
                // Many faces have become the same one. A shadow doesn't care which way it looks.
                while (a > b || a > c) (a, b, c) = (b, c, a);
                if (shadow && b > c) (b, c) = (c, b);
                if (faces.Add((a, b, c))) indices.AddRange([a, b, c]);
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
