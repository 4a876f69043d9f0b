namespace Quellor;

public enum MatchMode { Solo, Coop }

/// <summary>What the menu hands over to the match. Survives scene loads.</summary>
public static class MatchConfig
{
    public static MatchMode mode;
    public static string mapId = MapCatalog.DefaultId;

    /// <summary>0 to 1.</summary>
    public static float masterVolume = 1f;

    /// <summary>Multiplies every look speed.</summary>
    public static float lookSensitivity = 1f;

    /// <summary>The scene of the chosen map. Setting a scene that isn't a map keeps the map that was chosen.</summary>
    public static string gameScene
    {
        get => MapCatalog.Get(mapId)?.sceneName ?? "Zirodidez";
        set
        {
            if (MapCatalog.ForScene(value) is { } map) mapId = map.id;
            else Log.Warn($"[MatchConfig] '{value}' is not a MapCatalog scene; keeping map '{mapId}'.");
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        mode = MatchMode.Solo;
        mapId = MapCatalog.DefaultId;
        masterVolume = lookSensitivity = 1f;
    }
}
