namespace Quellor;

// Whether a shot passed so close to a moving limb that whoever fired it saw a hit.
public sealed partial class HitVolumes
{
    /// <summary>Metres by which a shot may miss the posed head or arm.</summary>
    private const float HeadSlack = 0.04f, ArmSlack = 0.08f;

    /// <summary>Half of the room in which the legs move.</summary>
    private static readonly Vector3 LegRoom = new(0.21f, 0.45f, 0.12f);

    /// <summary>Names the volume that the shot would have hit first, within <paramref name="limit"/> metres.</summary>
    /// <param name="origin">Of the shot.</param>
    /// <param name="direction">Of length 1.</param>
    /// <param name="limit">Metres.</param>
    /// <param name="hit">Where it would have hit.</param>
    public bool AlmostHit(Vector3 origin, Vector3 direction, float limit, out RayHit hit)
    {
        hit = default;
        Collider? best = null;
        if (_head.Exists() && _head.Enabled)
        {
            var center = _head.Transform.Position;
            var gap = CoopGuardRules.RaySegmentGap(origin, direction, center, center, out var along);
            if (gap <= _head.Radius * _head.Transform.Scale.X + HeadSlack && along < limit) (best, limit) = (_head, along);
        }

        foreach (var arm in _limbs.AsSpan(0, FirstLeg))
        {
            if (!arm.Exists() || !arm.Enabled) continue;
            var size = arm.Transform.Scale.Y;
            var reach = arm.Transform.Up * (size * (arm.Height * 0.5f - arm.Radius));
            var gap = CoopGuardRules.RaySegmentGap(origin, direction, arm.Transform.Position - reach, arm.Transform.Position + reach, out var along);
            if (gap <= size * arm.Radius + ArmSlack && along < limit) (best, limit) = (arm, along);
        }

        if (_legRoom.Exists() && _limbs[FirstLeg] is var leg && leg.Exists() && leg.Enabled)
        {
            var size = _legRoom.Scale.Y;
            if (CoopGuardRules.RayEntersBox(_legRoom.InverseTransformPoint(origin), _legRoom.InverseTransformDirection(direction), LegRoom, limit / size, out var entry) && entry * size < limit)
                (best, limit) = (leg, entry * size);
        }

        if (best is null) return false;
        var toBest = best.Bounds.Center - origin;
        if (!best.Ray(origin, toBest, toBest.Length() + 5f, out hit)) return false;
        hit = hit with { Point = origin + direction * limit, Normal = -direction, Distance = limit };
        return true;
    }
}
