namespace Quellor.Engine;

/// <summary>
/// Turns the times at which another process moved things into times here. Packets come sooner or later; the soonest tell
/// how far the clocks are apart, and the difference drifts slowly so that no jitter shows.
/// </summary>
internal sealed class PoseClock
{
    /// <summary>Moving things are shown this late, so that the next pose has usually come before it is needed.</summary>
    public const double Lateness = 0.1;

    private const double Drift = 0.02;

    private double _offset, _latest;
    private bool _known, _wasLate;

    /// <summary>The moment on the other's clock that is shown now.</summary>
    public double ShownTime => Clock.RealTime - _offset - Lateness;

    public void Heard(double sentAt)
    {
        // Behind newer ones comes only what the line has held up: that tells nothing of the clocks.
        if (sentAt < _latest) return;
        _latest = sentAt;
        var offset = Clock.RealTime - sentAt;
        // A second off is a machine that slept or a new route, not jitter. A single packet may have been lost and sent again.
        var isLate = _known && offset > _offset + 1;
        if (!_known || offset < _offset || (isLate && _wasLate)) _offset = offset;
        else if (!isLate) _offset += (offset - _offset) * Drift;
        (_known, _wasLate) = (true, isLate);
    }
}
