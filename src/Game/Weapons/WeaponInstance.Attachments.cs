/*
 * Keeps one attachment per slot and multiplies their stats into the gun's handling on each read,
 * so a changed slot, tier or perk shows without any cache to refresh. Mount checks an attachment,
 * books its price and adjusts the ammunition. AttachmentMask and RestoreAttachments carry the
 * slots through a single number and leave rounds and money alone.
 */
namespace Quellor;

/// <summary>What is mounted, and how the gun handles with it.</summary>
public sealed partial class WeaponInstance
{
    /// <summary>No mix of attachments, perks and prestige makes hip fire tighter than this share.</summary>
    private const float LeastHipSpread = 0.55f;

    private readonly Attachment[] _mounted = new Attachment[Attachments.SlotCount];

    public Attachment Optic => Mounted(AttachmentSlot.Optic);

    public bool Suppressed => Has(Attachment.Suppressor);

    /// <summary>Bit n is set when the attachment of value n is mounted.</summary>
    public int AttachmentMask
    {
        get
        {
            var mask = 0;
            foreach (var attachment in _mounted)
                if (attachment != Attachment.None) mask |= 1 << (int)attachment;
            return mask;
        }
    }

    /// <summary>Seconds for a whole magazine, or for one shell.</summary>
    public float ReloadTime
    {
        // From tier 3 on, reloads take 0.8 of the time: 2.5 s become 2 s. The reward scale comes
        // last because it is worked out from the time so far. StartReload puts the first-shell or
        // handling factor on top.
        get
        {
            var time = data.reloadTime * (Tier < FastTier ? 1f : 0.8f) * Product(AttachmentStat.Reload);
            if (perks.Exists()) time *= data == RocketLauncherWeapon.Data ? perks.LauncherReloadTimeScale : perks.ReloadTimeScale;
            if (RewardLevel < 2 || !data.IsRewardGun) return time;
            return time * RewardGunUpgrades.ReloadScale(data.rewardMech, RewardLevel, time, data.tacticalReloadScale, data.emptyReloadScale, data.rewardReloadUpgradeFloor);
        }
    }

    public float AdsTime => data.adsTime * Product(AttachmentStat.AdsTime) * (perks.Live()?.AdsTimeScale ?? 1f);

    public float AdsFov => Attachments.AdsFovFor(data, Optic);

    public float HipSpread
    {
        get
        {
            var factor = Product(AttachmentStat.HipSpread);
            // The floor bounds attachments and perks together, before the weapon's own spread and
            // its category count: 0.7 from each gives 0.49, raised to 0.55.
            if (perks.Exists()) factor = Math.Max(LeastHipSpread, factor * perks.HipSpreadScale);
            return factor * data.hipSpread * FeelV4Critic.HipScale(data.Category);
        }
    }

    public float RecoilVertical => data.recoilVertical * Product(AttachmentStat.RecoilV) * (perks.Live()?.RecoilScale ?? 1f);

    public float RecoilHorizontal => data.recoilHorizontal * Product(AttachmentStat.RecoilH) * (perks.Live()?.RecoilScale ?? 1f);

    public float NoiseScale => Product(AttachmentStat.Noise);

    public float ReportVolume => Product(AttachmentStat.Report);

    public float ReportPitch => Suppressed ? 1.12f : 1f;

    public Attachment Mounted(AttachmentSlot slot) => _mounted[(int)slot];

    public bool Has(Attachment attachment) => attachment != Attachment.None && Mounted(Attachments.SlotOf(attachment)) == attachment;

    public float Product(AttachmentStat stat)
    {
        var factor = 1f;
        // Empty slots are asked too, so Stat has to give 1 for None.
        foreach (var attachment in _mounted) factor *= Attachments.Stat(attachment, stat);
        return factor;
    }

    /// <summary>Replaces what sits in the slot. A larger magazine is filled at once, as far as there are rounds.</summary>
    public bool Mount(Attachment attachment, int paid)
    {
        if (attachment == Attachment.None || Has(attachment) || !Attachments.Fits(attachment, data)) return false;
        // MagSize is computed from the slots, so the old size must be read before the slot is
        // overwritten.
        var before = MagSize;
        var slot = Attachments.SlotOf(attachment);
        _mounted[(int)slot] = attachment;
        UpgradeSpend += Math.Max(paid, 0);

        if (slot == AttachmentSlot.Underbarrel)
        {
            // A running tube reload belongs to the old weapon; left alone, TickLauncher would
            // still finish it for the new one.
            CancelLauncherReload();
            LauncherLoaded = HasUnderbarrelWeapon ? TubeCapacity : 0;
            LauncherReserve = HasUnderbarrelWeapon ? TubeReserveMax : 0;
        }

        if (MagSize > before && !IsReloading) Fill(MagSize);
        // A smaller magazine cuts the count but leaves one for the chamber: 40 rounds at a size of
        // 30 become 31.
        Mag = Math.Min(Mag, MagSize + 1);
        return true;
    }

    private void MountFactoryFit()
    {
        var fit = Attachments.FactoryFit(data);
        if (fit != Attachment.None) _mounted[(int)Attachments.SlotOf(fit)] = fit;
    }

    private void RestoreAttachments(int mask)
    {
        Array.Clear(_mounted);
        // The factory fit goes in first, so that an attachment from the mask can replace it in the
        // same slot. Bits of attachments that don't fit this weapon are passed over.
        MountFactoryFit();
        foreach (var attachment in Attachments.ByValue)
            if ((mask & 1 << (int)attachment) != 0 && Attachments.Fits(attachment, data)) _mounted[(int)Attachments.SlotOf(attachment)] = attachment;
    }
}
