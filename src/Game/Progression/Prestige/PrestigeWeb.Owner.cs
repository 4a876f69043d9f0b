using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;

namespace Quellor;

// How a host recognises who comes back.
public static partial class PrestigeWeb
{
    private const string OwnerKey = "zorvik.prestige.owner";

    private static ulong _ownerToken;

    /// <summary>Whoever knows it gets the place and the build that a run has kept for this player, so only hosts are told, and nobody can guess it.</summary>
    public static ulong OwnerToken
    {
        get
        {
            if (_ownerToken != 0) return _ownerToken;
            if (ulong.TryParse(Preferences.GetString(OwnerKey), NumberStyles.AllowHexSpecifier | NumberStyles.AllowLeadingWhite | NumberStyles.AllowTrailingWhite, CultureInfo.InvariantCulture, out _ownerToken) && _ownerToken != 0)
                return _ownerToken;
            Span<byte> bytes = stackalloc byte[sizeof(ulong)];
            while (_ownerToken == 0)
            {
                RandomNumberGenerator.Fill(bytes);
                _ownerToken = BinaryPrimitives.ReadUInt64LittleEndian(bytes);
            }

            Preferences.Set(OwnerKey, _ownerToken.ToString("x16", CultureInfo.InvariantCulture));
            Preferences.Flush();
            return _ownerToken;
        }
    }
}
