namespace Quellor;

// Standing, crouched or lying; the capsule and the eyes glide after the decision.
public sealed partial class PlayerMotor
{
    private const float LegRadius = 0.16f, LegHeight = 0.34f;

    private static readonly Collider[] InTheWay = new Collider[8];
    private static int _climbMask;

    // Metres.
    public float standHeight = 1.8f, crouchHeight = 1.15f, proneHeight = 0.7f;
    public float standEye = 1.62f, crouchEye = 1f, proneEye = 0.35f, downedEye = 0.55f;

    /// <summary>Seconds to lie down, to get up again, and of holding the crouch key that mean lying down.</summary>
    public float proneDownTime = 0.6f, proneUpTime = 0.7f, proneHoldTime = 0.35f;

    /// <summary>Metres that the eyes of a lying body are ahead of its place, and that its legs trail behind.</summary>
    public float proneHeadAhead = 0.3f, proneLegLength = 1.35f;

    private bool _wasDowned;
    private bool _crouchHoldArmed;
    private bool _crouchPressFromStand;
    private float _crouchHeldTime;

    /// <summary>Going down (true) or getting up.</summary>
    public Signal<bool> ProneStarted { get; } = new();

    public Signal ProneLanded { get; } = new();

    public bool IsCrouching { get; private set; }

    public bool IsProne { get; private set; }

    /// <summary>0 on the feet, 1 flat on the ground.</summary>
    public float ProneBlend { get; private set; }

    /// <summary>On the way down or up: no steps until it is over.</summary>
    public bool StanceBusy => IsProne ? ProneBlend < 1f : ProneBlend > 0f;

    public bool ProneSettled => IsProne && ProneBlend >= 1f;

    /// <summary>What a body can't pass: the world, and the walls that only players feel.</summary>
    public static int ClimbMask => _climbMask != 0 ? _climbMask : _climbMask = Combatant.EnvMask | Layers.Mask("PlayerClip");

    /// <summary>The movement of lying down: first the weight gives way, then the body settles.</summary>
    public static float ProneEase(float blend)
    {
        blend = Maths.Clamp01(blend);
        return blend * blend * (0.65f + 0.35f * (3f - 2f * blend));
    }

    /// <summary>Whether the legs of a body lying here would have room.</summary>
    private bool ProneRoom(Vector3 feet, float yaw)
    {
        var ground = _controller.Exists() ? _controller.GroundNormal : Vector3.UnitY;
        var back = -Look.Yaw(yaw).Forward();
        back.Y = -Vector3.Dot(back, ground) / ground.Y;
        var hips = feet + Vector3.UnitY * LegHeight;
        return Physics.OverlapCapsule(hips + back * 0.35f, hips + back * (proneLegLength - 0.15f), LegRadius, ClimbMask, InTheWay) == 0;
    }

    /// <summary>Whoever goes down hurt lies at once; only moving, looking and aiming are left.</summary>
    private void DropStances(ref InputFrame frame)
    {
        _sprintLatched = false;
        frame.sprintHeld = frame.sprintPressed = frame.pronePressed = frame.jumpPressed = frame.crouchPressed = frame.crouchHeld = false;
        frame.lean = 0f;
        if (!IsProne && ProneBlend <= 0f) return;
        _eyeHeight = CurrentEye;
        ProneBlend = 0f;
        IsCrouching = IsProne = _crouchHoldArmed = false;
    }

    /// <summary>Whoever is helped up under something low rises only as far as there is room.</summary>
    private void GetUp()
    {
        var crouches = IsCrouching;
        if (HasRoomToRise(ref crouches))
        {
            IsCrouching = crouches;
            return;
        }

        // On the belly his eyes are lower than on the back, and they glide there.
        _stepLag += proneEye - CurrentEye;
        (IsCrouching, IsProne, ProneBlend) = (false, true, 1f);
    }

    private void ChangeStance(in InputFrame frame, float delta)
    {
        if (frame.crouchPressed)
        {
            _sprintLatched = false;
            if (IsProne)
            {
                RiseFromProne(toCrouch: true);
                _crouchHoldArmed = false;
            }
            else
            {
                _crouchHeldTime = 0f;
                _crouchHoldArmed = true;
                _crouchPressFromStand = !IsCrouching;
                IsCrouching = _sprintSpent = true;
            }
        }
        else if (_crouchHoldArmed)
        {
            HoldCrouch(frame.crouchHeld, delta);
        }

        if (frame.pronePressed)
        {
            _crouchHoldArmed = _sprintLatched = false;
            if (IsProne) RiseFromProne(toCrouch: false);
            else TryGoProne();
        }

        if (IsProne && frame.interactHeld && _input.Exists() && _input.interactAvailable) RiseFromProne(toCrouch: true);
    }

    private void HoldCrouch(bool held, float delta)
    {
        if (!held)
        {
            _crouchHoldArmed = false;
            if (_crouchPressFromStand) return;
            TryStand();
            _sprintSpent = false;
            return;
        }

        _crouchHeldTime += delta;
        if (_crouchHeldTime < proneHoldTime) return;
        _crouchHoldArmed = false;
        TryGoProne();
    }

    private bool TryGoProne()
    {
        if (IsProne || IsMantling || IsDowned || Frozen || IsDead || !IsGrounded) return false;
        if (!ProneRoom(Transform.Position, Yaw))
        {
            AudioPlayer.Play2D(Sfx.Deny, 0.25f, 1.1f);
            return false;
        }

        IsCrouching = _sprintLatched = false;
        IsProne = _sprintSpent = true;
        Cue("Foley/prone__down", 0.3f, 1.15f);
        ProneStarted.Raise(true);
        return true;
    }

    private bool RiseFromProne(bool toCrouch)
    {
        if (!IsProne || !HasRoomToRise(ref toCrouch)) return false;
        IsProne = _crouchHoldArmed = false;
        IsCrouching = toCrouch;
        Cue("Foley/prone__up", 0.22f, 1.3f);
        ProneStarted.Raise(false);
        return true;
    }

    /// <summary>From the ground at least into a crouch, which is all that there is room for under some things.</summary>
    private bool HasRoomToRise(ref bool toCrouch)
    {
        if (!Ceiling(proneHeight, out var room)) return true;
        toCrouch = true;
        return room >= crouchHeight - proneHeight + 0.05f;
    }

    private void TryStand()
    {
        if (!Ceiling(crouchHeight, out _)) IsCrouching = false;
    }

    /// <summary>Something overhead that a standing body would hit, and how far above the present height it is.</summary>
    private bool Ceiling(float height, out float room)
    {
        var hit = Physics.SphereCast(Transform.Position + Vector3.UnitY * (height - Radius), Radius * 0.95f, Vector3.UnitY, standHeight - height + 0.05f, ClimbMask, out var above);
        room = above.Distance;
        return hit;
    }

    private void StandAtOnce()
    {
        IsCrouching = IsProne = _crouchHoldArmed = false;
        ProneBlend = _headAhead = _stepLag = 0f;
        _eyeHeight = standEye;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _climbMask = 0;
        Array.Clear(InTheWay);
    }
}
