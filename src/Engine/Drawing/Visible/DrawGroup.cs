namespace Quellor.Engine;

/// <summary>How much of things shines: shaders for the duller ones are cheaper, and most things are dull.</summary>
internal enum Gloss
{
    /// <summary>No lamp shows on them.</summary>
    Dull,

    Smooth,

    /// <summary>They glow, or are of metal. Without a graphics processor it is dear to tell shaders so of each triangle.</summary>
    Shining,
}

/// <summary>Things that can be drawn in one go: one mesh part, one texture, one way of shading, one layer.</summary>
internal sealed class DrawGroup(Mesh mesh, int part, Texture texture, Material look, int layer, bool skinned, Gloss gloss)
{
    public readonly Mesh Mesh = mesh;

    /// <summary>Index of the sub-mesh, or -1 for the whole mesh.</summary>
    public readonly int Part = part;

    public readonly Texture Texture = texture;
    public readonly Material Look = look;
    public readonly int Layer = layer;
    public readonly bool Skinned = skinned;

    public readonly Gloss Gloss = gloss;

    private List<DrawGroup>? _lit;

    /// <summary>
    /// Those that may reach any of them. At fast quality each group has a shader that knows only so many, as drivers without a graphics processor work
    /// through all of it.
    /// </summary>
    public NearLamps Lamps { get; private set; }

    public Instance[] Instances = new Instance[4];
    public float[] Distances = new float[4];
    public int[] Order = new int[4];
    public int Count;

    /// <summary>The only triangles to draw, or none for the whole part.</summary>
    public readonly List<SubMesh> Runs = [];

    /// <summary>What is left of each instance, in the order in which they are drawn, among the corners of <see cref="KeptBy"/>. None when all are drawn whole.</summary>
    public readonly List<SubMesh> Kept = [];

    public TriangleSifter? KeptBy;

    /// <summary>The mesh's corners that it uses, as the version of the mesh has them that was looked at last.</summary>
    public (int Version, int First, int End) Vertices;

    /// <summary>Distance of the nearest one: near groups go first, as they hide what is behind them.</summary>
    public float Nearest;

    /// <summary>Height of the highest one, if all lie flat below the eye: they hide nothing but what is lower. Else infinite.</summary>
    public float Top;

    private readonly long _kind = (long)((look.Effect?.Id ?? 0) & 0xFFF) << 44 | (long)look.Shading << 42 | (long)look.Blend << 39 | (look.TwoSided ? 1L << 38 : 0L) | (skinned ? 1L << 37 : 0L) | (long)gloss << 33 | (uint)texture.Id;

    /// <summary>Equal for those that have program and texture in common.</summary>
    public long Kind => _kind | (long)Lamps.Source << 35;

    /// <summary>Its place among the others in this view.</summary>
    public long Rank;

    /// <summary>Where its instances stand in the frame's buffer.</summary>
    public int First;

    /// <summary>The same things where these lamps reach them. What has few in common is drawn together.</summary>
    public DrawGroup Lit(NearLamps lamps)
    {
        if (lamps.Source == LampSource.None) return this;
        _lit ??= [];
        foreach (var group in _lit)
        {
            // One that is empty is free for any lamps; see-through things are counted elsewhere, and always look theirs up.
            var all = group.Count == 0 && group.Lamps.Source != LampSource.Grid ? lamps : group.Lamps.With(lamps);
            if (all.Source != lamps.Source || group.Lamps.Source != lamps.Source) continue;
            group.Lamps = all;
            return group;
        }

        var added = new DrawGroup(Mesh, Part, Texture, Look, Layer, Skinned, Gloss) { Lamps = lamps };
        _lit.Add(added);
        return added;
    }

    public ref Instance Add(float distance)
    {
        if (Count == Instances.Length)
        {
            Array.Resize(ref Instances, Count * 2);
            Array.Resize(ref Distances, Count * 2);
            Array.Resize(ref Order, Count * 2);
        }

        Distances[Count] = distance;
        Order[Count] = Count;
        return ref Instances[Count++];
    }

    /// <summary>Adds triangles to <see cref="Runs"/>: those that follow one another are drawn in one go.</summary>
    public void Include(SubMesh triangles)
    {
        if (Runs.Count > 0 && Runs[^1] is var last && last.Start + last.Count == triangles.Start) Runs[^1] = last with { Count = last.Count + triangles.Count };
        else Runs.Add(triangles);
    }

    /// <summary>Nobody would see any of it.</summary>
    public bool IsGone
    {
        get
        {
            foreach (var kept in Kept)
                if (kept.Count > 0) return false;
            return Kept.Count > 0;
        }
    }

    /// <summary>Near ones first: what they hide need not be painted.</summary>
    public void Sort() => Array.Sort(Distances, Order, 0, Count);

    /// <summary>Copies the instances in the order in which they are drawn.</summary>
    public void Pack(Span<Instance> target)
    {
        // What is kept of them is in order already, and those that are equally far away would change places.
        if (Kept.Count == 0) Sort();
        for (var i = 0; i < Count; i++) target[i] = Instances[Order[i]];
    }
}

/// <summary>One material of a renderer: its group, and its numbers but for the pose.</summary>
internal sealed class SlotMemory
{
    public Material? Material;
    public (int Material, int Look, int MeshId, int Mesh, int List) Versions = (-1, -1, -1, -1, -1);
    public DrawGroup Group = null!;
    public Instance Instance;
}

/// <summary>What the drawing module remembers of a renderer, so that a frame only copies numbers.</summary>
internal sealed class MeshMemory
{
    public SlotMemory[] Slots = [];

    /// <summary>The merged meshes that stand in for it, if any.</summary>
    public List<Scenery.Chunk> Chunks { get; } = [];

    /// <summary>It hasn't changed for a while and casts the same shadow as ever.</summary>
    public bool Stands;

    /// <summary>What others have last heard of it, see <see cref="Scenery.Version"/>.</summary>
    public (int Pose, int Mesh, int MeshVersion, int Layer, int Materials) Shape;

    /// <summary>That may reach it in the view that asked last.</summary>
    public NearLamps Lamps;

    /// <summary>How often it changed lately, and when last.</summary>
    public int Changes, ChangedIn = -1_000;

    /// <summary>For shadows: all solid parts as one.</summary>
    public SlotMemory Caster { get; } = new();

    /// <summary>In world space, good as long as the transform's version stays.</summary>
    public Vector3 Center, Extents;

    /// <summary>Metres of the mesh's own measure in one of the world.</summary>
    public float PerMetre = 1f;

    private (int Pose, int Mesh, int MeshVersion) _measured;
    private Mesh? _counted;

    /// <summary>Metres to the nearest place of its box. Where the extents are unknown, to its middle.</summary>
    public float Nearest(Vector3 eye) => Vector3.Max(Vector3.Abs(eye - Center) - Extents, Vector3.Zero).Length();

    /// <summary>Counts its owner among the standing users of a mesh, and of no other.</summary>
    public void CountMesh(Mesh? mesh)
    {
        if (_counted.Exists()) _counted.Standing--;
        _counted = mesh;
        if (mesh.Exists()) mesh.Standing++;
    }

    public bool IsSeen(Renderer owner, Mesh mesh, in DrawView view)
    {
        var transform = owner.Transform;
        if (_measured != (transform.Version, mesh.Id, mesh.Version))
        {
            var bounds = mesh.Bounds.Moved(transform.LocalToWorld);
            Center = bounds.Center;
            Extents = bounds.Extents;
            var scale = transform.Scale;
            PerMetre = 1f / Math.Max(1e-4f, Math.Max(scale.X, Math.Max(scale.Y, scale.Z)));
            _measured = (transform.Version, mesh.Id, mesh.Version);
        }

        if (!view.Sees(Center, Extents)) return false;
        Lamps = view.LampsNear(Center, Extents);
        return true;
    }
}
