namespace Quellor;

// What the player does about others. Each answers once, with a line for him.
public sealed partial class SocialFriends
{
    public void SendRequestByCode(string typed, Action<bool, string> done)
    {
        var code = SocialFriendsRules.NormalizeCode(typed);
        if (code.Length == 0) done(false, "CHECK THE CODE");
        else if (code == MyFriendCode) done(false, "THAT'S YOUR CODE");
        else Do(SocialOp.AddByCode, () => Online.Friends.AddByName(code), static now => now is { Now: true } ? "FRIEND ADDED" : "REQUEST SENT", done);
    }

    public void SendRequestToPlayer(string player, Action<bool, string> done)
    {
        if (IsBlocked(player)) done(false, "UNBLOCK FIRST");
        else Do(SocialOp.AddById, () => Online.Friends.Add(player), static now => now is { Now: true } ? "FRIEND ADDED" : "REQUEST SENT", done);
    }

    public void Accept(string player, Action<bool, string> done) => Do(SocialOp.Accept, () => Online.Friends.Add(player), static _ => "FRIEND ADDED", done);

    public void Decline(string player, Action<bool, string> done) => Do(SocialOp.Decline, () => Online.Friends.Decline(player), static _ => "DECLINED", done);

    public void Remove(string player, Action<bool, string> done) => Do(SocialOp.Remove, () => Online.Friends.Remove(player), static _ => "REMOVED", done);

    /// <summary>He is no friend any more, and is heard of no more.</summary>
    public void Block(string player, Action<bool, string> done) => Do(SocialOp.Block, () => Online.Friends.Block(player), static _ => "BLOCKED", done);

    public void Unblock(string player, Action<bool, string> done) => Do(SocialOp.Unblock, () => Online.Friends.Unblock(player), static _ => "UNBLOCKED", done);

    /// <summary>Whatever came of it, the lists are read anew: what was half done shows as it is.</summary>
    private async void Do<T>(SocialOp op, Func<Task<Answer<T>>> ask, Func<T?, string> said, Action<bool, string> done)
    {
        if (!Available)
        {
            done(false, Reason);
            Refresh();
            return;
        }

        var answer = await Wait.For(this, ask(), Patience);
        (_readAgain, _readAt) = (true, 0);
        var fine = answer.Ok || SocialFriendsRules.IsDoneAnyway(op, answer.Error);
        done(fine, fine ? said(answer.Ok ? answer.Value : default) : SocialFriendsRules.Reason(op, answer.Error));
    }
}
