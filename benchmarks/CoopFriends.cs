using System.Globalization;

namespace Quellor.Benchmarks;

/// <summary>
/// Two friends on two machines, one of rank 5 and one quite new. They meet by a code, lose the line while a reward waits, fight on past the first boss, and go
/// home. Another day they go on with the same run and end it. Each has files of his own, and everything of theirs has to be there each time.
/// </summary>
internal sealed class CoopFriends : IDisposable
{
    private const int ExperiencedRank = 5;

    /// <summary>Seconds.</summary>
    private const double Meets = 150, LinkHoldsOut = 80, AWave = 120;

    /// <summary>Until what the one has is on the other's machine, too.</summary>
    private const double Settles = 3;

    private readonly Report _report;
    private readonly string _folder;
    private readonly int _port;
    private readonly Cable _hostCable, _guestCable;
    private CoopPlayer _host = null!, _guest = null!;

    private CoopFriends(Report report, string folder, int port)
    {
        (_report, _folder, _port) = (report, folder, port);
        (_hostCable, _guestCable) = (new Cable("127.0.0.111", port), new Cable("127.0.0.112", port));
    }

    private Belongings Host => Belongings.Read(_host.Has);

    private Belongings Guest => Belongings.Read(_guest.Has);

    public static async Task Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-bench-").FullName;
        await using (var service = await ServiceProcess.Start($"--Data={folder}/online.db"))
        {
            using var friends = new CoopFriends(report, folder, service.Port);
            try
            {
                await friends.PlayPastTheBoss();
                await friends.GoOnAnotherDay();
            }
            catch (TimeoutException)
            {
                // It is in the report, and what would come behind it means nothing.
            }
        }

        Directory.Delete(folder, recursive: true);
    }

    public void Dispose()
    {
        _host?.Dispose();
        _guest?.Dispose();
        _hostCable.Dispose();
        _guestCable.Dispose();
    }

    private async Task PlayPastTheBoss()
    {
        await Meet();
        _host.LoadMap();
        await Expect("both fight", () => Both("fight with"), Meets);
        await Expect("the guest may choose a reward", () => Guest is { Cleared: CoopFriend.LineLostAfter, Offered: > 0 }, CoopFriend.LineLostAfter * AWave);
        Same("names", (Host.Name, Host.Friend), (Guest.Friend, Guest.Name));

        var before = Guest;
        _guestCable.Pull();
        await Expect("he hears that the line is lost", () => _guest.State.StartsWith("map alone 1 CONNECTION LOST", StringComparison.Ordinal), LinkHoldsOut);
        _guestCable.Plug();
        _guest.Say(CoopFriend.Rejoin);
        await Expect("he is back", () => Both("fight with"), Meets);
        await Expect("his reward still waits", () => Guest.Offered > 0, 20);
        Same("kit after the line was lost", before.Kit, Guest.Kit);

        _host.Say(CoopFriend.GoOn);
        await Expect("both are past the first boss", () => (Host.Cleared, Guest.Cleared) == (CoopFriend.BossWave, CoopFriend.BossWave), (CoopFriend.BossWave - CoopFriend.LineLostAfter) * AWave);
        await Patience.For(Settles);
    }

    private async Task GoOnAnotherDay()
    {
        var (host, guest) = (Host, Guest);
        await GoHome();
        await Meet();
        // For a guest, the run is over when he goes home, and the wave that he has reached is his.
        Same("records, next day", (host.Record, (guest with { BestWave = CoopFriend.BossWave }).Record), (Host.Record, Guest.Record));
        _host.Say(CoopFriend.Resume);
        await Expect("both go on", () => Both("fight with") && Guest.Cleared == CoopFriend.BossWave, Meets);
        await Patience.For(Settles);
        Same("kits, next day", (host.Kit, guest.Kit), (Host.Kit, Guest.Kit));

        _host.EndMatch();
        await Expect("both read the report", () => Both("report"), Meets);
        await Patience.For(Settles);
        (host, guest) = (Host, Guest);
        _report.AtLeast("best wave of both", Math.Min(host.BestWave, guest.BestWave), "", CoopFriend.BossWave);
        _report.AtLeast("rank of who was new", guest.Rank, "", ExperiencedRank);
        await GoHome();
        await Meet();
        Same("records in the end", (host.Record, guest.Record), (Host.Record, Guest.Record));
        await GoHome();
    }

    private async Task Meet()
    {
        _host = new CoopPlayer(_hostCable, _port, owner: $"ANN|{ExperiencedRank}|{_folder}/ann");
        await Expect("the host has a room", () => _host.RoomCode.IsCompleted, Meets);
        _guest = new CoopPlayer(_guestCable, _port, await _host.RoomCode, $"ZOE|1|{_folder}/zoe");
        await Expect("both in one lobby", () => Both("menu with"), Meets);
    }

    private async Task GoHome()
    {
        await _host.GoHome();
        await _guest.GoHome();
    }

    private bool Both(string state) => _host.State.StartsWith(state, StringComparison.Ordinal) && _guest.State.StartsWith(state, StringComparison.Ordinal);

    private async Task Expect(string what, Func<bool> condition, double seconds)
    {
        var after = await Patience.Until(condition, seconds);
        _report.AtMost($"{what} after", after, "s", seconds);
        if (double.IsFinite(after)) return;
        Console.WriteLine($"  {_host.State} {_host.Has}\n    {_host.LogOfSession}\n  {_guest.State} {_guest.Has}\n    {_guest.LogOfSession}");
        throw new TimeoutException(what);
    }

    private void Same<T>(string what, T before, T now)
    {
        _report.AtMost($"{what}: differences", Equals(before, now) ? 0 : 1, "", 0);
        if (!Equals(before, now)) Console.WriteLine($"  {before}\n  {now}");
    }

    /// <summary>What somebody is and has, as his own game shows it.</summary>
    private sealed record Belongings(string Name, string Friend, int Rank, int Xp, int Kills, int BestWave, int Runs, int Cleared, int Money, string Guns, int Offered)
    {
        /// <summary>His for good.</summary>
        public (string, int, int, int, int) Record => (Name, Xp, Kills, BestWave, Runs);

        public (int, string, int) Kit => (Money, Guns, Cleared);

        public static Belongings Read(string told)
        {
            var parts = told.Split('|');
            return new Belongings(parts[0], parts[1], At(2), At(3), At(4), At(5), At(6), At(7), At(8), parts[9], At(10));

            int At(int index) => int.Parse(parts[index], CultureInfo.InvariantCulture);
        }
    }
}
