namespace Quellor;

/// <summary>
/// What falls and blows on a map. Each map that has weather derives a class of its own and says what there is (<see cref="Build"/>), how much of it
/// (<see cref="Rates"/>), and where it follows the viewer (<see cref="Follow"/>). It thins out under cover, and grows stronger while a Haze wave runs.
/// </summary>
[Order(late: 1_100)]
public abstract partial class MapWeather : Component
{
    private float _nextCheck;

    /// <summary>Seconds of full haze so far.</summary>
    private float _hazeFor;

    /// <summary>Metres a second. Emitters stand upwind of the viewer, so that what they send drifts across the view.</summary>
    public Vector3 wind;

    /// <summary>1 little to 3 all; -1 until the settings have been read.</summary>
    public int level { get; private set; } = -1;

    /// <summary>What of it the machine can afford.</summary>
    protected static WeatherQuality Budget => Quality.Now.Weather;

    /// <summary>The viewer stands under cover.</summary>
    protected bool Covered { get; private set; }

    /// <summary>A Haze wave runs.</summary>
    protected bool haze { get; private set; }

    /// <summary>0 to 1, and smoothly between.</summary>
    protected float hazeW { get; private set; }

    /// <summary>
    /// Numbers that surfaces of this map may read (<see cref="SurfaceEffect.Share"/>): x is 0 on a clear day and 1 at full haze, y the seconds of full haze so far.
    /// What moves faster in it adds those: a speed that changes, times the seconds of the whole game, would race. Empty for none.
    /// </summary>
    protected virtual string HazeValue => "";

    /// <summary>Seconds until the haze is there, and until it is gone.</summary>
    protected virtual (float Up, float Down) HazeSeconds => (4f, 3f);

    /// <summary>How many times as thick the fog is in a Haze wave. 1 for weather that closes in by itself.</summary>
    public virtual float HazeThickness => HazeFog.UsualThickness;

    /// <summary>Seconds between two looks for a roof; 0 for weather that doesn't mind.</summary>
    protected virtual float CoverSeconds => 0.5f;

    /// <summary>Makes the particle systems, once. Settings change only their rates.</summary>
    protected abstract void Build();

    /// <summary>Sets every rate anew (<see cref="SetRate"/>): when settings, cover or haze have changed.</summary>
    protected abstract void Rates();

    /// <summary>Places what goes along with the viewer.</summary>
    protected virtual void Follow(Vector3 eyes) => Transform.Position = eyes - wind;

    /// <summary>Whether the weather stops where the viewer is.</summary>
    protected virtual bool IsCovered(Vector3 eyes) => UnderRoof(eyes, 30f);

    /// <summary>Gusts, flashes and the like, every frame.</summary>
    protected virtual void Blow()
    {
    }

    protected override void OnCreated()
    {
        Build();
        GameSettings.Changed.Listen(this, ApplyLevel);
        WaveDirector.ModifierActivated.Listen(this, OnModifier);
        WaveDirector.PhaseChanged.Listen(this, OnPhase);
        Tell(0f);
        ApplyLevel();
    }

    protected override void OnLateUpdate()
    {
        Ramp();
        Blow();
        if (Camera.Main is not { } camera) return;
        var eyes = camera.Transform.Position;
        Follow(eyes);
        if (CoverSeconds <= 0f || Clock.Time < _nextCheck) return;
        _nextCheck = Clock.Time + CoverSeconds;
        if (IsCovered(eyes) == Covered) return;
        Covered = !Covered;
        Rates();
    }

    protected override void OnDestroyed()
    {
        Tell(0f);
    }

    protected void ApplyLevel()
    {
        level = Budget.Level;
        Rates();
    }

    private void OnModifier(WaveModifier modifier)
    {
        if (haze == (modifier == WaveModifier.Haze)) return;
        haze = !haze;
        Rates();
    }

    private void OnPhase(WavePhase phase)
    {
        if (phase == WavePhase.Halted) OnModifier(WaveModifier.None);
    }

    private void Ramp()
    {
        if (!haze && hazeW == 0f) return;
        hazeW = Maths.MoveTowards(hazeW, haze ? 1f : 0f, Clock.Delta / (haze ? HazeSeconds.Up : HazeSeconds.Down));
        var strength = Maths.SmoothStep(0f, 1f, hazeW);
        _hazeFor += strength * Clock.Delta;
        Tell(strength);
    }

    private void Tell(float strength)
    {
        if (HazeValue.Length > 0) SurfaceEffect.Share(HazeValue, new Vector4(strength, _hazeFor, 0f, 0f));
    }
}
