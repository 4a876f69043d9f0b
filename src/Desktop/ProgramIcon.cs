using System.Buffers.Binary;
using System.Text;
using Quellor.Content;

namespace Quellor.Desktop;

/// <summary>Writes the emblem as the icon that the system shows for the program's file: ".ico" for Windows, ".icns" for macOS, else ".png".</summary>
internal static class ProgramIcon
{
    private const int Largest = 1024;

    private static readonly int[] WindowsSizes = [16, 32, 64, 128, 256];

    /// <summary>The last four are what fine displays show in place of half their size.</summary>
    private static readonly (int Size, string Name)[] MacSizes =
        [(16, "icp4"), (32, "icp5"), (64, "icp6"), (128, "ic07"), (256, "ic08"), (512, "ic09"), (Largest, "ic10"), (32, "ic11"), (64, "ic12"), (256, "ic13"), (512, "ic14")];

    public static int Run(string[] files)
    {
        Loop.Begin();
        if (files.Length == 0 || MenuLook.Emblem(Largest).Texture.Pixels is not { } emblem)
        {
            Console.Error.WriteLine("Usage: icon FILE.ico|FILE.icns|FILE.png ...");
            return 1;
        }

        foreach (var file in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            byte[] Png(int size) => Picture.Png(Shrink(emblem, Largest, size), size, size);
            File.WriteAllBytes(file, Path.GetExtension(file) switch
            {
                ".ico" => Windows([.. WindowsSizes.Select(size => (size, Png(size)))]),
                ".icns" => Mac([.. MacSizes.Select(entry => (entry.Name, Png(entry.Size)))]),
                _ => Png(WindowsSizes[^1]),
            });
        }

        return 0;
    }

    /// <summary>A directory with a row for each picture, then the pictures.</summary>
    private static byte[] Windows((int Size, byte[] Png)[] pictures)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        foreach (var word in (ReadOnlySpan<int>)[0, 1, pictures.Length]) writer.Write((ushort)word);
        var at = 6 + 16 * pictures.Length;
        foreach (var (size, png) in pictures)
        {
            // 256 doesn't fit into a byte and is written as 0.
            foreach (var one in (ReadOnlySpan<int>)[size, size, 0, 0]) writer.Write((byte)one);
            writer.Write((ushort)1);
            writer.Write((ushort)32);
            writer.Write(png.Length);
            writer.Write(at);
            at += png.Length;
        }

        foreach (var (_, png) in pictures) writer.Write(png);
        return stream.ToArray();
    }

    /// <summary>Each part says its name and, with both of these words, its length.</summary>
    private static byte[] Mac((string Name, byte[] Png)[] pictures)
    {
        byte[] Part(string name, byte[] data)
        {
            var length = new byte[4];
            BinaryPrimitives.WriteInt32BigEndian(length, data.Length + 8);
            return [.. Encoding.ASCII.GetBytes(name), .. length, .. data];
        }

        return Part("icns", [.. pictures.SelectMany(picture => Part(picture.Name, picture.Png))]);
    }

    /// <summary>The mean of what becomes one pixel; what is more transparent counts less.</summary>
    private static uint[] Shrink(uint[] pixels, int width, int size)
    {
        var (small, step) = (new uint[size * size], width / size);
        for (var i = 0; i < small.Length; i++)
        {
            int red = 0, green = 0, blue = 0, alpha = 0;
            for (var k = 0; k < step * step; k++)
            {
                var one = pixels[(i / size * step + k / step) * width + i % size * step + k % step];
                var weight = (int)(one >> 24);
                alpha += weight;
                red += (int)(one & 255) * weight;
                green += (int)((one >> 8) & 255) * weight;
                blue += (int)((one >> 16) & 255) * weight;
            }

            if (alpha > 0) small[i] = (uint)(red / alpha) | (uint)(green / alpha) << 8 | (uint)(blue / alpha) << 16 | (uint)(alpha / (step * step)) << 24;
        }

        return small;
    }
}
