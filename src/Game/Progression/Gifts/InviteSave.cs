namespace Quellor;

/// <summary>What is known of the player's invitations. Only he himself can know more than the service: the code that waits to be linked.</summary>
public sealed class InviteSave
{
    /// <summary>The player whom the rest is about.</summary>
    public string pid = "";

    /// <summary>The phone's store has said all that it knows.</summary>
    public bool refChecked;

    /// <summary>A friend's code, typed or from the store, that waits to be linked.</summary>
    public string refCode = "";

    public bool refFromStore;

    /// <summary>The rank at which the store's code was read.</summary>
    public int refRank;

    /// <summary>Why the last one brought nothing, until the player has read it.</summary>
    public InviteRefusal refused;

    /// <summary>He has been on the page. Before that the service isn't asked.</summary>
    public bool used;

    public string myCode = "";
    public bool linked;
    public int counted, applied;
    public bool completeSeen;
    public int reportedRank;
    public bool reached;
    public List<InviteFriend> friends = [];

    /// <summary>Gifts that were paid and that the menu has yet to tell of: which friend brought them, and 0 for the welcome.</summary>
    public List<int> untold = [];

    public void Repair()
    {
        (pid, refCode, myCode, friends, untold) = (pid ?? "", refCode ?? "", myCode ?? "", friends ?? [], untold ?? []);
        friends.RemoveAll(static friend => friend is null);
    }

    /// <summary>Somebody else plays on this machine now.</summary>
    public InviteSave For(string player) => player == pid ? this : new InviteSave
    {
        pid = player, refChecked = refChecked, refCode = refCode, refFromStore = refFromStore, refRank = refRank, used = used,
    };
}
