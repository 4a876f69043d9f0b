/*
 * Drives a lamp's intensity and a tube's glow from one brightness level. Level derives it from
 * time, mode and seed alone, with a sine hash instead of a random generator, so no history is
 * kept. OnUpdate writes the result only when it differs enough from the last one written.
 */
namespace Quellor;

/// <summary>A tube lamp that hums, fails now and then, or struggles to start. Equal seeds flicker together, on every peer.</summary>
public sealed class AmbientFlicker : Component
{
    /// <summary>Smaller changes aren't seen.</summary>
    private const float Least = 0.008f;

    private float _base = 1f;
    /// <summary>
    /// Lies below what Level returns, so the first update writes.
    /// </summary>
    private float _last = -1f;

    public Mode mode;
    public Light? lamp;
    public Renderer? tube;

    /// <summary>Of the tube at full light.</summary>
    public Color emission = new(2.2f, 2.35f, 2.5f);

    public int seed = 1;

    public enum Mode { Hum, Faulty, Starter }

    protected override void OnCreated()
    {
        // Later writes scale this stored value, so dimming doesn't add up.
        if (lamp.Exists()) _base = lamp.Intensity;
    }

    protected override void OnUpdate()
    {
        var level = GameSettings.AvoidsFlashes ? 1f : Level(Clock.Time);
        if (Math.Abs(level - _last) < Least) return;
        _last = level;
        if (lamp.Exists()) (lamp.Intensity, lamp.Enabled) = (level * _base, level > 0.02f);
        if (tube.Exists()) tube.Override = tube.Override with { Glow = emission.Times(level) };
    }

    /// <summary>0 to 1.</summary>
    internal float Level(float time)
    {
        var hum = 0.97f + 0.03f * Hash(MathF.Floor(30f * time) + 17f * seed);
        if (mode == Mode.Starter)
        {
            var cycle = MathF.Floor(time / 37f);
            var since = time - 37f * cycle - (4f + 25f * Hash(11f * cycle + seed));
            // The attempt starts 4 to 29 s into the cycle and blinks 7 times a second: 0.1 s in,
            // the fraction is 0.7, so it is bright.
            return since is < 0f or >= 0.45f ? hum : Fraction(7f * since) < 0.5f ? 0.1f : 1f;
        }

        if (mode != Mode.Faulty) return hum;
        var turn = MathF.Floor(time / 11f);
        var at = time - 11f * turn;
        var fails = 1f + 6f * Hash(7f * turn + seed);
        // At the latest it recovers at 7 + 1.9 = 8.9 s, and the dim phase ends at 9.7 s, inside
        // the turn of 11 s.
        var recovers = fails + 0.5f + 1.4f * Hash(13f * turn + seed);
        if (at >= fails && at < recovers) return Hash(MathF.Floor(16f * time) + 3f * seed) > 0.45f ? 1f : 0.06f;
        return at >= recovers && at < recovers + 0.8f && Hash(5f * turn + seed) > 0.5f ? 0.55f : hum;
    }

    private static float Hash(float number) => Fraction(MathF.Sin(12.9898f * number) * 43_758.547f);

    private static float Fraction(float number) => number - MathF.Floor(number);
}
