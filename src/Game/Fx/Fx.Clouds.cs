namespace Quellor;

// Smoke and dust stay on their side of a wall, however thin it is.
public sealed partial class Fx
{
    /// <summary>Above low cover, which smoke flows over.</summary>
    private const float OverCover = 1.3f;

    private const float FarthestWall = 12f, OpenAir = 1000f;

    /// <summary>How far it is free around a blast, up to walls and roof.</summary>
    private readonly record struct Room(Vector3 Low, Vector3 High)
    {
        /// <summary>Pulls a cloud inside; one that is too large stands in the middle.</summary>
        public Vector3 Hold(Vector3 cloud, float radius)
        {
            var middle = (Low + High) * 0.5f;
            return Vector3.Clamp(cloud, Vector3.Min(Low + new Vector3(radius), middle), Vector3.Max(High - new Vector3(radius), middle));
        }
    }

    private static Room RoomAround(Vector3 at)
    {
        var from = at + Vector3.UnitY * Math.Min(OverCover, 0.5f * Free(at, Vector3.UnitY));
        return new Room(
            from - new Vector3(Free(from, -Vector3.UnitX), OpenAir, Free(from, -Vector3.UnitZ)),
            from + new Vector3(Free(from, Vector3.UnitX), Free(from, Vector3.UnitY), Free(from, Vector3.UnitZ)));
    }

    private static float Free(Vector3 from, Vector3 way) => Physics.Ray(from, way, FarthestWall, Combatant.EnvMask, out var wall) ? wall.Distance : OpenAir;

    /// <summary>One puff that neither starts behind a wall nor gets there in its life.</summary>
    private static void Billow(Particles cloud, in Room room, Vector3 at, Vector3 way, float size, float life, Color colour)
    {
        var radius = 0.5f * size;
        at = room.Hold(at, radius);
        var drift = (Physics.Gravity * cloud.Gravity + cloud.Force) / cloud.Drag;
        var end = at + way / cloud.Drag + drift * (life - 1f / cloud.Drag);
        cloud.Emit(at, way + (room.Hold(end, radius) - end) * cloud.Drag, size, life, colour);
    }
}
