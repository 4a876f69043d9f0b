namespace Quellor;

/// <summary>While the host resolves a client's shot, enemies are also hit where that client saw them.</summary>
[Pending("Lag compensation")]
public static partial class LagRewind
{
    public static bool Active => false;

    /// <summary>A hit on an enemy at its place of that time, nearer than <paramref name="nearest"/>.</summary>
    public static bool TryRewoundHit(Vector3 origin, Vector3 direction, float range, Team team, float nearest, out RayHit hit)
    {
        hit = default;
        return false;
    }

    /// <summary>A near miss that the enemy's movement would have made a hit.</summary>
    public static bool TryPoseSlackHit(Vector3 origin, Vector3 direction, float range, Team team, float nearest, out RayHit hit)
    {
        hit = default;
        return false;
    }
}
