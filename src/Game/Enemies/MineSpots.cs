namespace Quellor;

/// <summary>Places where people must pass.</summary>
public static class MineSpots
{
    private const float NoDoor = 99f;
    private const float FarthestLook = 4f;

    /// <summary>Metres of free ground on both sides of a door.</summary>
    private const float OpensBothWays = 2f;

    /// <summary>How wide the doorway is in which this point lies; very wide where there is none.</summary>
    public static float Door(Vector3 point)
    {
        float right = Reach(point, Vector3.UnitX), left = Reach(point, -Vector3.UnitX), ahead = Reach(point, Vector3.UnitZ), back = Reach(point, -Vector3.UnitZ);
        if (right + left < ahead + back) return ahead >= OpensBothWays && back >= OpensBothWays ? right + left : NoDoor;
        return right >= OpensBothWays && left >= OpensBothWays ? ahead + back : NoDoor;
    }

    private static float Reach(Vector3 point, Vector3 way) => Navigation.Ray(point, point + way * FarthestLook, out var edge) ? edge.Distance : FarthestLook;
}
