namespace Quellor;

/// <summary>How a phone's pictures come, beside how many were asked for.</summary>
public enum PacingState
{
    Unknown,
    Ok,

    /// <summary>Evenly, but only every second or third: the screen's own rate doesn't fit.</summary>
    Divided,

    /// <summary>The phone has no time for more.</summary>
    DeviceBound,
}

/// <summary>What helps against a rate that is divided, in the order in which it is tried.</summary>
public enum PacingRemedy { None, ReapplyCap, PinPanelToCap, PinPanelMultiple, Compensate }

/// <summary>Pictures come evenly only where the screen changes a whole number of times for each of them.</summary>
public static class FramePacingRules
{
    /// <summary>Preferred least rate of a screen: below, everything seems to flicker.</summary>
    private const double MinPanelHz = 59;

    private const double MultipleTolerance = 0.02;

    /// <summary>How many times the screen changes for one picture; 0 when that is no whole number.</summary>
    public static int Multiple(double hz, int cap)
    {
        if (hz <= 0 || cap < 1) return 0;
        var times = Math.Round(hz / cap);
        return times >= 1 && Math.Abs(hz / cap - times) <= MultipleTolerance * times ? (int)times : 0;
    }

    /// <summary>The rate to ask the screen for; 0 when none fits.</summary>
    public static double PickRefresh(int cap, IReadOnlyList<double> rates)
    {
        var fitting = rates.Where(rate => Multiple(rate, cap) > 0).ToArray();
        var usual = fitting.Where(static rate => rate >= MinPanelHz).ToArray();
        return usual.Length > 0 ? usual.Min() : fitting.DefaultIfEmpty().Max();
    }

    /// <summary>Share of the frames that took about as long as the others.</summary>
    public static double EvenShare(IReadOnlyList<float> milliseconds, double tolerance)
    {
        if (milliseconds.Count == 0) return 0;
        double mean = 0, even = 0;
        foreach (var frame in milliseconds) mean += frame / milliseconds.Count;
        foreach (var frame in milliseconds)
            if (Math.Abs(frame - mean) <= tolerance) even++;
        return even / milliseconds.Count;
    }

    /// <param name="achieved">Pictures a second.</param>
    /// <param name="worked">Milliseconds that the phone had to do for one; negative when nobody knows.</param>
    public static PacingState Diagnose(int cap, double achieved, double evenShare, double worked)
    {
        if (cap < 1 || achieved <= 0) return PacingState.Unknown;
        if (achieved >= 0.9 * cap) return PacingState.Ok;
        var times = Math.Round(cap / achieved);
        if (times >= 2 && evenShare >= 0.85 && Math.Abs(cap / achieved - times) <= 0.06 * times)
            return worked >= 0.65 * (1000 / achieved) ? PacingState.DeviceBound : PacingState.Divided;
        return worked > 0.9 * (1000.0 / cap) ? PacingState.DeviceBound : PacingState.Unknown;
    }

    /// <summary>More pictures than were asked for.</summary>
    public static bool Overshoot(int cap, double achieved) => cap > 0 && achieved > 1.15 * cap;

    /// <summary>There is time for asking for more than is wanted.</summary>
    public static bool CanCompensate(int cap, double worked) => cap >= 1 && worked >= 0 && worked < 600.0 / cap;

    public static PacingRemedy Next(PacingRemedy tried, bool canCompensate) => tried switch
    {
        PacingRemedy.None             => PacingRemedy.ReapplyCap,
        PacingRemedy.ReapplyCap       => PacingRemedy.PinPanelToCap,
        PacingRemedy.PinPanelToCap    => PacingRemedy.PinPanelMultiple,
        PacingRemedy.PinPanelMultiple => canCompensate ? PacingRemedy.Compensate : PacingRemedy.None,
        _                             => PacingRemedy.None,
    };
}
