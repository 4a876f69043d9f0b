namespace Quellor;

/// <summary>Where a boss could stand.</summary>
internal static class BossGround
{
    private const int Tries = 14;
    private const float LooksAbove = 2f, GroundWithin = 5f, PerMetre = 0.05f;

    /// <summary>Metres up or down, and by which a way may be longer than it looks.</summary>
    private const float SameFloor = 1.6f, Detour = 3f;

    /// <summary>Metres along a circle around somebody, the best first.</summary>
    private static readonly float[] Steps = [8f, 6f, 11f, 15f];

    /// <summary>The same way off somebody, but on another side of him and a short walk from here; null where walls leave no room.</summary>
    /// <param name="suits">Asked last. Where nothing suits, or when it is left out, any place does.</param>
    public static Vector3? Beside(Vector3 me, Vector3 threat, float distance, Func<Vector3, bool>? suits = null)
    {
        Vector3? other = null;
        var (way, side) = ((me - threat).Flat().Direction(), Dice.Rules.Chance(0.5f) ? 1f : -1f);
        foreach (var step in Steps)
            for (var i = 0; i < 2; i++, side = -side)
            {
                if (!Navigation.Sample(threat + Vector3.Transform(way, Look.Yaw(side * step / distance * Maths.RadiansToDegrees)) * distance, 2f, out var ground)) continue;
                if (Math.Abs(ground.Y - threat.Y) > SameFloor || SpawnPockets.Contains(ground) || Maths.FlatDistance(ground, me) is var straight && straight < 2f) continue;
                if (LateSpots.PathLength(me, ground) is not (>= 0f and var walk) || walk > straight + Detour) continue;
                if (suits?.Invoke(ground) != false) return ground;
                other ??= ground;
            }

        return other;
    }

    /// <summary>Somewhere high, not far, and this many metres from a threat; null when he finds nothing.</summary>
    /// <param name="move">Metres that he wants to go at least.</param>
    public static Vector3? Away(Vector3 me, Vector3 threat, float from, float to, float move)
    {
        Vector3? best = null;
        var most = float.MinValue;
        var house = SniperOverwatch.HouseAt(threat);
        for (var i = 0; i < Tries; i++)
        {
            var place = threat + Look.Yaw(Dice.Rules.Range(0f, 360f)).Forward() * Dice.Rules.Range(from, to) + Vector3.UnitY * LooksAbove;
            if (!Navigation.Sample(place, GroundWithin, out var ground)) continue;
            var away = Maths.FlatDistance(ground, me);
            var worth = ground.Y - PerMetre * away;
            if (away < move || worth <= most || house.Contains(ground) || SpawnPockets.Contains(ground) || !Navigation.Joins(me, ground)) continue;
            (best, most) = (ground, worth);
        }

        return best;
    }
}
