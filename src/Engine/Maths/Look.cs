namespace Quellor.Engine;

/// <summary>
/// Directions and turns in our axes: x right, y up, z forward (left-handed). Angles are in degrees;
/// yaw turns clockwise seen from above, positive pitch looks down. Euler turns go z, then x, then y.
/// </summary>
public static class Look
{
    public static Quaternion Euler(float pitch, float yaw, float roll = 0f) => Quaternion.CreateFromYawPitchRoll(
        yaw * Maths.DegreesToRadians, pitch * Maths.DegreesToRadians, roll * Maths.DegreesToRadians);

    public static Quaternion Euler(Vector3 angles) => Euler(angles.X, angles.Y, angles.Z);

    public static Quaternion Yaw(float yaw) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw * Maths.DegreesToRadians);

    public static Quaternion Around(Vector3 axis, float degrees) =>
        Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * Maths.DegreesToRadians);

    /// <summary>Pitch (-90 to 90), yaw and roll (0 to 360) of a turn.</summary>
    public static Vector3 Angles(Quaternion turn)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, turn);
        var pitch = MathF.Asin(Math.Clamp(-forward.Y, -1f, 1f));
        float yaw, roll;
        if (Math.Abs(forward.Y) > 0.99999f)
        {
            // Straight up or down, yaw and roll are one turn: call it yaw.
            var right = Vector3.Transform(Vector3.UnitX, turn);
            yaw = MathF.Atan2(-right.Z, right.X);
            roll = 0f;
        }
        else
        {
            yaw = MathF.Atan2(forward.X, forward.Z);
            var right = Vector3.Transform(Vector3.UnitX, turn);
            var up = Vector3.Transform(Vector3.UnitY, turn);
            roll = MathF.Atan2(right.Y, up.Y);
        }

        return new Vector3(
            pitch * Maths.RadiansToDegrees,
            Maths.Repeat(yaw * Maths.RadiansToDegrees, 360f),
            Maths.Repeat(roll * Maths.RadiansToDegrees, 360f));
    }

    /// <summary>The turn whose +z points along a direction and whose +y leans towards <paramref name="up"/>.</summary>
    public static Quaternion Along(Vector3 direction, Vector3? up = null)
    {
        if (direction.LengthSquared() < 1e-12f) return Quaternion.Identity;
        var forward = Vector3.Normalize(direction);
        var right = Vector3.Cross(up ?? Vector3.UnitY, forward);
        if (right.LengthSquared() < 1e-10f) right = Vector3.Cross(Math.Abs(forward.Y) > 0.9f ? Vector3.UnitZ * -MathF.Sign(forward.Y) : Vector3.UnitY, forward);
        right = Vector3.Normalize(right);
        var above = Vector3.Cross(forward, right);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0f,
            above.X, above.Y, above.Z, 0f,
            forward.X, forward.Y, forward.Z, 0f,
            0f, 0f, 0f, 1f)));
    }

    /// <summary>The smallest turn that carries one direction onto another; none when one of them is nothing.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        if (Math.Min(from.LengthSquared(), to.LengthSquared()) < 1e-12f) return Quaternion.Identity;
        from = Vector3.Normalize(from);
        to = Vector3.Normalize(to);
        var dot = Vector3.Dot(from, to);
        if (dot > 0.999999f) return Quaternion.Identity;
        if (dot < -0.999999f)
        {
            var axis = Vector3.Cross(Math.Abs(from.X) < 0.9f ? Vector3.UnitX : Vector3.UnitY, from);
            return Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.PI);
        }

        return Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1f + dot));
    }

    /// <summary>Degrees between two directions.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        var lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-12f ? 0f : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1f, 1f)) * Maths.RadiansToDegrees;
    }

    public static float Angle(Quaternion a, Quaternion b) =>
        2f * MathF.Acos(Math.Min(1f, Math.Abs(Quaternion.Dot(a, b)))) * Maths.RadiansToDegrees;

    /// <summary>Turns towards another turn by at most this many degrees.</summary>
    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees)
    {
        var angle = Angle(from, to);
        return angle <= degrees || angle < 0.001f ? to : Quaternion.Slerp(from, to, degrees / angle);
    }

    /// <summary>The same turn, only this part of it.</summary>
    public static Quaternion Share(this Quaternion turn, float part) => part >= 0.999f ? turn : Quaternion.Slerp(Quaternion.Identity, turn, part);

    /// <summary>The yaw in degrees of a direction: 0 is +z, 90 is +x.</summary>
    public static float YawOf(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * Maths.RadiansToDegrees;

    /// <summary>Where a turn's +z points.</summary>
    public static Vector3 Forward(this Quaternion turn) => Vector3.Transform(Vector3.UnitZ, turn);

    public static Vector3 Right(this Quaternion turn) => Vector3.Transform(Vector3.UnitX, turn);

    public static Vector3 Up(this Quaternion turn) => Vector3.Transform(Vector3.UnitY, turn);

    /// <summary>The same vector without its height.</summary>
    public static Vector3 Flat(this Vector3 vector) => vector with { Y = 0f };

    /// <summary>Length 1, or zero when the vector is too short to have a direction.</summary>
    public static Vector3 Direction(this Vector3 vector)
    {
        var length = vector.Length();
        return length > 1e-6f ? vector / length : Vector3.Zero;
    }

    /// <summary>Length 1. A vector shorter than a centimetre is too short, and something else takes its place.</summary>
    public static Vector3 Direction(this Vector3 vector, Vector3 otherwise)
    {
        var length = vector.Length();
        return length > 0.01f ? vector / length : otherwise;
    }

    /// <summary>The same way, but no longer than this.</summary>
    public static Vector3 Capped(this Vector3 vector, float longest) => vector.Length() is var length && length > longest ? vector * (longest / length) : vector;

    /// <summary>What is left of a vector on the plane with this normal.</summary>
    public static Vector3 OnPlane(this Vector3 vector, Vector3 normal) => vector - normal * (Vector3.Dot(vector, normal) / normal.LengthSquared());
}
