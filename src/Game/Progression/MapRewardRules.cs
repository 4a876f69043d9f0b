using System.Globalization;

namespace Quellor;

/// <summary>
/// Which climb pays which gun: a map's gun for wave 50, the same in gold for wave 100. What somebody has earned is a set of bits, one for each
/// map's gun and, 16 places higher, one for its gold version.
/// </summary>
public static class MapRewardRules
{
    /// <summary>Shops ask for every gun, several times a second.</summary>
    private static readonly Dictionary<string, (int Index, bool Gold)> Known = [];

    public const int SecondaryWave = 50, GoldWave = 100, Count = 10;

    /// <summary>Price of a second one in the same match.</summary>
    public const int RetakePrice = 1500;

    private const int GoldShift = 16, GunMask = (1 << Count) - 1;

    public const int Mask = GunMask | GunMask << GoldShift;

    /// <summary>Waves before a reward in which the display speaks of it.</summary>
    private const int GoalWindow = 5;

    public static int MapIndex(string? mapId)
    {
        for (var i = 0; i < RewardGunRules.Guns.Length; i++)
            if (string.Equals(RewardGunRules.Guns[i].map, mapId, StringComparison.OrdinalIgnoreCase)) return i;
        return -1;
    }

    /// <summary>Place of the gun that an asset is, or -1.</summary>
    public static int GunIndex(string? asset, out bool gold)
    {
        gold = false;
        if (string.IsNullOrEmpty(asset)) return -1;
        if (!Known.TryGetValue(asset, out var found)) Known[asset] = found = Find(Norm(asset));
        gold = found.Gold;
        return found.Index;
    }

    private static (int Index, bool Gold) Find(string name)
    {
        if (name.Length == 0) return (-1, false);
        if (Match(name) is >= 0 and var normal) return (normal, false);
        var rest = name.EndsWith("gold", StringComparison.Ordinal) ? name[..^4] : name.StartsWith("gold", StringComparison.Ordinal) ? name[4..] : "";
        var index = rest.Length > 0 ? Match(rest) : -1;
        return (index, index >= 0);

        static int Match(string name) => Array.FindIndex(RewardGunRules.Guns, gun => Norm(gun.asset) == name);
    }

    /// <summary>Letters and digits alone, so that names compare however they are written.</summary>
    private static string Norm(string? text) => text is null ? "" : string.Concat(text.Where(char.IsLetterOrDigit)).ToLowerInvariant();

    public static int Bit(int index, bool gold) => index is >= 0 and < Count ? 1 << (index + (gold ? GoldShift : 0)) : 0;

    /// <summary>Whoever has the gold gun has the other, too.</summary>
    public static int Clean(int bits) => (bits | bits >>> GoldShift) & Mask;

    public static bool Has(int bits, int index, bool gold) => (Clean(bits) & Bit(index, gold)) != 0;

    /// <summary>What this many cleared waves are worth on a map.</summary>
    public static int Earned(int index, int wave) => index is < 0 or >= Count || wave < SecondaryWave ? 0 : Bit(index, false) | (wave >= GoldWave ? Bit(index, true) : 0);

    public static int Apply(int bits, int index, int wave) => Clean(bits) | Earned(index, wave);

    /// <summary>Records name the wave that was reached, which nobody may have cleared.</summary>
    public static int ClearedFromBest(int best) => Math.Max(0, best - 1);

    public static int FromBest(Func<int, int> bestOf)
    {
        var bits = 0;
        for (var index = 0; index < Count; index++) bits |= Earned(index, ClearedFromBest(bestOf(index)));
        return bits;
    }

    /// <summary>Nothing is earned on maps that the player's rank hasn't opened.</summary>
    public static bool MayEarn(int rank, int unlockRank) => unlockRank < 2 || rank >= unlockRank;

    /// <summary>Every gun of a set, the gold one behind its plain one.</summary>
    public static IEnumerable<(int Index, bool Gold)> Order(int bits)
    {
        for (var index = 0; index < Count; index++)
            foreach (var gold in (bool[])[false, true])
                if ((bits & Mask & Bit(index, gold)) != 0) yield return (index, gold);
    }

    /// <summary>The armory shows one gun of a map at a time: the gold one takes the place of the plain one.</summary>
    /// <param name="hasGold">There is a gold version.</param>
    public static bool RowHidden(int bits, int index, bool gold, bool carried, bool hasGold) =>
        index is >= 0 and < Count && !carried && (gold ? !Has(bits, index, false) : hasGold && Has(bits, index, true));

    public static string LockLabel(int index, bool gold, string? mapName) =>
        index is < 0 or >= Count ? "" : $"{(string.IsNullOrEmpty(mapName) ? RewardGunRules.Guns[index].map : mapName).ToUpperInvariant()} {(gold ? GoldWave : SecondaryWave).ToString(CultureInfo.InvariantCulture)}";

    public static string Title(int index, bool gold, string? displayName) =>
        index is < 0 or >= Count ? "" : $"{(gold ? "GOLD " : "")}{(string.IsNullOrEmpty(displayName) ? RewardGunRules.Guns[index].display : displayName).ToUpperInvariant()}";

    /// <summary>Waves left to the map's next gun, the present one included; 0 when there is none.</summary>
    public static int WavesToReward(int bits, int index, int wave, out bool gold)
    {
        gold = false;
        if (index is < 0 or >= Count || wave <= 0) return 0;
        if (wave <= SecondaryWave && !Has(bits, index, false)) return SecondaryWave + 1 - wave;
        if (Has(bits, index, true)) return 0;
        gold = true;
        return Math.Max(0, GoldWave + 1 - wave);
    }

    public static string GoalText(int waves, bool gold, string? mapName)
    {
        if (!GoalIsNear(waves) || string.IsNullOrEmpty(mapName)) return "";
        var left = string.Create(CultureInfo.InvariantCulture, $"{waves} {(waves == 1 ? "WAVE" : "WAVES")}");
        return gold ? $"GOLD {mapName.ToUpperInvariant()} IN {left}" : $"{mapName.ToUpperInvariant()} GUN IN {left}";
    }

    /// <summary>Only the last few waves before a gun are counted.</summary>
    public static bool GoalIsNear(int waves) => waves is >= 1 and <= GoalWindow;

    public static string RankFirstText(int unlockRank) => string.Create(CultureInfo.InvariantCulture, $"REACH RANK {Math.Max(1, unlockRank)} FIRST");

    /// <summary>Whoever plays above his rank earns what the highest map of his rank pays.</summary>
    public static int XpMapIndex(int mapIndex, int rank, int[] unlockRanks)
    {
        var index = Math.Min(mapIndex, unlockRanks.Length - 1);
        while (index > 0 && !MayEarn(rank, unlockRanks[index])) index--;
        return Math.Max(0, index);
    }
}
