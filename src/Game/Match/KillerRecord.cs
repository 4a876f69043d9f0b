namespace Quellor;

/// <summary>In what way a player was brought down.</summary>
public enum DeathCause
{
    None, Gunfire, AimedShot, Melee, ShieldBash, Stomp, DroneDive, Grenade, SapperCharge, Gas, GunRun, GunshipCrash, Blast, Fall, RocketSalvo, MilitiaSniper,
}

/// <summary>What hit the player.</summary>
/// <param name="role">Null when it was no enemy.</param>
/// <param name="downed">It brought the player down; otherwise it killed at once, or was just the latest.</param>
public readonly record struct KillerRecord(DeathCause cause, EnemyRole? role, string enemyName, bool downed)
{
    public bool Valid => cause != DeathCause.None;
}
