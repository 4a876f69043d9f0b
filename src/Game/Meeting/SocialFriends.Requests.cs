namespace Quellor;

// What the player does about others. Each answers once, with a line for him.
public sealed partial class SocialFriends
{
    public void SendRequestByCode(string typed, Action<bool, string> done)
    {
        var code = SocialFriendsRules.NormalizeCode(typed);
        if (code.Length == 0) done(false, "CHECK THE CODE");
        else if (code == MyFriendCode) done(false, "THAT'S YOUR CODE");
        else Do(SocialOp.AddByCode, () => Online.Friends.AddByName(code), static now => now is { Now: true } ? "FRIEND ADDED" : "FRIEND REQUEST SENT", done);
    }

    public void SendRequestToPlayer(string player, Action<bool, string> done)
    {
        var name = NameOf(player);
        if (IsBlocked(player)) done(false, "UNBLOCK FIRST");
        else Do(SocialOp.AddById, () => Online.Friends.Add(player), now => now is { Now: true } ? $"{name} IS YOUR FRIEND" : $"FRIEND REQUEST SENT TO {name}", done);
    }

    public void Accept(string player, Action<bool, string> done)
    {
        var name = NameOf(player);
        // His request may have gone while the list still showed it. Then this one is a new request.
        Do(SocialOp.Accept, () => Online.Friends.Add(player), now => now is { Now: false } ? $"FRIEND REQUEST SENT TO {name}" : $"{name} IS YOUR FRIEND", done);
    }

    public void Decline(string player, Action<bool, string> done) => Do(SocialOp.Decline, () => Online.Friends.Decline(player), static _ => "DECLINED", done);

    public void Remove(string player, Action<bool, string> done)
    {
        var name = NameOf(player);
        Do(SocialOp.Remove, () => Online.Friends.Remove(player), _ => $"{name} REMOVED", done);
    }

    /// <summary>He is no friend any more, and is heard of no more.</summary>
    public void Block(string player, Action<bool, string> done)
    {
        var name = NameOf(player);
        Do(SocialOp.Block, () => Online.Friends.Block(player), _ => $"{name} BLOCKED", done);
    }

    public void Unblock(string player, Action<bool, string> done) => Do(SocialOp.Unblock, () => Online.Friends.Unblock(player), static _ => "UNBLOCKED", done);

    /// <summary>As he stands in the list in which he was just pressed: it may have moved meanwhile, and he may be gone from it.</summary>
    private string NameOf(string player)
    {
        var name = FriendOf(player)?.Shown ?? IncomingRequests.Find(one => one.PlayerId == player)?.Shown
            ?? (OnlinePresence.I.Listed.FirstOrDefault(one => one.PlayerId == player) is { } card ? FindCoopRules.Shown(card.Callsign, player) : null);
        return name is null ? "PLAYER" : Loc.AsTyped(name);
    }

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
        if (!fine) Log.Info($"[SocialFriends] {op} failed: {answer.Error}");
        done(fine, fine ? said(answer.Ok ? answer.Value : default) : SocialFriendsRules.Reason(op, answer.Error));
    }
}
