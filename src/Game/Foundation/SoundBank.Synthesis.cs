/*
 * Computes short sounds from sines and filtered noise. Synth and SynthGun look in a cache, build
 * the variants at the first request, and return one of them at random. Build maps an effect to
 * recipes; GunShot, Click, Tone, Chord and Noise each pass Make a function that fills a buffer
 * sample by sample. Make supplies that buffer and a noise source seeded from the clip's name, then
 * has the result normalised to the wanted peak. Footstep, for one, ends here when no recording is
 * found.
 */
namespace Quellor;

/// <summary>Plain voices made in code, so that everything sounds without a single recording.</summary>
public static partial class SoundBank
{
    /// <summary>Samples a second of every synthesised clip.</summary>
    public const int Rate = 44_100;

    /// <summary>
    /// Mixed with the hash of each clip's name in Make, so changing it alters every clip that uses
    /// noise.
    /// </summary>
    private const int Seed = 1234;

    private static readonly Dictionary<Sfx, SoundClip[]> SynthClips = [];
    /// <summary>
    /// A weapon's name, pitch, body, decay and pellets are read when its clips are built;
    /// afterwards the kept clips are used.
    /// </summary>
    private static readonly Dictionary<WeaponData, SoundClip[]> GunClips = [];

    /// <summary>A synthesised clip of an effect, never a recording.</summary>
    public static SoundClip Synth(Sfx effect)
    {
        if (!SynthClips.TryGetValue(effect, out var clips)) SynthClips[effect] = clips = Build(effect);
        return clips[Dice.Effects.Range(0, clips.Length)];
    }

    /// <summary>A synthesised shot of a weapon; it has three, a little apart in pitch.</summary>
    public static SoundClip SynthGun(WeaponData? weapon)
    {
        // Without a weapon there is nothing to shape a shot from, and null can't be a dictionary
        // key.
        if (weapon is null) return Synth(Sfx.EnemyShot);
        if (!GunClips.TryGetValue(weapon, out var clips))
        {
            clips = new SoundClip[3];
            // The pitch factors are 0.965, 1 and 1.035. The index is also part of the name, so
            // each variant gets different noise.
            for (var i = 0; i < clips.Length; i++)
                clips[i] = GunShot($"{weapon.Name}{i}", weapon.soundPitch * (1f + (i - 1) * 0.035f), weapon.soundBody, weapon.soundDecay, weapon.pellets > 1);
            GunClips[weapon] = clips;
        }

        return clips[Dice.Effects.Range(0, clips.Length)];
    }

    /// <summary>
    /// Each array needs at least one clip, because Synth picks an index from it. The names seed the
    /// noise: the four steps differ by name as well as by numbers.
    /// </summary>
    internal static SoundClip[] Build(Sfx effect) => effect switch
    {
        Sfx.HitMarker      => [Click("hit", 2400f, 0.05f, 0.35f, 0.5f)],
        Sfx.HeadshotMarker => [Click("head", 3400f, 0.08f, 0.2f, 0.6f)],
        Sfx.KillMarker     => [Tone("kill", 1400f, 900f, 0.12f, 0.45f)],
        Sfx.DryFire        => [Click("dry", 900f, 0.05f, 0.7f, 0.5f)],
        Sfx.MagOut         => [Click("magout", 380f, 0.09f, 0.75f, 0.6f)],
        Sfx.MagIn          => [Click("magin", 520f, 0.11f, 0.65f, 0.75f)],
        Sfx.BoltRack       => [Click("bolt", 700f, 0.14f, 0.8f, 0.75f), Click("bolt2", 760f, 0.13f, 0.8f, 0.75f)],
        Sfx.ShellIn        => [Click("shell", 620f, 0.08f, 0.6f, 0.6f), Click("shell2", 660f, 0.08f, 0.6f, 0.6f)],
        Sfx.WeaponSwap     => [Click("swap", 300f, 0.16f, 0.85f, 0.55f)],
        Sfx.Footstep       =>
        [
            Noise("step1", 0.12f, 0.25f, 0.004f, 0.03f, 0.35f), Noise("step2", 0.12f, 0.2f, 0.004f, 0.035f, 0.35f),
            Noise("step3", 0.12f, 0.3f, 0.004f, 0.028f, 0.35f), Noise("step4", 0.12f, 0.22f, 0.004f, 0.032f, 0.35f),
        ],
        Sfx.Land           => [Noise("land", 0.25f, 0.12f, 0.004f, 0.06f, 0.6f)],
        Sfx.Hurt           => [Tone("hurt", 220f, 120f, 0.18f, 0.35f, true), Tone("hurt2", 200f, 110f, 0.2f, 0.35f, true)],
        Sfx.Buy            => [Chord("buy", [660f, 880f, 1320f], 0.06f, 0.5f)],
        Sfx.Deny           => [Tone("deny", 180f, 150f, 0.22f, 0.45f, true)],
        Sfx.WaveStart      => [Chord("wavestart", [196f, 247f, 294f, 392f], 0.12f, 0.6f)],
        Sfx.WaveEnd        => [Chord("waveend", [392f, 330f, 262f, 523f], 0.14f, 0.6f)],
        Sfx.Pickup         => [Chord("pickup", [880f, 1175f], 0.05f, 0.45f)],
        Sfx.Downed         => [Tone("downed", 330f, 90f, 0.9f, 0.55f)],
        Sfx.ReviveDone     => [Chord("revived", [523f, 659f, 784f], 0.08f, 0.5f)],
        Sfx.Explosion      => [GunShot("boom", 0.25f, 1f, 0.55f, true)],
        Sfx.Beep           => [Tone("beep", 1800f, 1800f, 0.06f, 0.4f)],
        Sfx.EnemyShot      => [GunShot("eshot0", 1.05f, 0.45f, 0.18f, false), GunShot("eshot1", 1.1f, 0.45f, 0.18f, false)],
        Sfx.HeavyShot      => [GunShot("hshot", 0.55f, 0.95f, 0.3f, false)],
        Sfx.Ricochet       => [Tone("rico", 3200f, 1800f, 0.12f, 0.2f)],
        Sfx.FleshHit       => [Noise("flesh", 0.08f, 0.15f, 0.002f, 0.02f, 0.5f)],
        Sfx.ArmorHit       => [Click("armor", 1600f, 0.1f, 0.3f, 0.55f)],
        Sfx.UiClick        => [Click("uiclick", 1400f, 0.03f, 0.4f, 0.3f)],
        Sfx.UiConfirm      => [Chord("uiconfirm", [880f, 1320f], 0.05f, 0.4f)],
        Sfx.UiBack         => [Click("uiback", 520f, 0.08f, 0.8f, 0.35f)],
        Sfx.ShieldHit      => [Click("shield", 1100f, 0.12f, 0.35f, 0.55f)],
        Sfx.BodyFall       => [Noise("bodyfall", 0.3f, 0.1f, 0.004f, 0.07f, 0.6f)],
        Sfx.Breath         => [Noise("breath", 0.45f, 0.35f, 0.12f, 0.12f, 0.25f)],
        Sfx.Debris         => [Noise("debris", 1.2f, 0.4f, 0.02f, 0.35f, 0.3f)],
        Sfx.Casing         => [Click("casing", 3200f, 0.06f, 0.3f, 0.35f)],
        Sfx.GrenadeBounce  => [Click("bounce", 1500f, 0.05f, 0.5f, 0.4f)],
        _                  => [Click("x", 1000f, 0.05f, 0.5f, 0.3f)],
    };

    /// <summary>A crack, a thump that sinks, and a rumbling tail.</summary>
    /// <param name="decay">Seconds.</param>
    internal static SoundClip GunShot(string name, float pitch, float body, float decay, bool shotgun) => Make(name, decay * 3.2f + 0.15f, 0.95f, (samples, noise) =>
    {
        // Share by which the first low-pass follows the noise. Pitch 1 gives 0.55; from about 1.82
        // upwards it stays at 1 and that filter lets everything through.
        var bright = Maths.Clamp01(pitch * 0.55f);
        float phase = 0f, first = 0f, second = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (float)i / Rate;
            var hiss = noise.Next();
            // The phase is summed because the frequency changes on the way; multiplying by t would
            // bend the sweep. At pitch 1 the thump falls from 100 Hz to 50 Hz within 0.12 s and
            // stays there.
            phase += (pitch * 45f + 55f) * MathF.Tau * (1f - 0.5f * Math.Min(t / 0.12f, 1f)) / Rate;
            first += bright * (hiss - first);
            // Filters the already filtered noise again at half the share, which leaves the duller
            // sound for the tail and for shotguns.
            second += bright * 0.5f * (first - second);
            // Rises over 2 ms, so the shot doesn't start with a jump, then falls to about 37%
            // after each further decay seconds.
            var bang = t < 0.002f ? t / 0.002f : MathF.Exp(-(t - 0.002f) / decay);
            // In order: the thump, which lasts longer with more body; the raw crack, gone within a
            // few hundredths of a second; the bang; and the tail, which fades 2.2 times as slowly
            // as the bang.
            var sum = MathF.Exp(-t / (body * 0.06f + 0.05f)) * MathF.Sin(phase) * body * 1.3f
                + MathF.Exp(-t / 0.012f) * hiss * 0.9f
                + bang * first * 0.9f
                + MathF.Exp(-t / (decay * 2.2f)) * second * 0.35f;
            if (shotgun) sum += bang * second * 0.8f;
            // The sum can exceed 1; tanh bends it smoothly into the range from -1 to 1 instead of
            // cutting it off.
            samples[i] = MathF.Tanh(1.6f * sum);
        }
    });

    /// <param name="noisiness">From a pure tone, 0, to a mere rustle, 1.</param>
    internal static SoundClip Click(string name, float frequency, float length, float noisiness, float peak) => Make(name, length, peak, (samples, noise) =>
    {
        var rustle = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (float)i / Rate;
            rustle += 0.6f * (noise.Next() - rustle);
            // The fade is tied to the length: at the end of the clip it is down to e^-4, about 2%,
            // so the click doesn't break off audibly.
            samples[i] = MathF.Exp(-t / (0.25f * length)) * ((1f - noisiness) * MathF.Sin(MathF.Tau * frequency * t) + noisiness * rustle);
        }
    });

    /// <summary>A tone that slides from one frequency to another.</summary>
    internal static SoundClip Tone(string name, float from, float to, float length, float peak, bool square = false) => Make(name, length, peak, (samples, _) =>
    {
        var phase = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (float)i / Rate;
            phase += Maths.Lerp(from, to, t / length) * MathF.Tau / Rate;
            var wave = MathF.Sin(phase);
            // Half sine and half square, which sounds harsher yet stays within 1: a wave of 0.2
            // becomes 0.6, and -0.2 becomes -0.6.
            if (square) wave = 0.5f * wave + (wave >= 0f ? 0.5f : -0.5f);
            // Fades in over 5 ms and out over the last 30 ms, since a wave that starts or stops
            // abruptly crackles.
            samples[i] = Math.Min(1f, t / 0.005f) * Math.Min(1f, Math.Max(0f, length - t) / 0.03f) * wave;
        }
    });

    /// <summary>Notes that set in one after the other and ring on together.</summary>
    internal static SoundClip Chord(string name, float[] frequencies, float noteLength, float peak) => Make(name, frequencies.Length * noteLength + 0.2f, peak, (samples, _) =>
    {
        for (var note = 0; note < frequencies.Length; note++)
        {
            // noteLength is the distance between the starts, not how long a note sounds. Three
            // notes at 0.08 start at 0, 0.08 and 0.16 s in a clip of 0.44 s.
            var start = (int)(note * noteLength * Rate);
            for (var i = start; i < samples.Length; i++)
            {
                var t = (float)(i - start) / Rate;
                var angle = MathF.Tau * frequencies[note] * t;
                // Added, not assigned, because earlier notes still ring here. Each has a 10 ms
                // rise and a quieter octave above it.
                samples[i] += MathF.Exp(-t / 0.35f) * Math.Min(1f, t / 0.01f) * (0.5f * MathF.Sin(angle) + 0.12f * MathF.Sin(2f * angle));
            }
        }
    });

    /// <param name="cutoff">Share by which the low-pass follows the noise each sample.</param>
    internal static SoundClip Noise(string name, float length, float cutoff, float attack, float decay, float peak) => Make(name, length, peak, (samples, noise) =>
    {
        var soft = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (float)i / Rate;
            soft += cutoff * (noise.Next() - soft);
            // Attack and decay must be above zero: at t = 0 a zero would give 0/0, and the NaN
            // would end up in the clip.
            samples[i] = Math.Min(1f, t / attack) * MathF.Exp(-t / decay) * soft;
        }
    });

    /// <summary>Each clip has noise of its own, so it sounds the same whenever it is made.</summary>
    private static SoundClip Make(string name, float length, float peak, Action<float[], WhiteNoise> fill) => new(name, Rate, length, () =>
    {
        // Rounded up so that a fraction of a sample isn't lost. The array starts at zero, which
        // Chord needs for its sums.
        var samples = new float[(int)MathF.Ceiling(length * Rate)];
        // The same name gives the same noise, so two clips that should rustle differently need
        // different names.
        fill(samples, new WhiteNoise(Seed ^ (int)StableHash.Of(name)));
        Engine.Synth.Normalize(samples, peak);
        return [samples];
    });
}
