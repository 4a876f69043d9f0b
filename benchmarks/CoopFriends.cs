using System.Diagnostics;
using System.Globalization;

namespace Quellor.Benchmarks;

/// <summary>
/// Two friends on two machines, one of rank 5 and one quite new. They meet by a code, lose the line while a reward waits, fight on past the first boss, and go
/// home. Another day they go on with the same run and end it. Each has files of his own, and everything of theirs has to be there each time.
/// </summary>
internal static class CoopFriends
{
    private const int BossWave = 25, ExperiencedRank = 5;

    /// <summary>Seconds.</summary>
    private const double Meets = 150, LinkHoldsOut = 80, AWave = 240;

    /// <summary>What somebody is and has, as his own game shows it.</summary>
    private sealed record Belongings(string Name, string Friend, int Rank, int Xp, int Kills, int BestWave, int Runs, int Cleared, int Money, string Guns, int Offered)
    {
        public static Belongings Read(string told)
        {
            var parts = told.Split('|');
            return new Belongings(parts[0], parts[1], At(2), At(3), At(4), At(5), At(6), At(7), At(8), parts[9], At(10));

            int At(int index) => int.Parse(parts[index], CultureInfo.InvariantCulture);
        }

        /// <summary>What is his for good.</summary>
        public (string, int, int, int, int) Record => (Name, Xp, Kills, BestWave, Runs);

        public (int, string, int) Kit => (Money, Guns, Cleared);
    }

    public static async Task Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-bench-").FullName;
        await using (var service = await ServiceProcess.Start($"--Data={folder}/online.db"))
        {
            using var hostCable = new Cable("127.0.0.111", service.Port);
            using var guestCable = new Cable("127.0.0.112", service.Port);
            var (host, guest) = await Meet();
            var watch = Stopwatch.StartNew();
            host.LoadMap();
            await Expect("both fight", Both("fight with"), Meets);
            await Expect("the guest may choose a reward", () => Of(guest) is { Cleared: CoopFriend.LineLostAfter, Offered: > 0 }, CoopFriend.LineLostAfter * AWave);
            Same("names", (Of(host).Name, Of(host).Friend), (Of(guest).Friend, Of(guest).Name));
            var before = Of(guest);
            guestCable.Pull();
            await Expect("he hears that the line is lost", () => guest.State.StartsWith("map alone 1 CONNECTION LOST", StringComparison.Ordinal), LinkHoldsOut);
            guestCable.Plug();
            guest.Say(CoopFriend.Rejoin);
            await Expect("he is back", Both("fight with"), Meets);
            await Expect("his reward still waits", () => Of(guest).Offered > 0, 20);
            Same("kit after the line was lost", before.Kit, Of(guest).Kit);
            host.Say(CoopFriend.GoOn);
            await Expect("both are past the first boss", () => Of(host).Cleared == BossWave && Of(guest).Cleared == BossWave, (BossWave - CoopFriend.LineLostAfter) * AWave);
            report.Row("from the lobby past the boss", watch.Elapsed.TotalSeconds, "s");
            await Task.Delay(3000);

            var (hosts, guests) = (Of(host), Of(guest));
            await GoHome(host, guest);
            (host, guest) = await Meet();
            Same("record of the host, next day", hosts.Record, Of(host).Record);
            Same("record of the guest, next day", guests.Record, Of(guest).Record);
            host.Say(CoopFriend.Resume);
            await Expect("both go on", () => Both("fight with")() && Of(guest).Cleared == BossWave, Meets);
            await Task.Delay(3000);
            Same("kit of the host, next day", hosts.Kit, Of(host).Kit);
            Same("kit of the guest, next day", guests.Kit, Of(guest).Kit);

            host.EndMatch();
            await Expect("both read the report", Both("report"), Meets);
            await Task.Delay(3000);
            (hosts, guests) = (Of(host), Of(guest));
            report.AtLeast("best wave of the host", hosts.BestWave, "", BossWave);
            report.AtLeast("best wave of the guest", guests.BestWave, "", BossWave);
            report.AtLeast("rank of who was new", guests.Rank, "", ExperiencedRank);
            await GoHome(host, guest);
            (host, guest) = await Meet();
            Same("record of the host in the end", hosts.Record, Of(host).Record);
            Same("record of the guest in the end", guests.Record, Of(guest).Record);
            await GoHome(host, guest);

            async Task<(CoopPlayer, CoopPlayer)> Meet()
            {
                var one = new CoopPlayer(hostCable, service.Port, owner: $"ANN|{ExperiencedRank}|{folder}/ann");
                var other = new CoopPlayer(guestCable, service.Port, await one.RoomCode, $"ZOE|1|{folder}/zoe");
                (host, guest) = (one, other);
                await Expect("both in one lobby", Both("menu with"), Meets);
                return (one, other);
            }

            Func<bool> Both(string state) => () => host.State.StartsWith(state, StringComparison.Ordinal) && guest.State.StartsWith(state, StringComparison.Ordinal);

            async Task Expect(string what, Func<bool> condition, double seconds)
            {
                var waits = Stopwatch.StartNew();
                while (!condition() && waits.Elapsed.TotalSeconds < seconds) await Task.Delay(100);
                report.AtMost($"{what} after", condition() ? waits.Elapsed.TotalSeconds : double.PositiveInfinity, "s", seconds);
                if (!condition()) Console.WriteLine($"  {host.State} {host.Has}\n    {host.LogOfSession}\n  {guest.State} {guest.Has}\n    {guest.LogOfSession}");
            }
        }

        Directory.Delete(folder, recursive: true);

        void Same<T>(string what, T was, T now)
        {
            report.AtMost($"{what}: differences", Equals(was, now) ? 0 : 1, "", 0);
            if (!Equals(was, now)) Console.WriteLine($"  {was}\n  {now}");
        }
    }

    private static Belongings Of(CoopPlayer player) => Belongings.Read(player.Has);

    private static async Task GoHome(params CoopPlayer[] players)
    {
        foreach (var player in players) await player.GoHome();
    }
}
