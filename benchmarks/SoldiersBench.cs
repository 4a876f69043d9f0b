using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What it costs to show eighteen soldiers who walk, aim and shoot: movements, poses, feet on the ground, hands on guns, volumes to hit.</summary>
public sealed class SoldiersBench : Bench
{
    private const int Soldiers = 18;

    private static readonly EnemyRole[] Mix = [EnemyRole.Standard, EnemyRole.Rusher, EnemyRole.Flanker, EnemyRole.Marksman, EnemyRole.Armored, EnemyRole.Heavy, EnemyRole.Bastion, EnemyRole.Medic];

    public override string Name => "soldiers";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var ground = Primitives.Make("Ground", Primitives.Cube, new Material(), collider: true);
        ground.Transform.LocalScale = new Vector3(200f, 1f, 200f);
        ground.Transform.Position = new Vector3(0f, -0.5f, 0f);
        var loading = Stopwatch.GetTimestamp();
        SoldierModels.Prepare();
        GunShapes.Prepare();
        report.Row("made while a map loads", Stopwatch.GetElapsedTime(loading).TotalMilliseconds, "ms");
        var empty = Measure.Of(() => Loop.Step(1f / 60f), 200);

        // What loading has left behind would else be cleared away while one of them is made, and count as his.
        GC.Collect();
        var bodies = new SoldierBody[Soldiers];
        var longest = 0d;
        for (var i = 0; i < Soldiers; i++)
        {
            var start = Stopwatch.GetTimestamp();
            var soldier = new SceneObject("Soldier") { Layer = GameLayers.Enemy };
            soldier.Transform.Position = new Vector3(i % 6 * 3f, 0f, i / 6 * 3f);
            soldier.Add<Health>(health => health.team = Team.Enemies);
            soldier.Add<Combatant>();
            bodies[i] = soldier.Add<SoldierBody>();
            bodies[i].Preview = new SoldierBody.PreviewSignals { engaged = i % 3 != 0, aimPitch = i - 9f };
            bodies[i].Build(GameAssets.I!.Enemy(Mix[i % Mix.Length]));
            var took = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            if (i >= Mix.Length) longest = Math.Max(longest, took);
        }

        report.AtMost("one more of a kind", longest, "ms", 2);
        var frame = 0;
        var full = Measure.Of(() =>
        {
            frame++;
            for (var i = 0; i < Soldiers; i++)
            {
                // In circles, at the pace of a patrol up to that of a run; some fire.
                var at = bodies[i].Transform;
                at.Rotation = Look.Yaw(frame * 0.5f + i * 20f);
                at.Position += at.Forward * (i % 5 / 60f);
                if ((frame + i) % 12 == 0) bodies[i].Kick();
            }

            Loop.Step(1f / 60f);
        }, 200);
        report.AtMost($"{Soldiers} soldiers, a frame", full.Microseconds - empty.Microseconds, "us", 1000);
        report.AtMost("allocated a frame", full.Bytes - empty.Bytes, "bytes", 0);
    }
}
