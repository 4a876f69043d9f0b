namespace Quellor;

public enum CloudPrefKind { String, Int, Float }

/// <summary>A stored value that travels.</summary>
public readonly record struct CloudPref(CloudPrefKind kind, string? s, int i, float f)
{
    public static CloudPref Str(string? value) => new(CloudPrefKind.String, value ?? "", 0, 0f);

    public static CloudPref Int(int value) => new(CloudPrefKind.Int, null, value, 0f);

    public static CloudPref Float(float value) => new(CloudPrefKind.Float, null, 0, value);
}

/// <summary>How far somebody has come, to tell which of two copies is ahead.</summary>
public readonly record struct CloudProgress(int level, int bestLevel, int xp, int wavesCleared, int runs)
{
    /// <summary>Ranks, and a veteran's levels above.</summary>
    public int Top => Math.Max(level, bestLevel);

    /// <summary>There is nothing to keep.</summary>
    public bool Fresh => xp <= 0 && runs <= 0 && Top < 2;
}

/// <summary>All of a player that goes from one machine to another: stored values as they are, and what they amount to.</summary>
public sealed class CloudSnapshot
{
    public int schema = CloudSyncRules.Schema;

    /// <summary>Of universal time; 0 when it isn't known.</summary>
    public long savedUtcTicks;

    /// <summary>The installation that wrote it.</summary>
    public string device = "";

    /// <summary>The version of the game.</summary>
    public string app = "";

    public CloudProgress progress;

    public SortedDictionary<string, CloudPref> prefs = new(StringComparer.Ordinal);

    public CloudSnapshot Clone() => new()
    {
        schema = schema, savedUtcTicks = savedUtcTicks, device = device, app = app, progress = progress, prefs = new SortedDictionary<string, CloudPref>(prefs, StringComparer.Ordinal),
    };
}
