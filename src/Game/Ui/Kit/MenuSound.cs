namespace Quellor;

/// <summary>The small sounds of menus.</summary>
public static class MenuSound
{
    private static long _hoveredIn = -10, _turnedIn = -10, _confirmedIn = -10;

    /// <summary>Another control is chosen.</summary>
    public static void Hover()
    {
        if (IsNew(ref _hoveredIn)) AudioPlayer.PlayUi("UI/ui__nav", 0.5f, Sfx.WeaponSwap, 0.12f, 1.6f);
    }

    /// <summary>From one page to another.</summary>
    public static void Page()
    {
        if (IsNew(ref _turnedIn)) AudioPlayer.PlayUi("UI/ui__page", 0.5f, Sfx.UiClick, 0.2f);
    }

    public static void Confirm()
    {
        if (IsNew(ref _confirmedIn)) AudioPlayer.PlayUi("UI/ui__confirm", 0.6f, Sfx.UiConfirm, 0.5f);
    }

    public static void Back() => AudioPlayer.PlayUi("UI/ui__back", 0.6f, Sfx.UiBack, 0.5f);

    /// <summary>What was chosen can't be had.</summary>
    public static void Refuse(float volume = 0.6f) => AudioPlayer.PlayUi("UI/ui__deny", volume, Sfx.Deny, volume * 0.7f);

    /// <summary>Several may say the same of one step.</summary>
    private static bool IsNew(ref long heardIn)
    {
        if (Clock.Frame - heardIn < 2) return false;
        heardIn = Clock.Frame;
        return true;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _hoveredIn = _turnedIn = _confirmedIn = -10;
}
