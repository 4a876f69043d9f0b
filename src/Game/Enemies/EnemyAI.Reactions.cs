/*
 * Turns hits, near misses and flashes into short handicaps. The React methods for these events set
 * an end time and often a flag in _roleState; ReactUpdate clears flags whose time is over and
 * reports whether a dive or a flash takes the whole frame. Limping and ducking don't hold the
 * frame, and limping and staggering act through ReactSpeed. The flags share one byte with prone,
 * reloading and the lowered shield, so each change has to leave the other bits alone.
 */
namespace Quellor;

// What happens to a soldier between two thoughts: staggering, limping, ducking, being blinded, diving away from a grenade.
public sealed partial class EnemyAI
{
    private const byte RsShieldDown = 1;
    private const byte RsProne = 4;
    private const byte RsReload = 8;
    private const byte RsFlashed = 16;
    private const byte RsDuck = 32;
    private const byte RsDive = 64;
    private const byte RsLimp = 128;
    /// <summary>
    /// What ReactClear wipes in one go. Prone, reloading and the lowered shield are left out and
    /// outlast it.
    /// </summary>
    private const byte RsReactMask = RsFlashed | RsDuck | RsDive | RsLimp;

    private const float LimpMin = 2f, LimpMax = 3f, LimpSpeedScale = 0.55f;
    private const float StaggerSeconds = 0.45f, StaggerSpeedScale = 0.25f, StaggerShare = 0.34f, StaggerBlast = 20f;
    private const float ArmGunDelay = 0.6f, ArmSupportDelay = 0.35f;
    private const float FlashMin = 1f, FlashMax = 2.5f, FlashStepBack = 0.5f;
    private const float DuckSeconds = 0.5f, DuckGap = 1.6f, DuckChance = 0.7f;
    private const float LegTop = 0.85f, ArmBottom = 1.05f, ArmTop = 1.62f, ArmSide = 0.17f;

    private float _limpUntil;
    private float _staggerUntil;
    private float _flashUntil;
    private float _flashStart;
    private float _duckUntil;
    private float _nextDuckAllowed;

    /// <summary>Where a hit struck, for whoever shows it.</summary>
    public enum HitZone : byte { Body, Head, Leg, ArmLeft, ArmRight }

    public bool IsFlashed => HasRole(RsFlashed);

    public bool IsDucking => HasRole(RsDuck);

    public bool IsDiving => HasRole(RsDive);

    public bool IsLimping => HasRole(RsLimp);

    /// <summary>A blast has made it lower its shield.</summary>
    public bool ShieldDown => HasRole(RsShieldDown);

    private bool Reacts => Archetype?.Is(EnemyTraits.Reacts) == true && _state != State.Dead && !WoundedActive;

    /// <summary>
    /// Whoever is steady is spared staggering, limping and ducking, but not flashes. Without an
    /// archetype it counts as steady.
    /// </summary>
    private bool IsSteady => Archetype is not { } type || type.Is(EnemyTraits.Lumbers) || BossDefs.IsBoss(type.role);

    /// <param name="rigLocal">Metres on a body of normal size: x to its right, y up.</param>
    public static HitZone ClassifyHit(Vector3 rigLocal, bool headshot)
    {
        if (headshot) return HitZone.Head;
        if (rigLocal.Y < LegTop) return HitZone.Leg;
        // Only a band beside the trunk counts as an arm: 0.3 m to the right at a height of 1.3 is
        // the right arm, at 0.95 it is the body.
        if (rigLocal.Y is <= ArmBottom or >= ArmTop || Math.Abs(rigLocal.X) <= ArmSide) return HitZone.Body;
        return rigLocal.X > 0f ? HitZone.ArmRight : HitZone.ArmLeft;
    }

    /// <summary>A blinding flash nearby.</summary>
    /// <param name="closeness">0 at the edge of its reach, 1 at its centre.</param>
    public void ReactFlash(float closeness, float minSeconds = FlashMin, float maxSeconds = FlashMax)
    {
        if (!Reacts || IsDiving) return;
        // At a closeness of 0.5 the defaults give 1.75 s, and half of that for somebody who
        // lumbers.
        var seconds = minSeconds + (maxSeconds - minSeconds) * Maths.Clamp01(closeness);
        if (Archetype!.Is(EnemyTraits.Lumbers)) seconds *= 0.5f;
        // A second flash while blinded may lengthen the time but doesn't start the stumble again.
        if (!IsFlashed) _flashStart = Clock.Time;
        _flashUntil = Math.Max(_flashUntil, Clock.Time + seconds);
        SetRole(RsFlashed, true);
        SetRole(RsDuck, false);
        CancelMelee();
        GrenadeCancel();
    }

    internal void LowerShield(bool lowered)
    {
        if (lowered) CancelMelee();
        SetRole(RsShieldDown, lowered);
    }

    /// <summary>
    /// For flying types these flags read as off, whatever the byte holds.
    /// </summary>
    private bool HasRole(byte bit) => Archetype?.Is(EnemyTraits.Flies) != true && (_roleState.Value & bit) != 0;

    /// <summary>
    /// Takes a mask of several bits as well. Setting duck on a prone soldier makes 4 into 36;
    /// clearing it gives 4 again.
    /// </summary>
    private void SetRole(byte bit, bool on) => _roleState.Value = (byte)(on ? _roleState.Value | bit : _roleState.Value & ~bit);

    private void ReactClear()
    {
        // Needed besides the flags, because ReactUpdate goes on with a dive for as long as this
        // isn't negative.
        _diveT = -1f;
        _limpUntil = _duckUntil = _flashUntil = 0f;
        SetRole(RsReactMask, false);
    }

    private void ReactDamaged(DamageInfo hit)
    {
        if (!Reacts || IsSteady || Health!.Current <= 0f || hit.amount <= 0f) return;
        var blast = hit.kind == DamageKind.Explosion;
        // With 100 health a hit of 34 staggers, a blast does so from 20, and a melee hit at any
        // strength.
        if (hit.amount >= StaggerShare * Health.max || hit.kind == DamageKind.Melee || (blast && hit.amount >= StaggerBlast)) _staggerUntil = Clock.Time + StaggerSeconds;
        if (hit.kind is not (DamageKind.Bullet or DamageKind.Melee) || ProneHeld) return;
        // A hit without a point is taken as one to the chest. Others are divided by the body's
        // size to fit the zones: 1.2 m up on a body of size 1.5 becomes 0.8, a leg.
        var local = hit.point.LengthSquared() <= 0.0001f ? new Vector3(0f, 1.3f, 0f) : Transform.InverseTransformPoint(hit.point) / Math.Max(EnemySize.Visual(Archetype), 0.1f);
        switch (ClassifyHit(local, hit.headshot))
        {
            case HitZone.Leg:
                _limpUntil = Math.Max(_limpUntil, Clock.Time + Dice.Rules.Range(LimpMin, LimpMax));
                SetRole(RsLimp, true);
                break;
            case HitZone.ArmRight:
                _telegraphTimer = 0f;
                _burstPause = Math.Max(_burstPause, ArmGunDelay);
                break;
            case HitZone.ArmLeft:
                _burstPause = Math.Max(_burstPause, ArmSupportDelay);
                break;
        }
    }

    /// <summary>A bullet went by within a metre.</summary>
    private void ReactNearMiss()
    {
        if (!Reacts || IsSteady || IsFlashed || IsDiving || ProneHeld || Clock.Time < _nextDuckAllowed) return;
        if (!_cover.Exists() && AgentSpeedSquared >= 1f) return;
        // Set before the dice fall, so a failed throw also uses up the 1.6 s. Otherwise a burst of
        // near misses would make ducking almost certain.
        _nextDuckAllowed = Clock.Time + DuckGap;
        if (!Dice.Rules.Chance(DuckChance)) return;
        _duckUntil = Clock.Time + DuckSeconds;
        SetRole(RsDuck, true);
        _telegraphTimer = 0f;
        _burstPause = Math.Max(_burstPause, 0.45f);
    }

    /// <summary>True while a reaction holds the whole frame.</summary>
    private bool ReactUpdate(float delta)
    {
        // The dive is asked for separately, as its flag is already gone while the soldier gets up.
        if ((_roleState.Value & RsReactMask) == 0 && _diveT < 0f) return false;
        if (Clock.Time >= _limpUntil) SetRole(RsLimp, false);
        if (Clock.Time >= _duckUntil) SetRole(RsDuck, false);
        return _diveT >= 0f ? DiveStep(delta) : IsFlashed && FlashStep(delta);
    }

    /// <summary>Stumbles back, sees nothing, does nothing.</summary>
    private bool FlashStep(float delta)
    {
        if (Clock.Time >= _flashUntil)
        {
            SetRole(RsFlashed, false);
            // Sight comes back before the ability to act: at least 0.35 s of reaction time remain.
            _reactionLeft = Math.Max(_reactionLeft, 0.35f);
            return false;
        }

        Halt();
        var since = Clock.Time - _flashStart;
        // Slows evenly from 1.3 m/s to nothing in 0.5 s, about 0.33 m in all. The factor 2 belongs
        // to FlashStepBack; with a longer time the speed would turn negative and carry it
        // forwards.
        if (since < FlashStepBack && OnMesh) _agent!.Move(-Transform.Forward * ((1f - 2f * since) * 1.3f * delta));
        StopRanged(delta);
        return true;
    }

    private float ReactSpeed(float speed)
    {
        // Capped at walking speed first, so running doesn't help. At a walk of 2 m/s limping
        // leaves 1.1, and staggering as well leaves 0.275.
        if (IsLimping) speed = Math.Min(speed, Archetype!.walkSpeed) * LimpSpeedScale;
        return Clock.Time < _staggerUntil ? speed * StaggerSpeedScale : speed;
    }
}
