using System.Security.Cryptography;
using System.Text;

namespace Quellor.Service;

/// <summary>Codes that friends type, for rooms and places at the relay, and the ids that hide a room's code in them.</summary>
internal static class RoomCodes
{
    private const int Chance = 6;

    public static string New(int length = RoomRules.CodeLength) => RandomNumberGenerator.GetString(RoomRules.CodeLetters, length);

    /// <summary>Null when it can't be one.</summary>
    public static string? Read(string? typed, int length = RoomRules.CodeLength) =>
        typed?.Trim().ToUpperInvariant() is { } code && code.Length == length && code.All(RoomRules.CodeLetters.Contains) ? code : null;

    public static string NewId(string code) => Convert.ToHexStringLower([.. Encoding.ASCII.GetBytes(code), .. RandomNumberGenerator.GetBytes(Chance)]);

    public static string? OfId(string id)
    {
        if (id.Length != 2 * (RoomRules.CodeLength + Chance)) return null;
        try
        {
            return Read(Encoding.ASCII.GetString(Convert.FromHexString(id.AsSpan(0, 2 * RoomRules.CodeLength))));
        }
        catch (FormatException)
        {
            return null;
        }
    }
}
