namespace Quellor;

/// <summary>
/// Runs that wait for their player: one a map, saved between waves, deleted when the run ends. Menus ask <see cref="Peek"/> what there is,
/// call <see cref="BeginResume"/> and load the map; the match does the rest.
/// </summary>
public static partial class RunSave
{
    private const string FolderName = "RunSaves", KeyName = "run-key", KeyEnded = "zorvik.runsave.ended", RehearsalId = "rehearsal";

    private static readonly Dictionary<string, Summary?> Cache = [];
    private static readonly Queue<(string title, string body)> Notices = [];
    private static RunSaveStore? _store;

    /// <summary>Menus ask again and again for a file that can't be read just now. The log hears of each reason once.</summary>
    private static readonly HashSet<string> Troubles = [];

    /// <summary>What menus tell of a saved run.</summary>
    public sealed record Summary(string mapId, int wavesCleared, bool coop, float elapsed, DateTime savedUtc, string partner, int startWave, bool soloAllAlong);

    public static string Folder => DataFolder.At(FolderName);

    public static string GameVersion => RunSaveCodec.CleanText(Device.AppVersion);

    /// <summary>The run that waits on this map, or null.</summary>
    public static Summary? Peek(string? mapId)
    {
        if (string.IsNullOrEmpty(mapId)) return null;
        if (Cache.TryGetValue(mapId, out var known)) return known;
        var status = LoadChecked(mapId, out var file);
        var summary = file is null ? null : SummaryOf(file);
        // A file that only was busy is looked at again.
        if (status != RunSaveStatus.Unreadable) Cache[mapId] = summary;
        return summary;
    }

    /// <summary>What was judged may be judged in another way now.</summary>
    internal static void LookAgain() => Cache.Clear();

    /// <summary>Something to tell about saved runs that are gone, of all of them at once: new ones may wait in their places soon.</summary>
    public static bool TryTakeNotice(out string title, out string body)
    {
        TellOfCutOff();
        var any = Notices.TryDequeue(out var notice);
        (title, body) = any ? notice : ("", "");
        while (any && Notices.TryPeek(out var next) && next.title == title) body += $"\n{Notices.Dequeue().body}";
        return any;
    }

    /// <summary>A run that can go on here and now. One that never will is removed, and the player hears of it.</summary>
    internal static RunSaveStatus LoadChecked(string mapId, out RunSaveFile? file)
    {
        file = null;
        if (Store() is not { } store) return RunSaveStatus.Unreadable;
        var status = store.Load(mapId, out file);
        if (file is not null)
        {
            if (HasEnded(file.runId))
            {
                store.Delete(mapId);
                file = null;
                return RunSaveStatus.Missing;
            }

            if (!RunSaveRules.GameCompatible(file.gameVersion, GameVersion, RunSaveFormat.OldestGameVersion)) status = RunSaveStatus.IncompatibleGame;
            else if (MapCatalog.Get(mapId) is null) status = RunSaveStatus.UnknownMap;
            else if (int.TryParse(file.Section(RunSaveRules.BadgeSectionKey), out var badge) && badge < MapBadges.Level) status = RunSaveStatus.EarlierBadge;
        }

        if (status is RunSaveStatus.Ok or RunSaveStatus.Missing) return status;
        file = null;
        var why = store.LastError.Length > 0 ? $" ({store.LastError})" : "";
        if (status == RunSaveStatus.Unreadable)
        {
            WarnOnce($"[RunSave] The saved run on '{mapId}' can't be read just now{why}");
            return status;
        }

        Log.Warn($"[RunSave] The saved run on '{mapId}' was discarded: {status}{why}");
        store.GiveUp(mapId);
        if (RunSaveRules.NoticeBody(status, MapCatalog.Get(mapId)?.displayName, MapBadges.Level, Preferences.IsWhole) is { } body) Notices.Enqueue((RunSaveRules.NoticeTitle, body));
        return status;
    }

    /// <summary>False when the disk refused it; the run saved before is still there.</summary>
    internal static bool Write(RunSaveFile file)
    {
        Cache.Remove(file.mapId);
        if (Store() is not { } store) return false;
        if (store.Write(file)) return true;
        Log.Warn($"[RunSave] The run could not be saved: {store.LastError}");
        return false;
    }

    /// <summary>Does once all that saving takes, and leaves nothing behind.</summary>
    internal static void Rehearse(RunSaveFile file)
    {
        if (Store() is not { } store) return;
        file.mapId = RehearsalId;
        store.Write(file);
        store.Delete(RehearsalId);
    }

    /// <summary>The player has begun another run on this map. How far he had come in the one that waits is kept.</summary>
    internal static void GiveUp(MapInfo? map)
    {
        if (map is null) return;
        if (Peek(map.id) is { startWave: 1 } run) Profile.RecordWave(map.sceneName, RunSaveRules.ResumeWave(run.wavesCleared));
        DeleteFile(map.id);
    }

    internal static void DeleteFile(string? mapId)
    {
        if (string.IsNullOrEmpty(mapId)) return;
        Cache.Remove(mapId);
        if (Store() is { } store && !store.Delete(mapId)) Log.Warn($"[RunSave] The saved run on '{mapId}' could not be deleted: {store.LastError}");
    }

    internal static bool HasEnded(ulong runId) => RunSaveRules.HasEnded(Preferences.GetString(KeyEnded), runId);

    /// <summary>Copies of the run that turn up later are worth nothing.</summary>
    internal static void MarkEnded(ulong runId)
    {
        Preferences.Set(KeyEnded, RunSaveRules.MarkEnded(Preferences.GetString(KeyEnded), runId));
        Preferences.Flush();
    }

    internal static void MarkEndedAndDelete(string mapId, ulong runId)
    {
        MarkEnded(runId);
        DeleteFile(mapId);
    }

    private static Summary SummaryOf(RunSaveFile file)
    {
        var state = CheckpointRules.Resumed(file, coopNow: false);
        var savedUtc = file.savedAtUtcTicks > 0 && file.savedAtUtcTicks < DateTime.MaxValue.Ticks ? new DateTime(file.savedAtUtcTicks, DateTimeKind.Utc) : default;
        return new Summary(file.mapId, file.wavesCleared, file.IsCoop, file.elapsed, savedUtc, file.Player(1)?.callsign ?? "", state.startWave, state.soloAllAlong);
    }

    /// <summary>
    /// Null while the key or the signatures can't be had: without them no file can be judged, and none written that would count later. The runs
    /// that wait stay as they are until the next start.
    /// </summary>
    private static RunSaveStore? Store()
    {
        if (DataFolder.Trouble == DataFolder.NotRead) return null;
        if (_store is not null) return _store;
        try
        {
            var key = UserVault.Key(KeyName, static key => new RunSaveStore(Folder, new RunSaveSigner(key)).HasOwn(), out var isNew);
            if (isNew)
            {
                RunSaveSigner.ForgetAll();
                Log.Info("[RunSave] Saved runs are signed on this install from now on");
            }

            return _store = new RunSaveStore(Folder, new RunSaveSigner(key));
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            WarnOnce($"[RunSave] Saved runs can't be used just now: {fault.Message}");
            return null;
        }
    }

    private static void WarnOnce(string trouble)
    {
        if (Troubles.Add(trouble)) Log.Warn(trouble);
    }
}
