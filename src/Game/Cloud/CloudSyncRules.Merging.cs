namespace Quellor;

public enum CloudAction { Nothing, Upload, OfferRestore, Blocked }

// Two copies of one player: which is ahead, and what they come to together.
public static partial class CloudSyncRules
{
    /// <summary>A new badge begins these anew, on every map.</summary>
    private static readonly string[] ClearedByBadges = [BestPrefix, ExtractedPrefix, CheckpointPrefix, NightmarePrefix];

    public static CloudAction Decide(CloudSnapshot? local, CloudRead read, CloudSnapshot? cloud, bool changed)
    {
        if (local is null) return CloudAction.Nothing;
        if (read == CloudRead.NewerSchema) return CloudAction.Blocked;
        if (read != CloudRead.Ok || cloud is null) return local.progress.Fresh ? CloudAction.Nothing : CloudAction.Upload;
        return CompareProgress(local.progress, cloud.progress) switch
        {
            < 0 => CloudAction.OfferRestore,
            > 0 => CloudAction.Upload,
            _ => changed ? CloudAction.Upload : CloudAction.Nothing,
        };
    }

    /// <summary>What matches alone have brought.</summary>
    public static (int Xp, int Waves, int Runs) PlayedOf(CloudSnapshot snapshot)
    {
        var (days, (_, _, xp, waves, runs)) = (DaysOf(snapshot), snapshot.progress);
        // The profile books whole runs. At the last level no experience tells of one that waits to be gone on with, but the deeds know its waves.
        if (xp >= Profile.XpForRank(Profile.MaxLevel)) waves = (int)Math.Clamp(Achievements.Value(days.achievements, Achievements.KeyOf(LiveStat.WavesCleared)!), waves, int.MaxValue);
        return (xp - days.paidXp, waves, runs);
    }

    /// <summary>Titles and banners, which are all that rewards bring at the last level.</summary>
    public static int PrizesOf(CloudSnapshot snapshot)
    {
        var deeds = DaysOf(snapshot).achievements;
        return deeds.ownedTitles.Count + deeds.ownedBanners.Count;
    }

    /// <returns>Below 0 when the first is behind.</returns>
    public static int CompareProgress(CloudProgress a, CloudProgress b) => (a.Top, a.xp, a.wavesCleared, a.runs).CompareTo((b.Top, b.xp, b.wavesCleared, b.runs));

    /// <summary>The winner, with what the loser has done better on single maps and all that he owns.</summary>
    public static CloudSnapshot? Merge(CloudSnapshot? winner, CloudSnapshot? loser)
    {
        if (winner is null || loser is null) return (winner ?? loser)?.Clone();
        var merged = winner.Clone();
        var badge = MapBadgeRules.EpochOrder(BadgeLevel(winner), BadgeLevel(loser));
        if (badge > 0)
        {
            // The loser has begun the maps anew since.
            foreach (var key in merged.prefs.Keys.Where(IsClearedByBadges).ToArray()) merged.prefs[key] = CloudPref.Int(0);
            merged.prefs[MapBadgesKey] = loser.prefs[MapBadgesKey];
        }

        foreach (var (key, theirs) in loser.prefs)
        {
            var has = merged.prefs.TryGetValue(key, out var ours);
            if (IsClearedByBadges(key))
            {
                if (badge > 0 || badge == 0 && (!has || (ours.kind, theirs.kind) == (CloudPrefKind.Int, CloudPrefKind.Int) && theirs.i > ours.i)) merged.prefs[key] = theirs;
            }
            else if (key.StartsWith(ExtractTimePrefix, StringComparison.Ordinal))
            {
                if (!has || (ours.kind, theirs.kind) == (CloudPrefKind.Float, CloudPrefKind.Float) && theirs.f > 0f && (ours.f <= 0f || theirs.f < ours.f)) merged.prefs[key] = theirs;
            }
        }

        UnionBits(merged, loser, MapGunsKey);
        UnionBits(merged, loser, MapGunsWaitingKey);
        UnionBits(merged, loser, MapGunsShownKey);
        UnionBits(merged, loser, SocialFriends.UsedKey);
        UnionBits(merged, loser, InviteService.UsedKey);
        GunSkinRules.MergeCloud(merged.prefs, loser.prefs);
        GiftReceipts.MergeCloud(merged.prefs, loser.prefs);
        LiveRuz.MergeCloud(merged.prefs, loser.prefs);
        return merged;
    }

    /// <summary>Perks are chosen, not earned: if only the loser has changed them since both copies agreed, they are his.</summary>
    /// <param name="agreed">What <see cref="PerksOf"/> said then; empty when nobody knows.</param>
    public static void MergePerks(CloudSnapshot merged, CloudSnapshot loser, string agreed)
    {
        if (agreed.Length == 0 || PerksOf(merged) != agreed || PerksOf(loser) == agreed || Prestige(merged) is not { fromNewer: false } kept) return;
        kept.levels = Prestige(loser).levels;
        merged.prefs[PrestigeKey] = CloudPref.Str(PrestigeSave.Write(kept));
    }

    public static string PerksOf(CloudSnapshot snapshot) => string.Join('.', Prestige(snapshot).levels);

    public static void UnionBits(CloudSnapshot merged, CloudSnapshot loser, string key)
    {
        if (!loser.prefs.TryGetValue(key, out var theirs) || theirs.kind != CloudPrefKind.Int) return;
        var ours = merged.prefs.GetValueOrDefault(key);
        merged.prefs[key] = CloudPref.Int(ours.kind == CloudPrefKind.Int ? ours.i | theirs.i : theirs.i);
    }

    /// <summary>0 to 4.</summary>
    public static int BadgeLevel(CloudSnapshot snapshot) => MapBadgeRules.LevelOfJson(snapshot.prefs.GetValueOrDefault(MapBadgesKey).s);

    private static LiveRuzSave DaysOf(CloudSnapshot snapshot) => LiveRuz.Read(snapshot.prefs.GetValueOrDefault(LookInKey).s) ?? new LiveRuzSave();

    private static PrestigeSaveData Prestige(CloudSnapshot snapshot) => PrestigeSave.Read(snapshot.prefs.GetValueOrDefault(PrestigeKey).s ?? "", out _);

    private static bool IsClearedByBadges(string key) => Array.Exists(ClearedByBadges, prefix => key.StartsWith(prefix, StringComparison.Ordinal));
}
