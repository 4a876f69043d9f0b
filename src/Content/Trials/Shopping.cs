namespace Quellor.Content;

/// <summary>What a sensible player of some rank buys in a break, paid at the stations' prices but without the walk.</summary>
internal static class Shopping
{
    private const float ArmorWornDown = 100f;

    /// <summary>In the order in which they are wished for.</summary>
    private static readonly string[] Wishes = ["Wasp", "Kestrel", "Osprey", "Goshawk", "Warthog", "Mammoth"];

    public static bool CanBuyRounds(PlayerCombat player) => player.wallet!.Money >= RoundsPrice(player);

    public static void BuyRounds(PlayerCombat player)
    {
        if (player.wallet!.TrySpend(RoundsPrice(player))) player.RefillAllAmmo();
    }

    private static int RoundsPrice(PlayerCombat player) => EconomyTuning.ScaledAmmoPrice(player.Current!.data.ammoPrice);

    public static void Buy(PlayerCombat player)
    {
        var wallet = player.wallet!;
        if (player.Current is { } gun && gun.Reserve < gun.MagSize * 3) BuyRounds(player);
        for (var i = Wishes.Length - 1; i >= 0; i--)
        {
            var wish = Array.Find(GameAssets.I!.weapons, one => one.Name == Wishes[i])!;
            if (player.Owns(wish, out _)) break;
            if (wallet.Money < wish.price + wish.ammoPrice || !wallet.TrySpend(wish.price)) continue;
            player.AddWeapon(wish, equip: true);
            break;
        }

        // What is left after the next rounds goes into what keeps one alive.
        while (player.health!.Armor <= ArmorWornDown && CanSpare(EquipmentKind.Armor)) player.health.AddArmor(150f, EquipmentStation.ArmorCapFor(player.health));
        if (player.Object.Get<PlayerEquipment>() is { HasSelfRevive: false } gear && CanSpare(EquipmentKind.SelfRevive)) gear.ServerGrantSelfRevive();

        while (player.Current is { Tier: < WeaponInstance.MaxTier } one && WeaponInstance.TierPrice(one.Tier + 1) is var better && CanPay(better)) player.UpgradeWeapon(one.data, better);
        foreach (var perk in (ReadOnlySpan<Perk>)[Perk.FlakLiner, Perk.IronNerve, Perk.Quickhands])
            if (player.perks is { IsFull: false } perks && !perks.Has(perk) && CanPay(Perks.Price(perk))) perks.Grant(perk, Perk.None, out _, exact: true);
        foreach (var offer in Scenes.FindAll<CompanionUpgradeStation>())
            while (offer.CanInteract(player) && CanPay(offer.Cost(player))) offer.ServerApply(player);

        bool CanSpare(EquipmentKind kind) => CanPay(EquipmentStation.PriceOf(kind));
        bool CanPay(int price) => wallet.Money >= price + RoundsPrice(player) && wallet.TrySpend(price);
    }
}
