namespace Quellor;

/// <summary>Hips that give way on landing and stopping, jumps and falls.</summary>
public sealed partial class LocomotionDriver
{
    private float _height, _climb;
    private float _hipSpeed;
    private float _airTime, _groundCheckAt;

    /// <summary>Metres by which the hips bob.</summary>
    public float HipDrop { get; private set; }

    public bool Airborne { get; private set; }

    /// <summary>How far the feet keep to the ground under them: 0 in the air, 1 on stairs as on a floor.</summary>
    public float Footing { get; private set; } = 1f;

    /// <summary>He sits in something that moves: its ways aren't his.</summary>
    public bool Rides { get; set; }

    /// <summary>Returns how fast the body rises, in metres a second.</summary>
    private float FeelHeight(float dt, float speedUp)
    {
        var climb = Rides ? 0f : (_owner.Position.Y - _height) / dt;
        _height = _owner.Position.Y;
        // Landed: the faster it fell, the deeper the knees go.
        if (_climb < -2.5f && climb > _climb + 2f) _hipSpeed -= 0.12f * Math.Min(-_climb, 8f);
        _climb = climb;
        // No stairs are so steep.
        var leaps = Airborne || Math.Abs(climb) > 1.5f + 0.6f * Speed;
        Footing = Maths.MoveTowards(Footing, leaps ? 0f : 1f, (leaps ? 15f : 8f) * dt);

        // In short steps, so that the spring behaves the same at every frame rate.
        var steps = Math.Clamp((int)MathF.Ceiling(dt / 0.01f), 1, 10);
        for (var (i, h) = (0, dt / steps); i < steps; i++)
        {
            _hipSpeed += (-0.25f * Math.Max(0f, -speedUp) - 110f * HipDrop - 16f * _hipSpeed) * h;
            HipDrop = Math.Clamp(HipDrop + _hipSpeed * h, -0.12f, 0.05f);
        }

        return climb;
    }

    private void TickJump(float dt, float climb, in Intent intent)
    {
        if (!_config.HasJump) return;
        if (Airborne) Fall(dt, climb, intent);
        else if ((climb > 2f || climb < -3f) && !intent.lockYaw && Clock >= _groundCheckAt)
        {
            _groundCheckAt = Clock + 0.05f;
            if (Grounded()) return;
            Airborne = true;
            _airTime = 0f;
            Turning = false;
            if (climb > 0f) _anim.CrossFade(BodyStates.JumpUp, 0.08f, start: _config.JumpUpTakeoff);
            else _anim.CrossFade(BodyStates.JumpLoop, 0.15f);
        }
    }

    private void Fall(float dt, float climb, in Intent intent)
    {
        _airTime += dt;
        if (climb > 0.5f || Clock < _groundCheckAt) return;
        _groundCheckAt = Clock + 0.03f;
        if (!Grounded()) return;
        Airborne = false;
        var hard = _airTime > 0.25f && !intent.crouch;
        _anim.CrossFade(hard ? BodyStates.JumpDown : Standing(intent.crouch), _airTime > 0.25f ? 0.08f : 0.15f);
    }

    /// <summary>Players also stand on what only they feel.</summary>
    private bool Grounded() => Physics.Ray(_owner.Position + Vector3.UnitY * 0.3f, -Vector3.UnitY, 0.75f, PlayerMotor.ClimbMask, out _);
}
