using System.Globalization;

namespace Quellor;

/// <summary>The heartbeat of the host, also while the match is paused, and the guest who listens for it. It only warns; it never ends a match.</summary>
public sealed partial class NetSession
{
    private readonly NetWriter _beat = new(1);
    private NetworkMessages? _linkEndpoint;
    private double? _linkLastHeard;
    private double _linkLastFrame;
    private double _linkNextBeat;
    private double _linkNextBanner;
    private bool _linkLostShown;

    private void LinkWatchTick()
    {
        var now = Clock.RealTime;
        var ownPause = now - _linkLastFrame;
        _linkLastFrame = now;
        var manager = NetworkManager.Current!;
        if (manager.ShuttingDown || manager.Messages is not { } endpoint)
        {
            LinkReset();
            return;
        }

        if (Net.IsServer) LinkBeat(endpoint, now);
        else if (JoinedRoom(Kind)) LinkListen(manager, endpoint, now, ownPause);
    }

    private void LinkBeat(NetworkMessages endpoint, double now)
    {
        if (!Net.HasRemotePeers || now < _linkNextBeat) return;
        _linkNextBeat = now + LinkWatchRules.HeartbeatSeconds;
        _beat.Clear();
        _beat.Byte(1);
        endpoint.SendToAll(LinkWatchRules.Msg, _beat, Delivery.Unreliable);
    }

    private void LinkListen(NetworkManager manager, NetworkMessages endpoint, double now, double ownPause)
    {
        if (endpoint != _linkEndpoint)
        {
            _linkEndpoint = endpoint;
            _linkLastHeard = null;
            endpoint.Register(LinkWatchRules.Msg, (_, _) => _linkLastHeard = Clock.RealTime);
        }

        // When this machine stood still, nobody knows whether the host was silent.
        if (ownPause > LinkWatchRules.OwnPauseSeconds && _linkLastHeard is not null) _linkLastHeard = now;
        var silence = now - _linkLastHeard ?? 0;
        var minds = !Leaving && !_lostHandled;
        if (minds && LinkWatchRules.ShowLost(true, InMatch, manager.IsConnectedClient, _linkLastHeard is not null, silence)) ShowLinkLost(now, silence);
        else if (_linkLostShown && silence < LinkWatchRules.SilentSeconds) ShowLinkBack(minds);
    }

    private void ShowLinkLost(double now, double silence)
    {
        if (!_linkLostShown) Log.Info($"{Diag}ev=LINK_SILENT s={silence.ToString("0.0", CultureInfo.InvariantCulture)}");
        _linkLostShown = true;
        if (now < _linkNextBanner || PlayerHud.Local.Live() is not { } hud) return;
        _linkNextBanner = now + LinkWatchRules.RepeatSeconds;
        hud.ShowBanner(LinkWatchRules.LostTitle, LinkWatchRules.Line(silence, LongestSilenceMs / 1000.0), LinkWatchRules.BannerSeconds);
    }

    private void ShowLinkBack(bool minds)
    {
        _linkLostShown = false;
        _linkNextBanner = 0;
        Log.Info($"{Diag}ev=LINK_BACK");
        if (minds) PlayerHud.Local.Live()?.ShowToast(LinkWatchRules.BackLine);
    }

    private void LinkReset()
    {
        _linkEndpoint = null;
        _linkLastHeard = null;
        _linkLostShown = false;
        _linkNextBanner = 0;
    }
}
