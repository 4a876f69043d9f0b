namespace Quellor.Engine;

/// <summary>
/// Shadows of lamps that hang still over things that stand still. How far each lamp sees is looked up once, before the first picture of a scene;
/// from then on a surface only compares. Light that goes upwards casts no shadow.
/// </summary>
public static class LampShadows
{
    /// <summary>Directions along each side of a lamp's map, which holds all that lies below it.</summary>
    internal const int Side = 48;

    /// <summary>Metres around a lamp in which its own pole and shade stand.</summary>
    private const float Own = 1.2f;

    /// <summary>All maps together fit into the smallest buffer texture there is.</summary>
    private const int MostLamps = 65_536 / (Side * Side);

    private static readonly List<Light> Waiting = [];
    private static float[] _nearness = [0f];
    private static int _mask;

    /// <summary>For each direction 1 / metres to what the light meets, 0 where it meets nothing.</summary>
    internal static ReadOnlySpan<float> Nearness => _nearness;

    /// <summary>Rises when they have changed.</summary>
    internal static int Version { get; private set; }

    /// <summary>From now on, these lamps cast shadows of what stands on these layers. Those that come first matter most; there is room for 28.</summary>
    public static void Cast(IEnumerable<Light> lamps, int mask)
    {
        Waiting.Clear();
        Waiting.AddRange(lamps.Take(MostLamps));
        _mask = mask;
    }

    internal static void Trace()
    {
        if (Waiting.Count == 0) return;
        _nearness = new float[Waiting.Count * Side * Side];
        for (var lamp = 0; lamp < Waiting.Count; lamp++)
        {
            var (light, start) = (Waiting[lamp], lamp * Side * Side);
            if (!light.Exists()) continue;
            light.ShadowMap = start + 1;
            for (var i = 0; i < Side * Side; i++)
            {
                var way = Way(i % Side, i / Side);
                if (Physics.Ray(light.Transform.Position + way * Own, way, light.Range - Own, _mask, out var hit)) _nearness[start + i] = 1f / (hit.Distance + Own);
            }
        }

        Waiting.Clear();
        Version++;
    }

    /// <summary>The lower half of all directions, laid out on a square without much distortion.</summary>
    private static Vector3 Way(int column, int row)
    {
        float u = column * 2f / (Side - 1f) - 1f, v = row * 2f / (Side - 1f) - 1f, x = (u + v) * 0.5f, z = (u - v) * 0.5f;
        return new Vector3(x, Math.Min(MathF.Abs(x) + MathF.Abs(z) - 1f, -0.001f), z).Direction();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Waiting.Clear();
        _nearness = [0f];
        Version++;
    }
}
