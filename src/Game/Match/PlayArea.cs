namespace Quellor;

/// <summary>How far the fight reaches: for what circles over it, for the radar, and for pictures of the whole map.</summary>
public sealed class PlayArea : Component
{
    public static readonly Vector3 ZirodidezCentre = new(0f, 0f, 7.5f);

    private const float ZirodidezHalfX = 55f;
    private const float ZirodidezHalfZ = 48f;
    private const float Entry = 17f;
    private const float Exit = 30f;
    private const float LeastHalf = 20f;

    private static int _resolvedScene = int.MinValue;
    private static Extent _extent;

    /// <summary>Along x and z.</summary>
    public Vector2 halfExtents = new(ZirodidezHalfX, ZirodidezHalfZ);

    public float groundY;

    /// <summary>Metres beyond the longer half within which a gunship has arrived.</summary>
    public float entryMargin = Entry;

    /// <summary>Metres beyond the longer half from which a gunship has left.</summary>
    public float exitMargin = Exit;

    /// <summary>By x and z, how high the slopes around the map are, which are only seen; <see cref="float.MinValue"/> where there are none.</summary>
    public Func<float, float, float>? slopes;

    private readonly record struct Extent(Vector3 Centre, float HalfX, float HalfZ, float EntryRadius, float ExitRadius, float Ground, Func<float, float, float>? Slopes = null);

    public static Vector3 Centre => Resolved.Centre;

    public static float HalfX => Resolved.HalfX;

    public static float HalfZ => Resolved.HalfZ;

    public static float EntryRadius => Resolved.EntryRadius;

    public static float ExitRadius => Resolved.ExitRadius;

    public static float GroundY => Resolved.Ground;

    public static float SlopeAt(Vector3 place) => Resolved.Slopes?.Invoke(place.X, place.Z) ?? float.MinValue;

    private static Extent Resolved
    {
        get
        {
            if (_resolvedScene == Scenes.Active.Handle) return _extent;
            _resolvedScene = Scenes.Active.Handle;
            return _extent = FromScene() ?? (MapCatalog.UseLegacyGateLandmarks ? null : FromGates())
                ?? new Extent(ZirodidezCentre, ZirodidezHalfX, ZirodidezHalfZ, ZirodidezHalfX + Entry, ZirodidezHalfX + Exit, 0f);
        }
    }

    private static Extent? FromScene()
    {
        if (Scenes.FindFirst<PlayArea>() is not { } area) return null;
        float x = Math.Max(area.halfExtents.X, 5f), z = Math.Max(area.halfExtents.Y, 5f), longer = Math.Max(x, z);
        var entry = longer + Math.Max(area.entryMargin, 0f);
        return new Extent(area.Transform.Position with { Y = area.groundY }, x, z, entry, Math.Max(entry + 5f, longer + area.exitMargin), area.groundY, area.slopes);
    }

    private static Extent? FromGates()
    {
        var regions = Scenes.FindAll<SpawnRegion>();
        if (regions.Count < 2) return null;
        var gates = Bounds.Empty;
        foreach (var region in regions) gates = gates.With(region.GatePosition);
        float x = Math.Max(0.9f * gates.Extents.X, LeastHalf), z = Math.Max(0.9f * gates.Extents.Z, LeastHalf), longer = Math.Max(x, z);
        return new Extent(gates.Center with { Y = gates.Min.Y }, x, z, longer + Entry, longer + Exit, gates.Min.Y);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _resolvedScene = int.MinValue;
}
