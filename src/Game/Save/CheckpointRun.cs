namespace Quellor;

/// <summary>
/// A run that begins later than at wave 1: armed by the menu, taken by the next match, and asked by everybody who pays or records. What it
/// answers holds for the match that is being played, and says "a usual run" in the menu.
/// </summary>
public static class CheckpointRun
{
    private static (string mapId, int card, bool coop) _armed = ("", 0, false);

    /// <summary>Whose state this is.</summary>
    private static GameSession? _session;

    private static CheckpointRules.RunState _run;

    /// <summary>It began here and now: whoever comes in gets the kit for it.</summary>
    private static bool _isNew;

    private static int _unlocked;

    /// <summary>The run began at a checkpoint, or beyond wave 100.</summary>
    public static bool Active => IsCurrent && _run.IsLate;

    public static int StartWave => Active ? _run.startWave : 1;

    public static bool Nightmare => Active && NightmareRules.IsStart(_run.startWave);

    /// <summary>The card that it was begun with; 0 for a usual run.</summary>
    public static int Checkpoint => Nightmare ? NightmareRules.FinalWave : CheckpointRules.CheckpointOfStart(StartWave);

    /// <summary>Host: nobody has helped since the run began.</summary>
    public static bool SoloAllAlong => IsCurrent && Net.IsServer && _run.soloAllAlong;

    /// <summary>The highest card that this run has opened.</summary>
    public static int UnlockedThisRun => IsCurrent ? _unlocked : 0;

    private static bool IsCurrent => _session.Exists() && ReferenceEquals(_session, GameSession.I);

    public static bool IsCard(int wave) => CheckpointRules.IsCheckpoint(wave) || wave == NightmareRules.FinalWave;

    /// <summary>What a card brings along, on a map.</summary>
    public static int CardCash(int card, MapInfo? map) => card == NightmareRules.FinalWave ? NightmareRules.StartCash : CheckpointRules.StartCash(card, map?.startCash ?? 0);

    /// <summary>The next match on this map, played alone, begins behind this card.</summary>
    public static void Arm(string mapId, int card)
    {
        if (!IsCard(card)) return;
        _armed = (mapId, card, false);
        Log.Info($"[Checkpoints] armed: {mapId} wave {card} (starts at {CheckpointRules.StartWave(card)})");
    }

    /// <summary>With a partner there is no start beyond wave 100.</summary>
    public static void ArmCoop(string mapId, int checkpoint)
    {
        if (!CheckpointRules.IsCheckpoint(checkpoint)) return;
        _armed = (mapId, checkpoint, true);
        Log.Info($"[Checkpoints] armed for CO-OP: {mapId} wave {checkpoint} (both players start at {CheckpointRules.StartWave(checkpoint)})");
    }

    public static void Disarm() => _armed = ("", 0, false);

    /// <summary>A run that was begun at a card begins there again. In a room it does so for one or two: a partner may come or go while the map loads.</summary>
    public static void RearmForRestart()
    {
        if (!Active || !Net.IsServer || MapCatalog.Current is not { } map) return;
        if (NetSession.I.Live() is { Kind: SessionKind.LanHost or SessionKind.OnlineHost }) ArmCoop(map.id, Checkpoint);
        else Arm(map.id, Checkpoint);
    }

    /// <summary>Host: money for whoever joins a run that has just begun at a card.</summary>
    public static bool ServerPackage(MapInfo? map, out int cash)
    {
        cash = Active && _isNew ? CardCash(Checkpoint, map) : 0;
        return cash > 0;
    }

    public static float FirstBreakSeconds(float usual) => CheckpointRules.FirstBreak(usual, Active && _isNew);

    /// <summary>Host: from now on the run opens nothing any more.</summary>
    public static void PartnerJoined()
    {
        if (!SoloAllAlong) return;
        _run = _run with { soloAllAlong = false };
        Log.Info("[Checkpoints] a partner joined: this run can no longer unlock a checkpoint");
    }

    /// <summary>A wave was cleared: it may open its card, on the host's own map page.</summary>
    public static void WaveCleared(int wave)
    {
        if (!IsCurrent || !Net.IsServer) return;
        if (Net.HasRemotePeers) PartnerJoined();
        var scene = Scenes.Active.Name;
        if (Nightmare) NightmareUnlocks.RecordWave(scene, wave);
        if (CheckpointRules.UnlockOnClear(wave, _run) is not (> 0 and var checkpoint) || !CheckpointUnlocks.Record(scene, checkpoint)) return;
        _unlocked = Math.Max(_unlocked, checkpoint);
        if (MapCatalog.Current is { } map) CheckpointUnlockCinematic.Play(map.id, checkpoint);
    }

    /// <summary>The squad got out of wave 100: whoever needed no partner for it may go beyond.</summary>
    public static void Extracted()
    {
        if (NightmareRules.UnlockOnClear(NightmareRules.FinalWave, SoloAllAlong, extracted: true) && NightmareUnlocks.Unlock(Scenes.Active.Name)) _unlocked = NightmareRules.FinalWave;
    }

    /// <summary>The card that this match begins with; 0 for none. It counts for one match only.</summary>
    internal static int TakeArmed(MapInfo? map)
    {
        var (mapId, card, coop) = _armed;
        Disarm();
        if (card == 0) return 0;
        if (map?.id == mapId && (MatchConfig.mode == MatchMode.Solo ? !Net.HasRemotePeers : coop)) return card;
        Log.Info($"[Checkpoints] The armed checkpoint ({mapId} {card}) does not fit this match: a usual run");
        return 0;
    }

    internal static void BeginNew(GameSession session, int startWave)
    {
        Begin(session, CheckpointRules.NewRun(startWave, MatchConfig.mode == MatchMode.Solo && !Net.HasRemotePeers), isNew: true);
        if (startWave > 1) Log.Info($"[Checkpoints] The run starts at wave {startWave}");
    }

    internal static void BeginResumed(GameSession session, RunSaveFile file)
    {
        Begin(session, CheckpointRules.Resumed(file, MatchConfig.mode == MatchMode.Coop || Net.HasRemotePeers), isNew: false);
        Log.Info($"[Checkpoints] resumed run: started at wave {_run.startWave}, solo all along {_run.soloAllAlong}");
    }

    internal static void BeginClient(GameSession session, int startWave)
    {
        Begin(session, CheckpointRules.NewRun(startWave, solo: false), isNew: false);
        if (startWave > 1) Log.Info($"[Checkpoints] co-op checkpoint run as the partner: starts at wave {startWave}");
    }

    internal static string? Encoded => IsCurrent && Net.IsServer ? CheckpointRules.Encode(_run) : null;

    private static void Begin(GameSession session, CheckpointRules.RunState run, bool isNew) => (_session, _run, _isNew, _unlocked) = (session, run, isNew, 0);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Disarm();
        (_session, _run, _isNew, _unlocked) = (null, default, false, 0);
    }
}
