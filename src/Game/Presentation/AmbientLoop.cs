namespace Quellor;

/// <summary>A sound that belongs to a place: a flag in the wind, a loose sheet of tin, the motor of a machine that works now and then.</summary>
public sealed class AmbientLoop : Component
{
    /// <summary>Share of full effort that comes or goes in a second: heavy motors start slowly.</summary>
    private const float Inertia = 0.9f;

    private SoundSource? _source;
    private float _effort;

    /// <summary>Of the recording, a loop.</summary>
    public string key = "";

    public float volume = 0.3f;

    // Metres.
    public float near = 14f, far = 110f;

    /// <summary>0 to 1: how hard a machine works. Its pitch rises with it; at rest it costs nothing.</summary>
    public float Effort { get; set; }

    protected override void OnStarted()
    {
        if (SoundBank.Named(key) is not { } clip) return;
        clip.Prepare();
        _source = Object.Add<SoundSource>();
        (_source.Clip, _source.Loop, _source.SpatialBlend, _source.RollOff) = (clip, true, 1f, RollOff.Linear);
        (_source.MinDistance, _source.MaxDistance, _source.Priority) = (near, far, 210);
        AudioRangeGate.Track(_source);
    }

    protected override void OnUpdate()
    {
        if ((Effort <= 0f && _effort <= 0f) || _source.Live() is not { } source) return;
        _effort = Maths.MoveTowards(_effort, Effort, Inertia * Clock.Delta);
        source.Volume = volume * MathF.Sqrt(_effort) * RadioVoice.AmbienceDuck * GameSettings.EffectsVolume;
        source.Pitch = 0.72f + 0.28f * _effort;
        if (_effort <= 0f) source.Stop();
        else if (!source.Playing && !source.Paused) source.Play();
    }
}
