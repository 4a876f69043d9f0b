namespace Quellor;

/// <summary>Whoever has the guns he wants soon has more money than wishes. In some breaks he hears what it could do for him now.</summary>
public static class SpendingAdvice
{
    private const int FromWave = 5, Every = 3, Rich = 3_000;

    /// <summary>Not while a free reward is offered, which may be the very thing: then it is told in the next break.</summary>
    public static bool IsDue(int cleared) => !BringsReward(cleared) && (IsPlanned(cleared) || (BringsReward(cleared - 1) && IsPlanned(cleared - 1)));

    public static void Give(PlayerCombat player)
    {
        var money = player.wallet.Live()?.money ?? 0;
        if (money < Rich) return;
        // Who still has nothing but his pistol needs a gun before anything else. Who holds a shield would lose it for a long one.
        if (player.slots.TrueForAll(static gun => gun.data.Category == WeaponCategory.Handgun) && player.Object.Get<PlayerEquipment>() is not { HasShield: true })
            Tell("Buy a better gun between waves", HudIcons.Weapons);
        else if (Best(player, money) is { } best)
            Tell($"{SupportStation.NameOf(best.Offer.kind)}, {MenuText.Money(best.Price)}, at the support armory", SupportStation.IconOf(best.Offer.kind), best.Offer);

        // Until it is read he may have spent some of it, have got something that leaves no room for the offer, or be in the next wave.
        void Tell(string advice, string icon, SupportStation? offer = null)
        {
            var next = (WaveDirector.I.Live()?.CurrentWave ?? 0) + 1;
            SideNotice.Show($"{MenuText.Money(money)} TO SPEND", advice, icon, outdated: () => WaveDirector.HasBegun(next) || player.Live()?.wallet.Live()?.money < money || offer.Live()?.CanInteract(player) == false);
        }
    }

    private static bool IsPlanned(int cleared) => cleared >= FromWave && (cleared - FromWave) % Every == 0;

    private static bool BringsReward(int cleared) => AdRules.WaveRewardWave(cleared, AdTuningLoader.Current);

    /// <summary>The dearest support that he may buy and has room for; null while nothing is sold.</summary>
    internal static (SupportStation Offer, int Price)? Best(PlayerCombat player, int money)
    {
        (SupportStation Offer, int Price)? best = null;
        foreach (var station in Interactable.All)
            if (station is Armory { kind: ArmoryKind.Support, IsOpen: true } shelf)
                foreach (var offer in shelf.Offers)
                    if (offer is SupportStation support && support.GetMenuQuote(player) is { state: MenuRowState.Buyable } quote && quote.price <= money && !(quote.price <= best?.Price))
                        best = (support, quote.price);
        return best;
    }
}
