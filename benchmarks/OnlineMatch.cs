/*
 * Plays a match between two child processes and takes the service between them away for a while.
 * Run is the parent: it starts the service, the host and the guest, and follows both players by
 * marker words on their standard output. Live is the child: it steps the game loop itself, hosts
 * or joins, lets a scripted player fight and prints those words. The markers, their order and the
 * order of the four final numbers must agree between Live, Run and Judge.
 */
using System.Diagnostics;
using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// Host and guest, a process each, meet by a code and play through the relay. The service is killed and started again meanwhile; the match goes on.
/// </summary>
internal static class OnlineMatch
{
    public const string Argument = "online-match";

    /// <summary>
    /// Hear returns what follows the marker, so the blank at the end of two of them keeps the value
    /// free of a leading one.
    /// </summary>
    private const string Map = "Zirodidez", Code = "code ", Plays = "plays", Told = "told ";

    /// <summary>What is left after the kill is longer than the silence after which a link counts as broken.</summary>
    private const int Seconds = 80, KillAt = 8;

    public static async Task Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("quellor-bench-").FullName;
        await using var service = await ServiceProcess.Start($"--Data={folder}/online.db");
        using var host = Play(service, "host");
        var code = await Hear(host, Code);
        using var guest = Play(service, code);
        // The host says this only after a guest has connected, so the guest has to be started
        // before. The time to the kill begins once both are playing.
        await Hear(host, Plays);
        await Hear(guest, Plays);
        await Task.Delay(TimeSpan.FromSeconds(KillAt));
        var away = Stopwatch.StartNew();
        service.Kill();
        await Task.Delay(3000);
        await service.Restart();
        report.Row("the service was away for", away.Elapsed.TotalSeconds, "s");
        var (ofHost, ofGuest) = (await Hear(host, Told), await Hear(guest, Told));
        Judge(report, "host", ofHost);
        Judge(report, "guest", ofGuest);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>In the process of a player: "host", or the code to join.</summary>
    public static void Live(int port, string role)
    {
        // Standard output is what Hear reads, and a log line that began like a marker would be
        // taken for one.
        Log.ToConsole = false;
        var errors = 0;
        // Listening starts before the content is loaded, so errors from loading count as well.
        Log.Written += (level, _) => errors += level == LogLevel.Error ? 1 : 0;
        ContentRoot.AddGame();
        Loop.Begin();
        // Nobody gets around the relay.
        CoopOnline.LanAllowed = false;
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Quellor.Online.Use(RealServices.Make(new ServicePlace(new ServiceAddress("127.0.0.1", port))));
        Scenes.LoadNow("MainMenu");
        var session = NetSession.Ensure();
        if (role == "host")
        {
            var hosting = session.HostOnline();
            // Waiting goes through Until because this thread also drives the game; a plain wait
            // would stop the loop.
            Until(() => hosting.IsCompleted, 30);
            Console.WriteLine(Code + hosting.Result);
            Until(() => Net.HasRemotePeers, 60);
            Until(() => false, 1);
            session.LoadMatch(Map);
        }
        else
        {
            var joining = session.JoinOnline(role);
            Until(() => joining.IsCompleted, 30);
        }

        // Only the host calls LoadMatch. The guest comes here straight after joining and waits for
        // the map to become active.
        Until(() => Scenes.Active.Name == Map && PlayerCombat.Local.Exists(), 60);
        PlayerCombat.Local!.Object.Add<ScriptedPlayer>();
        Console.WriteLine(Plays);
        var (silence, shots) = (0f, 0);
        for (var end = Clock.RealTime + Seconds; Clock.RealTime < end && NetworkManager.Current is { IsListening: true } network;)
        {
            Until(() => false, 0.5);
            // Only the server shortens the break, to 5 s, so that more of the limited time is
            // spent in waves.
            if (Net.IsServer && WaveDirector.I.Live() is { Phase: WavePhase.Intermission, IntermissionTimeLeft: > 5f } director) director.ServerSetBreak(5f);
            // Any contact sets this back to 0, so only a gap that lasts to the end is told: three
            // seconds away and back again give 0. The host looks for peers, the guest also at its
            // own connection.
            silence = Net.HasRemotePeers || !Net.IsServer && network.IsConnectedClient ? 0f : silence + 0.5f;
            // While there is no living player or script to ask, the last known count stays.
            shots = PlayerCombat.Local.Live()?.Object.Get<ScriptedPlayer>()?.Shots ?? shots;
        }

        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{Told}{silence} {shots} {errors} {WaveDirector.I.Live()?.CurrentWave ?? 0}"));
        Console.Out.Flush();
        // The other may still be counting.
        Until(() => false, 5);
    }

    private static void Judge(Report report, string who, string told)
    {
        // The order is silence, shots, errors, wave: "0 37 0 2" means in contact at the end, 37
        // shots, no errors and the second wave.
        var numbers = told.Split(' ').Select(each => double.Parse(each, CultureInfo.InvariantCulture)).ToArray();
        report.AtMost($"match: {who} without the other at its end", numbers[0], "s", 0);
        report.AtLeast($"match: shots of the {who}", numbers[1], "", 1);
        report.AtMost($"match: errors of the {who}", numbers[2], "", 0);
        report.AtLeast($"match: wave of the {who}", numbers[3], "", 1);
    }

    /// <summary>
    /// Runs this same assembly again. The arguments after the first are the port and the role that
    /// Live takes.
    /// </summary>
    private static Process Play(ServiceProcess service, string role) =>
        Process.Start(new ProcessStartInfo("dotnet", [typeof(OnlineMatch).Assembly.Location, Argument, $"{service.Port}", role]) { RedirectStandardOutput = true })!;

    private static async Task<string> Hear(Process player, string word)
    {
        // Lines before the marker are read and dropped, so markers must be asked for in the order
        // in which they are printed. The end of the output means that the player has ended, and
        // throws.
        while (await player.StandardOutput.ReadLineAsync() is { } line)
            if (line.StartsWith(word, StringComparison.Ordinal)) return line[word.Length..];
        throw new InvalidOperationException($"A player ended without \"{word}\".");
    }

    /// <summary>In real time, as sockets live in it.</summary>
    private static void Until(Func<bool> condition, double seconds)
    {
        var watch = Stopwatch.StartNew();
        // Each step gets the real time since the last one, sleep and work included. It returns in
        // the same way whether the condition came true or the time ran out.
        for (var last = TimeSpan.Zero; watch.Elapsed.TotalSeconds < seconds && !condition();)
        {
            Thread.Sleep(10);
            var now = watch.Elapsed;
            Loop.Step((float)(now - last).TotalSeconds);
            last = now;
        }
    }
}
