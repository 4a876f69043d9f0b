/*
 * Plays matches in a simulated game and checks what a pause does to the clock, the sound, the
 * mouse and the open menus, and that these recover afterwards. A test enters a scene, lets frames
 * pass through Loop, or through Partner where two play, brings the pause about and then reads the
 * static state that scene and menus share. Steps therefore depend on their order: GameSession.I
 * and PlayerCombat.Local are read after the scene is loaded, and a change is given some time
 * before it is checked.
 */
namespace Quellor.Game.Tests;

/// <summary>What a pause stops, and that nothing of it stays behind.</summary>
public sealed class PauseTests : GameTest
{
    [Fact]
    public void A_match_that_is_left_while_it_is_paused_leaves_no_silence_and_no_tied_hands()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        GameSession.I!.SetPaused(true);
        Loop.Step(0.02f);
        // Proves that the pause has taken hold. Without this, the checks after the restart would
        // also pass for a match that had never paused.
        Assert.True(SoundListener.Paused && Clock.Scale == 0f && PlayerCombat.Local!.Disabled);
        GameSession.I.Restart();
        Loop.StepFor(0.5f);
        // PlayerCombat.Local is read anew, as the restart may have put another player in place of
        // the paused one.
        Assert.False(SoundListener.Paused || PlayerCombat.Local!.Disabled || PlayerCombat.Local.motor!.Frozen);
        Assert.Equal(1f, Clock.Scale);
    }

    /// <summary>Batteries die in the middle of a fight, also while another pad lies on the table.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_loses_the_pad_in_his_hands_finds_the_match_paused(bool another)
    {
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        var other = another ? Gamepad.Connect("On the table") : null;
        var held = Gamepad.Connect("In hand");
        // Only this pad gets input, which makes it the one in use, whichever others are connected.
        held.Feed("leftStick", Vector2.UnitY);
        Loop.StepFor(0.2f);
        // Losing the idle pad must not pause. Without another pad this does nothing, and the next
        // line merely shows that the match is running.
        other?.Disconnect();
        Assert.False(GameSession.I!.IsPaused);
        // A pad is connected again before the held one goes, so the pause must come from losing
        // the pad in use and not from having none left.
        if (another) Gamepad.Connect("On the table");
        held.Disconnect();
        Loop.StepFor(0.1f);
        Assert.True(GameSession.I.IsPaused && Clock.Scale == 0f);
    }

    /// <summary>He has shut his laptop in the middle of a fight. In the morning it asks for his password first.</summary>
    [Theory]
    [InlineData(8 * 3600, true)]
    [InlineData(-3600, false)]
    [InlineData(5, false)]
    public void Who_wakes_his_machine_up_finds_the_match_paused(int seconds, bool paused)
    {
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        // One frame of 0.02 s passes while the wall clock jumps. Eight hours ahead (28800 s) must
        // pause; five seconds ahead or an hour back must not.
        Loop.Step(0.02f, Clock.UtcNow.AddSeconds(seconds));
        Assert.Equal(paused, GameSession.I!.IsPaused);
    }

    /// <summary>His partner has given him up meanwhile. Or only his clock was put right, and both play on.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_host_who_slept_too_long_for_his_partner_finds_the_match_paused(bool slept)
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        ((LocalTransport)NetworkManager.Current!.Transport).Cut = slept;
        // The clock jumps an hour in both cases and only the cut line differs, so in a match for
        // two the jump alone must not pause.
        Loop.Step(0.02f, Clock.UtcNow.AddHours(1));
        // Five seconds leave the host time to notice that his partner is gone.
        Partner.Play(5f);
        Assert.Equal((slept, slept ? 0f : 1f), (GameSession.I!.IsPaused, Clock.Scale));
    }

    /// <summary>
    /// Neither Escape nor a lost focus may pause while the loading picture shows, or the match
    /// would begin paused.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_impatient_behind_the_loading_picture_pauses_nothing(bool looksElsewhere)
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        MatchConfig.mapId = "zirodidez";
        // Switched on so that a lost focus has a reason to pause. Otherwise the second case would
        // prove nothing.
        Options.PauseOnFocusLoss.Set(true);
        MainMenu.StartSolo();
        // Presses at least once and then on each pass until the picture is gone, about 0.02 s
        // apart, so that no stage of the loading is left out.
        do
        {
            if (looksElsewhere) Device.NoteFocus(false);
            Press(looksElsewhere ? "key/a" : "key/escape", held: 0f, after: 0.02f);
            // Focus returns only after the frames inside Press, so the game has run without it.
            Device.NoteFocus(true);
        }
        while (LoadingScreen.Visible);
        Assert.Equal(("Zirodidez", false), (Scenes.Active.Name, GameSession.I!.IsPaused));
        // The same key does pause now, which shows that it was the loading picture that held it
        // back.
        Press("key/escape");
        Assert.True(GameSession.I.IsPaused);
    }

    /// <summary>The answer to what he asked for in the pause comes when he plays again.</summary>
    [Fact]
    public void Who_has_read_a_notice_in_the_middle_of_a_match_looks_around_again()
    {
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        ConfirmDialog.Notice("SENT", "THANK YOU", "OK", null);
        Loop.StepFor(0.5f);
        // No pause is set here: the notice alone frees the mouse, and closing it has to lock the
        // mouse again.
        Assert.False(Mouse.Locked);
        Press("key/enter");
        Assert.Equal((false, true), (ConfirmDialog.IsOpen, Mouse.Locked));
    }

    /// <summary>
    /// A notice arrives while the question about quitting is still open. Once that is answered, the
    /// notice must not appear over the running match.
    /// </summary>
    [Fact]
    public void News_that_came_while_he_was_asked_in_the_pause_do_not_open_over_the_fight()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.StartWave(1);
        Loop.StepFor(0.3f);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.3f);
        Scenes.FindFirst<PauseMenu>()!.Select(PauseMenu.Choice.Quit);
        // Enter confirms the selected Quit, which brings up the question with the Yes that is
        // clicked below.
        Press("key/enter", after: 0.4f);
        ConfirmDialog.Notice("REPORT", "", "OK", null);
        // The 0.4 s after the click give a notice that was held back the chance to show itself, so
        // the check below would catch it.
        Click(Scenes.FindObject("Yes")!, after: 0.4f);
        Assert.Equal((false, false), (GameSession.I.IsPaused, ConfirmDialog.IsOpen));
    }

    /// <summary>With a partner the match goes on, and may end. What is left open would darken the last film.</summary>
    [Fact]
    public void Nothing_of_the_pause_lies_behind_the_report()
    {
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        GameSession.I!.SetPaused(true);
        SettingsMenu.Open();
        // The third layer, over pause and settings. Its callback is empty because no name is ever
        // confirmed here.
        PadKeypad.Open("CALLSIGN", "", PadKeypad.CallsignChars, 14, static _ => { });
        GameSession.I.ServerEndRun();
        Loop.StepFor(0.1f);
        Assert.IsType<GameOverPanel>(MenuScreen.Top);
        // Closing the report uncovers whatever lies beneath it, so an empty top afterwards proves
        // that all three layers are gone.
        MenuScreen.Top!.Close();
        Assert.Null(MenuScreen.Top);
    }

    /// <summary>With a partner the match goes on, and his friends and the boards would know him by half of it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_name_that_the_end_of_the_run_cuts_short_is_none(bool beginsAnew)
    {
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        GameSession.I!.SetPaused(true);
        SettingsMenu.Open(section: "PROFILE");
        Loop.StepFor(0.5f);
        UiEvents.Select(Scenes.FindObject("Row_Callsign")!.GetInChildren<UiInput>()!.Object);
        Press("key/enter");
        // Typed but not confirmed: the run ends while the field is still being edited, and the
        // default name has to survive.
        InputDevices.Type("NIG");
        Loop.StepFor(0.1f);
        if (beginsAnew) GameSession.I.Restart();
        else GameSession.I.ServerEndRun();
        Loop.StepFor(0.5f);
        Assert.Equal((false, GameSettings.DefaultCallsign), (SettingsMenu.IsOpen, GameSettings.Callsign));
    }

    /// <summary>A child plays with the second pad, and that brings the keypad.</summary>
    [Fact]
    public void A_name_that_a_pad_cuts_short_is_none_until_it_is_whole()
    {
        SettingsMenu.Open(section: "PROFILE");
        Loop.StepFor(0.5f);
        UiEvents.Select(Scenes.FindObject("Row_Callsign")!.GetInChildren<UiInput>()!.Object);
        Press("key/enter");
        InputDevices.Type("NIG");
        // Touching the pad in the middle of typing swaps the text field for the keypad. The swap
        // itself must not store the half name.
        Press("pad/leftTrigger", after: 0.5f);
        Assert.IsType<PadKeypad>(MenuScreen.Top);
        Assert.Equal(GameSettings.DefaultCallsign, GameSettings.Callsign);
        // The keypad goes on from the letters already typed: NIG and HT make NIGHT, stored once
        // Enter confirms it.
        InputDevices.Type("HT");
        Press("key/enter");
        Assert.Equal("NIGHT", GameSettings.Callsign);
    }

    /// <summary>
    /// Alone, a host on the local network counts as solo and his pause stops the clock. A guest
    /// sets it going, though the settings stay open, and it stops again when he has gone.
    /// </summary>
    [Fact]
    public void Time_runs_for_a_partner_who_comes_while_the_host_is_in_the_settings_and_stops_when_he_leaves()
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        NetSession.I!.LoadMatch("Zirodidez");
        Loop.StepFor(1f);
        GameSession.I!.SetPaused(true);
        SettingsMenu.Open();
        Loop.StepFor(0.5f);
        Assert.Equal((0f, MatchMode.Solo), (Clock.Scale, MatchConfig.mode));

        using (Coop.Guest())
        {
            // Waits at most 600 steps of 1/60 s, or ten seconds. If the guest never arrives, the
            // loop still ends and the checks below fail.
            for (var left = 600; left > 0 && GameSession.I.players.Count < 2; left--) Partner.Step(1f / 60f);
            Partner.Play(0.2f);
            Assert.True(Clock.Scale == 1f && !SoundListener.Paused && SettingsMenu.IsOpen);
            Assert.Equal(MatchMode.Coop, MatchConfig.mode);
            // The host drops the client last in his list, while the guest still exists.
            NetworkManager.Current!.Disconnect(NetworkManager.Current.ConnectedClients[^1], "");
            Partner.Play(0.2f);
        }

        // The host never lifted his pause, so it takes hold again by itself.
        Assert.Equal((0f, MatchMode.Solo), (Clock.Scale, MatchConfig.mode));
        Assert.Empty(Errors);
    }

    /// <summary>What he has pulled before was meant for the menu.</summary>
    [Theory]
    [InlineData("key/escape", "mouse/leftButton",  false)]
    [InlineData("pad/start",  "pad/rightTrigger",  false)]
    [InlineData("key/escape", "mouse/leftButton",  true)]
    public void Who_pulls_the_trigger_right_after_a_pause_fires_until_he_lets_go(string pause, string trigger, bool before)
    {
        PortStreet.Enter();
        WaveDirector.I!.Object.DestroyNow();
        PlayerCombat.Local!.AddWeapon(EnemyLoadout.W("Kestrel")!, equip: true);
        Loop.StepFor(2f);
        Press(pause, after: 0.5f);
        Assert.True(GameSession.I!.IsPaused);
        // Pulled while still paused and not released, so the pull below brings no change from 0 to
        // 1.
        if (before) InputDevices.Feed(trigger, 1f);
        Press(pause, after: 0.05f);
        Assert.False(GameSession.I.IsPaused);
        var rounds = PlayerCombat.Local.Current!.Mag;
        InputDevices.Feed(trigger, 1f);
        Loop.StepFor(0.8f);
        // More than three rounds in 0.8 s show steady fire and not a single shot. With the trigger
        // held from before, three at most may be missing.
        Assert.Equal(!before, rounds - PlayerCombat.Local.Current.Mag > 3);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The words for a downed player must not be crossed by texts of the pause menu, such as the
    /// challenges listed there.
    /// </summary>
    [Fact]
    public void Whoever_is_down_is_told_so_in_the_pause_and_no_challenge_lies_under_the_words()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.Enabled = false;
        PresentationManager.Boot();
        Partner.Play(0.3f);
        PresentationManager.I!.OnChallenge(new ChallengeUpdate(0, ChallengeKind.Headshots, ChallengeState.Active, 1, 4, 300));
        PresentationManager.I.OnChallenge(new ChallengeUpdate(1, ChallengeKind.ColdSteel, ChallengeState.Active, 1, 3, 300));
        GameSession.I!.SetPaused(true);
        Partner.Play(0.6f);
        // Something does stand in that place before he goes down. Otherwise finding nothing there
        // later would prove little.
        Assert.NotEmpty(InTheWay());
        var health = PlayerCombat.Local!.health!;
        health.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Partner.Play(0.6f);
        Assert.Equal((true, true), (health.IsDowned, GameSession.I.IsPaused));
        Assert.Empty(InTheWay());

        // Each canvas has its own units.
        static IEnumerable<string> InTheWay()
        {
            var words = Scenes.FindAll<UiText>().Single(static text => text.Text == "YOU'RE DOWN");
            // Takes the drawn size of the words around the middle of their box, not the box
            // itself. In a box of 400 by 100, words of 200 by 40 reach from (100, 30) to (300,
            // 70).
            var (size, middle) = (words.Measure(words.Text, words.DrawnFontSize), words.Rect.Size * 0.5f);
            var half = new Vector2(size.Width, size.Height) * 0.5f;
            var (low, high) = (words.Rect.ToScreen(middle - half), words.Rect.ToScreen(middle + half));
            foreach (var text in Scenes.FindAll<UiText>(includeInactive: false))
            {
                var (from, to) = (text.Rect.ToScreen(Vector2.Zero), text.Rect.ToScreen(text.Rect.Size));
                // Counts active texts under the pause menu whose boxes overlap the words on both
                // axes. Edges that merely touch do not count.
                if (text.Transform.IsBelow(MenuScreen.Find<PauseMenu>()!.Transform) && from.X < high.X && to.X > low.X && from.Y < high.Y && to.Y > low.Y) yield return text.Text;
            }
        }
    }

    [Fact]
    public void A_guest_who_pauses_reads_which_wave_it_is_while_the_match_goes_on()
    {
        using var partner = Coop.Match("Zirodidez");
        WaveDirector.I!.StartWave(4);
        Partner.Play(0.3f);
        // Runs on the guest's side, so it is his session that asks for the pause, while the host
        // plays on.
        partner.Do(static () => GameSession.I!.SetPaused(true));
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        for (var left = 600; left > 0 && WaveDirector.I.Phase != WavePhase.Intermission; left--) Partner.Step(1f / 60f);
        Partner.Play(0.7f);
        // Wave 4 is over and the break already announces the next one. Single throws unless
        // exactly one such line exists.
        Assert.EndsWith("WAVE 5", partner.Get(static () => Scenes.FindAll<LocText>().Single(static text => text.Object.Name == "Kicker" && text.Text.StartsWith("CO-OP", StringComparison.Ordinal)).Text));
    }
}
