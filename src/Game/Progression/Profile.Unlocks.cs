/*
 * Answers at which rank an id opens and what a level brings. Ids come from the fixed ladder or are
 * a map's id behind a prefix; guns won on maps open apart from rank. UnlockIdsAt gathers ids,
 * UnlocksAt turns them into lines and adds prestige points, and AddXP sends those lines out with
 * each level gained.
 */
namespace Quellor;

/// <summary>What the player may use already, and what comes next.</summary>
public static partial class Profile
{
    /// <summary>The rank of things that no rank opens.</summary>
    public const int NotOnLadder = int.MaxValue;

    private const string MapPrefix = "map.";

    /// <summary>
    /// Two ladder entries with the same id would throw here, and Profile could not be used at all.
    /// </summary>
    private static readonly Dictionary<string, Unlock> Ladder = UnlockLadder.All.ToDictionary(unlock => unlock.id);
    private static readonly HashSet<string> Reported = [];

    public static int UnlockRank(string? id)
    {
        if (string.IsNullOrEmpty(id)) return NotOnLadder;
        if (Ladder.TryGetValue(id, out var unlock)) return unlock.rank;
        if (MapOf(id) is { } map) return Math.Max(1, map.unlockRank);
        // Reported.Add is true only the first time, so an unknown id is logged once, however often
        // it is asked for.
        if (!MapRewardGuns.IsRewardId(id) && Reported.Add(id)) Log.Warn($"[Profile] unlock id '{id}' is not on the rank ladder: treated as locked");
        return NotOnLadder;
    }

    public static bool IsUnlocked(string? id) => Rank >= UnlockRank(id) || (id is not null && MapRewardGuns.Unlocks(id));

    public static bool OnLadder(string? id) => !string.IsNullOrEmpty(id) && (Ladder.ContainsKey(id) || MapOf(id) is not null);

    public static List<string> UnlockIdsAt(int rank)
    {
        var ids = new List<string>();
        foreach (var unlock in UnlockLadder.All)
            if (unlock.rank == rank) ids.Add(unlock.id);
        // Maps open from rank 1 are left out, as they are no news to anybody.
        foreach (var map in MapCatalog.Available())
            if (map.unlockRank > 1 && map.unlockRank == rank) ids.Add(MapPrefix + map.id);
        return ids;
    }

    /// <summary>A line for each thing that a level brings.</summary>
    public static List<string> UnlocksAt(int level)
    {
        var lines = UnlockIdsAt(level).ConvertAll(id => MapOf(id) is { } map ? $"New map: {map.displayName}" : NameOf(id));
        var points = PrestigeWebData.PointsAtLevel(level);
        // Level 100 brings one point, level 110 brings two.
        if (points > 0) lines.Add(points == 1 ? PrestigeRanks.PointUnlockName : $"{points} prestige points");
        return lines;
    }

    public static string NameOf(string id)
    {
        // The weapon's own display name goes before the ladder's; an id known to neither is
        // returned as it is.
        var weapon = id.StartsWith("weapon.", StringComparison.Ordinal) ? EnemyLoadout.W(id[7..]) : null;
        return weapon?.displayName ?? (Ladder.TryGetValue(id, out var unlock) ? unlock.name : id);
    }

    /// <summary>The next rank that opens something, with its lines; null at the end of the ladder.</summary>
    public static (int Rank, List<string> Lines)? NextUnlocks()
    {
        // Prestige points count as something, so from rank 49 to 99 the very next rank is
        // returned. At rank 100 the result is null, though later levels still bring points.
        for (var rank = Rank + 1; rank <= MaxRank; rank++)
            if (UnlocksAt(rank) is { Count: > 0 } lines) return (rank, lines);
        return null;
    }

    private static MapInfo? MapOf(string id) => id.StartsWith(MapPrefix, StringComparison.Ordinal) ? MapCatalog.Get(id[MapPrefix.Length..]) : null;
}
