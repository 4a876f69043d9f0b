namespace Quellor.Engine;

/// <summary>
/// One gamepad. What is asked of the class itself ("is south held?") goes to all pads taken together, as the path "pad/south" does.
/// </summary>
public sealed class Gamepad
{
    private static readonly List<Gamepad> Connections = [];
    private static Gamepad? _lastUsed;

    private readonly ControlBoard _controls;

    private Gamepad(int number, string product, int vendor)
    {
        Number = number;
        Product = product;
        Vendor = vendor;
        _controls = ControlBoard.Pad(number);
    }

    /// <summary>The pad that the player was holding is gone: unplugged, or its battery is empty.</summary>
    public static event Action? LostFromHand;

    /// <summary>The pads that are there, the longest connected first.</summary>
    public static Items<Gamepad> All => new(Connections);

    /// <summary>The pad in the player's hands: the one that was used last, or else the first; null without any.</summary>
    public static Gamepad? Current => _lastUsed ?? (Connections.Count > 0 ? Connections[0] : null);

    public static Vector2 LeftStick => ControlBoard.Pads["leftStick"].Vector;

    public static Vector2 RightStick => ControlBoard.Pads["rightStick"].Vector;

    /// <summary>From 1 on. Paths that begin with "pad2/" mean the second pad alone.</summary>
    public int Number { get; }

    /// <summary>False for good once the pad is unplugged; when it comes back it is another object.</summary>
    public bool Connected { get; private set; } = true;

    /// <summary>What the pad calls itself.</summary>
    public string Product { get; }

    /// <summary>The maker's number on the bus; 0 when unknown.</summary>
    public int Vendor { get; }

    public static bool Held(string button) => ControlBoard.Pads[button].Held;

    public static bool Pressed(string button) => ControlBoard.Pads[button].Pressed;

    /// <summary>Adds a pad in the first free place. Tests make virtual ones.</summary>
    public static Gamepad Connect(string product, int vendor = 0)
    {
        var number = 1;
        while (Connections.Exists(other => other.Number == number)) number++;
        var pad = new Gamepad(number, product, vendor);
        Connections.Add(pad);
        InputDevices.NoteDevice(InputKind.Gamepad);
        // Who plays on the glass has got it to have his thumbs off it.
        if (InputDevices.LastUsed == InputKind.Touch) InputDevices.Use(InputKind.Gamepad);
        return pad;
    }

    public void Disconnect()
    {
        if (!Connected) return;
        var held = Current == this && InputDevices.LastUsed == InputKind.Gamepad;
        _controls.Release();
        Connected = false;
        Connections.Remove(this);
        if (_lastUsed == this) _lastUsed = null;
        InputDevices.NoteDevice(InputKind.Gamepad);
        // Nobody is told of buttons that are no longer there.
        if (Connections.Count == 0 && InputDevices.LastUsed == InputKind.Gamepad) InputDevices.Use(Device.Profile.FirstInput);
        if (held) Event.Raise(LostFromHand, nameof(LostFromHand));
    }

    public void Feed(string control, float value)
    {
        if (value >= InputControl.PressPoint) _lastUsed = this;
        InputDevices.Feed(_controls[control], value);
    }

    public void Feed(string stick, Vector2 vector)
    {
        if (vector.Length() > InputDevices.ClearStickMove) _lastUsed = this;
        InputDevices.Feed(_controls[stick], vector);
    }

    public Vector2 StickAt(string stick) => _controls[stick].Vector;

    /// <summary>Runs both motors, 0 to 1, until the next call or for this long. Harmless once the pad is gone.</summary>
    public void Rumble(float heavy, float light, float seconds = 1f)
    {
        if (Connected) Device.Platform.Rumble(this, Maths.Clamp01(heavy), Maths.Clamp01(light), seconds);
    }

    internal static void ReleaseAll()
    {
        foreach (var pad in Connections) pad._controls.Release();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        foreach (var pad in Connections)
        {
            pad._controls.Reset();
            pad.Connected = false;
        }

        Connections.Clear();
        (_lastUsed, LostFromHand) = (null, null);
    }
}
