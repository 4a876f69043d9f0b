namespace Quellor;

/// <summary>The teams that players can call in. The numbers travel.</summary>
public enum TeamKind : byte { Rifle, Shield, Support }

/// <summary>What each soldier of a support team is there for.</summary>
public enum SupportRole : byte { Assault, Medic, AntiAir }
