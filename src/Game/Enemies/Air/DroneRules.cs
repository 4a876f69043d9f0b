namespace Quellor;

/// <summary>What drones do and what that does. Seconds, metres, metres a second, points of damage.</summary>
public static class DroneRules
{
    public const float OrbitRadiusMin = 6f, OrbitRadiusMax = 10f, OrbitReadyMin = 1.5f, OrbitReadyMax = 3.2f, Hover = 2.2f;
    public const float LockTime = 1f, LockRangeMin = 3.5f, LockRangeMax = 14f, AbortLockout = 1f;
    public const float DiveSpeed = 15f, DiveMaxDistance = 18f, ContactRadius = 0.8f;

    public const float BlastDamage = 55f, BlastRadius = 3.5f, BlastEdge = 0.3f, BlastEnemyShare = 0.5f;

    /// <summary>One at a time rams the same person, not at once after the last, and nobody takes two such blasts in quick succession.</summary>
    public const int MaxDiversPerTarget = 1;
    public const float TargetGap = 2f, PlayerBlastGap = 1.5f;

    /// <summary>What is left in one that is shot down.</summary>
    public const float PopRadius = 3f, PopEnemyDamage = 30f, PopEdge = 0.3f, PopPlayerRadius = 2.5f, PopPlayerDamage = 8f, PopPlayerEdge = 0.4f;

    public const float BomberHealth = 60f, BomberCruise = 8f, BomberSpeed = 5.5f, BomberOverhead = 1.5f, BomberAbove = 1.9f, BomberTell = 1f, BomberCooldown = 8f;
    public const float BomberFirstDelay = 3f, BomberClimbTime = 2.5f, BomberFragFuse = 2.4f, BomberRetarget = 10f;

    public static float BlastAt(float distance, float scale) => Falls(distance, BlastRadius, BlastDamage * scale, BlastEdge);

    public static float PopPlayerAt(float distance) => Falls(distance, PopPlayerRadius, PopPlayerDamage, PopPlayerEdge);

    private static float Falls(float distance, float radius, float damage, float edge) => distance >= radius ? 0f : (1f - (1f - edge) * Math.Max(distance, 0f) / radius) * damage;
}
