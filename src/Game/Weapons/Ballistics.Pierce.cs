namespace Quellor;

/// <summary>Rounds of reward guns that go through one enemy into the next.</summary>
public static partial class Ballistics
{
    private static readonly List<Health> Pierced = new(8);

    /// <summary>Follows a round behind its first target, as far as the first wall.</summary>
    /// <returns>The last point hit, or null when there was nobody else.</returns>
    private static Vector3? PierceOn(in Shot shot, Vector3 direction, in RayHit first, float travelled, Health firstTarget)
    {
        Pierced.Clear();
        Pierced.Add(firstTarget);
        travelled += first.Distance;
        var rest = shot.Data.range - travelled;
        if (rest <= 0.01f) return null;

        Vector3? last = null;
        var targets = RewardGunRules.MaxTargets(shot.Data.rewardPierce);
        var count = Physics.RayAll(first.Point + direction * 0.02f, direction, rest, ShotMask, ManyCrossed);
        for (var i = 0; i < count && Pierced.Count < targets; i++)
        {
            ref readonly var hit = ref ManyCrossed[i];
            if (shot.Owner.Exists() && hit.Collider.Transform.IsBelow(shot.Owner.Transform)) continue;
            if (Hitbox.Resolve(hit.Collider, out var multiplier, out var head) is not { } target) break;
            if (target.IsDead || target.team == shot.Team || target.team == Team.Neutral || Pierced.Contains(target)) continue;
            Pierced.Add(target);
            var damage = RewardGunRules.PierceDamage(DamageTo(shot, target, multiplier, head, travelled + hit.Distance), Pierced.Count - 1, shot.Data.rewardPierceKeep);
            Pending.Add(new PendingHit(target, damage, head, Unplated: true, hit.Point, hit.Normal, direction));
            last = hit.Point;
        }

        return last;
    }
}
