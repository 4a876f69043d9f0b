namespace Quellor.Engine;

/// <summary>
/// Models written in code: add pieces one after another, then <see cref="Build"/>. Pieces take the present <see cref="Paint"/>,
/// <see cref="Part"/> and placing. Texture coordinates run in metres, so that one texture fits pieces of every size.
/// </summary>
public sealed partial class MeshBuilder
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

    /// <summary>Colour of the bevels that follow, for worn or lit edges; null keeps <see cref="Paint"/> and saves vertices.</summary>
    public Color? EdgePaint { get; set; }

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

    public MeshBuilder Painted(Color paint, Color? edges = null)
    {
        Paint = paint;
        EdgePaint = edges;
        return this;
    }

    public MeshBuilder InPart(int part)
    {
        Part = part;
        return this;
    }

    /// <summary>A copy of another mesh, all its parts in the present one, painted over with the present colour.</summary>
    public MeshBuilder Append(Mesh mesh)
    {
        var first = _positions.Count;
        var paint = Paint;
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            Paint = i < mesh.Colors.Length ? paint * Color.FromBytes(mesh.Colors[i]) : paint;
            Add(mesh.Positions[i], mesh.Normals[i], i < mesh.Coordinates.Length ? mesh.Coordinates[i] / TextureScale : default);
        }

        Paint = paint;
        var flipped = _placing.GetDeterminant() < 0f;
        for (var i = 0; i < mesh.Indices.Length; i += 3)
            Corners(first + mesh.Indices[i], first + mesh.Indices[i + (flipped ? 2 : 1)], first + mesh.Indices[i + (flipped ? 1 : 2)]);
        return this;
    }

    /// <summary>Takes over another builder's pieces as they are; its parts stay apart.</summary>
    public MeshBuilder Join(MeshBuilder other)
    {
        var first = _positions.Count;
        _positions.AddRange(other._positions);
        _normals.AddRange(other._normals);
        _coordinates.AddRange(other._coordinates);
        Shade(other._shade, first);
        _colors.AddRange(other._colors);
        _weights.AddRange(other._weights);
        for (var part = 0; part < other._parts.Count; part++)
        {
            while (_parts.Count <= part) _parts.Add([]);
            foreach (var index in other._parts[part]) _parts[part].Add(first + index);
        }

        return this;
    }

    /// <summary>Divides all so far at a height, so that stiff pieces can bend there with what they are worn on.</summary>
    public MeshBuilder Divide(float height) => Divide(1, height);

    /// <summary>Takes away what lies within a box, cut off along its sides.</summary>
    public MeshBuilder Hollow(Bounds room)
    {
        for (var axis = 0; axis < 3; axis++) Divide(axis, room.Min[axis]).Divide(axis, room.Max[axis]);
        foreach (var part in _parts)
        {
            int[] whole = [.. part];
            part.Clear();
            for (var i = 0; i < whole.Length; i += 3)
                if (!room.Contains((_positions[whole[i]] + _positions[whole[i + 1]] + _positions[whole[i + 2]]) / 3f)) part.AddRange(whole.AsSpan(i, 3));
        }

        return this;
    }

    private MeshBuilder Divide(int axis, float at)
    {
        Settle();
        var halves = new Dictionary<(int, int), int>();
        foreach (var part in _parts)
        {
            int[] whole = [.. part];
            part.Clear();
            for (var i = 0; i < whole.Length; i += 3)
            {
                bool Above(int corner) => _positions[whole[i + corner % 3]][axis] > at;
                var alone = 0;
                while (alone < 3 && (Above(alone) == Above(alone + 1) || Above(alone) == Above(alone + 2))) alone++;
                int a = whole[i + alone % 3], b = whole[i + (alone + 1) % 3], c = whole[i + (alone + 2) % 3];
                if (alone == 3) part.AddRange([a, b, c]);
                else part.AddRange([a, Between(a, b), Between(a, c), Between(a, b), b, c, Between(a, b), c, Between(a, c)]);
            }
        }

        return this;

        int Between(int a, int b)
        {
            var key = (Math.Min(a, b), Math.Max(a, b));
            if (halves.TryGetValue(key, out var known)) return known;
            var share = (at - _positions[a][axis]) / (_positions[b][axis] - _positions[a][axis]);
            _positions.Add(Vector3.Lerp(_positions[a], _positions[b], share));
            _normals.Add(Vector3.Lerp(_normals[a], _normals[b], share).Direction());
            _coordinates.Add(Vector2.Lerp(_coordinates[a], _coordinates[b], share));
            _colors.Add(Color.Lerp(Color.FromBytes(_colors[a]), Color.FromBytes(_colors[b]), share).ToBytes());
            _weights.Add(_weights[a]);
            return halves[key] = _positions.Count - 1;
        }
    }

    public Mesh Build(string name)
    {
        var indices = new List<int>();
        var runs = new List<SubMesh>();
        foreach (var part in _parts)
        {
            if (part.Count == 0) continue;
            runs.Add(new SubMesh(indices.Count, part.Count));
            indices.AddRange(part);
        }

        var mesh = new Mesh
        {
            Name = name, Positions = [.. _positions], Normals = [.. _normals], Coordinates = [.. _coordinates], Colors = [.. _colors],
            Indices = [.. indices], Parts = [.. runs], Weights = _weights.Exists(weights => weights != _weights[0]) ? [.. _weights] : [],
        };
        if (_shade is { } shade)
        {
            var plain = mesh.Colors;
            mesh.Paint(() =>
            {
                uint[] shaded = [.. plain];
                shade(shaded);
                return shaded;
            });
        }

        return mesh.Changed();
    }

    internal int Add(Vector3 position, Vector3 normal, Vector2 coordinate)
    {
        _positions.Add(Vector3.Transform(position, _placing));
        _normals.Add(PlaceNormal(normal));
        _coordinates.Add(coordinate * TextureScale);
        _colors.Add(Paint.ToBytes());
        _weights.Add(Bone);
        return _positions.Count - 1;
    }

    /// <summary>Uneven scale tilts normals the other way than it tilts faces.</summary>
    private Vector3 PlaceNormal(Vector3 normal)
    {
        var x = new Vector3(_placing.M11, _placing.M12, _placing.M13);
        var y = new Vector3(_placing.M21, _placing.M22, _placing.M23);
        var z = new Vector3(_placing.M31, _placing.M32, _placing.M33);
        return (x * (normal.X / x.LengthSquared()) + y * (normal.Y / y.LengthSquared()) + z * (normal.Z / z.LengthSquared())).Direction();
    }

    private void Corners(int a, int b, int c)
    {
        while (_parts.Count <= Part) _parts.Add([]);
        _parts[Part].AddRange([a, b, c]);
    }

    /// <summary>Two triangles over four corners given clockwise, as seen before they are placed.</summary>
    private void Corners(int a, int b, int c, int d)
    {
        if (_placing.GetDeterminant() < 0f) (b, d) = (d, b);
        Corners(a, b, c);
        Corners(a, c, d);
    }

    /// <summary>One triangle, turned so that it faces the way its normal points.</summary>
    internal void Facing(int a, int b, int c, Vector3 normal)
    {
        var face = Vector3.Cross(_positions[b] - _positions[a], _positions[c] - _positions[a]);
        if (Vector3.Dot(face, PlaceNormal(normal)) < 0f) Corners(a, c, b);
        else Corners(a, b, c);
    }

    /// <summary>A flat face's place in a texture laid over the world along its main axis.</summary>
    internal static Vector2 Project(Vector3 point, Vector3 normal)
    {
        var along = Vector3.Abs(normal);
        if (along.Y >= along.X && along.Y >= along.Z) return new Vector2(point.X, point.Z);
        return along.X > along.Z ? new Vector2(point.Z, point.Y) : new Vector2(point.X, point.Y);
    }
}
