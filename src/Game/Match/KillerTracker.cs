namespace Quellor;

/// <summary>Remembers what brought the local player down, for the report's advice.</summary>
public sealed class KillerTracker : Component
{
    /// <summary>Metres around a hit's origin in which a guest looks for who it was.</summary>
    private const float HitReach = 2.5f, BlastReach = 1.6f, AirReach = 7f, PackReach = 2.5f;

    private Health? _health;

    /// <summary>As it was when it struck: a guest hears only later what it did, and a mine is gone by then. Nothing for whoever comes back down.</summary>
    private KillerRecord _last;

    /// <summary>He has been struck on his feet.</summary>
    private bool _stood;

    private KillerRecord _downedBy;
    private KillerRecord _diedBy;
    private long _downFrame = -1;
    private long _deathFrame = -1;

    public static KillerTracker? Local { get; private set; }

    public KillerRecord Killer => _downedBy.Valid ? _downedBy : _diedBy.Valid ? _diedBy : _last;

    public static KillerRecord Classify(in DamageInfo hit)
    {
        if (hit.kind == DamageKind.Fall) return new KillerRecord(DeathCause.Fall, null, "", false);
        if (GasCloud.IsBite(hit))
        {
            var brewer = GasCloud.IsPlague(hit) ? EnemyRole.PlagueDoctor : EnemyRole.Censer;
            return new KillerRecord(DeathCause.Gas, brewer, GameAssets.I?.Enemy(brewer)?.displayName ?? "", false);
        }

        // Its sapper may be dead by now. Then a guest hears only where the blast came from.
        if (hit.attacker.Exists() ? hit.attacker.Get<PlantedBomb>() is not null : hit.kind == DamageKind.Explosion && PlantedBomb.IsAt(hit.origin))
            return new KillerRecord(DeathCause.SapperCharge, EnemyRole.Sapper, GameAssets.I?.Enemy(EnemyRole.Sapper)?.displayName ?? "", false);
        // His own blast is his, whatever lies beside him. Of a drum's nobody is named to a guest, and he would blame whoever stands there.
        if (hit.kind == DamageKind.Explosion && (hit.attacker.Exists() ? hit.attacker.Get<PlayerCombat>() is not null : DestructibleManager.BurstsAt(hit.origin)))
            return new KillerRecord(DeathCause.Blast, null, "", false);
        var enemy = hit.attacker.Live()?.Get<EnemyAI>() ?? Nearest(hit);
        if (hit.kind == DamageKind.Explosion && enemy?.Archetype is null or { blastCause: DeathCause.GunshipCrash } && RocketSalvo.StruckNear(hit.point))
            return new KillerRecord(DeathCause.RocketSalvo, EnemyRole.Kite, WaveTitleCard.VariantName(EnemyVariant.RocketKite)!, false);
        if (enemy is null && hit.kind == DamageKind.Explosion && !Net.IsServer && BombCorpse.NearPack(hit.origin, PackReach))
            return new KillerRecord(DeathCause.Grenade, EnemyRole.Hound, WaveTitleCard.VariantName(EnemyVariant.Bomb)!, false);
        if (enemy?.Archetype is not { } type)
            return new KillerRecord(hit.kind switch { DamageKind.Explosion => DeathCause.Blast, DamageKind.Melee => DeathCause.Melee, _ => DeathCause.Gunfire }, null, "", false);
        var cause = (hit.kind, enemy.Variant) switch
        {
            (DamageKind.Melee, _) => type.meleeCause,
            (DamageKind.Explosion, EnemyVariant.Bomber) when enemy.Object.Get<DroneFlight>() is { Rams: false } => DeathCause.Grenade,
            (DamageKind.Explosion, EnemyVariant.RocketKite) when !enemy.IsDead => DeathCause.RocketSalvo,
            (DamageKind.Explosion, _) => type.blastCause,
            (_, EnemyVariant.Militia) => DeathCause.MilitiaSniper,
            _ => type.shotCause,
        };
        return new KillerRecord(cause, type.role, type.Is(EnemyTraits.ComesFromAfar) ? WaveTitleCard.Name(enemy) : type.displayName, false);
    }

    /// <summary>A guest hears where a hit came from, but not from whom.</summary>
    private static EnemyAI? Nearest(in DamageInfo hit)
    {
        if (Net.IsServer || hit.attacker.Exists()) return null;
        EnemyAI? nearest = null;
        var least = float.MaxValue;
        foreach (var enemy in EnemyAI.Alive)
        {
            var distance = Vector3.Distance(enemy.Transform.Position, hit.origin);
            var reach = enemy.Archetype?.Is(EnemyTraits.ComesFromAfar) == true ? AirReach : hit.kind == DamageKind.Explosion ? BlastReach : HitReach;
            if (distance < Math.Min(least, reach)) (nearest, least) = (enemy, distance);
        }

        return nearest;
    }

    protected override void OnEnabled()
    {
        Local = this;
        _health = Object.Get<Health>();
        if (!_health.Exists()) return;
        _health.Damaged.Listen(this, OnDamaged);
        _health.Downed.Listen(this, OnDowned);
        _health.Died.Listen(this, OnDied);
        _health.Revived.Listen(this, OnRevived);
    }

    protected override void OnDisabled()
    {
        if (Local == this) Local = null;
        if (!_health.Exists()) return;
        _health.Damaged.Forget(OnDamaged);
        _health.Downed.Forget(OnDowned);
        _health.Died.Forget(OnDied);
        _health.Revived.Forget(OnRevived);
    }

    private void OnDamaged(DamageInfo hit)
    {
        // Others may hit him as he falls, and haven't brought him down.
        if (hit.onGround && _stood) return;
        _stood = !hit.onGround;
        _last = Classify(hit);
        // The hit may be told of after what it did.
        if (Clock.Frame == _downFrame) _downedBy = _last with { downed = true };
        else if (Clock.Frame == _deathFrame && !_downedBy.Valid) _diedBy = _last;
    }

    private void OnDowned(DamageInfo hit)
    {
        _downFrame = Clock.Frame;
        _downedBy = _last with { downed = true };
    }

    private void OnDied(DamageInfo hit)
    {
        _deathFrame = Clock.Frame;
        if (!_downedBy.Valid) _diedBy = _last;
    }

    private void OnRevived() => _downedBy = _diedBy = default;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Local = null;
}
