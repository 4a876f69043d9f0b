namespace Quellor;

/// <summary>
/// Deletes the player: from every service that knows him, then from this machine. Once begun it goes on after a crash, and nothing that still remembers him
/// can write him down again: services are out of reach, and the folder is marked as gone.
/// </summary>
public sealed class PrivacyData : Component
{
    private const string BegunKey = "quellor.privacy.begun";
    private const float StepSeconds = 15f;

    private static PrivacyData? _inst;

    /// <summary>Who is asked to forget him. The game itself has no services any more.</summary>
    private static OnlineServices? _asked;

    private Action<string>? _done;

    public static bool Busy { get; private set; }

    /// <summary>His host begins the next match, at any moment.</summary>
    private static bool IsInLobby => Net.IsClientOnly || NetSession.I.Live() is { WaitsForNextMatch: true };

    /// <param name="done">Told what is left, and where; nothing when all is gone. The game has to begin anew then.</param>
    public static void DeleteEverything(Action<string>? done)
    {
        if (Busy) return;
        Busy = true;
        Preferences.Set(BegunKey, 1);
        Preferences.Flush(toDisk: true);
        Withhold();
        _inst = _inst.Live() ?? Services.Create<PrivacyData>();
        _inst._done = done;
        _inst.Forget();
    }

    /// <summary>The folder stays marked until the next start has looked through it.</summary>
    public static void RestartFresh() => Device.Restart();

    /// <summary>Before anybody could sign in as somebody whom the service has just forgotten.</summary>
    [LoadHook(LoadPhase.BeforeFirstScene, -100)]
    internal static void Withhold()
    {
        if (_asked is not null || Preferences.GetInt(BegunKey) == 0) return;
        _asked = Online.All;
        Online.Use(AbsentServices.Make());
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void RegisterRest() =>
        HubPopups.Add(-1, static () => !Busy && Preferences.GetInt(BegunKey) != 0, static () => DeleteEverything(ShowResult), must: true);

    /// <summary>Whoever runs the service says what he keeps. The game itself sends nothing to anybody.</summary>
    public static void OpenPolicy() => Device.OpenPage(UpdateHub.Said.Privacy);

    public static void Ask()
    {
        if (Busy) return;
        // He is one player on all of them, and may only want to empty an old machine.
        var others = Online.Accounts.KnownAt().Length > 0 ? "\nMACHINES THAT SHARE YOUR PROGRESS LOSE YOUR ONLINE ACCOUNT, TOO" : "";
        ConfirmDialog.Ask("DELETE MY DATA?", $"ALL PROGRESS, SETTINGS AND CO-OP ID\nCANNOT BE UNDONE{others}", "DELETE", "CANCEL", static () => DeleteEverything(ShowResult), null, danger: true);
    }

    private static void ShowResult(string left)
    {
        ConfirmDialog.Notice("DATA DELETED", left, "RESTART", RestartFresh);
        MenuScreen.SettleUnread();
    }

    private async void Forget()
    {
        var left = new List<string>();
        foreach (var place in _asked!.Accounts.KnownAt())
        {
            var forgotten = await Wait.For(this, _asked.Accounts.DeleteAt(place), StepSeconds);
            if (forgotten.Ok) continue;
            Log.Warn($"[PrivacyData] A service hasn't deleted the player: {forgotten.Error}");
            left.Add(place);
        }

        // Whoever didn't wait may play by now, or be about to: a question would disturb his match, or be lost on the way there. Nor does it take the place of another one.
        await Wait.Until(this, static () => !NetSession.InMatch && Scenes.Pending is null && !IsInLobby && ConfirmDialog.MayAsk);
        if (left.Count == 0)
        {
            Wipe("");
            return;
        }

        var where = string.Join(", ", left).ToUpperInvariant();
        ConfirmDialog.AskBack("ONLINE DATA NOT DELETED", $"NO ANSWER FROM {where}\nYOUR NAME, SAVE AND SCORES ARE STILL THERE. ONLY THIS MACHINE CAN HAVE THEM DELETED.", "TRY AGAIN", "DELETE ONLY HERE", Forget, () => Wipe($"STILL AT {where}: NAME, SAVE, SCORES"), Cancel);
    }

    private void Wipe(string left)
    {
        Log.Info("[PrivacyData] local data deleted");
        CrashReport.DeleteLocalLogs(stopForSession: true);
        if (!DataFolder.Erase()) Tell("FILES IN USE ARE DELETED ON RESTART");
        if (DataFolder.HasOthers) Tell("A SECOND COPY OF THE GAME HAS ITS OWN DATA. DELETE IT THERE, TOO.");
        Busy = false;
        _done?.Invoke(left);

        void Tell(string more) => left += left.Length > 0 ? $"\n{more}" : more;
    }

    /// <summary>He keeps what is here. Where he was forgotten already, he is somebody new.</summary>
    private static void Cancel()
    {
        Preferences.Delete(BegunKey);
        Preferences.Flush(toDisk: true);
        Online.Use(_asked!);
        (_asked, Busy) = (null, false);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _asked, Busy) = (null, null, false);
}
