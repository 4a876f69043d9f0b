using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>A frame of the menu beside one of a match, both drawn as a machine without a graphics card gets them; and what a page costs that stands still.</summary>
public sealed class MenuBench : Bench
{
    private const int Width = 1280, Height = 720, Frames = 40;

    public override string Name => "menu";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(MainMenu).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        using var window = new GlWindow("Bench", 64, 64, visible: false);
        Begin();
        GameSession.SquadInstead = [CompanionKind.Wren];
        Loop.Start("Zirodidez");
        Loop.StepFor(8f);
        WaveDirector.I!.StartWave(12);
        Loop.StepFor(12f);
        double match;
        using (var renderer = new GlRenderer(window.Gl)) match = Frame(renderer, window);
        report.Row("frame of a match", match, "ms");

        Begin();
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(2f);
        using (var renderer = new GlRenderer(window.Gl))
        {
            var hub = Frame(renderer, window);
            report.Row("frame of the first page", hub, "ms");
            report.AtMost("first page, to a match", hub / match, "x", 0.34);
            foreach (var (name, open) in ((string, Func<MenuScreen>)[])[("maps", static () => MenuScreen.Open<MapPage>()), ("squad", static () => MenuScreen.Open<SquadPage>())])
            {
                var page = open();
                Loop.StepFor(2f);
                report.AtMost($"{name}, to a match", Frame(renderer, window) / match, "x", 0.34);
                var canvas = page.Object.GetInChildren<Canvas>()!;
                var (rebuilds, bytes) = (canvas.Rebuilds, GC.GetAllocatedBytesForCurrentThread());
                for (var i = 0; i < 30; i++) Loop.Step(1f / 60f);
                report.AtMost($"{name}, drawn anew while it stands still", canvas.Rebuilds - rebuilds, "", 0);
                report.AtMost($"{name}, allocated a frame", (GC.GetAllocatedBytesForCurrentThread() - bytes) / 30, "bytes", 64);
                page.Close();
                Loop.StepFor(0.5f);
            }
        }

        static void Begin()
        {
            Loop.Begin();
            Screen.Resize(Width, Height);
            Quality.MachineLevel = QualityLevel.Software;
            GameSettings.SetCinematics(GameSettings.CinematicsOff);
            GameSettings.SetFirstRunDone();
        }
    }

    /// <summary>The least of many, as neighbours take their share.</summary>
    private static double Frame(GlRenderer renderer, GlWindow window)
    {
        var best = double.MaxValue;
        for (var i = 0; i < Frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            Loop.Step(1f / 60f);
            renderer.DrawFrame();
            window.Gl.Finish();
            if (i >= 10) best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        return best;
    }
}
