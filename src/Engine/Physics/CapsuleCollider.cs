namespace Quellor.Engine;

public enum CapsuleAxis { X, Y, Z }

public class CapsuleCollider : Collider
{
    public Vector3 Center { get; set => Refit(ref field, value); }

    public float Radius { get; set => Refit(ref field, value); } = 0.5f;

    /// <summary>From end to end, both round caps included; never less than two radii.</summary>
    public float Height { get; set => Refit(ref field, value); } = 2f;

    public CapsuleAxis Axis { get; set => Refit(ref field, value); } = CapsuleAxis.Y;

    private protected override void Pose(ref QueryShape shape)
    {
        var scale = Transform.Scale;
        var (along, across) = Axis switch
        {
            CapsuleAxis.X => (scale.X, Math.Max(scale.Y, scale.Z)),
            CapsuleAxis.Y => (scale.Y, Math.Max(scale.X, scale.Z)),
            _ => (scale.Z, Math.Max(scale.X, scale.Y)),
        };
        // Shapes know capsules along their own up only, so it takes a quarter turn.
        if (Axis == CapsuleAxis.X) (shape.Up, shape.Right) = (shape.Right, -shape.Up);
        if (Axis == CapsuleAxis.Z) (shape.Up, shape.Forward) = (shape.Forward, -shape.Up);
        shape.Kind = ShapeKind.Capsule;
        shape.Position = Transform.TransformPoint(Center);
        shape.Radius = Radius * across;
        shape.HalfCore = Math.Max(0f, Height * along * 0.5f - shape.Radius);
    }
}
