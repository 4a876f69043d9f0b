namespace Quellor;

/// <summary>The fire that some rockets leave. It burns only on real floor: not on a ledge, a crate or in the air beside a roof.</summary>
internal static class RocketFire
{
    private const float Seconds = 5f;

    /// <summary>From where a rocket came down, the floor is looked for towards whoever fired it.</summary>
    private const int Steps = 4;

    private const float Step = 1.2f, LooksAbove = 0.6f, LooksDown = 40f, Level = 0.6f;
    private const float Body = 0.25f, BodyUp = 0.5f, Around = 1.2f, Rise = 0.55f, OnMesh = 0.35f;

    /// <summary>Radii that are tried, and the one that remains in a tight corner.</summary>
    private static readonly float[] Radii = [2.6f, 2.2f, 1.8f, 1.4f];

    private const float Least = 1f;

    /// <summary>Host.</summary>
    /// <param name="harm">Damage a second.</param>
    public static void Light(Vector3 impact, Vector3 launch, float harm, SceneObject? by)
    {
        if (FindFloor(impact, launch) is { } floor) BossFirePatches.ServerAdd(floor, RadiusAt(floor), Seconds, harm, by, FireTrace.Column);
    }

    /// <summary>The nearest floor on which a fire could burn, or null. A roof that the rocket has struck keeps it from what lies below.</summary>
    public static Vector3? FindFloor(Vector3 impact, Vector3 launch)
    {
        var way = launch - impact;
        // Up the way that it came, where nothing is overhead.
        var back = way / Math.Max(way.Flat().Length(), 1f);
        for (var i = 0; i < Steps; i++)
        {
            var from = impact + Vector3.UnitY * LooksAbove + back * (Step * i);
            if (Physics.Ray(from, -Vector3.UnitY, LooksDown, Combatant.EnvMask, out var floor) && floor.Normal.Y >= Level && IsFloor(floor.Point)) return floor.Point;
        }

        return null;
    }

    /// <summary>As large as the floor around it allows.</summary>
    public static float RadiusAt(Vector3 floor)
    {
        foreach (var radius in Radii)
        {
            var fits = true;
            for (var angle = 0f; angle < 360f && fits; angle += 30f) fits = Physics.Ray(floor + Look.Yaw(angle).Forward() * radius + Vector3.UnitY * 0.4f, -Vector3.UnitY, 1.2f, Combatant.EnvMask, out _);
            if (fits) return radius;
        }

        return Least;
    }

    private static bool IsFloor(Vector3 place)
    {
        if (Physics.CheckSphere(place + Vector3.UnitY * BodyUp, Body, Combatant.EnvMask)) return false;
        var level = 0;
        for (var angle = 0f; angle < 360f; angle += 45f)
        {
            var aside = Look.Yaw(angle).Forward() * Around;
            if (!Physics.Ray(place + aside + Vector3.UnitY * 1.1f, -Vector3.UnitY, 2.4f, Combatant.EnvMask, out var ground) || Math.Abs(ground.Point.Y - place.Y) > Rise) continue;
            if (!Physics.Line(place + Vector3.UnitY * 0.4f, ground.Point + Vector3.UnitY * 0.4f, Combatant.EnvMask)) level++;
        }

        return level >= (Navigation.Sample(place, 0.5f, out var walked) && Math.Abs(walked.Y - place.Y) < OnMesh ? 2 : 7);
    }
}
