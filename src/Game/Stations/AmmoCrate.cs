namespace Quellor;

/// <summary>Fills everything that the player carries, for one price.</summary>
public sealed class AmmoCrate : Interactable, IMenuOffer
{
    /// <summary>Before it rises with the waves.</summary>
    public int price = 450;

    public string MenuLabel => "REFILL AMMO";

    public string MenuDescription => "Refills both guns you carry: magazines and reserve.";

    public string MenuIcon => "item_ammo";

    public WeaponData? MenuWeapon => null;

    public bool MenuClosesOnBuy => false;

    public static bool NeedsAmmo(PlayerCombat? user) => user.Live() is { NeedsAmmo: true };

    public override string Prompt(PlayerCombat? user) => NeedsAmmo(user) ? $"Resupply all ammo  {MenuText.Money(Cost(user))}" : "Ammo full";

    public override bool CanInteract(PlayerCombat? user) => NeedsAmmo(user);

    public override int Cost(PlayerCombat? user) => EconomyTuning.ScaledAmmoPrice(price);

    public MenuQuote GetMenuQuote(PlayerCombat? user) => NeedsAmmo(user) ? MenuQuote.Buy(Cost(user)) : MenuQuote.Of(MenuRowState.Full);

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
