namespace Quellor;

/// <summary>The one queue for the middle of the screen, on a clock that stands still while nobody could read it.</summary>
public static class HudCentre
{
    private const float LongestStep = 0.25f;

    /// <summary>What is said during a film, in a shop or in a menu behind which the match goes on waits for its end, but not as long as the fallen do.</summary>
    private const float LongestWait = 15f;

    private static readonly int[] Claims = new int[16];

    private static float _step, _unseen;

    /// <summary>Hours into a match, a frame is next to nothing beside them.</summary>
    private static double _clock;
    private static double _lastReal = -1;
    private static long _tickedFrame = -1;

    private static CentreQueue Q { get; } = new();

    public static float Now
    {
        get
        {
            if (_tickedFrame == Clock.Frame) return (float)_clock;
            _tickedFrame = Clock.Frame;
            var step = _lastReal < 0 ? 0f : Math.Clamp((float)(Clock.RealTime - _lastReal), 0f, LongestStep);
            _lastReal = Clock.RealTime;
            var (inMenu, goesOn) = (GameSession.I.Live() is { IsPaused: true }, GameSession.CoopRunning);
            // A break is there to shop in, however long that takes.
            if (PlayerHud.Silenced && !HudWave.Active) _unseen = step;
            else _unseen = PlayerHud.Silenced || CinematicDirector.HidesHud || (inMenu && goesOn) ? _unseen + step : 0f;
            _step = (inMenu && !goesOn) || LoadingScreen.Visible || _unseen is > 0f and < LongestWait ? 0f : step;
            _clock += _step;
            // What nobody can read behind the loading picture or the report of a run, and in the last film before it, would still be heard.
            Q.Blocked = LoadingScreen.Visible || PromotionHud.LockupVisible || ExtractionEvents.OutroActive || GameSession.I.Live() is { IsGameOver: true };
            Q.Covered = _unseen > 0f;
            Q.Tick((float)_clock);
            return (float)_clock;
        }
    }

    /// <summary>Seconds by which its clock went on in this frame, for whatever grows old with it.</summary>
    public static float Delta => Now >= 0f ? _step : 0f;

    /// <param name="outdated">Whether it has become untrue while it waited. Then it is dropped, however urgent it was.</param>
    public static int Push(CentreChannel channel, CentrePrio prio, float seconds, string? key = null, object? data = null, Func<bool>? outdated = null) =>
        Q.Push(channel, prio, seconds, Now, key, data, outdated);

    public static float Alpha(int ticket) => ticket <= 0 ? 0f : Q.Alpha(ticket, Now);

    public static bool Showing(int ticket) => Now >= 0f && Q.Showing(ticket);

    public static bool Live(int ticket) => Now >= 0f && Q.Live(ticket);

    public static float ShownFor(int ticket) => Q.ShownFor(ticket, Now);

    public static int ActiveOf(CentreChannel channel) => Now >= 0f ? Q.ActiveOf(channel) : 0;

    public static object? DataOf(int ticket) => Q.DataOf(ticket);

    public static string? ExtraOf(int ticket) => Q.ExtraOf(ticket);

    public static int VersionOf(int ticket) => Q.VersionOf(ticket);

    public static bool AnyLive(params ReadOnlySpan<CentreChannel> channels) => Now >= 0f && Q.AnyLive(channels);

    /// <summary>Something lies over it: what shows there isn't read.</summary>
    public static bool Covered => Now >= 0f && Q.Covered;

    /// <summary>Danger, or something large that is never dropped, shows or waits.</summary>
    public static bool AnyImportant => Now >= 0f && Q.AnyImportant;

    public static void Finish(int ticket) => Q.Finish(ticket, Now);

    /// <summary>Something that came in while a cleared wave is announced joins that announcement.</summary>
    public static bool MergeIntoCleared(string extra) => Q.TryMerge(CentreChannel.Banner, CentreRules.ClearedPart, extra);

    /// <summary>A message that its owner draws all by itself.</summary>
    public static bool Claim(CentreChannel channel, CentrePrio prio, float seconds) => (Claims[(int)channel] = Push(channel, prio, seconds)) > 0;

    public static bool Holds(CentreChannel channel) => Showing(Claims[(int)channel]);

    public static float AlphaOf(CentreChannel channel) => Alpha(Claims[(int)channel]);

    /// <summary>Its owner has nothing more to say.</summary>
    public static void Release(CentreChannel channel) => Finish(Claims[(int)channel]);

    /// <summary>At the start of each match.</summary>
    [LoadHook(LoadPhase.StaticReset)]
    public static void Clear()
    {
        Q.Clear();
        Array.Clear(Claims);
        (_clock, _step, _unseen, _lastReal, _tickedFrame) = (0d, 0f, 0f, -1, -1);
    }
}
