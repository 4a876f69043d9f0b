using System.Runtime.InteropServices;
using SkiaSharp;

namespace Quellor.Desktop;

/// <summary>Pictures of any shape in rows of equal height.</summary>
internal sealed class ShotSheet
{
    private const int RowHeight = 540, MostWidth = 2200, Gap = 8;

    private readonly List<(SKBitmap Picture, int X, int Y)> _pictures = [];
    private int _x, _y, _width;

    /// <param name="pixels">Red in the lowest byte, bottom row first.</param>
    public void Add(uint[] pixels, int width, int height)
    {
        using var full = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        var rows = MemoryMarshal.Cast<byte, uint>(full.GetPixelSpan());
        for (var y = 0; y < height; y++) pixels.AsSpan((height - 1 - y) * width, width).CopyTo(rows[(y * width)..]);
        var small = full.Resize(new SKSizeI(width * RowHeight / height, RowHeight), new SKSamplingOptions(SKCubicResampler.Mitchell));
        if (_x > 0 && _x + small.Width > MostWidth) (_x, _y) = (0, _y + RowHeight + Gap);
        _pictures.Add((small, _x, _y));
        _width = Math.Max(_width, _x + small.Width);
        _x += small.Width + Gap;
    }

    public void Save(string file)
    {
        using var sheet = new SKBitmap(_width, _y + RowHeight);
        using (var canvas = new SKCanvas(sheet))
        {
            canvas.Clear(SKColors.Black);
            foreach (var (picture, x, y) in _pictures)
            {
                canvas.DrawBitmap(picture, x, y, new SKSamplingOptions(SKFilterMode.Nearest));
                picture.Dispose();
            }
        }

        using var data = sheet.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, data.ToArray());
    }
}
