namespace Quellor.Engine;

/// <summary>Keys by their place on the board, named as on an English one: "r", "space", "leftShift", "escape".</summary>
public static class Keyboard
{
    public static bool Held(string key) => ControlBoard.Keys[key].Held;

    public static bool Pressed(string key) => ControlBoard.Keys[key].Pressed;

    public static bool Released(string key) => ControlBoard.Keys[key].Released;
}
