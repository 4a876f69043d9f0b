namespace Quellor;

// What a soldier is made of: a body in the clothes of his role, his gun, and what shots hit.
public sealed partial class SoldierBody
{
    /// <summary>Where the gun of whoever fires from the hip is, seen from the right shoulder, and how oversized it is.</summary>
    private static readonly Vector3 GunAtHip = new(0.02f, -0.34f, 0.16f);
    private const float HeavyGunSize = 1.15f, WornSteel = 1.5f, WornGrip = 1.15f;

    private static readonly Color Charcoal = new(0.3f, 0.3f, 0.33f);

    /// <summary>Whoever is aimed at sees a gun from its end only, before dark gloves and a dark mask. So it is stouter than a player's own, and its paint is worn.</summary>
    private static readonly Vector3 Stout = new(1.4f, 1.25f, 1f);

    /// <summary>Made with the first type that has a model.</summary>
    private ArmedBody _body = null!;

    private HitVolumes? _hits;
    private EnemyRole _role;
    private bool _isHeavy, _isArmored, _isBastion, _isBoss;

    /// <summary>He never lifts his gun to the eye.</summary>
    private bool _firesFromHip;

    /// <summary>His gun is held in one hand.</summary>
    private bool _isPistol;

    /// <summary>The gun he came with, and the pistol that he draws when he is wounded.</summary>
    private GunArt? _primary, _sidearm;

    /// <summary>The pistol is out in place of the gun.</summary>
    private bool _sidearmShown;

    /// <summary>Gives a preview body habits of its own, so that two of a kind don't walk in step.</summary>
    public void ReseedLocomotion(ulong id)
    {
        if (IsBuilt) _body.Reseed(id);
    }

    protected override Transform? Shown => IsBuilt ? _body.Root : null;

    protected override bool Make(EnemyArchetype type)
    {
        if (IsBuilt && _body.Root.Exists()) _body.Root.Object.DestroyNow();
        ResetRoleParts();
        ResetStep();
        ResetGun();
        ResetPoses();
        ResetPosture();
        ResetHits();
        ResetDeath();

        _role = type.role;
        (_isHeavy, _isArmored, _isBastion) = (_role == EnemyRole.Heavy, _role == EnemyRole.Armored, _role is EnemyRole.Bastion or EnemyRole.SiegeShield);
        _isBoss = BossDefs.IsBoss(_role);
        _firesFromHip = _role is EnemyRole.Heavy or EnemyRole.FlameJuggernaut or EnemyRole.MercenaryCaptain or EnemyRole.MinigunBrute;
        _isPistol = HoldsPistol(type);
        // Every peer sees the same man, and nobody changes as he steps off his rope.
        var seed = Preview?.seed ?? RopeTransport.SeedAt(Transform.Position) ?? (Mind.Live()?.ObjectId is > 0 and var id ? id : (ulong)Object.Number);
        var figure = new ArmedBody.Figure(_firesFromHip ? GunAtHip : GunHold.AtCheek, seed, EnemySize.Visual(type), HeavinessOf(_role), StyleOf(_role));
        if (ArmedBody.Create(Transform, Clothes((int)seed), figure) is not { } body) return false;
        _body = body;
        ApplyTint();
        GiveGun(type);
        // Only bodies that can be hurt have them.
        _hits = Health.Exists() ? new HitVolumes(body, Health, GameLayers.Enemy, PaddingOf(_role)) : null;
        if (_hits is not null) AddVolumes(_hits.All);
        BuildRoleParts(type);
        // Whoever joins late has missed how he went down.
        if (Mind.Live() is { IsWounded: true }) (_woundBlend, _wasWounded) = (1f, true);
        return true;
    }

    private EnemyVariant Variant => Preview?.variant ?? Mind.Live()?.Variant ?? EnemyVariant.None;

    private Template? Clothes(int seed)
    {
        var own = _isHeavy || _isBastion || WaveDefinitions.RankAndFile(_role) ? ArtRegistry.I?.Character(Variant) : null;
        return own ?? ArtRegistry.I?.Character(_role, seed);
    }

    private bool HoldsPistol(EnemyArchetype type) => type.Is(EnemyTraits.HoldsPistol)
        || EnemyLoadout.Looks(FireWeaponFor(type)) is { weaponClass: WeaponClass.Sidearm };

    /// <summary>What he fires; looks and reload follow it.</summary>
    private WeaponData? FireWeaponFor(EnemyArchetype type) =>
        Mind.Exists() && Mind.Archetype == type ? Mind.FireWeapon : EnemyLoadout.FireWeapon(type, Preview?.tier ?? 1);

    private void GiveGun(EnemyArchetype type)
    {
        (_sidearm, _sidearmShown) = (null, false);
        _primary = _body.Make(EnemyLoadout.Looks(FireWeaponFor(type)), !_isPistol);
        if (_primary is { } gun)
        {
            gun.root.LocalScale = _isHeavy ? new Vector3(HeavyGunSize) : Stout;
            gun.ApplyAttachments(EnemyLoadout.Attachments(_role));
            if (_role == EnemyRole.ShadowCell) Blacken(gun);
            else Wear(gun);
        }

        Take(_primary);
    }

    /// <summary>With all that is mounted on it.</summary>
    private static void Blacken(GunArt gun)
    {
        var parts = new List<Renderer>();
        gun.root.Object.GetInChildren(parts, includeInactive: true);
        BodyTint.Rest(parts, Charcoal);
    }

    private static void Wear(GunArt gun)
    {
        var parts = new List<MeshRenderer>();
        gun.root.Object.GetInChildren(parts, includeInactive: true);
        foreach (var part in parts)
            for (var slot = 0; slot < part.Materials.Length; slot++) part.SetSlotOverride(slot, new MaterialOverride(Color: part.Materials[slot].Color.Times(part.Materials[slot].Metal > 0f ? WornSteel : WornGrip)));
    }

    private void Take(GunArt? gun)
    {
        _body.Take(gun, _firesFromHip ? new Vector3(0.02f, -0.05f, 0f) : null);
        Muzzle = gun?.muzzle;
    }

    /// <summary>Swaps the gun for the pistol, or back.</summary>
    private void ShowSidearm(bool shown)
    {
        if (shown == _sidearmShown) return;
        if (shown) _sidearm ??= _body.Make(EnemyLoadout.WoundSidearm, twoHanded: false);
        if (_sidearm is null || _primary is null) return;
        _sidearmShown = shown;
        _primary.root.Object.SetActive(!shown);
        _sidearm.root.Object.SetActive(shown);
        Take(shown ? _sidearm : _primary);
    }

    private static float HeavinessOf(EnemyRole role) => role switch
    {
        EnemyRole.Heavy => 1f,
        EnemyRole.Armored => 0.6f,
        EnemyRole.Bastion => 0.45f,
        _ when BossDefs.IsBoss(role) => BossFeel.Of(role).Heaviness,
        _ => 0f,
    };

    /// <summary>As thick as he looks.</summary>
    private static HitVolumes.Padding PaddingOf(EnemyRole role) => role switch
    {
        EnemyRole.Heavy or EnemyRole.FlameJuggernaut or EnemyRole.SiegeShield => new(Limbs: 1.25f, Trunk: 1.45f, Head: 1.29f),
        EnemyRole.MinigunBrute => new(Limbs: 1.4f, Trunk: 1.4f, Head: 1.1f),
        EnemyRole.Armored or EnemyRole.Bastion or EnemyRole.GunCrew or EnemyRole.GunTrio or EnemyRole.Warlord or EnemyRole.DemolitionChief or EnemyRole.Houndmaster or EnemyRole.ShotgunTwins
            or EnemyRole.ShotgunTwinB or EnemyRole.MercenaryCaptain or EnemyRole.MercMedic or EnemyRole.MortarCommander or EnemyRole.MacheteBerserker => new(Limbs: 1.12f, Trunk: 1.16f, Head: 1.05f),
        _ => HitVolumes.Padding.None,
    };

    private static LocomotionStyle StyleOf(EnemyRole role) => role switch
    {
        EnemyRole.Heavy or EnemyRole.FlameJuggernaut or EnemyRole.Warlord or EnemyRole.MinigunBrute => LocomotionStyle.Heavy,
        EnemyRole.Bastion or EnemyRole.SiegeShield => LocomotionStyle.Shield,
        _ => LocomotionStyle.Rifle,
    };
}
