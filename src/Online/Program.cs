/*
 * Answers --help or --codes and ends, or else reads the settings, starts the service, prints the
 * greeting and waits for shutdown; exit code 1 tells of a fault, 0 of any other end.
 */
using Orleans.Runtime;
using Quellor.Service;

const string Codes = "--codes";
try
{
    if (args.Intersect(["--help", "-h", "-?"]).Any())
    {
        Console.WriteLine(Greeting.Help);
        return 0;
    }

    if (args.Contains(Codes, StringComparer.OrdinalIgnoreCase))
    {
        // The switch is taken out first, so that Read gets only the other arguments.
        Greeting.PrintCodes(ServiceSettings.Read([.. args.Where(each => !each.Equals(Codes, StringComparison.OrdinalIgnoreCase))]));
        return 0;
    }

    var settings = ServiceSettings.Read(args);
    DoubleClick.MustBeUnpacked(settings);
    // Disposal on the way out stops the web host, then lets go of the data file.
    await using var service = await OnlineService.Start(settings);
    Greeting.Print(service.Settings);
    await service.WaitForShutdown();
    return 0;
}
catch (Exception fault) when (fault is OperationCanceledException or OrleansLifecycleCanceledException)
{
    Console.Error.WriteLine("The service was ended before it ran.");
    return 0;
}
catch (Exception fault)
{
    // A port that is taken, a file that isn't there: whoever starts a service can do something about it.
    Console.Error.WriteLine("The service can't run.");
    for (var why = fault; why is not null; why = why.InnerException) Console.Error.WriteLine($"  {why.Message}");
    DoubleClick.KeepWindow();
    return 1;
}
