using System.Reflection;
using Quellor;
using Quellor.Desktop;

Quellor.Content.ContentRoot.AddGame();
if (!Pretended.TryRead(args, out var device)) return 2;
// Packing writes them into a file; a build of one's own reads them where its packages lie.
LicencesPage.Unpacked = LicenceBook.OfThisBuild;
UpdateHub.DownloadPage = Assembly.GetExecutingAssembly().GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(static said => said.Key == "DownloadPage")?.Value ?? "";
return args.FirstOrDefault() switch
{
    "shots" => ShotRunner.Run(args[1..], device),
    "voices" => VoiceStudio.Run(args[1..]),
    "texts" => TextReport.Run(),
    "licences" => LicenceBook.Run(args[1..]),
    "icon" => ProgramIcon.Run(args[1..]),
    _ => GameWindow.Run(device),
};
