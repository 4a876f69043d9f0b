using Quellor.Benchmarks;

// Started by a benchmark, to be killed.
if (args is [SavesLife.Argument, var folder, var seed])
{
    SavesLife.Live(folder, int.Parse(seed, System.Globalization.CultureInfo.InvariantCulture));
    return 0;
}

if (args is [RewardsLife.Argument, var rewards])
{
    RewardsLife.Live(rewards);
    return 0;
}

if (args is [CloudLife.Argument, var home, var start])
{
    CloudLife.Live(home, int.Parse(start, System.Globalization.CultureInfo.InvariantCulture));
    return 0;
}

if (args is [ServiceProcess.BareArgument, var port])
{
    BareServer.Run(int.Parse(port, System.Globalization.CultureInfo.InvariantCulture));
    return 0;
}

if (args is [OnlineMatch.Argument, var service, var role])
{
    OnlineMatch.Live(int.Parse(service, System.Globalization.CultureInfo.InvariantCulture), role);
    return 0;
}

if (args is [CoopPlayer.Argument, var address, var at, var room, var owner])
{
    CoopPlayer.Live(address, int.Parse(at, System.Globalization.CultureInfo.InvariantCulture), room, owner);
    return 0;
}

if (args is [FirstUses.Argument, var part])
{
    FirstUses.Live(part);
    return 0;
}

var wanted = args.FirstOrDefault();
var benches = typeof(Bench).Assembly.GetTypes()
    .Where(type => type.IsSubclassOf(typeof(Bench)) && !type.IsAbstract)
    .Select(type => (Bench)Activator.CreateInstance(type)!)
    .OrderBy(bench => bench.Name)
    .ToList();
if (args.Contains("--help"))
{
    Console.WriteLine($"There are: {string.Join(", ", benches.Select(bench => bench.Name))}.");
    return 0;
}

if (args.FirstOrDefault(static word => word.StartsWith('-')) is { } option)
{
    Console.Error.WriteLine($"There is no option \"{option}\". bench [name [part]]");
    return 2;
}

var chosen = benches.Where(bench => wanted is null || bench.Name == wanted).ToList();
if (chosen.Count == 0)
{
    Console.Error.WriteLine($"There is no benchmark \"{wanted}\". There are: {string.Join(", ", benches.Select(bench => bench.Name))}.");
    return 2;
}

foreach (var bench in chosen) bench.Only = args.Length > 1 ? string.Join(' ', args.Skip(1)) : null;

// Those that time things take turns: two at once would measure each other.
using var turn = new Mutex(false, "quellor-bench");
var anyShort = false;
foreach (var bench in chosen)
{
    var report = new Report(bench.Name);
    if (!bench.MindsNobody) TakeTurn();
    bench.Run(report);
    if (!bench.MindsNobody) turn.ReleaseMutex();
    anyShort |= report.Short;
    if (!report.IsEmpty) continue;
    Console.Error.WriteLine(bench.Only is null ? $"\"{bench.Name}\" measured nothing." : $"\"{bench.Name}\" has no part \"{bench.Only}\".");
    return 2;
}

return anyShort ? 1 : 0;

void TakeTurn()
{
    try
    {
        turn.WaitOne();
    }
    catch (AbandonedMutexException)
    {
        // The one before us was stopped; the turn is ours all the same.
    }
}
