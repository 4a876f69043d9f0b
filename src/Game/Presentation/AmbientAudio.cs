/*
 * Builds the waterside's sound sources once at the start and then only steers their volume and the
 * horn. Each clip is a recording if SoundBank has one under its key, else one made by
 * AmbientSynth. Source makes every emitter and notes its volume without the effects setting in
 * _sources, so OnUpdate can rescale them all when that setting changes. The wind gets a new volume
 * each frame, and the horn is played by the game clock. Gull stands apart: it only hands out a
 * clip and its trim.
 */
namespace Quellor;

/// <summary>The waterside: surf along the shore, wind, steam at the vents, and a ship's horn far out. One to a map that has it.</summary>
public sealed class AmbientAudio : Component
{
    private static readonly SoundClip?[] Gulls = new SoundClip?[3];

    private readonly List<(SoundSource Source, float Volume)> _sources = [];
    private SoundSource? _wind;
    private SoundSource? _horn;
    private float _windTrim = 1f;
    private int _hornsPlayed;
    /// <summary>
    /// Below any volume from zero up, so the first update applies the setting.
    /// </summary>
    private float _applied = -1f;

    public Vector3[] seaPoints = [];
    public float seaVolume = 0.16f;
    public float windVolume = 0.05f;
    public Vector3[] hissPoints = [];
    public float hissVolume = 0.05f;
    public Vector3 hornPoint = new(180f, 12f, -300f);
    public float hornVolume = 0.28f;

    /// <summary>Seconds between two horns.</summary>
    public float hornInterval = 90f;

    /// <summary>Game time of the first horn.</summary>
    public float firstHorn = 25f;

    /// <summary>A gull's cry and how loud to play it.</summary>
    public static SoundClip Gull(int index, out float trim)
    {
        const string key = "Ambience/gull__call";
        trim = SoundBank.Trim(key);
        if (SoundBank.Named(key) is { } recorded) return recorded;
        trim = 1f;
        // The second remainder keeps negative indices in range: -1 gives -1, then 2, so variant 2.
        var variant = (index % 3 + 3) % 3;
        return Gulls[variant] ??= AmbientSynth.GullCry(variant);
    }

    protected override void OnStarted()
    {
        var sea = SoundBank.Named("Ambience/sea__lap") ?? AmbientSynth.SeaWash(11, 7f);
        for (var i = 0; i < seaPoints.Length; i++)
        {
            var source = Source($"Sea{i}", seaPoints[i], sea, seaVolume, true, 8f, 55f, 1f);
            (source.Pitch, source.Spread) = (0.95f + 0.05f * i, 120f);
            source.Play();
            // All points share one clip, so each starts further into it: four points begin at 0,
            // 1/4, 1/2 and 3/4. The product is taken as long because int could overflow.
            source.Sample = (int)((long)i * sea.Count / seaPoints.Length % sea.Count);
        }

        var wind = Clip("Ambience/wind__gust", out _windTrim, out var recorded) ?? AmbientSynth.Wind(23, 9f);
        _wind = Source("Wind", Vector3.Zero, wind, windVolume * _windTrim, true, 1f, 2f, 0f);
        _wind.Play();
        if (recorded) _wind.Sample = Dice.Effects.Range(0, wind.Count);
        if (hissPoints.Length > 0) StartHiss();

        var horn = Clip("Ambience/ship__horn", out var hornTrim, out _) ?? AmbientSynth.Horn(5);
        horn.Prepare();
        _horn = Source("Horn", hornPoint, horn, hornVolume * hornTrim, false, 60f, 900f, 0.7f);
    }

    protected override void OnUpdate()
    {
        var effects = GameSettings.EffectsVolume;
        if (effects != _applied)
        {
            _applied = effects;
            foreach (var (source, volume) in _sources)
                if (source.Exists()) source.Volume = effects * volume;
        }

        var time = Clock.Time;
        // The two sines multiply to between -1 and 1, so the swell stays between 0.4 and 1. This
        // replaces what the loop above has just set for the wind.
        if (_wind.Exists())
            _wind.Volume = (0.7f + 0.3f * MathF.Sin(0.21f * time) * MathF.Sin(0.13f * time + 1f)) * windVolume * _windTrim * RadioVoice.AmbienceDuck * effects;
        if (time < firstHorn || !_horn.Exists()) return;
        // Horns due by now: with 25 and 90, one from second 25, two from 115. The floor of 10
        // seconds also prevents a division by zero.
        var horns = (int)((time - firstHorn) / Math.Max(hornInterval, 10f)) + 1;
        if (horns <= _hornsPlayed) return;
        // Takes over the whole count, so after a long gap one horn sounds, not all those missed.
        _hornsPlayed = horns;
        _horn.Pitch = horns % 3 == 0 ? 0.94f : 1f;
        _horn.Play();
    }

    private void StartHiss()
    {
        var hiss = Clip("Ambience/steam__hiss", out var trim, out _) ?? AmbientSynth.SteamHiss(31, 4f);
        for (var i = 0; i < hissPoints.Length; i++)
        {
            var source = Source($"Hiss{i}", hissPoints[i], hiss, trim * hissVolume, true, 1.5f, 14f, 1f);
            source.Pitch = 0.9f + 0.1f * i;
            source.Play();
            // Starts are a third of the clip apart; a fourth vent begins about where the first
            // did, but at pitch 1.2 instead of 0.9.
            source.Sample = (int)((long)i * (hiss.Count / 3) % hiss.Count);
        }
    }

    private SoundSource Source(string name, Vector3 position, SoundClip clip, float volume, bool loop, float near, float far, float spatialBlend)
    {
        var source = new SceneObject(name, Transform).Add<SoundSource>();
        source.Transform.Position = position;
        (source.Clip, source.Volume, source.Loop, source.SpatialBlend) = (clip, GameSettings.EffectsVolume * volume, loop, spatialBlend);
        (source.MinDistance, source.MaxDistance, source.RollOff, source.Priority) = (near, far, RollOff.Linear, 200);
        _sources.Add((source, volume));
        if (loop) AudioRangeGate.Track(source);
        return source;
    }

    private static SoundClip? Clip(string key, out float trim, out bool recorded)
    {
        var clip = SoundBank.Named(key);
        recorded = clip is not null;
        // A trim belongs to its recording, so a synthesised substitute plays at 1.
        trim = recorded ? SoundBank.Trim(key) : 1f;
        return clip;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Array.Clear(Gulls);
}
