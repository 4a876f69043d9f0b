namespace Quellor;

/// <summary>The gun that each map pays for a finished climb.</summary>
[Pending("Reward guns")]
public static class MapRewardGuns
{
    public static bool IsRewardId(string id) => false;

    /// <summary>The player has earned it.</summary>
    public static bool Unlocks(string id) => false;

    /// <summary>How to earn it.</summary>
    public static string LockLabel(string id) => "";
}
