namespace Quellor.Benchmarks;

/// <summary>
/// Whatever breaks between two players, and whenever: each ends in one outcome, within its seconds and with one dialog at most. Everybody has a process of his
/// own, with a cable that can be pulled.
/// </summary>
internal static class CoopCuts
{
    /// <summary>Seconds that a link holds out, and what may come on top: the relay is asked whether the host is still there.</summary>
    private const double Silence = 60, Slack = 20, SleepsFor = 65;

    /// <summary>Nothing may follow an outcome for so long.</summary>
    private const double Rests = 4;

    /// <summary>Until both are where a trial begins.</summary>
    private const double Meets = 150;

    private const string Lost = "CONNECTION LOST";

    private static readonly string[] Moments = ["menu", "loading", "fight", "report"];

    /// <param name="Ends">How both are afterwards, by the moment: see <see cref="CoopPlayer.State"/>; empty for whoever is gone.</param>
    private sealed record Cut(string Name, Action<Pair> Do, Func<string, (string Host, string Guest)> Ends);

    private sealed record Pair(Cable HostCable, Cable GuestCable, CoopPlayer Host, CoopPlayer Guest);

    private static readonly Cut[] Cuts =
    [
        new("guest's cable",   static two => two.GuestCable.Pull(),       static moment => (Alone(moment), GuestLost(moment))),
        new("host's cable",    static two => two.HostCable.Pull(),        static moment => (Alone(moment), GuestLost(moment))),
        new("relay",           static two => PullBoth(two, calls: false), static moment => (Alone(moment), GuestLost(moment))),
        new("service",         static two => PullBoth(two, calls: true),  static moment => (Together(moment), Together(moment))),
        new("guest is killed", static two => two.Guest.Kill(),            static moment => (Alone(moment), "")),
        new("host is killed",  static two => two.Host.Kill(),             static moment => ("", GuestLost(moment))),
        // Both wake up as they were, and hear one another at once. While a map loads, that is a matter of moments.
        new("both sleep",      static two => SleepBoth(two),              static moment => moment == "loading" ? ("fight", $"{Together(moment)}|{GuestLost(moment)}") : (Together(moment), Together(moment))),
    ];

    /// <param name="only">A moment, or null for all.</param>
    public static async Task Run(Report report, string? only)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-bench-").FullName;
        await using var service = await ServiceProcess.Start($"--Data={folder}/online.db");
        using var places = new SemaphoreSlim(Math.Max(1, Environment.ProcessorCount / 4));
        var number = 1;
        var trials = (from moment in Moments where only is null || only == moment from cut in Cuts select (moment, cut)).Select(async one =>
        {
            await places.WaitAsync();
            try
            {
                return (one.moment, one.cut.Name, Took: await Try(service.Port, one.cut, one.moment, Interlocked.Add(ref number, 2)));
            }
            finally
            {
                places.Release();
            }
        }).ToArray();
        foreach (var (moment, name, took) in await Task.WhenAll(trials))
        {
            report.AtMost($"{name}, {moment}: outcome after", took.Seconds, "s", Silence + Slack);
            if (took.Trouble.Length > 0) Console.WriteLine($"  {took.Trouble}");
        }

        Directory.Delete(folder, recursive: true);
    }

    private static string Together(string moment) => $"{After(moment)} with 0";

    private static string Alone(string moment) => $"{After(moment)} alone 0";

    /// <summary>By the time that anybody looks, the map is there.</summary>
    private static string After(string moment) => moment == "loading" ? "fight" : moment;

    /// <summary>The map or the report is still there behind the dialog, and the match isn't.</summary>
    private static string GuestLost(string moment) => moment switch
    {
        "menu" => $"menu alone 0 {Lost}",
        "report" => $"report alone 1 {Lost}",
        _ => $"map alone 1 {Lost}",
    };

    private static void PullBoth(Pair two, bool calls)
    {
        two.HostCable.Pull(calls, !calls);
        two.GuestCable.Pull(calls, !calls);
    }

    private static void SleepBoth(Pair two)
    {
        two.Host.Sleep();
        two.Guest.Sleep();
        Thread.Sleep(TimeSpan.FromSeconds(SleepsFor));
        two.Host.Wake();
        two.Guest.Wake();
    }

    private static async Task<(double Seconds, string Trouble)> Try(int port, Cut cut, string moment, int number)
    {
        using var hostCable = new Cable($"127.0.0.{number}", port);
        using var guestCable = new Cable($"127.0.0.{number + 1}", port);
        using var host = new CoopPlayer(hostCable, port);
        using var guest = new CoopPlayer(guestCable, port, await host.RoomCode);
        if (!await Both("menu with")) return Never("they never met");
        if (moment != "menu") host.LoadMap();
        // The host is on his map, and the guest still loads it or has just come.
        if (moment == "loading" && !await Until(() => !host.State.StartsWith("menu", StringComparison.Ordinal), Meets)) return Never("no map");
        if (moment is "fight" or "report" && !await Both("fight with")) return Never("no match");
        if (moment == "report") host.EndMatch();
        if (moment == "report" && !await Both("report")) return Never("no report");

        await Task.Run(() => cut.Do(new Pair(hostCable, guestCable, host, guest)));
        var (ofHost, ofGuest) = cut.Ends(moment);
        // Where nothing is to happen, that has to last.
        var nothing = ofHost == ofGuest;
        if (nothing) await Patience.For(cut.Name == "both sleep" ? Rests : Silence + Rests);
        var took = await Patience.Until(As, Silence + Slack);
        await Patience.For(Rests);
        return double.IsFinite(took) && As() ? (took, "") : Never($"not {ofHost} / {ofGuest}");

        Task<bool> Both(string state) => Until(() => host.State.StartsWith(state, StringComparison.Ordinal) && guest.State.StartsWith(state, StringComparison.Ordinal), Meets);

        (double, string) Never(string why) => (double.PositiveInfinity, $"{cut.Name}, {moment}: {host.State} / {guest.State}, {why}\n    {host.LogOfSession}\n  guest\n    {guest.LogOfSession}");

        bool As() => Fits(host.State, ofHost) && Fits(guest.State, ofGuest);
    }

    /// <param name="wanted">How his state begins; "|" stands between outcomes that are equally good.</param>
    private static bool Fits(string state, string wanted) => Array.Exists(wanted.Split('|'), one => state.StartsWith(one, StringComparison.Ordinal));

    private static async Task<bool> Until(Func<bool> condition, double seconds) => double.IsFinite(await Patience.Until(condition, seconds));
}
