namespace Quellor;

/// <summary>
/// Silences everything while the player is in another program, and turns the fight down while the report of a run is read.
/// Comes last in the frame, so that its loudness is the one that counts.
/// </summary>
[Order(late: 32_000)]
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
        else if (_reportGain < 1f)
        {
            _reportGain = 1f;
            if (!Held) SoundListener.Volume = MatchConfig.masterVolume;
        }

        if (Held) SoundListener.Volume = 0f;
        else if (_reportGain < 1f) SoundListener.Volume = Math.Min(SoundListener.Volume, MatchConfig.masterVolume * _reportGain);
    }

    protected override void OnDestroyed()
    {
        if (_instance != this) return;
        (_instance, ReportUp, _reportGain) = (null, false, 1f);
        if (!Held) return;
        Held = false;
        SoundListener.Volume = MatchConfig.masterVolume;
    }

    private void Refresh()
    {
        var held = _focusLost || _appPaused;
        if (held == Held) return;
        Held = held;
        SoundListener.Volume = held ? 0f : MatchConfig.masterVolume;
    }

    private static void ForgetReport(Scene scene) => ReportUp = false;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_instance, Held, ReportUp, _reportGain) = (null, false, false, 1f);
}
