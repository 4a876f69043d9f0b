namespace Quellor.Engine;

/// <summary>
/// Where a sound comes from. Plays one clip that can be paused, looped and bent, and any number of one-shots on top of it.
/// It falls silent when it is disabled or destroyed.
/// </summary>
public sealed class SoundSource : Component
{
    private Voice? _voice;
    private Vector3 _heardAt;
    private Vector3 _velocity;
    private long _heardInFrame = -1;

    public SoundClip? Clip { get; set; }

    /// <summary>0 to 1, or a little more.</summary>
    public float Volume { get; set; } = 1f;

    /// <summary>Speed and pitch: 2 is an octave higher and half as long.</summary>
    public float Pitch { get; set; } = 1f;

    public bool Loop { get; set; }

    /// <summary>Plays its clip when the component starts.</summary>
    public bool PlayOnStart { get; set; }

    /// <summary>0 is heard the same everywhere, 1 comes from the object's place.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>From -1, left, to 1, right; for what doesn't come from a place.</summary>
    public float Pan { get; set; }

    /// <summary>Up to here it is at full loudness, in metres.</summary>
    public float MinDistance { get; set; } = 1f;

    /// <summary>From here on it gets no quieter; with a linear roll-off it is silent.</summary>
    public float MaxDistance { get; set; } = 500f;

    public RollOff RollOff { get; set; }

    public Curve? RollOffCurve { get; set; }

    /// <summary>How wide it sounds, in degrees: 0 is a point, 180 comes from both sides alike.</summary>
    public float Spread { get; set; }

    /// <summary>How strongly motion bends the pitch; 1 is as in nature.</summary>
    public float Doppler { get; set; }

    /// <summary>In hertz; what lies above it is muffled.</summary>
    public float LowPass { get; set; } = SoundListener.OpenCutoff;

    /// <summary>In hertz; what lies below it is thinned out. 0 keeps everything.</summary>
    public float HighPass { get; set; }

    /// <summary>0 to 1; a cheap radio has about 0.3.</summary>
    public float Distortion { get; set; }

    /// <summary>Goes on while <see cref="SoundListener.Paused"/> holds the rest.</summary>
    public bool IgnorePause { get; set; }

    /// <summary>Stays as loud as it is, whatever <see cref="SoundListener.Loudness"/> says.</summary>
    public bool IgnoreVolume { get; set; }

    /// <summary>Stays clear when <see cref="SoundListener.HoldFilter"/> muffles the rest.</summary>
    public bool IgnoreFilter { get; set; }

    /// <summary>What would hide it steps back while it sounds: somebody speaks who is to be understood.</summary>
    public bool IsSpeech { get; set; }

    /// <summary>When more sounds play than can be mixed, high numbers go first.</summary>
    public int Priority { get; set; } = 128;

    /// <summary>The clip sounds, or waits for its delay. False while this source itself is paused.</summary>
    public bool Playing => _voice is { Held: false };

    /// <summary>It holds its place in the clip until it is resumed.</summary>
    public bool Paused => _voice is { Held: true };

    /// <summary>How far the clip has played, in seconds.</summary>
    public float Time
    {
        get => _voice?.Time ?? 0f;
        set
        {
            if (_voice is not null) _voice.Time = value;
        }
    }

    /// <summary>How far the clip has played, in its own samples.</summary>
    public int Sample
    {
        get => _voice?.Sample ?? 0;
        set
        {
            if (_voice is not null) _voice.Sample = value;
        }
    }

    /// <summary>Plays the clip from its beginning, after a delay in seconds.</summary>
    public void Play(float delay = 0f)
    {
        Stop();
        if (Clip is null || !Running) return;
        _voice = Mixer.Start(this, Clip, 1f, delay);
        _voice.IsMain = true;
    }

    /// <summary>Plays a clip on top of whatever sounds here already.</summary>
    public void PlayOneShot(SoundClip? clip, float volume = 1f)
    {
        if (clip is not null && Running) Mixer.Start(this, clip, volume, 0f);
    }

    /// <summary>Stops the clip; one-shots ring out.</summary>
    public void Stop() => _voice?.Release();

    public void Pause()
    {
        if (_voice is not null) _voice.Held = true;
    }

    public void Resume()
    {
        if (_voice is not null) _voice.Held = false;
    }

    /// <summary>The voice ended or was taken away.</summary>
    internal void Forget(Voice voice)
    {
        if (_voice == voice) _voice = null;
    }

    /// <summary>How this source reaches the ears right now.</summary>
    internal Hearing Hear(in Ear ear, float delta)
    {
        var volume = IgnoreVolume ? Volume : Volume * SoundListener.Loudness;
        var flat = Hearing.Flat(volume, Pan, LowPass);
        if (SpatialBlend <= 0f) return flat;

        var place = Transform.Position;
        var way = place - ear.Position;
        var distance = ear.Exists ? way.Length() : 0f;
        var there = Hearing.From(ear, way, distance, volume * LoudnessAt(distance), Spread, LowPass);
        if (Doppler > 0f && distance > 0.01f)
        {
            NoteMotion(place, delta);
            there.Pitch = Hearing.DopplerPitch(Vector3.Dot(_velocity - ear.Velocity, way / distance) * Doppler);
        }

        return SpatialBlend >= 1f ? there : Hearing.Mix(flat, there, SpatialBlend);
    }

    /// <summary>Loudness at a distance, before volume.</summary>
    public float LoudnessAt(float distance) => RollOff switch
    {
        RollOff.Linear => 1f - Maths.InverseLerp(MinDistance, MaxDistance, distance),
        RollOff.Curve when RollOffCurve is { } curve => Math.Max(0f, curve.At(distance / Math.Max(MaxDistance, 0.01f))),
        _ => MinDistance / Math.Max(0.01f, Math.Clamp(distance, MinDistance, Math.Max(MaxDistance, MinDistance))),
    };

    protected override void OnStarted()
    {
        if (PlayOnStart && _voice is null) Play();
    }

    protected override void OnDisabled() => Mixer.Silence(this);

    private void NoteMotion(Vector3 place, float delta)
    {
        if (_heardInFrame == Clock.Frame) return;
        _velocity = _heardInFrame == Clock.Frame - 1 && delta > 0f ? (place - _heardAt) / delta : Vector3.Zero;
        (_heardAt, _heardInFrame) = (place, Clock.Frame);
    }
}
