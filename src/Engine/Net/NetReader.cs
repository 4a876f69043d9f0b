using System.Buffers.Binary;

namespace Quellor.Engine;

/// <summary>What came in isn't what was agreed: cut short, too long, or a number that isn't finite.</summary>
public sealed class BadMessageException(string message) : Exception(message);

/// <summary>
/// Reads what a <see cref="NetWriter"/> wrote, from bytes that anybody may have sent: every read is checked against the end,
/// every count against the bytes left, every number for being finite. A failed check throws <see cref="BadMessageException"/>.
/// </summary>
public sealed class NetReader
{
    /// <summary>Metres from its middle. Nothing honest comes near, and farther out all that searches for ways would search in vain.</summary>
    public const float EndOfTheWorld = 10_000f;

    private byte[] _data = [];
    private int _at;
    private int _end;

    public NetReader() { }

    public NetReader(ReadOnlySpan<byte> data) => Open(data.ToArray(), 0, data.Length);

    /// <summary>Bytes not read yet.</summary>
    public int Left => _end - _at;

    public byte Byte() => Next(1)[0];

    public bool Bool() => Byte() != 0;

    public short Short() => BinaryPrimitives.ReadInt16LittleEndian(Next(2));

    public ushort UShort() => BinaryPrimitives.ReadUInt16LittleEndian(Next(2));

    public int Int() => BinaryPrimitives.ReadInt32LittleEndian(Next(4));

    public uint UInt() => BinaryPrimitives.ReadUInt32LittleEndian(Next(4));

    public long Long() => BinaryPrimitives.ReadInt64LittleEndian(Next(8));

    public ulong ULong() => BinaryPrimitives.ReadUInt64LittleEndian(Next(8));

    public float Float()
    {
        var value = BinaryPrimitives.ReadSingleLittleEndian(Next(4));
        return float.IsFinite(value) ? value : throw new BadMessageException("a number isn't finite");
    }

    public double Double()
    {
        var value = BinaryPrimitives.ReadDoubleLittleEndian(Next(8));
        return double.IsFinite(value) ? value : throw new BadMessageException("a number isn't finite");
    }

    public Vector3 Vector() => new(Float(), Float(), Float());

    /// <summary>A place, a way or a speed, cut to what lies well within the world.</summary>
    public Vector3 Place() => Vector3.Clamp(Vector(), new Vector3(-0.5f * EndOfTheWorld), new Vector3(0.5f * EndOfTheWorld));

    /// <summary>Where something stands. Nobody honest has it outside the world.</summary>
    public Vector3 Stand() => Vector() is var place && place.LengthSquared() <= EndOfTheWorld * EndOfTheWorld ? place : throw new BadMessageException("a pose outside the world");

    /// <summary>A turn of length 1, whatever was sent.</summary>
    public Quaternion Rotation()
    {
        var value = new Quaternion(Float(), Float(), Float(), Float());
        var length = value.Length();
        return length > 1e-6f && float.IsFinite(length) ? value * (1f / length) : Quaternion.Identity;
    }

    public int PackedInt()
    {
        var value = PackedUInt();
        return (int)(value >> 1) ^ -(int)(value & 1);
    }

    public uint PackedUInt()
    {
        var count = Peek() & 7;
        if (count is < 1 or > 5) throw new BadMessageException("a packed number has no such length");
        var value = Low(count) >> 3;
        return value <= uint.MaxValue ? (uint)value : throw new BadMessageException("a packed number is too large");
    }

    public long PackedLong()
    {
        var value = PackedULong();
        return (long)(value >> 1) ^ -(long)(value & 1);
    }

    public ulong PackedULong()
    {
        var count = Peek() & 15;
        if (count is < 1 or > 9) throw new BadMessageException("a packed number has no such length");
        if (count < 9) return Low(count) >> 4;
        var low = Low(8) >> 4;
        return low | ((ulong)Byte() << 60);
    }

    public string Text()
    {
        var count = Count(2);
        if (count > NetWriter.LongestText) throw new BadMessageException($"a text of {count} letters");
        var units = Next(count * 2);
        return string.Create(units.Length / 2, units, static (text, bytes) =>
        {
            for (var i = 0; i < text.Length; i++) text[i] = (char)BinaryPrimitives.ReadUInt16LittleEndian(bytes[(i * 2)..]);
        });
    }

    /// <summary>A counted run of bytes. It is valid until the handler returns.</summary>
    public ReadOnlySpan<byte> Block() => Next(Count(1));

    /// <summary>The next bytes as they are.</summary>
    public ReadOnlySpan<byte> Raw(int count) => Next(count);

    /// <summary>A 32-bit count of things that take at least this many bytes each, refused when fewer bytes are left than that.</summary>
    public int Count(int bytesEach)
    {
        var count = Int();
        return count >= 0 && (long)count * bytesEach <= Left ? count : throw new BadMessageException($"a count of {count} can't be in {Left} bytes");
    }

    public T Take<T>() => WireForm<T>.Known.Read(this);

    /// <summary>Refuses a message that is longer than what was read of it.</summary>
    public void Finish()
    {
        if (Left != 0) throw new BadMessageException($"{Left} bytes too many");
    }

    internal void Open(byte[] data, int start, int length)
    {
        _data = data;
        _at = start;
        _end = start + length;
    }

    /// <summary>Confines reading to the next bytes, until <see cref="Leave"/> goes on behind them.</summary>
    internal int Enter(int length)
    {
        if (length < 0 || length > Left) throw new BadMessageException($"a message of {length} bytes can't be in {Left}");
        var outer = _end;
        _end = _at + length;
        return outer;
    }

    internal void Leave(int outer)
    {
        _at = _end;
        _end = outer;
    }

    private int Peek() => Left > 0 ? _data[_at] : throw new BadMessageException("cut short");

    private ulong Low(int count)
    {
        var bytes = Next(count);
        var word = 0UL;
        for (var i = 0; i < count; i++) word |= (ulong)bytes[i] << (8 * i);
        return word;
    }

    private ReadOnlySpan<byte> Next(int count)
    {
        if (count < 0 || count > Left) throw new BadMessageException("cut short");
        var bytes = _data.AsSpan(_at, count);
        _at += count;
        return bytes;
    }
}
