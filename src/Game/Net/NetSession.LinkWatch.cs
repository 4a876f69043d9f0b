using System.Globalization;

namespace Quellor;

/// <summary>The heartbeat of the host, also while the match is paused, and the guest who listens for it. It only warns; it never ends a match.</summary>
public sealed partial class NetSession
{
    private static readonly Announcement<byte> Beat =
        new(SendTo.Clients, static _ => I.Live()?.HearBeat(), name: LinkWatchRules.Msg, anywhere: true);

    private double? _linkLastHeard;
    private double _linkLastFrame;
    private double _linkNextBeat;
    private double _linkNextBanner;
    private bool _linkLostShown;
    private int _linkBanner;
    private SilenceNote? _silence;

    /// <summary>For a guest in a lobby, where no note at the foot of the screen says so.</summary>
    public bool HostIsSilent => Clock.RealTime - _linkLastHeard >= LinkWatchRules.DoubtfulSeconds;

    private void LinkWatchTick()
    {
        var now = Clock.RealTime;
        var ownPause = now - _linkLastFrame;
        _linkLastFrame = now;
        var manager = NetworkManager.Current!;
        if (manager.ShuttingDown || !manager.IsListening)
        {
            LinkReset();
            return;
        }

        if (Net.IsServer) LinkBeat(now);
        else if (JoinedRoom(Kind)) LinkListen(manager, now, ownPause);
    }

    private void LinkBeat(double now)
    {
        if (!Net.HasRemotePeers || now < _linkNextBeat) return;
        _linkNextBeat = now + LinkWatchRules.HeartbeatSeconds;
        Beat.Send(1);
    }

    private void HearBeat() => _linkLastHeard = Clock.RealTime;

    private void LinkListen(NetworkManager manager, double now, double ownPause)
    {
        // When this machine stood still, nobody knows whether the host was silent.
        if (ownPause > LinkWatchRules.OwnPauseSeconds && _linkLastHeard is not null) _linkLastHeard = now;
        var silence = now - _linkLastHeard ?? 0;
        var minds = !Leaving && !_lostHandled;
        // The banner is for the fight. Whatever else he may be looking at, this says it, too.
        if (minds && InMatch && manager.IsConnectedClient && silence >= LinkWatchRules.SilentSeconds) (_silence.Live() ?? (_silence = SilenceNote.Create(Transform))).Show(silence, LongestSilenceMs / 1000.0);
        else _silence.Live()?.Hide();
        if (minds && LinkWatchRules.ShowLost(true, InMatch, manager.IsConnectedClient, _linkLastHeard is not null, silence)) ShowLinkLost(now, silence);
        else if (_linkLostShown && silence < LinkWatchRules.SilentSeconds) ShowLinkBack(minds);
    }

    private void ShowLinkLost(double now, double silence)
    {
        if (!_linkLostShown) Log.Info($"{Diag}ev=LINK_SILENT s={silence.ToString("0.0", CultureInfo.InvariantCulture)}");
        _linkLostShown = true;
        if (now < _linkNextBanner || PlayerHud.Local.Live() is not { } hud) return;
        _linkNextBanner = now + LinkWatchRules.RepeatSeconds;
        _linkBanner = hud.ShowBanner(LinkWatchRules.LostTitle, LinkWatchRules.Line(silence), LinkWatchRules.BannerSeconds, Color.Clear, CentrePrio.Danger);
    }

    private void ShowLinkBack(bool minds)
    {
        _linkLostShown = false;
        _linkNextBanner = 0;
        HudCentre.Finish(_linkBanner);
        Log.Info($"{Diag}ev=LINK_BACK");
        if (minds) PlayerHud.Local.Live()?.ShowToast(LinkWatchRules.BackLine);
    }

    private void LinkReset()
    {
        _silence.Live()?.Hide();
        _linkLastHeard = null;
        _linkLostShown = false;
        _linkNextBanner = 0;
    }
}
