namespace Quellor;

/// <summary>
/// The files of saved runs, one a map. A run is written beside its file first and takes its place when it is safe, so at every moment one of
/// the two is whole. Only what is proven to be damaged is removed; what the disk doesn't give out just now stays.
/// </summary>
public sealed class RunSaveStore(string folder, RunSaveSigner signer)
{
    /// <summary>Why the last step failed.</summary>
    public string LastError { get; private set; } = "";

    public string PathFor(string mapId) => Path.Combine(folder, $"run_{mapId}{RunSaveFormat.FileExtension}");

    public string TempPathFor(string mapId) => PathFor(mapId) + RunSaveFormat.TempExtension;

    /// <summary>One of the runs that wait was signed with this store's key.</summary>
    /// <exception cref="IOException">One can't be read just now.</exception>
    public bool HasOwn() => Array.Exists(RunSaveSigner.Maps, mapId =>
        RunSaveCodec.ValidMapId(mapId) && Array.Exists([PathFor(mapId), TempPathFor(mapId)], path => File.Exists(path) && signer.Accepts(mapId, File.ReadAllBytes(path))));

    /// <summary>True once the run is safe. Else the one before it is what it was.</summary>
    public bool Write(RunSaveFile file)
    {
        LastError = "";
        if (RunSaveCodec.Encode(file) is not { } bytes) return Failed("the run did not pass validation");
        var (path, temp) = (PathFor(file.mapId), TempPathFor(file.mapId));
        // What an interrupted write left may be the newest there is. It is brought home before anything goes over it.
        if (File.Exists(temp)) Load(file.mapId, out _);
        if (File.Exists(temp)) return Failed("the file is held by another program");
        try
        {
            Directory.CreateDirectory(folder);
            // The match stands still meanwhile, so a slow disk gets both at once. Neither counts without the other.
            var written = Task.Run(() => WriteThrough(temp, bytes));
            var signed = signer.Allow(file.mapId, bytes);
            written.GetAwaiter().GetResult();
            if (!signed) return Refused(file.mapId, bytes, "its signature could not be kept");
            if (!File.ReadAllBytes(temp).AsSpan().SequenceEqual(bytes)) return Refused(file.mapId, bytes, "the new file did not read back");
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            return Refused(file.mapId, bytes, fault.Message);
        }

        // A file that somebody holds open is replaced with the next load.
        if (Promote(temp, path)) signer.Commit(file.mapId, bytes);
        return true;
    }

    public RunSaveStatus Load(string mapId, out RunSaveFile? file)
    {
        LastError = "";
        file = null;
        if (!RunSaveCodec.ValidMapId(mapId)) return RunSaveStatus.Missing;
        var (path, temp) = (PathFor(mapId), TempPathFor(mapId));
        var status = Read(path, mapId, out file);
        var newStatus = Read(temp, mapId, out var newer);
        if (newStatus == RunSaveStatus.Missing) return status;
        if (newStatus == RunSaveStatus.Unreadable)
        {
            // It may be ahead of the other one.
            file = null;
            return newStatus;
        }

        if (newer is null || (file is not null && newer.runId == file.runId && newer.seq < file.seq))
        {
            TryDelete(temp);
            return status;
        }

        Promote(temp, path);
        file = newer;
        return RunSaveStatus.Ok;
    }

    /// <summary>False when something of it is still there.</summary>
    public bool Delete(string mapId)
    {
        if (!RunSaveCodec.ValidMapId(mapId)) return true;
        // What the run has brought is on the disk before it goes. Else a power cut could take both.
        if (File.Exists(PathFor(mapId))) Preferences.Flush(toDisk: true);
        // Both, whatever becomes of the first. One that stays is worth nothing without its signature.
        var gone = TryDelete(TempPathFor(mapId)) & TryDelete(PathFor(mapId));
        signer.Forget(mapId);
        return gone;
    }

    /// <summary>The run is no longer offered. Where its signature is lost, nothing speaks against it: then it is kept under another name.</summary>
    public void GiveUp(string mapId)
    {
        if (!signer.Knows(mapId))
            foreach (var path in new[] { TempPathFor(mapId), PathFor(mapId) })
                if (File.Exists(path)) Promote(path, PathFor(mapId) + RunSaveFormat.AsideExtension);
        Delete(mapId);
    }

    private RunSaveStatus Read(string path, string mapId, out RunSaveFile? file)
    {
        file = null;
        byte[] bytes;
        try
        {
            if (new FileInfo(path) is { Exists: true, Length: > RunSaveFormat.MaxFileBytes }) return RunSaveStatus.LengthMismatch;
            bytes = File.ReadAllBytes(path);
        }
        catch (Exception fault) when (fault is FileNotFoundException or DirectoryNotFoundException)
        {
            return RunSaveStatus.Missing;
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            LastError = fault.Message;
            return RunSaveStatus.Unreadable;
        }

        var status = RunSaveCodec.Decode(bytes, out file);
        if (file is null) return status;
        if (file.mapId == mapId && signer.Accepts(mapId, bytes)) return RunSaveStatus.Ok;
        LastError = "not written by this install (edited?)";
        file = null;
        return RunSaveStatus.Malformed;
    }

    private static void WriteThrough(string path, byte[] bytes)
    {
        using var file = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0);
        file.Write(bytes);
        file.Flush(flushToDisk: true);
    }

    /// <summary>The old file goes in the same moment in which the new one takes its name.</summary>
    private bool Promote(string temp, string path)
    {
        try
        {
            File.Move(temp, path, overwrite: true);
            return true;
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            return Failed(fault.Message);
        }
    }

    private bool TryDelete(string path)
    {
        try
        {
            File.Delete(path);
            return true;
        }
        catch (DirectoryNotFoundException)
        {
            return true;
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            return Failed(fault.Message);
        }
    }

    private bool Refused(string mapId, byte[] bytes, string why)
    {
        TryDelete(TempPathFor(mapId));
        signer.Revoke(mapId, bytes);
        return Failed(why);
    }

    private bool Failed(string why)
    {
        LastError = why;
        return false;
    }

    private static bool IsRefusal(Exception fault) => fault is IOException or UnauthorizedAccessException;
}
