namespace Quellor;

/// <summary>Remembers what brought the local player down, for the report's advice.</summary>
public sealed class KillerTracker : Component
{
    private Health? _health;
    private KillerRecord _last;
    private KillerRecord _downedBy;
    private KillerRecord _diedBy;
    private long _downFrame = -1;
    private long _deathFrame = -1;

    public static KillerTracker? Local { get; private set; }

    public KillerRecord Killer => _downedBy.Valid ? _downedBy : _diedBy.Valid ? _diedBy : _last;

    public static KillerRecord Classify(in DamageInfo hit)
    {
        if (hit.kind == DamageKind.Fall) return new KillerRecord(DeathCause.Fall, null, "", false);
        if (hit.attacker.Live()?.Get<EnemyAI>()?.Archetype is not { } type)
            return new KillerRecord(hit.kind switch { DamageKind.Explosion => DeathCause.Blast, DamageKind.Melee => DeathCause.Melee, _ => DeathCause.Gunfire }, null, "", false);
        var cause = (hit.kind, type.role) switch
        {
            (DamageKind.Melee, EnemyRole.Hornet) => DeathCause.DroneDive,
            (DamageKind.Melee, EnemyRole.Bastion) => DeathCause.ShieldBash,
            (DamageKind.Melee, _) when type.meleeAoeRadius > 0f => DeathCause.Stomp,
            (DamageKind.Melee, _) => DeathCause.Melee,
            (DamageKind.Explosion, EnemyRole.Sapper) => DeathCause.SapperCharge,
            (DamageKind.Explosion, EnemyRole.Censer) => DeathCause.Gas,
            (DamageKind.Explosion, EnemyRole.Kite) => DeathCause.GunshipCrash,
            (DamageKind.Explosion, _) => DeathCause.Grenade,
            (_, EnemyRole.Kite) => DeathCause.GunRun,
            (_, EnemyRole.Marksman) => DeathCause.AimedShot,
            _ => DeathCause.Gunfire,
        };
        return new KillerRecord(cause, type.role, type.displayName, false);
    }

    protected override void OnEnabled()
    {
        Local = this;
        _health = Object.Get<Health>();
        if (!_health.Exists()) return;
        _health.Damaged += OnDamaged;
        _health.Downed += OnDowned;
        _health.Died += OnDied;
        _health.Revived += OnRevived;
    }

    protected override void OnDisabled()
    {
        if (Local == this) Local = null;
        if (!_health.Exists()) return;
        _health.Damaged -= OnDamaged;
        _health.Downed -= OnDowned;
        _health.Died -= OnDied;
        _health.Revived -= OnRevived;
    }

    private void OnDamaged(DamageInfo hit)
    {
        _last = Classify(hit);
        // The hit may be told of after what it did.
        if (Clock.Frame == _downFrame) _downedBy = _last with { downed = true };
        else if (Clock.Frame == _deathFrame && !_downedBy.Valid) _diedBy = _last;
    }

    private void OnDowned(DamageInfo hit)
    {
        _downFrame = Clock.Frame;
        _downedBy = Classify(hit) with { downed = true };
    }

    private void OnDied(DamageInfo hit)
    {
        _deathFrame = Clock.Frame;
        if (!_downedBy.Valid) _diedBy = _last.Valid ? _last : Classify(hit);
    }

    private void OnRevived() => _downedBy = _diedBy = default;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Local = null;
}
