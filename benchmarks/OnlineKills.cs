/*
 * Kills one service twenty times on the same database file while sixteen players each count
 * upwards in a save. In each round Write notes a number in a shared array once the service has
 * confirmed it. After the restart Run compares these notes with what is stored.
 */
using Quellor.Contract;

namespace Quellor.Benchmarks;

/// <summary>The service is killed at random moments while players write. Whatever it had answered must stand afterwards.</summary>
internal static class OnlineKills
{
    private const int Kills = 20, Writers = 16;

    public static async Task Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-bench-").FullName;
        await using var service = await ServiceProcess.Start($"--Data={folder}/online.db");
        var players = await service.Players(Writers);
        var (confirmed, lost) = (0, 0);
        for (var kill = 0; kill < Kills; kill++)
        {
            var known = new CloudSave[Writers];
            // ToArray starts the writers, and each fills its slot before its first await, so the
            // loop below finds every slot set.
            var working = players.Select((player, lane) => Write(player, lane, known)).ToArray();
            // On a busy machine the first answers take seconds, and whoever has none yet can lose nothing.
            while (known.All(static one => one.Text is null) && !working.All(static one => one.IsCompleted)) await Task.Delay(5);
            await Task.Delay(Random.Shared.Next(100, 700));
            service.Kill();
            // The writers end by themselves when their calls fail. Only then is the array at rest
            // and can be compared.
            await Task.WhenAll(working);
            await service.Restart();
            for (var i = 0; i < Writers; i++)
            {
                if (known[i].Text is null) continue;
                confirmed++;
                // With 41 confirmed, a stored 41 or 42 passes and 40 counts as lost. A missing
                // text is read as -1 and counts as lost too.
                var kept = await players[i].Call<CloudSave>(HttpMethod.Get, "saves/numbers");
                // One more may have been written and not answered any more.
                if (int.Parse(kept.Text ?? "-1") - int.Parse(known[i].Text!) is not (0 or 1)) lost++;
            }
        }

        // Without this bound, a run in which nothing was confirmed would pass with nothing lost.
        report.AtLeast("confirmed changes that were looked up after a kill", confirmed, "", Kills);
        report.AtMost("confirmed changes that were lost", lost, "", 0);
        Directory.Delete(folder, recursive: true);
    }

    private static async Task Write(ServicePlayer player, int lane, CloudSave[] known)
    {
        known[lane] = new CloudSave(null, null);
        try
        {
            // Counting goes on from what is stored, since the last write before a kill may have
            // been kept without an answer.
            var read = await player.Call<CloudSave>(HttpMethod.Get, "saves/numbers");
            var (last, number) = (read.Lock, int.Parse(read.Text ?? "0"));
            while (true)
            {
                number++;
                last = (await player.Call<CloudSave>(HttpMethod.Put, "saves/numbers", new CloudSave($"{number}", last))).Lock;
                known[lane] = new CloudSave($"{number}", last);
                await Task.Delay(60);
            }
        }
        catch (Exception fault) when (fault is HttpRequestException or IOException)
        {
            // Killed.
        }
    }
}
