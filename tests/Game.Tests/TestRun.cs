using Quellor.Content;

// The engine keeps its state in statics, as one process runs one game.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Quellor.Game.Tests;

/// <summary>A fresh headless run of the whole game for each test. What it logs as an error is kept.</summary>
public abstract class GameTest : IDisposable
{
    protected GameTest()
    {
        Log.ToConsole = false;
        Log.Written += Keep;
        LoadHooks.AddAssembly(typeof(NetSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        // Who tests something else plays alone, and nobody tells him stories.
        GameSession.SquadInstead = [];
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        GameSettings.SetFirstRunDone();
        FireModeChoice.MarkAsked();
    }

    protected List<string> Errors { get; } = [];

    public virtual void Dispose()
    {
        Log.Written -= Keep;
        LoadHooks.Run(LoadPhase.StaticReset);
        GC.SuppressFinalize(this);
    }

    private void Keep(LogLevel level, string line)
    {
        if (level == LogLevel.Error) Errors.Add(line);
    }
}
