namespace Quellor.Engine;

/// <summary>
/// Daylight that finds its way under roofs: through doors, windows and holes, and back from walls that stand in the open. How much comes to a place, and from
/// where, is looked up once, before the first picture of a scene; from then on rooms are brighter where one sees out of them.
/// </summary>
public static class Daylight
{
    /// <summary>Metres between two places across, and up.</summary>
    internal const float Apart = 2f, Storey = 1.5f;

    private const int Ways = 40, MostPlaces = 200_000;
    private const float Far = 40f, Ceiling = 16f, Outside = 0.45f, Inside = 0.06f;

    private static readonly Vector3[] Around = Enumerable.Range(0, Ways).Select(Way).ToArray();

    private static Bounds _wanted;
    private static int _mask;

    /// <summary>From where the light comes, as x, y and z about 128, and how much it is.</summary>
    internal static byte[] Places { get; private set; } = [128, 128, 128, 0];

    internal static (int X, int Y, int Z) Size { get; private set; } = (1, 1, 1);

    internal static Vector3 Start { get; private set; }

    /// <summary>Rises when they have changed.</summary>
    internal static int Version { get; private set; }

    /// <summary>From now on, what stands on these layers keeps the daylight out of rooms in this part of the world.</summary>
    public static void Cast(Bounds area, int mask) => (_wanted, _mask) = (area, mask);

    internal static void Trace()
    {
        if (_mask == 0) return;
        var size = _wanted.Size;
        Size = ((int)(size.X / Apart) + 1, (int)(size.Y / Storey) + 1, (int)(size.Z / Apart) + 1);
        Start = _wanted.Min;
        if (Size.X * Size.Y * Size.Z > MostPlaces) Size = (1, 1, 1);
        var light = new Vector4[Size.X * Size.Y * Size.Z];
        for (var i = 0; i < light.Length; i++)
            light[i] = At(Start + new Vector3(i % Size.X * Apart, i / Size.X % Size.Y * Storey, i / (Size.X * Size.Y) * Apart));
        Places = new byte[light.Length * 4];
        for (var i = 0; i < light.Length; i++) Keep(light[i].W < 0f ? Beside(light, i) : light[i], i * 4);
        _mask = 0;
        Version++;
    }

    /// <summary>Below zero within walls.</summary>
    private static Vector4 At(Vector3 place)
    {
        if (Physics.CheckSphere(place, 0.05f, _mask)) return new Vector4(0f, 0f, 0f, -1f);
        // Under the open sky nobody asks.
        if (!Physics.Ray(place, Vector3.UnitY, Ceiling, _mask, out _)) return new Vector4(0f, 0.3f, 0f, 0.6f);
        var sum = Vector4.Zero;
        foreach (var way in Around)
        {
            var light = way.Y > -0.1f ? 1f : Inside;
            if (Physics.Ray(place, way, Far, _mask, out var hit)) light = Physics.Ray(hit.Point + hit.Normal * 0.1f, Vector3.UnitY, Ceiling, _mask, out _) ? Inside : Outside;
            sum += new Vector4(way, 1f) * light;
        }

        return sum / Ways;
    }

    /// <summary>What stands in a wall is lit as the rooms around it are.</summary>
    private static Vector4 Beside(Vector4[] light, int at)
    {
        var (sum, whole) = (Vector4.Zero, 0);
        foreach (var step in (ReadOnlySpan<int>)[1, -1, Size.X * Size.Y, -Size.X * Size.Y, Size.X, -Size.X])
        {
            if (at + step < 0 || at + step >= light.Length || light[at + step].W < 0f) continue;
            sum += light[at + step];
            whole++;
        }

        return whole == 0 ? new Vector4(0f, 0f, 0f, 0.1f) : sum / whole;
    }

    private static void Keep(Vector4 light, int at)
    {
        for (var i = 0; i < 3; i++) Places[at + i] = (byte)Math.Clamp(128f + light[i] * 254f, 0f, 255f);
        Places[at + 3] = (byte)Math.Clamp(light.W * 255f, 0f, 255f);
    }

    private static Vector3 Way(int i)
    {
        var up = 1f - (i + 0.5f) * 2f / Ways;
        var (sine, cosine) = MathF.SinCos(i * 2.39996f);
        return new Vector3(cosine * MathF.Sqrt(1f - up * up), up, sine * MathF.Sqrt(1f - up * up));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        (_mask, Size, Places) = (0, (1, 1, 1), [128, 128, 128, 0]);
        Version++;
    }
}
