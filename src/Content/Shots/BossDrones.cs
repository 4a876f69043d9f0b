/*
 * Shows the operator launching drones, launching again once they are lost, running from a player
 * who comes near, and dying. Each new attack is brought on by changing the situation, after which
 * Until waits for the phase that answers it.
 */
namespace Quellor.Content;

/// <summary>His tablet, his rack, what leaves it, and how it ends with him.</summary>
public sealed class BossDrones : BossFight
{
    public override string Name => "bosses-drones";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.DroneOperator, 21f);
        Run(0.4f);
        yield return "1-arrives";
        foreach (var _ in Near()) yield return "1-arrives-near";
        Until(1);
        Run(1.2f);
        LookAtBoss();
        yield return "2-launches";
        foreach (var _ in Near()) yield return "2-launches-near";
        Until(0);
        Run(1.5f);
        LookAtBoss();
        yield return "3-swarm";
        // Copied first, since deaths may change the escort list during the loop. With the swarm
        // gone, phase 2 can follow.
        foreach (var drone in Boss.BossEscort.ToArray()) drone.Health!.Kill(default);
        Until(2);
        Run(0.5f);
        LookAtBoss();
        yield return "4-relaunches";
        foreach (var _ in Near()) yield return "4-relaunches-near";
        Until(0);
        // Coming within 9 is what leads to phase 4, so it must precede that wait.
        GoTo(Boss.Transform.Position + Boss.Transform.Forward * 9f, Boss.Combatant!.ChestPoint);
        Until(4);
        Run(0.5f);
        LookAtBoss();
        yield return "5-runs";
        foreach (var _ in Near()) yield return "5-runs-near";
        Until(0);
        GoTo(Boss.Transform.Position + Boss.Transform.Forward * 6f, Boss.Combatant!.ChestPoint);
        Kill();
        Run(0.6f);
        LookAtBoss();
        yield return "6-falls";
        Run(2f);
        yield return "7-lies";
    }
}
