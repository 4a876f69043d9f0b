namespace Quellor;

// Being hit disturbs; being killed ends everything at once.
public sealed partial class EnemyAI
{
    private const float DespawnDelay = 6f;
    private const float HeavyHitShare = 0.35f;

    private void OnServerDamaged(DamageInfo hit)
    {
        if (WoundIntercept(hit)) return;
        if (_isHelping && hit.amount > 0f) ReviveCancel(done: false);
        if (!_hasLos && hit.attacker.Exists() && hit.attacker.Get<Combatant>() is { IsActive: true } attacker)
        {
            var at = attacker.Transform.Position;
            SetLastKnown(Around(at, Dice.Rules.Range(0f, 0.1f * Vector3.Distance(at, Transform.Position))));
            Glance(_lastKnownPos);
        }

        _losTime *= 0.5f;
        if (!IsSteady && hit.amount > HeavyHitShare * Health!.max) Disturb();
        _special?.Damaged(hit);
        GrenadeDamaged(hit);
        ReactDamaged(hit);
    }

    private void Disturb()
    {
        _burstPause = Math.Max(_burstPause, 0.35f);
        if (_meleeWindupLeft <= 0f) return;
        CancelMelee();
        _meleeTimer = Math.Max(_meleeTimer, 0.4f);
    }

    private void OnServerDied(DamageInfo hit)
    {
        _state = State.Dead;
        _special?.Died(hit);
        _special?.Cancel();
        GrenadeDied();
        WoundDied();
        ReactClear();
        _meleeWindupLeft = 0f;
        _specialTele = _rangedTele = _meleeTele = 0;
        CommitTelegraph();
        ReleaseCover();
        Halt();
        if (_agent.Exists()) _agent.Enabled = false;
        Alive.Remove(this);
        _despawnTimer = DespawnDelay;
        AnyKilled.Raise(this, hit);
    }
}
