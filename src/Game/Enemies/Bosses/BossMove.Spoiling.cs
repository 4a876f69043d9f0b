namespace Quellor;

// Whoever hurts him enough while he prepares an attack breaks it off.
public abstract partial class BossMove
{
    private float _counterHealth;
    private float _hurt;

    /// <summary>What he would have without the factors that only make him last longer. Shares of it say how hard he must be hit.</summary>
    protected float CounterHealth => _counterHealth > 0f ? _counterHealth : _counterHealth = BossDefs.CounterBase(
        Enemy.Archetype!.health, ThreatTuning.InfantryHealth(Math.Max(1, WaveDirector.I.Live()?.CurrentWave ?? 1), Enemy.Archetype.role));

    /// <summary>Counts a hit against the step that he is in. True once the players' hits in it have come to this share of his counter health.</summary>
    /// <param name="atMost">Damage that always does.</param>
    protected bool IsSpoiltBy(in DamageInfo hit, float share, float atMost = float.MaxValue)
    {
        if (hit.attackerTeam == Team.Enemies) return false;
        _hurt += Weight(hit);
        return _hurt >= Math.Min(share * CounterHealth, atMost);
    }

    /// <summary>One hit is as hard as this share of his counter health; many small ones change nothing.</summary>
    protected bool IsSpoiltAtOnceBy(in DamageInfo hit, float share) => Weight(hit) >= share * CounterHealth;

    private static float Weight(in DamageInfo hit) => BossTop.SpoilAmount(hit.amount, BossTopLive.IsFromPlayer(hit), BossTopLive.Pressure);
}
