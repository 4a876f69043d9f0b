namespace Quellor;

/// <summary>What a player hears of the gun in hand beyond its shot: a thump below it, the echo in the open, the bolt, the last rounds.</summary>
public static partial class FeelV4Punch
{
    /// <summary>One's own automatic guns are never quieter than this.</summary>
    private const float SmgOwnLevel = 0.72f, MachinePistolOwnLevel = 0.68f;

    private const float SuppressedThump = 0.5f;

    /// <summary>Rounds from which a small magazine ticks.</summary>
    private const int LowAmmoFrom = 3;

    private static SoundClip? _thump;

    /// <summary>A short deep push, felt more than heard.</summary>
    public static SoundClip Thump => _thump ??= new SoundClip("feelv4_thump", ThumpRate, ThumpLength, () => [ThumpSamples()]);

    public static float OwnShotVolume(WeaponClass weaponClass, bool automatic, float soundVolume) => weaponClass switch
    {
        WeaponClass.SMG => Math.Max(soundVolume, SmgOwnLevel),
        WeaponClass.Sidearm when automatic => Math.Max(soundVolume, MachinePistolOwnLevel),
        _ => soundVolume,
    };

    public static float OwnShotVolume(WeaponData? gun) => gun.Exists() ? OwnShotVolume(gun.weaponClass, gun.automatic, gun.soundVolume) : 1f;

    public static float ThumpLevel(in Profile profile, bool suppressed) => suppressed ? profile.Thump * SuppressedThump : profile.Thump;

    public static float TailLevel(in Profile profile, bool outdoors, bool suppressed) => outdoors && !suppressed ? profile.Tail : 0f;

    /// <summary>How the action of a heavy gun is heard; level 0 for all others.</summary>
    /// <param name="delay">Seconds after the shot until the hand works the bolt or the pump; 0 where the gun does it itself.</param>
    public static void MechLayer(Kind kind, bool pump, out float level, out float delay, out float pitch) => (level, delay, pitch) = kind switch
    {
        Kind.DMR             => (0.18f, 0f,    1.35f),
        Kind.Sniper          => (0.55f, 0.38f, 1f),
        Kind.Shotgun when pump => (0.55f, 0.3f, 1f),
        Kind.Shotgun         => (0.2f,  0f,    1.3f),
        _                    => (0f,    0f,    1f),
    };

    /// <summary>Whether a magazine too small for its own warning ticks now.</summary>
    public static bool ExtraLowAmmoTick(int mag, int oldThreshold) => mag > oldThreshold && mag is >= 1 and <= LowAmmoFrom;

    public static void KillThunk(bool headshot, out float level, out float pitch) => (level, pitch) = (0.38f, headshot ? 1.6f : 1.45f);

    /// <summary>The push that goes with a kill.</summary>
    public static void PlayKillThunk(bool headshot)
    {
        KillThunk(headshot, out var level, out var pitch);
        AudioPlayer.Play2D(Thump, level, pitch);
    }

    public static void CameraPunch(CameraRig? rig, Kind kind, float gunScale, float ads)
    {
        if (!rig.Exists()) return;
        var profile = For(kind);
        CamPunch(profile, gunScale, ads, out var fov, out var back);
        rig.FeelPunch(fov, back, profile.CamRecover);
    }

    private const int ThumpRate = 44_100;
    private const float ThumpLength = 0.16f;

    /// <summary>78 Hz that sink to 44 within a tenth of a second.</summary>
    private static float[] ThumpSamples()
    {
        const double attack = 0.002, decay = 0.042, sweep = 0.1, drive = 2.2;
        var samples = new float[(int)(ThumpLength * ThumpRate)];
        var phase = 0.0;
        for (var i = 0; i < samples.Length; i++)
        {
            var t = (double)i / ThumpRate;
            phase += (44.0 + 34.0 * Math.Max(0.0, 1.0 - t / sweep)) * Math.Tau / ThumpRate;
            var loudness = t < attack ? t / attack : Math.Exp(-(t - attack) / decay);
            samples[i] = (float)(Math.Clamp((ThumpLength - t) / 0.02, 0.0, 1.0) * Math.Tanh(Math.Sin(phase) * drive * loudness));
        }

        Synth.Normalize(samples, 0.9f);
        return samples;
    }

    /// <summary>Limits how many sounds of one layer overlap. Times are game seconds.</summary>
    public sealed class Voices
    {
        private readonly float[] _starts;

        public Voices(int max)
        {
            _starts = new float[Math.Max(1, max)];
            Array.Fill(_starts, -1_000_000f);
        }

        /// <summary>Takes a free slot for this long; false when there is none.</summary>
        public bool TryStart(float now, float life)
        {
            foreach (ref var start in _starts.AsSpan())
            {
                if (now - start < life) continue;
                start = now;
                return true;
            }

            return false;
        }
    }
}
