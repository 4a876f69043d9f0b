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

    /// <summary>Settings are one press away from the first page and from a pause.</summary>
    public static bool SettingsPressed() => Keyboard.Pressed("o") || Gamepad.Pressed("north");

    /// <summary>Keeps something chosen for keys and pads; a finger needs nothing.</summary>
    public static void KeepFocus(UiSelectable? fallback)
    {
        if (Last != MenuDevice.Touch && UiEvents.Selected is not { Active: true } && fallback.Live() is { Usable: true } control) UiEvents.Select(control.Object);
    }
}
