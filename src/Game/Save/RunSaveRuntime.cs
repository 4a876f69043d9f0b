namespace Quellor;

/// <summary>
/// Keeps the run of this match on the host's disk: after each cleared wave, in the break, when the player leaves, and at the start of a wave if he
/// may leave in the middle of it. A run that was saved is put back by the same component; see Restoring.
/// </summary>
[Order(update: 60)]
public sealed partial class RunSaveRuntime : Component
{
    /// <summary>Seconds: until then everybody has been paid and stands again.</summary>
    private const float SaveDelay = 0.35f;

    private GameSession _session = null!;
    private MapInfo? _map;

    /// <summary>Also once the host is gone: what waits on this disk are runs of the player's own.</summary>
    private bool _isGuest;

    private RunSaveRules.ResumeState _pass = RunSaveRules.NewRunState;

    /// <summary>The run has a file that is as new as it may be.</summary>
    private bool _hasFile;

    private bool _ended;

    /// <summary>A wave was cleared in this match.</summary>
    private bool _anyCleared;

    private uint _seq;
    private float _saveAt = -1f;
    private Why _saveWhy;

    /// <summary>The run as it lies on the disk, and since when.</summary>
    private RunSaveFile? _held;

    private float _heldAt;

    /// <summary>What a save is for.</summary>
    private enum Why { WaveEnd, Break, WaveStart, Leave, PartnerKit }

    public static RunSaveRuntime? I { get; private set; }

    internal static bool BetweenWaves => WaveDirector.I.Live() is { Phase: WavePhase.WaveComplete or WavePhase.Intermission };

    /// <summary>With a partner a later start is for one evening.</summary>
    internal static bool IsNeverSaved => MatchConfig.mode == MatchMode.Coop && CheckpointRun.Active;

    private bool CanSave =>
        !_ended && !_failed && !_restoring && _map is not null && _session.Exists() && !_session.IsGameOver
        && NetworkManager.Current is { IsListening: true, IsServer: true, ShuttingDown: false }
        && !IsNeverSaved && WaveDirector.I.Live() is { WavesCleared: > 0, Extracted: false } && HostPlayer.Exists();

    private PlayerCombat? HostPlayer => _session.players.Find(static player => player.Exists() && OwnerOf(player) == 0);

    internal void Begin(GameSession session, MapInfo? map, RunSaveFile? resumed)
    {
        // Who repeats the first lesson neither saves it nor loses a run for it.
        (I, _session, _map, _isGuest, _ended) = (this, session, map, Net.IsClientOnly, TutorialState.Replay);
        if (resumed is not null) BeginRestoring(resumed);
        WaveDirector.PhaseChanged.Listen(this, OnPhase);
        GameSession.Joined.Listen(this, OnJoined);
        GameSession.Left.Listen(this, OnLeft);
    }

    /// <summary>Belongs into the same write as what the run has brought. Its file may go once that is done.</summary>
    internal void MarkEnded()
    {
        if (!_ended && !_failed && !_isGuest) RunSave.MarkEnded(RunSave.RunId);
    }

    /// <summary>The run is over and can't be gone on with.</summary>
    internal void End()
    {
        if (_ended || _isGuest) return;
        (_ended, _hasFile, _held, _saveAt) = (true, false, null, -1f);
        RunSave.IsNotCutOff();
        if (_map is not null && !_failed) RunSave.MarkEndedAndDelete(_map.id, RunSave.RunId);
    }

    protected override void OnUpdate()
    {
        if (_ended) return;
        if (_isGuest)
        {
            TickGuest();
            return;
        }

        if (_session.IsGameOver)
        {
            End();
            return;
        }

        TickPartner();
        if (_resumed is not null) TickRestoring();
        TickSquads();
        if (_saveAt >= 0f && Clock.UnscaledTime >= _saveAt)
        {
            _saveAt = -1f;
            var saved = Save(_saveWhy);
            if (_saveWhy == Why.WaveEnd) WaveEndSaved(saved);
        }

        TickLeaving();
    }

    /// <summary>The window is closed or the game goes to the background. The session still runs.</summary>
    protected override void OnQuit() => OnLeaving();

    protected override void OnPause(bool paused)
    {
        if (paused) OnLeaving();
    }

    /// <summary>A call or a notification on a phone: the system may end the game behind it without another word.</summary>
    protected override void OnFocus(bool focused)
    {
        if (!focused && Device.IsMobile) OnLeaving();
    }

    protected override void OnDestroyed()
    {
        if (I == this) I = null;
    }

    private static ulong OwnerOf(PlayerCombat player) => player.Object.Get<NetworkObject>()?.OwnerId ?? 0;

    private void OnPhase(WavePhase phase)
    {
        if (_ended) return;
        if (_isGuest)
        {
            // Not before everybody has counted the wave.
            if (phase is WavePhase.Intermission or WavePhase.Active or WavePhase.WaveComplete) KitChanged();
            return;
        }

        switch (phase)
        {
            case WavePhase.WaveComplete:
                _anyCleared = true;
                _pass = RunSaveRules.WaveCleared(_pass);
                Schedule(Why.WaveEnd, SaveDelay);
                break;
            case WavePhase.Intermission when _hasFile:
                Schedule(Why.Break, SaveDelay);
                break;
            case WavePhase.Active:
                OnWaveBegins();
                break;
        }
    }

    /// <summary>With a pass the wave can be begun anew. Without one the run lasts only as long as the player stays.</summary>
    private void OnWaveBegins()
    {
        // A wave that follows at once comes before the save of the last one.
        var mayCreate = _saveAt >= 0f && _saveWhy == Why.WaveEnd;
        _saveAt = -1f;
        if (_pass.passes > 0)
        {
            if (_hasFile || mayCreate) Save(Why.WaveStart);
            return;
        }

        if (!_hasFile) return;
        RunSave.WouldBeCutOff(_map!.id, WaveDirector.I!.CurrentWave);
        RunSave.DeleteFile(_map.id);
        (_hasFile, _held) = (false, null);
    }

    /// <summary>The save of a cleared wave is never put off for a lesser one.</summary>
    private void Schedule(Why why, float delay)
    {
        if (_saveAt >= 0f && _saveWhy == Why.WaveEnd && why != Why.WaveEnd) return;
        (_saveAt, _saveWhy) = (Clock.UnscaledTime + delay, why);
    }

    /// <summary>False when nothing was to be saved, or the disk refused it.</summary>
    private bool Save(Why why)
    {
        if (!CanSave || (why == Why.WaveStart ? BetweenWaves : !BetweenWaves)) return false;
        if (Snapshot() is not { } file || !RunSave.Write(file)) return false;
        RunSave.IsNotCutOff();
        if (why != Why.WaveStart) ProgressionTracker.ReachedIsSaved();
        (_held, _heldAt, _hasFile) = (file, Clock.UnscaledTime, true);
        return true;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => I = null;
}
