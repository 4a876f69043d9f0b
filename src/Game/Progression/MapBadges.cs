namespace Quellor;

/// <summary>Badges a player has earned on the current map; each makes its enemies harder.</summary>
[Pending("Map badges")]
public static class MapBadges
{
    /// <summary>Factor on enemy damage; 1 without a badge.</summary>
    public static float EnemyDamageMult => 1f;

    public static float EnemyHealthMult => 1f;

    public static int Level => 0;
}
