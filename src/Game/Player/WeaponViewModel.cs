namespace Quellor;

/// <summary>
/// The gun in the player's own view, in the hands of <see cref="FPArmsRig"/>. The combat shows guns and drives the pose once a frame; the camera rig
/// above carries it. One model is made for each gun and kept for the match.
/// </summary>
public sealed partial class WeaponViewModel : Component
{
    private readonly Dictionary<WeaponData, GunArt> _models = [];
    private Transform _gunRoot = null!;
    private GunArt? _art;
    private WeaponInstance? _gun;

    /// <summary>The gun that comes up when the one in view is down.</summary>
    private WeaponInstance? _next;
    private PlayerMotor? _motor;
    private CameraRig? _rig;
    private PlayerCombat? _combat;
    private PlayerEquipment? _equipment;
    private FPArmsRig? _arms;
    private bool _hidden;
    private float _swapTime = 0.4f;

    /// <summary>Where the shown gun's bullets come out.</summary>
    public Transform Muzzle => (_leftNext ? _arms?.AkimboMuzzle.Live() : null) ?? _art?.muzzle.Live() ?? Transform;

    /// <summary>Where what hangs under the barrel shoots from; null without it.</summary>
    public Transform? LauncherMuzzle => _art?.LauncherMuzzle.Live();

    /// <summary>The model that is shown.</summary>
    public GunArt? Art => _art;

    /// <summary>Null when the content has no arms.</summary>
    public FPArmsRig? Arms => _arms;

    protected override void OnCreated()
    {
        _arms = FPArmsRig.Create(Transform, GameLayers.ViewModel);
        _gunRoot = _arms is { } arms ? arms.rGrip : new SceneObject("Gun", Transform) { Layer = GameLayers.ViewModel }.Transform;
        _rig = Object.GetInParents<CameraRig>();
        _motor = _rig.Live()?.motor.Live() ?? Object.GetInParents<PlayerMotor>();
        (_combat, _equipment) = (Object.GetInParents<PlayerCombat>(), Object.GetInParents<PlayerEquipment>());
        _flash = new MuzzleFlash(Transform);
        _arms?.PrewarmHeldItems();
        _arms?.ClipEvent.Listen(this, OnArmsEvent);
        _arms?.MagazineDropped.Listen(this, DropMagazine);
    }

    protected override void OnEnabled()
    {
        if (_motor.Exists()) _motor.LandedAny.Listen(this, OnLanded);
        if (_arms is not null && _equipment.Exists()) _equipment.Used.Listen(this, OnEquipmentUsed);
    }

    protected override void OnDisabled()
    {
        if (_motor.Exists()) _motor.LandedAny.Forget(OnLanded);
        if (_equipment.Exists()) _equipment.Used.Forget(OnEquipmentUsed);
    }

    /// <summary>Takes a gun in hand.</summary>
    /// <param name="gun">Its attachments are shown too.</param>
    /// <param name="equipTimeScale">The perks' factor on the time that this takes.</param>
    public void Show(WeaponInstance gun, float equipTimeScale)
    {
        _swapTime = Math.Max(0.2f, gun.data.equipTime) * equipTimeScale;
        ResetFire();
        if (_art is null) Take(gun);
        else if (gun != _gun) Lower(gun);
        else RaiseAgain();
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
        if (_arms is null) _gunRoot.Object.SetActive(!hidden);
        else _arms.SetVisible(!hidden);
    }

    private void Take(WeaponInstance gun)
    {
        _art?.root.Object.SetActive(false);
        (_gun, _next, _lastShot, _sinks) = (gun, null, NeverShot, 0f);
        _art = ModelOf(gun.data);
        _art?.root.Object.SetActive(true);
        _leftNext = false;
        _arms?.SetAkimbo(gun.data.RewardLeftArt);
        if (_art is not null) _arms?.BindGun(_art, gun.data);
        Fit(gun.AttachmentMask);
        Raise();
    }

    private GunArt? ModelOf(WeaponData gun)
    {
        if (_models.TryGetValue(gun, out var known)) return known;
        if (ArtRegistry.I?.Weapon(gun) is not { } template) return null;
        return _models[gun] = GunArt.Build(template, _gunRoot, GameLayers.ViewModel, castShadows: false, gun.weaponClass != WeaponClass.Sidearm, gun);
    }
}
