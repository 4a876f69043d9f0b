/*
 * Poses a box for queries: a changed property asks for a refit, and Abs keeps the half edges
 * positive even under a mirroring scale.
 */
namespace Quellor.Engine;

public sealed class BoxCollider : Collider
{
    public Vector3 Center { get; set => Refit(ref field, value); }

    /// <summary>Full edge lengths.</summary>
    public Vector3 Size { get; set => Refit(ref field, value); } = Vector3.One;

    private protected override void Pose(ref QueryShape shape)
    {
        shape.Kind = ShapeKind.Box;
        shape.Position = Transform.TransformPoint(Center);
        shape.HalfSize = Vector3.Abs(Size * Transform.Scale) * 0.5f;
    }
}
