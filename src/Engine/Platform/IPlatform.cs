namespace Quellor.Engine;

/// <summary>What the engine asks of the system around the program. The window brings the real one.</summary>
internal interface IPlatform
{
    string Clipboard { get; set; }

    /// <summary>The sizes that the screen can take, largest first.</summary>
    IReadOnlyList<ScreenMode> ScreenModes { get; }

    /// <summary>What the screen shows when no program changes it.</summary>
    ScreenMode DesktopMode { get; }

    /// <summary>Pictures a second that the screen shows now; 0 when nobody knows.</summary>
    double RefreshRate { get; }

    /// <summary>Puts a picture on the clipboard; some programs take only one of the two kinds.</summary>
    bool CopyPicture(byte[] png, byte[] bmp);

    bool OpenPage(string address);

    void KeepAwake(bool awake);

    void LockPointer(bool locked);

    void ShowPointer(bool visible);

    void Rumble(Gamepad pad, float heavy, float light, float seconds);

    /// <summary>Without steps it stops.</summary>
    void Vibrate(ReadOnlySpan<(int Milliseconds, float Strength)> steps);

    void ShowWindow(WindowKind kind, int width, int height);

    void SetVerticalSync(bool on);
}
