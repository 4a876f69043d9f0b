namespace Quellor.Engine;

/// <summary>
/// The clocks of a frame. None of them moves while a frame runs, and headless they move only by the given step.
/// Game time follows pause and slow motion and is never reset by a scene load.
/// </summary>
public static class Clock
{
    /// <summary>No frame counts for more game time than this, however long it took.</summary>
    public const float LongestDelta = 1f / 3f;

    /// <summary>Game time since the start, in seconds.</summary>
    public static float Time => (float)PreciseTime;

    public static double PreciseTime { get; private set; }

    /// <summary>Game time of this frame; inside a fixed step, the length of that step.</summary>
    public static float Delta { get; internal set; }

    /// <summary>Time since the start that no pause stops.</summary>
    public static float UnscaledTime => (float)_unscaledTime;

    public static float UnscaledDelta { get; private set; }

    /// <summary>For films and whatever else should be seen whole, and for buttons that do something else when they are held: the same, but a frame much longer than the last one counts for little.</summary>
    public static float SteadyDelta { get; private set; }

    /// <summary>All of them together: what began in a long frame has hardly begun when it ends.</summary>
    public static double SteadyTime { get; private set; }

    /// <summary>Seconds since the program started.</summary>
    public static double RealTime { get; private set; }

    public static DateTime UtcNow { get; private set; } = DateTime.UnixEpoch;

    public static long Frame { get; private set; }

    /// <summary>Game seconds of a fixed step. In slow motion the steps are as long, but come less often.</summary>
    public static float FixedDelta { get; set; } = 0.02f;

    /// <summary>How fast game time runs; set through <see cref="TimeScale"/>.</summary>
    public static float Scale => TimeScale.Current;

    /// <summary>How far game time is on its way to the next fixed step, 0 to 1.</summary>
    internal static float FixedPart => Math.Clamp((float)(_fixedDue / FixedDelta), 0f, 1f);

    /// <summary>All that a frame is measured by, for whatever has a time of its own.</summary>
    internal static Reading Now
    {
        get => new(PreciseTime, _unscaledTime, Delta, UnscaledDelta, SteadyDelta, Frame);
        set => (PreciseTime, _unscaledTime, Delta, UnscaledDelta, SteadyDelta, Frame) = (value.Time, value.Unscaled, value.Delta, value.UnscaledDelta, value.SteadyDelta, value.Frame);
    }

    internal readonly record struct Reading(double Time, double Unscaled, float Delta, float UnscaledDelta, float SteadyDelta, long Frame)
    {
        /// <summary>A frame of this length later.</summary>
        public Reading After(float delta) => new(Time + delta, Unscaled + delta, delta, delta, delta, Frame + 1);
    }

    private const float Hitch = 0.05f;

    private static double _unscaledTime;
    private static double _fixedDue;

    internal static void Advance(float realDelta, DateTime? utcNow)
    {
        Frame++;
        RealTime += realDelta;
        UtcNow = utcNow ?? UtcNow.AddSeconds(realDelta);
        SteadyDelta = Math.Min(realDelta, Math.Clamp(UnscaledDelta, Hitch, LongestDelta));
        SteadyTime += SteadyDelta;
        UnscaledDelta = realDelta;
        _unscaledTime += realDelta;
        Delta = Math.Min(realDelta, LongestDelta) * Scale;
        PreciseTime += Delta;
        _fixedDue += Delta;
    }

    /// <summary>True while another fixed step is due in this frame.</summary>
    internal static bool TakeFixedStep()
    {
        // A hair of tolerance: 60 frames of 1/60 s must give 50 steps, not 49.
        if (_fixedDue < FixedDelta - 1e-6) return false;
        _fixedDue -= FixedDelta;
        return true;
    }

    /// <summary>Sets the calendar of a headless run.</summary>
    public static void SetUtc(DateTime utc) => UtcNow = utc;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        PreciseTime = RealTime = SteadyTime = _unscaledTime = _fixedDue = 0;
        Delta = UnscaledDelta = SteadyDelta = 0;
        Frame = 0;
        FixedDelta = 0.02f;
        UtcNow = DateTime.UnixEpoch;
    }
}

/// <summary>
/// Who wants game time to run slower, and how slow. The lowest wish wins, so a pause (0) beats everything.
/// </summary>
public static class TimeScale
{
    private static readonly Held<float> Wishes = Held.Lowest(1f);

    public static float Current => Wishes.Value;

    /// <summary>Keeps game time at or below this scale until the same owner releases it or is destroyed.</summary>
    public static void Hold(object owner, float scale) => Wishes.Hold(owner, Math.Max(0f, scale));

    public static void Release(object owner) => Wishes.Release(owner);

    /// <summary>A match is over, and with it every reason to slow its time.</summary>
    [LoadHook(LoadPhase.StaticReset)]
    public static void ReleaseAll() => Wishes.ReleaseAll();
}
