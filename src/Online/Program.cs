using Quellor.Service;

const string Codes = "--codes";
if (args.Contains(Codes, StringComparer.OrdinalIgnoreCase))
{
    Greeting.PrintCodes(ServiceSettings.Read([.. args.Where(each => !each.Equals(Codes, StringComparison.OrdinalIgnoreCase))]));
    return;
}

await using var service = await OnlineService.Start(ServiceSettings.Read(args));
Greeting.Print(service.Settings);
await service.WaitForShutdown();
