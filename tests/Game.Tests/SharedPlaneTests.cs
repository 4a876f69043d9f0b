/*
 * Fails for any pair of opaque static triangles on a map that lie in one plane, face the same way
 * and have different materials. Collect turns the renderers into world-space faces, which are then
 * listed by cells of one unit. Each face compares its middle only with the faces listed in that
 * middle's cell. The cells of all middles must exist before the faces are listed, because a face
 * is dropped wherever there is no cell.
 */
namespace Quellor.Game.Tests;

/// <summary>Two surfaces of different looks in one plane flicker as soon as one moves.</summary>
public sealed class SharedPlaneTests : GameTest
{
    private const float Closest = 0.0008f, LargestSide = 40f, SmallestArea = 0.0004f;

    private readonly record struct Face(MeshRenderer Owner, Material Look, Vector3 A, Vector3 B, Vector3 C, Vector3 Normal)
    {
        public Vector3 Middle => (A + B + C) / 3f;

        /// <summary>
        /// Inside all three edges the cross products point along Normal, which works because Normal
        /// comes from the same winding A, B, C. A point right on an edge isn't covered.
        /// </summary>
        public bool Covers(Vector3 point) => MathF.Abs(Vector3.Dot(point - A, Normal)) < Closest
            && Vector3.Dot(Vector3.Cross(B - A, point - A), Normal) > 0f && Vector3.Dot(Vector3.Cross(C - B, point - B), Normal) > 0f && Vector3.Dot(Vector3.Cross(A - C, point - C), Normal) > 0f;
    }

    [Theory, MemberData(nameof(MapTests.Maps), MemberType = typeof(MapTests))]
    public void No_two_surfaces_of_a_map_share_a_plane(string map)
    {
        Scenes.LoadNow(map);
        var faces = new List<Face>();
        foreach (var renderer in Scenes.FindAll<MeshRenderer>())
            if (renderer is { Static: true, Mesh: { } mesh } && renderer.Materials.All(look => !look!.SeeThrough)) Collect(renderer, mesh, faces);
        // Only where the middle of some face is will anybody look.
        var cells = new Dictionary<(int, int, int), List<Face>>();
        foreach (var face in faces) cells.TryAdd(Cell(face.Middle), []);
        foreach (var face in faces)
        {
            // The box grows by 0.001, more than Closest, so that a middle just across a cell
            // border still meets the face: one at y = 1 is also listed in cell 0, where a middle
            // at y = 0.9995 looks.
            var (low, high) = (Cell(Vector3.Min(face.A, Vector3.Min(face.B, face.C)) - new Vector3(0.001f)), Cell(Vector3.Max(face.A, Vector3.Max(face.B, face.C)) + new Vector3(0.001f)));
            for (var x = low.X; x <= high.X; x++)
                for (var y = low.Y; y <= high.Y; y++)
                    for (var z = low.Z; z <= high.Z; z++)
                        if (cells.TryGetValue((x, y, z), out var list)) list.Add(face);
        }

        var faults = new Dictionary<(string, string), Vector3>();
        foreach (var face in faces)
            foreach (var other in cells[Cell(face.Middle)])
                if (!ReferenceEquals(other.Look, face.Look) && Vector3.Dot(other.Normal, face.Normal) > 0.999f && other.Covers(face.Middle))
                    faults.TryAdd((face.Owner.Object.Name, other.Owner.Object.Name), face.Middle);

        Assert.Equal([], faults.Select(fault => $"{fault.Key} at {fault.Value:0.00}"));
    }

    private static void Collect(MeshRenderer renderer, Mesh mesh, List<Face> faces)
    {
        var place = renderer.Transform.LocalToWorld;
        for (var part = 0; part < mesh.Parts.Length; part++)
            for (var i = mesh.Parts[part].Start; i < mesh.Parts[part].Start + mesh.Parts[part].Count; i += 3)
            {
                Vector3 a = At(i), b = At(i + 1), c = At(i + 2), across = Vector3.Cross(b - a, c - a);
                // The cross product is twice as long as the triangle's area, hence the doubled
                // limit.
                if (across.Length() < SmallestArea * 2f || (b - a).Length() > LargestSide || (c - a).Length() > LargestSide) continue;
                faces.Add(new Face(renderer, renderer.Materials[Math.Min(part, renderer.Materials.Length - 1)]!, a, b, c, Vector3.Normalize(across)));
            }

        Vector3 At(int index) => Vector3.Transform(mesh.Positions[mesh.Indices[index]], place);
    }

    /// <summary>
    /// A bare cast would put -0.5 and 0.5 both into cell 0.
    /// </summary>
    private static (int X, int Y, int Z) Cell(Vector3 at) => ((int)MathF.Floor(at.X), (int)MathF.Floor(at.Y), (int)MathF.Floor(at.Z));
}
