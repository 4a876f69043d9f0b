namespace Quellor.Engine;

/// <summary>
/// The ground in triangles with edges of about 3 m, fewer and smaller where it is narrow. Equal scenes give the same ones in the same order.
/// </summary>
/// <param name="Vertices">Each stands on free ground.</param>
/// <param name="Indices">Three for each triangle.</param>
public sealed record NavigationTriangles(Vector3[] Vertices, int[] Indices)
{
    public static readonly NavigationTriangles None = new([], []);

    public int Count => Indices.Length / 3;

    /// <summary>Square metres.</summary>
    public float Area(int triangle)
    {
        var corner = Vertices[Indices[triangle * 3]];
        return Vector3.Cross(Vertices[Indices[triangle * 3 + 1]] - corner, Vertices[Indices[triangle * 3 + 2]] - corner).Length() / 2f;
    }

    public Vector3 Center(int triangle) =>
        (Vertices[Indices[triangle * 3]] + Vertices[Indices[triangle * 3 + 1]] + Vertices[Indices[triangle * 3 + 2]]) / 3f;
}
