namespace Quellor;

/// <summary>All options, over the menu or over a paused match.</summary>
[Pending("Settings screen")]
public sealed partial class SettingsMenu : Component
{
    public static bool IsOpen => false;

    public static bool Blocking => false;

    public static void Open(Action? closed = null) => closed?.Invoke();
}
