namespace Quellor;

public enum MenuDevice { KeyboardMouse, Gamepad, Touch }

/// <summary>What the player steers menus with now, and the keys that all of them share.</summary>
public static class MenuInput
{
    public static MenuDevice Last => Device.Hands switch { Hands.Pad => MenuDevice.Gamepad, Hands.Touch => MenuDevice.Touch, _ => MenuDevice.KeyboardMouse };

    public static bool BackPressed() => Keyboard.Pressed("escape") || Gamepad.Pressed("east");
}
