/*
 * Shows the chief's planted charge, its remote and his last run. Planted bombs are watched as well
 * as his phases: the first in the list marks the throw, the empty list the blast.
 */
namespace Quellor.Content;

/// <summary>His charges, his remote, and the vest.</summary>
public sealed class BossChief : BossFight
{
    public override string Name => "bosses-chief";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.DemolitionChief, 19f);
        yield return "1-far";
        foreach (var _ in Near()) yield return "1-near";
        Until(1);
        Run(0.3f);
        yield return "2-throws";
        foreach (var _ in Near()) yield return "2-throws-near";
        Until(() => PlantedBomb.All.Count > 0);
        Run(1.6f);
        // Steps 4 back from the stand for a view of the charge, which the wait above has made sure
        // is in the list.
        Player.motor!.Teleport(Stand - Look.Yaw(StandYaw).Forward() * 4f, StandYaw);
        Watch(PlantedBomb.All[0].Transform.Position);
        yield return "3-charge";
        Until(2);
        Run(0.5f);
        yield return "4-remote";
        foreach (var _ in Near()) yield return "4-remote-near";
        Until(() => PlantedBomb.All.Count == 0);
        Run(0.12f);
        yield return "5-blast";
        HurtTo(0.15f);
        Until(3);
        Run(0.9f);
        LookAtBoss();
        yield return "6-runs";
        foreach (var _ in Near()) yield return "6-runs-near";
        // No Kill here: his own run has to end him.
        Until(() => Boss.IsDead);
        Run(0.15f);
        yield return "7-bursts";
    }
}
