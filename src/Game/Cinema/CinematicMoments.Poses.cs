namespace Quellor;

// Where the camera stands. None of these places lies in a wall, or behind one.
public static partial class CinematicMoments
{
    /// <summary>Seconds of the way back from a fallen body.</summary>
    public const float PullBackLength = 3f;

    /// <summary>Room that the lens needs.</summary>
    internal const float LensRoom = 0.25f;

    /// <summary>What it keeps from a wall, and from whom it looks at.</summary>
    private const float WallGap = 0.1f, Nearest = 0.4f;

    /// <summary>Metres of room for which the camera leaves the side that it would take first.</summary>
    private const float WorthTurning = 1f;

    /// <summary>Degrees from that side, the nearest first.</summary>
    private static readonly float[] Sides = [0f, 45f, -45f, 90f, -90f, 135f, -135f, 180f];

    /// <summary>From where, which way and how wide the camera looks.</summary>
    public readonly record struct Pose(Vector3 Position, Quaternion Rotation, float Fov)
    {
        public static Pose Of(Camera camera) => new(camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView);

        /// <summary>Between two poses: how far the place and the width have come, and how far the turn.</summary>
        public static Pose Between(Pose from, Pose to, float part, float turned) =>
            new(Vector3.Lerp(from.Position, to.Position, part), Quaternion.Slerp(from.Rotation, to.Rotation, turned), Maths.Lerp(from.Fov, to.Fov, part));

        public void Apply(Camera camera)
        {
            camera.Transform.SetPose(Position, Rotation);
            camera.FieldOfView = Fov;
        }
    }

    /// <summary>The farthest point on the way to a wanted place where a camera fits.</summary>
    public static Vector3 Clear(Vector3 from, Vector3 want)
    {
        var distance = Vector3.Distance(from, want);
        if (distance < 0.05f || !Physics.SphereCast(from, LensRoom, want - from, distance, Combatant.SolidMask, out var hit)) return want;
        return from + (want - from) / distance * Math.Max(hit.Distance - WallGap, Nearest);
    }

    /// <summary>Back and up from a fallen body, and slowly around it.</summary>
    /// <param name="start">What was seen when it began.</param>
    /// <param name="yaw">The way that was looked then, and the degrees to go around.</param>
    public static Pose PullBack(float time, Pose start, Vector3 body, float yaw, float orbit)
    {
        var part = Maths.Clamp01(time / PullBackLength);
        var eased = 1f - MathF.Pow(1f - part, 3f);
        yaw += eased * orbit + (orbit < 0f ? -1f : 1f) * Math.Max(time - PullBackLength, 0f) * 3f * Math.Min(Math.Abs(orbit) / 40f, 1f);
        var look = body + Vector3.UnitY * 0.6f;
        var place = Behind(body, look, yaw, eased);
        var at = Vector3.Lerp(start.Position, place, 0.15f * eased + 0.85f * Maths.Rise(0f, 0.55f, part));
        // Not through the ground on its way, nor through a low ceiling.
        at.Y = Math.Max(at.Y, Math.Min(body.Y + 0.45f + 1.35f * Maths.Rise(0f, 0.2f, part), Math.Max(place.Y, start.Position.Y)));
        var aim = Vector3.DistanceSquared(at, look) > 0.0001f ? Look.Along(look - at) : start.Rotation;
        return new Pose(at, Quaternion.Slerp(start.Rotation, aim, Maths.Rise(0f, 0.28f, part)), Maths.Lerp(start.Fov, 52f, Maths.Rise(0f, 1.5f, time)));
    }

    /// <summary>The way to look at a fallen body while going around it: as he looked himself, unless a wall behind him leaves no room there.</summary>
    /// <param name="yaw">The way that he looked, and the degrees to go around.</param>
    public static float RoomyYaw(Vector3 body, float yaw, float orbit)
    {
        var (look, best, most) = (body + Vector3.UnitY * 0.6f, yaw, 0f);
        foreach (var aside in Sides)
        {
            var room = Math.Min(Room(yaw + aside), Room(yaw + aside + orbit));
            if (room > most + WorthTurning) (best, most) = (yaw + aside, room);
        }

        return best;

        float Room(float from) => Vector3.Distance(look, Behind(body, look, from, 1f));
    }

    /// <param name="part">How far back and up, 0 to 1.</param>
    private static Vector3 Behind(Vector3 body, Vector3 look, float yaw, float part)
    {
        var place = Clear(look, body + Look.Yaw(yaw).Forward() * -(0.5f + 4.1f * part) + Vector3.UnitY * (1.2f + 4f * part));
        // Whoever has slid down a wall lies so near to it that the lens touches it where it begins, and doesn't see it.
        return Physics.Line(look, place, Combatant.SolidMask, out var wall) ? Vector3.Lerp(look, wall.Point, 0.8f) : place;
    }

    /// <summary>Over the shoulder of a squad mate, however low he is.</summary>
    /// <param name="head">From where the camera is seen.</param>
    public static Pose Spectate(Combatant mate, out Vector3 head)
    {
        const float low = 0.2f, aboveEyes = 0.08f, aboveHead = 0.55f, underRoof = 1.5f * LensRoom;
        var (feet, ahead) = (mate.Transform.Position, mate.Transform.Forward.Flat().Direction(Vector3.UnitZ));
        var height = mate.EyePoint.Y - feet.Y + aboveEyes;
        // Whoever crouches under stairs is seen from below them, too.
        var top = Physics.Ray(feet + Vector3.UnitY * low, Vector3.UnitY, height + aboveHead + underRoof - low, Combatant.SolidMask, out var roof) ? low + roof.Distance - underRoof : height + aboveHead;
        head = feet + Vector3.UnitY * Math.Min(height, top);
        var at = Clear(head, feet + Vector3.UnitY * top - ahead * 3.1f + Vector3.Cross(Vector3.UnitY, ahead) * 0.65f);
        return new Pose(at, Look.Along(head + ahead * 7f - Vector3.UnitY * 0.35f - at), 60f);
    }
}
