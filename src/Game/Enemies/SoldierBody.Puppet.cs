namespace Quellor;

// How the dressed model follows the pivots: movements for the legs, hands on the gun, feet on the ground, eyes on the target.
public sealed partial class SoldierBody
{
    /// <summary>Seconds of a throw that are shown, and where in the movement they begin.</summary>
    private const float TossSeconds = 1.05f, TossFrom = 1.23f;

    private const float CrouchBelow = 2.3f;

    private bool _wasTossing, _wasReloading, _magazineDropped;

    /// <summary>Puts the model where the pivots want it.</summary>
    private void PosePuppet(in BodyPose pose, float delta)
    {
        var frame = new HumanoidPuppet.Frame { overrideW = 1f };
        Knees(pose, ref frame);
        if (_animated)
        {
            frame.overrideW = Math.Max(_kneelBlend, Math.Max(_woundPoseW, _divePose));
            Move(pose, frame.overrideW, delta);
        }

        var drawn = DrawnHere;
        if (_animated && drawn) PlaceGun(pose.Pitch, 1f - frame.overrideW);
        frame.rightHand = RightGrip;
        frame.leftHand = pose.LeftHand ?? ReloadHand() ?? LeftGrip;
        if (_animated) HoldAndLook(pose, ref frame);
        _lastHeadAdd = pose.HeadTurn + _react.Head;
        if (!drawn) return;
        _puppet!.ApplyAnimated(frame);
        if (frame.overrideW > 0f) _puppet.KeepFeetAbove(Transform.Position.Y);
        _puppet.AddHeadRotation(_lastHeadAdd);
    }

    /// <summary>Bend of the knees, where no movement bends them.</summary>
    private void Knees(in BodyPose pose, ref HumanoidPuppet.Frame frame)
    {
        var (most, least) = (55f + 50f * _runBlend, 14f * _runBlend);
        var right = pose.Walk * (least + most * Math.Max(0f, MathF.Sin(_walkPhase + MathF.PI - 1.2f)));
        var left = pose.Walk * (least + most * Math.Max(0f, MathF.Sin(_walkPhase - 1.2f)));
        (right, left) = (Maths.Lerp(right, 105f, _kneelBlend), Maths.Lerp(left, 95f, _kneelBlend));
        (right, left) = (Maths.Lerp(right, 60f + 25f * _woundPaddle, _woundPoseW), Maths.Lerp(left, 60f - 25f * _woundPaddle, _woundPoseW));
        var stiff = 1f - 0.6f * _limpW;
        frame.kneeL = (_limpSide < 0f ? stiff : 1f) * left + _react.KneeL + pose.KneeBend;
        frame.kneeR = (_limpSide < 0f ? 1f : stiff) * right + _react.KneeR + pose.KneeBend;
    }

    /// <summary>Tells the movements what the body does.</summary>
    private void Move(in BodyPose pose, float ownPose, float delta)
    {
        var loco = _loco!;
        var agile = !_isHeavy && !_isBastion;
        var ducks = Preview?.duck ?? Mind.Live() is { IsDucking: true };
        var intent = new LocomotionDriver.Intent
        {
            crouch = agile && (ducks || (_nearLowCover && loco.Speed < CrouchBelow)),
            aim = pose.Engaged ? 1f : 0f, allowSprint = agile && !pose.Engaged, rateScale = 1f - 0.2f * _limpW, lockYaw = ownPose > 0.05f,
        };
        ApplyProneIntent(ref intent, delta);
        loco.Tick(delta, _velSmoothed, intent);
        UpdateProneBody();

        var tossing = Preview?.toss ?? Mind.Live() is { GrenadeWindingUp: true };
        if (tossing && !_wasTossing) loco.PlayUpper(BodyStates.Toss, TossSeconds, TossFrom);
        _wasTossing = tossing;
        if (!tossing) Reload(loco);
    }

    /// <summary>On the host the count of shots says when; elsewhere, and in previews, a flag does.</summary>
    private void Reload(LocomotionDriver loco)
    {
        var told = Preview?.reload ?? (!Net.IsServer && Mind.Live() is { IsWounded: false, ReloadingRep: true });
        if (told && !_wasReloading) _reloadPending = true;
        _wasReloading = told;
        if (!_reloadPending) return;
        _reloadPending = false;
        if (_isHeavy || _isBastion || _gunArt is null) return;
        var weapon = ReloadWeapon;
        loco.PlayReload(weapon.Live()?.reloadTime ?? 2.2f);
        _magazineDropped = weapon is { reloadPerShell: true };
        AudioPlayer.Play3D(weapon is { reloadPerShell: true } ? Sfx.BoltRack : Sfx.MagOut, Transform.Position + Vector3.UnitY * 1.2f, 0.4f, 1f, 22f);
    }

    private void PlaceGun(float pitch, float follow)
    {
        _puppet!.PlaceGun(GunExtra(), follow);
        if (!HoldsPistolNow || _isBastion || _gunArt is null) return;
        var raised = Math.Max(_pistolUpW * (1f - _carryW), _role is EnemyRole.Censer or EnemyRole.Observer ? 0.4f : 0f);
        _puppet.PlacePistol(_gunArt.gripR, AimDirection(pitch), raised * (1f - (_loco!.UpperIsReload ? _loco.UpperWeight : 0f)), follow);
    }

    private Vector3 AimDirection(float pitch) => Vector3.Transform(Transform.Forward, Look.Around(Transform.Right, pitch));

    /// <summary>The left hand's way to the pouch and back with a new magazine, or null while none is changed.</summary>
    private Vector3? ReloadHand()
    {
        if (!_animated || _gunArt is not { } gun || LeftGrip is not { } grip || _loco!.Reload01 is not (>= 0f and var part)) return null;
        if (part >= LocomotionDriver.MagazineOut && !_magazineDropped)
        {
            _magazineDropped = true;
            MagDrops.Drop(gun.magazine, _velSmoothed * 0.5f);
        }

        var pouch = Vector3.Lerp(_hips!.TransformPoint(new Vector3(-0.16f, 0.04f, 0.13f)), Transform.TransformPoint(new Vector3(-0.18f, 0.12f, -0.1f)), _loco.ProneWeight);
        return LocomotionDriver.ReloadHand(part, grip, GunHold.Magazine(gun), pouch, gun.root.Up);
    }

    /// <summary>What the upper body does: it faces the target, and the hands close around the gun.</summary>
    private void HoldAndLook(in BodyPose pose, ref HumanoidPuppet.Frame frame)
    {
        var (loco, gun) = (_loco!, _gunPivot!);
        var reloads = loco.UpperIsReload;
        frame.twist = -loco.Lag;
        frame.lean = loco.Lean;
        frame.footIK = loco.Footing;
        frame.stanceWidth = loco.stance;
        if (_limpSide < 0f) frame.stiffKneeL = _limpW * (1f - _limpStance);
        else frame.stiffKneeR = _limpW * (1f - _limpStance);
        frame.aimDir = AimDirection(pose.Pitch);
        frame.headW = (1f - _flashW) * 0.6f * (1f - 0.5f * _duckW);
        frame.rightHandOff = reloads ? 0f : loco.UpperWeight;
        frame.holdGripR = reloads && loco.UpperWeight > 0.001f && _gunArt is not null;
        if (_gunArt is null || frame.rightHandOff > 0.5f) return;

        loco.ReloadClipWeight = 0.2f;
        frame.fistR = true;
        frame.fistL = pose.LeftHand is null;
        frame.elbowOutR = !_isBastion && !_isHeavy;
        // A hand before the eyes.
        if (_flashW > 0.3f) frame.palmL = -Transform.Forward;
        if (HoldsPistolNow)
        {
            frame.palmR = -gun.Right;
            frame.handDirR = (gun.Forward - 0.35f * gun.Up).Direction();
            if (pose.LeftHand is null) frame.palmL = (0.45f * gun.Right + 0.9f * gun.Up).Direction();
            if (_isBastion) return;
            frame.twist -= _puppet!.AnimChestYaw * _pistolUpW * (1f - _carryW);
            frame.lean += 5f * _pistolUpW;
            return;
        }

        if (!_isHeavy || _sidearmShown)
        {
            frame.palmR = -gun.Right;
            frame.handDirR = (gun.Forward - 0.45f * gun.Up).Direction();
        }

        if (loco.Reload01 < 0f && pose.LeftHand is null && _gunArt.TwoHanded) frame.palmL = GunHold.LeftPalm(_gunArt);
    }
}
