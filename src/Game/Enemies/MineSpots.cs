namespace Quellor;

/// <summary>
/// Where a mine is likely to be stepped on and unlikely to be noticed: doors on the ways that people take, the cells where they spend their
/// time, the ground before the shelves. Pick chooses among them; here is what makes a place good or bad.
/// </summary>
public static partial class MineSpots
{
    private const float NoDoor = 99f;
    private const float FarthestLook = 4f;

    /// <summary>Metres of free ground on both sides of a door.</summary>
    private const float OpensBothWays = 2f;

    /// <summary>Metres to each side within which the ground may not rise or fall by more than this.</summary>
    private const float SlopeReach = 1.2f, MostSlope = 0.35f;

    private const float GateClear = 7f;

    /// <summary>Metres from where players appear: the ring of a mine that is laid a step beside its place still ends before it.</summary>
    private const float StartClear = 3f;

    private static readonly Vector3[] Sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    /// <summary>How wide the doorway is in which this point lies; very wide where there is none.</summary>
    public static float Door(Vector3 point)
    {
        float right = Reach(point, Vector3.UnitX), left = Reach(point, -Vector3.UnitX), ahead = Reach(point, Vector3.UnitZ), back = Reach(point, -Vector3.UnitZ);
        if (right + left < ahead + back) return ahead >= OpensBothWays && back >= OpensBothWays ? right + left : NoDoor;
        return right >= OpensBothWays && left >= OpensBothWays ? ahead + back : NoDoor;
    }

    /// <summary>A thing put down there would stand askew.</summary>
    public static bool OnSlope(Vector3 point)
    {
        foreach (var side in Sides)
        {
            var beside = point + side * SlopeReach;
            if (!Navigation.Ray(point, beside, out _) && Navigation.Sample(beside, 1f, out var ground) && Math.Abs(ground.Y - point.Y) > MostSlope) return true;
        }

        return false;
    }

    /// <summary>Where the enemy comes in, and nobody else goes.</summary>
    public static bool SpawnSide(Vector3 point) => SpawnPockets.Contains(point) || SpawnPockets.NearGate(point, GateClear);

    /// <summary>Where the dead come back and partners come in: nobody could keep out of a mine there.</summary>
    private static bool PlayersAppear(Vector3 point)
    {
        foreach (var start in GameSession.I.Live()?.playerSpawns ?? [])
            if (start.Exists() && Math.Abs(start.Position.Y - point.Y) < 2f && Maths.FlatDistance(start.Position, point) < StartClear) return true;
        return false;
    }

    /// <summary>Metres of ground to both sides of somebody who walks this way.</summary>
    private static float Width(Vector3 point, Vector3 way)
    {
        var side = new Vector3(way.Z, 0f, -way.X).Direction();
        return Reach(point, side) + Reach(point, -side);
    }

    private static float Reach(Vector3 point, Vector3 way) => Navigation.Ray(point, point + way * FarthestLook, out var edge) ? edge.Distance : FarthestLook;
}
