namespace Quellor;

/// <summary>
/// Turns the motor's angles into what the player sees, and says from where and which way the player aims.
/// Runs after everything else has moved. Shots follow the aim; shaking, bobbing and breathing only move the view.
/// </summary>
[Order(late: 50)]
public sealed partial class CameraRig : Component
{
    public PlayerMotor? motor;
    public Camera? cam;

    /// <summary>Draws the gun in the hand, with a field of view of its own.</summary>
    public Camera? viewModelCam;

    /// <summary>Written each frame by the cinematic director: degrees added to the view, and to its field.</summary>
    public Vector3 cinematicEuler;
    public float cinematicFov;

    private Health? _health;

    public Vector3 AimOrigin => (Transform.Parent ?? Transform).Position;

    /// <summary>The way that shots, throws and blows go.</summary>
    public Quaternion AimRotation
    {
        get
        {
            var sway = Sway() + SettleSway();
            return motor.Exists()
                ? Look.Euler(Upright(motor.Pitch - _recoil.X - _flinch.X - sway.X), motor.Yaw + _recoil.Y + _flinch.Y + sway.Y)
                : Transform.Rotation;
        }
    }

    public Vector3 AimForward => AimRotation.Forward();

    public Vector3 AimUp => AimRotation.Up();

    protected override void OnEnabled()
    {
        if (!motor.Exists()) return;
        motor.LandedAny.Listen(this, NodOnLanding);
        motor.ProneLanded.Listen(this, NodOnLying);
    }

    protected override void OnDisabled()
    {
        if (!motor.Exists()) return;
        motor.LandedAny.Forget(NodOnLanding);
        motor.ProneLanded.Forget(NodOnLying);
    }

    protected override void OnStarted()
    {
        _health = Object.GetInParents<Health>();
        _fov = GameSettings.Fov;
    }

    protected override void OnLateUpdate()
    {
        var delta = Clock.Delta;
        RecoverRecoil(delta);
        TickSprings(delta);
        Breathe(delta);
        _hurried += Suppression * 1.5f * delta;
        var body = BodyMotion(delta);
        var sway = Sway() + SettleSway();
        var shake = ShakeNow();
        var pitch = motor.Exists() ? motor.Pitch : 0f;
        var turn = Look.Euler(
            Upright(pitch - _recoil.X - _flinch.X - sway.X + shake.X + body.Pitch + _nod + Heave),
            _recoil.Y + _flinch.Y + sway.Y + shake.Y,
            shake.Z + body.Roll);
        var back = TickPunch(delta);
        var place = new Vector3(body.Side, Heave * 0.012f + body.Height + _dip, 0f) - turn.Forward() * back;
        if (cinematicEuler.LengthSquared() > 1e-8f) turn *= Look.Euler(cinematicEuler);
        Transform.SetLocalPose(place, turn);
        Zoom(delta);
    }
}
