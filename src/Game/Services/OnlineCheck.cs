using System.Globalization;

namespace Quellor;

/// <summary>
/// Whether the player's service can be reached, and the true time, which follows from its clock. Without a service there is no true time, and nobody is told
/// that he is offline.
/// </summary>
public sealed class OnlineCheck : Component
{
    private const double PollEvery = 1;

    /// <summary>A machine that takes as long for a map asks once too often, which harms nobody.</summary>
    private static readonly TimeSpan ShortestSleep = TimeSpan.FromSeconds(20);

    private static OnlineCheck? _inst;
    private static bool _haveSample;
    private static double _lastCheckAt = double.NegativeInfinity, _sampleRt;
    private static long _sampleUtc;
    private static int _checks;

    private NetworkReach _lastReach;
    private double _nextPoll;
    private DateTime _polledOn = Clock.UtcNow;

    /// <summary>The last check reached it.</summary>
    public static bool IsOnline { get; private set; }

    /// <summary>A check has ended, and there is somebody to reach.</summary>
    public static bool Known { get; private set; }

    public static bool Checking { get; private set; }

    /// <summary>What screens ask: nothing is claimed before the first check.</summary>
    public static bool KnownOffline => Known && !IsOnline;

    /// <summary>Ticks of universal time; null while nobody vouches for it.</summary>
    public static long? TrustedUtcNow => IsOnline && _haveSample ? OnlineRules.TrustedNow(_sampleUtc, _sampleRt, Clock.RealTime) : null;

    /// <summary>After each check that succeeded, and once when the service can't be reached.</summary>
    public static Signal<bool> Changed { get; } = new();

    [LoadHook(LoadPhase.AfterFirstScene)]
    public static void Boot()
    {
        if (_inst.Exists()) return;
        _inst = Services.Create<OnlineCheck>();
        _inst._lastReach = Device.Profile.Network;
        Request(force: true);
    }

    /// <summary>Asks, unless somebody does already or the last answer is fresh.</summary>
    public static void Request(bool force = false)
    {
        if (_inst.Live() is { } check && OnlineRules.NeedsCheck(Checking, Known, _lastCheckAt, Clock.RealTime, force)) check.Check();
    }

    public static string Describe()
    {
        var said = (Known ? IsOnline ? "online" : "offline" : "not checked yet") + (Checking ? ", checking" : "");
        if (TrustedUtcNow is { } trusted)
        {
            var ahead = (Clock.UtcNow.Ticks - trusted) / TimeSpan.TicksPerSecond;
            said += string.Create(CultureInfo.InvariantCulture, $", server time {new DateTime(trusted):yyyy-MM-dd HH:mm:ss} UTC (device {ahead:+0;-0;0} s)");
        }

        var last = double.IsInfinity(_lastCheckAt) ? "never" : string.Create(CultureInfo.InvariantCulture, $"{Clock.RealTime - _lastCheckAt:0} s ago");
        return $"{said}, {_checks} check(s), last {last}";
    }

    protected override void OnUpdate()
    {
        if (Clock.RealTime < _nextPoll) return;
        _nextPoll = Clock.RealTime + PollEvery;
        var otherReach = Device.Profile.Network != _lastReach;
        _lastReach = Device.Profile.Network;
        // The clock that carries the service's time on may have slept with the machine.
        var slept = Clock.UtcNow - _polledOn > ShortestSleep;
        _polledOn = Clock.UtcNow;
        // The player may have named his service only now, it is back, or it has gone away. In a match nobody asks while it is there.
        if (otherReach || Online.Web.KeepsTime && (slept || !IsOnline || !GameSession.I.Exists())) Request(otherReach || slept);
    }

    protected override void OnFocus(bool focused)
    {
        if (focused) Request(force: true);
    }

    private async void Check()
    {
        Checking = true;
        Answer<DateTime> time;
        try
        {
            time = await Wait.For(this, Online.Web.Check(), OnlineRules.TimeoutSeconds);
        }
        finally
        {
            Checking = false;
        }

        // Whoever hears of it may ask again at once.
        Finish(time);
    }

    private static void Finish(Answer<DateTime> time)
    {
        var (wasKnown, wasOnline) = (Known, IsOnline);
        _checks++;
        _lastCheckAt = Clock.RealTime;
        Known = time.Error != OnlineError.NoService;
        IsOnline = time.Ok && OnlineRules.IsBelievable(time.Value);
        if (IsOnline) (_sampleUtc, _sampleRt, _haveSample) = (time.Value.Ticks, Clock.RealTime, true);
        if (Known != wasKnown || IsOnline != wasOnline) Log.Info($"[Online] {Describe()}");
        if (IsOnline || wasOnline || Known && !wasKnown) Changed.Raise(IsOnline);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _inst = null;
        (IsOnline, Known, Checking, _haveSample) = (false, false, false, false);
        (_lastCheckAt, _sampleRt, _sampleUtc, _checks) = (double.NegativeInfinity, 0, 0, 0);
    }
}
