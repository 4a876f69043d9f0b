namespace Quellor;

// The postures of a boss, and of whoever lays a mine. Each part of one eases into the next.
public sealed partial class SoldierBody
{
    private const float PostureRate = 9f, PutsAwayRate = 4f;

    /// <summary>Seen from the hips.</summary>
    private static readonly Vector3 AtHisSide = new(0.29f, -0.06f, 0.07f);

    /// <summary>Metres that the fore-end of a shotgun travels.</summary>
    private const float PumpTravel = 0.075f;

    /// <summary>Degrees of a thigh that is up for a kick, and of the knee before it stretches.</summary>
    private const float KickThigh = 88f, KickKnee = 105f;

    /// <summary>Metres that the chest is off the hips of somebody who leans nowhere, at most.</summary>
    private const float Upright = 0.1f;

    /// <summary>Metres that the hips of somebody who kneels are below those of somebody who stands.</summary>
    private const float KneelsAt = -0.44f;

    /// <summary>Seconds into a last movement at which he kneels in it: whoever shoots on his knees, or crouches, doesn't get up for it.</summary>
    private static readonly Dictionary<int, float> OnKnees = new()
    {
        [BodyStates.BossSpin] = 1f, [BodyStates.BossDrivenBack] = 1.1f, [BodyStates.BossCalls] = 0.65f, [BodyStates.BossLastOrder] = 0.65f,
    };

    private static readonly Posture LaysMine = new() { Bend = 34f, Kneels = true, GunAway = true, LeftHand = new Vector3(0.02f, 0.02f, 0.52f), InLeftHand = "EnemyMine" };

    private BossMove? _boss;
    private Posture _wanted;
    private Vector3 _postureTurn, _postureGun;
    private Vector3 _postureHand;

    /// <summary>How high the right leg is, and how far it is stretched.</summary>
    private float _kickLift, _kickStretch;
    private float _postureHandW;

    /// <summary>1 when his gun is where it hangs.</summary>
    private float _gunAway;
    private SceneObject? _heldUp;
    private float _nextThud, _endsAfter;
    private string? _heldUpName;

    /// <summary>What his left hand holds is around this.</summary>
    public Vector3 LeftFist => IsBuilt && _body.Puppet.Bone(HumanBone.LeftHand) is { } wrist ? wrist.Position + (wrist.Position - _body.Puppet.Bone(HumanBone.LeftLowerArm)!.Position).Direction() * InFist : Transform.Position + Vector3.UnitY * 1.4f;

    private bool HasPostures => _boss.Exists() || _role == EnemyRole.Sapper || ShownPosture != default;

    private Posture ShownPosture => Preview?.posture ?? default;

    private void ResetPosture()
    {
        _boss = Object.Get<BossMove>();
        (_wanted, _postureTurn, _postureGun, _postureHandW, _gunAway) = (default, Vector3.Zero, Vector3.Zero, 0f, 0f);
        HoldUp(null);
    }

    private void TakePosture(float delta, ref Vector3? leftHand)
    {
        if (!HasPostures) return;
        _wanted = _boss.Exists() ? _boss.Posture : ShownPosture != default ? ShownPosture : Mind.Live() is { SpecialWindingUp: true } ? LaysMine : default;
        var step = Maths.Approach(PostureRate, delta);
        _postureTurn += (new Vector3(_wanted.Bend, _wanted.Turn, _wanted.GunUp) - _postureTurn) * step;
        _postureGun += (_wanted.GunMoved - _postureGun) * step;
        _postureHandW += ((_wanted.LeftHand is null ? 0f : 1f) - _postureHandW) * step;
        if (_wanted.LeftHand is { } hand) _postureHand = _postureHandW < 0.05f ? hand : Vector3.Lerp(_postureHand, hand, step);
        if (_woundBlend <= 0f) ShowSidearm(_wanted.Sidearm);
        _body.Torso.LocalRotation *= Look.Euler(_postureTurn.X, _postureTurn.Y);
        _body.GunPivot.LocalRotation *= Look.Euler(-_postureTurn.Z, 0f);
        Pump(ref leftHand);
        (_kickLift, _kickStretch) = (Maths.Clamp01(2f * _wanted.Kick), Maths.Clamp01(2f * _wanted.Kick - 1f));
        if (_kickLift > 0f) _body.LegR.LocalRotation = Look.Euler(-KickThigh * _kickLift, 0f);
        if (_postureHandW > 0.02f) Reach(ref leftHand, _body.Hips.TransformPoint(_postureHand), _postureHandW);
    }

    private void Pump(ref Vector3? leftHand)
    {
        if (_primary is not { slide: { } foreEnd } gun || !foreEnd.Exists()) return;
        var back = PumpTravel * _wanted.Pumped;
        foreEnd.LocalPosition = gun.slideRest - Vector3.UnitZ * back;
        if (back > 0f && _body.LeftGrip is { } grip) leftHand = grip - gun.root.Forward * back;
    }

    /// <summary>Without a gun his right hand hangs beside the hip.</summary>
    private void LetGoOfGun(ref HumanoidPuppet.Frame frame, float delta)
    {
        var before = _gunAway;
        _gunAway = Maths.MoveTowards(before, _wanted.GunAway ? 1f : 0f, PutsAwayRate * delta);
        // A long frame takes him all the way, and the gun has to be seen again.
        if (before <= 0.01f && _gunAway <= 0.01f) return;
        if (_primary is not null && !_sidearmShown) _primary.root.Object.SetActive(_gunAway < 0.5f);
        var rest = _body.Hips.TransformPoint(AtHisSide);
        // The hand comes from the gun and goes back to it, though that is out of sight on half of the way.
        frame.rightHand = Vector3.Lerp(frame.rightHand ?? RightAtGun ?? rest, rest, Maths.SmoothStep(0f, 1f, _gunAway));
    }

    /// <summary>After the arms have been posed.</summary>
    private void HoldUp()
    {
        if (!HasPostures) return;
        HoldUp(_wanted.InLeftHand);
        if (!_heldUp.Exists()) return;
        Vector3 elbow = _body.Puppet.Bone(HumanBone.LeftLowerArm)!.Position, wrist = _body.Puppet.Bone(HumanBone.LeftHand)!.Position;
        _heldUp.Transform.SetPose(wrist + (wrist - elbow).Direction() * InFist, _body.Torso.Rotation);
    }

    private void HoldUp(string? name)
    {
        if (name == _heldUpName) return;
        if (_heldUp.Exists()) _heldUp.Destroy();
        (_heldUpName, _heldUp) = (name, null);
        if (name is null) return;
        _heldUp = new SceneObject("Held up", Transform);
        Templates.Find(name)?.Spawn(_heldUp.Transform.Position, _heldUp.Transform.Rotation, _heldUp.Transform);
    }

    /// <summary>His steps are heard through walls, and felt nearby.</summary>
    private void FeelStep(Vector3 foot)
    {
        var feel = BossFeel.Of(_role);
        if (feel.Thud <= 0f || Clock.Time < _nextThud) return;
        _nextThud = Clock.Time + BossFeel.StepGap;
        AudioPlayer.Cue3D("Impacts/thud__heavy", Sfx.Land, foot, feel.Thud, 0.55f * feel.Pitch, feel.Heard, feel.Pitch * Dice.Effects.Range(0.95f, 1.04f));
        if (feel.Shake <= 0f || PlayerCombat.Local.Live() is not { } me) return;
        var distance = Vector3.Distance(me.Transform.Position, foot);
        if (distance < BossFeel.StepsShake) me.rig.Live()?.BlastShake(feel.Shake * (1f - distance / BossFeel.StepsShake));
    }

    private void BeginEnding((int State, float Seconds) ending)
    {
        var low = Maths.InverseLerp(-0.1f, KneelsAt, _body.Puppet.AnimHipsDy);
        var from = low * OnKnees.GetValueOrDefault(ending.State);
        (_deathMode, _endsAfter) = (DeathMode.Acts, ending.Seconds - from);
        _body.Puppet.anim.CrossFade(ending.State, 0.12f + 0.12f * low, start: from);
    }

    /// <summary>His last movement, all his own, until the body gives way.</summary>
    private void PlayEnding(float delta)
    {
        var puppet = _body.Puppet;
        puppet.BeginFrame();
        _body.Hips.SetLocalPose(new Vector3(0f, ArmedBody.HipsHeight + puppet.AnimHipsDy, 0f), Quaternion.Identity);
        _body.Torso.LocalRotation = Quaternion.Identity;
        // The gun sinks with the hand that holds it.
        _body.GunPivot.LocalRotation = Look.Euler(55f * Maths.SmoothStep(0f, 1f, _deathT / _endsAfter), 0f);
        puppet.PlaceGun(Vector3.Zero, 1f);
        puppet.ApplyAnimated(new HumanoidPuppet.Frame { twist = -_body.Legs.Lag, rightHand = _body.RightGrip, fistR = true });
        puppet.FollowPose(delta, _body.GunPivot);
        _lastHeadAdd = Vector3.Zero;
        if (_deathT < _endsAfter || !GoLimp(priority: true)) return;
        AudioPlayer.Cue3D("Impacts/thud__heavy", Sfx.Land, Transform.Position, 1f, 0.45f, 55f);
        // By now the shot has lost its force: he falls the way he leans, and at full length when that is on his face.
        Vector3 chest = puppet.Bone(HumanBone.UpperChest)!.Position, lean = (chest - puppet.Bone(HumanBone.Hips)!.Position).Flat();
        var way = lean.Length() > Upright ? lean.Direction() : Transform.Forward;
        var onFace = _ragdoll!.FallsOnFace(way);
        _ragdoll.Sprawl(onFace);
        _ragdoll.Hit(chest, way, 40f * (1f - onFace), headshot: false);
    }
}
