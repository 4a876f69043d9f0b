using System.Diagnostics;
using Quellor.Contract;

namespace Quellor.Benchmarks;

/// <summary>Two services on one PostgreSQL: whoever was on the one that is killed goes on at the other.</summary>
internal static class OnlineCluster
{
    private const int Rooms = 200;

    public static async Task Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-postgres-").FullName;
        Shell($"chmod 755 '{folder}'; mkdir '{folder}/data'; chown -R postgres '{folder}'");
        var bin = Directory.GetDirectories("/usr/lib/postgresql").Order().Last() + "/bin";
        Shell($"su postgres -c \"'{bin}/initdb' -A trust -D '{folder}/data' > '{folder}/log'\"");
        Shell($"su postgres -c \"'{bin}/pg_ctl' -w -D '{folder}/data' -o '-k {folder} -p 32123 -c listen_addresses=127.0.0.1' -l '{folder}/log' start > /dev/null\"");
        try
        {
            const string Database = "--Postgres=Host=127.0.0.1;Port=32123;Username=postgres;Database=postgres";
            await using var first = await ServiceProcess.Start(Database);
            await using var second = await ServiceProcess.Start(Database);
            var players = await first.Players(Rooms);
            var rooms = new List<Room>();
            foreach (var player in players) rooms.Add(await player.Call<Room>(HttpMethod.Post, "rooms", new NewRoom(2, true, [])));
            var watch = Stopwatch.StartNew();
            first.Kill();
            var back = 0;
            for (var i = 0; i < Rooms; i++) back += await Answers(players[i], second, rooms[i], watch) ? 1 : 0;
            report.AtLeast($"of {Rooms} rooms and accounts, those that answer on the other machine", back, "", Rooms);
            report.Row("until all had answered", watch.Elapsed.TotalSeconds, "s");
        }
        finally
        {
            Shell($"su postgres -c \"'{bin}/pg_ctl' -m immediate -D '{folder}/data' stop > /dev/null\"");
            Directory.Delete(folder, recursive: true);
        }
    }

    private static async Task<bool> Answers(ServicePlayer player, ServiceProcess at, Room room, Stopwatch watch)
    {
        while (watch.Elapsed.TotalSeconds < 90)
        {
            try
            {
                return (await player.Call<Room[]>(at, HttpMethod.Get, "rooms/mine")).Single().Code == room.Code;
            }
            catch (HttpRequestException)
            {
                await Task.Delay(200);
            }
        }

        return false;
    }

    private static void Shell(string command)
    {
        using var shell = Process.Start("sh", ["-c", command]);
        shell.WaitForExit();
        if (shell.ExitCode != 0) throw new InvalidOperationException($"Failed: {command}");
    }
}
