namespace Quellor;

public enum ThrowPreviewKind : byte { Frag, Flash }

/// <summary>Foretells how something thrown will fly, bounce and come to rest, in steps of a thirtieth of a second.</summary>
public static class ThrowFlight
{
    public const float Step = 1f / 30f;

    private const float Radius = 0.07f, Bounce = 0.38f, SettleSpeed = 0.8f, FloorSlope = 0.6f, Clear = 0.01f;

    /// <summary>Turns sharper than this always stay in a thinned path.</summary>
    private const float KinkCosine = 0.9f;

    /// <param name="Count">Points that were written.</param>
    /// <param name="FirstHit">The point where it first touches something; -1 for none.</param>
    /// <param name="Normal">Of the surface it ends on; up in the air.</param>
    public readonly record struct Path(int Count, int FirstHit, Vector3 End, Vector3 Normal);

    public static Path Simulate(Vector3 origin, Vector3 velocity, float seconds, Span<Vector3> points)
    {
        points[0] = origin;
        var steps = Math.Min(points.Length - 1, (int)MathF.Ceiling(Math.Max(seconds, 0f) / Step));
        var (at, firstHit, normal) = (origin, -1, Vector3.UnitY);
        for (var i = 1; i <= steps; i++)
        {
            var way = velocity * Step + Physics.Gravity * (Step * Step * 0.5f);
            var length = way.Length();
            normal = Vector3.UnitY;
            if (length > 0.00001f && ThrowGlass.Cast(at, Radius, way / length, out var hit, length, Combatant.EnvMask))
            {
                ThrowGlass.Through(at, at + way / length * hit.Distance, Radius, ref velocity, ThrowGlass.ThrownKeep, breakPanes: false);
                velocity = Vector3.Reflect(velocity + Physics.Gravity * (Step * hit.Distance / length), hit.Normal) * Bounce;
                if (hit.Normal.Y > FloorSlope) velocity.Y *= 0.5f;
                if (firstHit < 0) firstHit = i;
                normal = hit.Normal;
                at = hit.Point + hit.Normal * (Radius + Clear);
                points[i] = at;
                if (hit.Normal.Y > FloorSlope && velocity.Length() < SettleSpeed) return new Path(i + 1, firstHit, at, normal);
                continue;
            }

            ThrowGlass.Through(at, at + way, Radius, ref velocity, ThrowGlass.ThrownKeep, breakPanes: false);
            at += way;
            velocity += Physics.Gravity * Step;
            points[i] = at;
        }

        return new Path(steps + 1, firstHit, at, normal);
    }

    /// <summary>Keeps the ends, the first touch and the kinks, and as many of the points between as fit.</summary>
    /// <returns>How many were written, and where the first touch is among them.</returns>
    public static (int Count, int FirstHit) Thin(ReadOnlySpan<Vector3> path, int firstHit, Span<Vector3> kept)
    {
        if (path.Length <= kept.Length)
        {
            path.CopyTo(kept);
            return (path.Length, firstHit);
        }

        var always = 2;
        for (var i = 1; i < path.Length - 1; i++)
            if (i == firstHit || IsKink(path, i)) always++;
        var stride = (path.Length - 1) / (float)Math.Max(kept.Length - always + 1, 1);
        var (count, hitAt, mark) = (0, -1, 0f);
        for (var i = 0; i < path.Length; i++)
        {
            var last = i == path.Length - 1;
            var due = i >= mark;
            while (mark <= i) mark += stride;
            if (!due && !last && i != firstHit && !IsKink(path, i)) continue;
            if (count == kept.Length && !last) continue;
            if (count == kept.Length) count--;
            if (i == firstHit) hitAt = count;
            kept[count++] = path[i];
        }

        return (count, hitAt);
    }

    private static bool IsKink(ReadOnlySpan<Vector3> path, int i)
    {
        if (i <= 0 || i >= path.Length - 1) return false;
        var (before, after) = (path[i] - path[i - 1], path[i + 1] - path[i]);
        var lengths = before.Length() * after.Length();
        return before.Length() > 0.0001f && after.Length() > 0.0001f && Vector3.Dot(before, after) < lengths * KinkCosine;
    }
}
