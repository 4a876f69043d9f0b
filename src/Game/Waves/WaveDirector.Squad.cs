namespace Quellor;

// Who fights, how well it goes, and what a kill is worth. The size of the waves follows.
public sealed partial class WaveDirector
{
    private const float ParPerEnemy = 3.5f;
    private const float ParBase = 30f;

    private SquadTuning _squad = SquadTuning.Solo;
    private SquadTuning _paySquad = SquadTuning.Solo;

    /// <summary>How easy the last waves were: -1 a struggle, 1 a walk.</summary>
    private float _paceBias;

    private int _waveDowns;
    private float _hpSum;
    private int _hpSamples;
    private float _nextHpSample;
    private int _spawnedThisWave;

    private float WaveParSeconds => _spawnedThisWave * ParPerEnemy + ParBase;

    /// <summary>Factor on the pay for this enemy. A drone whose operator sends the next one at once is worth nothing.</summary>
    public float RewardMultiplier(EnemyAI enemy) => enemy is { Archetype.role: EnemyRole.Hornet, BossMaster.Archetype.role: EnemyRole.DroneOperator } ? 0f :
        ScalingTuning.RewardMultiplier(_def?.modifier ?? WaveModifier.None, _elites.Contains(enemy)) * ScalingTuning.VariantReward(enemy.Variant);

    private void RefreshSquad()
    {
        var humans = Math.Max(1, CountPresent(static _ => true));
        _humansConnected.Value = humans;
        var companions = CompanionCount(hired: false);
        _paySquad = SquadTuning.For(humans, companions);
        // Soldiers whom somebody has called fight like companions, but bring in no other pay.
        companions += CompanionCount(hired: true);

        // A partner who has bled out no longer counts for the size of the pushes.
        var spawnCompanions = humans >= 2 && companions >= 2 && HumansBledOut() >= 1 ? 1 : companions;
        var spawnHumans = humans > 1 && companions == 0 && HumansAlive() == 1 ? 1 : humans;
        var row = SquadTuning.At(SquadTuning.For(spawnHumans, spawnCompanions, PrestigeWeb.SquadLevel), CurveWave);
        if (ReferenceEquals(row, _squad)) return;
        var before = _squad;
        _squad = row;
        if (Phase == WavePhase.Active) RetuneQueue(before, row);
        Decide($"Squad retuned {before.label} -> {row.label}");
    }

    /// <summary>Those of the players who are there and for whom it holds. Whoever has lost the line neither counts nor decides.</summary>
    internal static int CountPresent(Predicate<ulong> holds)
    {
        var count = 0;
        if (NetworkManager.Current is { IsListening: true } manager)
            foreach (var client in manager.ConnectedClients)
                if (holds(client) && manager.Hears(client, LinkWatchRules.AbsentSeconds)) count++;
        return count;
    }

    private static int CompanionCount(bool hired)
    {
        var count = 0;
        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: false, IsActive: true } && body.isHired == hired) count++;
        return count;
    }

    private static int HumansBledOut() => Humans(alive: false);

    private static int HumansAlive() => Humans(alive: true);

    private static int Humans(bool alive)
    {
        var count = 0;
        foreach (var body in Combatant.PlayerSide)
            if (body.isHuman && body.health.Live() is { } health && health.IsDead != alive) count++;
        return count;
    }

    private void SampleHumanHealth()
    {
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.isHuman || body.health.Live() is not { } health) continue;
            _hpSamples++;
            if (health.IsAlive) _hpSum += health.Fraction;
        }
    }

    /// <summary>Whoever has nobody to fight, whatever his squad does, is sought after a while.</summary>
    private static void NoteWhoSeesEnemies()
    {
        foreach (var body in Combatant.PlayerSide)
            if (body.isHuman && (EnemyAI.Alive.Count == 0 || !body.IsTargetable || SeesEnemy(body.EyePoint))) body.LastFoeTime = Clock.Time;
    }

    private static (Combatant? Who, float Seconds) LongestWithoutFoe()
    {
        var (who, longest) = ((Combatant?)null, 0f);
        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: true, IsTargetable: true } && Clock.Time - body.LastFoeTime > longest) (who, longest) = (body, Clock.Time - body.LastFoeTime);
        return (who, longest);
    }

    private static bool SeesEnemy(Vector3 eye)
    {
        foreach (var enemy in EnemyAI.Alive)
            if (enemy.Combatant!.ShownTo(eye) is not null) return true;
        return false;
    }

    private void CountDown(Health body, DamageInfo hit)
    {
        if (body.team == Team.Players && Phase == WavePhase.Active) _waveDowns++;
    }

    private void EvaluatePace()
    {
        var health = _hpSamples > 0 ? _hpSum / _hpSamples : 1f;
        var raw = PaceOf(Clock.Time - _waveStartTime, WaveParSeconds, health, _waveDowns);
        _paceBias = Math.Clamp(_paceBias + (raw - _paceBias) * 0.5f, -1f, 1f);
    }

    /// <summary>One wave's verdict, from its time, the squad's average health and how often somebody went down.</summary>
    internal static float PaceOf(float seconds, float par, float health, int downs)
    {
        var time = Math.Clamp((par - seconds) / par, -0.5f, 0.5f);
        var raw = time + (downs == 0 ? 0.25f : 0f) + (health > 0.75f ? 0.15f : 0f) - Math.Max(0f, 0.5f - health) - 0.35f * downs;
        return Math.Clamp(raw, -1f, 1f);
    }
}
