namespace Quellor.Engine;

/// <summary>Draws a mesh that bends with its bones.</summary>
public sealed class SkinnedRenderer : Renderer
{
    /// <summary>How far the mesh reaches beyond its bones, as a share of its size.</summary>
    private const float FleshAroundBones = 0.15f;

    public Mesh? Mesh { get; set => Set(ref field, value); }

    /// <summary>In the order of the mesh's bind poses.</summary>
    public Transform[] Bones { get; set; } = [];

    /// <summary>Room for every pose, in the object's own space. Not set, the bones are measured.</summary>
    public Bounds? PoseBounds { get; set; }

    public override Bounds LocalBounds => PoseBounds ?? (Mesh.Exists() ? Mesh.Bounds : new Bounds());

    /// <summary>Follows the bones, which may have left the object, as a fallen body's do.</summary>
    public override Bounds Bounds
    {
        get
        {
            if (Bones.Length == 0 || PoseBounds is not null) return base.Bounds;
            var around = Bounds.Empty;
            foreach (var bone in Bones) around = around.With(bone.Position);
            return around.Grown(LocalBounds.Size.Length() * FleshAroundBones);
        }
    }

    internal MeshMemory Memory { get; } = new();

    internal override void Collect(DrawList list, in DrawView view)
    {
        if (!Mesh.Exists()) return;
        var bounds = Bounds;
        if (!view.Sees(bounds.Center, bounds.Extents)) return;
        Memory.Center = bounds.Center;
        Memory.Lamps = view.LampsNear(bounds.Center, bounds.Extents);
        list.AddMesh(this, Mesh, Memory, Matrix4x4.Identity, view);
    }
}
