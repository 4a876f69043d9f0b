/*
 * Turns the synced preferences into a snapshot for upload or comparison, and writes a snapshot
 * back by one of two routes. BuildLocal collects the keys that exist, ApplyToPrefs replaces the
 * stored set whole, and ApplyPerMap feeds a merged copy into the running game piece by piece. The
 * sync flows build first, merge the cloud copy into the result, apply that, and then upload the
 * same object. Both routes batch their preference writes and have cached state reread only after
 * the batch is closed.
 */
using System.Globalization;

namespace Quellor;

// Between the stored values of this machine and a snapshot of them.
public sealed partial class CloudSync
{
    /// <summary>
    /// BuildLocal collects by this list and ApplyToPrefs deletes by it, so a synced key missing
    /// here would neither be uploaded nor be cleared by a restore.
    /// </summary>
    public static List<string> KnownKeys => CloudSyncRules.KnownKeys(MapBadges.Scenes, SeenFlags.Key);

    /// <param name="flush">Whoever hasn't written yet what he knows does so first.</param>
    public static CloudSnapshot BuildLocal(bool flush)
    {
        // Values are read from the preferences below, so progress still held in memory has to be
        // written first. While a game session exists this is skipped, even if the caller asks for
        // it.
        if (flush && !GameSession.I.Exists()) FlushProgress();
        var snapshot = new CloudSnapshot { savedUtcTicks = Clock.UtcNow.Ticks, device = PrestigeWeb.OwnerToken.ToString("x16", CultureInfo.InvariantCulture), app = Device.AppVersion };
        // A key that isn't stored stays out of the snapshot instead of getting a default, which
        // lets ApplyToPrefs tell "absent" from zero or empty.
        foreach (var key in KnownKeys)
            if (Preferences.Has(key) && CloudSyncRules.IsSyncedKey(key, out var kind))
                snapshot.prefs[key] = kind switch
                {
                    CloudPrefKind.Int => CloudPref.Int(Preferences.GetInt(key)),
                    CloudPrefKind.Float => CloudPref.Float(Preferences.GetFloat(key)),
                    _ => CloudPref.Str(Preferences.GetString(key)),
                };
        // Must follow the loop: the profile string comes from the snapshot itself, so the summary
        // and the collected values agree.
        snapshot.progress = CloudSyncRules.ProgressFrom(snapshot.prefs.GetValueOrDefault(CloudSyncRules.ProfileKey).s, Profile.Level, PrestigeWeb.StoredBestLevel);
        return snapshot;
    }

    /// <summary>Makes this machine's progress equal to the snapshot, in one write.</summary>
    public static void ApplyToPrefs(CloudSnapshot snapshot)
    {
        using (Preferences.Together())
        {
            foreach (var key in KnownKeys)
                if (!snapshot.prefs.ContainsKey(key)) Preferences.Delete(key);
            foreach (var (key, value) in snapshot.prefs) SetPref(key, value);
        }

        MapRewardGuns.Reload();
    }

    /// <summary>Nothing outside what travels, and nothing of another kind, can be written by a copy from elsewhere.</summary>
    public static void SetPref(string key, CloudPref value)
    {
        if (!CloudSyncRules.IsSyncedKey(key, out var kind) || kind != value.kind) return;
        if (kind == CloudPrefKind.Int) Preferences.Set(key, value.i);
        else if (kind == CloudPrefKind.Float) Preferences.Set(key, value.f);
        else Preferences.Set(key, value.s ?? "");
    }

    /// <summary>The running game takes over what a merge has brought from other machines: bests of single maps, guns, skins, gifts, perks, other choices, a higher badge, deeds in friends' runs.</summary>
    public static void ApplyPerMap(CloudSnapshot merged)
    {
        // Decided once, before anything is written, because both the badge case and the reload at
        // the end depend on it. With level 2 here, a merged 3 gives true; a merged 2 gives false,
        // and the badge reload is left out.
        var badge = CloudSyncRules.BadgeLevel(merged) > MapBadges.Level;
        using (Preferences.Together())
        {
            // There is no default case: a key that matches nothing here is left as stored.
            foreach (var (key, value) in merged.prefs)
                switch (key)
                {
                    case GunSkinRules.SaveKey: GunSkins.AdoptMerged(value.s ?? ""); break;
                    case CloudSyncRules.CallsignKey when value.s != Preferences.GetString(key): GameSettings.SetCallsign(value.s); break;
                    case CloudSyncRules.ProfileKey: PlayerOutfits.Adopt(value.s ?? ""); break;
                    case CloudSyncRules.LookInKey: LiveRuz.Adopt(value.s ?? ""); break;
                    case CloudSyncRules.GunsKey: GunProgress.Adopt(value.s ?? ""); break;
                    case var _ when key.StartsWith(CloudSyncRules.SquadSlotPrefix, StringComparison.Ordinal) && value.kind == CloudPrefKind.String && value.s != Preferences.GetString(key):
                        // Stored before the event is raised, so a listener that reads the
                        // preference finds the new value.
                        SetPref(key, value);
                        CompanionRoster.Changed.Raise();
                        break;
                    case CloudSyncRules.BlockedKey when value.s != Preferences.GetString(key):
                        SetPref(key, value);
                        VoiceChat.I.ReadBlocked();
                        break;
                    case GiftReceipts.Key or XpBoost.Key or SocialFriends.UsedKey or InviteService.UsedKey or ToldDeeds.Key:
                    case CloudSyncRules.MapBadgesKey when badge:
                    case CloudSyncRules.MapGunsKey or CloudSyncRules.MapGunsWaitingKey or CloudSyncRules.MapGunsShownKey or CloudSyncRules.MapGunSecondaryKey:
                    case var _ when CloudSyncRules.IsPerMapRecord(key):
                        SetPref(key, value);
                        break;
                }

            // With points for waves that may have been reached elsewhere.
            PrestigeWeb.NoteBestWaves();
            // Perks wait until the loop has written the per-map records and the best waves are
            // noted. Equal perks aren't adopted again.
            if (merged.prefs.GetValueOrDefault(CloudSyncRules.PrestigeKey).s is { } perks && perks != Preferences.GetString(CloudSyncRules.PrestigeKey)) PrestigeWeb.Adopt(perks);
        }

        MapRewardGuns.Reload();
        GiftReceipts.ReloadFromPrefs();
        XpBoost.ReloadFromPrefs();
        if (!badge) return;
        MapBadges.ReloadFromPrefs();
        RunSave.LookAgain();
    }

    private static void FlushProgress()
    {
        using var one = Preferences.Together();
        Profile.Save();
        PrestigeWeb.Save();
        GunProgress.Save();
        LiveRuz.SaveIfDirty();
        XpBoost.Save();
    }
}
