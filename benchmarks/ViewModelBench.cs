using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What the gun in the player's view costs each frame while it is fired as fast as it can.</summary>
public sealed class ViewModelBench : Bench
{
    private const float Frame = 1f / 60f;

    public override string Name => "viewmodel";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var view = new SceneObject("Hands").Add<WeaponViewModel>();
        var gun = new WeaponInstance(EnemyLoadout.W("Kestrel")!);
        view.Show(gun, 0.01f);
        var frame = 0;

        void Step()
        {
            view.Pose(Frame, frame / 120 % 2, new Vector2(0.3f, 0.1f), -1f);
            if (frame++ % 6 == 0) view.PlayFire(gun, 0f);
            Loop.Step(Frame);
        }

        var cost = Measure.Of(Step, 240);
        report.AtMost("a frame", cost.Microseconds, "us", 100);
        report.AtMost("allocated a frame", cost.Bytes, "bytes", 0);
    }
}
