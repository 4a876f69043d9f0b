namespace Quellor;

/// <summary>Leaves that one walks through but doesn't see through from afar: whoever crouches in or behind them is hidden, from players as from enemies.</summary>
public sealed class Thicket : Component
{
    /// <summary>Share of its half width from which on leaves stand too thinly to hide anybody.</summary>
    private const float Dense = 0.8f;

    /// <summary>Metres from which somebody is seen through them: nobody lies safely at another's feet.</summary>
    private const float SeenThrough = 4f;

    private static readonly List<Thicket> Standing = new(64);

    /// <summary>Metres across and up, from its foot.</summary>
    public Vector3 size = Vector3.One;

    private Vector3 _middle, _half;

    /// <summary>Whether leaves stand between two points, or around one of them.</summary>
    public static bool Hides(Vector3 from, Vector3 to)
    {
        if (Vector3.DistanceSquared(from, to) < SeenThrough * SeenThrough) return false;
        foreach (var thicket in Standing)
        {
            // As if it were a ball of radius 1.
            Vector3 start = (from - thicket._middle) / thicket._half, way = (to - thicket._middle) / thicket._half - start;
            var nearest = start + way * Maths.Clamp01(-Vector3.Dot(start, way) / Math.Max(way.LengthSquared(), 1e-6f));
            if (nearest.LengthSquared() < 1f) return true;
        }

        return false;
    }

    protected override void OnEnabled()
    {
        (_middle, _half) = (Transform.Position + Vector3.UnitY * (size.Y * 0.5f), size * (0.5f * Dense));
        Standing.Add(this);
    }

    protected override void OnDisabled() => Standing.Remove(this);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Standing.Clear();
}
