namespace Quellor.Engine;

/// <summary>Draws a rigid mesh at its object's pose.</summary>
public sealed class MeshRenderer : Renderer, ITransformWatcher
{
    public Mesh? Mesh { get; set => Set(ref field, value); }

    public override Bounds LocalBounds => Mesh.Exists() ? Mesh.Bounds : new Bounds();

    internal MeshMemory Memory { get; } = new();

    void ITransformWatcher.Moved(Transform transform) => NoteChange();

    /// <summary>Standing things are drawn together with their neighbours, which must hear of every change.</summary>
    private protected override void NoteChange()
    {
        // While it is set up, it has no place yet.
        if ((!Static && !Memory.Stands) || Object is null) return;
        Transform.Watch(this);
        Scenery.Current?.Note(this);
    }

    protected override void OnDestroyed() => Transform.Unwatch(this);

    internal override void Collect(DrawList list, in DrawView view)
    {
        if (Memory.Chunks.Count > 0 || !Mesh.Exists() || !Memory.IsSeen(this, Mesh, view)) return;
        if (view.ForShadows && 2f * Math.Max(Memory.Extents.X, Math.Max(Memory.Extents.Y, Memory.Extents.Z)) < RenderQuality.SmallestCaster) return;
        list.AddMesh(this, Mesh, Memory, Transform.LocalToWorld, view);
    }
}
