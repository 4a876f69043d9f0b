namespace Quellor;

// A shield on the left arm and a gun in the right hand, which needs clips of its own.
public sealed partial class FPArmsRig
{
    private SceneObject? _shield;
    private bool _gunHidden;

    /// <summary>The shield is on the left arm, a gun in the right hand.</summary>
    public bool ShieldGunSet { get; private set; }

    public bool HasShieldGunSet => _config.shieldTemplate is not null && HasClipNamed("idle_shieldgun") && HasClipNamed("guard_shieldgun");

    public void SetShieldGunSet(bool on)
    {
        (ShieldGunSet, AkimboFiresLeft) = (on && HasShieldGunSet, false);
        if (!ShieldGunSet) ShowShield(false);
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

    public void SetGunHidden(bool hidden)
    {
        _gunHidden = hidden;
        if (_art is { } art && art.root.Exists()) Show(art.root, !hidden);
    }
}
