using System.Reflection;
using Quellor.Desktop;

LoadHooks.AddAssembly(Assembly.Load("Quellor.Game"));
LoadHooks.AddAssembly(typeof(Quellor.Content.ContentRoot).Assembly);
if (!Pretended.TryRead(args, out var device)) return 2;
return args.FirstOrDefault() switch
{
    "shots" => ShotRunner.Run(args[1..], device),
    "voices" => VoiceStudio.Run(args[1..]),
    "texts" => TextReport.Run(),
    "icon" => ProgramIcon.Run(args[1..]),
    _ => GameWindow.Run(device),
};
