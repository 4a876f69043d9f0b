/*
 * Follows a cell of three from its arrival to the fall of one. Boss is the one Meet spawned, and
 * his phases set the pace, except for the throw, which any living member may make.
 */
namespace Quellor.Content;

/// <summary>How the cell comes down on its ropes, aims, goes around, throws and loses one.</summary>
public sealed class BossCell : BossFight
{
    public override string Name => "bosses-cell";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.ShadowCell, 22f);
        var way = Look.Yaw(StandYaw);
        // Puts one more on either side of him, 2.6 away. Both must be tied to Boss before the team
        // is formed from him.
        foreach (var aside in (ReadOnlySpan<float>)[-2.6f, 2.6f])
            EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.ShadowCell), Boss.Transform.Position + way.Right() * aside, Look.Yaw(StandYaw + 180f), ScalingTuning.ForWave(50, WaveModifier.None, false, EnemyRole.ShadowCell), EnemyVariant.None)!.ServerSetBossMaster(Boss);
        BossTeam.Form(Boss);
        Run(3.6f);
        LookAtBoss();
        yield return "1-comes";
        Until(2);
        Run(0.8f);
        LookAtBoss();
        yield return "2-ropes";
        foreach (var _ in Near()) yield return "2-ropes-near";
        Until(3);
        Run(0.3f);
        LookAtBoss();
        yield return "3-lands";
        foreach (var _ in Near()) yield return "3-lands-near";
        Until(4);
        Run(0.5f);
        LookAtBoss();
        yield return "4-locks";
        foreach (var _ in Near()) yield return "4-locks-near";
        Until(7);
        Run(0.4f);
        LookAtBoss();
        yield return "5-signals";
        var thrower = Boss;
        // The condition also keeps its find: thrower is null until somebody is in phase 6. This
        // form of Until doesn't turn the player, so the look is set by hand below.
        Until(() => (thrower = EnemyAI.Alive.Find(static one => one.BossMove is { Phase: 6 })!).Exists(), 40f);
        Run(0.35f);
        LookAt(thrower.Combatant!.ChestPoint);
        Run(0.05f);
        yield return "6-throws";
        foreach (var _ in Near(thrower)) yield return "6-throws-near";
        HurtTo(0.6f);
        Run(0.7f);
        LookAtBoss();
        yield return "7-one-falls";
    }
}
