namespace Quellor;

/// <summary>The small sounds of menus.</summary>
public static class MenuSound
{
    public static void Hover() => AudioPlayer.PlayUi("UI/ui__nav", 0.5f, Sfx.WeaponSwap, 0.12f, 1.6f);

    public static void Confirm() => AudioPlayer.PlayUi("UI/ui__confirm", 0.6f, Sfx.UiConfirm, 0.5f);

    public static void Back() => AudioPlayer.PlayUi("UI/ui__back", 0.6f, Sfx.UiBack, 0.5f);

    /// <summary>What was chosen can't be had.</summary>
    public static void Refuse(float volume = 0.6f) => AudioPlayer.PlayUi("UI/ui__deny", volume, Sfx.Deny, volume * 0.7f);
}
