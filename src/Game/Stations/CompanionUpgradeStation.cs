/*
 * Sells a player's companions either a tier of kit or some armour plates, depending on armorPlates
 * and fixedTier. No squad is stored: the helpers walk CompanionAI.All on demand and pick by
 * IsPaidFor. The first companion found speaks for all of them, as his tier sets the next one,
 * while their number scales the price. ServerRefuses checks on the host, ServerApply then changes
 * the companions, and Apply just plays a sound and shows a message to the buyer.
 */
namespace Quellor;

/// <summary>Sells the companions of a player better kit, for all of them at once, and armour for whoever of them has least.</summary>
public sealed class CompanionUpgradeStation : Interactable, IMenuOffer
{
    public const int ArmorPrice = 750;

    private const float Plates = 150f, PlatesCap = 250f;
    private const int HeavyTier = 2;
    private const string ArmorUnlock = "companion.Armor";

    private static readonly Phrases<int> TierUnlocks = new(static tier => $"companion.T{tier}");

    // One column a tier, from none at all.
    private static readonly string[] Names = ["Standard", "Field Kit", "Heavy Loadout", "Veteran"];
    /// <summary>
    /// Indexed by tier like Names and Perks, so a new tier needs an entry in all three, and
    /// CompanionAI.MaxUpgradeTier decides whether NextTier can reach it.
    /// </summary>
    private static readonly int[] Prices = [0, 1000, 2500, 3500];

    private static readonly string[] Perks =
        ["", "+50 armor every revive, faster revives", "heavier gun, +15% damage", "2x revive speed, +25% damage, tougher when downed"];

    private static readonly Phrases<(string Name, int Armor)> LeastArmor = new(static least => $"{least.Name.ToUpperInvariant()} ARMOR {least.Armor} / {PlatesCap:0}");
    private static readonly Phrases<int> NeedsFirst = new(static tier => $"NEEDS {Names[tier].ToUpperInvariant()} FIRST");

    /// <summary>Sells only this one; 0 sells whichever comes next.</summary>
    public int fixedTier;

    public bool armorPlates;

    public string MenuLabel => armorPlates ? $"PARTNER: ARMOR PLATES +{Plates:0}" : $"PARTNER: {Names[fixedTier].ToUpperInvariant()}";

    public string MenuDescription => armorPlates ? "" : PromiseOf(fixedTier, PlayerCombat.Local).ToUpperInvariant() + (SizeOf(PlayerCombat.Local) > 1 ? "  ·  WHOLE SQUAD" : "");

    public string MenuIcon => armorPlates ? HudIcons.PartnerArmor : HudIcons.PartnerKit;

    public WeaponData? MenuWeapon => null;

    public bool MenuClosesOnBuy => false;

    public override string ClosedLabel => "Partner kit";

    public override bool ServerDelivers => true;

    public static string NameOf(int tier) => Names[tier];

    /// <param name="tier">0 for armour plates.</param>
    public static string EffectOf(int tier) => tier == 0 ? $"+{Plates:0} armor, up to {PlatesCap:0}" : Perks[tier];

    /// <summary>More companions need more kits.</summary>
    public static int PriceOf(int tier, int squad) => SquadRules.ScalePrice(Prices[tier], SquadRules.KitPriceScale(squad));

    public override int Cost(PlayerCombat? user) =>
        armorPlates ? EconomyTuning.LateArmorPrice(ArmorPrice) : NextTier(user) is > 0 and var next ? PriceOf(next, SizeOf(user)) : 0;

    public override bool CanInteract(PlayerCombat? user) => armorPlates
        ? Profile.IsUnlocked(ArmorUnlock) && !ArmorIsFull(user)
        : NextTier(user) is > 0 and var next && (fixedTier == 0 || fixedTier == next) && Profile.IsUnlocked(UnlockOf(next));

    public override string Prompt(PlayerCombat? user)
    {
        // Must come before the tier is asked: NextTier also gives 0 to a player without
        // companions, who would then pass for one whose squad is fully upgraded.
        if (First(user) is not { } companion) return "Partner upgrades - partner not deployed yet";
        var next = NextTier(user);
        if (next == 0) return $"{Who(user)} fully upgraded ({Names[companion.UpgradeTier]})";
        return Profile.IsUnlocked(UnlockOf(next))
            ? $"Upgrade {Who(user)}: {Names[next]} ({PromiseOf(next, user)})  {MenuText.Money(PriceOf(next, SizeOf(user)))}"
            : $"{Who(user)}: {Names[next]}  - unlocks at rank {Profile.UnlockRank(UnlockOf(next))}";
    }

    public MenuQuote GetMenuQuote(PlayerCombat? user)
    {
        if (First(user) is not { } companion) return MenuQuote.Of(MenuRowState.NotAvailable) with { note = "PARTNER NOT DEPLOYED" };
        if (armorPlates)
        {
            if (!Profile.IsUnlocked(ArmorUnlock)) return MenuQuote.Lock(Profile.UnlockRank(ArmorUnlock));
            // Null here means that companions follow but none is alive. ArmorIsFull is true in
            // that case too, so asking it first would show the row as full, not as DOWNED.
            if (LeastArmored(user) is not { } least) return MenuQuote.Of(MenuRowState.NotAvailable) with { note = "DOWNED" };
            if (ArmorIsFull(user)) return MenuQuote.Of(MenuRowState.Full);
            return MenuQuote.Buy(Cost(user)) with { note = LeastArmor[(least.Def.displayName, Maths.RoundToInt(least.Health.Armor))] };
        }

        // Comes before the lock, so that a tier the first companion already has reads as owned
        // whatever the player's rank.
        if (companion.UpgradeTier >= fixedTier) return MenuQuote.Of(MenuRowState.Owned);
        if (!Profile.IsUnlocked(UnlockOf(fixedTier))) return MenuQuote.Lock(Profile.UnlockRank(UnlockOf(fixedTier)));
        // With fixedTier 3 and the first companion at tier 1, the next is 2, so the row isn't
        // available and its note reads NEEDS HEAVY LOADOUT FIRST.
        return NextTier(user) == fixedTier
            ? MenuQuote.Buy(PriceOf(fixedTier, SizeOf(user)))
            : MenuQuote.Of(MenuRowState.NotAvailable) with { note = NeedsFirst[fixedTier - 1] };
    }

    /// <summary>
    /// "is var next" matches any value and merely names it. A kit is refused when no tier is left,
    /// or when a station for one tier isn't the next in turn.
    /// </summary>
    public override bool ServerRefuses(PlayerCombat? user) => First(user) is null || (armorPlates ? ArmorIsFull(user) : NextTier(user) is var next && (next == 0 || (fixedTier > 0 && fixedTier != next)));

    public override void ServerApply(PlayerCombat user)
    {
        if (armorPlates)
        {
            LeastArmored(user)?.Health.AddArmor(Plates, PlatesCap);
            return;
        }

        // Worked out before the loop, because the first companion's own tier is raised inside it.
        // With tiers 1, 0 and 2 the next is 2: the first two are both set to 2, the third is left
        // alone.
        var next = NextTier(user);
        foreach (var companion in CompanionAI.All)
            if (IsPaidFor(companion, user) && companion.UpgradeTier < next) companion.ServerSetUpgradeTier(next);
    }

    public override void Apply(PlayerCombat user)
    {
        user.OwnerSound(Sfx.Buy, 0.7f);
        user.ShowToast(armorPlates ? $"{(SizeOf(user) > 1 ? "Squad" : Who(user))}: armor plates fitted"
            : fixedTier > 0 ? $"{Who(user)} upgraded: {Names[fixedTier]}" : "Partner upgraded");
    }

    /// <summary>
    /// Leaves the heavier gun out of the promise when companions follow but none of them would get
    /// one. Without companions the full perk is shown.
    /// </summary>
    private static string PromiseOf(int tier, PlayerCombat? user) =>
        tier == HeavyTier && First(user) is not null && !CompanionAI.All.Exists(one => IsPaidFor(one, user) && one.GetsHeavierGun(tier, user)) ? "+15% damage" : Perks[tier];

    private static string UnlockOf(int tier) => TierUnlocks[tier];

    /// <summary>Somebody follows the player who could use what is sold here.</summary>
    public static bool Serves(PlayerCombat? user) => First(user) is not null;

    /// <summary>He is one of this player's, and doesn't only stay until the next wave.</summary>
    private static bool IsPaidFor(CompanionAI one, PlayerCombat? user) => one.IsLedBy(user) && !one.IsLeftBehind;

    private static CompanionAI? First(PlayerCombat? user)
    {
        foreach (var one in CompanionAI.All)
            if (IsPaidFor(one, user)) return one;
        return null;
    }

    private static int SizeOf(PlayerCombat? user)
    {
        var size = 0;
        foreach (var one in CompanionAI.All)
            if (IsPaidFor(one, user)) size++;
        return size;
    }

    private static string Who(PlayerCombat? user) => SizeOf(user) > 1 ? "Your squad" : First(user)?.Def.displayName ?? "Partner";

    /// <summary>0 when there is none any more.</summary>
    private static int NextTier(PlayerCombat? user) => First(user) is { UpgradeTier: < CompanionAI.MaxUpgradeTier and var tier } ? tier + 1 : 0;

    /// <summary>
    /// Passes over companions who aren't alive. The comparison is strict, so in a tie the one
    /// earlier in the list gets the plates.
    /// </summary>
    private static CompanionAI? LeastArmored(PlayerCombat? user)
    {
        CompanionAI? least = null;
        foreach (var one in CompanionAI.All)
            if (IsPaidFor(one, user) && one.Health.IsAlive && one.Health.Armor < (least?.Health.Armor ?? float.MaxValue)) least = one;
        return least;
    }

    /// <summary>
    /// Also true when no companion is alive, which stops the sale. The margin of 1 spares the
    /// player paying for a sliver: 249 of 250 counts as full, 248 doesn't.
    /// </summary>
    private static bool ArmorIsFull(PlayerCombat? user) => LeastArmored(user) is not { Health.Armor: < PlatesCap - 1f };
}
