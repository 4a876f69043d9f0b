/*
 * Turns a gun into ten pairs of a bar from 0 to 1 and a text. Of works out one pair for a stat
 * index and can be asked about any gun, so a menu can set a real one beside a trial copy from
 * Imagine. Nothing is kept between calls, and neither method changes the gun that is passed in.
 */
using System.Globalization;

namespace Quellor;

/// <summary>Ten numbers that tell a gun's character, each as a bar and as a text.</summary>
public static class GunStats
{
    private const float WidestZoom = 6.5f;

    // See Names.
    private const int AimAccuracy = 3, Zoom = 5, AimSpeed = 6;

    /// <summary>
    /// The place in this list is the stat index: the switch in Of and the constants above must move
    /// with it.
    /// </summary>
    public static readonly string[] Names =
        ["Damage", "Range", "Hip accuracy", "Aim accuracy", "Recoil control", "Zoom", "Aim speed", "Magazine", "Stealth", "Fire mode"];

    /// <summary>Said of what a gun doesn't have.</summary>
    public const string None = "-";

    public static int Count => Names.Length;

    public static (float Bar, string Text) Of(WeaponInstance gun, int stat)
    {
        var data = gun.data;
        if (data.RewardNoAdsSight && stat is AimAccuracy or Zoom or AimSpeed) return (0f, None);
        var damage = data.ShotDamage * gun.TierDamageScale;
        var aimed = FeelV4Accuracy.AdsSpread(gun);
        var kick = gun.RecoilVertical + 0.6f * gun.RecoilHorizontal;
        var zoom = Attachments.Zoom(gun.AdsFov);
        // No enemy hears a string or a tube.
        var noise = RewardGunRules.Projectile(data.rewardMech) && RewardGunRules.LaunchNoise(data.rewardMech) == 0f ? 0f : gun.NoiseScale;
        // Spread, kick, aim time and noise are subtracted from 1, so that a longer bar is the
        // better one there. An aim time of 0.33 s gives 1 - 2 * 0.25 = 0.5.
        var (bar, text) = stat switch
        {
            0 => (damage / 130f, Say($"{Maths.RoundToInt(damage)}{(data.pellets >= 2 ? " / blast" : "")}")),
            1 => (data.ShotReach / 150f, Say($"{data.ShotReach:0} m")),
            2 => (1f - gun.HipSpread / 6.5f, Say($"{gun.HipSpread:0.0}°")),
            3 => (1f - aimed / 3.2f, Say($"{aimed:0.00}°")),
            4 => (1f - kick / 5.5f, Say($"{kick:0.00}")),
            5 => (MathF.Log(Math.Max(1f, zoom)) / MathF.Log(WidestZoom), Say($"{zoom:0.0}x")),
            6 => (1f - 2f * (gun.AdsTime - 0.08f), Say($"{gun.AdsTime * 1000f:0} ms")),
            7 => (Math.Min(1f, MathF.Sqrt(gun.MagSize / 150f)), Say($"{gun.MagSize}")),
            8 => (1f - 0.75f * noise, noise < 0.99f ? "Quiet" : "Loud"),
            _ => (data.SustainedRpm / 1000f, data.FireModeName),
        };
        // Extreme guns leave the range, such as 150 damage with 1.15, so the bar is cut here while
        // the text keeps the true number.
        return (Maths.Clamp01(bar), text);

        static string Say(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The gun with another tier and one more attachment; the player's own stays as it is.</summary>
    public static WeaponInstance Imagine(WeaponInstance gun, int tier, Attachment add)
    {
        var copy = new WeaponInstance(gun.data) { perks = gun.perks };
        // Ends at the wanted tier, or earlier when Upgrade refuses, so a tier that can't be
        // reached doesn't loop forever.
        while (copy.Tier < tier && copy.Upgrade(0)) { }
        foreach (var slot in Enum.GetValues<AttachmentSlot>()) copy.Mount(gun.Mounted(slot), 0);
        copy.Mount(add, 0);
        return copy;
    }
}
