namespace Quellor.Engine;

public enum WindowKind
{
    /// <summary>The screen itself changes to the wanted size.</summary>
    FullScreen,

    /// <summary>A window without a frame covers the screen as it is.</summary>
    Borderless,

    Window,
}

/// <summary>A size in pixels, and pictures a second.</summary>
public readonly record struct ScreenMode(int Width, int Height, double RefreshRate);

/// <summary>How the picture sits on the player's screen, and how often it changes.</summary>
public static class Display
{
    private static bool _verticalSync = true;

    /// <summary>The sizes and rates that the screen can take.</summary>
    public static IReadOnlyList<ScreenMode> Modes => Device.Platform.ScreenModes;

    /// <summary>What the screen shows when no program changes it.</summary>
    public static ScreenMode Desktop => Device.Platform.DesktopMode;

    /// <summary>Pictures a second that the screen shows now; 0 when nobody knows. At another size than the desktop's it may be fewer.</summary>
    public static double RefreshRate => Device.Platform.RefreshRate;

    public static WindowKind Kind { get; private set; } = WindowKind.Window;

    /// <summary>Most pictures a second; 0 leaves it to the screen and the machine.</summary>
    public static int FrameCap { get; set; }

    /// <summary>That the machine had to do for the last frame, without waiting; negative when nobody knows.</summary>
    public static double WorkedMilliseconds { get; internal set; } = -1;

    /// <summary>Waits for the screen before showing a picture. Not every screen can.</summary>
    public static bool VerticalSync
    {
        get => _verticalSync;
        set
        {
            if (_verticalSync == value) return;
            _verticalSync = value;
            Device.Platform.SetVerticalSync(value);
        }
    }

    public static void Show(WindowKind kind, int width, int height)
    {
        Kind = kind;
        Device.Platform.ShowWindow(kind, Math.Max(width, 320), Math.Max(height, 200));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        FrameCap = 0;
        WorkedMilliseconds = -1;
        VerticalSync = true;
        Kind = WindowKind.Window;
    }
}
