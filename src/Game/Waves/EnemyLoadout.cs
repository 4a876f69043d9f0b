namespace Quellor;

/// <summary>Which gun an enemy fires, which player gun it looks like, and what it leaves behind.</summary>
public static class EnemyLoadout
{
    private const string SidearmName = "Pike9";

    private static readonly Dictionary<string, WeaponData> Found = [];
    private static readonly Dictionary<WeaponData, WeaponData?> LooksOf = [];
    private static HashSet<WeaponData>? _enemyWeapons;

    /// <summary>The weapon tier of enemies that spawn now, 0 to 4.</summary>
    public static int SpawnTier()
    {
        var wave = WaveDirector.I.Live() is { } director ? Math.Max(director.CurrentWave, 1) : 1;
        return Math.Clamp(ThreatTuning.Tier(ThreatTuning.ThreatWave(wave)), 0, 4);
    }

    public static WeaponData? FireWeapon(EnemyArchetype? archetype, int tier)
    {
        if (archetype is null) return null;
        var tiers = archetype.tierWeapons;
        return tiers.Length == 0 ? archetype.weapon : tiers[Math.Clamp(tier, 0, tiers.Length - 1)].Live() ?? archetype.weapon;
    }

    /// <summary>Enemies have it. The Sniper Ace's pistol is one that players have, too.</summary>
    public static bool IsEnemyWeapon(WeaponData gun)
    {
        _enemyWeapons ??= [.. (GameAssets.I?.enemies ?? []).SelectMany(static enemy => enemy.tierWeapons.Append(enemy.weapon)).Append(WoundSidearm).OfType<WeaponData>()];
        return _enemyWeapons.Contains(gun);
    }

    public static string? GunName(string enemyWeapon) => enemyWeapon switch
    {
        "E_Rifle" => "Kestrel",
        "E_RifleHeavy" => "Osprey",
        "E_Marksman" => "Longreach",
        "E_Carbine" => "Homestead",
        "E_Static" or "E_Quiet" => "Kestrel",
        "E_Smg" or "E_SmgLight" or "E_RaiderSmg" or "E_Stinger" => "Wasp",
        "E_Scatter" or "E_RaiderScatter" or "E_Breacher" => "Mauler",
        "E_AutoScatter" => "Thresher",
        "E_Lmg" or "E_Belt" => "Bison",
        "E_Drum" => "Warthog",
        "E_Marshal" => "Mammoth",
        "E_Contract" => "Goshawk",
        "E_Hunter" => "Farwatch",
        "E_Pistol" => SidearmName,
        _ => null,
    };

    /// <summary>What somebody has mounted on his gun, as <see cref="WeaponInstance.AttachmentMask"/> tells it.</summary>
    public static int Attachments(EnemyRole role) => role switch
    {
        EnemyRole.SignalJammerBoss => 1 << (int)Attachment.Suppressor,
        EnemyRole.ShadowCell => 1 << (int)Attachment.Suppressor | 1 << (int)Attachment.Laser,
        _ => 0,
    };

    /// <summary>A gun of the armory by its asset name.</summary>
    public static WeaponData? W(string? name)
    {
        if (string.IsNullOrEmpty(name)) return null;
        if (Found.TryGetValue(name, out var known) && known.Exists()) return known;
        return Search(name);
    }

    /// <summary>Apart from <see cref="W"/>, which is asked in every fight and must not allocate.</summary>
    private static WeaponData? Search(string name)
    {
        var assets = GameAssets.I;
        var weapon = assets is null ? null : Array.Find(assets.weapons, candidate => candidate.Name == name);
        if (weapon is null && name == SidearmName) weapon = assets?.startingSidearm;
        if (weapon is not null) Found[name] = weapon;
        return weapon;
    }

    public static WeaponData? Gun(WeaponData? enemyWeapon) => enemyWeapon.Exists() ? W(GunName(enemyWeapon.Name)) : null;

    public static WeaponData? WoundSidearm => W(SidearmName);

    /// <summary>The weapon whose model and effects an enemy's gun takes.</summary>
    public static WeaponData? Looks(WeaponData? enemyWeapon)
    {
        if (!enemyWeapon.Exists()) return null;
        if (!LooksOf.TryGetValue(enemyWeapon, out var gun)) LooksOf[enemyWeapon] = gun = Gun(enemyWeapon);
        return gun.Live() ?? enemyWeapon;
    }

    public static float DropChance(EnemyRole role) => EnemyArchetype.Of(role).dropChance;

    /// <summary>The gun that a dead enemy leaves, or null.</summary>
    /// <param name="fires">What he had in his hands.</param>
    public static WeaponData? RollDrop(EnemyArchetype? archetype, WeaponData? fires)
    {
        if (archetype is null) return null;
        var chance = DropChance(archetype.role);
        return chance >= 1f || (chance > 0f && Dice.Rules.Chance(chance)) ? Gun(fires) : null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Found.Clear();
        LooksOf.Clear();
        _enemyWeapons = null;
    }
}

/// <summary>How large a body is shown.</summary>
public static class EnemySize
{
    public static float Visual(EnemyArchetype? archetype) => archetype is null ? 1f : archetype.scale * archetype.shownScale;
}
