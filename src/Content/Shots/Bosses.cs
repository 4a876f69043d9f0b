namespace Quellor.Content;

/// <summary>Each boss from far and near, then his attacks as the player meets them, and his end.</summary>
public sealed class Bosses : YardFight
{
    private EnemyAI _boss = null!;

    public override string Name => "bosses";

    public override IEnumerable<string> Play()
    {
        Enter(50, seed: 11);
        foreach (var name in Captain()) yield return name;
    }

    private IEnumerable<string> Captain()
    {
        Meet(EnemyRole.MercenaryCaptain, 21f);
        yield return "captain-1-far";
        foreach (var _ in Near(_boss)) yield return "captain-1-near";
        Until(1);
        Run(0.7f);
        yield return "captain-2-winds-up";
        foreach (var _ in Near(_boss)) yield return "captain-2-winds-up-near";
        Until(2);
        Run(2f);
        yield return "captain-3-sweeps";
        foreach (var _ in Near(_boss)) yield return "captain-3-sweeps-near";
        Until(3);
        Run(1.5f);
        _boss.Health!.ApplyDamage(new DamageInfo { amount = _boss.Health.Current * 0.6f, kind = DamageKind.Bullet, origin = Player.Transform.Position, point = _boss.EyePoint, attacker = Player.Object });
        Run(0.2f);
        yield return "captain-4-loads";
        foreach (var _ in Near(_boss)) yield return "captain-4-loads-near";
        Until(0);
        _boss.Health.Kill(new DamageInfo { kind = DamageKind.Bullet, origin = Player.Transform.Position, point = _boss.EyePoint, attacker = Player.Object });
        Run(0.7f);
        yield return "captain-5-falls";
        Run(2f);
        yield return "captain-6-lies";
    }

    private void Meet(EnemyRole role, float ahead)
    {
        Player.motor!.Teleport(Stand, StandYaw);
        var at = Stand + Look.Yaw(StandYaw).Forward() * ahead;
        _boss = EnemyPool.Spawn(GameAssets.I!.Enemy(role), at, Look.Yaw(StandYaw + 180f), ScalingTuning.ForWave(50, WaveModifier.None, false, role), EnemyVariant.None)!;
        Run(1.2f);
    }

    private void Until(byte phase)
    {
        Until(() => _boss.Object.Get<BossMove>()!.Phase == phase);
        LookAt(_boss.Combatant!.ChestPoint);
    }
}
