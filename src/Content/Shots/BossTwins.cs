namespace Quellor.Content;

/// <summary>How the twins arrive, rack, fire, kick in a door, and what becomes of the second one.</summary>
public sealed class BossTwins : BossFight
{
    public override string Name => "bosses-twins";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.ShotgunTwins, 16f);
        var way = Look.Yaw(StandYaw);
        var brother = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.ShotgunTwinB), Boss.Transform.Position + way.Right() * 3f, Look.Yaw(StandYaw + 180f), ScalingTuning.ForWave(50, WaveModifier.None, false, EnemyRole.ShotgunTwinB), EnemyVariant.None)!;
        brother.ServerSetBossMaster(Boss);
        LookAtBoss();
        yield return "1-far";
        foreach (var _ in Near()) yield return "1-near";
        Until(1);
        Run(0.25f);
        yield return "2-racks";
        foreach (var _ in Near()) yield return "2-racks-near";
        Until(() => Boss.BossMove!.Phase is 2 or 3);
        Run(0.1f);
        LookAtBoss();
        yield return "3-fires";
        foreach (var _ in Near()) yield return "3-fires-near";
        brother.Health!.Kill(new DamageInfo { kind = DamageKind.Bullet, attackerTeam = Team.Players, origin = Player.Transform.Position, point = brother.EyePoint, attacker = Player.Object });
        Until(5);
        Run(0.8f);
        yield return "4-rages";
        foreach (var _ in Near()) yield return "4-rages-near";
        Kill();
        Run(0.7f);
        LookAtBoss();
        yield return "5-falls";
    }
}
