using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Quellor.Engine;

/// <summary>A collider as one part of a simulated body.</summary>
internal sealed class SolidPart(Collider collider, RigidBodyShape shape, JVector place, JMatrix turn) : TransformedShape(shape, place, turn)
{
    public Collider Collider { get; } = collider;

    /// <summary>The simulation's own kind of shape, around its middle; null for a surface, which isn't solid.</summary>
    public static RigidBodyShape? Shape(in QueryShape shape) => shape.Kind switch
    {
        ShapeKind.Sphere => new SphereShape(Some(shape.Radius)),
        ShapeKind.Capsule => new CapsuleShape(Some(shape.Radius), shape.HalfCore * 2f),
        ShapeKind.Box => new BoxShape(Some(shape.HalfSize.X) * 2f, Some(shape.HalfSize.Y) * 2f, Some(shape.HalfSize.Z) * 2f),
        ShapeKind.Hull => new PointCloudShape(Array.ConvertAll(shape.Hull!.Corners, corner => corner.ToJitter()).AsEnumerable()),
        _ => null,
    };

    private static float Some(float size) => Math.Max(size, 0.001f);
}
