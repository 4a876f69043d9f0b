namespace Quellor.Engine;

/// <summary>
/// The sound device of this machine, kept 60 ms ahead, or more where frames take longer. The game goes on without one,
/// and takes up the next that appears.
/// </summary>
public sealed class Speakers : ISoundOutput, IDisposable
{
    private const int LeastAhead = Mixer.Rate * 60 / 1000;
    private const int MostAhead = Mixer.Rate * 250 / 1000;
    private const int AheadStep = Mixer.Rate * 25 / 1000;

    /// <summary>A device that takes nothing for so many seconds is gone.</summary>
    private const double Patience = 2;

    /// <summary>Seconds between two searches at most: whoever switches his headphones on late isn't to sit there in silence.</summary>
    private const double LongestPause = 30;

    private readonly ISoundDevice _device;
    private double _searched;
    private double _nextSearch = Patience;
    private double _lastDrained;
    private int _ahead = LeastAhead;
    private int _lastQueued;

    public Speakers() : this(new SystemSound()) { }

    internal Speakers(ISoundDevice device)
    {
        _device = device;
        Open();
        Mixer.Output = this;
    }

    internal bool IsOpen { get; private set; }

    int ISoundOutput.CountWanted()
    {
        var now = Clock.RealTime;
        if (!IsOpen && now - _searched > _nextSearch) Open();
        if (!IsOpen) return -1;
        var queued = _device.Queued;
        if (queued < _lastQueued || queued == 0) _lastDrained = now;
        // It ran dry, which is heard as a crackle. The longer lead melts away again within a minute or two.
        _ahead = queued == 0 && _lastQueued > 0 ? Math.Min(_ahead + AheadStep, MostAhead) : Math.Max(_ahead - 1, LeastAhead);
        _lastQueued = queued;
        if (queued >= 0 && now - _lastDrained < Patience) return Math.Max(0, _ahead - queued);

        // Nobody listens at the other end any more.
        Close();
        return -1;
    }

    void ISoundOutput.Push(ReadOnlySpan<float> samples)
    {
        if (!IsOpen) return;
        _device.Push(samples);
        _lastQueued += samples.Length / 2;
    }

    public void Dispose()
    {
        if (Mixer.Output == this) Mixer.Output = null;
        _device.Dispose();
    }

    private void Open()
    {
        _searched = _lastDrained = Clock.RealTime;
        _lastQueued = 0;
        IsOpen = _device.Open();
        // Where none works, trying again and again would only cost time.
        _nextSearch = IsOpen ? Patience : Math.Min(_nextSearch * 2, LongestPause);
    }

    private void Close()
    {
        _device.Close();
        IsOpen = false;
        _searched = Clock.RealTime;
    }
}
