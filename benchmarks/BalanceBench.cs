using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Fifty matches each of a player who stands still and of one who uses cover, both without a squad: the tables in docs/balance.md.</summary>
public sealed class BalanceBench : Bench
{
    private const int Runs = 50;
    private const int LastWave = 20;

    public override string Name => "balance";

    public override void Run(Report report)
    {
        LoadHooks.AddAssembly(typeof(GameSession).Assembly);
        LoadHooks.AddAssembly(typeof(ContentRoot).Assembly);
        Loop.Begin();
        report.Row("median wave, standing still", Play<ScriptedPlayer>(), "");
        report.Row("median wave, using cover", Play<CarefulPlayer>(), "");
    }

    private static int Play<TPlayer>() where TPlayer : ScriptedPlayer, new()
    {
        var trials = Enumerable.Range(1, Runs).Select(seed => Trial.Play<TPlayer>("Zirodidez", seed, LastWave)).ToList();
        Console.WriteLine("| wave reached | runs | kills | seconds a wave | damage taken a wave | earned |");
        Console.WriteLine("|---|---|---|---|---|---|");
        foreach (var group in trials.GroupBy(trial => trial.Wave).OrderBy(group => group.Key))
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"| {group.Key}{(group.Any(trial => !trial.Fell) ? " (stood)" : "")} | {group.Count()} | {group.Average(trial => trial.Kills):0} | {group.Average(trial => trial.Seconds / trial.Wave):0} | {group.Average(trial => trial.DamageTaken / trial.Wave):0} | ${group.Average(trial => trial.Earned):0} |"));
        return trials.Select(trial => trial.Wave).Order().ElementAt(Runs / 2);
    }
}
