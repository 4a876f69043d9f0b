namespace Quellor;

/// <summary>
/// Thickens the fog of any map while a Haze wave runs. It lies over the map's own fog, so both may change at once. Whoever has switched fog off
/// sees it only then.
/// </summary>
public sealed class HazeFog : Component
{
    public const float FadeIn = 4f;
    public const float FadeOut = 3f;

    /// <summary>How many times as thick it gets where the map's weather says nothing else. It hides enemies, so it is the same on every machine.</summary>
    public const float UsualThickness = 2.6f;

    private static HazeFog? _inst;

    private float _weight;
    private float _target;
    private float _thickness;

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void Hook()
    {
        WaveDirector.ModifierActivated.ListenAlways(OnModifier);
        WaveDirector.PhaseChanged.ListenAlways(phase =>
        {
            if (phase == WavePhase.Halted) OnModifier(WaveModifier.None);
        });
        GameSettings.Changed.ListenAlways(Show);
        Scenes.Loaded += static _ => Show();
        Show();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;

    public static void OnModifier(WaveModifier modifier)
    {
        var isHaze = modifier == WaveModifier.Haze;
        if (!_inst.Exists())
        {
            if (!isHaze) return;
            _inst = new SceneObject("HazeFog").Add<HazeFog>();
        }

        _inst._target = isHaze ? 1f : 0f;
        if (isHaze) _inst.Enabled = true;
        Show();
    }

    private static void Show()
    {
        var runs = _inst.Live() is { Enabled: true };
        Fog.Unseen = !Options.FogWeather && !runs;
        if (runs) _inst!.Gather();
    }

    /// <summary>Before the eyes of whoever has switched fog off it comes out of clear air.</summary>
    private void Gather()
    {
        if (Options.FogWeather) Fog.Opening.Release(this);
        else Fog.Opening.Hold(this, 1f / Math.Max(_weight, 0.01f));
    }

    protected override void OnCreated() => _thickness = Scenes.FindFirst<MapWeather>()?.HazeThickness ?? UsualThickness;

    protected override void OnUpdate()
    {
        _weight = Fog.Mode == FogMode.None ? _target : Maths.MoveTowards(_weight, _target, Clock.Delta / (_target > _weight ? FadeIn : FadeOut));
        if (_weight > 0f || _target > 0f)
        {
            Fog.Hold(this, Maths.Lerp(1f, _thickness, _weight));
            Gather();
            return;
        }

        Fog.Release(this);
        Fog.Opening.Release(this);
        Enabled = false;
        Show();
    }
}
