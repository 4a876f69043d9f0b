namespace Quellor;

/// <summary>What a shot does to bodies: gathered per target while its pellets fly, applied once they have landed.</summary>
public static partial class Ballistics
{
    private static readonly List<PendingHit> Pending = new(16);

    private static void HitBody(in Gunshot shot, Health target, in RayHit hit, Vector3 direction, float multiplier, bool head, float travelled, float kept)
    {
        var at = hit.Point + LagRewind.Moved;
        var damage = kept * DamageTo(shot, target, multiplier, head, travelled + hit.Distance);
        if (shot.Rounds != RoundsKind.None)
        {
            damage *= RoundsRules.DamageScale(shot.Rounds, ShotTargets.IsArmored(target));
            Fx.RoundsHit(target, shot.Rounds, at, hit.Normal, direction);
        }
        else if (RewardGunRules.IncendiaryRounds(shot.Gun.rewardMech))
        {
            Fx.RoundsHit(target, RoundsKind.Incendiary, at, hit.Normal, direction);
        }

        var unplated = head || (multiplier >= PlateMultiplier && (multiplier > 1f || !ShotTargets.IsAirframe(target)));
        for (var i = 0; i < Pending.Count; i++)
        {
            if (!ReferenceEquals(Pending[i].Health, target)) continue;
            Pending[i] = Pending[i] with { Damage = Pending[i].Damage + damage, Head = Pending[i].Head || head, Unplated = Pending[i].Unplated || unplated };
            return;
        }

        Pending.Add(new PendingHit(target, damage, head, unplated, at, direction));
    }

    /// <summary>What ordinary rounds do at this distance.</summary>
    private static float DamageTo(in Gunshot shot, Health target, float multiplier, bool head, float distance)
    {
        PrestigeHooks.ShotScales(shot.Shooter, out var body, out var heads);
        var zone = head ? shot.Gun.headMultiplier * target.HeadScale * heads : multiplier * body;
        return shot.Gun.DamageAt(distance) * zone * shot.DamageScale;
    }

    /// <summary>On the host: what the shot did.</summary>
    private static ShotReport ApplyHits(in Gunshot shot, int pellets)
    {
        var report = new ShotReport();
        var struck = false;
        foreach (var hit in Pending) struck |= hit.Health.team != Team.Neutral;
        struck = struck || LagRewind.StruckTheFallen(shot.Aim.From, Ends[0]);
        ServerShotResolved.Raise(shot.Shooter, shot.Team, struck);

        var full = false;
        // By index: a death may set off things that look at the list.
        for (var i = 0; i < Pending.Count; i++) full |= Apply(shot, Pending[i], ref report);
        // The last shot of a match would hold whom it hit.
        Pending.Clear();
        report.reduced = report.hits > 0 && !full;
        Suppress(shot, pellets);
        return report;
    }

    /// <returns>True when the target took the hit at full effect.</returns>
    private static bool Apply(in Gunshot shot, in PendingHit hit, ref ShotReport report)
    {
        var target = hit.Health;
        var amount = hit.Damage;
        if (shot.Team == Team.Enemies && target.team == Team.Players && target.canBeDowned) amount = ThreatTuning.PlayerShotDamage(amount);
        if (shot.Gun.IsRewardGun && target.team == Team.Enemies) amount = RewardAmount(shot.Gun, target, hit.Head, amount);

        var (wasDead, wasDown, armor) = (target.IsDead, target.IsDowned, target.Armor);
        var applied = target.ApplyDamage(new DamageInfo
        {
            amount = amount, point = hit.Point, direction = hit.Direction, attacker = shot.Shooter, origin = shot.Aim.From,
            attackerTeam = shot.Team, headshot = hit.Head, kind = DamageKind.Bullet, weapon = shot.Gun,
        });
        if (applied <= 0f || target.team == Team.Neutral) return false;

        report.hits++;
        report.damageDealt += applied;
        report.headshot |= hit.Head;
        if (!wasDead && (target.IsDead || (!wasDown && target.IsDowned)))
        {
            report.kills++;
            if (hit.Head) report.headKills++;
        }

        if (target.team == Team.Enemies && (shot.Rounds == RoundsKind.Incendiary || (!target.IsDead && RewardGunRules.Ignites(shot.Gun.rewardMech))))
            RoundsRules.Ignite(target, shot.Shooter, shot.Gun);
        return hit.Unplated && armor - target.Armor < applied * 0.5f;
    }

    /// <summary>On a client: what the host will probably say.</summary>
    private static ShotReport ExpectHits()
    {
        var report = new ShotReport();
        var full = false;
        foreach (var hit in Pending)
        {
            if (hit.Health.IsDead || hit.Health.Invulnerable || hit.Health.team == Team.Neutral) continue;
            report.hits++;
            report.headshot |= hit.Head;
            full |= hit.Unplated && !ArmorSoaksMost(hit.Health, hit.Damage);
        }

        report.reduced = report.hits > 0 && !full;
        return report;
    }

    private static bool ArmorSoaksMost(Health health, float damage) =>
        !health.IsDowned && damage > 0f && health.Armor > 0f && Math.Min(health.Armor, health.EffectiveArmorAbsorb * damage) >= damage * 0.5f;

    private static float RewardAmount(WeaponData data, Health target, bool head, float amount)
    {
        var boss = ShotTargets.IsBoss(target);
        amount = RewardGunRules.BossDamage(amount, boss, data.rewardBossMult);
        return RewardGunRules.HeadshotLethal(amount, head, data.rewardHeadshotLethalMaxHp, target.max, target.Current, target.Armor, boss);
    }

    /// <summary>Bullets that pass near somebody are felt.</summary>
    private static void Suppress(in Gunshot shot, int pellets)
    {
        if (shot.Team == Team.Players) EnemyAI.SuppressAlong(shot.Aim.From, Ends[0], Math.Clamp(shot.Gun.damage * pellets * 0.008f, 0.12f, 0.4f));
        else if (shot.Team == Team.Enemies) PlayerSuppression.EnemyShot(shot.Aim.From, Ends.AsSpan(0, pellets), shot.Gun);
    }

    /// <summary>All that one shot does to one target. Point and direction are those of the first pellet; the point is on the body as it stands now.</summary>
    /// <param name="Unplated">At least one pellet struck beside the armour plates.</param>
    private readonly record struct PendingHit(Health Health, float Damage, bool Head, bool Unplated, Vector3 Point, Vector3 Direction);
}
