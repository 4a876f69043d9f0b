namespace Quellor;

/// <summary>Whether blood is shown.</summary>
public static class GoreRules
{
    public const string PrefKey = "zorvik.settings.blood";

    private static bool? _enabled;

    public static bool BloodEnabled => _enabled ??= Saved;

    public static bool Saved
    {
        get => Preferences.GetInt(PrefKey, 1) != 0;
        set
        {
            _enabled = value;
            Preferences.Set(PrefKey, value ? 1 : 0);
            Preferences.Flush();
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _enabled = null;
}
