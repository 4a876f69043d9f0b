namespace Quellor;

/// <summary>Sizes and speeds of everything a thumb does on the glass, and the size of the canvas that its buttons stand on.</summary>
public static class TouchLayout
{
    /// <summary>What the thumb for walking may touch, as shares of the canvas.</summary>
    public const float StickZoneFraction = 0.4f, StickZoneMaxYFraction = 0.82f;

    public const float StickBaseRadius = 130f, StickKnobRadius = 40.3f;

    /// <summary>Shares of the stick's way, and the seconds after which a full push becomes a run.</summary>
    public const float StickDeadZone = 0.18f, StickSprintThreshold = 0.9f, StickSprintHoldTime = 0.3f;

    public const float LookDegreesPerMm = 2.1f;
    public const float LookAccelStartMmPerSec = 40f, LookAccelRangeMmPerSec = 220f, LookAccelMax = 1.6f;

    /// <summary>For screens that don't say how fine they are.</summary>
    public const float FallbackDpi = 264f;

    /// <summary>The least that a fingertip hits.</summary>
    public const float MinTarget = 116f;

    /// <summary>Degrees a second for a missile when the device is tilted all the way.</summary>
    public const float TiltYawRate = 95f, TiltPitchRate = 70f, TiltDeadZone = 0.06f;

    private static int _readAt = -1;
    private static (TouchTable, bool, bool, float, TouchButtonStyle, int, string, string) _shown;
    private static int _version;

    /// <summary>The left thumb shoots, the right one walks.</summary>
    public static bool LeftHanded => Options.TouchLeftHanded;

    public static bool MissileTilt => Options.TouchMissileTilt;

    /// <summary>Rises whenever buttons have to be made anew, whoever changed the option.</summary>
    public static int Version
    {
        get
        {
            if (_readAt == Preferences.Version) return _version;
            _readAt = Preferences.Version;
            var now = (MobileControlSettings.Layout, LeftHanded, MobileControlSettings.LeftFire, MobileControlSettings.Opacity, MobileControlSettings.ButtonStyle, HudPrefs.Size, MobileControlSettings.Saved, HudPlacement.Saved);
            if (now != _shown) _version++;
            _shown = now;
            return _version;
        }
    }

    /// <summary>What holes leave of the screen, in units that are the same to a thumb on all glass.</summary>
    public static Vector2 CanvasUnits
    {
        get
        {
            var height = HudRules.TouchReferenceHeight(Screen.Height, Device.Profile.Dpi);
            var safe = Device.SafeArea;
            return new Vector2(safe.Width, safe.Height) * (height / Math.Max(1, Screen.Height));
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_readAt, _shown, _version) = (-1, default, 0);
}
