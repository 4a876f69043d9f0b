namespace Quellor;

/// <summary>Finds maps by id, by scene, and the one being played.</summary>
public static partial class MapCatalog
{
    public const string DefaultId = "zirodidez";

    private static int _cachedScene = int.MinValue;
    private static MapInfo? _current;

    /// <summary>Rules answer as on this map, whatever scene is there. For whoever looks at the tables.</summary>
    public static MapInfo? Supposed { get; set; }

    /// <summary>The map of the active scene, or null in the menu.</summary>
    public static MapInfo? Current
    {
        get
        {
            if (Supposed is not null) return Supposed;
            if (Scenes.Active.Handle == _cachedScene) return _current;
            _cachedScene = Scenes.Active.Handle;
            return _current = ForScene(Scenes.Active.Name);
        }
    }

    public static int Tier => Math.Max(1, Current?.tier ?? 1);

    public static string CurrentDisplayName => Current?.displayName ?? Scenes.Active.Name;

    public static string CurrentHaze => string.IsNullOrEmpty(Current?.haze) ? "Haze" : Current.haze;

    public static bool UseLegacyGateLandmarks => Current?.legacyGateLandmarks ?? true;

    public static MapInfo? Get(string? id) => Find(id, map => map.id);

    public static MapInfo? ForScene(string? sceneName) => Find(sceneName, map => map.sceneName);

    public static bool SceneInBuild(string? sceneName) => !string.IsNullOrEmpty(sceneName) && Scenes.IsDefined(sceneName);

    public static List<MapInfo> Available() => [.. All.Where(map => map.InBuild)];

    /// <summary>The wanted map if it can be played, else the first that can.</summary>
    public static MapInfo? Playable(string? id)
    {
        if (Get(id) is { InBuild: true, Unlocked: true } wanted) return wanted;
        return Array.Find(All, map => map.InBuild && map.Unlocked);
    }

    public static string TierName(int tier) => tier switch
    {
        2 => "HARDENED",
        3 => "VETERAN",
        5 => "VETERAN ELITE",
        > 3 => "ELITE",
        _ => "STANDARD",
    };

    /// <summary>Prepares something behind the loading picture of each map, but not of menus. To be said in a hook before the first scene.</summary>
    public static void WhenLoaded(Action<MapInfo> prepare) => Scenes.Loaded += scene =>
    {
        if (ForScene(scene.Name) is { } map) prepare(map);
    };

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookSceneLoads() => WhenLoaded(ApplyStationSchedule);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _current = Supposed = null;
        _cachedScene = int.MinValue;
    }

    private static void ApplyStationSchedule(MapInfo map)
    {
        foreach (var station in Scenes.FindAll<Armory>(includeInactive: true))
            station.opensAfterWave = map.stations.For(station.kind);
    }

    /// <summary>The display asks twice a second, and nothing may be allocated for it.</summary>
    private static MapInfo? Find(string? wanted, Func<MapInfo, string> key)
    {
        if (string.IsNullOrEmpty(wanted)) return null;
        foreach (var map in All)
            if (string.Equals(key(map), wanted, StringComparison.OrdinalIgnoreCase)) return map;
        return null;
    }
}
