using static Quellor.ArrivalRule;

namespace Quellor;

/// <summary>When it is told that somebody of a kind has come.</summary>
public enum ArrivalRule : byte { Never, FirstInRun, Every }

/// <summary>What a player is told of a kind of enemy when it first turns up: who that is, what it does, and how to beat it.</summary>
/// <param name="kicker">Stands above the name.</param>
/// <param name="size">Metres that a picture of it has to hold.</param>
public sealed record EnemyIntel(string id, string name, string kicker, string job, ArrivalRule announce = Never, float size = 1.9f)
{
    public const string NewContact = "NEW CONTACT";

    private const string Heavy = "HEAVY ASSAULT", Air = "AIR THREAT", Boss = "BOSS";

    private static EnemyIntel[]? _all;

    /// <summary>How to beat it; may be empty.</summary>
    public string counter { get; init; } = "";

    /// <summary>Worth a picture of its own the first time.</summary>
    public bool intro { get; init; } = true;

    public bool silent { get; init; }

    /// <summary>It is shown in the air.</summary>
    public bool air { get; init; }

    public static IReadOnlyList<EnemyIntel> All => _all ??= [.. Table, .. Late(), .. BossDefs.All.Concat(Bosses2.Rows).Select(OfBoss)];

    /// <summary>Its coming is news.</summary>
    public bool IsArrival => announce != Never;

    public string NoticeLine => counter.Length == 0 ? job : $"{job} · {counter}";

    private static EnemyIntel[] Table =>
    [
        //  id                  name               kicker      what it does                        announced   size
        new("raider",           "Raider",          NewContact, "Fires in bursts from cover") { intro = false },
        new("breacher",         "Breacher",        NewContact, "Rushes you with a shotgun"),
        new("stalker",          "Stalker",         NewContact, "Flanks by side routes"),
        new("spotter",          "Spotter",         NewContact, "Laser, then an aimed shot"),
        new("warden",           "Warden",          NewContact, "Armored, fires on the move"),
        new("bulwark",          "Bulwark",         Heavy,      "Slow armored gunner",              FirstInRun, 2.4f),
        new("bulwark.launcher", "Launcher heavy",  Heavy,      "Fires grenade volleys",            FirstInRun, 2.4f),
        new("hornet",           "Hornet",          NewContact, "Drone that dives where you stand", Never,      0.8f) { silent = true, air = true },
        new("sapper",           "Sapper",          NewContact, "Mines doors and armories"),
        new("sapper.mines",     "Mine layer",      NewContact, "Mines doors and armories"),
        new("censer",           "Censer",          NewContact, "Gasses anyone standing still"),
        new("bastion",          "Bastion",         NewContact, "Front shield, slow to turn"),
        new("gunship",          "Gunship",         Air,        "Searchlight, then a gun run",      FirstInRun, 5f) { air = true },
        new("gunship.rocket",   "Rocket gunship",  Air,        "Rocket salvos on red rings",       FirstInRun, 5f) { air = true },
        new("gunship.militia",  "Militia chopper", Air,        "Gunfire from the open doors",      FirstInRun, 5f) { air = true },
        new("hound",            "Hound",           NewContact, "Crouches, then lunges",            Never,      0.8f),
        new("hound.bomb",       "Bomb dog",        NewContact, "Pack blows 3 s after it dies",     Never,      0.8f),
        new("observer",         "Observer",        NewContact, "Calls mortars on what it sees"),
        new("shroud",           "Shroud",          NewContact, "Smoke, then a flashbang"),
    ];

    public static EnemyIntel? Find(string? id) => string.IsNullOrEmpty(id) ? null : All.FirstOrDefault(card => card.id == id);

    public static EnemyIntel? For(EnemyRole role, EnemyVariant variant) => Find(IdOf(role, variant));

    public static string? IdOf(EnemyRole role, EnemyVariant variant) => variant == EnemyVariant.Operator ? "elite" : role switch
    {
        EnemyRole.Standard => "raider",
        EnemyRole.Rusher => "breacher",
        EnemyRole.Flanker => "stalker",
        EnemyRole.Marksman => "spotter",
        EnemyRole.Armored => "warden",
        EnemyRole.Heavy => variant switch { EnemyVariant.Explosive => "bulwark.launcher", EnemyVariant.Sentinel => "sentinel", _ => "bulwark" },
        EnemyRole.Hornet => "hornet",
        EnemyRole.Sapper => variant == EnemyVariant.Mines ? "sapper.mines" : "sapper",
        EnemyRole.Censer => "censer",
        EnemyRole.Bastion => "bastion",
        EnemyRole.Kite => variant switch { EnemyVariant.RocketKite => "gunship.rocket", EnemyVariant.Militia => "gunship.militia", _ => "gunship" },
        EnemyRole.Hound => variant == EnemyVariant.Bomb ? "hound.bomb" : "hound",
        EnemyRole.Observer => "observer",
        EnemyRole.Shroud => "shroud",
        EnemyRole.Medic => "medic",
        EnemyRole.Jammer => "jammer",
        EnemyRole.Leader => "leader",
        EnemyRole.MortarCrew => "mortar",
        EnemyRole.GunCrew => "guncrew",
        _ => BossDefs.For(role)?.id,
    };

    /// <summary>Whoever comes late in a run has his words in the late table.</summary>
    private static IEnumerable<EnemyIntel> Late() => LateEnemyTuning.Info.Select(static info =>
    {
        var (kicker, announce, size) = info.id switch
        {
            "sentinel" => (Heavy, Every, 2.4f),
            "guncrew" => ("GUN CREW", Every, 2.2f),
            "helidrop" => ("AIR DROP", Never, 5f),
            _ => (NewContact, Never, 1.9f),
        };
        return new EnemyIntel(info.id, info.name, kicker, info.job, announce, size) { counter = info.counter, air = info.id == "helidrop" };
    });

    private static EnemyIntel OfBoss(BossDef boss) =>
        new(boss.id, boss.name, Boss, boss.job, Every, boss.introSize) { counter = boss.counter, air = Bosses2.IsHeli(boss.role) };
}
