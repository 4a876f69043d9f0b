namespace Quellor;

/// <summary>
/// Moves the local player's body: looks, walks, sprints, leans, jumps, climbs and changes stance.
/// Runs after the input reader and before the combat, and places the pivot that carries the camera.
/// </summary>
public sealed partial class PlayerMotor : Component
{
    // Metres a second.
    public float walkSpeed = 4.6f;
    public float sprintSpeed = 7f;
    public float crouchSpeed = 2.5f;
    public float proneSpeed = 1f;
    public float crawlSpeed = 0.9f;

    /// <summary>Change of speed in the air, in metres a second, each second.</summary>
    public float airAccel = 8f;

    public float jumpHeight = 1.05f;
    public float gravity = -22f;

    /// <summary>Seconds from standstill to a walk, from a walk to a stop, and from a walk to a sprint.</summary>
    public float accelTime = 0.12f, stopTime = 0.15f, sprintBuildTime = 0.35f;

    /// <summary>Factors on the speed sideways and backwards.</summary>
    public float strafeFactor = 0.9f, backpedalFactor = 0.8f;

    /// <summary>The transform that carries the camera, at the eyes.</summary>
    public Transform? cameraPivot;

    /// <summary>Written by the combat each frame: no sprint while aiming or firing.</summary>
    public bool sprintBlocked;

    /// <summary>Written by the combat each frame: factors on the speed and on looks.</summary>
    public float speedMultiplier = 1f, lookScale = 1f;

    /// <summary>The same for the cones in which aiming is helped.</summary>
    public float assistConeScale = 1f;

    private CharacterController? _controller;
    private PlayerInputReader? _input;
    private Health? _health;
    private PlayerPerks? _perks;
    private Combatant? _combatant;
    private Downable? _downable;

    /// <summary>A step down from here isn't a jump: where the feet last stood.</summary>
    private float _lastGroundY;

    /// <summary>Neither moves nor looks.</summary>
    public Held<bool> Frozen { get; } = Held.Flag();

    public float Yaw { get; private set; }

    /// <summary>Positive looks down.</summary>
    public float Pitch { get; private set; }

    public bool IsGrounded { get; private set; }

    /// <summary>Metres a second, as far as the world allowed.</summary>
    public Vector3 Velocity { get; private set; }

    public float HorizontalSpeed => Velocity.Flat().Length();

    public bool IsDowned => _health.Live() is { IsDowned: true };

    private bool IsDead => _health.Live() is { IsDead: true };

    private float Radius => _controller.Exists() ? _controller.Radius : 0.35f;

    protected override void OnCreated()
    {
        _controller = Object.Get<CharacterController>();
        _input = Object.Get<PlayerInputReader>();
        _health = Object.Get<Health>();
        _perks = Object.Get<PlayerPerks>();
        _combatant = Object.Get<Combatant>();
        _downable = Object.Get<Downable>();
        Yaw = Look.YawOf(Transform.Forward);
        _eyeHeight = standEye;
        _lastGroundY = Transform.Position.Y;
    }

    protected override void OnDisabled() => _reviveCam.Release();

    protected override void OnUpdate()
    {
        var delta = Clock.Delta;
        var frame = _input.Exists() ? _input.Frame : default;
        if (Frozen || IsDead) frame = default;
        var downed = IsDowned || IsDead;
        if (downed) DropStances(ref frame);
        else if (_wasDowned) GetUp();
        _wasDowned = downed;
        TurnView(Helped(frame, delta), delta);
        if (IsMantling)
        {
            TickMantle(delta);
            LeanOut(0f, downed, delta);
            PoseEyes(downed, delta);
            return;
        }

        // Whatever stops time empties the hands, too, and nothing was let go by that.
        if (delta > 0f)
        {
            ChangeStance(frame, delta);
            Sprint(frame, delta);
        }

        LeanOut(frame.lean, downed, delta);
        PoseEyes(downed, delta);
        var wanted = WantedVelocity(frame.move, downed);
        var horizontal = Accelerate(Velocity.Flat(), wanted, delta);
        var falling = _verticalVelocity;
        StandOrFall();
        if (JumpOrClimb(frame, downed, ref horizontal, delta)) return;
        Walk(horizontal, delta);
        LeaveBodies();
        Land(falling);
        Step(horizontal.Length());
    }

    /// <summary>Puts the player somewhere else, standing and at rest.</summary>
    public void Teleport(Vector3 position, float yaw)
    {
        if (IsMantling) EndMantle(completed: false);
        if (_controller.Exists()) _controller.Enabled = false;
        Transform.SetPose(position, Look.Yaw(yaw));
        if (_controller.Exists()) _controller.Enabled = true;
        (Yaw, Pitch) = (yaw, 0f);
        Velocity = Vector3.Zero;
        _verticalVelocity = 0f;
        _lastGroundY = position.Y;
        Lean = 0f;
        StandAtOnce();
    }
}
