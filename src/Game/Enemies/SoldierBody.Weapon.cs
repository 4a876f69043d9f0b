namespace Quellor;

// The gun in its hands, and the pistol that a wounded soldier draws.
public sealed partial class SoldierBody
{
    /// <summary>A heavy's gun is as oversized as he is.</summary>
    private const float HeavyGunSize = 1.15f;

    /// <summary>The gun that it holds now, the one it came with, and its pistol.</summary>
    private GunArt? _gunArt, _primaryArt, _sidearmArt;

    /// <summary>The pistol is out in place of the gun.</summary>
    private bool _sidearmShown;

    /// <summary>What it fires; its looks and its reload follow it.</summary>
    private WeaponData? ReloadWeapon => Type is null ? null : FireWeaponFor(Type);

    /// <summary>The gun's grip, as the right wrist sees it.</summary>
    private Vector3? RightGrip => _gunArt is { } gun ? GunHold.RightWrist(gun) : null;

    private Vector3? LeftGrip => _gunArt is { } gun ? GunHold.LeftWrist(gun, _puppet!) : null;

    /// <summary>Metres between each wrist and the places at which it may hold the gun, or -1 without one.</summary>
    public (float Left, float Right) GripGaps => _gunArt is { } gun && _puppet is not null ? GunHold.Gaps(gun, _puppet) : (-1f, -1f);

    private WeaponData? FireWeaponFor(EnemyArchetype type) =>
        Mind.Exists() && Mind.Archetype == type ? Mind.FireWeapon : EnemyLoadout.FireWeapon(type, PreviewWeaponTier);

    private void GiveGun(EnemyArchetype type)
    {
        (_gunArt, _sidearmArt, _sidearmShown) = (null, null, false);
        _primaryArt = MakeGun(EnemyLoadout.Looks(FireWeaponFor(type)), !_isPistol);
        if (_isHeavy && _primaryArt is not null) _primaryArt.root.LocalScale = new Vector3(HeavyGunSize);
        Hold(_primaryArt);
    }

    private GunArt? MakeGun(WeaponData? looks, bool twoHanded) =>
        ArtRegistry.I?.Weapon(looks) is { } model ? GunArt.Build(model, _gunPivot, Layers.Default, castShadows: true, twoHanded, looks) : null;

    private void Hold(GunArt? gun)
    {
        _gunArt = gun;
        Muzzle = gun?.muzzle;
    }

    /// <summary>Swaps the gun for the pistol, or back.</summary>
    private void ShowSidearm(bool shown)
    {
        if (shown == _sidearmShown) return;
        if (shown && _sidearmArt is null) _sidearmArt = MakeGun(EnemyLoadout.WoundSidearm, twoHanded: false);
        if (_sidearmArt is null || _primaryArt is null) return;
        _sidearmShown = shown;
        _primaryArt.root.Object.SetActive(!shown);
        _sidearmArt.root.Object.SetActive(shown);
        Hold(shown ? _sidearmArt : _primaryArt);
    }
}
