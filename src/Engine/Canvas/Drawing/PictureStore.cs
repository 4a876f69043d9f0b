namespace Quellor.Engine;

/// <summary>Where the pixels of a picture are to be found: a texture, a part of it, and how they are meant.</summary>
internal readonly record struct PictureSource(Texture Texture, Rect Place, CanvasPaint Paint);

/// <summary>
/// Keeps copies of small pictures in the <see cref="CanvasAtlas"/>, halved as often as needed for the size at which they are shown,
/// so that small icons of large pictures stay smooth.
/// </summary>
internal static class PictureStore
{
    private const int MostPixels = 256 * 256;
    private const int LongestSide = 1024;

    private static readonly Dictionary<(int Texture, Rect Region, int Halvings), Copy> Copies = [];
    private static readonly List<Copy> Order = [];
    private static int _restarts;

    private sealed class Copy(Texture texture, Rect region, int halvings)
    {
        public readonly WeakReference<Texture> Texture = new(texture);
        public readonly Rect Region = region;
        public readonly int Halvings = halvings;
        public int Version, X, Y, Width, Height;
    }

    /// <param name="texture">A picture; destroyed ones show white.</param>
    /// <param name="region">The part of it, in its pixels.</param>
    /// <param name="density">Its pixels for each pixel of the screen.</param>
    public static PictureSource Find(Texture? texture, Rect region, float density)
    {
        if (!texture.Exists() || ReferenceEquals(texture, Texture.White)) return new PictureSource(CanvasAtlas.Texture, new Rect(CanvasAtlas.White.X, CanvasAtlas.White.Y, 0f, 0f), CanvasPaint.Premultiplied);
        var halvings = density > 1.5f ? Math.Clamp((int)MathF.Round(MathF.Log2(density)), 0, 6) : 0;
        if (texture.Pixels is null || texture.Filter == TextureFilter.Sharp || TooLarge(region, halvings))
            return new PictureSource(
                texture, new Rect(region.X / texture.Width, region.Y / texture.Height, region.Width / texture.Width, region.Height / texture.Height),
                texture is RenderTarget ? CanvasPaint.Premultiplied : CanvasPaint.Picture);

        if (_restarts != CanvasAtlas.Restarts) Forget();
        var key = (texture.Id, region, halvings);
        if (!Copies.TryGetValue(key, out var copy))
        {
            Copies[key] = copy = new Copy(texture, region, halvings);
            Order.Add(copy);
            Fill(copy, texture);
            // Making room for it may have thrown everything out.
            if (_restarts != CanvasAtlas.Restarts) return Find(texture, region, density);
        }

        return new PictureSource(CanvasAtlas.Texture, CanvasAtlas.Coordinates(copy.X, copy.Y, copy.Width, copy.Height), CanvasPaint.Premultiplied);
    }

    /// <summary>Takes over pictures that were painted anew.</summary>
    public static void Refresh()
    {
        if (_restarts != CanvasAtlas.Restarts) Forget();
        foreach (var copy in Order)
            if (copy.Texture.TryGetTarget(out var texture) && texture.Version != copy.Version && texture.Exists()) Fill(copy, texture);
    }

    private static bool TooLarge(Rect region, int halvings)
    {
        var shrink = 1f / (1 << halvings);
        return region.Width * region.Height * shrink * shrink > MostPixels || Math.Max(region.Width, region.Height) * shrink > LongestSide;
    }

    private static void Fill(Copy copy, Texture texture)
    {
        copy.Version = texture.Version;
        int left = (int)copy.Region.X, bottom = (int)copy.Region.Y;
        int width = Math.Max(1, (int)MathF.Round(copy.Region.Width)), height = Math.Max(1, (int)MathF.Round(copy.Region.Height));
        var pixels = new Vector4[width * height];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                pixels[y * width + x] = Premultiplied(texture.Pixels![Math.Clamp(bottom + y, 0, texture.Height - 1) * texture.Width + Math.Clamp(left + x, 0, texture.Width - 1)]);
        for (var i = 0; i < copy.Halvings; i++) pixels = Halve(pixels, ref width, ref height);

        // The rim is repeated around it, so that its edge stays as clear as its middle.
        var framed = new uint[(width + 2) * (height + 2)];
        for (var y = 0; y < height + 2; y++)
            for (var x = 0; x < width + 2; x++)
            {
                var pixel = pixels[Math.Clamp(y - 1, 0, height - 1) * width + Math.Clamp(x - 1, 0, width - 1)];
                framed[y * (width + 2) + x] = new Color(pixel.X, pixel.Y, pixel.Z, pixel.W).ToBytes();
            }

        if (copy.Width == 0)
        {
            (copy.Width, copy.Height) = (width, height);
            (copy.X, copy.Y) = CanvasAtlas.Place(framed, width + 2, height + 2);
            copy.X++;
            copy.Y++;
        }
        else
        {
            CanvasAtlas.Write(framed, copy.X - 1, copy.Y - 1, width + 2, height + 2);
        }
    }

    private static Vector4 Premultiplied(uint pixel)
    {
        var alpha = (pixel >> 24) / 255f;
        return new Vector4((byte)pixel / 255f * alpha, (byte)(pixel >> 8) / 255f * alpha, (byte)(pixel >> 16) / 255f * alpha, alpha);
    }

    private static Vector4[] Halve(Vector4[] pixels, ref int width, ref int height)
    {
        int across = Math.Max(1, width / 2), up = Math.Max(1, height / 2);
        var halved = new Vector4[across * up];
        for (var y = 0; y < up; y++)
            for (var x = 0; x < across; x++)
            {
                int right = Math.Min(x * 2 + 1, width - 1), above = Math.Min(y * 2 + 1, height - 1);
                halved[y * across + x] = 0.25f * (
                    pixels[y * 2 * width + x * 2] + pixels[y * 2 * width + right] + pixels[above * width + x * 2] + pixels[above * width + right]);
            }

        (width, height) = (across, up);
        return halved;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void Forget()
    {
        Copies.Clear();
        Order.Clear();
        _restarts = CanvasAtlas.Restarts;
    }
}
