using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// The first grenade, rocket, sentry and boss of a match, and whatever else a player throws, plants and calls, against the next two of each: what is made
/// when it is first used should be ready behind the loading picture. The slowest frame counts, in this thread's work without what the machine takes to hand out memory.
/// </summary>
public sealed class FirstUseBench : Bench
{
    private const float Step = 1f / 60f, Seconds = 4f;
    private const int Uses = 3;

    /// <summary>Milliseconds that a first use may take longer than later ones.</summary>
    private const double Felt = 5d;

    public override string Name => "first";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        using var window = new GlWindow("Bench", 64, 64, visible: false);
        Loop.Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Quality.MachineLevel = QualityLevel.Software;
        using var renderer = new GlRenderer(window.Gl);
        Loop.Start("MainMenu");
        Arrive(renderer, window, report);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        var gear = player.Object.Get<PlayerEquipment>()!;
        player.health!.Invulnerable.Hold(player);
        player.motor!.Teleport(new Vector3(-25f, 0.1f, -9f), 62f);
        Play(renderer, window);

        Compare("grenade", i => ThrownGrenade.Spawn(1_000 + i, Eye(player), Ahead(player) * 9f + Vector3.UnitY * 3f, null));
        Compare("rocket", _ => gear.OwnerLaunchRocket(Eye(player), Ahead(player) * RocketProjectile.Speed, Eye(player)));
        Compare("sentry", _ =>
        {
            gear.AddSentries(1);
            Press("key/3");
            Press("mouse/leftButton");
        });
        var boss = GameAssets.I!.Enemy(EnemyRole.MinigunBrute);
        var scaling = ScalingTuning.ForWave(10, WaveModifier.None, false, EnemyRole.MinigunBrute);
        Compare("boss", i => EnemyPool.Spawn(boss, player.Transform.Position + Ahead(player) * (14f + i * 3f), Look.Yaw(242f), scaling, EnemyVariant.None));

        Compare("flashbang", i => ThrownGrenade.SpawnFlash(2_000 + i, Eye(player), Ahead(player) * 9f + Vector3.UnitY * 3f, null));
        Compare("charge", _ =>
        {
            gear.AddC4(1);
            Press("key/j");
        });
        Compare("claymore", _ =>
        {
            gear.AddClaymores(1);
            Press("key/h");
            Press("mouse/leftButton");
        });
        foreach (var kind in (ReadOnlySpan<SupportKind>)[SupportKind.AirStrike, SupportKind.CarePackage, SupportKind.GuidedMissile])
            Compare(kind.ToString(), _ =>
            {
                gear.ClearSupportSlot();
                gear.TryGiveSupport(kind);
                Press("key/4");
            }, seconds: 9f);
        // Each opens a map, the last one of all first: a newcomer may get there within a match.
        Compare("promotion", static i => PromotionHud.Enqueue(new PromotionHud.Promotion(89 - 40 * i, 90 - 40 * i, UnlockKinds.InfoAt(90 - 40 * i))), seconds: 7f);

        void Compare(string what, Action<int> use, float seconds = Seconds)
        {
            if (Only is not null && !what.Contains(Only, StringComparison.OrdinalIgnoreCase)) return;
            var slowest = new Slowest[Uses];
            for (var i = 0; i < Uses; i++)
            {
                var (work, all) = (WorkClock.WithoutNewMemory, WorkClock.WithCompiler);
                use(i);
                var (made, madeAll) = (WorkClock.WithoutNewMemory - work, WorkClock.WithCompiler - all);
                slowest[i] = Play(renderer, window, made, madeAll, seconds);
            }

            Console.WriteLine($"  {what}, second {slowest[0].At:0.00}: {slowest[0].Thinking:0} ms of thinking, {slowest[0].Work - slowest[0].Thinking:0} ms of drawing");
            report.Row($"{what}: slowest frame of the first", slowest[0].Work, "ms");
            var later = (Work: slowest[1..].Max(static use => use.Work), WithCompiler: slowest[1..].Max(static use => use.WithCompiler));
            report.Row($"{what}: of the next two", later.Work, "ms");
            report.AtMost($"{what}: the first takes longer by", slowest[0].Work - later.Work, "ms", Felt);
            report.Row($"{what}: with code that is compiled in play", slowest[0].WithCompiler - later.WithCompiler, "ms");
        }
    }

    /// <summary>Into the match as players come there. What the first pictures need should have been made behind the loading picture too.</summary>
    private void Arrive(GlRenderer renderer, GlWindow window, Report report)
    {
        const string map = "Zirodidez";
        LoadingScreen.Begin(MapCatalog.ForScene(map));
        Scenes.Load(map);
        do Play(renderer, window, seconds: Step);
        while (LoadingScreen.Visible);
        var (first, later) = (Play(renderer, window, seconds: 2f), Play(renderer, window, seconds: 2f));
        report.AtMost("the first seconds of a match take longer by", first.Work - later.Work, "ms", Felt);
        report.Row("the first seconds: with code that is compiled in play", first.WithCompiler - later.WithCompiler, "ms");
    }

    /// <param name="At">Seconds after its use.</param>
    /// <param name="WithCompiler">Of the slowest frame when code that is made in play counts.</param>
    private readonly record struct Slowest(double Work, double Thinking, float At, double WithCompiler);

    /// <param name="made">Milliseconds that went into the first frame already.</param>
    private static Slowest Play(GlRenderer renderer, GlWindow window, double made = 0d, double madeAll = 0d, float seconds = Seconds)
    {
        var slowest = default(Slowest);
        for (var time = 0f; time < seconds; time += Step)
        {
            var (work, all) = (WorkClock.WithoutNewMemory, WorkClock.WithCompiler);
            Loop.Step(Step);
            var thinking = made + WorkClock.WithoutNewMemory - work;
            renderer.DrawOnWindow(64, 64);
            window.Gl.Finish();
            var whole = made + WorkClock.WithoutNewMemory - work;
            if (whole > slowest.Work) slowest = slowest with { Work = whole, Thinking = thinking, At = time };
            slowest = slowest with { WithCompiler = Math.Max(slowest.WithCompiler, madeAll + WorkClock.WithCompiler - all) };
            (made, madeAll) = (0d, 0d);
        }

        return slowest;
    }

    private static Vector3 Eye(PlayerCombat player) => player.Transform.Position + Vector3.UnitY * 1.6f + Ahead(player) * 0.5f;

    private static Vector3 Ahead(PlayerCombat player) => player.Transform.Forward.Flat().Direction();

    private static void Press(string key)
    {
        InputDevices.Feed(key, 1f);
        Loop.Step(Step);
        Loop.Step(Step);
        InputDevices.ReleaseAll();
        Loop.Step(Step);
    }
}
