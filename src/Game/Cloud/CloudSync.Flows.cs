using System.Globalization;

namespace Quellor;

// Writing, reading and replacing. Each flow runs alone, and nothing is written over a copy that wasn't read before.
public sealed partial class CloudSync
{
    /// <summary>A copy that is ahead waits for the first page to ask about it. The game may find the same one again while he reads the question.</summary>
    private static CloudSnapshot? _offer;

    /// <summary>Of the copy as it was last read or written.</summary>
    private static string? _writeLock;

    /// <summary>Of a copy that may have arrived although no answer came: what is in it, and what this machine had then.</summary>
    private static (string Hash, CloudSnapshot Sent)? _unheard;

    private static string Here => Device.IsMobile ? "PHONE" : "PC";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void RegisterOffer() => HubPopups.Add(2, static () => _offer is { } cloud && !Busy && !IsAnswered(cloud), static () =>
    {
        var cloud = _offer!;
        _offer = null;
        AskRestore(BuildLocal(flush: true), cloud, offered: true);
    }, must: true);

    private async void SyncFlow(bool user)
    {
        if (!Begin(CloudUi.Syncing)) return;
        var (after, take) = (CloudUi.On, (CloudSnapshot?)null);
        try
        {
            (after, take) = await Wait.For(this, Sync(user), LongestSync);
        }
        finally
        {
            End(after == CloudUi.Hidden ? CloudUi.On : after);
        }

        if (take is not null) DoRestore(take, ownChoices: true);
        else _looksUntil = 0;
    }

    /// <returns>The state from now on, and a copy that can be taken over without a question.</returns>
    private async Task<(CloudUi After, CloudSnapshot? Take)> Sync(bool user)
    {
        for (var again = false; ; again = true)
        {
            var read = await Wait.For(this, Online.Saves.Read(CloudKey), NetTimeout);
            _isUnread = CloudRetryRules.Transient(read.Error);
            if (!read.Ok)
            {
                Log.Info($"[CloudSync] sync skipped: {read.Error}");
                return Missed(read.Error);
            }

            // He had himself deleted on another machine while this game was open, and is somebody new by now.
            if (!MayKeepAs(Online.Accounts.Player))
            {
                NoteForgotten(Online.Accounts.Player);
                return (CloudUi.SignedOut, null);
            }

            _writeLock = read.Value.Lock;
            var local = BuildLocal(flush: true);
            var result = CloudSyncRules.TryRead(read.Value.Text, out var cloud, out var dropped);
            if (dropped > 0) Log.Info($"[CloudSync] cloud copy: {dropped} unknown entries dropped");
            if (_unheard is var (hash, sent) && cloud is not null && CloudSyncRules.ContentHash(cloud) == hash) HasArrived(cloud, sent, chosen: sent);
            var isOlder = cloud is not null && IsOlder(cloud);
            switch (Due(user, local, result, cloud))
            {
                case CloudAction.Blocked:
                    if (user) Tell("UPDATE THE GAME", NewerSave);
                    return (CloudUi.UpdateNeeded, null);
                case CloudAction.Nothing: return Said("NOTHING TO SAVE", "PLAY A MATCH FIRST");
                case CloudAction.OfferRestore when user:
                    AskReplaceCloud(local, cloud!);
                    return (CloudUi.On, null);
                case CloudAction.OfferRestore:
                    // Where nothing would be lost, there is nothing to ask.
                    if (local.progress.Fresh && IsBehind(local, cloud!) || HasGoneOnElsewhere(local, cloud!)) return (CloudUi.On, cloud);
                    _offer = cloud;
                    return (CloudUi.On, null);
            }

            if (result is CloudRead.Corrupt or CloudRead.TooLarge && !KeepUnreadable(read.Value.Text!, result)) return Said("NOT SAVED", "FREE SOME SPACE");
            if (cloud is not null)
            {
                local = CloudSyncRules.Merge(local, cloud)!;
                // He may have played in a friend's run on the other machine. A copy that this one wrote itself may still name runs that are over.
                if (cloud.savedUtcTicks > Number(AgreedTicksKey)) ToldDeeds.MergeCloud(local.prefs, cloud.prefs);
                if (!isOlder)
                {
                    CloudSyncRules.MergePerks(local, cloud, Agreed(1));
                    CloudSyncRules.MergeChoices(local, cloud, Agreed(2));
                }

                ApplyPerMap(local);
            }

            var written = await Wait.For(this, Upload(local, cloud), LongestSync);
            if (isOlder && written == OnlineError.None) StoreGamesServices.SendAnew();
            // Another machine was faster. What it wrote is read, too.
            if (written != OnlineError.Conflict || again) return written == OnlineError.None ? Said("SAVED") : Missed(written);
        }

        // Nobody may ask again before the machine is turned off, and another one would go on without it.
        (CloudUi, CloudSnapshot?) Missed(OnlineError why)
        {
            if (why != OnlineError.BadRequest) Request(RetrySeconds);
            return Said("NOT SAVED", Help(why));
        }

        (CloudUi, CloudSnapshot?) Said(string title, string body = "")
        {
            if (user) Tell(title, body);
            return (CloudUi.On, null);
        }
    }

    /// <summary>The rules, and what this machine remembers of earlier answers.</summary>
    private static CloudAction Due(bool user, CloudSnapshot local, CloudRead read, CloudSnapshot? cloud)
    {
        var here = CloudSyncRules.ContentHash(local);
        // What was opened, given or begun anew on another machine is so here, too, before he plays on.
        var hasNews = cloud is not null && (CloudSyncRules.ContentHash(CloudSyncRules.Merge(local, cloud)) != here
            || Agreed(1) is { Length: > 0 } perks && CloudSyncRules.PerksOf(cloud) != perks || Agreed(2) is { Length: > 0 } choices && CloudSyncRules.ChoicesOf(cloud) != choices);
        var action = CloudSyncRules.Decide(local, read, cloud, user || hasNews || cloud is not null && IsOlder(cloud) || here != Preferences.GetString(LastHashKey));
        if (user || cloud is null) return action;
        // This machine may have been paid more for tasks of yesterday than the other one has won since.
        if (HasGoneOnElsewhere(local, cloud)) return CloudAction.OfferRestore;
        if (Preferences.Has(DamagedKey))
        {
            // The copy may be the only place that still has what is missing here.
            if (action == CloudAction.Upload && !IsAnswered(cloud)) return CloudAction.OfferRestore;
            Preferences.Delete(DamagedKey);
        }

        if (action == CloudAction.OfferRestore) return IsAnswered(cloud) ? CloudAction.Nothing : action;
        // Another machine has put less there on purpose, and nobody has played here since.
        var wasReplaced = CloudSyncRules.PlayedOf(cloud).CompareTo(CloudSyncRules.PlayedOf(local)) < 0 && HasNotPlayedSince(local) && cloud.savedUtcTicks > Number(AgreedTicksKey) && !IsAnswered(cloud);
        return action == CloudAction.Upload && wasReplaced ? CloudAction.OfferRestore : action;
    }

    private static bool IsBehind(CloudSnapshot one, CloudSnapshot other) => CloudSyncRules.CompareProgress(one.progress, other.progress) < 0;

    private async void RestoreFlow()
    {
        if (!Begin(CloudUi.Syncing)) return;
        try
        {
            var read = await Wait.For(this, Online.Saves.Read(CloudKey), NetTimeout);
            if (!read.Ok)
            {
                Log.Info($"[CloudSync] restore skipped: {read.Error}");
                Tell(read.Error == OnlineError.TooOld ? "UPDATE THE GAME" : "NO CONNECTION");
                return;
            }

            _writeLock = read.Value.Lock;
            switch (CloudSyncRules.TryRead(read.Value.Text, out var cloud, out _))
            {
                case CloudRead.Ok:
                    var local = BuildLocal(flush: true);
                    ConfirmDialog.WhenFree(() => AskRestore(local, cloud!, offered: false));
                    break;
                case CloudRead.Empty: Tell("NO CLOUD SAVE"); break;
                case CloudRead.NewerSchema: Tell("UPDATE THE GAME", NewerSave); break;
                default: Tell("CLOUD SAVE DAMAGED", "SAVE NOW REPLACES IT"); break;
            }
        }
        finally
        {
            End(CloudUi.On);
        }
    }

    /// <summary>Under the lock that was read last. Its time is the copy's name: machines know by it which one they have answered about, and which came later.</summary>
    /// <param name="replaced">The copy that is there now. Another machine's clock may have been ahead.</param>
    private async Task<OnlineError> Upload(CloudSnapshot snapshot, CloudSnapshot? replaced)
    {
        snapshot.savedUtcTicks = Math.Max(Clock.UtcNow.Ticks, Math.Max(Number(AgreedTicksKey), replaced?.savedUtcTicks ?? 0) + 1);
        var document = CloudSyncRules.Write(snapshot);
        if (document.Length > CloudSyncRules.MaxChars)
        {
            Log.Warn($"[CloudSync] save too large to upload ({document.Length} chars)");
            return OnlineError.BadRequest;
        }

        // What the player does while it is on its way isn't in it.
        var sent = BuildLocal(flush: false);
        var written = await Wait.For(this, Online.Saves.Write(CloudKey, document, _writeLock), NetTimeout);
        if (!written.Ok)
        {
            _unheard = (CloudSyncRules.ContentHash(snapshot), sent);
            Log.Info($"[CloudSync] upload failed: {written.Error}");
            return written.Error;
        }

        _writeLock = written.Value;
        HasArrived(snapshot, sent);
        return OnlineError.None;
    }

    /// <param name="sent">What this machine had when it wrote the copy.</param>
    /// <param name="chosen">See <see cref="Agree"/>.</param>
    private static void HasArrived(CloudSnapshot cloud, CloudSnapshot sent, CloudSnapshot? chosen = null)
    {
        // What was offered has made room for it.
        (_unheard, _offer) = (null, null);
        using var one = Preferences.Together();
        Preferences.Set(LastSavedKey, Text(Clock.UtcNow.Ticks));
        Agree(cloud, sent, chosen);
    }

    /// <summary>This machine and the service have the same.</summary>
    /// <param name="chosen">Whose choices this machine has, if they aren't those of the copy yet.</param>
    private static void Agree(CloudSnapshot cloud, CloudSnapshot local, CloudSnapshot? chosen = null)
    {
        Preferences.Set(LastHashKey, CloudSyncRules.ContentHash(local));
        Preferences.Set(AgreedProgressKey, $"{Played(local)}|{CloudSyncRules.PerksOf(local)}|{CloudSyncRules.ChoicesOf(chosen ?? cloud)}");
        Preferences.Set(AgreedTicksKey, Text(cloud.savedUtcTicks));
    }

    /// <summary>Earlier versions wrote his rank before it.</summary>
    private static bool HasNotPlayedSince(CloudSnapshot local) => $" {Agreed(0)}".EndsWith($" {Played(local)}", StringComparison.Ordinal);

    /// <summary>Another machine has the same and more. Rewards that were taken here meanwhile lie in its copy, too.</summary>
    private static bool HasGoneOnElsewhere(CloudSnapshot local, CloudSnapshot cloud) =>
        HasNotPlayedSince(local) && (CloudSyncRules.PlayedOf(local), local.progress.xp, CloudSyncRules.PrizesOf(local)).CompareTo((CloudSyncRules.PlayedOf(cloud), cloud.progress.xp, CloudSyncRules.PrizesOf(cloud))) < 0;

    /// <param name="part">0 for the progress, 1 for the perks, 2 for what else was chosen. Empty when nothing was agreed on.</param>
    private static string Agreed(int part) => Preferences.GetString(AgreedProgressKey).Split('|') is var parts && part < parts.Length ? parts[part] : "";

    private static string Played(CloudSnapshot snapshot)
    {
        var (xp, waves, runs) = CloudSyncRules.PlayedOf(snapshot);
        return string.Create(CultureInfo.InvariantCulture, $"{xp} {waves} {runs}");
    }

    /// <summary>Than what this machine and the service agreed on last: its owner has gone back to an earlier copy of all that it keeps, and nobody has chosen anything there since.</summary>
    private static bool IsOlder(CloudSnapshot cloud) => cloud.savedUtcTicks < Number(AgreedTicksKey);

    private static bool IsAnswered(CloudSnapshot cloud) => Preferences.GetString(DeclinedKey) == Text(cloud.savedUtcTicks);

    /// <summary>Somebody may be able to read it one day.</summary>
    private static bool KeepUnreadable(string text, CloudRead why)
    {
        Log.Warn($"[CloudSync] cloud copy unreadable ({why}): kept aside, and replaced");
        return WriteFile($"unreadable_{Sha256(text)[..8]}.json", text);
    }

    private static string Ranks(CloudSnapshot local, CloudSnapshot cloud) => $"CLOUD {CloudSyncRules.LevelText(cloud.progress)}  ·  THIS {Here} {CloudSyncRules.LevelText(local.progress)}";

    private static void AskRestore(CloudSnapshot local, CloudSnapshot cloud, bool offered)
    {
        if (GameSession.I.Exists()) return;
        ConfirmDialog.Ask(offered ? "CLOUD SAVE FOUND" : "RESTORE?", $"{Ranks(local, cloud)}\nGAME RESTARTS  ·  {Here} SAVE BACKED UP", "RESTORE", offered ? "KEEP" : "CANCEL", () => I.DoRestore(cloud), !offered ? null : () =>
        {
            Preferences.Set(DeclinedKey, Text(cloud.savedUtcTicks));
            // He goes his own way from here on, also before he has played.
            Preferences.Delete(AgreedProgressKey);
            Preferences.Flush();
        }, danger: true);
    }

    /// <param name="ownChoices">Nobody was asked, so what was chosen anew here alone stays.</param>
    private async void DoRestore(CloudSnapshot cloud, bool ownChoices = false)
    {
        // What the game does by itself ends first: he has answered, and nothing would tell him that he wasn't heard.
        while (Busy && !Restarts) await Wait.Frame(this);
        if (!MayRestart)
        {
            if (ownChoices) Request(RetrySeconds);
            else Tell("TRY AGAIN LATER", "LEAVE THE ONLINE MATCH FIRST");
            return;
        }

        if (!Begin(CloudUi.Syncing)) return;
        var staged = false;
        try
        {
            var (local, merged, isThere) = JoinLocal(cloud, ownChoices);
            // What this machine adds to the copy goes back at once, so that no other one waits for it.
            if (!isThere && await Wait.For(this, Upload(merged, cloud), LongestSync) == OnlineError.None)
            {
                cloud = merged;
                // What was chosen elsewhere comes here with the next start, and if that has to wait, it mustn't count as undone here.
                Agree(cloud, local, chosen: local);
                // On a slow line he may have chosen something meanwhile.
                (_, merged, isThere) = JoinLocal(cloud, ownChoices);
            }

            // On a slow line he may have gone into a match meanwhile. What he wins there would be gone at the next start.
            if (!MayRestart)
            {
                Request(RetrySeconds);
                return;
            }

            staged = Stage(merged, local, answered: cloud.savedUtcTicks);
            if (staged && isThere)
            {
                using var one = Preferences.Together();
                Preferences.Set(DeclinedKey, Text(cloud.savedUtcTicks));
                Agree(cloud, merged);
            }
        }
        finally
        {
            if (!staged) End(CloudUi.On);
            (Restarts, _looksUntil) = (staged, 0);
        }

        if (staged) TellOfRestart();
        else Tell("NOT RESTORED", "FREE SOME SPACE");
    }

    /// <returns>This machine's progress, the copy with what this machine adds to it, and whether that is nothing.</returns>
    private static (CloudSnapshot Local, CloudSnapshot Merged, bool IsThere) JoinLocal(CloudSnapshot cloud, bool ownChoices)
    {
        var local = BuildLocal(flush: true);
        var merged = CloudSyncRules.Merge(cloud, local)!;
        ToldDeeds.MergeCloud(merged.prefs, local.prefs);
        if (ownChoices) CloudSyncRules.MergePerks(merged, local, Agreed(1));
        CloudSyncRules.MergeChoices(merged, local, Agreed(2), asked: !ownChoices);
        return (local, merged, CloudSyncRules.ContentHash(merged) == CloudSyncRules.ContentHash(cloud));
    }

    /// <summary>The next start has another progress: nothing may come in its way.</summary>
    private async void TellOfRestart()
    {
        // The room that he is on his way to would take him into a match, and what he won there would be gone at the next start.
        if (NetSession.I.Live() is { Busy: true } or { WaitsForNextMatch: true }) NetSession.I!.EndLobby();
        // He finishes the word that he types. An open question gives way: the restart would undo what he answers now.
        await Wait.Until(this, static () => !MenuScreen.IsTyping && !ConfirmDialog.Answering);
        ConfirmDialog.Notice("PROGRESS RESTORED", "GAME RESTARTS NOW", "OK", Relaunch);
    }

    /// <summary>What a restore has replaced comes back as it was, and what there is now takes its place.</summary>
    public static void BringBack()
    {
        if (Busy || GameSession.I.Exists()) return;
        if (CloudSyncRules.TryRead(Preferences.GetString(BackupKey), out var before, out _) != CloudRead.Ok) return;
        var local = BuildLocal(flush: true);
        ConfirmDialog.Ask("BRING IT BACK?", $"BACKED UP {CloudSyncRules.LevelText(before!.progress)}  ·  NOW {CloudSyncRules.LevelText(local.progress)}\nGAME RESTARTS  ·  {Here} SAVE BACKED UP", "BRING BACK", "CANCEL", () => I.DoBringBack(before), null, danger: true);
    }

    private async void DoBringBack(CloudSnapshot before)
    {
        // As with a restore, he has answered.
        while (Busy && !Restarts) await Wait.Frame(this);
        if (!MayRestart)
        {
            Tell("TRY AGAIN LATER", "LEAVE THE ONLINE MATCH FIRST");
            return;
        }

        if (!Begin(_ui)) return;
        // Gifts aren't taken back: nobody would pay them again.
        var now = BuildLocal(flush: true);
        GiftReceipts.MergeCloud(before.prefs, now.prefs);
        ToldDeeds.MergeCloud(before.prefs, now.prefs);
        CloudSyncRules.MergeChoices(before, now, "", asked: true);
        Restarts = Stage(before, now, answered: Number(AgreedTicksKey));
        if (Restarts)
        {
            TellOfRestart();
            return;
        }

        End(_ui);
        Tell("NOT RESTORED", "FREE SOME SPACE");
    }

    private static void AskReplaceCloud(CloudSnapshot local, CloudSnapshot cloud)
    {
        if (GameSession.I.Exists()) return;
        ConfirmDialog.WhenFree(() => ConfirmDialog.Ask("REPLACE CLOUD SAVE?", Ranks(local, cloud), "REPLACE", "CANCEL", () => I.ReplaceFlow(cloud), null, danger: true));
    }

    /// <summary>The better copy is kept here before a worse one takes its place there.</summary>
    private async void ReplaceFlow(CloudSnapshot cloud)
    {
        while (Busy && !Restarts) await Wait.Frame(this);
        if (!Begin(CloudUi.Syncing)) return;
        var written = OnlineError.RequestTimedOut;
        try
        {
            Preferences.Set(BackupKey, CloudSyncRules.Write(cloud));
            if (!Preferences.Flush(toDisk: true))
            {
                Tell("NOT SAVED", "FREE SOME SPACE");
                return;
            }

            var local = BuildLocal(flush: true);
            // Whoever was blocked there stays so, here and on the machine that wrote it.
            CloudSyncRules.MergeChoices(local, cloud, Agreed(2), asked: true);
            ApplyPerMap(local);
            written = await Wait.For(this, Upload(local, cloud), LongestSync);
            if (written != OnlineError.Conflict) Tell(written == OnlineError.None ? "SAVED" : "NOT SAVED", written == OnlineError.None ? "" : Help(written));
        }
        finally
        {
            End(CloudUi.On);
        }

        // Another machine has written since the question: it is asked anew, with what is there now.
        if (written == OnlineError.Conflict) SyncFlow(user: true);
    }
}
