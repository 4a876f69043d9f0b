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
    private static uint[] _framed = [];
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
        if (texture.Filter == TextureFilter.Sharp || TooLarge(region, halvings) || texture.Waits || texture.Pixels is null)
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
        int width = Math.Max(1, (int)MathF.Round(copy.Region.Width) >> copy.Halvings), height = Math.Max(1, (int)MathF.Round(copy.Region.Height) >> copy.Halvings);
        // The rim is repeated around it, so that its edge stays as clear as its middle.
        var across = width + 2;
        var size = across * (height + 2);
        if (_framed.Length < size) _framed = new uint[size];
        var framed = _framed.AsSpan(0, size);
        for (var y = 0; y < height; y++)
        {
            var row = framed.Slice((y + 1) * across, across);
            Shrink(copy, texture, y, row.Slice(1, width));
            (row[0], row[^1]) = (row[1], row[^2]);
        }

        framed.Slice(across, across).CopyTo(framed);
        framed.Slice(height * across, across).CopyTo(framed[((height + 1) * across)..]);
        if (copy.Width == 0)
        {
            (copy.Width, copy.Height) = (width, height);
            (copy.X, copy.Y) = CanvasAtlas.Place(framed, across, height + 2);
            copy.X++;
            copy.Y++;
        }
        else
        {
            CanvasAtlas.Write(framed, copy.X - 1, copy.Y - 1, across, height + 2);
        }
    }

    /// <summary>One row of the copy. Each of its pixels is the middle of a square of the picture's, which is read only once: some are large, and come into view during a fight.</summary>
    private static void Shrink(Copy copy, Texture texture, int y, Span<uint> into)
    {
        int left = (int)copy.Region.X, bottom = (int)copy.Region.Y, side = 1 << copy.Halvings;
        Span<Vector4> sums = stackalloc Vector4[into.Length];
        sums.Clear();
        for (var part = 0; part < side; part++)
        {
            var from = texture.Pixels.AsSpan(Math.Clamp(bottom + y * side + part, 0, texture.Height - 1) * texture.Width, texture.Width);
            for (var x = 0; x < into.Length; x++)
                for (var i = left + x * side; i < left + (x + 1) * side; i++) sums[x] += Premultiplied(from[Math.Clamp(i, 0, from.Length - 1)]);
        }

        for (var x = 0; x < into.Length; x++)
        {
            var pixel = sums[x] / (side * side);
            into[x] = new Color(pixel.X, pixel.Y, pixel.Z, pixel.W).ToBytes();
        }
    }

    private static Vector4 Premultiplied(uint pixel)
    {
        var color = new Vector4((byte)pixel, (byte)(pixel >> 8), (byte)(pixel >> 16), 255f);
        return color * ((pixel >> 24) / (255f * 255f));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void Forget()
    {
        Copies.Clear();
        Order.Clear();
        _restarts = CanvasAtlas.Restarts;
    }
}
