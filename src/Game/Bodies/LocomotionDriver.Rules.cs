namespace Quellor;

/// <summary>What needs no body: chances, curves, the hand's way through a reload, and how steps sound.</summary>
public sealed partial class LocomotionDriver
{
    /// <summary>The seed of a body from its id in the session: every peer sees the same gait.</summary>
    public static uint Hash(ulong id)
    {
        unchecked
        {
            var x = 0x632be59bd9b4e019ul - id * 0x61c8864680b583ebul;
            x ^= x >> 29;
            x *= 0xbf58476d1ce4e5b9ul;
            return (uint)(x ^ (x >> 32));
        }
    }

    /// <summary>One of the numbers of a seed, from 0 up to 1.</summary>
    public static float Rnd(uint seed, int index)
    {
        unchecked
        {
            var x = seed * 747796405u - (uint)index * 1403630843u;
            x ^= x >> 16;
            x *= 2146121005u;
            x ^= x >> 15;
            x *= 0x846ca68bu;
            return ((x & 0xffffff) ^ (x >> 16)) / 16777216f;
        }
    }

    /// <summary>The ground speed at which a measured curve asks for this input.</summary>
    public static float GroundAt(Curve? curve, float input)
    {
        if (curve is not { Keys: { Count: >= 2 } keys }) return 0f;
        for (var i = 1; i < keys.Count; i++)
            if (keys[i].Value >= input) return Maths.Lerp(keys[i - 1].Time, keys[i].Time, Maths.InverseLerp(keys[i - 1].Value, keys[i].Value, input));
        return keys[^1].Time;
    }

    public static float Smooth(float x) => Maths.SmoothStep(0f, 1f, x);

    /// <summary>Share of a reload at which the empty magazine falls.</summary>
    public const float MagazineOut = 0.22f;

    /// <summary>
    /// Where the left hand is in a reload: from the fore-end to the magazine, with it down and to the pouch, back with a new one, a tap,
    /// and to the fore-end again.
    /// </summary>
    public static Vector3 ReloadHand(float t, Vector3 grip, Vector3 mag, Vector3 pouch, Vector3 gunUp)
    {
        var low = mag - gunUp * 0.1f;
        return t switch
        {
            < 0.12f => Between(grip, mag, 0f, 0.12f),
            < 0.22f => Between(mag, low, 0.12f, 0.22f),
            < 0.42f => Between(low, pouch, 0.22f, 0.42f),
            < 0.60f => Between(pouch, low, 0.42f, 0.60f),
            < 0.72f => Between(low, mag, 0.60f, 0.72f),
            < 0.84f => mag + gunUp * (0.015f * MathF.Sin(MathF.PI * (t - 0.72f) / 0.12f)),
            _ => Between(mag, grip, 0.84f, 1f),
        };
        Vector3 Between(Vector3 from, Vector3 to, float start, float end) => Vector3.Lerp(from, to, Smooth((t - start) / (end - start)));
    }

    /// <summary>A step of somebody else, on whatever is under the foot.</summary>
    public static void StepSound(Vector3 foot, float volume, bool running)
    {
        Physics.Ray(foot + Vector3.UnitY * 0.3f, -Vector3.UnitY, 0.8f, Combatant.EnvMask, out var ground);
        AudioPlayer.Play3D(SoundBank.Footstep(SurfaceLookup.Classify(ground.Collider), running), foot, volume, Dice.Effects.Range(0.9f, 1.1f), 22f);
        if (running && Dice.Effects.Chance(0.5f))
            AudioPlayer.Play3D(SoundBank.GearRattle(), foot + Vector3.UnitY * 1.1f, volume * 0.7f, Dice.Effects.Range(0.92f, 1.08f), 16f);
    }
}
