/*
 * Decides what a care crate holds and how that is priced, named and drawn. Roll draws a content
 * from a weighted table, Resolve swaps it for the first thing in its Chain that the receiver has
 * room for, and the other methods turn a content into a price, a text or an icon. Nothing is
 * remembered between calls: the last content, the chance, the cash and the counts come from the
 * caller. In the switches for price, text and icon, claymores are the default arm, so a new
 * content without an arm of its own would pass for claymores there.
 */
namespace Quellor;

/// <summary>What a crate from the sky can hold. The numbers are sent between peers.</summary>
public enum CareContent : byte { SquadAmmo, Armor, Munitions, SecondWind, AirStrike, GuidedMissile, Rockets, Cash, Flashbangs, C4, Claymores }

/// <summary>What is in the crates, and what somebody gets instead who has no room for it.</summary>
public static class CareDropRules
{
    /// <summary>
    /// Feeds both the labels and Worth, so they change together. Worth multiplies before it halves,
    /// in whole numbers: three pieces at an armory price of 125 give 375 / 2 = 187.
    /// </summary>
    public const int ThrowableCount = 3;
    /// <summary>
    /// Only the texts here read it, rounded to a whole number. Worth takes the armory's price for
    /// armor, so another amount wouldn't change what the crate counts for.
    /// </summary>
    public const float Armor = 150f;

    /// <summary>
    /// With these numbers the lower limit holds up to wave 5 (400 + 5 * 40 = 600) and the upper one
    /// from wave 30 on (400 + 30 * 40 = 1600). Both limits are multiples of the step, so the
    /// rounding can't lead past them.
    /// </summary>
    private const int CashBase = 400, CashPerWave = 40, CashMin = 600, CashMax = 1600, CashStep = 50;

    /// <summary>What players call for themselves.</summary>
    public static readonly Entry[] MarkerTable =
    [
        new(CareContent.SquadAmmo,  18), new(CareContent.Armor,     16), new(CareContent.Cash,      12), new(CareContent.SecondWind,   10), new(CareContent.C4, 9),
        new(CareContent.Flashbangs, 8),  new(CareContent.Claymores, 7),  new(CareContent.Munitions, 6),  new(CareContent.AirStrike,    7),  new(CareContent.GuidedMissile, 7),
    ];

    /// <summary>What comes by itself, against heavies with launchers.</summary>
    public static readonly Entry[] LauncherTable =
        [new(CareContent.Rockets, 40), new(CareContent.C4, 25), new(CareContent.SquadAmmo, 15), new(CareContent.Cash, 10), new(CareContent.Flashbangs, 10)];

    /// <summary>
    /// A weight is a share of the table's sum and not a percentage, so the sum needn't be 100. An
    /// entry of weight 0 is never drawn, though as the first of its table it can still come out as
    /// the fallback.
    /// </summary>
    public readonly record struct Entry(CareContent Content, int Weight);

    /// <summary>
    /// Adding half a step before the whole-number division rounds to the nearest 50: wave 6 gives
    /// 640, then 665 / 50 = 13, so 650. Waves below 1 count as wave 1.
    /// </summary>
    public static int CashFor(int wave) => (Math.Clamp(CashBase + CashPerWave * Math.Max(1, wave), CashMin, CashMax) + CashStep / 2) / CashStep * CashStep;

    /// <summary>What the armories ask for the same.</summary>
    public static int Worth(CareContent content, int cash) => content switch
    {
        CareContent.SquadAmmo     => EconomyTuning.ScaledAmmoPrice(AmmoCrate.RefillPrice),
        CareContent.Armor         => EquipmentStation.PriceOf(EquipmentKind.Armor),
        CareContent.Munitions     => EquipmentStation.PriceOf(EquipmentKind.Frags) + EquipmentStation.PriceOf(EquipmentKind.Claymores),
        CareContent.SecondWind    => EquipmentStation.PriceOf(EquipmentKind.SelfRevive),
        CareContent.AirStrike     => SupportStation.PriceOf(SupportKind.AirStrike),
        CareContent.GuidedMissile => SupportStation.PriceOf(SupportKind.GuidedMissile),
        CareContent.Rockets       => SupportStation.PriceOf(SupportKind.RocketLauncher),
        CareContent.Cash          => cash,
        CareContent.Flashbangs    => ThrowableCount * EquipmentStation.PriceOf(EquipmentKind.Flashbang) / 2,
        CareContent.C4            => ThrowableCount * EquipmentStation.PriceOf(EquipmentKind.C4) / 2,
        _                         => ThrowableCount * EquipmentStation.PriceOf(EquipmentKind.Claymores) / 2,
    };

    /// <param name="last">Never the same twice, unless there is nothing else.</param>
    /// <param name="chance">0 to 1.</param>
    public static CareContent Roll(ReadOnlySpan<Entry> table, CareContent? last, float chance)
    {
        // The sum leaves out the last content, so the other entries share its part in proportion.
        // The drawing loop must skip just the same entries, or the shares no longer fit. With null
        // for the last one, nothing is skipped.
        var total = 0;
        foreach (var entry in table)
            if (entry.Content != last) total += entry.Weight;
        // The cap keeps a chance of 1 below the full sum; otherwise the final subtraction would
        // end at exactly 0, no entry would be taken, and the first of the table would come out.
        var left = Math.Min(chance, 0.999999f) * total;
        // Each entry takes its weight off until the rest falls below zero. LauncherTable after
        // Rockets has a sum of 60; a chance of 0.5 leaves 30, C4 brings it to 5, SquadAmmo to -10,
        // and SquadAmmo is drawn. The content is compared first, so that a skipped entry takes
        // nothing off.
        foreach (var entry in table)
            if (entry.Content != last && (left -= entry.Weight) < 0f) return entry.Content;
        // Reached when the sum is 0, as when the table holds only the last content, which then
        // comes again. An empty table gives ammunition.
        return table.Length > 0 ? table[0].Content : CareContent.SquadAmmo;
    }

    /// <summary>What somebody really gets; ammunition when he has room for nothing else.</summary>
    public static CareContent Resolve(CareContent content, Predicate<CareContent> hasRoom)
    {
        // A chain that isn't empty starts with the content itself, so what was rolled stays if
        // there is room for it.
        var chain = Chain(content);
        // For these contents hasRoom isn't asked at all; armor, cash or an air strike come back as
        // they went in.
        if (chain.Length == 0) return content;
        // The first that fits wins, so the order in Chain is the order of preference. Rockets with
        // no room for rockets or C4, but some for flashbangs, become Flashbangs. The substitute's
        // own chain isn't followed.
        foreach (var other in chain)
            if (hasRoom(other)) return other;
        // Ammunition is given without asking hasRoom, so every call ends with a content.
        return CareContent.SquadAmmo;
    }

    /// <summary>In the order in which they are tried; empty for what there is always room for.</summary>
    public static ReadOnlySpan<CareContent> Chain(CareContent content) => content switch
    {
        CareContent.Flashbangs => [CareContent.Flashbangs, CareContent.C4, CareContent.Claymores, CareContent.Munitions],
        CareContent.C4         => [CareContent.C4, CareContent.Flashbangs, CareContent.Claymores, CareContent.Munitions],
        CareContent.Claymores  => [CareContent.Claymores, CareContent.Munitions, CareContent.C4, CareContent.Flashbangs],
        CareContent.Munitions  => [CareContent.Munitions, CareContent.C4, CareContent.Flashbangs],
        CareContent.Rockets    => [CareContent.Rockets, CareContent.C4, CareContent.Flashbangs, CareContent.Claymores, CareContent.Munitions],
        _ => [],
    };

    /// <summary>Over the crate and in news, in capitals.</summary>
    public static string ShortName(CareContent content, int cash) => content switch
    {
        CareContent.SquadAmmo     => "AMMO BOX",
        CareContent.Armor         => "ARMOR",
        CareContent.Munitions     => "FRAGS + CLAYMORES",
        CareContent.SecondWind    => "SECOND WIND",
        CareContent.AirStrike     => "AIR STRIKE",
        CareContent.GuidedMissile => "GUIDED MISSILE",
        CareContent.Rockets       => "ROCKETS",
        CareContent.Cash          => MenuText.Money(cash),
        CareContent.Flashbangs    => $"FLASHBANGS x{ThrowableCount}",
        CareContent.C4            => $"C4 x{ThrowableCount}",
        _                         => $"CLAYMORES x{ThrowableCount}",
    };

    /// <summary>On the crate's prompt.</summary>
    public static string ContentName(CareContent content, int cash) => content switch
    {
        CareContent.SquadAmmo     => "Ammo box (the whole squad)",
        CareContent.Armor         => $"Body armor +{Armor:0}",
        CareContent.Munitions     => "Munitions (+2 frags, +2 claymores)",
        CareContent.SecondWind    => "Second Wind (self-revive)",
        CareContent.AirStrike     => "Air strike",
        CareContent.GuidedMissile => "Guided missile",
        CareContent.Rockets       => "Rocket launcher (2 rockets)",
        CareContent.Cash          => $"{MenuText.Money(cash)} cash",
        CareContent.Flashbangs    => $"{ThrowableCount} Flashbangs",
        CareContent.C4            => $"{ThrowableCount} C4 charges",
        _                         => $"{ThrowableCount} Claymores",
    };

    /// <param name="added">How many there was room for.</param>
    /// <param name="frags">How many grenades there was room for, where they come with mines.</param>
    public static string RewardLine(CareContent content, int cash, int added, int frags = 0) => content switch
    {
        CareContent.SquadAmmo     => "Ammo box - the whole squad's guns refilled",
        CareContent.Armor         => $"Body Armor +{Armor:0}",
        CareContent.Munitions     => added == 0 ? Frags(frags) : frags == 0 ? Claymores(added) : $"{Frags(frags)} + {Claymores(added)}",
        CareContent.SecondWind    => "Second Wind (self-revive)",
        CareContent.AirStrike     => "Air Strike",
        CareContent.GuidedMissile => "Guided Missile",
        CareContent.Rockets       => "Rocket Launcher + 2 rockets",
        CareContent.Cash          => MenuText.Money(cash),
        CareContent.Flashbangs    => EquipmentStation.Amount(EquipmentKind.Flashbang, added),
        CareContent.C4            => EquipmentStation.Amount(EquipmentKind.C4, added),
        _                         => Claymores(added),
    };

    /// <summary>
    /// Takes the content alone, so it should get what Resolve returned if the picture is to match
    /// what is handed over. Munitions show only the grenade, though claymores belong to them too.
    /// </summary>
    public static string Icon(CareContent content) => content switch
    {
        CareContent.SquadAmmo     => HudIcons.Ammo,
        CareContent.Armor         => HudIcons.ItemArmor,
        CareContent.Munitions     => HudIcons.ItemFrag,
        CareContent.SecondWind    => HudIcons.ItemRevive,
        CareContent.AirStrike     => HudIcons.ItemAirStrike,
        CareContent.GuidedMissile => HudIcons.ItemMissile,
        CareContent.Rockets       => HudIcons.ItemRocket,
        CareContent.Cash          => HudIcons.ItemCash,
        CareContent.Flashbangs    => HudIcons.ItemFlash,
        CareContent.C4            => HudIcons.ItemC4,
        _                         => HudIcons.ItemClaymore,
    };

    /// <summary>
    /// RewardLine also comes here when Munitions brought neither kind, and then names grenades with
    /// a count of 0.
    /// </summary>
    private static string Frags(int count) => EquipmentStation.Amount(EquipmentKind.Frags, count);

    /// <summary>
    /// For Munitions the count is that of the claymores alone, as the grenades are counted apart: 2
    /// added and 1 frag give both amounts joined by a plus, 2 and 0 only this one.
    /// </summary>
    private static string Claymores(int count) => EquipmentStation.Amount(EquipmentKind.Claymores, count);
}
