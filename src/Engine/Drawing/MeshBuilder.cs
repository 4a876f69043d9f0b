namespace Quellor.Engine;

/// <summary>
/// Models written in code: add pieces one after another, then <see cref="Build"/>. Pieces take the present <see cref="Paint"/>,
/// <see cref="Part"/> and placing. Texture coordinates run in metres, so that one texture fits pieces of every size.
/// </summary>
public sealed class MeshBuilder
{
    private readonly List<Vector3> _positions = [];
    private readonly List<Vector3> _normals = [];
    private readonly List<Vector2> _coordinates = [];
    private readonly List<uint> _colors = [];
    private readonly List<BoneWeights> _weights = [];
    private readonly List<List<int>> _parts = [[]];
    private readonly Stack<Matrix4x4> _placings = new();
    private Matrix4x4 _placing = Matrix4x4.Identity;

    /// <summary>Colour of the pieces that follow.</summary>
    public Color Paint { get; set; } = Color.White;

    /// <summary>Index of the sub-mesh, and so of the material, that the pieces that follow belong to.</summary>
    public int Part { get; set; }

    /// <summary>Bones that the pieces that follow hang on.</summary>
    public BoneWeights Bone { get; set; } = new(0, 0, 0, 0, Vector4.UnitX);

    /// <summary>Repeats of the texture per metre.</summary>
    public float TextureScale { get; set; } = 1f;

    public int VertexCount => _positions.Count;

    /// <summary>Places the pieces that follow relative to the present placing, until <see cref="Pop"/>.</summary>
    public MeshBuilder Push(Vector3 position, Quaternion? rotation = null, Vector3? scale = null)
    {
        _placings.Push(_placing);
        _placing = Matrix4x4.CreateScale(scale ?? Vector3.One) * Matrix4x4.CreateFromQuaternion(rotation ?? Quaternion.Identity)
            * Matrix4x4.CreateTranslation(position) * _placing;
        return this;
    }

    public MeshBuilder Pop()
    {
        _placing = _placings.Pop();
        return this;
    }

    public MeshBuilder Painted(Color paint)
    {
        Paint = paint;
        return this;
    }

    public MeshBuilder Box(Vector3 center, Vector3 size)
    {
        var half = size * 0.5f;
        Face(center + new Vector3(0f, 0f, half.Z), Vector3.UnitZ, -Vector3.UnitX, half.X, half.Y);
        Face(center - new Vector3(0f, 0f, half.Z), -Vector3.UnitZ, Vector3.UnitX, half.X, half.Y);
        Face(center + new Vector3(half.X, 0f, 0f), Vector3.UnitX, Vector3.UnitZ, half.Z, half.Y);
        Face(center - new Vector3(half.X, 0f, 0f), -Vector3.UnitX, -Vector3.UnitZ, half.Z, half.Y);
        Face(center + new Vector3(0f, half.Y, 0f), Vector3.UnitY, Vector3.UnitX, half.X, half.Z);
        Face(center - new Vector3(0f, half.Y, 0f), -Vector3.UnitY, Vector3.UnitX, half.X, half.Z);
        return this;
    }

    /// <summary>A box whose edges catch the light.</summary>
    public MeshBuilder BevelBox(Vector3 center, Vector3 size, float bevel)
    {
        bevel = Math.Min(bevel, Math.Min(size.X, Math.Min(size.Y, size.Z)) * 0.49f);
        var half = size * 0.5f;
        var inner = half - new Vector3(bevel);
        Span<Vector3> ring = stackalloc Vector3[4];
        for (var axis = 0; axis < 3; axis++)
            for (var side = -1; side <= 1; side += 2)
            {
                int u = (axis + 1) % 3, v = (axis + 2) % 3;
                for (var i = 0; i < 4; i++)
                {
                    var corner = default(Vector3);
                    corner[axis] = half[axis] * side;
                    corner[u] = inner[u] * (i is 0 or 3 ? -1 : 1);
                    corner[v] = inner[v] * (i < 2 ? -1 : 1);
                    ring[i] = center + corner;
                }

                var normal = default(Vector3);
                normal[axis] = side;
                Quad(ring[0], ring[1], ring[2], ring[3], normal);
                // Each edge once, from the face with the lower axis.
                for (var other = -1; other <= 1; other += 2)
                {
                    var a = default(Vector3);
                    a[axis] = half[axis] * side;
                    a[u] = inner[u] * other;
                    a[v] = -inner[v];
                    var b = default(Vector3);
                    b[axis] = inner[axis] * side;
                    b[u] = half[u] * other;
                    b[v] = -inner[v];
                    var along = default(Vector3);
                    along[v] = inner[v] * 2f;
                    var slant = default(Vector3);
                    slant[axis] = side;
                    slant[u] = other;
                    Quad(center + a, center + b, center + b + along, center + a + along, Vector3.Normalize(slant));
                }
            }

        for (var i = 0; i < 8; i++)
        {
            var sign = new Vector3((i & 1) == 0 ? -1 : 1, (i & 2) == 0 ? -1 : 1, (i & 4) == 0 ? -1 : 1);
            Triangle(center + sign * new Vector3(half.X, inner.Y, inner.Z), center + sign * new Vector3(inner.X, half.Y, inner.Z),
                center + sign * new Vector3(inner.X, inner.Y, half.Z), Vector3.Normalize(sign));
        }

        return this;
    }

    /// <summary>Also cones and truncated ones.</summary>
    public MeshBuilder Cylinder(Vector3 from, Vector3 to, float radius, int sides = 10, float? endRadius = null, bool caps = true)
    {
        var end = endRadius ?? radius;
        Loft([(from, radius), (to, end)], sides, caps);
        return this;
    }

    /// <summary>Rings of different width along a line, such as a limb, a bottle or a barrel. Smooth around, and along where the line runs on.</summary>
    public MeshBuilder Loft(ReadOnlySpan<(Vector3 At, float Radius)> rings, int sides, bool caps = true, float flatten = 1f)
    {
        var first = _positions.Count;
        var axis = (rings[^1].At - rings[0].At).Direction();
        var right = (MathF.Abs(axis.Y) > 0.9f ? Vector3.UnitX : Vector3.Cross(Vector3.UnitY, axis)).Direction();
        var up = Vector3.Cross(axis, right);
        var length = 0f;
        for (var i = 0; i < rings.Length; i++)
        {
            if (i > 0) length += Vector3.Distance(rings[i].At, rings[i - 1].At);
            var before = rings[Math.Max(0, i - 1)];
            var after = rings[Math.Min(rings.Length - 1, i + 1)];
            var lean = (before.Radius - after.Radius) / Math.Max(1e-4f, Vector3.Distance(before.At, after.At));
            for (var side = 0; side <= sides; side++)
            {
                var angle = side * MathF.Tau / sides;
                var outward = right * MathF.Cos(angle) + up * (MathF.Sin(angle) * flatten);
                Add(rings[i].At + outward * rings[i].Radius, Vector3.Normalize(outward + axis * lean),
                    new Vector2(side / (float)sides * MathF.Tau * rings[0].Radius, length));
            }
        }

        for (var i = 0; i < rings.Length - 1; i++)
            for (var side = 0; side < sides; side++)
            {
                var a = first + i * (sides + 1) + side;
                Corners(a, a + sides + 1, a + sides + 2, a + 1);
            }

        if (!caps) return this;
        Disc(rings[0].At, -axis, right, up * flatten, rings[0].Radius, sides);
        Disc(rings[^1].At, axis, right, up * flatten, rings[^1].Radius, sides);
        return this;
    }

    public MeshBuilder Sphere(Vector3 center, float radius, int sides = 10) => Ellipsoid(center, new Vector3(radius), sides);

    public MeshBuilder Ellipsoid(Vector3 center, Vector3 radii, int sides = 10)
    {
        var rows = Math.Max(3, sides / 2);
        var first = _positions.Count;
        for (var row = 0; row <= rows; row++)
            for (var side = 0; side <= sides; side++)
            {
                var down = row * MathF.PI / rows;
                var around = side * MathF.Tau / sides;
                var outward = new Vector3(MathF.Sin(down) * MathF.Cos(around), MathF.Cos(down), MathF.Sin(down) * MathF.Sin(around));
                Add(center + outward * radii, Vector3.Normalize(outward / radii), new Vector2(side / (float)sides, row / (float)rows) * radii.X * 3f);
            }

        for (var row = 0; row < rows; row++)
            for (var side = 0; side < sides; side++)
            {
                var a = first + row * (sides + 1) + side;
                Corners(a, a + 1, a + sides + 2, a + sides + 1);
            }

        return this;
    }

    public MeshBuilder Capsule(Vector3 from, Vector3 to, float radius, int sides = 10)
    {
        var axis = (to - from).Direction();
        Span<(Vector3, float)> rings = stackalloc (Vector3, float)[8];
        for (var i = 0; i < 4; i++)
        {
            var angle = (3 - i) * MathF.PI / 6f;
            rings[i] = (from - axis * (radius * MathF.Sin(angle)), Math.Max(0.001f, radius * MathF.Cos(angle)));
            rings[7 - i] = (to + axis * (radius * MathF.Sin(angle)), Math.Max(0.001f, radius * MathF.Cos(angle)));
        }

        return Loft(rings, sides, caps: false);
    }

    /// <summary>A flat outline in the xy plane, drawn out along z from 0 to <paramref name="depth"/>. Corners run clockwise as seen from -z.</summary>
    public MeshBuilder Extrude(ReadOnlySpan<Vector2> outline, float depth)
    {
        for (var i = 0; i < outline.Length; i++)
        {
            var a = new Vector3(outline[i], 0f);
            var b = new Vector3(outline[(i + 1) % outline.Length], 0f);
            var back = new Vector3(0f, 0f, depth);
            var along = b - a;
            Quad(a, a + back, b + back, b, Vector3.Normalize(new Vector3(-along.Y, along.X, 0f)));
        }

        for (var i = 1; i < outline.Length - 1; i++)
        {
            Triangle(new(outline[0], 0f), new(outline[i], 0f), new(outline[i + 1], 0f), -Vector3.UnitZ);
            Triangle(new(outline[0], depth), new(outline[i + 1], depth), new(outline[i], depth), Vector3.UnitZ);
        }

        return this;
    }

    /// <summary>Four corners in order; the side that the normal points to is seen.</summary>
    public MeshBuilder Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 normal)
    {
        if (Vector3.Dot(Vector3.Cross(b - a, c - a), normal) < 0f) (b, d) = (d, b);
        var first = _positions.Count;
        foreach (var corner in (ReadOnlySpan<Vector3>)[a, b, c, d]) Add(corner, normal, Project(corner, normal));
        Corners(first, first + 1, first + 2, first + 3);
        return this;
    }

    public MeshBuilder Triangle(Vector3 a, Vector3 b, Vector3 c, Vector3 normal)
    {
        if (Vector3.Dot(Vector3.Cross(b - a, c - a), normal) < 0f) (b, c) = (c, b);
        var first = _positions.Count;
        foreach (var corner in (ReadOnlySpan<Vector3>)[a, b, c]) Add(corner, normal, Project(corner, normal));
        _indices.AddRange([first, first + 1, first + 2]);
        return this;
    }

    /// <summary>A copy of another mesh, painted over with the present colour.</summary>
    public MeshBuilder Append(Mesh mesh)
    {
        var first = _positions.Count;
        var paint = Paint;
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            var own = i < mesh.Colors.Length ? mesh.Colors[i] : uint.MaxValue;
            Paint = paint * Color.FromBytes((byte)own, (byte)(own >> 8), (byte)(own >> 16), (byte)(own >> 24));
            Add(mesh.Positions[i], mesh.Normals[i], i < mesh.Coordinates.Length ? mesh.Coordinates[i] : default);
        }

        Paint = paint;
        foreach (var index in mesh.Indices) _indices.Add(first + index);
        return this;
    }

    /// <summary>Repaints every vertex so far: position, normal and old colour to new colour. For dirt, worn edges, painted shade.</summary>
    public MeshBuilder Repaint(Func<Vector3, Vector3, Color, Color> paint)
    {
        for (var i = 0; i < _positions.Count; i++)
        {
            var old = _colors[i];
            _colors[i] = paint(_positions[i], _normals[i], Color.FromBytes((byte)old, (byte)(old >> 8), (byte)(old >> 16), (byte)(old >> 24))).ToBytes();
        }

        return this;
    }

    public Mesh Build(string name)
    {
        var parts = _parts.Where(part => part.Count > 0).ToArray();
        var indices = new List<int>();
        var runs = new List<SubMesh>();
        foreach (var part in parts)
        {
            runs.Add(new SubMesh(indices.Count, part.Count));
            indices.AddRange(part);
        }

        return new Mesh
        {
            Name = name, Positions = [.. _positions], Normals = [.. _normals], Coordinates = [.. _coordinates], Colors = [.. _colors],
            Indices = [.. indices], Parts = [.. runs], Weights = _weights.Exists(weights => weights != _weights[0]) ? [.. _weights] : [],
        }.Changed();
    }

    private List<int> _indices
    {
        get
        {
            while (_parts.Count <= Part) _parts.Add([]);
            return _parts[Part];
        }
    }

    private void Face(Vector3 center, Vector3 normal, Vector3 right, float halfWidth, float halfHeight)
    {
        var up = Vector3.Cross(right, normal);
        Quad(center - right * halfWidth - up * halfHeight, center - right * halfWidth + up * halfHeight,
            center + right * halfWidth + up * halfHeight, center + right * halfWidth - up * halfHeight, normal);
    }

    private void Disc(Vector3 center, Vector3 normal, Vector3 right, Vector3 up, float radius, int sides)
    {
        if (radius < 0.002f) return;
        for (var side = 0; side < sides; side++)
        {
            float a = side * MathF.Tau / sides, b = (side + 1) * MathF.Tau / sides;
            Triangle(center, center + (right * MathF.Cos(a) + up * MathF.Sin(a)) * radius, center + (right * MathF.Cos(b) + up * MathF.Sin(b)) * radius, normal);
        }
    }

    private void Add(Vector3 position, Vector3 normal, Vector2 coordinate)
    {
        _positions.Add(Vector3.Transform(position, _placing));
        _normals.Add(Vector3.TransformNormal(normal, _placing).Direction());
        _coordinates.Add(coordinate * TextureScale);
        _colors.Add(Paint.ToBytes());
        _weights.Add(Bone);
    }

    /// <summary>Two triangles over four corners given clockwise.</summary>
    private void Corners(int a, int b, int c, int d)
    {
        var flipped = _placing.GetDeterminant() < 0f;
        _indices.AddRange(flipped ? [a, c, b, a, d, c] : [a, b, c, a, c, d]);
    }

    private static Vector2 Project(Vector3 point, Vector3 normal)
    {
        var along = Vector3.Abs(normal);
        if (along.Y >= along.X && along.Y >= along.Z) return new Vector2(point.X, point.Z);
        return along.X > along.Z ? new Vector2(point.Z, point.Y) : new Vector2(point.X, point.Y);
    }
}
