namespace Quellor;

/// <summary>
/// Three tasks for each day and three for each week. Which ones follows from the date alone, so that everybody has the same. What was done and never
/// claimed is paid when the next set comes.
/// </summary>
public static partial class LiveChallenges
{
    public const int Slots = 3, DailyBonusTokens = 1, WeeklyBonusTokens = 2;

    /// <summary>A run that ended before it was hardly one.</summary>
    public const int RunMinWave = 5;

    /// <summary>Parts of the way to the next rank. They are single numbers on purpose: what they come to decides how amounts are rounded.</summary>
    private const float DailyRankShare = 0.04f, WeeklyRankShare = 0.3f;

    private const int XpStep = 50, MostFallbacks = 4;

    /// <summary>The task that somebody of this rank gets for one that was drawn.</summary>
    public static string Resolve(string id, int rank)
    {
        for (var i = 0; i < MostFallbacks && TryGet(id, out var def) && !CanBeDone(def) && def.Fallback.Length > 0; i++) id = def.Fallback;
        return id;

        bool CanBeDone(LiveChallengeDef def) => rank >= def.MinRank && (def.Stat != LiveStat.MeleeKills || MobileControlSettings.MayStrike);
    }

    public static string[] Picks(string key, bool weekly)
    {
        var random = new LiveRng(LiveRuzClock.Hash((weekly ? "W|" : "D|") + key));
        var picks = new string[Slots];
        for (var slot = 0; slot < Slots; slot++)
        {
            var able = Array.FindAll(Pool, def => def.Weekly == weekly && def.Slot == slot);
            picks[slot] = able[random.Next(able.Length)].Id;
        }

        return picks;
    }

    /// <summary>The map that a task of one map is about.</summary>
    public static string FeaturedMap(string key, bool weekly, IReadOnlyList<string> maps) =>
        maps.Count == 0 ? "" : maps[new LiveRng(LiveRuzClock.Hash((weekly ? "WM|" : "DM|") + key)).Next(maps.Count)];

    public static void Roll(LiveChallengeSet set, bool weekly, string key, int rank, IReadOnlyList<string> maps)
    {
        (set.key, set.bonusClaimed) = (key, false);
        set.slots.Clear();
        foreach (var pick in Picks(key, weekly))
        {
            var id = Resolve(pick, rank);
            set.slots.Add(new LiveChallengeSlot { id = id, map = TryGet(id, out var def) && def.Goal == LiveGoal.FeaturedMap ? FeaturedMap(key, weekly, maps) : "" });
        }
    }

    /// <summary>Something was done some more times.</summary>
    /// <param name="finished">Takes the tasks that this has completed.</param>
    public static void Report(LiveChallengeSave save, LiveStat stat, int amount, string map, List<LiveChallengeSlot>? finished)
    {
        if (amount < 1) return;
        Advance(save.daily);
        Advance(save.weekly);

        void Advance(LiveChallengeSet set)
        {
            foreach (var slot in set.slots)
                if (IsOpen(slot, stat, out var def) && (def.Goal == LiveGoal.Count || def.Goal == LiveGoal.FeaturedMap && slot.map.Length > 0 && slot.map == map))
                    SetProgress(set, slot, def, (int)Math.Min((long)slot.progress + amount, def.Target), finished);
        }
    }

    /// <summary>The player came so far.</summary>
    public static void ReportBest(LiveChallengeSave save, LiveStat stat, int value, string map, List<LiveChallengeSlot>? finished)
    {
        if (value < 1) return;
        Advance(save.daily);
        Advance(save.weekly);
        ReportMap(save, stat, value, map, finished);

        void Advance(LiveChallengeSet set)
        {
            foreach (var slot in set.slots)
                if (IsOpen(slot, stat, out var def) && def.Goal == LiveGoal.BestRun && value > slot.progress) SetProgress(set, slot, def, Math.Min(value, def.Target), finished);
        }
    }

    /// <summary>The same for tasks of several maps alone.</summary>
    public static void ReportMap(LiveChallengeSave save, LiveStat stat, int value, string map, List<LiveChallengeSlot>? finished)
    {
        if (map.Length == 0) return;
        Advance(save.daily);
        Advance(save.weekly);

        void Advance(LiveChallengeSet set)
        {
            foreach (var slot in set.slots)
            {
                if (!IsOpen(slot, stat, out var def) || def.Goal != LiveGoal.DistinctMaps || value < def.Least || slot.maps.Contains(map)) continue;
                slot.maps.Add(map);
                SetProgress(set, slot, def, Math.Min(slot.maps.Count, def.Target), finished);
            }
        }
    }

    public static bool Complete(LiveChallengeSlot slot) => TryGet(slot.id, out var def) && slot.progress >= def.Target;

    public static bool Claimable(LiveChallengeSlot slot) => !slot.claimed && Complete(slot);

    public static int CompletedCount(LiveChallengeSet set)
    {
        var complete = 0;
        foreach (var slot in set.slots) complete += Complete(slot) ? 1 : 0;
        return complete;
    }

    public static bool BonusReady(LiveChallengeSet set) => !set.bonusClaimed && set.slots.Count == Slots && CompletedCount(set) == Slots;

    /// <summary>How many rewards wait to be taken.</summary>
    public static int ClaimableCount(LiveChallengeSet set)
    {
        var waiting = BonusReady(set) ? 1 : 0;
        foreach (var slot in set.slots) waiting += Claimable(slot) ? 1 : 0;
        return waiting;
    }

    /// <summary>Takes all that waits, a task at a time and the bonus last.</summary>
    /// <param name="banner">What a whole week brings beside its tokens.</param>
    public static void TakeAll(LiveChallengeSet set, bool weekly, int rankCost, string banner, List<LiveGrant> into)
    {
        for (var i = 0; i < set.slots.Count; i++)
            if (Claim(set, weekly, i, rankCost, out var grant)) into.Add(grant);
        if (ClaimBonus(set, weekly, banner, out var bonus)) into.Add(bonus);
    }

    /// <returns>False when there is nothing to take.</returns>
    public static bool Claim(LiveChallengeSet set, bool weekly, int index, int rankCost, out LiveGrant grant)
    {
        grant = default;
        if (index < 0 || index >= set.slots.Count || !Claimable(set.slots[index]) || !TryGet(set.slots[index].id, out var def)) return false;
        set.slots[index].claimed = true;
        grant = new LiveGrant(PayXp(def, rankCost), source: def.Text, kind: weekly ? LiveXpKind.Weekly : LiveXpKind.Daily);
        return true;
    }

    public static bool ClaimBonus(LiveChallengeSet set, bool weekly, string banner, out LiveGrant grant)
    {
        grant = default;
        if (!BonusReady(set)) return false;
        set.bonusClaimed = true;
        grant = weekly ? new LiveGrant(tokens: WeeklyBonusTokens, banner: banner, source: "All 3 weekly challenges") : new LiveGrant(tokens: DailyBonusTokens, source: "All 3 daily challenges");
        return true;
    }

    /// <summary>Higher ranks need more, and get more.</summary>
    public static int PayXp(LiveChallengeDef def, int rankCost) =>
        rankCost < 1 ? def.Xp : Math.Max(def.Xp, (int)Math.Round((double)(def.Weekly ? WeeklyRankShare : DailyRankShare) * rankCost / XpStep, MidpointRounding.AwayFromZero) * XpStep);

    private static bool IsOpen(LiveChallengeSlot slot, LiveStat stat, out LiveChallengeDef def) => TryGet(slot.id, out def!) && def.Stat == stat && slot.progress < def.Target;

    private static void SetProgress(LiveChallengeSet set, LiveChallengeSlot slot, LiveChallengeDef def, int progress, List<LiveChallengeSlot>? finished)
    {
        slot.progress = progress;
        if (progress < def.Target) return;
        set.done++;
        finished?.Add(slot);
    }
}
