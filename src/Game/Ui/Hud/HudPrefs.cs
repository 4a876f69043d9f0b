namespace Quellor;

/// <summary>How much the display says during a fight.</summary>
public enum HudMode : byte { Full, Clean, Minimal }

/// <summary>What the player has chosen for the display. Each choice counts from the same moment on and is kept.</summary>
public static class HudPrefs
{
    public const string KeyMode = "zorvik.hud.mode";
    public const string KeyHints = "zorvik.hud.hints";
    public const string KeyHintMatches = "zorvik.hud.hintMatches";

    public static readonly string[] ModeNames = ["FULL", "CLEAN", "MINIMAL"];

    private static HudMode? _mode;
    private static bool? _hints;

    public static HudMode Mode => _mode ??= (HudMode)Math.Clamp(Preferences.GetInt(KeyMode, (int)HudMode.Clean), 0, (int)HudMode.Minimal);

    public static bool Hints => _hints ??= Preferences.GetInt(KeyHints, 1) == 1;

    /// <summary>Matches begun, as long as they are few enough for hints.</summary>
    public static int HintMatches
    {
        get => Preferences.GetInt(KeyHintMatches, 0);
        set => Preferences.Set(KeyHintMatches, value);
    }

    /// <summary>Counts the changes, for those who keep what follows from them.</summary>
    public static int Version { get; private set; }

    public static void SetMode(HudMode mode)
    {
        _mode = mode;
        Save(KeyMode, (int)mode);
    }

    public static void SetHints(bool on)
    {
        _hints = on;
        Save(KeyHints, on ? 1 : 0);
    }

    private static void Save(string key, int value)
    {
        Preferences.Set(key, value);
        Preferences.Flush();
        Version++;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_mode, _hints, Version) = (null, null, 0);
}
