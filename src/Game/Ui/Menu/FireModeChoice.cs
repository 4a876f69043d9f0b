namespace Quellor;

/// <summary>Asks whoever plays with fingers once whether the gun shall fire by itself.</summary>
public static class FireModeChoice
{
    public const string Body = "CHANGE LATER IN SETTINGS > CONTROLS > FIRE MODE", About = "AUTO-FIRE shoots for you at whoever is in the crosshair.";

    private const string AskedKey = "quellor.firemode.asked.v1";

    public static bool Wanted => MenuKit.ForFingers && GameSettings.FirstRunDone && Preferences.GetInt(AskedKey) == 0;

    /// <summary>He won't be asked again.</summary>
    public static void MarkAsked()
    {
        Preferences.Set(AskedKey, 1);
        Preferences.Flush();
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubPopups.Add(1, static () => Wanted, Ask, must: true);

    private static void Ask() =>
        ConfirmDialog.AskBack("HOW DO YOU WANT TO SHOOT?", $"{Loc.T(About)}\n{Loc.T(Body)}", "AUTO-FIRE", "MANUAL", static () => Answer(FireMode.Auto), static () => Answer(FireMode.Manual), static () => Answer(null));

    /// <param name="mode">Null leaves it as it is.</param>
    private static void Answer(FireMode? mode)
    {
        if (mode is { } picked)
        {
            Options.TouchFireMode.Set(picked);
            if (MenuInput.Last == MenuDevice.Gamepad) Options.PadFireMode.Set(picked);
        }

        MarkAsked();
    }
}
