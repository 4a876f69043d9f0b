namespace Quellor;

/// <summary>Lying down by way of a crouch, crawling, and getting up the same way.</summary>
public sealed partial class LocomotionDriver
{
    /// <summary>Seconds to lie down and to get up, and those spent in the crouch on the way.</summary>
    private const float DownSeconds = 0.63f, UpSeconds = 0.7f, CrouchBefore = 0.18f, CrouchAfter = 0.45f;

    private const float ProneTurn = 240f, ProneMostLag = 60f;

    private readonly Vector3 _modelAt;

    private bool _proneOn, _showProne, _showCrouch;

    /// <summary>When the next step of lying down or getting up is due; 0 while none is.</summary>
    private float _proneNext;

    private float _lying;

    /// <summary>The body has begun to lie down (true) or to get up.</summary>
    public Signal<bool> ProneStarted { get; } = new();

    public float ProneWeight => PlayerMotor.ProneEase(_lying);

    public bool ProneSettled => _proneOn && _lying >= 1f;

    private void SequenceProne(in Intent intent)
    {
        if (intent.prone != _proneOn)
        {
            _proneOn = intent.prone;
            var standing = !_showCrouch && _lying <= 0f;
            _showProne = _proneOn && !standing;
            _showCrouch = true;
            _proneNext = !_proneOn ? Clock + CrouchAfter : standing ? Clock + CrouchBefore : 0f;
            // A partner's word that he lies may come before he is seen to land, or to be up after he was helped.
            if (_proneOn && (Turning || Airborne || Clock < _fullUntil)) GoOn(crouch: true, CrouchBefore);
            Turning = Airborne = false;
            ProneStarted.Raise(_proneOn);
        }

        if (_proneNext > 0f && Clock < _proneNext) return;
        _proneNext = 0f;
        if (_proneOn) _showProne = true;
        else _showCrouch = intent.crouch;
    }

    private void TickProne(float dt, in Intent intent)
    {
        var share = Maths.Approach(Smoothing, dt);
        // He comes up into the stance that he takes, and needn't change into it afterwards.
        _wasCrouch = intent.crouch;
        _lying = Maths.MoveTowards(_lying, _proneOn ? 1f : 0f, dt / (_proneOn ? DownSeconds : UpSeconds));
        _puppet.proneWeight = ProneWeight;
        _hipSpeed = 0f;
        HipDrop -= HipDrop * share;
        _accelLean -= _accelLean * share;

        var yaw = OwnerYaw;
        if (float.IsNaN(_bodyYaw)) _bodyYaw = yaw;
        _bodyYaw = Maths.MoveTowardsAngle(_bodyYaw, yaw, (intent.lockYaw ? LockedTurn : ProneTurn) * dt);
        // Who lies down in the middle of a quick turn comes round little by little.
        FaceModel(yaw, Math.Max(ProneMostLag, Math.Abs(Lag)));
        ShiftModel();
        Crawl(dt);

        _anim.Set(Crouch, _showCrouch);
        _anim.Set(Prone, _showProne);
        _anim.Set(ProneFire, Maths.Clamp01(intent.fire), 0.08f, dt);
        _anim.Set(Aim, 1f, 0.2f, dt);
    }

    /// <summary>Lying, the eyes are where the body is, and not the feet.</summary>
    private void ShiftModel()
    {
        var outer = _puppet.model.Parent is { } parent ? Math.Max(Math.Abs(parent.Scale.Y), 0.01f) : 1f;
        var eyes = Math.Max(_puppet.HumanScale, 0.3f) * _config.ProneEyeZ;
        var shift = new Vector3(0f, 0.03f, LocomotionConfig.ProneEyeAhead - eyes) / outer;
        _puppet.model.LocalPosition = _modelAt + ProneWeight * Vector3.Transform(shift, Look.Yaw(Lag));
    }

    private void Crawl(float dt)
    {
        var way = Vector3.Transform(_velocity, Look.Yaw(-_bodyYaw)) / Math.Max(_puppet.HumanScale, 0.3f);
        var speed = way.Length();
        var crawls = speed > 0.05f && _lying >= 1f;
        var rate = crawls ? _cadence * Math.Clamp(speed / (Math.Max(_config.ProneCrawlSpeed, 0.05f) * _cadence), 0.6f, 2.6f) : _cadence;
        var steps = crawls ? way / speed : Vector3.Zero;
        _anim.Set(VelX, _mirror ? -steps.X : steps.X, 0.12f, dt);
        _anim.Set(VelZ, steps.Z, 0.12f, dt);
        _anim.Set(Rate, rate, 0.1f, dt);
    }
}
