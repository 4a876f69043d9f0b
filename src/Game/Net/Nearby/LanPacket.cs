using System.Buffers.Binary;
using System.Text;

namespace Quellor;

/// <summary>What a datagram of <see cref="LanDiscovery"/> is.</summary>
public enum LanPacketKind : byte { None, Beacon, Query }

/// <summary>What a host says of himself to everybody on his network.</summary>
/// <param name="sessionId">Of this hosting, never 0.</param>
/// <param name="gamePort">Where he lets partners in.</param>
public readonly record struct LanBeaconData(uint sessionId, ushort gamePort, byte players, byte maxPlayers, string gameVersion, string callsign, string mapId);

/// <summary>
/// The datagrams by which players on one network find each other. Big-endian: "QLOR", version, kind; then a query's number, or a beacon's facts with three
/// short texts. Whatever comes in can be from anybody.
/// </summary>
public static class LanPacket
{
    public const int DefaultPort = 47777, MaxSize = 128, QuerySize = 10, FlagsAt = 14;

    public const byte FlagReply = 1, FlagClosing = 2;

    private const byte Version = 1;
    private const int HeaderSize = 6, BeaconFixed = 15, MostPlayers = 8;
    private const int VersionLength = 16, MapLength = 40;

    private static ReadOnlySpan<byte> Magic => "QLOR"u8;

    /// <returns>How many bytes were written.</returns>
    public static int EncodeQuery(Span<byte> packet, uint number)
    {
        Header(packet, LanPacketKind.Query);
        BinaryPrimitives.WriteUInt32BigEndian(packet[HeaderSize..], number);
        return QuerySize;
    }

    /// <param name="packet">At least <see cref="MaxSize"/> bytes.</param>
    /// <returns>How many bytes were written.</returns>
    public static int EncodeBeacon(Span<byte> packet, in LanBeaconData data)
    {
        Header(packet, LanPacketKind.Beacon);
        BinaryPrimitives.WriteUInt32BigEndian(packet[HeaderSize..], data.sessionId);
        BinaryPrimitives.WriteUInt16BigEndian(packet[10..], data.gamePort);
        (packet[12], packet[13], packet[FlagsAt]) = (data.players, data.maxPlayers, 0);
        var at = BeaconFixed;
        Put(packet, ref at, CleanVersion(data.gameVersion));
        Put(packet, ref at, GameSettings.SanitizeCallsign(data.callsign));
        Put(packet, ref at, CleanMapId(data.mapId));
        return at;
    }

    public static LanPacketKind Peek(ReadOnlySpan<byte> packet) =>
        packet.Length is < HeaderSize or > MaxSize || !packet.StartsWith(Magic) || packet[4] != Version ? LanPacketKind.None
        : (LanPacketKind)packet[5] switch
        {
            LanPacketKind.Query when packet.Length >= QuerySize => LanPacketKind.Query,
            LanPacketKind.Beacon when packet.Length >= BeaconFixed + 3 => LanPacketKind.Beacon,
            _ => LanPacketKind.None,
        };

    /// <param name="beacon">Known to be one.</param>
    public static uint SessionIdOf(ReadOnlySpan<byte> beacon) => BinaryPrimitives.ReadUInt32BigEndian(beacon[HeaderSize..]);

    public static bool TryDecodeBeacon(ReadOnlySpan<byte> packet, out LanBeaconData data)
    {
        data = default;
        if (Peek(packet) != LanPacketKind.Beacon) return false;
        var (port, players, most, at) = (BinaryPrimitives.ReadUInt16BigEndian(packet[10..]), packet[12], packet[13], BeaconFixed);
        if (port == 0 || most is 0 or > MostPlayers || players > MostPlayers) return false;
        if (!Take(packet, ref at, VersionLength, out var version) || !Take(packet, ref at, GameSettings.CallsignMax, out var callsign) || !Take(packet, ref at, MapLength, out var map)) return false;
        data = new LanBeaconData(SessionIdOf(packet), port, players, most, CleanVersion(version), GameSettings.SanitizeCallsign(callsign), CleanMapId(map));
        return true;
    }

    public static string CleanVersion(string text) => Clean(text, VersionLength, static letter => char.IsAsciiLetterOrDigit(letter) || letter is '+' or '-' or '.' or '_');

    public static string CleanMapId(string text) => Clean(text.ToLowerInvariant(), MapLength, static letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or '_');

    private static void Header(Span<byte> packet, LanPacketKind kind)
    {
        Magic.CopyTo(packet);
        (packet[4], packet[5]) = (Version, (byte)kind);
    }

    /// <summary>A byte for the length, then a byte for each letter. All of them are clean already.</summary>
    private static void Put(Span<byte> packet, ref int at, string text)
    {
        packet[at++] = (byte)text.Length;
        at += Encoding.ASCII.GetBytes(text, packet[at..]);
    }

    private static bool Take(ReadOnlySpan<byte> packet, ref int at, int longest, out string text)
    {
        text = "";
        if (at >= packet.Length || packet[at] is var length && (length > longest || at + 1 + length > packet.Length)) return false;
        text = Encoding.ASCII.GetString(packet.Slice(at + 1, length));
        at += 1 + length;
        return true;
    }

    private static string Clean(string text, int longest, Func<char, bool> allowed) => string.Concat(text.Where(allowed).Take(longest));
}
