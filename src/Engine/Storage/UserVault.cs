using System.Security.Cryptography;

namespace Quellor.Engine;

/// <summary>Secrets of this installation. They are made on the machine, never leave it, and are for its user's eyes alone.</summary>
public static class UserVault
{
    private const int KeyLength = 32;

    /// <summary>The random key of this name, the same one whenever the program runs.</summary>
    /// <param name="isNew">There was none before.</param>
    /// <exception cref="IOException">It can't be had just now. Nothing should be judged by another one.</exception>
    public static byte[] Key(string name, out bool isNew)
    {
        var path = DataFolder.At(name);
        isNew = !File.Exists(path);
        if (isNew) Keep(path, RandomNumberGenerator.GetBytes(KeyLength));
        var key = File.ReadAllBytes(path);
        return key.Length == KeyLength ? key : throw new IOException($"\"{name}\" holds no key");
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
