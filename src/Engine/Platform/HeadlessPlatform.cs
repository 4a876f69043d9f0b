namespace Quellor.Engine;

/// <summary>No system around at all: it forgets most, and remembers what tests want to know.</summary>
internal sealed class HeadlessPlatform : IPlatform
{
    public string Clipboard { get; set; } = "";

    public Vector2 Motors { get; private set; }

    public (int Milliseconds, float Strength)[] Vibration { get; private set; } = [];

    public bool Awake { get; private set; }

    /// <summary>Of the screen around a window; null where the game covers it.</summary>
    public (int Width, int Height)? DesktopSize { get; set; }

    public ScreenMode DesktopMode => new(DesktopSize?.Width ?? Screen.Width, DesktopSize?.Height ?? Screen.Height, Device.Profile.RefreshRates.Max());

    /// <summary>Of the screen as the game has changed it; null for the desktop's.</summary>
    public double? OwnRate { get; set; }

    public double RefreshRate => OwnRate ?? DesktopMode.RefreshRate;

    public IReadOnlyList<ScreenMode> ScreenModes =>
        [.. from rate in Device.Profile.RefreshRates from size in new[] { (Screen.Width, Screen.Height), (1280, 720), (1920, 1080) }.Distinct() select new ScreenMode(size.Item1, size.Item2, rate)];

    public bool CopyPicture(byte[] png, byte[] bmp) => true;

    public bool OpenPage(string address) => true;

    public void KeepAwake(bool awake) => Awake = awake;

    public void LockPointer(bool locked)
    {
    }

    public void ShowPointer(bool visible)
    {
    }

    public void Rumble(Gamepad pad, float heavy, float light, float seconds) => Motors = new Vector2(heavy, light);

    public void Vibrate(ReadOnlySpan<(int Milliseconds, float Strength)> steps) => Vibration = steps.ToArray();

    public void ShowWindow(WindowKind kind, int width, int height) => Screen.Resize(width, height);

    public void SetVerticalSync(bool on)
    {
    }
}
