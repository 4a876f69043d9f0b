namespace Quellor;

/// <summary>
/// The gun in the player's own view, and the hands that hold it. The combat shows guns and drives the pose once a frame; the camera rig
/// above carries it. One model is made for each gun and kept for the match.
/// </summary>
public sealed partial class WeaponViewModel : Component
{
    /// <summary>Shares of the time to take a gun in hand: the old one goes down, the new one comes up.</summary>
    private const float LowerShare = 0.45f, RaiseShare = 0.55f, SlipTime = 0.35f;

    private readonly Dictionary<WeaponData, GunArt> _models = [];
    private Transform _gunRoot = null!;
    private GunArt? _art;
    private WeaponInstance? _gun;

    /// <summary>The gun that comes up when the one in view is down.</summary>
    private WeaponInstance? _next;
    private PlayerMotor? _motor;
    private CameraRig? _rig;
    private ViewArms? _arms;
    private bool _hidden;
    private float _swapTime = 0.4f;

    /// <summary>0 with the gun out of view, 1 with it in place.</summary>
    private float _raise = 1f;

    /// <summary>Where the shown gun's bullets come out.</summary>
    public Transform Muzzle => _art?.muzzle.Live() ?? Transform;

    /// <summary>The model that is shown.</summary>
    public GunArt? Art => _art;

    public ViewArms? Arms => _arms;

    protected override void OnCreated()
    {
        _gunRoot = new SceneObject("Gun", Transform) { Layer = GameLayers.ViewModel }.Transform;
        _gunRoot.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        _rig = Object.GetInParents<CameraRig>();
        _motor = _rig.Live()?.motor.Live() ?? Object.GetInParents<PlayerMotor>();
        _arms = ViewArms.Create(Transform);
        _flash = new MuzzleFlash(Transform);
    }

    protected override void OnEnabled()
    {
        if (_motor.Exists()) _motor.LandedAny.Listen(this, OnLanded);
    }

    protected override void OnDisabled()
    {
        if (_motor.Exists()) _motor.LandedAny.Forget(OnLanded);
    }

    /// <summary>Takes a gun in hand.</summary>
    /// <param name="gun">Its attachments are shown too.</param>
    /// <param name="equipTimeScale">The perks' factor on the time that this takes.</param>
    public void Show(WeaponInstance gun, float equipTimeScale)
    {
        _swapTime = Math.Max(0.2f, gun.data.equipTime) * equipTimeScale;
        ResetFire();
        if (_art is null) Take(gun);
        else _next = gun == _gun ? null : gun;
        if (_next is null) Fit(gun.AttachmentMask);
    }

    public void SetAttachments(int mask)
    {
        if (_next is null) Fit(mask);
    }

    /// <summary>Out of sight while a scope is at the eye, or something else has the hands.</summary>
    public void SetHidden(bool hidden)
    {
        if (_hidden == hidden) return;
        _hidden = hidden;
        _gunRoot.Object.SetActive(!hidden);
        _arms?.SetVisible(!hidden);
    }

    private void TickSwap(float delta)
    {
        if (GameSession.I.Live() is { IsGameOver: true })
        {
            // It slips out of the hands.
            _raise = Math.Max(0f, _raise - delta / SlipTime);
            return;
        }

        if (_next is null)
        {
            _raise = Math.Min(1f, _raise + delta / (_swapTime * RaiseShare));
            return;
        }

        _raise -= delta / (_swapTime * LowerShare);
        if (_raise <= 0f) Take(_next);
    }

    private void Take(WeaponInstance gun)
    {
        _art?.root.Object.SetActive(false);
        (_gun, _next, _raise, _lastShot) = (gun, null, 0f, NeverShot);
        _art = ModelOf(gun.data);
        _art?.root.Object.SetActive(true);
        ResetHands();
        Fit(gun.AttachmentMask);
    }

    private GunArt? ModelOf(WeaponData gun)
    {
        if (_models.TryGetValue(gun, out var known)) return known;
        if (ArtRegistry.I?.Weapon(gun) is not { } template) return null;
        return _models[gun] = GunArt.Build(template, _gunRoot, GameLayers.ViewModel, castShadows: false, gun.weaponClass != WeaponClass.Sidearm, gun);
    }
}
