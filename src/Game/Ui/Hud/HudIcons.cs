/*
 * Turns an icon's name into a sprite, loading each picture on first request and keeping the result
 * for later ones. The constants are the names: Get puts Folder before one and asks Assets for a
 * texture there, so a constant and its picture have to be renamed together. Known holds sprites
 * and failed lookups alike until ResetStatics empties it. Callers must be ready for null.
 */
namespace Quellor;

/// <summary>Icons by name, for the display, the shops and the map. They are white, to be tinted; content draws them.</summary>
public static class HudIcons
{
    /// <summary>
    /// Ends in a slash because Get simply joins the key to it: "lock" is loaded from
    /// "HudIcons/lock".
    /// </summary>
    public const string Folder = "HudIcons/";

    // Stations, and how the map marks them
    public const string Weapons = "station_weapons", Handgun = "station_handgun", Equipment = "station_equipment", Support = "station_support";
    public const string Mods = "station_mods", Perks = "station_perks", Squad = "station_squad";
    /// <summary>
    /// Only four of the seven stations have a marker name here; mods, perks and squad have none.
    /// </summary>
    public const string MarkerHandgun = "marker_handgun", MarkerWeapons = "marker_weapons", MarkerEquipment = "marker_equipment", MarkerSupport = "marker_support";

    public const string Lock = "lock", Chevron = "chevron", ChevronArrow = "chevron_arrow", Warning = "warning";

    // Pages of the menu
    public const string Settings = "menu_settings", Flag = "menu_flag", Medal = "menu_medal", Crown = "menu_crown", Rank = "menu_rank";

    // Counted beside the ammunition
    public const string HudFrag = "hud_frag", HudFlash = "hud_flash", HudC4 = "hud_c4", HudClaymore = "hud_claymore", HudRocket = "hud_rocket";
    public const string HudSentry = "hud_sentry", HudGrenadeSentry = "hud_grenadesentry", HudArmor = "hud_armor";
    public const string HudAirStrike = "hud_airstrike", HudMissile = "hud_missile", HudCarePackage = "hud_carepackage";

    // Sold
    public const string ItemFrag = "item_frag", ItemFlash = "item_flash", ItemC4 = "item_c4", ItemClaymore = "item_claymore", ItemRocket = "item_rocket";
    public const string ItemSentry = "item_sentry", ItemGrenadeSentry = "item_grenadesentry", ItemSentryArmor = "item_sentryarmor";
    public const string ItemAirStrike = "item_airstrike", ItemMissile = "item_missile", ItemCarePackage = "item_carepackage";
    public const string ItemArmor = "item_armor", ItemRevive = "item_revive", ItemCash = "item_cash", Ammo = "item_ammo";
    public const string ItemRoundsAp = "item_rounds_ap", ItemRoundsInc = "item_rounds_inc";
    public const string ItemTeamRifle = "item_team_rifle", ItemTeamShield = "item_team_shield", ItemTeamSupport = "item_team_support";
    public const string CarePackage = "support_carepackage", Missile = "support_missile", RiotShield = "support_shield";
    public const string PartnerArmor = "partner_armor", PartnerKit = "partner_kit";

    /// <summary>
    /// Words after the prefix run together, as in "perk_snapsight", whereas "item_rounds_ap" keeps
    /// a second underscore. A key can't be worked out from its constant's name by one rule.
    /// </summary>
    public const string PerkFlak = "perk_flak", PerkBandolier = "perk_bandolier", PerkTwin = "perk_twin";
    public const string PerkSnapSight = "perk_snapsight", PerkSteadyHands = "perk_steadyhands", PerkFleetFoot = "perk_fleetfoot";
    public const string PerkLongStride = "perk_longstride", PerkIronNerve = "perk_ironnerve", PerkQuickhands = "perk_quickhands";

    public const string KillerSoldier = "killer_soldier", KillerHeavy = "killer_heavy", KillerDrone = "killer_drone", KillerGas = "killer_gas";
    public const string KillerHelicopter = "killer_helicopter", KillerHound = "killer_hound", KillerObserver = "killer_observer", KillerFall = "killer_fall";

    // Buttons on the glass
    public const string Fire = "touch_fire", Aim = "touch_aim", Reload = "touch_reload", Jump = "touch_jump", Crouch = "touch_crouch", Swap = "touch_swap";
    public const string Melee = "touch_melee", Use = "touch_use", Revive = "touch_revive", Pause = "touch_pause", Ready = "touch_ready", Score = "touch_score";
    public const string Launcher = "touch_launcher", Detonator = "touch_detonator", Place = "touch_place", Boost = "touch_boost", Tilt = "touch_tilt", Sprint = "touch_sprint";
    public const string Close = "touch_close", Plus = "touch_plus", Minus = "touch_minus", Reset = "touch_reset", UpDown = "touch_updown";

    /// <summary>
    /// By key without the folder. A null value means that loading was tried and found nothing,
    /// which is different from a missing entry.
    /// </summary>
    private static readonly Dictionary<string, Sprite?> Known = [];

    /// <summary>Null when nobody drew it; that is remembered too.</summary>
    public static Sprite? Get(string? key)
    {
        if (string.IsNullOrEmpty(key)) return null;
        // A remembered null passes this test as well, since null?.Exists() gives null and not
        // false, so a missing picture isn't looked for again. Only a sprite that no longer exists
        // falls through to be loaded anew.
        if (Known.TryGetValue(key, out var known) && known?.Exists() != false) return known;
        // Stores the outcome before returning it, null included, and replaces the entry of a
        // sprite that is gone.
        return Known[key] = Assets.Load<Texture>(Folder + key) is { } picture ? new Sprite(picture) { Name = key } : null;
    }

    /// <summary>
    /// Forgets failures along with sprites, so a picture that was missing before gets another try
    /// at the next Get.
    /// </summary>
    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Known.Clear();
}
