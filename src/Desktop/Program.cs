using System.Reflection;
using Quellor;
using Quellor.Desktop;

if (!WholeDownload.IsHere()) return 1;
Quellor.Content.ContentRoot.AddGame();
if (!Pretended.TryRead(args, out var device)) return 2;
// Packing writes them into a file; a build of one's own reads them where its packages lie.
LicencesPage.Unpacked = LicenceBook.OfThisBuild;
UpdateHub.DownloadPage = OfBuild("DownloadPage");
if (OfBuild("VersionFile") is { Length: > 0 } address) UpdateHub.Publisher = () => PublishedFile.Read(address);
return args.FirstOrDefault() switch
{
    "shots" => ShotRunner.Run(args[1..], device),
    "voices" => VoiceStudio.Run(args[1..]),
    "texts" => TextReport.Run(),
    "licences" => LicenceBook.Run(args[1..]),
    "icon" => ProgramIcon.Run(args[1..]),
    _ => Play(),
};

int Play()
{
    // macOS may add a number of its own when somebody opens for the first time what he has downloaded.
    if (Array.Find(args, static typed => !Pretended.IsSwitch(typed) && !PretendedStore.IsSwitch(typed) && !typed.StartsWith("-psn_", StringComparison.Ordinal)) is not { } unknown) return GameWindow.Run(device);
    var answer = $"There is no option \"{unknown}\". play [--phone[=small|tablet|hot|offline] [--invited=CODE]]";
    // Behind a shortcut on Windows there is no console, and he would see nothing happen.
    if (OperatingSystem.IsWindows()) GlWindow.Complain("Quellor", answer);
    else Console.Error.WriteLine(answer);
    return 2;
}

// What whoever packs the game has said.
static string OfBuild(string name) => Assembly.GetExecutingAssembly().GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(said => said.Key == name)?.Value ?? "";
