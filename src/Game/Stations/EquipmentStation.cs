/*
 * Sells the one kind of gear set in kind, and hands it over in one of two ways. Armour and the
 * self-revive are given by the host in ServerApply. Things sold in pairs are added by Apply on the
 * buyer's machine, and ServerConfirmed then enters them in the host's stock. Fits and Blocked read
 * the player's present gear, and price, prompt, menu row and refusal all rest on them. Apply asks
 * Fits once more and refunds the purchase if there is no room left.
 */
namespace Quellor;

public enum EquipmentKind { Frags = 0, Claymores = 1, Armor = 2, SelfRevive = 3, Flashbang = 4, C4 = 5 }

/// <summary>Sells one kind of gear: grenades and mines two at a time, armour, or a kit that gets its owner up once.</summary>
public sealed class EquipmentStation : Interactable, IMenuOffer
{
    public const float ArmorAmount = 150f, ArmorCap = 250f;

    public const int ArmorPrice = 900;

    private const int PerPurchase = 2;

    /// <summary>
    /// Built from the member's name, such as "equip.Frags", so renaming a member of EquipmentKind
    /// changes the id that Profile is asked for.
    /// </summary>
    private static readonly Phrases<EquipmentKind> UnlockIds = new(static kind => $"equip.{kind}");

    /// <summary>
    /// Meant for the four kinds sold in pairs: any other kind would come out as a C4 charge. Label
    /// keeps to this by naming armour and the self-revive before it falls back on Amount.
    /// </summary>
    private static readonly Phrases<(EquipmentKind Kind, int Count)> Amounts = new(static some =>
    {
        var one = some.Kind switch
        {
            EquipmentKind.Frags => "Frag Grenade",
            EquipmentKind.Claymores => "Claymore",
            EquipmentKind.Flashbang => "Flashbang",
            _ => "C4 Charge",
        };
        return some.Count == 1 ? $"1 {one}" : $"{some.Count} {one}s";
    });

    public EquipmentKind kind;

    public string Label => kind switch
    {
        EquipmentKind.Armor => "Body Armor",
        EquipmentKind.SelfRevive => "Second Wind (self-revive)",
        _ => Amount(kind, PerPurchase),
    };

    public string UnlockId => UnlockIdOf(kind);

    /// <summary>Sold two at a time; a player with room for one pays half.</summary>
    public bool IsPair => kind is EquipmentKind.Frags or EquipmentKind.Claymores or EquipmentKind.Flashbang or EquipmentKind.C4;

    public int Price => PriceOf(kind);

    /// <summary>
    /// The limits come from the local player's own gear, which may hold more than usual; the
    /// constants stand in while there is no such player or gear.
    /// </summary>
    public string MenuLabel => kind switch
    {
        EquipmentKind.Frags => $"FRAG GRENADES x2  ({Gear(PlayerCombat.Local)?.FragCap ?? PlayerEquipment.MaxFrags} MAX)",
        EquipmentKind.Claymores => $"CLAYMORES x2  ({Gear(PlayerCombat.Local)?.ClaymoreCap ?? PlayerEquipment.MaxClaymores} MAX)",
        EquipmentKind.Armor => $"BODY ARMOR +{ArmorFor(PlayerCombat.Local):0}  ({PrestigeHooks.ArmorCap(PlayerCombat.Local):0} MAX)",
        EquipmentKind.Flashbang => $"FLASHBANGS x2  ({Gear(PlayerCombat.Local)?.FlashCap ?? PlayerEquipment.MaxFlashbangs} MAX)",
        EquipmentKind.C4 => $"C4 CHARGES x2  ({Gear(PlayerCombat.Local)?.C4Cap ?? PlayerEquipment.MaxC4} MAX)",
        _ => "SECOND WIND (SELF-REVIVE)",
    };

    /// <summary>
    /// The limits of 4 and 6 are plain words here, while MenuLabel reads them from the gear, so a
    /// change of limits has to be made here as well. Names of controls are asked for at each
    /// reading and follow the settings.
    /// </summary>
    public string MenuDescription => kind switch
    {
        EquipmentKind.Frags => $"Two frag grenades per purchase, up to 4 (6 with Bandolier). Throw with {GameSettings.GrenadeControlText()}.",
        EquipmentKind.Claymores => "Directional mine that trips on enemies only (you and your team can walk past it, but its blast still hurts you up close). "
            + $"{PlantingText}, swapping puts it back. Two per purchase, up to 4 (6 with Bandolier).{TeamGearRules.LimitNote(PlayerEquipment.Players, sentry: false)}",
        EquipmentKind.Armor => $"Adds {ArmorFor(PlayerCombat.Local):0} armor, up to {PrestigeHooks.ArmorCap(PlayerCombat.Local):0}. Armor absorbs damage until it's used up.",
        EquipmentKind.Flashbang => "Blinds and staggers every enemy that sees it for 2-4 s (no damage). Two per purchase, up to 4 (6 with Bandolier). "
            + $"Throw with {GameSettings.ControlText("Flashbang", "key/q")}; don't look at it yourself.",
        EquipmentKind.C4 => $"Sticky charge with a bigger blast than a frag; sticks to floors, walls, ceilings and vehicles. Each press of {GameSettings.ControlText("C4", "key/j")} throws one "
            + $"and brings up the remote: {(GameSettings.Prompts == GameSettings.PromptScheme.Touch ? "DETONATE" : "FIRE")} sets off every charge you have out. Two per purchase, up to 4 (6 with Bandolier).",
        _ => "Get back up on your own once when downed, with full health and a 10 s shield. Waits up to 6 s while a teammate close by can revive you, "
            + "and is only used up if it's what gets you up. One carried at a time.",
    };

    /// <summary>On the glass, the button that fires reads otherwise by then.</summary>
    private static string PlantingText
    {
        get
        {
            var control = GameSettings.ControlText("Claymore", "key/h");
            return GameSettings.Prompts == GameSettings.PromptScheme.Touch
                ? $"Take it out with {control} to see where it goes; PLACE plants it"
                : $"{control} raises it and shows where it goes; FIRE or {control} again plants it";
        }
    }

    public string MenuIcon => kind switch
    {
        EquipmentKind.Frags => HudIcons.ItemFrag,
        EquipmentKind.Claymores => HudIcons.ItemClaymore,
        EquipmentKind.Armor => HudIcons.ItemArmor,
        EquipmentKind.Flashbang => HudIcons.ItemFlash,
        EquipmentKind.C4 => HudIcons.ItemC4,
        _ => HudIcons.ItemRevive,
    };

    public WeaponData? MenuWeapon => null;

    public bool MenuClosesOnBuy => false;

    public override string ClosedLabel => "Equipment cache";

    /// <summary>
    /// A player carries one self-revive, so a second request right after the first can't be meant.
    /// Pairs and armour may well be bought twice in a row.
    /// </summary>
    public override bool OneAtATime => kind == EquipmentKind.SelfRevive;

    /// <summary>
    /// Pairs are the exception because Apply adds them on the buyer's machine and must be able to
    /// give the money back when nothing fits.
    /// </summary>
    public override bool ServerDelivers => !IsPair;

    public static string UnlockIdOf(EquipmentKind kind) => UnlockIds[kind];

    /// <summary>Such as "2 Claymores": what is sold in pairs, in any number.</summary>
    public static string Amount(EquipmentKind kind, int count) => Amounts[(kind, count)];

    /// <summary>From which rank on mines or charges are sold; null for whoever can buy them already.</summary>
    public static string? LockedText(EquipmentKind kind) =>
        Profile.IsUnlocked(UnlockIdOf(kind)) ? null : $"{(kind == EquipmentKind.C4 ? "C4" : "Claymore")} unlocks at rank {Profile.UnlockRank(UnlockIdOf(kind))}";

    public static int PriceOf(EquipmentKind kind) => kind switch
    {
        EquipmentKind.Frags or EquipmentKind.Claymores => 300,
        EquipmentKind.Flashbang or EquipmentKind.C4 => 400,
        EquipmentKind.Armor => EconomyTuning.LateArmorPrice(ArmorPrice),
        _ => 2400,
    };

    /// <summary>
    /// Within 1 of the player's own cap counts as full, so nobody pays for a fraction: with a cap
    /// of 250, 249 is full and 248 isn't. Without a live player or health it is false.
    /// </summary>
    public static bool IsArmorFull(PlayerCombat? user) => user.Live()?.health.Live() is { } health && health.Armor >= PrestigeHooks.ArmorCap(user) - 1f;

    /// <summary>
    /// Half price applies when exactly one fits: with 3 frags and a cap of 4, the pair at 300 costs
    /// 150. With no room the full price is returned, but Blocked stops the sale.
    /// </summary>
    public override int Cost(PlayerCombat? user) => IsPair && Fits(user) == 1 ? Price / 2 : Price;

    /// <summary>
    /// Doesn't look at the player's gear: either the full or the half price of a pair may be right,
    /// depending on the room the buyer has, so the floor is the half.
    /// </summary>
    public override int MinCost(PlayerCombat? user) => IsPair ? Price / 2 : Price;

    public override string Prompt(PlayerCombat? user) =>
        !Profile.IsUnlocked(UnlockId) ? $"{Label}  - unlocks at rank {Profile.UnlockRank(UnlockId)}" : Blocked(user) ?? $"Buy {Label}  {MenuText.Money(Cost(user))}";

    public override bool CanInteract(PlayerCombat? user) => Profile.IsUnlocked(UnlockId) && Blocked(user) is null;

    public MenuQuote GetMenuQuote(PlayerCombat? user)
    {
        if (!Profile.IsUnlocked(UnlockId)) return MenuQuote.Lock(Profile.UnlockRank(UnlockId));
        // Blocked reports the team limit too, so without this earlier check the row would read as
        // full. A player who has no room anyway skips it and does get the full row.
        if (Fits(user) > 0 && AtTeamLimit(user)) return MenuQuote.Of(MenuRowState.NotAvailable) with { note = TeamGearRules.LimitToast(sentry: false).ToUpperInvariant() };
        if (Blocked(user) is not null) return MenuQuote.Of(kind == EquipmentKind.SelfRevive ? MenuRowState.Owned : MenuRowState.Full);
        return MenuQuote.Buy(Cost(user)) with { note = IsPair && Fits(user) == 1 ? "1 MORE FITS · HALF PRICE" : null };
    }

    /// <summary>
    /// Lack of room refuses armour and the self-revive here, before the charge. For pairs that is
    /// settled in Apply, by a refund.
    /// </summary>
    public override bool ServerRefuses(PlayerCombat? user) => !user.Exists() || (!IsPair && Blocked(user) is not null);

    public override void ServerApply(PlayerCombat user)
    {
        if (kind == EquipmentKind.Armor) PrestigeHooks.ServerGainArmor(user, ArmorFor(user));
        else if (kind == EquipmentKind.SelfRevive) Gear(user)?.ServerGrantSelfRevive();
    }

    public override void ServerConfirmed(PlayerNet buyer, int paid)
    {
        // Kinds that aren't sold in pairs match no branch below, since ServerApply has already
        // handed them over.
        if (buyer.Object.Get<PlayerEquipment>() is not { } gear) return;
        if (kind == EquipmentKind.Frags) gear.ServerStock(EquipmentUse.Frag, PerPurchase);
        else if (kind == EquipmentKind.Flashbang) gear.ServerStock(EquipmentUse.Flashbang, PerPurchase);
        else if (kind == EquipmentKind.Claymores) gear.ServerStock(EquipmentUse.Claymore, PerPurchase);
        else if (kind == EquipmentKind.C4) gear.ServerStock(EquipmentUse.C4, PerPurchase);
    }

    public override void Apply(PlayerCombat user)
    {
        // Read before anything is added, because the additions below use up the room. The message
        // needs the old figure: with 3 frags of 4 it says "1 Frag Grenade acquired".
        var fits = Fits(user);
        // Can be reached by pairs alone, as Fits gives 2 for the other kinds. The pockets may have
        // filled since the purchase was offered, so the money goes back and nothing is added.
        if (fits == 0)
        {
            user.RefundPurchase();
            return;
        }

        // Set on each purchase that goes through, so a full one also clears what an earlier half
        // one left.
        user.GotLess = fits < PerPurchase;
        switch (kind)
        {
            case EquipmentKind.Frags: Gear(user)?.AddFrags(PerPurchase); break;
            case EquipmentKind.Claymores: Gear(user)?.AddClaymores(PerPurchase); break;
            case EquipmentKind.Flashbang: Gear(user)?.AddFlashbangs(PerPurchase); break;
            case EquipmentKind.C4: Gear(user)?.AddC4(PerPurchase); break;
        }

        user.OwnerSound(Sfx.Buy, 0.7f);
        user.ShowToast($"{(IsPair ? Amount(kind, fits) : Label)} acquired");
    }

    /// <summary>
    /// The base amount is what the menu shows while there is no player whose bonuses could count.
    /// </summary>
    private static float ArmorFor(PlayerCombat? user) => user.Exists() ? PrestigeHooks.ArmorPickup(user, ArmorAmount) : ArmorAmount;

    private static PlayerEquipment? Gear(PlayerCombat? user) => user.Live()?.Object.Get<PlayerEquipment>();

    /// <summary>Nobody pays for what he couldn't plant.</summary>
    private bool AtTeamLimit(PlayerCombat? user) => kind == EquipmentKind.Claymores && Gear(user) is { MayPlantClaymore: false };

    /// <summary>How many of a purchase the player has room for.</summary>
    private int Fits(PlayerCombat? user) => Gear(user) is not { } gear ? PerPurchase : Math.Clamp(kind switch
    {
        EquipmentKind.Frags => gear.FragCap - gear.Frags,
        EquipmentKind.Claymores => gear.ClaymoreCap - gear.Claymores,
        EquipmentKind.Flashbang => gear.FlashCap - gear.Flashbangs,
        EquipmentKind.C4 => gear.C4Cap - gear.C4,
        _ => PerPurchase,
    }, 0, PerPurchase);

    /// <summary>Why this player can't buy now; null when nothing is in the way.</summary>
    private string? Blocked(PlayerCombat? user) => kind switch
    {
        EquipmentKind.Armor => IsArmorFull(user) ? "Armor full" : null,
        EquipmentKind.SelfRevive => Gear(user) is { HasSelfRevive: true } ? "Second Wind already carried" : null,
        _ when Fits(user) > 0 => AtTeamLimit(user) ? TeamGearRules.LimitToast(sentry: false) : null,
        EquipmentKind.Frags => "Grenades full",
        EquipmentKind.Claymores => "Claymores full",
        EquipmentKind.C4 => "C4 full",
        _ => "Flashbangs full",
    };
}
