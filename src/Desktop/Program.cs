using Quellor.Desktop;

LoadHooks.AddAssembly(typeof(Quellor.Content.ContentRoot).Assembly);
return args.FirstOrDefault() switch
{
    "shots" => ShotRunner.Run(args[1..]),
    _ => GameWindow.Run(),
};
