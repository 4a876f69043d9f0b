namespace Quellor;

/// <summary>The guns that maps pay: which the player has earned, which one he begins with, and what his kills have made of them.</summary>
public static partial class MapRewardGuns
{
    internal const string EarnedKey = "quellor.mapguns.v1", SecondaryKey = "quellor.mapguns.secondary.v1";

    /// <summary>Earned on maps above the player's rank, and paid once he has it. Best waves don't tell whether the last one was cleared.</summary>
    internal const string WaitingKey = "quellor.mapguns.waiting.v1";

    private const string IdPrefix = "weapon.";

    private const int Unknown = -1;

    private static readonly Dictionary<string, (int Index, bool Gold)> ById = [];

    private static readonly Phrases<(int Index, bool Gold, int Rank)> Locks = new(static gun =>
        gun.Rank > 0 ? Profile.RankNumberText(gun.Rank) : MapRewardRules.LockLabel(gun.Index, gun.Gold, MapCatalog.Get(RewardGunRules.Guns[gun.Index].map)?.displayName));

    private static int _got = Unknown, _rank = Unknown, _secondary = Unknown;

    /// <summary>The match in which one was last taken from the armory.</summary>
    private static int _takenIn = Unknown;

    public static int Bits
    {
        get
        {
            Load();
            return _got;
        }
    }

    /// <summary>The first one of a match is free.</summary>
    public static int ArmoryPriceNow => _takenIn == Scenes.Active.Handle ? MapRewardRules.RetakePrice : 0;

    /// <summary>Place of the gun that the player begins a match with, or -1 for the pistol.</summary>
    public static int SecondaryIndex => StoredSecondary - 1 is >= 0 and < MapRewardRules.Count and var index && MapRewardRules.Has(Bits, index, false) ? index : -1;

    public static WeaponData? SecondaryWeapon => SecondaryIndex is >= 0 and var index ? Weapon(index, MapRewardRules.Has(Bits, index, true)) : null;

    private static int StoredSecondary => _secondary != Unknown ? _secondary : _secondary = Preferences.GetInt(SecondaryKey);

    /// <summary>Forgets what was read, when somebody else has written it.</summary>
    public static void Reload() => (_got, _secondary, _shown) = (Unknown, Unknown, Unknown);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_got, _rank, _secondary, _takenIn, _shown) = (Unknown, Unknown, Unknown, Unknown, Unknown);

    public static bool IsRewardId(string id) => IndexOf(id, out _) >= 0;

    /// <summary>The player has earned it.</summary>
    public static bool Unlocks(string id) => IndexOf(id, out var gold) is >= 0 and var index && MapRewardRules.Has(Bits, index, gold);

    /// <summary>What is still missing for it: the climb, or only the rank.</summary>
    public static string LockLabel(string id) => IndexOf(id, out var gold) is >= 0 and var index ? LockLabel(index, gold) : "";

    public static string LockLabel(int index, bool gold) => Locks[(index, gold, WaitsForRank(index, gold))];

    /// <summary>The rank that pays a gun whose climb is done; 0 before that.</summary>
    public static int WaitsForRank(int index, bool gold) =>
        (Preferences.GetInt(WaitingKey) & MapRewardRules.Bit(index, gold)) != 0 && MapCatalog.Get(RewardGunRules.Guns[index].map) is { } map ? map.unlockRank : 0;

    /// <summary>A map's gun; the plain one when there is no gold one.</summary>
    public static WeaponData? Weapon(int index, bool gold)
    {
        if (index is < 0 or >= MapRewardRules.Count) return null;
        var name = RewardGunRules.Guns[index].asset;
        return (gold ? Named(RewardGunRules.GoldAsset(name)) : null) ?? Named(name);
    }

    public static bool RowHidden(WeaponData gun, bool owned) => !owned && MapRewardRules.GunIndex(gun.Name, out var gold) is >= 0 and var index
        && MapRewardRules.RowHidden(Bits, index, gold, carried: false, !gold && Named(RewardGunRules.GoldAsset(RewardGunRules.Guns[index].asset)) is not null);

    public static void NoteArmoryTake() => _takenIn = Scenes.Active.Handle;

    /// <param name="index">Below 0 for the pistol.</param>
    /// <returns>False when it hasn't been earned.</returns>
    public static bool SelectSecondary(int index)
    {
        if (index >= MapRewardRules.Count || (index >= 0 && !MapRewardRules.Has(Bits, index, false))) return false;
        var stored = Math.Max(0, index + 1);
        if (stored == StoredSecondary) return true;
        _secondary = stored;
        Preferences.Set(SecondaryKey, stored);
        Preferences.Flush();
        CloudSync.RequestUpload();
        return true;
    }

    public static string GunTitle(WeaponData? gun)
    {
        if (!gun.Exists()) return "PISTOL";
        var index = MapRewardRules.GunIndex(gun.Name, out var gold);
        return index >= 0 ? MapRewardRules.Title(index, gold, gold ? null : gun.displayName) : (gun.displayName.Length > 0 ? gun.displayName : gun.Name).ToUpperInvariant();
    }

    /// <summary>Kills with either version count for both.</summary>
    public static int UpgradeKills(WeaponData? gun)
    {
        if (!gun.Exists() || MapRewardRules.GunIndex(gun.Name, out _) is not (>= 0 and var index)) return 0;
        var name = RewardGunRules.Guns[index].asset;
        return Profile.Sum(GunProgress.Kills(Named(name)), GunProgress.Kills(Named(RewardGunRules.GoldAsset(name))));
    }

    public static int UpgradeLevel(WeaponData? gun) => gun.Exists() ? RewardGunUpgrades.Level(UpgradeKills(gun), gun.rewardMech) : 0;

    /// <summary>Books what a finished run has earned.</summary>
    /// <returns>The new ones.</returns>
    public static int RunEnded(string scene, int wavesCleared) => IndexOfScene(scene, out var map) is >= 0 and var index ? Book(map!, index, wavesCleared) : 0;

    /// <summary>Books what the wave just cleared has earned, as nobody can say how the run will end.</summary>
    /// <returns>Its title, or null.</returns>
    public static string? EarnedNowTitle(string scene, int wave)
    {
        if (CheckpointRun.Active || IndexOfScene(scene, out var map) is not (>= 0 and var index) || wave is not (MapRewardRules.SecondaryWave or MapRewardRules.GoldWave)) return null;
        return Book(map!, index, wave) is not 0 and var news ? Describe(news).Replace(", ", " + ", StringComparison.Ordinal) : null;
    }

    /// <summary>The rank without which the wave just cleared earns nothing, or 0.</summary>
    public static int RankNeededNow(string scene, int wave) =>
        !CheckpointRun.Active && IndexOfScene(scene, out var map) is >= 0 and var index && wave is MapRewardRules.SecondaryWave or MapRewardRules.GoldWave && !MapRewardRules.MayEarn(Profile.Rank, map!.unlockRank)
            && (MapRewardRules.Earned(index, wave) & ~Bits) != 0 ? map.unlockRank : 0;

    /// <returns>The new ones.</returns>
    private static int Book(MapInfo map, int index, int wavesCleared)
    {
        if (!MapRewardRules.MayEarn(Profile.Rank, map.unlockRank))
        {
            LetWait(map, index, wavesCleared);
            return 0;
        }

        var all = MapRewardRules.Apply(Bits, index, wavesCleared);
        var news = all & ~_got;
        if (news == 0) return 0;
        _got = all;
        Save();
        if (StoredSecondary == 0) SelectSecondary(index);
        Log.Info($"[MapRewardGuns] {map.displayName} wave {wavesCleared}: {Describe(news)}");
        return news;
    }

    private static void LetWait(MapInfo map, int index, int wavesCleared)
    {
        var (earned, waiting) = (MapRewardRules.Earned(index, wavesCleared), Preferences.GetInt(WaitingKey));
        if ((earned & ~waiting) == 0) return;
        Preferences.Set(WaitingKey, waiting | earned);
        Preferences.Flush();
        Log.Info($"[MapRewardGuns] {map.displayName} wave {wavesCleared}: rank {Profile.Rank} < {map.unlockRank}, the gun waits for the map's rank");
    }

    private static string Describe(int bits) => string.Join(", ", MapRewardRules.Order(bits).Select(gun => MapRewardRules.Title(gun.Index, gun.Gold, Named(RewardGunRules.Guns[gun.Index].asset)?.displayName)));

    /// <summary>A risen rank may open maps whose climbs are long done.</summary>
    private static void Load()
    {
        var isFirst = _got == Unknown;
        if (!isFirst && _rank == Profile.Rank) return;
        if (isFirst) _got = MapRewardRules.Clean(Preferences.GetInt(EarnedKey));
        _rank = Profile.Rank;
        var all = _got | MapRewardRules.FromBest(static index => OpenMap(index) is { } map ? Profile.BestWave(map) : 0);
        foreach (var (index, isGold) in MapRewardRules.Order(Preferences.GetInt(WaitingKey)))
            if (OpenMap(index) is not null) all |= MapRewardRules.Bit(index, isGold);

        if (all == _got) return;
        _got = all;
        Save();
    }

    /// <summary>The map that pays this gun, once the player's rank has opened it.</summary>
    private static MapInfo? OpenMap(int index) => MapCatalog.Get(RewardGunRules.Guns[index].map) is { } map && MapRewardRules.MayEarn(_rank, map.unlockRank) ? map : null;

    private static void Save()
    {
        Preferences.Set(EarnedKey, _got);
        Preferences.Flush();
    }

    private static int IndexOf(string id, out bool gold)
    {
        if (!ById.TryGetValue(id, out var found))
            ById[id] = found = id.StartsWith(IdPrefix, StringComparison.Ordinal) ? (MapRewardRules.GunIndex(id[IdPrefix.Length..], out var isGold), isGold) : (-1, false);
        gold = found.Gold;
        return found.Index;
    }

    private static int IndexOfScene(string scene, out MapInfo? map)
    {
        map = MapCatalog.ForScene(scene);
        return map is null ? -1 : MapRewardRules.MapIndex(map.id);
    }

    private static WeaponData? Named(string name)
    {
        foreach (var gun in GameAssets.I?.mapRewardWeapons ?? [])
            if (gun.Name == name) return gun;
        return null;
    }
}
