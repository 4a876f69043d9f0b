namespace Quellor.Engine;

/// <summary>The pointer, in pixels from the bottom left, and how far the hand has moved since the last frame.</summary>
public static class Mouse
{
    private static readonly InputControl Movement = ControlBoard.Mouse["delta"];
    private static readonly InputControl Scroll = ControlBoard.Mouse["scroll/y"];
    private static readonly InputControl LeftButton = ControlBoard.Mouse["leftButton"];
    private static bool _locked;
    private static bool _visible = true;

    public static Vector2 Position { get; private set; }

    /// <summary>Where it was when the left button first went down or up since the last frame; else where it is. After a long frame the hand is somewhere else already.</summary>
    internal static Vector2 ClickPosition { get; private set; }

    /// <summary>Counts of the device, right and up; a distance, so never multiply it by time.</summary>
    public static Vector2 Delta => Movement.Vector;

    /// <summary>Steps, positive away from the hand.</summary>
    public static float Wheel => Scroll.Value;

    /// <summary>Held in the window and out of sight, for looking around. <see cref="Position"/> stands still then.</summary>
    public static bool Locked
    {
        get => _locked;
        set
        {
            if (_locked == value) return;
            _locked = value;
            Device.Platform.LockPointer(value);
        }
    }

    public static bool Visible
    {
        get => _visible;
        set
        {
            if (_visible == value) return;
            _visible = value;
            Device.Platform.ShowPointer(value);
        }
    }

    /// <summary>Another program has the keyboard: the pointer that looks around here only crosses the picture on its way there.</summary>
    private static bool PassesBy => _locked && !Device.Focused;

    /// <param name="button">"leftButton", "rightButton", "middleButton", "backButton" or "forwardButton".</param>
    public static bool Held(string button) => ControlBoard.Mouse[button].Held;

    public static bool Pressed(string button) => ControlBoard.Mouse[button].Pressed;

    public static bool Released(string button) => ControlBoard.Mouse[button].Released;

    public static void FeedMove(Vector2 position, Vector2 delta)
    {
        if (PassesBy) return;
        if (!_locked) Position = position;
        if (!LeftButton.Pressed && !LeftButton.Released) ClickPosition = Position;
        InputDevices.Feed(Movement, Movement.Vector + delta);
    }

    public static void FeedWheel(float steps)
    {
        if (!PassesBy) InputDevices.Feed(Scroll, Scroll.Value + steps);
    }

    internal static void EndFrame()
    {
        Movement.Set(Vector2.Zero);
        Scroll.Set(0f);
        ClickPosition = Position;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Locked = false;
        Visible = true;
        Position = ClickPosition = Vector2.Zero;
    }
}
