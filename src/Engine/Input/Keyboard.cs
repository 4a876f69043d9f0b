namespace Quellor.Engine;

/// <summary>Keys by their place on the board, named as on an English one: "r", "space", "leftShift", "escape".</summary>
public static class Keyboard
{
    /// <summary>Keys that an English board calls by what they type.</summary>
    private static readonly Dictionary<string, char> Signs = new()
    {
        ["minus"] = '-', ["equals"] = '=', ["leftBracket"] = '[', ["rightBracket"] = ']', ["backslash"] = '\\', ["semicolon"] = ';', ["quote"] = '\'', ["backquote"] = '`',
        ["comma"] = ',', ["period"] = '.', ["slash"] = '/', ["angle"] = '<',
        ["numpadPlus"] = '+', ["numpadMinus"] = '-', ["numpadMultiply"] = '*', ["numpadDivide"] = '/', ["numpadPeriod"] = '.',
    };

    /// <summary>The sign that is printed on a key of an English board; null for letters, figures and keys with a name.</summary>
    public static char? SignOf(string key) => Signs.TryGetValue(key, out var sign) ? sign : null;

    public static bool Held(string key) => ControlBoard.Keys[key].Held;

    public static bool Pressed(string key) => ControlBoard.Keys[key].Pressed;

    public static bool Released(string key) => ControlBoard.Keys[key].Released;
}
