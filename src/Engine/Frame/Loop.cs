using System.Diagnostics;

namespace Quellor.Engine;

/// <summary>The stations of a frame, in order. Engine modules and the game hang their work on them.</summary>
public enum FramePhase
{
    /// <summary>Window events become device states.</summary>
    Devices,

    /// <summary>Packets come in: calls and value changes, in the order sent, before any update sees the frame.</summary>
    NetworkIn,

    /// <summary>After the components' fixed steps; runs once for each of them.</summary>
    Physics,

    /// <summary>Before the components' updates.</summary>
    Input,

    /// <summary>After the components' updates and the due waits: navigation agents move.</summary>
    Navigation,

    /// <summary>Every animated body gets a full fresh pose.</summary>
    Animation,

    /// <summary>After the late updates and the deferred destruction: layout, canvases.</summary>
    BeforeDraw,

    Draw,

    /// <summary>After drawing: captures, counters.</summary>
    FrameEnd,

    /// <summary>Changed values leave, after the calls that were made.</summary>
    NetworkOut,

    /// <summary>Once, when the program ends and the components have been told.</summary>
    Quit,
}

/// <summary>
/// One frame after another, in a window or headless, always on one thread and always in this order.
/// </summary>
public static class Loop
{
    private static readonly List<(int Order, string Name, Action Run)>[] Stations =
        Enum.GetValues<FramePhase>().Select(_ => new List<(int, string, Action)>()).ToArray();

    private static readonly HashSet<string> Reported = [];

    /// <summary>Hangs work on a station. Lower orders run first. Register in a <see cref="LoadPhase.CodeLoaded"/> hook.</summary>
    public static void On(FramePhase phase, string name, Action run, int order = 0)
    {
        var station = Stations[(int)phase];
        station.RemoveAll(entry => entry.Name == name);
        var at = station.FindIndex(entry => entry.Order > order);
        station.Insert(at < 0 ? station.Count : at, (order, name, run));
    }

    public static void Off(FramePhase phase, string name) => Stations[(int)phase].RemoveAll(entry => entry.Name == name);

    /// <summary>
    /// Starts a run: clears static state and lets the code register what it has. Can be called again for a new run.
    /// Without a scene nothing else happens until <see cref="Start"/> or a scene load.
    /// </summary>
    public static void Begin(string? firstScene = null)
    {
        LoadHooks.Run(LoadPhase.StaticReset);
        SynchronizationContext.SetSynchronizationContext(Resumption.Context);
        LoadHooks.Run(LoadPhase.CodeLoaded);
        if (firstScene is not null) Start(firstScene);
    }

    /// <summary>The scene that a fresh program shows.</summary>
    public static string FirstScene { get; set; } = "";

    /// <summary>Runs the hooks around the first scene, and loads it.</summary>
    public static void Start(string? firstScene = null)
    {
        LoadHooks.Run(LoadPhase.BeforeFirstScene);
        if ((firstScene ?? FirstScene) is { Length: > 0 } name) Scenes.LoadNow(name);
        LoadHooks.Run(LoadPhase.AfterFirstScene);
    }

    /// <summary>Runs one frame that took this many seconds. Without a calendar time, the calendar moves by the same step.</summary>
    public static void Step(float realDelta, DateTime? utcNow = null)
    {
        if (!float.IsFinite(realDelta) || realDelta < 0f) realDelta = 0f;
        var began = Stopwatch.GetTimestamp();
        Scenes.Advance();
        Clock.Advance(realDelta, utcNow);
        Run(FramePhase.Devices);
        Run(FramePhase.NetworkIn);
        RunFixedSteps();
        Run(FramePhase.Input);
        Updates.Main.RunUpdates();
        Resumption.RunDue();
        Run(FramePhase.Navigation);
        Run(FramePhase.Animation);
        Updates.Main.RunLate();
        Destruction.RunDue();
        Run(FramePhase.BeforeDraw);
        var worked = Stopwatch.GetElapsedTime(began);
        Run(FramePhase.Draw);
        Run(FramePhase.FrameEnd);
        Run(FramePhase.NetworkOut);
        Tidying.EndFrame(worked);
    }

    /// <summary>Steps many frames of equal length; for tests and simulations.</summary>
    public static void StepFor(float seconds, float delta = 1f / 60f)
    {
        for (var left = (int)MathF.Round(seconds / delta); left > 0; left--) Step(delta);
    }

    /// <summary>Tells every component that the program goes to the background or comes back.</summary>
    public static void Pause(bool paused) => Scenes.Notify(Engine.Step.Pause, paused);

    public static void Focus(bool focused) => Scenes.Notify(Engine.Step.Focus, focused);

    /// <summary>Tells every component that the program ends. Everything still exists.</summary>
    public static void Quit()
    {
        Scenes.Notify(Engine.Step.Quit, true);
        Run(FramePhase.Quit);
    }

    private static void RunFixedSteps()
    {
        var frameDelta = Clock.Delta;
        while (Clock.TakeFixedStep())
        {
            Clock.Delta = Clock.FixedDelta;
            Updates.Main.RunFixed();
            Run(FramePhase.Physics);
        }

        Clock.Delta = frameDelta;
    }

    private static void Run(FramePhase phase)
    {
        var station = Stations[(int)phase];
        for (var i = 0; i < station.Count; i++)
        {
            try
            {
                station[i].Run();
            }
            catch (Exception fault)
            {
                if (Reported.Add(station[i].Name)) Log.Error($"[Loop] {station[i].Name} failed: {fault}");
            }
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        foreach (var station in Stations) station.Clear();
        Reported.Clear();
    }
}
