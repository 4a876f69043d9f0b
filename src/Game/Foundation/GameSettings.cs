namespace Quellor;

/// <summary>
/// What the player has chosen, by the names that the game asks for. The choices themselves are declared in <see cref="Options"/>.
/// </summary>
public static partial class GameSettings
{
    private const string P = "zorvik.settings.";

    private static bool _loaded;

    /// <summary>After an option has changed and been written down.</summary>
    public static Signal Changed { get; } = new();

    /// <summary>Puts in force what nobody asks for by himself. Once a run.</summary>
    [LoadHook(LoadPhase.BeforeFirstScene, -100)]
    public static void Load()
    {
        if (_loaded) return;
        _loaded = true;
        KeyBindRules.Mend();
        ApplyVolume();
        ApplyDisplay();
        Quality.Refresh();
    }

    /// <summary>Whoever hears of it finds the new quality in force.</summary>
    public static void NotifyChanged()
    {
        Quality.Refresh();
        Changed.Raise();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _loaded = false;
        ResetPrompts();
    }
}
