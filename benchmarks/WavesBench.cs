using System.Diagnostics;
using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>The hundred waves of each map as a table: what they are called, who comes for each size of squad, and what is new. And whether they keep their rules.</summary>
public sealed class WavesBench : Bench
{
    private static readonly (string Name, SquadTuning Row)[] Squads =
    [
        ("alone", SquadTuning.For(1, 0)), ("+1", SquadTuning.For(1, 1)), ("+2", SquadTuning.For(1, 2)), ("+3", SquadTuning.For(1, 3)), ("two", SquadTuning.For(2, 0)),
    ];

    public override string Name => "waves";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        List<string> faults = [.. ClimbTuning.Validate(), .. BossDefs.Validate(), .. BossSchedule.Validate()];
        var longest = 0d;
        foreach (var map in MapCatalog.All)
        {
            MapCatalog.Supposed = map;
            var start = Stopwatch.GetTimestamp();
            WaveDefinitions.Get(1 + WaveDefinitions.AuthoredCount);
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Print(map);
            foreach (var fault in (List<string>)[.. WaveThemes.Validate(), .. AirMix.Validate(WaveDefinitions.GetNoAir)]) faults.Add($"{map.id}: {fault}");
        }

        MapCatalog.Supposed = null;
        foreach (var fault in faults) Console.WriteLine(fault);
        report.AtMost("rules broken", faults.Count, "", 0);
        report.Row("planning a map", longest, "ms");
    }

    private static void Print(MapInfo map)
    {
        Console.WriteLine($"\n## {map.displayName}\n");
        Console.WriteLine($"| wave | name | {string.Join(" | ", Squads.Select(squad => squad.Name))} | at once | specials | new |");
        Console.WriteLine($"|---|---|{string.Concat(Squads.Select(_ => "---|"))}---|---|---|");
        var met = new HashSet<string>();
        for (var wave = 1; wave <= ClimbTuning.FinalWave; wave++)
        {
            var def = WaveDefinitions.Get(wave);
            var groups = def.pushes.SelectMany(push => push.groups).ToList();
            var come = Squads.Select(squad => groups.Sum(group => SquadTuning.ScaleCount(SquadTuning.At(squad.Row, wave), group)));
            var specials = groups.Where(group => !WaveDefinitions.RankAndFile(group.role)).GroupBy(NameOf).Select(kind => $"{kind.Sum(group => group.count)} {kind.Key}");
            var fresh = groups.Select(NameOf).Distinct().Where(met.Add);
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"| {wave} | {def.name} | {string.Join(" | ", come)} | {def.maxAliveSolo} | {string.Join(", ", specials)} | {string.Join(", ", fresh)} |"));
        }
    }

    private static string NameOf(GroupDef group)
    {
        var name = BossDefs.For(group.role)?.name ?? GameAssets.I?.Enemy(group.role)?.displayName ?? $"{group.role}";
        return group.variant == EnemyVariant.None ? name : $"{name} ({group.variant})";
    }
}
