/*
 * Maps places on the keyboard to the engine's input controls, and tells which letters the current
 * layout shows there. The static constructor completes the table of names with the regular rows,
 * then looks up the control for each name once and stores it by scancode. At only reads that array
 * when a key goes down or up. Letters walks the same names and asks the layout about each place,
 * so a key that is missing from the table is unknown to both.
 */
using SDL;
using static SDL.SDL_Scancode;

namespace Quellor.Engine;

/// <summary>Which of our keys sits at a place of the board. It goes by place and not by letter, so WASD stays a block on every layout.</summary>
internal static class KeyPlaces
{
    /// <summary>
    /// Holds the keys whose names follow no row. The static constructor adds letters, the digits 1
    /// to 9, the numpad and function keys.
    /// </summary>
    private static readonly Dictionary<SDL_Scancode, string> Names = new()
    {
        [SDL_SCANCODE_SPACE] = "space",
        [SDL_SCANCODE_RETURN] = "enter",
        [SDL_SCANCODE_ESCAPE] = "escape",
        [SDL_SCANCODE_TAB] = "tab",
        [SDL_SCANCODE_BACKSPACE] = "backspace",
        [SDL_SCANCODE_DELETE] = "delete",
        [SDL_SCANCODE_INSERT] = "insert",
        [SDL_SCANCODE_HOME] = "home",
        [SDL_SCANCODE_END] = "end",
        [SDL_SCANCODE_PAGEUP] = "pageUp",
        [SDL_SCANCODE_PAGEDOWN] = "pageDown",
        [SDL_SCANCODE_UP] = "upArrow",
        [SDL_SCANCODE_DOWN] = "downArrow",
        [SDL_SCANCODE_LEFT] = "leftArrow",
        [SDL_SCANCODE_RIGHT] = "rightArrow",
        [SDL_SCANCODE_LSHIFT] = "leftShift",
        [SDL_SCANCODE_RSHIFT] = "rightShift",
        [SDL_SCANCODE_LCTRL] = "leftCtrl",
        [SDL_SCANCODE_RCTRL] = "rightCtrl",
        [SDL_SCANCODE_LALT] = "leftAlt",
        [SDL_SCANCODE_RALT] = "rightAlt",
        [SDL_SCANCODE_LGUI] = "leftMeta",
        [SDL_SCANCODE_RGUI] = "rightMeta",
        [SDL_SCANCODE_CAPSLOCK] = "capsLock",
        [SDL_SCANCODE_NUMLOCKCLEAR] = "numLock",
        [SDL_SCANCODE_SCROLLLOCK] = "scrollLock",
        [SDL_SCANCODE_PRINTSCREEN] = "printScreen",
        [SDL_SCANCODE_PAUSE] = "pause",
        [SDL_SCANCODE_APPLICATION] = "menu",
        [SDL_SCANCODE_MINUS] = "minus",
        [SDL_SCANCODE_EQUALS] = "equals",
        [SDL_SCANCODE_LEFTBRACKET] = "leftBracket",
        [SDL_SCANCODE_RIGHTBRACKET] = "rightBracket",
        [SDL_SCANCODE_BACKSLASH] = "backslash",
        [SDL_SCANCODE_SEMICOLON] = "semicolon",
        [SDL_SCANCODE_APOSTROPHE] = "quote",
        [SDL_SCANCODE_GRAVE] = "backquote",
        [SDL_SCANCODE_COMMA] = "comma",
        [SDL_SCANCODE_PERIOD] = "period",
        [SDL_SCANCODE_SLASH] = "slash",
        [SDL_SCANCODE_NONUSBACKSLASH] = "angle",
        [SDL_SCANCODE_0] = "0",
        [SDL_SCANCODE_KP_0] = "numpad0",
        [SDL_SCANCODE_KP_ENTER] = "numpadEnter",
        [SDL_SCANCODE_KP_PLUS] = "numpadPlus",
        [SDL_SCANCODE_KP_MINUS] = "numpadMinus",
        [SDL_SCANCODE_KP_MULTIPLY] = "numpadMultiply",
        [SDL_SCANCODE_KP_DIVIDE] = "numpadDivide",
        [SDL_SCANCODE_KP_PERIOD] = "numpadPeriod",
    };

    /// <summary>
    /// Indexed by scancode. A place without a name stays null, and At passes that on.
    /// </summary>
    private static readonly InputControl?[] Controls = new InputControl?[(int)SDL_SCANCODE_COUNT];

    /// <summary>
    /// Field initialisers run before this body, so both tables exist here. The rows have to be
    /// added before the loop, or their keys would get no control.
    /// </summary>
    static KeyPlaces()
    {
        // SDL numbers the places from A to Z without a gap, so place 25 gives "z". Zero follows 9
        // in SDL's order, not 1's left side, and therefore stands in the table by itself.
        AddRow(SDL_SCANCODE_A, 26, place => ((char)('a' + place)).ToString());
        AddRow(SDL_SCANCODE_1, 9, place => $"{place + 1}");
        AddRow(SDL_SCANCODE_KP_1, 9, place => $"numpad{place + 1}");
        AddRow(SDL_SCANCODE_F1, 12, place => $"f{place + 1}");
        // F13 to F24 are a second run of numbers, apart from F1 to F12, so they need a row of
        // their own.
        AddRow(SDL_SCANCODE_F13, 12, place => $"f{place + 13}");
        foreach (var (place, name) in Names) Controls[(int)place] = ControlBoard.Keys.Find(name);
    }

    /// <summary>Null for keys that no binding can name.</summary>
    public static InputControl? At(SDL_Scancode place) => (uint)place < (uint)Controls.Length ? Controls[(int)place] : null;

    /// <summary>What the layout in force has elsewhere than an English one. Digits are called by their figures on every board.</summary>
    public static Dictionary<string, char> Letters() => Letters(static place => (uint)SDL3.SDL_GetKeyFromScancode(place, SDL_Keymod.SDL_KMOD_NONE, true));

    /// <param name="layout">The code of what is typed at a place.</param>
    internal static Dictionary<string, char> Letters(Func<SDL_Scancode, uint> layout)
    {
        // Takes only keys that differ from the English board, by key name. A key that is absent
        // shows what its name says.
        Dictionary<string, char> letters = [];
        // A Turkish board has two keys with an i, and the capital of each is its own.
        var turkish = Names.Keys.Any(place => layout(place) == 'ı');
        foreach (var (place, name) in Names)
        {
            var code = layout(place);
            // Leaves out places that type nothing visible: control characters such as 13 for
            // enter, and SDL's codes for keys without a character, which lie far above the range
            // of char. Names that begin with a digit are the top row.
            if (code is <= ' ' or >= char.MaxValue || char.IsDigit(name[0])) continue;
            // The usual capital of i is I, but on a Turkish board that belongs to the key with the
            // dotless one.
            var letter = code switch { 'ı' => 'I', 'i' when turkish => 'İ', _ => char.ToUpperInvariant((char)code) };
            // A German board has z at the place named "y", so "y" gets 'Z'. At places with longer
            // names any letter counts, such as 'Ö' at "semicolon"; a sign counts only if SignOf
            // knows an English one and it is another.
            if (name.Length == 1 ? letter != char.ToUpperInvariant(name[0]) : char.IsLetter(letter) || (Keyboard.SignOf(name) is { } english && letter != english)) letters[name] = letter;
        }

        return letters;
    }

    /// <summary>
    /// Needs scancodes that follow one another without a gap. The naming function gets the position
    /// in the row, counted from 0.
    /// </summary>
    private static void AddRow(SDL_Scancode first, int count, Func<int, string> name)
    {
        for (var place = 0; place < count; place++) Names[first + place] = name(place);
    }
}
