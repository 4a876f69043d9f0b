/*
 * Runs the parts of the online benchmark one after another and holds the costs of the service
 * against a bare server or a direct socket. Costs starts both processes, then measures restarts,
 * room calls, events, the relay and idle connections on the same service. Measurements that are
 * compared take turns, so that a slow spell of the machine falls on both, and medians keep single
 * outliers out. The load is kept below the limit on calls per player, partly by pauses that aren't
 * timed.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Quellor.Contract;

namespace Quellor.Benchmarks;

/// <summary>
/// What the online service does a second and costs, each beside a bare server of the same run; what it has confirmed is still there after kills.
/// Its parts: costs, kills, match, cluster, crowd. The last two need a PostgreSQL of their own.
/// </summary>
public sealed class OnlineBench : Bench
{
    /// <summary>
    /// Each caller has a pair of players and so has each match, which makes 64 players for the
    /// rooms and 128 for the relay.
    /// </summary>
    private const int Callers = 32, Matches = 64, Packets = 400;

    public override string Name => "online";

    /// <summary>
    /// False for the costs and for a full run, which includes them, as these compare times.
    /// </summary>
    public override bool MindsNobody => Only is "kills" or "match" or "cluster" or "crowd";

    public override void Run(Report report)
    {
        // Without a choice the first three parts run; cluster and crowd have to be asked for by
        // name. Each part is waited for, so that none disturbs the next.
        if (Only is null or "costs") Costs(report).GetAwaiter().GetResult();
        if (Only is null or "kills") OnlineKills.Run(report).GetAwaiter().GetResult();
        if (Only is null or "match") OnlineMatch.Run(report).GetAwaiter().GetResult();
        if (Only is "cluster") OnlineCluster.Run(report).GetAwaiter().GetResult();
        if (Only is "crowd") OnlineCrowd.Run(report).GetAwaiter().GetResult();
    }

    private static async Task Costs(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-bench-").FullName;
        await using var bare = await ServiceProcess.StartBare();
        await using var service = await ServiceProcess.Start($"--Data={folder}/online.db");
        var starts = new List<double>();
        var bareStarts = new List<double>();
        for (var i = 0; i < 5; i++)
        {
            // Bare server and service restart in turns, and the median of five restarts counts for
            // each.
            bareStarts.Add(await bare.Restart());
            starts.Add(await service.Restart());
        }

        report.Row("start to the first answer", Median(starts), "ms");
        report.AtMost("start, in times a bare web server's", Median(starts) / Median(bareStarts), "", 4);

        var players = await service.Players(2 * Callers);
        var (rooms, echoes) = (new List<double>(), new List<double>());
        for (var turn = 0; turn < 5; turn++)
        {
            // Lane 0 plays with players 0 and 1, lane 31 with 62 and 63, so no two lanes share a
            // player or a room.
            rooms.Add(await Rate(lane => RoomLife(players[2 * lane], players[2 * lane + 1])));
            echoes.Add(await Rate(async _ =>
            {
                await bare.Http.GetStringAsync("");
                return 1;
            }));
        }

        report.Row("room operations a second", Median(rooms), "/s");
        report.AtLeast("room operations, in times a bare server's answers", Median(rooms) / Median(echoes), "", 0.05);
        report.Row("from a change until both have heard", await Events(players[0], players[1]), "ms");
        await Relay(report, await service.Players(2 * Matches));
        await Idle(report, service);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Takes a room through its whole life and returns the number of calls made, which Rate adds
    /// up. The room is deleted at the end, so the same pair can begin again with a new one.
    /// </summary>
    private static async Task<int> RoomLife(ServicePlayer host, ServicePlayer guest)
    {
        var room = await host.Call<Room>(HttpMethod.Post, "rooms", new NewRoom(2, true, new() { ["map"] = "Zirodidez" }));
        await guest.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(room.Code, null));
        await host.Call<Room>(HttpMethod.Patch, $"rooms/{room.Id}", new RoomChange(Locked: true));
        await host.Call<object>(HttpMethod.Delete, $"rooms/{room.Id}");
        return 4;
    }

    /// <summary>Nobody may call more often than twenty times a second, so many players take turns.</summary>
    private static async Task<double> Rate(Func<int, Task<int>> work)
    {
        var done = 0;
        var watch = Stopwatch.StartNew();
        await Task.WhenAll(Enumerable.Range(0, Callers).Select(async lane =>
        {
            // Lanes finish on different threads, so the sum needs an atomic add. Six lives in 32
            // lanes are 192, or 768 room calls. A host makes three calls in each life, 18 in all,
            // which stays below twenty even if they fall within one second.
            for (var i = 0; i < 6; i++) Interlocked.Add(ref done, await work(lane));
        }));
        // Taken before the pause, which therefore doesn't lower the rate. The pause keeps the
        // calls of the next turn out of the same second.
        var rate = done / watch.Elapsed.TotalSeconds;
        await Task.Delay(1000);
        return rate;
    }

    private static async Task<double> Events(ServicePlayer host, ServicePlayer guest)
    {
        var room = await host.Call<Room>(HttpMethod.Post, "rooms", new NewRoom(2, true, []));
        await guest.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(room.Code, null));
        // Both listen only once the guest has joined, so the room is complete before the first
        // change is timed.
        using var hears = await host.Listen();
        using var alsoHears = await guest.Listen();
        var waits = new List<double>();
        for (var i = 0; i < 60; i++)
        {
            // Keeps the host at 16 changes a second or so, below the limit of twenty. The pause
            // lies outside the timed span.
            await Task.Delay(60);
            var watch = Stopwatch.StartNew();
            // Not awaited at once, as the news may arrive before the answer to the call does. The
            // time ends when the slower of the two has heard; the call is awaited afterwards, so
            // that a failure shows and the next change doesn't overlap.
            var change = host.Call<Room>(HttpMethod.Patch, $"rooms/{room.Id}", new RoomChange(Data: new() { ["wave"] = $"{i}" }));
            await Task.WhenAll(ServicePlayer.Hear(hears), ServicePlayer.Hear(alsoHears));
            waits.Add(watch.Elapsed.TotalMilliseconds);
            await change;
        }

        await host.Call<object>(HttpMethod.Delete, $"rooms/{room.Id}");
        return Median(waits);
    }

    /// <summary>There and back, straight and through the relay in turns; then as fast as the other end hears.</summary>
    private static async Task Relay(Report report, List<ServicePlayer> players)
    {
        var (host, guest) = (players[0], players[1]);
        var place = await host.Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null));
        var join = await guest.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}");
        using var near = new RelayEnd(place, 1);
        using var far = new RelayEnd(join, 0);
        using var echo = Free();
        using var free = Free();
        var (straight, through) = (new List<double>(), new List<double>());
        var (packet, answer) = (new byte[1200], new byte[2048]);
        // Waking somebody takes longer than sending to him, so here another one has to be woken, too.
        var other = Task.Factory.StartNew(Answer, TaskCreationOptions.LongRunning);
        // Each round sends one packet straight and one through the relay, there and back. Answer
        // counts to the same number, so exactly one straight packet a round must go out, or one of
        // the two sides waits until its timeout.
        for (var i = 0; i < Packets; i++)
        {
            var began = Stopwatch.GetTimestamp();
            free.SendTo(packet, echo.LocalEndPoint!);
            free.Receive(answer);
            straight.Add(Stopwatch.GetElapsedTime(began).TotalMicroseconds);

            began = Stopwatch.GetTimestamp();
            near.Send();
            far.Hear();
            far.Send();
            near.Hear();
            through.Add(Stopwatch.GetElapsedTime(began).TotalMicroseconds);
            // A link carries a thousand packets a second.
            Thread.Sleep(2);
        }

        await other;
        // Both figures are for there and back, so half of the difference is one way: 300 us
        // through and 100 us straight give 100 us.
        report.Row("relay adds, one way", (Median(through) - Median(straight)) / 2, "us");
        report.AtMost("there and back through the relay, in times straight", Median(through) / Median(straight), "", 3);

        var pairs = new List<(RelayEnd Near, RelayEnd Far)>();
        for (var i = 0; i < Matches; i++)
        {
            // Whoever opens another match ends the one before.
            var at = await players[2 * i].Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null));
            pairs.Add((new RelayEnd(at, 1), new RelayEnd(await players[2 * i + 1].Call<RelayPlace>(HttpMethod.Post, $"relays/{at.Code}"), 0)));
        }

        var before = Stopwatch.GetTimestamp();
        var sent = 0;
        // Makes 900 rounds over 64 matches, 57,600 packets. Each is heard before the next is sent,
        // so the rate is that of one packet under way at a time, spread over all matches.
        for (var round = 0; round < 900; round++)
            foreach (var (sender, receiver) in pairs)
            {
                sender.Send();
                receiver.Hear();
                sent++;
            }

        report.Row($"packets relayed a second, {Matches} matches", sent / Stopwatch.GetElapsedTime(before).TotalSeconds, "/s");
        // The ends sit in a list that no using covers, so they are closed by hand.
        foreach (var (sender, receiver) in pairs)
        {
            sender.Dispose();
            receiver.Dispose();
        }

        void Answer()
        {
            var heard = new byte[2048];
            for (var i = 0; i < Packets; i++)
            {
                echo.Receive(heard);
                echo.SendTo(packet, free.LocalEndPoint!);
            }
        }

        static Socket Free()
        {
            // After 5 s without a packet Receive throws, so a lost one ends the bench instead of
            // hanging it. Port 0 on the loopback address lets the system pick a free port, which
            // the other side reads from LocalEndPoint.
            var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveTimeout = 5000 };
            socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
            return socket;
        }
    }

    private static async Task Idle(Report report, ServiceProcess service)
    {
        const int Players = 1000;
        // Read before the players are made, so the difference holds what the service keeps for
        // them as well as for their connections. The list keeps the sockets open until the second
        // reading; closing them earlier would leave idle connections out.
        var before = service.Megabytes;
        var sockets = new List<IDisposable>();
        foreach (var player in await service.Players(Players)) sockets.Add(await player.Listen());
        report.AtMost("memory of 1,000 players who do nothing", service.Megabytes - before, "MB", 200);
        foreach (var socket in sockets) socket.Dispose();
    }

    private static double Median(List<double> values)
    {
        // Sorts a copy and leaves the caller's list as it was. Five values give the third; an even
        // count gives the upper of the two middle ones, the 31st of 60. An empty list throws.
        var sorted = values.Order().ToList();
        return sorted[sorted.Count / 2];
    }
}
