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
        if (!Health.IsAlive || StepsAside || SidesOfSentry(here, goal) is not var (near, far)) return goal;
        if (Vector3.Distance(near, here) > StopsWithin + 0.3f || HazardAt(far) == Hazard.Danger) return near;
        Walk.Pass(far);
        _aside = Clock.Time + Vector3.Distance(here, far) / Math.Max(_pace, SlowestPast);
        return far;
    }

    /// <summary>Only a sentry keeps people from going there, and past it the way isn't long.</summary>
    private static bool LiesPastSentry(Vector3 goal, Vector3 from) =>
        SidesOfSentry(from, goal) is var (near, far) && !IsBeyondHelp(goal, from) && IsNear(from, near, DetourMetres) && IsNear(far, goal, DetourMetres);

    /// <summary>The ground before and behind the sentry that ends the way to a goal; null when none does.</summary>
    private static (Vector3 Near, Vector3 Far)? SidesOfSentry(Vector3 from, Vector3 goal)
    {
        if (Combatant.Structures.Count == 0 || Navigation.Joins(from, goal)) return null;
        foreach (var built in Combatant.Structures)
        {
            for (var yaw = 0f; yaw < 360f; yaw += 45f)
            {
                var (at, way) = (built.Transform.Position, Look.Yaw(yaw).Forward() * BesideSentry);
                if (!OnMesh(at - way, GroundBeside, out var near) || !OnMesh(at + way, GroundBeside, out var far)) continue;
                if (Navigation.Joins(from, near) && Navigation.Joins(far, goal) && IsOpen(near, far)) return (near, far);
            }
        }

        return null;
    }

    /// <summary>No wall stands between, nor a sill.</summary>
    private static bool IsOpen(Vector3 from, Vector3 to) => !Physics.Line(from + Vector3.UnitY * 0.6f, to + Vector3.UnitY * 0.6f, Combatant.EnvMask);
}
