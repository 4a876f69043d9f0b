namespace Quellor;

// The gun in a partner's hands.
public sealed partial class PlayerBody
{
    private int _shownWeapon = int.MinValue, _shownAttachments;
    private GunArt? _gun;
    private bool _isPistol;
    private Vector3 _gunFit, _gunFitCarry;

    /// <summary>Where shots of this player are seen to begin.</summary>
    public Transform? Muzzle => _gun?.muzzle.Live();

    private void TakeGun(int index, int attachments)
    {
        if (_shownWeapon == index && _shownAttachments == attachments) return;
        (_shownWeapon, _shownAttachments) = (index, attachments);
        if (_gun is not null && _gun.root.Exists()) _gun.root.Object.DestroyNow();
        (_gun, _gunFit, _gunFitCarry) = (null, Vector3.Zero, Vector3.Zero);
        var weapon = Ballistics.WeaponByIndex(index);
        if (ArtRegistry.I?.Weapon(weapon) is not { } art) return;
        _isPistol = weapon is { weaponClass: WeaponClass.Sidearm };
        _gun = GunArt.Build(art, _gunPivot, Layers.Default, castShadows: true, !_isPistol, weapon);
        _gun.ApplyAttachments(attachments);
        if (IsOwn) LeaveShadow(_gun.root);
        if (!_isPistol) _gunFit = GunHold.Fit(_gun, out _gunFitCarry);
    }
}
