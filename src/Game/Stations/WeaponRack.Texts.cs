/*
 * Turns the rack's decision into words. Decide picks an Offer with its price and tiers; Prompt
 * renders that for the player standing at the rack, and Quoted maps it to a MenuQuote for the
 * menu. GetMenuQuote wraps Quoted and, for a reward gun on a Gun rack, puts in the texts that
 * DescribeReward keeps ready. Nothing here sells or charges. Several cases share one Offer value
 * and are told apart by guards, so the order of the switch arms has to stay as it is.
 */
namespace Quellor;

// What a rack says, in the world and in the menu.
public sealed partial class WeaponRack
{
    private const string UnlitPip = "#FFFFFF38";

    private static readonly string HighestTier = $"WEAPON TIER {WeaponInstance.TierName(WeaponInstance.MaxTier).ToUpperInvariant()}";
    private static readonly Phrases<int> Upgrades = new(static tier => $"UPGRADE TO {WeaponInstance.TierName(tier).ToUpperInvariant()}");
    /// <summary>
    /// A static lambda captures nothing, so the tier and the revolver flag both have to travel in
    /// the key.
    /// </summary>
    private static readonly Phrases<(int Tier, bool Revolver)> TierEffects = new(static gun => MenuText.TierEffect(gun.Tier, gun.Revolver).ToUpperInvariant());

    private string? _rewardLabel, _rewardNote;
    /// <summary>
    /// What the two reward texts were built from; when either value differs, DescribeReward builds
    /// them again.
    /// </summary>
    private (bool Locked, int Progress) _rewardSeen;

    public string MenuLabel => mode switch
    {
        RackMode.Tier => "WEAPON TIER",
        RackMode.Ammo => "AMMO",
        _ => weapon.Exists() ? weapon.displayName.ToUpperInvariant() : "",
    };

    /// <summary>
    /// In Ammo mode the refill text needs a carried gun and must not be empty; otherwise the
    /// general line stands in.
    /// </summary>
    public string MenuDescription => mode switch
    {
        RackMode.Tier => "MORE DAMAGE · MK IV PIERCES ARMOR",
        RackMode.Ammo => Own is { } gun && MenuText.Refill(gun) is { Length: > 0 } some ? some : "REFILLS THIS GUN",
        _ => MenuText.WeaponCard(weapon, Own),
    };

    /// <summary>The one that the player carries; null while he has none.</summary>
    public WeaponInstance? Own => PlayerCombat.Local.Live() is { } player && player.Owns(weapon, out var gun) ? gun : null;

    public string MenuIcon => mode is RackMode.Auto or RackMode.Gun or RackMode.Tier ? "station_weapons" : "item_ammo";

    public WeaponData? MenuWeapon => weapon;

    public bool MenuClosesOnBuy => false;

    public override string Prompt(PlayerCombat? user)
    {
        var quote = Decide(user);
        var price = MenuText.Money(quote.Price);
        var name = quote.Owned?.DisplayName ?? weapon.Live()?.displayName;
        var next = WeaponInstance.TierName(quote.NextTier);
        // Locked has three causes, tested in this order. An owned gun means that its next tier is
        // locked, which only a Tier rack answers this way; then come reward guns, which show a
        // LockLabel; the rest wait for a rank. The arms may rely on the weapon, because Decide
        // gives None without one.
        return quote.Offer switch
        {
            Offer.Locked when quote.Owned is not null => $"{weapon!.displayName} {next}  - unlocks at rank {Profile.UnlockRank(WeaponInstance.TierUnlockId(quote.NextTier))}",
            Offer.Locked when weapon!.IsRewardGun => $"{name}  - {MapRewardGuns.LockLabel(UnlockId)}",
            Offer.Locked => $"{name}  - unlocks at rank {Profile.UnlockRank(UnlockId)}",
            Offer.Buy => $"Buy {name}  {price}",
            Offer.Swap => $"Swap {quote.Replaced!.DisplayName} for {name}  {price}",
            Offer.Ammo => $"Ammo for {name}  {price}{NextTierHint(quote)}",
            Offer.Upgrade => $"Upgrade {weapon!.displayName} to {next}  {price} (+ refill)",
            Offer.Full => $"{name} ammo full{NextTierHint(quote)}",
            Offer.Owned => $"{name} owned",
            _ => "",
        };
    }

    public static string NextTierHint(in Quote quote)
    {
        // Zero means the highest tier or no gun, so nothing is announced. A tier 1 gun with 30% of
        // its rounds gets Offer.Ammo with NextTier 2 from an Auto rack, and the hint then names
        // tier 2 with its price, or with its rank while it is locked.
        if (quote.NextTier < 1) return "";
        var next = WeaponInstance.TierName(quote.NextTier);
        return quote.NextLocked
            ? $"  ({next} at rank {Profile.UnlockRank(WeaponInstance.TierUnlockId(quote.NextTier))})"
            : $"  (then {next} {MenuText.Money(WeaponInstance.TierPrice(quote.NextTier))})";
    }

    public MenuQuote GetMenuQuote(PlayerCombat? user)
    {
        var quote = Quoted(user);
        if (mode != RackMode.Gun || !weapon.Exists() || !weapon.IsRewardGun || quote.state == MenuRowState.Hidden) return quote;
        var locked = quote.state == MenuRowState.Locked;
        DescribeReward(locked);
        // A locked reward gun keeps the note that Quoted gave it, so its kill progress isn't
        // shown.
        return locked ? quote with { label = _rewardLabel } : quote with { label = _rewardLabel, note = _rewardNote };
    }

    /// <summary>The gun with its idea, and how far its owner has taken it.</summary>
    private void DescribeReward(bool locked)
    {
        // The null test is for the first call: _rewardSeen starts as (false, 0), which could equal
        // the current state before there is a text.
        if (_rewardLabel is not null && _rewardSeen == (locked, GunProgress.Version)) return;
        _rewardSeen = (locked, GunProgress.Version);
        var (gun, kills, level) = (weapon!, MapRewardGuns.UpgradeKills(weapon), MapRewardGuns.UpgradeLevel(weapon));
        var pips = locked ? "" : $"  {RewardGunUpgrades.Pips(level, gun, UnlitPip)}";
        _rewardLabel = $"{MenuLabel}  <color=#FFB840>{RewardGunRules.AbilityOf(gun.Name, shortForm: true)}</color>{pips}";
        // The note looks one level ahead, at level + 1, so the highest level has to be caught
        // first.
        _rewardNote = level >= RewardGunUpgrades.MaxLevel(gun) ? "ALL UPGRADES" : $"{kills} {(kills == 1 ? "KILL" : "KILLS")}  ·  {RewardGunUpgrades.Word(level + 1)} AT {RewardGunUpgrades.KillsFor(level + 1)}";
    }

    private MenuQuote Quoted(PlayerCombat? user)
    {
        var quote = Decide(user);
        switch (quote.Offer)
        {
            case Offer.Locked when quote.Owned is not null:
                return MenuQuote.Lock(Profile.UnlockRank(WeaponInstance.TierUnlockId(quote.NextTier))) with { label = UpgradeLabel(quote), note = TierEffects[(quote.NextTier, weapon!.revolver)] };
            case Offer.Locked when weapon!.IsRewardGun:
                // Activate shows lockText in preference to a rank, so the player reads the reward
                // gun's own condition.
                return MenuQuote.Lock(Profile.NotOnLadder) with { lockText = MapRewardGuns.LockLabel(UnlockId) };
            case Offer.Locked:
                return MenuQuote.Lock(Profile.UnlockRank(UnlockId));
            // Has to precede the plain Buy and Swap cases: losing a shield or launcher is told
            // instead of the replaced gun's name.
            case Offer.Buy or Offer.Swap when DroppedGear(user!) is { } gear:
                return MenuQuote.Buy(quote.Price) with { note = gear };
            case Offer.Swap:
                return MenuQuote.Buy(quote.Price) with { note = MenuText.Replaces(quote.Replaced!.DisplayName) };
            case Offer.Upgrade:
                return MenuQuote.Buy(quote.Price) with { label = UpgradeLabel(quote), note = TierEffects[(quote.NextTier, weapon!.revolver)] };
            case Offer.Buy or Offer.Ammo:
                return MenuQuote.Buy(quote.Price);
            case Offer.Full:
                // On a Tier rack Full means the highest tier, elsewhere full ammunition; only the
                // former needs a label of its own.
                return MenuQuote.Of(MenuRowState.Full) with { label = mode == RackMode.Tier ? HighestTier : null };
            case Offer.Owned:
                // Owned comes from Gun racks only. The Upgrade state makes Activate open the gun's
                // own page instead of buying.
                return MenuQuote.Of(MenuRowState.Upgrade);
            default:
                return default;
        }
    }

    /// <summary>What has the place of a long gun gives way to a new one.</summary>
    private string? DroppedGear(PlayerCombat user) => !PlayerCombat.IsPrimaryWeapon(weapon) || user.SlotFor(weapon) != PlayerCombat.PrimarySlot ? null : user.Object.Get<PlayerEquipment>() switch
    {
        { HasShield: true }         => "DROPS RIOT SHIELD",
        { HasRocketLauncher: true } => "DROPS ROCKET LAUNCHER",
        _                           => null,
    };

    private static string UpgradeLabel(in Quote quote) => Upgrades[quote.NextTier];
}
