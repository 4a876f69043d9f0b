namespace Quellor;

/// <summary>How maps weigh in experience and rewards.</summary>
[Pending("Map rewards")]
public static class MapRewardRules
{
    public static int XpMapIndex(int mapIndex, int rank, int[] unlockRanks) => 0;
}
