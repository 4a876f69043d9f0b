namespace Quellor;

public enum MenuDevice { KeyboardMouse, Gamepad, Touch }

/// <summary>What the player steers menus with now, and the keys that all of them share.</summary>
public static class MenuInput
{
    public static MenuDevice Last => InputDevices.LastUsed switch
    {
        InputKind.Gamepad => MenuDevice.Gamepad,
        InputKind.Touch => MenuDevice.Touch,
        _ => Device.IsMobile && !Device.Profile.HasKeyboard ? MenuDevice.Touch : MenuDevice.KeyboardMouse,
    };

    public static bool BackPressed() => Keyboard.Pressed("escape") || Gamepad.Pressed("east");
}
