namespace Quellor;

/// <summary>What the wave, its modifier and being elite make of one enemy.</summary>
public struct EnemyScaling
{
    public float health;
    public float damage;

    /// <summary>The archetype's aim error is divided by it.</summary>
    public float accuracy;

    /// <summary>Above 1: runs faster and holds closer.</summary>
    public float aggression;

    public float reaction;
    public float burstPause;

    /// <summary>Spread factor of the first shots after gaining sight; it settles to 1.</summary>
    public float settleStart;

    /// <summary>Seconds until it has settled.</summary>
    public float settleTime;

    /// <summary>Spread that each further shot of a burst adds.</summary>
    public float burstClimb;

    public static readonly EnemyScaling Default = new()
    {
        health = 1f, damage = 1f, accuracy = 1f, aggression = 1f, reaction = 1f, burstPause = 1f, settleStart = 2f, settleTime = 1.6f,
    };
}
