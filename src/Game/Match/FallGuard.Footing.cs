namespace Quellor;

// Where there is ground to stand on, and ground to bring somebody back to.
public sealed partial class FallGuard
{
    private const float EdgeMargin = 0.9f;
    private const float GroundProbe = 0.45f;
    private const float NearRadius = 6f;
    private const float EdgeProbeRadius = 0.34f;
    private const float NoGround = -500f;

    private static int _groundMask = -1;

    private static int GroundMask => _groundMask != -1 ? _groundMask : _groundMask = Combatant.EnvMask | Layers.Mask("PlayerClip");

    /// <summary>The first place where players start that stands on the navigation mesh.</summary>
    public static bool ResolveReference(GameSession? session, out Vector3 at)
    {
        at = Vector3.Zero;
        if (!session.Exists()) return false;
        foreach (var spawn in session.playerSpawns)
            if (spawn.Exists() && Navigation.Sample(spawn.Position, 4f, out at)) return true;
        at = Vector3.Zero;
        return false;
    }

    public static float AutoVoidY(float depth)
    {
        var ground = Navigation.Triangles().Vertices;
        if (ground.Length == 0) return NoGround;
        var lowest = float.PositiveInfinity;
        foreach (var vertex in ground) lowest = Math.Min(lowest, vertex.Y);
        return FallRules.AutoVoidY(lowest, depth);
    }

    public static DamageInfo FallInfo(Vector3 at, float amount) => new()
    {
        amount = amount, point = at, origin = at, direction = -Vector3.UnitY, attackerTeam = Team.Neutral, kind = DamageKind.Fall,
    };

    /// <summary>The ground under somebody's feet; feet may stand half over an edge.</summary>
    public static bool Probe(Vector3 feet, out float groundY)
    {
        groundY = feet.Y;
        if (Physics.Ray(feet + Vector3.UnitY * 0.5f, -Vector3.UnitY, 0.95f, GroundMask, out var hit)
            || (Physics.SphereCast(feet + Vector3.UnitY * 0.6f, 0.3f, -Vector3.UnitY, 0.75f, GroundMask, out hit) && hit.Normal.Y > 0.5f)
            || (Physics.SphereCast(feet + Vector3.UnitY * 0.6f, EdgeProbeRadius, -Vector3.UnitY, 0.71f, GroundMask, out hit) && hit.Point.Y >= feet.Y - GroundProbe))
        {
            groundY = hit.Point.Y;
            return true;
        }

        return false;
    }

    /// <summary>Ground that one can be put back on without falling again.</summary>
    public static bool SafeFooting(Vector3 feet, out Vector3 safe)
    {
        if (!Navigation.Sample(feet, 0.6f, out safe) || MathF.Abs(safe.Y - feet.Y) > 0.35f || Navigation.NearestEdge(safe, EdgeMargin, out _))
        {
            safe = feet;
            return false;
        }

        return true;
    }

    /// <summary>The nearest ground with a way to the reference point, on widening rings.</summary>
    public static bool NearestReachable(Vector3 at, float radius, float maxRise, bool refOk, Vector3 reference, out Vector3 spot)
    {
        if (Navigation.Sample(at, radius, out spot) && spot.Y - at.Y <= maxRise && Reachable(spot, refOk, reference)) return true;
        spot = at;
        foreach (var ring in (ReadOnlySpan<float>)[2f, 4f, radius])
        {
            var nearest = float.PositiveInfinity;
            for (var step = 0; step < 8; step++)
            {
                var (sin, cos) = MathF.SinCos(step * MathF.PI / 4f);
                if (!Navigation.Sample(at + new Vector3(cos, 0f, sin) * ring, 2f, out var ground) || ground.Y - at.Y > maxRise) continue;
                var distance = Vector3.Distance(ground, at);
                if (distance >= nearest || !Reachable(ground, refOk, reference)) continue;
                (nearest, spot) = (distance, ground);
            }

            if (nearest < float.PositiveInfinity) return true;
        }

        return false;
    }

    /// <summary>Where others get who come to somebody: below his roof, or beside a corner into which only he fits.</summary>
    public static Vector3 GroundNear(Vector3 at)
    {
        const float within = 12f;
        var isKnown = ResolveReference(GameSession.I.Live(), out var start);
        return NearestReachable(at, within, float.PositiveInfinity, isKnown, start, out var ground) ? ground : isKnown ? start : at;
    }

    private static bool Reachable(Vector3 point, bool refOk, Vector3 reference) => !refOk || Navigation.Joins(reference, point);
}
