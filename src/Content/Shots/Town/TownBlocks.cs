namespace Quellor.Content;

internal enum TownPaint { Ground, Wall, Floor, Platform, Crate }

/// <summary>The pieces that <see cref="RandomTown"/> is made of: each is seen and bumped into.</summary>
internal static class TownBlocks
{
    private static readonly Dictionary<TownPaint, Material> Paints = [];

    public static SceneObject Add(Transform? parent, Vector3 center, Vector3 size, TownPaint paint, float yaw = 0f)
    {
        var block = Primitives.Make(paint.ToString(), new MeshBuilder().BevelBox(Vector3.Zero, size, 0.02f).Build("Block"), PaintOf(paint), parent, collider: true);
        block.Transform.SetLocalPose(center, Look.Yaw(yaw));
        block.Get<MeshRenderer>()!.Static = true;
        return block;
    }

    /// <summary>A ramp that ends at a point's height above it and begins so many metres before it, towards -z.</summary>
    public static void AddRamp(Transform? parent, Vector3 foot, float width, float height, float length)
    {
        var mesh = new MeshBuilder().Wedge(new Vector3(0f, height * 0.5f, -length * 0.5f), new Vector3(width, height, length)).Build("Ramp");
        var ramp = Primitives.Make("Ramp", mesh, PaintOf(TownPaint.Platform), parent);
        ramp.Transform.LocalPosition = foot;
        ramp.Get<MeshRenderer>()!.Static = true;
        ramp.Add<MeshCollider>(collider => (collider.Mesh, collider.Convex) = (mesh, true));
    }

    private static Material PaintOf(TownPaint paint)
    {
        if (Paints.TryGetValue(paint, out var known) && known.Exists()) return known;
        return Paints[paint] = paint switch
        {
            TownPaint.Ground => Surfaces.Slabs(),
            TownPaint.Wall => Surfaces.Plaster(),
            TownPaint.Floor => Surfaces.Planks(),
            TownPaint.Platform => Surfaces.Concrete(),
            _ => Surfaces.PaintedMetal("#5d6b58"),
        };
    }
}
