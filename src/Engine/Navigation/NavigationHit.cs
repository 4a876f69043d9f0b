namespace Quellor.Engine;

/// <summary>Where the ground ended, or how far one got.</summary>
/// <param name="Distance">From the start, seen from above.</param>
public readonly record struct NavigationHit(Vector3 Position, float Distance);
