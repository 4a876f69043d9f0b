namespace Quellor;

public enum MatchMode { Solo, Coop }

/// <summary>What the menu hands over to the match. Survives scene loads.</summary>
public static class MatchConfig
{
    public static MatchMode mode;
    public static string mapId = MapCatalog.DefaultId;

    /// <summary>0 to 1.</summary>
    public static float masterVolume => Options.MasterVolume;

    /// <summary>Multiplies the look speed of mouse and touch.</summary>
    public static float lookSensitivity => Options.MouseLook;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        mode = MatchMode.Solo;
        mapId = MapCatalog.DefaultId;
    }
}
