/*
 * Shows the houndmaster with three dogs: how they circle, leap at his whistle, and are replaced by
 * his call once they are dead. Until follows his phases, while the dogs are found through his
 * escort.
 */
namespace Quellor.Content;

/// <summary>The houndmaster's whistle, what his dogs make of it, and his call for more.</summary>
public sealed class BossHounds : BossFight
{
    public override string Name => "bosses-hounds";

    public override IEnumerable<string> Play()
    {
        Begin();
        Meet(EnemyRole.Houndmaster, 21f);
        // Three abreast, 1.5 in front of him and 1.4 apart. Giving them their master puts them
        // into the escort that is read below.
        for (var i = -1; i <= 1; i++)
        {
            var dog = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.Hound), Boss.Transform.Position + Boss.Transform.Forward * 1.5f + Boss.Transform.Right * (1.4f * i), Boss.Transform.Rotation, EnemyScaling.Default, EnemyVariant.Bomb)!;
            dog.ServerSetBossMaster(Boss);
        }

        Run(0.6f);
        LookAtBoss();
        yield return "1-far";
        foreach (var _ in Near()) yield return "1-near";
        Run(3f);
        Watch(Boss.BossEscort[0].Transform.Position);
        yield return "2-dogs-circle";
        Until(1);
        Run(0.45f);
        yield return "3-whistles";
        foreach (var _ in Near()) yield return "3-whistles-near";
        Run(0.5f);
        Watch(Boss.BossEscort[0].Transform.Position);
        yield return "4-dogs-leap";
        // Over a copy, as dying may change the list. They must be gone before phase 2, his call
        // for more, is waited for.
        foreach (var dog in Boss.BossEscort.ToArray()) dog.Health!.Kill(default);
        Until(2);
        Run(0.6f);
        yield return "5-calls";
        foreach (var _ in Near()) yield return "5-calls-near";
        Kill();
        Run(0.7f);
        LookAtBoss();
        yield return "6-falls";
    }
}
