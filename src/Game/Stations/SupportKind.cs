namespace Quellor;

/// <summary>What the support station sells. The numbers are sent between peers.</summary>
public enum SupportKind { Sentry, AirStrike, CarePackage, GuidedMissile, RiotShield, RocketLauncher, GrenadeSentry, RifleTeam, ShieldTeam, SentryArmor, SupportTeam }
