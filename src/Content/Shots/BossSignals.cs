namespace Quellor.Content;

/// <summary>A jammer at work: his entrance, the blinking lamp, the pulse, and what is left of the display.</summary>
public sealed class BossSignals : BossFight
{
    public override string Name => "bosses-jammer";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.SignalJammerBoss, 16f);
        yield return "1-far";
        foreach (var _ in Near()) yield return "1-near";
        Until(2);
        Run(0.5f);
        LookAtBoss();
        yield return "2-first-pulse";
        foreach (var _ in Near()) yield return "2-first-pulse-near";
        Until(1);
        Run(1f);
        LookAtBoss();
        yield return "3-charges";
        foreach (var _ in Near()) yield return "3-charges-near";
        Until(2);
        Run(0.6f);
        yield return "4-pulse";
        Kill();
        Run(0.7f);
        LookAtBoss();
        yield return "5-falls";
        foreach (var _ in Near()) yield return "5-falls-near";
    }
}
