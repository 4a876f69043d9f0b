namespace Quellor;

/// <summary>How a guided missile flies. It can only dive; the host and its pilot go the same steps.</summary>
public struct MissileFlight(Vector3 position, Vector3 direction)
{
    /// <summary>Seconds after which it goes off wherever it is.</summary>
    public const float Life = 8.5f;

    /// <summary>Degrees below the horizon that it flies at least.</summary>
    public const float LeastDive = 30f;

    private const float CruiseSpeed = 11f, BoostSpeed = 42f, CruiseTurn = 42f, BoostTurn = 12f;

    /// <summary>How many times faster than its way its heading turns at most. Straight down, its pilot would see everything spin.</summary>
    private const float MostSpin = 3f;

    public Vector3 Position = position;
    public Vector3 Direction = direction;

    /// <summary>Where its pilot wants it to go.</summary>
    public Vector3 Wanted = direction;

    /// <summary>Once begun, it never ends.</summary>
    public bool Boosts;

    public float Age;

    public readonly float Speed => SpeedOf(Boosts);

    public static float SpeedOf(bool boosts) => boosts ? BoostSpeed : CruiseSpeed;

    /// <summary>Degrees a second that it can turn.</summary>
    public readonly float TurnRate => Boosts ? BoostTurn : CruiseTurn;

    /// <summary>The same heading, steep enough.</summary>
    public static Vector3 Dive(Vector3 way)
    {
        if (way.LengthSquared() < 1e-6f) return -Vector3.UnitY;
        way = Vector3.Normalize(way);
        var (down, level) = MathF.SinCos(LeastDive * Maths.DegreesToRadians);
        if (way.Y <= -down) return way;
        var heading = way.Flat().Direction(Vector3.UnitZ);
        return heading * level - Vector3.UnitY * down;
    }

    public void Step(float delta)
    {
        var (from, to) = (Look.Along(Direction), Look.Along(Dive(Wanted)));
        // The steeper it dives, the further its heading turns for the same change of its way.
        var spin = Math.Clamp(Look.Angle(from, to) / Math.Max(Look.Angle(Direction, to.Forward()), 0.001f), 1f, MostSpin);
        Direction = Dive(Look.RotateTowards(from, to, spin * TurnRate * delta).Forward());
        Position += Direction * (Speed * delta);
        Age += delta;
    }
}
