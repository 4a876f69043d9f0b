namespace Quellor;

/// <summary>How the squad gets out after wave 100. Seconds and metres.</summary>
public static class ExtractionTuning
{
    public const float HoldSeconds = 120f;

    /// <summary>From the call until holding begins, wherever the squad is.</summary>
    public const float CalledGrace = 45f;

    public const float ZoneRadius = 7f;
    public const float ZoneHeight = 4f;
    public const float HelicopterLead = 14f;

    /// <summary>What is left to hold at least while a boss stands.</summary>
    public const float BossHoldFloor = 15f;

    public const float MinBoardSeconds = 5f;

    /// <summary>Nobody who plays stands so long outside the zone without a step or a look.</summary>
    public const float AwayAfter = 30f;

    /// <summary>So long in all the helicopter waits for partners who still load the map.</summary>
    public const float WaitsForLoading = 60f;
    public const float ExtractBeat = 18.6f;
}
