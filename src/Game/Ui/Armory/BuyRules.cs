namespace Quellor;

/// <summary>How a row of the buy menu reads: its colours, what is missing, and whether there is room to say so.</summary>
public static class BuyRules
{
    private const float NeedGap = 12f, LabelClear = 16f;

    public enum Tone : byte { Plain, Green, Grey, Amber }

    /// <param name="Price">The right text is a price, in large letters.</param>
    /// <param name="Need">How much money is missing; null when none is.</param>
    public readonly record struct Look(Tone Label, Tone Right, bool Price, string? Need);

    public static string NeedText(int price, int money) => $"NEED {MenuText.Money(Math.Max(1, price - money))}";

    public static Look LookOf(MenuRowState state, int price, int money) => state switch
    {
        MenuRowState.Buyable when price <= money => new(Tone.Plain, Tone.Green, true, null),
        MenuRowState.Buyable or MenuRowState.CantAfford => new(Tone.Grey, Tone.Grey, true, NeedText(price, money)),
        MenuRowState.Owned or MenuRowState.Full or MenuRowState.Attached => new(Tone.Grey, Tone.Green, false, null),
        MenuRowState.Locked or MenuRowState.NotAvailable => new(Tone.Grey, Tone.Grey, false, null),
        MenuRowState.Upgrade => new(Tone.Plain, Tone.Amber, false, null),
        _ => new(Tone.Plain, Tone.Plain, false, null),
    };

    /// <summary>At the end of the row.</summary>
    public static string RightText(MenuRowState state, in MenuQuote quote) => state switch
    {
        MenuRowState.Buyable or MenuRowState.CantAfford => quote.price == 0 ? "FREE" : MenuText.Money(quote.price),
        MenuRowState.Locked => quote.lockText ?? (quote.kills > 0 ? $"{quote.kills} kills" : Profile.RankShort(quote.rank)),
        MenuRowState.NotAvailable => "N/A",
        MenuRowState.Submenu => ">",
        MenuRowState.Upgrade => "UPGRADE  >",
        MenuRowState.Owned => "OWNED",
        MenuRowState.Full => "FULL",
        MenuRowState.Attached => "ATTACHED",
        _ => "",
    };

    public static bool NeedFits(float row, float labelLeft, float label, float inset, float price, float need) =>
        labelLeft + label + LabelClear <= row - inset - price - NeedGap - need;

    /// <summary>Where it ends, from the right edge.</summary>
    public static float NeedX(float inset, float price) => -(inset + price + NeedGap);

    /// <summary>What it does, in a few words.</summary>
    public static string Line(IMenuOffer offer) => offer switch
    {
        AmmoCrate => "REFILLS BOTH GUNS",
        WeaponRack { mode: RackMode.Tier } => "MORE DAMAGE  ·  REFILL",
        WeaponRack { mode: RackMode.Ammo } => "REFILLS THIS GUN",
        EquipmentStation { kind: EquipmentKind.Frags } => "THROWN EXPLOSIVE",
        EquipmentStation { kind: EquipmentKind.Flashbang } => "BLINDS ENEMIES",
        EquipmentStation { kind: EquipmentKind.Claymores } => "TRIP MINE",
        EquipmentStation { kind: EquipmentKind.C4 } => "STICKS, THEN BLOWS BY REMOTE",
        EquipmentStation { kind: EquipmentKind.Armor } => "ABSORBS DAMAGE",
        EquipmentStation => "REVIVE YOURSELF ONCE",
        WeaponRack => offer.MenuDescription,
        _ => FirstSentence(offer.MenuDescription),
    };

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
