/*
 * Turns an unlock into a card. Build splits the id into a family and a key, looks the key up, and
 * passes a fresh card to the writer for that family, which fills it in place. BriefingLedger feeds
 * it from NewsBetween for what is new, and takes finished cards from Upto for the archive. At
 * writes the line with place and price that the writers share.
 */
namespace Quellor;

/// <summary>Writes the card of each unlock. Its numbers are those that the match uses.</summary>
public static partial class UnlockBriefs
{
    private const string WeaponArmory = "WEAPON ARMORY", EquipmentArmory = "EQUIPMENT ARMORY", SupportArmory = "SUPPORT ARMORY";

    /// <summary>What the ranks above one have brought, up to another. Those that bring nothing to hold have no card.</summary>
    internal static IEnumerable<UnlockKinds.Info> NewsBetween(int from, int to)
    {
        // The lower end is left out and the upper one counts: from 3 to 5 yields ranks 4 and 5.
        // Rank 1 is skipped even from 0, which leaves it to Upto.
        for (var rank = Math.Max(from + 1, 2); rank <= Math.Min(to, Profile.MaxRank); rank++)
            foreach (var info in UnlockKinds.InfoAt(rank))
                if (!info.slot) yield return info;
    }

    /// <summary>Also what everybody begins with.</summary>
    public static IEnumerable<Brief> Upto(int rank)
    {
        // Rank 1 is below the 2 that TellMap tests for, so this card reads YOUR FIRST OPERATION.
        yield return Build(UnlockKinds.Describe($"map.{MapCatalog.DefaultId}") with { rank = 1 });
        foreach (var info in NewsBetween(1, rank)) yield return Build(info);
    }

    public static Brief Build(UnlockKinds.Info info)
    {
        var brief = new Brief(info);
        var dot = info.id.IndexOf('.');
        // The id weapon.Kestrel gives the key Kestrel. Without a dot the index is -1, so the key
        // is the whole id and the family is empty, which ends in the default arm.
        var key = info.id[(dot + 1)..];
        switch (dot < 0 ? "" : info.id[..dot])
        {
            // A guard that fails lets the id fall to the default arm, so a key that can't be found
            // still gets a card, with the unlock's own line and place.
            case "map" when MapCatalog.Get(key) is { } map: TellMap(brief, map); break;
            case "weapon" when EnemyLoadout.W(key) is { } gun: TellGun(brief, gun); break;
            case "attach" when Enum.TryParse<Attachment>(key, out var attachment): TellAttachment(brief, attachment); break;
            // Exactly three characters: Mk3 gives '3' - '0', which is 3.
            case "upgrade" when key is ['M', 'k', >= '2' and <= '4' and var tier]: TellUpgrade(brief, tier - '0'); break;
            case "equip" when Enum.TryParse<EquipmentKind>(key, out var gear): TellGear(brief, gear); break;
            case "support" when Enum.TryParse<SupportKind>(key, out var support): TellSupport(brief, support); break;
            case "perk" when Enum.TryParse<Perk>(key, out var perk): TellPerk(brief, perk); break;
            case "ally" when Array.Find(CompanionDefs.All, def => def.unlockId == info.id) is { } companion: TellCompanion(brief, companion); break;
            case "companion": TellKit(brief, key); break;
            case "mode": TellCoop(brief); break;
            default: (brief.body, brief.where) = (info.Line, info.where.ToUpperInvariant()); break;
        }

        return brief;
    }

    /// <param name="grows">Larger squads pay more for it, or later waves do.</param>
    private static string At(string place, int price, string note = "", bool grows = false) =>
        $"{place}   ·   {(grows ? BuyRules.FromPrice(price) : MenuText.Money(price))}{(note.Length > 0 ? $"   ·   {note}" : "")}";

    /// <summary>
    /// A new card starts as a perk, so the kind needs no line here.
    /// </summary>
    private static void TellPerk(Brief brief, Perk perk)
    {
        (brief.kicker, brief.title, brief.sub) = ("NEW PERK", Perks.Name(perk).ToUpperInvariant(), "Perk   ·   passive");
        brief.facts.Add(("WHAT CHANGES", Perks.Effect(perk).ToUpperInvariant().Replace(" · ", "  ·  ", StringComparison.Ordinal)));
        brief.facts.Add(("THE RULE", $"{PlayerPerks.MaxHeld} AT A TIME  ·  LOST ON DEATH"));
        brief.where = At(SupportArmory, Perks.Price(perk));
    }

    private static void TellCoop(Brief brief)
    {
        (brief.kicker, brief.sub, brief.where) = ("CO-OP UNLOCKED", "Two players   ·   one map", "MAIN MENU   ·   HOST CO-OP");
        brief.facts.Add(("HOST", "SHARE THE ROOM CODE"));
        brief.facts.Add(("SQUAD", "2 PLAYERS + AI COMPANIONS"));
        brief.facts.Add(("NEEDS", "THE SAME NETWORK, OR AN ONLINE SERVICE"));
    }

    private static void TellCompanion(Brief brief, CompanionDef who)
    {
        (brief.kind, brief.kicker, brief.companion) = (BriefKind.Partner, "NEW COMPANION", who);
        (brief.title, brief.sub, brief.body) = (who.displayName.ToUpperInvariant(), who.roleName, who.roleLine);
        brief.stats = CompanionBriefs.Stats(who);
        (brief.against, brief.where) = (CompanionDefs.Wren.displayName.ToUpperInvariant(), "MAIN MENU   ·   SQUAD");
    }

    /// <summary>Better kit for companions.</summary>
    private static void TellKit(Brief brief, string key)
    {
        (brief.kind, brief.kicker) = (BriefKind.Partner, "NEW PARTNER UPGRADE");
        // T2 gives 2; a key of another shape gives 0, which is priced as armor below.
        var tier = key is ['T', >= '1' and <= '3' and var digit] ? digit - '0' : 0;
        brief.facts.Add(("WHAT CHANGES", CompanionUpgradeStation.EffectOf(tier).ToUpperInvariant()));
        if (tier > 1) brief.facts.Add(("NEEDS", CompanionUpgradeStation.NameOf(tier - 1).ToUpperInvariant()));
        // PriceOf is asked for a squad of one, and At marks the sum as one that grows.
        brief.where = At(SupportArmory, tier == 0 ? CompanionUpgradeStation.ArmorPrice : CompanionUpgradeStation.PriceOf(tier, squad: 1), grows: true);
    }
}
