/*
 * Grades a blast by distance, size and line of sight, then lets its effects fade over time.
 * FromExplosion shakes the view at once and passes stronger blasts to Hit, where Ring also leads.
 * Hit stores strengths and resets ages; OnUpdate advances those ages and drives the tone, the
 * muffling and the ducking, and OnLateUpdate turns the flash into the weights of two post volumes.
 * The listener's filter and duck are held in this component's name, so a ring has to finish
 * through EndRing, which releases both.
 */
namespace Quellor;

/// <summary>
/// What a blast nearby does to the local player: it pushes the view, whitens it and drains its colours, and rings in the ears while
/// everything else sounds far away.
/// </summary>
public sealed class BlastConcussion : Component
{
    private const float RingRadius = 10f, ShakeRadius = 22f, MinRing = 0.12f;
    private const float CutoffMin = 420f, DuckMax = 0.35f, ToneVolume = 0.075f;
    private const float FlashTime = 1f, DrainTime = 3f;
    private const float GaspFrom = 0.45f, GaspGap = 6f;
    private const string ToneKey = "Weapons/tinnitus__loop";

    private static BlastConcussion? _instance;

    private SoundSource _tone = null!;
    private PostVolume _white = null!;
    private PostVolume _drained = null!;
    private float _ring, _ringLength, _ringAge;
    /// <summary>
    /// The age starts beyond DrainTime, so both volumes weigh nothing until the first flash.
    /// </summary>
    private float _flash, _flashAge = 99f;
    private float _lastGasp = -99f;

    public static BlastConcussion I => _instance.Live() ?? (_instance = new SceneObject("[BlastConcussion]").Add<BlastConcussion>());

    /// <param name="scale">1 for a grenade.</param>
    public static void FromExplosion(Vector3 at, float scale)
    {
        // Whoever is out isn't where his body still stands.
        if (WaveDirector.I.Live() is { Extracted: true } || PlayerCombat.Local.Live() is not { } player || player.rig.Live() is not { } rig || player.health.Live() is not { IsDead: false }) return;
        var size = MathF.Sqrt(Math.Clamp(scale, 0.2f, 3f));
        var distance = Vector3.Distance(rig.AimOrigin, at);
        // Past this check the distance ratio below stays under 1, so the shake falls from 0.6
        // beside the blast to just above 0.05 at the rim, before the other factors.
        if (distance >= ShakeRadius * size) return;
        var sawIt = Combatant.CanReach(rig.AimOrigin, at + Vector3.UnitY * 0.3f);
        rig.BlastShake(Math.Min(size, 1.2f) * (0.6f - 0.55f * distance / (ShakeRadius * size)) * (sawIt ? 1f : 0.7f) * FxQuality.BlastShakeScale);
        Haptics.Explosion(distance, ShakeRadius * size, sawIt);
        var strength = Strength(distance, size, sawIt);
        // A grenade 7 units away gives 0.21 in sight and rings, but 0.115 behind cover and stops
        // here, with the shake alone.
        if (strength < MinRing) return;
        rig.LandingDip(strength * 0.9f * FxQuality.BlastShakeScale * GameSettings.CameraShake);
        I.Hit(strength, sawIt);
    }

    /// <summary>0 where the ears stay clear, 1 right beside it.</summary>
    public static float Strength(float distance, float size, bool sawIt) =>
        distance >= RingRadius * size ? 0f : MathF.Pow(1f - distance / (RingRadius * size), 1.3f) * (sawIt ? 1f : 0.55f);

    /// <summary>Rings the ears without a blast.</summary>
    /// <param name="sawIt">It whitens the view too.</param>
    public static void Ring(float strength, bool sawIt) => I.Hit(Maths.Clamp01(strength), sawIt);

    protected override void OnCreated()
    {
        _tone = Object.Add<SoundSource>();
        (_tone.Clip, _tone.Loop, _tone.Volume, _tone.Priority) = (SoundBank.Named(ToneKey), true, 0f, 0);
        // The tone has to escape the low-pass that TickRing holds on the listener, or the ringing
        // would be muffled with everything else.
        _tone.IgnoreFilter = true;
        _white = Volume("BlastFlash", 71f, new PostProfile { Exposure = 1.6f, Contrast = -18f, Filter = new Color(1f, 0.97f, 0.92f) });
        _drained = Volume("BlastDesat", 70f, new PostProfile { Saturation = -65f, Vignette = 0.38f });
    }

    protected override void OnDisabled() => EndRing();

    protected override void OnUpdate()
    {
        // Unscaled, so slowed or stopped game time doesn't prolong the ringing or the flash.
        var delta = Clock.UnscaledDelta;
        // Nothing rings on into the last film.
        if (WaveDirector.I.Live() is { Extracted: true }) EndRing();
        else if (_ringAge < _ringLength) TickRing(delta);
        if (_flashAge < DrainTime) _flashAge += delta;
    }

    protected override void OnLateUpdate()
    {
        // What has dazzled his own eyes dazzles no film.
        var seen = CinematicDirector.I is { CutActive: true } ? 0f : _flash;
        // Only the weight is suppressed during a cut; the age runs on in OnUpdate, so a flash may
        // have faded by the time the cut ends.
        _white.Weight = Maths.Square(Maths.Clamp01(1f - _flashAge / FlashTime)) * seen;
        _drained.Weight = Maths.Square(Maths.Clamp01(1f - _flashAge / DrainTime)) * seen * 0.85f;
    }

    private PostVolume Volume(string name, float priority, PostProfile profile) =>
        new SceneObject(name, Transform).Add<PostVolume>(volume => (volume.Profile, volume.Priority, volume.Weight) = (profile, priority, 0f));

    private void Hit(float strength, bool sawIt)
    {
        if (strength > GaspFrom && Clock.Time - _lastGasp > GaspGap)
        {
            _lastGasp = Clock.Time;
            AudioPlayer.Play2D(SoundBank.Named("Body/breath__gasp"), 0.25f + 0.25f * Math.Min(strength, 1f), Dice.Effects.Range(0.94f, 1.04f));
        }

        // A weaker one changes nothing while a stronger one still rings.
        if (FxQuality.EarRinging && strength >= Envelope() * _ring)
        {
            (_ring, _ringAge, _ringLength) = (strength, 0f, 1.6f + 3.9f * Math.Min(strength, 1f));
            _tone.Pitch = Dice.Effects.Range(0.96f, 1.05f);
            if (!_tone.Playing) _tone.Play();
        }

        // The old flash counts by what is left of it: one of 0.8 counts 0.4 after 1.5 seconds, and
        // a weaker newcomer is dropped.
        if (!sawIt || !FxQuality.BlastScreenFx || strength < Maths.Clamp01(1f - _flashAge / DrainTime) * _flash) return;
        (_flash, _flashAge) = (strength, 0f);
    }

    /// <summary>Full for a fifth of its time, then ever weaker.</summary>
    private float Envelope() => _ringAge >= _ringLength ? 0f : 1f - Maths.SmoothStep(0f, 1f, Maths.Clamp01((_ringAge / _ringLength - 0.2f) / 0.8f));

    private void TickRing(float delta)
    {
        _ringAge += delta;
        if (_ringAge >= _ringLength)
        {
            EndRing();
            return;
        }

        var now = _ring * Envelope();
        // Interpolates by ratio, not by difference: 0 leaves the cutoff open, 1 brings it to
        // CutoffMin, and 0.5 gives their geometric mean.
        SoundListener.HoldFilter(this, SoundListener.OpenCutoff * MathF.Pow(CutoffMin / SoundListener.OpenCutoff, now));
        var duck = 1f - DuckMax * now;
        SoundListener.Duck.Hold(this, duck);
        var part = _ringAge / _ringLength;
        var fade = part < 0.04f ? part / 0.04f : 1f - Maths.SmoothStep(0f, 1f, (part - 0.04f) / 0.96f);
        // Dividing by the duck makes up for the lowered level. The tone swells over the first 4%
        // of the ring, then fades.
        _tone.Volume = SoundBank.Trim(ToneKey) * ToneVolume * _ring * fade / Math.Max(duck, 0.3f) * GameSettings.EffectsVolume;
    }

    private void EndRing()
    {
        // Makes repeated calls harmless, as OnUpdate comes here every frame once the player is
        // extracted.
        if (_ringLength <= 0f) return;
        _ring = _ringLength = _ringAge = 0f;
        SoundListener.ReleaseFilter(this);
        _tone.Stop();
        SoundListener.Duck.Release(this);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _instance = null;
}
