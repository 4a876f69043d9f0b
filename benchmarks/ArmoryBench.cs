using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>How long a player waits for the buy menu, the very first time and later, and what it costs while it stands open.</summary>
public sealed class ArmoryBench : Bench
{
    private const float Frame = 1f / 60f;

    public override string Name => "armory";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        using var window = new GlWindow("Bench", 64, 64, visible: false);
        using var renderer = new GlRenderer(window.Gl);
        Screen.Resize(1280, 720);
        Loop.Start("Zirodidez");
        for (var i = 0; i < 60; i++) Loop.Step(Frame);
        WaveDirector.I!.Enabled = false;
        foreach (var companion in Scenes.FindAll<CompanionAI>()) companion.NetworkObject!.Despawn();
        var player = PlayerCombat.Local!;
        Profile.AddXP(60_000);
        player.wallet!.SetMoney(2_150);
        renderer.DrawFrame();
        // As the loading screen does.
        while (WarmUp.Step(20f) < 1f) Loop.Step(Frame);
        renderer.DrawFrame();
        Loop.Step(Frame);
        // The first seconds of a match bring some news.
        for (var i = 0; i < 1800; i++) Loop.Step(Frame);
        foreach (var shelf in Interactable.All.OfType<Armory>().OrderBy(static shelf => shelf.kind).ToList())
        {
            player.motor!.Teleport(shelf.Transform.Position + shelf.Transform.Forward * 1.7f, Look.YawOf(-shelf.Transform.Forward));
            for (var i = 0; i < 60; i++) Loop.Step(Frame);
            var menu = ArmoryMenu.For(player);
            report.AtMost($"{shelf.kind}: opening, the first time", Open(menu, shelf), "ms", 5);
            report.AtMost($"{shelf.kind}: opening it again", Enumerable.Range(0, 20).Min(_ => Open(menu, shelf)), "ms", 2);
            for (var i = 0; i < 300; i++) Loop.Step(Frame);
            var open = Bytes();
            menu.Close();
            for (var i = 0; i < 60; i++) Loop.Step(Frame);
            report.AtMost($"{shelf.kind}: allocated while it stands", open - Bytes(), "bytes/frame", 0);
        }
    }

    private static double Open(ArmoryMenu menu, Armory shelf)
    {
        menu.Close();
        var start = WorkClock.WithCompiler;
        menu.Open(shelf);
        Canvas.UpdateAll();
        return WorkClock.WithCompiler - start;
    }

    /// <summary>A frame, in the quietest second of ten: now and then something happens on the map.</summary>
    private static double Bytes()
    {
        const int frames = 60;
        return Enumerable.Range(0, 10).Min(static _ =>
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < frames; i++) Loop.Step(Frame);
            return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
        });
    }
}
