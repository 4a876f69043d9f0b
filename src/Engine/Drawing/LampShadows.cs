namespace Quellor.Engine;

/// <summary>
/// Shadows of lamps that hang still over things that stand still. How far each lamp sees is looked up once, before the first picture of a scene;
/// from then on a surface only compares. Light that goes upwards casts no shadow.
/// </summary>
public static class LampShadows
{
    /// <summary>Directions along each side of a lamp's map, which holds all that lies below it.</summary>
    internal const int Side = 48;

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
            for (var i = 0; i < Side * Side; i++) _nearness[start + i] = NearnessOf(light, Way(i % Side, i / Side));
        }

        Waiting.Clear();
        Version++;
    }

    private static float NearnessOf(Light light, Vector3 way)
    {
        const float Through = 0.1f;
        for (var from = light.ShadowsFrom; from < light.Range; from += Through)
        {
            if (!Physics.Ray(light.Transform.Position + way * from, way, light.Range - from, _mask, out var hit)) return 0f;
            from += hit.Distance;
            if (hit.Collider.Object != light.Pole) return 1f / Math.Max(from, 0.05f);
        }

        return 0f;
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
