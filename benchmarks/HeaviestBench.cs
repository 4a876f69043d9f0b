using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// The heaviest minute of the game on each map: the last wave with its bosses, a full squad, smoke, and whatever weather there is, played and drawn as on
/// a machine without a graphics processor. A whole frame counts, thinking and drawing. Slow frames are judged by the work of this thread, which makes whatever
/// wasn't made ready ahead: other programs don't change that much. Name a map to measure it alone.
/// </summary>
public sealed class HeaviestBench : Bench
{
    private const int Wave = 100, Seconds = 20;
    private const float Step = 1f / 60f;

    /// <summary>Pixels of the hidden window: as many as the game's, so that pictures needn't be stretched to it.</summary>
    private const int Wide = 1280, High = 720;

    /// <summary>Frames that are drawn one after another, as in the game: the first and the last wait for what others do meanwhile.</summary>
    private const int InRow = 16;

    /// <summary>Cores that other programs may take while the clock on the wall counts.</summary>
    private const double Quiet = 0.5d;

    /// <summary>Milliseconds: thirty pictures a second, which are the least, and what is felt as a jerk.</summary>
    private const double Steady = 1000d / 30d, Jerk = 50d;

    /// <summary>Sixty pictures a second, where the reference scene has as many as on eight quiet cores.</summary>
    private const double Smooth = 2.5d;

    public override string Name => "heaviest";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        using var window = new GlWindow("Bench", Wide, High, visible: false);
        Loop.Begin();
        var maps = MapCatalog.Available().Select(static map => map.sceneName).Where(map => Only is null || map == Only).ToArray();
        foreach (var map in maps)
        {
            // Whoever else uses the processor slows this machine for minutes: each map is held against the reference scene just before and after it.
            var before = ReferenceScene.Measure(window);
            var (frame, work, slowest) = Measure(report, window, map);
            var after = ReferenceScene.Measure(window);
            var (usual, usualWork) = ((before.Usual + after.Usual) / 2, (before.Work + after.Work) / 2);
            report.Row($"{map}: reference scene, frame", usual, "ms");
            report.AtMost($"{map}: a frame, of the reference scene's", frame / usual, "times", Smooth);
            report.Row($"{map}: its work, of the reference scene's", work / usualWork, "times");
            report.Row($"{map}: the slowest in fifty, of the same", slowest / usualWork, "times");
        }
    }

    /// <returns>Milliseconds of the usual frame by the clock on the wall, of this thread's work on it, and of its work on the slowest in fifty.</returns>
    private (double Frame, double Work, double Slowest) Measure(Report report, GlWindow window, string map)
    {
        Loop.Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Quality.MachineLevel = QualityLevel.Software;
        Options.MapDetail.Set(1);
        using var renderer = new GlRenderer(window.Gl);
        MatchBench.StartFight(map, Wave, Step);
        for (var i = 0; i < 60; i++) Draw(renderer, window);

        var (frames, works, thinks) = (new List<double>(), new List<double>(), new List<double>());
        var (triangles, calls, enemies) = (0L, 0L, 0L);
        var (neighbours, second, quiet) = (new Neighbours(), new List<double>(), new List<double>());
        renderer.Times.Enabled = false;
        var start = 0L;
        for (var i = 0; i < Seconds / Step; i++)
        {
            // Every frame is played, every fourth is looked at: some in a row, as each is finished while the next one is prepared.
            if (i % (InRow * 4) >= InRow)
            {
                Loop.Step(Step);
                continue;
            }

            if (i % (InRow * 4) == 0) start = Stopwatch.GetTimestamp();
            var before = WorkClock.WithCompiler;
            var thought = Draw(renderer, window);
            var worked = WorkClock.WithCompiler - before;
            if (worked > Jerk) Console.WriteLine($"  {map}, second {i * Step:0}: {thought:0} ms of thinking, {worked - thought:0} ms of drawing");
            if (i % (InRow * 4) == InRow - 1)
            {
                Show(renderer, window);
                frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds / InRow);
                second.Add(frames[^1]);
            }

            if (second.Count * InRow * 4 * Step >= 1f)
            {
                if (neighbours.Cores() < Quiet) quiet.AddRange(second);
                second.Clear();
            }

            works.Add(worked);
            thinks.Add(thought);
            triangles += renderer.Triangles;
            calls += renderer.DrawCalls;
            enemies += EnemyAI.Alive.Count;
        }

        report.Row($"{map}: frames that no other program slowed", quiet.Count * 100d / frames.Count, "%");
        if (quiet.Count > 0) frames = quiet;
        frames.Sort();
        works.Sort();
        thinks.Sort();
        report.Row($"{map}: enemies at once", enemies / (double)works.Count, "");
        report.Row($"{map}: thinking", thinks[thinks.Count / 2], "ms");
        report.Row($"{map}: a frame, by the clock on the wall", frames[frames.Count / 2], "ms");
        report.Row($"{map}: a frame, work of this thread", works[works.Count / 2], "ms");
        report.AtMost($"{map}: the same, of a hundred the second slowest", works[works.Count * 98 / 100], "ms", Steady);
        report.AtMost($"{map}: the same, the slowest", works[^1], "ms", Jerk);
        report.Row($"{map}: triangles", triangles / (double)works.Count, "");
        report.Row($"{map}: draw calls", calls / (double)works.Count, "");
        var (own, all) = (WorkClock.WithCompiler, Process.GetCurrentProcess().TotalProcessorTime);
        for (var i = 0; i < 60; i++) Draw(renderer, window);
        report.Row($"{map}: processor time of this thread", (WorkClock.WithCompiler - own) / 60, "ms");
        report.Row($"{map}: processor time of all cores", (Process.GetCurrentProcess().TotalProcessorTime - all).TotalMilliseconds / 60, "ms");
        renderer.Times.Enabled = true;
        renderer.Times.Clear();
        for (var i = 0; i < 60; i++) Draw(renderer, window);
        foreach (var (pass, time) in renderer.Times.Best) report.Row($"{map}, {pass}", time, "ms");
        renderer.Times.Enabled = false;
        // The finer ones take minutes without a graphics processor.
        if (map == (Only ?? MapCatalog.Available().First().sceneName)) CompareLevels(report, renderer, window, map);
        return (frames[frames.Count / 2], works[works.Count / 2], works[works.Count * 98 / 100]);
    }

    /// <summary>The same moment at every level, in turns. Work of all cores, as without a graphics processor they do everything.</summary>
    private static void CompareLevels(Report report, GlRenderer renderer, GlWindow window, string map)
    {
        // The finest two lie only a few hundredths apart: the quickest of many frames shows it, as other programs slow the rest.
        const int Turns = 6, Frames = 2;
        var levels = Enum.GetValues<QualityLevel>();
        var costs = new double[levels.Length];
        Array.Fill(costs, double.MaxValue);
        for (var turn = 0; turn < Turns; turn++)
        {
            foreach (var level in levels)
            {
                RenderQuality.Use(PictureQuality.Of(level));
                while (WarmUp.Step(100f) < 1f) { }
                // Maps of shadows and simpler meshes are made first.
                renderer.DrawFrame();
                renderer.DrawFrame();
                window.Gl.Finish();
                for (var i = 0; i < Frames; i++)
                {
                    var before = WorkClock.AllCores;
                    renderer.DrawFrame();
                    window.Gl.Finish();
                    costs[(int)level] = Math.Min(costs[(int)level], WorkClock.AllCores - before);
                }
            }
        }

        report.Row($"{map}: all cores at {levels[0]}", costs[0], "ms");
        for (var i = 1; i < levels.Length; i++) report.AtLeast($"{map}: {levels[i]}, of {levels[i - 1]}", costs[i] / costs[i - 1], "times", 1);
        RenderQuality.Use(Quality.Now.Picture);
    }

    /// <summary>From one picture in the window to the next, as the game has them: it thinks on while a picture is painted.</summary>
    /// <returns>Milliseconds of thinking.</returns>
    private static double Draw(GlRenderer renderer, GlWindow window)
    {
        renderer.DrawOnWindow(Wide, High, () => Show(renderer, window));
        window.Gl.Flush();
        var before = WorkClock.WithCompiler;
        Loop.Step(Step);
        return WorkClock.WithCompiler - before;
    }

    private static void Show(GlRenderer renderer, GlWindow window)
    {
        renderer.Complete();
        window.Gl.Finish();
    }
}
