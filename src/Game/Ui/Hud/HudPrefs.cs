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

    public const string KeySize = "zorvik.hud.size";
    public const string KeyWidth = "zorvik.hud.width";

    public static readonly string[] SizeNames = ["100%", "110%", "120%", "130%"];
    public static readonly string[] WidthNames = ["WHOLE SCREEN", "16:9"];

    private static HudMode? _mode;
    private static bool? _hints;
    private static int? _size, _width;

    public static HudMode Mode => _mode ??= (HudMode)Math.Clamp(Preferences.GetInt(KeyMode, (int)HudMode.Clean), 0, (int)HudMode.Minimal);

    public static bool Hints => _hints ??= Preferences.GetInt(KeyHints, 1) == 1;

    /// <summary>Which of <see cref="SizeNames"/>.</summary>
    public static int Size => _size ??= Math.Clamp(Preferences.GetInt(KeySize), 0, SizeNames.Length - 1);

    /// <summary>Which of <see cref="WidthNames"/>: on a very wide screen the corners may come nearer.</summary>
    public static int Width => _width ??= Math.Clamp(Preferences.GetInt(KeyWidth), 0, WidthNames.Length - 1);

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

    public static void SetSize(int size)
    {
        _size = size;
        Save(KeySize, size);
    }

    public static void SetWidth(int width)
    {
        _width = width;
        Save(KeyWidth, width);
    }

    private static void Save(string key, int value)
    {
        Preferences.Set(key, value);
        Preferences.Flush();
        Version++;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_mode, _hints, _size, _width, Version) = (null, null, null, null, 0);
}
