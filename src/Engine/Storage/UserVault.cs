using System.Security.Cryptography;

namespace Quellor.Engine;

/// <summary>Secrets of this installation. They are made on the machine, never leave it, and are for its user's eyes alone.</summary>
public static class UserVault
{
    private const int KeyLength = 32;

    /// <summary>The random key of this name, the same one whenever the program runs. It lies in two files, and either will do.</summary>
    /// <param name="fits">Tells the true one by what it was used for, when the two files differ.</param>
    /// <param name="isNew">There was none before.</param>
    /// <exception cref="IOException">It can't be had just now. Nothing should be judged by another one.</exception>
    public static byte[] Key(string name, Predicate<byte[]> fits, out bool isNew)
    {
        string[] places = [DataFolder.At(name), DataFolder.At(name + "-copy")];
        IOException? held = null;
        var kept = Array.ConvertAll(places, Read);
        var usable = Array.FindAll(kept, static bytes => bytes is { Length: KeyLength } && bytes.AsSpan().ContainsAnyExcept((byte)0));
        isNew = usable.Length == 0;
        if (isNew && held is not null) throw held;
        var differ = usable.Length == 2 && !usable[0]!.AsSpan().SequenceEqual(usable[1]);
        var proven = differ ? Array.Find(usable, bytes => fits(bytes!)) : null;
        var key = proven ?? usable.FirstOrDefault() ?? RandomNumberGenerator.GetBytes(KeyLength);
        // As long as nobody knows which of two is damaged, both stay.
        if (differ && proven is null) return key;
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
