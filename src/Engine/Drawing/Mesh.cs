namespace Quellor.Engine;

/// <summary>A run of triangles that is drawn with one material.</summary>
public readonly record struct SubMesh(int Start, int Count);

/// <summary>Up to four bones and how much each pulls; the weights add up to 1.</summary>
public readonly record struct BoneWeights(byte Bone0, byte Bone1, byte Bone2, byte Bone3, Vector4 Weights);

/// <summary>
/// Triangles made in code. A face is seen from the side where its corners run clockwise;
/// its normal is <c>Cross(b - a, c - a)</c>.
/// </summary>
public sealed class Mesh : EngineObject
{
    private Func<uint[]>? _unpainted;

    public Vector3[] Positions { get; set; } = [];

    public Vector3[] Normals { get; set; } = [];

    public Vector2[] Coordinates { get; set; } = [];

    /// <summary>One colour a vertex (see <see cref="Color.ToBytes"/>), or empty for white. Shading painted by hand goes here.</summary>
    public uint[] Colors
    {
        get
        {
            if (_unpainted is { } paint) (field, _unpainted) = (paint(), null);
            return field;
        }

        set => (field, _unpainted) = (value, null);
    } = [];

    public int[] Indices { get; set; } = [];

    public SubMesh[] Parts { get; set; } = [];

    /// <summary>Empty for a rigid mesh.</summary>
    public BoneWeights[] Weights { get; set; } = [];

    /// <summary>For each bone, from the mesh's space to the bone's space at rest.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    public Bounds Bounds { get; set; } = Bounds.Empty;

    /// <summary>All of it are cards of two triangles that can stand for one another, as the leaves of a crown: from afar, fewer and larger ones show it.</summary>
    public bool IsLeafy { get; set; }

    /// <summary>Rises when the data change.</summary>
    public int Version { get; private set; } = 1;

    /// <summary>How many things that stand are drawn with it.</summary>
    internal int Standing { get; set; }

    /// <summary>Simpler versions; null until somebody asks.</summary>
    internal CoarseMesh? Coarse { get; set; }

    /// <summary>See <see cref="FlatSides"/>; null until somebody asks.</summary>
    internal FlatSides.Side[]? Sides { get; set; }

    /// <summary>Its triangles by where they lie; null unless it is wide ground.</summary>
    internal MeshSquares? Squares
    {
        get => MeshSquares.Suit(this) ? field ??= new MeshSquares(this) : null;
        private set;
    }

    /// <summary>Call after filling or changing the data: measures the bounds and makes it draw anew.</summary>
    public Mesh Changed()
    {
        var bounds = Bounds.Empty;
        foreach (var position in Positions) bounds = bounds.With(position);
        Bounds = bounds;
        if (Parts.Length == 0) Parts = [new SubMesh(0, Indices.Length)];
        (Coarse, Sides, Squares) = (null, null, null);
        Version++;
        return this;
    }

    /// <summary>Colours that take long to find: at once where there is a renderer, else when somebody looks at them. Headless hardly anybody does.</summary>
    public Mesh Paint(Func<uint[]> colors)
    {
        _unpainted = colors;
        if (Texture.PaintsNow) _ = Colors;
        return this;
    }

    /// <summary>The colours of another one with the same vertices.</summary>
    public Mesh PaintAs(Mesh other) => Paint(() => other.Colors);

    public void Destroy() => Destroyed = true;

    /// <summary>The same shape with as few triangles as it takes: sculpted things have them everywhere, also where they are flat.</summary>
    /// <param name="unnoticed">Metres that it may be off.</param>
    public Mesh Simplified(float unnoticed)
    {
        var simplifier = new MeshSimplifier(this, outline: false, rough: false);
        simplifier.Reduce(unnoticed);
        return simplifier.Build();
    }

    /// <summary>Another one with the same data, for work that goes on while this one may change.</summary>
    internal Mesh Same() => new()
    {
        Name = Name, IsLeafy = IsLeafy, Bounds = Bounds, Positions = Positions, Normals = Normals, Coordinates = Coordinates, Colors = Colors, Indices = Indices, Parts = Parts, Weights = Weights, BindPoses = BindPoses,
    };
}
