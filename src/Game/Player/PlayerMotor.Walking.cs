namespace Quellor;

// Speed over ground, gravity, jumps, landings and steps.
public sealed partial class PlayerMotor
{
    /// <summary>Seconds after running off an edge in which a jump still counts.</summary>
    private const float EdgeGrace = 0.12f;

    /// <summary>Seconds for which a jump waits for a ledge to come into reach.</summary>
    private const float JumpWait = 0.25f;

    /// <summary>Falls slower than the first aren't felt; faster than the second they hurt.</summary>
    private const float SoftLanding = 2.5f, HardLanding = 8f;

    private const float ProneStride = 0.45f;

    /// <summary>Metres a second from which a lying body slides instead of crawling.</summary>
    private const float SlidesFrom = 1.5f;

    /// <summary>At the end of the frame, and on the average of it: only that takes a jump equally high at every frame rate.</summary>
    private float _verticalVelocity, _climbing;

    private float _groundedTimer;
    private float _jumpBuffer;
    private float _stepDistance;
    private bool _wasTouching = true;

    public Signal Footstep { get; } = new();

    /// <summary>After a hard landing; <see cref="LastImpactSpeed"/> tells how hard.</summary>
    public Signal Landed { get; } = new();

    /// <summary>After any landing that is felt, with its speed in metres a second.</summary>
    public Signal<float> LandedAny { get; } = new();

    public float LastImpactSpeed { get; private set; }

    /// <summary>How far the current step has come, 0 to 1.</summary>
    public float StrideProgress { get; private set; }

    /// <summary>The foot that steps: 1 right, -1 left.</summary>
    public float StepSide { get; private set; } = 1f;

    private bool Touching => _controller.Exists() && _controller.IsGrounded;

    private Vector3 WantedVelocity(Vector2 move, bool downed) =>
        (Transform.Right * move.X + Transform.Forward * move.Y) * Speed(move, downed);

    private float Speed(Vector2 move, bool downed)
    {
        // Nobody crawls out of the hands that get him up.
        if (downed) return _downable.Live() is { IsHelped: true } ? 0f : crawlSpeed;
        if (StanceBusy) return 0f;
        if (IsSprinting) return sprintSpeed * (_perks.Live()?.SprintSpeedScale ?? 1f);
        var speed = IsProne ? proneSpeed : IsCrouching ? crouchSpeed : walkSpeed;
        var (forward, side, back) = (Math.Max(move.Y, 0f), MathF.Abs(move.X), Math.Max(-move.Y, 0f));
        var sum = forward + side + back;
        if (sum > 0.0001f) speed *= (forward + side * strafeFactor + back * backpedalFactor) / sum;
        return speed * speedMultiplier * (1f + (leanMoveFactor - 1f) * Math.Min(MathF.Abs(Lean), 1f));
    }

    private Vector3 Accelerate(Vector3 current, Vector3 wanted, float delta)
    {
        var (now, then) = (current.Length(), wanted.Length());
        float rate;
        if (!IsGrounded) rate = airAccel;
        else if (IsProne) rate = proneSpeed / (then > now ? 0.25f : 0.15f);
        else if (then < 0.05f || Vector3.Dot(wanted, current) < 0f || then < now - 0.05f) rate = walkSpeed / Math.Max(stopTime, 0.02f);
        else if (then > walkSpeed * 1.02f && now >= walkSpeed * 0.9f) rate = (sprintSpeed - walkSpeed) / Math.Max(sprintBuildTime, 0.05f);
        else rate = walkSpeed / Math.Max(accelTime, 0.02f);
        return Maths.MoveTowards(current, wanted, rate * delta);
    }

    private void StandOrFall()
    {
        if (Touching)
        {
            IsGrounded = true;
            _groundedTimer = EdgeGrace;
            _lastGroundY = Transform.Position.Y;
            _verticalVelocity = Math.Max(0f, _verticalVelocity);
            return;
        }

        // What was pressed in the frame in which he ran off counts, however long that was.
        IsGrounded = _verticalVelocity <= 0f && _groundedTimer > 0f;
        _groundedTimer -= Clock.Delta;
    }

    /// <summary>True when a climb has begun, which moves the body from now on.</summary>
    private bool JumpOrClimb(in InputFrame frame, bool downed, ref Vector3 horizontal, float delta)
    {
        if (IsProne || ProneBlend > 0f)
        {
            if (frame.jumpPressed && IsProne) RiseFromProne(toCrouch: true);
            _jumpBuffer = 0f;
            if (ProneBlend > 0.5f) KeepLegsFree(ref horizontal, delta);
        }
        else
        {
            if (frame.jumpPressed) _jumpBuffer = JumpWait;
            if (_jumpBuffer > 0f)
            {
                _jumpBuffer -= delta;
                if (!downed && TryMantle(frame.move))
                {
                    _jumpBuffer = 0f;
                    PoseEyes(downed, 0f);
                    return true;
                }

                if (frame.jumpPressed && IsGrounded && !downed) Jump();
            }
        }

        // Who stands doesn't fall: the controller follows slopes and steps down.
        _climbing = _verticalVelocity;
        if (Touching && _verticalVelocity <= 0f) return false;
        _verticalVelocity += gravity * delta;
        _climbing += gravity * delta * 0.5f;
        return false;
    }

    private void Jump()
    {
        if (IsCrouching)
        {
            TryStand();
            return;
        }

        _groundedTimer = 0f;
        IsGrounded = false;
        _verticalVelocity = MathF.Sqrt(-2f * gravity * jumpHeight);
    }

    /// <summary>A crawling body takes its legs along.</summary>
    private void KeepLegsFree(ref Vector3 horizontal, float delta)
    {
        if (horizontal.LengthSquared() < 1e-6f || !ProneRoom(Transform.Position, Yaw) || ProneRoom(Transform.Position + horizontal * delta, Yaw)) return;
        var forward = Transform.Forward;
        var along = Vector3.Dot(horizontal, forward);
        if (along < 0f) horizontal -= forward * along;
        if (!ProneRoom(Transform.Position + horizontal * delta, Yaw)) horizontal = Vector3.Zero;
    }

    private void Walk(Vector3 horizontal, float delta)
    {
        _wasTouching = Touching;
        var before = Transform.Position;
        var touched = _controller.Exists() ? _controller.Move((horizontal + Vector3.UnitY * _climbing) * delta) : Touch.None;
        if ((touched & Touch.Above) != 0 && _verticalVelocity > 0f) _verticalVelocity = 0f;
        var velocity = horizontal;
        var most = horizontal.Length();
        if (_wasTouching && Touching) SoftenStep(Transform.Position - before, most * delta);

        // A shorter way tells nothing of what is in it: in short frames nobody would ever begin to crawl.
        if (most * delta > 0.0001f)
        {
            // Being put millimetres off a wall is no speed: in short frames it would be metres a second, and hold him up.
            var achieved = (Transform.Position - before - (_controller.Live()?.PutOff ?? Vector3.Zero)).Flat() / delta;
            var speed = achieved.Length();
            if (speed > most) achieved *= speed > 0f ? most / speed : 0f;
            if (Maths.IsFinite(achieved)) velocity = achieved;
        }

        Velocity = velocity with { Y = _verticalVelocity };
    }

    /// <param name="falling">Vertical velocity before the ground was felt.</param>
    private void Land(float falling)
    {
        if (!Touching || _wasTouching || falling > -SoftLanding) return;
        if (falling < -HardLanding)
        {
            LastImpactSpeed = -falling;
            Landed.Raise();
        }

        LandedAny.Raise(-falling);
    }

    private void Step(float speed)
    {
        var lying = IsProne || ProneBlend > 0f;
        var stride = lying ? ProneStride : IsSprinting ? 2.4f : IsCrouching ? 1.3f : 1.45f + 0.45f * Maths.Clamp01(speed / walkSpeed);
        if (lying && speed > SlidesFrom)
        {
            _stepDistance = 0f;
        }
        else if (IsGrounded && speed > (lying ? 0.15f : 1f))
        {
            _stepDistance += speed * Clock.Delta;
            if (_stepDistance > stride)
            {
                _stepDistance = 0f;
                StepSide = -StepSide;
                if (lying) Cue("Foley/crawl__step", 0.16f, Dice.Effects.Range(0.62f, 0.72f), Dice.Effects.Range(0.95f, 1.05f));
                else Footstep.Raise();
            }
        }

        StrideProgress = Maths.Clamp01(_stepDistance / stride);
    }

    private void Cue(string key, float volume, float synthPitch, float recordedPitch = 1f) =>
        AudioPlayer.CueOwner(Object.Get<PlayerCombat>(), key, Sfx.Land, volume, synthPitch, recordedPitch);
}
