/*
 * Plays the menus as a person would, with simulated keys, pad, mouse and typed text, and checks
 * which page, scene or report comes of it. A test commonly starts the loop in "MainMenu", lets
 * simulated seconds pass until the splash is gone, then finds objects by name, presses, steps and
 * asserts. The two-player tests set up a NetworkManager over a LocalTransport and move time with
 * Partner.Play once the other player has joined in. The report tests build a GameOverPanel without
 * any match and step it by hand. Profile, scenes, selection and match settings are reached through
 * static members, so the order of steps within a test matters.
 */
namespace Quellor.Game.Tests;

/// <summary>A player with nothing but a keyboard.</summary>
public sealed class MenuTests : GameTest
{
    /// <summary>
    /// Both rows walk the same way, once with keys and once with a pad. The control names are
    /// parameters, so a step added to the walk has to work on either device.
    /// </summary>
    [Theory]
    [InlineData("key/enter", "key/escape", "key/upArrow", "key/leftArrow")]
    [InlineData("pad/south", "pad/start", "pad/dpad/up", "pad/dpad/left")]
    public void The_way_into_a_match_and_through_its_report_into_the_next_and_back(string submit, string pause, string up, string left)
    {
        // The pad has to exist before one of its controls is pressed, and the prefix of the
        // control tells which row is running.
        if (submit.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        // The second round begins where the first one left off through the pause menu, so anything
        // a finished match leaves behind shows up at the asserts below.
        for (var round = 0; round < 2; round++)
        {
            Assert.Equal("MainMenu", Scenes.Active.Name);
            Press(submit, after: 0.2f);
            Assert.Equal(MainMenu.Page.Maps, Scenes.FindFirst<MainMenu>()!.Shown);
            // No map is picked here: the second press has to start the one the page offers by
            // itself, and the three seconds cover the loading screen.
            Press(submit, after: 0.2f);
            Loop.StepFor(3f);
            Assert.Equal("Zirodidez", Scenes.Active.Name);
            Assert.False(LoadingScreen.Visible);

            // The old session is kept for comparison. A menu press after the report must bring
            // another object, not the same session running on.
            var first = GameSession.I!;
            first.ServerEndRun();
            Loop.StepFor(5f);
            Press(submit, after: 0.2f);
            Loop.StepFor(3f);
            Assert.NotSame(first, GameSession.I);

            Press(pause, after: 0.2f);
            Loop.StepFor(0.5f);
            Assert.True(GameSession.I!.IsPaused);
            // One step up from the row that is chosen when the pause menu opens must reach the one
            // that asks for confirmation.
            Press(up, after: 0.2f);
            Press(submit, after: 0.2f);
            Assert.True(ConfirmDialog.IsOpen);
            Loop.StepFor(0.5f);
            // The dialog doesn't open on the answer that leaves; it takes one step to the side. If
            // that failed, the next round would not find itself in "MainMenu".
            Press(left, after: 0.2f);
            Press(submit, after: 0.2f);
            Loop.StepFor(1f);
        }

        Assert.Empty(Errors);
    }

    /// <summary>What covers the menu goes within a frame, and the next one may bring the first press.</summary>
    [Fact]
    public void A_pad_finds_something_chosen_as_soon_as_the_game_has_started()
    {
        Device.Profile = DeviceProfile.Simulated["small"];
        Loop.Start("MainMenu");
        Loop.StepFor(1f);
        // Makes sure that the pad is connected while the splash still covers the menu; otherwise
        // the test would prove nothing about the moment it goes.
        Assert.True(BootSplash.Showing);
        Gamepad.Connect("Pad");
        while (BootSplash.Showing) Loop.Step(1f / 60f);
        // The loop above ends with the very frame in which the splash is gone, and no further one
        // is stepped, so the selection must exist by then.
        Assert.NotNull(UiEvents.Selected);
    }

    /// <summary>The hand that holds the camera goes on swaying as it did.</summary>
    [Fact]
    public void The_scene_behind_the_menu_does_not_jump_when_a_page_opens()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        var stage = MenuStage.I!;
        // Taken before GoTo, and no frame is stepped in between. Whatever distance is measured
        // below was therefore made by the call itself and not by the journey it begins.
        var before = stage.cam!.Transform.Position;
        stage.GoTo("Maps");
        Assert.True(stage.Travels);
        Assert.InRange(Vector3.Distance(before, stage.cam.Transform.Position), 0f, 0.001f);
    }

    /// <summary>With a Russian or French keyboard, keys bring other letters than those of the code that are printed on them.</summary>
    [Fact]
    public void A_code_takes_no_letter_for_another()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        Profile.AddXP(Profile.XpForRank(CoopUnlock.Rank));
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join);
        Loop.StepFor(0.3f);
        // The first letter is a Cyrillic one that looks like a Latin c, the second an accented e.
        // Both must be dropped rather than turned into C and E, while the rest is kept in
        // capitals: four characters remain of six.
        InputDevices.Type("сé7kio");
        Assert.Equal("7KIO", Scenes.FindFirst<TextField>()!.Text);
    }

    /// <summary>On other pages, the same key leads to the next row.</summary>
    [Fact]
    public void A_code_that_was_typed_over_by_mistake_comes_back()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        Profile.AddXP(Profile.XpForRank(CoopUnlock.Rank));
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join);
        Loop.StepFor(0.3f);
        var field = Scenes.FindFirst<TextField>()!;
        field.Text = "K7M2QX";
        // One letter replaces the whole code that stood there instead of being added to it, so the
        // field has to remember the old text for escape to bring it back.
        InputDevices.Type("s");
        Loop.StepFor(0.1f);
        Assert.Equal("S", field.Text);
        Press("key/escape");
        Assert.Equal("K7M2QX", field.Text);
    }

    /// <summary>Whoever writes Chinese, Japanese or Korean would begin a word with the key that spends his points.</summary>
    [Fact]
    public void A_field_hears_no_letters_below_another_page()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join);
        Loop.StepFor(0.5f);
        Assert.True(InputDevices.TextWanted);
        // The join page isn't closed, only covered. Its field must stop asking for text all the
        // same, and start no input for a page on which letters are commands.
        MenuScreen.Open<PrestigePage>();
        Loop.StepFor(0.1f);
        Assert.False(InputDevices.TextWanted);
    }

    /// <summary>He spent his points, or chose a companion in a room of his own, when he was let into a friend's, and goes on with it there.</summary>
    [Fact]
    public void Whoever_is_led_from_a_page_into_a_lobby_can_open_it_there()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        // Both pages are opened ahead of the join page, so the later requests for them meet pages
        // that have been opened once already. Each must then end up on top, not stay where it was.
        MenuScreen.Open<CompanionPicker>();
        MenuScreen.Open<PrestigePage>();
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join);
        Loop.StepFor(0.5f);
        MenuScreen.Find<JoinPage>()!.Object.GetInChildren<PrestigeRow>()!.Object.Get<UiButton>()!.Click();
        Assert.True(MenuScreen.Top is PrestigePage);
        MenuScreen.Open<CompanionPicker>();
        Assert.True(MenuScreen.Top is CompanionPicker);
    }

    /// <summary>Somebody else asked him just then, or he watched the credits.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_loading_screen_covers_a_lobby_into_which_the_player_was_let(bool asked)
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        // Leaves either a question or the credits open before the lobby comes. The callbacks are
        // empty because nobody answers the question here.
        if (asked) JoinRequestPopup.Show("JOIN REQUEST", 5, "CY", "", 30f, static () => { }, static () => { });
        else CreditsRoll.Play();
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join);
        Loop.StepFor(0.5f);
        // Top names the uppermost menu page, OnTop says whether that page is uncovered. Neither
        // the question nor the credits may still lie over the lobby at this point.
        Assert.True(MenuScreen.Top is JoinPage { OnTop: true });
        LoadingScreen.Begin(MapCatalog.Get("zirodidez"));
        // The page remains the top one of the menu while the loading screen lies over it, so it is
        // OnTop that has to change, not Top.
        Assert.False(MenuScreen.Top!.OnTop);
    }

    /// <summary>
    /// Visits profile, settings and maps by clicks alone and returns from each with the hint that a
    /// pad or keyboard player would only read. The maps are entered twice, so the way back is tried
    /// before a match is started.
    /// </summary>
    [Fact]
    public void A_mouse_alone_goes_through_pages_and_starts_a_match()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        Click(Scenes.FindObject("Profile")!, after: 0.5f);
        Assert.Equal(MainMenu.Page.Profile, Scenes.FindFirst<MainMenu>()!.Shown);
        Click(Scenes.FindObject("Hint_BACK")!, after: 0.5f);
        Click(Scenes.FindObject("Settings")!, after: 0.5f);
        Assert.True(SettingsMenu.IsOpen);
        Click(Scenes.FindObject("VIEW")!, after: 0.5f);
        // A tab was chosen just before. A single click must still close the settings as a whole
        // instead of going back to the tab before.
        Click(Scenes.FindObject("Hint_BACK")!, after: 0.5f);
        Assert.False(SettingsMenu.IsOpen);
        Click(Scenes.FindObject("Solo")!, after: 0.5f);
        Click(Scenes.FindObject("Hint_BACK")!, after: 0.5f);
        Assert.Equal(MainMenu.Page.Hub, Scenes.FindFirst<MainMenu>()!.Shown);
        Click(Scenes.FindObject("Solo")!, after: 0.5f);
        Click(Scenes.FindObject("Start")!, after: 0.5f);
        Loop.StepFor(3f);
        Assert.Equal("Zirodidez", Scenes.Active.Name);
    }

    /// <summary>The pointer still lies where it has led back from another page.</summary>
    [Fact]
    public void The_first_click_after_a_pad_leads_back()
    {
        SettingsMenu.Open();
        Loop.StepFor(0.5f);
        // The pointer is put on the hint first and then left alone. The pad takes over, and the
        // mouse button that follows comes without any movement, so the click has to count where
        // the pointer already lies.
        Point(Scenes.FindObject("Hint_BACK")!);
        Press("pad/dpad/down", after: 0.5f);
        Press("mouse/leftButton");
        Assert.False(SettingsMenu.IsOpen);
    }

    [Fact]
    public void A_slow_double_click_on_PLAY_starts_no_map()
    {
        Profile.AddXP(Profile.XpForRank(Profile.MaxRank));
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        Click(Scenes.FindObject("Solo")!, after: 0.3f);
        // The pointer hasn't moved since the click on "Solo", so this press falls on whatever the
        // map page has put in that place. It may neither choose another map nor start a match
        // within the second that follows.
        Press("mouse/leftButton", after: 1f);
        Assert.True(MenuScreen.Top is MapPage);
        Assert.Equal("zirodidez", MatchConfig.mapId);
    }

    /// <summary>It has taken half a second to build, or the disk has.</summary>
    [Fact]
    public void What_is_pressed_before_a_screen_can_be_seen_does_not_close_it()
    {
        ConfirmDialog.Notice("NEWS", "", "OK", null);
        // Tapped before the dialog has had a single frame, and then answered by one frame of half
        // a second. A guard that merely added up time would take that frame for half a second of
        // reading.
        InputDevices.Tap("key/escape");
        Loop.Step(0.5f);
        Assert.True(ConfirmDialog.IsOpen);
        Loop.StepFor(0.3f);
        Press("key/escape");
        Assert.False(ConfirmDialog.IsOpen);
    }

    /// <summary>A chosen card grows, and would cover its frame.</summary>
    [Fact]
    public void Keys_find_a_frame_around_the_later_start_that_they_have_chosen()
    {
        NightmareUnlocks.Unlock("Zirodidez");
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        MenuScreen.Open<MapPage>();
        Loop.StepFor(0.5f);
        // Right and then up lead from the map to the strip of later starts. The pauses let the
        // chosen card finish growing before it is measured.
        foreach (var key in (string[])["key/rightArrow", "key/upArrow"]) Press(key, after: 0.5f);
        var (strip, card) = (Scenes.FindObject("Checkpoints")!.Get<UiRect>()!.CanvasBounds(), UiEvents.Selected!.Get<UiRect>()!.CanvasBounds());
        Assert.Equal("Card100", UiEvents.Selected!.Name);
        // Single fails on none as well as on two, so exactly one enabled frame may be visible.
        var frame = Scenes.FindAll<UiImage>().Single(static image => image is { Enabled: true, Object.Name: "Focus" } && image.Object.Active).Rect.CanvasBounds();
        // The difference counts both sides together: 8 units more in width are 4 on the left and 4
        // on the right if the card sits in the middle.
        Assert.All([frame.Width - card.Width, frame.Height - card.Height], static seen => Assert.InRange(seen, 7f, 10f));
        Assert.True(frame.Height <= strip.Height);
    }

    /// <summary>Between a map and its START lie other maps.</summary>
    [Fact]
    public void A_mouse_on_its_way_from_a_map_to_START_chooses_no_other()
    {
        Profile.AddXP(Profile.XpForRank(Profile.MaxRank));
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Maps);
        Loop.StepFor(0.5f);
        // Takes the second row with this name, and the last assert compares it with
        // MapSlots.All[1]. The test relies on the rows being found in the order of the slots.
        var second = Scenes.FindAll<UiButton>(includeInactive: false).Where(static row => row.Object.Name == "Slot").ElementAt(1).Object;
        Go(second, 10);
        Loop.StepFor(0.3f);
        Assert.Same(second, UiEvents.Selected);
        // Thirty frames are half a second of travel, slow enough to pass over other rows on the
        // way. The second map has to stay chosen although the pointer crosses them.
        Go(Scenes.FindObject("Start")!, 30);
        Assert.Equal("Start", UiEvents.Selected?.Name);
        InputDevices.Tap("mouse/leftButton");
        Loop.StepFor(0.1f);
        Assert.Equal(MapSlots.All[1].id, MatchConfig.mapId);

        // Moves the pointer in a straight line, one frame for each step. With 10 frames it is a
        // tenth of the way after the first and at the centre after the last. The target is worked
        // out anew in each frame, because a row may shift while the pointer travels, and the start
        // is read only once.
        static void Go(SceneObject to, int frames)
        {
            var (from, rect) = (Mouse.Position, to.Get<UiRect>()!);
            for (var i = 1; i <= frames; i++)
            {
                var at = Vector2.Lerp(from, rect.ToScreen(rect.Size * 0.5f), i / (float)frames);
                Mouse.FeedMove(at, at - Mouse.Position);
                Loop.Step(1f / 60f);
            }
        }
    }

    [Fact]
    public void Two_players_meet_in_a_lobby_and_land_on_the_same_map()
    {
        _ = new NetworkManager(new LocalTransport());
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.1f);
        var menu = Scenes.FindFirst<MainMenu>()!;
        // Below the co-op rank the page is refused and the hub stays. What that leaves open is
        // closed before the rank is granted and the same call is tried again.
        menu.ShowPage(MainMenu.Page.Host);
        Assert.Equal(MainMenu.Page.Hub, menu.Shown);
        ConfirmDialog.CloseAll();
        Profile.AddXP(Profile.XpForRank(CoopUnlock.Rank));
        menu.ShowPage(MainMenu.Page.Host);

        // Inside Do and Get, the static members answer for the partner, outside for the host. The
        // same expression can thus name two different scenes.
        using var partner = new Partner();
        partner.Link();
        partner.Do(() => Scenes.LoadNow("MainMenu"));
        Partner.Play(0.1f);
        partner.Do(() => Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join));
        Partner.Play(0.3f);
        partner.Do(() =>
        {
            // The backspace takes back a digit and another one follows, so the field must cope
            // with a correction as well as with words in front of the address.
            InputDevices.Type("a host at 10.0.0.7\b8");
            InputDevices.Tap("key/enter");
        });
        // The lobby opens by itself, and takes no press in its first second.
        Partner.Play(1.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Equal("zirodidez", partner.Get(() => NetSession.I!.HostMapId));

        // Choosing a map keeps the room open.
        menu.ShowPage(MainMenu.Page.Maps);
        menu.ShowPage(MainMenu.Page.Host);
        // The partner's key comes first and is given time to arrive before the host presses his
        // own.
        partner.Do(static () => InputDevices.Tap("key/r"));
        Partner.Play(0.3f);
        InputDevices.Tap("key/enter");
        Partner.Play(0.5f);
        Assert.True(partner.Get(() => LoadingScreen.Visible));
        Partner.Play(4f);
        Assert.Equal("Zirodidez", Scenes.Active.Name);
        Assert.Equal("Zirodidez", partner.Get(() => Scenes.Active.Name));
        Assert.Equal(2, GameSession.I!.players.Count);
        Assert.Equal(GameSettings.PartnerCallsign, PartnerSummary.Now()?.name);
        Assert.NotNull(partner.Get(() => PartnerSummary.Now()?.name));
        Assert.False(partner.Get(() => LoadingScreen.Visible));
        Assert.Empty(Errors);
    }

    /// <summary>His game is heard on the network, but his firewall lets nobody in.</summary>
    [Fact]
    public void Whose_host_is_listed_and_does_not_answer_reads_what_may_keep_him_out()
    {
        _ = new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        MenuScreen.Open<JoinPage>();
        NetSession.Ensure().JoinLan("192.168.1.5:50123");
        Loop.StepFor(0.5f);
        Assert.Equal("COULDN'T REACH 192.168.1.5:50123", Scenes.FindObject("JoinStatus")!.Get<LocText>()!.Text);
        // Texts are searched whether or not they can be seen, so a help line that exists but is
        // switched off has to be sorted out here.
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Object.Active && text.Text == JoinRecovery.SilentHostHelp);
    }

    /// <summary>
    /// The host goes on in one of two ways: he leaves the report to choose a map, or he restarts
    /// from it. The guest has to be taken along in both.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_knocks_while_the_host_reads_the_report_gets_in_with_the_next_match(bool choosesMap)
    {
        Profile.AddXP(Profile.XpForRank(12));
        _ = new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        // The host plays and finishes a run alone, so the report is already up when the guest
        // knocks.
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        NetSession.I!.LoadMatch("Zirodidez");
        Loop.StepFor(2f);
        GameSession.I!.ServerEndRun();
        Loop.StepFor(1f);

        using var guest = Coop.Guest();
        Partner.Play(0.1f);
        guest.Do(() =>
        {
            ThermalGuard.Boot();
            Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join);
        });
        Partner.Play(5f);
        Assert.Equal(("MainMenu", "WAITING FOR THE NEXT MATCH"), (guest.Get(() => Scenes.Active.Name), guest.Get(() => Scenes.FindObject("JoinStatus")!.Get<LocText>()!.Text)));
        // He has nothing to do until then, and his machine mustn't fall asleep over it.
        Assert.True(guest.Get(static () => ((HeadlessPlatform)Device.Platform).Awake));
        // On the first way the guest is told that a map is being chosen. The second skips the menu
        // and goes through a silence instead.
        if (choosesMap)
        {
            InputDevices.Tap("key/m");
            Partner.Play(6f);
            Assert.True(guest.Get(() => NetSession.I!.HostPicksMap));
            NetSession.I.LoadMatch("Zirodidez");
        }
        else
        {
            // A slow machine answers nobody while it builds the next map.
            guest.Cut();
            // A hundred and fifty steps of a tenth of a second without a word from either side.
            // The guest must neither give up nor lose his place, since he is expected in the match
            // right after the line is back.
            Partner.Play(15f, 0.1f);
            guest.Cut(cut: false);
            GameSession.I.Restart();
        }

        Partner.Play(6f);
        Assert.Equal("Zirodidez", guest.Get(() => Scenes.Active.Name));
        Assert.Equal((2, false), (GameSession.I!.players.Count, guest.Get(() => NetSession.I!.WaitsForNextMatch)));
    }

    [Fact]
    public void The_report_leads_to_the_next_run()
    {
        var report = GameOverPanel.Create(new SceneObject("Session").Transform);
        report.Show(new RunSummary { wave = 3, xpEnd = 900 }, host: true, skipBeat: true);
        // A second without any press must not count as an answer. Later the same check shows that
        // a choice is handed out once and not repeated.
        Assert.Equal(GameOverPanel.Choice.None, Watch(1f));
        InputDevices.Tap("key/enter");
        Assert.Equal(GameOverPanel.Choice.PlayAgain, Watch(1f));
        Assert.Equal(GameOverPanel.Choice.None, Watch(1f));

        // Steps the loop and asks the report once in each frame, as long as nothing is chosen: one
        // second is 60 frames. It returns early with the first choice, so the second call after
        // the key really watches what comes behind it.
        GameOverPanel.Choice Watch(float seconds)
        {
            for (var i = 0; i < seconds * 60f; i++)
            {
                Loop.Step(1f / 60f);
                if (report.Tick(false, false) is not GameOverPanel.Choice.None and var choice) return choice;
            }

            return GameOverPanel.Choice.None;
        }
    }

    /// <summary>He has skipped the film by pressing twice, and the first picture of the report takes long.</summary>
    [Fact]
    public void Nobody_answers_a_report_before_he_can_see_it()
    {
        var report = GameOverPanel.Create(new SceneObject("Session").Transform);
        // The hold is set before Show, so the report is shown but kept back for a second. Only
        // after the release does its time of being visible begin.
        GameOverPanel.HoldForCamera.Hold(report);
        report.Show(new RunSummary { wave = 3, xpEnd = 900 }, host: true, skipBeat: false);
        Loop.StepFor(1f);
        GameOverPanel.HoldForCamera.Release(report);
        Loop.Step(1f / 60f);
        InputDevices.Tap("key/enter");
        // The tap is answered by a single long frame, 0.7 seconds, right after the first short
        // one. That length must not pass for time in which somebody could read.
        Loop.Step(0.7f);
        Assert.False(report.IsLeaving);
        Loop.StepFor(1f);
        InputDevices.Tap("key/enter");
        // No Tick is called in this test: stepping the loop is enough for the press to be taken.
        Loop.Step(1f / 60f);
        Assert.True(report.IsLeaving);
    }

    /// <param name="meanwhile">He waits for his partner to have read the report, it fades already, or he spends points and is about to press.</param>
    [Theory]
    [InlineData("waits")]
    [InlineData("fades")]
    [InlineData("spends")]
    public void Who_plays_again_with_a_partner_begins_nothing_alone_when_that_one_leaves(string meanwhile)
    {
        var report = GameOverPanel.Create(new SceneObject("Session").Transform);
        report.Show(new RunSummary { wave = 3, xpEnd = 900 }, host: true, skipBeat: true);
        report.PartnerIsBusy = meanwhile == "waits";
        Watch(1f);
        if (meanwhile == "spends") MenuScreen.Open<PrestigePage>();
        else Press("key/enter", after: 0.2f);
        // Three cases in one comparison: "waits" gives false and true, "fades" gives true and
        // false, and "spends" gives false twice, since nothing has been pressed yet.
        Assert.Equal((meanwhile == "fades", meanwhile == "waits"), (report.IsLeaving, Label() == "WAITING FOR PARTNER…"));
        // The partner's leaving is told while he still counts as busy. Clearing that afterwards
        // must not release the answer that was waiting for him.
        report.PartnerIsGone();
        report.PartnerIsBusy = false;
        MenuScreen.Find<PrestigePage>()?.Close();
        Loop.StepFor(0.4f);
        // This press comes 0.4 seconds after the partner has gone, perhaps meant for a match with
        // him. It must change nothing; only the next one, later still, begins a run.
        Press("key/enter", after: 0.2f);
        Watch(0.6f);
        Assert.Equal((false, "PLAY AGAIN"), (report.IsLeaving, Label()));
        Press("key/enter", after: 0.2f);
        Watch(0.1f);
        Assert.True(report.IsLeaving);

        static string Label() => MenuKit.LabelOf(Scenes.FindObject("PlayAgain")!.Get<UiButton>()!).Text;

        // Runs its full time and ignores what Tick returns, since this test reads the state of the
        // report instead.
        void Watch(float seconds)
        {
            for (var i = 0; i < seconds * 60f; i++)
            {
                Loop.Step(1f / 60f);
                report.Tick(false, false);
            }
        }
    }

    /// <summary>In a match nobody can spend any.</summary>
    [Fact]
    public void The_next_match_waits_for_a_host_who_spends_his_points_while_his_partner_reads()
    {
        var report = GameOverPanel.Create(new SceneObject("Session").Transform);
        report.Show(new RunSummary { wave = 3, xpEnd = 900 }, host: true, skipBeat: true);
        report.PartnerIsBusy = true;
        Loop.StepFor(1f);
        Press("key/enter", after: 0.2f);
        // The host has answered already and waits, then opens a page of his own. When the partner
        // is done, that page alone must hold the match back.
        MenuScreen.Open<PrestigePage>();
        report.PartnerIsBusy = false;
        report.Tick(false, false);
        Assert.False(report.IsLeaving);
        MenuScreen.Find<PrestigePage>()!.Close();
        // No key is pressed again: the answer given earlier still stands, and the first Tick after
        // the page has closed carries it out.
        report.Tick(false, false);
        Assert.True(report.IsLeaving);
    }

    [Fact]
    public void A_map_that_cannot_be_built_leads_back_to_a_menu_that_works()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        // Put in place of the real map once the menu is running and before a match is loaded, so
        // the menu itself starts as usual.
        Scenes.Define("Zirodidez", static () => new BrokenMap());
        Press("key/enter", after: 0.2f);
        Press("key/enter", after: 0.2f);
        Loop.StepFor(3f);
        Assert.True(ConfirmDialog.IsOpen);
        Press("key/enter", after: 0.2f);
        Loop.StepFor(2f);
        // It isn't enough to be back in the scene: a row must be chosen for the next key, and no
        // session may be left over that would stand in the way of another match.
        Assert.Equal(("MainMenu", "Solo", SessionKind.None), (Scenes.Active.Name, UiEvents.Selected?.Name, NetSession.I!.Kind));
        // Single demands exactly one error and returns it, so the failure has to be reported, and
        // not twice.
        Assert.Contains("broken on purpose", Assert.Single(Errors));
    }

    /// <summary>Beside a list that keys scroll there are rows, too.</summary>
    [Theory]
    [InlineData("key/leftArrow", "key/downArrow", "key/enter")]
    [InlineData("pad/dpad/left", "pad/dpad/down", "pad/south")]
    public void Keys_lead_from_the_unlocks_to_the_rows_beside_them(string left, string down, string submit)
    {
        if (submit.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Profile);
        Loop.StepFor(0.3f);
        // Down enters the page, left crosses from the list to the rows beside it, and down again
        // moves among those. If the list kept the keys for scrolling, submit would open nothing.
        Press(down, after: 0.2f);
        Press(left, after: 0.2f);
        Press(down, after: 0.2f);
        Press(submit, after: 0.2f);
        Assert.True(MenuScreen.Find<PrestigePage>().Exists());
    }

    /// <summary>Rows that a new player doesn't see yet are no wall for his keys.</summary>
    [Fact]
    public void Keys_go_once_around_the_first_page()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        List<string> passed = [];
        // What finds no room in the first column stands in a second one, and some of it on the player's card.
        for (var column = 0; column < 3; column++)
        {
            GoAround();
            Press("key/rightArrow", after: 0.2f);
        }

        // An entry without a condition counts as shown. Both sides are sorted, so the order of the
        // walk doesn't matter, but a row that is missed or one too many does.
        Assert.Equal(HubEntry.All.Where(static entry => entry.Shown?.Invoke() ?? true).Select(static entry => entry.Name).Order(), passed.Order());
        Assert.DoesNotContain("Badges", passed);

        // Follows the selection downwards until it meets a name that was passed before, which is
        // how a column that wraps around ends. A column already visited adds nothing.
        void GoAround()
        {
            while (!passed.Contains(UiEvents.Selected!.Name))
            {
                passed.Add(UiEvents.Selected.Name);
                Press("key/downArrow", after: 0.2f);
            }
        }
    }

    /// <summary>
    /// Bears the name of a real map so that the menu's usual way to a match runs into it. The
    /// message is what the test looks for among the errors.
    /// </summary>
    private sealed class BrokenMap : SceneDefinition
    {
        public override string Name => "Zirodidez";

        public override void Build() => throw new InvalidOperationException("broken on purpose");
    }

    [Fact]
    public void On_the_way_to_any_map_nothing_covers_who_comes_along()
    {
        // Faults are gathered over all languages and maps and judged at the end, so one run shows
        // them together. The set keeps one entry where several maps bring the same fault in a
        // language.
        SortedSet<string> faults = [];
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            // Set before the loading screen begins, so that its texts are measured in this
            // language.
            Loc.Choice = language;
            foreach (var map in MapCatalog.All)
            {
                LoadingScreen.Begin(map);
                Loop.StepFor(0.3f, 0.1f);
                faults.UnionWith(ScreenFit.Faults(Scenes.FindFirst<LoadingScreen>()!.Object).Select(fault => $"{language}: {fault}"));
            }
        }

        Assert.Empty(faults);
    }
}
