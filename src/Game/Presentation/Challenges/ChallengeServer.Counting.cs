namespace Quellor;

// What counts for which challenge. Companions help with the sapper only.
public sealed partial class ChallengeServer
{
    private const float SapperScanEvery = 0.2f;

    /// <summary>Sappers who have got round to it: killing them stops nothing any more.</summary>
    private readonly HashSet<EnemyAI> _planted = [];

    /// <summary>When the kills of the last second were made.</summary>
    private readonly List<float> _burst = new(8);

    private float _sapperScan;

    public void OnSpawned(EnemyAI enemy) => _planted.Remove(enemy);

    public void OnKilled(EnemyAI enemy, DamageInfo hit)
    {
        if (enemy.Archetype is not { } type) return;
        var byHand = IsHumanAttacker(hit.attacker);
        foreach (var slot in _slots)
        {
            if (slot.State != ChallengeState.Active) continue;
            if (slot.Kind == ChallengeKind.Sapper)
            {
                if (type.Is(EnemyTraits.LaysMines) && hit.attackerTeam == Team.Players && !_planted.Contains(enemy)) SetProgress(slot, slot.Progress + 1);
            }
            else if (byHand && Counts(slot.Kind, enemy, hit))
            {
                Count(slot);
            }
        }
    }

    /// <summary>A clean streak ends with the first wound of a player. Companions may bleed, and whoever falls has nobody to blame.</summary>
    public void OnDamaged(Health hurt, DamageInfo hit)
    {
        if (hit.amount <= 0f || hit.kind == DamageKind.Fall || hurt.team != Team.Players || hurt.Object.Get<Combatant>() is not { isHuman: true }) return;
        foreach (var slot in _slots)
            if (slot.Runs(ChallengeKind.CleanStreak)) SetProgress(slot, 0);
    }

    private static bool Counts(ChallengeKind kind, EnemyAI enemy, DamageInfo hit) => kind switch
    {
        ChallengeKind.Headshots => hit.headshot,
        ChallengeKind.ColdSteel => hit.kind == DamageKind.Melee,
        ChallengeKind.Blindside => enemy.ServerStunned,
        _ => true,
    };

    /// <summary>A player did it, or his sentry or air support did, whose deeds are his; no companion.</summary>
    private static bool IsHumanAttacker(SceneObject? attacker)
    {
        if (!attacker.Exists() || attacker.GetInParents<ICompanionCredit>() is not null) return false;
        return attacker.GetInParents<Combatant>()?.isHuman ?? attacker.GetInParents<PlayerCombat>() is not null;
    }

    private void Count(Slot slot)
    {
        if (slot.Kind == ChallengeKind.Wipeout)
        {
            _burst.Add(Clock.Time);
            SetProgress(slot, _burst.Count(static at => Clock.Time - at <= ChallengeRules.BurstSeconds));
            return;
        }

        slot.LastKill = Clock.Time;
        SetProgress(slot, slot.Progress + 1);
    }

    /// <summary>Chains break and bursts fade while nobody is killed.</summary>
    private void Forget()
    {
        _burst.RemoveAll(static at => Clock.Time - at > ChallengeRules.BurstSeconds);
        foreach (var slot in _slots)
        {
            if (slot.Runs(ChallengeKind.Frenzy) && Clock.Time - slot.LastKill > ChallengeRules.ChainSeconds) SetProgress(slot, 0);
            if (slot.Runs(ChallengeKind.Wipeout)) SetProgress(slot, _burst.Count);
        }
    }

    /// <summary>Enough of the wave is left for it.</summary>
    private bool CanBeDone(ChallengeKind kind, WaveDirector director) => kind != ChallengeKind.Sapper ? director.EnemiesRemaining >= ChallengeRules.Goal(kind)
        : director.Expects(EnemyTraits.LaysMines) || EnemyAI.Alive.Exists(enemy => enemy.Archetype?.Is(EnemyTraits.LaysMines) == true && !_planted.Contains(enemy));

    private void WatchSappers(float delta)
    {
        if ((_sapperScan -= delta) > 0f || !Array.Exists(_slots, static slot => slot.Kind == ChallengeKind.Sapper)) return;
        _sapperScan = SapperScanEvery;
        foreach (var bomb in PlantedBomb.All)
            if (bomb.Owner.Live() is { } sapper) _planted.Add(sapper);
    }
}
