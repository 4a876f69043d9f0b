/*
 * Shows the juggernaut in three meetings: his bottle thrown, his bottle dropped when he is hurt,
 * and his flames at close range. Each starts from a fresh spawn, so the old one is despawned
 * before Meet.
 */
namespace Quellor.Content;

/// <summary>The sweep of the juggernaut, his bottle, and what becomes of him when he drops it.</summary>
public sealed class BossFlames : BossFight
{
    public override string Name => "bosses-flames";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.FlameJuggernaut, 20f);
        yield return "1-far";
        foreach (var _ in Near()) yield return "1-near";
        Until(3);
        Run(0.5f);
        yield return "2-lifts";
        foreach (var _ in Near()) yield return "2-lifts-near";
        Until(() => BossMolotov.All.Count > 0);
        Run(1.8f);
        // Steps back 7 so that the burning floor lies in front of the player.
        Player.motor!.Teleport(Stand - Look.Yaw(StandYaw).Forward() * 7f, StandYaw);
        Run(0.5f);
        yield return "3-floor-burns";
        EnemyPool.Despawn(Boss);
        Meet(EnemyRole.FlameJuggernaut, 20f);
        Until(3);
        Run(0.3f);
        // Has to hit within phase 3, while the bottle is raised; it leaves him 90 percent of his
        // full health.
        HurtTo(0.9f);
        Run(0.9f);
        LookAtBoss();
        yield return "4-drops-it";
        foreach (var _ in Near()) yield return "4-drops-it-near";
        EnemyPool.Despawn(Boss);
        // Met at 9 instead of 20, near enough for the flames of phases 1 and 2.
        Meet(EnemyRole.FlameJuggernaut, 9f);
        Until(1);
        Run(0.4f);
        LookAtBoss();
        yield return "5-spits";
        foreach (var _ in Near()) yield return "5-spits-near";
        Until(2);
        Run(0.9f);
        yield return "6-sweeps";
        // Aside while he sweeps, to show the flames from the flank.
        Player.motor!.Teleport(Boss.Transform.Position + Look.Yaw(StandYaw).Right() * 9f, StandYaw);
        LookAtBoss();
        yield return "6-sweeps-aside";
        Until(0);
        Kill();
        Run(0.7f);
        LookAtBoss();
        yield return "7-falls";
    }
}
