namespace Quellor;

// What shows when it fires and when it is hit.
public sealed partial class SoldierBody
{
    /// <summary>Share of its health from which a bullet shakes the whole body, and damage from which a hit counts as the hardest.</summary>
    private const float BigShare = 0.34f, HardestShare = 0.4f;

    /// <summary>A blast worth less than this share of its health hardly shows.</summary>
    private const float FaintShare = 0.01f;

    /// <summary>How fast a hurt arm comes back.</summary>
    private const float ArmHitW = 6f;

    private readonly HitReact _react = new();

    /// <summary>A hurt arm: x is the degrees by which the gun jumps, y how far the left hand has gone to the wound.</summary>
    private DampedSpring3 _armHit;

    /// <summary>White from a hit, 1 to 0.</summary>
    private float _flash;

    private int _shotsSinceReload;
    private bool _reloadPending;

    public override void Kick()
    {
        base.Kick();
        CountShot();
    }

    private void ResetHits()
    {
        _react.Clear();
        _armHit.Reset();
        (_flash, _shotsSinceReload, _reloadPending, _nextPainVoice) = (0f, 0, false, 0f);
    }

    /// <summary>After a magazine's worth of shots it changes the magazine.</summary>
    private void CountShot()
    {
        if (Mind.Live() is not { IsWounded: false, Archetype: not null, FireWeapon: { magSize: >= 1 } weapon } || ++_shotsSinceReload < weapon.magSize) return;
        _shotsSinceReload = 0;
        _reloadPending = true;
    }

    protected override void Flinch(in DamageInfo hit)
    {
        if (_puppet is null) return;
        if (_shield.Exists() && _shield.Deflects(hit))
        {
            _loco?.PlayShieldBlock(0.8f);
            return;
        }

        var health = Math.Max(Health!.max, 1f);
        var blast = hit.kind == DamageKind.Explosion;
        _flash = blast && hit.amount < FaintShare * health ? Math.Max(_flash, 0.15f) : 1f;
        if (hit.amount <= 0f || hit.kind == DamageKind.Fall) return;
        var big = blast ? DeathRules.IsBlast(hit) : hit.kind == DamageKind.Melee || hit.amount >= BigShare * health;
        var singed = blast && !big;
        if (!_isHeavy && !singed) PainVoice();
        var travel = _root!.InverseTransformDirection(HitDirection(hit));
        var point = hit.point == Vector3.Zero ? new Vector3(0f, 1.3f, 0f) : _root.InverseTransformPoint(hit.point);
        React(hit, travel, point, Maths.Clamp01(hit.amount / health / HardestShare), big, singed);
    }

    /// <param name="travel">The way of the hit, and below where it struck, both as the body stands.</param>
    private void React(in DamageInfo hit, Vector3 travel, Vector3 point, float severity, bool big, bool singed)
    {
        if (_isHeavy)
        {
            // Only what throws him or strikes the pack on his back moves him at all.
            if (big && hit.kind == DamageKind.Explosion) _react.Hit(travel, point, severity, headshot: false, big: true, 0.35f);
            else if (point is { Z: < -0.12f, Y: > 1f } && travel.Z > 0.2f) _react.Hit(travel, point, severity, headshot: false, big: false, 0.4f);
            return;
        }

        var scale = singed ? 0.35f : _isArmored ? 0.8f : _isBastion ? 0.85f : 1f;
        _react.Hit(travel, point, severity, hit.headshot, big, scale);
        var stands = _divePose < 0.1f;
        var zone = stands && hit.kind is DamageKind.Bullet or DamageKind.Melee ? EnemyAI.ClassifyHit(point, hit.headshot) : EnemyAI.HitZone.Body;
        if (zone == EnemyAI.HitZone.Leg) _limpSide = point.X < 0f ? -1f : 1f;
        if (zone == EnemyAI.HitZone.ArmLeft) _armHit.Kick(Vector3.UnitY, ArmHitW, 1.2f);
        if (zone == EnemyAI.HitZone.ArmRight) _armHit.Kick(new Vector3((14f + 10f * severity) * scale, 0f, 0f), ArmHitW, 30f);
        if (_loco is not null && stands && _woundBlend <= 0f) PlayFlinch(_loco, hit, travel, severity, big, singed, zone == EnemyAI.HitZone.Leg, scale);
    }

    /// <summary>A movement for the hit, over which the body gives way as well.</summary>
    private void PlayFlinch(LocomotionDriver loco, in DamageInfo hit, Vector3 travel, float severity, bool big, bool singed, bool leg, float scale)
    {
        var bullet = hit.kind == DamageKind.Bullet;
        var away = hit.origin == Vector3.Zero ? 99f : Vector3.Distance(hit.origin, Transform.Position);
        if (AnimHookup.ShouldStagger(DeathRules.IsBlast(hit), bullet, big, away, heavy: false, loco.Speed) && loco.PlayStagger()) return;
        if (big && !singed && !hit.headshot && !leg) loco.PlayHitReaction(travel, (0.55f + 0.45f * severity) * scale);
        else if (AnimHookup.SmallFlinch(bullet, big, hit.headshot, leg, singed)) loco.PlayHitReaction(travel, scale * AnimHookup.FlinchWeight(severity), big: false);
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
