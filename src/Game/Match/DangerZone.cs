namespace Quellor;

/// <summary>
/// Ground on which somebody is about to be hurt. Whatever blows up, burns or comes down there marks it, and companions keep out of it as
/// players do. It lasts as long as its source does, or until it is ended.
/// </summary>
public sealed class DangerZone
{
    /// <summary>Metres beyond a rim at which one feels safe.</summary>
    public const float Margin = 0.6f;

    private static readonly List<DangerZone> Marked = new(32);

    private readonly Vector3? _at;
    private readonly float _height;

    private DangerZone(Component source, float radius, Vector3? at, float height) => (Source, Radius, _at, _height) = (source, radius, at, height);

    /// <summary>What will hurt.</summary>
    public Component Source { get; }

    public float Radius { get; }

    public Vector3 Centre => _at ?? Source.Transform.Position;

    /// <param name="at">Left out, the zone goes where its source goes.</param>
    /// <param name="height">Metres above and below within which it counts.</param>
    public static DangerZone Mark(Component source, float radius, Vector3? at = null, float height = 3f)
    {
        // Where nobody has companions, nobody asks.
        Marked.RemoveAll(static one => !one.Source.Exists());
        var zone = new DangerZone(source, radius, at, height);
        Marked.Add(zone);
        return zone;
    }

    /// <summary>The zone in which a place lies, the first that was marked; null when it is safe there.</summary>
    public static DangerZone? At(Vector3 place)
    {
        for (var i = 0; i < Marked.Count; i++)
        {
            if (!Marked[i].Source.Exists()) Marked.RemoveAt(i--);
            else if (Marked[i].Covers(place)) return Marked[i];
        }

        return null;
    }

    public void End() => Marked.Remove(this);

    private bool Covers(Vector3 place)
    {
        var way = place - Centre;
        return Math.Abs(way.Y) <= _height && way.Flat().LengthSquared() < Radius * Radius;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Marked.Clear();
}
