using System.Buffers.Text;
using System.Globalization;
using System.Text;

namespace Quellor.Engine;

/// <summary>
/// The text form of what one flush changed: a checksum, then for each value its kind, key and content, with tabs between.
/// A line counts whole or not at all, so values that were flushed together stay together.
/// </summary>
internal static class PreferenceLine
{
    /// <summary>Deleted, whole number, number, short text, long text in a file of its own.</summary>
    private const string Kinds = "xifsl";

    internal const int ChecksumLength = 8;

    /// <summary>A text that lives in a file of its own.</summary>
    /// <param name="Number">Names the file.</param>
    /// <param name="Checksum">Tells a whole file from one that a crash cut short.</param>
    public sealed record OwnFile(int Number, uint Checksum);

    public static void Add(StringBuilder line, string key, object? value)
    {
        line.Append('\t');
        switch (value)
        {
            case null:
                Escape(line.Append('x'), key).Append('\t');
                break;
            case int number:
                Escape(line.Append('i'), key).Append('\t').Append(CultureInfo.InvariantCulture, $"{number}");
                break;
            case float number:
                // The bits, and the number for whoever reads the file.
                Escape(line.Append('f'), key).Append('\t').Append(CultureInfo.InvariantCulture, $"{BitConverter.SingleToUInt32Bits(number):x8} {number}");
                break;
            case OwnFile own:
                Escape(line.Append('l'), key).Append('\t').Append(CultureInfo.InvariantCulture, $"{own.Checksum:x8}{own.Number}");
                break;
            default:
                Escape(Escape(line.Append('s'), key).Append('\t'), (string)value);
                break;
        }
    }

    /// <summary>Puts the checksum in front and the line end behind.</summary>
    public static byte[] Finish(StringBuilder line, bool lineEndFirst = false)
    {
        var content = Encoding.UTF8.GetBytes(line.ToString());
        return [.. lineEndFirst ? "\n"u8 : [], .. Encoding.ASCII.GetBytes($"{Crc32.Of(content):x8}"), .. content, (byte)'\n'];
    }

    /// <summary>Reads a line without its end. False when it is damaged; then nothing was taken from it.</summary>
    public static bool TryRead(ReadOnlySpan<byte> line, List<(string Key, object? Value)> entries)
    {
        entries.Clear();
        if (line.Length <= ChecksumLength
            || !Utf8Parser.TryParse(line[..ChecksumLength], out uint checksum, out var used, 'x') || used != ChecksumLength
            || Crc32.Of(line[ChecksumLength..]) != checksum) return false;
        var parts = Encoding.UTF8.GetString(line[(ChecksumLength + 1)..]).Split('\t');
        try
        {
            for (var i = 0; i + 1 < parts.Length; i += 2)
            {
                // A later version may know other kinds.
                if (!Kinds.Contains(parts[i][0])) throw new FormatException();
                entries.Add((Unescape(parts[i].AsSpan(1)), ReadValue(parts[i][0], parts[i + 1])));
            }

            return true;
        }
        catch (Exception fault) when (fault is FormatException or OverflowException or ArgumentException or IndexOutOfRangeException)
        {
            // Whoever writes such a line by hand can work out its checksum, too.
            entries.Clear();
            return false;
        }
    }

    private static object? ReadValue(char kind, string text) => kind switch
    {
        'i' => int.Parse(text, CultureInfo.InvariantCulture),
        'f' => BitConverter.UInt32BitsToSingle(ReadHex(text)),
        'l' => new OwnFile(int.Parse(text.AsSpan(8), CultureInfo.InvariantCulture), ReadHex(text)),
        's' => Unescape(text),
        _ => null,
    };

    private static uint ReadHex(string text) => uint.Parse(text.AsSpan(0, 8), NumberStyles.HexNumber, CultureInfo.InvariantCulture);

    private static StringBuilder Escape(StringBuilder line, string text)
    {
        foreach (var character in text)
        {
            _ = character switch
            {
                '\\' => line.Append(@"\\"),
                '\t' => line.Append(@"\t"),
                '\n' => line.Append(@"\n"),
                _ => line.Append(character),
            };
        }

        return line;
    }

    private static string Unescape(ReadOnlySpan<char> text)
    {
        if (!text.Contains('\\')) return text.ToString();
        var plain = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length; i++)
            plain.Append(text[i] != '\\' ? text[i] : text[++i] switch { 't' => '\t', 'n' => '\n', var other => other });
        return plain.ToString();
    }
}
