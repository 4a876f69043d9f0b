using System.Security.Cryptography;
using System.Text;

namespace Quellor.Contract;

/// <summary>
/// The host's key opens all others, so he needs no list: each slot's key follows from it, and so does the word by which a partner shows who he is.
/// Partners know their own key only, and can't speak for one another.
/// </summary>
public static class RelayKeys
{
    private const int WordSeal = 16;

    public static byte[] ForSlot(ReadOnlySpan<byte> hostKey, byte slot) => HMACSHA256.HashData(hostKey, [slot]);

    /// <summary>Signed by the service, carried by the partner, checked by the host, who needs no service for it.</summary>
    public static string Word(ReadOnlySpan<byte> hostKey, byte slot, string player) => $"{player}.{Convert.ToHexStringLower(Seal(hostKey, slot, player))}";

    /// <summary>Who holds the slot, or null when the word isn't the service's, or is another slot's.</summary>
    public static string? Who(ReadOnlySpan<byte> hostKey, byte slot, string word)
    {
        var end = word.LastIndexOf('.');
        if (end is < 1 or > 64 || word.Length != end + 1 + 2 * WordSeal) return null;
        var right = Convert.ToHexStringLower(Seal(hostKey, slot, word[..end]));
        return CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(right), Encoding.UTF8.GetBytes(word[(end + 1)..])) ? word[..end] : null;
    }

    private static byte[] Seal(ReadOnlySpan<byte> hostKey, byte slot, string player) =>
        HMACSHA256.HashData(hostKey, [0, slot, .. Encoding.UTF8.GetBytes(player)])[..WordSeal];
}
