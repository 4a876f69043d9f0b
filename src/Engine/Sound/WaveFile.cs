/*
 * Writes float samples as 16-bit PCM behind a fixed 44-byte header, and reads them back by walking
 * the chunks until the one with the samples.
 */
namespace Quellor.Engine;

/// <summary>Sound files with 16 bits a sample.</summary>
public static class WaveFile
{
    /// <param name="samples">From -1 to 1; of several channels, one sample of each in turn.</param>
    public static void Write(string path, ReadOnlySpan<float> samples, int channels, int rate)
    {
        using var file = new BinaryWriter(File.Create(path));
        var bytes = samples.Length * 2;
        file.Write("RIFF"u8);
        // Counts what follows this field: 4 for WAVE, 24 for the format chunk, 8 for the data
        // chunk's head, then the samples.
        file.Write(36 + bytes);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1);
        file.Write((short)channels);
        file.Write(rate);
        file.Write(rate * channels * 2);
        file.Write((short)(channels * 2));
        file.Write((short)16);
        file.Write("data"u8);
        file.Write(bytes);
        // Unclamped, a value above 1 wouldn't fit a short. 1 becomes 32767, which Read returns as
        // about 0.99997.
        foreach (var sample in samples) file.Write((short)MathF.Round(Math.Clamp(sample, -1f, 1f) * short.MaxValue));
    }

    /// <summary>Of several channels, one sample of each in turn.</summary>
    public static float[] Read(string path, out int rate)
    {
        using var file = new BinaryReader(File.OpenRead(path));
        file.ReadBytes(12);
        rate = 0;
        while (true)
        {
            var (name, size) = (file.ReadUInt32(), file.ReadInt32());
            if (name == BitConverter.ToUInt32("data"u8))
            {
                // A size that reaches past the file's end is cut to what is there.
                var samples = new float[Math.Min(size, file.BaseStream.Length - file.BaseStream.Position) / 2];
                for (var i = 0; i < samples.Length; i++) samples[i] = file.ReadInt16() / 32_768f;
                return samples;
            }

            var part = file.ReadBytes(size);
            // The rate stands behind two shorts, format and channels.
            if (name == BitConverter.ToUInt32("fmt "u8)) rate = BitConverter.ToInt32(part, 4);
        }
    }
}
