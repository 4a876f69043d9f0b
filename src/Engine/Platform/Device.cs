namespace Quellor.Engine;

/// <summary>
/// Answers everything about the machine and does what only the system around the program can do.
/// Tests and pictures switch a simulated phone on; code asks for abilities, never for a platform's name.
/// </summary>
public static class Device
{
    private static DeviceProfile _profile = DeviceProfile.Desktop;

    /// <summary>The profile has changed: another device is pretended, or this one got hot or lost its network.</summary>
    public static event Action? Changed;

    /// <summary>The machine that the program believes to run on. Setting one with a screen of its own also sets the size of the picture.</summary>
    public static DeviceProfile Profile
    {
        get => _profile;
        set
        {
            var before = _profile;
            if (ReferenceEquals(before, value)) return;
            _profile = value;
            if (value.Width > 0) Screen.Resize(value.Width, value.Height);
            if (before.HasKeyboard != value.HasKeyboard || before.KeyLetters != value.KeyLetters) InputDevices.NoteDevice(InputKind.Keyboard);
            if (before.HasMouse != value.HasMouse) InputDevices.NoteDevice(InputKind.Mouse);
            var unplugged = InputDevices.LastUsed switch { InputKind.Mouse => !value.HasMouse, InputKind.Keyboard => !value.HasKeyboard, _ => false };
            if (unplugged || (before.Kind == DeviceKind.Desktop) != (value.Kind == DeviceKind.Desktop)) InputDevices.Use(value.FirstInput);
            Event.Raise(Changed, nameof(Changed));
        }
    }

    /// <summary>The machine that the program does run on.</summary>
    public static DeviceProfile Machine { get; private set; } = DeviceProfile.Desktop;

    /// <summary>What the player plays with now: it follows the device that was used last, on every machine.</summary>
    public static Hands Hands => InputDevices.LastUsed switch { InputKind.Gamepad => Hands.Pad, InputKind.Touch => Hands.Touch, _ => Hands.Keys };

    /// <summary>The machine is a phone or a tablet. Whoever means fingers asks <see cref="Hands"/>.</summary>
    public static bool IsMobile => _profile.Kind != DeviceKind.Desktop;

    /// <summary>The two letters of the language that its owner reads.</summary>
    public static string Language => _profile.Language;

    /// <summary>The part of the screen that nothing covers, in pixels from the bottom left.</summary>
    public static Rect SafeArea => InPixels(_profile.SafeArea);

    /// <summary>True when pictures are computed without a graphics processor.</summary>
    public static bool DrawsInSoftware =>
        Machine.GpuName.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase)
        || Machine.GpuName.Contains("softpipe", StringComparison.OrdinalIgnoreCase)
        || Machine.GpuName.Contains("software", StringComparison.OrdinalIgnoreCase);

    public static string AppVersion { get; set; } = "1.0.0";

    public static string Clipboard
    {
        get => Platform.Clipboard;
        set => Platform.Clipboard = value;
    }

    /// <summary>Puts a picture on the clipboard, for whatever program the player pastes it into.</summary>
    /// <param name="pixels">Red in the lowest byte, bottom row first.</param>
    public static bool CopyPicture(uint[] pixels, int width, int height) => Platform.CopyPicture(Picture.Png(pixels, width, height), Picture.Bmp(pixels, width, height));

    /// <summary>False while another program has the keyboard.</summary>
    public static bool Focused { get; private set; } = true;

    /// <summary>The program ends after this frame.</summary>
    public static bool QuitAsked { get; private set; }

    /// <summary>It starts anew after it has ended.</summary>
    public static bool RestartAsked { get; private set; }

    internal static IPlatform Platform { get; private set; } = new HeadlessPlatform();

    /// <summary>Fills the list with the holes and notches of the screen, in pixels from the bottom left.</summary>
    public static void GetCutOuts(List<Rect> results)
    {
        results.Clear();
        foreach (var cutOut in _profile.CutOuts) results.Add(InPixels(cutOut));
    }

    /// <summary>Opens a web page or a new mail in the player's own program for it. Other addresses are refused.</summary>
    public static bool OpenPage(string address)
    {
        var safe = Uri.TryCreate(address, UriKind.Absolute, out var page) && page.Scheme is "https" or "http" or "mailto";
        if (!safe) Log.Warn($"[Device] Not a web page: \"{address}\".");
        return safe && Platform.OpenPage(page!.AbsoluteUri);
    }

    /// <summary>Vibrates in steps, each with a length and a strength from 0 to 1.</summary>
    public static void Vibrate(ReadOnlySpan<(int Milliseconds, float Strength)> steps)
    {
        if (_profile.HasVibrator) Platform.Vibrate(steps);
    }

    /// <summary>Keeps the screen on although nobody touches anything.</summary>
    public static void KeepAwake(bool awake) => Platform.KeepAwake(awake);

    public static void Quit() => QuitAsked = true;

    public static void Restart() => QuitAsked = RestartAsked = true;

    internal static void NoteFocus(bool focused)
    {
        if (Focused == focused) return;
        Focused = focused;
        if (!focused) InputDevices.ReleaseAll();
        Loop.Focus(focused);
    }

    /// <summary>The system runs out of memory, and will end programs that keep much of it.</summary>
    internal static void NoteMemoryLow() => Tidying.GiveBack();

    /// <summary>Takes the real machine in place of the quiet stand-in.</summary>
    internal static void Attach(IPlatform platform) => Platform = platform;

    /// <summary>Something about the real machine is known now, or has changed.</summary>
    internal static void Learn(DeviceProfile machine)
    {
        var pretending = !ReferenceEquals(_profile, Machine);
        Machine = machine;
        if (!pretending) Profile = machine;
    }

    private static Rect InPixels(Rect share) =>
        new(share.X * Screen.Width, share.Y * Screen.Height, share.Width * Screen.Width, share.Height * Screen.Height);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Changed = null;
        _profile = Machine;
        Focused = true;
        QuitAsked = RestartAsked = false;
        if (Platform is HeadlessPlatform) Platform = new HeadlessPlatform();
    }
}
