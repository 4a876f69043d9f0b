using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What the maps cost: loading with their navigation mesh, and a picture of the yard against the drawing benchmark's full scene.</summary>
public sealed class MapBench : Bench
{
    private const int Frames = 40;

    public override string Name => "maps";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(NetSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        using var window = new GlWindow("Bench", 64, 64, visible: false);
        var reference = Measure(report, window, new DrawScene(2_000, 30, 5_000, 64), "reference");
        //                                                       looks from                     towards
        foreach (var (view, from, to) in new (Shot, Vector3, Vector3)[]
                 {
                     (new ZirodidezViews(), new Vector3(-24f, 1.7f, -6f), new Vector3(0f, 2.2f, 6f)),
                     (new RedlineViews(),   new Vector3(-16f, 1.7f, 16f), new Vector3(14f, 2.2f, 2f)),
                     (new DustlineViews(),  new Vector3(-40f, 2.2f, 4.8f), new Vector3(12f, 2.2f, 5f)),
                     (new RimeyardViews(),  new Vector3(-47f, 3f, -2.5f), new Vector3(20f, 2f, 1f)),
                 }) report.AtMost($"{view.Name}, frame of the reference scene", Measure(report, window, view, view.Name, from, to) / reference, "times", 1.0);
    }

    private static double Measure(Report report, GlWindow window, SceneDefinition scene, string name, Vector3 from = default, Vector3 to = default)
    {
        Loop.Begin();
        RenderQuality.Use(QualityLevel.Low);
        using var renderer = new GlRenderer(window.Gl);
        Scenes.Define(scene.Name, () => scene);
        // What is made ready while the old scene is still shown doesn't count.
        foreach (var _ in scene.Prepare()) { }
        var start = Stopwatch.GetTimestamp();
        Scenes.LoadNow(scene.Name);
        report.AtMost($"{name}, load", Stopwatch.GetElapsedTime(start).TotalSeconds, "s", 2);
        if (Camera.Main is { } eyes && scene is Shot)
        {
            eyes.Transform.Position = from;
            eyes.Transform.LookAt(to);
        }

        for (var i = 0; i < 30; i++)
        {
            Loop.Step(1f / 60f);
            renderer.DrawFrame();
        }

        var best = double.MaxValue;
        for (var i = 0; i < Frames; i++)
        {
            start = Stopwatch.GetTimestamp();
            renderer.DrawFrame();
            window.Gl.Finish();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        report.Row($"{name}, frame", best, "ms");
        report.Row($"{name}, draw calls", renderer.DrawCalls, "");
        return best;
    }
}
