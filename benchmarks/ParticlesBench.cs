/*
 * Fills 27 particle systems and one of snow before the clock starts, then times advancing them all
 * together. Fill gives each system its limit and its particles; the timed part only moves them and
 * may not allocate.
 */
namespace Quellor.Benchmarks;

/// <summary>A busy fight in a snowstorm: 4,200 particles in 27 systems and 2,600 flakes, moved by one frame.</summary>
public sealed class ParticlesBench : Bench
{
    public override string Name => "particles";

    public override void Run(Report report)
    {
        Loop.Begin();
        var dice = new Dice(6);
        var systems = new List<Particles>();
        // 27 times 156 are 4,212 particles. All systems draw from the same dice, so another count
        // here also changes what the later ones get.
        for (var i = 0; i < 27; i++) systems.Add(Fill(new SceneObject("Effect").Add<Particles>(), 156, dice));
        var snow = Fill(new SceneObject("Snow").Add<Particles>(), 2_600, dice);
        (snow.Noise, snow.Drift, snow.Gravity) = (0.4f, (new Vector3(1f, -1.5f, 0f), new Vector3(2f, -1f, 0.5f)), 0f);
        var moved = Measure.Of(() =>
        {
            foreach (var system in systems) system.Advance(1e-4f);
            snow.Advance(1e-4f);
        }, 50);
        report.Row("4,200 particles and 2,600 flakes", moved.Microseconds, "us");
        report.AtMost("the same, in calibration loops", moved.Calibrated, "x", 60);
        report.AtMost("allocated", moved.Bytes, "bytes", 0);
    }

    /// <summary>
    /// Max is set to the count before the first Emit, so there is room for every particle. The snow
    /// replaces the gravity given here afterwards.
    /// </summary>
    private static Particles Fill(Particles particles, int count, Dice dice)
    {
        (particles.Max, particles.Gravity, particles.Drag) = (count, 0.5f, 1f);
        for (var i = 0; i < count; i++) particles.Emit(dice.InsideSphere() * 10f, dice.OnSphere(), 0.1f, 1e6f, Color.White);
        return particles;
    }
}
