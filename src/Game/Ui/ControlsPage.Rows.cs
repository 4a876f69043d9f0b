/*
 * Writes the rows of the controls page, one method for each tab. Show empties both columns and
 * then calls KeyboardRows, PadRows or TouchRows. In those, Section chooses the column, 0 left and
 * 1 right, and each Row after it lands there, so the order of calls is the order on screen. The
 * text of a row is a small notation: what stands in square brackets is drawn as a key plate, the
 * rest as words. Bindings are looked up while the rows are built, so a later change shows only
 * after the next build.
 */
using static Quellor.GameSettings;

namespace Quellor;

/// <summary>What can be done, and by which keys now.</summary>
public sealed partial class ControlsPage
{
    /// <summary>Orders for a companion.</summary>
    private static readonly (string Label, string Action)[] Orders =
        [("Follow me", "CmdFollow"), ("Hold position", "CmdHold"), ("Regroup on me", "CmdRegroup"), ("Defend here", "CmdDefend"), ("Focus my target", "CmdFocus")];

    /// <summary>The key that an action is on, or that it has none.</summary>
    private static string Key(string action, string usual = "")
    {
        // When nothing matches, Find returns a default tuple whose action is null, and the
        // caller's usual path is taken instead.
        var row = Array.Find(Rebindable, row => row.action == action);
        var path = row.action is null ? usual : KeyFor(action, row.path);
        // NOT SET has no brackets, so it is drawn as plain words and not as a key.
        return path.Length == 0 ? "NOT SET" : $"[{KeyLabel(path)}]";
    }

    private static string Pad(string action) => KeyTextFor(PromptScheme.Gamepad, action, PadDefault(action) ?? "");

    /// <summary>A control that can't be moved, in the words of the pad in hand.</summary>
    private static string Fixed(string pad) => ControllerSettings.Pad($"[{pad}]");

    private void KeyboardRows(bool keys, bool mouse)
    {
        // The tab is offered only if there is a keyboard or a mouse, so no keyboard means a mouse
        // alone. Rows that need keys are left out.
        if (!keys)
        {
            Section("MOVEMENT", 0);
            Row("Look", "[MOUSE]");
            Section("COMBAT", 1);
            Row("Fire", Key("Fire"));
            Row("Aim down sights", Key("Aim"));
            Row("Swap weapon", "[WHEEL]");
            return;
        }

        Section("MOVEMENT", 0);
        // Spaces between brackets are trimmed away, so four bound keys give four plates with no
        // words between them.
        Row("Move", $"{Key("Forward")} {Key("Left")} {Key("Back")} {Key("Right")}");
        if (mouse) Row("Look", "[MOUSE]");
        Row("Sprint", Key("Sprint"));
        Row("Jump / mantle", Key("Jump"));
        Row("Crouch", Key("Crouch"));
        Row("Prone", $"{Key("Prone")} / HOLD {Key("Crouch")}");
        // A plus outside the brackets is drawn as a word between the plates, just like HOLD and
        // the slash.
        Row("Lean", $"HOLD {Key("LeanModifier")} + {Key("Left")} / {Key("Right")}");
        Row("Lean directly", $"{Key("LeanLeft")} / {Key("LeanRight")}");

        Section("COMBAT", 1);
        Row("Fire", Key("Fire"));
        Row("Aim down sights", Key("Aim"));
        Row("Reload", Key("Reload"));
        Row("Use / buy / revive", $"HOLD {Key("Interact")}");
        Row("Melee", Key("Melee"));
        Row("Grenade", Key("Grenade"));
        Row("Flashbang", Key("Flashbang"));
        Row("Throw a grenade back", Key("Interact"));
        // Looked up with an empty default, so that an unbound Swap is left out instead of reading
        // NOT SET. With 1, 2 and Q bound and a mouse present, the row reads "[1] / [2] / [Q] /
        // [WHEEL]"; without Q it is "[1] / [2] / [WHEEL]".
        var swap = KeyFor("Swap", "").Length > 0 ? $" / {Key("Swap")}" : "";
        Row("Swap weapon", $"{Key("Slot1")} / {Key("Slot2")}{swap}{(mouse ? " / [WHEEL]" : "")}");
        Row("Primary / riot shield on", Key("Slot1"));
        Row("Second weapon / sling shield", Key("Slot2"));
        Row("Grenade launcher", Key("Launcher"));
        Row("Rocket launcher", $"{Key("Slot1")} / {Key("Slot2")}");

        Section("EQUIPMENT & SUPPORT", 0);
        Row("Claymore", Key("Claymore"));
        Row("C4", Key("C4"));
        Row("Sentry gun", Key("Sentry"));
        Row("Air support", Key("AirStrike"));
        Row("Reward after a wave", $"{Key("Reward1")} / {Key("Reward2")} / {Key("Reward3")}");
        Row("No reward", $"HOLD {Key("RewardLater")}");

        Section("PARTNER ORDERS", 1);
        foreach (var (label, action) in Orders) Row(label, Key(action));

        Section("MATCH", 0);
        Row("Ready up", "[ENTER]");
        Row("Scoreboard", "HOLD [TAB]");
        Row("Pause", "[ESC]");
        // The path is fixed here, but its label comes from KeyLabel like those of bound keys.
        Row("Settings", $"[{KeyLabel("key/o")}]  WHILE PAUSED");
    }

    private void PadRows()
    {
        // One button may carry two actions: a tap for one, holding it for the other.
        var shared = PadFor("Launcher", "pad/north") == PadFor("Swap", "pad/north");
        Section("MOVEMENT", 0);
        Row("Move", "[LEFT STICK]");
        Row("Look", "[RIGHT STICK]");
        Row("Sprint", Pad("Sprint"));
        Row("Jump / mantle", Pad("Jump"));
        Row("Crouch", Pad("Crouch"));
        Row("Prone", Pad("Prone"));
        // The same held button serves the gadget wheel below; the stick that is moved with it
        // tells the two apart.
        Row("Lean", $"HOLD [{PadLabel(PadShiftPath)}] + [LEFT STICK]");

        Section("COMBAT", 1);
        Row("Fire", Pad("Fire"));
        Row("Aim down sights", Pad("Aim"));
        Row("Reload", $"TAP {Pad("Reload")}");
        Row("Use / buy / revive", $"HOLD {Pad("Interact")}");
        Row("Melee", Pad("Melee"));
        Row("Grenade / chosen gadget", Pad("Grenade"));
        Row("Flashbang", Pad("Flashbang"));
        Row("Gadget wheel", $"HOLD [{PadLabel(PadShiftPath)}] + [RIGHT STICK]");
        Row("Throw a grenade back", $"HOLD {Pad("Interact")}");
        // If both actions resolve to one button, this row says TAP and the launcher's says HOLD.
        // On separate buttons neither word is needed.
        Row("Swap weapon", shared ? $"TAP {Pad("Swap")}" : Pad("Swap"));
        Row("Primary / riot shield on", Pad("Slot1"));
        Row("Grenade launcher", shared ? $"HOLD {Pad("Launcher")}" : Pad("Launcher"));

        Section("EQUIPMENT & SUPPORT", 0);
        Row("Claymore", Pad("Claymore"));
        Row("C4", Pad("C4"));
        Row("Sentry gun", Pad("Sentry"));
        Row("Air support", Pad("AirStrike"));
        Row("Reward after a wave", $"{Pad("Reward1")} / {Pad("Reward2")} / {Pad("Reward3")}");

        Section("PARTNER ORDERS", 1);
        // The order named by PadShiftRow is marked as a tap, because the lean and gadget wheel
        // rows ask for a held button.
        foreach (var (label, action) in Orders) Row(label, action == PadShiftRow ? $"TAP {Pad(action)}" : Pad(action));

        Section("MATCH", 0);
        // Ready up and the scoreboard share one button, so TAP and HOLD are what tells these rows
        // apart.
        Row("Ready up", $"TAP {Fixed("VIEW")}");
        Row("Scoreboard", $"HOLD {Fixed("VIEW")}");
        Row("Pause", $"{Fixed("MENU")}");
        Row("Settings", $"{Fixed("Y")}  WHILE PAUSED");
    }

    /// <summary>What the button for an action is called.</summary>
    private static string Touch(string action) => $"[{KeyTextFor(PromptScheme.Touch, action, "")}]";

    private void TouchRows()
    {
        // The two flags are used apart: simple changes the melee and order rows, classic the
        // equipment rows.
        var (simple, classic) = (MobileControlSettings.SimpleLayout, MobileControlSettings.Layout == TouchTable.Classic);
        Section("MOVEMENT", 0);
        var (walks, looks) = TouchLayout.LeftHanded ? ("DRAG  RIGHT SIDE", "DRAG  LEFT SIDE") : ("DRAG  LEFT SIDE", "DRAG  RIGHT SIDE");
        Row("Move", walks);
        Row("Look", looks);
        Row("Sprint", "PUSH THE STICK FULLY FORWARD");
        Row("Jump / mantle", Touch("Jump"));
        Row("Crouch", Touch("Crouch"));
        Row("Prone", $"HOLD {Touch("Crouch")}");
        Row("Lean", "NOT ON TOUCH");

        Section("COMBAT", 1);
        Row("Fire", Touch("Fire"));
        Row("Auto-fire", "SETTINGS > CONTROLS");
        Row("Aim down sights", Touch("Aim"));
        Row("Reload", Touch("Reload"));
        Row("Use / buy / revive", $"HOLD {Touch("Interact")}");
        Row("Open an armory", "TAP [ARMORY]");
        // A name in brackets on this tab is translated when its plate is drawn, so it has to be
        // the text used as the key for Loc.T.
        Row("Melee", simple ? "[KILL!]" : Touch("Melee"));
        Row("Swap weapon", Touch("Swap"));
        Row("Grenade launcher", Touch("Launcher"));
        Row("Throw a grenade back", "TAP [THROW]");

        Section("EQUIPMENT & SUPPORT", 0);
        // The classic layout lists a button for each gadget. Otherwise one button does it all: a
        // tap for the wheel, a hold to use what was chosen.
        if (classic)
        {
            Row("Grenade", Touch("Grenade"));
            Row("Flashbang", Touch("Flashbang"));
            Row("Claymore", Touch("Claymore"));
            Row("C4", Touch("C4"));
            Row("Sentry gun", Touch("Sentry"));
            Row("Air support", "[STRIKE] / [MISSILE] / [CARE PKG]");
        }
        else
        {
            Row("Gadget wheel", "TAP [GADGET]");
            Row("Use the chosen gadget", "HOLD [GADGET]");
        }

        // The tilt key is listed only on a device that has a gravity sensor.
        Row("Guided missile", MotionSensor.Gravity.Present ? "DRAG TO STEER  [BOOST] [TILT]" : "DRAG TO STEER  [BOOST]");

        Section("PARTNER ORDERS", 1);
        // The simple layout has no key to show here, so the text goes without brackets and is
        // drawn as words.
        Row("Give an order", simple ? "TAP YOUR SQUAD" : "[CMD]");

        // On the right here, unlike on the other tabs. With the classic equipment rows this makes
        // 14 rows on the left and 15 on the right; on the left it would be 18 against 11.
        Section("MATCH", 1);
        Row("Ready up", "[READY]");
        Row("Scoreboard", "HOLD THE MINIMAP");
        Row("Pause", "[II]");
        Row("Settings", "PAUSE > SETTINGS");
    }
}
