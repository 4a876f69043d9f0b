using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// Each boss against a squad that plays with its head and against one that doesn't: the first has to win within two to five minutes, the second
/// to lose, and he has to show all he can do. <c>./bench bosses Warlord</c> fights one of them.
/// </summary>
public sealed class BossesBench : Bench
{
    /// <summary>Fights of each squad, and how many of them may end the other way.</summary>
    private const int Seeds = 8, Lucky = 2;

    private const float Longest = 480f;
    private const float Soon = 120f, Late = 300f;

    /// <summary>Seconds by which the mean of so few fights wanders whenever anything changes that anybody does in them.</summary>
    private const float Wanders = 8f;

    /// <summary>The wave each is fought in, what a player has in his hands and at his side by then, and how many steps his attacks have.</summary>
    private static readonly (EnemyRole Boss, int Wave, string Gun, int Companions, int Steps)[] Fights =
    [
        (EnemyRole.SniperAce,        25,  "Kestrel", 2, 4),
        (EnemyRole.DemolitionChief,  50,  "Osprey",  2, 3),
        (EnemyRole.GunTrio,          50,  "Osprey",  2, 3),
        (EnemyRole.FlameJuggernaut,  50,  "Osprey",  2, 3),
        (EnemyRole.Houndmaster,      75,  "Goshawk", 2, 2),
        (EnemyRole.MercenaryCaptain, 75,  "Goshawk", 2, 3),
        (EnemyRole.PlagueDoctor,     75,  "Goshawk", 2, 4),
        (EnemyRole.SiegeShield,      50,  "Osprey",  2, 3),
        (EnemyRole.MercMedic,        75,  "Goshawk", 2, 4),
        (EnemyRole.MinigunBrute,     75,  "Goshawk", 2, 5),
        (EnemyRole.Warlord,          100, "Mammoth", 3, 3),
        (EnemyRole.ShadowCell,       50,  "Osprey",  2, 7),
        (EnemyRole.ShotgunTwins,     50,  "Osprey",  2, 4),
        (EnemyRole.DroneOperator,    25,  "Kestrel", 2, 4),
        (EnemyRole.AttackHelicopter, 75,  "Goshawk", 2, 6),
        (EnemyRole.DoorGunChopper,   75,  "Goshawk", 3, 4),
        (EnemyRole.RocketHeli,       25,  "Goshawk", 3, 3),
        (EnemyRole.SignalJammerBoss, 25,  "Kestrel", 2, 2),
        (EnemyRole.MortarCommander,  50,  "Osprey",  2, 4),
    ];

    /// <summary>A boss is as tough as his map: the Rocket Heli comes to no easier one.</summary>
    private const string Map = "Zirodidez", RocketHeliMap = "Stillcrane";

    private static readonly CompanionKind[] Squad = [CompanionKind.Wren, CompanionKind.Marksman, CompanionKind.Grenadier];

    public override string Name => "bosses";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        if (Only is null)
        {
            SideBySide.Run(report, Name, Fights.Select(static fight => fight.Boss.ToString()));
            return;
        }

        ContentRoot.AddGame();
        Loop.Begin();
        foreach (var (boss, wave, gun, companions, steps) in Fights)
        {
            if (Only != boss.ToString()) continue;
            HashSet<byte> seen = [];
            var good = Enumerable.Range(1, Seeds).Select(seed => Fight<BossHunter>(boss, wave, gun, seed, Squad[..companions], seen)).ToList();
            var careless = Enumerable.Range(1, Seeds).Select(seed => ComesFromAbove(boss) ? Fight<Gawker>(boss, wave, gun, seed, [], seen) : Fight<ScriptedPlayer>(boss, wave, gun, seed, [], seen)).ToList();
            report.AtLeast($"{boss}: fights won by a good squad", good.Count(fight => fight.Won), "", Seeds - Lucky);
            var until = good.Where(static fight => fight.Won).Select(static fight => fight.Seconds).DefaultIfEmpty().Average();
            report.AtLeast($"{boss}: seconds until then", until, "s", Soon - Wanders);
            report.AtMost($"{boss}: seconds until then", until, "s", Late);
            report.AtMost($"{boss}: fights won by a careless one", careless.Count(fight => fight.Won), "", Lucky);
            report.AtLeast($"{boss}: steps seen of his attacks", seen.Count(step => step != 0), "", steps);
        }
    }

    /// <summary>A roof is all that one needs against it, so whoever is careless stands in the open.</summary>
    private static bool ComesFromAbove(EnemyRole boss) => Bosses2.IsHeli(boss) || boss == EnemyRole.MortarCommander;

    private static (bool Won, float Seconds) Fight<TPlayer>(EnemyRole role, int wave, string gun, int seed, CompanionKind[] squad, HashSet<byte> seen)
        where TPlayer : ScriptedPlayer, new()
    {
        if (Clock.Frame > 0) Loop.Begin();
        Dice.Rules.Seed(seed);
        Dice.Effects.Seed(seed + 1);
        GameSession.SquadInstead = squad;
        Scenes.LoadNow(role == EnemyRole.RocketHeli ? RocketHeliMap : Map);
        Loop.StepFor(0.3f, 1f / 30f);
        var player = PlayerCombat.Local!;
        player.AddWeapon(Array.Find(GameAssets.I!.weapons, one => one.Name == gun)!, equip: true);
        player.health!.AddArmor(250f, 250f);
        player.Object.Add<TPlayer>().HasCredit = true;
        var director = WaveDirector.I!;
        director.StartWave(wave, new WaveDef { name = $"{role}", modifier = WaveModifier.Boss, pushes = [new PushDef { groups = [new GroupDef(role, 1, SpawnTactic.Assault)] }] });
        // One that flies away hasn't been beaten.
        var (came, taken, health, fell) = (-1d, 0f, 0f, false);
        player.health.Damaged.ListenAlways(hit => taken += hit.amount);
        EnemyAI.AnyKilled.ListenAlways(Note);
        var began = Clock.PreciseTime;
        while (director.Phase == WavePhase.Active && !GameSession.I!.IsGameOver && Clock.PreciseTime - began < Longest)
        {
            Loop.StepFor(0.25f, 1f / 30f);
            foreach (var boss in BossMove.All) seen.Add(boss.Phase);
            if (came < 0d && BossMove.All.Count > 0) (came, health) = (Clock.PreciseTime, BossMove.All[0].Enemy.Health!.max);
        }

        EnemyAI.AnyKilled.Forget(Note);
        var (won, seconds) = (!GameSession.I!.IsGameOver && director.Phase != WavePhase.Active && fell, (float)(Clock.PreciseTime - came));
        var left = BossMove.All.Count > 0 ? BossMove.All[0].Enemy.Health!.Fraction : 0f;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"  {role}, {(squad.Length > 0 ? "good" : "careless")} squad, {seed}: {(won ? "won" : GameSession.I.IsGameOver ? "lost" : "still fights")} after {seconds:0} s, {taken:0} damage taken, {left:P0} of {health:0} left"));
        return (won, seconds);

        void Note(EnemyAI enemy, DamageInfo hit) => fell |= enemy.IsBoss;
    }
}
