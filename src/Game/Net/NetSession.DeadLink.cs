namespace Quellor;

/// <summary>Some links can't come back: that is known soon, not after a minute of silence.</summary>
public sealed partial class NetSession
{
    /// <summary>Seconds. Whoever plays is heard many times meanwhile.</summary>
    private const float HeardWithin = 2.5f;

    private DateTime _lastFrameAt;
    private bool _wasInMatch;

    /// <summary>How many seconds the calendar has leapt, and when. Either this machine has slept, or only its clock was put right.</summary>
    private (double Seconds, double At)? _leap;

    private void DeadLinkTick()
    {
        // Nobody tells a desktop that it slept, and its other clocks slept as well. A slow machine may take as long for a map; that is no sleep.
        var away = _wasInMatch == InMatch ? (Clock.UtcNow - _lastFrameAt).TotalSeconds : 0;
        (_lastFrameAt, _wasInMatch) = (Clock.UtcNow, InMatch);
        if (HostsRoom(Kind) && !Leaving)
        {
            WakeHost(away);
            return;
        }

        if (Leaving || _lostHandled || NetworkManager.Current is not { IsConnectedClient: true, IsServer: false })
        {
            _leap = null;
            return;
        }

        if (CoopFix2Rules.DeadAfterBackground(JoinedRoom(Kind), away, LongestSilenceMs / 1000.0)) _leap = (away, Clock.RealTime);
        if (InMatch && _link is RelayLink { IsRefused: true }) EndDeadLink("relay_not_connected", 0);
        else if (_leap is var (seconds, at) && Clock.RealTime - at >= LinkWatchRules.SilentSeconds)
        {
            _leap = null;
            // A host who is still heard hasn't given him up.
            if (!(_linkLastHeard > at)) EndDeadLink("background", seconds);
        }
    }

    /// <summary>
    /// A partner has given up a host who slept for so long. Until his silence was noticed, the match would run on over one who still types his password, and the lobby
    /// show a partner who has gone.
    /// </summary>
    private void WakeHost(double away)
    {
        if (Net.HasRemotePeers && away >= LongestSilenceMs / 1000.0) _leap = (away, Clock.RealTime);
        if (_leap is not { } leap || Net.HasRemotePeers && Clock.RealTime - leap.At < LinkWatchRules.SilentSeconds) return;
        _leap = null;
        var manager = NetworkManager.Current!;
        foreach (var client in manager.ConnectedClients.ToArray())
            if (client != 0 && !manager.Hears(client, HeardWithin)) manager.Disconnect(client);
        if (!Net.HasRemotePeers) GameSession.I.Live()?.PauseForHim();
    }

    /// <param name="n">Seconds, where there are any.</param>
    private void EndDeadLink(string why, double n)
    {
        Log.Info($"{Diag}{CoopFix2Rules.DeadLinkDiag(why, n)}");
        HostLost(CoopFix2Rules.DeadLinkReason(why));
    }
}
