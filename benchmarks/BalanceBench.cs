using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// How far three kinds of players get on each map, who ends their runs, and where they have nothing to do: the tables in docs/balance.md.
/// Name a map to play there alone.
/// </summary>
public sealed class BalanceBench : Bench
{
    private const int Runs = 5, MasterRank = 80;

    /// <summary>Seconds without a shot or a hit after which a player asks himself where they are.</summary>
    private const float Dull = 25f;

    private const int Stuck = 200;

    private static readonly PrestigeTrack[] MasterTracks = [PrestigeTrack.PlayerHealth, PrestigeTrack.PlayerArmor, PrestigeTrack.WeaponDamage, PrestigeTrack.SquadHealth, PrestigeTrack.SquadDamage];

    private static readonly CompanionKind[] First = [CompanionKind.Grenadier], Full = [CompanionKind.Grenadier, CompanionKind.Shield, CompanionKind.Marksman];

    public override string Name => "balance";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        Console.WriteLine("| map | player | wave reached | seconds a wave | of them dull | damage taken a wave | earned a wave | who hurts him | who brings him down |");
        Console.WriteLine("|---|---|---|---|---|---|---|---|---|");
        foreach (var map in MapCatalog.Available())
        {
            if (Only is not null && map.sceneName != Only) continue;
            Play<ScriptedPlayer>(map, "beginner", 30, First, static _ => { });
            Play<CarefulPlayer>(map, "steady", 60, First, static _ => { });
            Play<CarefulPlayer>(map, "master", ClimbTuning.FinalWave, Full, static hand => (hand.Error, hand.Reaction, hand.LooksEvery) = (0.35f, 0.2f, 0.15f));
        }
    }

    private static void Play<TPlayer>(MapInfo map, string name, int lastWave, CompanionKind[] squad, Action<ScriptedPlayer> skill) where TPlayer : ScriptedPlayer, new()
    {
        Dictionary<string, float> hurt = [], downed = [];
        var (player, shots) = ((ScriptedPlayer?)null, 0);
        var (dull, since, trials) = (0f, 0f, new List<Trial>());
        for (var seed = 1; seed <= Runs; seed++)
        {
            Loop.Begin();
            if (squad.Length > 1)
            {
                Profile.AddXP(Profile.XpForRank(MasterRank) - Profile.XP);
                foreach (var track in MasterTracks) PrestigeWeb.BuyTo(track, 2);
            }

            trials.Add(Trial.Play<TPlayer>(map.sceneName, seed, lastWave, longest: 12_000f, prepare: Listen, eachSecond: Look, squad: squad));
        }

        var waves = trials.Select(static trial => trial.Wave).Order().ToList();
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"| {map.displayName} | {name} | {waves[Runs / 2]} ({waves[0]} to {waves[^1]}) | {trials.Average(Each(static trial => trial.Seconds)):0} | {dull / trials.Sum(static trial => trial.Wave):0} | {trials.Average(Each(static trial => trial.DamageTaken)):0} | ${trials.Average(Each(static trial => trial.Earned)):0} | {Most(hurt)} | {Most(downed)} |"));

        void Listen(ScriptedPlayer hand)
        {
            skill(hand);
            since = Clock.Time;
            var health = hand.Object.Get<Health>()!;
            health.Damaged.Listen(hand, hit =>
            {
                Note(hurt, hit, hit.amount);
                since = Clock.Time;
            });
            health.Downed.Listen(hand, hit => Note(downed, hit, 1f));
            (player, shots) = (hand, 0);
        }

        void Look()
        {
            if (WaveDirector.I!.Phase != WavePhase.Active || player!.Shots != shots) since = Clock.Time;
            else if (Clock.Time - since > Dull) dull++;
            if (shots == player!.Shots && (int)(Clock.Time - since) == Stuck)
                foreach (var enemy in EnemyAI.Alive) Console.WriteLine($"Nothing for {Stuck} s, {map.sceneName}, wave {WaveDirector.I!.CurrentWave}: {enemy.ServerStallDiag(null, PlayerCombat.Local!.Object.Get<Combatant>())}");
            shots = player.Shots;
        }
    }

    private static Func<Trial, double> Each(Func<Trial, float> what) => trial => what(trial) / trial.Wave;

    private static void Note(Dictionary<string, float> book, DamageInfo hit, float much)
    {
        var who = hit.attacker.Live()?.Get<EnemyAI>()?.Archetype?.displayName ?? $"{hit.kind}".ToLowerInvariant();
        if (hit.kind is DamageKind.Explosion or DamageKind.Melee && hit.attacker.Exists()) who += hit.kind == DamageKind.Explosion ? " (blast)" : " (blow)";
        book[who] = book.GetValueOrDefault(who) + much;
    }

    private static string Most(Dictionary<string, float> book)
    {
        var all = Math.Max(1f, book.Values.Sum());
        return string.Join(", ", book.OrderByDescending(static pair => pair.Value).Take(4).Select(pair => string.Create(CultureInfo.InvariantCulture, $"{pair.Key} {100f * pair.Value / all:0} %")));
    }
}
