namespace Quellor;

/// <summary>Steps that go exactly as fast as the ground, and turns on the spot.</summary>
public sealed partial class LocomotionDriver
{
    /// <summary>Degrees by which the body may turn before the feet follow, and by which the model ever stays behind.</summary>
    private const float TurnFrom = 60f, MostLag = 100f;

    /// <summary>Degrees a second in which the model follows a body that walks, and one that must face its way.</summary>
    private const float WalkTurn = 420f, LockedTurn = 900f;

    /// <summary>Share of the turning clip in which the body turns.</summary>
    private const float TurnShare = 0.8f;

    private const float SlowestRate = 0.15f, FastestRate = 1.8f;

    /// <summary>Times the speed of his walk from which even a heavy man runs, and below which he walks again.</summary>
    private const float RunsFrom = 2.35f, WalksBelow = 2.2f;

    private const float StyleFade = 0.12f;

    private float _bodyYaw = float.NaN;
    private float _turnTime, _turnLength;
    private bool _wasCrouch, _breaksIntoRun;

    /// <summary>Degrees by which the model is turned against the body; the upper body turns back by as much.</summary>
    public float Lag { get; private set; }

    public bool Turning { get; private set; }

    private float OwnerYaw => Look.YawOf(_owner.Forward);

    private float HeavyWalk => _config.HeavyInput.Keys[^1].Time;

    private int Standing(bool crouch) => crouch ? BodyStates.Crouch : BodyStates.Stand;

    private void ChangeStance(in Intent intent)
    {
        if (intent.crouch == _wasCrouch) return;
        _wasCrouch = intent.crouch;
        Turning = false;
        if (_config.HasCrouchTransitions && Speed < StandingSpeed && Style == LocomotionStyle.Rifle && !intent.lockYaw && !Busy && !Airborne)
            _anim.CrossFade(intent.crouch ? BodyStates.StandToCrouch : BodyStates.CrouchToStand, 0.1f);
    }

    private void TurnModel(float dt, in Intent intent)
    {
        var yaw = OwnerYaw;
        if (float.IsNaN(_bodyYaw)) _bodyYaw = yaw;
        var behind = Maths.DeltaAngle(_bodyYaw, yaw);
        var atOnce = intent.lockYaw || Busy;
        if (Speed > StandingSpeed || atOnce)
        {
            if (Turning && !Busy) _anim.CrossFade(Standing(intent.crouch), 0.2f);
            Turning = false;
            _bodyYaw = Maths.MoveTowardsAngle(_bodyYaw, yaw, (atOnce ? LockedTurn : WalkTurn) * dt);
        }
        else if (Turning)
        {
            // Whoever turns on past half a turn takes his legs along the same way.
            var left = 1f - Smooth(_turnTime / _turnLength);
            _turnTime += dt;
            if (left > 0f) _bodyYaw += behind * (1f - (1f - Smooth(_turnTime / _turnLength)) / left);
            Turning = _turnTime < _turnLength;
        }
        else if (Math.Abs(behind) > TurnFrom && !Airborne)
        {
            Turning = true;
            _turnTime = 0f;
            _turnLength = TurnShare * (intent.crouch ? _config.CrouchTurnLength : _config.TurnLength) / Math.Max(_cadence, 0.5f);
            var right = behind > 0f;
            _anim.CrossFade(intent.crouch ? right ? BodyStates.CrouchTurnR : BodyStates.CrouchTurnL : right ? BodyStates.TurnR : BodyStates.TurnL, 0.15f);
        }

        FaceModel(yaw, MostLag);
    }

    private void FaceModel(float yaw, float mostLag)
    {
        Lag = Math.Clamp(Maths.DeltaAngle(yaw, _bodyYaw), -mostLag, mostLag);
        _bodyYaw = yaw + Lag;
        _puppet.model.LocalRotation = Look.Yaw(Lag);
    }

    /// <summary>Finds the mix of gaits for this speed, and the pace at which the feet of that mix keep up with the ground.</summary>
    private void Step(float dt, in Intent intent)
    {
        var size = Math.Max(_puppet.HumanScale * Math.Abs(_anim.Transform.Scale.Y), 0.3f);
        var way = Vector3.Transform(_ground, Look.Yaw(-_bodyYaw)) / size;
        var speed = way.Length();
        _breaksIntoRun = Speed / size > HeavyWalk * (_breaksIntoRun ? WalksBelow : RunsFrom);
        var cadence = _cadence * (intent.rateScale <= 0f ? 1f : Math.Clamp(intent.rateScale, 0.4f, 1.5f));
        var (most, inputs) = Gaits(intent);
        var input = inputs.At(Math.Min(speed / cadence, most));
        var steps = speed > 0.05f && input >= 0.08f && !Busy ? way / speed * input : Vector3.Zero;
        _anim.Set(VelX, _mirror ? -steps.X : steps.X, 0.1f, dt);
        _anim.Set(VelZ, steps.Z, 0.1f, dt);

        // The mix needs a moment to follow, and there is none beyond the fastest gait: the pace makes up for both.
        var mix = GroundAt(inputs, new Vector2(_anim.Get(VelX), _anim.Get(VelZ)).Length());
        var pace = mix > 0.1f ? Math.Clamp(speed / mix, SlowestRate, FastestRate) : cadence;
        _anim.Set(Rate, Turning ? _cadence : pace);
        if (Style == LocomotionStyle.Heavy) _anim.Set(StyleSet, _breaksIntoRun ? (float)LocomotionStyle.Rifle : (float)Style, StyleFade, dt);
        _anim.Set(Crouch, intent.crouch && !Kneeling);
        _anim.Set(Prone, false);
        _anim.Set(Aim, Maths.Clamp01(Math.Max(intent.aim, _aimBias)), 0.2f, dt);
    }

    /// <summary>The fastest that the feet of the present gaits go, and the input that each speed needs.</summary>
    private (float Most, Curve Input) Gaits(in Intent intent)
    {
        if (intent.crouch) return (_config.CrouchMaxGround, _config.CrouchInput);
        if (Style == LocomotionStyle.Heavy && !_breaksIntoRun) return (HeavyWalk, _config.HeavyInput);
        if (Style == LocomotionStyle.Shield) return (_config.ShieldInput.Keys[^1].Time, _config.ShieldInput);
        var most = intent.allowSprint ? _config.StandMaxGround : _config.RunMaxGround;
        return (_heavyWalk && !_breaksIntoRun ? Math.Min(most, 1.05f * GroundAt(_config.StandInput, _config.WalkSpeed)) : most, _config.StandInput);
    }
}
