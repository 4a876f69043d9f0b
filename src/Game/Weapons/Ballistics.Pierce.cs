namespace Quellor;

/// <summary>Rounds of reward guns that go through one enemy into the next.</summary>
public static partial class Ballistics
{
    /// <summary>Those that the round in flight has gone through: nothing of them stops it again.</summary>
    private static readonly List<Health> Pierced = new(8);

    internal static bool HasPierced(Health target) => Pierced.Contains(target);

    /// <summary>Follows a round behind its first target, as far as the first wall.</summary>
    /// <returns>The last point hit, or null when there was nobody else.</returns>
    private static Vector3? PierceOn(in Gunshot shot, Vector3 direction, in RayHit first, float travelled, Health firstTarget)
    {
        const float beyond = 0.02f;
        Vector3? last = null;
        var at = first.Point;
        travelled += first.Distance + beyond;
        Pierced.Add(firstTarget);
        for (var others = 1; others < RewardGunRules.MaxTargets(shot.Gun.rewardPierce) && travelled < shot.Gun.range;)
        {
            if (!Trace(at + direction * beyond, direction, shot.Gun.range - travelled, shot.Shooter, shot.Team, out var hit)) break;
            if (Hitbox.Resolve(hit.Collider, out var multiplier, out var head) is not { } target) break;
            Pierced.Add(target);
            (at, travelled) = (hit.Point, travelled + hit.Distance);
            if (target.team != Team.Neutral)
            {
                var damage = RewardGunRules.PierceDamage(DamageTo(shot, target, multiplier, head, travelled), others++, shot.Gun.rewardPierceKeep);
                last = hit.Point + LagRewind.Moved;
                Pending.Add(new PendingHit(target, damage, head, Unplated: true, last.Value, direction));
            }

            travelled += beyond;
        }

        Pierced.Clear();
        return last;
    }
}
