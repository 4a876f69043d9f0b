namespace Quellor;

// One frame of the host: timers, thinking when it is due, then turning, aiming and firing.
public sealed partial class EnemyAI
{
    private const float FireCone = 30f;
    private const float TurnToTargetWithin = 12f;
    private const float SuppressionDecay = 0.5f;
    private const float HeavyTurnWhileFiring = 0.7f;
    private const float StuckSpeed = 0.3f;
    private const float StuckSeconds = 2.5f;
    private const float StuckNearGoal = 1.5f;
    private const float PitchStep = 0.5f;

    private State _state;
    private float _thinkTimer;
    private bool _hasLos;

    /// <summary>Seconds the target has been in sight and reach; the aim settles with them.</summary>
    private float _losTime;

    private float _reactionLeft;
    private float _suppression;
    private Vector3 _lookPoint;
    private float _lookUntil = -99f;
    private bool _wantRun;
    private float _stuckTimer;
    private Vector3 _lastPos;
    private float _despawnTimer = -1f;
    private bool _standingDown;
    private float _specialStartTime = -99f;

    protected override void OnUpdate()
    {
        if (!IsSpawned || !IsServer || Archetype is not { } type) return;
        var delta = Clock.Delta;
        ReloadBitTick();
        if (IsDead)
        {
            _despawnTimer -= delta;
            if (_despawnTimer <= 0f) NetworkObject!.Despawn();
            return;
        }

        if (MatchOver)
        {
            StandDown();
            return;
        }

        _standingDown = false;
        if (WoundedActive)
        {
            WoundedServerUpdate(type, delta);
            return;
        }

        _weapon?.Tick(delta);
        if (_meleeTimer > 0f) _meleeTimer -= delta;
        _suppression = Math.Max(0f, _suppression - SuppressionDecay * delta);
        if (ReactUpdate(delta)) return;
        _thinkTimer -= delta;
        if (_thinkTimer <= 0f)
        {
            _thinkTimer = ThinkInterval;
            Think(type);
        }

        ProneTick();
        Act(type, delta);
        UnstickCheck(delta);
    }

    /// <summary>The match is over: whoever still stands lowers the gun.</summary>
    private void StandDown()
    {
        if (_standingDown) return;
        _standingDown = true;
        EndWindups();
        ReviveCancel(done: false);
        ReactClear();
        ProneSet(false);
        Telegraph(0);
        ReleaseCover();
        (_shotsInBurst, _telegraphTimer, _target, _hasLos) = (0, 0f, null, false);
        Halt();
        if (OnMesh) _agent!.ResetPath();
    }

    /// <summary>Whatever was about to be done isn't.</summary>
    private void EndWindups()
    {
        CancelMelee();
        _special?.Cancel();
        GrenadeCancel();
    }

    private void Act(EnemyArchetype type, float delta)
    {
        if (_agent.Exists())
            _agent.Speed = ReactSpeed(_wantRun ? type.runSpeed * (1f + 0.15f * Math.Clamp(_scaling.aggression - 1f, 0f, 1f)) : type.walkSpeed);
        if (_isHelping)
        {
            ReviveAct(type, delta);
            return;
        }

        if (!_target.Exists())
        {
            EndWindups();
            StopRanged(delta);
            if (_agent.Exists()) _agent.TurnsBody = true;
            return;
        }

        var way = _target.ChestPoint - EyePoint;
        var distance = way.Length();
        Face(type, way, distance, delta);
        PitchGun(way, distance);
        if (_special?.Act(delta) == true || UpdateGrenadeWindup(delta) || ProneBusy || UpdateMelee(type, delta) || _weapon is null)
        {
            StopRanged(delta);
            return;
        }

        if (_weapon.Mag == 0 && !_weapon.IsReloading) _weapon.StartReload();
        if (!MayFire(type, way, distance))
        {
            StopRanged(delta);
            return;
        }

        _losTime += delta;
        if (_reactionLeft > 0f)
        {
            _reactionLeft -= delta;
            StopRanged(delta);
            return;
        }

        var blocked = _rangedBlocked;
        _rangedBlocked = 0f;
        if (type.fire == EnemyFire.Rotary) HeavyFire(delta, distance, blocked);
        else if (type.fire == EnemyFire.AimedShots) MarksmanFire(type, delta, distance);
        else BurstFire(type, delta, distance);
    }

    private void Face(EnemyArchetype type, Vector3 way, float distance, float delta)
    {
        Vector3 direction;
        if (_meleeWindupLeft > 0f || _grenadeWindupLeft > 0f || (_hasLos && (_state == State.Engage || type.Is(EnemyTraits.FacesTarget) || distance < TurnToTargetWithin))) direction = way;
        else if (Clock.Time < _lookUntil) direction = _lookPoint - Transform.Position;
        else
        {
            if (_agent.Exists()) _agent.TurnsBody = true;
            return;
        }

        if (_agent.Exists()) _agent.TurnsBody = false;
        direction = direction.Flat();
        if (direction.LengthSquared() <= 0.01f) return;
        var rate = type.turnRate * (type.fire == EnemyFire.Rotary && _heavyCycle is >= 0f and < HeavyFireTime ? HeavyTurnWhileFiring : 1f) * (ProneHeld ? ProneTurnScale : 1f);
        Transform.Rotation = Look.RotateTowards(Transform.Rotation, Look.Along(direction), rate * delta);
    }

    private void PitchGun(Vector3 way, float distance)
    {
        var pitch = _hasLos ? -MathF.Asin(Math.Clamp(way.Y / Math.Max(distance, 0.01f), -1f, 1f)) * Maths.RadiansToDegrees : 0f;
        if (Math.Abs(pitch - _aimPitch.Value) > PitchStep || (pitch == 0f && _aimPitch.Value != 0f)) _aimPitch.Value = pitch;
    }

    private bool MayFire(EnemyArchetype type, Vector3 way, float distance)
    {
        if (!_hasLos || (_weapon!.IsReloading && !(_weapon.data.reloadPerShell && _weapon.Mag > 0))) return false;
        if (distance > Math.Min(type.engageRange, 0.9f * _weapon.data.range)) return false;
        var flat = way.Flat();
        return flat.LengthSquared() < 0.01f || Look.Angle(Transform.Forward.Flat(), flat) <= FireCone;
    }

    /// <summary>Whoever runs on the spot steps aside and tries again.</summary>
    private void UnstickCheck(float delta)
    {
        var position = Transform.Position;
        var speed = Vector3.Distance(position, _lastPos) / Math.Max(delta, 0.0001f);
        _lastPos = position;
        if (!OnMesh || _agent!.Stopped || _agent.PathPending || !_agent.HasPath || speed >= StuckSpeed || _agent.RemainingDistance <= StuckNearGoal)
        {
            _stuckTimer = 0f;
            return;
        }

        _stuckTimer += delta;
        if (_stuckTimer <= StuckSeconds) return;
        _stuckTimer = 0f;
        var goal = _agent.Destination;
        var ahead = (_agent.SteeringTarget - position).Flat();
        ahead = ahead.LengthSquared() < 0.01f ? Transform.Forward.Flat() : ahead.Direction();
        var aside = Vector3.Cross(Vector3.UnitY, ahead) * (Dice.Rules.Chance(0.5f) ? 0.7f : -0.7f) - ahead * 0.3f;
        _agent.Move(aside.LengthSquared() > 1f ? Vector3.Normalize(aside) : aside);
        _agent.ResetPath();
        _agent.SetDestination(goal);
    }
}
