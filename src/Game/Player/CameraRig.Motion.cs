namespace Quellor;

// What the body does to the view: steps, landings, climbing, breath, blasts. None of it moves the aim.
public sealed partial class CameraRig
{
    /// <summary>Longer frames are cut into steps of this length, so that the springs stay calm.</summary>
    private const float SpringMaxStep = 0.033833336f;

    /// <summary>Of the bob of a sprint: a small screen is held nearer to the eyes.</summary>
    private const float PhoneSprint = 0.6f;

    private const int MostSprings = 30;

    /// <summary>Metres up and down, walking and sprinting, and to the side; degrees of roll.</summary>
    public float bobWalk = 0.011f, bobSprint = 0.024f, bobLateral = 0.007f, bobRoll = 0.35f;

    /// <summary>The same for one pull of a crawling elbow.</summary>
    public float crawlBobSide = 0.022f, crawlBobDip = 0.014f, crawlBobRoll = 1.6f;

    /// <summary>Degrees that the head nods for a landing of strength 1.</summary>
    public float landNodDegrees = 2.2f;

    /// <summary>Shares of health at which the breath gets heavy, and at which it can't get heavier.</summary>
    public float breathStartFraction = 0.55f, breathFullFraction = 0.25f;

    public float breathHeaveDegrees = 0.45f;

    private float _trauma, _pendingBlast;
    private float _dip, _dipVelocity, _nod, _nodVelocity;
    private float _bob;
    private float _breath, _breathPhase;

    /// <summary>1 when he lies down, 0 when he gets up: going down moves the view more.</summary>
    private float _liesDown;

    /// <summary>How heavily the player breathes, 0 to 1.</summary>
    public float Breathing => _breath;

    public float BreathPhase => _breathPhase;

    private float Heave => _breath > 0.001f ? _breath * MathF.Sin(_breathPhase) * breathHeaveDegrees * (1f - AdsBlend) : 0f;

    public void AddTrauma(float amount) => _trauma = Maths.Clamp01(_trauma + amount);

    /// <summary>Many small shakes never add up to more than the cap.</summary>
    public void AddTraumaCapped(float amount, float cap) => _trauma = CamShake.Stack(_trauma, amount, cap);

    /// <summary>Of several blasts in one frame the strongest counts.</summary>
    public void BlastShake(float amount) => _pendingBlast = Math.Max(_pendingBlast, Maths.Clamp01(amount) * CamShake.AdsScale(AdsBlend));

    public void LandingDip(float amount)
    {
        _dipVelocity -= amount;
        _nodVelocity += landNodDegrees * amount * 18f;
    }

    /// <summary>Hard landings are the vitals' business.</summary>
    private void NodOnLanding(float speed)
    {
        if (speed < 8f) LandingDip(0.18f + 0.67f * Maths.SmoothStep(0f, 1f, (speed - 2.5f) / 5.5f));
    }

    private void NodOnLying() => LandingDip(0.5f);

    private void TickSprings(float delta)
    {
        var steps = delta > SpringMaxStep ? Math.Min(MostSprings, (int)MathF.Ceiling(delta / SpringMaxStep)) : 1;
        var step = Math.Min(delta / steps, SpringMaxStep);
        for (var i = 0; i < steps; i++)
        {
            _flinchVelocity += (_flinch * -160f + _flinchVelocity * -22f) * step;
            _flinch += _flinchVelocity * step;
            _nodVelocity += (_nod * -90f + _nodVelocity * -13f) * step;
            _nod += _nodVelocity * step;
            _dipVelocity += (_dip * -120f + _dipVelocity * -14f) * step;
            _dip += _dipVelocity * step;
        }

        _nod = Math.Clamp(_nod, -3f, 6f);
        _trauma = Maths.MoveTowards(Math.Max(_trauma, _pendingBlast), 0f, 1.6f * delta);
        _pendingBlast = 0f;
    }

    /// <summary>Degrees of pitch, yaw and roll.</summary>
    private Vector3 ShakeNow()
    {
        var strength = _trauma * _trauma * GameSettings.CameraShake;
        if (strength <= 0f) return Vector3.Zero;
        var time = Clock.Time * 28f;
        return new Vector3(Noise.At(time, 0.1f) - 0.5f, Noise.At(0.3f, time) - 0.5f, (Noise.At(time, time + 0.37f) - 0.5f) * 0.57f) * (3.5f * strength);
    }

    private void Breathe(float delta)
    {
        var target = 0f;
        if (_health.Live() is { IsDead: false } health)
            target = health.IsDowned ? 1f : breathStartFraction == breathFullFraction ? 0f : Maths.Clamp01((health.Fraction - breathStartFraction) / (breathFullFraction - breathStartFraction));
        _breath = Maths.MoveTowards(_breath, target, delta * (target > _breath ? 1.5f : 0.35f));
        _breathPhase = Maths.Repeat(_breathPhase + delta * MathF.Tau * (0.28f + 0.34f * _breath), MathF.Tau * 100f);
    }

    private (float Side, float Height, float Pitch, float Roll) BodyMotion(float delta)
    {
        if (!motor.Exists()) return default;
        var walking = motor.IsGrounded && !motor.IsMantling ? Maths.Clamp01(motor.HorizontalSpeed / Math.Max(motor.walkSpeed, 0.1f)) : 0f;
        _bob = Maths.MoveTowards(_bob, walking, 4f * delta);
        var calm = (1f - 0.8f * AdsBlend) * GameSettings.HeadBob * _bob;
        var sprint = Maths.Clamp01(motor.SprintBlend);
        var stride = MathF.Sin(motor.StrideProgress * MathF.PI);
        var step = motor.StepSide * stride;
        var height = calm * Maths.Lerp(bobWalk, Device.IsMobile ? bobSprint * PhoneSprint : bobSprint, sprint) * (stride - 0.5f);
        var side = calm * (1f + 0.8f * sprint) * bobLateral * step;
        var roll = calm * (0.5f + 0.8f * sprint) * bobRoll * step;

        if (motor.ProneBlend is > 0f and var lying)
        {
            var crawl = lying * Maths.Clamp01(motor.HorizontalSpeed / Math.Max(motor.proneSpeed, 0.1f)) * GameSettings.HeadBob * (1f - 0.65f * AdsBlend);
            height = Maths.Lerp(height, -stride * crawlBobDip * crawl, lying);
            side = Maths.Lerp(side, step * crawlBobSide * crawl, lying);
            roll = Maths.Lerp(roll, step * crawlBobRoll * crawl, lying);
        }

        var pitch = 0f;
        if (motor.IsMantling)
        {
            var effort = MathF.Sin(motor.MantleProgress * MathF.PI);
            height -= effort * (motor.IsVaulting ? 0.07f : 0.12f);
            pitch += effort * (motor.IsVaulting ? 2f : 4f);
        }

        _liesDown = Maths.MoveTowards(_liesDown, motor.IsProne ? 1f : 0f, 6f * delta);
        if (motor.StanceBusy)
        {
            var heave = MathF.Sin(motor.ProneBlend * MathF.PI);
            pitch += heave * Maths.Lerp(3.5f, 6f, _liesDown);
            roll += heave * Maths.Lerp(2.5f, 4f, _liesDown);
        }

        return (side, height, pitch, roll + motor.LeanRollDegrees);
    }
}
