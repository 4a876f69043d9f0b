namespace Quellor.Engine;

/// <summary>Boxes, plates and outlines.</summary>
public sealed partial class MeshBuilder
{
    private static readonly Vector3[] Sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];

    /// <param name="unseen">Sides that are left out, by the way they face: of what is there many times over, each counts.</param>
    public MeshBuilder Box(Vector3 center, Vector3 size, params ReadOnlySpan<Vector3> unseen)
    {
        foreach (var side in Sides)
            if (!unseen.Contains(side)) Face(center, size * 0.5f, size * 0.5f, side);
        return this;
    }

    /// <summary>A box whose edges catch the light.</summary>
    public MeshBuilder BevelBox(Vector3 center, Vector3 size, float bevel)
    {
        bevel = Math.Min(bevel, Math.Min(size.X, Math.Min(size.Y, size.Z)) * 0.49f);
        var half = size * 0.5f;
        var inner = half - new Vector3(bevel);
        Span<int> corners = stackalloc int[24];
        for (var side = 0; side < 6; side++) Face(center, half, inner, Sides[side], corners[(side * 4)..]);
        if (EdgePaint is { } edge) (Paint, EdgePaint) = (edge, Paint);
        for (var a = 0; a < 6; a++)
            for (var b = a + 1; b < 6; b++)
                if (a / 2 != b / 2) Edge(corners, a, b);
        for (var corner = 0; corner < 8; corner++) Corner(corners, corner);
        if (EdgePaint is { } own) (Paint, EdgePaint) = (own, Paint);
        return this;
    }

    /// <summary>A ramp that rises along +z from the ground to its full height.</summary>
    public MeshBuilder Wedge(Vector3 center, Vector3 size)
    {
        var h = size * 0.5f;
        Vector3 At(float x, float y, float z) => center + new Vector3(x, y, z) * h;
        Quad(At(-1, -1, -1), At(-1, 1, 1), At(1, 1, 1), At(1, -1, -1), new Vector3(0f, size.Z, -size.Y).Direction());
        Quad(At(-1, -1, 1), At(1, -1, 1), At(1, 1, 1), At(-1, 1, 1), Vector3.UnitZ);
        Quad(At(-1, -1, -1), At(1, -1, -1), At(1, -1, 1), At(-1, -1, 1), -Vector3.UnitY);
        Triangle(At(-1, -1, -1), At(-1, -1, 1), At(-1, 1, 1), -Vector3.UnitX);
        return Triangle(At(1, -1, -1), At(1, 1, 1), At(1, -1, 1), Vector3.UnitX);
    }

    /// <summary>A box along z from 0 on, whose ends may differ in size and lie higher or lower.</summary>
    public MeshBuilder Frustum(Vector2 near, Vector2 far, float length, float nearUp = 0f, float farUp = 0f)
    {
        Vector3 At(int x, int y, bool end) => end ? new(x * far.X / 2f, farUp + y * far.Y / 2f, length) : new(x * near.X / 2f, nearUp + y * near.Y / 2f, 0f);
        void Face(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 outside)
        {
            var normal = Vector3.Cross(b - a, d - a).Direction();
            Quad(a, b, c, d, Vector3.Dot(normal, outside) < 0f ? -normal : normal);
        }

        Face(At(-1, -1, false), At(-1, 1, false), At(1, 1, false), At(1, -1, false), -Vector3.UnitZ);
        Face(At(-1, -1, true), At(1, -1, true), At(1, 1, true), At(-1, 1, true), Vector3.UnitZ);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Face(At(-1, side, false), At(-1, side, true), At(1, side, true), At(1, side, false), Vector3.UnitY * side);
            Face(At(side, -1, false), At(side, -1, true), At(side, 1, true), At(side, 1, false), Vector3.UnitX * side);
        }

        return this;
    }

    /// <summary>Four corners in order; the side that the normal points to is seen.</summary>
    public MeshBuilder Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 normal)
    {
        if (Vector3.Dot(Vector3.Cross(b - a, c - a), normal) < 0f) (b, d) = (d, b);
        Corners(Add(a, normal, Project(a, normal)), Add(b, normal, Project(b, normal)), Add(c, normal, Project(c, normal)), Add(d, normal, Project(d, normal)));
        return this;
    }

    public MeshBuilder Triangle(Vector3 a, Vector3 b, Vector3 c, Vector3 normal)
    {
        Facing(Add(a, normal, Project(a, normal)), Add(b, normal, Project(b, normal)), Add(c, normal, Project(c, normal)), normal);
        return this;
    }

    /// <summary>A flat outline in the xy plane, drawn out along z from 0 to <paramref name="depth"/>. It may bend inwards, but not cross itself.</summary>
    /// <param name="bevel">Metres cut off the edges of both faces.</param>
    /// <param name="blunt">Metres cut off the corners of the outline: edges along the depth.</param>
    public MeshBuilder Extrude(ReadOnlySpan<Vector2> outline, float depth, float bevel = 0f, float blunt = 0f)
    {
        var (around, isEdge) = Outline.Blunt(Outline.Clockwise(outline), blunt);
        bevel = Math.Min(bevel, depth * 0.49f);
        var inner = bevel > 0f ? Outline.Shrink(around, bevel) : around;
        var paint = Paint;
        for (var i = 0; i < around.Length; i++)
        {
            var next = (i + 1) % around.Length;
            var along = around[next] - around[i];
            var outwards = new Vector3(-along.Y, along.X, 0f).Direction();
            if (isEdge[i]) Paint = EdgePaint ?? paint;
            Quad(At(around[i], bevel), At(around[i], depth - bevel), At(around[next], depth - bevel), At(around[next], bevel), outwards);
            Paint = paint;
            if (bevel <= 0f) continue;
            Paint = EdgePaint ?? paint;
            Quad(At(around[i], bevel), At(around[next], bevel), At(inner[next], 0f), At(inner[i], 0f), (outwards - Vector3.UnitZ).Direction());
            Quad(At(around[i], depth - bevel), At(around[next], depth - bevel), At(inner[next], depth), At(inner[i], depth), (outwards + Vector3.UnitZ).Direction());
            Paint = paint;
        }

        Plate(inner, 0f, -Vector3.UnitZ);
        Plate(inner, depth, Vector3.UnitZ);
        return this;

        static Vector3 At(Vector2 point, float z) => new(point, z);
    }

    private void Plate(Vector2[] outline, float z, Vector3 normal)
    {
        var first = _positions.Count;
        foreach (var point in outline) Add(new Vector3(point, z), normal, point);
        foreach (var (a, b, c) in Outline.Triangles(outline)) Facing(first + a, first + b, first + c, normal);
    }

    /// <param name="half">Half the box; the face lies on its surface.</param>
    /// <param name="inner">Half of what the face covers.</param>
    /// <param name="corners">Gets its four vertices: the signs of the two other axes count up.</param>
    private void Face(Vector3 center, Vector3 half, Vector3 inner, Vector3 side, Span<int> corners = default)
    {
        var axis = side.X != 0f ? 0 : side.Y != 0f ? 1 : 2;
        int u = (axis + 1) % 3, v = (axis + 2) % 3;
        Span<int> own = stackalloc int[4];
        for (var i = 0; i < 4; i++)
        {
            var offset = side * half;
            offset[u] = (i & 1) == 0 ? -inner[u] : inner[u];
            offset[v] = (i & 2) == 0 ? -inner[v] : inner[v];
            own[i] = Add(center + offset, side, Project(center + offset, side));
        }

        Facing(own[0], own[1], own[3], side);
        Facing(own[0], own[3], own[2], side);
        if (!corners.IsEmpty) own.CopyTo(corners);
    }

    /// <summary>The strip between two faces that meet. It shares their vertices, which rounds it, unless it has a paint of its own.</summary>
    private void Edge(ReadOnlySpan<int> corners, int a, int b)
    {
        Span<int> strip = stackalloc int[4];
        var count = 0;
        foreach (var (face, other) in (ReadOnlySpan<(int, int)>)[(a, b), (b, a)])
            for (var i = 0; i < 4; i++)
                if (Touches(face, i, other)) strip[count++] = corners[face * 4 + i];
        var normal = (Sides[a] + Sides[b]).Direction();
        Repainted(strip, normal);
        // The two vertices of each face run the same way along the edge.
        if (Vector3.Dot(_positions[strip[1]] - _positions[strip[0]], _positions[strip[3]] - _positions[strip[2]]) < 0f) (strip[2], strip[3]) = (strip[3], strip[2]);
        if (EdgePaint is not null) Unfold(strip);
        Facing(strip[0], strip[1], strip[3], normal);
        Facing(strip[0], strip[3], strip[2], normal);
    }

    /// <summary>Goes on with the texture of its first face: from there to the second one, metres of it may lie between two neighbours.</summary>
    private void Unfold(ReadOnlySpan<int> strip)
    {
        var (at, along) = (_coordinates[strip[0]], _coordinates[strip[1]] - _coordinates[strip[0]]);
        var wide = Vector3.Distance(_positions[strip[0]], _positions[strip[2]]) / Math.Max(Vector3.Distance(_positions[strip[0]], _positions[strip[1]]), 1e-5f);
        _coordinates[strip[2]] = at + new Vector2(-along.Y, along.X) * wide;
        _coordinates[strip[3]] = _coordinates[strip[2]] + along;
    }

    /// <param name="corner">Bits: positive x, y, z.</param>
    private void Corner(ReadOnlySpan<int> corners, int corner)
    {
        Span<int> three = stackalloc int[3];
        Span<int> faces = [(corner & 1) != 0 ? 0 : 1, (corner & 2) != 0 ? 2 : 3, (corner & 4) != 0 ? 4 : 5];
        for (var axis = 0; axis < 3; axis++)
            for (var i = 0; i < 4; i++)
                if (Touches(faces[axis], i, faces[(axis + 1) % 3]) && Touches(faces[axis], i, faces[(axis + 2) % 3])) three[axis] = corners[faces[axis] * 4 + i];
        var normal = (Sides[faces[0]] + Sides[faces[1]] + Sides[faces[2]]).Direction();
        Repainted(three, normal);
        Facing(three[0], three[1], three[2], normal);
    }

    /// <summary>True when a face's vertex lies on the side of another face.</summary>
    private static bool Touches(int face, int vertex, int other)
    {
        var positive = other % 2 == 0;
        var first = (face / 2 + 1) % 3 == other / 2;
        return (vertex & (first ? 1 : 2)) != 0 == positive;
    }

    /// <summary>Gives an edge with a paint of its own vertices of its own.</summary>
    private void Repainted(Span<int> vertices, Vector3 normal)
    {
        if (EdgePaint is null) return;
        foreach (ref var vertex in vertices)
        {
            _positions.Add(_positions[vertex]);
            _normals.Add(PlaceNormal(normal));
            _coordinates.Add(_coordinates[vertex]);
            _colors.Add(Paint.ToBytes());
            _weights.Add(Bone);
            vertex = _positions.Count - 1;
        }
    }
}
