namespace Quellor.Benchmarks;

/// <summary>A headless frame of 10,000 objects, 2,000 of which have something to do.</summary>
public sealed class FrameBench : Bench
{
    public override string Name => "frame";

    public override void Run(Report report)
    {
        Loop.Begin();
        for (var i = 0; i < 10_000; i++)
        {
            var thing = new SceneObject("Thing");
            thing.Transform.Position = new Vector3(i % 100, 0f, i / 100);
            if (i % 5 == 0) thing.Add<Walker>();
        }

        var cost = Measure.Of(() => Loop.Step(1f / 60f), 200);
        report.Row("cost", cost.Calibrated, "x calibration");
        report.AtMost("time", cost.Microseconds, "us", 300);
        report.AtMost("allocated", cost.Bytes, "bytes", 0);
    }

    private sealed class Walker : Component
    {
        protected override void OnUpdate() => Transform.LocalPosition += new Vector3(0f, 0f, Clock.Delta);
    }
}
