namespace Quellor.Engine;

/// <summary>
/// One texture with every glyph and every small picture that canvases show, so that a whole screen is drawn in a handful of draws.
/// Its pixels are premultiplied. It has room for more than a match shows, and is emptied between matches: when it fills up all the same,
/// it starts afresh with what is still shown.
/// </summary>
internal static class CanvasAtlas
{
    private const int Width = 2048, Height = 4096;

    /// <summary>Rows of pictures that are about equally high. Y, height, and how far it is filled.</summary>
    private static readonly List<(int Y, int Height, int Filled)> Shelves = [];
    private static uint[] _pixels = [];
    [Live]
    private static Texture? _texture;

    public static Texture Texture => _texture ?? Begin();

    private static int Top => Shelves.Count == 0 ? 0 : Shelves[^1].Y + Shelves[^1].Height;

    /// <summary>Rises when the atlas has forgotten everything, so that it has to be painted anew.</summary>
    public static int Restarts { get; private set; }

    /// <summary>The middle of a white spot, for plain surfaces.</summary>
    public static Vector2 White => new(2f / Width, 2f / Height);

    /// <summary>Finds room for a picture and copies it there. Returns its lower left pixel.</summary>
    /// <param name="pixels">Rows from the bottom up.</param>
    public static (int X, int Y) Place(ReadOnlySpan<uint> pixels, int width, int height)
    {
        // The white spot comes first, also when a picture is what asks first.
        if (!_texture.Exists()) Begin();
        // An empty pixel around each keeps neighbours from shining in.
        var (x, y) = FindRoom(width + 1, height + 1);
        Write(pixels, x, y, width, height);
        return (x, y);
    }

    public static void Write(ReadOnlySpan<uint> pixels, int x, int y, int width, int height)
    {
        for (var row = 0; row < height; row++) pixels.Slice(row * width, width).CopyTo(_pixels.AsSpan((y + row) * Width + x));
        Texture.Changed(x, y, width, height);
    }

    /// <summary>From pixels to parts of the texture.</summary>
    public static Rect Coordinates(float x, float y, float width, float height) => new(x / Width, y / Height, width / Width, height / Height);

    private static (int X, int Y) FindRoom(int width, int height)
    {
        var best = -1;
        for (var i = 0; i < Shelves.Count; i++)
        {
            var shelf = Shelves[i];
            if (shelf.Height < height || shelf.Height > height + height / 4 + 2 || shelf.Filled + width > Width) continue;
            if (best < 0 || shelf.Height < Shelves[best].Height) best = i;
        }

        if (best < 0)
        {
            var y = Top;
            if (y + height > Height)
            {
                Restart();
                Begin();
                return FindRoom(width, height);
            }

            best = Shelves.Count;
            Shelves.Add((y, height, 0));
        }

        var found = Shelves[best];
        Shelves[best] = found with { Filled = found.Filled + width };
        return (found.Filled, found.Y);
    }

    private static Texture Begin()
    {
        _pixels = new uint[Width * Height];
        _texture = new Texture(Width, Height, _pixels, "Canvas atlas") { Mipmaps = false, Wrap = TextureWrap.Clamp };
        PlaceWhite();
        return _texture;
    }

    private static void PlaceWhite()
    {
        Span<uint> white = stackalloc uint[16];
        white.Fill(0xFFFFFFFF);
        Place(white, 4, 4);
    }

    [LoadHook(LoadPhase.StaticReset, -10)]
    internal static void Restart()
    {
        ForgetAll();
        _pixels = [];
        _texture = null;
    }

    private static void ForgetAll()
    {
        Shelves.Clear();
        Restarts++;
    }

    /// <summary>Behind a loading picture nobody waits for what has to be painted anew. Canvases that aren't shown just now would hold another texture's pixels for long.</summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void JoinScenes() => Scenes.Loaded += static _ =>
    {
        if (Top <= Height / 2) return;
        ForgetAll();
        Array.Clear(_pixels);
        Texture.Changed();
        PlaceWhite();
    };
}
