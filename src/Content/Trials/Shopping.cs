namespace Quellor.Content;

/// <summary>What a sensible player buys in a break of what his rank unlocks, paid at the stations' prices but without the walk.</summary>
internal static class Shopping
{
    private const float ArmorWornDown = 100f, Plates = 150f;

    /// <summary>More than any gun costs.</summary>
    private const int Plenty = 8_000;

    /// <summary>What is wished for most comes last.</summary>
    private static readonly string[] Wishes = ["Wasp", "Kestrel", "Bison", "Osprey", "Goshawk", "Warthog", "Mammoth"];

    public static bool CanBuyRounds(PlayerCombat player) => player.wallet!.Money >= RoundsPrice(player);

    public static void BuyRounds(PlayerCombat player)
    {
        if (player.wallet!.TrySpend(RoundsPrice(player))) player.RefillAllAmmo();
    }

    /// <summary>In the middle of a wave: early on the money is for guns.</summary>
    public static bool CanBuyPlates(PlayerCombat player) => player.wallet!.Money >= Plenty && Profile.IsUnlocked(EquipmentStation.UnlockIdOf(EquipmentKind.Armor));

    public static void BuyPlates(PlayerCombat player)
    {
        if (player.wallet!.TrySpend(EquipmentStation.PriceOf(EquipmentKind.Armor))) player.health!.AddArmor(Plates, EquipmentStation.ArmorCap);
    }

    private static int RoundsPrice(PlayerCombat player) => EconomyTuning.ScaledAmmoPrice(player.Current!.data.ammoPrice);

    public static void Buy(PlayerCombat player)
    {
        var wallet = player.wallet!;
        var isOfAnyRank = player.Object.Get<ScriptedPlayer>() is { HasCredit: true };
        // What a later start brings along doesn't pay for everything, and soldiers beside him do more than a gun of his own. Only one team comes.
        if (CheckpointRun.Active && WaveDirector.I!.CurrentWave == CheckpointRun.StartWave)
        {
            BuySupport(static kind => kind == SupportKind.ShieldTeam);
            BuySupport(static kind => kind == SupportKind.RifleTeam);
        }

        if (player.Current is { } gun && gun.Reserve < gun.MagSize * 3) BuyRounds(player);
        for (var i = Wishes.Length - 1; i >= 0; i--)
        {
            var wish = Array.Find(GameAssets.I!.weapons, one => one.Name == Wishes[i])!;
            if (player.Owns(wish, out _)) break;
            if (!IsSold($"weapon.{wish.Name}") || wallet.Money < wish.price + wish.ammoPrice || !wallet.TrySpend(wish.price)) continue;
            player.AddWeapon(wish, equip: true);
            break;
        }

        // What is left after the next rounds goes into what keeps one alive.
        while (player.health!.Armor <= ArmorWornDown && CanSpare(EquipmentKind.Armor)) player.health.AddArmor(Plates, EquipmentStation.ArmorCap);
        if (player.Object.Get<PlayerEquipment>() is { HasSelfRevive: false } gear && CanSpare(EquipmentKind.SelfRevive)) gear.ServerGrantSelfRevive();

        while (player.Current is { Tier: < WeaponInstance.MaxTier } one && IsSold(WeaponInstance.TierUnlockId(one.Tier + 1)) && WeaponInstance.TierPrice(one.Tier + 1) is var better && CanPay(better)) player.UpgradeWeapon(one.data, better);
        foreach (var perk in (ReadOnlySpan<Perk>)[Perk.FlakLiner, Perk.IronNerve, Perk.Quickhands])
            if (player.perks is { IsFull: false } perks && !perks.Has(perk) && IsSold(Perks.UnlockId(perk)) && CanPay(Perks.Price(perk))) perks.Grant(perk, Perk.None, out _, exact: true);
        foreach (var offer in Scenes.FindAll<CompanionUpgradeStation>())
            while (offer.CanInteract(player) && CanPay(offer.Cost(player))) offer.ServerApply(player);
        BuySupport(kind => SupportStation.IsTeamItem(kind) || (kind == SupportKind.Sentry && player.Object.Get<PlayerEquipment>()?.ActiveSentryCount < PlayerEquipment.SentryLimit));

        bool IsSold(string unlockId) => isOfAnyRank || Profile.IsUnlocked(unlockId);
        bool CanSpare(EquipmentKind kind) => IsSold(EquipmentStation.UnlockIdOf(kind)) && CanPay(EquipmentStation.PriceOf(kind));
        bool CanPay(int price) => wallet.Money >= price + RoundsPrice(player) && wallet.TrySpend(price);

        void BuySupport(Predicate<SupportKind> isWanted)
        {
            foreach (var offer in Scenes.FindAll<SupportStation>())
            {
                if (!isWanted(offer.kind) || !offer.CanInteract(player) || !CanPay(offer.Cost(player))) continue;
                offer.ServerApply(player);
                offer.Apply(player);
            }
        }
    }
}
