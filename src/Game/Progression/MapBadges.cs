namespace Quellor;

/// <summary>
/// The player's badge. Whoever got out of every map may begin them all anew, with harder enemies and the next badge; rank and gear stay.
/// </summary>
public static class MapBadges
{
    private const string SaveKey = "quellor.mapbadges.v1";

    private static MapBadgeSave? _data;

    public static int Level => D.level;

    /// <summary>That of the match: its host's.</summary>
    public static int MatchLevel => WaveDirector.I.Live() is { } match ? MapBadgeRules.Clamp(match.BadgeLevel) : 0;

    public static float EnemyHealthMult => MapBadgeRules.Multiplier(MatchLevel);

    /// <summary>Factor on what enemies do to the squad.</summary>
    public static float EnemyDamageMult => MapBadgeRules.Multiplier(MatchLevel);

    public static bool ExtractionCountsHere => MapBadgeRules.ExtractionCounts(MatchLevel, Level);

    public static IEnumerable<string> Scenes => MapCatalog.All.Select(static map => map.sceneName).Where(static scene => scene.Length > 0);

    public static int ClearedCount => Scenes.Count(static scene => ClimbRecords.Extractions(scene) > 0);

    public static bool AllCleared => Scenes.All(static scene => ClimbRecords.Extractions(scene) > 0);

    public static bool CanReset => MapBadgeRules.CanReset(Level, AllCleared);

    /// <summary>Each badge is offered once by itself.</summary>
    public static bool OfferDue => CanReset && D.offeredFor <= Level;

    /// <summary>Whoever has cleared every map for the first time hasn't seen yet who made them.</summary>
    public static bool CreditsDue => AllCleared && D.level < 1 && D.creditsShown < 1;

    public static int SavedRuns => MapCatalog.All.Count(static map => RunSave.Peek(map.id) is not null);

    /// <summary>A map can be begun at another wave than the first.</summary>
    public static bool HasLaterStarts => MapCatalog.All.Any(static map => CheckpointUnlocks.Highest(map) > 0 || NightmareUnlocks.Unlocked(map));

    private static MapBadgeSave D => _data ??= Read();

    /// <summary>As it is stored.</summary>
    internal sealed class MapBadgeSave
    {
        public int v = 1, level, offeredFor, creditsShown;
        public long[] resetTicks = [];
    }

    public static void MarkOffered()
    {
        if (D.offeredFor >= MapBadgeRules.NextLevel(Level)) return;
        D.offeredFor = MapBadgeRules.NextLevel(Level);
        Save();
    }

    public static void MarkCreditsShown()
    {
        if (D.creditsShown > 0) return;
        D.creditsShown = 1;
        Save();
    }

    /// <summary>All maps begin anew, one badge higher.</summary>
    /// <returns>False when not every map is cleared, or there is no higher badge.</returns>
    public static bool Reset()
    {
        if (!CanReset) return false;
        // What the badge was earned with goes with the same write, so nothing earns two.
        using (Preferences.Together())
        {
            // Deeds and prestige points that follow from these records stay his, also where another machine has brought them just now.
            LiveRuz.EvaluateAll();
            PrestigeWeb.Save();
            D.offeredFor = D.level = MapBadgeRules.NextLevel(Level);
            D.resetTicks = [.. D.resetTicks, DateTime.UtcNow.Ticks];
            Save();
            foreach (var scene in Scenes)
                foreach (var key in (ReadOnlySpan<string>)["best", "extracted", "ckpt", "nm"]) Preferences.Set($"zorvik.{key}.{scene}", 0);
        }

        RunSave.CancelPending();
        foreach (var map in MapCatalog.All) RunSave.DeleteFile(map.id);
        Log.Info($"[MapBadges] reset: badge {MapBadgeRules.Name(Level)} ({Level} stars), map records cleared");
        return true;
    }

    /// <summary>Forgets what was read, when somebody else has written it.</summary>
    public static void ReloadFromPrefs() => _data = null;

    /// <summary>All of it happens in the menu, after the match whose end has saved the rest.</summary>
    private static void Save()
    {
        Records.Store(SaveKey, D);
        CloudSync.RequestUpload();
    }

    private static MapBadgeSave Read()
    {
        var data = Records.Load<MapBadgeSave>(SaveKey);
        (data.level, data.offeredFor) = (MapBadgeRules.Clamp(data.level), MapBadgeRules.Clamp(data.offeredFor));
        data.resetTicks ??= [];
        return data;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _data = null;
}
