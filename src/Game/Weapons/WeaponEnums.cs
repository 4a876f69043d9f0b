namespace Quellor;

public enum WeaponClass { Sidearm, SMG, Rifle, Shotgun, Marksman, LMG }

/// <summary>The shelves of the armory: classes, with automatic sidearms apart.</summary>
public enum WeaponCategory { Handgun, MachinePistol, SMG, Rifle, Shotgun, Marksman, LMG }

/// <summary>What a map's reward gun does that no ordinary gun can.</summary>
public enum RewardGunMech : byte
{
    None, Akimbo, Magnum, Crossbow, GrenadeLauncher, DrumShotgun, Thermal, LockOn, Minigun, Flamethrower, RailLance, AkimboIncendiary, DrumSmgAP,
}

/// <summary>Special rounds loaded on top of the ordinary ones.</summary>
public enum RoundsKind : byte { None, ArmorPiercing, Incendiary }

public enum AttachmentSlot { Optic, Muzzle, Underbarrel, Magazine }

public enum AttachmentStat { AdsTime, AdsSpread, HipSpread, RecoilV, RecoilH, Noise, Report, Mag, Reload }

/// <summary>Bit n of an attachment mask stands for value n.</summary>
public enum Attachment { None, RedDot, Scope, Suppressor, Foregrip, Laser, ExtendedMag, Holo, Compensator, LongScope, Launcher, Shotgun }
