/*
 * Drives NetSession through solo matches, joins by address, lobbies and matches with a partner.
 * The test itself is the host in most of them; a Partner is a further copy of the game, reached
 * through Do and Get and moved on by Partner.Play or Partner.Step. Define puts bare scenes in
 * place of the menu and the match, and Coop gets it as well, so that the copies it makes have them
 * too. Name lookups and sockets don't follow the game's clock, so the tests that need them sleep
 * between steps.
 */
namespace Quellor.Game.Tests;

/// <summary>Sessions as the menus use them: alone, and with a partner in a second copy of the game.</summary>
public sealed class SessionTests : GameTest
{
    /// <summary>
    /// xunit makes a new instance for each test, so the scenes are defined anew and Menu.Opened is
    /// zero again before a test begins.
    /// </summary>
    public SessionTests() => Define();

    /// <summary>
    /// Has the name under which sessions load the menu, and counts how often it is built. With that
    /// a test can tell a menu that stayed open from one that was loaded again.
    /// </summary>
    private sealed class Menu : SceneDefinition
    {
        public static int Opened { get; set; }

        public override string Name => "MainMenu";

        public override void Build() => Opened++;
    }

    /// <summary>
    /// The least that a match needs here: a camera with the tag Main, and a network object that has
    /// to be spawned once the session runs.
    /// </summary>
    private sealed class Port : SceneDefinition
    {
        public override string Name => "Zirodidez";

        public override void Build()
        {
            var eye = new SceneObject("Eye") { Tag = "Main" };
            eye.Add<Camera>();
            new SceneObject("Session").Add<NetworkObject>();
        }
    }

    [Fact]
    public void A_solo_match_starts_without_a_network_and_leads_back_to_the_menu()
    {
        Scenes.LoadNow("MainMenu");
        // Without a network the game still counts as the server, so rules that ask for one hold in
        // the menu too.
        Assert.True(Net.IsServer && !Net.IsRunning);
        var session = NetSession.Ensure();
        // Twice, because the second round shows whether the first has left anything behind.
        for (var match = 0; match < 2; match++)
        {
            Assert.True(session.StartSolo());
            Assert.Equal((SessionKind.Solo, "SOLO MATCH"), (session.Kind, session.Status));
            session.LoadMatch("Zirodidez");
            Loop.StepFor(0.1f);
            Assert.Equal("Zirodidez", Scenes.Active.Name);
            Assert.True(Net.IsRunning && Net.IsServer && !Net.HasRemotePeers && NetSession.InMatch);
            Assert.True(Scenes.FindFirst<NetworkObject>()!.IsSpawned);

            // Stops the time and stores a room with the present moment, which would still be
            // offered. LeaveToMenu has to undo both: time runs at 1 again, and TakeRecentRoom has
            // nothing.
            TimeScale.Hold(this, 0f);
            Preferences.Set("quellor.coop.lastroom", $"AB12|{Clock.UtcNow.Ticks}");
            session.LeaveToMenu("MainMenu");
            Loop.StepFor(0.1f);
            Assert.Null(NetSession.TakeRecentRoom());
            Assert.Equal(("MainMenu", SessionKind.None, ""), (Scenes.Active.Name, session.Kind, session.Status));
            Assert.Equal(1f, TimeScale.Current);
            Assert.False(Net.IsRunning);
        }
    }

    [Fact]
    public void A_mistyped_address_is_said_to_be_wrong_and_the_next_one_is_tried()
    {
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        var session = NetSession.Ensure();
        // Some take their time to say that nobody has this name. The game doesn't wait for them.
        session.JoinLan("300.1.1.1", NetSession.DefaultPort);
        // Read before the loop is stepped: the call has come back at once, and the session is busy
        // while the name is still being looked up.
        Assert.Equal((true, "JOINING 300.1.1.1"), (session.Busy, session.Status));
        LookUp();
        Assert.Equal((SessionKind.None, JoinRecovery.OtherLine), (session.Kind, session.Status));
        List<string> lines = [];
        Log.Written += Note;
        session.JoinLan("localhost", NetSession.DefaultPort);
        LookUp();
        // Taken off before the asserts, so that a failing one doesn't leave the handler on the
        // shared log.
        Log.Written -= Note;
        Assert.Equal(SessionKind.LanClient, session.Kind);
        // Whoever sends his log along doesn't tell where his friend's machine is.
        Assert.DoesNotContain(lines, static line => line.Contains("localhost", StringComparison.Ordinal));

        void Note(LogLevel level, string line) => lines.Add(line);

        void LookUp()
        {
            // For longer than the game waits, as there may be no name server at all.
            for (var left = 2000; left > 0 && session.Busy; left--)
            {
                // The lookup needs real time and its result needs a step of the loop, so both go
                // on together. 2000 rounds of 10 ms give it at least 20 seconds, and the loop ends
                // sooner once the session isn't busy.
                Thread.Sleep(10);
                Loop.Step(0.01f);
            }
        }
    }

    /// <summary>Another game sits there, or this one a second time.</summary>
    [Fact]
    public void A_lobby_opens_where_its_usual_port_is_taken_and_its_address_without_a_port_leads_to_the_usual_one()
    {
        // Port 0 lets the system choose a free one, which stays taken until the test ends. HostLan
        // is then asked for just this port and has to open on another.
        using var other = new System.Net.Sockets.UdpClient(0);
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        Assert.True(NetSession.Ensure().HostLan((ushort)((System.Net.IPEndPoint)other.Client.LocalEndPoint!).Port));
        int port = ((UdpTransport)NetworkManager.Current!.Transport).Port;
        // Without it, whoever types the address gets to the other one.
        Assert.EndsWith($":{port}", NetSession.I!.HostRoomCode);
        using var partner = new Partner();
        partner.Do(() =>
        {
            CoopOnline.LanAllowed = true;
            Scenes.LoadNow("MainMenu");
            NetSession.Ensure().JoinLan($"127.0.0.1:{port}");
        });
        Until(() => Net.HasRemotePeers);
        partner.Do(static () => NetSession.I!.EndLobby());
        // The next join may only begin when the partner's network has shut down and the host has
        // seen him go.
        Until(() => !Net.HasRemotePeers && partner.Get(static () => NetworkManager.Current is { ShuttingDown: false }));
        // The host may be back there, and reads out nothing else then.
        partner.Do(static () => NetSession.I!.JoinLan("127.0.0.1"));
        Assert.Equal("JOINING 127.0.0.1", partner.Get(static () => NetSession.I!.Status));

        static void Until(Func<bool> condition)
        {
            // At most 1000 rounds, which is ten seconds of game time and at least five of real
            // time. The assert behind the loop turns a wait in vain into a failure here rather
            // than at some later line.
            for (var left = 1000; left > 0 && !condition(); left--)
            {
                Partner.Step(0.01f);
                Thread.Sleep(5);
            }

            Assert.True(condition());
        }
    }

    [Fact]
    public void A_partner_sees_the_lobby_follows_into_the_match_and_learns_that_the_host_left()
    {
        // Set in capitals, and read by the partner in small letters.
        MatchConfig.mapId = "ZIRODIDEZ";
        using var partner = Coop.Lobby(Define);
        Assert.Equal("zirodidez", partner.Get(() => NetSession.I!.HostMapId));
        Assert.Equal("OPERATOR", partner.Get(() => NetSession.I!.HostCallsign));
        Assert.Equal("WAITING FOR HOST", partner.Get(() => NetSession.I!.Status));

        // Whoever joins in the menu keeps the menu that is open.
        Assert.Equal(1, partner.Get(() => Menu.Opened));

        NetSession.I!.LoadMatch("Zirodidez");
        Partner.Play(0.2f);
        Assert.Equal("Zirodidez", partner.Get(() => Scenes.Active.Name));
        Assert.True(partner.Get(() => Net.IsClientOnly && NetSession.InMatch));

        // The cable is out for a while.
        partner.Spoil(cut: true);
        // Four seconds of silence are enough for the notice at 3.5, but not for the end of the
        // session. Spoil without arguments mends the line, and exactly one notice of each kind may
        // be in the log.
        Partner.Play(4f);
        partner.Spoil();
        Partner.Play(2f);
        Assert.Equal(["ev=LINK_SILENT s=3.5", "ev=LINK_BACK"], partner.Lines.Where(line => line.Contains("LINK_")).Select(line => line[line.IndexOf("ev=")..]));

        NetSession.I.LeaveToMenu("MainMenu");
        Partner.Play(0.2f);
        Assert.Contains(partner.Lines, line => line.Contains("Lost the host in a match (host_ended)"));
        Assert.Equal((SessionKind.None, false), (partner.Get(() => NetSession.I!.Kind), partner.Get(() => Net.IsRunning)));
        // The last camera in the list is the one of the view for a lost host, and it has the tag
        // Main, so the partner is left with a picture of his own.
        Assert.Equal("[LostLinkView] Main", partner.Get(() => $"{Camera.All[^1].Name} {Camera.All[^1].Object.Tag}"));
        Assert.Empty(Errors);
        // Errors holds what went wrong in this copy of the game. The partner's own are found only
        // in his lines.
        Assert.DoesNotContain(partner.Lines, line => line.StartsWith("Error"));
    }

    /// <summary>On such a line, three words of the host in a row are lost every few minutes.</summary>
    [Fact]
    public void Nobody_reads_of_a_lost_connection_while_he_hears_his_host()
    {
        using var partner = Coop.Lobby(Define);
        NetSession.I!.LoadMatch("Zirodidez");
        Partner.Play(1f);
        // Spoiled only after the match has begun. With one word in five lost, three in a row are
        // lost with a chance of 0.2 x 0.2 x 0.2, or 0.8 percent, so ten minutes of play meet that
        // case.
        partner.Spoil(delay: 0.05f, loss: 0.2f);
        Partner.Play(600f, 0.25f);
        Assert.True(partner.Get(static () => Net.IsClientOnly && NetSession.InMatch));
        Assert.DoesNotContain(partner.Lines, static line => line.Contains("LINK_"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_third_player_and_another_version_stay_outside()
    {
        using var partner = Coop.Lobby(Define);
        using var third = Coop.Guest(Define);
        Partner.Play(0.1f);
        Assert.Equal(("full", "MATCH FULL"), (third.Get(() => NetworkManager.Current!.DisconnectReason), third.Get(() => NetSession.I!.Status)));

        var own = Device.AppVersion;
        using var newer = Coop.Guest(static () =>
        {
            Define();
            Device.AppVersion = "1.1.0";
        });
        Partner.Play(0.1f);
        // Put back in the copy where it was changed, once the refusal has come in.
        newer.Do(() => Device.AppVersion = own);
        // The match is full at this point as well, yet the reason is the version, so that is
        // checked before the free places.
        Assert.Equal((NetworkManager.OtherVersion, "DIFFERENT GAME VERSION"), (newer.Get(() => NetworkManager.Current!.DisconnectReason), newer.Get(() => NetSession.I!.Status)));
        Assert.True(Net.HasRemotePeers);
    }

    [Fact]
    public void A_room_left_behind_is_offered_once_and_only_for_ten_minutes()
    {
        // A clock that stands still makes the limits exact to the second.
        var now = new DateTime(2031, 5, 4, 12, 0, 0, DateTimeKind.Utc);
        Clock.SetUtc(now);
        // Exactly ten minutes is still in time, and the code is trimmed and put in capitals. One
        // second more, a time in the future, a time that isn't a number and an empty code give
        // null.
        foreach (var (kept, code) in new[]
                 {
                     ($" ab12 |{now.AddMinutes(-10).Ticks}", "AB12"),
                     ($"AB12|{now.AddMinutes(-10).AddSeconds(-1).Ticks}", null),
                     ($"AB12|{now.AddSeconds(1).Ticks}", null),
                     ("AB12|soon", null),
                     ($"|{now.Ticks}", null),
                 })
        {
            Preferences.Set("quellor.coop.lastroom", kept);
            Assert.Equal(code, NetSession.TakeRecentRoom());
            // Taking a room also forgets it, and one that was turned down is gone just the same.
            Assert.Null(NetSession.TakeRecentRoom());
        }
    }

    private static void Define()
    {
        Menu.Opened = 0;
        Scenes.Define<Menu>();
        Scenes.Define<Port>();
    }
}
