using Quellor.Content;

namespace Quellor.Desktop.Tests;

/// <summary>A player's home folder, in which the game finds and keeps his files.</summary>
internal sealed class Home : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("quellor-home-").FullName;

    /// <summary>Elsewhere the system itself says where the player's files are, and they would be those of whoever tests.</summary>
    public Home() => Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux lets a game have a home of its own, and a window without a screen.");

    private string Data => At("Quellor");

    public string At(string name) => Path.Combine(_folder, name);

    /// <summary>Somebody who has played before.</summary>
    public void Prepare(string name, int rank, string service)
    {
        var own = SynchronizationContext.Current;
        Log.ToConsole = false;
        ContentRoot.AddGame();
        Preferences.Open(Directory.CreateDirectory(Data).FullName);
        Loop.Begin();
        GameSettings.SetCallsign(name);
        GameSettings.SetFirstRunDone();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Profile.AddXP(Profile.XpForRank(rank));
        Profile.Save();
        ServicePlace.Chosen = ServiceAddress.Parse(service);
        Preferences.Close();
        // No frames run here, in which the test would go on.
        SynchronizationContext.SetSynchronizationContext(own);
    }

    /// <summary>Starts the game in a window without a screen, and plays an evening until its window is closed.</summary>
    public async Task Play(string evening, string code = "")
    {
        using var game = new RunningProgram("Desktop", "Quellor.dll", [], ("DOTNET_STARTUP_HOOKS", typeof(StartupHook).Assembly.Location),
            ("HOME", _folder), ("XDG_DATA_HOME", _folder), ("SDL_VIDEO_DRIVER", "offscreen"), (PlayerAtKeys.EveningVariable, evening), (Evenings.CodeVariable, code),
            // He reads what is on the screen, wherever his machine stands.
            ("LC_ALL", "en_US.UTF-8"),
            // Others test beside it.
            ("LP_NUM_THREADS", "1"));
        await game.Ended();
        var log = await File.ReadAllLinesAsync(Path.Combine(Data, "log.txt"));
        Assert.NotEmpty(log);
        Assert.DoesNotContain(log, static line => line.Contains($" {LogLevel.Error}: ", StringComparison.Ordinal));
    }

    public void Dispose() => Directory.Delete(_folder, recursive: true);
}
