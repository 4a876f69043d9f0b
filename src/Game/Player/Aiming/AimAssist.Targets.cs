namespace Quellor;

// Whom the player means: the enemy next to the crosshair, if nothing is in between.
public sealed partial class AimAssist
{
    /// <summary>Metres: a point closer than this has no direction worth following.</summary>
    private const float TooClose = 0.5f;

    private enum Search { Slow, Pull, Snap }

    /// <param name="Away">Degrees from the middle of the view.</param>
    /// <param name="Cone">In which he was found.</param>
    private readonly record struct Target(Combatant Body, Vector2 At, float Away, float Distance, float Cone);

    private static float ConeAt(Search search, in AimAssistProfile help, float distance, float scope) => search switch
    {
        Search.Slow => FeelV4Look.SlowCone(help.SlowCone, distance, scope),
        Search.Pull => FeelV4Look.PullCone(help.PullCone, help.SlowCone, distance, scope),
        _ => help.SnapCone * Math.Clamp(scope, 0.05f, 1f),
    };

    /// <summary>Heads only slow a look: nobody is turned towards one.</summary>
    private static Target? Find(Search search, in AimAssistProfile help, in Situation now)
    {
        var ahead = Look.Euler(now.View.Y, now.View.X).Forward();
        Target? best = null, nearest = null;
        var point = Vector3.Zero;
        foreach (var enemy in Combatant.EnemySide)
        {
            if (!enemy.IsTargetable) continue;
            nearest = null;
            Consider(enemy, enemy.ChestPoint, help, now);
            if (search == Search.Slow) Consider(enemy, enemy.EyePoint, help, now);
            // Somebody behind a wall keeps nobody from being helped with another.
            if (nearest is { } found && CanSee(now.Eye, point, enemy)) best = found;
        }

        return best;

        void Consider(Combatant body, Vector3 at, in AimAssistProfile help, in Situation now)
        {
            var way = at - now.Eye;
            var distance = way.Length();
            if (distance is < TooClose or > AimAssistTuning.Range) return;
            var away = Look.Angle(ahead, way);
            var cone = ConeAt(search, help, distance, now.ConeScale);
            if (away > cone || away >= (nearest ?? best)?.Away) return;
            point = at;
            nearest = new Target(body, Angles(way), away, distance, cone);
        }
    }

    private static Vector2 Angles(Vector3 way) => new(Look.YawOf(way), -MathF.Asin(way.Y / way.Length()) * Maths.RadiansToDegrees);

    /// <summary>Glass that bullets fly through, such as a roof's, hides nobody. A window pane takes the first one.</summary>
    private static bool CanSee(Vector3 eye, Vector3 point, Component body)
    {
        if (Combatant.IsVeiled(eye, point)) return false;
        var from = eye;
        while (Physics.Line(from, point, Combatant.EnvMask, out var hit) && !(hit.Collider.Live()?.Transform is { } met && (met == body.Transform || met.IsBelow(body.Transform))))
        {
            if (ThrowGlass.IsPane(hit.Collider) || !ThrowGlass.IsWindow(hit.Collider)) return false;
            from = hit.Point + (point - eye).Direction() * 0.01f;
        }

        return true;
    }
}
