using SDL;
using static SDL.SDL3;

namespace Quellor.Engine.Tests;

/// <summary>A real window and real events, without a screen.</summary>
public sealed unsafe class WindowTests : EngineTest
{
    /// <summary>Else a test is told what the system still had to tell the one before.</summary>
    public WindowTests() => SDL_FlushEvents((uint)SDL_EventType.SDL_EVENT_FIRST, (uint)SDL_EventType.SDL_EVENT_LAST);

    [Fact]
    public void Events_of_the_window_reach_keys_mouse_pads_and_the_picture()
    {
        // An invisible window never has the focus, without which pads are silent.
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"u8);
        using var window = new GlWindow("Test", 320, 200, visible: false);
        using var events = new WindowEvents(window);
        // Without a screen the board is an English one.
        Assert.Empty(Device.Machine.KeyLetters);
        Loop.On(FramePhase.Devices, "Window", events.Pump);
        var typed = "";
        var pressed = new List<string>();
        InputDevices.Typed += character => typed += character;
        InputDevices.AnyPressed += control => pressed.Add(control.Path);

        var buttons = SDL_GamepadButton.SDL_GAMEPAD_BUTTON_COUNT;
        var description = new SDL_VirtualJoystickDesc
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc), type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD, naxes = 6, nbuttons = (ushort)buttons,
        };
        var id = SDL_AttachVirtualJoystick(&description);
        Loop.Step(0.01f);
        var pad = Assert.Single(Gamepad.All.ToArray());
        var stick = SDL_GetJoystickFromID(id);
        SDL_SetJoystickVirtualButton(stick, (int)SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT, true);
        SDL_SetJoystickVirtualAxis(stick, (int)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY, short.MinValue);
        window.Resize(400, 300);
        Loop.Step(0.01f);

        Push(new SDL_Event { key = new SDL_KeyboardEvent { type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = SDL_Scancode.SDL_SCANCODE_W, down = true } });
        Push(new SDL_Event { key = new SDL_KeyboardEvent { type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = SDL_Scancode.SDL_SCANCODE_BACKSPACE, down = true } });
        Push(new SDL_Event { motion = new SDL_MouseMotionEvent { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 30f, y = 50f, xrel = 4f, yrel = 6f } });
        Loop.Step(0.01f);

        Assert.Equal(["pad/dpad/left", "key/w", "key/backspace"], pressed);
        Assert.Equal("\b", typed);
        Assert.Equal((400, 300), (Screen.Width, Screen.Height));
        Assert.Equal(new Vector2(30f, 250f), Mouse.Position);
        Assert.True(Gamepad.LeftStick.Y > 0.99f, "up is positive");
        SDL_DetachVirtualJoystick(id);
        Push(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST } });
        Loop.Step(0.01f);
        Assert.False(pad.Connected);
        Assert.False(Keyboard.Held("w"));
    }

    [Fact]
    public void The_picture_waits_for_the_screen_from_the_first_frame_on()
    {
        using var window = new GlWindow("Test", 320, 200, visible: false);
        SDL_GL_SetSwapInterval(0);
        using var events = new WindowEvents(window);
        int interval;
        Assert.True(SDL_GL_GetSwapInterval(&interval));
        Assert.Equal(1, interval);
    }

    [Fact]
    public void A_window_in_place_of_the_whole_screen_has_room_for_its_frame()
    {
        using var window = new GlWindow("Test", 320, 200, visible: false);
        SDL_Rect screen;
        Assert.True(SDL_GetDisplayBounds(SDL_GetDisplayForWindow(window.Handle), &screen));
        window.Resize(screen.w, screen.h);
        var (width, height) = window.PixelSize;
        Assert.InRange(height, 0.9f * screen.h, screen.h - 20f);
        Assert.Equal(screen.w / (float)screen.h, width / (float)height, 0.01f);
        // One that fits keeps its size.
        window.Resize(width, height);
        Assert.Equal((width, height), window.PixelSize);
    }

    /// <summary>Else a finger would turn the player twice as fast there, or half.</summary>
    [Fact]
    public void On_a_screen_that_shows_all_larger_a_millimetre_has_more_pixels()
    {
        using var window = new GlWindow("Test", 320, 200, visible: false);
        using var events = new WindowEvents(window);
        var here = Device.Machine.Dpi;
        Device.Learn(Device.Machine with { Dpi = 2f * here });
        Push(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED } });
        events.Pump();
        Assert.Equal(here, Device.Machine.Dpi);
    }

    /// <summary>Else nobody could turn round with it.</summary>
    [Fact]
    public void A_pen_that_is_set_down_elsewhere_turns_nobody()
    {
        using var window = new GlWindow("Test", 320, 200, visible: false);
        using var events = new WindowEvents(window);
        events.Pump();
        Push(new SDL_Event { pproximity = new SDL_PenProximityEvent { type = SDL_EventType.SDL_EVENT_PEN_PROXIMITY_IN } });
        foreach (var moved in (float[])[-150f, 4f])
            Push(new SDL_Event { motion = new SDL_MouseMotionEvent { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, which = SDL_PEN_MOUSEID, x = 30f, y = 50f, xrel = moved } });
        events.Pump();
        Assert.Equal(4f, Mouse.Delta.X);
    }

    /// <summary>Else a finger that merely rests on the wheel changes guns.</summary>
    [Theory]
    [InlineData(true, 1f)]
    [InlineData(false, 1.125f)]
    public void Where_the_mouse_looks_around_its_wheel_turns_by_whole_steps(bool looks, float turned)
    {
        using var window = new GlWindow("Test", 320, 200, visible: false);
        using var events = new WindowEvents(window);
        Mouse.Locked = looks;
        foreach (var (part, whole) in ((float, int)[])[(0.125f, 0), (1f, 1)])
            Push(new SDL_Event { wheel = new SDL_MouseWheelEvent { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = part, integer_y = whole } });
        events.Pump();
        Assert.Equal(turned, Mouse.Wheel);
    }

    /// <summary>Whoever steps through the sizes of his window clicks on the same arrow again.</summary>
    [Fact]
    public void A_click_counts_where_the_mouse_rests_also_in_a_window_of_another_size()
    {
        using var window = new GlWindow("Test", 320, 200, visible: false);
        using var events = new WindowEvents(window);
        events.FitScreen();
        Push(new SDL_Event { motion = new SDL_MouseMotionEvent { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 30f, y = 50f } });
        events.Pump();
        window.Resize(400, 300);
        events.Pump();
        Push(new SDL_Event { button = new SDL_MouseButtonEvent { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, button = 1, down = true, x = 30f, y = 50f } });
        events.Pump();
        Assert.Equal(new Vector2(30f, 250f), Mouse.Position);
    }

    /// <summary>Else something else is chosen for whoever has changed it by keys, and his next press changes that.</summary>
    [Fact]
    public void A_window_that_moves_as_it_gets_another_size_moves_no_mouse()
    {
        using var window = new GlWindow("Test", 320, 200, visible: false);
        using var events = new WindowEvents(window);
        events.FitScreen();
        window.Resize(400, 300);
        Push(new SDL_Event { motion = new SDL_MouseMotionEvent { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 30f, y = 50f, xrel = 20f } });
        events.Pump();
        // Other desktops tell it later, and as no way.
        Push(new SDL_Event { motion = new SDL_MouseMotionEvent { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 30f, y = 50f } });
        events.Pump();
        Assert.Equal((Vector2.Zero, Vector2.Zero), (Mouse.Position, Mouse.Delta));
        Push(new SDL_Event { motion = new SDL_MouseMotionEvent { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 31f, y = 50f, xrel = 1f } });
        events.Pump();
        Assert.Equal((new Vector2(31f, 250f), Vector2.UnitX), (Mouse.Position, Mouse.Delta));
    }

    /// <summary>A page may redeem a code as soon as it is pasted: a good one would be used already, and a wrong one five wrong ones.</summary>
    [Fact]
    public void Who_holds_the_keys_for_pasting_pastes_once()
    {
        using var window = new GlWindow("Test", 320, 200, visible: false);
        using var events = new WindowEvents(window);
        var pasted = 0;
        InputDevices.Pasted = _ => ++pasted > 0;
        foreach (var repeats in (bool[])[false, true, true])
            Push(new SDL_Event { key = new SDL_KeyboardEvent { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = SDL_Keycode.SDLK_V, mod = SDL_Keymod.SDL_KMOD_CTRL, down = true, repeat = repeats } });
        events.Pump();
        Assert.Equal(1, pasted);
    }

    /// <summary>Else whoever has left it on another screen turns nobody, and his first shot goes into the program there.</summary>
    [Fact]
    public void The_mouse_that_looks_around_is_fetched_from_beside_the_window()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        using var window = new GlWindow("Test", 320, 200, visible: true);
        using var events = new WindowEvents(window);
        SDL_SetWindowPosition(window.Handle, 500, 300);
        foreach (var looks in (bool[])[false, true])
        {
            Mouse.Locked = looks;
            events.Pump();
            float x, y;
            SDL_GetMouseState(&x, &y);
            Assert.Equal(looks ? (160f, 100f) : (0f, 0f), (x, y));
        }
    }

    private static void Push(SDL_Event e) => SDL_PushEvent(&e);
}
