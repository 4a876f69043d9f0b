namespace Quellor;

// The gun in a partner's hands.
public sealed partial class PlayerBody
{
    private int _shownWeapon = int.MinValue, _shownAttachments;
    private GunArt? _gun;

    /// <summary>Where shots of this player are seen to begin.</summary>
    public Transform? Muzzle => _body?.Gun?.muzzle.Live();

    /// <summary>The same for what hangs under the barrel.</summary>
    public Transform? LauncherMuzzle => _body?.Gun?.LauncherMuzzle.Live();

    private void TakeGun(int index, int attachments)
    {
        if (_shownWeapon == index && _shownAttachments == attachments) return;
        (_shownWeapon, _shownAttachments) = (index, attachments);
        var body = _body!;
        if (_gun is { } old && old.root.Exists()) old.root.Object.DestroyNow();
        var weapon = Ballistics.WeaponByIndex(index);
        var gun = _gun = body.Make(weapon, twoHanded: weapon is not { weaponClass: WeaponClass.Sidearm });
        body.Take(gun);
        if (gun is null) return;
        gun.ApplyAttachments(attachments);
        if (IsOwn) LeaveShadow(gun.root);
    }

    /// <summary>His own gun, another weapon that he carries, or nothing while the hands are busy.</summary>
    private void HoldGun()
    {
        var (body, gun, free) = (_body!, _gun, !_wasDown && !_wasReviving);
        foreach (var prop in _props)
        {
            gun = prop.Instead ?? gun;
            free &= !prop.TakesHands;
        }

        body.GunPivot.Object.SetActive(free);
        if (body.Gun == gun) return;
        if (_gun is { } own && own.root.Exists()) own.root.Object.SetActive(gun == own);
        body.Take(gun);
    }
}
