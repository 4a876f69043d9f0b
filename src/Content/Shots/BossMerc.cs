/*
 * Plays the mercenary and his medic as a pair: he is hurt and treated, brought down and revived,
 * and rages once the medic is dead. Boss is the mercenary and _medic the partner, and both have
 * phases of their own. The injuries are timed to bring on the medic's answers, so the order of the
 * steps matters.
 */
namespace Quellor.Content;

/// <summary>The mercenary and his medic: a burst, an injection behind smoke, a fall that isn't the last, and what one does without the other.</summary>
public sealed class BossMerc : BossFight
{
    /// <summary>
    /// Set by Come, which has to run before anything reads it.
    /// </summary>
    private EnemyAI _medic = null!;

    public override string Name => "bosses-merc";

    public override IEnumerable<string> Play()
    {
        Begin();
        Come();
        yield return "1-arrive";
        foreach (var _ in Near()) yield return "1-arrives-near";
        foreach (var _ in Near(_medic)) yield return "1-medic-near";
        Until(1);
        Run(0.25f);
        LookAtBoss();
        yield return "2-aims";
        foreach (var _ in Near()) yield return "2-aims-near";
        Until(2);
        Run(1f);
        foreach (var _ in Near()) yield return "3-fires-near";
        HurtTo(0.5f);
        // The phase form of Until asks Boss alone, so the medic's phases are waited for with a
        // condition.
        Until(() => _medic.BossMove!.Phase == 1);
        Run(0.4f);
        foreach (var _ in Near(_medic)) yield return "4-smoke-near";
        Until(() => _medic.BossMove!.Phase == 3);
        Run(1.2f);
        LookAtBoss();
        yield return "5-injects";
        foreach (var _ in Near(_medic)) yield return "5-injects-near";
        Until(() => _medic.BossMove!.Phase == 0);
        // Takes all the health he has left, yet he goes down wounded instead of dying while the
        // medic can reach him. Phase 0 is awaited first, so that the injection is over.
        HurtTo(0f);
        Run(1.5f);
        LookAtBoss();
        yield return "6-down";
        foreach (var _ in Near()) yield return "6-down-near";
        Until(() => _medic.BossMove!.Phase == 4);
        Run(0.7f);
        LookAtBoss();
        yield return "7-revives";
        foreach (var _ in Near(_medic)) yield return "7-revives-near";
        // The medic may die only after the revival is finished; otherwise the mercenary would
        // still be lying there when phase 4, his rage, is waited for.
        Until(() => !Boss.WoundedActive);
        Run(1f);
        _medic.Health!.Kill(new DamageInfo { kind = DamageKind.Bullet, attackerTeam = Team.Players, origin = Player.Transform.Position, attacker = Player.Object });
        Until(4);
        Run(0.6f);
        LookAtBoss();
        yield return "8-rages";
        foreach (var _ in Near()) yield return "8-rages-near";
        Kill();
        Run(1f);
        LookAtBoss();
        yield return "9-falls";
    }

    private void Come()
    {
        Meet(EnemyRole.MercMedic, 17f);
        // Two farther off than the mercenary at 17, and 3 to the side, so that he doesn't hide the
        // medic from the player.
        var at = Stand + Look.Yaw(StandYaw).Forward() * 19f + Look.Yaw(StandYaw).Right() * 3f;
        _medic = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.CombatMedic), at, Look.Yaw(StandYaw + 180f), ScalingTuning.ForWave(50, WaveModifier.None, false, EnemyRole.CombatMedic), EnemyVariant.None)!;
        _medic.ServerSetBossMaster(Boss);
        Run(0.3f);
    }
}
