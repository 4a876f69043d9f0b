/*
 * Fills in the cards for guns, attachments, weapon upgrades and the maps' reward guns, with the
 * bars that set one gun beside another or a gun beside its former state. MostUsed searches the gun
 * list for the one to show or compare with, and Compare turns two weapon instances into bars.
 * TellGun, TellAttachment and TellUpgrade are reached through Build, while Reward makes its own
 * card and reuses TellGun.
 */
namespace Quellor;

// Guns, and what is done to them: always beside the gun that the player knows best.
public static partial class UnlockBriefs
{
    /// <summary>
    /// Changed looks at stats 0 to 8 only, so the one at index 9 is left out of its search, and it
    /// returns at most four rows.
    /// </summary>
    private const int StatRows = 4, FireMode = 9;

    /// <summary>Shown where no gun of the player's would do.</summary>
    private const string AnyGun = "Kestrel";

    // See GunStats.Names.
    private const int Damage = 0, Range = 1, Hip = 2, Aim = 3, Recoil = 4, AimSpeed = 6, Magazine = 7;

    /// <summary>What matters about a gun of this kind.</summary>
    private static int[] KeyStats(WeaponCategory kind) => kind switch
    {
        WeaponCategory.Handgun or WeaponCategory.MachinePistol => [Damage, Range, AimSpeed, Magazine],
        WeaponCategory.SMG      => [Damage, Hip, Recoil, Magazine],
        WeaponCategory.Shotgun  => [Damage, Range, Hip, Magazine],
        WeaponCategory.Marksman => [Damage, Range, Aim, AimSpeed],
        WeaponCategory.LMG      => [Damage, Recoil, AimSpeed, Magazine],
        _                       => [Damage, Range, Recoil, Magazine],
    };

    private static void TellGun(Brief brief, WeaponData gun)
    {
        (brief.kind, brief.kicker, brief.gun) = (BriefKind.Gun, "NEW WEAPON", gun);
        brief.sub = $"{UnlockKinds.CategoryName(gun.Category)}   ·   {gun.FireModeName}   ·   {(PlayerCombat.IsPrimaryWeapon(gun) ? "Primary slot" : "Sidearm slot")}";
        brief.body = gun.blurb.Length > 0 ? gun.blurb : MenuText.Role(gun);
        // Launchers have none to be held against.
        var known = gun.OnlyBursts ? null : MostUsed(other => other.Category == gun.Category, brief.Rank, gun)
            ?? MostUsed(other => PlayerCombat.IsPrimaryWeapon(other) == PlayerCombat.IsPrimaryWeapon(gun), brief.Rank, gun);
        // The rival is looked for in the gun's own category first, then among guns of the same
        // slot. With neither, null goes on to Compare and the bars stand alone.
        Compare(brief, new WeaponInstance(gun), known is null ? null : new WeaponInstance(known), KeyStats(gun.Category));
        brief.against = known?.displayName.ToUpperInvariant() ?? "";
        brief.where = At(WeaponArmory, gun.price);
    }

    private static void TellAttachment(Brief brief, Attachment attachment)
    {
        (brief.kind, brief.kicker) = (BriefKind.Attachment, "NEW ATTACHMENT");
        (brief.title, brief.body) = (Attachments.Name(attachment).ToUpperInvariant(), Attachments.Effect(attachment).ToUpperInvariant());
        brief.sub = $"{MenuText.SlotName(Attachments.SlotOf(attachment))} slot   ·   {(attachment == Attachment.Shotgun ? "every rifle" : "every gun that takes it")}";
        if (Known(gun => Attachments.Fits(attachment, gun), brief.Rank) is { } known)
        {
            var (before, after) = (new WeaponInstance(known), new WeaponInstance(known));
            after.Mount(attachment, paid: 0);
            (brief.isChange, brief.attachments) = (true, after.AttachmentMask);
            Compare(brief, after, before, Changed(before, after, [Aim, AimSpeed, Recoil, Hip]));
        }

        brief.where = At(WeaponArmory, Attachments.Price(attachment));
    }

    private static void TellUpgrade(Brief brief, int tier)
    {
        (brief.kind, brief.kicker) = (BriefKind.Upgrade, "NEW WEAPON UPGRADE");
        (brief.title, brief.sub) = ($"{WeaponInstance.TierName(tier).ToUpperInvariant()} UPGRADES", "Weapon upgrade   ·   every gun");
        if (Known(PlayerCombat.IsPrimaryWeapon, brief.Rank) is { } known)
        {
            var gun = new WeaponInstance(known);
            // Must be set before Compare, which names the gun in against only when this is true.
            brief.isChange = true;
            // One step apart and both without attachments: an upgrade to tier 3 stands beside tier
            // 2. Build lets only 2 to 4 through, so the lower one is at least 1.
            Compare(brief, GunStats.Imagine(gun, tier, Attachment.None), GunStats.Imagine(gun, tier - 1, Attachment.None), [Damage, Magazine]);
        }

        brief.facts.Add(("WHAT CHANGES", MenuText.TierEffect(tier).ToUpperInvariant().Replace(" · ", "  ·  ", StringComparison.Ordinal)));
        brief.where = At(WeaponArmory, WeaponInstance.TierPrice(tier), "PER GUN");
    }

    /// <summary>A map's gun, by what it alone can do.</summary>
    public static Brief Reward(int index, bool gold)
    {
        var gun = MapRewardGuns.Weapon(index, gold);
        var title = MapRewardRules.Title(index, gold, gold ? null : gun?.displayName);
        // With reward set, MarkSeen takes its reward branch whatever the id is, so this id never
        // enters the list of seen cards.
        var brief = new Brief(new UnlockKinds.Info($"weapon.{gun?.Name}", Profile.Rank, title, "Reward gun", icon: HudIcons.Handgun)) { reward = (index, gold) };
        // Has to come before the lines below, which replace its body, kicker and place but keep
        // its bars for a gun that isn't gold.
        if (gun is not null) TellGun(brief, gun);
        var ability = RewardGunRules.AbilityOf(gun?.Name, shortForm: false);
        (brief.title, brief.body) = (title, "");
        brief.kicker = MapRewardRules.LockLabel(index, gold, MapCatalog.Get(RewardGunRules.Guns[index].map)?.displayName);
        if (ability is not null) brief.sub = $"<color=#FFB840>{ability}</color>{(gun!.OnlyBursts ? "" : $"   ·   {UnlockKinds.CategoryName(gun.Category)}")}";
        // The golden one shoots like its model.
        if (gold) (brief.stats, brief.against) = ([], "");
        brief.where = $"{WeaponArmory}   ·   MAP GUNS";
        return brief;
    }

    private static WeaponData? Known(Func<WeaponData, bool> fits, int rank) => MostUsed(fits, rank) ?? EnemyLoadout.W(AnyGun);

    /// <summary>Of the guns that a rank has opened, the one with the most kills; of equal ones, the latest.</summary>
    private static WeaponData? MostUsed(Func<WeaponData, bool> fits, int rank, WeaponData? except = null)
    {
        WeaponData? best = null;
        // Below zero kills, so that a gun without any can win. If nothing has kills yet, guns of
        // ranks 3 and 8 give (0, 3) and (0, 8), and the second is taken.
        var most = (-1, 0);
        foreach (var gun in GameAssets.I?.weapons ?? [])
        {
            var id = $"weapon.{gun.Name}";
            // The rank is the card's and not the player's: an old card in the archive chooses
            // among the guns open at that rank, though by today's kills.
            if (gun == except || !fits(gun) || !Profile.OnLadder(id) || Profile.UnlockRank(id) > rank) continue;
            var uses = (GunProgress.Kills(gun), Profile.UnlockRank(id));
            if (uses.CompareTo(most) > 0) (best, most) = (gun, uses);
        }

        return best;
    }

    private static void Compare(Brief brief, WeaponInstance gun, WeaponInstance? other, int[] rows)
    {
        brief.gun = gun.data;
        if (brief.isChange) brief.against = gun.data.displayName.ToUpperInvariant();
        brief.stats = Array.ConvertAll(rows, stat =>
        {
            var (bar, text) = GunStats.Of(gun, stat);
            var (before, had) = other is null ? (0f, GunStats.None) : GunStats.Of(other, stat);
            // A missing reading on either side gives -1, which BriefStat takes as nothing to
            // compare with, so Change is 0 and not a false gain over zero.
            return new BriefStat(GunStats.Names[stat], text, bar, text is GunStats.None || had is GunStats.None ? -1f : before);
        });
    }

    /// <summary>What changes most, and then what one would ask about.</summary>
    private static int[] Changed(WeaponInstance before, WeaponInstance after, int[] usual)
    {
        var changed = Enumerable.Range(0, FireMode)
            .Select(stat => (Stat: stat, By: MathF.Abs(GunStats.Of(after, stat).Bar - GunStats.Of(before, stat).Bar)))
            .Where(static row => row.By > BriefStat.Least).OrderByDescending(static row => row.By).Select(static row => row.Stat);
        // The size of the change decides which rows get in, the index how they are ordered. If
        // recoil and then magazine changed most, 4, 7 and the usual 3, 6, 4, 2 give 4, 7, 3, 6,
        // returned as 3, 4, 6, 7.
        return [.. changed.Concat(usual).Distinct().Take(StatRows).Order()];
    }
}
