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

    private const string KeyAimMode = ControllerRules.P + "aimMode";

    private static bool _loaded;
    private static FireMode _fireMode;
    private static AimAssistLevel _assist;
    private static PadAimMode _aimMode;
    private static bool _showTouch;
    private static bool _seen;
    private static PadGlyphMode _glyphs;

    private static Gamepad? _familyDevice;
    private static bool _familyKnown;
    private static PadFamily _detected;
    private static PadFamily _lastFamily;

    public static FireMode FireMode => Loaded(ref _fireMode);

    public static AimAssistLevel AssistLevel => Loaded(ref _assist);

    public static PadAimMode AimMode => Loaded(ref _aimMode);

    /// <summary>The buttons on the screen stay although there is a pad.</summary>
    [Pending("Touch controls")]
    public static bool ShowTouchButtons => Loaded(ref _showTouch);

    public static PadGlyphMode Glyphs => Loaded(ref _glyphs);

    /// <summary>There was a pad once.</summary>
    public static bool Seen => Loaded(ref _seen);

    /// <summary>Rises whenever buttons are called by other names.</summary>
    public static int GlyphVersion { get; private set; }

    public static PadFamily Family
    {
        get
        {
            Load();
            if (_glyphs == PadGlyphMode.Auto && (!_familyKnown || _familyDevice != Gamepad.Current))
            {
                (_familyDevice, _familyKnown) = (Gamepad.Current, true);
                _detected = _familyDevice is null ? PadFamily.Xbox : ControllerRules.Detect(_familyDevice.Vendor, _familyDevice.Product);
            }

            var family = ControllerRules.Resolve(_glyphs, _detected);
            if (family != _lastFamily) GlyphVersion++;
            return _lastFamily = family;
        }
    }

    /// <summary>Rewrites a prompt for the pad in use.</summary>
    /// <param name="xboxText">Such as "HOLD [A] TO REVIVE".</param>
    public static string Pad(string xboxText) => ControllerRules.Translate(xboxText, Family);

    public static void SetFireMode(FireMode mode) => Save(ControllerRules.KeyFireMode, (int)(Loaded(ref _fireMode) = mode));

    public static void SetAssistLevel(AimAssistLevel level) =>
        Save(ControllerRules.KeyAssist, (int)(Loaded(ref _assist) = (AimAssistLevel)Math.Clamp((int)level, 0, (int)AimAssistLevel.High)));

    public static void SetAimMode(PadAimMode mode) => Save(KeyAimMode, (int)(Loaded(ref _aimMode) = mode > 0 ? PadAimMode.Tap : PadAimMode.Hold));

    [Pending("Touch controls")]
    public static void SetShowTouchButtons(bool on) => Save(ControllerRules.KeyTouchButtons, (Loaded(ref _showTouch) = on) ? 1 : 0);

    public static void SetGlyphs(PadGlyphMode mode)
    {
        Save(ControllerRules.KeyGlyphs, (int)(Loaded(ref _glyphs) = (PadGlyphMode)Math.Clamp((int)mode, 0, (int)PadGlyphMode.PlayStation)));
        _ = Family;
    }

    public static void NoteConnected()
    {
        if (Seen) return;
        _seen = true;
        Save(ControllerRules.KeySeen, 1);
    }

    private static void Save(string key, int value)
    {
        Preferences.Set(key, value);
        Preferences.Flush();
    }

    private static ref T Loaded<T>(ref T option)
    {
        Load();
        return ref option;
    }

    private static void Load()
    {
        if (_loaded) return;
        _loaded = true;
        _fireMode = Preferences.GetInt(ControllerRules.KeyFireMode) > 0 ? FireMode.Auto : FireMode.Manual;
        _assist = (AimAssistLevel)Math.Clamp(Preferences.GetInt(ControllerRules.KeyAssist, ControllerRules.DefaultAssist), 0, (int)AimAssistLevel.High);
        _aimMode = Preferences.GetInt(KeyAimMode) > 0 ? PadAimMode.Tap : PadAimMode.Hold;
        _showTouch = Preferences.GetInt(ControllerRules.KeyTouchButtons) == 1;
        _glyphs = (PadGlyphMode)Math.Clamp(Preferences.GetInt(ControllerRules.KeyGlyphs), 0, (int)PadGlyphMode.PlayStation);
        _seen = Preferences.GetInt(ControllerRules.KeySeen) == 1;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _loaded = _familyKnown = false;
        _familyDevice = null;
        _detected = _lastFamily = PadFamily.Xbox;
        GlyphVersion = 0;
    }
}
