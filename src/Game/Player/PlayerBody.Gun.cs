namespace Quellor;

// The gun in a partner's hands, and how he changes it for another.
public sealed partial class PlayerBody
{
    /// <summary>Metres and degrees that a gun jumps, and how fast it comes back.</summary>
    private const float KickBack = 0.07f, KickRise = 7f, KickFades = 9f;

    /// <summary>Seconds in which barrels come to speed and stop, and degrees a second at full speed.</summary>
    private const float SpinTime = 0.6f, SpinTurn = 1130f;

    /// <summary>A long gun that hangs on the back while both hands do something else.</summary>
    private static readonly Vector3 OnBack = new(0.06f, 1.22f, 0f);

    /// <summary>Metres from there to the outermost of what he wears, and half of what such a gun is thick.</summary>
    private const float BackReach = 0.15f, HalfGun = 0.02f;

    private static readonly List<SkinnedRenderer> Clothes = [];

    private static readonly Quaternion AcrossBack = Look.Along(new Vector3(-0.5f, -0.86f, 0f), -Vector3.UnitZ);

    /// <summary>From its place to the hip, where guns are changed.</summary>
    private static readonly Vector3 ToHip = new(0.05f, -0.20f, -0.12f);

    private int _shownWeapon = int.MinValue, _shownAttachments, _alwaysMounted;
    private GunArt? _gun;

    /// <summary>What he held before: most changes lead back to it, so it isn't built anew each time.</summary>
    private (int Weapon, GunArt? Art) _spare;

    private BackMount _sling;
    private bool _inOneHand, _slung, _fired;
    private float _kick, _nextKick, _spin;

    /// <summary>0 with the gun up, 1 with it at the hip.</summary>
    private float _lowered;

    /// <summary>Where shots of this player are seen to begin.</summary>
    public Transform? Muzzle => _body?.Gun?.muzzle.Live();

    /// <summary>The same for what hangs under the barrel.</summary>
    public Transform? LauncherMuzzle => _body?.Gun?.LauncherMuzzle.Live();

    /// <summary>One gun goes down, the next comes up. Nobody waits for that whose hands were empty or are busy.</summary>
    private void ChangeGun(in State now, float delta)
    {
        var differs = now.Weapon != _shownWeapon;
        var (lower, raise) = NetAnimRules.SwapTimes(Ballistics.WeaponByIndex(now.Weapon).Live()?.equipTime ?? 0.45f);
        var atOnce = _gun is null || now.Weapon < 0 || HandsAreBusy || now.Downed || !_body!.GunPivot.Object.Active;
        _lowered = atOnce ? 0f : Maths.MoveTowards(_lowered, differs ? 1f : 0f, delta / (differs ? lower : raise));
        if (differs && (atOnce || _lowered >= 1f))
        {
            if (!atOnce && !IsOwn) AudioPlayer.Play3D(Sfx.WeaponSwap, Transform.Position + Vector3.UnitY * 1.2f, 0.35f, 1f, 18f);
            TakeGun(now.Weapon);
        }

        if (now.Weapon != _shownWeapon || _gun is not { } gun) return;
        var attachments = now.Attachments | _alwaysMounted;
        if ((_shownAttachments == attachments && gun.Camo == now.Camo) || !gun.root.Exists()) return;
        gun.ApplyAttachments(_shownAttachments = attachments);
        gun.ApplyCamo(now.Camo);
        // A skin ties things to the gun, too.
        if (IsOwn) LeaveShadow(gun.root);
    }

    private void TakeGun(int index)
    {
        Sling(wanted: false);
        var (body, weapon, spare) = (_body!, Ballistics.WeaponByIndex(index), _spare);
        var isBack = spare.Weapon == index && spare.Art is { } known && known.root.Exists();
        if (!isBack && spare.Art is { } old && old.root.Exists()) old.root.Object.DestroyNow();
        _spare = (_shownWeapon, _gun);
        if (_gun is { } before && before.root.Exists()) before.root.Object.SetActive(false);
        // The tube on his shoulder is no gun in his hands, and none that he slings.
        var tube = weapon is { heavyGear: true } && _props.Exists(static prop => prop is PlayerLauncher);
        var gun = _gun = isBack ? spare.Art : tube ? null : body.Make(weapon, twoHanded: weapon is not { weaponClass: WeaponClass.Sidearm } && weapon.Live()?.RewardLeftArt is null);
        if (isBack) gun!.root.Object.SetActive(true);
        (_shownWeapon, _shownAttachments, _slung) = (index, gun?.AttachmentMask ?? 0, false);
        _alwaysMounted = mounted.Attachment != Attachment.None && weapon.Live()?.displayName == mounted.Gun ? 1 << (int)mounted.Attachment : 0;
        body.Take(gun);
        TakeSecond(weapon);
        if (gun is not null && IsOwn) LeaveShadow(gun.root);
    }

    /// <summary>His own gun, another weapon that he carries, or nothing while the hands are busy.</summary>
    private void HoldGun()
    {
        var (body, gun, free) = (_body!, _gun, !HandsAreBusy && _loadUp < 0.5f);
        Sling(!free && !_wasDown);
        _inOneHand = false;
        foreach (var prop in _props)
        {
            _inOneHand |= prop.InOneHand;
            gun = prop.Instead ?? gun;
            free &= !prop.TakesHands;
        }

        body.GunPivot.Object.SetActive(free);
        if (_slung) gun = null;
        if (body.Gun == gun) return;
        if (!_slung && _gun is { } own && own.root.Exists()) own.root.Object.SetActive(gun == own);
        body.Take(gun);
    }

    /// <summary>Hangs a long gun on the back, or takes it from there. One for a single hand is simply put away.</summary>
    private void Sling(bool wanted)
    {
        if (_gun is not { TwoHanded: true } gun || !gun.root.Exists() || _slung == wanted || (wanted && _body!.Gun != gun)) return;
        _slung = wanted;
        gun.root.SetParent(wanted ? _body!.Root : _body!.GunPivot, keepWorld: false);
        if (!wanted) gun.root.SetLocalPose(Vector3.Zero, Quaternion.Identity);
    }

    /// <summary>Metres from the spine to the back of what he wears: a pack, a vest or a shirt.</summary>
    private float BackDepth()
    {
        var depth = 0f;
        _body!.Root.Object.GetInChildren(Clothes);
        foreach (var part in Clothes)
            foreach (var point in part.Mesh.Live()?.Positions ?? [])
                if (Math.Abs(point.X - OnBack.X) < BackReach && Math.Abs(point.Y - OnBack.Y) < BackReach) depth = Math.Max(depth, -point.Z);
        Clothes.Clear();
        return depth;
    }

    private void PlaceSlung()
    {
        if (_slung && _gun is { } gun && gun.root.Exists()) gun.root.SetPose(_sling.Position, _sling.Rotation);
    }

    /// <summary>Each shot is felt. Nobody is told of single ones, so their times follow from the gun.</summary>
    private void Recoil(in State now, float delta)
    {
        if (now.Acts.Fires && Ballistics.WeaponByIndex(now.Weapon) is { } weapon)
        {
            _nextKick = _fired ? _nextKick - delta : 0f;
            if (_nextKick <= 0f)
            {
                _kick = NetAnimRules.KickScale(weapon.recoilVertical);
                _nextKick = Math.Max(0f, _nextKick + NetAnimRules.KickInterval(weapon.automatic, weapon.FireInterval));
            }
        }

        if (_gun?.barrels.Live() is { } barrels)
        {
            _spin = Maths.MoveTowards(_spin, now.Acts.Fires ? 1f : 0f, delta / SpinTime);
            if (_spin > 0f) barrels.LocalRotation *= Look.Around(Vector3.UnitZ, SpinTurn * _spin * delta);
        }

        _fired = now.Acts.Fires;
        _kick = Maths.MoveTowards(_kick, 0f, KickFades * delta);
        if (!_slung && _gun is { } gun && gun.root.Exists()) gun.root.SetLocalPose(new Vector3(0f, 0f, -KickBack * _kick), Look.Euler(-KickRise * _kick, 0f));
    }
}
