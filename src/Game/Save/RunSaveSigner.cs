using System.Security.Cryptography;

namespace Quellor;

/// <summary>
/// Knows the files that this installation has written last, by their signatures. So a run that was copied, edited or brought back is told from
/// the player's own. While a file is replaced, the old one and the new one both count.
/// </summary>
/// <param name="key">Secret of this installation.</param>
public sealed class RunSaveSigner(byte[] key)
{
    private const string SigPrefix = "quellor.runsave.sig.";

    /// <summary>False when nothing is known of this map's file: then it can't be judged.</summary>
    public bool Knows(string mapId) => List(mapId).Length > 0;

    /// <summary>Of whose files something is known.</summary>
    public static string[] Maps => [.. Preferences.Keys.Where(static key => key.StartsWith(SigPrefix, StringComparison.Ordinal)).Select(static key => key[SigPrefix.Length..])];

    public bool Accepts(string mapId, ReadOnlySpan<byte> file) => List(mapId).Contains(Mac(file));

    /// <summary>From now on this file counts, too. False when the disk can't keep that in mind.</summary>
    public bool Allow(string mapId, ReadOnlySpan<byte> file)
    {
        // All others stay: a power cut may have kept the last one that was allowed from ever being written.
        Store(mapId, [.. List(mapId).Union([Mac(file)])]);
        return Preferences.Flush(toDisk: true);
    }

    public void Revoke(string mapId, ReadOnlySpan<byte> file)
    {
        var mac = Mac(file);
        Store(mapId, Array.FindAll(List(mapId), known => known != mac));
        Preferences.Flush();
    }

    /// <summary>Only this file counts.</summary>
    public void Commit(string mapId, ReadOnlySpan<byte> file)
    {
        Store(mapId, [Mac(file)]);
        Preferences.Flush();
    }

    public void Forget(string mapId)
    {
        Preferences.Delete(SigPrefix + mapId);
        Preferences.Flush();
    }

    /// <summary>Signatures of another key say nothing.</summary>
    public static void ForgetAll()
    {
        foreach (var mapId in Maps) Preferences.Delete(SigPrefix + mapId);
        Preferences.Flush();
    }

    private string Mac(ReadOnlySpan<byte> file) => Convert.ToHexStringLower(HMACSHA256.HashData(key, file));

    private static string[] List(string mapId) => Preferences.GetString(SigPrefix + mapId).Split(',', StringSplitOptions.RemoveEmptyEntries);

    private static void Store(string mapId, string[] macs) => Preferences.Set(SigPrefix + mapId, string.Join(',', macs));
}
