/*
 * Works on the AchievementSave it is handed: Add, Max and AddToSet change counts, Evaluate turns
 * counts into open steps, and Claim turns open steps into a grant. Counting alone opens nothing,
 * so Evaluate has to follow it before Claim can find anything new. Throughout, claimed stays at or
 * below unlocked, and unlocked at or below the number of tiers. Nothing here writes the save to
 * storage; that is left to the caller.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Quellor;

/// <summary>Deeds that stay: what the player has done in all his matches opens them step by step, and each step is paid once.</summary>
public static partial class Achievements
{
    public static int TotalTiers => TiersIn(null);

    /// <summary>
    /// Null for an unknown id or for null, which Repair uses to drop states whose deed is gone.
    /// </summary>
    public static AchievementDef? Get(string? id) => Array.Find(All, def => def.Id == id);

    /// <param name="group">Null for all.</param>
    public static int TiersIn(AchGroup? group) => All.Sum(def => group is null || def.Group == group ? def.Tiers.Length : 0);

    /// <param name="tier">From 1.</param>
    public static string TierName(int tier, int tiers) => tiers < 2 ? "" : tier switch { 1 => "BRONZE", 2 => "SILVER", _ => "GOLD" };

    /// <param name="tier">From 0.</param>
    public static string Describe(AchievementDef def, int tier)
    {
        // A player with all steps done asks for one past the end and gets the last.
        var target = def.Tiers[Math.Clamp(tier, 0, def.Tiers.Length - 1)];
        // Picks the word by number: "{0} {0|run|runs}" becomes "{0} run" for 1 and "{0} runs" for
        // 10.
        var text = FormsOfWord().Replace(def.Desc, target == 1 ? "$1" : "$2");
        // "{0} times" has to go first, or a target of 1 would read "1 times" instead of "once".
        // Other numbers are grouped the same in every language, as in 5,000.
        return text.Replace("{0} times", Times(target)).Replace("{0}", target.ToString("N0", CultureInfo.InvariantCulture));
    }

    public static bool TryBanner(string? id, out LiveBanner banner)
    {
        foreach (var table in (ReadOnlySpan<LiveBanner[]>)[Banners, WeeklyBanners])
            foreach (var each in table)
            {
                banner = each;
                if (each.id == id) return true;
            }

        // The loop leaves the last banner it tried in here, so a miss has to clear it.
        banner = default;
        return false;
    }

    /// <summary>Everybody's, for the week that begins on this day.</summary>
    public static string WeekBanner(string weekKey) => weekKey.Length == 0 ? "" : WeeklyBanners[new LiveRng(LiveRuzClock.Hash($"WB|{weekKey}")).Next(WeeklyBanners.Length)].id;

    public static long Value(AchievementSave save, string key) => Find(save, key)?.v ?? 0;

    public static void Add(AchievementSave save, string? key, long amount)
    {
        // KeyOf gives null for a statistic without a key of its own, and that is passed over here.
        // Amounts below 1 don't create an entry either.
        if (string.IsNullOrEmpty(key) || amount < 1) return;
        var stat = FindOrAdd(save, key);
        // Stops at the highest long instead of wrapping round to a negative count. The test
        // subtracts, because the sum itself could overflow.
        stat.v = stat.v > long.MaxValue - amount ? long.MaxValue : stat.v + amount;
    }

    /// <summary>Raises a count that follows a best.</summary>
    public static void Max(AchievementSave save, string? key, long value)
    {
        if (string.IsNullOrEmpty(key) || value < 1) return;
        var stat = FindOrAdd(save, key);
        stat.v = Math.Max(stat.v, value);
    }

    /// <returns>False when it was there already.</returns>
    public static bool AddToSet(AchievementSave save, string set, string item)
    {
        if (item.Length == 0 || IsIn(save, set, item)) return false;
        save.sets.Add($"{set}|{item}");
        // Counts the members anew, so the number always agrees with the list. It is kept under the
        // set's own name, where a deed reads it like any other count: the fifth different gun
        // makes "set.guns" 5 and meets COLLECTOR's first step. The "|" keeps apart sets whose
        // names begin alike.
        FindOrAdd(save, set).v = save.sets.Count(member => member.StartsWith($"{set}|", StringComparison.Ordinal));
        return true;
    }

    public static int Unlocked(AchievementSave save, AchievementDef def) => State(save, def)?.unlocked ?? 0;

    public static int Claimed(AchievementSave save, AchievementDef def) => State(save, def)?.claimed ?? 0;

    /// <summary>On the way to the next step, or to the last when all are done.</summary>
    public static long Progress(AchievementSave save, AchievementDef def, out long target)
    {
        // The target follows the opened steps, not the count, so until Evaluate has run the value
        // may already be past it.
        target = def.Tiers[Math.Min(Unlocked(save, def), def.Tiers.Length - 1)];
        return Value(save, def.Key);
    }

    public static bool Revealed(AchievementSave save, AchievementDef def) => !def.Hidden || Unlocked(save, def) > 0;

    /// <summary>Opens every step that has been done by now.</summary>
    /// <param name="newly">Takes those that are new, with their number from 1.</param>
    public static bool Evaluate(AchievementSave save, List<(AchievementDef Def, int Tier)>? newly = null)
    {
        var any = false;
        foreach (var def in All)
        {
            var (state, value) = (State(save, def), Value(save, def.Key));
            // Starts after the steps already open, so none is reported twice, and goes on while
            // the count suffices: 6000 kills without a state open steps 1 and 2 in one call and
            // stop at 25000. A count that falls later closes nothing.
            for (var tier = state?.unlocked ?? 0; tier < def.Tiers.Length && value >= def.Tiers[tier]; tier++)
            {
                // A state is made only with the first open step; without one, Unlocked and Claimed
                // answer 0.
                if (state is null) save.states.Add(state = new AchState { id = def.Id });
                state.unlocked = tier + 1;
                newly?.Add((def, tier + 1));
                any = true;
            }
        }

        return any;
    }

    /// <summary>Pays all open steps of one deed together. Each has its own limit.</summary>
    public static bool Claim(AchievementSave save, AchievementDef def, int rankCost, out LiveGrant grant)
    {
        grant = default;
        if (State(save, def) is not { } state || state.claimed >= state.unlocked) return false;
        var (xp, tokens) = (0, 0);
        // Counts claimed up while paying, which is why a second call finds nothing left. Unlocked
        // 2 and claimed 0 adds the pay at index 0 and 1, capped one by one.
        for (; state.claimed < state.unlocked; state.claimed++)
        {
            xp += LiveXpCap.Cap(LiveXpKind.AchievementTier, def.Xp[state.claimed], rankCost);
            tokens += def.Tokens[state.claimed];
        }

        var all = state.unlocked == def.Tiers.Length;
        // Title and banner are already in the save when this returns; XP and tokens are only named
        // in the grant, and the caller has to credit them.
        grant = new LiveGrant(xp, tokens, title: all ? Win(save.ownedTitles, def.Title) : "", banner: all ? Win(save.ownedBanners, def.Banner) : "", source: def.Name);
        return true;
    }

    /// <summary>Deeds with something to take.</summary>
    public static int ClaimableCount(AchievementSave save)
    {
        var waiting = 0;
        // Three unpaid steps of one deed count as one, since Claim takes them together.
        foreach (var state in save.states) waiting += state.claimed < state.unlocked ? 1 : 0;
        return waiting;
    }

    public static int UnlockedTiers(AchievementSave save, AchGroup? group = null) => All.Sum(def => group is null || def.Group == group ? Unlocked(save, def) : 0);

    public static int CompletionPercent(AchievementSave save, AchGroup? group = null) => PercentOf(UnlockedTiers(save, group), TiersIn(group));

    /// <summary>Whoever has begun has 1 % at least, and only who has everything has 100.</summary>
    public static int PercentOf(long done, long total) =>
        done < 1 || total < 1 ? 0 : done >= total ? 100 : Math.Clamp((int)Math.Round(done * 100.0 / total, MidpointRounding.AwayFromZero), 1, 99);

    public static bool EquipTitle(AchievementSave save, string title)
    {
        // Empty takes the title off and is always allowed. One that isn't owned is refused, and
        // what is worn stays.
        if (title.Length > 0 && !save.ownedTitles.Contains(title)) return false;
        save.title = title;
        return true;
    }

    public static bool EquipBanner(AchievementSave save, string banner)
    {
        if (banner.Length > 0 && !save.ownedBanners.Contains(banner)) return false;
        save.banner = banner;
        return true;
    }

    internal static string Win(List<string> owned, string prize)
    {
        // Empty also when it was owned before, so a grant names only what is new.
        if (prize.Length == 0 || owned.Contains(prize)) return "";
        owned.Add(prize);
        return prize;
    }

    [GeneratedRegex(@"\{0\|([^|}]*)\|([^|}]*)\}", RegexOptions.CultureInvariant)]
    private static partial Regex FormsOfWord();

    private static string Times(long count) => count == 1 ? "once" : string.Create(CultureInfo.InvariantCulture, $"{count:N0} times");

    private static AchState? State(AchievementSave save, AchievementDef def)
    {
        foreach (var state in save.states)
            if (state.id == def.Id) return state;
        return null;
    }

    private static LiveStatEntry? Find(AchievementSave save, string key)
    {
        foreach (var stat in save.stats)
            if (stat.k == key) return stat;
        return null;
    }

    private static LiveStatEntry FindOrAdd(AchievementSave save, string key)
    {
        // The entry handed back is the one in the save, so callers change the stored count by
        // writing to it.
        if (Find(save, key) is { } known) return known;
        var stat = new LiveStatEntry { k = key };
        save.stats.Add(stat);
        return stat;
    }

    /// <summary>Asked twice a second for each gun in hand, so without making a text.</summary>
    private static bool IsIn(AchievementSave save, string set, string item)
    {
        // Once the length fits, start and end cover all but the single character between set and
        // item.
        foreach (var member in save.sets)
            if (member.Length == set.Length + 1 + item.Length && member.StartsWith(set, StringComparison.Ordinal) && member.EndsWith(item, StringComparison.Ordinal)) return true;
        return false;
    }
}
