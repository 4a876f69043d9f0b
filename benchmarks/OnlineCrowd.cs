/*
 * Measures how long a player's read and write of a save take in a well filled service, first on
 * SQLite, then on PostgreSQL. Measure fills the store and lets Others time four players, alone and
 * beside somebody who keeps the service busy. Each disturbed median is divided by the quiet one of
 * the same store, so the bounds are ratios and not times.
 */
using System.Diagnostics;
using System.Text.Json;
using Quellor.Contract;

namespace Quellor.Benchmarks;

/// <summary>A service with 20,000 players in it. However one of them carries on, the others hardly notice.</summary>
internal static class OnlineCrowd
{
    private const int Players = 20_000, Fillers = 64, SaveLength = 60_000, Rounds = 7, Calls = 100, Lanes = 4;

    public static async Task Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-crowd-").FullName;
        // The service is disposed at the end of this statement, before the folder with its
        // database is deleted.
        await using (var service = await ServiceProcess.Start($"--Data={folder}/online.db")) await Measure(report, service, "SQLite");
        Directory.Delete(folder, recursive: true);
        using var database = new Postgres();
        await using (var service = await ServiceProcess.Start(database.Setting)) await Measure(report, service, "PostgreSQL");
    }

    private static async Task Measure(Report report, ServiceProcess service, string store)
    {
        var watch = Stopwatch.StartNew();
        await Task.WhenAll(Enumerable.Range(0, Fillers).Select(async _ =>
        {
            // Whole-number division gives each of the 64 fillers 312 players, made one after
            // another, so no more than 64 are being made at a time.
            for (var i = 0; i < Players / Fillers; i++)
            {
                var player = (await service.Players(1))[0];
                await player.Call<CloudSave>(HttpMethod.Put, "saves/progress", new CloudSave(new string('x', SaveLength), null));
                await Invitations(player);
            }
        }));
        report.Row($"{store}: until {Players} players had all been there", watch.Elapsed.TotalSeconds, "s");

        var others = await service.Players(Lanes);
        var quiet = new List<(double Middle, double Slowest)>();
        var deleting = new List<(double Middle, double Slowest)>();
        var asking = new List<(double Middle, double Slowest)>();
        // In turns, as the machine has moods of its own.
        for (var round = 0; round < Rounds; round++)
        {
            quiet.Add(await Others(others, null));
            // Made before Others starts, so that his sign-up stays out of the measured time.
            var curious = (await service.Players(1))[0];
            asking.Add(await Others(others, async () =>
            {
                await Invitations(curious);
                await Task.Delay(50);
            }));
        }

        // Last, as the file is wiped for long after somebody was deleted.
        for (var round = 0; round < Rounds; round++)
            deleting.Add(await Others(others, async () =>
            {
                // The account is gone at the end of each pass, so the next one needs a new player.
                // His sign-up, save and invitations are part of the load as well.
                var player = (await service.Players(1))[0];
                await player.Call<CloudSave>(HttpMethod.Put, "saves/progress", new CloudSave("x", null));
                await Invitations(player);
                await player.Call<object>(HttpMethod.Delete, "me");
            }));

        // Each round gives one middle and one slowest value. The median over seven rounds keeps a
        // single odd round from deciding the result.
        var (middle, slowest) = (Median(quiet.Select(static one => one.Middle)), Median(quiet.Select(static one => one.Slowest)));
        report.Row($"{store}: a call of another player", middle, "ms");
        report.Row($"{store}: the slowest of {Calls}", slowest, "ms");
        // Quiet calls of 4 ms and disturbed ones of 6 ms give 1.5, which is within the bound of 2.
        report.AtMost($"{store}: a call while somebody deletes himself again and again, in times without him", Median(deleting.Select(static one => one.Middle)) / middle, "", 2);
        report.AtMost($"{store}: the slowest of {Calls}", Median(deleting.Select(static one => one.Slowest)) / slowest, "", 2);
        report.AtMost($"{store}: a call while somebody asks for his invitations again and again", Median(asking.Select(static one => one.Middle)) / middle, "", 2);
        report.AtMost($"{store}: the slowest of {Calls}", Median(asking.Select(static one => one.Slowest)) / slowest, "", 2);
    }

    /// <summary>Saves of others, a hundred in all.</summary>
    private static async Task<(double Middle, double Slowest)> Others(List<ServicePlayer> others, Func<Task>? meanwhile)
    {
        using var end = new CancellationTokenSource();
        // Task.Run lets the nuisance loop run beside the timed players. An exception in it ends
        // the loop and comes out only where it is awaited below.
        var nuisance = meanwhile is null ? Task.CompletedTask : Task.Run(async () =>
        {
            while (!end.IsCancellationRequested) await meanwhile();
        });
        var took = await Task.WhenAll(others.Select(async player =>
        {
            var times = new List<double>();
            // Four lanes with 25 turns each make the hundred. Two calls and a pause of 120 ms keep
            // a player below 17 calls a second.
            for (var i = 0; i < Calls / Lanes; i++)
            {
                // One time covers the read and the write together, but not the pause after them.
                var watch = Stopwatch.StartNew();
                var save = await player.Call<CloudSave>(HttpMethod.Get, "saves/progress");
                // The write carries the Lock that the read has just returned, so the two calls
                // have to stay in this order.
                await player.Call<CloudSave>(HttpMethod.Put, "saves/progress", new CloudSave($"{i}", save.Lock));
                times.Add(watch.Elapsed.TotalMilliseconds);
                // A player may make twenty calls a second.
                await Task.Delay(120);
            }

            return times;
        }));
        await end.CancelAsync();
        // Cancelling only prevents another pass. Waiting for the one under way keeps its calls out
        // of the next round.
        await nuisance;
        var all = took.SelectMany(static times => times).Order().ToList();
        // Of 100 sorted times these are the one at index 50 and the last.
        return (all[all.Count / 2], all[^1]);
    }

    private static Task Invitations(ServicePlayer player) => player.Call<JsonElement>(
        HttpMethod.Post, "projects/quellor/scripts/quellor_invite", new ScriptCall(new ScriptParams("status", JsonSerializer.SerializeToElement(new { dev = player.Id }))));

    private static double Median(IEnumerable<double> values)
    {
        // With seven values this takes index 3. An even number gives the upper of the two in the
        // middle, and an empty list throws.
        var sorted = values.Order().ToList();
        return sorted[sorted.Count / 2];
    }
}
