/*
 * Plays the berserker's fight in two meetings: one through his roar and charge, one in which he is
 * hurt while roaring and then killed. Until waits for a phase of his, and the short run after it
 * picks the moment within that phase.
 */
namespace Quellor.Content;

/// <summary>The berserker, whom no wave brings yet.</summary>
public sealed class BossBlades : BossFight
{
    public override string Name => "bosses-blades";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.MacheteBerserker, 22f);
        yield return "1-far";
        foreach (var _ in Near()) yield return "1-near";
        Until(1);
        Run(0.6f);
        yield return "2-roars";
        foreach (var _ in Near()) yield return "2-roars-near";
        Until(2);
        Run(0.35f);
        LookAtBoss();
        yield return "3-charges";
        // Meet replaces Boss without removing the old one, so he has to go first.
        EnemyPool.Despawn(Boss);
        Meet(EnemyRole.MacheteBerserker, 14f);
        Until(1);
        // A blast in his roar, and he runs nowhere.
        HurtTo(Boss.Health!.Fraction - 0.1f);
        Run(0.5f);
        LookAtBoss();
        yield return "4-stumbles";
        foreach (var _ in Near()) yield return "4-stumbles-near";
        Kill();
        Run(0.7f);
        LookAtBoss();
        yield return "5-falls";
    }
}
