namespace Quellor;

// What the run has earned is explained once its numbers have been read.
public sealed partial class GameOverPanel
{
    /// <summary>Seconds after the last promotion.</summary>
    private const double BriefingAfter = 1.6;

    /// <summary>When the bar of ranks came to rest; below 0 before that, and without end once the briefing was offered.</summary>
    private double _countedAt = -1;

    private bool _reviewAsked;

    private void OfferBriefing()
    {
        if (double.IsPositiveInfinity(_countedAt)) AskReview();
        if (_countedAt < 0) _countedAt = Clock.RealTime;
        if (Clock.RealTime - _countedAt < BriefingAfter || !Ready || _exitAt >= 0 || _wish != Choice.None) return;
        _countedAt = double.PositiveInfinity;
        if (!BriefingLedger.Pending) return;
        UnlockBriefing.OpenReel();
    }

    /// <summary>Once he has seen all of it.</summary>
    private void AskReview()
    {
        if (_reviewAsked || !Ready || _exitAt >= 0 || _wish != Choice.None) return;
        _reviewAsked = true;
        ReviewPrompt.AfterReport(_data, solo: _data.partner is null && !Net.IsClientOnly && !Net.HasRemotePeers);
    }
}
