using System.Runtime.InteropServices;

namespace Quellor.Service;

/// <summary>On Windows, most who run a service at home open it like any other program, without a terminal.</summary>
internal static partial class DoubleClick
{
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
