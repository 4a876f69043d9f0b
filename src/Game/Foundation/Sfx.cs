namespace Quellor;

/// <summary>The sounds that the game asks for by what they mean. Each has a recording, and a plain synthesised voice should that be missing.</summary>
public enum Sfx
{
    HitMarker, HeadshotMarker, KillMarker,
    DryFire, MagOut, MagIn, BoltRack, ShellIn, WeaponSwap,
    Footstep, Land, Hurt,
    Buy, Deny, WaveStart, WaveEnd, Pickup, Downed, ReviveDone,
    Explosion, Beep, EnemyShot, HeavyShot,
    Ricochet, FleshHit, ArmorHit,
    UiClick, UiConfirm, UiBack,
    ShieldHit, BodyFall, Breath, Debris, Casing, GrenadeBounce,
}

/// <summary>What is heard of a gun's mechanism.</summary>
public enum GunMech { MagOut, MagIn, Bolt, ShellIn, DryFire }
