using System.Security.Cryptography;

namespace Quellor.Engine;

/// <summary>Secrets of this installation. They are made on the machine, never leave it, and are for its user's eyes alone.</summary>
public static class UserVault
{
    private const int KeyLength = 32;

    /// <summary>The random key of this name, the same one whenever the program runs. It lies in two files, and either will do.</summary>
    /// <param name="isNew">There was none before.</param>
    /// <exception cref="IOException">It can't be had just now. Nothing should be judged by another one.</exception>
    public static byte[] Key(string name, out bool isNew)
    {
        string[] places = [DataFolder.At(name), DataFolder.At(name + "-copy")];
        IOException? held = null;
        var kept = Array.ConvertAll(places, Read);
        var key = Array.Find(kept, static bytes => bytes is { Length: KeyLength } && bytes.AsSpan().ContainsAnyExcept((byte)0));
        isNew = key is null;
        if (isNew && held is not null) throw held;
        key ??= RandomNumberGenerator.GetBytes(KeyLength);
        for (var i = 0; i < places.Length; i++)
            if (kept[i] is { } old && !old.AsSpan().SequenceEqual(key)) Keep(places[i], key);
        return key;

        byte[]? Read(string path)
        {
            try
            {
                return File.Exists(path) ? File.ReadAllBytes(path) : [];
            }
            catch (IOException fault)
            {
                held = fault;
                return null;
            }
        }
    }

    /// <summary>Nobody else may read the file, not even in the moment when it is made.</summary>
    private static void Keep(string path, byte[] key)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(path + ".next", options))
        {
            file.Write(key);
            file.Flush(flushToDisk: true);
        }

        File.Move(path + ".next", path, overwrite: true);
    }
}
