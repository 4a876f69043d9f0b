namespace Quellor.Engine;

/// <summary>Draws a rigid mesh at its object's pose.</summary>
public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh
    {
        get;
        set
        {
            if (ReferenceEquals(field, value)) return;
            field = value;
            Changed();
        }
    }

    public override Bounds LocalBounds => Mesh.Exists() ? Mesh.Bounds : new Bounds();

    internal MeshMemory Memory { get; } = new();

    internal override void Collect(DrawList list, in DrawView view)
    {
        if (!Mesh.Exists() || !Memory.IsInside(this, Mesh, view.Frustum)) return;
        list.AddMesh(this, Mesh, Memory, Transform.LocalToWorld, view);
    }
}
