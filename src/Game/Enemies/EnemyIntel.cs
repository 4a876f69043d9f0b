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

    public const string Heavy = "HEAVY ASSAULT", Air = "AIR THREAT";

    private const string Boss = "BOSS";

    private const int LongestLine = 36;

    private static EnemyIntel[]? _all;

    /// <summary>How to beat it; may be empty.</summary>
    public string counter { get; init; } = "";

    /// <summary>Worth a picture of its own the first time.</summary>
    public bool intro { get; init; } = true;

    public bool silent { get; init; }

    /// <summary>All its men of a wave come as one.</summary>
    public bool isCrew { get; init; }

    /// <summary>It is shown in the air.</summary>
    public bool air { get; init; }

    public static IReadOnlyList<EnemyIntel> All => _all ??= [.. Variants, .. Rows, .. BossDefs.All.Concat(Bosses2.Rows).Select(OfBoss)];

    private static IEnumerable<EnemyIntel> Rows => (GameAssets.I?.enemies ?? []).Select(static type => type.intel).OfType<EnemyIntel>();

    /// <summary>Its coming is news.</summary>
    public bool IsArrival => announce != Never;

    public string NoticeLine => counter.Length == 0 ? job : $"{job} · {counter}";

    /// <summary>Those who aren't known by their role alone. All others have their card in their row.</summary>
    private static EnemyIntel[] Variants =>
    [
        //  id                  name                kicker      what it does                   announced   size
        new("bulwark.launcher", "Launcher heavy",   Heavy,      "Fires grenade volleys",       FirstInRun, 2.4f),
        new("sapper.mines",     "Mine layer",       NewContact, "Mines doors and armories"),
        new("gunship.rocket",   "Rocket gunship",   Air,        "Rocket salvos on red rings",  FirstInRun, 5f) { air = true },
        new("gunship.militia",  "Militia chopper",  Air,        "Gunfire from the open doors", FirstInRun, 5f) { air = true },
        new("hound.bomb",       "Bomb dog",         NewContact, "Pack blows 3 s after it dies", Never,     0.8f),
        new("elite",            "Elite operator",   NewContact, "Tougher soldier") { counter = "Headshots" },
        new("sentinel",         "Sentinel",         Heavy,      "Minigun heavy",               Every,      2.4f) { counter = "Explosives or shots to the back" },
        new("helidrop",         "Helicopter squad", "AIR DROP", "Drops a squad near you",      Never,      5f) { counter = "Pre-aim the rope point", air = true },
    ];

    public static EnemyIntel? Find(string? id) => string.IsNullOrEmpty(id) ? null : All.FirstOrDefault(card => card.id == id);

    public static EnemyIntel? For(EnemyRole role, EnemyVariant variant) => Find(IdOf(role, variant));

    public static string? IdOf(EnemyRole role, EnemyVariant variant) => (role, variant) switch
    {
        (_, EnemyVariant.Operator) => "elite",
        (EnemyRole.Heavy, EnemyVariant.Explosive) => "bulwark.launcher",
        (EnemyRole.Heavy, EnemyVariant.Sentinel) => "sentinel",
        (EnemyRole.Sapper, EnemyVariant.Mines) => "sapper.mines",
        (EnemyRole.Kite, EnemyVariant.RocketKite) => "gunship.rocket",
        (EnemyRole.Kite, EnemyVariant.Militia) => "gunship.militia",
        (EnemyRole.Hound, EnemyVariant.Bomb) => "hound.bomb",
        _ => EnemyArchetype.Of(role).intel?.id ?? BossDefs.For(role)?.id,
    };

    /// <summary>One line for each card that says nothing, or too much for its place.</summary>
    public static List<string> Validate() =>
    [
        .. All.Where(static card => card.name.Length == 0 || card.job.Length == 0).Select(static card => $"card '{card.id}' is incomplete"),
        .. All.Where(static card => Math.Max(card.job.Length, card.counter.Length) > LongestLine).Select(static card => $"card '{card.id}': a line over {LongestLine} characters"),
    ];

    private static EnemyIntel OfBoss(BossDef boss) =>
        new(boss.id, boss.name, Boss, boss.job, Every, boss.introSize) { counter = boss.counter, air = Bosses2.IsHeli(boss.role) };
}
