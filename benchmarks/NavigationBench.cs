using System.Diagnostics;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Soldiers wander through generated towns; then what building the mesh and asking it costs.</summary>
public sealed class NavigationBench : Bench
{
    private const int Soldiers = 40;
    private const int Towns = 10;
    private const float Minutes = 4f;

    public override string Name => "navigation";

    public override void Run(Report report)
    {
        Wander(report);
    }

    private static void Load(int seed)
    {
        Loop.Begin();
        Scenes.Define("Town", () => new Town(seed));
        Scenes.LoadNow("Town");
    }

    private static void Wander(Report report)
    {
        int stuck = 0, arrivals = 0;
        float longest = 0f, walked = 0f;
        for (var seed = 1; seed <= Towns; seed++)
        {
            Load(seed);
            var start = Stopwatch.GetTimestamp();
            var soldiers = Wanderer.Spawn(Soldiers, seed);
            Loop.StepFor(Minutes * 60f, 1f / 30f);
            foreach (var soldier in soldiers)
            {
                stuck += soldier.TimesStuck;
                arrivals += soldier.Arrivals;
                walked += soldier.Walked;
                longest = Math.Max(longest, soldier.LongestStuck);
                if (soldier.TimesStuck > 0) Console.WriteLine($"  town {seed}: {soldier.TimesStuck} {soldier.LongestStuck} at {soldier.Transform.Position} -> {soldier.Agent.Destination} {soldier.Agent.PathStatus}");
            }
            Console.WriteLine($"town {seed} {Stopwatch.GetElapsedTime(start).TotalSeconds}");
        }

        report.AtMost("soldiers that got stuck", stuck, "times", 2);
        report.AtMost("longest time until free again", longest, "s", 2);
        report.Row("arrivals", arrivals, "");
        report.Row("walked", walked / 1000f, "km");
    }

    private sealed class Town(int seed) : SceneDefinition
    {
        public override string Name => "Town";

        public override void Build()
        {
            new RandomTown(seed).Build();
            new SceneObject("Navigation").Add<NavigationSurface>();
        }
    }
}
