namespace Quellor;

/// <summary>Where a boss could stand.</summary>
internal static class BossGround
{
    private const int Tries = 14;
    private const float LooksAbove = 2f, GroundWithin = 5f, PerMetre = 0.05f;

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
