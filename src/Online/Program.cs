using Quellor.Service;

if (args.Contains("--Codes"))
{
    Greeting.PrintCodes(ServiceSettings.Read([.. args.Where(each => each != "--Codes")]));
    return;
}

await using var service = await OnlineService.Start(ServiceSettings.Read(args));
Greeting.Print(service.Settings);
await service.WaitForShutdown();
