using static Quellor.LateSquads;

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
/// Geometry and timing of late specials. A heavy gun has a frame of its own: x to its right, z ahead.
/// </summary>
public static partial class LateSquadRules
{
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
