namespace Quellor;

// Inviting a friend. A room is opened for him if there is none, and he hears of it at once.
public sealed partial class FindCoop
{
    private const double RoomMayTake = 70, SaidFor = 90;

    private (SocialPerson Friend, double Until, bool Told)? _inviting;
    private (string Name, double Until) _invited = ("", 0);

    /// <summary>What stands in the empty place of a host's room while somebody is expected there; null for what is always said.</summary>
    public (string First, string Second)? HostLines => !OnHostPage || Net.HasRemotePeers ? null
        : _inviting is var (friend, _, _) ? FindCoopRules.InvitedLines(friend.Shown, roomIsUp: false)
        : Clock.RealTime < _invited.Until ? FindCoopRules.InvitedLines(_invited.Name, roomIsUp: true)
        : Quick.OwnsRoom ? (StagingView.Waiting, QuickMatchRules.WaitingLine)
        : null;

    /// <summary>What the page of a guest says while a friend's room opens, or empty.</summary>
    public string JoinLine => _waitsFor is var (friend, _) && !InSession ? FindCoopRules.InviteWaitLine(friend.Shown) : "";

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
        if (!OnHostPage || Net.HasRemotePeers) _invited = default;
        if (_inviting is not var (friend, until, told)) return;
        if (!OnHostPage || Clock.RealTime > until || Net.HasRemotePeers) _inviting = null;
        else if (RoomCode is { Length: > 0 } code)
        {
            _inviting = null;
            Send(code);
        }
        else if (!told)
        {
            _inviting = (friend, until, Told: true);
            Send(SocialFriendsRules.PendingCode);
        }

        void Send(string room) => SocialFriends.I.Invite(friend.PlayerId, room, (sent, line) =>
        {
            if (Destroyed) return;
            if (sent) _invited = (friend.Shown, Clock.RealTime + SaidFor);
            else if (_inviting?.Friend == friend) _inviting = null;
            if (!sent) Say(line);
        });
    }
}
