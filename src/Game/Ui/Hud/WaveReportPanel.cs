namespace Quellor;

/// <summary>
/// What a cleared wave paid, line by line, then the sum. It is told through the money that comes in: payments whose reasons name
/// a line of the report are shown here and nowhere else.
/// </summary>
public sealed partial class WaveReportPanel
{
    private const int MaxRows = 8;
    private const float FirstReveal = 0.8f, RevealGap = 0.2f;
    private const float RowSeconds = 0.6f, TotalPause = 0.1f, TotalSeconds = 0.9f, Hold = 0.8f;

    /// <summary>From the last line on.</summary>
    private const float ReadAfter = RowSeconds + TotalPause + TotalSeconds + Hold;

    private const float MinShow = 8f, LongestShow = 9.5f;

    /// <summary>The last seconds of a break belong to the countdown.</summary>
    private const float CountdownSeconds = 5f;

    private readonly List<Line> _lines = new(MaxRows);
    private int _ticket;
    private int _revealed;
    private int _unlisted;
    private float _age, _nextReveal, _lastReveal;
    private WavePhase _phase;

    /// <param name="Amount">0 for what is only told.</param>
    private readonly record struct Line(int Amount, PayReason What);

    /// <summary>A report is being put together or read.</summary>
    public static bool AnyOpen => PlayerHud.Local.Live()?.Report.IsOpen == true;

    /// <summary>Something waits for the report to end, which then doesn't stay longer than it takes to read.</summary>
    public static bool YieldRequested { get; set; }

    public bool IsOpen { get; private set; }

    public bool Visible => _group.Alpha > 0.02f;

    private bool AllRevealed => _revealed == _lines.Count;

    public static bool CountdownStarted => WaveDirector.I.Live() is { IsSpawned: true } director
        && (director.Phase == WavePhase.Active || (director is { Phase: WavePhase.Intermission, BreakHeld: false } && director.IntermissionTimeLeft <= CountdownSeconds));

    /// <summary>True when the report shows this payment.</summary>
    public bool Offer(int amount, PayReason reason)
    {
        if (!reason.IsReportLine) return false;

        // The wave's own bonus comes first.
        if (reason.Kind == PayKind.Wave && (!IsOpen || _lines.Count > 0)) Open();
        if (IsOpen) Add(new Line(amount, reason));
        return IsOpen;
    }

    public void Tick(float delta)
    {
        FollowWave();
        if (!IsOpen)
        {
            _group.Alpha = Maths.MoveTowards(_group.Alpha, 0f, 2.5f * delta);
            return;
        }

        if (_ticket == 0 && !AskForScreen(delta)) return;
        if (!HudCentre.Live(_ticket) || (CountdownStarted && !HudCentre.Showing(_ticket)))
        {
            _group.Alpha = 0f;
            Close();
            return;
        }

        if (!HudCentre.Showing(_ticket)) return;
        MakeWay();
        _age += delta;
        RevealDue(delta);
        Count(delta);
        var stays = !CountdownStarted && !IsRead();
        if (!stays)
        {
            Settle();
            HudCentre.Finish(_ticket);
        }

        _group.Alpha = Math.Min(Maths.MoveTowards(_group.Alpha, stays ? 1f : 0f, (stays ? 7f : 2.5f) * delta), HudCentre.Alpha(_ticket));
    }

    /// <summary>A cleared wave opens the report, unless its bonus has done so a moment ago.</summary>
    private void FollowWave()
    {
        var phase = WaveDirector.I.Live()?.Phase ?? WavePhase.Waiting;
        if (phase == _phase) return;
        _phase = phase;
        if (phase == WavePhase.WaveComplete && (!IsOpen || _age >= 2f)) Open();
    }

    private void Open()
    {
        Close();
        IsOpen = true;
        _lines.Clear();
        (_revealed, _unlisted, _age, _lastReveal, _nextReveal) = (0, 0, 0f, 0f, FirstReveal);
        Clean();
    }

    private void Close()
    {
        HudCentre.Finish(_ticket);
        (IsOpen, _ticket) = (false, 0);
    }

    /// <summary>Lines stand in the report's order, but what is read already doesn't move.</summary>
    private void Add(Line line)
    {
        if (_lines.Count == MaxRows)
        {
            // There is no room for its line, but the sum is right.
            _unlisted += line.Amount;
            if (AllRevealed) CountTotal(0f);
            return;
        }

        var at = _lines.Count;
        while (at > _revealed && _lines[at - 1].What.Kind > line.What.Kind) at--;
        _lines.Insert(at, line);
    }

    /// <summary>A moment after the bonus all lines have come in.</summary>
    private bool AskForScreen(float delta)
    {
        _age += delta;
        _nextReveal -= delta;
        _group.Alpha = 0f;
        if (_lines.Count == 0 && _age >= MinShow) Close();
        if (_lines.Count == 0 || _nextReveal > 0f) return false;
        _ticket = HudCentre.Push(CentreChannel.Report, CentrePrio.Reward, LongestShow);
        (_age, _nextReveal) = (0f, 0f);
        return true;
    }

    private bool IsRead()
    {
        var settled = AllRevealed && _age >= _lastReveal + ReadAfter;
        return (settled && _age >= MinShow) || CoopFix2Rules.ReportYields(CoopFix3Rules.ReportFadesEarly(YieldRequested, MatchConfig.mode == MatchMode.Coop), settled);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => YieldRequested = false;
}
