using static Quellor.LateEnemyTuning2;

namespace Quellor;

/// <summary>How long somebody has stayed in one place under open sky.</summary>
public record struct CampTrack
{
    /// <summary>There is such a place.</summary>
    public bool has;

    /// <summary>Over the ground.</summary>
    public Vector2 anchor;

    /// <summary>Seconds.</summary>
    public float dwell;
}

/// <summary>
/// Geometry and timing of late specials. A heavy gun and a sentinel have a frame of their own: x to their right, z ahead; bearings are in degrees
/// from straight ahead.
/// </summary>
public static partial class LateRules2
{
    private const float ShooterEye = 1.6f;
    private const float DrumSeenFrom = 10f;

    /// <param name="place">Over the ground.</param>
    public static void CampStep(ref CampTrack track, Vector2 place, bool openSky, bool targetable, float delta)
    {
        if (!openSky || !targetable) (track.has, track.dwell) = (false, 0f);
        else if (track.has && Vector2.DistanceSquared(place, track.anchor) <= MortarMoveRadius * MortarMoveRadius) track.dwell += delta;
        else track = new CampTrack { has = true, anchor = place };
    }

    /// <summary>A point in the gun's frame.</summary>
    public static Vector2 ToGun(Vector2 gun, float yaw, Vector2 point)
    {
        var (sin, cos) = MathF.SinCos(yaw * Maths.DegreesToRadians);
        var way = point - gun;
        return new Vector2(way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
    }

    /// <summary>The gun can be turned that far.</summary>
    public static bool InGunArc(Vector2 gun, float yaw, Vector2 point)
    {
        if (Vector2.DistanceSquared(gun, point) > GunRange * GunRange) return false;
        var at = ToGun(gun, yaw, point);
        return at.LengthSquared() < 1e-6f || MathF.Abs(MathF.Atan2(at.X, at.Y)) * Maths.RadiansToDegrees <= GunArcDeg / 2f + 0.0001f;
    }

    /// <summary>The gun's shield is between the two points, both in its frame.</summary>
    public static bool ShieldBlocks(Vector3 shooter, Vector3 target)
    {
        if (shooter.Z > ShieldZ == target.Z > ShieldZ) return false;
        var at = Vector3.Lerp(shooter, target, (ShieldZ - shooter.Z) / (target.Z - shooter.Z));
        return MathF.Abs(at.X) <= ShieldHalfW && at.Y is >= ShieldBottom and <= ShieldTop;
    }

    /// <summary>One of the crew, on his knees, is safe from a shooter at this bearing.</summary>
    [Pending("Late soldiers")]
    public static bool ShieldCovers(Vector2 man, float bearing, float range)
    {
        var shooter = Look.Yaw(bearing).Forward() * range + Vector3.UnitY * ShooterEye;
        return ShieldBlocks(shooter, new Vector3(man.X, KneelChest, man.Y)) && ShieldBlocks(shooter, new Vector3(man.X, KneelHead, man.Y));
    }

    /// <summary>How far a ray goes until it enters a box, seen from above; -1 when it misses.</summary>
    public static float RayBox(Vector2 from, Vector2 way, Vector2 centre, Vector2 half)
    {
        var (enters, leaves) = (0f, float.MaxValue);
        for (var axis = 0; axis < 2; axis++)
        {
            var off = centre[axis] - from[axis];
            if (MathF.Abs(way[axis]) < 1e-7f)
            {
                if (MathF.Abs(off) > half[axis]) return -1f;
                continue;
            }

            var (near, far) = ((off - half[axis]) / way[axis], (off + half[axis]) / way[axis]);
            enters = Math.Max(enters, Math.Min(near, far));
            leaves = Math.Min(leaves, Math.Max(near, far));
        }

        return enters <= leaves ? enters : -1f;
    }

    /// <summary>A shot at a sentinel's back from this bearing strikes the drum, not the man or his plate.</summary>
    [Pending("Late soldiers")]
    public static bool SentinelDrumFirst(float bearing)
    {
        var ahead = Look.Yaw(bearing).Forward() * DrumSeenFrom;
        var from = new Vector2(ahead.X, ahead.Z);
        var way = Vector2.Normalize(new Vector2(0f, DrumZ / 2f) - from);
        var drum = RayBox(from, way, new Vector2(DrumX, DrumZ), new Vector2(DrumW, DrumD) / 2f);
        bool Before(Vector2 centre, Vector2 half) => RayBox(from, way, centre, half) is >= 0f and var at && at < drum;
        return drum >= 0f && !Before(Vector2.Zero, new Vector2(ChestHalfW, ChestHalfD)) && !Before(new Vector2(0f, PlateZ), new Vector2(PlateHalfW, PlateHalfD));
    }

    /// <summary>What a strike may do to a companion: it never kills him outright.</summary>
    /// <param name="absorb">Share of a hit that armour takes while it lasts.</param>
    /// <param name="scale">What the companion makes of the damage that comes in.</param>
    /// <param name="floor">Health that he keeps.</param>
    public static float CompanionStrikeAmount(float amount, float health, float armor, float absorb, float scale, float floor)
    {
        var room = health - floor;
        if (amount <= 0f || room <= 0f) return 0f;
        if (scale <= 0f) return amount;
        absorb = Maths.Clamp01(absorb);
        var most = room + armor;
        if (absorb < 0.9999f && armor >= absorb * room / (1f - absorb)) most = room / (1f - absorb);
        return Math.Min(amount, most / scale);
    }
}
