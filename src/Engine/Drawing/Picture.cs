using SkiaSharp;

namespace Quellor.Engine;

/// <summary>Pictures as files.</summary>
public static class Picture
{
    /// <param name="pixels">Red in the lowest byte, bottom row first.</param>
    public static void SavePng(string file, uint[] pixels, int width, int height)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        var rows = bitmap.GetPixelSpan();
        var bytes = System.Runtime.InteropServices.MemoryMarshal.AsBytes(pixels.AsSpan());
        for (var y = 0; y < height; y++) bytes.Slice((height - 1 - y) * width * 4, width * 4).CopyTo(rows[(y * bitmap.RowBytes)..]);
        using var data = bitmap.PeekPixels().Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 1))
            ?? throw new IOException($"The picture \"{file}\" could not be packed.");
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }
}
