using System.Runtime.InteropServices;

namespace Quellor.Service;

/// <summary>On Windows, most who run a service at home open it like any other program, without a terminal.</summary>
internal static partial class DoubleClick
{
    /// <summary>Inside the packed download the system gives it a new folder each time. It would begin anew there, and know none of its players.</summary>
    public static void MustBeUnpacked(ServiceSettings settings)
    {
        if (!OperatingSystem.IsWindows() || settings.Postgres is not null || Path.IsPathFullyQualified(settings.Data)) return;
        if (Path.GetFullPath(Environment.ProcessPath!).StartsWith(Path.GetTempPath(), StringComparison.OrdinalIgnoreCase))
            throw new IOException("Unpack the whole download into a folder first, and open QuellorOnline there.");
    }

    /// <summary>Its window closes with it, and nobody would have read why.</summary>
    public static void KeepWindow()
    {
        // Whoever has a terminal sees it all the same, and what the system starts has nobody before it.
        if (!OperatingSystem.IsWindows() || !Environment.UserInteractive || Console.IsInputRedirected || CountPrograms(out _, 1) != 1) return;
        Console.Error.WriteLine("Press ENTER to close this window.");
        Console.ReadLine();
    }

    /// <summary>That share the window, this one among them.</summary>
    [LibraryImport("kernel32.dll", EntryPoint = "GetConsoleProcessList")]
    private static partial uint CountPrograms(out uint first, uint room);
}
