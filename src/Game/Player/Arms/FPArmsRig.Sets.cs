namespace Quellor;

// Other ways to hold things: a shield on the arm, with or without a gun behind it, and a gun in each hand. Each needs clips of its own set.
public sealed partial class FPArmsRig
{
    private SceneObject? _shield;
    private GunArt? _second;
    private Template? _secondModel;
    private bool _gunHidden;

    /// <summary>The shield alone fills the hands.</summary>
    public bool ShieldSet { get; private set; }

    /// <summary>The shield is on the left arm, a gun in the right hand.</summary>
    public bool ShieldGunSet { get; private set; }

    /// <summary>There is a gun in each hand.</summary>
    public bool AkimboSet { get; private set; }

    public bool HasShieldSet => _config.shieldTemplate is not null && HasClipNamed("idle_shield");

    public bool HasShieldGunSet => _config.shieldTemplate is not null && HasClipNamed("idle_shieldgun") && HasClipNamed("guard_shieldgun");

    public bool HasAkimboSet => HasClipNamed("idle_akimbo") && HasClipNamed("reload_akimbo");

    /// <summary>Muzzle and magazine of the gun in the left hand; null without one.</summary>
    public Transform? AkimboMuzzle => AkimboSet ? _second?.muzzle.Live() : null;

    public Transform? AkimboMagazine => AkimboSet ? _second?.magazine.Live() : null;

    public Vector3 AkimboMagRest => _second?.magRest ?? Vector3.Zero;

    public Transform? AkimboGunRoot => _second?.root.Live();

    public void SetShieldSet(bool on)
    {
        ShieldSet = on && HasShieldSet;
        if (ShieldSet) ShieldGunSet = false;
        ShowShield(ShieldSet);
        SetGunHidden(ShieldSet);
    }

    public void SetShieldGunSet(bool on)
    {
        ShieldGunSet = on && HasShieldGunSet;
        if (ShieldGunSet) ShieldSet = false;
        else ShowShield(false);
        SetGunHidden(false);
    }

    public void ShowShield(bool on)
    {
        if (on && !_shield.Exists() && _config.shieldTemplate is { } model)
        {
            _shield = HeldItem(model, lSupport);
            _shield.Transform.SetLocalPose(_config.shieldPos, _config.shieldRot);
        }

        if (_shield.Exists() && _shield.ActiveSelf != on) _shield.SetActive(on);
    }

    /// <param name="model">The gun for the left hand; null takes it away.</param>
    public void SetAkimbo(Template? model)
    {
        AkimboSet = model is not null && HasAkimboSet && !ShieldSet && !ShieldGunSet;
        if (AkimboSet && _secondModel != model)
        {
            if (_second is { } old && old.root.Exists()) old.root.Object.Destroy();
            _second = GunArt.Build(model!, lSupport, _layer, castShadows: false, twoHanded: false, data: null);
            _second.root.SetLocalPose(_config.akimboLPos, _config.akimboLRot);
            _secondModel = model;
        }

        ShowAkimboGun();
    }

    public void SetGunHidden(bool hidden)
    {
        _gunHidden = hidden;
        if (_art is { } art && art.root.Exists()) Show(art.root, !hidden);
        ShowAkimboGun();
    }

    private void ShowAkimboGun()
    {
        if (_second is { } second && second.root.Exists()) Show(second.root, AkimboSet && !_gunHidden);
    }
}
