namespace Quellor;

/// <summary>The player's options for fingers.</summary>
public static class MobileControlSettings
{
    private const string FireModeKey = "zorvik.settings.fireMode";

    [Pending("Touch controls")]
    public static FireMode FireMode => (FireMode)Math.Clamp(Preferences.GetInt(FireModeKey, Device.IsMobile ? 1 : 0), 0, 1);

    public static void SetFireMode(FireMode mode)
    {
        Preferences.Set(FireModeKey, (int)mode);
        Preferences.Flush();
    }
}
