// The engine keeps its state in statics, as one process runs one game.
[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Quellor.Engine.Tests;

/// <summary>A fresh headless run for each test; what is logged as an error is kept for the test to look at.</summary>
public abstract class EngineTest : IDisposable
{
    protected EngineTest()
    {
        Log.ToConsole = false;
        Log.Written += Keep;
        LoadHooks.AddAssembly(typeof(EngineTest).Assembly);
        Loop.Begin();
    }

    protected List<string> Errors { get; } = [];

    public virtual void Dispose()
    {
        Log.Written -= Keep;
        Partner.EndAll();
        LoadHooks.Run(LoadPhase.StaticReset);
        GC.SuppressFinalize(this);
    }

    private void Keep(LogLevel level, string line)
    {
        if (level == LogLevel.Error) Errors.Add(line);
    }
}
