namespace Quellor;

// Where the gun is: at the hip, at the eye, or on the way between, swayed by looks, steps, breath and shots.
public sealed partial class WeaponViewModel
{
    /// <summary>Metres outwards for each unit that the picture is wider than the usual one.</summary>
    private const float LongGunAside = 0.17f, SidearmAside = 0.135f;

    /// <summary>Share of sway and steps that is left at the sight.</summary>
    private const float AimedKeep = 0.1f;

    private const float OffTheEye = 0.8f;

    /// <summary>Metres a second at which a gun sinks into the shoulder.</summary>
    private const float Settles = 0.12f;

    /// <summary>Share of the hands' work on the gun that is held back while aiming.</summary>
    private const float AimedSteadies = 0.6f;

    private static readonly Vector3 LongGunHip = new(0.128f, -0.150f, 0.415f), SidearmHip = new(0.115f, -0.118f, 0.46f);

    /// <summary>A tube on the shoulder is as thick as an arm: it keeps to the corner.</summary>
    private static readonly Vector3 TubeHip = new(0.185f, -0.235f, 0.34f);

    /// <summary>The right one of a pair, and a gun too heavy for the shoulder.</summary>
    private static readonly Vector3 PairHip = new(0.165f, -0.125f, 0.47f), CarriedHip = new(0.165f, -0.235f, 0.36f);

    private static readonly Vector3 LongGunTurn = new(-1.5f, -3f, -4f), SidearmTurn = new(-1f, -3.5f, -3f);
    private static readonly Vector3 BusyShift = new(-0.015f, -0.085f, -0.04f), BusyTurn = new(18f, -14f, 16f);
    private static readonly Vector3 CrawlShift = new(0.03f, -0.075f, -0.04f), CrawlTurn = new(14f, -28f, 26f);
    private static readonly Vector3 LyingShift = new(-0.012f, -0.014f, 0.012f);

    /// <summary>How far a crawling elbow swings the gun, in metres and degrees; and how a gun leans that lies still.</summary>
    private const float CrawlSwing = 0.03f, CrawlSwingTurn = 7f, LyingRoll = -2.5f;

    private Vector2 _lag, _lagVelocity;
    private Vector3 _moveLag;
    private float _moveRoll, _land, _landVelocity, _steps, _busy, _crawl, _aside, _lastAds, _lifting;

    /// <summary>The gun is held as in a sprint, whatever the legs do.</summary>
    public bool Aside { get; set; }

    /// <param name="ads">0 at the hip, 1 at the sight.</param>
    /// <param name="look">Degrees that the view has turned in this frame: right and up.</param>
    /// <param name="blow">0 to 1 through a blow; -1 without one.</param>
    /// <param name="dip">Share of the way out of view that the gun is lowered.</param>
    public void Pose(float delta, float ads, Vector2 look, float blow, float dip = 0f)
    {
        if (_gun is null || _art is null) return;
        ads = FeelV4Look.EaseAds(ads);
        if (_paintVersion != GunProgress.Version || _palette != GameSettings.CurrentPalette) Paint();
        TickSwap(delta);
        // What has come up now may be a gun that nobody has made a model of.
        if (_art is null) return;
        TickSway(Math.Min(delta, 0.05f), delta > 0.0001f ? look / delta : Vector2.Zero, ads);
        TickKick(delta);

        _aside = Maths.MoveTowards(_aside, Aside ? 1f : 0f, 8f * delta);
        var sprint = (1f - ads) * Maths.SmoothStep(0f, 1f, Math.Max(_aside, _motor.Live()?.SprintBlend ?? 0f));
        TickHands(delta, sprint, blow);
        // A blow ends the change of guns at once.
        if (_art is null) return;

        // Who works a bolt takes the gun from the eye, or the hand would fill the view.
        var (place, turn) = Framed(ads * (1f - OffTheEye * (_arms?.RightAway ?? 0f)));
        var low = Math.Max(Math.Max(dip, HandsFull(delta)), Maths.SmoothStep(0f, 1f, Math.Max(_slipped, _sinks)));
        var (steps, roll) = Steps(ads, sprint);
        var breath = Breath(ads);
        var landing = 1f - 0.65f * ads;
        var (lying, lyingTurn) = Lying(ads);
        var (lift, liftTurn) = Lift(ads, delta);

        place += lying + steps + _moveLag + _kickPlace + lift;
        place += new Vector3(_lag.X * 0.004f, _lag.Y * 0.004f + _land * landing - 0.26f * low + breath * 0.0035f, 0f);
        turn = Look.Euler(lyingTurn)
            * Look.Euler(_kickTurn)
            * Look.Euler(landing * _land * -55f - _lag.Y - breath * 0.5f, _lag.X, 0.7f * _lag.X + _moveRoll + roll)
            * Look.Euler(38f * low, 0f, 0f) * Look.Euler(liftTurn) * turn;
        if (_arms is { } arms)
        {
            // At the sight only a part of what the hands do reaches the gun.
            var share = 1f - AimedSteadies * ads;
            arms.Place(place + arms.GunShift * share, turn * Quaternion.Slerp(Quaternion.Identity, arms.GunTurn, share));
        }
        else
        {
            _gunRoot.SetLocalPose(place, turn);
        }

        TickFire(delta);
    }

    /// <summary>On its way to the eye a gun is lifted: it tips, comes back into the shoulder, and settles there. Nothing of it is left at the sight.</summary>
    private (Vector3 Shift, Vector3 Turn) Lift(float ads, float delta)
    {
        var rate = delta > 0.0001f ? (ads - _lastAds) / delta : 0f;
        if (ads >= 1f && _lastAds < 1f) _landVelocity -= Settles;
        _lastAds = ads;
        _lifting += (Math.Clamp(rate * 0.2f, -1f, 1f) - _lifting) * Maths.Approach(16f, delta);
        var way = MathF.Sin(ads * MathF.PI);
        return (new Vector3(0f, -0.014f, -0.020f) * way, new Vector3(-4.5f, 0f, -9f) * (_lifting * way));
    }

    private (Vector3 Place, Quaternion Turn) Framed(float ads)
    {
        var sidearm = !_art!.TwoHanded;
        var hip = _gun!.data.heavyGear || _gun.data.rewardMech == RewardGunMech.LockOn ? TubeHip : _arms is { IsPair: true } ? PairHip : _gun.data.rewardMech == RewardGunMech.Minigun ? CarriedHip : sidearm ? SidearmHip : LongGunHip;
        var aspect = Math.Clamp(_rig.Live()?.viewModelCam.Live()?.Aspect ?? FPEdgeRules.ReferenceAspect, FPEdgeRules.MinAspect, FPEdgeRules.MaxAspect);
        hip.X += (aspect / FPEdgeRules.ReferenceAspect - 1f) * (sidearm ? SidearmAside : LongGunAside);
        hip += FPEdgeRules.WideShift(FPEdgeRules.ClassFor(_gun!.data.weaponClass, _gun.data.rewardMech, sidearm, _arms is { IsPair: true }), aspect);
        // The sight comes onto the line that the eye looks along.
        var sight = _art.SightPoint;
        var aimed = new Vector3(0f, 0f, sight.Z + _eye) - Vector3.Transform(sight, _art.SightTurn);
        return (Vector3.Lerp(hip, aimed, ads), Quaternion.Slerp(Look.Euler(sidearm ? SidearmTurn : LongGunTurn), _art.SightTurn, ads));
    }

    private void TickSway(float delta, Vector2 lookRate, float ads)
    {
        var keep = Maths.Lerp(1f, AimedKeep, ads);
        var target = new Vector2(-lookRate.X, -lookRate.Y) * 0.011f;
        if (target.Length() > 5f) target *= 5f / target.Length();
        _lagVelocity += ((target * keep - _lag) * 150f - _lagVelocity * 16f) * delta;
        _lag += _lagVelocity * delta;
        _landVelocity += (-170f * _land - 15f * _landVelocity) * delta;
        _land += _landVelocity * delta;
        if (!_motor.Exists()) return;

        var velocity = _motor.Transform.InverseTransformDirection(_motor.Velocity);
        var still = Maths.Lerp(1f, AimedKeep * 1.5f, ads);
        var follow = Maths.Approach(7f, delta);
        var fall = _motor.IsGrounded ? 0f : Math.Clamp(velocity.Y * -0.0035f, -0.025f, 0.03f);
        _moveLag += (new Vector3(velocity.X * -0.0022f, fall, Math.Max(0f, velocity.Z) * -0.0012f) * still - _moveLag) * follow;
        _moveRoll += (velocity.X * -0.6f * still - _moveRoll) * follow;
        _steps = Maths.MoveTowards(_steps, _motor.IsGrounded ? Maths.Clamp01(_motor.HorizontalSpeed / _motor.walkSpeed) : 0f, 4f * delta);
        _busy = Maths.MoveTowards(_busy, _motor.StanceBusy ? 1f : 0f, 6f * delta);
        var crawls = _motor.ProneSettled && Clock.Time - _lastShot > 0.35f ? (1f - ads) * Maths.Clamp01(_motor.HorizontalSpeed / _motor.proneSpeed) : 0f;
        _crawl = Maths.MoveTowards(_crawl, crawls, (crawls > _crawl ? 3f : 6f) * delta);
    }

    private (Vector3 Shift, float Roll) Steps(float ads, float sprint)
    {
        if (!_motor.Exists()) return default;
        var strength = _steps * Maths.Lerp(1f, AimedKeep, ads);
        var stride = MathF.Sin(_motor.StrideProgress * MathF.PI);
        var side = _motor.StepSide * stride;
        return (new Vector3(side * Maths.Lerp(0.004f, 0.009f, sprint), (0.5f - stride) * Maths.Lerp(0.009f, 0.018f, sprint), 0f) * strength, side * 1.1f * (1f + 0.6f * sprint) * strength);
    }

    /// <summary>On the way down, on the ground, and crawling there.</summary>
    private (Vector3 Shift, Vector3 Turn) Lying(float ads)
    {
        if (!_motor.Exists() || (_motor.ProneBlend <= 0f && _busy <= 0f)) return default;
        var settled = (1f - _crawl) * (1f - ads) * (1f - _busy) * Maths.SmoothStep(0f, 1f, _motor.ProneBlend);
        var swing = MathF.Sin(MathF.PI * Maths.Clamp01(_motor.StrideProgress)) * _crawl;
        var side = _motor.StepSide * swing;
        return (
            BusyShift * _busy + LyingShift * settled + CrawlShift * _crawl + new Vector3(side, -0.6f * swing, 0.4f * swing) * CrawlSwing,
            BusyTurn * _busy + CrawlTurn * _crawl + new Vector3(-0.4f * swing, 0.8f * side, side) * CrawlSwingTurn + new Vector3(0f, 0f, LyingRoll * settled));
    }

    private float Breath(float ads)
    {
        var heavy = _rig.Live()?.Breathing ?? 0f;
        var phase = _rig.Live()?.BreathPhase ?? Clock.Time * 1.8f;
        return (0.35f + 1.6f * heavy) * (1f - 0.95f * ads) * MathF.Sin(phase);
    }

    private void OnLanded(float speed) => _landVelocity -= 0.22f + 1.03f * Maths.Clamp01((speed - 2.5f) / 11.5f);
}
