/*
 * Computes a checksum a byte at a time, with a table that is built once.
 */
namespace Quellor.Engine;

/// <summary>The common 32-bit checksum (polynomial EDB88320).</summary>
public static class Crc32
{
    private static readonly uint[] Table = MakeTable();

    public static uint Of(ReadOnlySpan<byte> bytes)
    {
        // From 0 instead of all ones, leading zero bytes would leave no trace.
        var rest = ~0u;
        foreach (var value in bytes) rest = Table[(byte)(rest ^ value)] ^ (rest >> 8);
        return ~rest;
    }

    private static uint[] MakeTable()
    {
        var table = new uint[256];
        for (var i = 0u; i < 256; i++)
        {
            var rest = i;
            // Eight steps, one a bit, done here so that Of needs one lookup a byte.
            for (var bit = 0; bit < 8; bit++) rest = (rest & 1) != 0 ? 0xEDB88320u ^ (rest >> 1) : rest >> 1;
            table[i] = rest;
        }

        return table;
    }
}
