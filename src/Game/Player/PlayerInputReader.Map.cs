/*
 * Binds the input reader's actions to keys, mouse and pad, following the player's settings and
 * deviceSet. BuildMap runs when the reader is enabled and again on each GameSettings.Changed, and
 * puts new action objects into the fields, so a reference kept from before goes stale. Named
 * actions go through Action, which also lists those with a pad button in _padActions. Reserve
 * walks that list to silence a button's plain meaning while the shift layer or a reward has taken
 * it.
 */
namespace Quellor;

// What every action is bound to. Built anew when the player changes a key.
public sealed partial class PlayerInputReader
{
    /// <summary>
    /// The position gives the order its number: ReadMatch reports index + 1, so CmdFocus at index 4
    /// is command 5, which ReadPadOrders also sends for a tap of the shift. Another sequence here
    /// would change what the numbers mean.
    /// </summary>
    private static readonly string[] OrderNames = ["CmdFollow", "CmdHold", "CmdRegroup", "CmdDefend", "CmdFocus"];

    private InputAction _move = null!, _lookMouse = null!, _lookStick = null!;
    private InputAction _fire = null!, _aim = null!, _reload = null!, _interact = null!, _melee = null!, _swap = null!, _slot1 = null!, _slot2 = null!, _scroll = null!;
    private InputAction _jump = null!, _crouch = null!, _prone = null!, _sprint = null!, _leanModifier = null!, _leanLeft = null!, _leanRight = null!;
    private InputAction _grenade = null!, _claymore = null!, _flashbang = null!, _c4 = null!, _sentry = null!, _airStrike = null!, _launcher = null!;
    private InputAction _pause = null!, _restart = null!, _padView = null!, _scoreboard = null!, _padShift = null!;
    private InputAction[] _orders = [];

    /// <summary>Whatever has a pad button, and its path.</summary>
    private readonly List<(string Path, InputAction Action)> _padActions = [];

    private void BuildMap()
    {
        // Otherwise the list would keep the actions of the last map and grow with every change of
        // the settings.
        _padActions.Clear();
        _move = new InputAction("Move");
        if (deviceSet != DeviceSet.Gamepad) _move.BindCross(GameSettings.KeyFor("Forward", ""), GameSettings.KeyFor("Back", ""), GameSettings.KeyFor("Left", ""), GameSettings.KeyFor("Right", ""));
        if (Pad("pad/leftStick") is { Length: > 0 } left) _move.BindStick(left);
        _lookMouse = new InputAction("LookMouse");
        if (deviceSet != DeviceSet.Gamepad) _lookMouse.BindMovement();
        _lookStick = new InputAction("LookStick");
        if (Pad("pad/rightStick") is { Length: > 0 } right) _lookStick.BindStick(right, dead: 0.12f);

        //                            action           key                  pad
        _fire         = Action("Fire",         "mouse/leftButton",    "pad/rightTrigger");
        _aim          = Action("Aim",          "mouse/rightButton",   "pad/leftTrigger");
        // No pad button here: ReadUseAndReload makes a reload of a tap on Interact's.
        _reload       = Action("Reload",       "key/r",               "");
        _interact     = Action("Interact",     "key/f",               "pad/west");
        _jump         = Action("Jump",         "key/space",           "pad/south");
        _crouch       = Action("Crouch",       "key/c",               "pad/east");
        _prone        = Action("Prone",        "key/leftCtrl",        "");
        _sprint       = Action("Sprint",       "key/leftShift",       "pad/leftStickPress");
        _swap         = Action("Swap",         "",                    "pad/north");
        _slot1        = Action("Slot1",        "key/1",               "");
        _slot2        = Action("Slot2",        "key/2",               "");
        _scroll       = Action("Scroll",       "mouse/scroll/y",      "");
        _grenade      = Action("Grenade",      "key/e",               "pad/rightShoulder");
        _claymore     = Action("Claymore",     "key/h",               "");
        _flashbang    = Action("Flashbang",    "key/q",               "");
        _c4           = Action("C4",           "key/j",               "");
        _sentry       = Action("Sentry",       "key/3",               "");
        _airStrike    = Action("AirStrike",    "key/4",               "");
        _melee        = Action("Melee",        "key/v",               "pad/rightStickPress");
        _pause        = Action("Pause",        "key/escape",          "pad/start");
        _restart      = Action("Restart",      "key/enter",           "");
        _padView      = Action("PadView",      "",                    "pad/select");
        _scoreboard   = Action("Scoreboard",   "key/tab",             "");
        _leanModifier = Action("LeanModifier", "key/leftAlt",         "");
        _leanLeft     = Action("LeanLeft",     "mouse/backButton",    "");
        _leanRight    = Action("LeanRight",    "mouse/forwardButton", "");
        // Starts on the same pad button as Swap. BuildShiftLayer compares the two paths, and while
        // they are equal and launcherHoldArmed is set, a hold of 0.3 seconds is the launcher and a
        // shorter press swaps.
        _launcher     = Action("Launcher",     "key/5",               "pad/north");
        // Takes its button from the CmdFocus row, so moving that order on the pad moves the shift
        // too. "none" leaves the row's key to _orders.
        _padShift     = Action("CmdFocus",     "none",                "pad/leftShoulder");
        // CmdFocus gets no pad button here, since the shift already sits on it: ReadPadOrders
        // gives that order on release, if the shift has served nothing else.
        _orders       = Array.ConvertAll(OrderNames, name => Action(name, GameSettings.KeyFor(name, ""), name == "CmdFocus" ? "" : GameSettings.PadDefault(name) ?? ""));

        // A second key for grenades, given up once a rebindable row uses it: with Reload moved to
        // key/g, one press would otherwise do both.
        if (deviceSet != DeviceSet.Gamepad && IsFree("key/g")) _grenade.Bind("key/g");
        // Holding the pad's shift also leans. Bound here and not through Action, it stays out of
        // _padActions, so Reserve doesn't switch it off.
        _leanModifier.Bind(Pad(GameSettings.PadShiftPath));
        BuildShiftLayer();
        BuildRewards();
    }

    /// <param name="name">Also the row under which the player may have put it elsewhere.</param>
    /// <param name="key">Its key or mouse button at first; "none" when it never has one.</param>
    /// <param name="pad">Its pad button at first; empty when it never has one.</param>
    private InputAction Action(string name, string key, string pad)
    {
        var action = new InputAction(name);
        if (deviceSet != DeviceSet.Gamepad && key != "none") action.Bind(GameSettings.KeyFor(name, key));
        if (pad.Length == 0) return action;
        var path = GameSettings.PadFor(name, pad);
        // The list keeps the path without the pad's number, because Reserve compares it with paths
        // from GameSettings. With gamepadIndex 1, "pad/north" is listed but "pad2/north" is bound.
        _padActions.Add((path, action.Bind(Pad(path))));
        return action;
    }

    /// <summary>The path on the pad that this reader listens to; empty when it listens to none.</summary>
    private string Pad(string path) => deviceSet switch
    {
        DeviceSet.KeyboardMouse => "",
        DeviceSet.Gamepad => $"pad{gamepadIndex + 1}{path["pad".Length..]}",
        _ => path,
    };

    private static bool IsFree(string key)
    {
        // Asks for the keys as they are now, so a default key that the player has moved away from
        // counts as free.
        foreach (var row in GameSettings.Rebindable)
            if (GameSettings.KeyFor(row.action, row.path) == key) return false;
        return true;
    }
}
