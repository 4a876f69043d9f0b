namespace Quellor;

/// <summary>Where the pellets of a shot fly. The order in which chance is drawn is part of what host and client agree on.</summary>
public static partial class Ballistics
{
    /// <summary>How far a pellet may stray from its place in the pattern.</summary>
    private const float PatternStray = 0.22f;

    /// <summary>A centre, four points on the axes and four between them.</summary>
    private static readonly Vector2[] Pattern =
    [
        new(0f, 0f), new(0.62f, 0f), new(-0.62f, 0f), new(0f, 0.62f), new(0f, -0.62f),
        new(0.612f, 0.612f), new(-0.612f, 0.612f), new(0.612f, -0.612f), new(-0.612f, -0.612f),
    ];

    /// <summary>Where the pellets of one shot fly. Equal seeds give equal pellets, here and on the host.</summary>
    /// <param name="directions">Room for <see cref="MaxPellets"/>.</param>
    /// <returns>How many there are.</returns>
    public static int Scatter(WeaponData data, Vector3 forward, Vector3 up, float spread, int seed, Span<Vector3> directions)
    {
        var chance = ShotRandom.For(seed);
        var turn = (float)chance.NextDouble() * MathF.Tau;
        var pellets = Math.Clamp(data.pellets, 1, MaxPellets);
        for (var i = 0; i < pellets; i++)
            directions[i] = pellets == 1 ? SpreadDirection(forward, up, spread, chance) : PatternDirection(forward, up, spread, i, turn, chance);
        return pellets;
    }

    /// <summary>One bullet inside its cone, more often near the middle than at the edge.</summary>
    private static Vector3 SpreadDirection(Vector3 forward, Vector3 up, float spread, ShotRandom chance)
    {
        if (spread <= 0.001f) return forward;
        var place = InsideUnitCircle(chance);
        return Offset(forward, up, place * (Math.Min(place.Length(), 1f) * 0.4f + 0.6f), spread);
    }

    /// <summary>One pellet of several: a pattern that is turned anew for each shot, so that shotguns are fair, but never regular.</summary>
    private static Vector3 PatternDirection(Vector3 forward, Vector3 up, float spread, int pellet, float turn, ShotRandom chance)
    {
        var (sine, cosine) = MathF.SinCos(turn);
        var place = Pattern[pellet % Pattern.Length];
        place = new Vector2(place.X * cosine - place.Y * sine, place.X * sine + place.Y * cosine);
        return Offset(forward, up, place + PatternStray * InsideUnitCircle(chance), spread);
    }

    private static Vector2 InsideUnitCircle(ShotRandom chance)
    {
        var angle = chance.NextDouble() * Math.Tau;
        var radius = Math.Sqrt(chance.NextDouble());
        return new Vector2((float)(Math.Cos(angle) * radius), (float)(Math.Sin(angle) * radius));
    }

    /// <param name="place">Inside the unit circle, which is as wide as the cone.</param>
    private static Vector3 Offset(Vector3 forward, Vector3 up, Vector2 place, float spread)
    {
        var right = Vector3.Cross(up, forward).Direction();
        var reach = MathF.Tan(spread * Maths.DegreesToRadians);
        return (forward + right * (place.X * reach) + Vector3.Cross(forward, right) * (place.Y * reach)).Direction();
    }
}
