namespace Quellor;

/// <summary>The side of a body or of an attacker.</summary>
public enum Team
{
    /// <summary>Takes damage from everyone and is never protected by the same-side rule.</summary>
    Neutral,

    /// <summary>Players, companions, allied squads and what they built.</summary>
    Players,

    Enemies,
}

public enum DamageKind { Bullet, Explosion, Melee, Fall }

/// <summary>Makes new damage of the damage of a hit so far.</summary>
public delegate float HitRule(Health body, DamageInfo hit, float damage);

/// <summary>One hit, from whatever source, as it travels into <see cref="Health.ApplyDamage"/> and out to all who listen.</summary>
public struct DamageInfo
{
    /// <summary>Raw damage, before the target's own scaling.</summary>
    public float amount;

    /// <summary>What that scaling has left of it, before armour. Whoever hears of the hit knows it.</summary>
    public float worth;

    /// <summary>What the body has lost by it, armour included. Only the host knows it.</summary>
    public float taken;

    /// <summary>It has struck somebody who was down already. Whoever hears of the hit knows it.</summary>
    public bool onGround;

    public Vector3 point;

    /// <summary>From the source towards the target; length 1 or zero.</summary>
    public Vector3 direction;

    /// <summary>Who is credited with the hit.</summary>
    public SceneObject? attacker;

    /// <summary>Where the damage came from: the shot's origin, the blast's centre.</summary>
    public Vector3 origin;

    public Team attackerTeam;
    public bool headshot;
    public DamageKind kind;

    /// <summary>The gun that fired; null for other sources.</summary>
    public WeaponData? weapon;
}
