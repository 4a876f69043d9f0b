namespace Quellor;

// Invitations to a room, there and back. They wait here until the menu can show them.
public sealed partial class SocialFriends
{
    private readonly List<CoopInvite> _invites = [];
    private readonly Dictionary<string, (string Code, double At)> _sent = [], _heard = [];

    /// <summary>Not answered yet, the newest last; one from each friend.</summary>
    public IReadOnlyList<CoopInvite> Invites => _invites;

    /// <param name="room">Its code, or <see cref="SocialFriendsRules.PendingCode"/> while it still opens.</param>
    public void Invite(string player, string room, Action<bool, string> done)
    {
        var code = SocialFriendsRules.CleanJoinCode(room);
        var now = Clock.RealTime;
        var sentBefore = _sent.TryGetValue(player, out var last);
        var promised = last.Code == SocialFriendsRules.PendingCode && code != SocialFriendsRules.PendingCode;
        var refusal = SocialFriendsRules.InviteRefusal(code, FriendOf(player), promised || !sentBefore ? -1 : now - last.At);
        if (refusal.Length > 0)
        {
            done(false, refusal);
            return;
        }

        _sent[player] = (code, now);
        var message = new InviteMessage("inv", code, GameSettings.Callsign, Profile.Level, OnlineCheck.TrustedUtcNow is not null ? new DateTimeOffset(Now, TimeSpan.Zero).ToUnixTimeSeconds() : 0);
        Do(SocialOp.Invite, () => Online.Friends.Send(player, SocialFriendsRules.Write(message)), static _ => "INVITE SENT", (sent, line) =>
        {
            // Who wasn't reached may be tried again at once.
            if (!sent) _sent.Remove(player);
            done(sent, line);
        });
    }

    /// <summary>He would take another invitation for the last one. He counts from when that reached him.</summary>
    public bool WouldMiss(string player) =>
        _sent.TryGetValue(player, out var last) && last.Code != SocialFriendsRules.PendingCode && Clock.RealTime - last.At < SocialFriendsRules.InvitePerSender + 1;

    /// <summary>He has just heard that a room opens for him, and only its code may follow so soon.</summary>
    public bool IsPromised(string player) =>
        _sent.TryGetValue(player, out var last) && last.Code == SocialFriendsRules.PendingCode && Clock.RealTime - last.At < SocialFriendsRules.InviteGap;

    /// <summary>The player has answered, or the invitation is of no use any more.</summary>
    public void Forget(string player)
    {
        if (_invites.RemoveAll(invite => invite.From.PlayerId == player) > 0) Changed.Raise();
    }

    private void OnSaid(string player, string text)
    {
        if (SocialFriendsRules.Read<InviteMessage>(text) is not { t: "inv" } message || FriendOf(player) is not { } friend || VoiceChat.I.IsBlocked(player)) return;
        var now = Clock.RealTime;
        var heardBefore = _heard.TryGetValue(player, out var last);
        var code = SocialFriendsRules.CleanJoinCode(message.code);
        var age = message.at > 0 && OnlineCheck.TrustedUtcNow is not null ? (Now - DateTime.UnixEpoch).TotalSeconds - message.at : 0;
        if (!SocialFriendsRules.TakesInvite(code, age, last.Code, heardBefore ? now - last.At : -1)) return;
        _heard[player] = (code, now);
        _invites.RemoveAll(invite => invite.From.PlayerId == player);
        _invites.Add(new CoopInvite(friend, code, now, Clock.UtcNow));
        Changed.Raise();
    }

    private void ForgetOldInvites(double now)
    {
        if (_invites.RemoveAll(invite => Math.Max(now - invite.At, (Clock.UtcNow - invite.On).TotalSeconds) > SocialFriendsRules.InviteLife) > 0) Changed.Raise();
    }
}
