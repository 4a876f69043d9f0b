namespace Quellor;

/// <summary>
/// Keeps a phone's pictures in step with its screen: asks that for a rate that fits, and watches whether as many come as were asked for. A desktop's
/// screen runs as its owner wants; there only the cap counts.
/// </summary>
public sealed class FramePacing : Component
{
    private const double WindowSeconds = 2, SettleSeconds = 1.5, ReapplySeconds = 0.3;
    private const double EvenMs = 1.5;

    private static FramePacing? _inst;
    private static int _cap, _target;
    private static PacingRemedy _tried;

    /// <summary>The screen was left as it is for a while, though it may run faster than the cap needs.</summary>
    private static bool _kept;

    private readonly List<float> _frames = new(512);
    private double _windowStart, _settledAt, _reapplyAt = double.PositiveInfinity;
    private int _divided;
    private bool _resting;

    /// <summary>What the screen runs at; 0 when nobody knows.</summary>
    public static double PanelHz => Device.Profile.PanelHz > 0 ? Device.Profile.PanelHz : Asked;

    /// <summary>Of the screen. Whichever says what it runs at doesn't listen.</summary>
    public static double Asked { get; private set; }

    public static PacingState LastState { get; private set; }

    private static IReadOnlyList<double> Rates => Device.Profile.RefreshRates;

    /// <param name="cap">Most pictures a second; 0 for no limit.</param>
    /// <param name="keepPanel">It is only for a while: a screen that fits stays as it is.</param>
    public static void Apply(int cap, bool keepPanel)
    {
        if (!Device.IsMobile || cap < 1)
        {
            (Display.FrameCap, _cap, _target, Asked) = (cap, 0, 0, 0);
            return;
        }

        if (cap == _cap && Display.FrameCap == _target && (keepPanel || !_kept)) return;
        if (cap != _cap) _tried = PacingRemedy.None;
        Display.FrameCap = _cap = _target = cap;
        _kept = keepPanel && FramePacingRules.Multiple(Asked, cap) > 0;
        if (!_kept && FramePacingRules.PickRefresh(cap, Rates) is > 0 and var hz) Ask(hz, $"cap {cap}");
        _inst.Live()?.Settle();
    }

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (!_inst.Exists()) _inst = Services.Create<FramePacing>();
    }

    protected override void OnCreated() => Settle();

    protected override void OnUpdate()
    {
        if (_cap < 1 || !ThermalGuard.FramesAreReal) return;
        var now = Clock.RealTime;
        if (_resting)
        {
            _resting = false;
            Display.FrameCap = _target;
            Log.Info(FormattableString.Invariant($"[FramePacing] target {_target} fps (cap {_cap}), panel {PanelHz:0.#} Hz"));
        }

        if (now >= _reapplyAt)
        {
            // Off for one frame: some systems notice a new wish only then.
            (_reapplyAt, _resting, Display.FrameCap) = (double.PositiveInfinity, true, 0);
        }

        if (now < _settledAt)
        {
            Begin(now);
            return;
        }

        _frames.Add(Clock.UnscaledDelta * 1000f);
        if (now - _windowStart >= WindowSeconds) Judge(now);
    }

    protected override void OnFocus(bool focused)
    {
        if (focused && _cap > 0) Settle();
    }

    private static void Ask(double hz, string why)
    {
        if (Math.Abs(Asked - hz) < 0.01) return;
        Asked = hz;
        Log.Info(FormattableString.Invariant($"[FramePacing] panel mode {hz:0.#} Hz asked for {why}"));
    }

    private void Judge(double now)
    {
        var achieved = _frames.Count / Math.Max(now - _windowStart, 0.001);
        var (even, worked) = (FramePacingRules.EvenShare(_frames, EvenMs), Display.WorkedMilliseconds);
        LastState = FramePacingRules.Diagnose(_cap, achieved, even, worked);
        Begin(now);
        if (_target != _cap && FramePacingRules.Overshoot(_cap, achieved))
        {
            Log.Info(FormattableString.Invariant($"[FramePacing] compensated rate overshot ({achieved:0.0} fps for a {_cap} cap): cap put back"));
            (_target, Display.FrameCap, _tried) = (_cap, _cap, PacingRemedy.None);
            Settle();
            return;
        }

        _divided = LastState == PacingState.Divided ? _divided + 1 : 0;
        if (_divided < 2) return;
        _divided = 0;
        var next = FramePacingRules.Next(_tried, FramePacingRules.CanCompensate(_cap, worked));
        if (next == PacingRemedy.None) return;
        _tried = next;
        Log.Info(FormattableString.Invariant($"[FramePacing] divided rate: {achieved:0.0} fps for a {_cap} cap, panel {PanelHz:0.#} Hz, device {worked:0.0} ms, even {even:0%}: {next}"));
        Help(next, achieved);
    }

    private void Help(PacingRemedy remedy, double achieved)
    {
        Settle();
        switch (remedy)
        {
            case PacingRemedy.PinPanelToCap:
                Ask(Rates.FirstOrDefault(static rate => FramePacingRules.Multiple(rate, _cap) == 1, Asked), "remedy");
                break;
            case PacingRemedy.PinPanelMultiple:
                Ask(Rates.Where(static rate => FramePacingRules.Multiple(rate, _cap) >= 1).DefaultIfEmpty(Asked).Max(), "remedy");
                break;
            case PacingRemedy.Compensate:
                Display.FrameCap = _target = _cap * Math.Max(2, (int)Math.Round(_cap / Math.Max(achieved, 1)));
                _reapplyAt = double.PositiveInfinity;
                break;
        }
    }

    /// <summary>What comes now says nothing yet.</summary>
    private void Settle()
    {
        var now = Clock.RealTime;
        (_settledAt, _reapplyAt) = (now + SettleSeconds, now + ReapplySeconds);
        Begin(now);
    }

    private void Begin(double now)
    {
        _frames.Clear();
        _windowStart = now;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _cap, _target, _tried, _kept, Asked, LastState) = (null, 0, 0, PacingRemedy.None, false, 0, PacingState.Unknown);
}
