namespace Quellor;

/// <summary>
/// The player's options. What is used every frame lies in plain fields; every setter checks its value, writes it down for good
/// and raises <see cref="Changed"/>.
/// </summary>
public static partial class GameSettings
{
    private const string P = "zorvik.settings.";

    private static bool _loaded;

    /// <summary>After an option has changed and been written down.</summary>
    public static Signal Changed { get; } = new();

    /// <summary>Reads the options that are kept in fields, and puts them in force. Once a run.</summary>
    [LoadHook(LoadPhase.BeforeFirstScene, -100)]
    public static void Load()
    {
        if (_loaded) return;
        _loaded = true;
        LoadControls();
        LoadView();
        LoadSound();
        LoadPalette();
        LoadEffects();
        ApplyDisplay();
        MobileRuntime.ApplyTier();
        MobileRuntime.ApplyFrameRate();
    }

    /// <summary>Whoever hears of it finds the new quality in force.</summary>
    public static void NotifyChanged()
    {
        Quality.Refresh();
        Changed.Raise();
    }

    public static void SaveF(string key, float value)
    {
        Preferences.Set(key, value);
        Preferences.Flush();
        NotifyChanged();
    }

    public static void SaveI(string key, int value)
    {
        Preferences.Set(key, value);
        Preferences.Flush();
        NotifyChanged();
    }

    public static bool GetBool(string key, bool fallback) => Preferences.Has(key) ? Preferences.GetInt(key) == 1 : fallback;

    private static void SaveFlag(string key, bool value) => SaveI(key, value ? 1 : 0);

    /// <summary>A stored number, held within its bounds; the default when it is missing or no number.</summary>
    private static float Part(string key, float missing = 1f, float min = 0f, float max = 1f)
    {
        var value = Preferences.GetFloat(key, missing);
        return float.IsFinite(value) ? Math.Clamp(value, min, max) : missing;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _loaded = false;
        ResetSound();
        ResetControls();
        ResetView();
        ResetEffects();
        ResetPrompts();
        MarkerPalette = 0;
    }
}
