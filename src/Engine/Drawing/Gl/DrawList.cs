using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>Things that can be drawn in one go: one mesh part, one texture, one way of shading.</summary>
internal sealed class DrawGroup(Mesh mesh, int part, Texture texture, Material look, bool skinned)
{
    public readonly Mesh Mesh = mesh;
    public readonly int Part = part;
    public readonly Texture Texture = texture;
    public readonly Shading Shading = look.Shading;
    public readonly Blend Blend = look.Blend;
    public readonly bool TwoSided = look.TwoSided;
    public readonly bool DepthTest = look.DepthTest;
    public readonly bool Skinned = skinned;
    public Instance[] Instances = new Instance[4];
    public int Count;
    public int First;

    public ref Instance Add()
    {
        if (Count == Instances.Length) Array.Resize(ref Instances, Count * 2);
        return ref Instances[Count++];
    }
}

/// <summary>What the drawing module remembers of one slot of a renderer, so that a frame only copies numbers.</summary>
internal sealed class SlotMemory
{
    public Mesh? Mesh;
    public int MeshVersion;
    public Material? Material;
    public Texture? Texture;
    public Blend Blend;
    public DrawGroup Group = null!;
    public Color Color, Glow;
    public Vector4 Tint, Shine;
    public float Smoothness;

    /// <summary>World bounds, good as long as the transform's version stays.</summary>
    public int PoseVersion = -1;

    public Vector3 Center, Extents;
}

/// <summary>Sorts what a camera sees into groups, and what it sees through into a line from far to near.</summary>
internal sealed class DrawList
{
    private readonly Dictionary<(int, int, int, int), DrawGroup> _known = [];
    private readonly List<DrawGroup> _used = [];
    private readonly List<Blended> _blended = [];
    private Vector4[] _bones = new Vector4[1024];

    public readonly record struct Blended(DrawGroup Group, Instance Instance, float Distance, int Queue) : IComparable<Blended>
    {
        public int CompareTo(Blended other) => Queue != other.Queue ? Queue.CompareTo(other.Queue) : other.Distance.CompareTo(Distance);
    }

    public List<DrawGroup> Groups => _used;

    public Span<Blended> Transparent => CollectionsMarshal.AsSpan(_blended);

    public ReadOnlySpan<Vector4> Bones => _bones.AsSpan(0, BoneRows);

    public int BoneRows { get; private set; }

    public void Clear()
    {
        foreach (var group in _used) group.Count = 0;
        _used.Clear();
        _blended.Clear();
        BoneRows = 0;
    }

    public void Forget() => _known.Clear();

    /// <param name="mask">Layers to take.</param>
    /// <param name="shadows">Take casters, opaque ones only.</param>
    /// <param name="standing">For shadows: null for all, true for scenery only, false for the rest.</param>
    public void Gather(in Frustum frustum, Vector3 eye, int mask, bool shadows, bool? standing)
    {
        var all = Renderer.All;
        for (var i = 0; i < all.Count; i++)
        {
            var renderer = all[i];
            if (renderer.Hidden || ((1 << renderer.Object.Layer) & mask) == 0) continue;
            if (shadows ? renderer.Shadows == ShadowMode.Off || (standing is { } wanted && wanted != renderer.Static) : renderer.Shadows == ShadowMode.Only) continue;
            Add(renderer, frustum, eye, shadows);
        }

        _blended.Sort();
    }

    private void Add(Renderer renderer, in Frustum frustum, Vector3 eye, bool shadows)
    {
        var skinned = renderer as SkinnedRenderer;
        var mesh = skinned is not null ? skinned.Mesh : ((MeshRenderer)renderer).Mesh;
        if (!mesh.Exists() || mesh.Parts.Length == 0) return;
        var slots = Math.Max(mesh.Parts.Length, renderer.Materials.Length);
        if (renderer.Remembered.Length < slots)
        {
            renderer.Remembered = new object[slots];
            for (var i = 0; i < slots; i++) renderer.Remembered[i] = new SlotMemory();
        }

        var first = (SlotMemory)renderer.Remembered[0]!;
        var transform = renderer.Transform;
        ref readonly var world = ref transform.LocalToWorld;
        if (first.PoseVersion != transform.Version || first.Mesh != mesh || first.MeshVersion != mesh.Version || skinned is not null)
        {
            var bounds = renderer.LocalBounds.Moved(world);
            first.Center = bounds.Center;
            first.Extents = bounds.Extents;
            first.PoseVersion = transform.Version;
        }

        if (!frustum.Sees(first.Center, first.Extents)) return;
        if (!shadows) renderer.Seen = true;
        var bones = skinned is null ? 0 : AddBones(skinned, mesh);
        for (var slot = 0; slot < slots; slot++)
        {
            var material = slot < renderer.Materials.Length ? renderer.Materials[slot] : renderer.Materials.Length > 0 ? renderer.Materials[^1] : Default;
            if (!material.Exists()) continue;
            var blended = material.Blend is Blend.Alpha or Blend.Additive or Blend.Multiply;
            if (shadows && blended) continue;
            var memory = (SlotMemory)renderer.Remembered[slot]!;
            Refresh(memory, renderer, mesh, slot, material, skinned is not null);
            var instance = new Instance
            {
                Tint = memory.Tint, Shine = memory.Shine, Tiling = material.Tiling,
                Extra = new Vector4(material.Metal, bones, material.Blend == Blend.Cutout ? 0.5f : 0f, 0f),
            };
            instance.SetPose(world);
            if (blended)
            {
                _blended.Add(new Blended(memory.Group, instance, Vector3.DistanceSquared(first.Center, eye), material.Queue));
                continue;
            }

            if (memory.Group.Count == 0) _used.Add(memory.Group);
            memory.Group.Add() = instance;
        }
    }

    private static Material Default { get; } = new("Default");

    private void Refresh(SlotMemory memory, Renderer renderer, Mesh mesh, int slot, Material material, bool skinned)
    {
        var own = renderer.SlotOverride(slot);
        var all = renderer.Override;
        var texture = own.Texture ?? all.Texture ?? material.Texture ?? Texture.White;
        if (texture.Destroyed) texture = Texture.White;
        if (memory.Mesh != mesh || memory.MeshVersion != mesh.Version || memory.Material != material || memory.Texture != texture || memory.Blend != material.Blend)
        {
            memory.Mesh = mesh;
            memory.MeshVersion = mesh.Version;
            memory.Material = material;
            memory.Texture = texture;
            memory.Blend = material.Blend;
            memory.Group = Find(mesh, Math.Min(slot, mesh.Parts.Length - 1), texture, material, skinned);
            memory.Color = new Color(-1f, 0f, 0f);
        }

        var color = own.Color ?? all.Color ?? material.Color;
        var glow = own.Glow ?? all.Glow ?? material.Glow;
        var smoothness = own.Smoothness ?? all.Smoothness ?? material.Smoothness;
        if (memory.Color == color && memory.Glow == glow && memory.Smoothness == smoothness) return;
        memory.Color = color;
        memory.Glow = glow;
        memory.Smoothness = smoothness;
        memory.Tint = new Vector4(color.ToLinear(), color.A);
        memory.Shine = new Vector4(glow.ToLinear(), smoothness);
    }

    private DrawGroup Find(Mesh mesh, int part, Texture texture, Material material, bool skinned)
    {
        var look = (int)material.Shading | (int)material.Blend << 2 | (material.TwoSided ? 64 : 0) | (material.DepthTest ? 128 : 0) | (skinned ? 256 : 0);
        var key = (mesh.Id, part, texture.Id, look);
        if (!_known.TryGetValue(key, out var group)) _known[key] = group = new DrawGroup(mesh, part, texture, material, skinned);
        return group;
    }

    private int AddBones(SkinnedRenderer renderer, Mesh mesh)
    {
        var first = BoneRows / 3;
        var count = Math.Min(renderer.Bones.Length, mesh.BindPoses.Length);
        if (BoneRows + count * 3 > _bones.Length) Array.Resize(ref _bones, Math.Max(_bones.Length * 2, BoneRows + count * 3));
        for (var i = 0; i < count; i++)
        {
            var pose = mesh.BindPoses[i] * renderer.Bones[i].LocalToWorld;
            _bones[BoneRows++] = new Vector4(pose.M11, pose.M21, pose.M31, pose.M41);
            _bones[BoneRows++] = new Vector4(pose.M12, pose.M22, pose.M32, pose.M42);
            _bones[BoneRows++] = new Vector4(pose.M13, pose.M23, pose.M33, pose.M43);
        }

        return first;
    }
}
