namespace Quellor;

// One frame of a body: how it moves, then one pose over the other on its pivots, then the model that follows them.
public sealed partial class SoldierBody
{
    /// <summary>How fast speeds follow what is measured, per second.</summary>
    private const float SpeedFollow = 13.4f;

    private const float LimpDip = 0.06f, KneelDip = 0.4f;

    /// <summary>Who storms forward leans forward, in degrees.</summary>
    private const float RusherStoop = 14f;

    private static readonly int VelX = Animator.Hash("VelX");
    private static readonly int VelZ = Animator.Hash("VelZ");
    private static readonly int Aim = Animator.Hash("Aim");

    private Vector3 _lastPos;

    /// <summary>Metres a second over the ground.</summary>
    private float _speedSmoothed;

    private Vector3 _velSmoothed;

    /// <summary>Where the step is, in radians, and how much of a run it is.</summary>
    private float _walkPhase, _runBlend;

    /// <summary>How much of a limp shows, and the leg that hurts: -1 left, 1 right.</summary>
    private float _limpW, _limpSide = 1f;

    /// <summary>1 while the hurt leg carries the weight.</summary>
    private float _limpStance;

    /// <summary>0 standing, 1 on a knee, as far as no movement does that.</summary>
    private float _kneelBlend;

    /// <summary>The model plays movements in this frame.</summary>
    private bool _animated;

    /// <summary>Turn of the head that this frame added, in degrees about the three axes.</summary>
    private Vector3 _lastHeadAdd;

    /// <summary>Degrees by which a wounded one lifts his head from the ground.</summary>
    private float _woundHeadTilt;

    private void ResetStep()
    {
        (_limpW, _limpStance, _kneelBlend, _runBlend) = (0f, 0f, 0f, 0f);
        _animated = false;
        _lastHeadAdd = Vector3.Zero;
        _woundHeadTilt = 0f;
    }

    protected override void Step(float delta)
    {
        if (!_root.Exists() || _puppet is null) return;
        Measure(delta);
        if (IsFallen)
        {
            HideBlow();
            StepDeath(delta);
            return;
        }

        _react.Step(delta);
        _armHit.Step(delta, ArmHitW);
        _animated = _loco is not null && _puppet.Animated;
        if (_animated) _puppet.BeginFrame();
        Recoil = Maths.MoveTowards(Recoil, 0f, 8f * delta);
        Limp(delta);
        var walk = StandOnLegs(delta);
        var pitch = Preview?.aimPitch ?? Math.Clamp(Mind.Live()?.AimPitch ?? 0f, -45f, 45f);
        var stoop = _role == EnemyRole.Rusher ? RusherStoop : 0f;
        _torso!.LocalRotation = Look.Euler(stoop + 0.35f * pitch - 4f * Recoil, 0f, -_limpSide * (8f * _limpW * _limpStance - 3f * _limpW * (1f - walk)));
        _gunPivot!.LocalRotation = Look.Euler(0.65f * pitch - stoop - 8f * Recoil + Math.Max(0f, _armHit.x.X), 0f);
        var engaged = UpdateEngaged(pitch);
        if (_animated) PoseCarry(engaged, delta);
        ArmsFollowGun();
        Kneel(delta);

        Vector3? leftHand = null;
        StepSpecials(ref leftHand);
        UpdateRoleGear(delta, ref leftHand);
        UpdateWoundedPose(delta, ref leftHand);
        var headTurn = UpdateReactionPoses(delta, ref leftHand, out var kneeBend);
        Strike(delta);
        GiveWay(headTurn);
        HoldShield(delta, ref leftHand);
        StepRoleParts(delta);
        UpdateMeleeTelegraph();
        PosePuppet(new BodyPose(walk, pitch, engaged, leftHand, headTurn, kneeBend), delta);
        UpdateFlash(delta);
    }

    private void Measure(float delta)
    {
        var position = Transform.Position;
        var moved = position - _lastPos;
        _lastPos = position;
        if (delta <= 0f) return;
        var share = Maths.Approach(SpeedFollow, delta);
        _speedSmoothed += (moved.Flat().Length() / delta - _speedSmoothed) * share;
        if (!IsFallen) _velSmoothed += (moved / delta - _velSmoothed) * share;
    }

    private void Limp(float delta)
    {
        if (Preview is { } shown) _limpSide = shown.limpSide < 0f ? -1f : 1f;
        var limping = Preview?.limp ?? Mind.Live()?.IsLimping == true;
        _limpW = Maths.MoveTowards(_limpW, limping ? 1f : 0f, (limping ? 5f : 1.2f) * delta);
        if (!_animated || _limpW <= 0f) return;
        // The sound foot is in the air while the hurt leg carries the body.
        var (left, right) = (_puppet!.AnimFootLY, _puppet.AnimFootRY);
        var carries = _loco!.Speed > 0.4f ? Maths.Clamp01((_limpSide < 0f ? right - left : left - right) / 0.06f) : 0f;
        _limpStance += (carries - _limpStance) * Maths.Approach(18f, delta);
    }

    /// <summary>How much it walks, 0 to 1.</summary>
    private float StandOnLegs(float delta)
    {
        var speed = _speedSmoothed;
        _runBlend = Maths.MoveTowards(_runBlend, (1f - _limpW) * Maths.Clamp01((speed - 3f) / 2.5f), 4f * delta);
        _walkPhase = Maths.Repeat(_walkPhase + (speed * 1.8f + 3f) * delta, MathF.Tau);
        _legL!.LocalRotation = _legR!.LocalRotation = Quaternion.Identity;
        var bob = _animated ? _loco!.HipDrop + _puppet!.AnimHipsDy * (1f - _kneelBlend) : 0f;
        _hips!.SetLocalPose(new Vector3(0f, HipsHeight + bob - LimpDip * _limpW * _limpStance - 0.015f * _limpW, 0f), Quaternion.Identity);
        return Maths.Clamp01((_animated ? _loco!.Speed : speed) / 5f);
    }

    private void ArmsFollowGun() => _armL!.LocalRotation = _armR!.LocalRotation = _gunPivot!.LocalRotation;

    /// <summary>To plant a charge, or beside a wounded comrade.</summary>
    private void Kneel(float delta)
    {
        var wanted = Preview?.kneel ?? (Mind.Live() is { IsTending: true } || (_role == EnemyRole.Sapper && Mind.Live() is { SpecialWindingUp: true }));
        var byMovement = _animated && _loco!.CanKneel;
        if (byMovement) _loco!.SetKneel(wanted);
        _kneelBlend = Maths.MoveTowards(_kneelBlend, wanted && !byMovement ? 1f : 0f, 5f * delta);
        if (_kneelBlend <= 0.001f) return;
        var k = _kneelBlend;
        _hips!.LocalPosition -= Vector3.UnitY * (KneelDip * k);
        _legL!.LocalRotation = Look.Euler(-75f * k, 0f);
        _legR!.LocalRotation = Look.Euler(12f * k, 0f);
        _torso!.LocalRotation *= Look.Euler(25f * k, 0f);
        _gunPivot!.LocalRotation *= Look.Euler(35f * k, 0f);
        ArmsFollowGun();
    }

    /// <summary>Chest, hips and head give way to what has hit them.</summary>
    private void GiveWay(Vector3 headTurn)
    {
        _hips!.LocalPosition += _react.HipsOffset;
        _hips.LocalRotation = Look.Euler(_react.HipsEuler);
        _torso!.LocalRotation = Look.Euler(_react.Torso) * _torso.LocalRotation;
        _head!.LocalRotation = Look.Euler(headTurn + _react.Head + new Vector3(_woundHeadTilt, 0f, 0f));
    }

    /// <summary>What the poses of this frame have come to, for the model that follows them.</summary>
    /// <param name="Walk">How much it walks, 0 to 1.</param>
    /// <param name="Pitch">Degrees that the gun points down.</param>
    /// <param name="Engaged">The gun is up.</param>
    /// <param name="LeftHand">Where the left hand is wanted, if not on the gun.</param>
    /// <param name="HeadTurn">Degrees about the three axes.</param>
    /// <param name="KneeBend">Degrees by which both knees bend further.</param>
    private readonly record struct BodyPose(float Walk, float Pitch, bool Engaged, Vector3? LeftHand, Vector3 HeadTurn, float KneeBend);
}
