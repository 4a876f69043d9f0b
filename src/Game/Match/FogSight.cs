namespace Quellor;

/// <summary>Fog hides bodies from everybody alike: nobody sees farther than a player could.</summary>
public static class FogSight
{
    /// <summary>Share of a body's contrast that the eye still finds, measured from pictures of soldiers who walk off into fog.</summary>
    public const float LeastShare = 0.05f;

    private static (float Metres, long Frame) _reach = (0f, -1);

    /// <summary>Metres, at this moment.</summary>
    public static float Reach
    {
        get
        {
            if (_reach.Frame != Clock.Frame) _reach = (Fog.Reach(LeastShare), Clock.Frame);
            return _reach.Metres;
        }
    }

    public static bool Hides(Vector3 from, Vector3 to) => Vector3.DistanceSquared(from, to) > Reach * Reach;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _reach = (0f, -1);
}
