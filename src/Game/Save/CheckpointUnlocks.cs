namespace Quellor;

/// <summary>How far the player may begin on each map.</summary>
public static class CheckpointUnlocks
{
    private const string Prefix = "zorvik.ckpt.";

    public static int Highest(MapInfo? map) => Highest(map?.sceneName);

    public static int Highest(string? sceneName) => string.IsNullOrEmpty(sceneName) ? 0 : CheckpointRules.Sanitize(Preferences.GetInt(Prefix + sceneName, 0));

    /// <summary>False when it was open already.</summary>
    public static bool Record(string? sceneName, int checkpoint)
    {
        var stored = Highest(sceneName);
        if (string.IsNullOrEmpty(sceneName) || !CheckpointRules.IsCheckpoint(checkpoint) || checkpoint <= stored) return false;
        Preferences.Set(Prefix + sceneName, checkpoint);
        Preferences.Flush();
        Log.Info($"[Checkpoints] {sceneName}: wave {checkpoint} unlocked (was {stored})");
        return true;
    }
}
