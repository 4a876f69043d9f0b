/*
 * Wraps the payload of a run in a 16-byte header and checks that header again on the way back.
 * Encode validates, writes the payload, then fills in the header around it; Decode goes from the
 * cheap header checks to the checksum, and only then parses and validates the values. The kit pair
 * has no header or checksum and relies on a size limit, the kit's own version byte and ValidKit.
 */
using System.Buffers.Binary;

namespace Quellor;

/// <summary>
/// Turns a saved run into bytes and back. What comes out of bytes is whole and within all limits, or nothing. A kit is a form of its own, since
/// partners send theirs to the host.
/// </summary>
public static partial class RunSaveCodec
{
    /// <summary>
    /// After four bytes of magic come two of version, two reserved, four of payload length and four
    /// of checksum, which ends at 16, the HeaderSize.
    /// </summary>
    private const int VersionAt = 4, ReservedAt = 6, LengthAt = 8, ChecksumAt = 12;

    /// <returns>Null for a run that <see cref="Decode"/> would refuse.</returns>
    public static byte[]? Encode(RunSaveFile? file)
    {
        if (!Validate(file)) return null;
        var payload = new NetWriter(512);
        WritePayload(payload, file!);
        // Limits on single parts don't bound the whole: 16 sections of 8,192 characters would
        // already exceed 65,536 bytes.
        if (payload.Length + RunSaveFormat.HeaderSize > RunSaveFormat.MaxFileBytes) return null;
        // A new array is zeroed, which leaves the reserved bytes at the 0 that Decode demands.
        var bytes = new byte[RunSaveFormat.HeaderSize + payload.Length];
        RunSaveFormat.Magic.CopyTo(bytes);
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(VersionAt), RunSaveFormat.Version);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(LengthAt), payload.Length);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(ChecksumAt), Crc32.Of(payload.Written));
        payload.Written.CopyTo(bytes.AsSpan(RunSaveFormat.HeaderSize));
        return bytes;
    }

    public static RunSaveStatus Decode(ReadOnlySpan<byte> bytes, out RunSaveFile? file)
    {
        file = null;
        if (bytes.Length < RunSaveFormat.HeaderSize) return RunSaveStatus.TooShort;
        if (bytes.Length > RunSaveFormat.MaxFileBytes) return RunSaveStatus.LengthMismatch;
        if (!bytes.StartsWith(RunSaveFormat.Magic)) return RunSaveStatus.BadMagic;
        var version = BinaryPrimitives.ReadUInt16LittleEndian(bytes[VersionAt..]);
        // Answered before the checksum and apart from Malformed, so that RunSaveRules can tell the
        // player of another version and not of damage.
        if (version > RunSaveFormat.Version) return RunSaveStatus.NewerFormat;
        if (version < RunSaveFormat.OldestReadableVersion || BinaryPrimitives.ReadUInt16LittleEndian(bytes[ReservedAt..]) != 0) return RunSaveStatus.Malformed;
        var payload = bytes[RunSaveFormat.HeaderSize..];
        if (BinaryPrimitives.ReadUInt32LittleEndian(bytes[LengthAt..]) != payload.Length) return RunSaveStatus.LengthMismatch;
        if (BinaryPrimitives.ReadUInt32LittleEndian(bytes[ChecksumAt..]) != Crc32.Of(payload)) return RunSaveStatus.BadChecksum;
        file = Whole(payload, reader => ReadPayload(reader, version));
        // A matching checksum says nothing about the limits, so the values are still checked. On
        // failure the file is cleared again.
        if (Validate(file)) return RunSaveStatus.Ok;
        file = null;
        return RunSaveStatus.Malformed;
    }

    public static byte[]? EncodeKit(RunSaveKit? kit)
    {
        if (!ValidKit(kit)) return null;
        var block = new NetWriter(128);
        WriteKit(block, kit!);
        return block.Length <= RunSaveFormat.MaxKitBytes ? block.Written.ToArray() : null;
    }

    public static RunSaveKit? DecodeKit(ReadOnlySpan<byte> block) =>
        block.Length is >= 1 and <= RunSaveFormat.MaxKitBytes && Whole(block, ReadKit) is { } kit && ValidKit(kit) ? kit : null;

    /// <summary>What the bytes hold, if they hold exactly that.</summary>
    private static T? Whole<T>(ReadOnlySpan<byte> bytes, Func<NetReader, T> read) where T : class
    {
        // Only these two kinds of fault mean bad bytes; others pass through. ArgumentException
        // includes the DecoderFallbackException that a strict UTF-8 decoder throws.
        try
        {
            var reader = new NetReader(bytes);
            var value = read(reader);
            reader.Finish();
            return value;
        }
        catch (Exception fault) when (fault is BadMessageException or ArgumentException)
        {
            return null;
        }
    }
}
