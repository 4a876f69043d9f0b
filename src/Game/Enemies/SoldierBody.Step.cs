namespace Quellor;

// One frame of a soldier: how he moves, then one pose over the other on his pivots, then the model that follows them.
public sealed partial class SoldierBody
{
    private const float LimpDip = 0.06f;

    /// <summary>Who storms forward leans forward, in degrees.</summary>
    private const float RusherStoop = 14f;

    /// <summary>How loud a walk is.</summary>
    private const float StepVolume = 0.2f;

    /// <summary>How much of a limp shows, and the leg that hurts: -1 left, 1 right.</summary>
    private float _limpW, _limpSide = 1f;

    /// <summary>1 while the hurt leg carries the weight.</summary>
    private float _limpStance;

    /// <summary>Turn of the head that this frame added, in degrees about the three axes.</summary>
    private Vector3 _lastHeadAdd;

    private void ResetStep()
    {
        (_limpW, _limpStance, _lastHeadAdd) = (0f, 0f, Vector3.Zero);
        (_wasTossing, _wasReloading) = (false, false);
        ResetProne();
        ResetSlope();
    }

    protected override void Step(float delta)
    {
        if (IsFallen)
        {
            StepDeath(delta);
            return;
        }

        _body.BeginFrame(delta);
        _armHit.Step(delta, ArmHitW);
        StepRecoil(delta);
        Limp(delta);
        var pitch = Preview?.aimPitch ?? Math.Clamp(Mind.Live()?.AimPitch ?? 0f, -45f, 45f);
        // The gun keeps its aim, however he lies.
        var held = pitch - _lean.X;
        var stoop = _role == EnemyRole.Rusher ? RusherStoop : 0f;
        var walk = Maths.Clamp01(_body.Legs.Speed / 5f);
        _body.Torso.LocalRotation = Look.Euler(stoop + 0.35f * held - 4f * Recoil, 0f, -_limpSide * (8f * _limpW * _limpStance - 3f * _limpW * (1f - walk)));
        _body.GunPivot.LocalRotation = Look.Euler(0.65f * held - stoop - 8f * Recoil + Math.Max(0f, _armHit.x.X), 0f);
        var engaged = UpdateEngaged(pitch);
        PoseCarry(engaged, delta);
        // To plant a charge, beside a wounded comrade, or at a mortar.
        _body.Legs.SetKneel(Preview?.kneel ?? (_wanted.Kneels || CrewKneels || Mind.Live() is { IsTending: true }));

        Vector3? leftHand = null;
        StepSpecials(delta, ref leftHand);
        TakePosture(delta, ref leftHand);
        UpdateWoundedPose(delta, ref leftHand);
        var headTurn = UpdateReactionPoses(delta, ref leftHand, out var kneeBend) + SunkenHead();
        LieAlongGround(delta);
        Strike(delta);
        _body.GiveWay();
        HoldShield(delta, ref leftHand);
        UpdateMeleeTelegraph();
        PosePuppet(new BodyPose(pitch, engaged, leftHand, headTurn, kneeBend), delta);
        StepRoleParts(delta);
        HoldThrown();
        HoldRound();
        HoldUp();
        if (Mind.Exists() && _body.HearSteps(StepVolume) is { } foot && _isBoss) FeelStep(foot);
        UpdateFlash(delta);
    }

    private void Limp(float delta)
    {
        if (Preview is { } shown) _limpSide = shown.limpSide < 0f ? -1f : 1f;
        var limping = Preview?.limp ?? Mind.Live()?.IsLimping == true;
        _limpW = Maths.MoveTowards(_limpW, limping ? 1f : 0f, (limping ? 5f : 1.2f) * delta);
        if (_limpW <= 0f) return;
        // The sound foot is in the air while the hurt leg carries the body.
        var (left, right) = (_body.Puppet.AnimFootLY, _body.Puppet.AnimFootRY);
        var carries = _body.Legs.Speed > 0.4f ? Maths.Clamp01((_limpSide < 0f ? right - left : left - right) / 0.06f) : 0f;
        _limpStance += (carries - _limpStance) * Maths.Approach(18f, delta);
        _body.Hips.LocalPosition -= Vector3.UnitY * (LimpDip * _limpW * _limpStance + 0.015f * _limpW);
    }

    /// <summary>What the poses of this frame have come to, for the model that follows them.</summary>
    /// <param name="Pitch">Degrees that the gun points down.</param>
    /// <param name="Engaged">The gun is up.</param>
    /// <param name="LeftHand">Where the left hand is wanted, if not on the gun.</param>
    /// <param name="HeadTurn">Degrees about the three axes.</param>
    /// <param name="KneeBend">Degrees by which both knees bend, where no movement bends them.</param>
    private readonly record struct BodyPose(float Pitch, bool Engaged, Vector3? LeftHand, Vector3 HeadTurn, float KneeBend);
}
