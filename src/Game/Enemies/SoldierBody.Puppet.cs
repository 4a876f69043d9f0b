namespace Quellor;

// How the dressed model follows the pivots: movements for the legs, hands on the gun, feet on the ground, eyes on the target.
public sealed partial class SoldierBody
{
    /// <summary>Seconds of a throw that are shown, and where in the movement they begin.</summary>
    private const float TossSeconds = 1.05f, TossFrom = 1.23f;

    private const float CrouchBelow = 2.3f;

    /// <summary>Metres by which head and chest of somebody of usual size are lower while he crouches or kneels.</summary>
    internal const float CrouchDepth = 0.36f;

    /// <summary>Metres a second at which he goes down.</summary>
    private const float CrouchRate = 1.2f;

    /// <summary>Seconds in which hands go over to another hold, and a body into its last steps.</summary>
    private const float ChangeTime = 0.2f;

    /// <summary>Share of being blinded from which the palm is before the eyes.</summary>
    private const float Shades = 0.3f;

    private bool _wasTossing, _wasReloading, _reloadPending;

    /// <summary>What he has in his hands, which of them are free, whether the left one does something of its own or shades his eyes, and whether one changes the magazine.</summary>
    private (GunArt? Gun, bool Left, bool Right, bool Elsewhere, bool Shades, bool Loads) _holds;

    /// <summary>Where his hands hold the gun, also while that is out of sight: on their way from it and back they don't leave out what lies between.</summary>
    private Vector3? LeftAtGun => _body.Gun is { } gun ? GunHold.LeftWrist(gun, _body.Puppet) : null;

    private Vector3? RightAtGun => _body.Gun is { } gun ? GunHold.RightWrist(gun) : null;

    /// <summary>Whether he is posed in this frame. Whoever hosts a partner poses all, as his shots are tested against them; else phones leave out what nobody sees.</summary>
    private bool DrawnHere => Preview is not null || !Device.IsMobile || Net.HasRemotePeers || _body.Puppet.Visible;

    /// <summary>Puts the model where the pivots want it.</summary>
    private void PosePuppet(in BodyPose pose, float delta)
    {
        var ownPose = Math.Max(Math.Max(_woundPoseW, _divePose), _kickLift);
        Move(pose.Engaged, ownPose, delta);
        _lastHeadAdd = pose.HeadTurn + _body.Shock.Head;
        if (!DrawnHere) return;
        PlaceGun(pose.Pitch, 1f - ownPose);
        var frame = _body.Hold(_body.AimDirection(pose.Pitch));
        (frame.overrideW, frame.ground, frame.groundUp) = (ownPose, Transform.Position, GroundUp);
        Knees(pose.KneeBend, ref frame);
        HoldAndLook(pose, ref frame);
        LetGoOfGun(ref frame, delta);
        HoldBinoculars(ref frame, pose.Pitch, delta);
        HoldMortar(ref frame, delta);
        HoldHeavyGun(ref frame, delta);
        var holds = (_body.Gun, frame.leftHand is null, frame.rightHand is null, pose.LeftHand is not null, _flashW > Shades, pose.LeftHand is null && _body.Legs.Reload01 >= 0f);
        if (holds != _holds) _body.Puppet.Ease(ChangeTime);
        _holds = holds;
        _body.Puppet.ApplyAnimated(frame);
        _body.Puppet.FollowPose(delta, frame.rightHand is null ? null : _body.GunPivot);
        _body.Puppet.AddHeadRotation(_lastHeadAdd);
    }

    private void Knees(float bend, ref HumanoidPuppet.Frame frame)
    {
        frame.kneeL = Maths.Lerp(0f, WoundKnees - 25f * _woundPaddle, _woundPoseW) + _body.Shock.KneeL + bend;
        frame.kneeR = Maths.Lerp(0f, WoundKnees + (WaitsForHelp ? DrawnUp : 0f) + 25f * _woundPaddle, _woundPoseW) + _body.Shock.KneeR + bend + KickKnee * _kickLift * (1f - _kickStretch);
        if (_limpSide < 0f) frame.stiffKneeL = _limpW * (1f - _limpStance);
        else frame.stiffKneeR = _limpW * (1f - _limpStance);
    }

    /// <summary>Tells the movements what the body does.</summary>
    private void Move(bool engaged, float ownPose, float delta)
    {
        var legs = _body.Legs;
        var agile = !_isHeavy && !_isBastion;
        var ducks = Preview?.duck ?? Mind.Live() is { IsDucking: true };
        var intent = new LocomotionDriver.Intent
        {
            crouch = agile && (ducks || _wanted.Crouches || MansGun || (_nearLowCover && legs.Speed < CrouchBelow)),
            aim = engaged ? 1f : 0f, allowSprint = agile && !engaged, rateScale = 1f - 0.2f * _limpW, lockYaw = ownPose > 0.05f,
        };
        ApplyProneIntent(ref intent, delta);
        legs.Tick(delta, _body.Velocity, intent);
        UpdateProneBody();
        if (Fighter.Exists())
        {
            var low = (intent.crouch || legs.Kneeling) && _woundPoseW <= 0f;
            Fighter.Lowered = Maths.MoveTowards(Fighter.Lowered, low ? CrouchDepth * EnemySize.Visual(Type) : 0f, CrouchRate * delta);
        }

        var tossing = Preview?.toss ?? Mind.Live() is { GrenadeWindingUp: true };
        if (tossing && !_wasTossing) legs.PlayUpper(BodyStates.Toss, TossSeconds, TossFrom);
        _wasTossing = tossing;
        if (!tossing) Reload();
    }

    private void Reload()
    {
        var told = Preview?.reload ?? Mind.Live() is { IsWounded: false, ReloadingRep: true };
        if (told && !_wasReloading) _reloadPending = true;
        _wasReloading = told;
        if (!_reloadPending) return;
        _reloadPending = false;
        if (!_isHeavy && !_isBastion && _body.Gun is not null) _body.Reload(FireWeaponFor(Type!));
    }

    private void PlaceGun(float pitch, float follow)
    {
        _body.Puppet.PlaceGun(GunExtra(), follow);
        if (!HoldsPistolNow || _isBastion || _body.Gun is not { } gun) return;
        var raised = Math.Max(_pistolUpW * (1f - _carryW), _role is EnemyRole.Censer or EnemyRole.Observer ? 0.4f : 0f);
        _body.Puppet.PlacePistol(gun.gripR, _body.AimDirection(pitch), raised * (1f - (_body.Legs.UpperIsReload ? _body.Legs.UpperWeight : 0f)), follow);
    }

    /// <summary>Where he holds and looks otherwise than everybody does.</summary>
    private void HoldAndLook(in BodyPose pose, ref HumanoidPuppet.Frame frame)
    {
        frame.headW *= (1f - _flashW) * (1f - 0.5f * _duckW);
        if (pose.LeftHand is { } elsewhere) (frame.leftHand, frame.fistL, frame.palmL, frame.handDirL) = (elsewhere, false, Vector3.Zero, Vector3.Zero);
        if (_body.Gun is null || frame.rightHandOff > 0.5f) return;
        // A hand before the eyes.
        if (_flashW > Shades) frame.palmL = -Transform.Forward;
        if (_isHeavy || _isBastion) frame.elbowOutR = false;
        if (!HoldsPistolNow || _isBastion) return;
        frame.twist -= _body.Puppet.AnimChestYaw * _pistolUpW * (1f - _carryW);
        frame.lean += 5f * _pistolUpW;
    }
}
