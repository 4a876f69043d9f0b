using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// Draws standing things together: those that look alike and stand near one another become one mesh. Only the drawing module knows;
/// the game still finds each renderer with its own mesh and bounds. Whatever changes is sorted in anew before the next picture.
/// </summary>
internal sealed class Scenery
{
    /// <summary>Metres a side of the squares that things are gathered by.</summary>
    private const float Square = 16f;

    /// <summary>Larger meshes are worth a draw of their own, and so are those that many things share.</summary>
    private const int MostVertices = 400, MostSharers = 8;

    /// <summary>
    /// Metres a side of a mesh that lies all around, such as a skyline. Its pieces are drawn by where each stands, in larger squares, so that those behind
    /// the camera cost nothing and far ones become simpler.
    /// </summary>
    private const float Wide = 60f, WideSquare = 32f;

    /// <summary>Something that changes so many times within a few seconds doesn't stand: it is drawn alone from then on.</summary>
    private const int RestlessChanges = 4, RestlessFrames = 200;

    private readonly Dictionary<Look, Chunk> _chunks = [];
    private readonly List<Chunk> _drawn = [];
    private readonly HashSet<MeshRenderer> _changed = [];
    private readonly List<MeshRenderer> _sorting = [];

    public Scenery()
    {
        foreach (var renderer in Renderer.All)
            if (renderer is MeshRenderer mesh) _changed.Add(mesh);
        Current = this;
    }

    /// <summary>The one that is told of changes, or null when nothing is drawn.</summary>
    public static Scenery? Current { get; private set; }

    /// <summary>Everything that two things must share to be drawn as one. Colours differ by vertex.</summary>
    internal readonly record struct Look(
        bool Wide, int X, int Z, int Layer, bool Casts, int Texture, int Detail, Shading Shading, Blend Blend, bool TwoSided, Color Glow, float Smoothness, float Metal, Vector4 Tiling, SurfaceEffect? Effect, int EffectValues);

    internal sealed class Chunk(Look key, Material look)
    {
        public readonly Look Key = key;
        public readonly Material Look = look;
        public readonly List<(MeshRenderer Owner, int[] Corners, int Part, Material Material, int Version)> Members = [];
        public readonly Mesh Mesh = new() { Name = "Scenery" };
        public readonly SlotMemory Slot = new();
        public bool Stale;
    }

    public List<Chunk> Chunks => _drawn;

    /// <summary>Rises when anything that stands has come or gone, or another shape or place. Colours and glow don't count: they change no shadow.</summary>
    public int Version { get; private set; }

    public void Note(MeshRenderer renderer) => _changed.Add(renderer);

    /// <summary>Has the shadows of what stands drawn anew.</summary>
    public void ChangeShadows() => Version++;

    /// <summary>Before each picture: sorts in what has changed and merges anew where needed.</summary>
    public void Update()
    {
        foreach (var chunk in _drawn)
            foreach (ref readonly var member in CollectionsMarshal.AsSpan(chunk.Members))
                if (member.Material.Version != member.Version) _changed.Add(member.Owner);
        if (_changed.Count == 0) return;

        _sorting.AddRange(_changed);
        _changed.Clear();
        // A set has no order that holds; pictures should be the same every time.
        _sorting.Sort(static (a, b) => a.Id.CompareTo(b.Id));
        foreach (var renderer in _sorting)
        {
            Leave(renderer);
            renderer.Memory.Stands = Stands(renderer);
            var shape = ShapeOf(renderer);
            if (renderer.Memory.Shape != shape) Version++;
            renderer.Memory.Shape = shape;
            renderer.Memory.CountMesh(renderer.Memory.Stands ? renderer.Mesh.Live() : null);
        }

        foreach (var renderer in _sorting)
            if (renderer.Memory.Stands && CanMerge(renderer)) Join(renderer);
        _sorting.Clear();
        for (var i = _drawn.Count - 1; i >= 0; i--)
        {
            var chunk = _drawn[i];
            if (chunk.Members.Count == 0)
            {
                _drawn.RemoveAt(i);
                _chunks.Remove(chunk.Key);
            }
            else if (chunk.Stale)
            {
                Merge(chunk);
            }
        }
    }

    public void Dispose()
    {
        if (ReferenceEquals(Current, this)) Current = null;
        foreach (var renderer in Renderer.All)
            if (renderer is MeshRenderer mesh) mesh.Memory.Chunks.Clear();
    }

    private static bool Stands(MeshRenderer renderer)
    {
        if (!renderer.Running || !renderer.Static || renderer.Hidden) return false;
        var memory = renderer.Memory;
        memory.Changes = Renderer.DrawnFrames - memory.ChangedIn < RestlessFrames ? memory.Changes + 1 : 0;
        memory.ChangedIn = Renderer.DrawnFrames;
        return memory.Changes < RestlessChanges;
    }

    /// <summary>All that its shadow and what it hides depend on; nothing while it doesn't stand.</summary>
    private static (int Pose, int Mesh, int MeshVersion, int Layer, int Materials) ShapeOf(MeshRenderer renderer)
    {
        if (!renderer.Memory.Stands) return default;
        var materials = (int)renderer.Shadows + 1;
        foreach (var material in renderer.Materials) materials = materials * 16 + (material.Exists() ? (int)material.Blend + (material.TwoSided ? 8 : 0) : 7);
        return (renderer.Transform.Version, renderer.Mesh.Live()?.Id ?? 0, renderer.Mesh.Live()?.Version ?? 0, renderer.Object.Layer, materials);
    }

    private static bool CanMerge(MeshRenderer renderer)
    {
        if (!renderer.Mesh.Exists() || renderer.Mesh.Parts.Length == 0) return false;
        if ((renderer.Mesh.Positions.Length > MostVertices && !IsWide(renderer)) || renderer.Mesh.Standing > MostSharers) return false;
        if (renderer.Shadows == ShadowMode.Only || renderer.Materials.Length == 0 || renderer.Materials.Length > renderer.Mesh.Parts.Length) return false;
        if (renderer.Transform.LocalToWorld.GetDeterminant() <= 0f) return false;
        foreach (var material in renderer.Materials)
            if (!material.Exists() || material.SeeThrough || material.Effect is { Merges: false } || material.Outline > 0f || !material.DepthTest) return false;
        return true;
    }

    private static bool IsWide(MeshRenderer renderer)
    {
        var size = renderer.Bounds.Size;
        return renderer.Mesh!.Positions.Length > MostVertices && Math.Max(size.X, size.Z) > Wide;
    }

    private void Join(MeshRenderer renderer)
    {
        var place = renderer.Bounds.Center;
        for (var part = 0; part < renderer.Mesh!.Parts.Length; part++)
        {
            var (start, count) = renderer.Mesh.Parts[part];
            var corners = renderer.Mesh.Indices.AsSpan(start, count);
            if (!IsWide(renderer))
            {
                Join(renderer, part, corners.ToArray(), false, (int)MathF.Floor(place.X / Square), (int)MathF.Floor(place.Z / Square));
                continue;
            }

            foreach (var ((x, z), piece) in MeshPieces.Of(renderer.Mesh.Positions, corners, renderer.Transform.LocalToWorld, WideSquare))
                Join(renderer, part, piece, true, x, z);
        }
    }

    /// <param name="corners">Three a triangle.</param>
    private void Join(MeshRenderer renderer, int part, int[] corners, bool wide, int x, int z)
    {
        var material = renderer.Materials[Math.Min(part, renderer.Materials.Length - 1)];
        var own = renderer.SlotOverride(part).Over(renderer.Override);
        var texture = own.TextureOver(material);
        var look = new Look(
            wide, x, z, renderer.Object.Layer, renderer.Shadows != ShadowMode.Off, texture.Id, material.Detail.Live()?.Id ?? 0,
            material.Shading, material.Blend, material.TwoSided, own.Glow ?? material.Glow, own.Smoothness ?? material.Smoothness, material.Metal, material.Tiling,
            material.Effect, material.ValuesHash);
        if (!_chunks.TryGetValue(look, out var chunk))
            _chunks[look] = chunk = new Chunk(look, material.Copy("Scenery")) { Look = { Color = Color.White, Texture = texture, Glow = look.Glow, Smoothness = look.Smoothness } };
        if (!_drawn.Contains(chunk)) _drawn.Add(chunk);
        chunk.Members.Add((renderer, corners, part, material, material.Version));
        chunk.Stale = true;
        renderer.Memory.Chunks.Add(chunk);
    }

    private static void Leave(MeshRenderer renderer)
    {
        foreach (var chunk in renderer.Memory.Chunks)
        {
            chunk.Members.RemoveAll(member => ReferenceEquals(member.Owner, renderer));
            chunk.Stale = true;
        }

        renderer.Memory.Chunks.Clear();
    }

    private static void Merge(Chunk chunk)
    {
        chunk.Stale = false;
        var builder = new MeshMerger();
        foreach (var (owner, corners, part, material, _) in chunk.Members)
        {
            var own = owner.SlotOverride(part).Over(owner.Override);
            builder.Add(owner.Mesh!, corners, owner.Transform.LocalToWorld, own.Color ?? material.Color);
        }

        builder.Build(chunk.Mesh);
    }
}
