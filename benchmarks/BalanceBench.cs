using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// How far three kinds of players get on each map, who ends their runs, and where they have nothing to do: the tables in docs/balance.md.
/// Name a map to play there alone, one of the players to see him alone, and how many matches: <c>./bench balance Redline master 2</c>.
/// <c>./bench balance Redline master 2 90</c> begins behind a checkpoint, with what one gets there.
/// </summary>
public sealed class BalanceBench : Bench
{
    private const int MasterRank = 100;

    /// <summary>Seconds without a shot or a hit after which a player asks himself where they are.</summary>
    private const float Dull = 25f;

    private const int Stuck = 200;

    /// <summary>Of each player.</summary>
    private int _matches = 5;

    /// <summary>The checkpoint behind which they begin; 0 for wave 1.</summary>
    private int _card;

    public override string Name => "balance";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var wanted = Only?.Split(' ') ?? [];
        if (wanted.Length == 0)
        {
            SideBySide.Run(report, Name, MapCatalog.Available().Select(static map => map.sceneName));
            return;
        }

        Console.WriteLine("| map | player | wave reached | first down in wave | downs a run | seconds a wave | of them dull | damage taken a wave | earned a wave | left in the end | kills of the squad | who hurts him | who brings him down |");
        Console.WriteLine("|---|---|---|---|---|---|---|---|---|---|---|---|---|");
        if (wanted is [_, _, var matches, ..]) _matches = int.Parse(matches, CultureInfo.InvariantCulture);
        if (wanted is [_, _, _, var card]) _card = int.Parse(card, CultureInfo.InvariantCulture);
        foreach (var map in MapCatalog.Available())
        {
            if (map.sceneName != wanted[0]) continue;
            Meet<ScriptedPlayer>("beginner", 30, map.unlockRank, static _ => { });
            Meet<CarefulPlayer>("steady", 60, map.unlockRank, static _ => { });
            Meet<CarefulPlayer>("master", ClimbTuning.FinalWave, MasterRank, static hand => (hand.Error, hand.Reaction, hand.LooksEvery) = (0.35f, 0.2f, 0.15f));

            void Meet<TPlayer>(string player, int lastWave, int rank, Action<ScriptedPlayer> skill) where TPlayer : ScriptedPlayer, new()
            {
                if (wanted is not [_, var only, ..] || only == player) report.TableRow(Play<TPlayer>(map, player, lastWave, rank, skill));
            }
        }
    }

    /// <param name="rank">Decides whom he brings along, what he may buy, and how many points of prestige he has spent.</param>
    private string Play<TPlayer>(MapInfo map, string name, int lastWave, int rank, Action<ScriptedPlayer> skill) where TPlayer : ScriptedPlayer, new()
    {
        Dictionary<string, float> hurt = [], downed = [];
        var (player, shots) = ((ScriptedPlayer?)null, 0);
        var (dull, since, trials) = (0f, 0f, new List<Trial>());
        var (downs, squadKills, left, firstDowns) = (0, 0, 0, new List<int>());
        for (var seed = 1; seed <= _matches; seed++)
        {
            Loop.Begin();
            Profile.AddXP(Profile.XpForRank(rank) - Profile.XP);
            PrestigeWeb.AutoSpend();
            CompanionKind[] squad = [.. CompanionRoster.Slots().Where(static slot => slot.Comes).Select(static slot => slot.kind)];
            var firstDown = 0;
            trials.Add(Trial.Play<TPlayer>(map.sceneName, seed, lastWave, longest: 12_000f, prepare: Listen, eachSecond: Look, squad: squad, card: _card));
            firstDowns.Add(firstDown > 0 ? firstDown : trials[^1].Wave);
            squadKills += SquadTally.CompanionKills;
            left += PlayerCombat.Local.Live()?.wallet.Live()?.Money ?? 0;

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
                health.Downed.Listen(hand, hit =>
                {
                    Note(downed, hit, 1f);
                    downs++;
                    if (firstDown == 0) firstDown = WaveDirector.I!.CurrentWave;
                });
                (player, shots) = (hand, 0);
            }
        }

        return string.Create(CultureInfo.InvariantCulture,
            $"| {map.displayName} | {name} | {Middle(trials.Select(static trial => trial.Wave))} | {Middle(firstDowns)} | {(float)downs / _matches:0.0} | {trials.Average(Each(static trial => trial.Seconds)):0} | {dull / trials.Sum(Played):0} | {trials.Average(Each(static trial => trial.DamageTaken)):0} | ${trials.Average(Each(static trial => trial.Earned)):0} | ${left / _matches} | {100 * squadKills / Math.Max(1, trials.Sum(static trial => trial.Kills))} % | {Most(hurt)} | {Most(downed)} |");

        void Look()
        {
            if (WaveDirector.I!.Phase != WavePhase.Active || player!.Shots != shots) since = Clock.Time;
            else if (Clock.Time - since > Dull) dull++;
            if (shots == player!.Shots && (int)(Clock.Time - since) == Stuck)
                foreach (var enemy in EnemyAI.Alive) Console.WriteLine($"Nothing for {Stuck} s, {map.sceneName}, wave {WaveDirector.I!.CurrentWave}: {enemy.ServerStallDiag(null, PlayerCombat.Local!.Object.Get<Combatant>())}");
            shots = player.Shots;
        }
    }

    private static string Middle(IEnumerable<int> waves)
    {
        var sorted = waves.Order().ToList();
        return $"{sorted[sorted.Count / 2]} ({sorted[0]} to {sorted[^1]})";
    }

    private int Played(Trial trial) => CheckpointRules.Credited(trial.Wave, CheckpointRules.StartWave(_card));

    private Func<Trial, double> Each(Func<Trial, float> what) => trial => what(trial) / Played(trial);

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
