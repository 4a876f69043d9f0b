namespace Quellor;

/// <summary>How large the display is drawn. Its unit is a pixel of a screen that is 1080 high, times <see cref="K"/>.</summary>
public static class HudScale
{
    private const float PhoneInches = 3.5f;

    /// <summary>A screen of glass, held near the eyes. How large things must be there doesn't depend on what the player plays with.</summary>
    public static bool TouchDevice => Device.IsMobile;

    /// <summary>As the player likes it. On the glass of phones and tablets it keeps its size, and in a narrow window it shrinks until the corners have room.</summary>
    public static float K => HudRules.PhysicalK(Screen.Height, Device.Profile.Dpi, TouchDevice) * Math.Min(1f + 0.1f * HudPrefs.Size, HudRules.WindowK(Screen.Width, Screen.Height));

    /// <summary>This size of letters, or the smallest that can be read here.</summary>
    public static int Font(int size) => Math.Max(size, CentreRules.MinFont(K, Screen.Height));

    /// <summary>Units for each pixel of the screen.</summary>
    public static float PerPixel => Screen.Height < 1 ? 1f : HudRules.ReferenceHeight / (K * Screen.Height);

    /// <summary>Units for each unit of the buttons on the glass.</summary>
    public static float TouchToHud => HudRules.TouchToHud(HudRules.TouchReferenceHeight(Screen.Height, Device.Profile.Dpi), K);

    /// <summary>It fits into a hand.</summary>
    public static bool PhoneClass => TouchDevice && Screen.Height > 0 && Device.Profile.Dpi > 1f && Screen.Height / Device.Profile.Dpi < PhoneInches;
}
