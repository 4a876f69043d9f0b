/*
 * Holds the actions that can be rebound and their first controls, as data for the other methods of
 * GameSettings. KeyFor looks up its default in Rebindable, while PadFor takes one from its caller,
 * who can get it from PadDefault. The action name also ends the preference key, so renaming an
 * action cuts players off from the control they saved, and ResetKeys and ResetPads clear only
 * names that have a row. PadShiftLayer decides which actions PadNeedsShift and PadLayerClash treat
 * as lying behind the shift button. Paths in the two tables begin with their device, as in
 * "pad/south"; PadBindable leaves that part out.
 */
namespace Quellor;

/// <summary>One thing a player can do, what the settings call it, and the control it sits on at first.</summary>
public readonly record struct Binding(string action, string label, string path);

/// <summary>Everything that can be put on another key or pad button.</summary>
public static partial class GameSettings
{
    /// <summary>While its button is held, the pad's shift layer is on.</summary>
    public const string PadShiftRow = "CmdFocus";

    /// <summary>
    /// Row returns the first match, so an action needs a single row here; KeyFor would never see a
    /// second. Once KeyBindRules.Handles has accepted the caller's fallback, the path in the row
    /// wins over it, and the fallback counts only for an action without a row. A default key is
    /// therefore changed here, not at the call. Swap starts without a key: its path is empty but
    /// not null, so ?? keeps it and KeyFor passes the empty path to KeyBindRules.Resolve rather
    /// than the fallback.
    /// </summary>
    public static readonly Binding[] Rebindable =
    [
        new("Forward",      "Move forward",                                 "key/w"),
        new("Back",         "Move back",                                    "key/s"),
        new("Left",         "Move left",                                    "key/a"),
        new("Right",        "Move right",                                   "key/d"),
        new("Fire",         "Fire",                                         "mouse/leftButton"),
        new("Aim",          "Aim down sights",                              "mouse/rightButton"),
        new("Reload",       "Reload",                                       "key/r"),
        new("Interact",     "Use / buy",                                    "key/f"),
        new("Jump",         "Jump / mantle",                                "key/space"),
        new("Crouch",       "Crouch (hold: prone)",                         "key/c"),
        new("Prone",        "Prone",                                        "key/leftCtrl"),
        new("Sprint",       "Sprint",                                       "key/leftShift"),
        new("Swap",         "Swap weapon",                                  ""),
        new("Grenade",      "Grenade",                                      "key/e"),
        new("Flashbang",    "Flashbang",                                    "key/q"),
        new("Melee",        "Melee",                                        "key/v"),
        new("Claymore",     "Claymore",                                     "key/h"),
        new("C4",           "C4",                                           "key/j"),
        new("Slot1",        "Primary weapon / riot shield on the arm",       "key/1"),
        new("Slot2",        "Second weapon / sling riot shield",            "key/2"),
        new("Sentry",       "Sentry gun",                                   "key/3"),
        new("AirStrike",    "Air support (strike / missile / care package)", "key/4"),
        new("Launcher",     "Grenade launcher (toggle)",                    "key/5"),
        new("LeanModifier", "Lean (hold, then left / right)",               "key/leftAlt"),
        new("LeanLeft",     "Lean left",                                    "mouse/backButton"),
        new("LeanRight",    "Lean right",                                   "mouse/forwardButton"),
        new("CmdFollow",    "Partner: follow",                              "key/z"),
        new("CmdHold",      "Partner: hold",                                "key/x"),
        new("CmdRegroup",   "Partner: regroup",                             "key/n"),
        new("CmdDefend",    "Partner: defend here",                         "key/b"),
        new("CmdFocus",     "Partner: focus my target",                     "key/t"),
        new("Reward1",      "Take the first reward",                        "key/f5"),
        new("Reward2",      "Take the second reward",                       "key/f6"),
        new("Reward3",      "Take the third reward",                        "key/f7"),
        new("RewardLater",  "Take no reward (hold)",                        "key/f8"),
    ];

    /// <summary>
    /// Rows may share a button, and PadNeedsShift tells them apart. With these defaults Flashbang
    /// needs shift because the plain Grenade is also on "pad/rightShoulder"; Claymore shares
    /// "pad/dpad/left" only with CmdRegroup, so it needs shift only while a companion can be
    /// commanded. Launcher isn't in PadShiftLayer, so sharing "pad/north" with Swap never makes it
    /// need shift. Apart from rewards, each action in PadShiftLayer must have a row, since
    /// PadNeedsShift relies on PadDefault finding one. The path of CmdFocus must equal the fallback
    /// in PadShiftPath. Interact has no row because PadRow turns it into Reload.
    /// </summary>
    public static readonly Binding[] PadRebindable =
    [
        new("Fire",       "Fire",                                            "pad/rightTrigger"),
        new("Aim",        "Aim down sights",                                 "pad/leftTrigger"),
        new("Reload",     "Reload (tap) / use (hold)",                       "pad/west"),
        new("Jump",       "Jump / mantle",                                   "pad/south"),
        new("Crouch",     "Crouch (hold: prone)",                            "pad/east"),
        new("Sprint",     "Sprint",                                          "pad/leftStickPress"),
        new("Swap",       "Swap weapon",                                     "pad/north"),
        new("Grenade",    "Grenade",                                         "pad/rightShoulder"),
        new("Melee",      "Melee",                                           "pad/rightStickPress"),
        new("CmdFocus",   "Partner: focus (tap) / equipment shift (hold)",   "pad/leftShoulder"),
        new("CmdFollow",  "Partner: follow",                                 "pad/dpad/up"),
        new("CmdHold",    "Partner: hold",                                   "pad/dpad/down"),
        new("CmdRegroup", "Partner: regroup",                                "pad/dpad/left"),
        new("CmdDefend",  "Partner: defend here",                            "pad/dpad/right"),
        new("Launcher",   "Grenade launcher (hold if shared)",               "pad/north"),
        new("Claymore",   "Claymore",                                        "pad/dpad/left"),
        new("AirStrike",  "Air support (strike / missile / care package)",   "pad/dpad/right"),
        new("Sentry",     "Sentry gun",                                      "pad/dpad/down"),
        new("Slot1",      "Primary weapon / riot shield on the arm",         "pad/dpad/up"),
        new("Flashbang",  "Flashbang",                                       "pad/rightShoulder"),
        new("C4",         "C4",                                              "pad/east"),
        new("Reward1",    "Take the first reward",                           "pad/west"),
        new("Reward2",    "Take the second reward",                          "pad/north"),
        new("Reward3",    "Take the third reward",                           "pad/south"),
    ];

    /// <summary>The pad controls that an action may be put on.</summary>
    public static readonly string[] PadBindable =
    [
        "south", "east", "west", "north", "leftShoulder", "rightShoulder", "leftTrigger", "rightTrigger", "leftStickPress", "rightStickPress",
        "dpad/up", "dpad/down", "dpad/left", "dpad/right",
    ];

    /// <summary>Used by holding the shift button; they share their own button with something plain.</summary>
    private static readonly string[] PadShiftLayer = ["Claymore", "Sentry", "AirStrike", "Slot1", "Flashbang", "C4", "Reward1", "Reward2", "Reward3"];
}
