/*
 * Holds a fixed table of boss rows and two lookups keyed by role. Rows is filled once when the
 * class is first used, and For scans it for a role, while IsHeli answers from its own list of
 * roles and never reads the table. The role is the key to search by: the two shotgun twins share
 * one id and one name, so neither of those tells their rows apart.
 */
namespace Quellor;

/// <summary>The second roster: twelve bosses, and two partners who only come with one of them.</summary>
public static class Bosses2
{
    /// <summary>
    /// The same role as the first row of Rows; a change to the head of the table has to be matched
    /// here.
    /// </summary>
    public const EnemyRole FirstRole = EnemyRole.PlagueDoctor;

    /// <summary>
    /// A partner has a row of its own and is tied to its boss by escortRole: MercMedic names
    /// CombatMedic with a count of 1, ShotgunTwins names ShotgunTwinB. ShadowCell names itself with
    /// a count of 2, which together with the first makes its teamSize of 3.
    /// </summary>
    public static IReadOnlyList<BossDef> Rows { get; } =
    [
        //  role                        id                        name                      file               wave health scale intro job
        new(EnemyRole.PlagueDoctor,     "boss2.plaguedoctor",     "The Plague Doctor",      "PlagueDoctor",    75,  1150, 1.2f,  2.3f, "Gas shells, canisters, a fog bank") { escortCount = 2 },
        new(EnemyRole.SiegeShield,      "boss2.siegeshield",      "Siege Shield",           "SiegeShield",     50,  900,  1.12f, 2.5f, "Shield wall + grenade launcher"),
        new(EnemyRole.ShadowCell,       "boss2.shadowcell",       "Shadow Cell",            "ShadowCell",      75,  1260, 1.2f,  2.3f, "Three operators, one health bar") { escortRole = EnemyRole.ShadowCell, escortCount = 2, teamSize = 3 },
        new(EnemyRole.MercMedic,        "boss2.mercmedic",        "The Mercenary",          "MercMedic",       75,  1000, 1.2f,  2.3f, "His medic keeps him standing") { escortRole = EnemyRole.CombatMedic, escortCount = 1 },
        new(EnemyRole.CombatMedic,      "boss2.combatmedic",      "Combat Medic",           "CombatMedic",     75,  420,  1.1f,  2.1f, "Heals him, gets him back up once"),
        new(EnemyRole.MinigunBrute,     "boss2.minigunbrute",     "Minigun Brute",          "MinigunBrute",    75,  1500, 1.32f, 2.9f, "Plants, spins up, chews your cover"),
        new(EnemyRole.ShotgunTwins,     "boss2.shotguntwins",     "Shotgun Twins",          "ShotgunTwins",    75,  950,  1.22f, 2.3f, "Two breachers, from two sides") { escortRole = EnemyRole.ShotgunTwinB, escortCount = 1 },
        new(EnemyRole.ShotgunTwinB,     "boss2.shotguntwins",     "Shotgun Twins",          "ShotgunTwinB",    75,  950,  1.22f, 2.3f, "Two breachers, from two sides"),
        new(EnemyRole.DroneOperator,    "boss2.droneoperator",    "The Drone Operator",     "DroneOperator",   50,  1000, 1.2f,  2.3f, "Launches drones from his rack"),
        new(EnemyRole.AttackHelicopter, "boss2.attackheli",       "Attack Helicopter",      "AttackHeli",      50,  650,  1f,    5f,   "Heavy nose cannon, strafing runs") { headMultiplier = 1f },
        new(EnemyRole.DoorGunChopper,   "boss2.doorgun",          "Door-Gun Chopper",       "DoorGunChopper",  35,  450,  1f,    5f,   "Two door guns, lands troops") { headMultiplier = 1f, jobShared = "Two door guns" },
        new(EnemyRole.RocketHeli,       "boss2.rocketheli",       "Rocket Heli",            "RocketHeli",      25,  550,  1f,    5f,   "Rocket salvos that burn the ground") { headMultiplier = 1f },
        new(EnemyRole.SignalJammerBoss, "boss2.signaljammer",     "The Signal Jammer",      "SignalJammer",    50,  1150, 1.2f,  2.3f, "Jams everything you carry") { escortCount = 3 },
        new(EnemyRole.MortarCommander,  "boss2.mortarcommander",  "The Mortar Commander",   "MortarCommander", 50,  1200, 1.2f,  2.3f, "Calls mortars on your position") { escortCount = 3 },
    ];

    /// <summary>
    /// Walks the rows in order and returns the first with this role. A role outside this roster
    /// gives null, so callers must be ready for it.
    /// </summary>
    public static BossDef? For(EnemyRole role)
    {
        for (var i = 0; i < Rows.Count; i++)
            if (Rows[i].role == role) return Rows[i];
        return null;
    }

    /// <summary>
    /// These are the rows with a headMultiplier of 1 and an intro of 5. A new helicopter row is not
    /// recognised until its role is added here too.
    /// </summary>
    public static bool IsHeli(EnemyRole role) => role is EnemyRole.AttackHelicopter or EnemyRole.DoorGunChopper or EnemyRole.RocketHeli;
}
