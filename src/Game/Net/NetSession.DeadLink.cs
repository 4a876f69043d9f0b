namespace Quellor;

/// <summary>Some links can't come back: a guest is told so at once, not after a minute of silence.</summary>
public sealed partial class NetSession
{
    private DateTime _lastFrameAt;
    private bool _wasInMatch;

    private void DeadLinkTick()
    {
        // Nobody tells a desktop that it slept, and its other clocks slept as well. A slow machine may take as long for a map; that is no sleep.
        var away = _wasInMatch ? (Clock.UtcNow - _lastFrameAt).TotalSeconds : 0;
        (_lastFrameAt, _wasInMatch) = (Clock.UtcNow, InMatch);
        if (Leaving || _lostHandled || !InMatch || NetworkManager.Current is not { IsConnectedClient: true, IsServer: false }) return;
        if (CoopFix2Rules.DeadAfterBackground(JoinedRoom(Kind), inMatch: true, connected: true, away, LongestSilenceMs / 1000.0)) EndDeadLink("background", away);
        else if (_link is RelayLink { IsRefused: true }) EndDeadLink("relay_not_connected", 0);
    }

    /// <param name="n">Seconds, where there are any.</param>
    private void EndDeadLink(string why, double n)
    {
        Log.Info($"{Diag}{CoopFix2Rules.DeadLinkDiag(why, n)}");
        HostLost(CoopFix2Rules.DeadLinkReason(why));
    }
}
