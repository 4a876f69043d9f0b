namespace Quellor;

/// <summary>The picture on the player's screen, on a desktop.</summary>
public static partial class GameSettings
{
    public const int WindowFullscreen = 0, WindowBorderless = 1, WindowWindowed = 2;

    /// <summary>1 unless in a window: all that older files know.</summary>
    internal const string OldFullscreenKey = "zorvik.fullscreen";

    public static readonly string[] WindowModeNames = ["FULLSCREEN", "BORDERLESS", "WINDOWED"];

    public static int WindowMode => Options.WindowMode;

    public static bool VSync => Options.VSync;

    public static (int Width, int Height) Resolution
    {
        get
        {
            var stored = Options.Resolution.Value;
            return stored > 0 && (stored & 0xFFFF) > 0 && stored >> 16 > 0 ? (stored & 0xFFFF, stored >> 16) : (Screen.Width, Screen.Height);
        }
    }

    /// <summary>What the screen offers, smallest first, and what there is now: a window may have any size.</summary>
    public static (int Width, int Height)[] Resolutions =>
        [.. Display.Modes.Where(mode => mode is { Width: >= 800, Height: >= 600 }).Select(mode => (mode.Width, mode.Height)).Append(Resolution).Distinct().Order()];

    public static string ResolutionLabel((int Width, int Height) size) => $"{size.Width} x {size.Height}";

    public static WindowKind ModeOf(int mode) => mode switch { WindowFullscreen => WindowKind.FullScreen, WindowBorderless => WindowKind.Borderless, _ => WindowKind.Window };

    public static void SetWindowMode(int mode)
    {
        Preferences.Set(OldFullscreenKey, mode >= WindowWindowed ? 0 : 1);
        Options.WindowMode.Set(mode);
        ApplyDisplay();
    }

    public static void SetResolution((int Width, int Height) size)
    {
        Options.Resolution.Set((size.Height << 16) | (size.Width & 0xFFFF));
        ApplyDisplay();
    }

    public static void SetVSync(bool on)
    {
        Options.VSync.Set(on);
        // The window stays as the player has dragged it.
        Display.VerticalSync = on;
    }

    /// <summary>Without a choice of the player the window stays as it was opened.</summary>
    public static void ApplyDisplay()
    {
        if (Device.IsMobile) return;
        if (Options.VSync.Chosen is { } synced) Display.VerticalSync = synced;
        if (Options.WindowMode.Chosen is null && Options.Resolution.Chosen is null && !Preferences.Has(OldFullscreenKey)) return;
        var (width, height) = Resolution;
        // A window may have been dragged to any size. The full screen takes over only one that was chosen.
        if ((WindowMode == WindowBorderless || Options.Resolution.Chosen is null) && Display.Desktop is { Width: > 0 } desktop) (width, height) = (desktop.Width, desktop.Height);
        Display.Show(ModeOf(WindowMode), width, height);
    }
}
