using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>Turns window events into device states, focus notices and sizes. Once a frame, before anything else.</summary>
public sealed unsafe class WindowEvents
{
    private readonly GlWindow _window;
    private SDL_Gamepad* _pad;

    public WindowEvents(GlWindow window)
    {
        _window = window;
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        SDL_StartTextInput(window.Handle);
        Mouse.LockChanged = locked => SDL_SetWindowRelativeMouseMode(_window.Handle, locked);
        Gamepad.Shake = (heavy, light, seconds) =>
        {
            if (_pad != null) SDL_RumbleGamepad(_pad, Strength(heavy), Strength(light), (uint)(seconds * 1000f));
        };
    }

    /// <summary>The player closed the window.</summary>
    public bool CloseAsked { get; private set; }

    public bool Minimised { get; private set; }

    public void Pump()
    {
        SDL_Event e;
        while (SDL_PollEvent(&e)) Handle(e);
    }

    private void Handle(SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                CloseAsked = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                var (width, height) = _window.PixelSize;
                Screen.Resize(width, height);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                Minimised = true;
                Loop.Pause(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                Minimised = false;
                Loop.Pause(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                InputDevices.ReleaseAll();
                Loop.Focus(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                Loop.Focus(true);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when !e.key.repeat:
                InputDevices.Feed("key/" + KeyNames.Of(e.key.scancode), 1f);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN when e.key.scancode == SDL_Scancode.SDL_SCANCODE_BACKSPACE:
                InputDevices.FeedText("\b");
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                InputDevices.Feed("key/" + KeyNames.Of(e.key.scancode), 0f);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                InputDevices.FeedText(e.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                var scale = SDL_GetWindowPixelDensity(_window.Handle);
                Mouse.FeedMove(new Vector2(e.motion.x * scale, Screen.Height - e.motion.y * scale), new Vector2(e.motion.xrel, -e.motion.yrel));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Mouse.FeedWheel(e.wheel.y);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                InputDevices.Feed("mouse/" + ButtonName(e.button.button), e.button.down ? 1f : 0f);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED when _pad == null:
                _pad = SDL_OpenGamepad(e.gdevice.which);
                Gamepad.FeedConnection(true, SDL_GetGamepadName(_pad) ?? "");
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED when _pad != null && SDL_GetGamepadID(_pad) == e.gdevice.which:
                SDL_CloseGamepad(_pad);
                _pad = null;
                Gamepad.FeedConnection(false, "");
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                if (KeyNames.Of((SDL_GamepadButton)e.gbutton.button) is { } button) InputDevices.Feed("pad/" + button, e.gbutton.down ? 1f : 0f);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                MoveAxis((SDL_GamepadAxis)e.gaxis.axis, e.gaxis.value / 32767f);
                break;
        }
    }

    private static void MoveAxis(SDL_GamepadAxis axis, float value)
    {
        switch (axis)
        {
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER: InputDevices.Feed("pad/leftTrigger", value); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER: InputDevices.Feed("pad/rightTrigger", value); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX: InputDevices.Feed("pad/leftStick", Gamepad.LeftStick with { X = value }); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY: InputDevices.Feed("pad/leftStick", Gamepad.LeftStick with { Y = -value }); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX: InputDevices.Feed("pad/rightStick", Gamepad.RightStick with { X = value }); break;
            case SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY: InputDevices.Feed("pad/rightStick", Gamepad.RightStick with { Y = -value }); break;
        }
    }

    private static string ButtonName(byte button) => button switch
    {
        1 => "leftButton", 2 => "middleButton", 3 => "rightButton", 4 => "backButton", 5 => "forwardButton", _ => $"button{button}",
    };

    private static ushort Strength(float share) => (ushort)(Maths.Clamp01(share) * 65535f);
}
