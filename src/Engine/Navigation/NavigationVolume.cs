namespace Quellor.Engine;

/// <summary>Gives the ground inside its box another area when the mesh is built, so that some agents avoid it.</summary>
public sealed class NavigationVolume : Component
{
    public Vector3 Center { get; set; }

    /// <summary>Full edge lengths.</summary>
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>See <see cref="NavigationArea"/>; Blocked keeps everybody out.</summary>
    public byte Area { get; set; } = NavigationArea.First;

    internal Footprint Footprint =>
        new(Transform.TransformPoint(Center), Vector3.Abs(Size * Transform.Scale) * 0.5f, Transform.Angles.Y);
}
