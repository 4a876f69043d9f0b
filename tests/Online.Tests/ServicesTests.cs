/*
 * Tests the game's own side of its online services: rooms, friends, saves, boards, accounts and
 * the relay. Many tests run twice, against a real service through RealServices and against
 * SimulatedServices with a common SimulatedWorld. They are written without async because the
 * test's thread has to turn the game's loop: Until steps it, Get and Await wait through Until, and
 * Beside sends work to the thread pool meanwhile. ServicePlace.Chosen, RealServices.Identity and
 * Online are static, so the order in which a test sets them and makes its services matters, and
 * Dispose runs the reset hooks afterwards.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Logging;

namespace Quellor.Service.Tests;

/// <summary>What the game relies on, of the simulated services and of the real ones alike.</summary>
public sealed class ServicesTests : IDisposable
{
    private readonly TestService _service;
    /// <summary>
    /// All simulated players of a test share this world, which is how they can meet. xUnit makes a
    /// new instance of the class for each test, so the world starts empty.
    /// </summary>
    private readonly SimulatedWorld _world = new();
    /// <summary>
    /// Goes up with each Join, so no two players of a test share a seat.
    /// </summary>
    private int _seats;

    public ServicesTests(TestService service)
    {
        _service = service;
        // All players have one address here, and the service answers it only so often in a minute.
        _service.Clock.Move(TimeSpan.FromMinutes(1));
        Log.ToConsole = false;
        // Dispose runs hooks by their phase, and those in this assembly have to be known for that.
        LoadHooks.AddAssembly(typeof(NetSession).Assembly);
        Loop.Begin();
    }

    /// <summary>
    /// Static state outlives the instance, so whatever the hooks reset would otherwise reach the
    /// next test.
    /// </summary>
    public void Dispose() => LoadHooks.Run(LoadPhase.StaticReset);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Players_meet_in_a_room(bool real)
    {
        var (host, friend, stranger) = (Join(real), Join(real), Join(real));
        var room = Get(host.Rooms.Create(new NewRoom(2, Private: true, new() { ["k"] = "1" }, Inside: new() { ["net"] = "relay" }))).Value;
        Room? heard = null;
        // The listener is set and the line open before the friend joins; an event sent earlier
        // could pass unheard, and the wait below would run out.
        host.Rooms.Changed.ListenAlways(now => heard = now);
        Until(() => host.Rooms.HasEvents);

        // The code comes as a player might type it, in small letters and with spaces around it,
        // and both services have to put up with that.
        var joined = Get(friend.Rooms.Join($" {room.Code!.ToLowerInvariant()} ", new() { ["rank"] = "3" })).Value;
        Assert.Equal("relay", joined.Inside!["net"]);
        Until(() => heard?.Members.Length == 2);
        Assert.Equal((friend.Accounts.Player, "3"), (heard!.Members[1].Player, heard.Members[1].Data!["rank"]));
        Assert.Equal(OnlineError.LobbyFull, Get(stranger.Rooms.Join(room.Code, null)).Error);
        Assert.Equal(OnlineError.LobbyNotFound, Get(stranger.Rooms.Join("222222", null)).Error);
        Assert.Null(Get(stranger.Rooms.Read(room.Id)).Value.Code);
        Assert.Equal(OnlineError.Forbidden, Get(friend.Rooms.Change(room.Id, new RoomChange(Locked: true))).Error);

        // The host hears by the id alone that the room is gone, and it has to vanish from the
        // friend's list as well.
        string? gone = null;
        host.Rooms.Gone.ListenAlways(id => gone = id);
        Assert.True(Get(host.Rooms.Delete(room.Id)).Ok);
        Until(() => gone == room.Id);
        Assert.Empty(Get(friend.Rooms.Mine()).Value);
    }

    /// <summary>Somebody's card is found by what stands on it; whoever enters it is heard, and reads the answer.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_card_is_found_and_answers_whoever_comes(bool real)
    {
        var (owner, asker) = (Join(real), Join(real));
        var card = Get(owner.Rooms.Create(new NewRoom(4, Private: false, new() { ["k"] = "cards|1", ["st"] = "M" }))).Value;
        // The card says M and the search asks for Q, so it isn't found yet. The change after it
        // names only st, and the card is then found under its k: fields that a change doesn't name
        // stay as they were.
        Assert.Empty(Get(Join(real).Rooms.Find("cards|1", "Q")).Value);
        Assert.True(Get(owner.Rooms.Change(card.Id, new RoomChange(Data: new() { ["st"] = "Q" }))).Ok);
        var found = Assert.Single(Get(asker.Rooms.Find("cards|1", "Q")).Value);
        Assert.Equal((card.Id, owner.Accounts.Player), (found.Id, found.Host));
        Assert.Null(found.Inside);

        var (heard, answered) = ("", "");
        // The last member is the one who came last, and his request stands in his own data. The
        // answer goes the other way, through a field inside the room that is called @ and the
        // asker's id.
        owner.Rooms.Changed.ListenAlways(room => heard = room.Members[^1].Data!.GetValueOrDefault("rq", ""));
        asker.Rooms.Changed.ListenAlways(room => answered = room.Inside!.GetValueOrDefault($"@{asker.Accounts.Player}", ""));
        Until(() => owner.Rooms.HasEvents);
        Assert.True(Get(asker.Rooms.JoinById(found.Id, new() { ["rq"] = "BO|5|1" })).Ok);
        // The owner may answer only when the asker's line is open, or the answer could be sent
        // before he can hear it.
        Until(() => heard == "BO|5|1" && asker.Rooms.HasEvents);
        // What he is told may be the code of a room with one free place, and others stand at the card, too.
        var other = Join(real);
        var overheard = "";
        // Names are added up and not replaced, so a single glimpse of the asker's field would
        // still show when the string is checked at the end.
        other.Rooms.Changed.ListenAlways(room => overheard += string.Concat(room.Inside!.Keys));
        Assert.True(Get(other.Rooms.JoinById(found.Id, null)).Ok);
        Until(() => other.Rooms.HasEvents);
        Assert.True(Get(owner.Rooms.Change(card.Id, new RoomChange(Inside: new() { [$"@{asker.Accounts.Player}"] = "OK" }))).Ok);
        Until(() => answered == "OK");
        // The event isn't the only way to the answer: reading the card and entering it again must
        // hide it from the other one, too.
        Assert.Empty(Get(other.Rooms.Read(card.Id)).Value.Inside!);
        Assert.Empty(Get(other.Rooms.JoinById(found.Id, null)).Value.Inside!);
        // When the asker goes, the answer meant for him goes with him, and not even the owner
        // finds it any more.
        Assert.True(Get(asker.Rooms.Remove(card.Id, asker.Accounts.Player)).Ok);
        Assert.Empty(Get(owner.Rooms.Read(card.Id)).Value.Inside!);
        Assert.Empty(overheard);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_save_is_replaced_only_by_who_has_read_it(bool real)
    {
        var player = Join(real);
        // A save that isn't there is no error: the answer is good, and Text and Lock are null.
        Assert.Null(Get(player.Saves.Read("profile")).Value.Text);
        var first = Get(player.Saves.Write("profile", "one", null)).Value;
        // Writing with null says that there is no save yet, which was true for "one" and isn't for
        // "two". With the lock that the first write returned, "two" gets through.
        Assert.Equal(OnlineError.Conflict, Get(player.Saves.Write("profile", "two", null)).Error);
        Assert.True(Get(player.Saves.Write("profile", "two", first)).Ok);
        Assert.Equal("two", Get(player.Saves.Read("profile")).Value.Text);
        Assert.True(Get(player.Saves.Delete("profile")).Ok);
        Assert.Null(Get(player.Saves.Read("profile")).Value.Lock);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Friends_find_and_hear_one_another(bool real)
    {
        var (one, two) = (Join(real), Join(real));
        // The answer holds the full name, which is more than the word sent; it is the one that
        // AddByName looks for.
        var name = Get(one.Accounts.Rename("RAVEN")).Value.Name;
        Assert.True(Get(one.Friends.Read()).Ok);
        Until(() => one.Friends.HasEvents);
        var changed = 0;
        one.Friends.Changed.ListenAlways(() => changed++);
        Assert.Equal(OnlineError.PlayerNotFound, Get(two.Friends.AddByName("NOBODY#1234")).Error);
        // Now tells whether the two are friends already. It is false for whoever asks first, and
        // true for the other one, whose Add answers the request.
        Assert.False(Get(two.Friends.AddByName(name.ToLowerInvariant())).Value.Now);
        Until(() => changed > 0);
        Assert.Equal(two.Accounts.Player, Get(one.Friends.Read()).Value.Requests.Single().Player);
        Assert.True(Get(one.Friends.Add(two.Accounts.Player)).Value.Now);

        string? said = null;
        one.Friends.Said.ListenAlways((from, text) => said = from + text);
        Assert.True(Get(two.Friends.Send(one.Accounts.Player, "{}")).Ok);
        Until(() => said == two.Accounts.Player + "{}");
        Assert.True(Get(one.Friends.Show(true, """{"rk":5}""")).Ok);
        Assert.Equal("""{"rk":5}""", Get(two.Friends.Read()).Value.Friends.Single().Presence!.Activity);
        // The one who is blocked learns of it only when he asks again, by the error Blocked.
        Assert.True(Get(one.Friends.Block(two.Accounts.Player)).Ok);
        Assert.Equal(OnlineError.Blocked, Get(two.Friends.Add(one.Accounts.Player)).Error);
    }

    /// <summary>He has met people on each of them. It is the same to him which one shows the code, and whether the other has shown one before.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_joins_his_other_machine_keeps_the_friends_of_both(bool bothShow)
    {
        var (laptop, desktop, ann, bo) = (Join(real: true), Join(real: true), Join(real: true), Join(real: true));
        // Each machine has a friend of its own, and the two are also friends with each other.
        // After the joining nobody may find himself in his own list because of that.
        foreach (var (one, other) in new[] { (laptop, ann), (desktop, bo), (laptop, desktop) })
        {
            Assert.False(Get(one.Friends.Add(other.Accounts.Player)).Value.Now);
            Assert.True(Get(other.Friends.Add(one.Accounts.Player)).Value.Now);
        }

        if (bothShow) Assert.True(Get(laptop.Accounts.Link(Get(laptop.Games.AccountCode()).Value)).Ok);
        // The pattern of all these tests: the machine whose player stays links the code from its
        // own Games, and the other one signs in with such a code and goes on as that player.
        Assert.True(Get(desktop.Accounts.Link(Get(desktop.Games.AccountCode()).Value)).Ok);
        Assert.True(Get(laptop.Accounts.SignInWith(Get(desktop.Games.AccountCode()).Value)).Ok);
        string[] both = [ann.Accounts.Player, bo.Accounts.Player];
        Assert.Equal(both.Order(), Get(laptop.Friends.Read()).Value.Friends.Select(static friend => friend.Player).Order());
        // Each friend must know exactly one player now. A second entry would mean that the
        // laptop's earlier player had been left in the list.
        foreach (var friend in (OnlineServices[])[ann, bo]) Assert.Equal(desktop.Accounts.Player, Assert.Single(Get(friend.Friends.Read()).Value.Friends).Player);
    }

    /// <summary>Two of his machines belonged together before, and go to the third one after another.</summary>
    [Fact]
    public void Whoever_brings_two_machines_to_a_third_is_met_once()
    {
        var (laptop, tablet, desktop, ann) = (Join(real: true), Join(real: true), Join(real: true), Join(real: true));
        // Read before the joining, since Player names another one afterwards.
        var before = laptop.Accounts.Player;
        Assert.False(Get(laptop.Friends.Add(ann.Accounts.Player)).Value.Now);
        Assert.True(Get(ann.Friends.Add(before)).Value.Now);
        // Puts the laptop's first player on the board, so there is a row that has to be gone at
        // the end.
        Assert.True(Get(laptop.Games.Send(BoardRules.Level, 8)).Ok);
        // First the tablet becomes the laptop's player, then the laptop goes to the desktop, and
        // the tablet follows. The tablet's last step thus starts from a player whom the laptop has
        // already left.
        foreach (var (machine, other) in new[] { (tablet, laptop), (laptop, desktop), (tablet, desktop) })
        {
            Assert.True(Get(other.Accounts.Link(Get(other.Games.AccountCode()).Value)).Ok);
            Assert.True(Get(machine.Accounts.SignInWith(Get(other.Games.AccountCode()).Value)).Ok);
        }

        Assert.Equal(desktop.Accounts.Player, Assert.Single(Get(ann.Friends.Read()).Value.Friends).Player);
        Assert.DoesNotContain(before, Get(ann.Games.Read(BoardRules.Level, BoardSpan.AllTime, around: false, 100)).Value.Rows.Select(static row => row.Player));
    }

    /// <summary>The laptop was his brother's, too, who still plays as the same player on his tablet.</summary>
    [Fact]
    public void Whoever_joins_a_shared_machine_stays_the_friend_of_his_brother()
    {
        var (laptop, tablet, desktop) = (Join(real: true), Join(real: true), Join(real: true));
        // Laptop and tablet are one player from here on, and the desktop makes friends with that
        // one.
        Bring(tablet, laptop);
        Assert.False(Get(desktop.Friends.Add(tablet.Accounts.Player)).Value.Now);
        Assert.True(Get(tablet.Friends.Add(desktop.Accounts.Player)).Value.Now);
        // Only the laptop goes over. The tablet still plays as the earlier player, so he must
        // stay, and so must the friendship, seen from both ends.
        Bring(laptop, desktop);
        Assert.Equal(tablet.Accounts.Player, Assert.Single(Get(desktop.Friends.Read()).Value.Friends).Player);
        Assert.Equal(desktop.Accounts.Player, Assert.Single(Get(tablet.Friends.Read()).Value.Friends).Player);

        // Makes the machine go on as the other one's player; the other keeps the player he had.
        static void Bring(OnlineServices machine, OnlineServices other)
        {
            Assert.True(Get(other.Accounts.Link(Get(other.Games.AccountCode()).Value)).Ok);
            Assert.True(Get(machine.Accounts.SignInWith(Get(other.Games.AccountCode()).Value)).Ok);
        }
    }

    /// <summary>One whom he has asked there, and one who has asked him.</summary>
    [Fact]
    public void Whoever_joins_his_other_machine_becomes_the_friend_of_those_who_answer_later()
    {
        var (laptop, desktop, ann, bo) = (Join(real: true), Join(real: true), Join(real: true), Join(real: true));
        var code = Get(laptop.Accounts.Rename("RAVEN")).Value.Name;
        Assert.True(Get(laptop.Friends.Add(ann.Accounts.Player)).Ok);
        Assert.True(Get(bo.Friends.Add(laptop.Accounts.Player)).Ok);
        Assert.True(Get(desktop.Accounts.Link(Get(desktop.Games.AccountCode()).Value)).Ok);
        Assert.True(Get(laptop.Accounts.SignInWith(Get(desktop.Games.AccountCode()).Value)).Ok);
        // Both requests were made with the laptop's earlier player. Ann now has to find the
        // desktop's player asking, and the laptop, which is that player by now, has to find Bo;
        // one Add then makes each pair friends.
        foreach (var (asked, asking) in new[] { (ann, desktop), (laptop, bo) })
        {
            Assert.Equal(asking.Accounts.Player, Assert.Single(Get(asked.Friends.Read()).Value.Requests).Player);
            Assert.True(Get(asked.Friends.Add(asking.Accounts.Player)).Value.Now);
        }

        Assert.Equal(2, Get(laptop.Friends.Read()).Value.Friends.Length);
        // His old code leads to nobody who would answer.
        Assert.Equal(OnlineError.PlayerNotFound, Get(ann.Friends.AddByName(code)).Error);
    }

    /// <summary>He was somebody else on the laptop, and would find himself among those whom he may ask.</summary>
    [Fact]
    public void Whoever_joins_his_other_machine_leaves_no_card_behind()
    {
        var (laptop, desktop) = (Join(real: true), Join(real: true));
        // The card belongs to the laptop's first player, and joining the desktop's account has to
        // take it down, though nobody deletes the room.
        Assert.True(Get(laptop.Rooms.Create(new NewRoom(4, Private: false, new() { ["k"] = "joining" }))).Ok);
        Assert.True(Get(desktop.Accounts.Link(Get(desktop.Games.AccountCode()).Value)).Ok);
        Assert.True(Get(laptop.Accounts.SignInWith(Get(desktop.Games.AccountCode()).Value)).Ok);
        Assert.Empty(Get(desktop.Rooms.Find("joining")).Value);
    }

    /// <summary>Friends have written his code down, and a machine that he has just joined calls him otherwise for a while.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_takes_his_old_name_again_has_his_old_code(bool real)
    {
        var player = Join(real);
        var code = Get(player.Accounts.Rename("RAVEN")).Value.Name;
        // He is RAVEN, then OPERATOR, then RAVEN again. The code from the first time must still
        // lead a newcomer to him at the end.
        foreach (var name in (string[])["OPERATOR", "RAVEN"])
        {
            _service.Clock.Move(TimeSpan.FromMinutes(1));
            Assert.StartsWith(name, Get(player.Accounts.Rename(name)).Value.Name);
        }

        Assert.False(Get(Join(real).Friends.AddByName(code)).Value.Now);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Boards_and_scripts_answer_alike(bool real)
    {
        var (one, two) = (Join(real), Join(real));
        Assert.True(Get(one.Games.Send("level", 7)).Ok);
        Assert.True(Get(two.Games.Send("level", 9)).Ok);
        // What nobody can have reached, and what there isn't.
        Assert.All([("level", 151L), ("auto", 1L << 40), ("stars", 0L), ("waves", 5L)], said => Assert.Equal(OnlineError.BadRequest, Get(one.Games.Send(said.Item1, said.Item2)).Error));
        Assert.True(Get(one.Games.Achieve("revive_10", 4)).Ok);
        // The same achievement took the progress 4 above; 11 is more than it can have, and "fly"
        // is no achievement at all. Both are refused as bad requests.
        Assert.Equal([OnlineError.BadRequest, OnlineError.BadRequest], new[] { Get(one.Games.Achieve("revive_10", 11)).Error, Get(one.Games.Achieve("fly")).Error });
        var page = Get(one.Games.Read("level", BoardSpan.AllTime, around: true, 10)).Value;
        // The highest score comes first, and ranks count from 1, so the 7 behind the 9 has rank 2.
        Assert.Equal([9L, 7L], page.Rows.Select(row => row.Score));
        Assert.Equal(2, page.Own!.Rank);
        // As he is called now.
        var name = Get(two.Accounts.Rename("RAVEN")).Value.Name;
        // The score was sent before he took this name, so the board has to look names up when it
        // is read, or be told of the change.
        Assert.Equal(name, Get(one.Games.Read("level", BoardSpan.AllTime, around: false, 1)).Value.Rows.Single().Name);
        // A code that isn't valid is an answer of the script and not a failed call: the call
        // succeeds and its text gives the reason. Only a function that doesn't exist, like "steal"
        // below, gives an error of the service.
        Assert.Contains("\"reason\":\"WRONG\"", Get(one.Scripts.Call(ScriptDesk.Codes, "redeem", """{"code":"KTR222222","games":true}""")).Value);
        Assert.Contains("\"ok\":true", Get(one.Scripts.Call(ScriptDesk.Invite, "status", "{}")).Value);
        Assert.Equal(OnlineError.BadRequest, Get(one.Scripts.Call(ScriptDesk.Codes, "steal", "{}")).Error);
    }

    /// <summary>Its owner has forgotten a comma, and every game asks for that file again and again.</summary>
    [Fact]
    public void A_service_whose_versions_cant_be_read_is_still_there()
    {
        var player = Join(real: true);
        File.WriteAllText(_service.Settings.VersionsInUse, """{"latestCode":10203 "minCode":10000}""");
        try
        {
            // Only the question for the versions may fail; the call after it shows that the rest
            // of the service doesn't depend on the file.
            Assert.False(Get(player.Web.Versions()).Ok);
            Assert.True(Get(player.Friends.Read()).Ok);
        }
        finally
        {
            // The same service goes on to serve other tests, so the broken file has to go even
            // when an assertion fails.
            File.Delete(_service.Settings.VersionsInUse);
        }
    }

    [Fact]
    public void Another_service_at_the_same_address_hears_nothing_until_the_player_agrees()
    {
        var player = Join(real: true);
        // Kept in a variable because the next Make puts another identity into the static property,
        // and the first one's secret is compared at the end.
        var identity = RealServices.Identity!;
        var secret = identity.Secret;
        // Writes a print that can't match, under the address and the seat "x", before that seat's
        // services are made. The real certificate then looks like a stranger's, without a second
        // service being needed.
        Preferences.Set($"quellor.online.localhost:{_service.Settings.Port}x.print", "somebody else");
        var other = RealServices.Make(new ServicePlace(new ServiceAddress("localhost", _service.Settings.Port)), "x");
        Assert.Equal(OnlineError.NetworkError, Get(other.Accounts.SignIn()).Error);
        Assert.True(RealServices.Identity!.HasChanged);
        RealServices.Identity.AcceptChange();
        // Lets six seconds pass on the game's loop, 60 steps of 0.1, without waiting for them in
        // real time.
        for (var i = 0; i < 60; i++) Loop.Step(0.1f);
        Assert.True(Get(other.Accounts.SignIn()).Ok);
        Assert.NotEqual(player.Accounts.Player, other.Accounts.Player);
        Assert.Equal(secret, identity.Secret);
    }

    /// <summary>The player has typed the address before he has logged in to his hotel's network. He would be asked about a stranger there afterwards.</summary>
    [Fact]
    public void A_login_page_isnt_remembered_as_the_service()
    {
        // Two certificates: the login page shows the first, and the second stands for the service
        // that the player reaches afterwards.
        using var page = X509CertificateLoader.LoadPkcs12(ServiceKeys.MakeCertificate(), null);
        using var service = X509CertificateLoader.LoadPkcs12(ServiceKeys.MakeCertificate(), null);
        using var door = new TcpListener(IPAddress.Loopback, 0);
        door.Start();
        // The page has to be served from another thread, because Get keeps this one busy with the
        // loop until the sign-in has ended.
        var shown = Task.Run(() => ShowPage(door, page));
        var player = RealServices.Make(new ServicePlace(new ServiceAddress("127.0.0.1", ((IPEndPoint)door.LocalEndpoint).Port)));
        // The page answers with 200, but with text that is no answer of the service, and that has
        // to count as not having reached it.
        Assert.Equal(OnlineError.NetworkError, Get(player.Accounts.SignIn()).Error);
        Assert.True(Await(shown));
        // A second certificate is accepted here only if the page's wasn't kept; otherwise it would
        // look like a change of the service.
        Assert.True(RealServices.Identity!.Trusts(service, SslPolicyErrors.RemoteCertificateChainErrors));
    }

    /// <summary>
    /// Serves one caller and closes. The result means nothing in itself; it is there because Await
    /// takes a task with a value.
    /// </summary>
    private static async Task<bool> ShowPage(TcpListener door, X509Certificate2 certificate)
    {
        using var caller = await door.AcceptTcpClientAsync();
        await using var line = new SslStream(caller.GetStream());
        await line.AuthenticateAsServerAsync(certificate);
        using var asked = new StreamReader(line);
        // Reads up to the empty line that ends the request's head, or to the end of the stream.
        // The answer after it is exactly the six bytes that its Content-Length promises.
        while (await asked.ReadLineAsync() is { Length: > 0 }) { }

        await line.WriteAsync("HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nContent-Length: 6\r\nConnection: close\r\n\r\nLOG IN"u8.ToArray());
        return true;
    }

    /// <summary>He has typed another address while the old one took its time. That one's certificate comes when he is at the new one already.</summary>
    [Fact]
    public void Whoever_leaves_a_slow_service_isnt_asked_about_it_at_the_next()
    {
        using var old = X509CertificateLoader.LoadPkcs12(ServiceKeys.MakeCertificate(), null);
        using var door = new TcpListener(IPAddress.Loopback, 0);
        door.Start();
        // A ServicePlace made without an address goes by Chosen, so the same player can be sent
        // elsewhere later by setting it anew.
        ServicePlace.Chosen = new ServiceAddress("127.0.0.1", ((IPEndPoint)door.LocalEndpoint).Port);
        var player = RealServices.Make(new ServicePlace());
        // Not awaited: the door takes the connection but holds back its certificate, so the
        // sign-in hangs while the player changes the address.
        var asked = player.Accounts.SignIn();
        using var caller = Await(door.AcceptTcpClientAsync());
        ServicePlace.Chosen = new ServiceAddress("localhost", _service.Settings.Port);
        Assert.True(Get(player.Web.Check()).Ok);
        // Only now, with the new address in use, does the old one show its certificate. WhenAny
        // doesn't pass on the error of the read inside it, so it doesn't matter how the game ends
        // the connection.
        Beside(async () =>
        {
            await using var line = new SslStream(caller.GetStream());
            await line.AuthenticateAsServerAsync(old);
            // Until the game has looked at it and hung up.
            await Task.WhenAny(line.ReadAsync(new byte[1]).AsTask());
        });
        Assert.False(RealServices.Identity!.HasChanged);
        // The old door never speaks HTTP, so the sign-in that was begun there can only have been
        // answered at the new address.
        Assert.True(Get(asked).Ok);
    }

    /// <summary>Its owner has started it with a new file for once, and puts the old one back.</summary>
    [Fact]
    public void Whoever_agreed_to_another_service_is_whom_he_was_when_the_old_one_is_back()
    {
        ServicePlace.Chosen = new ServiceAddress("localhost", _service.Settings.Port);
        var player = RealServices.Make(new ServicePlace());
        Assert.True(Get(player.Accounts.SignIn()).Ok);
        var before = player.Accounts.Player;
        using var key = ECDsa.Create();
        // Stands in for the service with the new file. It is only shown to Trusts and never used
        // for a connection, so the running service keeps its own certificate.
        using var other = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256).CreateSelfSigned(DateTimeOffset.UtcNow, DateTimeOffset.UtcNow.AddDays(1));
        // A call that was still under way may have seen the old one in between.
        for (var tries = 0; tries < 10 && player.Accounts.KnownAt().Length > 0; tries++)
        {
            // One round is one change of the service and the player's consent to it. It is
            // repeated until he is known nowhere, ten times at most, and the check below fails if
            // that wasn't enough.
            Assert.False(RealServices.Identity!.Trusts(other, SslPolicyErrors.RemoteCertificateChainErrors));
            RealServices.Identity.AcceptChange();
        }

        Assert.Empty(player.Accounts.KnownAt());
        // Gives him an account at the other service. If that one were still in use after the way
        // back, he would be somebody else at the end.
        RealServices.Identity!.Remember("somebody", "new");

        // The running service still shows its first certificate, which now counts as the change.
        // He has to agree once more, and is then the player from the beginning.
        player = RealServices.Make(new ServicePlace());
        Assert.Equal(OnlineError.NetworkError, Get(player.Accounts.SignIn()).Error);
        RealServices.Identity.AcceptChange();
        for (var i = 0; i < 60; i++) Loop.Step(0.1f);
        Assert.True(Get(player.Accounts.SignIn()).Ok);
        Assert.Equal(before, player.Accounts.Player);
    }

    /// <summary>Routers give a machine another address from time to time, and the file of a service may be taken to another machine.</summary>
    [Fact]
    public void A_service_that_has_moved_still_knows_its_players()
    {
        var friend = Await(Task.Run(_service.Join));
        // Holds the ids he has had. It must never grow beyond one, whatever address he comes by.
        var known = new HashSet<string>();
        foreach (var host in (string[])["localhost", "127.0.0.1", "localhost"])
        {
            ServicePlace.Chosen = new ServiceAddress(host, _service.Settings.Port);
            var player = RealServices.Make(new ServicePlace());
            Assert.True(Get(player.Accounts.SignIn()).Ok);
            // Add is true in the first round only, and there the friendship is made. Should a
            // later address give him another id, Add would be true again, and Single would fail on
            // two entries.
            if (known.Add(player.Accounts.Player) && Assert.Single(known) is { } me)
                Assert.True(Await(Task.Run(() => friend.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, me)))).Error == OnlineError.None && Get(player.Friends.Add(friend.Id)).Value.Now);
            Assert.Equal(friend.Id, Assert.Single(Get(player.Friends.Read()).Value.Friends).Player);
            // Where he can be deleted.
            Assert.Equal([$"{host}:{_service.Settings.Port}"], player.Accounts.KnownAt());
        }
    }

    /// <summary>Its owner has moved it, and his invitation leads the player there before he has typed the new address himself.</summary>
    [Fact]
    public void Whoever_was_a_guest_at_the_new_address_of_his_own_service_is_still_known_there()
    {
        // Both addresses lead to the same running service, so only the address the game goes by
        // differs.
        var (old, moved) = (new ServiceAddress("localhost", _service.Settings.Port), new ServiceAddress("127.0.0.1", _service.Settings.Port));
        ServicePlace.Chosen = old;
        var before = Get(RealServices.Make(new ServicePlace()).Accounts.SignIn()).Value.Player;
        // A visit doesn't use the account he has at his own service but makes a new one, even
        // though it is the same service here.
        var guest = Get(RealServices.Visit(moved).Accounts.SignIn()).Value.Player;
        Assert.NotEqual(before, guest);
        RealServices.EndVisit();
        // Two accounts could be meant at this address now, the guest's and the one he brings
        // along. As his own service, it has to know him by the one he had before.
        ServicePlace.Chosen = moved;
        Assert.Equal(before, Get(RealServices.Make(new ServicePlace()).Accounts.SignIn()).Value.Player);
        // He can still have both deleted.
        Assert.Equal([guest, before], RealServices.Identity!.Players.Select(static one => one.Player));
    }

    [Fact]
    public void Whoever_signs_in_after_somebody_hears_his_own_news()
    {
        var (machine, friend) = (Join(real: true), Join(real: true));
        Until(() => machine.Friends.HasEvents);
        var before = machine.Accounts.Player;
        machine.Accounts.SignOut();
        Assert.False(machine.Friends.HasEvents);
        Assert.NotEqual(before, Get(machine.Accounts.SignIn()).Value.Player);
        Until(() => machine.Friends.HasEvents);
        // Counted only from the new line on, so the friend's request has to come over that one,
        // addressed to the new player.
        var changed = 0;
        machine.Friends.Changed.ListenAlways(() => changed++);
        Assert.True(Get(friend.Friends.Add(machine.Accounts.Player)).Ok);
        Until(() => changed > 0);
    }

    [Fact]
    public void Whoever_gives_up_his_service_hears_no_more_of_it()
    {
        ServicePlace.Chosen = new ServiceAddress("localhost", _service.Settings.Port);
        var player = RealServices.Make(new ServicePlace());
        Assert.True(Get(player.Friends.Read()).Ok);
        Until(() => player.Friends.HasEvents);
        // Giving up the service has to work on the services he already holds: the next call finds
        // none, and the line for news is closed.
        ServicePlace.Chosen = null;
        Assert.Equal(OnlineError.NoService, Get(player.Friends.Read()).Error);
        Assert.False(player.Friends.HasEvents);
    }

    [Fact]
    public void Who_plays_for_hours_hears_on_after_his_line_broke()
    {
        var player = Join(real: true);
        Until(() => player.Friends.HasEvents);
        _service.Clock.Move(TimeSpan.FromMinutes(61));
        Beside(async () => await _service.Restart());
        // The break has to be seen first. Waiting only for an open line could be satisfied by the
        // old one, before the game has noticed anything.
        Until(() => !player.Friends.HasEvents);
        Until(() => player.Friends.HasEvents);
    }

    /// <summary>A proxy whose service hangs takes the call, and a service whose database hangs opens the line and says nothing on it.</summary>
    [Fact]
    public void Whoever_waits_for_news_in_vain_asks_again()
    {
        using var own = X509CertificateLoader.LoadPkcs12(ServiceKeys.MakeCertificate(), null);
        var (port, asked, news) = (TestService.FreePorts(), 0, new TaskCompletionSource());
        // A service with just the routes that this test needs. The one for events behaves
        // differently each time it is called, which the test service wouldn't do.
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.UseKestrelHttpsConfiguration().ConfigureKestrel(kestrel => kestrel.ListenLocalhost(port, way => way.UseHttps(own)));
        var service = builder.Build();
        service.UseWebSockets();
        service.MapPost("/v1/accounts", static () => new NewAccount("ann", "secret", "token"));
        service.MapGet("/v1/regions", static () => Array.Empty<Region>());
        service.MapGet("/v1/friends", static () => new Relations([], [], []));
        service.MapGet("/v1/events", async (HttpContext call) =>
        {
            // The first call is left hanging before the line opens, and the second gets a line
            // that stays silent. From the third on, a message comes at once, and the news itself
            // when the test lets it go.
            var time = ++asked;
            if (time == 1) await Task.Delay(Timeout.Infinite, call.RequestAborted);
            using var line = await call.WebSockets.AcceptWebSocketAsync();
            if (time > 2)
            {
                await line.SendAsync("{}"u8.ToArray(), WebSocketMessageType.Text, true, call.RequestAborted);
                await news.Task;
                await line.SendAsync("""{"gone":"room"}"""u8.ToArray(), WebSocketMessageType.Text, true, call.RequestAborted);
            }

            await Task.Delay(Timeout.Infinite, call.RequestAborted);
        });
        Beside(async () => await service.StartAsync());
        var (player, usual, gone) = (RealServices.Make(new ServicePlace(new ServiceAddress("localhost", port))), ServiceCalls.Patience, "");
        player.Rooms.Gone.ListenAlways(id => gone = id);
        Assert.True(Get(player.Relay.Regions()).Ok);
        // The time to wait for a first word is cut to 1, so two attempts in vain don't hold up the
        // test. The setting is static and is put back in the finally block.
        ServiceCalls.Patience = (usual.Reach, 1);
        try
        {
            Assert.True(Get(player.Friends.Read()).Ok);
            Until(() => player.Rooms.HasEvents);
            // The silence that follows lasts longer than the patience of 1. A line that has spoken
            // once must be kept all the same, so the number of calls may not rise until the news
            // arrives.
            var (times, open) = (asked, Clock.RealTime);
            // Nobody has to have news all the time.
            Until(() => Clock.RealTime > open + 2);
            news.SetResult();
            Until(() => gone == "room");
            Assert.Equal(times, asked);
        }
        finally
        {
            ServiceCalls.Patience = usual;
            Beside(service.DisposeAsync);
        }
    }

    /// <summary>Until he asks for his friends again, they see him offline.</summary>
    [Fact]
    public void Friends_are_there_again_as_soon_as_the_service_is()
    {
        // SocialFriends works with whatever Online uses, so the services have to be set there
        // before it refreshes.
        Online.Use(Join(real: true));
        SocialFriends.I.Refresh();
        Until(static () => SocialFriends.I.Available && Online.Friends.HasEvents);
        // Ends the service from another thread, as its shutdown may take time while the game's
        // loop goes on. The refresh after it is what lets the game notice.
        Beside(_service.Running.DisposeAsync);
        SocialFriends.I.Refresh();
        Until(static () => !SocialFriends.I.Available);
        Beside(async () => await _service.Restart());
        Until(static () => Online.Friends.HasEvents);
        // Measured from the moment the line for news is open again. The test asks for no refresh
        // here, so the game has to do it by itself within five seconds.
        var back = Clock.RealTime;
        Until(static () => SocialFriends.I.Available);
        Assert.InRange(Clock.RealTime - back, 0, 5);
    }

    /// <summary>The game on his desktop still stands in its menu when he ends the one on his laptop.</summary>
    [Fact]
    public void Friends_see_whoever_ends_only_one_of_his_games()
    {
        var (laptop, desktop, friend) = (Join(real: true), Join(real: true), Join(real: true));
        Assert.True(Get(desktop.Accounts.Link(Get(desktop.Games.AccountCode()).Value)).Ok);
        Assert.True(Get(laptop.Accounts.SignInWith(Get(desktop.Games.AccountCode()).Value)).Ok);
        Assert.True(Get(friend.Friends.Add(desktop.Accounts.Player)).Ok);
        Assert.True(Get(desktop.Friends.Add(friend.Accounts.Player)).Value.Now);
        Online.Use(desktop);
        SocialFriends.I.Refresh();
        // Minus infinity makes the first look happen at once, since any time is more than half a
        // second after it.
        var (asked, seen) = (double.NegativeInfinity, false);
        Until(() => SocialFriends.I.Available && desktop.Friends.HasEvents);
        Until(IsSeen);
        Assert.True(Get(laptop.Friends.Show(false, "{}")).Ok);
        var left = Clock.RealTime;
        // Forgets the earlier sight, so the friend has to read anew after the laptop has signed
        // off. The desktop's next sign of life has 30 seconds to put things right.
        seen = false;
        Until(IsSeen);
        Assert.InRange(Clock.RealTime - left, 0, 30);

        // All three have one address here, and whoever asks too often leaves no answer for the others.
        bool IsSeen()
        {
            // Asks at most twice a second, and once the answer was yes it stays so. Until checks
            // its condition once more after its loop, and no further call is made for that.
            if (seen || Clock.RealTime - asked < 0.5) return seen;
            asked = Clock.RealTime;
            // A refused or failed answer counts as not seen, and so does a list with more or fewer
            // than one friend.
            return seen = Get(friend.Friends.Read()) is { Ok: true, Value.Friends: [{ Presence.Shown: true }] };
        }
    }

    /// <summary>He has named no service, so none keeps the time for him, and his machine thinks that it is 1970.</summary>
    [Fact]
    public void A_friend_who_is_there_can_be_invited_whatever_ones_own_clock_shows()
    {
        // Join hands the address straight to the services, and ServicePlace.Chosen isn't set by
        // this test.
        var (player, friend) = (Join(real: true), Join(real: true));
        Online.Use(player);
        Assert.True(Get(friend.Friends.Add(player.Accounts.Player)).Ok);
        Assert.True(Get(player.Friends.Add(friend.Accounts.Player)).Value.Now);
        Assert.True(Get(friend.Friends.Show(true, "{}")).Ok);
        SocialFriends.I.Refresh();
        Until(static () => SocialFriends.I.Available);
        Assert.True(Assert.Single(SocialFriends.I.Friends).CanInvite);
    }

    /// <summary>He has to put each of them out, and may say only so much to the service; what they say of themselves goes over his line.</summary>
    [Fact]
    public void Strangers_who_come_and_go_keep_nobody_from_his_service()
    {
        var owner = Join(real: true);
        Online.Use(owner);
        var (refused, heard) = (0, 0);
        owner.Rooms.Changed.ListenAlways(_ => heard++);
        // Shown has a result only so that it can stand in a condition: it gives the menu its tick
        // at each step of the loop, and the card depends on that.
        Until(() => Shown() && OnlinePresence.I.Shown && owner.Rooms.HasEvents);
        var card = Get(owner.Rooms.Mine()).Value.Single().Id;
        using var end = new CancellationTokenSource();
        // Three strangers enter the same card over and over from other threads, with another
        // request each time, so that each entry is something new for the owner.
        var strangers = Enumerable.Range(0, 3).Select(_ => Task.Run(async () =>
        {
            var stranger = await _service.Join();
            for (var i = 0; !end.IsCancellationRequested; i++) await stranger.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(null, card, new() { ["rq"] = $"{i}" }));
        })).ToArray();
        // Thirty rounds of 0.2 seconds or more, each with one call of the owner's own. Had the
        // strangers used up what he may ask, one of them would come back as RateLimited.
        for (var i = 0; i < 30; i++)
        {
            var until = Clock.RealTime + 0.2;
            Until(() => Shown() && Clock.RealTime >= until);
            if (Get(owner.Rooms.Mine()).Error == OnlineError.RateLimited) refused++;
        }

        end.Cancel();
        Beside(async () => await Task.WhenAll(strangers));
        // Two things at once: none of his calls was refused, and the many entries reached him as
        // fewer than 300 events.
        Assert.True(refused == 0 && heard < 300, $"{refused} refused, {heard} heard");

        static bool Shown()
        {
            OnlinePresence.I.MenuTick(new PresenceCard(PresenceStatus.Menu, "ANN", 5, ""));
            return true;
        }
    }

    [Fact]
    public void The_relay_is_measured_and_knows_whether_a_host_is_there()
    {
        var (host, friend) = (Join(real: true), Join(real: true));
        // Two regions that can't be measured are added. They must drop out of the result without
        // spoiling the measurement of the one that answers.
        var quality = Get(host.Relay.Measure([.. Get(host.Relay.Regions()).Value, new Region("far", "Nobody", "localhost:9"), new Region("odd", "Mistyped", "0.0.0.0:7781")])).Value;
        Assert.Equal("home", quality.Single().Region);
        Assert.InRange(quality[0].LatencyMs, 1, 500);
        var place = Get(host.Relay.Host(null)).Value;
        Assert.True(Get(host.Relay.Reach(place)).Ok);
        // Two errors to tell apart: RelayClosed when the relay itself can't be reached, and
        // RelayGone when it answers but no host is there.
        Assert.Equal(OnlineError.RelayClosed, Get(host.Relay.Reach(place with { Address = "localhost:9" })).Error);
        // The place is open, but its host hasn't shown himself to the relay yet. For the friend
        // that is the same as a code that doesn't exist.
        Assert.Equal(OnlineError.RelayGone, Get(friend.Relay.Probe(place.Code)).Error);
        Assert.Equal(OnlineError.RelayGone, Get(friend.Relay.Probe("222222")).Error);

        // He shows himself until his partner is there. That he was there a moment ago isn't enough.
        var shows = Task.Run(() => RelayProbe.HearsHost(place.Address, place.Ticket));
        Assert.True(Get(friend.Relay.Probe(place.Code)).Ok);
        Await(shows);
        Assert.Equal(OnlineError.RelayGone, Get(friend.Relay.Probe(place.Code)).Error);
    }

    /// <summary>His own service keeps him and his friends; he finds back to the other one for as long as he may be missed there.</summary>
    [Fact]
    public void A_guest_meets_a_friend_at_the_friends_service_and_stays_with_his_own()
    {
        // A second service that this test starts itself, so it also has to end it.
        var there = new TestService();
        Beside(there.InitializeAsync);
        var address = new ServiceAddress("localhost", there.Settings.Port);
        var host = RealServices.Make(new ServicePlace(address), "host");
        Assert.True(Get(host.Accounts.SignIn()).Ok);
        var place = Get(host.Relay.Host(null)).Value;
        var room = Get(host.Rooms.Create(new NewRoom(2, Private: true, [], new() { ["net"] = place.Code }))).Value;

        var home = Join(real: true);
        Online.Use(home);
        var (me, session) = (home.Accounts.Player, NetSession.Ensure());
        // Without an address the code is looked for at his own service, where nobody has opened
        // that room.
        Assert.False(Await(session.JoinOnline(room.Code!)));
        // The first round names the friend's service, and the second names none. That it succeeds
        // shows that the game still knows where he was, for the same call failed before the first
        // visit.
        foreach (var at in new[] { address, null })
        {
            Assert.True(Await(session.JoinOnline(room.Code!, at)));
            Assert.Equal(2, Get(host.Rooms.Read(room.Id)).Value.Members.Length);
            Assert.Equal(me, home.Accounts.Player);
            Assert.Empty(Get(home.Rooms.Mine()).Value);
            session.EndLobby();
            // Leaving reaches the service only after a while, and until then the room of two is
            // full. The next line also waits until the network has shut down, and is content when
            // there is none.
            Until(() => Get(host.Rooms.Read(room.Id)).Value.Members.Length == 1);
            Until(static () => NetworkManager.Current is not { ShuttingDown: true });
        }

        Beside(there.DisposeAsync);
    }

    [Fact]
    public void Whoever_plays_too_old_a_game_for_his_own_service_still_gets_to_a_friends()
    {
        ServicePlace.Chosen = new ServiceAddress("localhost", _service.Settings.Port);
        Online.Use(RealServices.Make(new ServicePlace()));
        File.WriteAllText(_service.Settings.VersionsInUse, """{"minCode":990000}""");
        try
        {
            UpdateHub.Boot();
            Until(static () => UpdateHub.IsTooOld);
        }
        finally
        {
            // The file is gone before the sign-ins below, so the refusal comes from what the game
            // has remembered. The same service lets him in under its other address, where he is
            // only a visitor.
            File.Delete(_service.Settings.VersionsInUse);
        }

        Assert.Equal(OnlineError.TooOld, Get(Online.Accounts.SignIn()).Error);
        Assert.True(Get(RealServices.Visit(new ServiceAddress("127.0.0.1", _service.Settings.Port)).Accounts.SignIn()).Ok);
    }

    /// <summary>What is awaited here would come back to the game's thread, and that is busy with the test.</summary>
    private static void Beside(Func<ValueTask> work) => Assert.True(Await(Task.Run(async () =>
    {
        // The value is there only because Await wants one; an exception from the work comes out of
        // Await and fails the test.
        await work();
        return true;
    })));

    /// <summary>
    /// Reading Result straight away would block the thread that turns the loop, and a task that
    /// needs the loop would never end. After Until the task is complete, and if it failed, Result
    /// throws its error inside an AggregateException.
    /// </summary>
    private static T Await<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.Result;
    }

    /// <summary>
    /// Gives a player who is signed in already. The seat keeps the players of one test apart, and
    /// the simulated line has a delay, so that its answers, too, come only after the loop has gone
    /// on.
    /// </summary>
    private OnlineServices Join(bool real)
    {
        var seat = $"{_seats++}";
        var services = real
            ? RealServices.Make(new ServicePlace(new ServiceAddress("localhost", _service.Settings.Port)), seat)
            : SimulatedServices.Make(_world, $"player {seat}", new SimulatedLine { Delay = 0.05f });
        Assert.True(Get(services.Accounts.SignIn()).Ok);
        return services;
    }

    /// <summary>
    /// Hands back the answer with its error and judges nothing; the callers decide whether a
    /// refusal is what they expect.
    /// </summary>
    private static Answer<T> Get<T>(Task<Answer<T>> answer)
    {
        Until(() => answer.IsCompleted);
        return answer.Result;
    }

    /// <summary>
    /// Steps the loop by 5 milliseconds and sleeps as long, so the game's time keeps near the real
    /// one; 24,000 turns are 120 seconds. The condition is asked once more at the end, even after
    /// it was met, so it has to hold for a second look and bear being called often.
    /// </summary>
    private static void Until(Func<bool> condition)
    {
        // Two minutes at least, for a machine that has much else to do.
        for (var i = 0; i < 24_000 && !condition(); i++)
        {
            Loop.Step(0.005f);
            Thread.Sleep(5);
        }

        Assert.True(condition());
    }
}
