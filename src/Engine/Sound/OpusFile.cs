using System.Buffers.Binary;
using System.Text;
using Concentus;
using Concentus.Enums;

namespace Quellor.Engine;

/// <summary>
/// Recordings of one voice, a few kilobytes a second: Opus in an Ogg file, which every player opens. They are unpacked when first heard.
/// </summary>
public static class OpusFile
{
    private const int FramesPerSecond = 50;

    /// <summary>Ogg counts the samples of Opus at this rate, whatever was recorded.</summary>
    private const int CountRate = 48_000;

    /// <summary>What one packet may hold: 120 milliseconds.</summary>
    private const int LongestFrame = CountRate * 12 / 100;

    private const int HeaderSize = 27, MostPieces = 255;
    private const byte Begins = 2, Ends = 4;

    private static readonly uint[] Checks = [.. Enumerable.Range(0, 256).Select(Check)];

    /// <param name="rate">8,000, 12,000, 16,000, 24,000 or 48,000.</param>
    /// <param name="bitrate">Bits a second.</param>
    /// <param name="title">What is said, for whoever looks into the file.</param>
    public static byte[] Pack(ReadOnlySpan<float> samples, int rate, int bitrate, string title)
    {
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        using var encoder = OpusCodecFactory.CreateEncoder(rate, 1, OpusApplication.OPUS_APPLICATION_AUDIO);
        (encoder.Bitrate, encoder.SignalType, encoder.Complexity) = (bitrate, OpusSignal.OPUS_SIGNAL_VOICE, 10);
        var skipped = encoder.Lookahead;
        var scale = CountRate / rate;

        using var file = new MemoryStream();
        file.Write(Page([Head(rate, skipped * scale)], 0, 0, Begins));
        file.Write(Page([Tags(title)], 0, 1, 0));

        var frame = rate / FramesPerSecond;
        var (input, output) = (new float[frame], new byte[1_275]);
        var frames = (samples.Length + skipped + frame - 1) / frame;
        var packets = new List<byte[]>();
        var page = 2;
        for (var i = 0; i < frames; i++)
        {
            input.AsSpan().Clear();
            if (i * frame < samples.Length) samples[(i * frame)..Math.Min(samples.Length, (i + 1) * frame)].CopyTo(input);
            packets.Add(output[..encoder.Encode(input, frame, output, output.Length)]);
            var last = i == frames - 1;
            if (!last && packets.Count < FramesPerSecond) continue;
            // The last count leaves out the silence that fills the last frame.
            file.Write(Page(packets, (last ? samples.Length + skipped : (i + 1) * frame) * scale, page++, last ? Ends : (byte)0));
            packets.Clear();
        }

        return file.ToArray();
    }

    public static SoundClip Open(string name, byte[] file)
    {
        var packets = Packets(file, out var count);
        if (packets.Count < 2 || !packets[0].Span.StartsWith("OpusHead"u8) || packets[0].Length < 19 || packets[0].Span[9] != 1) throw new InvalidDataException($"\"{name}\" is no recording of one voice.");
        int skipped = BinaryPrimitives.ReadUInt16LittleEndian(packets[0].Span[10..]), length = (int)Math.Clamp(count - skipped, 0, (packets.Count - 2L) * LongestFrame);
        return new SoundClip(name, CountRate, (float)length / CountRate, () => [Unpack(packets.Skip(2), skipped, length)]);
    }

    /// <summary>What the file says it holds.</summary>
    public static string TitleOf(byte[] file)
    {
        var tags = Encoding.UTF8.GetString(Packets(file, out _)[1].Span);
        var at = tags.IndexOf("TITLE=", StringComparison.Ordinal);
        return at < 0 ? "" : tags[(at + 6)..];
    }

    private static float[] Unpack(IEnumerable<ReadOnlyMemory<byte>> packets, int skipped, int length)
    {
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        // At lower rates than this one it mangles part of what it unpacks.
        using var decoder = OpusCodecFactory.CreateDecoder(CountRate, 1);
        var (all, frame) = (new List<float>(skipped + length), new float[LongestFrame]);
        foreach (var packet in packets) all.AddRange(frame.AsSpan(0, decoder.Decode(packet.Span, frame, frame.Length)));
        return [.. all.Skip(skipped).Take(length)];
    }

    /// <summary>An Ogg file is a row of pages, each with a table of the pieces that make up its packets: a piece of less than 255 bytes ends one.</summary>
    private static List<ReadOnlyMemory<byte>> Packets(byte[] file, out long count)
    {
        var packets = new List<ReadOnlyMemory<byte>>();
        var unfinished = Array.Empty<byte>();
        count = 0;
        for (var at = 0; at + HeaderSize <= file.Length;)
        {
            if (!file.AsSpan(at).StartsWith("OggS"u8)) throw new InvalidDataException("This is no Ogg file.");
            count = BinaryPrimitives.ReadInt64LittleEndian(file.AsSpan(at + 6));
            var table = file.AsMemory(at + HeaderSize, file[at + HeaderSize - 1]);
            at += HeaderSize + table.Length;
            var begin = at;
            foreach (var piece in table.Span)
            {
                at += piece;
                if (piece == MostPieces) continue;
                packets.Add(unfinished.Length == 0 ? file.AsMemory(begin, at - begin) : (byte[])[.. unfinished, .. file.AsSpan(begin, at - begin)]);
                (begin, unfinished) = (at, []);
            }

            if (at > begin) unfinished = [.. unfinished, .. file.AsSpan(begin, at - begin)];
        }

        return packets;
    }

    private static byte[] Page(List<byte[]> packets, long count, int number, byte kind)
    {
        var pieces = new List<byte>();
        foreach (var packet in packets)
        {
            for (var left = packet.Length; left >= MostPieces; left -= MostPieces) pieces.Add(MostPieces);
            pieces.Add((byte)(packet.Length % MostPieces));
        }

        byte[] page = [.. "OggS"u8, 0, kind, .. new byte[20], (byte)pieces.Count, .. pieces, .. packets.SelectMany(packet => packet)];
        BinaryPrimitives.WriteInt64LittleEndian(page.AsSpan(6), count);
        BinaryPrimitives.WriteInt32LittleEndian(page.AsSpan(14), 1);
        BinaryPrimitives.WriteInt32LittleEndian(page.AsSpan(18), number);
        var check = 0u;
        foreach (var value in page) check = (check << 8) ^ Checks[(check >> 24) ^ value];
        BinaryPrimitives.WriteUInt32LittleEndian(page.AsSpan(22), check);
        return page;
    }

    private static byte[] Head(int rate, int skipped)
    {
        byte[] head = [.. "OpusHead"u8, 1, 1, .. new byte[9]];
        BinaryPrimitives.WriteUInt16LittleEndian(head.AsSpan(10), (ushort)skipped);
        BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(12), rate);
        return head;
    }

    private static byte[] Tags(string title)
    {
        var said = Encoding.UTF8.GetBytes("TITLE=" + title);
        byte[] tags = [.. "OpusTags"u8, .. new byte[12], .. said];
        BinaryPrimitives.WriteInt32LittleEndian(tags.AsSpan(12), 1);
        BinaryPrimitives.WriteInt32LittleEndian(tags.AsSpan(16), said.Length);
        return tags;
    }

    private static uint Check(int value)
    {
        var check = (uint)value << 24;
        for (var bit = 0; bit < 8; bit++) check = (check & 0x8000_0000) != 0 ? (check << 1) ^ 0x04c1_1db7 : check << 1;
        return check;
    }
}
