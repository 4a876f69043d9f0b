namespace Quellor;

// Those whom a boss has brought or called belong to him.
public sealed partial class EnemyAI
{
    private const float RageAggression = 2f;

    private EnemyAI? _bossMaster;

    /// <summary>The boss whose man it is.</summary>
    [Live]
    public EnemyAI? BossMaster => _bossMaster.Live();

    /// <summary>Host.</summary>
    public void ServerSetBossMaster(EnemyAI? boss)
    {
        if (IsServer && boss.Exists() && boss != this) _bossMaster = boss;
    }

    /// <summary>From now on it presses harder.</summary>
    internal void Enrage()
    {
        var scaling = Scaling;
        scaling.aggression = Math.Max(scaling.aggression, RageAggression);
        Scaling = scaling;
    }
}
