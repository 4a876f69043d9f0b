using Quellor.Service;

await using var service = await OnlineService.Start(ServiceSettings.Read(args));
Greeting.Print(service);
await service.WaitForShutdown();
