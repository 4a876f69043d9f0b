using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// A player with a process of his own, who meets the other one at a real service. He does as his standard input says, and tells twice a second how he is.
/// </summary>
internal sealed class CoopPlayer : IDisposable
{
    public const string Argument = "coop-player", Map = "Zirodidez";

    private const string Load = "load", End = "end", Home = "home", Code = "code ", Is = "is ", Holds = "has ", Logged = "log ";

    private readonly Process _process;
    private readonly TaskCompletionSource<string> _code = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly List<string> _log = [];
    private volatile string _state = "", _has = "";

    /// <param name="at">The way to the service.</param>
    /// <param name="code">Of the room to join; none opens one. Or how he finds the other: see <see cref="CoopMeets"/>.</param>
    /// <param name="owner">Whose game it is: see <see cref="CoopFriend"/>. None is somebody without files.</param>
    public CoopPlayer(Cable at, int port, string code = "-", string owner = "")
    {
        _process = Process.Start(new ProcessStartInfo("dotnet", [typeof(CoopPlayer).Assembly.Location, Argument, at.Address, $"{port}", code, owner])
        {
            RedirectStandardOutput = true, RedirectStandardInput = true,
        })!;
        _ = Listen();
    }

    public Task<string> RoomCode => _code.Task;

    /// <summary>"menu", "map", "fight" or "report"; "with" or "alone"; how many dialogs there were, and what the last one or the lobby says.</summary>
    public string State => _state;

    /// <summary>What a <see cref="CoopFriend"/> is and has.</summary>
    public string Has => _has;

    /// <summary>What he has noted of the session.</summary>
    public string LogOfSession
    {
        get
        {
            lock (_log) return string.Join("\n    ", _log);
        }
    }

    public void LoadMap() => Say(Load);

    public void EndMatch() => Say(End);

    public void Say(string order) => _process.StandardInput.WriteLine(order);

    /// <summary>Ends the game as one does, with all that is written then.</summary>
    public async Task GoHome()
    {
        Say(Home);
        await Task.WhenAny(_process.WaitForExitAsync(), Task.Delay(TimeSpan.FromSeconds(30)));
        if (!_process.HasExited) _process.Kill();
    }

    public void Kill() => _process.Kill();

    /// <summary>As a machine whose lid is closed.</summary>
    public void Sleep() => Signal("STOP");

    public void Wake() => Signal("CONT");

    public void Dispose()
    {
        if (!_process.HasExited) _process.Kill();
        _process.Dispose();
    }

    /// <summary>In the process of the player.</summary>
    public static void Live(string address, int port, string code, string owner)
    {
        var friend = CoopFriend.Opens(owner);
        Log.ToConsole = false;
        Log.Written += static (level, text) =>
        {
            if (level == LogLevel.Error || text.StartsWith("[Net", StringComparison.Ordinal)) Console.WriteLine($"{Logged}{DateTime.UtcNow:mm:ss} {text.ReplaceLineEndings(" ")}");
        };
        ContentRoot.AddGame();
        Loop.Begin();
        CoopOnline.LanAllowed = false;
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Quellor.Online.Use(RealServices.Make(new ServicePlace(new ServiceAddress(address, port))));
        Loop.Start("MainMenu");
        friend?.Begins();
        var session = NetSession.Ensure();
        var meets = CoopMeets.Begins(code);
        Task going = meets ? Task.CompletedTask : code == "-" ? session.HostOnline() : session.JoinOnline(code);
        var orders = new System.Collections.Concurrent.ConcurrentQueue<string>();
        _ = Task.Run(() =>
        {
            while (Console.ReadLine() is { } order) orders.Enqueue(order);
            // Whoever started him is gone.
            orders.Enqueue(Home);
        });
        var (told, dialogs, wasOpen, tellAt) = (false, 0, false, 0.0);
        var watch = Stopwatch.StartNew();
        for (var last = TimeSpan.Zero; ;)
        {
            Thread.Sleep(15);
            var now = watch.Elapsed;
            if (friend is null) Loop.Step((float)(now - last).TotalSeconds, DateTime.UtcNow);
            else friend.Lives((float)(now - last).TotalSeconds);
            last = now;
            var mine = meets ? SocialFriends.I.MyFriendCode : session.HostRoomCode;
            if (!told && going.IsCompleted && mine.Length > 0) Console.WriteLine(Code + mine);
            told |= going.IsCompleted && (code != "-" && !meets || mine.Length > 0);
            // Who got no room presses the button again.
            if (!told && code == "-" && going.IsCompleted) going = session.HostOnline();
            if (orders.TryDequeue(out var order) && friend?.Obeys(order) != true)
            {
                if (order == Home) break;
                Obey(order);
            }

            // Nobody plays here, and yet the match shall last.
            foreach (var player in GameSession.I.Live()?.players ?? []) player.health.Live()?.Invulnerable.Hold(orders);
            dialogs += ConfirmDialog.IsOpen && !wasOpen ? 1 : 0;
            wasOpen = ConfirmDialog.IsOpen;
            if (now.TotalSeconds < tellAt) continue;
            tellAt = now.TotalSeconds + 0.5;
            CoopMeets.Act(code);
            friend?.Acts();
            if (friend is not null) Console.WriteLine($"{Holds}{CoopFriend.Tells()}");
            Console.WriteLine($"{Is}{Place()} {(Net.HasRemotePeers || NetworkManager.Current is { IsServer: false, IsConnectedClient: true } ? "with" : "alone")} {dialogs} {Reads(session)}");
        }

        Loop.Quit();
        RealServices.Finish();
        Preferences.Close();
        DataFolder.Release();
    }

    private static void Obey(string order)
    {
        if (order == Load) NetSession.I!.LoadMatch(Map);
        else GameSession.I!.ServerEndRun();
    }

    private static string Place() => !NetSession.InMatch ? "menu" : GameSession.I.Live() is not { } match ? "map" : match.IsDecided ? "report" : PlayerCombat.Local.Exists() ? "fight" : "map";

    private static string Reads(NetSession session) =>
        ConfirmDialog.IsOpen ? Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text : NetSession.InMatch ? "-" : session.Status;

    private async Task Listen()
    {
        while (await _process.StandardOutput.ReadLineAsync() is { } line)
        {
            if (line.StartsWith(Code, StringComparison.Ordinal)) _code.TrySetResult(line[Code.Length..]);
            else if (line.StartsWith(Is, StringComparison.Ordinal)) _state = line[Is.Length..];
            else if (line.StartsWith(Holds, StringComparison.Ordinal)) _has = line[Holds.Length..];
            else if (line.StartsWith(Logged, StringComparison.Ordinal))
                lock (_log) _log.Add(line[Logged.Length..]);
        }

        _code.TrySetException(new InvalidOperationException("A player ended before he had a room."));
    }

    private void Signal(string name)
    {
        using var kill = Process.Start("kill", [$"-{name}", $"{_process.Id}"])!;
        kill.WaitForExit();
    }
}
