namespace Quellor.Engine;

/// <summary>
/// The state of everything the player can press. The window feeds it events; tests feed it the same way.
/// </summary>
public static class InputDevices
{
    private static readonly Dictionary<string, InputControl> Controls = [];

    /// <summary>The device that was used last, by a press or a clear movement.</summary>
    public static InputKind LastUsed { get; private set; }

    public static event Action<InputKind>? LastUsedChanged;

    /// <summary>Any control going down, for rebinding and "press any key".</summary>
    public static event Action<InputControl>? AnyPressed;

    /// <summary>Typed characters, one call each.</summary>
    public static event Action<char>? Typed;

    public static bool AnyPressedThisFrame { get; private set; }

    /// <summary>The control at a path, made when it is first asked for; null for a path that names no device.</summary>
    public static InputControl? Find(string path)
    {
        if (Controls.TryGetValue(path, out var known)) return known;
        var slash = path.IndexOf('/');
        InputKind? device = slash < 0 || slash == path.Length - 1 ? null : path[..slash] switch
        {
            "key" => InputKind.Keyboard,
            "mouse" => InputKind.Mouse,
            "pad" => InputKind.Gamepad,
            "touch" => InputKind.Touch,
            _ => null,
        };
        return device is { } kind ? Controls[path] = new InputControl(kind, path) : null;
    }

    /// <summary>Presses (1) or releases (0) a control, or sets a trigger.</summary>
    public static void Feed(string path, float value)
    {
        if (Find(path) is not { } control) return;
        control.Set(value);
        if (value >= InputControl.PressPoint) Use(control.Device);
    }

    public static void Feed(string path, Vector2 value)
    {
        if (Find(path) is not { } control) return;
        control.Set(value);
        if (value.LengthSquared() > (control.Device == InputKind.Gamepad ? 0.16f : 4f)) Use(control.Device);
    }

    public static void FeedText(string text)
    {
        foreach (var character in text) Typed?.Invoke(character);
    }

    /// <summary>Lets go of everything, as when the window loses the focus.</summary>
    public static void ReleaseAll()
    {
        foreach (var control in Controls.Values)
        {
            control.Set(0f);
            control.Set(Vector2.Zero);
        }
    }

    internal static void BeginFrame()
    {
        AnyPressedThisFrame = false;
        Mouse.BeginFrame();
    }

    internal static void NotePress(InputControl control)
    {
        AnyPressedThisFrame = true;
        AnyPressed?.Invoke(control);
    }

    private static void Use(InputKind device)
    {
        if (device == LastUsed) return;
        // Mouse and keyboard are one hand each of the same player.
        var same = device is InputKind.Mouse or InputKind.Keyboard && LastUsed is InputKind.Mouse or InputKind.Keyboard;
        LastUsed = device;
        if (!same) LastUsedChanged?.Invoke(device);
    }

    [LoadHook(LoadPhase.CodeLoaded, -90)]
    internal static void HookLoop() => Loop.On(FramePhase.Devices, "Devices", BeginFrame, -100);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        foreach (var control in Controls.Values) control.Forget();
        LastUsed = InputKind.Keyboard;
        LastUsedChanged = null;
        AnyPressed = null;
        Typed = null;
        AnyPressedThisFrame = false;
    }
}

/// <summary>Keys by name: "r", "space", "leftShift", "escape".</summary>
public static class Keyboard
{
    public static bool Held(string key) => InputDevices.Find("key/" + key)!.Held;

    public static bool Pressed(string key) => InputDevices.Find("key/" + key)!.Pressed;
}

/// <summary>The pointer, in pixels from the bottom left, and how far it moved in this frame.</summary>
public static class Mouse
{
    private static bool _locked;

    public static Vector2 Position { get; private set; }

    /// <summary>Counts since the last frame; y grows upwards.</summary>
    public static Vector2 Delta { get; private set; }

    public static float Wheel { get; private set; }

    /// <summary>Hidden and held in the window, for looking around.</summary>
    public static bool Locked
    {
        get => _locked;
        set
        {
            if (_locked == value) return;
            _locked = value;
            LockChanged?.Invoke(value);
        }
    }

    internal static Action<bool>? LockChanged { get; set; }

    public static bool Held(string button) => InputDevices.Find("mouse/" + button)!.Held;

    public static bool Pressed(string button) => InputDevices.Find("mouse/" + button)!.Pressed;

    public static bool Released(string button) => InputDevices.Find("mouse/" + button)!.Released;

    public static void FeedMove(Vector2 position, Vector2 delta)
    {
        Position = position;
        Delta += delta;
        InputDevices.Feed("mouse/delta", Delta);
    }

    public static void FeedWheel(float steps)
    {
        Wheel += steps;
        InputDevices.Feed("mouse/scroll/y", new Vector2(0f, Wheel));
    }

    internal static void BeginFrame()
    {
        Delta = Vector2.Zero;
        Wheel = 0f;
        InputDevices.Find("mouse/delta")!.Set(Vector2.Zero);
        InputDevices.Find("mouse/scroll/y")!.Set(Vector2.Zero);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Locked = false;
        Position = Delta = Vector2.Zero;
        Wheel = 0f;
    }
}

/// <summary>The gamepad in use, if there is one.</summary>
public static class Gamepad
{
    public static bool Connected { get; private set; }

    /// <summary>What the pad calls itself.</summary>
    public static string Product { get; private set; } = "";

    public static event Action? Changed;

    public static Vector2 LeftStick => InputDevices.Find("pad/leftStick")!.Vector;

    public static Vector2 RightStick => InputDevices.Find("pad/rightStick")!.Vector;

    /// <summary>Set by the window; shakes with the heavy and the light motor for some seconds.</summary>
    internal static Action<float, float, float>? Shake { get; set; }

    public static bool Held(string button) => InputDevices.Find("pad/" + button)!.Held;

    public static bool Pressed(string button) => InputDevices.Find("pad/" + button)!.Pressed;

    public static void Rumble(float heavy, float light, float seconds) => Shake?.Invoke(heavy, light, seconds);

    public static void FeedConnection(bool connected, string product)
    {
        Connected = connected;
        Product = product;
        Event.Raise(Changed, nameof(Changed));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Changed = null;
        Connected = false;
        Product = "";
    }
}
