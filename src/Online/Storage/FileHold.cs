namespace Quellor.Service;

/// <summary>
/// One file, one service: two would each answer with what the other has replaced. The lock is on a file beside it, so that copies can be made meanwhile. It ends
/// with the process, however that ends.
/// </summary>
internal sealed class FileHold : IDisposable
{
    private readonly FileStream _lock;

    private FileHold(FileStream taken) => _lock = taken;

    /// <exception cref="IOException">Another service has it.</exception>
    public static FileHold Take(string data)
    {
        // Whichever way leads there, it is the same file.
        var file = File.Exists(data) && File.ResolveLinkTarget(data, returnFinalTarget: true) is { } target ? target.FullName : Path.GetFullPath(data);
        if (Directory.Exists(file) || !Directory.Exists(Path.GetDirectoryName(file))) throw new IOException($"--Data takes a file in a folder that there is, not {file}.");
        var beside = file + ".lock";
        ServiceKeys.MakeFile(beside);
        try
        {
            return new FileHold(new FileStream(beside, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
        }
        catch (IOException) when (File.Exists(beside))
        {
            throw new IOException($"Another service runs on {file}. End that one first, or give this one a file of its own: --Data=FILE.");
        }
    }

    public void Dispose() => _lock.Dispose();
}
