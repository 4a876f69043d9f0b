/*
 * Times the renderer on three variants of one generated scene, in a hidden window. For each
 * variant, Measure sets the quality, loads the scene and warms it up. Then it draws the same
 * standing scene in separate runs: for the best frame and its allocations, for processor time, and
 * for the single passes. Limits are looser where the device draws in software.
 */
using System.Diagnostics;

namespace Quellor.Benchmarks;

/// <summary>
/// Pictures of 1280 x 720: a full scene and a light one, as a machine without a graphics processor gets it. Each pass is timed alone,
/// the frame as a whole.
/// </summary>
public sealed class DrawBench : Bench
{
    private const int Frames = 60;

    public override string Name => "draw";

    public override void Run(Report report)
    {
        using var window = new GlWindow("Bench", 64, 64, visible: false);
        var software = Device.DrawsInSoftware;
        Measure(report, window, "full", new DrawScene(2_000, 30, 5_000, 64), QualityLevel.Low, scale: 1f, software ? 40 : 16);
        Measure(report, window, "light", new DrawScene(800, 15, 1_000, 8), QualityLevel.Software, scale: 0.5f, software ? 16 : 8);
        // A goal of 0 means no limit: the frame time is only listed.
        Measure(report, window, "high quality", new DrawScene(2_000, 30, 5_000, 64), QualityLevel.High, scale: 1f, 0);
    }

    private static void Measure(Report report, GlWindow window, string name, DrawScene scene, QualityLevel level, float scale, double goal)
    {
        Loop.Begin();
        var quality = PictureQuality.Of(level) with { Scale = scale };
        // The larger shadow map hangs on the name "full", so renaming that variant would change
        // what it measures.
        RenderQuality.Use(name == "full" ? quality with { ShadowSize = 2048 } : quality);
        using var renderer = new GlRenderer(window.Gl);
        // All variants share the scene name "Draw", so each defines it anew right before loading.
        Scenes.Define(scene.Name, () => scene);
        Scenes.LoadNow(scene.Name);
        for (var i = 0; i < 30; i++) Frame();
        var best = double.MaxValue;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            renderer.DrawFrame();
            // Waits until the drawing is complete; without it the clock would cover little more
            // than handing over the commands.
            window.Gl.Finish();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        var cpu = Process.GetCurrentProcess().TotalProcessorTime;
        for (var i = 0; i < 100; i++) renderer.DrawFrame();
        window.Gl.Finish();
        report.Row($"{name}, processor time of all cores", (Process.GetCurrentProcess().TotalProcessorTime - cpu).TotalMilliseconds / 100, "ms");

        if (goal > 0) report.AtMost($"{name}, frame", best, "ms", goal);
        else report.Row($"{name}, frame", best, "ms");
        // Whole-number division: 59 bytes over all 60 frames still count as 0, 60 bytes as 1.
        report.AtMost($"{name}, allocated a frame", bytes / Frames, "bytes", 0);
        report.Row($"{name}, draw calls", renderer.DrawCalls, "");
        // Switched on only now, so that timing the passes adds nothing to the figures above.
        renderer.Times.Enabled = true;
        renderer.Times.Clear();
        for (var i = 0; i < Frames; i++) renderer.DrawFrame();
        foreach (var (pass, time) in renderer.Times.Best) report.Row($"{name}, {pass}", time, "ms");

        void Frame()
        {
            Loop.Step(1f / 60f);
            renderer.DrawFrame();
        }
    }
}
