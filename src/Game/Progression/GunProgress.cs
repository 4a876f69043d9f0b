namespace Quellor;

/// <summary>What the player has done with each gun, over all matches. Kills open attachments and camouflages for the gun that made them.</summary>
public static class GunProgress
{
    internal const string Key = "zorvik.gunsmith.v1";

    /// <summary>Farther away nobody aims for it yet.</summary>
    private const int NearKills = 40;

    private static readonly Dictionary<string, Entry> ByGun = [];
    private static Data? _data;
    private static bool _dirty;

    /// <summary>Guns from the ground wear the player's paint too.</summary>
    public static readonly bool PickupsWearCamo = true;

    /// <summary>Rises with every kill and every new look, for those who would otherwise ask anew each frame.</summary>
    public static int Version { get; set; }

    /// <summary>A gun's kills have opened something for it.</summary>
    public static Signal<WeaponData, string> Unlocked { get; } = new();

    /// <summary>The record as it is stored.</summary>
    public sealed class Data
    {
        public List<Entry> guns = [];

        public void Repair()
        {
            guns ??= [];
            guns.RemoveAll(static entry => string.IsNullOrEmpty(entry?.gun));
        }
    }

    public sealed class Entry
    {
        /// <summary>Its name among the weapons.</summary>
        public string gun = "";

        public int kills;

        /// <summary>As <see cref="Camos"/> numbers them; 0 is the gun's own finish.</summary>
        public int camo;
    }

    /// <summary>The long gun with which the player has done most, of those that are open to him; the last one opened, if he has done nothing yet.</summary>
    public static WeaponData? Favourite => GameAssets.I?.weapons
        .Where(static gun => PlayerCombat.IsPrimaryWeapon(gun) && Profile.IsUnlocked($"weapon.{gun.Name}"))
        .OrderByDescending(Kills).ThenByDescending(static gun => Profile.UnlockRank($"weapon.{gun.Name}")).FirstOrDefault();

    public static int Kills(WeaponData? gun) => Get(gun)?.kills ?? 0;

    /// <summary>The chosen camouflage, as long as the gun's kills are worth it.</summary>
    public static int SelectedCamo(WeaponData? gun) => Get(gun) is { camo: > 0 and var camo } && camo <= Camos.Count && Camos.IsUnlocked(camo, gun) ? camo : 0;

    /// <summary>What everybody sees on the gun: see <see cref="GunSkinRules"/>.</summary>
    public static int CamoShown(WeaponData? gun, bool pickedUp) => pickedUp && !PickupsWearCamo ? 0 : GunSkins.ShownCode(gun, SelectedCamo(gun));

    /// <summary>Takes a skin off, too. Written at once.</summary>
    /// <returns>False when the gun hasn't earned it.</returns>
    public static bool SelectCamo(WeaponData? gun, int camo)
    {
        if (camo < 0 || camo > Camos.Count || !gun.Exists() || !Camos.IsUnlocked(camo, gun)) return false;
        if (GunSkins.Unequip(gun)) Version++;
        var entry = Get(gun, create: true)!;
        if (entry.camo == camo) return true;
        entry.camo = camo;
        Version++;
        _dirty = true;
        Save();
        CloudSync.RequestUpload();
        return true;
    }

    /// <summary>Written at the next <see cref="Save"/>.</summary>
    public static void AddKills(WeaponData? gun, int kills)
    {
        if (kills < 1 || Get(gun, create: true) is not { } entry) return;
        var before = entry.kills;
        entry.kills = Profile.Sum(entry.kills, kills);
        Version++;
        _dirty = true;
        if (!Unlocked.Heard) return;
        if (gun!.IsRewardGun)
        {
            // Both versions of a map's gun share their kills.
            var all = MapRewardGuns.UpgradeKills(gun);
            var now = Math.Min(RewardGunUpgrades.Level(all, gun.rewardMech), RewardGunUpgrades.MaxLevel(gun));
            for (var level = RewardGunUpgrades.Level(all - kills, gun.rewardMech) + 1; level <= now; level++) Unlocked.Raise(gun, RewardGunUpgrades.UnlockLine(level));
            return;
        }

        foreach (var attachment in Attachments.All)
        {
            var needs = Attachments.UnlockKills(attachment);
            if (before < needs && entry.kills >= needs && Attachments.Fits(attachment, gun) && !Attachments.RankUnlocked(attachment)) Unlocked.Raise(gun, Attachments.Name(attachment));
        }

        for (var camo = 1; camo <= Camos.Count; camo++)
            if (before < Camos.UnlockKills(camo) && entry.kills >= Camos.UnlockKills(camo)) Unlocked.Raise(gun, CamoName(camo));
    }

    private static string CamoName(int camo) => $"{Camos.Name(camo)} camo";

    /// <summary>What the player's guns will open next, and after how many kills: the one that is nearest. Empty when nothing is near.</summary>
    public static string Nearest()
    {
        Load();
        var (left, text) = (NearKills + 1, "");
        foreach (var entry in ByGun.Values)
        {
            if (entry.kills < 1 || EnemyLoadout.W(entry.gun) is not { IsRewardGun: false } gun) continue;
            foreach (var attachment in Attachments.All)
                if (Attachments.Fits(attachment, gun) && !Attachments.RankUnlocked(attachment)) Take(gun, Attachments.UnlockKills(attachment) - entry.kills, Attachments.Name(attachment));
            // Within a sentence a camouflage would stay English.
            for (var camo = 1; camo <= Camos.Count; camo++) Take(gun, Camos.UnlockKills(camo) - entry.kills, Loc.T(CamoName(camo)));
        }

        return text;

        void Take(WeaponData gun, int kills, string what)
        {
            if (kills > 0 && kills < left) (left, text) = (kills, $"{gun.displayName}: {what} in {kills} {(kills == 1 ? "kill" : "kills")}");
        }
    }

    public static void Save()
    {
        if (!_dirty) return;
        _dirty = false;
        Records.Store(Key, _data);
    }

    /// <summary>Takes over which camouflages were chosen on another machine.</summary>
    internal static void Adopt(string record)
    {
        if (Read(record) is not { } theirs || !TakeCamos(Load(), theirs)) return;
        Version++;
        _dirty = true;
        Save();
    }

    internal static Data? Read(string text)
    {
        var data = Records.Read<Data>(text);
        data?.Repair();
        return data;
    }

    /// <returns>True when a gun looks another way than before.</returns>
    internal static bool TakeCamos(Data ours, Data theirs)
    {
        var changed = false;
        foreach (var entry in ours.guns)
        {
            var camo = theirs.guns.Find(gun => gun.gun == entry.gun)?.camo ?? 0;
            if (Camos.UnlockKills(camo) > entry.kills) continue;
            changed |= camo != entry.camo;
            entry.camo = camo;
        }

        return changed;
    }

    private static Entry? Get(WeaponData? gun, bool create = false)
    {
        if (!gun.Exists()) return null;
        var data = Load();
        if (ByGun.TryGetValue(gun.Name, out var entry) || !create) return entry;
        entry = ByGun[gun.Name] = new Entry { gun = gun.Name };
        data.guns.Add(entry);
        return entry;
    }

    private static Data Load()
    {
        if (_data is not null) return _data;
        _data = Records.Load<Data>(Key);
        _data.Repair();
        ByGun.Clear();
        foreach (var entry in _data.guns) ByGun[entry.gun] = entry;
        return _data;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        (_data, _dirty, Version) = (null, false, 0);
        ByGun.Clear();
    }
}
