namespace Quellor;

// A player's kit, from the hands into the file and back.
public static partial class RunSave
{
    /// <summary>What the player carries and has done. Null for somebody whom no file could hold.</summary>
    public static RunSaveKit? CaptureKit(PlayerCombat? player)
    {
        if (!player.Exists()) return null;
        var kit = new RunSaveKit();
        var gear = player.Object.Get<PlayerEquipment>();
        AddGun(kit, RunSaveGun.Primary, player.InLoadout(PlayerCombat.PrimarySlot));
        AddGun(kit, RunSaveGun.Secondary, player.InLoadout(PlayerCombat.SecondarySlot));
        if (gear?.RunSaveStowedPrimary is { } waits) AddGun(kit, RunSaveGun.Stowed, waits);
        // It also lies there for whoever has lost his shield again, and may have a rocket launcher by now. A guest who drops out finds his where it lies.
        else if (player.InLoadout(PlayerCombat.PrimarySlot) is null or { data.heavyGear: true } && !Net.IsClientOnly) AddGun(kit, RunSaveGun.Stowed, WeaponDropVisuals.LaidDown);
        var inHand = player.LoadoutSlotOf(player.Current);
        kit.inHand = inHand >= 0 ? inHand : player.InLoadout(PlayerCombat.SecondarySlot) is null ? 0 : 1;
        gear?.RunSaveCaptureOwner(kit);
        if (player.perks.Live() is { } perks) kit.perks.AddRange(perks.Held.Take(RunSaveFormat.MaxPerks).Select(static perk => (int)perk));
        ProgressionTracker.I.Live()?.CaptureRun(kit);
        return RunSaveCodec.ValidKit(kit) ? kit : null;
    }

    /// <summary>The player's own copy of the game gives him all of it, exactly.</summary>
    public static void ApplyKit(PlayerCombat player, RunSaveKit kit)
    {
        // Perks first: they say how much a pouch and a magazine hold.
        if (player.perks.Live() is { } perks)
        {
            perks.ClearAll();
            foreach (var perk in kit.perks) perks.Grant((Perk)perk, Perk.None, out _);
        }

        var guns = new WeaponInstance?[RunSaveFormat.MaxGuns];
        foreach (var saved in kit.guns) guns[saved.slot] ??= Restored(player, saved);
        var (primary, secondary, stowed) = (guns[RunSaveGun.Primary], guns[RunSaveGun.Secondary], guns[RunSaveGun.Stowed]);
        if (primary is not null && !PlayerCombat.IsPrimaryWeapon(primary.data)) (primary, secondary) = (null, secondary ?? primary);
        var held = player.Object.Get<PlayerEquipment>()?.RunSaveRestoreOwner(kit, placeTaken: primary is not null, stowed);
        player.RestoreLoadout(held ?? primary ?? (kit.shield ? null : stowed), secondary, kit.inHand);
        if (kit.shield) WeaponDropVisuals.DropSwapped(player, stowed);
    }

    public static WeaponData? FindWeapon(string id) =>
        GameAssets.I is not { } assets ? null : Array.Find(assets.weapons, gun => gun.Name == id) ?? Array.Find(assets.mapRewardWeapons, gun => gun.Name == id);

    /// <summary>Takes the guns out of a kit that this version doesn't know, and says what they are worth.</summary>
    internal static int RefundUnknownGuns(RunSaveKit kit)
    {
        var refund = 0;
        foreach (var gun in kit.guns)
            if (FindWeapon(gun.id) is null) refund += RunSaveRules.UnknownGunRefund(gun.value, CeilingOf(gun));
        kit.guns.RemoveAll(static gun => FindWeapon(gun.id) is null);
        return refund;
    }

    /// <summary>What this player pays, so that leaving earns nothing.</summary>
    internal static RunSaveRules.Prices GamePrices(PlayerCombat? player, bool bandolier)
    {
        var more = bandolier ? PlayerPerks.MostExtraCarry : 0;
        return new RunSaveRules.Prices(
            EquipmentStation.PriceOf(EquipmentKind.Claymores) / 2, EquipmentStation.PriceOf(EquipmentKind.C4) / 2,
            Support(SupportKind.Sentry), Support(SupportKind.GrenadeSentry), Support(SupportKind.SentryArmor),
            Support(SupportKind.RifleTeam), Support(SupportKind.ShieldTeam), Support(SupportKind.SupportTeam),
            PlayerEquipment.MaxClaymores + more + Extra(EquipmentUse.Claymore), PlayerEquipment.MaxC4 + more + Extra(EquipmentUse.C4));

        int Extra(EquipmentUse use) => player.Live()?.Object.Get<PlayerEquipment>() is { } gear ? PrestigeHooks.ExtraCarry(gear, use) : 0;

        int Support(SupportKind kind) => PrestigeHooks.SupportPrice(kind, SupportStation.PriceOf(kind), player);
    }

    private static int CeilingOf(RunSaveGun gun)
    {
        var attachments = Enum.GetValues<Attachment>().Sum(static one => Math.Max(0, Attachments.Price(one)));
        var dearest = GameAssets.I?.weapons.Max(static one => one.price) ?? 0;
        return RunSaveRules.UnknownGunCeiling(dearest, [WeaponInstance.TierPrice(2), WeaponInstance.TierPrice(3), WeaponInstance.TierPrice(4)], gun.tier, gun.scavenged, attachments);
    }

    private static void AddGun(RunSaveKit kit, int slot, WeaponInstance? gun)
    {
        if (gun is null || gun.data.heavyGear) return;
        var special = gun.RoundsLeft > 0;
        kit.guns.Add(new RunSaveGun
        {
            slot = slot, id = RunSaveCodec.CleanText(gun.data.Name), tier = gun.Tier, upgradeSpend = gun.UpgradeSpend, attachmentMask = gun.AttachmentMask, mag = gun.Mag, reserve = gun.Reserve,
            // A gun with rounds of a second kind has nothing under the barrel.
            tubeLoaded = gun.LauncherLoaded, tubeReserve = gun.data.rewardAltAmmo > 0 ? gun.RewardAltLeft : gun.LauncherReserve,
            scavenged = gun.Scavenged, value = (gun.Scavenged ? 0 : Math.Max(0, gun.data.price)) + gun.UpgradeSpend,
            rounds = special ? (int)gun.Rounds : 0, roundsLeft = special ? gun.RoundsLeft : 0,
        });
    }

    private static WeaponInstance? Restored(PlayerCombat player, RunSaveGun saved)
    {
        if (FindWeapon(saved.id) is not { } data) return null;
        var gun = player.Loaded(data);
        gun.RewardLevel = MapRewardGuns.UpgradeLevel(data);
        gun.RestoreSaved(saved.tier, saved.upgradeSpend, saved.attachmentMask, saved.mag, saved.reserve, saved.tubeLoaded, saved.tubeReserve, saved.scavenged, (RoundsKind)saved.rounds, saved.roundsLeft);
        if (data.rewardAltAmmo > 0) gun.RewardAltLeft = Math.Min(saved.tubeReserve, data.rewardAltAmmo);
        return gun;
    }
}
