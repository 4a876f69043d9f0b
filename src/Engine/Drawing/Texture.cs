namespace Quellor.Engine;

public enum TextureFilter { Smooth, Sharp }

public enum TextureWrap { Repeat, Clamp }

/// <summary>A picture made in code: RGBA8 in sRGB, bottom row first. The renderer uploads it when it is first drawn.</summary>
public class Texture : EngineObject
{
    /// <summary>Pixels up to which a picture is painted by one core. Icons and plates are, so that classes may keep them in static fields.</summary>
    private const int PaintedAlone = 256 * 128;

    /// <summary>More changed parts than this are uploaded together with all the rest.</summary>
    private const int MostParts = 256;

    /// <summary>Sheets with more pictures a side are taken as if each were full.</summary>
    private const int KnownSheet = 2;

    private Func<uint[]>? _unpainted;

    /// <summary>By pictures a side.</summary>
    private readonly (int Version, Vector4[] Parts)?[] _filled = new (int, Vector4[])?[KnownSheet + 1];

    public Texture(int width, int height, uint[]? pixels = null, string name = "")
    {
        if (width < 1 || height < 1) throw new ArgumentOutOfRangeException(nameof(width), "A texture has at least one pixel.");
        if (pixels is not null && pixels.Length != width * height) throw new ArgumentException("One value a pixel is needed.", nameof(pixels));
        Width = width;
        Height = height;
        Pixels = pixels;
        Name = name;
    }

    /// <summary>Painted at once where there is a renderer, so that nobody waits for it in the middle of a frame. Headless hardly any is ever looked at.</summary>
    private Texture(int width, int height, string name, Func<float, float, Color> paint)
        : this(width, height, null, name)
    {
        _unpainted = () => Fill(width, height, paint);
        if (PaintsNow) _ = Pixels;
    }

    /// <summary>Headless too: for who wants to know what a frame costs in a window.</summary>
    public static bool PaintsAtOnce { get; set; }

    /// <summary>Nobody has looked at it, and nobody draws.</summary>
    internal bool Waits => _unpainted is not null && !PaintsNow;

    internal static bool PaintsNow => PaintsAtOnce || GlRenderer.Current is not null;

    public int Width { get; }

    public int Height { get; }

    /// <summary>Red in the lowest byte, see <see cref="Color.ToBytes"/>. Null for targets that only the renderer fills.</summary>
    public uint[]? Pixels
    {
        get
        {
            if (_unpainted is not null) (field, _unpainted) = (_unpainted(), null);
            return field;
        }
    }

    public TextureFilter Filter { get; init; } = TextureFilter.Smooth;

    public TextureWrap Wrap { get; init; } = TextureWrap.Repeat;

    /// <summary>Smaller copies for the distance. Off for pictures of the interface.</summary>
    public bool Mipmaps { get; init; } = true;

    /// <summary>
    /// Metres between the lowest and the highest place of the surface that it shows. Its opacity then tells the height, on opaque materials.
    /// </summary>
    public float Relief { get; init; }

    /// <summary>It has no rows or joints, so drawing may shift it here and there to hide that it repeats.</summary>
    public bool Loose { get; init; }

    /// <summary>Rises when the pixels change.</summary>
    public int Version { get; private set; } = 1;

    /// <summary>Large enough to have smaller copies like any other: programs that know one kind of texture needn't be made for another.</summary>
    public static Texture White { get; } = new(4, 4, [.. Enumerable.Repeat(0xFFFFFFFF, 16)], "White");

    /// <summary>Paints every pixel; x and y are 0 to 1 at pixel centres. See <see cref="Pattern"/> for things to paint.</summary>
    public static Texture Paint(int width, int height, Func<float, float, Color> paint, string name = "", TextureWrap wrap = TextureWrap.Repeat) =>
        new(width, height, name, paint) { Wrap = wrap };

    /// <summary>Paints a square of a solid surface: its colour, whose opacity says how high the place lies (0 to 1).</summary>
    /// <param name="relief">Metres between the lowest and the highest place.</param>
    /// <param name="loose">See <see cref="Loose"/>.</param>
    public static Texture PaintSurface(string name, int size, float relief, Func<float, float, Color> paint, bool loose = false) =>
        new(size, size, name, paint) { Relief = relief, Loose = loose };

    /// <summary>
    /// The part of each picture of a sheet in which anything shows: left, bottom, right and top, 0 to 1. Puffs and glows have wide clear rims, which would
    /// cost as much to draw as all the rest.
    /// </summary>
    /// <param name="side">Pictures a side.</param>
    internal ReadOnlySpan<Vector4> FilledParts(int side)
    {
        side = Math.Clamp(side, 1, KnownSheet + 1);
        if (_filled[side - 1] is { } known && known.Version == Version) return known.Parts;
        var parts = new Vector4[KnownSheet * KnownSheet];
        Array.Fill(parts, new Vector4(0f, 0f, 1f, 1f));
        if (side <= KnownSheet && Pixels is { } pixels)
            for (var i = 0; i < side * side; i++) parts[i] = FilledPart(pixels, Width / side, Height / side, i % side, i / side);
        _filled[side - 1] = (Version, parts);
        return parts;
    }

    private Vector4 FilledPart(uint[] pixels, int wide, int tall, int column, int row)
    {
        var (left, bottom, right, top) = (wide, tall, 0, 0);
        for (var y = 0; y < tall; y++)
            for (var x = 0; x < wide; x++)
                if (pixels[(row * tall + y) * Width + column * wide + x] >> 24 > 0) (left, bottom, right, top) = (Math.Min(left, x), Math.Min(bottom, y), Math.Max(right, x + 1), y + 1);
        // Smoothed, a pixel reaches into its neighbours.
        return new Vector4(Math.Max(left - 1f, 0f) / wide, Math.Max(bottom - 1f, 0f) / tall, Math.Min(right + 1f, wide) / wide, Math.Min(top + 1f, tall) / tall);
    }

    /// <summary>
    /// Rows of large ones are painted side by side on all cores. So a painter must not keep state, nor read static fields of a class whose
    /// own initialisation paints: the other cores would wait for that for ever.
    /// </summary>
    private static uint[] Fill(int width, int height, Func<float, float, Color> paint)
    {
        var pixels = new uint[width * height];
        if (pixels.Length > PaintedAlone) Parallel.For(0, height, FillRow);
        else for (var y = 0; y < height; y++) FillRow(y);
        return pixels;

        void FillRow(int y)
        {
            for (var x = 0; x < width; x++) pixels[y * width + x] = paint((x + 0.5f) / width, (y + 0.5f) / height).ToBytes();
        }
    }

    /// <summary>The version in which all of it changed last; since then only <see cref="ChangedParts"/> did.</summary>
    internal int WholeVersion { get; private set; } = 1;

    /// <summary>Left, bottom, width and height of what has changed since the last upload.</summary>
    internal List<(int X, int Y, int Width, int Height)> ChangedParts => field ??= [];

    /// <summary>Call after writing to <see cref="Pixels"/>.</summary>
    public void Changed()
    {
        Version++;
        WholeVersion = Version;
        ChangedParts.Clear();
    }

    /// <summary>Call after writing to a part only.</summary>
    public void Changed(int x, int y, int width, int height)
    {
        if (ChangedParts.Count >= MostParts)
        {
            Changed();
            return;
        }

        Version++;
        ChangedParts.Add((x, y, width, height));
    }

    public void Destroy() => Destroyed = true;
}
