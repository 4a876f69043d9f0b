namespace Quellor.Engine;

/// <summary>
/// Where the player's files live. A program with a window claims its folder at start;
/// without that, as in tests, there is an empty temporary one for each run, and nobody's real files are touched.
/// </summary>
public static class DataFolder
{
    /// <summary>What <see cref="Trouble"/> can be.</summary>
    public const string
        NotKept = "Nothing you do now will be saved: the game can't write to its folder.",
        NotRead = "Another program is using your saved progress. Close it and start the game again.",
        RunsTwice = "The game is already running. This second one keeps its own progress.",
        NotWhole = "Your saved progress was damaged, and not all of it could be mended.";

    internal const string LockName = "in-use";

    private const string ErasedName = "erased";

    /// <summary>Milliseconds, and how often, to wait for somebody who still holds a file.</summary>
    private const int Pause = 100, MostPauses = 20;

    private static string? _temporary;
    private static string? _claimed;

    /// <summary>Temporary, in place of a folder that can't be written.</summary>
    private static string? _standIn;

    private static string _first = "";
    private static FileStream? _lock;

    /// <summary>An existing folder, unless none could be made.</summary>
    public static string Path => _claimed ?? (_temporary ??= Directory.CreateTempSubdirectory("quellor-").FullName);

    /// <summary>The file or folder of this name in the data folder.</summary>
    public static string At(string name) => System.IO.Path.Combine(Path, name);

    /// <summary>Where the player looks for his pictures; in a run without files of his own, as in tests, a folder of that run.</summary>
    public static string Pictures =>
        _claimed is not null && Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.Create) is { Length: > 0 } his ? his : At("Pictures");

    /// <summary>The player's own folder for a program, in the place that the system has for such files.</summary>
    public static string OfUser(string program) => System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), program);

    /// <summary>A program that ran beside another one has left a folder of its own, which <see cref="Erase"/> doesn't touch: somebody else may play there.</summary>
    public static bool HasOthers
    {
        get
        {
            // Some users have no home.
            if (_claimed is null || System.IO.Path.GetDirectoryName(_first) is not { } home || !Directory.Exists(home)) return false;
            return Directory.GetDirectories(home, $"{System.IO.Path.GetFileName(_first)}*", new EnumerationOptions()).Any(static folder =>
                folder != _claimed && (folder == _first || int.TryParse(folder.AsSpan(_first.Length), out _))
                && Directory.EnumerateFileSystemEntries(folder, "*", new EnumerationOptions()).Any(static entry => System.IO.Path.GetFileName(entry) is not (LockName or ErasedName)));
        }
    }

    /// <summary>Something the player should know of his files; empty when all is well.</summary>
    public static string Trouble { get; internal set; } = "";

    /// <summary>
    /// Takes a folder for this process alone. When the program runs twice, the second one gets a folder of its own ("Name 2"),
    /// so that two players at one computer don't write into each other's progress. Where nothing can be written, one plays with a
    /// copy in a temporary folder.
    /// </summary>
    public static string Claim(string folder)
    {
        Release();
        folder = _first = System.IO.Path.GetFullPath(folder);
        for (var number = 1; ; number++)
        {
            var candidate = number == 1 ? folder : $"{folder} {number}";
            try
            {
                Make(candidate);
                Unprotect(candidate);
                _lock = Lock(System.IO.Path.Combine(candidate, LockName), patient: number == 1);
            }
            catch (IOException) when (number < 100 && IsHeld(System.IO.Path.Combine(candidate, LockName)))
            {
                continue;
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Trouble = NotKept;
                Log.Error($"[DataFolder] \"{candidate}\" can't be written: {fault.Message}");
                try
                {
                    _claimed = _standIn = Directory.CreateTempSubdirectory("quellor-").FullName;
                    CopyWhatCanBeRead(folder, _claimed);
                }
                catch (Exception full) when (full is IOException or UnauthorizedAccessException)
                {
                    // Often both are on one disk. Nothing can be kept, but one can play.
                    _claimed = candidate;
                }

                return _claimed;
            }

            // What the player had deleted must not come back, so nothing here is read before all of it is gone.
            for (var pauses = 0; File.Exists(System.IO.Path.Combine(candidate, ErasedName)) && !Clear(candidate); pauses++)
            {
                if (pauses < MostPauses)
                {
                    Thread.Sleep(Pause);
                    continue;
                }

                Trouble = NotKept;
                Log.Error("[DataFolder] Another program holds files that were deleted.");
                return _claimed = _standIn = Directory.CreateTempSubdirectory("quellor-").FullName;
            }

            if (number > 1)
            {
                Trouble = RunsTwice;
                Log.Warn($"[DataFolder] The program runs already; this one uses \"{candidate}\".");
            }

            return _claimed = candidate;
        }
    }

    /// <param name="patient">A game that was just killed may hold its folder for a moment more. Whoever starts it again at once is no second player.</param>
    private static FileStream Lock(string file, bool patient)
    {
        for (var pauses = 0; ; pauses++)
        {
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (patient && pauses < MostPauses && File.Exists(file))
            {
                Thread.Sleep(Pause);
            }
            catch (UnauthorizedAccessException) when (pauses < MostPauses && File.Exists(file))
            {
                // An administrator has brought the folder back, or played in it. If he no longer does, the player takes a file of his own.
                new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.None).Dispose();
                File.Delete(file);
            }
        }
    }

    /// <summary>What merely can't be written, as on a drive that has become read-only, can still be read.</summary>
    internal static bool IsHeld(string file)
    {
        try
        {
            if (File.Exists(file)) File.OpenRead(file).Dispose();
            return false;
        }
        catch (IOException)
        {
            return true;
        }
    }

    /// <summary>The player's logins lie there: no other user of the machine may look into it.</summary>
    private static void Make(string folder)
    {
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else
        {
            const UnixFileMode Own = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
            Directory.CreateDirectory(folder, Own);
            // One that was there before may be open to all, or closed even to him.
            if (File.GetUnixFileMode(folder) == Own) return;
            try
            {
                File.SetUnixFileMode(folder, Own);
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warn($"[DataFolder] Other users may read \"{folder}\": {fault.Message}");
            }
        }
    }

    /// <summary>What comes out of a backup may be write-protected.</summary>
    private static void Unprotect(string folder)
    {
        foreach (var entry in AllWithin(folder))
        {
            try
            {
                if (!IsLink(entry) && entry.Attributes.HasFlag(FileAttributes.ReadOnly)) entry.Attributes &= ~FileAttributes.ReadOnly;
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                // Whoever has to write it says so.
            }
        }
    }

    /// <summary>A disk that nobody can write any more still has the player's rank and settings.</summary>
    private static void CopyWhatCanBeRead(string from, string to)
    {
        if (!Directory.Exists(from) || File.Exists(System.IO.Path.Combine(from, ErasedName))) return;
        foreach (var file in AllWithin(from).OfType<FileInfo>())
        {
            var name = System.IO.Path.GetRelativePath(from, file.FullName);
            if (name == LockName) continue;
            try
            {
                Directory.CreateDirectory(System.IO.Path.GetDirectoryName(System.IO.Path.Combine(to, name))!);
                file.CopyTo(System.IO.Path.Combine(to, name));
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warn($"[DataFolder] \"{name}\" can't be read: {fault.Message}");
            }
        }
    }

    /// <summary>
    /// Everything in a folder that can be listed: a drive that hangs there may be gone. What lies in a folder behind a link isn't the game's, and the link may
    /// lead round in circles.
    /// </summary>
    internal static IEnumerable<FileSystemInfo> AllWithin(string folder)
    {
        FileSystemInfo[] entries = [];
        try
        {
            entries = new DirectoryInfo(folder).GetFileSystemInfos("*", new EnumerationOptions());
        }
        catch (IOException fault)
        {
            Log.Warn($"[DataFolder] \"{folder}\" can't be listed: {fault.Message}");
        }

        foreach (var entry in entries)
        {
            yield return entry;
            if (entry is not DirectoryInfo || IsLink(entry)) continue;
            foreach (var inner in AllWithin(entry.FullName)) yield return inner;
        }
    }

    private static bool IsLink(FileSystemInfo entry) => entry.Attributes.HasFlag(FileAttributes.ReparsePoint);

    /// <summary>
    /// Deletes everything in the folder, preferences too. A mark is written first: from then on all of it counts as gone, and whatever is still there, because
    /// somebody holds it or the program was broken off, goes before the next one reads anything.
    /// </summary>
    /// <returns>False when something is left for the next start.</returns>
    public static bool Erase()
    {
        Preferences.Abandon();
        try
        {
            AtomicFile.Write(At(ErasedName), []);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Even for nothing there is no room. What goes now makes some.
            Log.Warn($"[DataFolder] Erasing without a mark: {fault.Message}");
        }

        return Clear(Path, keepMark: true);
    }

    /// <summary>The mark goes last. While this program runs on it stays, for what is still written until it ends.</summary>
    private static bool Clear(string folder, bool keepMark = false)
    {
        // Where none could be made, there is nothing to delete.
        if (!Directory.Exists(folder)) return true;
        var all = true;
        foreach (var entry in Directory.GetFileSystemEntries(folder))
            if (System.IO.Path.GetFileName(entry) is not (LockName or ErasedName)) all &= TryDelete(entry);

        return all && (keepMark || TryDelete(System.IO.Path.Combine(folder, ErasedName)));
    }

    private static bool TryDelete(string entry)
    {
        try
        {
            if (Directory.Exists(entry)) Directory.Delete(entry, recursive: true);
            else File.Delete(entry);
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Lets another process have the folder.</summary>
    public static void Release()
    {
        // The player may put a copy of his progress back before the next start, and a mark that is still there would take it, too.
        if (_lock is not null && File.Exists(At(ErasedName))) Clear(Path);
        // His progress and logins were copied there, and no later start looks for them.
        if (_standIn is not null) TryDelete(_standIn);
        _standIn = null;
        _lock?.Dispose();
        _lock = null;
        _claimed = null;
        Trouble = "";
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        if (_temporary is null) return;
        Directory.Delete(_temporary, recursive: true);
        _temporary = null;
    }
}
