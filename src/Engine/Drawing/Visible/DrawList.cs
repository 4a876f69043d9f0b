using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// What one view sees: solid things in groups that are drawn in one go, see-through ones in a line from far to near.
/// Renderers add themselves; nothing here knows the graphics library.
/// </summary>
internal sealed class DrawList
{
    private readonly Dictionary<(int Mesh, int Part, int Texture, int Material, int Look), DrawGroup> _known = [];
    private readonly List<DrawGroup> _groups = [];
    private readonly List<SeeThrough> _seeThrough = [];
    private readonly List<Instance> _instances = [];
    private readonly List<ParticleInstance> _particles = [];
    private readonly List<RibbonVertex> _ribbons = [];
    private readonly List<Vector4> _bones = [];
    private readonly Dictionary<(Transform[], Matrix4x4[]), int> _posed = [];
    private int _generation;

    /// <summary>What stands casts shadows onto itself for as long as one looks: its simpler versions may be off by less.</summary>
    private const float Firm = 0.5f;

    /// <summary>Bodies keep their shape at every quality, so that nobody is harder to find on a weak machine. See <see cref="RenderQuality.Detail"/>.</summary>
    private const float BodyDetail = 0.25f;

    /// <summary>Smoothness up to which a weak machine draws no highlights.</summary>
    private const float Dullest = 0.25f;

    /// <summary>Metres: at no distance may so much of a body go unnoticed.</summary>
    private const float SlimmestLimb = 0.2f;

    /// <summary>
    /// Near things hide what is behind them, but to change the program and its textures costs time too. So they go from near to far in steps, in each of
    /// which equal ones follow one another: so many steps for each doubling of the distance.
    /// </summary>
    private const float NearnessSteps = 2f;

    /// <summary>
    /// Whatever is so many times as wide as high, at least so many metres, and lies below the eye is ground to all that stands on it: it goes last, the
    /// highest first. Else a third of what is painted would be painted over.
    /// </summary>
    private const float Flatness = 8f, LeastGround = 0.5f;

    /// <summary>Metres below the eye. Farther down, depths no longer tell a road from the earth under it, and what is drawn last would show.</summary>
    private const float LowestGround = 12f;

    /// <summary>Ranks of ground begin here, at the greatest height that there is.</summary>
    private const long GroundRank = 1L << 62;

    private const float Highest = 10_000f, RanksAMetre = 1_000f;

    public List<DrawGroup> Groups => _groups;

    public ReadOnlySpan<SeeThrough> SeeThrough => CollectionsMarshal.AsSpan(_seeThrough);

    /// <summary>Poses and looks of the see-through meshes.</summary>
    public ReadOnlySpan<Instance> Instances => CollectionsMarshal.AsSpan(_instances);

    public ReadOnlySpan<ParticleInstance> Particles => CollectionsMarshal.AsSpan(_particles);

    public ReadOnlySpan<RibbonVertex> Ribbons => CollectionsMarshal.AsSpan(_ribbons);

    /// <summary>Three rows a bone, for all views of a moment.</summary>
    public ReadOnlySpan<Vector4> Bones => CollectionsMarshal.AsSpan(_bones);

    /// <summary>Rises with each new moment.</summary>
    public int Moment { get; private set; }

    /// <summary>Bodies may have moved since the last view: takes their poses anew.</summary>
    public void BeginMoment()
    {
        Moment++;
        _bones.Clear();
        _posed.Clear();
    }

    /// <summary>Fills the list with what this view sees.</summary>
    public void Gather(in DrawView view, Scenery scenery)
    {
        Clear();
        if (view.Purpose != DrawPurpose.MovingCasters)
            foreach (var chunk in scenery.Chunks) AddChunk(chunk, view);
        var all = Renderer.All;
        for (var i = 0; i < all.Count; i++)
        {
            var renderer = all[i];
            if (renderer.Hidden || !Layers.Contains(view.Mask, renderer.Object.Layer) || !Wanted(renderer, view.Purpose)) continue;
            renderer.Collect(this, view);
        }

        foreach (var group in _groups) group.Rank = RankOf(group);
        _groups.Sort(static (a, b) => a.Rank != b.Rank ? a.Rank.CompareTo(b.Rank) : a.Nearest.CompareTo(b.Nearest));
        _seeThrough.Sort();
    }

    /// <summary>Fills the list with specks of one material.</summary>
    public void Sample(Material look)
    {
        Clear();
        var texture = look.Texture.Live() ?? Texture.White;
        if (look.SeeThrough)
        {
            AddParticles(1, look, 0, 1f).Clear();
            // No trail is lit as smoke or darkens what is behind it.
            if (look.Shading == Shading.Smoke) return;
            if (look.Blend != Blend.Multiply) AddRibbon(3, look, 0, 1f).Clear();
            var plain = Find(Primitives.Quad, -1, texture, look, 0, skinned: false, default);
            foreach (var group in (ReadOnlySpan<DrawGroup>)[plain, plain.Lit(NearLamps.Many)])
            {
                _seeThrough.Add(new SeeThrough(SeeThroughKind.Mesh, 0, 1f, look, group, 0, _instances.Count, 1));
                _instances.Add(default);
            }

            return;
        }

        // Bodies wear plain looks only.
        foreach (var skinned in look.Effect is null ? (ReadOnlySpan<bool>)[false, true] : [false])
        {
            foreach (var instance in (ReadOnlySpan<Instance>)[default, new Instance { Shine = Vector4.One }])
            {
                var plain = Find(Primitives.Quad, -1, texture, look, 0, skinned, instance);
                foreach (var group in (ReadOnlySpan<DrawGroup>)[plain, plain.Lit(default(NearLamps).With(0)), plain.Lit(NearLamps.Many)])
                {
                    Open(group, 1f);
                    group.Add(1f) = default;
                }
            }
        }
    }

    /// <summary>Lets go of groups that are no longer drawn. Call now and then.</summary>
    public void Forget()
    {
        Clear();
        _known.Clear();
        _generation++;
    }

    public void AddMesh(Renderer renderer, Mesh mesh, MeshMemory memory, in Matrix4x4 pose, in DrawView view)
    {
        if (mesh.Parts.Length == 0) return;
        var distance = Vector3.Distance(memory.Center, view.Eye);
        var near = memory.Nearest(view.Eye);
        var isBody = renderer is SkinnedRenderer && !view.ForShadows && !view.IsOwn;
        var unnoticed = (isBody ? Math.Min(view.Unnoticed(near, BodyDetail), SlimmestLimb) : view.Unnoticed(near)) * memory.PerMetre;
        // One's own shadow is the nearest of all: on a weak machine its head would come off.
        var firm = view.Purpose == DrawPurpose.StandingCasters || renderer.Shadows == ShadowMode.Only;
        mesh = CoarseMesh.For(mesh, firm ? unnoticed * Firm : unnoticed, view.ForShadows && IsSolid(renderer));
        if (mesh.Indices.Length == 0) return;
        var bones = renderer is SkinnedRenderer skinned ? AddBones(skinned, mesh) : -1;
        if (view.ForShadows && CastsWhole(renderer, mesh, memory.Caster, bones >= 0))
        {
            Add(memory.Caster.Group, memory.Caster, pose, bones, 0f);
            return;
        }

        var materials = renderer.Materials;
        var slots = Math.Max(mesh.Parts.Length, materials.Length);
        if (memory.Slots.Length < slots)
        {
            var known = memory.Slots.Length;
            Array.Resize(ref memory.Slots, slots);
            for (var i = known; i < slots; i++) memory.Slots[i] = new SlotMemory();
        }

        renderer.SeenIn = Renderer.DrawnFrames;
        for (var i = 0; i < slots; i++)
        {
            var material = i < materials.Length ? materials[i] : materials.Length > 0 ? materials[^1] : Plain;
            if (!material.Exists() || (view.ForShadows && (material.SeeThrough || material.Outline > 0f))) continue;
            var slot = memory.Slots[i];
            Refresh(slot, renderer, mesh, i, material, bones >= 0);
            if (!material.SeeThrough)
            {
                Add(slot.Group.Lit(memory.Lamps), slot, pose, bones, distance, bones < 0 ? TopOf(memory.Center, memory.Extents, view) : float.PositiveInfinity);
                continue;
            }

            var group = memory.Lamps.Source == LampSource.None ? slot.Group : slot.Group.Lit(NearLamps.Many);
            _seeThrough.Add(new SeeThrough(SeeThroughKind.Mesh, material.Queue, distance, material, group, group.Layer, _instances.Count, 1));
            slot.Instance.SetPose(pose);
            slot.Instance.Extra.Y = bones;
            _instances.Add(slot.Instance);
        }
    }

    /// <summary>A free instance of a mesh, for particles that are little models.</summary>
    /// <param name="scale">Metres in the world that one of the mesh takes up.</param>
    public void AddInstance(Mesh mesh, Material material, int layer, in Instance instance, float scale, float distance, in DrawView view)
    {
        mesh = CoarseMesh.For(mesh, view.Unnoticed(distance) / Math.Max(scale, 1e-4f), outline: false);
        if (mesh.Indices.Length == 0) return;
        var group = Find(mesh, -1, material.Texture.Live() ?? Texture.White, material, layer, skinned: false, instance);
        group = group.Lit(view.LampsNear(new Vector3(instance.Row0.W, instance.Row1.W, instance.Row2.W), Vector3.Zero));
        Open(group, distance);
        group.Add(distance) = instance;
    }

    /// <summary>Room for this many particles, to be filled by the caller.</summary>
    public Span<ParticleInstance> AddParticles(int count, Material material, int layer, float distance)
    {
        var first = _particles.Count;
        CollectionsMarshal.SetCount(_particles, first + count);
        _seeThrough.Add(new SeeThrough(SeeThroughKind.Particles, material.Queue, distance, material, null, layer, first, count));
        return CollectionsMarshal.AsSpan(_particles).Slice(first, count);
    }

    /// <summary>Room for this many corners of triangles, to be filled by the caller.</summary>
    public Span<RibbonVertex> AddRibbon(int count, Material material, int layer, float distance)
    {
        var first = _ribbons.Count;
        CollectionsMarshal.SetCount(_ribbons, first + count);
        _seeThrough.Add(new SeeThrough(SeeThroughKind.Ribbon, material.Queue, distance, material, null, layer, first, count));
        return CollectionsMarshal.AsSpan(_ribbons).Slice(first, count);
    }

    private static Material Plain { get; } = new("Plain");

    private static Material Shadow { get; } = new("Shadow") { TwoSided = true };

    private static bool Wanted(Renderer renderer, DrawPurpose purpose)
    {
        if (purpose == DrawPurpose.Picture) return renderer.Shadows != ShadowMode.Only;
        var stands = renderer is MeshRenderer { Memory.Stands: true };
        return renderer.Shadows != ShadowMode.Off && (RenderQuality.MinorShadows || renderer.Shadows != ShadowMode.Minor) && stands == (purpose == DrawPurpose.StandingCasters);
    }

    private void AddChunk(Scenery.Chunk chunk, in DrawView view)
    {
        var bounds = chunk.Mesh.Bounds;
        if (!Layers.Contains(view.Mask, chunk.Key.Layer) || (view.ForShadows && !chunk.Key.Casts) || !view.Sees(bounds.Center, bounds.Extents)) return;
        var slot = chunk.Slot;
        // Squares overlap the camera's own: what is nearest in them counts.
        var distance = Vector3.Distance(bounds.Closest(view.Eye), view.Eye);
        var unnoticed = view.Unnoticed(distance);
        var mesh = CoarseMesh.For(chunk.Mesh, view.ForShadows ? unnoticed * Firm : unnoticed, outline: view.ForShadows && chunk.Look.Blend == Blend.Opaque);
        var versions = (chunk.Look.Version, 0, mesh.Id, mesh.Version, _generation);
        if (slot.Versions != versions)
        {
            slot.Versions = versions;
            slot.Instance = LookOf(chunk.Look, default);
            slot.Group = Find(mesh, -1, chunk.Look.Texture.Live() ?? Texture.White, chunk.Look, chunk.Key.Layer, skinned: false, slot.Instance);
        }

        var top = TopOf(bounds.Center, bounds.Extents, view);
        if (view.Lamps is not null && mesh.Squares is { } squares) AddSquares(squares, slot, distance, top, view);
        else Add(slot.Group.Lit(view.LampsNear(bounds.Center, bounds.Extents)), slot, Matrix4x4.Identity, -1, distance, top);
        if (view.ForShadows) return;
        foreach (ref readonly var member in CollectionsMarshal.AsSpan(chunk.Members)) member.Owner.SeenIn = Renderer.DrawnFrames;
    }

    /// <summary>Adds what is seen of wide ground, each square with its own lamps.</summary>
    private void AddSquares(MeshSquares squares, SlotMemory slot, float distance, float top, in DrawView view)
    {
        foreach (ref readonly var square in squares.All.AsSpan())
        {
            if (!view.Sees(square.Center, square.Extents)) continue;
            var group = slot.Group.Lit(view.LampsNear(square.Center, square.Extents));
            if (group.Count == 0) Add(group, slot, Matrix4x4.Identity, -1, distance, top);
            group.Include(square.Triangles);
        }
    }

    private void Clear()
    {
        foreach (var group in _groups)
        {
            group.Count = 0;
            group.Runs.Clear();
            group.Kept.Clear();
        }

        _groups.Clear();
        _seeThrough.Clear();
        _instances.Clear();
        _particles.Clear();
        _ribbons.Clear();
    }

    private void Add(DrawGroup group, SlotMemory slot, in Matrix4x4 pose, int bones, float distance, float top = float.PositiveInfinity)
    {
        Open(group, distance, top);
        ref var instance = ref group.Add(distance);
        instance = slot.Instance;
        instance.SetPose(pose);
        instance.Extra.Y = bones;
    }

    private void Open(DrawGroup group, float distance, float top = float.PositiveInfinity)
    {
        if (group.Count == 0)
        {
            _groups.Add(group);
            (group.Nearest, group.Top) = (distance, top);
        }

        (group.Nearest, group.Top) = (Math.Min(group.Nearest, distance), Math.Max(group.Top, top));
    }

    private static long RankOf(DrawGroup group) =>
        group.Top < Highest ? GroundRank + (long)((Highest - group.Top) * RanksAMetre) : ((long)(MathF.Log2(1f + group.Nearest) * NearnessSteps) << 56) | group.Kind;

    /// <summary>How high something is that lies flat below the eye; infinite for everything else.</summary>
    private static float TopOf(Vector3 center, Vector3 extents, in DrawView view)
    {
        var (below, narrow) = (view.Eye.Y - center.Y - extents.Y, Math.Min(extents.X, extents.Z));
        return below is > 0f and < LowestGround && narrow * 2f >= LeastGround && extents.Y * Flatness <= narrow ? center.Y + extents.Y : float.PositiveInfinity;
    }

    /// <summary>True when all parts are solid, so that their shadow can be drawn as one.</summary>
    private bool CastsWhole(Renderer renderer, Mesh mesh, SlotMemory caster, bool skinned)
    {
        var versions = (0, renderer.LookVersion, mesh.Id, mesh.Version, _generation);
        if (caster.Versions == versions) return caster.Material.Exists();
        caster.Versions = versions;
        caster.Material = IsSolid(renderer) ? Shadow : null;
        if (caster.Material.Exists()) caster.Group = Find(mesh, -1, Texture.White, Shadow, 0, skinned, default);
        return caster.Material.Exists();
    }

    private static bool IsSolid(Renderer renderer)
    {
        foreach (var material in renderer.Materials)
            if (material.Exists() && material.Blend != Blend.Opaque) return false;
        return true;
    }

    private void Refresh(SlotMemory slot, Renderer renderer, Mesh mesh, int index, Material material, bool skinned)
    {
        var layer = renderer.Object.Layer;
        var versions = (material.Version, renderer.LookVersion, mesh.Id, mesh.Version, _generation);
        if (slot.Versions == versions && ReferenceEquals(slot.Material, material) && slot.Group.Layer == layer) return;
        slot.Versions = versions;
        slot.Material = material;
        var look = renderer.SlotOverride(index).Over(renderer.Override);
        slot.Instance = LookOf(material, look);
        slot.Group = Find(mesh, index < mesh.Parts.Length ? index : -1, (look.Texture.Live() ?? material.Texture).Live() ?? Texture.White, material, layer, skinned, slot.Instance);
    }

    public static Instance LookOf(Material material, in MaterialOverride look)
    {
        var color = look.Color ?? material.Color;
        return new Instance
        {
            Tint = new Vector4(color.ToLinear(), color.A),
            Shine = new Vector4((look.Glow ?? material.Glow).ToLinear(), look.Smoothness ?? material.Smoothness),
            Tiling = material.Tiling,
            Extra = new Vector4(material.Metal, -1f, look.Own ?? 0f, 0f),
        };
    }

    private DrawGroup Find(Mesh mesh, int part, Texture texture, Material material, int layer, bool skinned, in Instance instance)
    {
        var gloss = instance.Shine.AsVector3() != Vector3.Zero || instance.Extra.X > 0f ? Gloss.Shining : instance.Shine.W > Dullest ? Gloss.Smooth : Gloss.Dull;
        // Materials with numbers of their own can't share a draw.
        var own = material.Effect is not null || material.Outline > 0f || material.Softness > 0f ? material.Id : 0;
        var look = (int)material.Shading | (int)material.Blend << 2 | (material.TwoSided ? 32 : 0) | (material.DepthTest ? 64 : 0) | (skinned ? 128 : 0) | (int)gloss << 8 | layer << 10;
        var key = (mesh.Id, part, texture.Id, own, look);
        if (!_known.TryGetValue(key, out var group)) _known[key] = group = new DrawGroup(mesh, part, texture, material, layer, skinned, gloss);
        return group;
    }

    /// <summary>Adds the bones' way from the mesh at rest to the world, once for all that a body wears; returns the row they begin at.</summary>
    private int AddBones(SkinnedRenderer renderer, Mesh mesh)
    {
        if (_posed.TryGetValue((renderer.Bones, mesh.BindPoses), out var known)) return known;
        var first = _bones.Count;
        _posed[(renderer.Bones, mesh.BindPoses)] = first;
        var count = Math.Min(renderer.Bones.Length, mesh.BindPoses.Length);
        CollectionsMarshal.SetCount(_bones, first + count * 3);
        var rows = CollectionsMarshal.AsSpan(_bones)[first..];
        for (var i = 0; i < count; i++)
        {
            var pose = mesh.BindPoses[i] * renderer.Bones[i].LocalToWorld;
            rows[i * 3] = new Vector4(pose.M11, pose.M21, pose.M31, pose.M41);
            rows[i * 3 + 1] = new Vector4(pose.M12, pose.M22, pose.M32, pose.M42);
            rows[i * 3 + 2] = new Vector4(pose.M13, pose.M23, pose.M33, pose.M43);
        }

        return first;
    }
}
