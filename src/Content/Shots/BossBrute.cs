/*
 * Leads the brute through one full round of his gun and then through a blow at close range, ending
 * with his death. Until waits for each phase number in turn, and the runs after it choose the
 * moment that is pictured.
 */
namespace Quellor.Content;

/// <summary>The brute stamps, spins his gun up, fires, and has to let it cool.</summary>
public sealed class BossBrute : BossFight
{
    public override string Name => "bosses-brute";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.MinigunBrute, 16f);
        Run(0.9f);
        LookAtBoss();
        yield return "1-arrives";
        foreach (var _ in Near()) yield return "1-arrives-near";
        Until(1);
        Run(0.5f);
        yield return "2-plants";
        Until(2);
        Run(1f);
        yield return "3-spins-up";
        foreach (var _ in Near()) yield return "3-spins-up-near";
        Until(3);
        Run(1.2f);
        yield return "4-streams";
        foreach (var _ in Near()) yield return "4-streams-near";
        Until(5);
        Run(1.1f);
        LookAtBoss();
        yield return "5-cools";
        foreach (var _ in Near()) yield return "5-cools-near";
        Until(0);
        // Waits for phase 0 before stepping up to 2.2, so that the gun's round is over and the
        // closeness can bring on phase 6.
        Player.motor!.Teleport(Boss.Transform.Position + Boss.Transform.Forward * 2.2f, Look.YawOf(-Boss.Transform.Forward));
        Until(6);
        Run(0.35f);
        yield return "6-draws-back";
        Run(0.25f);
        yield return "6-strikes";
        // Back to 8 before he dies, so that the whole fall fits in view.
        Player.motor!.Teleport(Boss.Transform.Position + Boss.Transform.Forward * 8f, Look.YawOf(-Boss.Transform.Forward));
        Kill();
        Run(1.5f);
        LookAtBoss();
        yield return "7-falls";
        Run(2.5f);
        yield return "8-lies";
    }
}
