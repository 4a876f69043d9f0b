namespace Quellor;

// The gun in a partner's hands.
public sealed partial class PlayerBody
{
    /// <summary>Metres and degrees that a gun jumps, and how fast it comes back.</summary>
    private const float KickBack = 0.07f, KickRise = 7f, KickFades = 9f;

    private int _shownWeapon = int.MinValue, _shownAttachments;
    private GunArt? _gun;
    private bool _inOneHand, _fired;
    private float _kick, _nextKick;

    /// <summary>Where shots of this player are seen to begin.</summary>
    public Transform? Muzzle => _body?.Gun?.muzzle.Live();

    /// <summary>The same for what hangs under the barrel.</summary>
    public Transform? LauncherMuzzle => _body?.Gun?.LauncherMuzzle.Live();

    private void TakeGun(int index, int attachments, int camo)
    {
        _gun?.ApplyCamo(camo);
        if (_shownWeapon == index && _shownAttachments == attachments) return;
        (_shownWeapon, _shownAttachments) = (index, attachments);
        var body = _body!;
        if (_gun is { } old && old.root.Exists()) old.root.Object.DestroyNow();
        var weapon = Ballistics.WeaponByIndex(index);
        var gun = _gun = body.Make(weapon, twoHanded: weapon is not { weaponClass: WeaponClass.Sidearm });
        body.Take(gun);
        if (gun is null) return;
        gun.ApplyAttachments(attachments);
        gun.ApplyCamo(camo);
        if (IsOwn) LeaveShadow(gun.root);
    }

    /// <summary>His own gun, another weapon that he carries, or nothing while the hands are busy.</summary>
    private void HoldGun()
    {
        var (body, gun, free) = (_body!, _gun, !HandsAreBusy);
        _inOneHand = false;
        foreach (var prop in _props)
        {
            _inOneHand |= prop.InOneHand;
            gun = prop.Instead ?? gun;
            free &= !prop.TakesHands;
        }

        body.GunPivot.Object.SetActive(free);
        if (body.Gun == gun) return;
        if (_gun is { } own && own.root.Exists()) own.root.Object.SetActive(gun == own);
        body.Take(gun);
    }

    /// <summary>Each shot is felt. Nobody is told of single ones, so their times follow from the gun.</summary>
    private void Recoil(in State now, float delta)
    {
        if (now.Fires && Ballistics.WeaponByIndex(now.Weapon) is { } weapon)
        {
            _nextKick = _fired ? _nextKick - delta : 0f;
            if (_nextKick <= 0f)
            {
                _kick = Math.Clamp(weapon.recoilVertical / 1.5f, 0.4f, 1.6f);
                _nextKick += Math.Max(weapon.FireInterval, weapon.automatic ? 0.05f : 0.25f);
            }
        }

        _fired = now.Fires;
        _kick = Maths.MoveTowards(_kick, 0f, KickFades * delta);
        if (_gun is { } gun && gun.root.Exists()) gun.root.SetLocalPose(new Vector3(0f, 0f, -KickBack * _kick), Look.Euler(-KickRise * _kick, 0f));
    }
}
