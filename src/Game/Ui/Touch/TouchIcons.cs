/*
 * Finds the picture for a button by a short name. Get looks the name up in Keys and hands what it
 * finds to HudIcons, while ForSlot comes a step earlier and picks the name for a gadget from its
 * slot and what the entry holds.
 */
namespace Quellor;

/// <summary>What stands on a button on the glass, by what the button does. The pictures are <see cref="HudIcons"/>.</summary>
public static class TouchIcons
{
    /// <summary>
    /// Names must match to the letter, case included: "Fire" finds nothing where "fire" does. Each
    /// name that ForSlot can return needs a line here, or its button would have no picture.
    /// </summary>
    private static readonly Dictionary<string, string> Keys = new()
    {
        ["fire"]     = HudIcons.Fire,
        ["ads"]      = HudIcons.Aim,
        ["reload"]   = HudIcons.Reload,
        ["jump"]     = HudIcons.Jump,
        ["crouch"]   = HudIcons.Crouch,
        ["sprint"]   = HudIcons.Sprint,
        ["swap"]     = HudIcons.Swap,
        ["melee"]    = HudIcons.Melee,
        ["use"]      = HudIcons.Use,
        ["open"]     = HudIcons.Equipment,
        ["armory"]   = HudIcons.Weapons,
        ["revive"]   = HudIcons.Revive,
        ["ammo"]     = HudIcons.Ammo,
        ["shield"]   = HudIcons.RiotShield,
        ["launcher"] = HudIcons.Launcher,
        ["place"]    = HudIcons.Place,
        ["pause"]    = HudIcons.Pause,
        ["cmd"]      = HudIcons.Flag,
        ["ready"]    = HudIcons.Ready,
        ["score"]    = HudIcons.Score,
        ["boost"]    = HudIcons.Boost,
        ["tilt"]     = HudIcons.Tilt,
        ["frag"]     = HudIcons.HudFrag,
        ["flash"]    = HudIcons.HudFlash,
        ["c4"]       = HudIcons.HudC4,
        ["remote"]   = HudIcons.Detonator,
        ["claymore"] = HudIcons.HudClaymore,
        ["sentry"]   = HudIcons.HudSentry,
        ["gsentry"]  = HudIcons.HudGrenadeSentry,
        ["strike"]   = HudIcons.HudAirStrike,
        ["care"]     = HudIcons.HudCarePackage,
        ["missile"]  = HudIcons.HudMissile,
        ["rocket"]   = HudIcons.HudRocket,
        ["lock"]     = HudIcons.Lock,
        ["close"]    = HudIcons.Close,
        ["plus"]     = HudIcons.Plus,
        ["minus"]    = HudIcons.Minus,
        ["reset"]    = HudIcons.Reset,
        ["updown"]   = HudIcons.UpDown,
    };

    /// <summary>Null for a name that nobody has drawn.</summary>
    public static Sprite? Get(string name) => HudIcons.Get(Keys.GetValueOrDefault(name));

    /// <summary>
    /// C4 turns into "remote" only when none is left and Alt is set; with a Count of 1 it stays
    /// "c4", whatever Alt says. For a sentry, Alt alone decides. A support kind not named here
    /// shows "strike", and a slot not named here shows "rocket".
    /// </summary>
    public static string ForSlot(GadgetSlot slot, in GadgetEntry entry) => slot switch
    {
        GadgetSlot.Frag     => "frag",
        GadgetSlot.Flash    => "flash",
        GadgetSlot.C4       => entry is { Count: < 1, Alt: true } ? "remote" : "c4",
        GadgetSlot.Claymore => "claymore",
        GadgetSlot.Sentry   => entry.Alt ? "gsentry" : "sentry",
        GadgetSlot.Support  => entry.Support switch { SupportKind.CarePackage => "care", SupportKind.GuidedMissile => "missile", _ => "strike" },
        _                   => "rocket",
    };
}
