/*
 * Turns SDL's codes for keys and pad buttons into the names that the engine uses. A key is looked
 * up in a table of fixed names first; if it isn't there, its name is built from the one SDL gives
 * it and kept in the same table, so each key is worked out once. Pad buttons go through a plain
 * switch that holds no state.
 */
using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>Our names for keys and pad buttons. Keys go by their place on the board, so WASD stays a block on every layout.</summary>
internal static class KeyNames
{
    /// <summary>
    /// Holds the names that can't be built from SDL's own, such as "enter" for "Return" or
    /// "upArrow" for "Up". Of adds to it as other keys are asked for.
    /// </summary>
    private static readonly Dictionary<SDL_Scancode, string> Keys = new()
    {
        [SDL_Scancode.SDL_SCANCODE_SPACE] = "space", [SDL_Scancode.SDL_SCANCODE_RETURN] = "enter", [SDL_Scancode.SDL_SCANCODE_ESCAPE] = "escape",
        [SDL_Scancode.SDL_SCANCODE_TAB] = "tab", [SDL_Scancode.SDL_SCANCODE_BACKSPACE] = "backspace", [SDL_Scancode.SDL_SCANCODE_DELETE] = "delete",
        [SDL_Scancode.SDL_SCANCODE_LSHIFT] = "leftShift", [SDL_Scancode.SDL_SCANCODE_RSHIFT] = "rightShift",
        [SDL_Scancode.SDL_SCANCODE_LCTRL] = "leftCtrl", [SDL_Scancode.SDL_SCANCODE_RCTRL] = "rightCtrl",
        [SDL_Scancode.SDL_SCANCODE_LALT] = "leftAlt", [SDL_Scancode.SDL_SCANCODE_RALT] = "rightAlt",
        [SDL_Scancode.SDL_SCANCODE_UP] = "upArrow", [SDL_Scancode.SDL_SCANCODE_DOWN] = "downArrow",
        [SDL_Scancode.SDL_SCANCODE_LEFT] = "leftArrow", [SDL_Scancode.SDL_SCANCODE_RIGHT] = "rightArrow",
        [SDL_Scancode.SDL_SCANCODE_PAGEUP] = "pageUp", [SDL_Scancode.SDL_SCANCODE_PAGEDOWN] = "pageDown",
        [SDL_Scancode.SDL_SCANCODE_HOME] = "home", [SDL_Scancode.SDL_SCANCODE_END] = "end",
        [SDL_Scancode.SDL_SCANCODE_KP_ENTER] = "numpadEnter",
    };

    public static string Of(SDL_Scancode code)
    {
        if (Keys.TryGetValue(code, out var known)) return known;
        // "Left Bracket" becomes "leftBracket", "R" becomes "r".
        var words = (SDL_GetScancodeName(code) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Only the first word is lowered, so "Keypad 1" becomes "keypad1". A key that SDL has no
        // name for still gets a distinct one from its number, such as "code200".
        var name = words.Length == 0 ? $"code{(int)code}" : words[0].ToLowerInvariant() + string.Concat(words.Skip(1));
        return Keys[code] = name;
    }

    /// <summary>
    /// Face buttons go by where they sit, not by the letter printed on them. Null means a button
    /// without a name here, which callers have to expect.
    /// </summary>
    public static string? Of(SDL_GamepadButton button) => button switch
    {
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH => "south",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST => "east",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST => "west",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH => "north",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_BACK => "select",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START => "start",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_STICK => "leftStickPress",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_STICK => "rightStickPress",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER => "leftShoulder",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER => "rightShoulder",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP => "dpad/up",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN => "dpad/down",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT => "dpad/left",
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT => "dpad/right",
        _ => null,
    };
}
