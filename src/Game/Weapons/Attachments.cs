namespace Quellor;

/// <summary>The eleven attachments: where they sit, what they fit, how they change a gun and how they are earned.</summary>
public static class Attachments
{
    public const int SlotCount = 4;

    /// <summary>Tangent of half the view that counts as no zoom, 72 degrees.</summary>
    private const float PlainView = 0.72654253f;

    private const float ReflexFov = 61.549847f, HoloFov = 56.576466f, ScopeFov = 27f, LongScopeFov = 13.8f;

    /// <summary>In the order the armory shows them.</summary>
    public static readonly Attachment[] All =
    [
        Attachment.RedDot, Attachment.Holo, Attachment.Scope, Attachment.LongScope, Attachment.Suppressor, Attachment.Compensator,
        Attachment.Foregrip, Attachment.Laser, Attachment.Launcher, Attachment.Shotgun, Attachment.ExtendedMag,
    ];

    /// <summary>In the order of their numbers.</summary>
    internal static readonly Attachment[] ByValue =
    [
        Attachment.RedDot, Attachment.Scope, Attachment.Suppressor, Attachment.Foregrip, Attachment.Laser, Attachment.ExtendedMag,
        Attachment.Holo, Attachment.Compensator, Attachment.LongScope, Attachment.Launcher, Attachment.Shotgun,
    ];

    private static readonly Phrases<Attachment> UnlockIds = new(static attachment => $"attach.{attachment}");

    public static AttachmentSlot SlotOf(Attachment attachment) => attachment switch
    {
        Attachment.RedDot or Attachment.Scope or Attachment.Holo or Attachment.LongScope => AttachmentSlot.Optic,
        Attachment.Suppressor or Attachment.Compensator => AttachmentSlot.Muzzle,
        Attachment.Foregrip or Attachment.Laser or Attachment.Launcher or Attachment.Shotgun => AttachmentSlot.Underbarrel,
        _ => AttachmentSlot.Magazine,
    };

    public static string Name(Attachment attachment) => AttachmentTable.Of(attachment).Name;

    /// <param name="gun">Null for guns in general.</param>
    public static string Effect(Attachment attachment, WeaponData? gun = null) =>
        AttachmentTable.Of(attachment) is var row && gun.Exists() && !FeelV4Recoil.KicksAside(gun) ? row.OnSlowGun ?? row.Effect : row.Effect;

    public static int Price(Attachment attachment) => AttachmentTable.Of(attachment).Price;

    /// <summary>Kills with a gun after which it takes this attachment.</summary>
    public static int UnlockKills(Attachment attachment) => AttachmentTable.Of(attachment).Kills;

    /// <summary>Factor on one side of a gun's handling.</summary>
    public static float Stat(Attachment attachment, AttachmentStat stat) => attachment == Attachment.None ? 1f : AttachmentTable.Factor(attachment, stat);

    public static bool Fits(Attachment attachment, WeaponData? gun)
    {
        if (!gun.Exists() || gun.IsRewardGun) return false;
        var kind = gun.weaponClass;
        return attachment switch
        {
            Attachment.RedDot => !gun.hasScope,
            Attachment.Holo => !gun.hasScope && kind != WeaponClass.Sidearm,
            Attachment.Scope => !gun.hasScope && kind is (WeaponClass.Rifle or WeaponClass.Marksman or WeaponClass.LMG),
            Attachment.LongScope => !gun.hasScope && kind == WeaponClass.Marksman,
            Attachment.Suppressor => !gun.revolver && gun.Name is not ("Ravager" or "Longreach" or "Mauler"),
            Attachment.Compensator => kind != WeaponClass.Shotgun && gun.Name != "Longreach",
            Attachment.Foregrip => kind != WeaponClass.Sidearm && !(kind == WeaponClass.Shotgun && gun.reloadPerShell) && gun.Name is not ("Bison" or "Locust"),
            Attachment.Laser => gun.Name != "Ravager",
            Attachment.ExtendedMag => !gun.reloadPerShell && !gun.revolver,
            Attachment.Launcher or Attachment.Shotgun => kind == WeaponClass.Rifle,
            _ => false,
        };
    }

    /// <summary>What a gun comes with.</summary>
    public static Attachment FactoryFit(WeaponData? gun) =>
        gun.Exists() && gun.Name == "Goshawk" && Fits(Attachment.Foregrip, gun) ? Attachment.Foregrip : Attachment.None;

    public static bool IsMagnified(Attachment attachment) => attachment is Attachment.Scope or Attachment.LongScope;

    /// <summary>A weapon of its own under the barrel.</summary>
    public static bool IsTubeWeapon(Attachment attachment) => attachment is Attachment.Launcher or Attachment.Shotgun;

    /// <summary>Degrees of view while aiming.</summary>
    public static float AdsFovFor(WeaponData? gun, Attachment optic)
    {
        var own = gun.Live()?.adsFov ?? 55f;
        return optic switch
        {
            Attachment.RedDot => ReflexFov,
            Attachment.Holo => HoloFov,
            Attachment.Scope => Math.Min(own, ScopeFov),
            Attachment.LongScope => Math.Min(own, LongScopeFov),
            _ => own,
        };
    }

    /// <summary>The zoom that a view while aiming amounts to, as the armory shows it.</summary>
    public static float Zoom(float adsFov) =>
        Math.Max(1.2f, PlainView / MathF.Tan(Math.Clamp(adsFov, 5f, 100f) * 0.5f * Maths.DegreesToRadians));

    public static string UnlockId(Attachment attachment) => UnlockIds[attachment];

    public static bool HasRankUnlock(Attachment attachment) => attachment is Attachment.RedDot or Attachment.Scope or Attachment.Foregrip or Attachment.Shotgun;

    public static int UnlockRank(Attachment attachment) => HasRankUnlock(attachment) ? Profile.UnlockRank(UnlockId(attachment)) : 0;

    public static bool RankUnlocked(Attachment attachment) => HasRankUnlock(attachment) && Profile.IsUnlocked(UnlockId(attachment));

    /// <summary>By rank for all guns, or by kills with this one.</summary>
    public static bool IsUnlocked(Attachment attachment, WeaponData gun) =>
        RankUnlocked(attachment) || GunProgress.Kills(gun) >= UnlockKills(attachment);
}
