namespace Quellor;

/// <summary>
/// What the player has been told of what he earned: everything up to a rank, and single things above it, so that whoever leaves a briefing
/// halfway hears the rest later, and nothing twice.
/// </summary>
public static class BriefingLedger
{
    /// <summary>Cards that no unlock stands behind.</summary>
    public const string MomentId = "prestige.unlock", PointsId = "prestige.points";

    private const string RankKey = "zorvik.briefedRank", MomentKey = "zorvik.cine.prestigeMoment", SeenKey = "quellor.briefed.seen", PointsKey = "quellor.briefed.points";

    /// <summary>Of everything up to this rank the player knows.</summary>
    public static int BriefedRank
    {
        get => Math.Clamp(Preferences.GetInt(RankKey, Profile.Rank), 1, Profile.Rank);
        private set => Preferences.Set(RankKey, Math.Max(1, value));
    }

    public static bool Pending => Preferences.Has(RankKey) && (News().Any() || MomentDue || PointsDue > 0 || MapRewardGuns.Unshown != 0);

    /// <summary>The first point of all is an event of its own.</summary>
    private static bool MomentDue => Profile.Rank >= PrestigeWebData.FirstPointLevel && Preferences.GetInt(MomentKey) == 0;

    private static int PointsDue => PrestigeWebData.LevelPoints(Profile.Rank) - PrestigeWebData.LevelPoints(PointsFrom);

    private static int PointsFrom => Math.Min(Profile.Rank, Math.Max(BriefedRank, Preferences.GetInt(PointsKey)));

    /// <summary>What there is to tell. New maps come last: they can be played at once.</summary>
    public static List<Brief> Due()
    {
        var news = News().Select(UnlockBriefs.Build).ToLookup(static brief => brief.kind == BriefKind.Map);
        List<Brief> due = [.. news[false]];
        if (MomentDue) due.Add(UnlockBriefs.Moment());
        // One match may have led on beyond the last rank.
        if (PointsDue > (MomentDue ? 1 : 0)) due.Add(UnlockBriefs.Points(PrestigeWebData.LevelPoints(Profile.Level) - PrestigeWebData.LevelPoints(PointsFrom)));
        due.AddRange(MapRewardRules.Order(MapRewardGuns.Unshown).Select(static gun => UnlockBriefs.Reward(gun.Index, gun.Gold)));
        due.AddRange(news[true]);
        return due;
    }

    /// <summary>All that was ever told, and what is to come, by ranks; the maps' guns last.</summary>
    public static List<Brief> Archive()
    {
        List<Brief> all = [.. UnlockBriefs.Upto(Profile.Rank)];
        if (Profile.Rank >= PrestigeWebData.FirstPointLevel)
            all.Insert(all.FindLastIndex(static brief => brief.Rank <= PrestigeWebData.FirstPointLevel) + 1, UnlockBriefs.Moment());
        all.AddRange(MapRewardRules.Order(MapRewardGuns.Bits).Select(static gun => UnlockBriefs.Reward(gun.Index, gun.Gold)));
        return all;
    }

    /// <summary>The player has left a card. Kept at once.</summary>
    public static void MarkSeen(Brief brief)
    {
        var seen = Seen();
        switch (brief.info.id)
        {
            case var _ when brief.reward is { } gun: MapRewardGuns.MarkShown(MapRewardRules.Bit(gun.Index, gun.Gold)); break;
            case MomentId:
                Preferences.Set(MomentKey, 1);
                Preferences.Set(PointsKey, Math.Max(PointsFrom, PrestigeWebData.FirstPointLevel));
                break;
            case PointsId: Preferences.Set(PointsKey, brief.Rank); break;
            default: seen.Add(brief.info.id); break;
        }

        if (brief.info.id is MomentId or PointsId) PrestigeReminder.Told();
        // Up to here nothing is left to tell.
        var upto = PointsDue > 0 ? PointsFrom : Profile.Rank;
        foreach (var info in UnlockBriefs.NewsBetween(BriefedRank, Profile.Rank))
            if (!seen.Contains(info.id)) upto = Math.Min(upto, info.rank - 1);
        if (upto > BriefedRank) BriefedRank = upto;
        seen.RemoveWhere(static id => Profile.UnlockRank(id) <= BriefedRank);
        Preferences.Set(SeenKey, string.Join(',', seen));
        Preferences.Flush();
        // Cards are read in the menu, after the match whose end has saved the rest.
        CloudSync.RequestUpload();
    }

    /// <summary>Whoever has come this far already isn't told what he knows.</summary>
    public static void KnowUpTo(int rank)
    {
        Preferences.Set(RankKey, rank);
        if (rank >= PrestigeWebData.FirstPointLevel) Preferences.Set(MomentKey, 1);
        MapRewardGuns.MarkShown(MapRewardGuns.Bits);
        Preferences.Flush();
    }

    /// <summary>On the first start, and on the first with a profile that comes from before there were briefings.</summary>
    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Baseline()
    {
        if (!Preferences.Has(RankKey)) KnowUpTo(Profile.Rank);
    }

    private static IEnumerable<UnlockKinds.Info> News()
    {
        var (from, to) = (BriefedRank, Profile.Rank);
        if (from >= to) return [];
        var seen = Seen();
        return UnlockBriefs.NewsBetween(from, to).Where(info => !seen.Contains(info.id));
    }

    private static HashSet<string> Seen() => [.. Preferences.GetString(SeenKey).Split(',', StringSplitOptions.RemoveEmptyEntries)];
}
