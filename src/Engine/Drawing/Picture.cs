using SkiaSharp;

namespace Quellor.Engine;

/// <summary>Pictures as files.</summary>
public static class Picture
{
    /// <summary>A texture from a PNG or JPEG file; null when there is none that can be read.</summary>
    public static Texture? Load(string file)
    {
        using var codec = File.Exists(file) ? SKCodec.Create(file) : null;
        if (codec is null) return null;
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var bitmap = new SKBitmap(info);
        if (codec.GetPixels(info, bitmap.GetPixels()) is not (SKCodecResult.Success or SKCodecResult.IncompleteInput)) return null;
        var rows = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        var pixels = new uint[info.Width * info.Height];
        for (var y = 0; y < info.Height; y++) rows.Slice((info.Height - 1 - y) * info.Width, info.Width).CopyTo(pixels.AsSpan(y * info.Width));
        return new Texture(info.Width, info.Height, pixels, Path.GetFileNameWithoutExtension(file)) { Wrap = TextureWrap.Clamp, Mipmaps = false };
    }

    /// <param name="pixels">Red in the lowest byte, bottom row first.</param>
    public static void SavePng(string file, uint[] pixels, int width, int height)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, Png(pixels, width, height));
    }

    /// <param name="pixels">Red in the lowest byte, bottom row first.</param>
    public static byte[] Png(uint[] pixels, int width, int height)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        var rows = bitmap.GetPixelSpan();
        var bytes = System.Runtime.InteropServices.MemoryMarshal.AsBytes(pixels.AsSpan());
        for (var y = 0; y < height; y++) bytes.Slice((height - 1 - y) * width * 4, width * 4).CopyTo(rows[(y * bitmap.RowBytes)..]);
        using var data = bitmap.PeekPixels().Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 1)) ?? throw new IOException("A picture could not be packed.");
        return data.ToArray();
    }

    /// <summary>Without its opacity, as every program reads it.</summary>
    /// <param name="pixels">Red in the lowest byte, bottom row first.</param>
    public static byte[] Bmp(uint[] pixels, int width, int height)
    {
        const int Head = 54;
        var row = (width * 3 + 3) & ~3;
        var file = new byte[Head + row * height];
        using var writer = new BinaryWriter(new MemoryStream(file));
        writer.Write("BM"u8);
        foreach (var number in (ReadOnlySpan<int>)[file.Length, 0, Head, 40, width, height, 1 | 24 << 16, 0, row * height, 2835, 2835, 0, 0]) writer.Write(number);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var (pixel, at) = (pixels[y * width + x], Head + y * row + 3 * x);
                (file[at], file[at + 1], file[at + 2]) = ((byte)(pixel >> 16), (byte)(pixel >> 8), (byte)pixel);
            }

        return file;
    }
}
