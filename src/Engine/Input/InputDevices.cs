namespace Quellor.Engine;

/// <summary>
/// Everything the player can press, by path. The window feeds it events at the start of a frame; tests feed it the same way
/// between two frames. Presses, movements and wheel steps are seen by the next frame and gone when it ends.
/// </summary>
public static class InputDevices
{
    /// <summary>What a text field is asked to do comes among the typed characters, as a backspace does.</summary>
    public const char MarkAll = '\u0001', Copy = '\u0003', Cut = '\u0018';

    /// <summary>Counts of the mouse in one frame that mean a hand and not a jolt of the table.</summary>
    private const float ClearMouseMove = 2f;

    /// <summary>Further out than any worn stick rests.</summary>
    internal const float ClearStickMove = 0.4f;

    private static readonly List<InputControl> Edges = [];
    private static readonly HashSet<string> Reported = [];

    /// <summary>The kind of device that was used last, by a press or a clear movement.</summary>
    public static InputKind LastUsed { get; private set; }

    /// <summary>The player has taken another kind of device. Keyboard and mouse are one pair of hands, so changing between them says nothing.</summary>
    public static event Action<InputKind>? LastUsedChanged;

    /// <summary>A device has come or gone.</summary>
    public static event Action<InputKind>? DevicesChanged;

    /// <summary>Any button going down on any device: for rebinding and "press any key". A handler may unsubscribe itself.</summary>
    public static event Action<InputControl>? AnyPressed;

    /// <summary>Typed characters, one call each; '\b' is backspace. While somebody listens, the system's text input is on.</summary>
    public static event Action<char>? Typed;

    /// <summary>A button or the glass.</summary>
    public static bool AnyPressedThisFrame { get; private set; }

    /// <summary>Is shown what somebody pastes; true when that says more to it than the letters do, and nothing is typed.</summary>
    public static Func<string, bool>? Pasted { get; set; }

    internal static bool TextWanted => Typed is not null;

    /// <summary>The control at a path, or null when there is none; that is logged once.</summary>
    /// <param name="path">Such as "key/r" or "pad/dpad/left".</param>
    /// <param name="asker">Who wants it, for the log.</param>
    public static InputControl? Find(string path, string asker = "somebody")
    {
        var slash = path.IndexOf('/');
        var board = slash < 0 ? null : path.AsSpan(0, slash) switch
        {
            "key" => ControlBoard.Keys,
            "mouse" => ControlBoard.Mouse,
            "pad" => ControlBoard.Pads,
            ['p', 'a', 'd', >= '1' and <= '9' and var number] => ControlBoard.Pad(number - '0'),
            _ => null,
        };
        var control = board?.Find(path.AsSpan(slash + 1));
        if (control is null && Reported.Add(path)) Log.Error($"[InputDevices] There is no control \"{path}\", which {asker} wants.");
        return control;
    }

    /// <summary>Presses (1) or releases (0) a button, pulls a trigger, turns the wheel.</summary>
    public static void Feed(string path, float value)
    {
        if (Find(path) is { } control) Feed(control, value);
    }

    /// <summary>Moves a stick.</summary>
    public static void Feed(string path, Vector2 vector)
    {
        if (Find(path) is { } control) Feed(control, vector);
    }

    /// <summary>Presses and lets go within one frame.</summary>
    public static void Tap(string path)
    {
        Feed(path, 1f);
        Feed(path, 0f);
    }

    public static void Type(string text)
    {
        foreach (var character in text) Event.Raise(Typed, character, nameof(Typed));
    }

    public static void Paste(string text)
    {
        if (Pasted?.Invoke(text) != true) Type(text);
    }

    /// <summary>Lets go of everything, as when the window loses the focus: what happens to a key from then on is not seen.</summary>
    public static void ReleaseAll()
    {
        ControlBoard.Keys.Release();
        ControlBoard.Mouse.Release();
        Gamepad.ReleaseAll();
        ControlBoard.Pads.Release();
        TouchScreen.CancelAll();
    }

    internal static void Feed(InputControl control, float value)
    {
        control.Set(value);
        if (Math.Abs(value) >= InputControl.PressPoint) Use(control.Device);
    }

    internal static void Feed(InputControl control, Vector2 vector)
    {
        control.Set(vector);
        // Pads that aim by how they are held, or by a finger on them, tell of it as a mouse.
        if (control.Device == InputKind.Mouse && Mouse.Locked && LastUsed == InputKind.Gamepad) return;
        if (vector.Length() > (control.Device == InputKind.Gamepad ? ClearStickMove : ClearMouseMove)) Use(control.Device);
    }

    internal static void NoteEdge(InputControl control)
    {
        Edges.Add(control);
        if (!control.Held || control.IsPart) return;
        AnyPressedThisFrame = true;
        Event.Raise(AnyPressed, control, nameof(AnyPressed));
    }

    internal static void NoteTouch()
    {
        AnyPressedThisFrame = true;
        Use(InputKind.Touch);
    }

    internal static void NoteDevice(InputKind device) => Event.Raise(DevicesChanged, device, nameof(DevicesChanged));

    internal static void Use(InputKind device)
    {
        // The way back on a phone's glass comes as a key of a keyboard that isn't there.
        if (device == LastUsed || (device == InputKind.Keyboard && !Device.Profile.HasKeyboard)) return;
        var sameHands = device is InputKind.Mouse or InputKind.Keyboard && LastUsed is InputKind.Mouse or InputKind.Keyboard;
        LastUsed = device;
        if (!sameHands) Event.Raise(LastUsedChanged, device, nameof(LastUsedChanged));
    }

    private static void EndFrame()
    {
        foreach (var control in Edges) control.EndFrame();
        Edges.Clear();
        AnyPressedThisFrame = false;
        Mouse.EndFrame();
        TouchScreen.EndFrame();
    }

    [LoadHook(LoadPhase.CodeLoaded, -90)]
    internal static void HookLoop() => Loop.On(FramePhase.FrameEnd, "Input devices", EndFrame, 1000);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        ControlBoard.Keys.Reset();
        ControlBoard.Mouse.Reset();
        ControlBoard.Pads.Reset();
        foreach (var control in Edges) control.EndFrame();
        Edges.Clear();
        Reported.Clear();
        LastUsed = Device.Machine.FirstInput;
        LastUsedChanged = null;
        DevicesChanged = null;
        AnyPressed = null;
        Typed = null;
        Pasted = null;
        AnyPressedThisFrame = false;
    }
}
