namespace Quellor;

public enum FireMode { Manual, Auto }

public enum AimAssistLevel { Off, Low, Medium, High }

/// <summary>Aiming lasts as long as the trigger is held, or until the next tap.</summary>
public enum PadAimMode { Hold, Tap }

public enum PadGlyphMode { Auto, Xbox, PlayStation }

public enum PadFamily { Xbox, PlayStation, Nintendo }

/// <summary>The player's options for gamepads, and whose words their buttons are called by.</summary>
public static class ControllerSettings
{
    public static readonly string[] AimModeNames = ["HOLD", "TAP"];
    public static readonly string[] FireModeNames = ["MANUAL", "AUTO-FIRE"];
    public static readonly string[] AssistNames = ["OFF", "LOW", "MEDIUM", "HIGH"];

    private static Gamepad? _familyDevice;
    private static bool _familyKnown;
    private static PadFamily _detected;
    private static PadFamily _lastFamily;

    public static FireMode FireMode => Options.PadFireMode;

    public static AimAssistLevel AssistLevel => Options.PadAssist;

    public static PadAimMode AimMode => Options.PadAim;

    /// <summary>The buttons on the screen stay although there is a pad.</summary>
    public static bool ShowTouchButtons => Options.PadTouchButtons;

    public static PadGlyphMode Glyphs => Options.PadGlyphs;

    /// <summary>There was a pad once.</summary>
    public static bool Seen => Options.PadSeen;

    /// <summary>Rises whenever buttons are called by other names.</summary>
    public static int GlyphVersion { get; private set; }

    public static PadFamily Family
    {
        get
        {
            if (Glyphs == PadGlyphMode.Auto && (!_familyKnown || _familyDevice != Gamepad.Current))
            {
                (_familyDevice, _familyKnown) = (Gamepad.Current, true);
                _detected = _familyDevice is null ? PadFamily.Xbox : ControllerRules.Detect(_familyDevice.Vendor, _familyDevice.Product);
            }

            var family = ControllerRules.Resolve(Glyphs, _detected);
            if (family != _lastFamily) GlyphVersion++;
            return _lastFamily = family;
        }
    }

    /// <summary>Rewrites a prompt for the pad in use.</summary>
    /// <param name="xboxText">Such as "HOLD [A] TO REVIVE".</param>
    public static string Pad(string xboxText) => ControllerRules.Translate(xboxText, Family);

    public static void SetGlyphs(PadGlyphMode mode)
    {
        Options.PadGlyphs.Set(mode);
        _ = Family;
    }

    public static void NoteConnected()
    {
        if (!Seen) Options.PadSeen.Set(true);
    }

    /// <summary>From the first press on: somebody may first look for its options when its battery is empty.</summary>
    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void NotePads() => InputDevices.LastUsedChanged += static device =>
    {
        if (device == InputKind.Gamepad) NoteConnected();
    };

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _familyKnown = false;
        _familyDevice = null;
        _detected = _lastFamily = PadFamily.Xbox;
        GlyphVersion = 0;
    }
}
