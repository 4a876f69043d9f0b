/*
 * Prints the wave plan of each map as Markdown tables and counts broken rules. Run first collects
 * the faults that hold for the game as a whole, then makes each map in turn the supposed one,
 * times its planning, prints its waves and validates what depends on it. Print scales each wave to
 * the squads in Squads and names its groups through NameOf. PrintBosses follows with one table
 * across the maps, and the faults come last, where the report allows none.
 */
using System.Diagnostics;
using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>The hundred waves of each map as a table: what they are called, who comes for each size of squad, and what is new. And whether they keep their rules.</summary>
public sealed class WavesBench : Bench
{
    /// <summary>
    /// Each entry becomes a column of the wave table, in this order. The header, its rule and the
    /// rows are all built from this list, so a new squad needs only a new entry.
    /// </summary>
    private static readonly (string Name, SquadTuning Row)[] Squads =
    [
        ("alone", SquadTuning.For(1, 0)), ("+1", SquadTuning.For(1, 1)), ("+2", SquadTuning.For(1, 2)), ("+3", SquadTuning.For(1, 3)), ("two", SquadTuning.For(2, 0)),
    ];

    public override string Name => "waves";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        List<string> faults = [.. ClimbTuning.Validate(), .. BossDefs.Validate(), .. BossSchedule.Validate(), .. EnemyIntel.Validate()];
        var longest = 0d;
        foreach (var map in MapCatalog.All)
        {
            // Must be set before waves are asked for, since the plan and the three validators
            // below go by the supposed map.
            MapCatalog.Supposed = map;
            var start = Stopwatch.GetTimestamp();
            // Asks for the first wave after the authored ones, so that the time taken is that of
            // planning. Printing first would move that work out of the measurement.
            WaveDefinitions.Get(1 + WaveDefinitions.AuthoredCount);
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Print(map);
            foreach (var fault in (List<string>)[.. WaveThemes.Validate(), .. LateSquads.Validate(), .. AirMix.Validate()]) faults.Add($"{map.id}: {fault}");
        }

        MapCatalog.Supposed = null;
        PrintBosses();
        foreach (var fault in faults) Console.WriteLine(fault);
        report.AtMost("rules broken", faults.Count, "", 0);
        report.Row("planning a map", longest, "ms");
    }

    private static void Print(MapInfo map)
    {
        Console.WriteLine($"\n## {map.displayName}\n");
        Console.WriteLine($"| wave | name | kind | {string.Join(" | ", Squads.Select(squad => squad.Name))} | at once | specials | new |");
        Console.WriteLine($"|---|---|---|{string.Concat(Squads.Select(_ => "---|"))}---|---|---|");
        // Names already seen on this map. It starts empty for each map, so "new" means new there.
        var met = new HashSet<string>();
        for (var wave = 1; wave <= ClimbTuning.FinalWave; wave++)
        {
            var def = WaveDefinitions.Get(wave);
            var groups = def.pushes.SelectMany(push => push.groups).ToList();
            // Each group is scaled by itself and then added up, so rounding happens per group and
            // not on the sum.
            var come = Squads.Select(squad => groups.Sum(group => SquadTuning.ScaleCount(SquadTuning.At(squad.Row, wave), group)));
            var kinds = groups.GroupBy(group => NameOf(wave, group)).ToList();
            // These counts are those of the definition, unscaled, and needn't match any squad's
            // column.
            var specials = kinds.Where(kind => kind.Key is not ("Rifleman" or "Breacher" or "Stalker")).Select(kind => $"{kind.Sum(group => group.count)} {kind.Key}");
            // Add returns true only for a name not yet met, so the query changes the set as it
            // runs. It must be enumerated just once, as the row below does; a second pass would
            // find nothing new.
            var fresh = kinds.Select(kind => kind.Key).Where(met.Add);
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"| {wave} | {def.name} | {WaveDefinitions.ModifierLabel(def.modifier)} | {string.Join(" | ", come)} | {def.maxAliveSolo} | {string.Join(", ", specials)} | {string.Join(", ", fresh)} |"));
        }
    }

    /// <summary>Who leads which wave, all maps at a glance.</summary>
    private static void PrintBosses()
    {
        var waves = Enumerable.Range(1, ClimbTuning.FinalWave).Where(BossSchedule.IsScheduleWave).ToArray();
        Console.WriteLine($"\n## Bosses\n\n| map | {string.Join(" | ", waves)} |\n|---|{string.Concat(waves.Select(_ => "---|"))}");
        foreach (var map in MapCatalog.All)
            Console.WriteLine($"| {map.displayName} | {string.Join(" | ", waves.Select(wave => string.Join(" + ", BossSchedule.RolesAt(map.id, wave).Select(Boss))))} |");

        static string Boss(EnemyRole role) => BossDefs.For(role)!.name + (WaveDirector.Brings(role) ? "" : " (others come instead)");
    }

    /// <summary>As the players know them, also those who only become what they are when they come.</summary>
    private static string NameOf(int wave, GroupDef group)
    {
        // Copies, because the two orders below may change them by reference. The sentinel order
        // gets what the operator order has left.
        var (elite, variant) = (group.elite, group.variant);
        EliteOperators.OperatorOrder(wave, group.role, ref elite, ref variant);
        LateSquads.SentinelOrder(wave, group.role, ref elite, ref variant);
        var card = group.tactic == SpawnTactic.HeliDrop ? "helidrop" : EnemyIntel.IdOf(group.role, variant);
        // The intel name is used only for these three cards. Otherwise the boss name comes first,
        // then the display name of the asset, and at last the role itself, so a name is always
        // found.
        var name = (card is "elite" or "sentinel" or "helidrop" ? EnemyIntel.Find(card)?.name : null) ?? BossDefs.For(group.role)?.name ?? GameAssets.I?.Enemy(group.role)?.displayName ?? $"{group.role}";
        // The suffix makes a kind of its own: a "Rifleman" with mines becomes "Rifleman with
        // mines", which the filter in Print no longer takes for an ordinary one, so it is listed
        // as a special.
        return variant switch
        {
            EnemyVariant.RocketKite => $"{name} with rockets",
            EnemyVariant.Militia => $"{name} with militia",
            EnemyVariant.Bomb or EnemyVariant.Bomber => $"{name} with a bomb",
            EnemyVariant.Mines => $"{name} with mines",
            EnemyVariant.Explosive => $"{name} with a launcher",
            _ => name,
        };
    }
}
