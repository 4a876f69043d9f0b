using System.Security.Cryptography;

namespace Quellor.Service;

/// <summary>What strangers name is looked at before anybody is asked for it: each name that is asked for takes up memory, and some no database takes.</summary>
internal static class Ids
{
    private const int Length = 20;

    public static string New() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(Length / 2));

    /// <summary>Of a player or a passport.</summary>
    public static bool Is(string? id) => id is { Length: Length } && id.All(char.IsAsciiHexDigitLower);

    /// <summary>No game writes other letters. Among those are some that show nothing, look like others, or turn round what stands beside them.</summary>
    public static bool IsText(string text) => text.Trim().Length > 0 && text.All(static letter => letter is >= ' ' and <= '~');
}
