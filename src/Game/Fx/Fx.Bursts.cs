/*
 * Gathers single shots into bursts and leaves smoke once the firing stops. NoteBurst takes each
 * shot and extends a matching entry in _bursts or adds one; StepBursts, run regularly, removes
 * those that have fallen silent and hands the long or heavy ones to Linger.
 */
namespace Quellor;

// Smoke that hangs where somebody kept firing.
public sealed partial class Fx
{
    private const int MostBursts = 16;

    /// <summary>Seconds without a shot after which a burst is over.</summary>
    private const float BurstEnds = 0.28f;

    /// <summary>Shots so close together in time and place are one burst.</summary>
    private const float SameBurst = 0.45f, SamePlace = 1.2f;

    private readonly List<Burst> _bursts = new(MostBursts);

    private readonly record struct Burst(Vector3 At, Vector3 Forward, float Last, float Smoke, int Shots, bool Own);

    /// <param name="own">Fired by whoever watches, whose view it mustn't cover.</param>
    private void NoteBurst(Vector3 at, Vector3 forward, float smoke, bool own)
    {
        if (!FxQuality.BurstSmoke) return;
        var oldest = 0;
        for (var i = 0; i < _bursts.Count; i++)
        {
            var burst = _bursts[i];
            if (burst.Own == own && Now - burst.Last < SameBurst && Vector3.DistanceSquared(at, burst.At) < SamePlace * SamePlace)
            {
                // Place and time move on with every shot, so a walking shooter stays in one burst
                // as long as each shot is within 1.2 m of the one before.
                _bursts[i] = new Burst(at, forward, Now, smoke, burst.Shots + 1, own);
                return;
            }

            if (burst.Last < _bursts[oldest].Last) oldest = i;
        }

        // When the list is full, the burst that has been silent longest is dropped without leaving
        // smoke.
        if (_bursts.Count == MostBursts) _bursts.RemoveAt(oldest);
        _bursts.Add(new Burst(at, forward, Now, smoke, 1, own));
    }

    private void StepBursts()
    {
        for (var i = _bursts.Count - 1; i >= 0; i--)
        {
            var burst = _bursts[i];
            if (Now - burst.Last < BurstEnds) continue;
            _bursts.RemoveAt(i);
            var isHeavy = burst.Smoke >= 1.5f;
            // One or two shots of a light gun leave nothing; a heavy one smokes after a single
            // shot.
            if (burst.Shots <= 2 && !isHeavy) continue;
            // Six shots give 0.5, ten or more give 1. A heavy gun adds 0.4, so density lies
            // between 0 and 1.4.
            Linger(burst, Math.Clamp((burst.Shots - 2) * 0.125f, 0f, 1f) + (isHeavy ? 0.4f : 0f));
        }
    }

    private void Linger(in Burst burst, float density)
    {
        // Others get three puffs at density 0 and up to seven at 1.4, before quality scales them;
        // one's own burst stays at two, and fainter.
        for (var puff = FxQuality.Scaled(burst.Own ? 2 : 3 + Maths.RoundToInt(3f * density), 1); puff > 0; puff--)
            _gunSmoke.Emit(
                burst.At + burst.Forward * Rand(0.1f, 0.5f) + Dice.Effects.InsideSphere() * 0.08f,
                Vector3.UnitY * Rand(0.2f, 0.45f) + burst.Forward * Rand(0.1f, 0.4f) + Dice.Effects.InsideSphere() * 0.08f,
                (0.8f + 0.6f * density) * Rand(0.22f, 0.36f), Rand(2.2f, 3.4f) * (burst.Own ? 1f : FxQuality.SmokeLife), SmokeColour((0.7f + 0.6f * density) * (burst.Own ? 0.07f : 0.16f)));
    }
}
