using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// One view of the port, or of the map that is named, in the heaviest minute: drawn again and again at 1280 x 720 as on a machine without a graphics
/// processor. The processor time of all cores counts, which other programs hardly change.
/// </summary>
public sealed class ViewBench : Bench
{
    private const int Wave = 100, Frames = 60;
    private const float Step = 1f / 60f, Yaw = 62f;

    private const string Port = "Zirodidez";

    /// <summary>In the port's yard, turned towards the hall.</summary>
    private static readonly Vector3 From = new(-25f, 0.1f, -9f);

    public override string Name => "view";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        using var window = new GlWindow("Bench", 64, 64, visible: false);
        Loop.Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Quality.MachineLevel = QualityLevel.Software;
        using var renderer = new GlRenderer(window.Gl);
        var map = Only ?? Port;
        var player = MatchBench.StartFight(map, Wave, Step);
        player.Object.Get<ClimbingPlayer>()!.Enabled = false;
        // Elsewhere, wherever the fight has led, looking north.
        if (map == Port) player.motor!.Teleport(From, Yaw);
        else player.motor!.Teleport(player.Transform.Position, 0f);
        Loop.StepFor(0.1f, Step);
        renderer.DrawFrame();

        report.Row("enemies", EnemyAI.Alive.Count, "");
        report.Row("a frame, all cores", Cost(renderer, window), "ms");
        report.Row("triangles", renderer.Triangles, "");
        report.Row("draw calls", renderer.DrawCalls, "");
        renderer.Times.Clock = static () => WorkClock.AllCores;
        renderer.Times.Enabled = true;
        Cost(renderer, window);
        foreach (var (pass, time) in renderer.Times.Best) report.Row($"{pass}, all cores", time, "ms");
    }

    private static double Cost(GlRenderer renderer, GlWindow window)
    {
        window.Gl.Finish();
        var before = WorkClock.AllCores;
        for (var i = 0; i < Frames; i++) renderer.DrawFrame();
        window.Gl.Finish();
        return (WorkClock.AllCores - before) / Frames;
    }
}
