namespace Quellor;

/// <summary>One boss: who he is, whom he brings, and what his card says.</summary>
public sealed class BossDef(EnemyRole role, string id, string name, string file, int wave, float health, float scale, float introSize, string job)
{
    public EnemyRole role { get; } = role;
    public string id { get; } = id;
    public string name { get; } = name;

    /// <summary>His name in one word. His cries go by the name of his class.</summary>
    public string file { get; } = file;

    /// <summary>The wave he is made for. When he comes is up to <see cref="BossSchedule"/>.</summary>
    public int wave { get; } = wave;

    /// <summary>Later waves that suit him.</summary>
    public int[] milestones { get; init; } = [];

    public float health { get; } = health;
    public float headMultiplier { get; init; } = 2f;
    public float scale { get; } = scale;

    /// <summary>Share of his health that he keeps for one last thing; his bar marks it.</summary>
    public float lastStandAt { get; init; }

    /// <summary>Size of his figure on the card.</summary>
    public float introSize { get; } = introSize;

    public string job { get; } = job;

    /// <summary>The same in a wave that he shares, if he does less there.</summary>
    public string jobShared { get; init; } = job;

    /// <summary>How to beat him. His bar says it when it comes up.</summary>
    public string counter { get; init; } = "";

    /// <summary>Played when he is announced.</summary>
    public string warnKey { get; init; } = "UI/stinger__boss";

    public EnemyRole escortRole { get; init; }
    public int escortCount { get; init; }
    public bool escortElite { get; init; }
    public EnemyVariant escortVariant { get; init; }

    /// <summary>Takes a heavy's place in the last push that has one, not in the first.</summary>
    public bool lastPush { get; init; }

    /// <summary>Bodies that share one health bar.</summary>
    public int teamSize { get; init; } = 1;

    public bool IsTeam => teamSize > 1;
}
