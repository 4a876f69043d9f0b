namespace Quellor;

// Inviting a friend. A room is opened for him if there is none, and he hears of it at once.
public sealed partial class FindCoop
{
    private const double RoomMayTake = 70, SaidFor = 90;

    /// <summary>Seconds in which a friend who knows of this player's room has come to it.</summary>
    private const double ComesWithin = 15;

    private (SocialPerson Friend, double Until, bool Told)? _inviting;
    private (SocialPerson? Friend, double Until) _invited;

    /// <summary>Which room's code the player has copied for somebody, and until when he waits for that one.</summary>
    private (string Code, double Until) _sent = ("", 0);

    /// <summary>Who is in a room with this player; empty for nobody.</summary>
    private string _company = "";

    /// <summary>What stands in the empty place of a host's room while somebody is expected there; null for what is always said.</summary>
    public (string First, string Second)? HostLines => !HasRoom || Net.HasRemotePeers ? null
        : _inviting is var (friend, _, _) ? FindCoopRules.InvitedLines(friend.Shown, roomIsUp: false)
        : _invited.Friend is { } invited && Clock.RealTime < _invited.Until ? FindCoopRules.InvitedLines(invited.Shown, roomIsUp: true)
        : Quick.OwnsRoom && RoomCode.Length > 0 && CoopCheckpoint.PickFor(Map) < 1 ? (StagingView.Waiting, QuickMatchRules.WaitingLine)
        : null;

    /// <summary>What the page of a guest says while a friend's room opens, or empty.</summary>
    public string JoinLine => _waitsFor is var (friend, _) && !InSession ? FindCoopRules.InviteWaitLine(friend.Shown) : "";

    /// <summary>Whoever gets the code has to read it first, and finds nobody if the player has gone to another room by then.</summary>
    public void CodeCopied() => _sent = (RoomCode, Clock.RealTime + SaidFor);

    public void InviteFriend(SocialPerson friend)
    {
        if (RoomCode is { Length: > 0 } code && !Net.HasRemotePeers) SocialFriends.I.Invite(friend.PlayerId, code, static (_, line) => Say(line));
        else if (!CoopUnlock.CanHost) Say(CoopUnlock.LockedTitle);
        else if (!InSession)
        {
            _inviting = (friend, Clock.RealTime + RoomMayTake, Told: false);
            OpenHostPage();
        }
    }

    private void SendInvite()
    {
        SeeCompany();
        if (!OnHostPage || Net.HasRemotePeers) _invited = default;
        GoToExpected();
        if (_inviting is not var (friend, until, told)) return;
        if (!OnHostPage || Clock.RealTime > until || Net.HasRemotePeers) _inviting = null;
        else if (SocialFriends.I.WouldMiss(friend.PlayerId)) return;
        else if (RoomCode is { Length: > 0 } code)
        {
            _inviting = null;
            Send(code);
        }
        else if (!told && !SocialFriends.I.IsPromised(friend.PlayerId))
        {
            _inviting = (friend, until, Told: true);
            Send(SocialFriendsRules.PendingCode);
        }

        void Send(string room) => SocialFriends.I.Invite(friend.PlayerId, room, (sent, line) =>
        {
            if (Destroyed) return;
            if (sent) _invited = (friend, Clock.RealTime + SaidFor);
            else if (_inviting?.Friend == friend) _inviting = null;
            if (!sent) Say(line);
        });
    }

    /// <summary>Two who have met need no answer to what one sent the other before. What a third friend has sent still counts when they part.</summary>
    private void SeeCompany()
    {
        var company = (Net.HasRemotePeers || IsIn) && NetSession.I.Live() is { } session ? session.PartnerPlayer : "";
        if (company == _company) return;
        _company = company;
        SocialFriends.I.Forget(company);
    }

    /// <summary>The friend whom this player expects has invited him: at the same time, or because he missed the first invitation.</summary>
    private void GoToExpected()
    {
        if (_invited.Friend is not { PlayerId: var player } || SocialFriends.I.Invites.FirstOrDefault(one => one.From.PlayerId == player) is not { IsPending: false } invite) return;
        // Whoever was let in is on his way here.
        if (Clock.RealTime < _comesUntil || OpensFor(player) && Clock.RealTime - invite.At < ComesWithin) return;
        _invited = default;
        SocialFriends.I.Forget(player);
        JoinRoom(new RoomInvite(invite.Code, null));
    }

    /// <summary>Of two who call each other in the same moment, one has the room. Both know which.</summary>
    private static bool OpensFor(string player) => string.CompareOrdinal(OnlinePresence.Me, player) < 0;
}
