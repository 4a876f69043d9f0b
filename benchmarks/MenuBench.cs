using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>A frame of the menu beside one of a match, both drawn as a machine without a graphics card gets them; and what a page costs that stands still.</summary>
public sealed class MenuBench : Bench
{
    private const int Width = 1280, Height = 720, Frames = 60;

    public override string Name => "menu";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        using var window = new GlWindow("Bench", 64, 64, visible: false);
        double match;
        Begin();
        // As in the game it is there first: models get their colours when they are made.
        using (var renderer = new GlRenderer(window.Gl))
        {
            GameSession.SquadInstead = [CompanionKind.Wren];
            Loop.Start("Zirodidez");
            Loop.StepFor(8f);
            WaveDirector.I!.StartWave(12);
            Loop.StepFor(12f);
            match = Frame(renderer, window);
        }

        report.Row("frame of a match", match, "ms");

        Begin();
        using (var renderer = new GlRenderer(window.Gl))
        {
            Scenes.LoadNow("MainMenu");
            Loop.StepFor(2f);
            Judge("first page", null);
            Judge("maps", static () => MenuScreen.Open<MapPage>());
            Judge("squad", static () => MenuScreen.Open<CompanionsPage>());
            report.AtMost("sidearms while their pictures come, the slowest frame to a match", Slowest(renderer, window) / match, "x", 1);

            void Judge(string name, Func<MenuScreen>? open)
            {
                var page = open?.Invoke();
                for (var i = 0; i < 100; i++) Draw(renderer, window);
                report.AtMost($"{name} while the choice moves, to a match", Frame(renderer, window, walks: true) / match, "x", 0.34);
                Draw(renderer, window);
                var canvas = MenuScreen.Top!.Object.GetInChildren<Canvas>()!;
                for (var i = 0; i < 60; i++) Draw(renderer, window);
                var (rebuilds, bytes) = (canvas.Rebuilds, GC.GetAllocatedBytesForCurrentThread());
                report.AtMost($"{name} that stands still, to a match", Frame(renderer, window) / match, "x", 0.05);
                report.AtMost($"{name}, put together anew meanwhile", canvas.Rebuilds - rebuilds, "", 0);
                report.AtMost($"{name}, allocated a frame", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (2 * Frames), "bytes", 400);
                page?.Close();
            }
        }

        // With a graphics card, and so drawn anew in each frame.
        Begin();
        Quality.MachineLevel = QualityLevel.Medium;
        GameSettings.SetCinematics(GameSettings.CinematicsFull);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(2f);
        using (var renderer = new GlRenderer(window.Gl))
        {
            MenuScreen.Open<CompanionsPage>();
            for (var i = 0; i < 60; i++) Draw(renderer, window);
            var with = Frame(renderer, window);
            Scenes.FindFirst<CompanionClip>()!.Object.SetActive(false);
            report.Row("a companion who moves on the squad page adds to a frame", with - Frame(renderer, window), "ms");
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

    /// <summary>Work of all processor cores, in milliseconds: without a graphics card they all draw, and what neighbours take doesn't count.</summary>
    /// <param name="walks">The choice goes down and up again, a step in every frame.</param>
    private static double Frame(GlRenderer renderer, GlWindow window, bool walks = false)
    {
        for (var i = 0; i < Frames; i++) Draw(renderer, window);
        var before = Process.GetCurrentProcess().TotalProcessorTime;
        for (var i = 0; i < Frames; i++)
        {
            if (walks) InputDevices.Tap(i % 2 == 0 ? "key/downArrow" : "key/upArrow");
            Draw(renderer, window);
        }

        return (Process.GetCurrentProcess().TotalProcessorTime - before).TotalMilliseconds / Frames;
    }

    private static double Slowest(GlRenderer renderer, GlWindow window)
    {
        var (page, slowest) = (MenuScreen.Open<SecondaryPage>(), 0d);
        // Its first frame turns the page, as that of any other does.
        Draw(renderer, window);
        for (var i = 0; i < 15; i++)
        {
            var before = Process.GetCurrentProcess().TotalProcessorTime;
            Draw(renderer, window);
            slowest = Math.Max(slowest, (Process.GetCurrentProcess().TotalProcessorTime - before).TotalMilliseconds);
        }

        page.Close();
        return slowest;
    }

    private static void Draw(GlRenderer renderer, GlWindow window)
    {
        Loop.Step(1f / 60f);
        renderer.DrawOnWindow(64, 64);
        window.Gl.Finish();
    }
}
