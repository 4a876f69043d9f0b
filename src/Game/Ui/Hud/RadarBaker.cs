namespace Quellor;

/// <summary>The radar's shapes, white so that whoever shows them gives the colour, and its picture of the map.</summary>
public static partial class RadarBaker
{
    private const int Samples = 4;

    private static readonly Dictionary<string, Sprite> Made = [];
    private static Texture? _scanlines;

    /// <summary>Whether a point lies inside a shape. Both run from -1 to 1, u to the right and v upwards.</summary>
    public delegate bool Inside(float u, float v);

    public static Sprite Disc => Make("RadarDisc", 32, static (u, v) => u * u + v * v <= 0.88f);

    public static Sprite Ring => Make("RadarRing", 128, static (u, v) => MathF.Sqrt(u * u + v * v) is > 0.955f and <= 0.985f);

    /// <summary>A helicopter from above: crossed blades, a hub, and a tail.</summary>
    public static Sprite Gunship => Make("RadarGunship", 48, static (u, v) =>
        Seg(u, v, -0.78f, 0.62f, 0.78f, -0.3f, 0.09f) || Seg(u, v, 0.78f, 0.62f, -0.78f, -0.3f, 0.09f) || u * u + (v - 0.16f) * (v - 0.16f) <= 0.07f
        || Seg(u, v, 0f, 0.1f, 0f, -0.82f, 0.08f) || Seg(u, v, -0.26f, -0.84f, 0.26f, -0.84f, 0.08f));

    /// <summary>Two arms with a rotor at each end.</summary>
    public static Sprite Drone => Make("RadarDrone", 48, static (u, v) =>
        Seg(u, v, -0.55f, -0.55f, 0.55f, 0.55f, 0.1f) || Seg(u, v, -0.55f, 0.55f, 0.55f, -0.55f, 0.1f)
        || MathF.Sqrt(MathF.Pow(Math.Abs(u) - 0.6f, 2f) + MathF.Pow(Math.Abs(v) - 0.6f, 2f)) is > 0.2f and < 0.34f);

    /// <summary>Points up, with a notch at its back.</summary>
    public static Sprite Arrow => Make("RadarArrow", 48, static (u, v) => Tri(u, v, 0f, 0.95f, 0.72f, -0.8f, 0f, -0.38f) || Tri(u, v, 0f, 0.95f, 0f, -0.38f, -0.72f, -0.8f));

    /// <summary>One line in three, to be repeated.</summary>
    public static Texture Scanlines => _scanlines.Live() ??
        (_scanlines = new Texture(1, 3, [0xFFFFFFFF, 0x00FFFFFF, 0x00FFFFFF], "RadarScan") { Mipmaps = false, Filter = TextureFilter.Sharp });

    /// <summary>How often they repeat from bottom to top of the screen.</summary>
    public static float ScreenRepeats => Repeats(Screen.Height, Screen.Height / HudRules.ReferenceHeight);

    /// <summary>
    /// How often they repeat over so many pixels. Lines that aren't whole pixels high come and go as they run, and all of the picture pulses. Where they stand still, a part
    /// of it is darker.
    /// </summary>
    /// <param name="line">How high each should be, in pixels.</param>
    public static float Repeats(float pixels, float line) => pixels / (3f * Math.Max(1f, Maths.Round(line)));

    public static Sprite Make(string name, int size, Inside inside) =>
        Made.TryGetValue(name, out var known) && known.Exists() ? known : Made[name] = Draw(name, size, inside);

    private static Sprite Draw(string name, int size, Inside inside)
    {
        return Sprite.Paint(size, size, (x, y) =>
        {
            var hits = 0;
            for (var k = 0; k < Samples * Samples; k++)
            {
                var u = x + ((k % Samples + 0.5f) / Samples - 0.5f) / size;
                var v = y + ((k / Samples + 0.5f) / Samples - 0.5f) / size;
                if (inside(u * 2f - 1f, v * 2f - 1f)) hits++;
            }

            return Color.White.WithAlpha(hits / (float)(Samples * Samples));
        }, default, name);
    }

    /// <summary>Near a line between two points.</summary>
    private static bool Seg(float u, float v, float ax, float ay, float bx, float by, float radius)
    {
        var (from, along, at) = (new Vector2(ax, ay), new Vector2(bx - ax, by - ay), new Vector2(u, v));
        return Vector2.DistanceSquared(at, from + along * Maths.Clamp01(Vector2.Dot(at - from, along) / along.LengthSquared())) <= radius * radius;
    }

    private static bool Tri(float u, float v, float ax, float ay, float bx, float by, float cx, float cy)
    {
        var ab = (bx - ax) * (v - ay) - (by - ay) * (u - ax);
        var bc = (cx - bx) * (v - by) - (cy - by) * (u - bx);
        var ca = (ax - cx) * (v - cy) - (ay - cy) * (u - cx);
        return !((ab < 0f || bc < 0f || ca < 0f) && (ab > 0f || bc > 0f || ca > 0f));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Made.Clear();
        _scanlines = null;
    }
}
