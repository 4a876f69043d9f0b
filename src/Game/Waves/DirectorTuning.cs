namespace Quellor;

/// <summary>The wave director's clock and measuring tape. Seconds and metres.</summary>
public static class DirectorTuning
{
    public const float FirstIntermission = 12f;
    public const float Intermission = 30f;
    public const float PostBossIntermission = 35f;

    /// <summary>What a break is cut to when everybody is ready.</summary>
    public const float ReadySkipTo = 5f;

    public const float WaveCompleteHold = 4f;

    /// <summary>The next push comes when no more than this share of the allowed enemies is left alive.</summary>
    public const float PushTriggerAliveFraction = 0.6f;

    /// <summary>It comes after this time in any case.</summary>
    public const float PushMaxHold = 28f;

    public const float ClimaxExtraGap = 2f;

    /// <summary>A push waits this much longer while a human is down.</summary>
    public const float DownedMercyHold = 6f;

    /// <summary>Nobody appears nearer to a player than this.</summary>
    public const float MinSpawnDistance = 18f;

    /// <summary>Gates at this walking distance are liked best.</summary>
    public const float SweetMin = 25f;

    public const float SweetMax = 60f;
    public const float RegionCooldown = 12f;
    public const float PointOccupiedRadius = 1.2f;
    public const float PointReuseDelay = 1f;
    public const float FlankOffset = 14f;
    public const float PaceGapRange = 0.15f;
    public const float PaceTriggerRange = 0.1f;

    /// <summary>Added to breaks while the squad struggles.</summary>
    public const float StruggleIntermissionBonus = 5f;

    /// <summary>From the announcement of a heavy to its arrival.</summary>
    public const float HeavyInboundDelay = 8f;

    public const float HeavyBlockedReroute = 6f;
    public const float HeavyRerouteDelay = 4f;

    /// <summary>Most living enemies of a role; the largest int for no limit.</summary>
    public static int RoleAliveCap(EnemyRole role, bool coop) => coop ? EnemyArchetype.Of(role).mostAliveCoop : EnemyArchetype.Of(role).mostAlive;
}

/// <summary>Breaks last longer where somebody buys by touch.</summary>
public static class TouchBreaks
{
    public const float First = 18f;

    public const float Final = 75f;

    /// <summary>The break before waves 6, 11, 16 and so on.</summary>
    public static bool AfterFifth(int next) => next > 1 && (next - 1) % 5 == 0;

    /// <summary>Lengthens a running break by the difference of the two lengths.</summary>
    public static float Upgrade(float left, float desktopLength, float touchLength) =>
        left <= 0f ? left : left + Math.Max(0f, touchLength - desktopLength);
}
