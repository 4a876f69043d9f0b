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
        ContentRoot.AddGame();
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
        Partner.EndAll();
        LoadHooks.Run(LoadPhase.StaticReset);
        GC.SuppressFinalize(this);
    }

    /// <summary>Holds a key, button or stick for a moment and lets go.</summary>
    protected static void Press(string control, float held = 0.05f, float after = 0.1f)
    {
        InputDevices.Feed(control, 1f);
        Loop.StepFor(held);
        InputDevices.Feed(control, 0f);
        Loop.StepFor(after);
    }

    protected static void Point(SceneObject element)
    {
        var rect = element.Get<UiRect>()!;
        var at = rect.ToScreen(rect.Size * 0.5f);
        Mouse.FeedMove(at, at - Mouse.Position);
        Loop.StepFor(0.05f);
    }

    protected static void Click(SceneObject element, float after = 0.1f)
    {
        Point(element);
        Press("mouse/leftButton", after: after);
    }

    private void Keep(LogLevel level, string line)
    {
        if (level == LogLevel.Error) Errors.Add(line);
    }
}
