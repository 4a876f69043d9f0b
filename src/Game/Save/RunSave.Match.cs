using System.Security.Cryptography;

namespace Quellor;

// From the menu into the match: which run the next match is.
public static partial class RunSave
{
    private const string KeyLedger = "zorvik.runsave.xpledger";

    private static RunSaveFile? _pending;

    /// <summary>Names the run from its first wave to its end, over all its saves; 0 while a guest hasn't heard it.</summary>
    public static ulong RunId { get; private set; }

    /// <summary>Host: what this match goes on from.</summary>
    public static RunSaveFile? Resumed { get; private set; }

    /// <summary>False also while a guest has yet to hear of his match, whatever he has played before.</summary>
    public static bool IsResume => Resumed is not null && RunSaveRuntime.I.Exists();

    public static bool ResumePending => _pending is not null;

    /// <summary>The next match on this map goes on with its saved run. False when there is none that can.</summary>
    public static bool BeginResume(string mapId)
    {
        CancelPending();
        Cache.Remove(mapId);
        LoadChecked(mapId, out _pending);
        return _pending is not null;
    }

    /// <summary>The next match is a new run from wave 1.</summary>
    public static void CancelPending()
    {
        _pending = null;
        CheckpointRun.Disarm();
    }

    /// <summary>A wave of a run pays its experience once, however often the run is played on from before it.</summary>
    public static bool ClaimWaveXp(int wave)
    {
        var ledger = Preferences.GetString(KeyLedger);
        if (!RunSaveRules.ClaimWave(ref ledger, RunId, wave)) return false;
        Preferences.Set(KeyLedger, ledger);
        return true;
    }

    /// <summary>What the player reads before he leaves, and whether he loses nothing by it. Between waves the run is saved first, so the words are true.</summary>
    /// <param name="usual">For a run that ends.</param>
    public static (string Words, bool LosesNothing) Quitting(string usual) => RunSaveRuntime.I.Live()?.Quitting(usual) ?? (usual, false);

    public static void OnLeavingMatch()
    {
        RunSaveRuntime.I.Live()?.OnLeaving();
        IsNotCutOff();
    }

    /// <summary>Every peer, before anybody is on the map.</summary>
    /// <param name="told">What the host says of the run; on the host, nothing yet.</param>
    internal static void MatchStarting(GameSession session, (ulong id, int startWave) told)
    {
        var map = MapCatalog.ForScene(Scenes.Active.Name);
        Resumed = Net.IsServer && map is not null && _pending?.mapId == map.id ? _pending : null;
        _pending = null;
        IsNotCutOff();
        _delivers = false;
        Delivered.Clear();
        var director = WaveDirector.I.Live();
        if (Net.IsClientOnly)
        {
            RunId = told.id;
            CheckpointRun.BeginClient(session, told.startWave);
        }
        else if (Resumed is { } file)
        {
            RunId = file.runId;
            SquadTally.Restore(file);
            if (director is not null) director.startWave = file.wavesCleared + 1;
            CheckpointRun.BeginResumed(session, file);
            PutHostBuildBack(session, file.Player(0));
            Log.Info($"[RunSave] Resuming {file.mapId} after wave {file.wavesCleared}");
        }
        else
        {
            RunId = NewRunId();
            var startWave = CheckpointRules.StartWave(CheckpointRun.TakeArmed(map));
            if (director is not null && startWave > 1) director.startWave = startWave;
            CheckpointRun.BeginNew(session, startWave);
        }

        new SceneObject("[RunSave]", session.Transform).Add<RunSaveRuntime>().Begin(session, map, Resumed);
    }

    internal static ulong NewRunId() => Math.Max(1, BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(sizeof(ulong))));

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Providers.Clear();
        Delivered.Clear();
        Cache.Clear();
        Notices.Clear();
        Troubles.Clear();
        (_store, _pending, Resumed, RunId, _delivers) = (null, null, null, 0, false);
    }
}
