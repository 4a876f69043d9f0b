using System.Globalization;

namespace Quellor;

/// <summary>What happens when the network under a match fails. Only the first failure of a session counts.</summary>
public sealed partial class NetSession
{
    private const string MenuScene = "MainMenu";
    private const string LostTitle = "CONNECTION LOST";
    private const string XpKept = "XP EARNED IS KEPT";
    private const string MenuButton = "MAIN MENU";

    /// <summary>This machine's own way to the network has failed.</summary>
    private const string ReasonTransport = "transport";

    /// <summary>Whoever was to be joined on the own network last hasn't answered.</summary>
    public bool FoundHostSilent => _link is LanLink && Status == SilentHostLine;

    private string SilentHostLine => $"COULDN'T REACH {(_link.Invite.Length > 0 ? _link.Invite : "HOST")}";

    /// <summary>A client is without its host: in a match the player learns why, in the menu the status tells.</summary>
    private void HostLost(string reason)
    {
        if (Leaving || _lostHandled || (!JoinedRoom(Kind) && !InMatch)) return;
        _lostHandled = true;
        // On the map to which the host had called, he would find himself alone.
        Scenes.Stay();
        var savedFor = 0;
        if (reason.StartsWith(ReasonHostEnded + ":", StringComparison.Ordinal))
        {
            _ = int.TryParse(reason.AsSpan(ReasonHostEnded.Length + 1), NumberStyles.None, CultureInfo.InvariantCulture, out savedFor);
            reason = ReasonHostEnded;
        }

        var (connected, inMatch, kind) = (_clientConnected, InMatch, Kind);
        var broken = IsBroken(reason);
        var closed = reason == ReasonHostEnded || (!inMatch && connected && !broken);
        // Who ended his match, or whose match was over, has nothing to go back to.
        var mayGoBack = reason != ReasonHostEnded && (kind == SessionKind.OnlineClient || kind == SessionKind.LanClient && broken) && GameSession.I.Live() is not { IsDecided: true };
        var code = mayGoBack ? _link.Invite : "";
        var matchOver = CoopFix2Rules.IsMatchOver(reason);
        if (inMatch) HoldLastView();
        // He is asked for there before this guest leaves it.
        var room = inMatch && !matchOver && code.Length > 0 ? _room : null;
        if (room is not null) _room = null;
        DropSession("client_lost");
        if (matchOver || closed) ForgetRecentRoom();
        if (!inMatch && matchOver)
        {
            var link = _link;
            WaitOutside(() => Join(link, kind));
            return;
        }

        // While it builds the next map, a slow machine answers nobody.
        if (!inMatch && reason.Length == 0 && HoldsOutOutside) return;
        _knock = null;
        if (!inMatch)
        {
            SetStatus(reason switch
            {
                ReasonFull => "MATCH FULL",
                NetworkManager.OtherVersion => JoinRecovery.OtherVersionLine,
                _ when connected => closed ? "HOST CLOSED THE LOBBY" : LostTitle,
                _ when kind == SessionKind.OnlineClient => CoopFix2Rules.NoAnswerLine(_rejoins, JoinRecovery.RejoinClosedLine),
                _ => SilentHostLine,
            });
            return;
        }

        if (GameSession.I.Live() is { IsLeavingReport: true } ended)
        {
            // Where a notice would lead him, he is going already.
            ended.Leave();
            return;
        }

        GameSession.I.Live()?.CloseMenusForNotice();
        TimeScale.ReleaseAll();
        var title = reason == ReasonHostEnded ? "MATCH ENDED BY HOST" : broken ? LostTitle : "HOST LEFT THE MATCH";
        if (GameSession.I.Live()?.ReportWithoutHost(title) == true) Log.Info("[NetSession] The run was won: its report stays");
        else if (matchOver) ShowMatchOver();
        else if (code.Length > 0) OfferRejoin(code, room);
        else ShowNotice(title, savedFor > 0 ? $"{RunSaveRules.GoOnTogetherText(savedFor)}\n{XpKept}" : XpKept);
        Log.Info($"[NetSession] Lost the host in a match ({(reason.Length > 0 ? reason : "no reason")})");
    }

    /// <summary>
    /// On the own network nobody can be asked what became of the host. Whoever closes his game says good-bye first.
    /// A host who gave up a sleeper answers him, when he wakes up, that he doesn't know him. And when one of them says what the other can't make sense of,
    /// both are still there.
    /// </summary>
    private bool IsBroken(string reason) => _leap is not null || reason is ReasonTransport or NetworkManager.BadMessage || reason.StartsWith(CoopFix2Rules.DeadLink, StringComparison.Ordinal) || Clock.RealTime - _linkLastHeard >= LinkWatchRules.SilentSeconds;

    private void ServerTransportFailed()
    {
        if (Leaving || _lostHandled) return;
        EndHostedMatch();
    }

    /// <summary>The network stopped under a match that we host, and not because we wanted it to.</summary>
    private void HostStoppedInMatch()
    {
        if (Leaving || _lostHandled || _appQuitting || !InMatch || !HostsRoom(Kind)) return;
        Log.Info("[NetSession] The host's network stopped under the match");
        EndHostedMatch();
    }

    private void EndHostedMatch()
    {
        _lostHandled = true;
        var inMatch = InMatch;
        if (inMatch) HoldLastView();
        DropSession("host_stopped");
        if (!inMatch)
        {
            SetStatus(LostTitle);
            return;
        }

        GameSession.I.Live()?.CloseMenusForNotice();
        ShowNotice(LostTitle);
    }

    private void ShowNotice(string title, string body = XpKept)
    {
        ConfirmDialog.Notice(title, body, MenuButton, () => LeaveToMenu(MenuScene));
        MenuScreen.SettleUnread();
    }

    /// <summary>Keeps the last picture of the match behind the dialog, after the player and its camera have gone with the session.</summary>
    private static void HoldLastView()
    {
        if (Camera.Main is not { } seen) return;
        var view = new SceneObject("[LostLinkView]") { Tag = "Main" }.Add<Camera>();
        view.Transform.SetPose(seen.Transform.Position, seen.Transform.Rotation);
        view.CopyFrom(seen);
        view.Target = null;
        view.Order = seen.Order - 1;
        // A film that looks down from above the haze ends with the session.
        Fog.Opening.Hold(view, Fog.Opening.Value);
    }
}
