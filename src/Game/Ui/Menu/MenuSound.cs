namespace Quellor;

/// <summary>The small sounds of menus.</summary>
public static class MenuSound
{
    public static void Hover() => AudioPlayer.Play2D(Sfx.WeaponSwap, 0.12f, 1.6f);

    public static void Confirm() => AudioPlayer.Play2D(Sfx.UiConfirm, 0.5f);

    public static void Back() => AudioPlayer.Play2D(Sfx.UiBack, 0.5f);

    /// <summary>What was chosen can't be had.</summary>
    public static void Refuse() => AudioPlayer.Play2D(Sfx.WeaponSwap, 0.2f, 0.7f);
}
