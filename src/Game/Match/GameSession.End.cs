namespace Quellor;

// The run ends when nobody stands; then the report, and what the player chooses there.
public sealed partial class GameSession
{
    private const string MenuScene = "MainMenu";
    private const float OverrunSlowMo = 0.35f;
    private const float OverrunSlowMoSeconds = 0.8f;

    /// <summary>
    /// Seconds in which a guest has heard of all that a victory brings. Then it is booked: nobody loses it who doesn't stay for the report. The host
    /// knows at once, and until he has booked it, the run can still be gone on with.
    /// </summary>
    private const float BookedAfter = 1f;

    private GameOverPanel? _gameOverPanel;
    private bool _gameOverShown;
    private float _slowMoUntil = -1f;
    private RunSummary? _summary;
    private float _wonFor;
    private bool _wantsReport;

    /// <summary>Real seconds that a partner has for his report before the host's choice takes it from him.</summary>
    private const double ReadsFor = 5;

    /// <summary>By then whoever fell with his squad has seen the film of it, even if the host has skipped his own.</summary>
    private double _readableAt;

    /// <summary>Host: his partner went when all was decided, or decided it by that, before there was a report to say so.</summary>
    private bool _leftAfterEnd;

    /// <summary>Seconds. A run that ends so soon after a partner has gone is lost by that: nobody else was on his feet.</summary>
    private const float EndsWithHim = 0.5f;

    /// <summary>Host: when his partner went.</summary>
    private float _partnerWentAt = float.NegativeInfinity;

    /// <summary>Host: whose last film is over, and since when.</summary>
    private readonly Dictionary<ulong, double> _reporting = [];

    /// <summary>The frame in which the end last waited for a wave that was just being cleared.</summary>
    private long _wipeYieldFrame = -10;

    private static readonly RemoteCall<GameSession, bool> ReportWanted = new(SendTo.Host, static (session, _) =>
    {
        if (!session.IsDecided) return;
        session._reporting.TryAdd(RemoteCall.Caller, Clock.RealTime);
        session.ServerEndRun();
    }, right: CallRight.Anyone);

    /// <summary>Host: the run was won.</summary>
    public void ServerEndRun()
    {
        if (IsServer && IsSpawned) _gameOver.Value = true;
    }

    /// <summary>A guest has read his report and is on his way to the menu.</summary>
    public bool IsLeavingReport => _gameOverPanel.Live() is { IsLeaving: true };

    /// <summary>
    /// The squad is out, and this player has seen enough of it. The first one ends the run for everybody; whose film still plays has his report
    /// after it.
    /// </summary>
    public void WantReport()
    {
        if (_wantsReport || !IsSpawned) return;
        _wantsReport = true;
        ReportWanted.Send(this, true);
    }

    /// <summary>Guest: the host is gone. Whoever has won with him reads of it all the same.</summary>
    /// <param name="why">What became of the host.</param>
    /// <returns>False when the run wasn't won.</returns>
    public bool ReportWithoutHost(string why)
    {
        BookVictory();
        if (_summary is not { extracted: true }) return false;
        ShowGameOver(lateJoin: false);
        _gameOverPanel.Live()?.HostIsGone(why);
        return true;
    }

    public void Leave()
    {
        CloseRun();
        NetSession.Ensure().LeaveToMenu(MenuScene);
    }

    /// <summary>The host picks another map. His room stays open: a partner waits in their lobby, or comes in there if he has waited outside, and needs no new code.</summary>
    private void ChangeMap()
    {
        MainMenu.PendingMapSelect = _gameOverPanel.Live()?.NextMap?.id ?? MapCatalog.ForScene(Scenes.Active.Name)?.id ?? MatchConfig.mapId;
        if (!Net.HasRemotePeers && !HostPage.Hosting)
        {
            Leave();
            return;
        }

        CloseRun();
        NetSession.Ensure().BackToLobby();
    }

    private void CloseRun()
    {
        BookVictory();
        RunSave.OnLeavingMatch();
        TimeScale.ReleaseAll();
    }

    /// <summary>The same map again, for everybody.</summary>
    public void Restart()
    {
        BookVictory();
        CheckpointRun.RearmForRestart();
        TutorialState.PlayOn();
        TimeScale.ReleaseAll();
        if (Net.IsRunning && Net.IsServer) NetSession.Ensure().LoadMatch(Scenes.Active.Name);
        else Scenes.Load(Scenes.Active.Name);
    }

    /// <summary>Somebody but this one keeps the run going: he is on his feet, or about to get up by himself.</summary>
    public static bool OthersStand(Health own)
    {
        foreach (var body in Combatant.PlayerSide)
            if (!body.isHired && body.health.Live() is { } health && !ReferenceEquals(health, own) && Stands(body, health)) return true;
        return false;
    }

    private static bool Stands(Combatant body, Health health) => health.IsAlive || (health.IsDowned && body.Object.Get<Downable>() is { HasPendingSelfRevive: true });

    private void ServerCheckMatch()
    {
        var (members, standing) = (0, 0);
        foreach (var body in Combatant.PlayerSide)
        {
            if (body.isHired || body.health.Live() is not { } health) continue;
            members++;
            if (Stands(body, health)) standing++;
        }

        var (humans, dead) = (0, 0);
        foreach (var player in players)
        {
            if (!player.Exists() || player.health.Live() is not { } health) continue;
            humans++;
            if (health.IsDead) dead++;
        }

        if (!(members > 0 && standing == 0) && !(humans > 0 && dead == humans)) return;
        if (Clock.Time < _holdsOutUntil && PartnerLoads) return;

        // Who falls together with the wave's last enemy has won that wave.
        if (WaveDirector.I.Live() is { WaveClearDue: true } && Clock.Frame != _wipeYieldFrame + 1)
        {
            _wipeYieldFrame = Clock.Frame;
            return;
        }

        _leftAfterEnd |= Clock.Time - _partnerWentAt < EndsWithHim;
        _gameOver.Value = true;
    }

    private void OnGameOver(bool before, bool now)
    {
        if (!now) return;
        ShowReport();
        if (IsServer) NetSession.I.Live()?.LockRoomAtGameOver();
    }

    /// <summary>Not into a film that leads there. Whoever has seen all of it needs no word of a host whose line is dead.</summary>
    private void ShowReport()
    {
        if ((IsGameOver || _wantsReport) && !_gameOverShown && !GameOverPanel.HoldForCamera) ShowGameOver(lateJoin: false);
    }

    private void ShowGameOver(bool lateJoin)
    {
        if (_gameOverShown) return;
        _gameOverShown = true;
        if (lateJoin && Net.IsClientOnly)
        {
            CloseMenusForNotice();
            NetSession.I.Live()?.ShowMatchOver();
            return;
        }

        EndPause();
        ConfirmDialog.CloseAll();
        LockCursor(false);
        FreezeLocal(true);
        if (IsServer)
        {
            DamageShare.FlushAll();
            Log.Info($"[Match] {CombatStats.Summary}");
        }

        _gameOverPanel = GameOverPanel.Create(Transform);
        _gameOverPanel.Show(Book(lateJoin), Net.IsServer, skipBeat: lateJoin || GameOverPanel.Film);
        if (_leftAfterEnd) _gameOverPanel.PartnerIsGone();
        _readableAt = Clock.RealTime + GameOverCinematic.ReportAt;
        if (Net.IsClientOnly || Net.HasRemotePeers || lateJoin || WaveDirector.I.Live() is { Extracted: true } || GameSettings.Cinematics == GameSettings.CinematicsOff) return;
        TimeScale.Hold(this, OverrunSlowMo);
        _slowMoUntil = Clock.UnscaledTime + OverrunSlowMoSeconds;
    }

    /// <summary>
    /// Won, and not in the books yet. A film may hold the report back long after the partner has ended the run. Whoever still loaded the map then has won nothing.
    /// </summary>
    private bool IsWonAndOpen => _summary is null && !_gameOverShown && ProgressionTracker.I.Exists() && WaveDirector.I.Live() is { Extracted: true };

    private void TickVictory()
    {
        if (IsWonAndOpen && (IsServer || (_wonFor += Clock.Delta) >= BookedAfter)) BookVictory();
    }

    /// <summary>Also for whoever doesn't stay, or loses the host, the moment he is out.</summary>
    private void BookVictory()
    {
        if (IsWonAndOpen) Book(lateJoin: false);
    }

    /// <summary>Writes the run into the player's books, once. Whenever the game breaks off, either all of it stands there or the run goes on.</summary>
    private RunSummary Book(bool lateJoin)
    {
        if (_summary is not null) return _summary;
        using (Preferences.Together())
        {
            _summary = BuildSummary();
            ClimbRecords.Stamp(_summary, Scenes.Active.Name, lateJoin || ProgressionTracker.I.Live() is { WasThere: false });
            StoreGamesServices.RunEnded(_summary, lateJoin || ProgressionTracker.I.Live() is { CameLate: true });
            RunSaveRuntime.I.Live()?.MarkEnded();
        }

        RunSaveRuntime.I.Live()?.End();
        return _summary;
    }

    private static RunSummary BuildSummary()
    {
        var scene = Scenes.Active.Name;
        var wave = Math.Max(1, WaveDirector.I.Live()?.CurrentWave ?? 1);
        return ProgressionTracker.I.Live()?.FinishRun(scene, wave) ?? new RunSummary
        {
            wave = wave, mapName = MapCatalog.ForScene(scene)?.displayName ?? scene, xpAtStart = Profile.XP, xpEnd = Profile.XP,
        };
    }

    /// <summary>A partner still sees how the squad gets out, or has just begun to read of the run. Another match would take that from him.</summary>
    private bool PartnerIsBusy()
    {
        if (!IsServer) return false;
        if (WaveDirector.I.Live() is not { Extracted: true }) return Net.HasRemotePeers && Clock.RealTime - _readableAt < ReadsFor;
        foreach (var player in players)
            if (player.Live()?.Object.Get<PlayerNet>() is { IsSpawned: true, IsOwner: false, IsSilent: false } partner
                && (!_reporting.TryGetValue(partner.OwnerId, out var since) || Clock.RealTime - since < ReadsFor)) return true;
        return false;
    }

    private void EndSlowMotion()
    {
        _slowMoUntil = -1f;
        TimeScale.Release(this);
    }

    private void GameOverInput()
    {
        if (_slowMoUntil > 0f && Clock.UnscaledTime >= _slowMoUntil) EndSlowMotion();
        if (!_gameOverPanel.Exists()) return;
        var input = PlayerCombat.Local.Live()?.input.Live();
        _gameOverPanel.PartnerIsBusy = PartnerIsBusy();
        switch (_gameOverPanel.Tick(input?.Frame.restartPressed == true, input?.Frame.pausePressed == true))
        {
            case GameOverPanel.Choice.PlayAgain when Net.IsServer: Restart(); break;
            case GameOverPanel.Choice.Leave: Leave(); break;
            case GameOverPanel.Choice.ChangeMap when Net.IsServer: ChangeMap(); break;
        }
    }
}
