using System.Runtime.InteropServices;

namespace Quellor.Desktop;

/// <summary>Whoever opens the program inside the packed download has only this one file of it. Without a word he would see nothing happen.</summary>
internal static partial class WholeDownload
{
    private const string Advice = "Unpack the whole download into a folder first, and open Quellor there.";

    private const uint Information = 0x40;

    public static bool IsHere()
    {
        if (Directory.Exists(Path.Combine(AppContext.BaseDirectory, "assets"))) return true;
        Console.Error.WriteLine(Advice);
        // What shows boxes on every system is among the files that are missing.
        if (OperatingSystem.IsWindows()) ShowBox(0, Advice, "Quellor", Information);
        return false;
    }

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int ShowBox(nint owner, string text, string title, uint kind);
}
