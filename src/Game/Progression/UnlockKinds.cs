namespace Quellor;

/// <summary>What an unlock of the ladder is, where one gets it, and its icon: for reports, promotions and the list of ranks.</summary>
public static class UnlockKinds
{
    private const string WeaponArmory = "Weapon Armory", EquipmentArmory = "Equipment Armory", SupportArmory = "Support Armory";

    /// <param name="name">In capitals.</param>
    /// <param name="where">To buy or use it; may be empty.</param>
    /// <param name="icon">Of <see cref="HudIcons"/>.</param>
    public readonly record struct Info(string id, int rank, string name, string type, string where = "", string? icon = null);

    /// <summary>The cards of everything that a rank or level brings.</summary>
    public static List<Info> InfoAt(int rank)
    {
        var cards = Profile.UnlockIdsAt(rank).ConvertAll(id => Describe(id) with { rank = rank });
        if (PrestigeWebData.PointsAtLevel(rank) is > 0 and var points) cards.Add(new Info("prestige", rank, Points(points), "Prestige", icon: HudIcons.Perks));
        return cards;
    }

    public static string Points(int points) => points == 1 ? "+1 PRESTIGE POINT" : $"+{points} PRESTIGE POINTS";

    public static Info Describe(string id)
    {
        var dot = id.IndexOf('.');
        var (kind, rest) = dot < 0 ? ("", id) : (id[..dot], id[(dot + 1)..]);
        var name = Profile.NameOf(id);
        return kind switch
        {
            "weapon"    => Make(name, EnemyLoadout.W(rest) is { } gun ? CategoryName(gun.Category) : "Weapon", WeaponArmory, EnemyLoadout.W(rest) is { weaponClass: WeaponClass.Sidearm } ? HudIcons.Handgun : HudIcons.Weapons),
            "upgrade"   => Make(name, "Weapon upgrade", WeaponArmory, HudIcons.Mods),
            "attach"    => Make(name.Split(" (")[0], rest == "Shotgun" ? "Attachment, all rifles" : "Attachment, all guns", WeaponArmory, HudIcons.Mods),
            "equip"     => Make(name, "Equipment", EquipmentArmory, GearIcon(rest)),
            "support"   => Make(name, SupportType(rest), SoldWithGear(rest) ? EquipmentArmory : SupportArmory, SupportIcon(rest)),
            "perk"      => Make(name.Replace("Perk: ", "", StringComparison.Ordinal), "Perk", SupportArmory, PerkIcon(rest)),
            "ally"      => Make(name.Replace("Companion: ", "", StringComparison.Ordinal), "AI companion", "", HudIcons.Squad),
            "companion" => Make(name.Replace("Partner: ", "", StringComparison.Ordinal), "Partner upgrade", SupportArmory, rest == "Armor" ? HudIcons.PartnerArmor : HudIcons.PartnerKit),
            "mode"      => Make("CO-OP", "Two players", "HOST CO-OP in the main menu", HudIcons.Squad),
            "map"       => Make(MapCatalog.Get(rest)?.displayName ?? rest, "New map", "", HudIcons.Chevron),
            _           => Make(name, "Unlock", "", null),
        };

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

    private static string PerkIcon(string perk) => perk switch
    {
        "FlakLiner" => HudIcons.PerkFlak,
        "QuickDraw" => HudIcons.PerkQuickDraw,
        _           => $"perk_{perk.ToLowerInvariant()}",
    };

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
