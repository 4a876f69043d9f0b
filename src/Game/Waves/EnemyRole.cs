namespace Quellor;

/// <summary>
/// The enemy kinds: 19 regular roles, the bosses of the first roster, then the second. The numbers travel over the net and into saves.
/// Which roles are bosses is decided by <see cref="BossDefs.IsBoss"/>, never by the number alone.
/// </summary>
public enum EnemyRole
{
    Standard, Rusher, Flanker, Marksman, Armored, Heavy, Hornet, Sapper, Censer, Bastion, Kite, Hound, Observer, Shroud, Medic, Jammer,
    Leader, MortarCrew, GunCrew,

    SniperAce, DemolitionChief, MacheteBerserker, FlameJuggernaut, Houndmaster, MercenaryCaptain, Warlord, GunTrio,

    PlagueDoctor, SiegeShield, ShadowCell, MercMedic, MinigunBrute, ShotgunTwins, DroneOperator, AttackHelicopter, DoorGunChopper,
    RocketHeli, SignalJammerBoss, MortarCommander, CombatMedic, ShotgunTwinB,
}

/// <summary>A sub-kind of a role. Travels in seven bits.</summary>
public enum EnemyVariant : byte
{
    None,

    /// <summary>A hound that carries a bomb.</summary>
    Bomb,

    /// <summary>A heavy with explosive rounds.</summary>
    Explosive,

    /// <summary>A sapper that lays mines.</summary>
    Mines,

    Operator,
    Sentinel,

    /// <summary>A drone that carries a bomb.</summary>
    Bomber,

    RocketKite,
    Militia,

    /// <summary>A riot shield in the colours of the warlord whom he guards.</summary>
    Guard,
}

/// <summary>What sets a whole wave apart.</summary>
public enum WaveModifier : byte { None, Rush, ArmoredColumn, EliteHunt, Swarm, Haze, MiniBoss, Boss, Pack }

/// <summary>How the members of a group enter the field; the wave director picks their gates by it.</summary>
public enum SpawnTactic : byte { Assault, Flank, Overwatch, Rush, Escort, HeliDrop, Pit }
