using System.Reflection;
using Quellor.Desktop;

LoadHooks.AddAssembly(Assembly.Load("Quellor.Game"));
LoadHooks.AddAssembly(typeof(Quellor.Content.ContentRoot).Assembly);
return args.FirstOrDefault() switch
{
    "shots" => ShotRunner.Run(args[1..]),
    "voices" => VoiceStudio.Run(args[1..]),
    "texts" => TextReport.Run(),
    "icon" => ProgramIcon.Run(args[1..]),
    _ => GameWindow.Run(onPhone: args.Contains("--phone")),
};
