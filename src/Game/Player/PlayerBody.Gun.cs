namespace Quellor;

// The gun in a partner's hands.
public sealed partial class PlayerBody
{
    private int _shownWeapon = int.MinValue, _shownAttachments;

    /// <summary>Where shots of this player are seen to begin.</summary>
    public Transform? Muzzle => _body?.Gun?.muzzle.Live();

    /// <summary>The same for what hangs under the barrel.</summary>
    public Transform? LauncherMuzzle => _body?.Gun?.LauncherMuzzle.Live();

    private void TakeGun(int index, int attachments)
    {
        if (_shownWeapon == index && _shownAttachments == attachments) return;
        (_shownWeapon, _shownAttachments) = (index, attachments);
        var body = _body!;
        if (body.Gun is { } old && old.root.Exists()) old.root.Object.DestroyNow();
        var weapon = Ballistics.WeaponByIndex(index);
        var gun = body.Make(weapon, twoHanded: weapon is not { weaponClass: WeaponClass.Sidearm });
        body.Take(gun);
        if (gun is null) return;
        gun.ApplyAttachments(attachments);
        if (IsOwn) LeaveShadow(gun.root);
    }
}
