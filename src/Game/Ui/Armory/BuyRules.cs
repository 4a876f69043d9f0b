namespace Quellor;

/// <summary>How a row of the buy menu reads: its colours, what it says in a few words, and whether there is room to say so.</summary>
public static class BuyRules
{
    public const string NextRank = "NEXT RANK";

    private const float NeedGap = 12f, LabelClear = 16f;

    private static readonly Phrases<int> Needs = new(static missing => $"NEED {MenuText.Money(missing)}");
    private static readonly Phrases<int> Cheapest = new(static price => price == 0 ? "FREE" : $"FROM {MenuText.Money(price)}");
    private static readonly Phrases<int> RankNumbers = new(static rank => $"RANK {rank}");
    private static readonly Phrases<int> Kills = new(static kills => $"{kills} KILLS");

    public enum Tone : byte { Plain, Green, Grey, Amber }

    /// <param name="Price">The right text is a price, in large letters.</param>
    public readonly record struct Look(Tone Label, Tone Right, bool Price);

    /// <summary>Beside the short form of a rank, which tells few players how far it is.</summary>
    public static string RankText(int rank, int own) => rank == own + 1 ? NextRank : RankNumbers[rank];

    public static string NeedText(int price, int money) => Needs[Math.Max(1, price - money)];

    /// <summary>Of several things.</summary>
    public static string FromPrice(int cheapest) => Cheapest[cheapest];

    public static Look LookOf(MenuRowState state) => state switch
    {
        MenuRowState.Buyable => new(Tone.Plain, Tone.Green, true),
        MenuRowState.CantAfford => new(Tone.Grey, Tone.Grey, true),
        MenuRowState.Owned or MenuRowState.Full or MenuRowState.Attached => new(Tone.Grey, Tone.Green, false),
        MenuRowState.Locked or MenuRowState.NotAvailable => new(Tone.Grey, Tone.Grey, false),
        MenuRowState.Upgrade => new(Tone.Plain, Tone.Amber, false),
        _ => new(Tone.Plain, Tone.Plain, false),
    };

    /// <summary>At the end of the row.</summary>
    public static string RightText(MenuRowState state, in MenuQuote quote) => state switch
    {
        MenuRowState.Buyable or MenuRowState.CantAfford => quote.price == 0 ? "FREE" : MenuText.Money(quote.price),
        MenuRowState.Locked => quote.lockText ?? (quote.kills > 0 ? Kills[quote.kills] : Profile.RankShort(quote.rank)),
        MenuRowState.NotAvailable => "N/A",
        MenuRowState.Submenu => ">",
        MenuRowState.Upgrade => "UPGRADE  >",
        MenuRowState.Owned => "OWNED",
        MenuRowState.Full => Loc.Sense("FULL", "UP"),
        MenuRowState.Attached => "ATTACHED",
        _ => "",
    };

    /// <summary>Words beside the label fit between it and whatever ends the row.</summary>
    public static bool Fits(float row, float labelLeft, float label, float inset, float price, float words) =>
        labelLeft + label + LabelClear <= row - inset - price - NeedGap - words;

    /// <summary>Where words before the price end, from the right edge.</summary>
    public static float NeedX(float inset, float price) => -(inset + price + NeedGap);

    /// <summary>What one gets, in a few words.</summary>
    public static string ShortLine(IMenuOffer offer) => offer switch
    {
        AmmoCrate => AmmoCrate.FillsOne ? "REFILLS THIS GUN" : "REFILLS BOTH GUNS",
        RoundsCrate { kind: RoundsKind.ArmorPiercing } => "+35% VS ARMOR",
        RoundsCrate => "SETS ENEMIES ON FIRE",
        WeaponRack { mode: RackMode.Tier } => "MORE DAMAGE  ·  REFILL",
        WeaponRack { mode: RackMode.Ammo } => offer.MenuDescription,
        WeaponRack rack => MenuText.GunInShort(rack.weapon, rack.Own),
        EquipmentStation gear => gear.kind switch
        {
            EquipmentKind.Frags     => "THROWN EXPLOSIVE",
            EquipmentKind.Flashbang => "BLINDS ENEMIES",
            EquipmentKind.Claymores => "TRIP MINE",
            EquipmentKind.C4        => "REMOTE STICKY BOMB",
            EquipmentKind.Armor     => "ABSORBS DAMAGE",
            _                       => "REVIVE YOURSELF ONCE",
        },
        SupportStation support => support.kind switch
        {
            SupportKind.Sentry         => "AUTO TURRET",
            SupportKind.GrenadeSentry  => "GRENADE TURRET",
            SupportKind.SentryArmor    => "DOUBLE SENTRY HEALTH",
            SupportKind.RocketLauncher => "ANTI-HEAVY  ·  ANTI-AIR",
            SupportKind.RiotShield     => "BLOCKS FRONTAL FIRE",
            SupportKind.AirStrike      => "BOMBS MARKED AREA",
            SupportKind.GuidedMissile  => "STEERED MISSILE",
            SupportKind.CarePackage    => "SUPPLY DROP",
            SupportKind.RifleTeam      => "3 RIFLEMEN",
            SupportKind.ShieldTeam     => "3 SHIELD SOLDIERS",
            _                          => "ASSAULT  ·  MEDIC  ·  ANTI-AIR",
        },
        CompanionUpgradeStation { armorPlates: true } => "PARTNER ARMOR",
        _ => FirstClause(offer.MenuDescription),
    };

    /// <summary>Up to the first comma, bracket or full stop: descriptions begin with what matters most.</summary>
    public static string FirstClause(string text)
    {
        text = FirstSentence(text);
        var end = text.AsSpan().IndexOfAny(",;(");
        return end > 0 ? text[..end].TrimEnd() : text;
    }

    /// <summary>Up to the first full stop that isn't inside a number.</summary>
    public static string FirstSentence(string text)
    {
        text = text.Trim();
        for (var i = 1; i < text.Length - 1; i++)
        {
            if (text[i] != '.' || text[i + 1] != ' ') continue;
            if (char.IsDigit(text[i - 1]) && i + 2 < text.Length && char.IsDigit(text[i + 2])) continue;
            return text[..(i + 1)];
        }

        return text;
    }
}
