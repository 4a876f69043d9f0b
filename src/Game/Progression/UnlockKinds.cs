/*
 * Turns unlock ids into the cards that promotions show. InfoAt asks Profile for the ids of a rank,
 * has Describe make a card of each, stamps the rank on it, and adds cards for prestige points or
 * for a rank that would otherwise be empty. Describe splits an id at its first dot: the part
 * before picks the wording and the shelf, the part after picks details such as the icon. The
 * helpers below it are plain lookups whose last arm takes whatever isn't listed, so a new id needs
 * its own arm wherever that fallback would be wrong for it.
 */
using System.Globalization;

namespace Quellor;

/// <summary>What an unlock of the ladder is, where one gets it, and its icon: for reports, promotions and the list of ranks.</summary>
public static class UnlockKinds
{
    /// <summary>The card of a rank that brings nothing.</summary>
    public const string Nothing = "slot";

    /// <summary>
    /// IsSold compares a card's place with these same constants, so a card counts as sold only if
    /// its place is exactly one of them; "spend it in the main menu" doesn't.
    /// </summary>
    private const string WeaponArmory = "Weapon Armory", EquipmentArmory = "Equipment Armory", SupportArmory = "Support Armory";

    /// <param name="name">In capitals.</param>
    /// <param name="where">To buy or use it; may be empty.</param>
    /// <param name="icon">Of <see cref="HudIcons"/>.</param>
    /// <param name="slot">Nothing that one can have: a word about a rank, or a point.</param>
    public readonly record struct Info(string id, int rank, string name, string type, string where = "", string? icon = null, bool slot = false)
    {
        /// <summary>What it is, and where to get it.</summary>
        public string Line => where.Length > 0 ? $"{type}  ·  {where}" : type;

        /// <summary>In a match, at one of the shelves.</summary>
        public bool IsSold => where is WeaponArmory or EquipmentArmory or SupportArmory;
    }

    /// <summary>The cards of everything that a rank or level brings.</summary>
    public static List<Info> InfoAt(int rank)
    {
        // ConvertAll builds a new list, so the cards added below don't touch the one from Profile.
        // Describe leaves the rank at 0, which is why it is set here.
        var cards = Profile.UnlockIdsAt(rank).ConvertAll(id => Describe(id) with { rank = rank });
        if (PrestigeWebData.PointsAtLevel(rank) is > 0 and var points)
        {
            // Above the last rank the name carries the number of points and the type carries the
            // level. With PointsForTracks below 1 the place stays empty, and Line then shows the
            // type alone.
            var (name, type) = rank > Profile.MaxRank ? (Points(points), $"Veteran level {rank}") : ("PRESTIGE POINT", "Prestige");
            var where = PrestigeWeb.PointsForTracks < 1 ? "" : points == 1 ? "spend it in the main menu" : "spend them in the main menu";
            cards.Add(new Info("prestige", rank, name, type, where, HudIcons.Perks, slot: true));
        }

        // Nobody is promoted to nothing.
        if (cards.Count == 0 && rank is > 1 and <= Profile.MaxRank) cards.Add(new Info(Nothing, rank, $"RANK {rank}", "No new gear at this rank", "keep pushing", HudIcons.Lock, slot: true));
        // May still be empty: for rank 1, or for a level above the last rank, when neither unlocks
        // nor points come with it.
        return cards;
    }

    public static string Points(int points) => points == 1 ? "+1 PRESTIGE POINT" : $"+{points} PRESTIGE POINTS";

    public static string ToSpend(int points) => points == 1 ? "1 PRESTIGE POINT TO SPEND" : $"{points} PRESTIGE POINTS TO SPEND";

    /// <summary>
    /// The rank in the result is 0 until the caller sets it.
    /// </summary>
    public static Info Describe(string id)
    {
        // "weapon.X" gives the kind "weapon" and the rest "X"; a second dot would stay in the
        // rest. An id without a dot has an empty kind and ends as a plain "Unlock" under its own
        // name.
        var dot = id.IndexOf('.');
        var (kind, rest) = dot < 0 ? ("", id) : (id[..dot], id[(dot + 1)..]);
        var name = Profile.NameOf(id);
        // Perks and companions are looked up by the whole id, the other kinds by the rest.
        return kind switch
        {
            "weapon"    => Make(name, EnemyLoadout.W(rest) is { } gun ? CategoryName(gun.Category) : "Weapon", WeaponArmory, EnemyLoadout.W(rest) is { weaponClass: WeaponClass.Sidearm } ? HudIcons.Handgun : HudIcons.Weapons),
            "upgrade"   => Make(name, "Weapon upgrade", WeaponArmory, HudIcons.Mods),
            "attach"    => Make(name.Split(" (")[0], rest == "Shotgun" ? "Attachment, all rifles" : "Attachment", WeaponArmory, HudIcons.Mods),
            "equip"     => Make(name, "Equipment", EquipmentArmory, GearIcon(rest)),
            "support"   => Make(name, SupportType(rest), SoldWithGear(rest) ? EquipmentArmory : SupportArmory, SupportIcon(rest)),
            "perk"      => Make(name.Replace("Perk: ", "", StringComparison.Ordinal), "Perk", SupportArmory, Perks.Icon(Array.Find(Perks.All, perk => Perks.UnlockId(perk) == id))),
            "ally"      => Make(name.Replace("Companion: ", "", StringComparison.Ordinal), CompanionType(id), "pick in the main menu or the lobby", HudIcons.Squad),
            "companion" => Make(name.Replace("Partner: ", "", StringComparison.Ordinal), "Partner upgrade", SupportArmory, rest == "Armor" ? HudIcons.PartnerArmor : HudIcons.PartnerKit),
            "mode"      => Make("CO-OP", "Two players", "HOST CO-OP in the main menu", HudIcons.Squad),
            "map"       => Make($"New map: {MapCatalog.Get(rest)?.displayName ?? rest}", "Map", "play it from Map Select", HudIcons.Chevron),
            _           => Make(name, "Unlock", "", null),
        };

        // Capitals are made the invariant way, so the player's system language can't change them.
        Info Make(string what, string type, string where, string? icon) => new(id, 0, what.ToUpperInvariant(), type, where, icon);
    }

    public static string CategoryName(WeaponCategory category) => category switch
    {
        WeaponCategory.Handgun       => "Handgun",
        WeaponCategory.MachinePistol => "Machine pistol",
        WeaponCategory.SMG           => "Submachine gun",
        WeaponCategory.Rifle         => "Assault rifle",
        WeaponCategory.Shotgun       => "Shotgun",
        WeaponCategory.Marksman      => "Marksman rifle",
        _                            => "Light machine gun",
    };

    /// <summary>
    /// Lower case comes first because ToTitleCase leaves words in full capitals as they are:
    /// "MEDIC" becomes "medic", then "Medic".
    /// </summary>
    private static string CompanionType(string id) => CompanionDefs.All.FirstOrDefault(one => one.unlockId == id) is { } companion
        ? $"AI companion  ·  {CultureInfo.InvariantCulture.TextInfo.ToTitleCase(companion.roleName.ToLowerInvariant())}"
        : "AI companion";

    /// <summary>
    /// Decides the shelf only, apart from SupportType: "RocketLauncher" reads "Support weapon" yet
    /// is sold at the Equipment Armory.
    /// </summary>
    private static bool SoldWithGear(string support) => support is "Sentry" or "GrenadeSentry" or "SentryArmor" or "RocketLauncher" or "RiotShield";

    private static string SupportType(string support) => support switch
    {
        "AirStrike" or "GuidedMissile" or "RifleTeam" or "ShieldTeam" or "SupportTeam" => "Air support",
        "CarePackage"    => "Support item",
        "RocketLauncher" => "Support weapon",
        _                => "Equipment",
    };

    private static string GearIcon(string gear) => gear switch
    {
        "Frags"     => HudIcons.ItemFrag,
        "Flashbang" => HudIcons.ItemFlash,
        "Claymores" => HudIcons.ItemClaymore,
        "C4"        => HudIcons.ItemC4,
        "Armor"     => HudIcons.ItemArmor,
        _           => HudIcons.ItemRevive,
    };

    /// <summary>
    /// "SupportTeam" has no arm of its own and gets its icon from the last one, as does any name
    /// not listed.
    /// </summary>
    private static string SupportIcon(string support) => support switch
    {
        "Sentry"         => HudIcons.ItemSentry,
        "GrenadeSentry"  => HudIcons.ItemGrenadeSentry,
        "SentryArmor"    => HudIcons.ItemSentryArmor,
        "AirStrike"      => HudIcons.ItemAirStrike,
        "GuidedMissile"  => HudIcons.ItemMissile,
        "CarePackage"    => HudIcons.ItemCarePackage,
        "RocketLauncher" => HudIcons.ItemRocket,
        "RiotShield"     => HudIcons.RiotShield,
        "RifleTeam"      => HudIcons.ItemTeamRifle,
        "ShieldTeam"     => HudIcons.ItemTeamShield,
        _                => HudIcons.ItemTeamSupport,
    };
}
