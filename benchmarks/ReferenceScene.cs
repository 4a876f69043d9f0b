using System.Diagnostics;

namespace Quellor.Benchmarks;

/// <summary>The light scene of the drawing benchmark, as a machine without a graphics processor gets it: a busy machine's times can be read against it.</summary>
internal static class ReferenceScene
{
    private const int Frames = 90;

    /// <returns>Milliseconds of the best frame and of the usual one, by the clock on the wall, and of this thread's work on the usual one.</returns>
    public static (double Best, double Usual, double Work) Measure(GlWindow window)
    {
        Loop.Begin();
        Quality.MachineLevel = QualityLevel.Software;
        using var renderer = new GlRenderer(window.Gl);
        var scene = new DrawScene(800, 15, 1_000, 8);
        Scenes.Define(scene.Name, () => scene);
        Scenes.LoadNow(scene.Name);
        var (frames, works) = (new double[Frames], new double[Frames]);
        for (var i = 0; i < Frames; i++)
        {
            Loop.Step(1f / 60f);
            var (start, before) = (Stopwatch.GetTimestamp(), WorkClock.WithCompiler);
            renderer.DrawFrame();
            window.Gl.Finish();
            (frames[i], works[i]) = (Stopwatch.GetElapsedTime(start).TotalMilliseconds, WorkClock.WithCompiler - before);
        }

        Array.Sort(frames);
        Array.Sort(works);
        return (frames[0], frames[Frames / 2], works[Frames / 2]);
    }
}
