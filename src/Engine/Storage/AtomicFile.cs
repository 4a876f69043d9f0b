namespace Quellor.Engine;

/// <summary>Files that are either the old one or the new one, never half of each.</summary>
public static class AtomicFile
{
    /// <summary>Writes beside the file first, and replaces it once the new content is safely on disk.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        var next = path + ".next";
        using (var file = new FileStream(next, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }

        File.Move(next, path, overwrite: true);
    }
}
