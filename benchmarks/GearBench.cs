using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Mines and charges that stand about, and grenades in the air over the first map's yard.</summary>
public sealed class GearBench : Bench
{
    private const int Standing = 40, Flying = 10;
    private const float Frame = 1f / 60f;

    public override string Name => "gear";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var loaded = System.Diagnostics.Stopwatch.GetTimestamp();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Loop.Start("Zirodidez");
        report.Row("loading the map", System.Diagnostics.Stopwatch.GetElapsedTime(loaded).TotalMilliseconds, "ms");
        Scenes.FindFirst<GameSession>(includeInactive: true)!.Object.SetActive(false);
        Scenes.FindFirst<WaveDirector>(includeInactive: true)!.Object.SetActive(false);
        new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(eyes => eyes.Priority = 100).Transform.Position = new Vector3(0f, 1.7f, 0f);
        for (var i = 0; i < 300; i++) Loop.Step(Frame);

        // All are made and thrown once before, so that only frames are measured.
        Throw();
        for (var i = 0; i < 300; i++) Loop.Step(Frame);
        var (quiet, quietBytes) = (Few(), Allocated());
        for (var i = 0; i < Standing; i++)
        {
            var at = new Vector3(i % 8 * 2f - 8f, 0f, i / 8 * 2f - 5f);
            if (i % 2 == 0) ClaymoreVisual.Build($"Mine_{i}", at, Vector3.UnitZ, out _);
            else C4Charge.Spawn(i, at + Vector3.UnitY, Vector3.Zero);
        }

        for (var i = 0; i < 120; i++) Loop.Step(Frame);
        Throw();
        var busy = Few();
        report.AtMost("40 that stand and 10 that fly, more than a quiet frame", (busy.Microseconds - quiet.Microseconds) / 1000, "ms", 0.2);
        for (var i = 0; i < 300; i++) Loop.Step(Frame);
        Throw();
        report.AtMost("allocated by their frame", Allocated() - quietBytes, "bytes", 0);

        var points = new Vector3[128];
        var arc = Measure.Of(() => new ThrowFlight(ThrowForm.Grenade, new Vector3(0f, 1.6f, 0f), new Vector3(9f, 8f, 12f)).Foretell(ThrownGrenade.Fuse, points));
        report.AtMost("the arc of a throw", arc.Microseconds / 1000, "ms", 0.2);
        var sky = Measure.Of(() => SkyCheck.Covered(new Vector3(3f, 0f, 4f), 3f));
        report.AtMost("asking for open sky", sky.Microseconds, "us", 0.5);
    }

    /// <summary>Short enough that all are still in the air at its end.</summary>
    private static Cost Few() => Measure.Of(static () => Loop.Step(Frame), runs: 8, rounds: 8);

    /// <summary>By a frame, from the second one after a throw until the first of them goes off.</summary>
    private static double Allocated()
    {
        const int frames = 120;
        Loop.Step(Frame);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frames; i++) Loop.Step(Frame);
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
    }

    private static void Throw()
    {
        for (var i = 0; i < Flying; i++) ThrownGrenade.Spawn(i, new Vector3(i * 1.5f - 7f, 1.6f, -4f), new Vector3(0f, 11f, 6f), null);
    }
}
