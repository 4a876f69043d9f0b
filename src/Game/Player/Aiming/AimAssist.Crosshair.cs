namespace Quellor;

// What the crosshair rests on, for a gun that fires by itself.
public sealed partial class AimAssist
{
    /// <summary>Metres around the middle of each part of a body.</summary>
    private const float ChestRadius = 0.42f, HeadRadius = 0.2f, HipRadius = 0.34f, MineRadius = 0.3f;

    /// <summary>Degrees: nobody far away has to be hit more exactly than this.</summary>
    private const float MinCone = 0.6f, MineMinCone = 0.3f;

    /// <param name="Id">Equal as long as it is the same one; 0 for nothing.</param>
    /// <param name="Flies">It is an aircraft. Drones are as small as people.</param>
    public readonly record struct Aimed(int Id, float Distance, bool Flies);

    /// <param name="range">Metres.</param>
    /// <param name="airRange">The same for aircraft, which are large.</param>
    public static Aimed CrosshairTarget(Vector3 eye, Vector3 ahead, float range, float airRange)
    {
        var (best, least) = (default(Aimed), float.MaxValue);
        foreach (var enemy in Combatant.EnemySide)
        {
            if (!enemy.IsTargetable) continue;
            var airborne = enemy.Object.Get<EnemyAI>() is { Flies: true, Archetype.IsDrone: false };
            var reach = airborne ? Math.Max(range, airRange) : range;
            var (score, distance, at) = (least, 0f, Vector3.Zero);
            Consider(enemy.ChestPoint, Math.Max(ChestRadius, enemy.hullRadius));
            if (enemy.hullRadius <= 0f)
            {
                Consider(enemy.EyePoint, HeadRadius);
                Consider(Vector3.Lerp(enemy.Transform.Position, enemy.ChestPoint, 0.55f), HipRadius);
            }

            // Somebody behind a wall takes nobody's place, however exactly the crosshair points at him.
            if (score < least && CanSee(eye, at, enemy)) (best, least) = (new Aimed(enemy.Id, distance, airborne), score);

            void Consider(Vector3 point, float radius)
            {
                if (Score(eye, ahead, point, radius, MinCone, reach, out var away) is { } off && off < score) (score, distance, at) = (off, away, point);
            }
        }

        return best;
    }

    /// <summary>A mine that can be shot without hurting a friend.</summary>
    public static Aimed CrosshairMine(Vector3 eye, Vector3 ahead, float range)
    {
        PlantedBomb? best = null;
        var (least, distance) = (1f, 0f);
        foreach (var bomb in PlantedBomb.All)
        {
            if (bomb is not EnemyMine { Armed: true, Fusing: false, Fading: false, Done: false }) continue;
            if (Score(eye, ahead, bomb.AimPoint, MineRadius, MineMinCone, range, out var away) is not { } score || (best is not null && score >= least)) continue;
            if (!AutoFireRules.MineSafe(NearestFriend(bomb.AimPoint), PlantedBomb.BlastRadius)) continue;
            (best, least, distance) = (bomb, score, away);
        }

        return best is not null && CanSee(eye, best.AimPoint, best) ? new Aimed(best.Id, distance, false) : default;
    }

    /// <returns>0 right at the point, 1 at the edge; null beside it.</returns>
    private static float? Score(Vector3 eye, Vector3 ahead, Vector3 point, float radius, float leastCone, float range, out float distance)
    {
        var way = point - eye;
        distance = way.Length();
        if (distance < 0.4f || distance > range) return null;
        var cone = Math.Max(MathF.Atan(radius / distance) * Maths.RadiansToDegrees, leastCone);
        var angle = Look.Angle(ahead, way);
        return angle <= cone ? angle / cone : null;
    }

    private static float NearestFriend(Vector3 point)
    {
        var nearest = float.MaxValue;
        foreach (var friend in Combatant.PlayerSide)
            if (friend.IsActive) nearest = Math.Min(nearest, Vector3.Distance(friend.ChestPoint, point));
        return nearest;
    }
}
