/*
 * Moves the ray so that the shape sits at the origin, then solves for the first entry by Kind.
 * Spheres and capsules are worked out in world axes, while boxes and hulls take the ray into their
 * own axes and cut it down plane by plane. Directions must have unit length, because the sphere
 * formula relies on it and capsules fall back on that formula for their ends. Normals come back in
 * world space, pointing out of the shape. Any kind without a case of its own is read as a hull.
 */
namespace Quellor.Engine;

/// <summary>Rays against single solid shapes. A ray that starts inside a shape doesn't hit it.</summary>
internal static class ShapeRays
{
    public static bool Hit(in QueryShape shape, Vector3 origin, Vector3 direction, float reach, out float distance, out Vector3 normal)
    {
        var from = origin - shape.Position;
        switch (shape.Kind)
        {
            case ShapeKind.Sphere: return Sphere(from, direction, shape.Radius, reach, out distance, out normal);
            case ShapeKind.Capsule: return Capsule(from, direction, shape.Up, shape.HalfCore, shape.Radius, reach, out distance, out normal);
            case ShapeKind.Box: return Box(shape, from, direction, reach, out distance, out normal);
            default: return Hull(shape, from, direction, reach, out distance, out normal);
        }
    }

    private static bool Sphere(Vector3 from, Vector3 direction, float radius, float reach, out float distance, out Vector3 normal)
    {
        distance = 0f;
        normal = default;
        var along = Vector3.Dot(from, direction);
        // From outside, a ray that heads away from the centre or square to it can't come any
        // nearer, so only a negative along goes on.
        if (along >= 0f || from.LengthSquared() <= radius * radius) return false;
        // Through the foot of the perpendicular: no difference of large squares.
        var beside = (from - along * direction).LengthSquared();
        if (beside > radius * radius) return false;
        // Back from the foot by half the chord. From (3, 0, -10) along +Z with radius 5: along is
        // -10, beside 9, so the distance is 10 - 4 = 6 and the normal (0.6, 0, -0.8).
        distance = -along - MathF.Sqrt(radius * radius - beside);
        // The distance is already written here, so callers must go by the return value and not by
        // a distance of 0.
        if (distance < 0f || distance > reach) return false;
        normal = (from + direction * distance) / radius;
        return true;
    }

    private static bool Capsule(
        Vector3 from, Vector3 direction, Vector3 axis, float half, float radius, float reach, out float distance, out Vector3 normal)
    {
        distance = 0f;
        normal = default;
        var height = Vector3.Dot(from, axis);
        var rise = Vector3.Dot(direction, axis);
        var flatFrom = from - height * axis;
        var flatWay = direction - rise * axis;
        // Clamping the height gives the nearest point of the core, so this catches a start inside
        // the round ends as well as between them.
        if ((from - Math.Clamp(height, -half, half) * axis).LengthSquared() <= radius * radius) return false;
        var speed = flatWay.LengthSquared();
        // Along the axis there is no sideways speed to divide by. Such a ray can only enter
        // through the end it comes from: the lower one when it rises, the upper one otherwise.
        if (speed <= 1e-10f)
            return flatFrom.LengthSquared() <= radius * radius
                && Sphere(from - axis * (rise > 0f ? -half : half), direction, radius, reach, out distance, out normal);

        var along = Vector3.Dot(flatFrom, flatWay);
        var beside = (flatFrom - along / speed * flatWay).LengthSquared();
        if (beside > radius * radius) return false;
        // Where the ray enters the endless cylinder around the axis, seen with the axis taken out.
        // It is negative when the start is already within that cylinder.
        var side = (-along - MathF.Sqrt((radius * radius - beside) * speed)) / speed;
        var at = height + rise * side;
        // This has to come before the test of side: a ray starting above the capsule but within
        // the cylinder has a negative side and can still meet the upper end.
        if (MathF.Abs(at) > half) return Sphere(from - axis * (at > 0f ? half : -half), direction, radius, reach, out distance, out normal);
        if (side < 0f || side > reach) return false;
        distance = side;
        normal = (flatFrom + flatWay * side) / radius;
        return true;
    }

    private static bool Box(in QueryShape shape, Vector3 from, Vector3 direction, float reach, out float distance, out Vector3 normal)
    {
        distance = 0f;
        normal = default;
        var start = shape.ToLocal(from);
        var way = shape.ToLocal(direction);
        // A zero part would give an infinite inverse, and a start exactly on a face would then
        // make 0 times infinity, which is NaN.
        way = new Vector3(NotZero(way.X), NotZero(way.Y), NotZero(way.Z));
        var inverse = Vector3.One / way;
        // Distances to the two faces on each axis. With half size 1, start -3 and way 1 they are 2
        // and 4; the box is entered at the latest entry and left at the earliest exit.
        var low = (-shape.HalfSize - start) * inverse;
        var high = (shape.HalfSize - start) * inverse;
        var enters = Vector3.MinNative(low, high);
        var leaves = Vector3.MaxNative(low, high);
        var near = float.MaxNative(enters.X, float.MaxNative(enters.Y, enters.Z));
        var far = float.MinNative(leaves.X, float.MinNative(leaves.Y, leaves.Z));
        // A negative near means that the start is inside or the box lies behind.
        if (near > far || near < 0f || near > reach) return false;
        distance = near;
        // near is an exact copy of one of the three entries, so comparing with == is sound here.
        // On an edge hit X wins over Y, and Y over Z.
        normal = near == enters.X ? (way.X > 0f ? -shape.Right : shape.Right)
            : near == enters.Y ? (way.Y > 0f ? -shape.Up : shape.Up)
            : way.Z > 0f ? -shape.Forward : shape.Forward;
        return true;
    }

    private static bool Hull(in QueryShape shape, Vector3 from, Vector3 direction, float reach, out float distance, out Vector3 normal)
    {
        distance = 0f;
        normal = default;
        var start = shape.ToLocal(from);
        var way = shape.ToLocal(direction);
        // Stays negative unless some plane is entered ahead of the start, which is how a start
        // inside ends as a miss. Since far begins at reach, near > far also rules out hits beyond
        // it.
        var near = -1f;
        var far = reach;
        var entered = default(Vector3);
        foreach (ref readonly var plane in shape.Hull!.Planes.AsSpan())
        {
            var outward = plane.AsVector3();
            // Room left before the plane, negative outside it. With W = 1, start 3 and speed -1
            // along the outward direction, gap is -2 and the plane is crossed at 2.
            var gap = plane.W - Vector3.Dot(outward, start);
            var speed = Vector3.Dot(outward, way);
            if (MathF.Abs(speed) < 1e-9f)
            {
                // A ray running along a plane never crosses it: outside it misses the whole hull,
                // inside the plane sets no limit.
                if (gap < 0f) return false;
                continue;
            }

            var at = gap / speed;
            if (speed > 0f) far = float.MinNative(far, at);
            else if (at > near)
            {
                near = at;
                entered = outward;
            }

            if (near > far) return false;
        }

        if (near < 0f) return false;
        distance = near;
        normal = shape.ToWorld(entered);
        return true;
    }

    private static float NotZero(float part) => MathF.Abs(part) < 1e-12f ? 1e-12f : part;
}
