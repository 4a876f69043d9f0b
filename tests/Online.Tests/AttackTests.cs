/*
 * Plays hostile, broken or careless clients against a running service and its UDP relay, and
 * checks that they are refused while others can go on. Players come from Join and speak through
 * HTTP calls that return an OnlineError; raw sockets are used where a client must stop halfway or
 * send malformed data. The service from the fixture and its clock are shared, so tests move the
 * clock forward to get past limits that count by the second, minute or hour. Tests that fill the
 * database, the disk allowance or the relay start a TestService of their own, so that the shared
 * one stays usable.
 */
using System.Net.Http.Headers;
using System.Net.Security;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Microsoft.Extensions.DependencyInjection;
using Orleans.Runtime;

namespace Quellor.Service.Tests;

/// <summary>Whoever means harm is refused by name, and changes nothing.</summary>
public sealed class AttackTests(TestService service)
{
    /// <summary>
    /// In each header {player} is replaced by the victim's real id, so the cases show that knowing
    /// an id is of no use, whether it stands in a made-up token or under another scheme.
    /// </summary>
    [Theory]
    [InlineData("", OnlineError.SignedOut)]
    [InlineData("Bearer nonsense", OnlineError.SignedOut)]
    [InlineData("Bearer {player}.99999999999.00000000000000000000000000000000", OnlineError.SignedOut)]
    [InlineData("Basic {player}", OnlineError.SignedOut)]
    public async Task Nobody_acts_without_a_token_of_this_service(string header, OnlineError refusal)
    {
        var victim = await service.Join();
        var room = await victim.Open();
        var thief = new TestPlayer(service, service.Client(), new NewAccount(victim.Id, "", ""));
        // The usual way to set the header would check its format and could throw; without
        // validation even nonsense goes out as written.
        thief.Http.DefaultRequestHeaders.TryAddWithoutValidation("Authorization", header.Replace("{player}", victim.Id));
        Assert.Equal(refusal, (await thief.Call<object>(HttpMethod.Delete, $"rooms/{room.Id}")).Error);
        Assert.Equal(refusal, (await thief.Call<object>(HttpMethod.Delete, "me")).Error);
        // The victim reads the room with its own token after both attempts, which proves that
        // neither the room nor the account was deleted behind the refusal.
        Assert.Equal(room.Id, (await victim.Call<Room>(HttpMethod.Get, $"rooms/{room.Id}")).Value!.Id);
    }

    /// <summary>Saves are large, and anybody can promise one.</summary>
    [Fact]
    public async Task What_strangers_send_is_refused_before_it_is_read()
    {
        using var client = new TcpClient();
        await client.ConnectAsync("localhost", service.Settings.Port, TestContext.Current.CancellationToken);
        await using var line = new SslStream(client.GetStream(), leaveInnerStreamOpen: false, static (_, _, _, _) => true);
        await line.AuthenticateAsClientAsync("localhost");
        // The header promises 1,000,000 bytes, but only one byte of the body, the brace, is sent.
        // A service that read the body before checking the caller would wait for the rest, and the
        // 401 expected below would not come.
        await line.WriteAsync("PUT /v1/saves/progress HTTP/1.1\r\nHost: localhost\r\nContent-Type: application/json\r\nContent-Length: 1000000\r\n\r\n{"u8.ToArray(), TestContext.Current.CancellationToken);
        using var answer = new StreamReader(line);
        Assert.StartsWith("HTTP/1.1 401", await answer.ReadLineAsync(TestContext.Current.CancellationToken));
    }

    /// <summary>Each takes up memory, and a machine has only so many.</summary>
    [Fact]
    public async Task Nobody_opens_connections_without_end()
    {
        if (!OperatingSystem.IsLinux()) return;
        var lines = new List<Socket>();
        for (var i = 0; i < 1200; i++)
        {
            var line = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
            line.Bind(new System.Net.IPEndPoint(System.Net.IPAddress.Parse("127.0.0.3"), 0));
            line.Connect("127.0.0.1", service.Settings.Port);
            lines.Add(line);
        }

        // The service accepts first and closes afterwards, so the count falls with a delay. This
        // waits up to 100 times 100 ms, ten seconds, for it to reach 1000.
        for (var tries = 0; tries < 100 && Open() > 1000; tries++) await Task.Delay(100, TestContext.Current.CancellationToken);
        // The lower bound matters as well: of 1200 lines at least 500 must survive, so a service
        // that drops nearly everybody fails too.
        Assert.InRange(Open(), 500, 1000);
        // The join comes before the lines are disposed, so it has to work while hundreds of them
        // are still held open.
        await service.Join();
        foreach (var line in lines) line.Dispose();

        // Nothing was sent on these lines, and in TLS the client speaks first, so the service has
        // no data for them. A line that polls as readable has therefore been closed from the other
        // side.
        int Open() => lines.Count(static line => !line.Poll(0, SelectMode.SelectRead));
    }

    /// <summary>What has arrived of a save takes up memory until the rest comes.</summary>
    [Fact]
    public async Task Nobody_begins_calls_without_end()
    {
        var player = await service.Join();
        // The body is announced with 1000 bytes and only its first one is sent, so the call has
        // valid headers and a valid token but does not end. The doubled brace is one brace in an
        // interpolated string.
        var begun = Encoding.ASCII.GetBytes(
            $"PUT /v1/saves/progress HTTP/1.1\r\nHost: localhost\r\nAuthorization: {player.Http.DefaultRequestHeaders.Authorization}\r\nContent-Type: application/json\r\nContent-Length: 1000\r\n\r\n{{");
        var lines = new List<SslStream>();
        for (var i = 0; i < 30; i++)
        {
            var client = new TcpClient("localhost", service.Settings.Port);
            lines.Add(new SslStream(client.GetStream(), leaveInnerStreamOpen: false, static (_, _, _, _) => true));
            // All handshakes are finished before the first call begins. Done in between, they
            // would spread the calls out, and the first could be broken off before the last has
            // begun.
            await lines[i].AuthenticateAsClientAsync("localhost");
        }

        // The service breaks them off after some seconds, so they begin together.
        for (var i = 0; i < lines.Count; i++)
        {
            // The clock moves before calls 0, 10 and 20, so the thirty begin in groups of ten, a
            // second of the service's time apart, and not as one burst.
            if (i % 10 == 0) service.Clock.Move(TimeSpan.FromSeconds(1));
            await lines[i].WriteAsync(begun, TestContext.Current.CancellationToken);
        }

        // While the thirty calls hang, an ordinary call of the same player must be refused. Once
        // their lines are closed it must be answered again, so the limit counts open calls and
        // gives them back.
        await Until(OnlineError.RateLimited);
        foreach (var line in lines) await line.DisposeAsync();
        await Until(OnlineError.None);

        async Task Until(OnlineError answer)
        {
            var heard = await Call();
            // Asks once and then up to 50 times more with 100 ms between, about five seconds,
            // since the service notices begun and closed calls with a delay. The last answer heard
            // is the one asserted.
            for (var tries = 0; tries < 50 && heard != answer; tries++)
            {
                await Task.Delay(100, TestContext.Current.CancellationToken);
                heard = await Call();
            }

            Assert.Equal(answer, heard);
        }

        async Task<OnlineError> Call()
        {
            // Each question gets a second of its own on the service's clock, so that the polling
            // does not itself add up to a flood and blur the answer.
            service.Clock.Move(TimeSpan.FromSeconds(1));
            return (await player.Call<Account>(HttpMethod.Get, "me")).Error;
        }
    }

    /// <summary>A machine that fell asleep in the middle of a save does the same. Nobody can play until the service has ended and begun anew.</summary>
    [Fact]
    public async Task Half_a_call_keeps_the_service_from_nothing()
    {
        var player = await service.Join();
        using var client = new TcpClient("localhost", service.Settings.Port);
        await using var line = new SslStream(client.GetStream(), leaveInnerStreamOpen: false, static (_, _, _, _) => true);
        await line.AuthenticateAsClientAsync("localhost");
        await line.WriteAsync(Encoding.ASCII.GetBytes(
            $"PUT /v1/saves/progress HTTP/1.1\r\nHost: localhost\r\nAuthorization: {player.Http.DefaultRequestHeaders.Authorization}\r\nContent-Type: application/json\r\nContent-Length: 1000\r\n\r\n{{"), TestContext.Current.CancellationToken);
        // Gives the service time to receive the headers and start waiting for the body. Without
        // this the restart could come before there is half a call to be held up by.
        await Task.Delay(500, TestContext.Current.CancellationToken);
        var began = System.Diagnostics.Stopwatch.StartNew();
        await service.Restart();
        // Held up, it ends after half a minute.
        Assert.InRange(began.Elapsed.TotalSeconds, 0, 25);
    }

    /// <summary>Each leaves no trace in the file, in which all other rows move for that. That takes a while, and nobody may wait for it.</summary>
    [Fact]
    public async Task Players_who_come_to_be_deleted_hold_nobody_up()
    {
        // A service of its own, because the test swells the database by about 300 MB and ends the
        // service before it is through.
        await using var there = new TestService();
        await there.InitializeAsync();
        // The file is laid out once somebody is in it.
        await there.Join();
        using (var file = new Microsoft.Data.Sqlite.SqliteConnection($"Data Source={there.Settings.Data}"))
        {
            file.Open();
            using var fill = file.CreateCommand();
            // Writes 200 rows of 1,500,000 random bytes straight into the table, past the service.
            // With so much data in the file, a deletion that rewrites all of it takes noticeably
            // long.
            fill.CommandText = "WITH RECURSIVE Each(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM Each WHERE n < 200) INSERT INTO OwnState SELECT 'save', 'somebody ' || n, randomblob(1500000), 1 FROM Each";
            fill.ExecuteNonQuery();
        }

        var first = await Delete(1);
        // Eight deletions together may take twice as long as the first one, or five seconds if
        // that is more. With 3 s for the first the limit is 6 s, with 0.4 s it is 5 s. Doing the
        // slow work anew for each player would come to about eight times the first.
        Assert.InRange(await Delete(8), 0, Math.Max(2 * first, 5));
        // Whoever takes the service elsewhere copies its one file.
        await there.Running.DisposeAsync();
        // An empty write-ahead log means that all changes have reached the main file, so a copy of
        // that file alone is complete. This can only be read after the service has ended and
        // written the log back.
        Assert.Empty(await File.ReadAllBytesAsync($"{there.Settings.Data}-wal", TestContext.Current.CancellationToken));

        async Task<double> Delete(int players)
        {
            var seconds = 0.0;
            for (; players > 0; players--)
            {
                var player = await there.Join();
                // Only the deletion is timed. Joining starts before the watch and does not count.
                var began = System.Diagnostics.Stopwatch.StartNew();
                Assert.Equal(OnlineError.None, (await player.Call<object>(HttpMethod.Delete, "me")).Error);
                seconds += began.Elapsed.TotalSeconds;
            }

            return seconds;
        }
    }

    /// <summary>Ten new players an hour, each with saves as large as may be.</summary>
    [Fact]
    public async Task A_disk_full_of_saves_keeps_nobody_from_meeting()
    {
        // No disk is filled here. Asking for int.MaxValue to be left free has the service treat
        // the disk as full from the start.
        await using var there = new TestService { LeaveFree = int.MaxValue };
        await there.InitializeAsync();
        var (host, friend) = (await there.Join(), await there.Join());
        Assert.Equal(OnlineError.ServiceUnavailable, (await host.Call<CloudSave>(HttpMethod.Put, "saves/progress", new CloudSave("much", null))).Error);
        // A save is refused, yet opening a room and joining it by its code still work on the same
        // service: the shortage stops saves, not meetings.
        Assert.Equal(OnlineError.None, (await friend.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom((await host.Open()).Code, null))).Error);
    }

    /// <summary>Three kilobytes for each of two hundred names a second, for a quarter of an hour, are more than a small machine has.</summary>
    [Fact]
    public async Task Nobody_fills_its_memory_with_names_that_he_makes_up()
    {
        const int Names = 300;
        var (stranger, all) = (await service.Join(), service.Running.Services.GetRequiredService<IGrainFactory>().GetGrain<IManagementGrain>(0));
        var before = await all.GetTotalActivationCount();
        for (var i = 0; i < Names; i++)
        {
            // One second per round keeps the five calls below from being turned away as a flood,
            // which would prevent them from reaching the code that is tested.
            service.Clock.Move(TimeSpan.FromSeconds(1));
            // Every round uses names not used before, for a friend, a room, a save, a player and a
            // card. If each left one activation behind, 300 rounds would leave 1500, five times
            // what is allowed below.
            await stranger.Call<object>(HttpMethod.Delete, $"friends/{i:d20}");
            await stranger.Call<Room>(HttpMethod.Get, $"rooms/{RoomCodes.NewId(RoomCodes.New())}");
            await stranger.Call<CloudSave>(HttpMethod.Get, $"saves/{i}");
            await stranger.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend($"NOBODY#{i}", null));
            await stranger.Call<Room[]>(HttpMethod.Get, $"rooms?k={i}");
        }

        // Unused activations go away after a while, so the count gets up to 30 times 500 ms, 15
        // seconds, to come down.
        for (var tries = 0; tries < 30 && await all.GetTotalActivationCount() > before + Names; tries++) await Task.Delay(500, TestContext.Current.CancellationToken);
        // The difference may be negative, since activations counted before the test can end during
        // it. The low bound lets that pass, and only growth above 300 fails.
        Assert.InRange(await all.GetTotalActivationCount() - before, -10_000, Names);
    }

    /// <summary>A hundred at once, each with headers that unpack to thousands of times their size, would fill the service's memory.</summary>
    [Fact]
    public async Task A_connection_carries_one_call_at_a_time()
    {
        using var client = service.Client();
        // A request for version 2.0 may by default fall back to a lower one. The client therefore
        // offers HTTP/2, and an answer in 1.1 shows that the service did not agree to it.
        using var request = new HttpRequestMessage(HttpMethod.Get, "check") { Version = System.Net.HttpVersion.Version20 };
        using var answer = await client.SendAsync(request, TestContext.Current.CancellationToken);
        Assert.Equal(System.Net.HttpVersion.Version11, answer.Version);
    }

    /// <summary>The key that signs for everybody is in it.</summary>
    [Fact]
    public void No_other_user_of_its_machine_reads_what_the_service_keeps()
    {
        // Windows has no Unix file modes, and asking for one there throws.
        if (OperatingSystem.IsWindows()) return;
        // The pattern also takes in what SQLite puts beside the database, such as the write-ahead
        // log, which holds the same rows.
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(service.Settings.Data)!, "online.db*"))
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }

    /// <summary>An earlier version has made its files like any others.</summary>
    [Fact]
    public void What_other_users_could_read_is_closed_to_them_from_the_next_start_on()
    {
        if (OperatingSystem.IsWindows()) return;
        var folder = Directory.CreateTempSubdirectory("quellor-old-").FullName;
        string[] files = [Path.Combine(folder, "old.db"), Path.Combine(folder, "old.db-wal")];
        foreach (var file in files)
        {
            File.WriteAllText(file, "");
            // Owner may write, group and others may read: mode 644, which has to become 600.
            File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.GroupRead | UnixFileMode.OtherRead);
        }

        // Only the database is named, but the log beside it must be closed as well, which the loop
        // below checks for both files.
        ServiceKeys.MakeFile(files[0]);
        foreach (var file in files) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task A_token_ends()
    {
        var player = await service.Join();
        // Just over an hour has to be beyond the life of a token that was issued at the join.
        service.Clock.Move(TimeSpan.FromMinutes(61));
        Assert.Equal(OnlineError.SignedOut, (await player.Call<Account>(HttpMethod.Get, "me")).Error);
    }

    [Fact]
    public async Task Guessing_floods_and_nonsense_are_stopped()
    {
        var (player, owner) = (await service.Join(), await service.Join());
        var room = await owner.Open();
        var answers = new List<OnlineError>();
        // Tries are counted by the minute.
        service.Clock.Move(TimeSpan.FromSeconds(61 - service.Clock.GetUtcNow().Second));
        for (var i = 0; i < 12; i++)
        {
            // Twelve different codes, one for each last character, so the limit has to count the
            // player's tries and not repeats of one code.
            answers.Add((await player.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom("22222" + "23456789ABCD"[i], null))).Error);
            service.Clock.Move(TimeSpan.FromSeconds(1));
        }

        Assert.Contains(OnlineError.RateLimited, answers);
        // Even the right code is refused now. Otherwise a guesser could go on and would simply see
        // when he hits.
        Assert.Equal(OnlineError.RateLimited, (await player.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(room.Code, null))).Error);

        var flood = await Task.WhenAll(Enumerable.Range(0, 60).Select(_ => owner.Call<Account>(HttpMethod.Get, "me")));
        Assert.Contains(flood, answer => answer.Error == OnlineError.RateLimited);
        // Lets the flood of the owner run out, so that the bad bodies below are refused for what
        // they are and not with RateLimited.
        service.Clock.Move(TimeSpan.FromMinutes(2));

        // The cases cover broken or missing JSON, values of the wrong kind, missing data, a number
        // out of range, a null inside the data, nesting 5000 deep and a body of 100,000
        // characters. All must give the same short answer, without details of the fault.
        foreach (var body in (string[])["", "{", "[]", "null", """{"most":"x"}""", """{"most":2,"private":true}""", """{"most":99,"private":true,"data":{}}""", """{"most":2,"private":true,"data":{"a":null}}""", new string('[', 5000), new string('x', 100_000)])
        {
            service.Clock.Move(TimeSpan.FromSeconds(1));
            using var request = new HttpRequestMessage(HttpMethod.Post, "rooms") { Content = new StringContent(body, Encoding.UTF8, new MediaTypeHeaderValue("application/json")) };
            // The service may hang up on what is too long before all of it was sent.
            request.Headers.ExpectContinue = true;
            using var answer = await owner.Http.SendAsync(request, TestContext.Current.CancellationToken);
            Assert.Equal("""{"error":"BadRequest"}""", await answer.Content.ReadAsStringAsync(TestContext.Current.CancellationToken));
        }

        // The owner still has just the room opened at the start, so none of the bad bodies created
        // one.
        Assert.Single((await owner.Call<Room[]>(HttpMethod.Get, "rooms/mine")).Value!);
        // The leading slash replaces the whole path of the client's base address, so this call
        // leaves the current version and asks for v0.
        Assert.Equal(OnlineError.TooOld, (await owner.Call<object>(HttpMethod.Get, "/v0/rooms")).Error);
    }

    /// <summary>Machines are anybody's: whoever could make up ever more of them would fill the service's disk.</summary>
    [Fact]
    public async Task Nobody_fills_what_all_players_share()
    {
        var all = new InviteServerSim.State();
        // The rules run here without service or network, on a state that the test can look into.
        // The fixed seed makes each run draw the same numbers.
        var rules = new InviteServerSim(new Random(1).NextDouble, all);
        for (var i = 0; i < 100; i++)
        {
            rules.Status("liar", $"machine {i}", 1);
            rules.Link("liar", "ABCDEF", $"other machine {i}", "", 1, 1);
            rules.Forget("liar", 1);
        }

        // The loop names 200 different machines, 100 through Status and 100 through Link, with a
        // Forget in every round. Ten at most may remain, and Erase must then remove those too.
        Assert.InRange(all.devices.Count, 1, 10);
        rules.Erase("liar");
        Assert.Empty(all.devices);

        // Calls are counted by the hour.
        service.Clock.Move(TimeSpan.FromMinutes(61 - service.Clock.GetUtcNow().Minute));
        var player = await service.Join();
        var (answered, error) = (0, OnlineError.None);
        for (; answered < 1000 && error == OnlineError.None; answered++)
        {
            if (answered % 10 == 0) service.Clock.Move(TimeSpan.FromSeconds(1));
            error = (await player.Call<ScriptResult>(HttpMethod.Post, "projects/quellor/scripts/quellor_invite", new ScriptCall(new ScriptParams("forget", JsonSerializer.SerializeToElement(new { }))))).Error;
        }

        Assert.Equal(OnlineError.RateLimited, error);
        // The refused call is counted too, because the loop adds one before it looks at the error.
        // An answered of 201 means 200 calls passed.
        Assert.InRange(answered, 100, 300);
    }

    [Theory]
    [InlineData("")]
    [InlineData(" ")]
    public async Task A_card_may_have_any_name(string name)
    {
        var player = await service.Join();
        var room = await player.Open(card: name);
        // The name is escaped because a space cannot stand in a query as it is. A blank name must
        // find its card like any other.
        Assert.Contains((await player.Call<Room[]>(HttpMethod.Get, $"rooms?k={Uri.EscapeDataString(name)}")).Value!, card => card.Id == room.Id);
    }

    /// <summary>All who look for somebody read up to a hundred cards every few seconds, and a player whatever is said at his own.</summary>
    [Fact]
    public async Task Nobody_makes_cards_heavy()
    {
        var owner = await service.Join();
        var card = await owner.Open(most: 4, card: "heavy");
        for (var i = 0; i < 5; i++)
        {
            var stranger = await service.Join();
            var fat = await stranger.Open(card: "heavy");
            for (var part = 0; part < 4; part++)
            {
                // Each part uses 1000 other characters as keys, from U+4E00 on, so the changes add
                // up instead of replacing each other. If all were kept, one player would have 4000
                // keys of three bytes in UTF-8, at least 12,000 bytes without any quotes.
                var said = Enumerable.Range(0, 1000).ToDictionary(n => $"{(char)(0x4E00 + part * 1000 + n)}", static _ => "");
                await stranger.Call<Room>(HttpMethod.Patch, $"rooms/{fat.Id}", new RoomChange(Data: said));
                // The stranger joins once, before his first change to the owner's card, since his
                // own data there belongs to him as a member.
                if (part == 0) await stranger.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(null, card.Id));
                await stranger.Call<Room>(HttpMethod.Patch, $"rooms/{card.Id}", new RoomChange(Own: said));
            }
        }

        // Sizes are measured on the raw answers, which is what readers have to load. The lower
        // bounds make sure that there are cards in them at all.
        Assert.InRange((await owner.Http.GetByteArrayAsync("rooms?k=heavy", TestContext.Current.CancellationToken)).Length, 500, 10_000);
        Assert.InRange((await owner.Http.GetByteArrayAsync($"rooms/{card.Id}", TestContext.Current.CancellationToken)).Length, 100, 10_000);
    }

    /// <summary>Whoever was in a room once knows the way to its host.</summary>
    [Fact]
    public async Task Nobody_uses_up_all_places_of_a_match()
    {
        var (host, stranger, friend) = (await service.Join(), await service.Join(), await service.Join());
        var place = (await host.Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null))).Value!;
        for (var i = 0; i < 300; i++)
        {
            // A minute passes every 15 calls, so the 300 are spread over 20 minutes. The stranger
            // thus stays patient, and a limit on quick calls alone does not settle the matter.
            if (i % 15 == 0) service.Clock.Move(TimeSpan.FromMinutes(1));
            await stranger.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}");
        }

        // The friend asks last, after all the stranger's tries, and must still get a place at the
        // same host.
        Assert.Equal(OnlineError.None, (await friend.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}")).Error);
    }

    /// <summary>Tickets cost nothing but patience.</summary>
    [Fact]
    public async Task Nobody_uses_up_the_whole_relay()
    {
        if (!OperatingSystem.IsLinux()) return;
        await using var there = new TestService();
        await there.InitializeAsync();
        var tickets = there.Running.Services.GetRequiredService<Tickets>();
        using var stranger = From("127.0.0.1");
        using var player = From("127.0.0.2");
        for (var i = 0; i < 21_000; i++) Bind(stranger, (ulong)i);
        // 1 << 20 is 1,048,576, a number that the stranger's 0 to 20,999 do not include, so the
        // player needs a new relay and cannot slip into an existing one.
        Assert.Equal(RelayWire.Bound, Bind(player, 1 << 20));

        Socket From(string address)
        {
            // If an answer stays away, Receive throws after five seconds. Each bind must therefore
            // be answered, also one that is turned down.
            var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveTimeout = 5000 };
            socket.Bind(new System.Net.IPEndPoint(System.Net.IPAddress.Parse(address), 0));
            socket.Connect("127.0.0.1", there.Settings.RelayPortInUse);
            return socket;
        }

        byte Bind(Socket socket, ulong relay)
        {
            var answer = new byte[RelayWire.ControlLength];
            for (var times = 0; times < 2; times++)
            {
                // The first round shows four zero bytes and gets the real key in bytes 1 to 4 of
                // the answer; the second round shows that key. The zeros at the end fill the
                // packet up to ControlLength, after the four bytes at KeyAt.
                socket.Send([RelayWire.Bind, .. tickets.Relay(relay, 0), .. answer[1..5], .. new byte[RelayWire.ControlLength - RelayWire.KeyAt - 4]]);
                socket.Receive(answer);
            }

            return answer[0];
        }
    }

    /// <summary>His name stands on it.</summary>
    [Fact]
    public async Task Nobody_keeps_the_card_of_a_player_who_is_deleted()
    {
        var (owner, stranger) = (await service.Join(), await service.Join());
        var card = await owner.Open(most: 4, card: "v9");
        await stranger.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(null, card.Id));
        await owner.Call<object>(HttpMethod.Delete, "me");
        // The stranger is still a member when the owner is deleted. That must not keep the room
        // alive, so even he no longer finds it.
        Assert.Equal(OnlineError.LobbyNotFound, (await stranger.Call<Room>(HttpMethod.Get, $"rooms/{card.Id}")).Error);
    }

    /// <summary>Only a friend can be blocked, so whoever is declined would come back for as long as he likes.</summary>
    [Fact]
    public async Task Nobody_asks_to_be_a_friend_again_and_again()
    {
        var (player, stranger) = (await service.Join(), await service.Join());
        var heard = 0;
        // Asks every five seconds for ten minutes, 120 times in all, and the player declines
        // whenever a request shows up.
        for (var second = 0; second < 600; second += 5)
        {
            service.Clock.Move(TimeSpan.FromSeconds(5));
            await stranger.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, player.Id));
            if ((await player.Call<Relations>(HttpMethod.Get, "friends")).Value!.Requests.Length == 0) continue;
            heard++;
            await player.Call<object>(HttpMethod.Delete, $"friends/{stranger.Id}");
        }

        // Of 120 requests only two to four may reach the player. At least two are expected, so a
        // declined stranger is held back for a while and not for good.
        Assert.InRange(heard, 2, 4);
        // He may think better of it.
        Assert.True((await player.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, stranger.Id))).Value!.Now);
    }

    /// <summary>Both happen at the same moment.</summary>
    [Fact]
    public async Task Nobody_becomes_the_friend_of_a_player_who_blocks_him()
    {
        var player = await service.Join();
        for (var i = 0; i < 60; i++)
        {
            service.Clock.Move(TimeSpan.FromSeconds(1));
            var other = await service.Join();
            // The player asks first, so the other's request would complete the friendship. It is
            // sent together with the block, and whichever the service handles first, no friendship
            // may be left. Sixty rounds give both orders a chance.
            await player.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, other.Id));
            await Task.WhenAll(other.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, player.Id)), player.Call<object>(HttpMethod.Put, $"blocks/{other.Id}"));
            Assert.Empty((await player.Call<Relations>(HttpMethod.Get, "friends")).Value!.Friends);
        }
    }

    [Fact]
    public async Task The_relay_outlives_any_datagram()
    {
        using var socket = new UdpClient();
        socket.Connect("127.0.0.1", service.Settings.RelayPortInUse);
        // The fixed seed sends the same datagrams in every run, so a failure can be repeated.
        var chance = new Random(1);
        for (var i = 0; i < 20_000; i++)
        {
            var packet = new byte[chance.Next(0, 100)];
            chance.NextBytes(packet);
            // The first byte tells the kind of packet. Purely random ones would rarely hit a known
            // kind, so every second packet gets a value from 0 to 7 and reaches further into the
            // relay. Empty packets have no first byte to set.
            if (packet.Length > 0 && i % 2 == 0) packet[0] = (byte)chance.Next(8);
            socket.Send(packet);
        }

        // While it is still busy with them, it may miss a ping, and answers come late.
        var answers = false;
        for (var tries = 0; tries < 100 && !answers; tries++)
        {
            // Pings again on each try, up to 100 times with 100 ms between. Answers to the random
            // packets may arrive as well, so only one with the number 7 counts.
            socket.Send(RelayProbe.Ping(7));
            await Task.Delay(100, TestContext.Current.CancellationToken);
            while (socket.Available > 0) answers |= RelayProbe.PingNumber(socket.Receive(ref _from)) == 7;
        }

        Assert.True(answers);
    }

    /// <summary>Whoever asks one relay in another's name would have both talk to each other without end.</summary>
    [Fact]
    public async Task The_relay_answers_no_answer()
    {
        using var socket = new UdpClient();
        socket.Connect("127.0.0.1", service.Settings.RelayPortInUse);
        socket.Send(RelayProbe.Ping(1));
        // Sends the relay its own answer back. If it replied to that, the reply would arrive
        // before the answer to ping 2, and the number below would not be 2.
        socket.Send((await socket.ReceiveAsync(TestContext.Current.CancellationToken)).Buffer);
        socket.Send(RelayProbe.Ping(2));
        Assert.Equal(2, RelayProbe.PingNumber((await socket.ReceiveAsync(TestContext.Current.CancellationToken)).Buffer));
    }

    /// <summary>No database takes some of them, and each fault was written down with all there is to know about it: the log would fill the disk.</summary>
    [Theory]
    [InlineData("                    ")]
    [InlineData("0123456789ABCDEF0123")]
    [InlineData("\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0")]
    [InlineData("")]
    public async Task Senseless_names_reach_no_grain(string id)
    {
        // Tries are counted by the minute.
        service.Clock.Move(TimeSpan.FromSeconds(61 - service.Clock.GetUtcNow().Second));
        var player = await service.Join();
        // The same bad id goes through each call that takes one, and each must refuse it with its
        // ordinary error. An id that reached storage and failed there would show as another error.
        Assert.Equal(OnlineError.SignedOut, (await player.Call<SignedIn>(HttpMethod.Post, "tokens", new SignIn(id, "x"))).Error);
        Assert.Equal(OnlineError.PlayerNotFound, (await player.Call<SignedIn>(HttpMethod.Post, "tokens", new SignIn(null, null, id))).Error);
        Assert.Equal(OnlineError.SignedOut, (await player.Call<PassportCode>(HttpMethod.Post, "passports/codes", new Passport(id, "x"))).Error);
        Assert.Equal(OnlineError.PlayerNotFound, (await player.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, id))).Error);
        // The added null character makes the name senseless in every case, also for the empty id,
        // just as U+202E, which reverses the writing direction, does below.
        Assert.Equal(OnlineError.PlayerNotFound, (await player.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend($"{id}\0", null))).Error);
        Assert.Equal(OnlineError.BadRequest, (await player.Call<object>(HttpMethod.Post, "messages", new FriendMessage(id, "x"))).Error);
        Assert.Equal(OnlineError.BadRequest, (await player.Call<Account>(HttpMethod.Put, "me/name", new NewName($"{id}\u202E"))).Error);
        // These 40 sign-ins come on top of the tries above in the same minute. At least half must
        // be turned away, so senseless ids use up the limit like real ones.
        var tries = await Task.WhenAll(Enumerable.Range(0, 40).Select(_ => player.Call<SignedIn>(HttpMethod.Post, "tokens", new SignIn(id, "x"))));
        Assert.InRange(tries.Count(static one => one.Error == OnlineError.RateLimited), 20, 40);
    }

    /// <summary>Anybody can write another's address on a datagram, and have him flooded in the relay's name.</summary>
    [Fact]
    public async Task The_relay_sends_nothing_to_an_address_that_never_showed_its_key()
    {
        var (host, guest) = (await service.Join(), await service.Join());
        var place = (await host.Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null))).Value!;
        var join = (await guest.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}")).Value!;
        // Each client has its own port and so its own address for the relay, though all are on one
        // machine.
        using var own = new UdpClient("127.0.0.1", service.Settings.RelayPortInUse);
        using var victim = new UdpClient("127.0.0.1", service.Settings.RelayPortInUse);
        using var partner = new UdpClient("127.0.0.1", service.Settings.RelayPortInUse);
        // The first bind shows zeros and is only told the key; the second shows it and so proves
        // that the address receives what is sent to it. The host must be bound before the victim's
        // packets try to take over his place.
        var key = await Bind(own, place.Ticket, new byte[4]);
        await Bind(own, place.Ticket, key);
        var partnerKey = await Bind(partner, join.Ticket, new byte[4]);
        await Bind(partner, join.Ticket, partnerKey);
        // What the stranger sends in the victim's name; he knows the key that his own address was told.
        await Bind(victim, place.Ticket, new byte[4]);
        await Bind(victim, place.Ticket, key);
        for (var i = 0; i < 20; i++) partner.Send([RelayWire.Data, 0, .. partnerKey, .. "flood"u8]);
        // The host does get the data, so the relay is passing it on, and the victim's silence
        // below means something.
        Assert.Equal("flood", Encoding.ASCII.GetString((await own.ReceiveAsync(TestContext.Current.CancellationToken)).Buffer, RelayWire.Header, 5));
        victim.Send(RelayProbe.Ping(1));
        // Datagrams wait in the order in which they came. Had any of the flood gone to the victim,
        // it would be read here before the answer to the ping.
        Assert.Equal(1, RelayProbe.PingNumber((await victim.ReceiveAsync(TestContext.Current.CancellationToken)).Buffer));

        static async Task<byte[]> Bind(UdpClient from, byte[] ticket, byte[] shown)
        {
            from.Send([RelayWire.Bind, .. ticket, .. shown, .. new byte[RelayWire.ControlLength - RelayWire.KeyAt - 4]]);
            var answer = (await from.ReceiveAsync(TestContext.Current.CancellationToken)).Buffer;
            // Bound also comes back when the key shown is wrong, so it does not say that the
            // address is now in use. Only where the data goes shows that.
            Assert.Equal(RelayWire.Bound, answer[0]);
            return answer[1..5];
        }
    }

    /// <summary>The relay would send nothing to it, and its friends would wait in vain. What it has stays its own.</summary>
    [Fact]
    public async Task A_game_that_shows_the_relay_no_key_gets_no_room_and_keeps_the_rest()
    {
        var (player, host) = (await service.Join(), await service.Join());
        // Without this header the service takes the player for a game that cannot show the relay
        // its key.
        player.Http.DefaultRequestHeaders.Remove(RelayCustoms.Header);
        Assert.Equal(OnlineError.TooOld, (await player.Call<Room>(HttpMethod.Post, "rooms", new NewRoom(2, true, []))).Error);
        Assert.Equal(OnlineError.TooOld, (await player.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom((await host.Open()).Code, null))).Error);
        // Saves and friends need no relay, so the same player must still be served there.
        Assert.Equal(OnlineError.None, (await player.Call<CloudSave>(HttpMethod.Put, "saves/progress", new CloudSave("{}", null))).Error);
        Assert.Equal(OnlineError.None, (await player.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, host.Id))).Error);
    }

    /// <summary>
    /// Receive needs a variable to write the sender into. It is overwritten by each datagram, and
    /// no test reads it.
    /// </summary>
    private System.Net.IPEndPoint? _from = new(0, 0);
}
