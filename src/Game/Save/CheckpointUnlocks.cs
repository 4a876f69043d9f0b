/*
 * Stores, per scene, the highest checkpoint that is open, and reads it back through the checkpoint
 * rules. Record only ever raises that value, for waves cleared in play and for the backfill from
 * saved runs. BackfillOnce does its work until its own key is set.
 */
namespace Quellor;

/// <summary>How far the player may begin on each map.</summary>
public static class CheckpointUnlocks
{
    private const string Prefix = "zorvik.ckpt.", BackfillKey = "zorvik.ckptfill.v2";

    public static int Highest(MapInfo? map) => Highest(map?.sceneName);

    /// <summary>
    /// Sanitize rounds down to a listed wave, so a stored 37 counts as 30.
    /// </summary>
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

    /// <summary>Runs that were saved before there were later starts count, too, once.</summary>
    public static void BackfillOnce()
    {
        if (Preferences.GetInt(BackfillKey) != 0) return;
        var opened = 0;
        foreach (var map in MapCatalog.All)
            if (RunSave.Peek(map.id) is { soloAllAlong: true, startWave: 1 } run && Record(map.sceneName, CheckpointRules.Sanitize(run.wavesCleared))) opened++;
        // Set only after the loop: a backfill that breaks off runs again, and Record ignores what
        // is open already.
        Preferences.Set(BackfillKey, 1);
        Preferences.Flush();
        Log.Info($"[Checkpoints] backfill from saved solo runs: {opened} map(s); best waves are not used (they include co-op)");
    }
}
