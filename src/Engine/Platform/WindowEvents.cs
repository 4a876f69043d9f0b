using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>
/// Turns what happens to a window into device states, focus notices and sizes; once a frame, before anything else.
/// Making one connects the engine to the desktop.
/// </summary>
public sealed unsafe class WindowEvents : IDisposable
{
    private readonly GlWindow _window;
    private readonly DesktopPlatform _desktop;
    private readonly PadEvents _pads = new();
    private readonly Dictionary<ulong, int> _fingers = [];
    private int _mouseFinger;
    private bool _typing;

    /// <summary>A pen has come near its tablet, and hasn't moved there yet.</summary>
    private bool _penLands;

    /// <summary>The window has got another size since the last frame.</summary>
    private bool _resized;

    /// <summary>The mouse hasn't moved since the window got another size.</summary>
    private bool _rests;

    /// <summary>The mouse looks around, and is in the window.</summary>
    private bool _hasMouse;

    public WindowEvents(GlWindow window)
    {
        _window = window;
        // Fingers are fingers; as a second mouse they would change what the player seems to use.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        // The pen of a drawing tablet is a mouse, and no finger besides.
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);
        // Whoever has no keyboard chooses letters in the game. The system's own would lie over every page that has a field.
        SDL_SetHint(SDL_HINT_ENABLE_SCREEN_KEYBOARD, "0"u8);
        _desktop = new DesktopPlatform(window, _pads);
        Device.Attach(_desktop);
        Device.Learn(_desktop.Describe(window.GpuName));
        // Some systems begin without, and the game would draw as fast as the machine can.
        window.VerticalSync = Display.VerticalSync;
    }

    /// <summary>Nothing of the window can be seen, so nothing needs to be drawn.</summary>
    public bool Hidden { get; private set; }

    /// <summary>A Mac has CMD beside the space bar. Whoever touches it while he runs by W would be out of his match; in any menu CMD+W and CMD+Q do what they always do.</summary>
    private static bool IsSlip => OperatingSystem.IsMacOS() && Mouse.Locked && (SDL_GetModState() & SDL_Keymod.SDL_KMOD_GUI) != 0;

    /// <summary>A Mac turns the wheel sideways for as long as SHIFT is held, with which one runs.</summary>
    private static bool TurnsWheel => OperatingSystem.IsMacOS() && (SDL_GetModState() & SDL_Keymod.SDL_KMOD_SHIFT) != 0;

    /// <summary>Makes the picture as large as the window, unless a simulated device has a screen of its own.</summary>
    public void FitScreen()
    {
        if (Device.Profile.Width > 0) return;
        var (width, height) = _window.PixelSize;
        Screen.Resize(width, height);
    }

    public void Pump()
    {
        if (_typing != InputDevices.TextWanted) SwitchTyping();
        if (_desktop.Network != Device.Machine.Network) Device.Learn(Device.Machine with { Network = _desktop.Network });
        _resized = false;
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            HandleWindow(e);
            HandleKeys(e);
            if (Device.Profile.HasMouse) HandleMouse(e);
            else HandleMouseAsFinger(e);
            HandleFingers(e);
            _pads.Handle(e);
        }

        _hasMouse = Mouse.Locked && SDL_GetKeyboardFocus() == _window.Handle && (_hasMouse || FetchMouse());
    }

    /// <summary>Leaves the engine without a desktop, as before.</summary>
    public void Dispose()
    {
        _pads.Dispose();
        _desktop.Dispose();
        Device.Attach(new HeadlessPlatform());
    }

    private void HandleWindow(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED when !IsSlip:
                Device.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                FitScreen();
                _resized = _rests = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                Device.Learn(Device.Machine with { Dpi = _desktop.Dpi });
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED when !Hidden:
                Hide(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED when Hidden:
                Hide(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                Device.NoteFocus(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                Device.NoteFocus(true);
                break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY:
                Device.NoteMemoryLow();
                break;
        }
    }

    private void Hide(bool hidden)
    {
        Hidden = hidden;
        // A phone stops a program that can't be seen; on a desktop it plays on, perhaps for a partner.
        if (Device.IsMobile) Loop.Pause(hidden);
    }

    /// <summary>The system holds the mouse only once it is in the window. Whoever comes back by keys may have left it on another screen, and couldn't look around.</summary>
    /// <returns>False for as long as he drags something: it may be the window.</returns>
    private bool FetchMouse()
    {
        float x, y;
        int left, top, width, height;
        if (SDL_GetGlobalMouseState(&x, &y) != 0) return false;
        SDL_GetWindowPosition(_window.Handle, &left, &top);
        SDL_GetWindowSize(_window.Handle, &width, &height);
        if (!new Rect(left, top, width, height).Contains(new Vector2(x, y))) SDL_WarpMouseInWindow(_window.Handle, width / 2f, height / 2f);
        return true;
    }

    private static void HandleKeys(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                if (!e.key.repeat && KeyPlaces.At(e.key.scancode) is { } pressed) InputDevices.Feed(pressed, 1f);
                if (e.key.scancode == SDL_Scancode.SDL_SCANCODE_BACKSPACE) InputDevices.Type("\b");
                else if (!e.key.repeat && (e.key.mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI)) != 0 && (e.key.mod & SDL_Keymod.SDL_KMOD_ALT) == 0) HandleTextKey(e.key.key);
                break;
            case SDL_EventType.SDL_EVENT_KEYMAP_CHANGED:
                Device.Learn(Device.Machine with { KeyLetters = KeyPlaces.Letters() });
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                if (KeyPlaces.At(e.key.scancode) is { } released) InputDevices.Feed(released, 0f);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                InputDevices.Type(e.text.GetText() ?? "");
                break;
        }
    }

    private void HandleMouse(in SDL_Event e)
    {
        // The system lets the pointer follow a finger. A button that is let go always counts.
        if (TouchScreen.MovesPointer && e.Type != SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP) return;
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_PEN_PROXIMITY_IN:
                _penLands = true;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when _resized || _rests && e.motion is { xrel: 0f, yrel: 0f }:
                // The window has moved beneath a mouse that rests; some desktops tell only once they show it so. Whoever goes by keys or pad stays where he is.
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                _rests = false;
                // The way through the air turns nobody: at the edge of his tablet, the player takes the pen back as he would a mouse.
                var lands = _penLands && e.motion.which == SDL_PEN_MOUSEID;
                _penLands &= !lands;
                Mouse.FeedMove(PlaceOf(e.motion.x, e.motion.y), lands ? Vector2.Zero : new Vector2(e.motion.xrel, -e.motion.yrel));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // Some wheels tell of each eighth of a step, also when a finger merely rests on them. Lists follow it; in a match only whole steps count.
                var (across, along) = Mouse.Locked ? (e.wheel.integer_x, e.wheel.integer_y) : (e.wheel.x, e.wheel.y);
                Mouse.FeedWheel(along == 0f && TurnsWheel ? -across : along);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                // A mouse that rests doesn't tell where it is in a window of another size.
                if (e.button.down) Mouse.FeedMove(PlaceOf(e.button.x, e.button.y), Vector2.Zero);
                if (ButtonAt(e.button.button) is { } button) InputDevices.Feed(button, e.button.down ? 1f : 0f);
                break;
        }
    }

    /// <summary>A simulated phone is tried out with the mouse, whose left button is the only finger.</summary>
    private void HandleMouseAsFinger(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.button != 1:
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
                _mouseFinger = TouchScreen.Land(PlaceOf(e.button.x, e.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                TouchScreen.Move(_mouseFinger, PlaceOf(e.motion.x, e.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                TouchScreen.Lift(_mouseFinger);
                break;
        }
    }

    private void HandleFingers(in SDL_Event e)
    {
        switch (e.Type)
        {
            // Some trackpads tell of every finger on them.
            case SDL_EventType.SDL_EVENT_FINGER_DOWN when SDL_GetTouchDeviceType(e.tfinger.touchID) is SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE or SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_RELATIVE:
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                // A system may know of its glass only once somebody touches it.
                if (!Device.Machine.HasTouch) Device.Learn(Device.Machine with { HasTouch = true });
                _fingers[(ulong)e.tfinger.fingerID] = TouchScreen.Land(PlaceOf(e.tfinger), TimeOf(e.tfinger.timestamp));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                if (_fingers.TryGetValue((ulong)e.tfinger.fingerID, out var moved)) TouchScreen.Move(moved, PlaceOf(e.tfinger), TimeOf(e.tfinger.timestamp));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                if (!_fingers.Remove((ulong)e.tfinger.fingerID, out var lifted)) break;
                TouchScreen.Move(lifted, PlaceOf(e.tfinger), TimeOf(e.tfinger.timestamp));
                TouchScreen.Lift(lifted, cancelled: e.Type == SDL_EventType.SDL_EVENT_FINGER_CANCELED);
                break;
        }
    }

    /// <summary>With CTRL, once a press: a page may redeem what is pasted. These go by the letter on the key, wherever it sits.</summary>
    private static void HandleTextKey(SDL_Keycode key)
    {
        // A page may know a code when it sees one, without a field that is chosen.
        if (!InputDevices.TextWanted && InputDevices.Pasted is null) return;
        switch (key)
        {
            case SDL_Keycode.SDLK_A:
                InputDevices.Type($"{InputDevices.MarkAll}");
                break;
            case SDL_Keycode.SDLK_C:
                InputDevices.Type($"{InputDevices.Copy}");
                break;
            case SDL_Keycode.SDLK_X:
                InputDevices.Type($"{InputDevices.Cut}");
                break;
            case SDL_Keycode.SDLK_V:
                InputDevices.Paste(Device.Clipboard);
                break;
        }
    }

    /// <summary>The system's text input composes letters and may show windows of its own, so it is on only while somebody types.</summary>
    private void SwitchTyping()
    {
        _typing = InputDevices.TextWanted;
        if (_typing) SDL_StartTextInput(_window.Handle);
        else SDL_StopTextInput(_window.Handle);
    }

    private static Vector2 PlaceOf(in SDL_TouchFingerEvent finger) => new(finger.x * Screen.Width, (1f - finger.y) * Screen.Height);

    /// <summary>From the window's own measure to the picture, which may have another size when a device is simulated.</summary>
    private Vector2 PlaceOf(float x, float y)
    {
        int width, height;
        SDL_GetWindowSize(_window.Handle, &width, &height);
        return new Vector2(x * Screen.Width / width, Screen.Height - y * Screen.Height / height);
    }

    private static double TimeOf(ulong nanoseconds) => Clock.RealTime - (SDL_GetTicksNS() - nanoseconds) * 1e-9;

    private static InputControl? ButtonAt(byte number) => number switch
    {
        1 => ControlBoard.Mouse["leftButton"],
        2 => ControlBoard.Mouse["middleButton"],
        3 => ControlBoard.Mouse["rightButton"],
        4 => ControlBoard.Mouse["backButton"],
        5 => ControlBoard.Mouse["forwardButton"],
        _ => null,
    };
}
