using System.Diagnostics;
using System.Runtime;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>The game that <see cref="FirstUseBench"/> starts: everything is used once.</summary>
internal sealed class FirstUses
{
    public const string Argument = "first-uses", Trial = "a trial of 6 ms";

    private const string Map = "Zirodidez";
    private const float Step = 1f / 30f, Seconds = 4f;

    /// <summary>How many frames of each kind before and after one are like it. Without a graphics processor shadows take turns, so that there are two kinds.</summary>
    private const int Around = 15, Kinds = 2;

    /// <summary>Frames from one key to the next: hands take their time.</summary>
    private const int Pause = 20;

    /// <summary>Share of the picture's pixels in each direction. They take time in every frame and tell nothing here.</summary>
    private const float Pixels = 0.1f;

    /// <summary>Bytes after which garbage is collected between two frames, before it would happen within one.</summary>
    private const long Garbage = 1 << 20;

    private readonly GlWindow _window = new("Bench", 64, 64, visible: false);
    private readonly Queue<string> _keys = new();
    private readonly string _only;
    private GlRenderer _renderer = null!;
    private long _allocated;
    private int _held;

    private FirstUses(string only) => _only = only;

    public static void Live(string only) => new FirstUses(only).Play();

    private void Play()
    {
        Compiled.Ahead(typeof(ContentRoot).Assembly);
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Quality.MachineLevel = QualityLevel.Software;
        _renderer = new GlRenderer(_window.Gl);
        Loop.Start("MainMenu");
        var picture = Quality.Now.Picture;
        // Things stay as detailed as they would be.
        RenderQuality.Use(picture with { Scale = Pixels, Detail = picture.Detail * picture.Scale / Pixels, OwnDetail = picture.OwnDetail * picture.Scale / Pixels });
        LoadingScreen.Begin(MapCatalog.ForScene(Map));
        Scenes.Load(Map);
        do Next(static () => { });
        while (LoadingScreen.Visible);
        Try("the first seconds of a match", static () => { });
        var player = PlayerCombat.Local!;
        Try("a wave's end", static () => WaveDirector.I!.CompleteWave(), before: Kill);

        WaveDirector.I!.Enabled = false;
        var gear = player.Object.Get<PlayerEquipment>()!;
        player.health!.Invulnerable.Hold(player);
        // A corner where little else is in view.
        player.motor!.Teleport(new Vector3(-45.4f, 0.1f, -20f), 180f);
        for (var i = 0; i < Seconds / Step; i++) Next(static () => { });

        var made = false;
        Try(Trial, () =>
        {
            for (var until = WorkClock.WithCompiler + 6d; !made && WorkClock.WithCompiler < until;) { }
            made = true;
        });
        Try("grenade", () => ThrownGrenade.Spawn(1_000, Eye(), Ahead() * 9f + Vector3.UnitY * 3f, null));
        Try("rocket", () => gear.OwnerLaunchRocket(Eye(), Ahead() * RocketProjectile.Speed, Eye()));
        Try("sentry", () =>
        {
            gear.AddSentries(1);
            Press("key/3", "mouse/leftButton");
        });
        var boss = GameAssets.I!.Enemy(EnemyRole.MinigunBrute);
        var scaling = ScalingTuning.ForWave(10, WaveModifier.None, false, EnemyRole.MinigunBrute);
        Try("boss", () => EnemyPool.Spawn(boss, player.Transform.Position + Ahead() * 14f, Look.Yaw(0f), scaling, EnemyVariant.None));
        EnemyPool.DespawnAll();
        Try("flashbang", () => ThrownGrenade.SpawnFlash(2_000, Eye(), Ahead() * 9f + Vector3.UnitY * 3f, null));
        Try("charge", () =>
        {
            gear.AddC4(1);
            Press("key/j");
        });
        Try("claymore", () =>
        {
            gear.AddClaymores(1);
            Press("key/h", "mouse/leftButton");
        });
        foreach (var kind in (ReadOnlySpan<SupportKind>)[SupportKind.AirStrike, SupportKind.CarePackage, SupportKind.GuidedMissile])
            Try(kind.ToString(), () =>
            {
                gear.ClearSupportSlot();
                gear.TryGiveSupport(kind);
                Press("key/4");
            }, seconds: 9f);
        // It opens the last map of all: a newcomer may get there within a match.
        Try("promotion", static () => PromotionHud.Enqueue(new PromotionHud.Promotion(89, 90, UnlockKinds.InfoAt(90))), seconds: 7f);

        // A wave isn't over before somebody was shot, and what that paid is on the display by then.
        void Kill()
        {
            WaveDirector.I!.StartWave(1);
            var foe = EnemyPool.Spawn(EnemyRole.Standard, player.Transform.Position + Ahead() * 9f)!;
            foe.Health!.ApplyDamage(new DamageInfo { amount = 1_000f, direction = Ahead(), attacker = player.Object, attackerTeam = Team.Players, kind = DamageKind.Bullet, weapon = player.Current!.data });
        }

        Vector3 Eye() => player.Transform.Position + Vector3.UnitY * 1.6f + Ahead() * 0.5f;

        Vector3 Ahead() => player.Transform.Forward.Flat().Direction();
    }

    /// <param name="before">Makes ready for it a second earlier, which isn't measured.</param>
    private void Try(string what, Action use, float seconds = Seconds, Action? before = null)
    {
        if (!what.Contains(_only, StringComparison.OrdinalIgnoreCase)) return;
        var frames = Use(use, seconds, before);
        var excess = Excesses(frames);
        if (excess.Max() > FirstUseBench.Felt)
        {
            // What takes as long the next two times isn't made, but done each time.
            var (second, third) = (Excesses(Use(use, seconds, before)), Excesses(Use(use, seconds, before)));
            for (var i = 0; i < excess.Length; i++)
                if (Math.Min(second[i], third[i]) is > FirstUse.Chance and var again) excess[i] -= again;
        }

        Console.WriteLine(new FirstUse(what, [.. frames.Select((frame, at) => new UseFrame(at * Step, excess[at], frame.Thinking, frame.Drawing))]));
    }

    private List<(double Thinking, double Drawing)> Use(Action use, float seconds, Action? before)
    {
        if (before is not null)
        {
            Next(before);
            for (var left = 1f; left > 0f; left -= Step) Next(static () => { });
        }

        var frames = new List<(double Thinking, double Drawing)> { Next(use) };
        while (frames.Count < seconds / Step) frames.Add(Next(static () => { }));
        return frames;
    }

    /// <summary>What each frame takes longer than usual: than the quickest of those around it do.</summary>
    private static double[] Excesses(List<(double Thinking, double Drawing)> frames)
    {
        var works = frames.ConvertAll(static frame => frame.Thinking + frame.Drawing);
        return [.. works.Select((work, at) =>
        {
            var near = works.Where((_, i) => i != at && (i - at) % Kinds == 0 && Math.Abs(i - at) <= Around * Kinds).Order().ToArray();
            return work - near[near.Length / 10];
        })];
    }

    /// <summary>One frame, in milliseconds of this thread's work.</summary>
    private (double Thinking, double Drawing) Next(Action use)
    {
        HandleKeys();
        if (GC.GetAllocatedBytesForCurrentThread() - _allocated > Garbage)
        {
            GC.Collect(0);
            _allocated = GC.GetAllocatedBytesForCurrentThread();
        }

        var (began, wall, compiled) = (WorkClock.WithoutNewMemory, Stopwatch.GetTimestamp(), JitInfo.GetCompilationTime(currentThread: true));
        use();
        Loop.Step(Step);
        var thought = WorkClock.WithoutNewMemory;
        // What still had to be compiled counts by the clock on the wall, and this thread may have waited meanwhile: it has worked no longer than this.
        var rest = Stopwatch.GetElapsedTime(wall) - (JitInfo.GetCompilationTime(currentThread: true) - compiled);
        _renderer.DrawOnWindow(64, 64);
        _window.Gl.Finish();
        return (Math.Min(thought - began, rest.TotalMilliseconds), WorkClock.WithoutNewMemory - thought);
    }

    /// <summary>One after the other, from the next frame on.</summary>
    private void Press(params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys) _keys.Enqueue(key);
    }

    /// <summary>Holds a key for two frames.</summary>
    private void HandleKeys()
    {
        if (_keys.Count == 0) return;
        if (_held == 0) InputDevices.Feed(_keys.Peek(), 1f);
        if (_held == 2) InputDevices.ReleaseAll();
        if (++_held < Pause) return;
        _keys.Dequeue();
        _held = 0;
    }
}
