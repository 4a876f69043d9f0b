namespace Quellor;

/// <summary>Some links can't come back: a guest is told so soon, not after a minute of silence.</summary>
public sealed partial class NetSession
{
    private DateTime _lastFrameAt;
    private bool _wasInMatch;

    /// <summary>How many seconds the calendar has leapt, and when. Either this machine has slept, or only its clock was put right.</summary>
    private (double Seconds, double At)? _leap;

    private void DeadLinkTick()
    {
        // Nobody tells a desktop that it slept, and its other clocks slept as well. A slow machine may take as long for a map; that is no sleep.
        var away = _wasInMatch ? (Clock.UtcNow - _lastFrameAt).TotalSeconds : 0;
        (_lastFrameAt, _wasInMatch) = (Clock.UtcNow, InMatch);
        if (Leaving || _lostHandled || !InMatch || NetworkManager.Current is not { IsConnectedClient: true, IsServer: false })
        {
            _leap = null;
            return;
        }

        if (CoopFix2Rules.DeadAfterBackground(JoinedRoom(Kind), inMatch: true, connected: true, away, LongestSilenceMs / 1000.0)) _leap = (away, Clock.RealTime);
        if (_link is RelayLink { IsRefused: true }) EndDeadLink("relay_not_connected", 0);
        else if (_leap is var (seconds, at) && Clock.RealTime - at >= LinkWatchRules.SilentSeconds)
        {
            _leap = null;
            // A host who is still heard hasn't given him up.
            if (!(_linkLastHeard > at)) EndDeadLink("background", seconds);
        }
    }

    /// <param name="n">Seconds, where there are any.</param>
    private void EndDeadLink(string why, double n)
    {
        Log.Info($"{Diag}{CoopFix2Rules.DeadLinkDiag(why, n)}");
        HostLost(CoopFix2Rules.DeadLinkReason(why));
    }
}
