namespace Quellor.Engine;

/// <summary>A place where agents may jump down, from the object's position to <see cref="To"/>. One way only.</summary>
public sealed class NavigationDrop : Component
{
    /// <summary>Where they land, relative to the object.</summary>
    public Vector3 To { get; set; } = new(0f, -2f, 1.5f);
}
