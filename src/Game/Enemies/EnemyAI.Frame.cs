/*
 * Runs an enemy's frame on the host. OnUpdate deals with death and the end of the match, lets
 * timers recover, gives the acts a chance to take the whole frame, thinks when due, and then Act
 * sets the pace, turns, aims and picks the way of firing. Wherever acts are asked to take over,
 * the first to agree wins, so their order in _acts matters. Interrupt is the common way to break
 * things off, and StopRanged must run in frames of Act without fire, since it keeps the pauses and
 * the heavy's cooling going.
 */
namespace Quellor;

// One frame of the host: timers, thinking when it is due, then turning, aiming and firing. At each point its acts may come first.
public sealed partial class EnemyAI
{
    private const float FireCone = 30f;
    private const float TurnToTargetWithin = 12f;
    private const float SuppressionDecay = 0.5f;
    private const float HeavyTurnWhileFiring = 0.7f;
    private const float PitchStep = 0.5f;

    private float _thinkTimer;

    /// <summary>Seconds the target has been in sight and reach; the aim settles with them.</summary>
    private float _losTime;

    /// <summary>
    /// Runs down only in frames in which it could otherwise fire, so a target out of sight doesn't
    /// use it up.
    /// </summary>
    private float _reactionLeft;
    private Vector3 _lookPoint;
    private float _lookUntil = -99f;
    private float _despawnTimer = -1f;
    private bool _standsDown;
    private bool _hasNobody;

    /// <summary>Known on the host.</summary>
    public State Doing { get; internal set; }

    /// <summary>How pinned down it is, 0 to 1; known on the host.</summary>
    public float Suppression { get; private set; }

    /// <summary>Its hands are full; known on the host.</summary>
    public bool IsBusy => _meleeWindupLeft > 0f || _specialTele != 0 || Array.Exists(_acts, static act => act.IsBusy);

    /// <summary>It wouldn't leave what it is busy with for anything.</summary>
    internal bool StaysAtIt => IsBusy && !Array.Exists(_acts, static act => act.CanWait);

    /// <summary>Lies, or is on its way down or up; known on the host.</summary>
    public bool LiesDown => _prone.Live() is { IsHeld: true };

    protected override void OnUpdate()
    {
        if (!IsSpawned || !IsServer || Archetype is not { } type) return;
        var delta = Clock.Delta;
        // Comes before the check for death, so that a dead enemy's sign is taken down too.
        Show(EnemySign.Reload, !IsDead && !WoundedActive && _weapon is { IsReloading: true } && !MatchOver);
        if (IsDead)
        {
            _despawnTimer -= delta;
            if (_despawnTimer <= 0f) NetworkObject!.Despawn();
            return;
        }

        // The previous value is kept so that the interruption comes once, on the first frame after
        // the match ends.
        var stoodDown = _standsDown;
        _standsDown = MatchOver;
        if (_standsDown)
        {
            if (!stoodDown) Interrupt(Interruption.MatchOver);
            return;
        }

        TakeStrength();
        // While it lies wounded, reload, melee timer and suppression stand still.
        if (!WoundedActive) Recover(delta);
        foreach (var act in _acts)
            if (act.Holds(delta)) return;
        // Thinking comes before acting, so a new decision takes effect in the same frame.
        if (ThinkIsDue(delta)) Think(type);
        Act(type, delta);
        Walk.Unstick(delta);
    }

    /// <summary>Whatever is going on ends, for one reason or another. Each act knows which reasons concern it.</summary>
    internal void Interrupt(Interruption why)
    {
        CancelMelee();
        foreach (var act in _acts) act.Interrupted(why);
        // The order of the Interruption values decides how much ends: below Dives only melee and
        // what the acts drop, up to Dives also cover, burst and walking, up to Moved also the
        // approach point, and beyond that sight time, reload, signs and target. A new reason must
        // be placed in the enum accordingly.
        if (why < Interruption.Dives) return;

        ReleaseCover();
        (_shotsInBurst, _telegraphTimer) = (0, 0f);
        if (why != Interruption.Helps) Walk.Stop();
        if (why == Interruption.Dives) return;

        _approachPoint = null;
        if (why <= Interruption.Moved) return;

        _losTime = 0f;
        _weapon?.CancelReload();
        _specialTele = 0;
        Telegraph(0);
        // Whoever is wounded keeps his target.
        if (why != Interruption.Wounded) (_target, SeesTarget) = (null, false);
    }

    /// <summary>Back on its feet, with nothing of the old fight in mind.</summary>
    internal void StartAfresh()
    {
        Walk.TurnsBody = true;
        (_losTime, _thinkTimer, Doing, _reactionLeft) = (0f, 0f, State.Advance, ReactionDelay());
        PauseBurst(0.3f);
    }

    internal void ThinkNow() => _thinkTimer = 0f;

    internal bool ThinkIsDue(float delta)
    {
        _thinkTimer -= delta;
        if (_thinkTimer > 0f) return false;
        // The full interval starts anew; time overshot by a long frame isn't carried over.
        _thinkTimer = ThinkInterval;
        return true;
    }

    private void Recover(float delta)
    {
        _weapon?.Tick(delta);
        if (_meleeTimer > 0f) _meleeTimer -= delta;
        // Full suppression is gone after two seconds.
        Suppression = Math.Max(0f, Suppression - SuppressionDecay * delta);
    }

    private void Act(EnemyArchetype type, float delta)
    {
        // Aggression of 1.5 adds 7.5 percent to the run, 2 or more adds 15, and below 1 nothing is
        // taken away.
        var speed = Walk.Runs ? type.runSpeed * (1f + 0.15f * Math.Clamp(Scaling.aggression - 1f, 0f, 1f)) : type.walkSpeed;
        foreach (var act in _acts) speed = act.Pace(speed);
        Walk.Speed = speed * PoisonCloud.SpeedScale(this);
        foreach (var act in _acts)
        {
            if (!act.ActAlone(delta)) continue;
            // Here the flag can only be cleared. If the target is lost while an act has the frame,
            // the NoTarget interruption still comes once the act lets go.
            _hasNobody &= !_target.Exists();
            StopRanged(delta);
            return;
        }

        var hadNobody = _hasNobody;
        _hasNobody = !_target.Exists();
        if (_hasNobody)
        {
            // Only on the first frame without a target; repeated, it would stop every walk that
            // thinking begins.
            if (!hadNobody) Interrupt(Interruption.NoTarget);
            StopRanged(delta);
            Walk.TurnsBody = true;
            return;
        }

        var way = _target!.ChestPoint - EyePoint;
        var distance = way.Length();
        Face(type, way, distance, delta);
        AimAtTarget();
        if (ActsHold(delta) || UpdateMelee(type, delta) || _weapon is null)
        {
            StopRanged(delta);
            return;
        }

        if (_weapon.Mag == 0 && !_weapon.IsReloading && _weapon.StartReload()) Bark(EnemyVoice.Line.Reloading, 0.5f);
        if (!MayFire(type, way, distance))
        {
            StopRanged(delta);
            return;
        }

        // Counts during the reaction delay as well, so the aim is already settling before the
        // first shot.
        _losTime += delta;
        if (_reactionLeft > 0f)
        {
            _reactionLeft -= delta;
            StopRanged(delta);
            return;
        }

        // The time without fire is handed over once and zeroed; more than a second of it makes a
        // heavy spin up or vent anew.
        var blocked = _rangedBlocked;
        _rangedBlocked = 0f;
        if (type.fire == EnemyFire.Rotary) HeavyFire(delta, distance, blocked);
        else if (type.fire == EnemyFire.AimedShots) MarksmanFire(type, delta, distance);
        else BurstFire(type, delta, distance);
    }

    private bool ActsHold(float delta)
    {
        foreach (var act in _acts)
            if (act.Act(delta)) return true;
        return false;
    }

    private void Face(EnemyArchetype type, Vector3 way, float distance, float delta)
    {
        Vector3 direction;
        if (IsBusy || (SeesTarget && (Doing == State.Engage || type.Is(EnemyTraits.FacesTarget) || distance < TurnToTargetWithin))) direction = way;
        else if (Clock.Time < _lookUntil) direction = _lookPoint - Transform.Position;
        else
        {
            Walk.TurnsBody = true;
            return;
        }

        // A heavy turns at 0.7 of its rate only while the cycle is in its firing part, not during
        // spin-up or venting.
        var rate = type.turnRate * (type.fire == EnemyFire.Rotary && _heavyCycle is >= 0f and < HeavyFireTime ? HeavyTurnWhileFiring : 1f);
        foreach (var act in _acts) rate *= act.TurnScale;
        Walk.TurnTo(direction, rate * delta);
    }

    /// <summary>Lifts the gun to where the target is, or lets it sink.</summary>
    internal void AimAtTarget()
    {
        var way = _target!.ChestPoint - EyePoint;
        // The sign is turned because positive looks down: a target 1 higher at a distance of 2
        // gives -30. The lower bound and the clamp keep Asin from yielding NaN.
        PitchGun(SeesTarget ? -MathF.Asin(Math.Clamp(way.Y / Math.Max(way.Length(), 0.01f), -1f, 1f)) * Maths.RadiansToDegrees : 0f);
    }

    /// <param name="pitch">Degrees; positive looks down.</param>
    internal void PitchGun(float pitch)
    {
        // Changes of up to half a degree are not written, but a return to 0 is, or the gun would
        // stay slightly tilted.
        if (Math.Abs(pitch - _aimPitch.Value) > PitchStep || (pitch == 0f && _aimPitch.Value != 0f)) _aimPitch.Value = pitch;
    }

    private bool MayFire(EnemyArchetype type, Vector3 way, float distance)
    {
        // A gun loaded shell by shell may fire in mid-reload once a round is in.
        if (!SeesTarget || (_weapon!.IsReloading && !(_weapon.data.reloadPerShell && _weapon.Mag > 0))) return false;
        // With an engage range of 60 and a gun range of 50, it fires up to 45.
        if (distance > Math.Min(type.engageRange, 0.9f * _weapon.data.range)) return false;
        var flat = way.Flat();
        // A target almost straight above or below has no usable flat direction and passes without
        // the angle check.
        return flat.LengthSquared() < 0.01f || Look.Angle(Transform.Forward.Flat(), flat) <= FireCone;
    }
}
