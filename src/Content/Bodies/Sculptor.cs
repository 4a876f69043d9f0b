using System.Runtime.CompilerServices;

namespace Quellor.Content;

/// <summary>
/// Shapes skinned meshes ring by ring: limbs, trunks, heads. Each ring says which bones pull it, so that joints bend softly.
/// Everything is placed in the space of the model at rest.
/// </summary>
internal sealed class Sculptor(BoneLayout bones)
{
    private static readonly ConditionalWeakTable<BoneLayout, Matrix4x4[]> Poses = [];

    private readonly List<Vector3> _positions = [];
    private readonly List<Vector2> _coordinates = [];
    private readonly List<Vector3> _normals = [];
    private readonly List<uint> _colors = [];
    private readonly List<BoneWeights> _weights = [];
    private readonly List<int> _pieces = [];
    private readonly List<List<int>> _parts = [];
    private int _piece;

    /// <summary>What the surface of what follows is like.</summary>
    public Grain Grain { get; set; } = Grain.Cloth;

    /// <summary>Colour of what follows.</summary>
    public Color Paint { get; set; } = Color.White;

    /// <summary>How broad the one is who wears what follows, against an ordinary man; see <see cref="Physique"/>.</summary>
    public float Girth { get; set; } = 1f;

    /// <summary>Sub-mesh, and so material, of what follows.</summary>
    public int Part { get; set; }

    private List<int> Indices
    {
        get
        {
            while (_parts.Count <= Part) _parts.Add([]);
            return _parts[Part];
        }
    }

    /// <summary>A cross-section. Right and up are its half axes; squareness 0 is an ellipse, 1 nearly a box. The side away from up may have another colour.</summary>
    public readonly record struct Ring(Vector3 Center, Vector3 Right, Vector3 Up, BoneWeights Pull, float Square = 0f, Color? Paint = null, Color? Behind = null);

    /// <summary>One bone pulls with all its strength.</summary>
    public BoneWeights On(HumanBone bone) => new((byte)bones.Index(bone), 0, 0, 0, Vector4.UnitX);

    public BoneWeights On(string bone) => new((byte)bones.Index(bone), 0, 0, 0, Vector4.UnitX);

    /// <summary>Two bones share the pull; <paramref name="second"/> is the second one's share.</summary>
    public BoneWeights Between(HumanBone first, HumanBone other, float second) =>
        new((byte)bones.Index(first), (byte)bones.Index(other), 0, 0, new Vector4(1f - second, second, 0f, 0f));

    public BoneWeights Between(string first, string other, float second) =>
        new((byte)bones.Index(first), (byte)bones.Index(other), 0, 0, new Vector4(1f - second, second, 0f, 0f));

    /// <summary>Joins rings into a skin. Sides are counted around, from <see cref="Ring.Right"/> towards <see cref="Ring.Up"/>.</summary>
    /// <param name="drape">Where a corner lies on its ring instead, in radians, and how far out: cloth has folds, and may hang open.</param>
    public Sculptor Skin(
        ReadOnlySpan<Ring> rings, int sides, bool closeFirst = true, bool closeLast = true, Func<int, int, BoneWeights?>? pull = null, Func<int, int, (float Angle, float Reach)>? drape = null)
    {
        _piece++;
        var first = _positions.Count;
        float length = 0f, whole = 0f;
        for (var row = 1; row < rings.Length; row++) whole += Vector3.Distance(rings[row].Center, rings[row - 1].Center);
        for (var row = 0; row < rings.Length; row++)
        {
            ref readonly var ring = ref rings[row];
            if (row > 0) length += Vector3.Distance(ring.Center, rings[row - 1].Center);
            var around = MathF.PI * (ring.Right.Length() + ring.Up.Length());
            for (var side = 0; side <= sides; side++)
            {
                var (angle, reach) = drape?.Invoke(row, side) ?? (side * MathF.Tau / sides, 1f);
                var flat = Section(angle, ring.Square) * reach;
                var at = ring.Center + ring.Right * flat.X + ring.Up * flat.Y;
                var coordinate = Grain == Grain.Woven ? new Vector2(side / (float)sides * around, length) : KitTexture.Around(Grain, drape is null ? side / (float)sides : (angle / MathF.Tau + 0.25f), length / whole, whole, at.Y);
                Add(at, coordinate,
                    (flat.Y < 0.2f ? ring.Behind : null) ?? ring.Paint ?? Paint, pull?.Invoke(row, drape is null ? side % sides : side) ?? ring.Pull);
            }
        }

        // Seen from outside, corners run clockwise whichever way the rings were given.
        var flipped = Vector3.Dot(Vector3.Cross(rings[0].Right, rings[0].Up), rings[^1].Center - rings[0].Center) > 0f;
        for (var row = 0; row < rings.Length - 1; row++)
            for (var side = 0; side < sides; side++)
            {
                int a = first + row * (sides + 1) + side, b = a + sides + 1;
                Face(a, b, b + 1, flipped);
                Face(a, b + 1, a + 1, flipped);
            }

        if (closeFirst) Close(first, sides, rings[0], !flipped);
        if (closeLast) Close(first + (rings.Length - 1) * (sides + 1), sides, rings[^1], flipped);
        return this;
    }

    /// <summary>A piece made elsewhere, in the space of the model; it keeps its hard edges. Say for each place which bones pull it.</summary>
    public Sculptor Append(MeshBuilder piece, Func<Vector3, BoneWeights> pull)
    {
        var mesh = piece.Build("");
        if (Grain is Grain.Face or Grain.SternFace or Grain.WomansFace) mesh.Coordinates = [.. mesh.Positions.Select(at => KitTexture.Features(Grain, at.X, at.Y))];
        else if (Grain != Grain.Woven) mesh.Coordinates = KitTexture.Panels(mesh, piece.Part == KitTexture.Sewn);
        _piece++;
        var first = _positions.Count;
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            Add(mesh.Positions[i], mesh.Coordinates[i], default, pull(mesh.Positions[i]));
            (_colors[^1], _normals[^1]) = (mesh.Colors[i], mesh.Normals[i]);
        }

        foreach (var index in mesh.Indices) Indices.Add(first + index);
        return this;
    }

    /// <param name="shade">Metres within which parts take light from each other; not for pieces with large flat faces.</param>
    public Mesh Build(string name, float shade = 0f)
    {
        var runs = new List<SubMesh>();
        var start = 0;
        foreach (var part in _parts)
        {
            runs.Add(new SubMesh(start, part.Count));
            start += part.Count;
        }

        var mesh = new Mesh
        {
            Name = name, Positions = [.. _positions], Normals = Normals(), Coordinates = [.. _coordinates], Colors = [.. _colors],
            Weights = [.. _weights], Indices = [.. _parts.SelectMany(part => part)], Parts = [.. runs], BindPoses = BindPoses(bones),
        };
        if (shade > 0f) mesh.PaintAs(new MeshBuilder().Append(mesh).Occlude(shade, 0.55f).Build(""));
        return mesh.Changed();
    }

    /// <summary>From the model's space to each bone's own at rest. All that fits one skeleton shares them, and is posed once for it.</summary>
    public static Matrix4x4[] BindPoses(BoneLayout bones) => Poses.GetValue(bones, Invert);

    private static Matrix4x4[] Invert(BoneLayout bones)
    {
        var poses = new Matrix4x4[bones.Count];
        for (var i = 0; i < poses.Length; i++)
        {
            var rest = bones.Bones[i];
            Matrix4x4.Invert(Matrix4x4.CreateFromQuaternion(rest.Rotation) * Matrix4x4.CreateTranslation(rest.Position), out poses[i]);
        }

        return poses;
    }

    private static Vector2 Section(float angle, float square)
    {
        float x = MathF.Cos(angle), y = MathF.Sin(angle);
        if (square <= 0f) return new Vector2(x, y);
        var power = 1f - 0.72f * square;
        return new Vector2(MathF.Sign(x) * MathF.Pow(MathF.Abs(x), power), MathF.Sign(y) * MathF.Pow(MathF.Abs(y), power));
    }

    private void Close(int row, int sides, in Ring ring, bool flipped)
    {
        var center = _positions.Count;
        Add(ring.Center, _coordinates[row], ring.Paint ?? Paint, _weights[row]);
        for (var side = 0; side < sides; side++) Face(center, row + side + 1, row + side, flipped);
    }

    private void Face(int a, int b, int c, bool flipped) => Indices.AddRange(flipped ? [a, c, b] : [a, b, c]);

    private void Add(Vector3 position, Vector2 coordinate, Color paint, BoneWeights pull)
    {
        _positions.Add(position * new Vector3(Girth, 1f, Girth));
        _coordinates.Add(coordinate);
        _normals.Add(Vector3.Zero);
        _colors.Add(paint.ToBytes());
        _weights.Add(pull);
        _pieces.Add(_piece);
    }

    /// <summary>Smooth over a piece and its seam; rigid pieces keep the normals they came with.</summary>
    private Vector3[] Normals()
    {
        var sums = new Dictionary<(int, int, int, int), Vector3>();
        (int, int, int, int) Place(int i)
        {
            var at = _positions[i] * 5000f;
            return (_pieces[i], (int)MathF.Round(at.X), (int)MathF.Round(at.Y), (int)MathF.Round(at.Z));
        }

        foreach (var part in _parts)
            for (var i = 0; i < part.Count; i += 3)
            {
                int a = part[i], b = part[i + 1], c = part[i + 2];
                var face = Vector3.Cross(_positions[b] - _positions[a], _positions[c] - _positions[a]);
                foreach (var corner in (ReadOnlySpan<int>)[a, b, c]) sums[Place(corner)] = sums.GetValueOrDefault(Place(corner)) + face;
            }

        return [.. _normals.Select((own, i) => own != Vector3.Zero ? own : sums.GetValueOrDefault(Place(i)).Direction())];
    }
}
