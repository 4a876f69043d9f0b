namespace Quellor;

/// <summary>
/// What prestige can change about a match. Each track of <see cref="PrestigeWebData"/> feeds one of these; the match asks for all of them, so that
/// a track gives something else as soon as its row says so.
/// </summary>
public enum PrestigeStat
{
    MaxHealth, StartArmor, WeaponDamage,
    CompanionHealth, CompanionDamage, CompanionRevive,
    SentryHealth, SentryDamage, SentryDamageTaken,

    // No track feeds these yet.
    ReloadSpeed, AdsSpeed, SwapSpeed, FireRate, HipSpread, Recoil, MagSize, ReserveAmmo, AmmoDrop, ArmorPickup,
    Sprint, SprintRecover, Flinch, RegenDelay, BlastResist,
    AirSupportPrice, SquadPrice, SquadSize, SupportDelay, SentryRange, SentryCool,
    ArmorDrop, CompanionArmorShare,
    BodyDamage, HeadshotDamage, EquipDamage, FragCarry, ClaymoreCarry, C4Carry,
    MaxArmor, ArmorRegen, ArmorWear, GunKillResist, EmergencyArmor,
    SelfRevive, ReviveSpeed, BleedoutTime,
    Cash, AmmoPrice, CompanionCashShare,
    Troops, Sentry, SentryCount, SentryRepair,
}
