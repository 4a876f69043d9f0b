namespace Quellor.Content;

internal enum TownPaint { Ground, Wall, Floor, Platform, Crate }

/// <summary>The pieces that <see cref="RandomTown"/> is made of: each is seen and bumped into.</summary>
/// <param name="bare">Without textures, which nobody sees in a test.</param>
internal sealed class TownBlocks(bool bare)
{
    private readonly Dictionary<TownPaint, Material> _paints = [];

    public SceneObject Add(Transform? parent, Vector3 center, Vector3 size, TownPaint paint, float yaw = 0f)
    {
        // Walls stand edge to edge: bevels would show as cracks.
        var mesh = paint == TownPaint.Crate ? new MeshBuilder().BevelBox(Vector3.Zero, size, 0.02f) : new MeshBuilder().Box(Vector3.Zero, size);
        var block = Primitives.Make(paint.ToString(), mesh.Build("Block"), PaintOf(paint), parent, collider: true);
        block.Transform.SetLocalPose(center, Look.Yaw(yaw));
        block.Get<MeshRenderer>()!.Static = true;
        return block;
    }

    /// <summary>A ramp to the place that lies this high above a point. It begins so many metres before it, towards -z.</summary>
    public void AddRamp(Transform? parent, Vector3 foot, float width, float height, float length)
    {
        var mesh = new MeshBuilder().Wedge(new Vector3(0f, height * 0.5f, -length * 0.5f), new Vector3(width, height, length)).Build("Ramp");
        var ramp = Primitives.Make("Ramp", mesh, PaintOf(TownPaint.Platform), parent);
        ramp.Transform.LocalPosition = foot;
        ramp.Get<MeshRenderer>()!.Static = true;
        ramp.Add<MeshCollider>(collider => (collider.Mesh, collider.Convex) = (mesh, true));
    }

    private Material PaintOf(TownPaint paint)
    {
        if (_paints.TryGetValue(paint, out var known)) return known;
        return _paints[paint] = paint switch
        {
            _ when bare => Surfaces.Plain(),
            TownPaint.Ground => Surfaces.Slabs(),
            TownPaint.Wall => Surfaces.Plaster(),
            TownPaint.Floor => Surfaces.Planks(),
            TownPaint.Platform => Surfaces.Concrete(),
            _ => Surfaces.PaintedMetal("#5d6b58"),
        };
    }
}
