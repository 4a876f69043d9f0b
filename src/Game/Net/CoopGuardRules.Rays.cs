namespace Quellor;

// How near a shot passes.
public static partial class CoopGuardRules
{
    /// <summary>The least distance between a ray and a segment.</summary>
    /// <param name="direction">Of length 1.</param>
    /// <param name="along">Metres along the ray to where it is nearest; 0 when that lies behind its start.</param>
    public static float RaySegmentGap(Vector3 origin, Vector3 direction, Vector3 from, Vector3 to, out float along)
    {
        Vector3 segment = to - from, start = origin - from;
        float length = segment.LengthSquared(), side = Vector3.Dot(segment, direction), ahead = Vector3.Dot(start, direction), beside = Vector3.Dot(start, segment);
        var apart = length - side * side;
        var part = apart > 1e-7f ? Maths.Clamp01((beside - ahead * side) / apart) : 0f;
        along = side * part - ahead;
        if (along < 0f)
        {
            along = 0f;
            part = length > 1e-7f ? Maths.Clamp01(beside / length) : 0f;
        }

        return (start + direction * along - segment * part).Length();
    }

    /// <summary>Whether a ray enters a box around the origin of its space.</summary>
    /// <param name="entry">Where it does; 0 when it starts inside.</param>
    public static bool RayEntersBox(Vector3 origin, Vector3 direction, Vector3 half, float limit, out float entry)
    {
        entry = 0f;
        for (var axis = 0; axis < 3; axis++)
        {
            if (Math.Abs(direction[axis]) < 1e-7f)
            {
                if (Math.Abs(origin[axis]) > half[axis]) return false;
                continue;
            }

            float one = (-half[axis] - origin[axis]) / direction[axis], other = (half[axis] - origin[axis]) / direction[axis];
            entry = Math.Max(entry, Math.Min(one, other));
            limit = Math.Min(limit, Math.Max(one, other));
            if (entry > limit) return false;
        }

        return true;
    }
}
