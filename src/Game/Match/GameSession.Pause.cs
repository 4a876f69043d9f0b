namespace Quellor;

// A pause stops the world only when nobody else is in it. The pointer is free whenever something can be clicked.
public sealed partial class GameSession
{
    /// <summary>No frame of a match takes as long as the first, and a calendar that leaps by more than the second was put right.</summary>
    private static readonly TimeSpan ShortestSleep = TimeSpan.FromSeconds(20), LongestSleep = TimeSpan.FromDays(30);

    private PauseMenu? _pauseMenu;

    /// <summary>What the menu was told of last: who may stop the time, whether a wave runs, as one leaves in another way then, which one it names, and the code it reads out.</summary>
    private (PauseMenu.Role Role, bool InWave, int Wave, string Code) _shownFor;

    private long _resumedIn = -1;
    private DateTime _lastFrameAt = Clock.UtcNow;

    /// <summary>The pause menu is up here; with a partner the match goes on behind it.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>It is up, or was until this frame.</summary>
    public bool PauseTakesKeys => IsPaused || Clock.Frame == _resumedIn;

    public static PauseMenu.Role PauseRole => Net.HasRemotePeers ? PauseMenu.Role.Host : Net.IsClientOnly ? PauseMenu.Role.Client : PauseMenu.Role.Solo;

    private static (PauseMenu.Role, bool, int, string) PauseNow =>
        (PauseRole, WaveDirector.I.Live() is { Phase: WavePhase.Active }, WaveDirector.I.Live()?.ShownWave ?? 1, NetSession.I.Live()?.HostRoomCode ?? "");

    /// <summary>The player is in the middle of a match: nothing that comes late may open over it and take his hands.</summary>
    public static bool NeedsHands => I.Live() is { IsPaused: false, IsGameOver: false };

    public static bool CoopRunning => Net.HasRemotePeers || Net.IsClientOnly;

    public void SetPaused(bool paused)
    {
        if (paused && IsGameOver) return;
        if (IsPaused && !paused) _resumedIn = Clock.Frame;
        IsPaused = paused;
        var frozen = paused && !CoopRunning;
        StopWorld(frozen);
        LockCursor(!paused);
        FreezeLocal(paused);
        _shownFor = PauseNow;
        if (paused)
        {
            if (!_pauseMenu.Exists())
            {
                _pauseMenu = PauseMenu.Create(Transform);
                _pauseMenu.Chosen.Listen(this, OnPauseChoice);
            }

            _pauseMenu.Show(_shownFor.Role, PauseKicker(!CoopRunning), frozen);
            return;
        }

        ConfirmDialog.CloseAll();
        HidePauseMenu();
    }

    /// <summary>Clears the screen for a notice about the session.</summary>
    public void CloseMenusForNotice()
    {
        EndPause();
        EndSlowMotion();
        ConfirmDialog.CloseAll();
        FreezeLocal(true);
        LockCursor(false);
    }

    public static void LockCursor(bool locked) => Mouse.Locked = locked && Device.Profile.HasMouse;

    protected override void OnFocus(bool focused)
    {
        if (focused) HoldPointer();
        // Whoever is still away when the map is there finds it paused: see LocalInput.
        else if (!LoadingScreen.Visible) PauseWhileAway();
    }

    private void PauseWhileAway()
    {
        if (GameSettings.PauseOnFocusLoss) PauseForHim();
    }

    internal void PauseForHim()
    {
        // When the session has just ended, a notice says so. A pause would lie over it, and lead back to nothing.
        if (!IsPaused && !IsGameOver && PlayerCombat.Local.Exists() && NetworkManager.Current is not { ShuttingDown: true }) SetPaused(true);
    }

    /// <summary>Nobody stands in the fire because a battery is empty. A partner can't wait, but keys and mouse work at once.</summary>
    private void OnPadLost()
    {
        var left = Gamepad.All.Count;
        if (CoopRunning) PlayerHud.Local.Live()?.ShowAlarm("GAMEPAD DISCONNECTED", outdated: () => Gamepad.All.Count > left);
        else PauseForHim();
    }

    /// <summary>A machine that wakes up may ask for a password first, and nobody plays meanwhile. Only the calendar tells on every system that it has slept.</summary>
    private void PauseAfterSleep()
    {
        var away = Clock.UtcNow - _lastFrameAt;
        _lastFrameAt = Clock.UtcNow;
        if (away > ShortestSleep && away < LongestSleep && !CoopRunning && !LoadingScreen.Visible) PauseForHim();
    }

    private void HoldPointer()
    {
        if (!IsPaused && !IsGameOver && !ConfirmDialog.IsOpen) LockCursor(true);
    }

    /// <summary>A mouse that is plugged into a phone looks around at once.</summary>
    private void NoteDevice(InputKind device)
    {
        if (device == InputKind.Mouse) HoldPointer();
    }

    internal static string PauseKicker(bool solo)
    {
        var map = MapCatalog.ForScene(Scenes.Active.Name)?.displayName ?? Scenes.Active.Name;
        var room = Net.IsServer && NetSession.I.Live() is { HostRoomCode.Length: > 0 };
        return $"{CoopFix2Rules.PauseMode(solo, room)}  ·  {map.ToUpperInvariant()}  ·  WAVE {WaveDirector.I.Live()?.ShownWave ?? 1}";
    }

    private void FreezeLocal(bool frozen)
    {
        if (!PlayerCombat.Local.Exists()) return;
        PlayerCombat.Local.Disabled.HoldWhile(this, frozen);
        PlayerCombat.Local.Object.Get<PlayerMotor>()?.Frozen.HoldWhile(this, frozen);
    }

    private void StopWorld(bool stopped)
    {
        if (stopped) TimeScale.Hold(this, 0f);
        else TimeScale.Release(this);
        SoundListener.Paused.HoldWhile(this, stopped);
    }

    private void EndPause()
    {
        IsPaused = false;
        StopWorld(false);
        HidePauseMenu();
    }

    private void HidePauseMenu()
    {
        // What lies over the report was opened from there.
        if (_gameOverPanel.Exists()) return;
        SettingsMenu.CloseIfOpen();
        MenuScreen.Find<PrestigePage>()?.Close();
        if (_pauseMenu.Exists()) _pauseMenu.Hide();
    }

    private void LocalInput()
    {
        PauseAfterSleep();
        // Who went away while the map was loading comes back to a match that has waited.
        if (!Device.Focused && !LoadingScreen.Visible) PauseWhileAway();
        // Whatever menu is open here: a partner comes or goes, and with one the waves go on.
        if (IsPaused && PauseNow != _shownFor) SetPaused(true);
        // An answer that was long in coming has opened a question over the running match, and that is closed.
        if (!Mouse.Locked && MenuScreen.Top is null) HoldPointer();
        if (IsGameOver) GameOverInput();
        else if (!IsPaused && !LoadingScreen.Visible && !MenuScreen.HasHands && PlayerCombat.Local.Live() is { } player && player.input.Live() is { Frame.pausePressed: true } && player.Object.Get<ArmoryMenu>() is not { JustSold: true }) SetPaused(true);
    }

    private void OnPauseChoice(PauseMenu.Choice choice)
    {
        if (!IsPaused) return;
        switch (choice, PauseRole)
        {
            case (PauseMenu.Choice.Resume, _):
                SetPaused(false);
                break;
            case (PauseMenu.Choice.Prestige, _):
                // During a match there is only to look at it.
                MenuScreen.Open<PrestigePage>();
                break;
            case (PauseMenu.Choice.SkipTutorial, _):
                TutorialCoach.Skip();
                SetPaused(false);
                break;
            case (PauseMenu.Choice.Stay, _):
                RunSaveRuntime.I.Live()?.StayAfterWave();
                SetPaused(false);
                break;
            case (PauseMenu.Choice.Restart, PauseMenu.Role.Host):
                Ask(choice, "RESTART FOR BOTH PLAYERS?", CheckpointRules.RestartLine(CheckpointRun.StartWave), "RESTART", Restart);
                break;
            case (PauseMenu.Choice.Restart, PauseMenu.Role.Solo):
                Ask(choice, "RESTART THE RUN?", CheckpointRules.RestartLine(CheckpointRun.StartWave), "RESTART", Restart);
                break;
            case (PauseMenu.Choice.Quit, PauseMenu.Role.Client):
                Ask(choice, "LEAVE THE MATCH?", "XP IS KEPT", "LEAVE", Leave);
                break;
            case (PauseMenu.Choice.Quit, var role) when PauseMenu.QuitsAfterWave:
                var next = (WaveDirector.I.Live()?.WavesCleared ?? 0) + 2;
                var body = role == PauseMenu.Role.Host && CheckpointRun.Active ? "THE RUN ENDS  ·  XP IS KEPT" : RunSaveRules.LeaveAfterWaveText(next);
                Ask(choice, role == PauseMenu.Role.Host ? "END THE MATCH AFTER THIS WAVE?" : "QUIT AFTER THIS WAVE?", body, "AFTER THIS WAVE", LeaveAfterWave, danger: false);
                break;
            case (PauseMenu.Choice.Quit or PauseMenu.Choice.QuitNow, PauseMenu.Role.Host):
                Ask(choice, "END THE MATCH FOR BOTH?", RunSave.Quitting("XP IS KEPT").Words, "END MATCH", Leave);
                break;
            case (PauseMenu.Choice.Quit or PauseMenu.Choice.QuitNow, _):
                var (words, losesNothing) = RunSave.Quitting("THIS RUN ENDS  ·  XP IS KEPT");
                Ask(choice, "QUIT TO MAIN MENU?", words, "QUIT", Leave, danger: !losesNothing);
                break;
        }
    }

    private void LeaveAfterWave()
    {
        if (RunSaveRuntime.I.Live()?.ArmLeaveAfterWave() == true) SetPaused(false);
        // It was cleared while he read.
        else OnPauseChoice(PauseMenu.Choice.Quit);
    }

    private void Ask(PauseMenu.Choice choice, string title, string body, string yes, Action act, bool danger = true)
    {
        var asked = _shownFor;
        ConfirmDialog.Ask(title, body, yes, "CANCEL", () =>
        {
            if (!IsPaused) return;
            // While he read, a partner has come, whom it would take the match from, or gone, who was to begin anew with him, or a wave has begun, and now he would lose by it.
            var partnerCame = (asked.Role, _shownFor.Role) is (PauseMenu.Role.Solo, PauseMenu.Role.Host);
            var partnerWent = choice == PauseMenu.Choice.Restart && (asked.Role, _shownFor.Role) is (PauseMenu.Role.Host, PauseMenu.Role.Solo);
            var waveBegan = Net.IsServer && choice != PauseMenu.Choice.Restart && _shownFor.InWave && !asked.InWave;
            if (partnerCame || partnerWent || waveBegan) OnPauseChoice(choice);
            else act();
        }, null, danger);
    }
}
