namespace Quellor;

// One player, several machines. The day's reward is often all that he takes on one of them, and no progress tells of it.
public static partial class LiveRuz
{
    /// <summary>The copy that is kept gets the days on which only the other one was looked in; what both know counts once.</summary>
    public static void MergeCloud(IDictionary<string, CloudPref> kept, IReadOnlyDictionary<string, CloudPref> other)
    {
        if (Read(kept.TryGetValue(Key, out var ours) ? ours.s : "") is not { } days || Read(other.GetValueOrDefault(Key).s) is not { } more) return;
        if (XpBoost.Read(kept.TryGetValue(XpBoost.Key, out var tokens) ? tokens.s ?? "" : "") is not { } boost) return;
        var missing = more.login.dates.paid.FindAll(days.login.dates.Lacks);
        if (missing.Count == 0) return;
        foreach (var date in missing)
        {
            days.login.dates.Add(date);
            // A day that brought no skin there, as that machine hadn't heard of this one's days yet, doesn't use up the day of the skin.
            if (LoginRewards.NextDay(days.login) < LoginRewards.Days || LoginRewards.DayOf(more.login, date) == LoginRewards.Days) days.login.streakDay = LoginRewards.NextDay(days.login);
            var reward = LoginRewards.Cycle[days.login.streakDay - 1];
            // Skins of both copies are there already.
            if (reward.kind == LiveReward.SupplyCash) days.supply.Add(reward.amount);
            if (reward.kind == LiveReward.XpToken) boost.freeTokens = Math.Min(XpBoostState.MaxTokens, boost.freeTokens + reward.amount);
        }

        kept[Key] = CloudPref.Str(Records.Write(days));
        kept[XpBoost.Key] = CloudPref.Str(Records.Write(boost));
    }

    /// <summary>Takes over what was taken and chosen on another machine.</summary>
    internal static void Adopt(string text)
    {
        if (Read(text) is not { } merged) return;
        var (deeds, theirs) = (D.achievements, merged.achievements);
        if (D.login.dates.count == merged.login.dates.count && (deeds.title, deeds.banner) == (theirs.title, theirs.banner)) return;
        (D.login, D.supply, deeds.title, deeds.banner) = (merged.login, merged.supply, theirs.title, theirs.banner);
        SaveAndTell();
    }

    internal static LiveRuzSave? Read(string? text)
    {
        var save = Records.Read<LiveRuzSave>(text ?? "");
        save?.Repair();
        return save;
    }
}
