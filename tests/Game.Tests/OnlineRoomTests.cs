/*
 * Lets a host and a guest meet through a simulated service and follows them through lobby, match,
 * report and broken lines. The test's own copy of the game is the host "ann"; a Partner holds the
 * second copy, which is reached through Do and Get. Host begins a fresh SimulatedWorld and has to
 * run before Guest, which joins the shared one. Loop.Step moves the host's copy, Partner.Step and
 * Partner.Play move both. Faults are set on a copy's SimulatedLine or by changing the shared world
 * directly, and loops with a limit wait for the outcome.
 */
using System.Net;
using System.Net.Sockets;
using System.Reflection;
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>Two copies of the game meet by a code, through services that are simulated for both.</summary>
public sealed class OnlineRoomTests : GameTest
{
    /// <summary>Each copy of the game has its own.</summary>
    private static SimulatedLine? _line, _hostsLine;

    /// <summary>
    /// The code is typed in lower case, so case mustn't matter. The guest then follows the host's
    /// scene without doing anything himself.
    /// </summary>
    [Fact]
    public void Two_players_meet_by_a_code_and_play()
    {
        var code = Host();
        var guest = Guest(code.ToLowerInvariant());
        Assert.Equal("OnlineClient: WAITING FOR HOST", guest.Get(() => $"{NetSession.I!.Kind}: {NetSession.I.Status}"));
        Assert.True(Net.HasRemotePeers);
        NetSession.I!.LoadMatch("Zirodidez");
        // At most 600 steps of a sixtieth, so ten seconds of play, for the guest to arrive in the
        // scene.
        for (var left = 600; left > 0 && guest.Get(() => Scenes.Active.Name) != "Zirodidez"; left--) Partner.Step(1f / 60f);
        Partner.Play(1f);
        Assert.Equal("Zirodidez", guest.Get(() => Scenes.Active.Name));

        // His line breaks: he may go back.
        guest.Do(() => NetworkManager.Current!.Shutdown());
        Partner.Play(0.5f);
        // The dialog has to open in the guest's copy, since it was his network manager that shut
        // down.
        Assert.True(guest.Get(() => ConfirmDialog.IsOpen));
        Assert.Empty(Errors);
    }

    /// <summary>Two buttons stand above three, so what is nearest isn't always what one means.</summary>
    [Fact]
    public void A_partner_is_muted_blocked_and_reported_without_a_mouse()
    {
        using var guest = Guest(Host());
        Partner.Play(0.3f);
        var pause = PauseMenu.Create(new SceneObject("Session").Transform);
        pause.Show(PauseMenu.Role.Host, "", frozen: false);
        Loop.StepFor(0.3f);
        UiEvents.Select(Scenes.FindObject("Mic"));
        // Select is lazy: the keys are tapped as Assert.Equal reads the names, one step of the
        // loop after each tap. From Mic, down leads to Mute, right to Block and Report, up to
        // Volume, and left to Mic and then RESUME.
        var walked = new[] { "down", "right", "right", "up", "left", "left" }.Select(static way =>
        {
            InputDevices.Tap($"key/{way}Arrow");
            Loop.Step(0.02f);
            return UiEvents.Selected?.Name;
        });
        Assert.Equal(["Mute", "Block", "Report", "Volume", "Mic", "RESUME"], walked);

        // A wave begins: his next press would lead back into the match.
        UiEvents.Select(Scenes.FindObject("Block"));
        Loop.StepFor(0.1f);
        // Showing the open menu again with another title mustn't move the selection from Block to
        // its first button.
        pause.Show(PauseMenu.Role.Host, "WAVE 2", frozen: false);
        Loop.StepFor(0.1f);
        Assert.Equal("Block", UiEvents.Selected?.Name);
    }

    /// <summary>Both machines are the same player to the service. His lobby stays open for somebody else.</summary>
    [Fact]
    public void A_code_typed_on_the_hosts_other_machine_is_told_to_be_his_own()
    {
        var code = Host();
        MenuScreen.Open<HostPage>();
        // The same account as the host's, on a second machine.
        using var own = Guest(code, "ann");
        Assert.Equal("None: THAT'S YOUR OWN CODE", own.Get(() => $"{NetSession.I!.Kind}: {NetSession.I.Status}"));
        // So he tries it the other way round.
        own.Do(static () => _ = NetSession.I!.HostOnline());
        // His own attempt to host has to end before the next guest is tried, or the test wouldn't
        // show what it left behind.
        Until(() => own.Get(static () => !NetSession.I!.Busy));
        Partner.Play(1f);
        using var guest = Guest(code);
        // The first machine still has its code, and a guest with another account gets in by it.
        Assert.Equal((code, true), (NetSession.I!.HostRoomCode, Net.HasRemotePeers));
    }

    /// <summary>The code of a quick match's room is known to everybody.</summary>
    [Fact]
    public void Whoever_takes_the_partners_place_and_never_comes_keeps_nobody_out()
    {
        var code = Host();
        for (var again = 0; again < 2; again++)
        {
            // Joins through the service alone: no game stands behind this member, so no connection
            // to the host will follow.
            Assert.True(SimulatedWorld.Shared.Join("stranger", new JoinRoom(code, null)).Ok);
            // The first time he has a minute before he must be gone. The second time one second
            // has to do, because the host knows by then that this account didn't come.
            Loop.StepFor(again == 0 ? 60f : 1f, 0.1f);
            Assert.Single(InRoom());
        }

        using var guest = Guest(code);
        // The counterpart: a guest who did connect is still a member after the same minute.
        Partner.Play(60f, 0.1f);
        Assert.Equal((true, 2), (Net.HasRemotePeers, InRoom().Length));

        // Asks the service, not the game, who has a place.
        static Member[] InRoom() => SimulatedWorld.Shared.Read("ann", NetSession.I!.OnlineRoomId).Value.Members;
    }

    /// <summary>An easy mistake for whoever runs a service at home. A code would lead his friend nowhere.</summary>
    [Fact]
    public void Where_only_the_relays_port_is_closed_both_read_which_and_nobody_gets_a_code()
    {
        var code = Host();
        // Only the guest's line has the closed relay here. The host's is closed further down, to
        // see what he himself reads.
        using var guest = Guest(code, relayClosed: true);
        Assert.Equal($"None: {JoinRecovery.ClosedRelayLine}, 9", guest.Get(static () => $"{NetSession.I!.Kind}: {NetSession.I.Status}, {NetSession.I.ClosedPort}"));

        NetSession.I!.EndLobby();
        _hostsLine!.IsRelayClosed = true;
        // The old session has to be down before the page opens another. A missing manager counts
        // as down too.
        Until(static () => NetworkManager.Current is not { ShuttingDown: true });
        MenuScreen.Open<HostPage>();
        Until(static () => ConfirmDialog.IsOpen);
        // The blank after the 9 keeps a longer number such as 90 from passing.
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text.Contains("UDP port 9 ", StringComparison.Ordinal));
        // Whoever is near still finds him.
        Assert.Equal(SessionKind.LanHost, NetSession.I.Kind);
        Assert.Empty(Errors);
    }

    /// <summary>Two in one house have the same old game. Without any service they would find each other.</summary>
    [Fact]
    public void Whoever_plays_too_old_a_game_for_his_service_reads_it_and_hosts_on_his_own_network()
    {
        Host();
        NetSession.I!.EndLobby();
        Until(static () => NetworkManager.Current is not { ShuttingDown: true });
        // Set after the first lobby has ended, so that the fault meets the next attempt to host.
        _hostsLine!.Fault = OnlineError.TooOld;
        MenuScreen.Open<HostPage>();
        Until(static () => ConfirmDialog.IsOpen);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == JoinRecovery.TooOldLine);
        Assert.Equal(SessionKind.LanHost, NetSession.I.Kind);
        Assert.Empty(Errors);
    }

    /// <summary>Each account has its own time. Whoever is put out too early still finds the way, as he has read it.</summary>
    [Fact]
    public void Several_who_never_come_keep_the_place_little_longer_than_one()
    {
        var code = Host();
        var seconds = 0;
        // Six accounts follow one another, and seconds runs on across them, so the range below
        // holds for the sum. If each had the full time of the first, six of them would exceed it.
        for (var i = 0; i < 6; i++)
        {
            Assert.True(SimulatedWorld.Shared.Join($"stranger {i}", new JoinRoom(code, null)).Ok);
            // Goes on second by second until the host is alone again, and stops at 400 in case he
            // never is.
            for (; seconds < 400 && Members() > 1; seconds++) Loop.StepFor(1f, 0.1f);
        }

        Assert.InRange(seconds, 45, 120);
        // Built by hand, since Guest returns when joining is finished, and this guest has to be
        // put out in the midst of it. Half a second of delay leaves the time for that.
        using var guest = new Partner();
        guest.Link();
        guest.Do(() =>
        {
            Online.Use(SimulatedServices.Make(SimulatedWorld.Shared, "bo", _line = new SimulatedLine { Delay = 0.5f }));
            Scenes.LoadNow("MainMenu");
            _ = NetSession.Ensure().JoinOnline(code);
        });
        Until(static () => Members() > 1);
        // Takes his place from him as the host would, once the service lists him. He has read the
        // way by then and has to connect all the same.
        SimulatedWorld.Shared.Remove("ann", NetSession.I!.OnlineRoomId, "bo");
        Until(static () => Net.HasRemotePeers);
        // Twenty seconds more show that he isn't put out again after he has connected.
        Partner.Play(20f, 0.1f);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);

        static int Members() => SimulatedWorld.Shared.Read("ann", NetSession.I!.OnlineRoomId).Value.Members.Length;
    }

    /// <summary>He may come back to his place, but not keep it without coming.</summary>
    [Fact]
    public void Whoever_was_here_before_keeps_nobody_out_either()
    {
        var code = Host();
        using var first = Guest(code);
        Assert.True(Net.HasRemotePeers);
        first.Do(static () => NetSession.I!.EndLobby());
        Until(static () => !Net.HasRemotePeers);
        // The returning account takes a place at the service without a game behind it. That he was
        // connected before mustn't save him from being put out.
        Assert.True(SimulatedWorld.Shared.Join("bo", new JoinRoom(code, null)).Ok);
        Loop.StepFor(60f, 0.1f);
        // With two places, another account gets in only if the absent one has lost his.
        using var guest = Guest(code, "cy");
        Assert.True(Net.HasRemotePeers);
    }

    /// <summary>He knows the way, so half a minute is enough to find out that it leads nowhere. Two tries don't take twice as long.</summary>
    [Fact]
    public void Whoever_goes_back_isnt_kept_waiting_by_a_slow_service()
    {
        var code = Host();
        using var guest = Guest(code);
        // He has been inside once, so his next attempt is a way back and has the shorter limit.
        guest.Do(static () => NetSession.I!.EndLobby());
        Partner.Play(1f);
        guest.Do(() =>
        {
            (_line!.Delay, _line.Fault) = (12f, OnlineError.ServiceUnavailable);
            _ = NetSession.I!.JoinOnline(code);
        });
        // The first answer takes 12 seconds and is a failure. At 13 he has to be trying again, and
        // to read so.
        Partner.Play(13f, 0.1f);
        Assert.Equal((true, JoinRecovery.RetryLine), guest.Get(static () => (NetSession.I!.Busy, NetSession.I.Status)));
        guest.Do(static () => _line!.Fault = OnlineError.None);
        // 13 and 18 make 31 seconds. The second answer could be a good one, but the limit of half
        // a minute runs from the first try, so he is free again with the line about the limit.
        Partner.Play(18f, 0.1f);
        Assert.Equal((false, CoopFix2Rules.StageCapLine), guest.Get(static () => (NetSession.I!.Busy, NetSession.I.Status)));
    }

    /// <summary>
    /// An empty code leaves no message at all, while a well-formed one that nobody has is named as
    /// unknown.
    /// </summary>
    [Theory]
    [InlineData("222222", "NO MATCH WITH THAT CODE")]
    [InlineData("", "")]
    public void A_wrong_code_is_told_by_its_name(string code, string status)
    {
        Host();
        var guest = Guest(code);
        Assert.Equal($"None: {status}", guest.Get(() => $"{NetSession.I!.Kind}: {NetSession.I.Status}"));
    }

    /// <summary>Whoever joins now knocks at a door that isn't there any more; whoever plays already doesn't notice.</summary>
    [Fact]
    public void A_match_outlives_its_room_and_a_lobby_gets_another()
    {
        var code = Host();
        MenuScreen.Open<HostPage>();
        Loop.StepFor(0.2f);
        _ = Online.Rooms.Delete(NetSession.I!.OnlineRoomId);
        // Goes on while the code is empty or still the old one: in between the host has none to
        // show.
        for (var left = 300; left > 0 && NetSession.I.HostRoomCode is var now && (now.Length == 0 || now == code); left--) Wait();
        // A new room has a code of six characters that differs from the first.
        Assert.Equal((6, true), (NetSession.I.HostRoomCode.Length, code != NetSession.I.HostRoomCode));

        using var guest = Guest(NetSession.I.HostRoomCode);
        NetSession.I.LoadMatch("Zirodidez");
        // Waits for the guest's player and not just for the scene, so that the room is deleted in
        // the midst of play.
        for (var left = 600; left > 0 && guest.Get(static () => !PlayerCombat.Local.Exists()); left--) Partner.Step(1f / 60f);
        _ = Online.Rooms.Delete(NetSession.I.OnlineRoomId);
        Partner.Play(1f);
        // The session notes the loss but keeps its last code and its partner. In the lobby the
        // same loss led to a new room.
        Assert.True(NetSession.I is { RoomLost: true, HostRoomCode.Length: 6 } && Net.HasRemotePeers);
        Assert.False(ConfirmDialog.IsOpen || guest.Get(static () => ConfirmDialog.IsOpen));
        Assert.Empty(Errors);
    }

    /// <summary>His machine slept while the room went, so the service never told him.</summary>
    [Fact]
    public void The_line_that_ends_a_session_tells_that_its_room_was_lost()
    {
        using var guest = Guest(Host());
        // A deaf line brings the host no news from the service, so the deletion passes him by.
        // Once he hears again, he has to find it out.
        _hostsLine!.IsDeaf = true;
        _ = Online.Rooms.Delete(NetSession.I!.OnlineRoomId);
        Partner.Play(1f);
        _hostsLine.IsDeaf = false;
        Until(static () => NetSession.I.RoomLost);
        var ends = "";
        // Attached just before the end, so that earlier lines aren't collected, and taken off
        // again because Log outlives the test.
        Log.Written += Note;
        NetSession.I.EndLobby();
        Partner.Play(1f);
        Log.Written -= Note;
        Assert.Contains("HOST_ROOM_LOST@", ends, StringComparison.Ordinal);

        // Keeps the line about the stop of the network and drops the others.
        void Note(LogLevel level, string line) => ends += line.Contains("ev=NET_STOP ", StringComparison.Ordinal) ? line : "";
    }

    /// <summary>He has sent the code to his friend, and waits without touching anything.</summary>
    [Fact]
    public void No_machine_falls_asleep_in_the_menu_while_a_friend_may_come()
    {
        Host();
        // Booted after the lobby is open, so the first second of play already has a reason to stay
        // awake.
        ThermalGuard.Boot();
        Partner.Play(1f);
        Assert.True(((HeadlessPlatform)Device.Platform).Awake);
        NetSession.I!.EndLobby();
        // After the lobby has ended, nothing in the menu may hold the machine awake.
        Partner.Play(2f);
        Assert.False(((HeadlessPlatform)Device.Platform).Awake);
        Assert.Empty(Errors);
    }

    /// <summary>He has paused until his friend comes, who would try it in vain. Until then his machine doesn't fall asleep, or the room would be gone.</summary>
    [Fact]
    public void A_code_that_leads_nowhere_any_more_goes_from_the_pause_of_who_waits()
    {
        var code = Host();
        NetSession.I!.LoadMatch("Zirodidez");
        Until(static () => PlayerCombat.Local.Exists());
        // Paused without a guest: the pause menu shows the code, and the wait for him keeps the
        // machine awake.
        GameSession.I!.SetPaused(true);
        ThermalGuard.Boot();
        Partner.Play(0.2f);
        Assert.Equal((code, true), (Scenes.FindObject("RoomCode")!.Get<LocText>()!.Text, ((HeadlessPlatform)Device.Platform).Awake));
        _ = Online.Rooms.Delete(NetSession.I.OnlineRoomId);
        Partner.Play(1f);
        // Both go together when the room does: the label is removed, and nothing is left to wait
        // for.
        Assert.Equal((false, false), (Scenes.FindObject("RoomCode").Exists(), ((HeadlessPlatform)Device.Platform).Awake));
        Assert.Empty(Errors);
    }

    /// <summary>Whoever has hosted a player once knows how his game proves who he is. His own laptop doesn't.</summary>
    [Theory]
    [InlineData("bo",  true,  true)]
    [InlineData("bo",  false, true)]
    [InlineData("mal", true,  false)]
    public void What_a_player_leaves_in_a_match_is_his_alone(string whoComes, bool knowsProof, bool getsIt)
    {
        // The account decides. "bo" gets his money with or without the token of his first game;
        // "mal" shows that very token and gets nothing.
        var code = Host();
        using var guest = Guest(code);
        NetSession.I!.LoadMatch("Zirodidez");
        Until(() => guest.Get(static () => PlayerCombat.Local.Exists()));
        Partner.Play(1f);
        GameSession.I!.players[1].wallet!.SetMoney(77_777);
        Partner.Play(0.5f);
        // Read in the guest's copy while he is still there. It is handed to whoever comes next if
        // the row says so.
        var token = guest.Get(static () => PrestigeWeb.OwnerToken);
        guest.Do(static () => NetSession.I!.LeaveToMenu("MainMenu"));
        Until(() => !Net.HasRemotePeers);
        // With 0 Guest stores no token, and the newcomer has whatever his own copy makes of it.
        using var next = Guest(code, whoComes, knowsProof ? token : 0);
        Until(() => next.Get(static () => PlayerCombat.Local.Exists()));
        Partner.Play(2f);
        // At least that sum, as a player may have earned more since. The host's own player is left
        // out of the search.
        Assert.Equal(getsIt, GameSession.I.players.Single(static player => player.Exists() && player != PlayerCombat.Local).wallet!.Money >= 77_777);
    }

    /// <summary>They go on another day, when he has his laptop with him instead.</summary>
    [Fact]
    public void What_a_saved_run_keeps_for_a_partner_he_gets_on_any_machine_of_his()
    {
        var code = Host();
        using var first = Guest(code);
        NetSession.I!.LoadMatch("Zirodidez");
        Until(() => first.Get(static () => PlayerCombat.Local.Exists()));
        Partner.Play(1f);
        WaveDirector.I!.StartWave(5);
        Partner.Play(0.2f);
        // The enemies are cleared away first, so the wave can be completed without a fight.
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        // Set after the wave is completed, so that its bonus doesn't change the sum that is
        // compared exactly at the end.
        GameSession.I!.players[1].wallet!.SetMoney(77_777);
        Partner.Play(4f);
        first.Do(static () => GameSession.I!.Leave());
        // The partner has left before the run is saved, so his money has to be kept for somebody
        // who is absent.
        Until(static () => !Net.HasRemotePeers);
        RunSaveRuntime.I!.OnLeaving();
        // Chooses the saved run before the match is loaded; the match then goes on from it.
        Assert.True(RunSave.BeginResume("zirodidez"));
        NetSession.I!.LoadMatch("Zirodidez");
        Partner.Play(3f);
        // No token is passed, so his account is what he is known by.
        using var again = Guest(code);
        Until(() => again.Get(static () => PlayerCombat.Local.Exists()));
        Partner.Play(2f);
        Assert.Equal(77_777, GameSession.I!.players[1].wallet!.Money);
    }

    /// <summary>The service forgets whom it doesn't hear. Whoever gets the code afterwards has to find him all the same.</summary>
    /// <param name="hasGuest">Somebody sat in the lobby when the room went, and leaves it again; else the host's machine slept meanwhile.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_host_whose_room_is_gone_reads_out_another_code(bool hasGuest)
    {
        var code = Host();
        MenuScreen.Open<HostPage>();
        using var first = hasGuest ? Guest(code) : null;
        // With a guest the host hears of the deletion, without one he is deaf to it. Either way
        // the old code is expected to stand for a while.
        _hostsLine!.IsDeaf = !hasGuest;
        _ = Online.Rooms.Delete(NetSession.I!.OnlineRoomId);
        Partner.Play(1f);
        // A guest sits in the lobby, or the host hasn't noticed: in both cases the code isn't
        // exchanged yet.
        Assert.Equal(code, NetSession.I.HostRoomCode);
        _hostsLine.IsDeaf = false;
        first?.Do(static () => NetSession.I!.EndLobby());
        // What held the old code is gone now, the guest or the deafness. An empty code in between
        // doesn't count as the new one.
        Until(() => NetSession.I.HostRoomCode is { Length: > 0 } now && now != code);
        using var guest = Guest(NetSession.I.HostRoomCode);
        Assert.True(Net.HasRemotePeers);
        Assert.Empty(Errors);
    }

    /// <summary>Even when they have talked in the lobby for a quarter of an hour before. Whoever closes it over the report is through with that match.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whose_game_ends_in_mid_match_is_offered_the_way_back(bool isOver)
    {
        var code = Host();
        using var guest = Guest(code);
        // Moves the guest's clock a quarter of an hour past his joining, before the match. The age
        // of his way back mustn't be counted from the lobby.
        guest.Do(static () => Clock.SetUtc(Clock.UtcNow.AddMinutes(15)));
        NetSession.I!.LoadMatch("Zirodidez");
        Until(() => guest.Get(static () => PlayerCombat.Local.Exists()));
        Partner.Play(1f);
        // Once the run has ended there is nothing to return to, and TakeRecentRoom has to give
        // null.
        if (isOver)
        {
            GameSession.I!.ServerEndRun();
            Partner.Play(1f);
        }

        // Read as the next start of his game would, with nothing in his copy having closed the
        // session.
        Assert.Equal(isOver ? null : code, guest.Get(static () => NetSession.TakeRecentRoom()));
    }

    /// <summary>Whoever closes his game then is led to the menu by the next start, not to a room that is no more.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whose_host_has_ended_it_has_nothing_to_go_back_to(bool inMatch)
    {
        using var guest = Guest(Host());
        // The two ways differ in what the guest sees: a dialog in the match, a status line in the
        // lobby. Both mean that the host has left on purpose.
        if (inMatch)
        {
            NetSession.I!.LoadMatch("Zirodidez");
            Until(() => guest.Get(static () => PlayerCombat.Local.Exists()));
            Partner.Play(1f);
            NetSession.I.LeaveToMenu("MainMenu");
            Until(() => guest.Get(static () => ConfirmDialog.IsOpen));
        }
        else
        {
            NetSession.I!.EndLobby();
            Until(() => guest.Get(static () => NetSession.I!.Status == "HOST CLOSED THE LOBBY"));
        }

        // Checked after the guest has had the news, since until then he might rightly hope to
        // return.
        Assert.False(guest.Get(static () => NetSession.HasWayBack));
    }

    /// <summary>Nothing is wrong with the line of a guest whose host has had enough.</summary>
    [Theory]
    [InlineData(false, "HOST LEFT THE MATCH")]
    [InlineData(true, "CONNECTION LOST")]
    public void Whose_host_closes_his_game_over_the_report_is_told_so(bool cut, string title)
    {
        using var guest = Guest(Host());
        NetSession.I!.LoadMatch("Zirodidez");
        Until(() => guest.Get(static () => PlayerCombat.Local.Exists()));
        GameSession.I!.ServerEndRun();
        Partner.Play(5f);
        // Cutting the line gives the guest no farewell, while Shutdown ends the session in an
        // orderly way. That difference is what he has to read.
        if (cut) guest.Spoil(cut: true);
        else NetworkManager.Current!.Shutdown();
        Until(() => guest.Get(static () => ConfirmDialog.IsOpen));
        // He was about to do something else.
        Partner.Play(0.4f);
        // Escape is pressed 0.4 seconds after the dialog came up. It was meant for the screen
        // below and mustn't close it.
        guest.Do(static () => InputDevices.Tap("key/escape"));
        Partner.Play(0.4f);
        // The first text of the dialog is its title. A closed dialog gives an empty one, so the
        // comparison fails for it as well.
        Assert.Equal(title, guest.Get(static () => ConfirmDialog.IsOpen ? Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text : ""));
    }

    /// <summary>His partner asks there whether he may come back to him.</summary>
    [Fact]
    public void A_host_who_closes_his_game_leaves_no_room_behind()
    {
        Host();
        Loop.Quit();
        // The deletion needs a few steps after Quit, as the host's line takes 0.05 seconds.
        Loop.StepFor(0.5f);
        Assert.Equal(OnlineError.LobbyNotFound, SimulatedWorld.Shared.Read("ann", NetSession.I!.OnlineRoomId).Error);
    }

    /// <summary>One of them has been there, lost his line and pressed REJOIN; the other one has just been given the code.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_comes_during_the_report_waits_for_the_next_match_and_knows_his_partner(bool wasThere)
    {
        var code = Host();
        using var early = wasThere ? Guest(code) : null;
        NetSession.I!.LoadMatch("Zirodidez");
        // Without an early guest the call gives null, which isn't false, so the host's own player
        // is enough.
        Until(() => PlayerCombat.Local.Exists() && early?.Get(static () => PlayerCombat.Local.Exists()) != false);
        if (early is not null)
        {
            // The service doesn't hear that he is gone, either.
            early.Do(static () => _line!.Fault = OnlineError.NetworkError);
            early.Do(static () => NetworkManager.Current!.Shutdown());
            // His dialog offers the way back. The button is pressed once his line is sound again.
            Until(() => early.Get(static () => ConfirmDialog.IsOpen));
            Partner.Play(5f);
            early.Do(static () => _line!.Fault = OnlineError.None);
            early.Do(static () => Scenes.FindObject("Yes")!.Get<UiButton>()!.Click());
        }

        // The report begins before the newcomer joins, and just after the early guest has set out
        // on his way back.
        GameSession.I!.ServerEndRun();
        Partner.Play(0.5f);
        using var late = wasThere ? null : Guest(code);
        var guest = (early ?? late)!;
        // Both kinds of guest have to end up waiting, though one of them knows this match and the
        // other doesn't.
        Until(() => guest.Get(static () => NetSession.I!.WaitsForNextMatch));
        // He was told that there is nothing to do, and his line breaks for a moment.
        guest.Do(static () => _line!.Fault = OnlineError.NetworkError);
        // Five seconds without the service mustn't end the wait: he has to be there when the host
        // starts again.
        Partner.Play(5f);
        guest.Do(static () => _line!.Fault = OnlineError.None);
        GameSession.I.Restart();
        Until(() => guest.Get(static () => PlayerCombat.Local.Exists()));
        // Each copy has to name the other's account, also after a join that skipped the lobby.
        Assert.Equal(("ann", "bo"), (guest.Get(static () => VoiceChat.PartnerId), VoiceChat.PartnerId));
        Assert.Empty(Errors);
    }

    /// <summary>He knows the way to his host, and would go on knocking there.</summary>
    [Fact]
    public void Who_waits_for_the_next_match_is_told_when_his_host_has_left()
    {
        var code = Host();
        using var guest = Guest(code);
        NetSession.I!.LoadMatch("Zirodidez");
        Until(() => PlayerCombat.Local.Exists() && guest.Get(static () => PlayerCombat.Local.Exists()));
        GameSession.I!.ServerEndRun();
        Partner.Play(1f);
        // He leaves by himself during the report and then asks for the same code again, so he
        // waits as one who has been there.
        guest.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        guest.Do(() => _ = NetSession.I!.JoinOnline(code, waits: true));
        Until(() => guest.Get(static () => NetSession.I!.WaitsForNextMatch));
        GameSession.I.Leave();
        // Marks the host as silent for the simulated service, so that the guest gets no answer
        // from him.
        SimulatedWorld.Shared.SilentHosts.Add("ann");
        // 450 steps of a thirtieth are 15 seconds. Until would allow a hundred and so prove far
        // less.
        for (var left = 450; left > 0 && guest.Get(static () => NetSession.I!.WaitsForNextMatch); left--)
        {
            Thread.Sleep(1);
            Partner.Step(1f / 30f);
        }

        Assert.Equal((false, JoinRecovery.NotFoundLine), guest.Get(static () => (NetSession.I!.WaitsForNextMatch, NetSession.I.Status)));
    }

    /// <summary>Else a partner who loses his line in that match is told that it is over.</summary>
    [Fact]
    public void The_next_match_opens_its_room_even_if_the_service_is_away_as_it_begins()
    {
        Host();
        NetSession.I!.LoadMatch("Zirodidez");
        Until(static () => PlayerCombat.Local.Exists());
        GameSession.I!.ServerEndRun();
        // The room is closed to newcomers during the report, and this has reached the service
        // before its line fails.
        Until(IsLocked);
        _hostsLine!.Fault = OnlineError.NetworkError;
        GameSession.I.Restart();
        Until(static () => GameSession.I is { IsSpawned: true, IsGameOver: false });
        Partner.Play(1f);
        // The new match runs, but the room is still locked, because the request to open it
        // couldn't get through.
        Assert.True(IsLocked());
        _hostsLine.Fault = OnlineError.None;
        // Nobody asks again on the host's behalf: the game has to repeat the request when the line
        // is back.
        Until(static () => !IsLocked());

        // Reads the shared world directly, so the fault on the host's line doesn't hinder the
        // test.
        static bool IsLocked() => SimulatedWorld.Shared.Read("ann", NetSession.I!.OnlineRoomId).Value.Locked;
    }

    /// <summary>No keyboard, no mouse: the pad's own letters, and their last key takes him there.</summary>
    [Fact]
    public void A_guest_with_nothing_but_a_pad_gets_in()
    {
        var code = Host();
        using var guest = new Partner();
        // Built by hand, as Guest would join by itself, and here the pad has to do it.
        guest.Link();
        guest.Do(() =>
        {
            Online.Use(SimulatedServices.Make(SimulatedWorld.Shared, "bo", new SimulatedLine { Delay = 0.05f }));
            Scenes.LoadNow("MainMenu");
            Gamepad.Connect("Pad");
        });
        Partner.Play(0.3f);
        guest.Do(static () => Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join));
        Partner.Play(0.5f);
        // The first press acts on what the join page has selected, so that the letters can be used
        // after it.
        Press(guest);
        Partner.Play(0.5f);
        foreach (var letter in code)
        {
            var key = letter.ToString();
            // Selects the key by its label instead of walking there, so the test doesn't depend on
            // how the letters are laid out.
            guest.Do(() => UiEvents.Select(Scenes.FindAll<UiButton>().First(button => button.Object.GetInChildren<LocText>()?.Text == key).Object));
            Press(guest);
        }

        // The step after the last letter is another button of the pad, not one of the letters.
        guest.Do(static () => InputDevices.Tap("pad/north"));
        for (var left = 300; left > 0 && !Net.HasRemotePeers; left--)
        {
            Thread.Sleep(1);
            Partner.Step(1f / 30f);
        }

        Partner.Play(1f);
        Press(guest);
        Partner.Play(0.3f);
        // Read in the host's copy: the guest's last press has to arrive there as his being ready.
        Assert.True(LobbyPresence.Partner is { Ready: true });

        static void Press(Partner guest)
        {
            // A pause follows each press, so the next one meets a screen that has dealt with it.
            guest.Do(static () => InputDevices.Tap("pad/south"));
            Partner.Play(0.1f);
        }
    }

    /// <summary>Whoever follows an invitation doesn't know who answers there.</summary>
    [Theory]
    [InlineData("0.0.0.0:7781", 29, 32)]
    [InlineData("localhost:7781", 4000, 32)]
    [InlineData("localhost:7781", 29, 5)]
    [InlineData("", 0, 0)]
    public async Task A_service_that_talks_nonsense_leaves_the_player_free(string address, int ticket, int key)
    {
        // A real UDP transport, because the faulty address, ticket and key have to reach the code
        // that would use them.
        _ = new NetworkManager(new UdpTransport());
        SimulatedWorld.Begin();
        Scenes.LoadNow("MainMenu");
        var services = SimulatedServices.Make(SimulatedWorld.Shared, "bo", new SimulatedLine());
        // The other tests use a ticket of 29 bytes and a key of 32. Each of the first three rows
        // spoils one part, and the last leaves all three empty.
        Online.Use(services with { Relay = new NonsenseRelay(new RelayPlace("ABCDEF", "", address, new byte[ticket], 1, new byte[key])) });
        // This host is no game, just an account that opens a room and names a relay code in it.
        // His tasks move on as the loop is stepped.
        var host = SimulatedServices.Make(SimulatedWorld.Shared, "cy", new SimulatedLine());
        _ = host.Accounts.SignIn();
        for (var i = 0; i < 20; i++) Wait();
        var room = host.Rooms.Create(new NewRoom(2, Private: true, [], new() { ["net"] = "ABCDEF" }));
        for (var i = 0; i < 20; i++) Wait();
        var joining = NetSession.Ensure().JoinOnline((await room).Value.Code!);
        for (var left = 600; left > 0 && !joining.IsCompleted; left--) Wait();
        Loop.StepFor(1f);
        // Joining has to end without an exception and leave the session free for another attempt.
        Assert.Equal((true, false, SessionKind.None), (joining.IsCompletedSuccessfully, NetSession.I!.Busy, NetSession.I.Kind));
        Assert.Empty(Errors);
    }

    /// <summary>No friend could be told where it is.</summary>
    [Fact]
    public void A_room_without_a_code_is_none()
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        var services = SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine());
        // The real rooms stay behind the proxy, so the room is in fact opened before its code goes
        // missing.
        Online.Use(services with { Rooms = RoomsWithoutCodes.Of(services.Rooms) });
        Scenes.LoadNow("MainMenu");
        MenuScreen.Open<HostPage>();
        // Waits until hosting has failed, with a limit in case it doesn't.
        for (var left = 300; left > 0 && NetSession.I is not { HostError: not OnlineError.None }; left--) Wait();
        Loop.StepFor(0.5f);
        Assert.Equal((OnlineError.ServiceUnavailable, SessionKind.None), (NetSession.I!.HostError, NetSession.I.Kind));
        // A room that nobody can be told of has to be taken away again, not merely ignored.
        Assert.DoesNotContain(SimulatedWorld.Shared.Mine("ann"), static room => room.Private);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Stands before real rooms and passes every call on, but takes the code out of what Create
    /// answers. DispatchProxy builds a class derived from this one, so it can't be sealed and needs
    /// a constructor without parameters.
    /// </summary>
    public class RoomsWithoutCodes : DispatchProxy
    {
        private IRooms _rooms = null!;

        /// <summary>
        /// The proxy is made without arguments, so the rooms behind it are set afterwards and
        /// before anybody can call it.
        /// </summary>
        public static IRooms Of(IRooms rooms)
        {
            var all = Create<IRooms, RoomsWithoutCodes>();
            ((RoomsWithoutCodes)all)._rooms = rooms;
            return all;
        }

        protected override object? Invoke(MethodInfo? method, object?[]? said)
        {
            // Calls arrive here as reflection data and are repeated on the real rooms. Create is
            // told apart by its name, and its task is wrapped so that the change is made once the
            // answer is there.
            var answer = method!.Invoke(_rooms, said);
            return method.Name == nameof(IRooms.Create) ? Hide((Task<Answer<Room>>)answer!) : answer;
        }

        private static async Task<Answer<Room>> Hide(Task<Answer<Room>> room) => (await room).Value with { Code = null };
    }

    /// <summary>Has a place for a host, and then no more.</summary>
    private sealed class RelayOnce(RelayPlace place) : NonsenseRelay(place)
    {
        private bool _given;

        public override Task<Answer<RelayPlace>> Host(string? region)
        {
            // The second request fails, so a host whose first relay is lost can't simply take
            // another and has to turn to his own network.
            if (_given) return Task.FromResult<Answer<RelayPlace>>(OnlineError.NoService);
            _given = true;
            return base.Host(region);
        }
    }

    /// <summary>The relay at home has failed since it was measured. Whoever names none is led to another.</summary>
    private sealed class RelayElsewhere(RelayPlace place) : NonsenseRelay(place)
    {
        /// <summary>
        /// Names one region, so a host who picks the nearest will pick "home".
        /// </summary>
        public override Task<Answer<Region[]>> Regions() => Task.FromResult<Answer<Region[]>>(new[] { new Region("home", "Home", "localhost:9") });

        /// <summary>
        /// A named region is written into the place that is given back. With null the place stays
        /// as it was made, in the test with "other".
        /// </summary>
        public override async Task<Answer<RelayPlace>> Host(string? region) => (await base.Host(region)).Value is var place && region is null ? place : place with { Region = region! };

        /// <summary>
        /// Closes the loop: "home" is given out but can't be reached, which makes the host ask
        /// again without a region.
        /// </summary>
        public override Task<Answer<Done>> Reach(RelayPlace place) => Task.FromResult<Answer<Done>>(place.Region == "home" ? OnlineError.RelayClosed : default(Done));
    }

    /// <summary>
    /// Gives the same place to whoever hosts or joins, without looking at the code. It lists no
    /// regions and finds every place within reach; the classes above override what they need to
    /// fail.
    /// </summary>
    private class NonsenseRelay(RelayPlace place) : IRelay
    {
        public Signal<RelayPartner> Partner { get; } = new();

        public virtual Task<Answer<Region[]>> Regions() => Task.FromResult<Answer<Region[]>>(Array.Empty<Region>());

        public Task<Answer<RegionQuality[]>> Measure(Region[] regions) => Task.FromResult<Answer<RegionQuality[]>>(Array.Empty<RegionQuality>());

        public virtual Task<Answer<RelayPlace>> Host(string? region) => Join("");

        public Task<Answer<RelayPlace>> Join(string code) => Task.FromResult<Answer<RelayPlace>>(place);

        public virtual Task<Answer<Done>> Reach(RelayPlace place) => Task.FromResult<Answer<Done>>(default(Done));

        public Task<Answer<Done>> Probe(string code) => Task.FromResult<Answer<Done>>(OnlineError.RelayGone);
    }

    [Fact]
    public void Without_a_service_the_lobby_is_on_the_own_network()
    {
        // No service is installed in this test, which is what sends the page to the own network.
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        MenuScreen.Open<HostPage>();
        Loop.StepFor(1f);
        Assert.Equal(SessionKind.LanHost, NetSession.I!.Kind);

        // Without a network nobody finds him there either.
        Device.Profile = Device.Profile with { Network = NetworkReach.None };
        // The open page has to notice the change by itself within a tenth of a second.
        Loop.StepFor(0.1f);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text is { Object.Name: "Caption", Text: CoopOnline.FailedLine });
    }

    /// <summary>Until then nobody sees him.</summary>
    [Theory]
    [InlineData(0f, "SHOWN AS ONLINE")]
    [InlineData(60f, "CONNECTING")]
    public void Nobody_reads_that_he_is_seen_before_the_service_has_answered(float delay, string state)
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine { Delay = delay }));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(2f);
        MenuScreen.Open<FindCoopScreen>();
        Loop.StepFor(3f);
        // Five seconds have passed since the start, so an answer that takes 60 is still on its
        // way. Single also demands that just one of the two lines is shown.
        Assert.Equal(state, Scenes.FindAll<LocText>().Single(static text => text.Text is "SHOWN AS ONLINE" or "CONNECTING").Text);
    }

    /// <summary>The service has trouble of its own, which may be over at once.</summary>
    [Fact]
    public void A_room_that_could_not_be_opened_is_tried_again_by_the_same_button()
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        var line = new SimulatedLine { Fault = OnlineError.ServiceUnavailable };
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", line));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        MenuScreen.Open<HostPage>();
        for (var left = 300; left > 0 && Label() != "TRY AGAIN"; left--) Wait();
        Assert.Equal("TRY AGAIN", Label());
        Loop.StepFor(0.1f);
        // Nobody can come.
        Assert.Equal(0, Expects());
        line.Fault = OnlineError.None;
        Loop.StepFor(0.3f);
        // Nothing selects the button first: it has to hold the selection after the failure for
        // Enter to reach it.
        InputDevices.Tap("key/enter");
        for (var left = 300; left > 0 && !HostPage.MayStart; left--) Wait();
        Loop.StepFor(0.1f);
        // The same button now starts the match, and both lines that expect a partner are shown.
        Assert.Equal((SessionKind.OnlineHost, "START MATCH", 2), (NetSession.I!.Kind, Label(), Expects()));

        static int Expects() => Scenes.FindAll<LocText>().Count(static text => text.Text is StagingView.Waiting or "YOUR PARTNER JOINS WITH THIS CODE");
        static string Label() => MenuKit.LabelOf(Scenes.FindAll<UiButton>().First(static button => button.Object.Name == "StartCoop")).Text;
    }

    /// <summary>The service was ended while he waited for his friend. He neither reads that he is online nor stands before a dead button.</summary>
    [Fact]
    public void A_host_whose_relay_is_gone_has_a_lobby_on_the_own_network()
    {
        // Real datagrams are needed, since the refusal below is sent over a socket.
        _ = new NetworkManager(new UdpTransport());
        var services = SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine());
        // Plays the relay on a port that the system picks, and its address goes into the place
        // that the host is given.
        using var gone = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        Online.Use(services with { Relay = new RelayOnce(new RelayPlace("ABCDEF", "home", $"{gone.Client.LocalEndPoint}", new byte[29], 0, new byte[32])) });
        Scenes.LoadNow("MainMenu");
        MenuScreen.Open<HostPage>();
        var wasOnline = false;
        for (var left = 2000; left > 0 && NetSession.I is not { Kind: SessionKind.LanHost }; left--)
        {
            // Remembered along the way, because the state at the end can't tell that he was online
            // before.
            wasOnline |= NetSession.I is { Kind: SessionKind.OnlineHost };
            // Receive would block on an empty socket, so Available is asked first. Each datagram
            // is answered to its sender with a refusal, as by a relay that doesn't know him any
            // more.
            while (gone.Available > 0)
            {
                IPEndPoint? from = null;
                gone.Receive(ref from);
                gone.Send([RelayWire.Refused], from);
            }

            Thread.Sleep(4);
            Loop.Step(1f / 30f);
        }

        // A few more steps let the page follow the session before its button is judged.
        Loop.StepFor(0.2f);
        Assert.Equal((true, SessionKind.LanHost, true), (wasOnline, NetSession.I!.Kind, HostPage.MayStart));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_host_whose_nearest_relay_has_failed_is_led_to_another()
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        var services = SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine());
        Online.Use(services with { Relay = new RelayElsewhere(new RelayPlace("ABCDEF", "other", "localhost:9", new byte[29], 0, new byte[32])) });
        Scenes.LoadNow("MainMenu");
        var hosting = NetSession.Ensure().HostOnline();
        for (var left = 300; left > 0 && !hosting.IsCompleted; left--) Wait();
        Assert.Equal(SessionKind.OnlineHost, NetSession.I!.Kind);
        // The room has to name the region that was used in the end, since guests read from it
        // where to go.
        Assert.Equal("other", SimulatedWorld.Shared.Read("ann", NetSession.I.OnlineRoomId).Value.Inside![RelayRegionPick.PropKey]);
    }

    /// <summary>
    /// Opens the host's side and returns his code. The new world has to be there before services
    /// are made from it, and the services before the menu loads. The task is polled, not awaited,
    /// because it goes on as the loop is stepped. A test that needs the host's line finds it in
    /// _hostsLine.
    /// </summary>
    private static string Host()
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", _hostsLine = new SimulatedLine { Delay = 0.05f }));
        Scenes.LoadNow("MainMenu");
        var hosting = NetSession.Ensure().HostOnline();
        for (var left = 300; left > 0 && !hosting.IsCompleted; left--) Wait();
        Assert.Equal(SessionKind.OnlineHost, NetSession.I!.Kind);
        return NetSession.I.HostRoomCode;
    }

    /// <summary>
    /// Starts a second copy under the given account and lets it join. It returns when the attempt
    /// is over, whether or not he got in, so tests of refusals can use it too. What he can't do yet
    /// he waits for, because of waits.
    /// </summary>
    private static Partner Guest(string code, string name = "bo", ulong token = 0, bool relayClosed = false)
    {
        var guest = new Partner();
        guest.Link();
        guest.Do(() =>
        {
            Online.Use(SimulatedServices.Make(SimulatedWorld.Shared, name, _line = new SimulatedLine { Delay = 0.05f, IsRelayClosed = relayClosed }));
            // Stored before he joins, so that his game has it when it meets the host. Sixteen hex
            // digits with leading zeros, so 42 is written as 000000000000002a.
            if (token != 0) Preferences.Set("zorvik.prestige.owner", $"{token:x16}");
            Scenes.LoadNow("MainMenu");
            _ = NetSession.Ensure().JoinOnline(code, waits: true);
        });
        // At most 300 steps of a thirtieth, which is ten seconds of play.
        for (var left = 300; left > 0 && guest.Get(() => NetSession.I!.Busy); left--)
        {
            Thread.Sleep(1);
            Partner.Step(1f / 30f);
        }

        Partner.Play(0.5f);
        return guest;
    }

    /// <summary>
    /// Moves both copies for up to 3,000 steps, a hundred seconds of play, and fails if the
    /// condition still doesn't hold. The millisecond of sleep gives work outside the loop real time
    /// to finish. The condition is asked once more at the end, so it should be free to repeat.
    /// </summary>
    private static void Until(Func<bool> done)
    {
        for (var left = 3000; left > 0 && !done(); left--)
        {
            Thread.Sleep(1);
            Partner.Step(1f / 30f);
        }

        Assert.True(done());
    }

    /// <summary>Names are looked up beside the game.</summary>
    private static void Wait()
    {
        // Real time for what runs beside the loop, then a thirtieth of a second of play in the
        // host's copy alone.
        Thread.Sleep(1);
        Loop.Step(1f / 30f);
    }
}
