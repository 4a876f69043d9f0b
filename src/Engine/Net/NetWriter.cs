using System.Buffers.Binary;

namespace Quellor.Engine;

/// <summary>
/// Fills a buffer that grows as needed. Numbers are little-endian; packed ones take only the bytes they need.
/// <see cref="NetReader"/> has a method of the same name for each, and Take for Put.
/// </summary>
/// <param name="capacity">Bytes to begin with.</param>
/// <param name="limit">What would pass this length throws, so that a message can't outgrow what its reader accepts.</param>
public sealed class NetWriter(int capacity = 256, int limit = int.MaxValue)
{
    /// <summary>Letters of a text. Nobody has more to say, and a screen that has to show a book stands still.</summary>
    public const int LongestText = 600;

    private static bool _mended;

    private byte[] _buffer = new byte[capacity];

    public int Length { get; private set; }

    public ReadOnlySpan<byte> Written => _buffer.AsSpan(0, Length);

    public void Clear() => Length = 0;

    public void Byte(byte value) => Room(1)[0] = value;

    public void Bool(bool value) => Byte(value ? (byte)1 : (byte)0);

    public void Short(short value) => BinaryPrimitives.WriteInt16LittleEndian(Room(2), value);

    public void UShort(ushort value) => BinaryPrimitives.WriteUInt16LittleEndian(Room(2), value);

    public void Int(int value) => BinaryPrimitives.WriteInt32LittleEndian(Room(4), value);

    public void UInt(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Room(4), value);

    public void Long(long value) => BinaryPrimitives.WriteInt64LittleEndian(Room(8), value);

    public void ULong(ulong value) => BinaryPrimitives.WriteUInt64LittleEndian(Room(8), value);

    /// <summary>Readers refuse numbers that aren't finite, so one that slipped in here leaves as 0.</summary>
    public void Float(float value) => BinaryPrimitives.WriteSingleLittleEndian(Room(4), float.IsFinite(value) ? value : Mend());

    public void Double(double value) => BinaryPrimitives.WriteDoubleLittleEndian(Room(8), double.IsFinite(value) ? value : Mend());

    public void Vector(Vector3 value)
    {
        Float(value.X);
        Float(value.Y);
        Float(value.Z);
    }

    public void Rotation(Quaternion value)
    {
        Float(value.X);
        Float(value.Y);
        Float(value.Z);
        Float(value.W);
    }

    /// <summary>1 to 5 bytes; small numbers of either sign are short.</summary>
    public void PackedInt(int value) => PackedUInt((uint)((value << 1) ^ (value >> 31)));

    /// <summary>The lowest three bits tell how many bytes follow, this one included.</summary>
    public void PackedUInt(uint value)
    {
        var word = (ulong)value << 3;
        var count = ByteCount(word);
        Low(word | (uint)count, count);
    }

    public void PackedLong(long value) => PackedULong((ulong)((value << 1) ^ (value >> 63)));

    /// <summary>1 to 9 bytes; the lowest four bits tell how many.</summary>
    public void PackedULong(ulong value)
    {
        if (value >> 60 != 0)
        {
            // The count pushes the top bits out of the word: they go into a ninth byte.
            Low((value << 4) | 9, 8);
            Byte((byte)(value >> 60));
            return;
        }

        var word = value << 4;
        var count = ByteCount(word);
        Low(word | (uint)count, count);
    }

    /// <summary>A 32-bit count of characters, then two bytes for each. Readers refuse texts that are too long, so their rest stays here.</summary>
    public void Text(string? text)
    {
        text ??= "";
        if (text.Length > LongestText) text = text[..LongestText];
        Int(text.Length);
        var room = Room(text.Length * 2);
        for (var i = 0; i < text.Length; i++) BinaryPrimitives.WriteUInt16LittleEndian(room[(i * 2)..], text[i]);
    }

    /// <summary>A 32-bit count, then the bytes.</summary>
    public void Block(ReadOnlySpan<byte> bytes)
    {
        Int(bytes.Length);
        Raw(bytes);
    }

    /// <summary>The bytes alone.</summary>
    public void Raw(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Room(bytes.Length));

    /// <summary>Any type that calls and replicated values can carry, in their form.</summary>
    public void Put<T>(T value) => WireForm<T>.Known.Write(this, value);

    private static int ByteCount(ulong word) => Math.Max(1, (71 - BitOperations.LeadingZeroCount(word)) / 8);

    private void Low(ulong word, int count)
    {
        var room = Room(count);
        for (var i = 0; i < count; i++) room[i] = (byte)(word >> (8 * i));
    }

    private Span<byte> Room(int count)
    {
        var end = Length + count;
        if (end > limit) throw new InvalidOperationException($"A message of more than {limit} bytes was written.");
        if (end > _buffer.Length) Array.Resize(ref _buffer, Math.Max(end, _buffer.Length * 2));
        var room = _buffer.AsSpan(Length, count);
        Length = end;
        return room;
    }

    private static float Mend()
    {
        if (!_mended) Log.Error($"[Net] A number that isn't finite was sent as 0.\n{Environment.StackTrace}");
        _mended = true;
        return 0f;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _mended = false;
}
