namespace Quellor;

// Who wants to join this player, and who invites him.
public sealed partial class FindCoop
{
    /// <summary>Seconds in which a room has to be open for whoever was let in; he waits a little longer.</summary>
    private const double RoomFor = OnlinePresenceRules.AcceptedWait - 5;

    private const double InviteWait = 80, LeastToDecide = 3;

    /// <summary>Who was told that the room opens, and until when.</summary>
    private (string Player, double Until)? _accepted;

    /// <summary>Until then, somebody who has the code may still come.</summary>
    private double _comesUntil;

    /// <summary>Whose room this player waits for, after he has said yes.</summary>
    private (SocialPerson Friend, double Since)? _waitsFor;

    /// <summary>Friends whose opening room he doesn't want: the code that follows asks him no second time.</summary>
    private readonly Dictionary<string, double> _declined = [];

    /// <summary>On the way to somebody else's room. A yes would tell whoever asks that there is no place, though there is one if that room can't be reached.</summary>
    private static bool IsLeaving => !OnHostPage && NetSession.I.Live() is { Busy: true, WaitsForNextMatch: false };

    /// <summary>Asks whoever has a card to let this player join.</summary>
    public void AskTap(PresenceEntry entry) => OnlinePresence.I.Ask(entry, (outcome, code) =>
    {
        if (Destroyed) return;
        if (outcome != AskOutcome.Accepted) Say(OnlinePresenceRules.OutcomeLine(outcome, FindCoopRules.Shown(entry.Callsign, entry.PlayerId)));
        else if (!InSession && !LoadingScreen.Visible) JoinRoom(new RoomInvite(code, null));
    });

    /// <summary>Whoever has gone elsewhere meanwhile couldn't follow a yes. A room would be opened for nobody.</summary>
    private void TakeBackQuestion()
    {
        if (_waitsFor is not null || InSession && Quick.Phase != QuickMatchPhase.Joining) OnlinePresence.I.CancelAsk();
    }

    private void ShowVisitors()
    {
        var popup = MenuScreen.Find<JoinRequestPopup>();
        // Whoever gave up needs no answer, and who has company now follows nobody. Only the room that quick match has just found gives way to a friend's.
        if (popup is not null && (popup.Request is { } shown ? !OnlinePresence.I.Requests.Contains(shown) : Net.HasRemotePeers || IsIn && Quick.Phase != QuickMatchPhase.Joining))
        {
            popup.Close();
            MenuScreen.SettleUnread();
        }

        if (popup is not null || !TakesVisitors || IsLeaving) return;
        foreach (var request in OnlinePresence.I.Requests)
        {
            var bothAsk = OnlinePresence.I.Asking?.PlayerId == request.PlayerId;
            if (request.Shown || (bothAsk && !OpensFor(request.PlayerId))) continue;
            request.Shown = true;
            if (bothAsk)
            {
                OnlinePresence.I.CancelAsk();
                Accept(request);
                MenuScreen.SettleUnread();
                return;
            }

            var left = request.SeenAt + OnlinePresenceRules.PopupLife - Clock.RealTime;
            // Whoever expects a friend has no place for anybody else, and no code leads to a room on his own network.
            var hasNoPlace = _inviting is not null || _waitsFor is not null || NetSession.I.Live() is { Kind: SessionKind.LanHost };
            if (!hasNoPlace && left >= LeastToDecide) ShowRequest(request, (float)left);
            else OnlinePresence.I.Answer(request.PlayerId, hasNoPlace ? OnlinePresenceRules.AnswerFull : OnlinePresenceRules.AnswerNo);
            return;
        }

        foreach (var invite in SocialFriends.I.Invites.ToArray())
            if (_declined.Remove(invite.From.PlayerId, out var until) && !invite.IsPending && Clock.RealTime < until) SocialFriends.I.Forget(invite.From.PlayerId);
        if (SocialFriends.I.Invites is [.., var newest] && MayFollow(newest)) ShowInvite(newest);
    }

    /// <summary>Whoever is on his way to somebody else, or expects him, couldn't follow it. Alone in a room of his own he can, once the friend's is open.</summary>
    private bool MayFollow(CoopInvite invite) =>
        !OnHostPage ? !InSession && _waitsFor is null
        : !Net.HasRemotePeers && !invite.IsPending && _inviting is null && _accepted is null && Clock.RealTime >= _invited.Until && _invited.Friend?.PlayerId != invite.From.PlayerId;

    private void ShowRequest(JoinRequest request, float seconds) => JoinRequestPopup.Show(
        "JOIN REQUEST", request.Rank, FindCoopRules.Shown(request.Callsign, request.PlayerId),
        OnlinePresenceRules.PopupLine(Map?.displayName ?? "", CoopUnlock.CanHost ? CoopCheckpoint.PickFor(Map) : 0), seconds,
        () => Accept(request), () => Refuse(request), request);

    /// <summary>Whoever wasn't there to press anything may like to be asked again soon.</summary>
    private static void Refuse(JoinRequest request)
    {
        if (Clock.RealTime < request.SeenAt + OnlinePresenceRules.PopupLife) OnlinePresence.I.TurnAway(request.PlayerId);
        else OnlinePresence.I.Answer(request.PlayerId, OnlinePresenceRules.AnswerNo);
    }

    private void ShowInvite(CoopInvite invite)
    {
        var from = invite.From;
        JoinRequestPopup.Show("CO-OP INVITE", from.Rank, from.Shown, "INVITES YOU TO PLAY CO-OP", (float)OnlinePresenceRules.PopupLife, () => Accept(invite), () =>
        {
            if (SocialFriends.I.Invites.Any(one => one.From.PlayerId == from.PlayerId && one.IsPending)) _declined[from.PlayerId] = Clock.RealTime + 120;
            SocialFriends.I.Forget(from.PlayerId);
        });
        // Older ones have been overtaken.
        foreach (var other in SocialFriends.I.Invites.ToArray())
            if (other != invite) SocialFriends.I.Forget(other.From.PlayerId);
    }

    /// <summary>Whoever waits outside of a match goes elsewhere now. While he knocks there he would count as being in a session.</summary>
    private static void StopKnocking()
    {
        if (NetSession.I.Live() is { WaitsForNextMatch: true } session) session.EndLobby();
    }

    private void Accept(JoinRequest request)
    {
        StopKnocking();
        if (RoomCode is { Length: > 0 } code && !Net.HasRemotePeers)
        {
            LetIn(request.PlayerId, code);
            return;
        }

        string answer;
        if (Net.HasRemotePeers) answer = OnlinePresenceRules.AnswerFull;
        else if (!CoopUnlock.CanHost) answer = OnlinePresenceRules.AnswerNoHost;
        // A room that is on its way has a place, unless somebody else was promised it. So has one whose relay is silent for a moment.
        else if (InSession && (_accepted is not null || !OnHostPage || NetSession.I is not ({ Busy: true } or { RelayLost: true }))) answer = OnlinePresenceRules.AnswerFull;
        else
        {
            answer = OnlinePresenceRules.AnswerOk;
            _accepted = (request.PlayerId, Clock.RealTime + RoomFor);
            if (!OnHostPage) OpenHostPage();
        }

        OnlinePresence.I.Answer(request.PlayerId, answer);
    }

    /// <summary>He is on his way as soon as he knows the code.</summary>
    private void LetIn(string player, string code)
    {
        _comesUntil = Clock.RealTime + ComesWithin;
        OnlinePresence.I.Answer(player, code);
    }

    /// <summary>The code follows as soon as there is one.</summary>
    private void AnswerAccepted()
    {
        if (_accepted is not var (player, until)) return;
        if (RoomCode is { Length: > 0 } code && !Net.HasRemotePeers) LetIn(player, code);
        // His relay is closed, and no code leads to the room that he has on his own network instead.
        else if (NetSession.I.Live() is { Kind: SessionKind.LanHost }) OnlinePresence.I.Answer(player, OnlinePresenceRules.AnswerNoHost);
        else if (Clock.RealTime > until || !OnHostPage) OnlinePresence.I.Answer(player, OnlinePresenceRules.AnswerNo);
        else return;
        _accepted = null;
    }

    private void Accept(CoopInvite shown)
    {
        StopKnocking();
        if (OnHostPage ? Net.HasRemotePeers : InSession) return;
        var friend = shown.From;
        // While he thought about it, the code may have come, or the invitation have grown too old to be shown.
        var invite = SocialFriends.I.Invites.FirstOrDefault(one => one.From.PlayerId == friend.PlayerId) ?? shown;
        if (!invite.IsPending)
        {
            SocialFriends.I.Forget(friend.PlayerId);
            JoinRoom(new RoomInvite(invite.Code, null));
            return;
        }

        _waitsFor = (friend, Clock.RealTime);
        Quick.Stop();
        MenuScreen.Find<FindCoopScreen>()?.Close();
        Object.Get<MainMenu>()!.ShowPage(MainMenu.Page.Join);
    }

    private void WaitForRoom()
    {
        if (_waitsFor is not var (friend, since)) return;
        var waited = Clock.RealTime - since;
        var invite = SocialFriends.I.Invites.FirstOrDefault(one => one.From.PlayerId == friend.PlayerId);
        var left = waited > 3 && MenuScreen.Find<JoinPage>() is null;
        if (invite is not { IsPending: false } && !left && !InSession && waited < InviteWait) return;
        _waitsFor = null;
        SocialFriends.I.Forget(friend.PlayerId);
        if (invite is { IsPending: false } && !InSession && !LoadingScreen.Visible) JoinRoom(new RoomInvite(invite.Code, null));
        else if (waited >= InviteWait && !left) Say("THE ROOM DIDN'T OPEN · ASK YOUR FRIEND TO INVITE AGAIN");
    }
}
