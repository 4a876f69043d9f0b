namespace Quellor;

/// <summary>The player's gun skins. A gun that wears its skin shows no camouflage, and the other way round.</summary>
public static class GunSkins
{
    private static readonly List<GunSkinCandidate> Found = [];
    private static GunSkinSave? _save;
    private static WeaponData? _granted;

    /// <summary>Something is owned or worn that wasn't before, or the other way round.</summary>
    public static Signal Changed { get; } = new();

    public static GunSkinSave D
    {
        get
        {
            if (_save is not null) return _save;
            var text = Preferences.GetString(GunSkinRules.SaveKey);
            if (!GunSkinRules.TryRead(text, out _save)) Profile.KeepDamaged(GunSkinRules.SaveKey, text);
            return _save;
        }
    }

    /// <summary>Guns that can wear one, with what they have done for it. The list is used again by the next call.</summary>
    public static List<GunSkinCandidate> Candidates()
    {
        Found.Clear();
        foreach (var name in GunSkinCatalog.Weapons())
            if (Weapon(name) is { } gun && Ready(gun)) Found.Add(new GunSkinCandidate(name, GunProgress.Kills(gun), true));
        return Found;
    }

    /// <summary>There is a skin for it.</summary>
    public static bool Ready(WeaponData? gun) => gun.Exists() && !gun.IsRewardGun && GunSkinCatalog.Find(gun.Name) is not null;

    public static bool Owned(WeaponData? gun) => Ready(gun) && GunSkinRules.Owns(D, gun!.Name);

    public static bool IsWorn(WeaponData? gun) => gun.Exists() && GunSkinRules.IsWorn(D, gun.Name, assumeOwned: false) && Ready(gun);

    public static int ShownCode(WeaponData? gun, int camo) => GunSkinRules.ShownCode(IsWorn(gun), camo);

    /// <summary>In the order of their coming.</summary>
    public static List<WeaponData> OwnedGuns() => [.. D.owned.Select(Weapon).OfType<WeaponData>().Where(Owned)];

    /// <summary>What a day of the login brings; the last one a skin, as long as there is any left.</summary>
    /// <param name="day">1 to 7.</param>
    public static LoginRewardDay TrackReward(int day) =>
        LoginRewards.Cycle[day - 1] is { kind: LiveReward.Cosmetic } && !GunSkinRules.AnyLeft(D, Candidates()) ? Instead : LoginRewards.Cycle[day - 1];

    /// <summary>The gun whose skin the seventh day brings, or has brought today. Null for a token.</summary>
    public static WeaponData? Day7Preview(bool taken) => GunSkinRules.Day7Preview(D, Candidates(), taken ? LiveRuz.Today : null) is { } name && Weapon(name) is { } gun && Ready(gun) ? gun : null;

    /// <summary>The seventh day's skin, or a token when all are owned.</summary>
    public static LoginRewardDay ClaimDay7(string today)
    {
        _granted = null;
        if (!GunSkinRules.Day7(D, today, Candidates(), out var name, out var isNew)) return Instead;
        _granted = Weapon(name!);
        if (isNew) Save();
        return new LoginRewardDay(LiveReward.Cosmetic, 1);
    }

    /// <summary>The gun that has just got a skin, once, for whoever shows it.</summary>
    public static WeaponData? TakeGranted()
    {
        var gun = _granted.Live();
        _granted = null;
        return gun;
    }

    /// <returns>True when the gun wears it now.</returns>
    public static bool Equip(WeaponData? gun)
    {
        if (!Owned(gun)) return false;
        if (IsWorn(gun)) return true;
        GunSkinRules.Equip(D, gun!.Name, assumeOwned: false);
        Save();
        GunProgress.Version++;
        return true;
    }

    /// <returns>True when it wore one.</returns>
    public static bool Unequip(WeaponData? gun)
    {
        if (!gun.Exists() || !GunSkinRules.Unequip(D, gun.Name)) return false;
        Save();
        return true;
    }

    /// <summary>Takes over what another copy of this player has.</summary>
    public static void AdoptMerged(string text)
    {
        if (!GunSkinRules.TryRead(text, out var merged) || !GunSkinRules.Merge(D, merged) && D.worn.SequenceEqual(merged.worn)) return;
        D.worn = merged.worn;
        GunProgress.Version++;
        Save();
    }

    public static string Title(WeaponData? gun) => gun.Exists() ? GunSkinRules.Title(gun.displayName.Length > 0 ? gun.displayName : gun.Name, GunSkinRules.SkinName(gun.Name)) : "";

    private static LoginRewardDay Instead => new(LiveReward.XpToken, 1);

    private static void Save()
    {
        Preferences.Set(GunSkinRules.SaveKey, GunSkinRules.Write(D));
        Preferences.Flush();
        Changed.Raise();
        CloudSync.RequestUpload();
    }

    private static WeaponData? Weapon(string name) => GameAssets.I is { } assets ? Array.Find(assets.weapons, gun => gun.Name == name) : null;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_save, _granted) = (null, null);
}
