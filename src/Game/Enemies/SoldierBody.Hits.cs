namespace Quellor;

// What shows when he fires and when he is hit.
public sealed partial class SoldierBody
{
    /// <summary>A blast worth less than this share of his health hardly shows.</summary>
    private const float FaintShare = 0.01f;

    /// <summary>How fast a hurt arm comes back.</summary>
    private const float ArmHitW = 6f;

    /// <summary>A hurt arm: x is the degrees by which the gun jumps, y how far the left hand has gone to the wound.</summary>
    private DampedSpring3 _armHit;

    public override bool IsShieldedFrom(in DamageInfo hit) => _shield.Exists() && _shield.Stops(hit);

    protected override void Flinch(in DamageInfo hit)
    {
        if (_shield.Exists() && _shield.Deflects(hit))
        {
            _body.Legs.PlayShieldBlock(0.8f);
            return;
        }

        _flash = hit.kind == DamageKind.Explosion && hit.amount < FaintShare * Math.Max(Health!.max, 1f) ? Math.Max(_flash, 0.15f) : 1f;
        if (hit.amount <= 0f || hit.kind == DamageKind.Fall) return;
        var blow = _body.Feel(hit, HitDirection(hit), Health!);
        if (_isHeavy)
        {
            HitHeavy(hit, blow);
            return;
        }

        if (!blow.Singes) PainVoice();
        // Nothing disturbs a boss in what he does, so nothing makes him stagger.
        if (_isBoss) return;
        var scale = blow.Singes ? 0.35f : _isArmored ? 0.8f : _isBastion ? 0.85f : 1f;
        _body.Shock.Hit(blow.Travel, blow.Point, blow.Severity, hit.headshot, blow.Big, scale);
        var stands = _divePose < 0.1f;
        var zone = stands && hit.kind is DamageKind.Bullet or DamageKind.Melee ? EnemyAI.ClassifyHit(blow.Point, hit.headshot) : EnemyAI.HitZone.Body;
        if (zone == EnemyAI.HitZone.Leg) _limpSide = blow.Point.X < 0f ? -1f : 1f;
        if (zone == EnemyAI.HitZone.ArmLeft) _armHit.Kick(Vector3.UnitY, ArmHitW, 1.2f);
        if (zone == EnemyAI.HitZone.ArmRight) _armHit.Kick(new Vector3((14f + 10f * blow.Severity) * scale, 0f, 0f), ArmHitW, 30f);
        if (stands && _woundBlend <= 0f) _body.Flinch(hit, blow, scale, zone == EnemyAI.HitZone.Leg);
    }

    /// <summary>Only what throws him or strikes the pack on his back moves him at all.</summary>
    private void HitHeavy(in DamageInfo hit, in Blow blow)
    {
        if (blow.Big && hit.kind == DamageKind.Explosion) _body.Shock.Hit(blow.Travel, blow.Point, blow.Severity, headshot: false, big: true, 0.35f);
        else if (blow.Point is { Z: < -0.12f, Y: > 1f } && blow.Travel.Z > 0.2f) _body.Shock.Hit(blow.Travel, blow.Point, blow.Severity, headshot: false, big: false, 0.4f);
    }

    private void ResetHits()
    {
        _armHit.Reset();
        (_flash, _reloadPending, _nextPainVoice) = (0f, false, 0f);
    }

    private Vector3 HitDirection(in DamageInfo hit) => DeathRules.Direction(hit) is var way && way != Vector3.Zero ? way : AwayFromPlayers();

    /// <summary>For a hit that doesn't say where it came from.</summary>
    private Vector3 AwayFromPlayers()
    {
        var from = Combatant.NearestPlayerSide(Transform.Position) is { } player ? player.Transform.Position : Transform.Position + Transform.Forward;
        var way = (Transform.Position - from).Flat().Direction();
        return way == Vector3.Zero ? -Transform.Forward : way;
    }
}
