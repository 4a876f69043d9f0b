namespace Quellor;

/// <summary>
/// Silences everything while the player is in another program, and turns the fight down while the report of a run is read.
/// </summary>
public sealed class AudioFocusPause : Component
{
    private const float ReportGain = 0.316f;

    /// <summary>Loudness a second on the way down.</summary>
    private const float ReportRate = 1.5f;

    private static AudioFocusPause? _instance;
    private static float _reportGain = 1f;

    private bool _focusLost;
    private bool _appPaused;

    /// <summary>All is silent because the program is in the background.</summary>
    public static bool Held { get; private set; }

    /// <summary>The report of a run is on screen.</summary>
    public static bool ReportUp { get; set; }

    /// <summary>Sounds without a place belong to the report now, and stay as loud as they are.</summary>
    public static bool Exempt => _reportGain < 1f;

    public static float ExemptGain => Held ? 0f : MatchConfig.masterVolume;

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void Boot()
    {
        if (!_instance.Exists()) _instance = new SceneObject("[AudioFocusPause]").Persist().Add<AudioFocusPause>();
    }

    protected override void OnEnabled() => Scenes.Loaded += ForgetReport;

    protected override void OnDisabled() => Scenes.Loaded -= ForgetReport;

    protected override void OnStarted()
    {
        if (Device.Focused) return;
        _focusLost = true;
        Refresh();
    }

    protected override void OnFocus(bool focused)
    {
        _focusLost = !focused;
        Refresh();
    }

    protected override void OnPause(bool paused)
    {
        _appPaused = paused;
        Refresh();
    }

    protected override void OnLateUpdate()
    {
        if (ReportUp) _reportGain = Maths.MoveTowards(_reportGain, ReportGain, ReportRate * Clock.UnscaledDelta);
        else _reportGain = 1f;
        SoundListener.Duck.Hold(this, Held ? 0f : _reportGain);
    }

    protected override void OnDestroyed()
    {
        if (_instance != this) return;
        (_instance, Held, ReportUp, _reportGain) = (null, false, false, 1f);
    }

    private void Refresh()
    {
        Held = _focusLost || _appPaused;
        SoundListener.Duck.Hold(this, Held ? 0f : _reportGain);
    }

    private static void ForgetReport(Scene scene) => ReportUp = false;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_instance, Held, ReportUp, _reportGain) = (null, false, false, 1f);
}
