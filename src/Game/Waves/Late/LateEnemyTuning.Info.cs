namespace Quellor;

/// <summary>What players should know of a kind of late enemy.</summary>
/// <param name="role">Null for a kind that isn't known by its role alone.</param>
/// <param name="job">What it does, in 36 characters; so is how to beat it.</param>
/// <param name="warning">How it is recognised.</param>
public sealed record LateEnemyInfo(string id, EnemyRole? role, int fromWave, string name, string plural, string job, string counter, string warning);

// The cards of late enemies.
public static partial class LateEnemyTuning
{
    private const int LongestLine = 36;

    public static LateEnemyInfo[] Info { get; } =
    [
        //  id         role                   from name               plural                what it does                         how to beat it                         how it is recognised
        new("elite",    EnemyRole.Standard,   30, "Elite operator",   "Elite operators",    "Tougher soldier",                   "Headshots",                           "Helmet with a night-vision mount, plate carrier, knee pads"),
        new("medic",    EnemyRole.Medic,      44, "Medic",            "Medics",             "Revives downed enemies",            "Kill it first",                       "Big square pack with a pale band and a rolled stretcher; he kneels at the wounded man"),
        new("jammer",   EnemyRole.Jammer,     41, "Signal jammer",    "Signal jammers",     "Kills minimap, blinds sentries 15 m", "Hunt it down",                      "Backpack with tall antennas; static on the minimap; sparks on the sentry"),
        new("leader",   EnemyRole.Leader,     32, "Squad leader",     "Squad leaders",      "Red smoke, then an air strike",     "Leave the smoke or get under a roof", "Red smoke where the strike will land, then a falling whistle"),
        new("sentinel", null,                 65, "Sentinel",         "Sentinels",          "Minigun heavy",                     "Explosives or shots to the back",     "Spin-up whine, then sustained fire"),
        new("guncrew",  null,                 70, "Heavy gun crew",   "Heavy gun crews",    "Sets up a shielded machine gun",    "Kill them early, flank or explosives", "Tripod clank, bright tracers"),
        new("helidrop", null,                 75, "Helicopter squad", "Helicopter squads",  "Ropes a squad near you",            "Pre-aim the rope point",              "Rotor sound, smoke marker at the rope point"),
        new("mortar",   EnemyRole.MortarCrew, 30, "Mortar team",      "Mortar teams",       "Shells open ground",                "Exit red zone, get a roof, kill crew", "Red zone on the ground, tube thump, falling whistle"),
    ];

    /// <summary>One line for each card that is incomplete or too long.</summary>
    public static List<string> Validate()
    {
        var faults = new List<string>();
        foreach (var info in Info)
        {
            if (info.id.Length == 0 || info.name.Length == 0 || info.job.Length == 0 || info.counter.Length == 0) faults.Add($"info row '{info.id}' is incomplete");
            if (info.job.Length > LongestLine) faults.Add($"info '{info.id}': job line over {LongestLine} characters");
            if (info.counter.Length > LongestLine) faults.Add($"info '{info.id}': counter line over {LongestLine} characters");
        }

        return faults;
    }
}
