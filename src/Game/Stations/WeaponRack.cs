namespace Quellor;

public enum RackMode { Auto, Gun, Tier, Ammo }

/// <summary>
/// Sells one gun, and whatever that gun needs afterwards. All that it says, costs and does follows from one decision, made in
/// <see cref="Decide"/>. Racks in a map choose by themselves; those in an armory's menu each sell one thing.
/// </summary>
public sealed partial class WeaponRack : Interactable, IMenuOffer
{
    /// <summary>With less than this share of its rounds, a gun needs rounds before it needs a better tier.</summary>
    private const float AmmoFirstBelow = 0.5f;

    private static readonly Phrases<string> UnlockIds = new(static gun => $"weapon.{gun}");

    private PlayerCombat? _latchUser;
    private Quote _latch;
    private float _latchTime = -1f;

    public enum Offer { None, Locked, Buy, Swap, Ammo, Upgrade, Full, Owned }

    /// <param name="Owned">The player's own copy of the gun.</param>
    /// <param name="Replaced">The gun that would have to go.</param>
    /// <param name="NextTier">0 at the highest tier, or without the gun.</param>
    public readonly record struct Quote(Offer Offer, WeaponInstance? Owned, WeaponInstance? Replaced, int NextTier, bool NextLocked, int Price);

    public WeaponData? weapon;
    public RackMode mode;

    /// <summary>What it has sold last: a rack in a map sells a gun and all that it needs afterwards.</summary>
    public Offer Sold { get; private set; }

    public string UnlockId => weapon.Exists() ? UnlockIds[weapon.Name] : "";

    public int AmmoPrice => weapon.Exists() ? EconomyTuning.ScaledAmmoPrice(weapon.ammoPrice) : 0;

    public Quote Decide(PlayerCombat? user)
    {
        if (!weapon.Exists() || !user.Exists()) return default;
        if (user.Owns(weapon, out var owned)) return DecideForOwner(user, owned!);
        if (mode is not (RackMode.Auto or RackMode.Gun)) return default;
        if (weapon.IsRewardGun && mode == RackMode.Gun && MapRewardGuns.RowHidden(weapon, owned: false)) return default;
        if (!Profile.IsUnlocked(UnlockId)) return new Quote(Offer.Locked, null, null, 0, false, 0);
        var replaced = user.WouldReplace(weapon);
        return new Quote(replaced is null ? Offer.Buy : Offer.Swap, null, replaced, 0, false, weapon.IsRewardGun ? MapRewardGuns.ArmoryPriceNow : weapon.price);
    }

    private Quote DecideForOwner(PlayerCombat user, WeaponInstance gun)
    {
        var next = gun.Tier < WeaponInstance.MaxTier ? gun.Tier + 1 : 0;
        var locked = next > 0 && !Profile.IsUnlocked(WeaponInstance.TierUnlockId(next));
        var quote = new Quote(Offer.Owned, gun, null, next, locked, 0);
        var upgrade = quote with { Offer = Offer.Upgrade, Price = WeaponInstance.TierPrice(next) };
        var ammo = gun.IsFull ? quote with { Offer = Offer.Full } : quote with { Offer = Offer.Ammo, Price = PrestigeHooks.AmmoPrice(AmmoPrice, user) };
        var canUpgrade = next > 0 && !locked;
        return mode switch
        {
            RackMode.Gun => quote,
            RackMode.Tier => canUpgrade ? upgrade : quote with { Offer = locked ? Offer.Locked : Offer.Full },
            RackMode.Ammo => ammo,
            _ => canUpgrade && gun.AmmoFraction >= AmmoFirstBelow ? upgrade : ammo,
        };
    }

    public override int Cost(PlayerCombat? user) => Decide(user).Price;

    public override int MinCost(PlayerCombat? user)
    {
        if (!weapon.Exists()) return 0;
        if (weapon.IsRewardGun) return mode == RackMode.Ammo ? PrestigeHooks.AmmoPrice(AmmoPrice, user) : 0;
        if (user.Live()?.Object.Get<PlayerNet>() is { IsOwner: false } buyer && !buyer.Guns.Has(weapon)) return weapon.price;
        return Math.Min(PrestigeHooks.AmmoPrice(AmmoPrice, user), Math.Min(weapon.price, WeaponInstance.TierPrice(2)));
    }

    public override void ServerApply(PlayerCombat user)
    {
        if (mode is RackMode.Auto or RackMode.Gun) WeaponDropServer.GrantDropPermit(user);
    }

    public override void ServerConfirmed(PlayerNet buyer, int paid)
    {
        if (!weapon.Exists()) return;
        var better = mode is RackMode.Tier or RackMode.Auto && buyer.Guns.NextTierPrice(weapon) is > 0 and var price && paid >= price;
        if (better) buyer.Guns.Upgrade(weapon);
        else buyer.Guns.Fill(weapon);
    }

    public override bool HasOffer(PlayerCombat? user) => Sells(Decide(user));

    public override bool CanInteract(PlayerCombat? user)
    {
        var quote = Decide(user);
        if (!Sells(quote)) return false;
        (_latchUser, _latch, _latchTime) = (user, quote, Clock.UnscaledTime);
        return true;
    }

    public override void Apply(PlayerCombat user)
    {
        if (!weapon.Exists()) return;
        var decided = _latchUser.Exists() && _latchUser == user && Clock.UnscaledTime - _latchTime < LatchLifetime;
        var quote = decided ? _latch : Decide(user);
        if (Deliver(user, quote) is not { } said)
        {
            user.RefundPurchase();
            return;
        }

        Sold = quote.Offer;
        user.OwnerSound(Sfx.Buy, 0.7f);
        user.ShowToast(said);
    }

    /// <summary>Whichever second gun somebody took last, he begins his next match with.</summary>
    private static void RememberStartSecondary(WeaponData gun)
    {
        if (MapRewardRules.GunIndex(gun.Name, out _) is >= 0 and var index)
        {
            MapRewardGuns.NoteArmoryTake();
            MapRewardGuns.SelectSecondary(index);
        }
        else if (gun.weaponClass == WeaponClass.Sidearm) MapRewardGuns.SelectSecondary(-1);
    }

    private static bool Sells(in Quote quote) => quote.Offer is Offer.Buy or Offer.Swap or Offer.Ammo or Offer.Upgrade;

    /// <returns>What to tell the player; null when the purchase makes no sense any more.</returns>
    private string? Deliver(PlayerCombat user, in Quote quote)
    {
        var name = weapon!.displayName;
        var owns = user.Owns(weapon, out var owned);
        switch (quote.Offer)
        {
            case Offer.Buy or Offer.Swap when !owns:
                user.AddWeapon(weapon, equip: true, quote.Replaced);
                WeaponDropVisuals.DropSwapped(user, user.LastReplaced);
                RememberStartSecondary(weapon);
                return user.LastReplaced is { } dropped ? $"{name} acquired - your {dropped.DisplayName} is at your feet" : $"{name} acquired";
            case Offer.Ammo when owns && !owned!.IsFull:
                user.AddWeapon(weapon, equip: true);
                return $"{name} resupplied";
            case Offer.Upgrade when owns && quote.NextTier == owned!.Tier + 1 && user.UpgradeWeapon(weapon, quote.Price) is { } better:
                return $"{name} upgraded to {WeaponInstance.TierName(better.Tier)}";
            default:
                return null;
        }
    }
}
