using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>Two players in a lobby see who the other is and whether he is ready; and how they find each other without typing.</summary>
public sealed class LobbyTests : GameTest
{
    [Fact]
    public void Both_see_each_others_card_and_the_host_waits_for_his_partners_word()
    {
        Profile.AddXP(Profile.XpForRank(12));
        LiveRuz.D.achievements.title = "DEAD EYE";
        using var partner = Coop.Lobby(static () => GameSettings.SetCallsign("Salt Rat"));
        Partner.Play(1f);
        Assert.Equal("DEAD EYE", partner.Get(static () => LobbyPresence.Partner!.Value.Tag));
        Assert.Equal(("SALT RAT", 1, false), (LobbyPresence.Partner!.Value.Callsign, LobbyPresence.Partner.Value.Rank, LobbyPresence.Partner.Value.Ready));
        Assert.Equal("12 True", partner.Get(static () => $"{LobbyPresence.Partner!.Value.Rank} {LobbyPresence.Partner.Value.Ready}"));
        // So the picture over the loading map names him, too; in any language, though a title is called like him.
        Loc.Choice = "es";
        Assert.StartsWith("CON: SALT RAT", Loc.T(MenuSquadLine.Forms(solo: false)[0]));
        Assert.InRange(LobbyPresence.StartIn!.Value, 8, 10);

        partner.Do(static () => LobbyPresence.LocalReady = true);
        Partner.Play(0.2f);
        Assert.Null(LobbyPresence.StartIn);

        // He has changed his mind: the wait begins anew, and then it has been long enough.
        partner.Do(static () => LobbyPresence.LocalReady = false);
        Partner.Play(0.2f);
        Assert.Equal(10, LobbyPresence.StartIn);
        Partner.Play(10f);
        Assert.Equal(0, LobbyPresence.StartIn);

        partner.Do(static () => NetSession.I!.EndLobby());
        Partner.Play(0.3f);
        Assert.Equal((null, null), (LobbyPresence.Partner, LobbyPresence.StartIn));
        Assert.Empty(Errors);
    }

    /// <summary>The evening goes on elsewhere, and nobody needs a new code for it.</summary>
    /// <param name="next">The map that he gets to choose, or is told of after this match.</param>
    [Theory]
    [InlineData("zirodidez")]
    [InlineData("dustline")]
    public void A_host_who_changes_the_map_takes_his_partner_along(string next)
    {
        Profile.AddXP(Profile.XpForRank(18));
        BriefingLedger.KnowUpTo(18);
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        if (next == "dustline") Profile.AddXP(Profile.XpForRank(21) - Profile.XP);
        foreach (var player in GameSession.I!.players) player.health!.Kill(default);
        // Both have read of it by then.
        Partner.Play(12f);
        for (var left = 40; left > 0 && next == "dustline" && Scenes.FindObject("DEPLOY") is null; left--)
        {
            if (MenuScreen.Top is UnlockBriefing) InputDevices.Tap("key/enter");
            Partner.Play(0.5f);
        }

        InputDevices.Tap("key/m");
        Partner.Play(0.5f);
        Assert.True(ConfirmDialog.IsOpen);
        InputDevices.Tap("key/enter");
        Partner.Play(3f);
        Assert.Equal((MainMenu.Page.Maps, true, next), (Scenes.FindFirst<MainMenu>()!.Shown, Net.HasRemotePeers, MatchConfig.mapId));
        Assert.True(partner.Get(static () => MenuScreen.Find<JoinPage>() is not null && NetSession.I is { HostPicksMap: true } && !LobbyPresence.LocalReady));

        NetSession.I!.LoadMatch("Zirodidez");
        for (var left = 60; left > 0 && !partner.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Play(0.5f);
        Assert.True(partner.Get(static () => PlayerCombat.Local.Exists()));
        Assert.Empty(Errors);
    }

    /// <summary>Whoever has picked it for both isn't offered another run, and in his next room he begins at wave 1 again.</summary>
    [Fact]
    public void A_later_start_for_two_goes_before_a_saved_run_and_ends_with_its_room()
    {
        Profile.AddXP(Profile.XpForRank(12));
        BriefingLedger.KnowUpTo(12);
        var map = MapCatalog.Get("zirodidez")!;
        CheckpointUnlocks.Record(map.sceneName, 10);
        using var partner = Coop.Lobby();
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Host);
        var run = SavedRunFormatTests.Full();
        run.gameVersion = RunSave.GameVersion;
        run.SetSection(CheckpointRules.SectionKey, CheckpointRules.Encode(new(1, soloAllAlong: true)));
        Assert.True(RunSave.Write(run));
        CoopCheckpoint.PickNext(map);
        partner.Do(static () => LobbyPresence.LocalReady = true);
        Partner.Play(5f);
        MainMenu.StartCoop();
        Partner.Play(0.5f);
        Assert.Equal("START A NEW RUN?", Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text);

        Click(Scenes.FindObject("Yes")!);
        for (var left = 60; left > 0 && !partner.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Play(0.5f);
        Assert.Equal((11, 11), (WaveDirector.I!.CurrentWave, partner.Get(static () => CheckpointRun.StartWave)));

        GameSession.I!.Leave();
        Partner.Play(2f);
        Assert.Equal(0, CoopCheckpoint.PickFor(map));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_later_start_that_was_picked_goes_with_its_map()
    {
        var (map, other) = (MapCatalog.Get("zirodidez")!, MapCatalog.Get("dustline")!);
        CheckpointUnlocks.Record(map.sceneName, 10);
        MainMenu.Choose(map);
        CoopCheckpoint.PickNext(map);
        MainMenu.Choose(map);
        Assert.Equal(10, CoopCheckpoint.PickFor(map));
        MainMenu.Choose(other);
        MainMenu.Choose(map);
        Assert.Equal(0, CoopCheckpoint.PickFor(map));
    }

    /// <summary>Where the host no longer answers, that takes a second.</summary>
    [Fact]
    public void Who_goes_back_while_his_last_session_still_closes_presses_once()
    {
        using var partner = Coop.Lobby();
        partner.Link();
        partner.Do(static () =>
        {
            NetSession.I!.EndLobby();
            JoinPage.Join(new RoomInvite("192.168.1.5", null));
        });
        Partner.Play(0.5f);
        Assert.Equal((true, "WAITING FOR HOST"), (Net.HasRemotePeers, partner.Get(static () => NetSession.I!.Status)));
        Assert.Empty(Errors);
    }

    /// <summary>The question hides the lobby, and what he answers is meant for two.</summary>
    [Fact]
    public void A_host_whose_partner_goes_while_he_is_asked_about_a_saved_run_keeps_it_and_begins_none_alone()
    {
        Profile.AddXP(Profile.XpForRank(12));
        BriefingLedger.KnowUpTo(12);
        using var partner = Coop.Lobby();
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Host);
        var run = SavedRunFormatTests.Full();
        run.gameVersion = RunSave.GameVersion;
        Assert.True(RunSave.Write(run));
        partner.Do(static () => LobbyPresence.LocalReady = true);
        Partner.Play(5f);
        MainMenu.StartCoop();
        Partner.Play(0.5f);
        partner.Do(static () => NetSession.I!.EndLobby());
        Partner.Play(0.5f);
        Assert.False(Net.HasRemotePeers);
        Click(Scenes.FindObject("Yes")!);
        Partner.Play(2f);
        Assert.Equal((false, "MainMenu"), (LoadingScreen.Visible, Scenes.Active.Name));
        Assert.NotNull(RunSave.Peek("zirodidez"));
    }

    /// <summary>Before the question, he would have had to wait for him.</summary>
    [Fact]
    public void Whoever_comes_while_a_host_is_asked_about_a_saved_run_may_get_ready()
    {
        Profile.AddXP(Profile.XpForRank(12));
        BriefingLedger.KnowUpTo(12);
        _ = new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        Loop.StepFor(0.2f);
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Host);
        var run = SavedRunFormatTests.Full();
        run.gameVersion = RunSave.GameVersion;
        Assert.True(RunSave.Write(run));
        Loop.StepFor(1f);
        MainMenu.StartCoop();
        using var partner = Coop.Guest();
        Partner.Play(1f);
        Assert.True(Net.HasRemotePeers);
        Click(Scenes.FindObject("Yes")!);
        Partner.Play(2f);
        Assert.Equal((false, "MainMenu"), (LoadingScreen.Visible, Scenes.Active.Name));
    }

    /// <summary>He was about to press START MATCH, or comes back from the maps to do so.</summary>
    /// <param name="atOnce">After a match, CHANGE MAP leads right on to them.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_host_whose_partner_has_just_gone_begins_no_match_alone_by_a_press_that_was_meant_for_two(bool atTheMaps, bool atOnce)
    {
        Profile.AddXP(Profile.XpForRank(12));
        BriefingLedger.KnowUpTo(12);
        using var partner = Coop.Lobby();
        if (atOnce) MenuScreen.Find<HostPage>()?.Object.DestroyNow();
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Host);
        if (atOnce) MenuScreen.Find<HostPage>()!.ChooseMap();
        partner.Do(static () => LobbyPresence.LocalReady = true);
        Partner.Play(1f);
        if (atTheMaps) MenuScreen.Find<HostPage>()!.ChooseMap();
        Partner.Play(0.5f);
        partner.Do(static () => NetSession.I!.EndLobby());
        Partner.Play(0.1f);
        MenuScreen.Find<MapPage>()?.Close();
        Partner.Play(0.4f);
        Click(Scenes.FindObject("StartCoop")!);
        Assert.False(Net.HasRemotePeers || LoadingScreen.Visible);
        // Then he may do so all the same.
        Partner.Play(1f);
        Assert.True(Scenes.FindObject("StartCoop")!.Get<UiButton>()!.Usable);
    }

    /// <summary>He has played on alone, and hasn't heard yet that his partner is on his way back.</summary>
    [Fact]
    public void A_later_start_begins_there_again_though_a_partner_comes_while_the_map_loads()
    {
        CheckpointRun.ArmCoop("zirodidez", 10);
        Coop.MatchAlone("Zirodidez");
        Assert.Equal(11, CheckpointRun.StartWave);
        using var partner = Coop.Guest();
        for (var left = 600; left > 0 && !Net.HasRemotePeers; left--) Partner.Step(1f / 60f);
        Assert.Equal(MatchMode.Solo, MatchConfig.mode);
        GameSession.I!.Restart();
        for (var left = 60; left > 0 && !partner.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Play(0.5f);
        Assert.Equal((11, 11), (WaveDirector.I!.CurrentWave, partner.Get(static () => CheckpointRun.StartWave)));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_comes_late_to_a_later_start_reads_from_which_wave_on_he_played()
    {
        CheckpointRun.ArmCoop("zirodidez", 10);
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.StartWave(20);
        using var late = Coop.Guest();
        for (var left = 20; left > 0 && !late.Get(static () => ProgressionTracker.I.Exists()); left--) Partner.Play(0.5f);
        Assert.Equal((11, 20), late.Get(static () => (CheckpointRun.StartWave, ProgressionTracker.I!.FinishRun("Zirodidez", 20).startWave)));
    }

    /// <summary>The squad's table called it the time of the run, which his host's gave as many minutes more.</summary>
    [Fact]
    public void Who_comes_late_reads_that_the_time_he_sees_is_his_own()
    {
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.StartWave(3);
        using var late = Coop.Guest();
        Partner.Play(1f);
        Coop.Uncover(late);
        InputDevices.Feed("key/tab", 1f);
        late.Do(static () => InputDevices.Feed("key/tab", 1f));
        Partner.Play(0.5f);
        Assert.Equal(("RUN TIME", "YOUR TIME"), (Says(), late.Get(Says)));

        static string? Says() => Scenes.FindObject("ClockLabel")?.Get<LocText>()?.Text;
    }

    [Fact]
    public void Who_turns_back_as_the_host_starts_stays_in_the_menu()
    {
        using var partner = Coop.Lobby();
        partner.Do(static () => Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join));
        Partner.Play(1f);
        NetSession.I!.LoadMatch("Zirodidez");
        partner.Do(static () => InputDevices.Tap("key/escape"));
        Partner.Play(5f);
        Assert.Equal("Zirodidez", Scenes.Active.Name);
        Assert.Equal(("MainMenu", MainMenu.Page.Hub.ToString(), false), partner.Get(static () => (Scenes.Active.Name, Scenes.FindFirst<MainMenu>()?.Shown.ToString(), LoadingScreen.Visible)));
        // The host began for both, and would wait for him.
        for (var left = 20; left > 0 && !HostReads(); left--) Partner.Play(0.5f);
        Assert.True(HostReads());
        Assert.Empty(Errors);

        static bool HostReads() => Scenes.FindAll<UiText>().Exists(static text => text is { Text: "PARTNER LEFT", Object.Name: "Title" });
    }

    /// <summary>The lobby may close under the guest's page just before his own press, or after it.</summary>
    [Theory]
    [InlineData(0f, "key/escape")]
    [InlineData(0.05f, "key/escape")]
    [InlineData(0.15f, "key/escape")]
    [InlineData(0.05f, "mouse/leftButton")]
    [InlineData(0.3f, "mouse/leftButton")]
    public void Who_turns_back_with_his_host_presses_once(float later, string press)
    {
        using var partner = Coop.Lobby();
        MenuScreen.Open<HostPage>(static () => NetSession.I!.EndLobby());
        partner.Do(static () => Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join));
        Partner.Play(1f);
        partner.Do(static () =>
        {
            var back = Scenes.FindObject("Hint_BACK")!.Get<UiRect>()!;
            Mouse.FeedMove(back.ToScreen(back.Size * 0.5f), Vector2.One);
        });
        Partner.Play(0.1f);
        InputDevices.Tap("key/escape");
        Partner.Play(later);
        partner.Do(() => InputDevices.Tap(press));
        Partner.Play(1f);
        Assert.Equal((MainMenu.Page.Hub.ToString(), ""), partner.Get(static () => ($"{Scenes.FindFirst<MainMenu>()!.Shown}", NetSession.I!.Status)));
    }

    [Fact]
    public void Who_chooses_a_companion_while_his_host_closes_the_lobby_goes_on_at_once()
    {
        using var partner = Coop.Lobby();
        partner.Do(static () => Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join));
        Partner.Play(1f);
        partner.Do(static () => MenuScreen.Open<CompanionPicker>());
        Partner.Play(0.5f);
        NetSession.I!.EndLobby();
        Partner.Play(0.8f);
        Assert.Equal(("HOST CLOSED THE LOBBY", true), partner.Get(static () => (NetSession.I!.Status, MenuScreen.Top is CompanionPicker { Ready: true })));
    }

    /// <summary>The lobby is still there, and its code leads back to it.</summary>
    /// <param name="slept">His machine did, and the host no longer knows him.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_guest_whose_line_breaks_in_the_lobby_does_not_read_that_his_host_has_closed_it(bool slept)
    {
        using var partner = Coop.Lobby();
        Partner.Play(2f);
        if (slept)
        {
            partner.Do(static () => Loop.Step(0.02f, Clock.UtcNow.AddSeconds(61)));
            Partner.Play(0.1f);
            NetworkManager.Current!.Disconnect(1);
        }
        else
        {
            partner.Cut();
        }

        Partner.Play(12f);
        Assert.Equal(("CONNECTION LOST", nameof(SessionKind.None)), partner.Get(static () => (NetSession.I!.Status, $"{NetSession.I.Kind}")));
        Assert.Empty(Errors);
    }

    /// <summary>Until he is given up he stays on the page for a minute, as if he only took his time.</summary>
    [Fact]
    public void A_guest_reads_in_the_lobby_that_nothing_is_heard_of_his_host()
    {
        using var partner = Coop.Lobby();
        partner.Do(static () =>
        {
            MenuScreen.Open<JoinPage>();
            LobbyPresence.LocalReady = true;
        });
        Partner.Play(2f);
        Assert.Equal((true, false), partner.Get(Reads));
        partner.Do(static () => Loop.StepFor(9f, 1f / 30f));
        Assert.Equal((false, true), partner.Get(Reads));
        Partner.Play(1.5f);
        Assert.Equal((true, false), partner.Get(Reads));

        static (bool, bool) Reads() => (Says("WAITING FOR HOST"), Says("The host isn't responding."));

        static bool Says(string line) => Scenes.FindAll<LocText>(includeInactive: false).Exists(text => text.Text == line);
    }

    /// <summary>His partner has given him up meanwhile. Or only his clock was put right, and both are still there.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_host_who_slept_too_long_for_his_partner_finds_his_lobby_empty(bool slept)
    {
        using var partner = Coop.Lobby();
        ((LocalTransport)NetworkManager.Current!.Transport).Cut = slept;
        Loop.Step(0.02f, Clock.UtcNow.AddHours(1));
        Partner.Play(5f);
        Assert.Equal(!slept, Net.HasRemotePeers);
    }

    /// <summary>Without the map he would be thrown out of the room.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_match_that_waits_for_the_partners_map_begins_by_itself_with_it_and_not_without(bool comes)
    {
        Profile.AddXP(Profile.XpForRank(90));
        MapPackDelivery.Boot();
        using var partner = Coop.Lobby(static () => FetchFrom(new SlowShop()));
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Host);
        MatchConfig.mapId = "redline";
        partner.Do(static () => LobbyPresence.LocalReady = true);
        Partner.Play(2f);
        MainMenu.StartCoop();
        Partner.Play(5f);
        Assert.True(MapDownloadScreen.IsOpen);
        Assert.False(LoadingScreen.Visible);
        if (!comes)
        {
            // Nothing more has come for a minute: the host decides.
            Partner.Play(60f, 0.1f);
            Assert.Equal((false, false, "MainMenu"), (MapDownloadScreen.IsOpen, LoadingScreen.Visible, Scenes.Active.Name));
            return;
        }

        partner.Do(static () => FetchFrom(new SimulatedMapPacks(seconds: 1f)));
        for (var left = 60; left > 0 && !partner.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Play(0.5f);
        Assert.Equal("Redline", partner.Get(static () => Scenes.Active.Name));
    }

    [Fact]
    public void A_host_whose_partner_goes_while_he_fetches_the_map_begins_no_match_alone()
    {
        Profile.AddXP(Profile.XpForRank(90));
        using var partner = Coop.Lobby(static () => FetchFrom(new LocalMapPacks()));
        FetchFrom(new SlowShop());
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Host);
        MatchConfig.mapId = "redline";
        partner.Do(static () => LobbyPresence.LocalReady = true);
        Partner.Play(2f);
        MainMenu.StartCoop();
        Partner.Play(0.5f);
        Assert.True(MapDownloadScreen.IsOpen);

        partner.Do(static () => NetSession.I!.EndLobby());
        Partner.Play(0.5f);
        FetchFrom(new SimulatedMapPacks(seconds: 1f));
        Partner.Play(10f);
        Assert.Equal((false, false, "MainMenu"), (MapDownloadScreen.IsOpen, LoadingScreen.Visible, Scenes.Active.Name));
        Assert.Equal(MainMenu.Page.Host, Scenes.FindFirst<MainMenu>()!.Shown);
    }

    /// <summary>Phones get their maps one after the other.</summary>
    [Fact]
    public void The_host_waits_for_a_partner_who_still_fetches_the_map()
    {
        Profile.AddXP(Profile.XpForRank(90));
        using var partner = Coop.Lobby(static () => FetchFrom(new SlowShop()));
        MatchConfig.mapId = "kilnscar";
        Partner.Play(1.5f);
        Assert.Equal(0, MapPackLobby.Waits("Kilnscar"));
        Assert.Null(MapPackLobby.Waits("redline"));
        // Nothing more has come for a minute.
        Partner.Play(60f, 0.1f);
        Assert.Null(MapPackLobby.Waits("kilnscar"));
        MatchConfig.mapId = "redline";
        Partner.Play(1.5f);
        Assert.Equal(0, MapPackLobby.Waits("redline"));
        partner.Do(static () => NetSession.I!.EndLobby());
        Partner.Play(0.3f);
        Assert.Null(MapPackLobby.Waits("redline"));
    }

    [Fact]
    public void The_host_hears_at_once_that_his_partner_has_the_map_that_he_has_just_picked()
    {
        Profile.AddXP(Profile.XpForRank(90));
        using var partner = Coop.Lobby(static () => FetchFrom(new LocalMapPacks()));
        foreach (var map in (string[])["kilnscar", "redline", "dustline"])
        {
            MatchConfig.mapId = map;
            Partner.Play(0.2f);
            Assert.False(MapPackLobby.HostMustWait(map));
        }
    }

    /// <summary>A phone away from home fetches nothing large of its own accord.</summary>
    [Fact]
    public void A_guest_is_asked_whether_the_hosts_map_may_come_without_wifi()
    {
        Profile.AddXP(Profile.XpForRank(90));
        MatchConfig.mapId = "redline";
        using var partner = Coop.Lobby(static () =>
        {
            Device.Profile = DeviceProfile.SimulatedPhone with { Network = NetworkReach.Carrier };
            FetchFrom(new SimulatedMapPacks(seconds: 3f));
        });
        Partner.Play(2f);
        Assert.Equal((true, true), partner.Get(static () => (MapDownloadScreen.IsOpen, ConfirmDialog.IsOpen)));

        // Another map, which is there already.
        partner.Do(static () => ConfirmDialog.CloseAll());
        MatchConfig.mapId = "zirodidez";
        Partner.Play(2f);
        Assert.False(partner.Get(static () => MapDownloadScreen.IsOpen));

        MatchConfig.mapId = "kilnscar";
        Partner.Play(2f);
        Assert.True(partner.Get(static () => MapDownloadScreen.IsOpen));
        NetSession.I!.EndLobby();
        Partner.Play(1f);
        Assert.False(partner.Get(static () => MapDownloadScreen.IsOpen));
    }

    /// <summary>The question comes in place of the notice that leads out of there.</summary>
    [Theory]
    [InlineData("WAIT",     "WAITING FOR WI-FI")]
    [InlineData("DOWNLOAD", "STILL DOWNLOADING")]
    public void Who_joins_a_match_without_its_map_gets_back_to_the_menu_whatever_he_says_to_mobile_data(string answer, string why)
    {
        Profile.AddXP(Profile.XpForRank(90));
        MapPackDelivery.Boot();
        MatchConfig.mapId = "redline";
        Coop.MatchAlone("Redline");
        using var partner = Coop.Guest(static () =>
        {
            Device.Profile = DeviceProfile.SimulatedPhone with { Network = NetworkReach.Carrier };
            FetchFrom(new SimulatedMapPacks());
        });
        Partner.Play(3f);
        Press(answer);
        Assert.Equal((true, true), partner.Get(() => (ConfirmDialog.Asks("MAP NOT READY"), Scenes.FindAll<LocText>().Any(text => text.Text == why))));
        Press("OK");
        Assert.Equal(("MainMenu", false), partner.Get(static () => (Scenes.Active.Name, ConfirmDialog.IsOpen)));

        void Press(string label)
        {
            partner.Do(() =>
            {
                UiEvents.Select(Scenes.FindAll<UiButton>().First(button => button.Object.GetInChildren<UiText>()?.Text == label).Object);
                InputDevices.Tap("key/enter");
            });
            Partner.Play(2f);
        }
    }

    [Theory]
    [InlineData("GOLD BADGE", "DEAD EYE", "", "GOLD BADGE · DEAD EYE")]
    [InlineData("", "DEAD EYE", "PRESTIGE · 36", "DEAD EYE · PRESTIGE · 36")]
    [InlineData("GOLD BADGE", "GLASS RUNNER", "PRESTIGE · 36", "GOLD BADGE · GLASS RUNNER")]
    [InlineData("", "", "", "")]
    public void A_card_has_room_for_whole_words_only(string badge, string title, string prestige, string tag) => Assert.Equal(tag, LobbyCard.TagOf(badge, title, prestige));

    private static void FetchFrom(IMapPackStore store)
    {
        MapPackDelivery.ResetStatics();
        MapPackDelivery.Store = store;
        MapPackDelivery.Boot();
    }

    private sealed class SlowShop : IMapPackStore
    {
        public void AskStates(string[] packs, Action<PackReport[]> answer) => answer(Array.ConvertAll(packs, static pack => new PackReport(pack, 8)));

        public void Download(string pack, Action<PackReport> changed) { }

        public void AskForMobileData(Action<bool> answer) { }

        public string? FolderOf(string pack) => null;

        public bool Open(string path) => false;
    }

    [Theory]
    [InlineData("K7M2QX", "K7M2QX", null)]
    [InlineData(" k7m 2qx\n", "K7M2QX", null)]
    [InlineData("K7M2QX @ play.example.org", "K7M2QX", "play.example.org")]
    [InlineData("k7m2qx@203.0.113.7:7790", "K7M2QX", "203.0.113.7:7790")]
    [InlineData("K7M2QX @ http://example.org/x", null, null)]
    [InlineData("Come and play!", null, null)]
    [InlineData("", null, null)]
    public void An_invitation_is_read_however_it_was_sent(string pasted, string? code, string? service)
    {
        var read = RoomInvite.Parse(pasted);
        Assert.Equal((code, service), (read?.Code, read?.Service?.ToString()));
        if (read is { } invite) Assert.Equal(invite, RoomInvite.Parse(invite.ToString()));
    }

    /// <summary>A lobby on the own network has an address instead of a code, and that can be copied like one.</summary>
    [Theory]
    [InlineData(" 192.168.1.5\n", true)]
    [InlineData("192.168.1.5:50123", true)]
    [InlineData("See you at 8.30.", false)]
    public void A_hosts_copied_address_can_be_pasted(string copied, bool taken)
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        MenuScreen.Open<JoinPage>();
        Loop.StepFor(0.5f);
        Assert.Equal(taken, InputDevices.Pasted!(copied));
        Loop.StepFor(0.1f);
        Assert.Equal(taken, UiEvents.Selected is { Name: "JoinGo" } join && join.Get<UiButton>()!.Interactable);
    }

    /// <summary>A pad doesn't reach it. Whoever lays it down to take the mouse reads how.</summary>
    [Fact]
    public void Only_whoever_can_copy_the_code_reads_how()
    {
        Coop.MatchAlone("Zirodidez");
        Gamepad.Connect("Pad");
        Loop.StepFor(1f);
        Press("pad/dpad/down", after: 0.1f);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(1f);
        Assert.Equal((true, false), Reads());
        Press("key/downArrow", after: 1f);
        Assert.Equal((true, true), Reads());

        static (bool, bool) Reads() => (Says("YOUR PARTNER JOINS"), Says("CLICK TO COPY"));

        static bool Says(string words) => Scenes.FindAll<LocText>(includeInactive: false).Exists(text => text.Text.Contains(words, StringComparison.Ordinal));
    }

    /// <summary>Without its dots it would be taken for a room's code.</summary>
    [Fact]
    public void An_address_can_be_typed_on_a_number_pad_that_has_a_comma()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        MenuScreen.Open<JoinPage>();
        Loop.StepFor(0.5f);
        InputDevices.Type("192,168,1,5");
        Assert.Equal("192.168.1.5", Scenes.FindAll<UiInput>().Single(static input => input.Usable).Text);
    }

    /// <summary>Where no service answers the host, that is his address.</summary>
    [Theory]
    [InlineData("192.168.1.5:50123", "192.168.1.5:50123")]
    [InlineData("k7m-2qx", "K7M2QX")]
    public void What_stands_on_a_hosts_screen_can_be_typed_under_FIND_CO_OP(string typed, string taken)
    {
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine()));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(1f);
        Press("key/q");
        var field = Scenes.FindAll<UiInput>().Single(static input => input.Usable);
        field.Begin();
        InputDevices.Type(typed);
        Assert.Equal(taken, field.Text);
    }

    /// <summary>He would look for the fault at his friend's.</summary>
    [Fact]
    public void Who_has_no_network_does_not_read_that_nobody_hosts_there()
    {
        Device.Profile = Device.Profile with { Network = NetworkReach.None };
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        MenuScreen.Open<JoinPage>();
        Loop.StepFor(0.5f);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text is { Object.Name: "Caption", Text: CoopOnline.FailedLine });
    }

    /// <summary>His partner still plays, and knows nothing of a crash. One press leads back to him.</summary>
    [Fact]
    public void The_menu_opens_at_the_room_that_a_match_was_torn_from()
    {
        Preferences.Set("quellor.coop.lastroom", $"K7M2QX|{Clock.UtcNow.Ticks}");
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        Assert.True(UiEvents.Selected is { Name: "JoinGo" } join && join.Get<UiButton>()!.Interactable);
        MenuScreen.Find<JoinPage>()!.Close();
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f);
        Assert.Null(MenuScreen.Find<JoinPage>());
    }

    /// <summary>The first service that a player hears of becomes his own, once it has led him somewhere. Whoever has one keeps it.</summary>
    [Theory]
    [InlineData(null, "play.example.org")]
    [InlineData("home.example.org", "home.example.org")]
    public void An_invitation_to_another_service_takes_nobody_away_from_his_own(string? own, string onTheWay)
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine { Delay = 5f }));
        Scenes.LoadNow("MainMenu");
        ServicePlace.Chosen = own is null ? null : ServiceAddress.Parse(own);
        Loop.StepFor(0.5f);
        MenuScreen.Open<JoinPage>();
        Loop.StepFor(0.5f);
        Assert.True(InputDevices.Pasted!("K7M2QX @ play.example.org"));
        Loop.StepFor(0.5f);

        // After a no, the next press doesn't lead there, either: he is asked again.
        Scenes.FindObject("No")!.Get<UiButton>()!.Click();
        Loop.StepFor(0.5f);
        Scenes.FindObject("JoinGo")!.Get<UiButton>()!.Click();
        Loop.StepFor(0.5f);
        Scenes.FindObject("Yes")!.Get<UiButton>()!.Click();
        Loop.StepFor(0.5f);
        Assert.Equal(onTheWay, ServicePlace.Chosen?.Host);

        // Nobody answers yet. He tries again later, and isn't asked anew.
        for (var left = 130; left > 0 && NetSession.I!.Busy; left--) Loop.StepFor(1f);
        Assert.Equal(own, ServicePlace.Chosen?.Host);
        Scenes.FindObject("JoinGo")!.Get<UiButton>()!.Click();
        Loop.StepFor(0.1f);
        Assert.Equal(onTheWay, ServicePlace.Chosen?.Host);
        MenuScreen.Find<JoinPage>()!.Close();
        Assert.Equal(own, ServicePlace.Chosen?.Host);

        // The code still stands there when he comes back, and leads nowhere but to that service.
        NetSession.I!.EndLobby();
        MenuScreen.Open<JoinPage>();
        Loop.StepFor(0.5f);
        Scenes.FindObject("JoinGo")!.Get<UiButton>()!.Click();
        Assert.True(ConfirmDialog.IsOpen);
    }

    /// <summary>Whoever runs a service at home copies its address there. His friends elsewhere know it by that of his router, and his own game by that of its machine.</summary>
    /// <param name="fault">Of his own service, once he joins.</param>
    [Theory]
    [InlineData("203.0.113.7", "192.168.1.5", OnlineError.None)]
    [InlineData("203.0.113.7", "192.168.1.5", OnlineError.NetworkError)]
    [InlineData("203.0.113.7", "192.168.1.5", OnlineError.RequestTimedOut)]
    [InlineData("192.168.1.5", "203.0.113.7", OnlineError.None)]
    [InlineData("127.0.0.1", "192.168.1.5", OnlineError.None)]
    public void An_address_of_another_house_takes_nobody_away_from_the_same_service(string own, string copied, OnlineError fault)
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        var line = new SimulatedLine();
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", line));
        Scenes.LoadNow("MainMenu");
        ServicePlace.Chosen = ServiceAddress.Parse(own);
        Loop.StepFor(0.5f);
        MenuScreen.Open<JoinPage>();
        Loop.StepFor(0.5f);
        Assert.True(InputDevices.Pasted!($"K7M2QX @ {copied}"));
        Loop.StepFor(0.5f);
        Assert.False(ConfirmDialog.IsOpen);

        // Nobody has such a room there, or nobody answers. He may be a guest in that house.
        line.Fault = fault;
        Scenes.FindObject("JoinGo")!.Get<UiButton>()!.Click();
        Loop.StepFor(10f);
        Assert.True(ConfirmDialog.IsOpen);
    }

    /// <summary>It is away for a moment, or only doesn't tell the way to the host. He doesn't want to go elsewhere, and tries again.</summary>
    /// <param name="answers">The service does, though not for its relay.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_room_at_ones_own_service_is_found_there_when_it_is_back(bool answers)
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        var (world, line, relays) = (SimulatedWorld.Begin(), new SimulatedLine(), new SimulatedLine { Fault = OnlineError.NetworkError });
        var room = world.Create("bo", new NewRoom(2, Private: true, [], new() { ["net"] = world.HostRelay("bo").Code })).Value;
        Online.Use(SimulatedServices.Make(world, "ann", line) with { Relay = SimulatedServices.Make(world, "ann", relays).Relay });
        Scenes.LoadNow("MainMenu");
        ServicePlace.Chosen = ServiceAddress.Parse("203.0.113.7");
        Loop.StepFor(0.5f);
        MenuScreen.Open<JoinPage>();
        Loop.StepFor(0.5f);
        Assert.True(InputDevices.Pasted!($"{room.Code} @ 192.168.1.5"));
        if (!answers) line.Fault = OnlineError.NetworkError;
        Join(10f);
        Assert.Equal(!answers, ConfirmDialog.IsOpen);
        if (!answers) Scenes.FindObject("No")!.Get<UiButton>()!.Click();
        line.Fault = relays.Fault = OnlineError.None;
        Loop.StepFor(0.5f);
        Join(0.5f);
        Assert.True(NetSession.I!.FoundRoom);

        static void Join(float seconds)
        {
            Scenes.FindObject("JoinGo")!.Get<UiButton>()!.Click();
            Loop.StepFor(seconds);
        }
    }

    /// <summary>The machine slept, and the host has given him up meanwhile. Or only its clock was put right, and he plays on.</summary>
    [Theory]
    [InlineData(59, true, false)]
    [InlineData(61, true, true)]
    [InlineData(7200, false, false)]
    [InlineData(-7200, false, false)]
    public void Who_wakes_up_after_a_minute_is_told_soon_that_his_link_is_gone(int seconds, bool slept, bool isGone)
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        partner.Spoil(cut: slept);
        partner.Do(() => Loop.Step(0.02f, Clock.UtcNow.AddSeconds(seconds)));
        Partner.Play(5f);
        Assert.Equal(isGone, partner.Get(static () => ConfirmDialog.IsOpen));
        Assert.Equal(isGone, partner.Lines.Exists(static line => line.Contains("ev=DEAD_LINK why=background n=61")));
    }

    /// <summary>He is awake for less than a second when the host's machine answers that it doesn't know him any more.</summary>
    [Fact]
    public void Who_slept_on_the_own_network_may_go_back_also_when_the_host_no_longer_knows_him()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        partner.Do(static () => Loop.Step(0.02f, Clock.UtcNow.AddSeconds(61)));
        Partner.Play(0.1f);
        NetworkManager.Current!.Disconnect(1);
        Partner.Play(1f);
        Assert.Equal("CONNECTION LOST", partner.Get(static () => Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text));
    }
}
