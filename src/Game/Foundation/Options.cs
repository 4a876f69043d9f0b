/*
 * Binds each player choice to a preference key, a fallback and, where given, bounds. Code reads an
 * entry like a plain value: Option looks up the number kept under the key, clamps it to the
 * bounds, and asks the fallback only when nothing is kept. A fallback passed as a value is fixed
 * when this class is initialised, while one passed as a function runs at every read without a
 * choice, so it can follow the device, another option or an older key. The fallback itself isn't
 * clamped and must lie within the bounds on its own. Set writes, flushes and notifies, whereas
 * Forget only deletes the key.
 */
namespace Quellor;

/// <summary>
/// What the player can choose. Whatever follows from a choice hears <see cref="GameSettings.Changed"/>, or has a setter of its own in
/// <see cref="GameSettings"/>. An option of one feature alone may stand with that feature.
/// </summary>
public static class Options
{
    /// <summary>
    /// These prefixes are part of the stored keys: Fx + "muzzleLights" is kept as
    /// "zorvik.settings.fx.muzzleLights". Change one and the choices kept under it are no longer
    /// found, so the fallbacks count again. Any kept key that starts with Touch also tells
    /// MobileControlSettings.DecideLayoutAtBoot that somebody has played on this phone before.
    /// </summary>
    private const string P = "zorvik.settings.", Fx = P + "fx.", Gfx = P + "gfx.", Hud = "zorvik.hud.", Pad = ControllerRules.P, Touch = "zorvik.touch.";

    // Sound.                                                    key                       until chosen  least  most
    public static readonly Option<float> MasterVolume =      new("zorvik.masterVolume",    1f,           0f,    1f);
    public static readonly Option<float> MusicVolume =       new("zorvik.musicVolume",     1f,           0f,    1f);
    public static readonly Option<float> EffectsVolume =     new(P + "effectsVolume",      1f,           0f,    1f);
    public static readonly Option<float> RadioVolume =       new(P + "radioVolume",        1f,           0f,    1f);
    public static readonly Option<bool> Subtitles =          new(P + "subtitles",          false);

    // Hands. The first two have no bounds.
    public static readonly Option<float> MouseLook =         new("zorvik.lookSensitivity", 1f);
    /// <summary>
    /// Without bounds, a kept zero or negative number comes through as it is.
    /// </summary>
    public static readonly Option<float> PadLook =           new(P + "padSensitivity",     1f);
    /// <summary>
    /// A function, because the answer depends on the device: the default factor on a phone and 1
    /// elsewhere. A choice of the player's replaces it on both.
    /// </summary>
    public static readonly Option<float> AdsLook =           new("zorvik.adsSens",         static () => OnGlass(FeelV4Look.DefaultAdsSens), FeelV4Look.MinSens, FeelV4Look.MaxSens);
    public static readonly Option<float> ScopeLook =         new("zorvik.scopeSens",       static () => OnGlass(FeelV4Look.DefaultScopeSens), FeelV4Look.MinSens, FeelV4Look.MaxSens);
    public static readonly Option<float> FiringLook =        new("zorvik.firingSens",      FeelV4Look.DefaultFiringSens, FeelV4Look.MinSens, FeelV4Look.MaxSens);
    public static readonly Option<bool> InvertY =            new(P + "invertY",            false);
    public static readonly Option<bool> AimByClick =         new(P + "aimByClick",         false);

    // Fingers.
    public static readonly Option<FireMode> TouchFireMode =  new(P + "fireMode",           static () => Device.IsMobile ? FireMode.Auto : FireMode.Manual);
    /// <summary>
    /// Until a level is chosen, OlderAssist answers from another key and writes nothing. Chosen
    /// therefore stays null even where that older key exists, and DecideLayoutAtBoot relies on
    /// Chosen to tell whether the player has picked a level.
    /// </summary>
    public static readonly Option<AimAssistLevel> TouchAssist = new(P + "aimAssistLevel",  OlderAssist);
    /// <summary>
    /// Enums are kept by number, and their bounds run from 0 to the count of members less one, here
    /// 0 to 2, so a kept 7 reads as All. Members must count from 0 without gaps, and reordering
    /// them changes what a kept choice means.
    /// </summary>
    public static readonly Option<FireAimMode> TouchFireAims = new(Touch + "fireAims",     FireAimMode.Marksman);
    public static readonly Option<AimButtonMode> TouchAim =  new(Touch + "aimButton",      AimButtonMode.Tap);
    public static readonly Option<GyroMode> Gyro =           new(Touch + "gyro",           GyroMode.Off);
    /// <summary>
    /// A kept 5 reads as 2 and a kept 0.1 as 0.3, since the bounds apply on reading as well as on
    /// writing.
    /// </summary>
    public static readonly Option<float> GyroLook =          new(Touch + "gyroSens",       1f,           0.3f,  2f);
    /// <summary>
    /// Wins over TouchClean when MobileControlSettings.Layout picks the arrangement. On a phone
    /// with no choice kept, DecideLayoutAtBoot writes one before the first scene, so the false here
    /// counts there only until then.
    /// </summary>
    public static readonly Option<bool> TouchSimple =        new(Touch + "simpleLayout",   false);
    /// <summary>
    /// Matters only while TouchSimple is off: true gives the Clean arrangement, false the Classic
    /// one.
    /// </summary>
    public static readonly Option<bool> TouchClean =         new(Touch + "cleanLayout",    true);
    public static readonly Option<TouchButtonStyle> TouchStyle = new(Touch + "buttonStyle", TouchButtonStyle.Plate);
    /// <summary>
    /// The least is above zero, so a kept 0 still reads as 0.2.
    /// </summary>
    public static readonly Option<float> TouchOpacity =      new(Touch + "opacity",        0.5f,         0.2f,  1f);
    public static readonly Option<bool> TouchLeftHanded =    new(Touch + "leftHanded",     false);
    /// <summary>
    /// One switch for each arrangement: this for Simple, TouchLeftFire for Clean, TouchSecondFire
    /// for Classic. LeftFireOption picks among them, and when the picked one is off, the "LeftFire"
    /// row is left out before the buttons are placed.
    /// </summary>
    public static readonly Option<bool> TouchSimpleLeftFire = new(Touch + "simpleLeftFire", false);
    public static readonly Option<bool> TouchLeftFire =      new(Touch + "leftFire",       true);
    public static readonly Option<bool> TouchSecondFire =    new(Touch + "secondFire",     false);
    /// <summary>
    /// Set by NoteFingers at the first touch on a machine that isn't mobile. Being kept, it lets
    /// MobileControlSettings.Offered say yes in later sessions before anybody touches the glass.
    /// </summary>
    public static readonly Option<bool> TouchSeen =          new(Touch + "seen",            false);
    public static readonly Option<bool> TouchMissileTilt =   new(Touch + "missileTilt",    false);

    // Gamepads.
    public static readonly Option<FireMode> PadFireMode =    new(Pad + "fireMode",         FireMode.Manual);
    /// <summary>
    /// Follows the touch level, with that option's own fallback, at every read until a level is
    /// chosen for the pad. If touch goes to Off, an unchosen pad reads Off too; after a choice here
    /// the two are independent.
    /// </summary>
    public static readonly Option<AimAssistLevel> PadAssist = new(Pad + "aimAssist",       static () => TouchAssist);
    public static readonly Option<PadAimMode> PadAim =       new(Pad + "aimMode",          PadAimMode.Hold);
    public static readonly Option<PadGlyphMode> PadGlyphs =  new(Pad + "glyphs",           PadGlyphMode.Auto);
    public static readonly Option<bool> PadTouchButtons =    new(Pad + "touchButtons",     false);
    public static readonly Option<bool> PadSeen =            new(Pad + "seen",             false);

    // View.
    public static readonly Option<float> Fov =               new(P + "fov",                GameSettings.FovDefault, GameSettings.FovMin, GameSettings.FovMax);
    public static readonly Option<float> CameraShake =       new(P + "cameraShake",        1f,           0f,    1f);
    public static readonly Option<float> HeadBob =           new(P + "headBob",            1f,           0f,    1f);
    public static readonly Option<int> Cinematics =          new(P + "cinematics",         0,            0,     GameSettings.CinematicsOff);
    public static readonly Option<bool> Blood =              new(P + "blood",              true);
    public static readonly Option<bool> FilmGrain =          new(P + "filmgrain",          false);
    /// <summary>
    /// The upper bound is the last index of the list, so a kept index beyond a shortened list reads
    /// as the last palette. OlderPalette can answer 1 and isn't clamped, so the list needs at least
    /// two entries.
    /// </summary>
    public static readonly Option<int> Palette =             new(P + "colorPalette",       OlderPalette, 0,     GameSettings.Palettes.Length - 1);

    // The display over a fight.
    public static readonly Option<HudMode> HudMode =         new(Hud + "mode",             Quellor.HudMode.Clean);
    public static readonly Option<bool> HudHints =           new(Hud + "hints",            true);
    /// <summary>
    /// Bounded by the last index of its names, so a name can be looked up with it directly.
    /// </summary>
    public static readonly Option<int> HudSize =             new(Hud + "size",             0,            0,     HudPrefs.SizeNames.Length - 1);
    public static readonly Option<int> HudWidth =            new(Hud + "width",            0,            0,     HudPrefs.WidthNames.Length - 1);
    public static readonly Option<bool> DamageNumbers =      new(Hud + "damageNumbers",    false);
    public static readonly Option<bool> CrosshairDot =       new(Hud + "crosshairDot",     false);

    // Picture. What nobody has chosen follows from the quality.
    public static readonly Option<int> GraphicsTier =        new(P + "graphicsTier",       0,            0,     MobileRuntime.TierSmooth);
    public static readonly Option<int> RenderPct =           new(P + "renderPct",          0,            0,     GameSettings.RenderPctMax);
    public static readonly Option<int> MapDetail =           new(P + "mapDetail",          0,            0,     GameSettings.MapDetailNames.Length - 1);
    /// <summary>
    /// Unchosen and chosen 0 both read as 0. Only Chosen, which is null until a choice, tells them
    /// apart.
    /// </summary>
    public static readonly Option<int> Shadows =             new(Gfx + "shadows",          0,            0,     GfxSettings.ShadowsOn);
    /// <summary>
    /// Reads true when nobody has chosen. Code that lets the quality decide has to ask Chosen, not
    /// Value.
    /// </summary>
    public static readonly Option<bool> Post =               new(Gfx + "post",             true);
    public static readonly Option<bool> AntiAliasing =       new(Gfx + "aa",               true);
    public static readonly Option<bool> FogWeather =         new(Gfx + "fogWeather",       true);

    /// <summary>On phones, the page shows also what few people look for.</summary>
    public static readonly Option<bool> MoreGraphics =       new(P + "gfxAdvanced",        false);

    /// <summary>A hot phone may lower the picture. Otherwise only its frame rate is held when it gets dangerous.</summary>
    public static readonly Option<bool> AutoLowerHot =       new(P + "autoLowerHot",       false);

    // Effects, likewise.
    public static readonly Option<bool> FxLow =              new(P + "fxLow",              false);
    public static readonly Option<bool> MuzzleLights =       new(Fx + "muzzleLights",      true);
    public static readonly Option<bool> WorldShells =        new(Fx + "worldShells",       true);
    public static readonly Option<bool> BarrelSmoke =        new(Fx + "barrelSmoke",       true);
    public static readonly Option<bool> DroppedMags =        new(Fx + "droppedMags",       true);
    public static readonly Option<bool> BlastScreen =        new(Fx + "blastScreen",       true);
    public static readonly Option<bool> EarRinging =         new(Fx + "earRinging",        true);
    public static readonly Option<float> BlastShake =        new(Fx + "blastShake",        1f,           0f,    1f);
    /// <summary>
    /// 16 on a computer; on a phone 24 at the Ultra tier and 8 at the others. The tier is asked at
    /// each read, so an unchosen number moves with it.
    /// </summary>
    public static readonly Option<int> Bodies =              new(P + "bodies",             static () => !Device.IsMobile ? 16 : GameSettings.GraphicsTier == MobileRuntime.TierUltra ? 24 : 8);

    // Window and machine.
    public static readonly Option<int> WindowMode =          new(P + "windowMode",         OlderWindow,  0,     GameSettings.WindowWindowed);

    /// <summary>Height in the upper half, width in the lower.</summary>
    public static readonly Option<int> Resolution =          new(P + "resolution",         0);
    /// <summary>
    /// Without a choice this is whatever the display reports at that moment, not a fixed answer.
    /// </summary>
    public static readonly Option<bool> VSync =              new(P + "vsync",              static () => Display.VerticalSync);
    /// <summary>
    /// A kept negative number reads as 0; upwards there is no real limit.
    /// </summary>
    public static readonly Option<int> FrameCap =            new(P + "frameCap",           0,            0,     int.MaxValue);
    public static readonly Option<bool> PauseOnFocusLoss =   new(P + "pauseOnFocusLoss",   static () => Device.IsMobile);

    /// <summary>
    /// Goes by Device.IsMobile alone, so a computer with a touch screen gets 1 as well.
    /// </summary>
    private static float OnGlass(float factor) => Device.IsMobile ? factor : 1f;

    /// <summary>An older file knows only the first two.</summary>
    private static int OlderPalette() => Preferences.GetInt(P + "markerPalette") == 1 ? 1 : 0;

    /// <summary>
    /// A missing key counts as 1 and gives Medium. Only an exact 0 gives Off.
    /// </summary>
    private static AimAssistLevel OlderAssist() => Preferences.GetInt(P + "aimAssist", 1) == 0 ? AimAssistLevel.Off : AimAssistLevel.Medium;

    /// <summary>
    /// Here only an exact 1, or a missing key, gives borderless; a 0 or any other number gives a
    /// window.
    /// </summary>
    private static int OlderWindow() =>
        Preferences.GetInt(GameSettings.OldFullscreenKey, 1) == 1 ? GameSettings.WindowBorderless : GameSettings.WindowWindowed;
}
