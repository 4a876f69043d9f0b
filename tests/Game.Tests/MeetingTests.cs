using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>
/// Two copies of the game find each other in the menu. Whatever either player does on the way, in the end both are in one room, or both are free and whoever
/// asked has been told.
/// </summary>
public sealed class MeetingTests : GameTest
{
    private const string Together = "TOGETHER";

    private static SimulatedLine? _line;

    public static TheoryData<string, string, float, string> Ways => new()
    {
        // Way       who does what              after  what comes of it, in the words for who asked
        { "ask",     "",                        0f,    Together },
        { "ask",     "bo cancels",              0.5f,  "ASK TO JOIN" },
        { "ask",     "ann declines",            2f,    "ANN SAID NO" },
        { "ask",     "ann says nothing",        0f,    "ANN SAID NO" },
        { "ask",     "ann closes her page",     2.5f,  "HOST CLOSED THE LOBBY" },
        { "ask",     "bo closes his page",      0.5f,  Together },
        { "ask",     "ann opens JOIN CO-OP",    0f,    Together },
        { "ask",     "ann's line breaks",       1f,    "NO ANSWER FROM ANN" },
        { "invite",  "",                        0f,    Together },
        { "invite",  "ann closes her page",     0.05f, "JOIN CO-OP" },
        { "invite",  "bo declines",             2f,    "FIND CO-OP" },
        { "invite",  "bo closes his page",      4.5f,  Together },
        { "both ask", "",                       0f,    Together },
        { "both invite", "",                    0f,    Together },
        { "quick",   "",                        0f,    Together },
        { "quick",   "bo closes his page",      0f,    "FIND CO-OP" },
    };

    [Theory]
    [MemberData(nameof(Ways))]
    public void Both_are_in_one_room_or_both_are_free_and_told_why(string way, string what, float after, string result)
    {
        var guest = Meet();
        var answers = what is not ("ann declines" or "ann says nothing" or "bo declines");
        if (way.EndsWith("invite", StringComparison.Ordinal)) Befriend(guest);
        if (way.StartsWith("both", StringComparison.Ordinal)) MenuScreen.Open<FindCoopScreen>();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        switch (way)
        {
            case "ask": guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single())); break;
            case "invite": FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single()); break;
            case "both ask":
                FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single());
                guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
                break;
            case "both invite":
                FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
                guest.Do(static () => FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single()));
                break;
            default:
                FindCoop.I!.OpenHostPage();
                Play(2f);
                MenuScreen.Find<HostPage>()!.Close();
                Play(1f);
                MenuScreen.Open<FindCoopScreen>();
                FindCoop.I.QuickMatchTap();
                Play(17f);
                guest.Do(static () => FindCoop.I!.QuickMatchTap());
                break;
        }

        for (var time = 0f; time < 60f; time += 0.25f)
        {
            if (what.Length > 0 && time <= after && after < time + 0.25f) Disturb(guest, what);
            if (answers && (time is 1.5f or 4f))
            {
                Press("ACCEPT");
                guest.Do(static () => Press("ACCEPT"));
            }

            Play(0.25f);
            if (result != Together && guest.Get(() => Says(result)) && time > after + 1f) break;
        }

        if (result == Together)
        {
            Assert.Equal("OnlineHost OnlineClient", $"{NetSession.I!.Kind} {guest.Get(static () => NetSession.I.Live()?.Kind.ToString() ?? "None")}");
            Assert.True(Net.HasRemotePeers);
        }
        else
        {
            Assert.True(guest.Get(() => Says(result)), guest.Get(static () => string.Join(" | ", Texts())));
            Assert.Equal("None", guest.Get(static () => NetSession.I.Live()?.Kind.ToString() ?? "None"));
            Assert.True(guest.Get(static () => OnlinePresence.I.Asking is null));
        }

        Assert.Null(MenuScreen.Find<JoinRequestPopup>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_asks_during_a_briefing_waits_until_it_is_read()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        UnlockBriefing.OpenArchive();
        Play(2f);
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        Play(15f);
        Assert.Null(MenuScreen.Find<JoinRequestPopup>());
        MenuScreen.Find<UnlockBriefing>()!.Close();
        Play(1.5f);
        Press("ACCEPT");
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>The letters would be lost, and the enter behind them would say no.</summary>
    [Fact]
    public void Who_asks_while_the_player_types_waits_until_it_is_typed()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        MenuScreen.Open<FindCoopScreen>();
        Play(2f);
        InputDevices.Tap("key/e");
        Play(1f);
        var field = Scenes.FindAll<UiInput>().Single(static input => input.Usable);
        UiEvents.Select(field.Object);
        field.Begin();
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        foreach (var letter in "CAT#4821")
        {
            InputDevices.Type($"{letter}");
            Play(0.7f);
        }

        Assert.Equal("CAT#4821", field.Text);
        InputDevices.Tap("key/enter");
        Play(2f);
        Press("ACCEPT");
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>He drags its window, or his machine has something else to do for a moment.</summary>
    [Fact]
    public void Whoever_is_let_in_while_his_game_hangs_gets_there()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        Play(2f);
        guest.StepAlone(3f);
        Press("ACCEPT");
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>He has pressed HOST CO-OP a moment ago, and his service takes its time.</summary>
    [Fact]
    public void Whoever_is_let_in_while_the_room_opens_gets_there()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        _line!.Delay = 1.5f;
        FindCoop.I!.OpenHostPage();
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        for (var left = 100; left > 0 && MenuScreen.Find<JoinRequestPopup>() is not { Ready: true }; left--) Play(0.1f);
        Assert.True(NetSession.I!.Busy);
        _line.Delay = 0.05f;
        Press("ACCEPT");
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>He has gone elsewhere while he waited for the yes.</summary>
    [Fact]
    public void Whoever_is_let_in_first_answers_what_he_is_just_asked()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        guest.Do(static () =>
        {
            FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single());
            MenuScreen.Find<FindCoopScreen>()!.Close();
            ConfirmDialog.Ask("QUIT QUELLOR?", "", "QUIT", "CANCEL", null, null, danger: true);
        });
        for (var left = 20; left > 0 && MenuScreen.Find<HostPage>() is null; left--)
        {
            Play(0.5f);
            Press("ACCEPT");
        }

        Play(6f);
        Assert.True(guest.Get(static () => MenuScreen.Top is ConfirmDialog));
        guest.Do(static () => InputDevices.Tap("key/escape"));
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>He is asked something himself when the answer comes, on the page or elsewhere.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_is_turned_away_while_he_reads_a_question_hears_of_it_afterwards(bool leaves)
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        guest.Do(() =>
        {
            FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single());
            if (leaves) MenuScreen.Find<FindCoopScreen>()!.Close();
            ConfirmDialog.Ask("QUIT QUELLOR?", "", "QUIT", "CANCEL", null, null, danger: true);
        });
        for (var left = 20; left > 0 && MenuScreen.Find<JoinRequestPopup>() is not { Ready: true }; left--) Play(0.5f);
        Press("DECLINE");
        Play(8f);
        guest.Do(static () => InputDevices.Tap("key/escape"));
        Play(0.5f);
        Assert.True(guest.Get(static () => Says("ANN SAID NO")));
        Assert.Empty(Errors);
    }

    /// <summary>Two have invited each other. One reads a question for so long that the other comes to him.</summary>
    [Fact]
    public void Whoever_has_company_when_he_has_answered_stays_with_it()
    {
        var guest = Meet();
        FindCoop.I!.OpenHostPage();
        for (var left = 30; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        ConfirmDialog.Ask("QUIT QUELLOR?", "", "QUIT", "CANCEL", null, null, danger: true);
        FindCoop.I.JoinRoom(new RoomInvite("QQQQQQ", null));
        var code = NetSession.I!.HostRoomCode;
        guest.Do(() => _ = NetSession.Ensure().JoinOnline(code));
        for (var left = 30; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        InputDevices.Tap("key/escape");
        Play(3f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>He comes by the first page, which has had something to ask him since his last match, or has the new day's supply for him.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_asked_on_his_way_to_a_room_answers_first(bool isSupply)
    {
        Meet();
        FindCoop.I!.JoinRoom(new RoomInvite("QQQQQQ", null));
        if (isSupply) MenuScreen.Open<LiveRuzLoginCard>();
        else ConfirmDialog.Ask("PRESTIGE IS NEW", "", "SPEND", "LATER", null, null, danger: false);
        Play(3f);
        Assert.True(isSupply ? MenuScreen.Top is LiveRuzLoginCard : MenuScreen.Top is ConfirmDialog);
        InputDevices.Tap("key/escape");
        Play(3f);
        Assert.IsType<JoinPage>(MenuScreen.Top);
        Assert.Empty(Errors);
    }

    /// <summary>The first key that he pressed in the lobby would be the one for walking.</summary>
    [Fact]
    public void Whoever_is_let_in_while_he_chooses_a_key_presses_it_first()
    {
        Meet();
        SettingsMenu.Open(section: "KEYBOARD");
        Play(0.5f);
        InputDevices.Tap("key/enter");
        Play(0.1f);
        FindCoop.I!.JoinRoom(new RoomInvite("QQQQQQ", null));
        Play(3f);
        Assert.IsType<SettingsMenu>(MenuScreen.Top);
        InputDevices.Tap("key/w");
        Play(3f);
        Assert.IsType<JoinPage>(MenuScreen.Top);
        Assert.Empty(Errors);
    }

    /// <summary>He was just leaving the settings.</summary>
    [Fact]
    public void Whoever_is_let_in_leaves_by_no_press_that_was_on_its_way()
    {
        Meet();
        SettingsMenu.Open();
        Play(0.5f);
        FindCoop.I!.JoinRoom(new RoomInvite("QQQQQQ", null));
        for (var left = 100; left > 0 && MenuScreen.Find<JoinPage>() is null; left--) Play(0.05f);
        Play(0.4f);
        InputDevices.Tap("key/escape");
        Play(0.1f);
        Assert.IsType<JoinPage>(MenuScreen.Top);
    }

    /// <summary>Both have asked, so neither is asked anything, and he was just about to leave the page.</summary>
    [Fact]
    public void Whoever_is_asked_by_whom_he_has_asked_closes_his_lobby_by_no_press_that_was_on_its_way()
    {
        var guest = Meet();
        MenuScreen.Open<FindCoopScreen>();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single());
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        for (var left = 200; left > 0 && MenuScreen.Find<HostPage>() is null; left--) Play(0.05f);
        Play(0.4f);
        InputDevices.Tap("key/escape");
        Play(0.1f);
        Assert.IsType<HostPage>(MenuScreen.Top);
    }

    /// <summary>A card has few places, and anybody may enter it.</summary>
    /// <param name="says">Of another version, which is refused at once; or nothing.</param>
    [Theory]
    [InlineData("")]
    [InlineData("MAL|5|0.0.1")]
    public void Strangers_keep_nobody_from_asking(string says)
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        var card = guest.Get(static () => OnlinePresence.I.Listed.Single().LobbyId);
        for (var i = 0; i < OnlinePresenceRules.CardMembers; i++) SimulatedWorld.Shared.Join($"stranger {i}", new JoinRoom(null, card, new() { ["rq"] = says }));
        Play(says.Length > 0 ? 10f : 1f);
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        Play(2f);
        Assert.NotNull(MenuScreen.Find<JoinRequestPopup>());
        Assert.Empty(Errors);
    }

    /// <summary>No is an answer, and nobody wants to give it every minute of an evening.</summary>
    [Fact]
    public void Whoever_is_turned_away_again_and_again_is_heard_ever_less()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        var card = guest.Get(static () => OnlinePresence.I.Listed.Single().LobbyId);
        var asked = 0;
        for (var second = 0; second < 300; second++)
        {
            SimulatedWorld.Shared.Join("nag", new JoinRoom(null, card, new() { ["rq"] = OnlinePresenceRules.EncodeRequest("NAG", 5, Device.AppVersion) }));
            for (var i = 0; i < 4; i++) Loop.Step(0.25f);
            if (MenuScreen.Find<JoinRequestPopup>() is not { Ready: true }) continue;
            asked++;
            Press("DECLINE");
        }

        Assert.InRange(asked, 2, 3);
        Assert.Empty(Errors);
    }

    /// <summary>On a slow line the first request came late, and the next one seems early.</summary>
    [Fact]
    public void Whoever_asks_again_a_little_early_is_heard_when_the_minute_is_over()
    {
        var world = SimulatedWorld.Begin();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        Enter("ANN");
        Loop.StepFor(3f);
        var card = world.Mine("ann").Single().Id;
        Ask();
        Loop.StepFor(2f);
        Assert.Single(OnlinePresence.I.Requests);
        world.Remove("bo", card, "bo");
        Loop.StepFor(50f);
        Ask();
        Loop.StepFor(4f);
        Assert.Empty(OnlinePresence.I.Requests);
        Loop.StepFor(6f);
        Assert.Single(OnlinePresence.I.Requests);

        void Ask() => Assert.True(world.Join("bo", new JoinRoom(null, card, new() { [OnlinePresenceRules.KeyRequest] = OnlinePresenceRules.EncodeRequest("BO", 5, Device.AppVersion) })).Ok);
    }

    /// <summary>It was away for a while, and has forgotten all cards. Others would read that nobody is online.</summary>
    [Fact]
    public void Whoever_was_seen_online_is_so_again_as_soon_as_the_service_is_back()
    {
        var (world, line) = (SimulatedWorld.Begin(), new SimulatedLine());
        Online.Use(SimulatedServices.Make(world, "ann", line));
        Enter("ANN");
        Loop.StepFor(3f);
        (line.IsDeaf, line.Fault) = (true, OnlineError.NetworkError);
        world.Delete("ann", world.Mine("ann").Single().Id);
        Loop.StepFor(10f);
        (line.IsDeaf, line.Fault) = (false, OnlineError.None);
        Loop.StepFor(4f);
        Assert.Single(world.Find("bo", OnlinePresenceRules.IndexKey(Device.AppVersion), null));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_has_hidden_himself_is_seen_again_as_soon_as_he_likes()
    {
        var world = SimulatedWorld.Begin();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        Enter("ANN");
        foreach (var shows in (ReadOnlySpan<bool>)[true, false, true])
        {
            FindCoopPrefs.ShowOnline.Set(shows);
            Loop.StepFor(3f);
            Assert.Equal(shows ? 1 : 0, world.Find("bo", OnlinePresenceRules.IndexKey(Device.AppVersion), null).Length);
        }
    }

    /// <summary>Anybody can open a room, and show its code to all who look for one.</summary>
    [Fact]
    public void A_room_in_which_nobody_hosts_keeps_nobody_from_a_partner()
    {
        var guest = Meet();
        OpenTrap();
        MenuScreen.Open<FindCoopScreen>();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(1f);
        _line!.Delay = 0.5f;
        FindCoop.I!.QuickMatchTap();
        for (var left = 40; left > 0 && FindCoop.I.Quick.Phase != QuickMatchPhase.Joining; left--) Play(0.1f);
        // On his way there he would rather host, and must not find a page without a room.
        Scenes.FindObject("HOST CO-OP")!.Get<UiButton>()!.Click();
        Assert.True(Says("JOINING · ONE MOMENT"));
        _line.Delay = 0.05f;
        for (var left = 60; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(1f);
        guest.Do(static () => FindCoop.I!.QuickMatchTap());
        for (var left = 40; left > 0 && !Net.HasRemotePeers; left--) Play(1f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>His machine has slept while he waited, and the service has forgotten his room. Another one takes its place.</summary>
    [Fact]
    public void Quick_match_also_leads_to_a_room_that_was_opened_anew()
    {
        var guest = Meet();
        MenuScreen.Open<FindCoopScreen>();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        for (var left = 60; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        var forgotten = NetSession.I!.OnlineRoomId;
        Assert.True(SimulatedWorld.Shared.Delete("ann", forgotten).Ok);
        for (var left = 40; left > 0 && (NetSession.I.HostRoomCode.Length == 0 || NetSession.I.OnlineRoomId == forgotten); left--) Play(0.5f);
        Play(4f);
        guest.Do(static () => FindCoop.I!.QuickMatchTap());
        for (var left = 40; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>While he waited he has played alone, or with somebody who has gone since.</summary>
    [Fact]
    public void Quick_match_also_leads_to_a_room_whose_host_is_back_from_a_match()
    {
        var guest = Meet();
        MenuScreen.Open<FindCoopScreen>();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        for (var left = 60; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        Play(1f);
        NetSession.I!.BackToLobby();
        Play(4f);
        guest.Do(static () => FindCoop.I!.QuickMatchTap());
        for (var left = 40; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// He has come back from a match to pick another map, has just taken back his points to spend them anew, or has copied the code for a friend. Somebody else has
    /// an open room by then.
    /// </summary>
    [Theory]
    [InlineData("picks a map")]
    [InlineData("spends points")]
    [InlineData("sends his code")]
    public void Whoever_gets_ready_in_his_room_is_led_to_no_other(string what)
    {
        Meet();
        MenuScreen.Open<FindCoopScreen>();
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        for (var left = 60; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        Play(1f);
        if (what == "picks a map")
        {
            MainMenu.PendingMapSelect = MatchConfig.mapId;
            NetSession.I!.BackToLobby();
        }
        else if (what == "spends points") MenuScreen.Open<PrestigePage>();
        else
        {
            Play(0.5f);
            Scenes.FindObject("Address")!.Get<UiButton>()!.Click();
        }

        OpenTrap();
        Play(8f);
        Assert.True(what == "sends his code" ? MenuScreen.Find<HostPage>().Exists() : MenuScreen.Find<MapPage>().Exists() || MenuScreen.Find<PrestigePage>().Exists());
        Assert.Empty(Errors);
    }

    /// <summary>The cable has come loose, and the search still waits for an answer.</summary>
    [Fact]
    public void Quick_match_can_be_stopped_after_the_network_has_gone()
    {
        Meet();
        MenuScreen.Open<FindCoopScreen>();
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        Assert.Equal(QuickMatchPhase.Searching, FindCoop.I.Quick.Phase);
        Device.Profile = Device.Profile with { Network = NetworkReach.None };
        FindCoop.I.QuickMatchTap();
        Assert.Equal(QuickMatchPhase.Idle, FindCoop.I.Quick.Phase);
    }

    /// <summary>He still types a friend's code, without a keyboard, when the search ends with a room of his own. The letters would be lost.</summary>
    [Fact]
    public void A_lobby_that_is_due_while_the_player_types_on_the_keypad_comes_afterwards_and_the_loading_screen_covers_it()
    {
        Meet();
        MenuScreen.Open<FindCoopScreen>();
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        PadKeypad.Open("FRIEND CODE", "", "ABC", 24, static _ => { });
        Play(20f);
        Assert.IsType<PadKeypad>(MenuScreen.Top);
        InputDevices.Tap("key/escape");
        for (var left = 20; left > 0 && MenuScreen.Find<HostPage>() is null; left--) Play(0.5f);
        LoadingScreen.Begin(MapCatalog.Get("zirodidez"));
        Assert.Equal((true, false), (MenuScreen.Top is HostPage, MenuScreen.Top!.OnTop));
    }

    /// <summary>He has pasted a friend's invitation meanwhile. Below a lobby he would see neither this question nor any later one.</summary>
    [Fact]
    public void A_search_that_ends_over_a_question_opens_its_room_after_the_answer()
    {
        Meet();
        MenuScreen.Open<FindCoopScreen>();
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        ConfirmDialog.Ask("QUIT QUELLOR?", "", "QUIT", "CANCEL", null, null, danger: true);
        Play(20f);
        Assert.True(MenuScreen.Top is ConfirmDialog);
        InputDevices.Tap("key/escape");
        for (var left = 20; left > 0 && MenuScreen.Find<HostPage>() is null; left--) Play(0.5f);
        Assert.True(MenuScreen.Top is HostPage);
    }

    /// <summary>The rest of a friend's code would be lost, and the enter behind it would begin a match alone.</summary>
    [Fact]
    public void A_search_that_ends_while_the_player_types_opens_its_room_afterwards()
    {
        Meet();
        MenuScreen.Open<FindCoopScreen>();
        Play(2f);
        InputDevices.Tap("key/e");
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        var field = Scenes.FindAll<UiInput>().Single(static input => input.Usable);
        UiEvents.Select(field.Object);
        field.Begin();
        for (var letters = 20; letters > 0; letters--)
        {
            InputDevices.Type("A");
            Play(1f);
        }

        Assert.True(MenuScreen.Top is FindCoopScreen);
        InputDevices.Tap("key/escape");
        for (var left = 20; left > 0 && MenuScreen.Find<HostPage>() is null; left--) Play(0.5f);
        Assert.True(MenuScreen.Top is HostPage);
    }

    /// <summary>The search has waited for him to type it, so his lobby comes with the enter behind it.</summary>
    [Fact]
    public void Whoever_has_typed_a_wrong_code_hears_of_it_in_his_lobby()
    {
        Meet();
        SocialFriends.I.Refresh();
        MenuScreen.Open<FindCoopScreen>();
        Play(2f);
        InputDevices.Tap("key/e");
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        var field = Scenes.FindAll<UiInput>().Single(static input => input.Usable);
        UiEvents.Select(field.Object);
        field.Begin();
        foreach (var letter in "CAT#4821")
        {
            InputDevices.Type($"{letter}");
            Play(2.5f);
        }

        _line!.Delay = 0.5f;
        InputDevices.Tap("key/enter");
        Play(3f);
        Assert.Equal((true, true), (MenuScreen.Find<HostPage>() is not null, Says("CODE NOT FOUND")));
        Assert.Empty(Errors);
    }

    /// <summary>The way there takes a moment, and just then he is asked something.</summary>
    [Fact]
    public void A_room_that_quick_match_has_found_opens_after_the_answer()
    {
        var guest = Meet();
        MenuScreen.Open<FindCoopScreen>();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        for (var left = 40; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(1f);
        Play(4f);
        guest.Do(static () => FindCoop.I!.QuickMatchTap());
        for (var left = 100; left > 0 && guest.Get(static () => FindCoop.I!.Quick.Phase != QuickMatchPhase.Joining); left--) Play(0.05f);
        guest.Do(static () => ConfirmDialog.Ask("QUIT QUELLOR?", "", "QUIT", "CANCEL", null, null, danger: true));
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Play(1f);
        Assert.True(guest.Get(static () => MenuScreen.Top is ConfirmDialog));
        guest.Do(static () => InputDevices.Tap("key/escape"));
        Play(1f);
        Assert.Equal((true, true), (Net.HasRemotePeers, guest.Get(static () => MenuScreen.Top is JoinPage)));
        Assert.Empty(Errors);
    }

    /// <summary>Another room was found for him just as he pressed START MATCH. The question would lie unseen below the page on which he searches.</summary>
    [Fact]
    public void Whoever_is_asked_something_in_his_room_is_led_to_no_other()
    {
        Meet();
        FindCoop.I!.OpenHostPage();
        for (var left = 30; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        _ = ((IQuickSeat)FindCoop.I).GiveUpRoom();
        ConfirmDialog.Ask("SAVED RUN", "", "RESUME", "NEW RUN", null, null, danger: false);
        Play(1f);
        Assert.IsType<ConfirmDialog>(MenuScreen.Top);
        InputDevices.Tap("key/escape");
        Play(0.5f);
        Assert.IsType<HostPage>(MenuScreen.Top);
        Assert.Empty(Errors);
    }

    /// <summary>A tunnel takes the host's yes with it, and his friend still waits behind it.</summary>
    [Fact]
    public void Whoever_is_let_in_while_the_hosts_line_is_broken_gets_there()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        FindCoop.I!.OpenHostPage();
        for (var left = 60; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        Play(1.5f);
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        for (var left = 100; left > 0 && MenuScreen.Find<JoinRequestPopup>() is not { Ready: true }; left--) Play(0.1f);
        _line!.Fault = OnlineError.NetworkError;
        Press("ACCEPT");
        Play(3f);
        _line.Fault = OnlineError.None;
        for (var left = 30; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>There is another open room by then, to which he would go if nobody were on the way to his.</summary>
    [Fact]
    public void Whoever_has_let_somebody_in_is_led_to_no_other_room()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        MenuScreen.Open<FindCoopScreen>();
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        for (var left = 60; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        for (var left = 100; left > 0 && MenuScreen.Find<JoinRequestPopup>() is not { Ready: true }; left--) Play(0.1f);
        OpenTrap();
        guest.Do(static () => _line!.Delay = 0.5f);
        Press("ACCEPT");
        for (var left = 30; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>A third friend, whom he had invited before, opens a room of his own and calls him there just then.</summary>
    [Fact]
    public void Whoever_has_let_somebody_in_is_called_away_by_no_other_friend()
    {
        var guest = Meet();
        var world = SimulatedWorld.Shared;
        world.Rename("al", "AL");
        world.Ask("al", "ann");
        world.Ask("ann", "al");
        world.Show("al", new Presence(true, SocialFriendsRules.Write(new PresenceActivity("AL", 5, "", false))), new DateTimeOffset(Clock.UtcNow, TimeSpan.Zero).ToUnixTimeSeconds());
        SocialFriends.I.Refresh();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
        for (var left = 20; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        Play(1f);
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        for (var left = 100; left > 0 && MenuScreen.Find<JoinRequestPopup>() is not { Ready: true }; left--) Play(0.1f);
        guest.Do(static () => _line!.Delay = 0.5f);
        Press("ACCEPT");
        world.Say("al", "ann", SocialFriendsRules.Write(new InviteMessage("inv", "QQQQQQ", "AL", 5, 0)));
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>Another room was found for him, and the service takes its time to close his. A friend may have its code by then.</summary>
    [Theory]
    [InlineData("begins alone")]
    [InlineData("spends points")]
    public void Whoever_goes_on_before_his_room_has_closed_keeps_it(string what)
    {
        Meet();
        FindCoop.I!.OpenHostPage();
        for (var left = 30; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        _line!.Delay = 3f;
        _ = ((IQuickSeat)FindCoop.I).GiveUpRoom();
        _line.Delay = 0.05f;
        if (what == "begins alone") Scenes.LoadNow("Zirodidez");
        else MenuScreen.Open<PrestigePage>();
        Play(5f);
        Assert.Equal(what == "spends points", MenuScreen.Find<PrestigePage>().Exists());
        Assert.False(SimulatedWorld.Shared.Read("ann", NetSession.I!.OnlineRoomId).Value.Locked);
    }

    /// <summary>Another room was found for him just as he went back to the menu.</summary>
    [Fact]
    public void Whoever_leaves_his_room_is_led_to_no_other()
    {
        Meet();
        FindCoop.I!.OpenHostPage();
        for (var left = 30; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        _ = ((IQuickSeat)FindCoop.I).GiveUpRoom();
        MenuScreen.Find<HostPage>()!.Close();
        Play(1f);
        Assert.Null(MenuScreen.Find<FindCoopScreen>());
        Assert.Empty(Errors);
    }

    /// <summary>While he reads who invites him, another room is found. His yes still counts.</summary>
    [Fact]
    public void A_friends_invitation_goes_before_quick_match()
    {
        var guest = Meet();
        Befriend(guest);
        guest.Do(static () =>
        {
            MenuScreen.Open<FindCoopScreen>();
            FindCoop.I!.QuickMatchTap();
        });
        Play(0.5f);
        FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
        Play(1.5f);
        OpenTrap();
        // The way into it takes some seconds.
        guest.Do(static () => _line!.Delay = 1.5f);
        Play(6f);
        guest.Do(static () =>
        {
            _line!.Delay = 0.05f;
            Press("ACCEPT");
        });
        for (var left = 10; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>It has come while the search looked, which then led him into somebody's lobby.</summary>
    [Fact]
    public void A_friends_invitation_outlasts_the_way_into_a_room_that_quick_match_has_found()
    {
        var guest = Meet();
        MenuScreen.Open<FindCoopScreen>();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        for (var left = 40; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(1f);
        Play(4f);
        guest.Do(static () => FindCoop.I!.QuickMatchTap());
        for (var left = 100; left > 0 && guest.Get(static () => FindCoop.I!.Quick.Phase != QuickMatchPhase.Joining); left--) Play(0.05f);
        guest.Do(static () => JoinRequestPopup.Show("CO-OP INVITE", 5, "CY", "", 30f, static () => { }, static () => { }));
        for (var left = 40; left > 0 && guest.Get(static () => FindCoop.I!.Quick.Phase == QuickMatchPhase.Joining); left--) Play(0.5f);
        Play(1f);
        Assert.Equal((false, true), (Net.HasRemotePeers, guest.Get(static () => MenuScreen.Top is JoinRequestPopup)));
        Assert.Empty(Errors);
    }

    /// <summary>The search had just asked who has an open room.</summary>
    [Fact]
    public void Quick_match_leads_nobody_away_who_reads_an_invitation()
    {
        Meet();
        OpenTrap();
        MenuScreen.Open<FindCoopScreen>();
        Play(1f);
        _line!.Delay = 1f;
        FindCoop.I!.QuickMatchTap();
        Play(0.3f);
        JoinRequestPopup.Show("CO-OP INVITE", 5, "CY", "", 30f, static () => { }, static () => { });
        Play(3f);
        Assert.Equal(QuickMatchPhase.Searching, FindCoop.I.Quick.Phase);
        Assert.Empty(Errors);
    }

    /// <summary>The room takes longer to open than his search goes on, which would end with one of his own.</summary>
    [Fact]
    public void Who_is_let_in_while_quick_match_looks_goes_there()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        guest.Do(static () =>
        {
            FindCoop.I!.QuickMatchTap();
            FindCoop.I.AskTap(OnlinePresence.I.Listed.Single());
        });
        for (var left = 50; left > 0 && MenuScreen.Find<JoinRequestPopup>() is not { Ready: true }; left--) Play(0.1f);
        _line!.Delay = 4f;
        Press("ACCEPT");
        for (var left = 100; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>A yes to his question would have both wait, each in a room of his own.</summary>
    [Fact]
    public void Who_gets_no_answer_and_then_invites_is_joined()
    {
        var guest = Meet();
        Befriend(guest);
        LetHost(guest);
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        Play(3f);
        Assert.NotNull(MenuScreen.Find<JoinRequestPopup>());
        guest.Do(static () => FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single()));
        Play(3f);
        Press("ACCEPT");
        for (var left = 10; left > 0 && !guest.Get(static () => Net.HasRemotePeers); left--) Play(1f);
        Assert.Equal("OnlineClient OnlineHost", $"{NetSession.I!.Kind} {guest.Get(static () => NetSession.I!.Kind.ToString())}");
        Assert.Empty(Errors);
    }

    /// <summary>He is on his way to a stranger when a friend calls. Nobody asks him for a yes that leads nowhere.</summary>
    [Fact]
    public void A_friends_invitation_waits_until_the_player_is_free_to_follow_it()
    {
        var guest = Meet();
        Befriend(guest);
        guest.Do(static () =>
        {
            MenuScreen.Open<FindCoopScreen>();
            _line!.Delay = 6f;
            _ = NetSession.Ensure().JoinOnline("QQQQQQ");
        });
        FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
        var asked = 0;
        for (var left = 120; left > 0 && !Net.HasRemotePeers; left--)
        {
            Play(0.5f);
            if (!guest.Get(static () => MenuScreen.Find<JoinRequestPopup>() is { Ready: true })) continue;
            asked++;
            guest.Do(static () => Press("ACCEPT"));
        }

        Assert.Equal((1, true), (asked, Net.HasRemotePeers));
        Assert.Empty(Errors);
    }

    /// <summary>He has waited for his partner's next match, and it begins before he has answered. A yes would lead nowhere.</summary>
    [Fact]
    public void An_invitation_goes_when_the_player_gets_into_a_room()
    {
        var guest = Meet();
        Befriend(guest);
        FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
        for (var left = 20; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(0.5f);
        Play(2f);
        Assert.True(guest.Get(static () => MenuScreen.Top is JoinRequestPopup));
        var code = NetSession.I!.HostRoomCode;
        guest.Do(() => _ = NetSession.Ensure().JoinOnline(code));
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Play(0.5f);
        Assert.Equal((true, false), (Net.HasRemotePeers, guest.Get(static () => MenuScreen.Find<JoinRequestPopup>().Exists())));
        // He has followed it, and leaves.
        guest.Do(static () => NetSession.I!.EndLobby());
        Play(3f);
        Assert.False(guest.Get(static () => MenuScreen.Find<JoinRequestPopup>().Exists()));
        Assert.Empty(Errors);
    }

    /// <summary>Somebody else still reads his report, and he knocks there every other second while the friend's room opens.</summary>
    [Fact]
    public void Whoever_waits_for_a_match_goes_to_the_friend_to_whom_he_has_said_yes()
    {
        var guest = Meet();
        Befriend(guest);
        var over = SimulatedWorld.Shared.Create("cy", new NewRoom(2, true, [])).Value;
        Assert.True(SimulatedWorld.Shared.Change("cy", over.Id, new RoomChange(Locked: true)).Ok);
        var code = over.Code!;
        guest.Do(() => JoinPage.Join(new RoomInvite(code, null)));
        for (var left = 20; left > 0 && !guest.Get(static () => NetSession.I!.WaitsForNextMatch); left--) Play(0.5f);
        _line!.Delay = 1f;
        FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
        var asked = 0;
        for (var left = 120; left > 0 && !Net.HasRemotePeers; left--)
        {
            Play(0.5f);
            if (!guest.Get(static () => MenuScreen.Find<JoinRequestPopup>() is { Ready: true })) continue;
            asked++;
            guest.Do(static () => Press("ACCEPT"));
        }

        Assert.Equal((1, true), (asked, Net.HasRemotePeers));
        Assert.Empty(Errors);
    }

    /// <summary>There he hopes for company.</summary>
    [Theory]
    [InlineData("Join")]
    [InlineData("Host")]
    public void A_friends_invitation_reaches_whoever_waits_on_his_own_page(string page)
    {
        var guest = Meet();
        Befriend(guest);
        guest.Do(() => Scenes.FindFirst<MainMenu>()!.ShowPage(Enum.Parse<MainMenu.Page>(page)));
        Play(5f);
        FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--)
        {
            Play(1f);
            guest.Do(static () => Press("ACCEPT"));
        }

        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>The host has waited long enough and begins, and just then somebody has found his room.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(0.4f)]
    public void Quick_match_leads_into_a_match_that_begins_at_that_moment(float after)
    {
        var guest = Meet();
        MenuScreen.Open<FindCoopScreen>();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        for (var left = 40; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(1f);
        Play(4f);
        guest.Do(static () => FindCoop.I!.QuickMatchTap());
        Play(after);
        NetSession.I!.LoadMatch("Zirodidez");
        for (var left = 30; left > 0 && !guest.Get(static () => PlayerCombat.Local.Exists()); left--) Play(0.5f);
        Assert.True(guest.Get(static () => PlayerCombat.Local.Exists()) && Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>On another day he has typed another one. Both come back to the lobby, as after a match, and the host closes it.</summary>
    [Fact]
    public void Who_came_by_quick_match_reads_and_tries_the_code_of_the_room_that_he_is_in()
    {
        var guest = Meet();
        MenuScreen.Open<FindCoopScreen>();
        guest.Do(static () =>
        {
            Preferences.Set("quellor.coop.lasthost", "QQQQQQ");
            MenuScreen.Open<FindCoopScreen>();
        });
        Play(1f);
        FindCoop.I!.QuickMatchTap();
        for (var left = 40; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(1f);
        Play(4f);
        guest.Do(static () => FindCoop.I!.QuickMatchTap());
        for (var left = 40; left > 0 && !guest.Get(static () => MenuScreen.Find<JoinPage>().Exists()); left--) Play(0.5f);
        var code = NetSession.I!.HostRoomCode;
        NetSession.I.BackToLobby();
        Play(3f);
        Assert.Equal(code, guest.Get(static () => Scenes.FindFirst<TextField>()!.Text));

        MenuScreen.Find<HostPage>()!.Close();
        Play(2f);
        guest.Do(static () => Scenes.FindObject("JoinGo")!.Get<UiButton>()!.Click());
        Play(5f);
        // The relay still knows the host here. There was no match that could be over.
        Assert.Equal(CoopFix2Rules.StageCapLine, guest.Get(static () => NetSession.I!.Status));
    }

    /// <summary>Whom one has met by chance is no friend: he is blocked in the pause menu.</summary>
    [Fact]
    public void Whoever_is_blocked_asks_in_vain_and_finds_no_open_room()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        VoiceChat.I.SetBlocked("bo", true);
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        Play(3f);
        Assert.Null(MenuScreen.Find<JoinRequestPopup>());
        // For him it is as if nobody sat there.
        Assert.True(guest.Get(static () => OnlinePresence.I.Asking is not null));
        guest.Do(static () => OnlinePresence.I.CancelAsk());
        FindCoop.I!.QuickMatchTap();
        for (var left = 40; left > 0 && NetSession.I.Live() is not { HostRoomCode.Length: 6 }; left--) Play(1f);
        Play(4f);
        guest.Do(static () => FindCoop.I!.QuickMatchTap());
        for (var left = 15; left > 0; left--)
        {
            Play(1f);
            Assert.False(Net.HasRemotePeers);
        }

        Assert.Single(SimulatedWorld.Shared.Read("ann", NetSession.I!.OnlineRoomId).Value.Members);
    }

    /// <summary>Blocked in a match, and still a friend, or somebody who would like to be one.</summary>
    [Fact]
    public void Whoever_is_blocked_neither_invites_nor_asks_to_be_a_friend()
    {
        var guest = Meet();
        Befriend(guest);
        VoiceChat.I.SetBlocked("bo", true);
        guest.Do(static () => FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single()));
        Play(8f);
        Assert.Null(MenuScreen.Find<JoinRequestPopup>());
        SocialFriends.I.Remove("bo", static (_, _) => { });
        Play(4f);
        guest.Do(static () => SocialFriends.I.SendRequestToPlayer("ann", static (sent, _) => Assert.True(sent)));
        Play(4f);
        Assert.Equal(0, SocialFriends.I.PendingCount);
        VoiceChat.I.UnblockAll(static _ => { });
        Assert.Equal("bo", SocialFriends.I.IncomingRequests.Single().PlayerId);
    }

    /// <summary>In a match, and then among the friends, where he still stands.</summary>
    [Fact]
    public void Whoever_is_blocked_twice_counts_once()
    {
        Befriend(Meet());
        VoiceChat.I.SetBlocked("bo", true);
        SocialFriends.I.Block("bo", static (done, _) => Assert.True(done));
        Play(4f);
        Assert.True(SocialFriends.I.IsBlocked("bo"));
        Assert.Equal(1, VoiceChat.I.BlockedCount);
    }

    /// <summary>His line has just broken.</summary>
    [Fact]
    public void Whoever_unblocks_several_in_vain_is_told_once()
    {
        Befriend(Meet());
        foreach (var who in (string[])["bo", "cy"]) SocialFriends.I.Block(who, static (done, _) => Assert.True(done));
        Play(4f);
        Assert.Equal(2, VoiceChat.I.BlockedCount);
        _line!.Fault = OnlineError.NetworkError;
        var told = 0;
        VoiceChat.I.UnblockAll(_ => told++);
        Play(4f);
        Assert.Equal(1, told);
    }

    /// <summary>In the pause menu, whose button goes on saying BLOCKED.</summary>
    [Fact]
    public void Whoever_unblocks_his_partner_in_vain_reads_why()
    {
        Befriend(Meet());
        SocialFriends.I.Block("bo", static (done, _) => Assert.True(done));
        Play(4f);
        _line!.Fault = OnlineError.NetworkError;
        VoiceChat.I.SetBlocked("bo", false);
        Play(4f);
        Assert.Equal((true, true), (VoiceChat.I.IsBlocked("bo"), ConfirmDialog.IsOpen));
    }

    /// <summary>Ann is the one who has the room when both call each other at once. Bo knows nothing of it any more.</summary>
    [Fact]
    public void Who_declines_and_then_invites_back_is_joined()
    {
        var guest = Meet();
        Befriend(guest);
        LetHost(guest);
        FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
        Play(3f);
        guest.Do(static () => Press("DECLINE"));
        Play(5f);
        guest.Do(static () => FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single()));
        for (var left = 30; left > 0 && !guest.Get(static () => Net.HasRemotePeers); left--) Play(1f);
        Assert.Equal("OnlineClient OnlineHost", $"{NetSession.I!.Kind} {guest.Get(static () => NetSession.I!.Kind.ToString())}");
        Assert.Empty(Errors);
    }

    /// <summary>While he waits for a friend he looks at the maps, and is called to that friend's room instead.</summary>
    [Fact]
    public void Whoever_is_called_away_from_his_lobby_doesnt_come_back_to_its_maps()
    {
        Meet();
        FindCoop.I!.OpenHostPage();
        Play(3f);
        MenuScreen.Find<HostPage>()!.ChooseMap();
        FindCoop.I.JoinRoom(new RoomInvite("QQQQQQ", null));
        Play(3f);
        Assert.IsType<JoinPage>(MenuScreen.Top);
        MenuScreen.Find<JoinPage>()!.Close();
        Assert.IsType<MainMenu>(MenuScreen.Top);
        Assert.Empty(Errors);
    }

    /// <summary>Only the relay's port is closed. The host's room is on his own network then, where a friend elsewhere never gets.</summary>
    [Fact]
    public void Whoever_was_invited_isnt_expected_in_a_room_to_which_no_code_leads()
    {
        Befriend(Meet());
        _line!.IsRelayClosed = true;
        FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
        Play(0.1f);
        Assert.True(Says("OPENING THE ROOM..."));
        for (var left = 40; left > 0 && NetSession.I.Live() is not { Kind: SessionKind.LanHost }; left--) Play(0.5f);
        Play(0.5f);
        Assert.Equal((true, false), (Says(StagingView.Waiting), Says("OPENING THE ROOM...")));
        Assert.Empty(Errors);
    }

    /// <summary>On a slow service that takes a while, and the button to start is dark meanwhile.</summary>
    [Theory]
    [InlineData(false, "YOU CAN START ALONE")]
    [InlineData(true, QuickMatchRules.WaitingLine)]
    public void A_host_reads_that_he_can_start_alone_only_once_he_can(bool byQuickMatch, string line)
    {
        Meet();
        if (byQuickMatch)
        {
            MenuScreen.Open<FindCoopScreen>();
            Play(1f);
            FindCoop.I!.QuickMatchTap();
        }
        else FindCoop.I!.OpenHostPage();

        var lied = false;
        for (var left = 600; left > 0 && !HostPage.Hosting; left--)
        {
            Play(0.05f);
            lied |= !HostPage.MayStart && Says(line);
        }

        Play(0.1f);
        Assert.Equal((false, true), (lied, Says(line)));
        Assert.Empty(Errors);
    }

    /// <summary>The same host would say yes, and nobody would come.</summary>
    [Fact]
    public void Nobody_is_asked_to_let_others_into_a_room_to_which_no_code_leads()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        _line!.IsRelayClosed = true;
        FindCoop.I!.OpenHostPage();
        for (var left = 40; left > 0 && NetSession.I.Live() is not { Kind: SessionKind.LanHost }; left--) Play(0.5f);
        Play(1.5f);
        // What is wrong with the relay.
        InputDevices.Tap("key/escape");
        Play(1f);
        Assert.IsType<HostPage>(MenuScreen.Top);
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        for (var left = 40; left > 0 && !guest.Get(static () => Says("ANN'S ROOM IS FULL")); left--) Play(0.25f);
        Assert.True(guest.Get(static () => Says("ANN'S ROOM IS FULL")));
        Assert.Empty(Errors);
    }

    /// <summary>Her yes would tell him that her room is full. The code that she has typed leads nowhere, so there is a place after all.</summary>
    [Fact]
    public void Who_asks_whoever_is_on_the_way_to_a_room_waits_until_that_is_over()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        _line!.Delay = 3f;
        JoinPage.Join(new RoomInvite("QQQQQQ", null));
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        for (var left = 150; left > 0 && NetSession.I!.Busy; left--)
        {
            Assert.Null(MenuScreen.Find<JoinRequestPopup>());
            Play(0.1f);
        }

        _line.Delay = 0.05f;
        for (var left = 100; left > 0 && MenuScreen.Find<JoinRequestPopup>() is not { Ready: true }; left--) Play(0.1f);
        Press("ACCEPT");
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>That her relay is closed shows only after her yes. He would wait for another 40 seconds, and then read that she has said no.</summary>
    [Fact]
    public void Whoever_is_let_in_where_no_room_can_be_opened_hears_of_it_at_once()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        Play(2f);
        _line!.IsRelayClosed = true;
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        for (var left = 100; left > 0 && MenuScreen.Find<JoinRequestPopup>() is not { Ready: true }; left--) Play(0.1f);
        Press("ACCEPT");
        for (var left = 80; left > 0 && !guest.Get(static () => Says("ANN CAN'T HOST YET")); left--) Play(0.25f);
        Assert.True(guest.Get(static () => Says("ANN CAN'T HOST YET")));
        Assert.Empty(Errors);
    }

    /// <summary>The first one has gone by mistake, and the host opens another room soon. He may have gone back before there was a first one.</summary>
    [Theory]
    [InlineData(3f, 6f)]
    [InlineData(0.1f, 15f)]
    public void Who_declines_hears_of_the_next_invitation(float stays, float later)
    {
        var guest = Meet();
        Befriend(guest);
        FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
        Play(stays);
        MenuScreen.Find<HostPage>()!.Close();
        Play(3f);
        guest.Do(static () => Press("DECLINE"));
        Play(later);
        FindCoop.I.InviteFriend(SocialFriends.I.Friends.Single());
        Play(8f);
        guest.Do(static () => Press("ACCEPT"));
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>The host has gone back at once and invites him again, before the first room was open or just after.</summary>
    [Theory]
    [InlineData(0.6f)]
    [InlineData(5f)]
    public void Who_is_invited_twice_in_a_hurry_comes_to_the_second_room(float stays)
    {
        var guest = Meet();
        Befriend(guest);
        _line!.Delay = 0.3f;
        FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single());
        Play(stays);
        MenuScreen.Find<HostPage>()!.Close();
        Play(1f);
        FindCoop.I.InviteFriend(SocialFriends.I.Friends.Single());
        Play(18f);
        guest.Do(static () => Press("ACCEPT"));
        for (var left = 20; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>Somebody who is blocked is nowhere to be seen, hears nothing, and can be forgiven.</summary>
    [Fact]
    public void Friends_are_made_by_code_and_unmade()
    {
        var guest = Meet();
        Befriend(guest);
        Assert.Equal("BO", SocialFriends.I.Friends.Single().Callsign);
        Assert.True(SocialFriends.I.Friends.Single().CanInvite);
        SocialFriends.I.Block("bo", static (done, line) => Assert.Equal((true, $"{Loc.AsTyped("BO")} BLOCKED"), (done, line)));
        Play(4f);
        Assert.True(SocialFriends.I.IsBlocked("bo"));
        Assert.Equal(0, guest.Get(static () => SocialFriends.I.Friends.Count));
        MenuScreen.Open<FindCoopScreen>();
        Play(2f);
        Assert.True(OnlinePresence.I.ListKnown);
        Assert.Empty(OnlinePresence.I.Listed);
        SocialFriends.I.Unblock("bo", static (_, _) => { });
        // He had his menu open when that one left him by himself.
        SocialFriends.I.Remove("gone", static (done, line) => Assert.Equal((true, "PLAYER REMOVED"), (done, line)));
        Play(13f);
        Assert.Equal("BO", OnlinePresence.I.Listed.Single().Callsign);
        FindCoopPrefs.ShowOnline.Set(false);
        Play(4f);
        Assert.False(OnlinePresence.I.Shown);
        Assert.Empty(Errors);
    }

    /// <summary>The list still shows it for a moment.</summary>
    [Fact]
    public void Whoever_accepts_a_request_that_is_gone_reads_that_he_has_asked_himself()
    {
        var guest = Meet();
        SocialFriends.I.Refresh();
        guest.Do(static () => SocialFriends.I.Refresh());
        Play(2f);
        guest.Do(static () => SocialFriends.I.SendRequestToPlayer("ann", static (_, _) => { }));
        Play(4f);
        var said = "";
        SimulatedWorld.Shared.Drop("bo", "ann");
        SocialFriends.I.Accept(SocialFriends.I.IncomingRequests.Single().PlayerId, (_, line) => said = line);
        Play(4f);
        Assert.Equal($"FRIEND REQUEST SENT TO {Loc.AsTyped("BO")}", said);
        Assert.Empty(SocialFriends.I.Friends);
    }

    /// <summary>Somebody has asked to be his friend, and then his service is gone.</summary>
    [Fact]
    public void No_mark_leads_to_requests_that_cant_be_shown()
    {
        var guest = Meet();
        SocialFriends.I.Refresh();
        guest.Do(static () => SocialFriends.I.Refresh());
        Play(2f);
        guest.Do(static () => SocialFriends.I.SendRequestToPlayer("ann", static (_, _) => { }));
        Play(4f);
        Assert.Equal(1, FindCoop.News);
        _line!.Fault = OnlineError.NetworkError;
        SocialFriends.I.Refresh();
        Play(4f);
        Assert.Equal(0, FindCoop.News);
    }

    /// <summary>He has just opened the page when his line breaks for a moment.</summary>
    /// <param name="slow">Seconds until a call that fails has done so.</param>
    [Theory]
    [InlineData(0.05f)]
    [InlineData(2.5f)]
    public void Friends_stay_while_a_line_breaks_for_a_moment(float slow)
    {
        var guest = Meet();
        Befriend(guest);
        (_line!.Fault, _line.Delay) = (OnlineError.NetworkError, slow);
        SocialFriends.I.Refresh();
        Play(1f + slow);
        (_line.Fault, _line.Delay) = (OnlineError.None, 0.05f);
        Play(3f);
        Assert.True(SocialFriends.I is { Available: true, Friends.Count: 1 }, SocialFriends.I.Reason);
    }

    /// <summary>Nobody tells a desktop that it has slept, and its other clocks have slept as well.</summary>
    [Fact]
    public void Friends_see_whoever_is_back_at_a_machine_that_has_slept()
    {
        var guest = Meet();
        Befriend(guest);
        Clock.SetUtc(Clock.UtcNow.AddHours(1));
        guest.Do(static () => Clock.SetUtc(Clock.UtcNow.AddHours(1)));
        // Both ask the service for the time once a minute.
        Partner.Play(120f, 0.5f);
        Assert.True(SocialFriends.I.Friends.Single().Online);
        Assert.Empty(Errors);
    }

    /// <summary>He has shut his laptop on it, or in the settings, before he could see it. The room of that evening is long gone, and a yes would lead nowhere.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_invitation_is_gone_when_the_machine_has_slept(bool seen)
    {
        var guest = Meet();
        Befriend(guest);
        if (!seen) SettingsMenu.Open();
        guest.Do(static () => FindCoop.I!.InviteFriend(SocialFriends.I.Friends.Single()));
        for (var left = 100; left > 0 && (SocialFriends.I.Invites is not [{ IsPending: false }] || seen && MenuScreen.Find<JoinRequestPopup>() is not { Ready: true }); left--) Play(0.1f);
        Assert.Equal((1, seen), (SocialFriends.I.Invites.Count, MenuScreen.Find<JoinRequestPopup>() is not null));
        Clock.SetUtc(Clock.UtcNow.AddHours(1));
        Play(0.1f);
        SettingsMenu.CloseIfOpen();
        Play(1f);
        Assert.Null(MenuScreen.Find<JoinRequestPopup>());
        Assert.Empty(Errors);
    }

    /// <summary>He was about to press something else, and hasn't read yet who asks.</summary>
    [Fact]
    public void Nobody_answers_a_stranger_by_a_press_that_was_on_its_way()
    {
        var world = SimulatedWorld.Begin();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        Enter("ANN");
        Loop.StepFor(3f);
        world.Join("bo", new JoinRoom(null, world.Mine("ann").Single().Id, new() { ["rq"] = OnlinePresenceRules.EncodeRequest("BO", 5, Device.AppVersion) }));
        for (var left = 100; left > 0 && !MenuScreen.Find<JoinRequestPopup>().Exists(); left--) Loop.Step(0.05f);
        Loop.StepFor(0.5f);
        Scenes.FindObject("ACCEPT")!.Get<UiButton>()!.Click();
        InputDevices.Tap("key/enter");
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.6f);
        Assert.Equal((true, SessionKind.None), (MenuScreen.Find<JoinRequestPopup>().Exists(), NetSession.I.Live()?.Kind ?? SessionKind.None));
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.1f);
        Assert.False(MenuScreen.Find<JoinRequestPopup>().Exists());
    }

    /// <summary>Whoever is just saying no to him would close his own room.</summary>
    [Fact]
    public void A_stranger_who_gives_up_leaves_the_answer_to_nobody_else()
    {
        var guest = Meet();
        guest.Do(static () => MenuScreen.Open<FindCoopScreen>());
        FindCoop.I!.OpenHostPage();
        Play(3f);
        guest.Do(static () => FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single()));
        for (var left = 100; left > 0 && !MenuScreen.Find<JoinRequestPopup>().Exists(); left--) Play(0.05f);
        Assert.NotNull(MenuScreen.Find<JoinRequestPopup>());
        guest.Do(static () => OnlinePresence.I.CancelAsk());
        for (var left = 200; left > 0 && MenuScreen.Find<JoinRequestPopup>().Exists(); left--) Play(0.05f);
        Play(0.4f);
        InputDevices.Tap("key/escape");
        Play(0.2f);
        Assert.IsType<HostPage>(MenuScreen.Top);
        Assert.Empty(Errors);
    }

    /// <summary>Somebody has come online just now and stands where the other stood.</summary>
    [Fact]
    public void Nobody_asks_whoever_has_slipped_under_his_finger()
    {
        var world = SimulatedWorld.Begin();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        Enter("ANN");
        Show(world, "bo", rank: 10);
        Loop.StepFor(0.3f);
        MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(3f);
        var ask = Scenes.FindObject("First")!.Get<UiButton>()!;
        Show(world, "cy", rank: 20);
        for (var left = 400; left > 0 && !Says("CY"); left--) Loop.Step(0.05f);
        ask.Click();
        Assert.Null(OnlinePresence.I.Asking);
        Loop.StepFor(0.5f);
        ask.Click();
        Assert.Equal("cy", OnlinePresence.I.Asking?.PlayerId);
        // Nor does a key that is pressed twice take it back: he couldn't ask again for a minute.
        Loop.StepFor(0.25f);
        ask.Click();
        Loop.StepFor(0.25f);
        Assert.Equal("cy", OnlinePresence.I.Asking?.PlayerId);
    }

    /// <summary>His own room is one on his network then, unless the service only had trouble that is over with the next try.</summary>
    [Theory]
    [InlineData(OnlineError.NetworkError, "MAKE A ROOM ON YOUR NETWORK", SessionKind.LanHost)]
    [InlineData(OnlineError.ServiceUnavailable, "MAKE A ROOM WITH A CODE", SessionKind.OnlineHost)]
    public void Whoever_loses_the_service_while_he_looks_for_players_is_promised_the_room_he_gets_and_not_told_that_nobody_is_there(OnlineError fault, string promise, SessionKind room)
    {
        string[] said = ["NO ONE ONLINE RIGHT NOW", "MAKE A ROOM WITH A CODE"];
        var line = new SimulatedLine();
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", line));
        Enter("ANN");
        MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(3f);
        Assert.Equal(said, said.Where(Says));
        line.Fault = fault;
        Loop.StepFor(20f, 0.1f);
        Assert.Equal([promise], said.Append("MAKE A ROOM ON YOUR NETWORK").Where(Says));
        if (fault == OnlineError.ServiceUnavailable) line.Fault = OnlineError.None;
        FindCoop.I!.OpenHostPage();
        Loop.StepFor(10f, 0.1f);
        Assert.Equal(room, NetSession.I!.Kind);
    }

    /// <summary>Quick match has asked a second before, and on a bad line both came at once.</summary>
    [Fact]
    public void Whoever_looks_for_players_too_soon_looks_again_and_isnt_told_that_he_is_offline()
    {
        var (world, line) = (SimulatedWorld.Begin(), new SimulatedLine());
        Online.Use(SimulatedServices.Make(world, "ann", line));
        Enter("ANN");
        Show(world, "bo", rank: 10);
        Loop.StepFor(3f);
        line.Delay = 0.5f;
        MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(0.4f);
        line.Fault = OnlineError.RateLimited;
        Loop.StepFor(0.3f);
        line.Fault = OnlineError.None;
        for (var left = 40; left > 0 && !Says("BO"); left--)
        {
            Loop.StepFor(0.1f);
            Assert.False(Says("NO CONNECTION") || Says("OFFLINE"));
        }

        Assert.True(Says("BO"));
    }

    [Fact]
    public void Whoever_takes_his_question_back_is_free_at_once_on_a_slow_line_too()
    {
        var (world, line) = (SimulatedWorld.Begin(), new SimulatedLine());
        Online.Use(SimulatedServices.Make(world, "ann", line));
        Enter("ANN");
        Show(world, "bo", rank: 10);
        Loop.StepFor(0.3f);
        MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(3f);
        line.Delay = 5f;
        FindCoop.I!.AskTap(OnlinePresence.I.Listed.Single());
        Loop.StepFor(1f);
        Assert.False(Says("ASKED"));
        OnlinePresence.I.CancelAsk();
        Loop.StepFor(0.1f);
        Assert.True(Says("ASKED"), string.Join(" | ", Texts()));
    }

    /// <summary>A name of two words has a mark between them.</summary>
    [Fact]
    public void A_friends_code_is_typed_as_he_reads_it()
    {
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine()));
        Enter("ANN");
        Loop.StepFor(0.3f);
        MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(3f);
        InputDevices.Tap("key/e");
        Loop.StepFor(0.5f);
        UiEvents.Select(Scenes.FindAll<TextField>(includeInactive: false).Single().Object);
        foreach (var typed in (string[])["", SimulatedWorld.Shared.Rename("bo", SocialFriendsRules.NameBase("NIGHT OWL")).Name])
        {
            InputDevices.Type(typed);
            InputDevices.Tap("key/enter");
            Loop.StepFor(0.5f);
        }

        Assert.Equal("ann", Assert.Single(SimulatedWorld.Shared.RelationsOf("bo").Requests).Player);
    }

    /// <summary>In his own menu he has chosen another map than his host.</summary>
    [Fact]
    public void A_friend_is_seen_on_the_map_where_he_plays()
    {
        var guest = Meet();
        Befriend(guest);
        var hosting = NetSession.Ensure().HostOnline();
        for (var left = 30; left > 0 && !hosting.IsCompleted; left--) Play(0.5f);
        var code = NetSession.I!.HostRoomCode;
        guest.Do(() =>
        {
            MatchConfig.mapId = "redline";
            _ = NetSession.Ensure().JoinOnline(code);
        });
        for (var left = 30; left > 0 && !Net.HasRemotePeers; left--) Play(0.5f);
        NetSession.I.LoadMatch("Zirodidez");
        for (var left = 80; left > 0 && !SocialFriends.I.Friends.Single().InMatch; left--) Play(1f);
        Assert.StartsWith("PLAYING CO-OP · ZIRODIDEZ", SocialFriends.I.Friends.Single().Status);
    }

    /// <summary>The session begins before the map is there, and what friends read at that moment stays for a minute.</summary>
    [Fact]
    public void Whoever_starts_a_match_alone_is_in_no_lobby()
    {
        var world = SimulatedWorld.Begin();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        Enter("ANN");
        world.Ask("bo", "ann");
        world.Ask("ann", "bo");
        SocialFriends.I.Refresh();
        Loop.StepFor(2f);
        Assert.True(NetSession.Ensure().StartSolo());
        Loop.StepFor(16f);
        Assert.Equal("IN MENU", SocialFriendsRules.Read<PresenceActivity>(world.RelationsOf("bo").Friends.Single().Presence!.Activity)!.st);
    }

    [Fact]
    public void Without_a_service_the_page_leads_with_what_works()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        var page = MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(0.7f);
        Assert.True(Says("NEEDS AN ONLINE SERVICE"));
        Assert.Equal("JOIN CO-OP", MenuKit.LabelOf(UiEvents.Selected!.Get<UiButton>()!).Text);
        FindCoop.I!.QuickMatchTap();
        Loop.StepFor(0.5f);
        Assert.Equal(QuickMatchPhase.Idle, FindCoop.I.Quick.Phase);
        InputDevices.Tap("key/e");
        Loop.StepFor(0.5f);
        Assert.True(Says(JoinRecovery.NoServiceLine) && Says(CoopOnline.NoServiceHelp));
        page.Close();
        Assert.Empty(Errors);
    }

    private static void Disturb(Partner guest, string what)
    {
        switch (what)
        {
            case "bo cancels": guest.Do(static () => OnlinePresence.I.CancelAsk()); break;
            case "ann declines": Press("DECLINE"); break;
            case "bo declines": guest.Do(static () => Press("DECLINE")); break;
            case "ann closes her page": MenuScreen.Find<HostPage>()?.Close(); break;
            case "bo closes his page": guest.Do(static () => MenuScreen.Find<FindCoopScreen>()?.Close()); break;
            case "ann opens JOIN CO-OP": Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join); break;
            case "ann's line breaks": _line!.Fault = OnlineError.NetworkError; break;
        }
    }

    private static Partner Meet()
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", _line = new SimulatedLine { Delay = 0.05f }));
        Enter("ANN");
        var guest = new Partner();
        guest.Link();
        guest.Do(static () =>
        {
            Online.Use(SimulatedServices.Make(SimulatedWorld.Shared, "bo", _line = new SimulatedLine { Delay = 0.05f }));
            GameSettings.SetFirstRunDone();
            FireModeChoice.MarkAsked();
            Enter("BO");
        });
        Play(2f);
        return guest;
    }

    private static void Enter(string callsign)
    {
        GameSettings.SetCallsign(callsign);
        Profile.AddXP(Profile.XpForRank(6));
        Scenes.LoadNow("MainMenu");
    }

    private static void Befriend(Partner guest)
    {
        SocialFriends.I.Refresh();
        guest.Do(static () => SocialFriends.I.Refresh());
        Play(2f);
        var code = SocialFriends.I.MyFriendCode;
        Assert.StartsWith("ANN#", code);
        guest.Do(() => SocialFriends.I.SendRequestByCode(code, static (_, _) => { }));
        Play(3f);
        SocialFriends.I.Accept(SocialFriends.I.IncomingRequests.Single().PlayerId, static (_, _) => { });
        Play(3f);
    }

    /// <summary>This player can come to him, too.</summary>
    private static void LetHost(Partner guest) => ((LocalTransport)NetworkManager.Current!.Transport).Door =
        guest.Get(static () => (Func<Action<int, byte[], int>, Action<int, byte[], int>?>)((LocalTransport)NetworkManager.Current!.Transport).Accept);

    /// <summary>An open room in which nobody hosts.</summary>
    private static void OpenTrap()
    {
        var world = SimulatedWorld.Shared;
        var trap = world.Create("0", new NewRoom(2, true, [], new() { ["net"] = world.HostRelay("0").Code })).Value;
        world.Create("0", new NewRoom(4, false, OnlinePresenceRules.Write(new PresenceCard(PresenceStatus.QuickRoom, "MAL", 5, "", trap.Code!), false, Device.AppVersion)));
    }

    /// <summary>Somebody in his menu, as others find him.</summary>
    private static void Show(SimulatedWorld world, string who, int rank) => world.Create(who, new NewRoom(
        OnlinePresenceRules.CardMembers, Private: false, OnlinePresenceRules.Write(new PresenceCard(PresenceStatus.Menu, who.ToUpperInvariant(), rank, "", "", CanHost: true), false, Device.AppVersion)));

    /// <summary>Addresses are looked up beside the game.</summary>
    private static void Play(float seconds)
    {
        for (var left = seconds; left > 0f; left -= 1f / 20f)
        {
            Thread.Sleep(1);
            Partner.Step(1f / 20f);
        }
    }

    private static void Press(string button)
    {
        if (MenuScreen.Find<JoinRequestPopup>() is { Ready: true }) Scenes.FindObject(button)!.Get<UiButton>()!.Click();
    }

    private static bool Says(string line) => Texts().Contains(line);

    private static IEnumerable<string> Texts() => Scenes.FindAll<LocText>().Where(static text => text.Object.Active).Select(static text => text.Text);
}
