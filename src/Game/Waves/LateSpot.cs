namespace Quellor;

/// <summary>A place chosen by hand, on the floor of a map.</summary>
/// <param name="yaw">0 north, 90 east.</param>
/// <param name="note">For whoever works on the map.</param>
public readonly record struct LateSpot(float x, float y, float z, float yaw, string note)
{
    public Vector3 Position => new(x, y, z);
}

/// <summary>All such places of one map.</summary>
public sealed record LateMapSpots(string scene)
{
    public LateSpot[] mortarPits { get; init; } = [];
    public LateSpot[] gunLanes { get; init; } = [];
    public LateSpot[] ropePoints { get; init; } = [];
}
