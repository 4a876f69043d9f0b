/*
 * Puts prices, gun data and upgrade tiers into the short texts that stations and menu rows show.
 * WeaponCard and GunInShort both take damage and rounds from KeyNumbers, so the two agree about
 * the same gun. Methods that accept a missing gun answer with empty text, so callers needn't check
 * first.
 */
using System.Globalization;

namespace Quellor;

/// <summary>Words that several offers share.</summary>
public static class MenuText
{
    /// <summary>
    /// The invariant culture keeps the separators the same on all machines: 2500 reads $2,500
    /// whatever the player's regional settings.
    /// </summary>
    private static readonly Phrases<int> Sums = new(static amount => string.Create(CultureInfo.InvariantCulture, $"${amount:N0}"));

    private static readonly Phrases<int> Rounds = new(static rounds => $"+{rounds} RDS");

    private static readonly Phrases<string> Replaced = new(static name => $"REPLACES {name.ToUpperInvariant()}");

    /// <summary>
    /// The function is static and sees nothing but its key, so whatever the line shows has to be
    /// part of the tuple.
    /// </summary>
    private static readonly Phrases<(string Mode, int Damage, int Rounds)> Guns = new(static gun => $"{gun.Mode.ToUpperInvariant()}  ·  {gun.Damage} DMG  ·  {gun.Rounds} RDS");

    public static string Money(int amount) => Sums[amount];

    public static string Replaces(string name) => Replaced[name];

    public static string Category(WeaponCategory category) => category switch
    {
        WeaponCategory.Handgun       => "HANDGUNS",
        WeaponCategory.MachinePistol => "MACHINE PISTOLS",
        WeaponCategory.SMG           => "SUB MACHINE GUNS",
        WeaponCategory.Rifle         => "ASSAULT RIFLES",
        WeaponCategory.Shotgun       => "SHOTGUNS",
        WeaponCategory.Marksman      => "MARKSMAN RIFLES",
        WeaponCategory.LMG           => "LIGHT MACHINE GUNS",
        _                            => "WEAPONS",
    };

    /// <summary>The key numbers of a gun in one line.</summary>
    /// <param name="own">The player's own one, which he may have made better; null for a new one.</param>
    public static string WeaponCard(WeaponData? gun, WeaponInstance? own = null)
    {
        if (!gun.Exists()) return "";
        var (damage, rounds) = KeyNumbers(gun, own);
        // Burst guns keep their rate in a field of their own, so rpm isn't what the card shows for
        // them.
        var rate = Maths.RoundToInt(gun.IsBurst ? gun.burstRpm : gun.rpm);
        return $"{FireMode(gun)}  ·  {damage} DMG  ·  {rate} RPM  ·  {rounds} RDS  ·  {(PlayerCombat.IsPrimaryWeapon(gun) ? "PRIMARY" : "SIDEARM")}";
    }

    /// <summary>How many rounds a gun gets next that is never filled at once; empty for all others.</summary>
    public static string Refill(WeaponInstance gun) => gun.data.rewardResupply < 1 ? "" : Rounds[gun.NextRefill];

    /// <summary>What tells it from others of its kind.</summary>
    /// <param name="own">As above.</param>
    public static string GunInShort(WeaponData? gun, WeaponInstance? own = null)
    {
        if (!gun.Exists()) return "";
        var (damage, rounds) = KeyNumbers(gun, own);
        return Guns[(gun.FireModeName, damage, rounds)];
    }

    public static string FireMode(WeaponData? gun) => gun.Exists() ? gun.FireModeName.ToUpperInvariant() : "";

    /// <summary>
    /// A missing gun makes the whole switch value null, which lands in the last arm. An arm that
    /// names a class is therefore reached with a real gun, which is why gun! holds there. For
    /// rifles, burst is asked before automatic, so a burst rifle shows its burst count even if it
    /// is also automatic.
    /// </summary>
    public static string Role(WeaponData? gun) => gun.Live()?.weaponClass switch
    {
        WeaponClass.Sidearm  => gun!.automatic ? "MACHINE PISTOL · CLOSE RANGE" : "LAST-STAND SIDEARM",
        WeaponClass.SMG      => "FAST · CLOSE RANGE",
        WeaponClass.Rifle    => gun!.IsBurst ? $"{gun.burstCount}-ROUND BURST" : gun.automatic ? "ALL-ROUND RIFLE" : "MID RANGE",
        WeaponClass.Shotgun  => gun!.IsPump ? "ONE-SHOT POWER UP CLOSE" : "CLOSE RANGE",
        WeaponClass.Marksman => "LONG RANGE · HEADSHOTS",
        WeaponClass.LMG      => "HUGE MAG · OVERHEATS",
        _                    => "",
    };

    public static string SlotName(AttachmentSlot slot) => slot switch
    {
        AttachmentSlot.Optic      => "Optic",
        AttachmentSlot.Muzzle     => "Muzzle",
        AttachmentSlot.Underbarrel => "Under-barrel",
        _                         => "Magazine",
    };

    /// <param name="revolver">Its cylinder holds no more than it has chambers.</param>
    public static string TierEffect(int tier, bool revolver = false) => tier switch
    {
        2 => "+40% damage · +50% reserve",
        3 when revolver => "+65% damage · -20% reload",
        3 => "+65% damage · +20% mag · -20% reload",
        4 => "+90% damage · armor-piercing",
        _ => "",
    };

    /// <summary>
    /// Without a gun of the player's own, the scale is 1 and the magazine is the model's. With one,
    /// its tier counts: 30 damage at a scale of 1.4 shows as 42, and the magazine size is that of
    /// the player's gun.
    /// </summary>
    private static (int Damage, int Rounds) KeyNumbers(WeaponData gun, WeaponInstance? own) =>
        (Maths.RoundToInt(gun.ShotDamage * (own?.TierDamageScale ?? 1f)), own?.MagSize ?? gun.magSize);
}
