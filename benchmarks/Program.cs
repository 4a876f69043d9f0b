using Quellor.Benchmarks;

// Started by a benchmark, to be killed.
if (args is [SavesLife.Argument, var folder, var seed])
{
    SavesLife.Live(folder, int.Parse(seed, System.Globalization.CultureInfo.InvariantCulture));
    return 0;
}

// Benchmarks run alone: two at a time would measure each other.
using var turn = new Mutex(false, "quellor-bench");
try
{
    turn.WaitOne();
}
catch (AbandonedMutexException)
{
    // The one before us was stopped; the turn is ours all the same.
}

var wanted = args.FirstOrDefault();
var benches = typeof(Bench).Assembly.GetTypes()
    .Where(type => type.IsSubclassOf(typeof(Bench)) && !type.IsAbstract)
    .Select(type => (Bench)Activator.CreateInstance(type)!)
    .OrderBy(bench => bench.Name)
    .ToList();
var chosen = benches.Where(bench => wanted is null || bench.Name == wanted).ToList();
if (chosen.Count == 0)
{
    Console.Error.WriteLine($"There is no benchmark \"{wanted}\". There are: {string.Join(", ", benches.Select(bench => bench.Name))}.");
    return 2;
}

var anyShort = false;
foreach (var bench in chosen)
{
    var report = new Report(bench.Name);
    bench.Only = args.ElementAtOrDefault(1);
    bench.Run(report);
    anyShort |= report.Short;
}

return anyShort ? 1 : 0;
