namespace Quellor;

/// <summary>The player's experience, rank and unlocks.</summary>
[Pending("Profile")]
public static class Profile
{
    public static int Rank => 1;

    public static int XP => 0;

    public static int XpForRank(int rank) => 0;

    /// <summary>The rank that unlocks this id.</summary>
    public static int UnlockRank(string id) => 1;

    public static bool IsUnlocked(string id) => true;
}

/// <summary>How maps weigh in experience and rewards.</summary>
[Pending("Map rewards")]
public static class MapRewardRules
{
    public static int XpMapIndex(int mapIndex, int rank, int[] unlockRanks) => 0;
}
