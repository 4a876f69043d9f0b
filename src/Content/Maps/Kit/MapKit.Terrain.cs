namespace Quellor.Content;

/// <summary>Ground that isn't flat.</summary>
internal sealed partial class MapKit
{
    /// <summary>Land whose height is told point by point, see <see cref="Relief"/>. One walks wherever it isn't steeper than 45 degrees.</summary>
    /// <param name="field">Metres between two points; edges of steep things lie best on whole steps.</param>
    /// <param name="paint">Colour at a place, by how steep it is: 0 flat, 1 upright.</param>
    public void Terrain(string name, (float From, float To) x, (float From, float To) z, Material material, float field, Relief relief, Func<float, float, float, Color> paint)
    {
        // Small enough that parts out of sight aren't drawn, and that a ray meets few triangles.
        const float Part = 26f;
        int wide = Math.Max(1, (int)MathF.Round((x.To - x.From) / Part)), deep = Math.Max(1, (int)MathF.Round((z.To - z.From) / Part));
        for (var i = 0; i < wide * deep; i++)
        {
            (float, float) partX = (Step(x, i % wide, wide), Step(x, i % wide + 1, wide)), partZ = (Step(z, i / wide, deep), Step(z, i / wide + 1, deep));
            var mesh = Surface(name, partX, partZ, field, (px, pz) => relief[px, pz], paint);
            Put(name, mesh, material, Vector3.Zero).Add<MeshCollider>(ground => (ground.Mesh, ground.Convex) = (mesh, false));
        }

        // All parts meet at whole steps, or they would gape.
        float Step((float From, float To) range, int part, int parts) =>
            part == parts ? range.To : range.From + MathF.Round((range.To - range.From) * part / parts / field) * field;
    }

    /// <summary>The mesh alone, for land that is only seen.</summary>
    /// <param name="paint">Colour at a place, by how steep it is.</param>
    /// <param name="steep">Lays the texture along the slopes, where it would be drawn out from above. Neighbouring parts then no longer fit together.</param>
    public static Mesh Surface(string name, (float From, float To) x, (float From, float To) z, float field, Func<float, float, float> height, Func<float, float, float, Color> paint, bool steep = false)
    {
        int wide = Math.Max(1, (int)MathF.Round((x.To - x.From) / field)), deep = Math.Max(1, (int)MathF.Round((z.To - z.From) / field));
        var count = (wide + 1) * (deep + 1);
        var mesh = new Mesh
        {
            Name = name, Positions = new Vector3[count], Normals = new Vector3[count], Coordinates = new Vector2[count], Colors = new uint[count], Indices = new int[wide * deep * 6],
        };
        const float Near = 0.4f;
        for (var i = 0; i < count; i++)
        {
            var at = new Vector2(x.From + (x.To - x.From) * (i % (wide + 1)) / wide, z.From + (z.To - z.From) * (i / (wide + 1)) / deep);
            var normal = new Vector3(height(at.X - Near, at.Y) - height(at.X + Near, at.Y), Near * 2f, height(at.X, at.Y - Near) - height(at.X, at.Y + Near)).Direction();
            mesh.Positions[i] = new Vector3(at.X, height(at.X, at.Y), at.Y);
            mesh.Normals[i] = normal;
            mesh.Coordinates[i] = at;
            if (steep && i % (wide + 1) > 0) mesh.Coordinates[i].X = mesh.Coordinates[i - 1].X + Vector3.Distance(mesh.Positions[i], mesh.Positions[i - 1]);
            if (steep && i > wide) mesh.Coordinates[i].Y = mesh.Coordinates[i - wide - 1].Y + Vector3.Distance(mesh.Positions[i], mesh.Positions[i - wide - 1]);
            mesh.Colors[i] = paint(at.X, at.Y, 1f - normal.Y).ToBytes();
        }

        var next = 0;
        for (var row = 0; row < deep; row++)
            for (var column = 0; column < wide; column++)
            {
                int a = row * (wide + 1) + column, b = a + wide + 1;
                foreach (var corner in (ReadOnlySpan<int>)[a, b, b + 1, a, b + 1, a + 1]) mesh.Indices[next++] = corner;
            }

        if (!steep) LayOnSlopes(mesh);
        return mesh.Changed();
    }

    /// <summary>Laid on from above, the texture would be drawn out into streaks where land is steep: there it runs on with the height as well, and goes over into that of the ground below.</summary>
    private static void LayOnSlopes(Mesh mesh)
    {
        const float Steep = 0.72f; // upwards part of the normal
        List<int> corners = [];
        List<Vector2> places = [];
        var known = new Dictionary<(int Corner, Vector2 Way), int>();
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector3 a = mesh.Positions[mesh.Indices[i]], b = mesh.Positions[mesh.Indices[i + 1]], c = mesh.Positions[mesh.Indices[i + 2]], facing = Vector3.Cross(b - a, c - a).Direction();
            if (facing.Y > Steep) continue;
            var way = MathF.Abs(facing.X) > MathF.Abs(facing.Z) ? new Vector2(-MathF.Sign(facing.X), 0f) : new Vector2(0f, -MathF.Sign(facing.Z));
            for (var k = i; k < i + 3; k++)
            {
                var corner = mesh.Indices[k];
                if (!known.TryGetValue((corner, way), out var own))
                {
                    known[(corner, way)] = own = mesh.Positions.Length + corners.Count;
                    corners.Add(corner);
                    places.Add(mesh.Coordinates[corner] + way * mesh.Positions[corner].Y);
                }

                mesh.Indices[k] = own;
            }
        }

        if (corners.Count == 0) return;
        mesh.Positions = [.. mesh.Positions, .. corners.Select(corner => mesh.Positions[corner])];
        mesh.Normals = [.. mesh.Normals, .. corners.Select(corner => mesh.Normals[corner])];
        mesh.Colors = [.. mesh.Colors, .. corners.Select(corner => mesh.Colors[corner])];
        mesh.Coordinates = [.. mesh.Coordinates, .. places];
    }

    /// <summary>How high such a surface lies at a place: between its corners it is flat, whatever the function says. What stands there would float otherwise.</summary>
    public static float HeightOn((float From, float To) x, (float From, float To) z, float field, Func<float, float, float> height, Vector2 at)
    {
        float stepX = (x.To - x.From) / Math.Max(1f, MathF.Round((x.To - x.From) / field)), stepZ = (z.To - z.From) / Math.Max(1f, MathF.Round((z.To - z.From) / field));
        float column = MathF.Floor((at.X - x.From) / stepX), row = MathF.Floor((at.Y - z.From) / stepZ);
        float u = (at.X - x.From) / stepX - column, v = (at.Y - z.From) / stepZ - row, low = Corner(0f, 0f), high = Corner(1f, 1f);
        if (v >= u) return low + (Corner(0f, 1f) - low) * v + (high - Corner(0f, 1f)) * u;
        return low + (Corner(1f, 0f) - low) * u + (high - Corner(1f, 0f)) * v;

        float Corner(float right, float back) => height(x.From + (column + right) * stepX, z.From + (row + back) * stepZ);
    }
}
