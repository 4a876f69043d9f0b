namespace Quellor;

// What the run has earned is explained once its numbers have been read.
public sealed partial class GameOverPanel
{
    /// <summary>Seconds after the last promotion.</summary>
    private const double BriefingAfter = 1.6;

    /// <summary>When the bar of ranks came to rest; below 0 before that, and without end once the briefing was offered.</summary>
    private double _countedAt = -1;

    private void OfferBriefing()
    {
        if (_countedAt < 0) _countedAt = Clock.RealTime;
        if (Clock.RealTime - _countedAt < BriefingAfter || !Ready || _exitAt >= 0 || _wish != Choice.None) return;
        _countedAt = double.PositiveInfinity;
        if (BriefingLedger.Pending) UnlockBriefing.OpenReel();
    }
}
