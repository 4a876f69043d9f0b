namespace Quellor;

/// <summary>On which maps the waves beyond 100 are open, and how far the player got there.</summary>
public static class NightmareUnlocks
{
    private const string Prefix = "zorvik.nm.";

    public static int Stored(string? sceneName) => string.IsNullOrEmpty(sceneName) ? 0 : NightmareRules.Sanitize(Preferences.GetInt(Prefix + sceneName, 0));

    public static int Stored(MapInfo? map) => Stored(map?.sceneName);

    public static bool Unlocked(MapInfo? map) => NightmareRules.IsUnlocked(Stored(map));

    public static int Best(MapInfo? map) => NightmareRules.Best(Stored(map));

    /// <summary>The best wave of a map, as a match on it tells it: beyond 100 only those beyond count.</summary>
    public static int BestInMatch(MapInfo? map) => CheckpointRun.Nightmare ? Best(map) : Profile.BestWave(map);

    /// <summary>False when it was open already.</summary>
    public static bool Unlock(string? sceneName)
    {
        if (string.IsNullOrEmpty(sceneName) || NightmareRules.IsUnlocked(Stored(sceneName))) return false;
        Keep(sceneName, NightmareRules.FinalWave);
        Log.Info($"[Nightmare] {sceneName}: unlocked");
        return true;
    }

    /// <summary>Returns the best wave so far.</summary>
    public static int RecordWave(string? sceneName, int wave)
    {
        var stored = Stored(sceneName);
        var raised = NightmareRules.Raise(stored, wave);
        if (raised > stored && !string.IsNullOrEmpty(sceneName)) Keep(sceneName, raised);
        return NightmareRules.Best(raised);
    }

    private static void Keep(string sceneName, int value)
    {
        Preferences.Set(Prefix + sceneName, value);
        Preferences.Flush();
    }
}
