using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// What the maps cost: loading with their navigation mesh, and pictures with all their weather, from the holdout and from places where
/// snipers stand, in four directions each. Counted is the time of all cores, which a busy neighbour changes least.
/// <c>./bench maps Nightweir</c> holds one map against the port, where one sees the most sky. What the heaviest minute may cost is for <c>./bench heaviest</c>.
/// </summary>
public sealed class MapBench : Bench
{
    private const int Frames = 5, Rounds = 2;

    /// <summary>No map may fall far behind the others.</summary>
    private const double Dearest = 1.3;

    public override string Name => "maps";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        using var window = new GlWindow("Bench", 64, 64, visible: false);
        MapViews[] maps = [.. MapCatalog.All.Where(map => Only is null || Only == map.sceneName || map.id == MapCatalog.DefaultId).Select(ViewsOf).OfType<MapViews>()];
        var (costs, loads, port) = (new double[maps.Length], new double[maps.Length], 0d);
        Array.Fill(costs, double.MaxValue);
        // In turns, and each held against the port of its own round: whatever slows the machine for a while, or a program that has run for long, slows both.
        for (var round = 0; round < Rounds; round++)
            for (var i = 0; i < maps.Length; i++)
            {
                var (load, cost) = Measure(window, maps[i]);
                // Only the first load has to find the ground; later ones remember it.
                if (round == 0) loads[i] = load;
                if (i == 0) port = cost;
                costs[i] = Math.Min(costs[i], i == 0 ? cost : cost / port);
            }

        for (var i = 0; i < maps.Length; i++)
        {
            report.AtMost($"{maps[i].Name}, load", loads[i], "s", 2);
            if (i == 0) report.Row($"{maps[i].Name}, processor time a frame", costs[i], "ms");
            else report.AtMost($"{maps[i].Name}, frame of the port", costs[i], "times", Dearest);
        }
    }

    /// <summary>Null for a map that nobody has built yet.</summary>
    private static MapViews? ViewsOf(MapInfo map) => typeof(MapViews).Assembly.GetType($"{typeof(MapViews).Namespace}.{map.sceneName}Views") is { } views ? (MapViews)Activator.CreateInstance(views)! : null;

    private static (double Load, double Frame) Measure(GlWindow window, MapViews view)
    {
        Loop.Begin();
        Quality.MachineLevel = QualityLevel.Low;
        using var renderer = new GlRenderer(window.Gl);
        Scenes.Define(view.Name, () => view);
        // What is made ready while the old scene is still shown doesn't count.
        foreach (var _ in view.Prepare()) { }
        var start = Stopwatch.GetTimestamp();
        Scenes.LoadNow(view.Name);
        var load = Stopwatch.GetElapsedTime(start).TotalSeconds;
        Options.MapDetail.Set(3);
        for (var i = 0; i < 60; i++) Frame(1f / 30f);

        var (cost, pictures) = (TimeSpan.Zero, 0);
        foreach (var place in Places(view.MapName))
            for (var yaw = 45f; yaw < 360f; yaw += 90f)
            {
                Camera.Main!.Transform.SetPose(place, Look.Yaw(yaw));
                for (var i = 0; i < 3; i++) Frame(1f / 60f);
                window.Gl.Finish();
                var before = Process.GetCurrentProcess().TotalProcessorTime;
                for (var i = 0; i < Frames; i++) Frame(1f / 60f);
                window.Gl.Finish();
                cost += Process.GetCurrentProcess().TotalProcessorTime - before;
                pictures += Frames;
            }

        return (load, cost.TotalMilliseconds / pictures);

        void Frame(float seconds)
        {
            Loop.Step(seconds);
            renderer.DrawFrame();
        }
    }

    private static IEnumerable<Vector3> Places(string map)
    {
        const float Eyes = 1.6f;
        yield return Scenes.FindObject("PlayerSpawn_0")!.Transform.Position + Vector3.UnitY * Eyes;
        var perches = SniperPerches.For(map);
        for (var i = 0; i + 2 < perches.Length; i += 6) yield return new Vector3(perches[i], perches[i + 1] + Eyes, perches[i + 2]);
    }
}
