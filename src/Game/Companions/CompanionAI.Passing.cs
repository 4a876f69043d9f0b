namespace Quellor;

// In a doorway or on stairs a sentry ends the ground. His side squeezes past it, as players do.
public sealed partial class CompanionAI
{
    /// <summary>Metres before a sentry and behind it between which he squeezes past, and from there to ground at most.</summary>
    private const float BesideSentry = 1f, GroundBeside = 0.8f;

    /// <summary>Metres a second at which his body follows at least.</summary>
    private const float SlowestPast = 2f;

    /// <summary>Where to walk for a goal that only a sentry keeps him from. Once he is there, he passes it.</summary>
    private Vector3 PastSentry(Vector3 goal)
    {
        var here = Walk.Foothold;
        if (Combatant.Structures.Count == 0 || !Health.IsAlive || Clock.Time < _aside || Navigation.Joins(here, goal)) return goal;
        foreach (var built in Combatant.Structures)
        {
            for (var yaw = 0f; yaw < 360f; yaw += 45f)
            {
                var (at, way) = (built.Transform.Position, Look.Yaw(yaw).Forward() * BesideSentry);
                if (!OnMesh(at - way, GroundBeside, out var near) || !OnMesh(at + way, GroundBeside, out var far)) continue;
                if (!Navigation.Joins(here, near) || !Navigation.Joins(far, goal) || !IsOpen(near, far)) continue;
                if (Vector3.Distance(near, here) > StopsWithin + 0.3f || HazardAt(far) == Hazard.Danger) return near;
                Walk.Pass(far);
                _aside = Clock.Time + Vector3.Distance(here, far) / Math.Max(_pace, SlowestPast);
                return far;
            }
        }

        return goal;
    }

    /// <summary>No wall stands between, nor a sill.</summary>
    private static bool IsOpen(Vector3 from, Vector3 to) => !Physics.Line(from + Vector3.UnitY * 0.6f, to + Vector3.UnitY * 0.6f, Combatant.EnvMask);
}
