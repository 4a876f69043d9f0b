using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Quellor.Desktop.Tests;

/// <summary>Keyboard and mouse of a game that runs in this process: what comes from them goes through its window, as a player's does.</summary>
internal static unsafe class Keys
{
    public static void Tap(SDL_Scancode key)
    {
        Hold(key, true);
        Hold(key, false);
    }

    public static void Hold(SDL_Scancode key, bool down) => Push(new SDL_Event
    {
        key = new SDL_KeyboardEvent { type = down ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP, scancode = key, down = down },
    });

    public static void Write(string text) => Push(new SDL_Event
    {
        // The window reads it within this frame, and nobody writes much.
        text = new SDL_TextInputEvent { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = (byte*)Marshal.StringToCoTaskMemUTF8(text) },
    });

    /// <summary>Moves the mouse; up is positive.</summary>
    public static void Turn(Vector2 counts) => Push(new SDL_Event
    {
        motion = new SDL_MouseMotionEvent { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, xrel = counts.X, yrel = -counts.Y },
    });

    public static void Trigger(bool down) => Push(new SDL_Event
    {
        button = new SDL_MouseButtonEvent { type = down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, button = 1, down = down },
    });

    /// <summary>As the button in the window's corner does.</summary>
    public static void CloseWindow() => Push(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED } });

    /// <summary>A small picture is drawn quickly, also without a graphics processor.</summary>
    public static void ShrinkWindow()
    {
        using var windows = SDL_GetWindows();
        for (var i = 0; i < (windows?.Count ?? 0); i++)
        {
            SDL_SetWindowFullscreen(windows![i], false);
            SDL_SetWindowSize(windows[i], 480, 270);
        }
    }

    private static void Push(SDL_Event e) => SDL_PushEvent(&e);
}
