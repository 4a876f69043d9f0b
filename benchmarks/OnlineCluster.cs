/*
 * Starts two service processes on one database, makes 200 accounts with a room each through the
 * first, fails that one and asks the second for the rooms. Run does so once for each kind of
 * failure; Answers keeps asking for one player until his room comes back or the shared stopwatch
 * runs out.
 */
using System.Diagnostics;
using Quellor.Contract;

namespace Quellor.Benchmarks;

/// <summary>Two services on one PostgreSQL: whoever was on the one that fails goes on at the other. One that is killed refuses calls, one without power says nothing more.</summary>
internal static class OnlineCluster
{
    private const int Rooms = 200;

    public static async Task Run(Report report)
    {
        await Run(report, "killed", static first => first.Kill());
        await Run(report, "silent", static first => first.StandStill());
    }

    private static async Task Run(Report report, string how, Action<ServiceProcess> fail)
    {
        using var database = new Postgres();
        await using var first = await ServiceProcess.Start(database.Setting);
        await using var second = await ServiceProcess.Start(database.Setting);
        var players = await first.Players(Rooms);
        var rooms = new List<Room>();
        foreach (var player in players) rooms.Add(await player.Call<Room>(HttpMethod.Post, "rooms", new NewRoom(2, true, [])));
        var watch = Stopwatch.StartNew();
        fail(first);
        var back = 0;
        // Players are asked in turn against one stopwatch started just before the failure, so time
        // spent waiting on one is gone for those after him.
        for (var i = 0; i < Rooms; i++) back += await Answers(players[i], second, rooms[i], watch) ? 1 : 0;
        report.AtLeast($"{how}: of {Rooms} rooms and accounts, those that answer on the other machine", back, "", Rooms);
        report.AtMost($"{how}: until all had answered", watch.Elapsed.TotalSeconds, "s", 40);
    }

    private static async Task<bool> Answers(ServicePlayer player, ServiceProcess at, Room room, Stopwatch watch)
    {
        // The limit lies above the 40 s of the report, so a slow change is still measured instead
        // of cut off.
        while (watch.Elapsed.TotalSeconds < 90)
        {
            try
            {
                // Only failed or timed out calls are tried again: for no room or several, Single
                // throws an exception that the filter lets through.
                return (await player.Call<Room[]>(at, HttpMethod.Get, "rooms/mine")).Single().Code == room.Code;
            }
            catch (Exception fault) when (fault is HttpRequestException or TaskCanceledException)
            {
                await Task.Delay(200);
            }
        }

        return false;
    }
}
