/*
 * Measures the round trip of an online session and logs its average, 95th percentile and maximum.
 * Tick, which is given the present session kind, collects samples in Window; every half minute
 * Flush summarises them, publishes Average and empties Window, so no sample counts in two lines. A
 * change of kind flushes what is left and starts both timers anew.
 */
namespace Quellor;

/// <summary>How long messages take there and back while an online session runs: a sample a second, a line each half minute.</summary>
public static class NetRttLog
{
    private const double SampleEvery = 1, LogEvery = 30;
    private const int Most = 120;

    private static readonly List<float> Window = new(40);

    private static SessionKind _lastKind;
    private static double _nextSample, _nextLog;

    /// <summary>Milliseconds in the last half minute of this session; -1 while nobody knows.</summary>
    public static int Average { get; private set; } = -1;

    public static void Tick(SessionKind kind, bool inMatch)
    {
        var now = Clock.RealTime;
        if (kind != _lastKind)
        {
            // Comes before _lastKind and Window are overwritten, so that the last line carries the
            // old session's kind and samples.
            if (IsOnline(_lastKind)) Flush("RTT_END", _lastKind, inMatch);
            _lastKind = kind;
            Window.Clear();
            (_nextSample, _nextLog, Average) = (now + SampleEvery, now + LogEvery, -1);
        }

        if (!IsOnline(kind)) return;
        if (now >= _nextSample)
        {
            _nextSample = now + SampleEvery;
            // An answer of -1 fails the pattern, so a second without a partner adds nothing rather
            // than pulling the average down.
            if (Rtt() is >= 0 and var rtt && Window.Count < Most) Window.Add(rtt);
        }

        if (now < _nextLog) return;
        _nextLog = now + LogEvery;
        Flush("RTT", kind, inMatch);
    }

    /// <summary>False without any samples.</summary>
    public static bool Summarize(IReadOnlyCollection<float>? samples, out float average, out float p95, out float max)
    {
        (average, p95, max) = (0f, 0f, 0f);
        if (samples is not { Count: > 0 }) return false;
        var sorted = samples.Order().ToArray();
        average = (float)(sorted.Sum(each => (double)each) / sorted.Length);
        // Nearest rank: of 30 samples, 28.5 rounds up to 29, which is index 28. A single sample
        // gives rank 1, index 0.
        p95 = sorted[Math.Clamp((int)Math.Ceiling(sorted.Length * 0.95), 1, sorted.Length) - 1];
        max = sorted[^1];
        return true;
    }

    private static void Flush(string what, SessionKind kind, bool inMatch)
    {
        // Without samples no line is written, and Average stays as it was.
        if (!Summarize(Window, out var average, out var p95, out var max)) return;
        Average = Ms(average);
        var region = RelayRegionPick.LastRegion is { Length: > 0 } known ? known : "default";
        Log.Info($"{NetDiag.Tag}ev={what} kind={(kind == SessionKind.OnlineHost ? "online-host" : "online-client")} region={region} n={Window.Count} "
            + $"avg={Average} p95={Ms(p95)} max={Ms(max)} match={NetDiag.Flag(inMatch)}");
        Window.Clear();
    }

    private static bool IsOnline(SessionKind kind) => kind is SessionKind.OnlineHost or SessionKind.OnlineClient;

    private static int Ms(float ms) => (int)MathF.Round(ms, MidpointRounding.ToEven);

    /// <summary>-1 while nobody is at the other end.</summary>
    private static float Rtt()
    {
        if (NetworkManager.Current is not { IsListening: true, ShuttingDown: false } network) return -1;
        if (!Net.IsServer) return network.RoundTrip(0);
        // The host measures one partner, the first in the list that isn't client 0, which is the
        // host himself.
        foreach (var client in network.ConnectedClients)
            if (client != 0) return network.RoundTrip(client);
        return -1;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Window.Clear();
        (_lastKind, _nextSample, _nextLog, Average) = (SessionKind.None, 0, 0, -1);
    }
}
