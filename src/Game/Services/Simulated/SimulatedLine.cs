namespace Quellor;

/// <summary>
/// The way to a simulated service: as slow, broken or silent as a test wants it, by the game's clocks. What is asked happens when the answer is due.
/// </summary>
public sealed class SimulatedLine
{
    private static int _lines;

    private readonly List<(double Due, Action Run)> _onTheWay = [];

    public SimulatedLine() => Loop.On(FramePhase.NetworkIn, $"Simulated services {++_lines}", Arrive);

    /// <summary>Seconds from a question to its answer, and from a change to whoever hears of it.</summary>
    public float Delay { get; set; }

    /// <summary>What every call comes to from now on; nothing is done then.</summary>
    public OnlineError Fault { get; set; } = OnlineError.None;

    /// <summary>Calls get through and are done, but nobody hears what came of them.</summary>
    public bool LosesAnswers { get; set; }

    /// <summary>News doesn't get through, and isn't told again later, as while the machine sleeps.</summary>
    public bool IsDeaf { get; set; }

    /// <summary>Calls get through, and nothing else: the relay's port is closed on the way.</summary>
    public bool IsRelayClosed { get; set; }

    /// <summary>Somebody is signed in. Without him there are few answers.</summary>
    public bool IsSignedIn { get; set; } = true;

    /// <summary>Whom this machine belongs to since it was shown his code; null for its own player.</summary>
    public string? Joined { get; set; }

    public Task<Answer<T>> Ask<T>(Func<Answer<T>> what, bool ofAnybody = false)
    {
        var answer = new TaskCompletionSource<Answer<T>>();
        var fault = Fault;
        Later(() =>
        {
            var said = fault != OnlineError.None ? fault : IsSignedIn || ofAnybody ? what() : OnlineError.SignedOut;
            answer.SetResult(LosesAnswers ? OnlineError.RequestTimedOut : said);
        });
        return answer.Task;
    }

    public void Later(Action run) => _onTheWay.Add((Clock.RealTime + Delay, run));

    private void Arrive()
    {
        for (var i = 0; i < _onTheWay.Count; i++)
        {
            if (_onTheWay[i].Due > Clock.RealTime) continue;
            var run = _onTheWay[i].Run;
            _onTheWay.RemoveAt(i--);
            run();
        }
    }
}
