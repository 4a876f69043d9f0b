namespace Quellor.Engine;

/// <summary>
/// The triangles of wide ground, sorted by where they lie: so one lamp needn't make all of it dear, nor is what lies behind the
/// camera worked through. The vertices stay as they are.
/// </summary>
internal sealed class MeshSquares
{
    /// <summary>Metres a side.</summary>
    private const float Side = 8f;

    /// <summary>Squares along a side of the mesh. Those of a skyline are larger.</summary>
    private const int MostAlong = 24;

    /// <summary>Metres from which on it pays to look at each square.</summary>
    private const float Wide = 32f;

    /// <param name="Triangles">In <see cref="Indices"/>.</param>
    public readonly record struct Square(Vector3 Center, Vector3 Extents, SubMesh Triangles);

    public MeshSquares(Mesh mesh)
    {
        var (low, size) = (mesh.Bounds.Min, mesh.Bounds.Size);
        var side = Math.Max(Side, Math.Max(size.X, size.Z) / MostAlong);
        var along = (int)(size.X / side) + 1;
        var order = new (int Square, int First)[mesh.Indices.Length / 3];
        for (var i = 0; i < order.Length; i++)
        {
            var middle = (Corner(i * 3) + Corner(i * 3 + 1) + Corner(i * 3 + 2)) / 3f - low;
            order[i] = ((int)(middle.Z / side) * along + (int)(middle.X / side), i * 3);
        }

        Array.Sort(order);
        Indices = new int[order.Length * 3];
        var squares = new List<Square>();
        for (int i = 0, start = 0; i < order.Length; i++)
        {
            mesh.Indices.AsSpan(order[i].First, 3).CopyTo(Indices.AsSpan(i * 3));
            if (i + 1 < order.Length && order[i + 1].Square == order[i].Square) continue;
            var bounds = Bounds.Empty;
            for (var corner = start; corner < i * 3 + 3; corner++) bounds = bounds.With(mesh.Positions[Indices[corner]]);
            squares.Add(new Square(bounds.Center, bounds.Extents, new SubMesh(start, i * 3 + 3 - start)));
            start = i * 3 + 3;
        }

        All = [.. squares];

        Vector3 Corner(int index) => mesh.Positions[mesh.Indices[index]];
    }

    /// <summary>Those of the mesh, square by square.</summary>
    public int[] Indices { get; }

    public Square[] All { get; }

    /// <summary>Not of what stands high: where its faces touch, the first one drawn is seen.</summary>
    public static bool Suit(Mesh mesh) => mesh.Parts.Length == 1 && mesh.Bounds.Size.Y < Side && Math.Max(mesh.Bounds.Size.X, mesh.Bounds.Size.Z) > Wide;
}
