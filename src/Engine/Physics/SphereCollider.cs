/*
 * Describes a sphere to queries from a local center, a radius and the transform.
 */
namespace Quellor.Engine;

public sealed class SphereCollider : Collider
{
    public Vector3 Center { get; set => Refit(ref field, value); }

    public float Radius { get; set => Refit(ref field, value); } = 0.5f;

    private protected override void Pose(ref QueryShape shape)
    {
        var scale = Transform.Scale;
        shape.Kind = ShapeKind.Sphere;
        shape.Position = Transform.TransformPoint(Center);
        // A sphere can't stretch unevenly, so the largest scale counts: 0.5 at scale (2, 1, 3)
        // gives 1.5.
        shape.Radius = Radius * Math.Max(scale.X, Math.Max(scale.Y, scale.Z));
    }
}
