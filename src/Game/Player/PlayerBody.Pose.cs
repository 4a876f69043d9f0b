namespace Quellor;

// One frame of a partner's body: the legs move, the chest and the gun aim, the hands follow the gun.
public sealed partial class PlayerBody
{
    /// <summary>The back takes this share of a look up or down, the gun the rest; beyond this many degrees neither follows.</summary>
    private const float BackShare = 0.35f, MostPitch = 60f;

    /// <summary>Metres that the hips and degrees that the back go to the side, so that the head is where its owner looks from.</summary>
    private const float LeanHips = 0.1f, LeanBack = 24f;

    /// <summary>How fast the body follows a look, which arrives in steps, as a rate a second.</summary>
    private const float PitchRate = 22f;

    /// <summary>Seconds in which the limbs come from one occupation to the next.</summary>
    private const float ChangeTime = 0.22f;

    /// <summary>Metres behind him to which a ramp has to go on, by which it may be uneven there, and how much of its normal points up at least.</summary>
    private const float RampLength = 0.7f, RampRough = 0.1f, RampSteepest = 0.8f;

    /// <summary>How fast somebody who lies follows the ground, as a rate a second.</summary>
    private const float RampFollow = 8f;

    /// <summary>Steps, and seconds of each, in which he comes from any pose to any other.</summary>
    private const int SettleSteps = 5;
    private const float SettleStep = 0.2f;

    /// <summary>Seen from the mouth of a tube.</summary>
    private static readonly Vector3 TubeTrigger = new(0f, -0.05f, -0.26f);

    /// <summary>0 aims, 1 carries the gun across the chest.</summary>
    private float _carry;

    /// <summary>1 holds it as he does who has nothing to shoot at.</summary>
    private float _rest;

    private float _lean, _pitch;

    /// <summary>How far he lies on his back, 0 to 1, also while somebody helps him.</summary>
    private float _onBack;

    /// <summary>Which way the ground faces on which he lies, as he sees it when he stands there.</summary>
    private Vector3 _groundUp = Vector3.UnitY;

    /// <summary>What the limbs are at. Whenever it changes they are wanted somewhere else from one moment to the next.</summary>
    private (bool Down, bool Lies, GunArt? Gun, bool Pair, bool Reloads, bool Launches, bool FreeLeft, bool FreeRight, bool PropLeft) _doing;

    private bool _wasDown, _wasReloading, _wasReviving;

    private bool HandsAreBusy => (_wasDown && !FightsDown) || _wasReviving || _pair.Part != RevivePairBody.Role.None;

    /// <summary>For a film that cuts to him: he has done for a while already what he does now.</summary>
    public void Settle()
    {
        for (var left = SettleSteps; left > 0 && _body is { } body; left--)
        {
            body.Puppet.anim.Advance(SettleStep);
            Pose(Now, SettleStep);
        }
    }

    private void Pose(in State now, float delta)
    {
        var (body, legs) = (_body!, _body!.Legs);
        TendsSomebody = now.Is(PlayerNet.StanceReviving) && !now.Downed && _props.TrueForAll(prop => prop.HelpsFaceToFace);
        _pair.Tick(delta, TendsSomebody, now.Downed, _downable, legs);
        ShowReviving(now.Is(PlayerNet.StanceReviving) && !now.Downed);
        ShowDowned(now.Downed);
        TakeLoad(HandsAreBusy || _wasDown ? CarriedGear.None : now.Carries, delta);
        HoldGun();
        FollowActs(now, delta);
        ShowReload(now);
        Recoil(now, delta);
        _pair.Place(body.Root);
        LieAlongGround(now.Downed, delta);
        body.BeginFrame(delta);
        _carry = Maths.MoveTowards(_carry, now.Is(PlayerNet.StanceSprint) ? 1f : 0f, 5f * delta);
        _rest = Maths.MoveTowards(_rest, figure.Manner is not null && !now.Is(PlayerNet.StanceAds | PlayerNet.StanceReload | PlayerNet.StanceProne) ? 1f : 0f, (now.Is(PlayerNet.StanceAds) ? 6f : 2f) * delta);
        body.Aims = _carry < 0.5f && _rest < 0.5f;
        _lean = Maths.MoveTowards(_lean, now.Lean, 8f * delta);
        _pitch += ((now.Downed ? Math.Clamp(now.Pitch, DownedHighest, DownedLowest) : Math.Clamp(now.Pitch, -MostPitch, MostPitch)) - _pitch) * Maths.Approach(PitchRate, delta);
        var pitch = _pitch;
        // The gun keeps its aim, however he lies.
        var held = pitch - MathF.Atan2(_groundUp.Z, _groundUp.Y) * Maths.RadiansToDegrees;
        var back = now.Downed ? 0f : BackShare * held;
        var pistol = body.Gun is { TwoHanded: false };
        body.Hips.LocalPosition += new Vector3(LeanHips * _lean, 0f, 0f);
        body.Torso.LocalRotation = Look.Euler(back, 0f, -LeanBack * _lean);
        SwingChest(body);
        var (rest, restAt) = pistol || figure.Manner is not { } manner ? (GunHold.PistolLow, Vector3.Zero) : (manner.GunTurn, manner.GunAt);
        var rested = Maths.SmoothStep(0f, 1f, _rest);
        var lowered = Maths.SmoothStep(0f, 1f, _lowered);
        var low = Math.Max(Math.Max(_carry, lowered), GunAside);
        body.GunPivot.LocalRotation = Quaternion.Slerp(Quaternion.Slerp(Look.Euler(held - back, 0f), rest, rested), pistol ? GunHold.PistolLow : GunHold.Carry, low);
        body.GiveWay();
        if (_crawls > 0f) body.Hips.LocalRotation = Look.Euler(0f, 0f, _crawl.Roll) * body.Hips.LocalRotation;
        body.Stroll(delta);

        var prone = now.Is(PlayerNet.StanceProne);
        var lay = legs.ProneWeight;
        legs.Tick(delta, body.Velocity, new LocomotionDriver.Intent
        {
            crouch = (now.Is(PlayerNet.StanceCrouch) || Kneels) && !prone, prone = prone, aim = 1f - Math.Max(_carry, _rest), allowSprint = now.Is(PlayerNet.StanceSprint), lockYaw = legs.Rides,
        });
        if (lay < 1f && legs.ProneWeight >= 1f && !IsOwn && !now.Downed) AudioPlayer.Cue3D("Foley/prone__land", Sfx.BodyFall, Transform.Position, 0.4f, 1f, 22f);
        var aim = body.AimDirection(pitch);
        body.Puppet.PlaceGun(body.GunOffset(low) + restAt * (rested * (1f - low)) + ToHip * lowered, 1f);
        if (pistol) body.Puppet.PlacePistol(body.Gun!.gripR, aim, 1f - Math.Max(low, _rest), 1f);
        foreach (var prop in _props) body.GunPivot.Position += Transform.Right * prop.GunAside;
        PartPair(body);

        var frame = body.Hold(aim);
        HoldSecond(body, ref frame);
        if (_inOneHand) (frame.leftHand, frame.rightHandOff, frame.fistL) = (null, 1f, false);
        // The left hand goes to the trigger of what hangs under the barrel.
        if (now.Is(PlayerNet.StanceLauncher) && frame.leftHand is not null && LauncherMuzzle.Live() is { } tube) frame.leftHand = tube.TransformPoint(TubeTrigger);
        if (HandsAreBusy) frame.headW = 0f;
        frame.footIK *= _wasDown ? 0f : 1f - _pair.Weight;
        HoldLoad(ref frame);
        Crawl(ref frame, delta);
        foreach (var prop in _props) prop.Pose(body, ref frame, delta);
        HoldUp(ref frame, HandsAreBusy || _wasDown ? null : now.Gear, delta);
        var doing = (_wasDown, _lies >= 1f, body.GunPivot.Object.Active ? body.Gun : null, HoldsPair, legs.Reload01 >= 0f, now.Is(PlayerNet.StanceLauncher), frame.leftHand is null, frame.rightHand is null, _props.Exists(static prop => prop.HasLeftHand));
        if (doing != _doing) body.Puppet.Ease(ChangeTime);
        _doing = doing;
        body.Puppet.ApplyAnimated(frame);
        body.Puppet.FollowPose(delta, frame.rightHand is null || _inOneHand ? null : body.GunPivot);
        if (_inOneHand) PropMount.Place(body.GunPivot, body.Puppet.Bone(HumanBone.RightHand)!, AnimHookup.RifleInHandPos, AnimHookup.RifleInHandRot, body.Root.Scale.Y);
        PlaceHeld();
        PlaceSecond(body);
        PlaceSlung();
        foreach (var prop in _props) prop.Place(body);
        body.Puppet.AddHeadRotation(body.Shock.Head);
    }

    /// <summary>On a ramp as on the level, on his belly and on his back.</summary>
    private void LieAlongGround(bool downed, float delta)
    {
        _onBack = Maths.MoveTowards(_onBack, downed ? 1f : 0f, delta / FallTime);
        var (root, lies) = (_body!.Root, Math.Max(_onBack, _body.Legs.ProneWeight));
        if (lies <= 0f)
        {
            _groundUp = Vector3.UnitY;
            return;
        }

        var up = Vector3.Lerp(Vector3.UnitY, Transform.InverseTransformDirection(RampUp()), lies);
        _groundUp = Vector3.Lerp(_groundUp, up, Maths.Approach(RampFollow, delta)).Direction();
        var turn = Look.FromTo(Vector3.UnitY, _groundUp);
        root.SetLocalPose(Vector3.Transform(root.LocalPosition, turn), turn * root.LocalRotation);
    }

    /// <summary>Which way the ground faces under him; straight up unless it goes on so behind him.</summary>
    private Vector3 RampUp()
    {
        var at = Transform.Position;
        return Feel(at, out var here) && Feel(at - Transform.Forward * RampLength, out var behind)
            && here.Normal.Y > RampSteepest && Math.Abs(Vector3.Dot(behind.Point - here.Point, here.Normal)) < RampRough ? here.Normal : Vector3.UnitY;

        static bool Feel(Vector3 place, out RayHit ground) => Physics.Ray(place + Vector3.UnitY * 0.6f, -Vector3.UnitY, 1.2f, Combatant.EnvMask, out ground);
    }

    /// <summary>Kneels beside a wounded one, with both hands free. Who has lain before takes a moment.</summary>
    private void ShowReviving(bool revives)
    {
        var (legs, alone, ended) = (_body!.Legs, _pair.Part == RevivePairBody.Role.None, _wasReviving && !revives);
        _wasReviving = revives;
        if (!alone) return;
        if (ended) legs.StopBaseHold(0.25f);
        else if (revives && legs.BaseHold != BodyStates.ReviveLoop) legs.PlayRevive(0f);
        else if (!_wasDown) legs.WalkOff();
    }

    private void ShowReload(in State now)
    {
        var reloads = now.Is(PlayerNet.StanceReload);
        if (reloads && !_wasReloading) _body!.Reload(Ballistics.WeaponByIndex(now.Weapon), heard: !IsOwn, tube: now.Is(PlayerNet.StanceLauncher));
        else if (!reloads && _wasReloading) _body!.EndReload(Ballistics.WeaponByIndex(now.Weapon), heard: !IsOwn);
        _wasReloading = reloads;
    }
}
