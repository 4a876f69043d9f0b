namespace Quellor;

/// <summary>Whom points make stronger. Three tracks belong to each.</summary>
public enum PrestigePath { Player, Squad, Sentry }

/// <summary>What points are spent on. The numbers are saved and travel.</summary>
public enum PrestigeTrack { PlayerHealth, PlayerArmor, WeaponDamage, SquadHealth, SquadDamage, SquadRevive, SentryHealth, SentryDamage, SentryArmor }

/// <summary>One of the marks on a track's bar: reached, the next to reach with the next point, one after that, or closed at this level.</summary>
public enum PrestigeMedal { Lit, Next, Later, Locked }
