namespace Quellor;

/// <summary>Fills everything that the player carries, for one price: never more than the same guns cost one by one.</summary>
public sealed class AmmoCrate : Interactable, IMenuOffer
{
    /// <summary>Of rounds for one gun that names no price, and of all that somebody carries, before they rise with the waves.</summary>
    public const int UsualPrice = 250, RefillPrice = 450;

    private static readonly Phrases<(string Gun, string Rounds)> Some = new(static refill => $"{refill.Gun.ToUpperInvariant()}  ·  {refill.Rounds}");

    public int price = RefillPrice;

    public string MenuLabel => "REFILL AMMO";

    public string MenuDescription => FillsOne ? "REFILLS THIS GUN" : "REFILLS BOTH GUNS: MAGAZINES AND RESERVE";

    public string MenuIcon => "item_ammo";

    public WeaponData? MenuWeapon => null;

    public bool MenuClosesOnBuy => false;

    /// <summary>The first maps begin with a pistol alone. A rocket launcher beside it gets no rounds here.</summary>
    internal static bool FillsOne => PlayerCombat.Local.Live() is { Waiting: null, Slung: null } player && player.slots.Count == (player.InLoadout(PlayerCombat.PrimarySlot) is { data.heavyGear: true } ? 2 : 1);

    public static bool NeedsAmmo(PlayerCombat? user) => user.Live() is { NeedsAmmo: true };

    public override string Prompt(PlayerCombat? user) => NeedsAmmo(user) ? $"Resupply all ammo  {MenuText.Money(Cost(user))}" : "Ammo full";

    public override bool CanInteract(PlayerCombat? user) => NeedsAmmo(user);

    /// <summary>Of any gun that is sold.</summary>
    public static int LeastPrice
    {
        get
        {
            var least = int.MaxValue;
            foreach (var gun in GameAssets.I?.weapons ?? [])
                if (gun.ammoPrice > 0) least = Math.Min(least, gun.ammoPrice);
            return EconomyTuning.ScaledAmmoPrice(least == int.MaxValue ? UsualPrice : least);
        }
    }

    public override int Cost(PlayerCombat? user)
    {
        var all = EconomyTuning.ScaledAmmoPrice(price);
        if (!user.Exists()) return all;
        var each = Alone(user.Waiting) + Alone(user.Slung);
        foreach (var gun in user.slots)
            if (user.TakesAmmo(gun)) each += Alone(gun);
        return PrestigeHooks.AmmoPrice(each > 0 ? Math.Min(all, each) : all, user);

        int Alone(WeaponInstance? gun) => gun is not { IsFull: false } ? 0 : gun.data.ammoPrice > 0 ? EconomyTuning.ScaledAmmoPrice(gun.data.ammoPrice) : all;
    }

    public override int MinCost(PlayerCombat? user) => PrestigeHooks.AmmoPrice(Math.Min(EconomyTuning.ScaledAmmoPrice(price), LeastPrice), user);

    public MenuQuote GetMenuQuote(PlayerCombat? user) => NeedsAmmo(user) ? MenuQuote.Buy(Cost(user)) with { note = Partly(user!) } : MenuQuote.Of(MenuRowState.Full);

    /// <summary>What it brings a gun that is never filled at once.</summary>
    private static string? Partly(PlayerCombat user) =>
        user.InLoadout(PlayerCombat.SecondarySlot) is { IsFull: false } gun && MenuText.Refill(gun) is { Length: > 0 } rounds ? Some[(gun.data.displayName, rounds)] : null;

    public override void ServerConfirmed(PlayerNet buyer, int paid) => buyer.Guns.FillAll();

    public override void Apply(PlayerCombat user)
    {
        if (!NeedsAmmo(user))
        {
            user.RefundPurchase();
            return;
        }

        user.RefillAllAmmo();
        user.OwnerSound(Sfx.Buy, 0.7f);
        user.ShowToast("Ammo resupplied");
    }
}
