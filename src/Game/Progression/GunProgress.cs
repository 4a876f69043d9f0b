using System.Text.Json;

namespace Quellor;

/// <summary>What the player has done with each gun, over all matches. Kills open attachments for the gun that made them.</summary>
public static class GunProgress
{
    private const string Key = "zorvik.gunsmith.v1";

    private static readonly JsonSerializerOptions Json = new() { IncludeFields = true };
    private static readonly Dictionary<string, Entry> ByGun = [];
    private static Data? _data;
    private static bool _dirty;

    /// <summary>A gun's kills have opened something for it.</summary>
    public static Signal<WeaponData, string> Unlocked { get; } = new();

    /// <summary>The record as it is stored.</summary>
    public sealed class Data
    {
        public List<Entry> guns = [];
    }

    public sealed class Entry
    {
        /// <summary>Its name among the weapons.</summary>
        public string gun = "";

        public int kills;

        [Pending("Gun camouflages")]
        public int camo;
    }

    public static int Kills(WeaponData? gun) => gun.Exists() && Load() is not null && ByGun.TryGetValue(gun.Name, out var entry) ? entry.kills : 0;

    /// <summary>Written at the next <see cref="Save"/>.</summary>
    public static void AddKills(WeaponData? gun, int kills)
    {
        if (kills < 1 || !gun.Exists()) return;
        Load();
        if (!ByGun.TryGetValue(gun.Name, out var entry))
        {
            entry = ByGun[gun.Name] = new Entry { gun = gun.Name };
            _data!.guns.Add(entry);
        }

        var before = entry.kills;
        entry.kills = Profile.Sum(entry.kills, kills);
        _dirty = true;
        if (gun.IsRewardGun) return;
        foreach (var attachment in Attachments.All)
        {
            var needs = Attachments.UnlockKills(attachment);
            if (before < needs && entry.kills >= needs && Attachments.Fits(attachment, gun) && !Attachments.RankUnlocked(attachment)) Unlocked.Raise(gun, Attachments.Name(attachment));
        }
    }

    public static void Save()
    {
        if (!_dirty) return;
        _dirty = false;
        Preferences.Set(Key, JsonSerializer.Serialize(_data, Json));
        Preferences.Flush();
    }

    private static Data Load()
    {
        if (_data is not null) return _data;
        var text = Preferences.GetString(Key);
        try
        {
            if (text.Length > 0) _data = JsonSerializer.Deserialize<Data>(text, Json);
        }
        catch (JsonException)
        {
            Profile.KeepDamaged(Key, text);
        }

        _data ??= new Data();
        _data.guns ??= [];
        ByGun.Clear();
        foreach (var entry in _data.guns)
            if (!string.IsNullOrEmpty(entry?.gun)) ByGun[entry.gun] = entry;
        return _data;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        (_data, _dirty) = (null, false);
        ByGun.Clear();
    }
}
