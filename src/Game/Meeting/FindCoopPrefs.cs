namespace Quellor;

/// <summary>What others may see of this player, and ask him.</summary>
public static class FindCoopPrefs
{
    public static readonly Option<bool> ShowOnline = new("zorvik.settings.showOnline", true);
    public static readonly Option<bool> FriendRequests = new("zorvik.settings.friendRequests", true);
}
