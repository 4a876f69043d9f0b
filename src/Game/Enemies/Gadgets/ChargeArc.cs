namespace Quellor;

/// <summary>The way of a thrown charge, up to whatever it sticks to.</summary>
/// <param name="Normal">Of the surface that it sticks to.</param>
/// <param name="Flight">Seconds in the air.</param>
/// <param name="Apex">Metres by which it rises above the straight way.</param>
public readonly record struct ChargeArc(Vector3 From, Vector3 To, Vector3 Normal, float Flight, float Apex)
{
    private const int Steps = 16;

    /// <summary>Metres from the goal at which it may stick.</summary>
    private const float NearEnough = 4f;

    private const float Speed = 14f, Quickest = 0.55f, Slowest = 1.3f;
    private const float Lowest = 1.4f, Rises = 0.08f, Highest = 3.2f;

    /// <summary>Shares of time and height that are left to a throw that ends at once.</summary>
    private const float LeastTime = 0.35f, LeastHeight = 0.3f;

    private const float OffWall = 0.04f, ProbeUp = 0.8f, ProbeDown = 4f;

    /// <summary>Null when something stands in the way too early.</summary>
    /// <param name="feet">Where it should land.</param>
    public static ChargeArc? Plan(Vector3 from, Vector3 feet)
    {
        var (goal, normal) = ShownGround.Below(feet + Vector3.UnitY * ProbeUp, ProbeDown, out var ground) ? (ground.Point, ground.Normal) : (feet, Vector3.UnitY);
        var (to, share, apex) = (goal, 1f, Rise(Maths.FlatDistance(goal, from)));
        var at = from;
        for (var step = 1; step <= Steps; step++)
        {
            var next = Point(from, goal, apex, step / (float)Steps);
            // Behind rock or below steps nobody would see it blink.
            if (ShownGround.Ray(at, next - at, Vector3.Distance(at, next), out var hit))
            {
                (to, normal, share) = (hit.Point + hit.Normal * OffWall, hit.Normal, step / (float)Steps);
                break;
            }

            at = next;
        }

        if (Maths.FlatDistance(to, goal) > NearEnough) return null;
        var way = Maths.FlatDistance(to, from);
        return new ChargeArc(from, to, normal, Math.Clamp(way / Speed, Quickest, Slowest) * Math.Max(share, LeastTime), Rise(way) * Math.Max(share, LeastHeight));
    }

    /// <param name="part">Of the flight.</param>
    public Vector3 At(float part) => Point(From, To, Apex, part);

    private static float Rise(float way) => Math.Min(Lowest + Rises * way, Highest);

    private static Vector3 Point(Vector3 from, Vector3 to, float apex, float part) => Vector3.Lerp(from, to, part) + Vector3.UnitY * (4f * apex * part * (1f - part));
}
