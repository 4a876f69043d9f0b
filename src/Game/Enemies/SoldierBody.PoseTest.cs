/*
 * Compares a shot's ray with the posed head, the arms and a box around the legs, and reports the
 * nearest one it enters or narrowly passes. Each find lowers limit, so a later volume wins only
 * when it lies nearer along the ray.
 */
namespace Quellor;

// The host asks whether a client's shot passed so close to a moving limb that the client saw a hit.
public sealed partial class SoldierBody
{
    /// <summary>Metres by which a shot may miss the posed head or arm.</summary>
    private const float HeadSlack = 0.04f, ArmSlack = 0.08f;

    public override bool PoseSlackHit(Vector3 origin, Vector3 direction, float limit, out RayHit hit)
    {
        hit = default;
        if (!_animated || _proneHitsOn) return false;
        Collider? best = null;
        if (_hitHead.Exists() && _hitHead.Enabled)
        {
            var center = _hitHead.Transform.Position;
            // Both ends of the segment are the same point, which makes this the gap between the
            // ray and the head's centre.
            var gap = CoopGuardRules.RaySegmentGap(origin, direction, center, center, out var along);
            if (gap <= _hitHead.Radius * _hitHead.Transform.Scale.X + HeadSlack && along < limit) (best, limit) = (_hitHead, along);
        }

        for (var i = 0; i < FirstLeg; i++)
        {
            if (!_limbHits[i].Exists() || _limbHits[i] is not { Enabled: true } arm) continue;
            var size = arm.Transform.Scale.Y;
            // Half of the capsule's straight axis: with height 0.6, radius 0.1 and scale 1 it is
            // 0.2 to either side.
            var reach = arm.Transform.Up * (size * (arm.Height * 0.5f - arm.Radius));
            var gap = CoopGuardRules.RaySegmentGap(origin, direction, arm.Transform.Position - reach, arm.Transform.Position + reach, out var along);
            if (gap <= size * arm.Radius + ArmSlack && along < limit) (best, limit) = (arm, along);
        }

        if (_legRoom.Exists() && _limbHits[FirstLeg].Exists() && _limbHits[FirstLeg] is { Enabled: true } leg)
        {
            var size = _legRoom.Scale.Y;
            // The box is tested in its own units, so limit is divided by the scale and the entry
            // multiplied back.
            if (CoopGuardRules.RayEntersBox(_legRoom.InverseTransformPoint(origin), _legRoom.InverseTransformDirection(direction), LegRoom, limit / size, out var entry) && entry * size < limit)
                (best, limit) = (leg, entry * size);
        }

        if (best is null) return false;
        var toBest = best.Bounds.Center - origin;
        // A ray at the collider's centre fills in the hit even where the shot itself passed by;
        // place, normal and distance are then set from the shot.
        if (!best.Ray(origin, toBest, toBest.Length() + 5f, out hit)) return false;
        hit = hit with { Point = origin + direction * limit, Normal = -direction, Distance = limit };
        return true;
    }
}
