namespace Quellor;

/// <summary>Where a camera stands to show somebody: on the player's side of him if it can, with nothing between, and never in a wall.</summary>
/// <param name="Offset">From him to the camera.</param>
/// <param name="IsOpen">All of him shows, and no wall fills the picture beside him.</param>
public readonly record struct CutShot(Vector3 Offset, float Fov, bool IsOpen = false)
{
    private const float LensRoom = 0.3f, PathRoom = 0.2f, Nearest = 1.2f;

    /// <summary>Shares of his distance up to which a wall beside him fills the picture.</summary>
    private const float WallBehind = 1.25f;

    /// <summary>From the left edge of the picture to the right one.</summary>
    private static readonly float[] Glances = [-0.9f, -0.5f, -0.1f, 0.85f];

    /// <summary>Degrees from the player's side, the best first, and shares of the distance.</summary>
    private static readonly float[] Yaws = [22f, -22f, 48f, -48f, 0f, 78f, -78f, 115f, -115f, 180f], Rings = [1f, 0.72f, 0.48f];

    public static CutShot For(Vector3 focus, EnemyIntel card, Vector3 viewer)
    {
        var mask = Combatant.EnvMask;
        var side = (viewer - focus).Flat();
        side = side.Length() > 0.1f ? side.Direction() : Vector3.UnitZ;
        float reach, ground = 0f;
        if (card.air) reach = Math.Clamp(Math.Max(2.6f * card.size, Physics.Ray(focus, -Vector3.UnitY, 120f, mask, out var below) ? 1.1f * below.Distance : 11f), 7f, 45f);
        else
        {
            ground = Physics.Ray(focus, -Vector3.UnitY, 4f, mask, out var floor) ? floor.Point.Y : focus.Y - 1.25f;
            reach = Math.Clamp(2.4f * card.size + 1.6f, 3.6f, 9f);
        }

        var (best, most) = (default(Vector3), -1);
        foreach (var ring in Rings)
            foreach (var yaw in Yaws)
            {
                var place = focus + Vector3.Transform(side, Look.Yaw(yaw)) * (reach * ring);
                place.Y = HeightAt(place, focus, card);
                var offset = place - focus;
                if (offset.Length() < Nearest || Physics.CheckSphere(place, LensRoom, mask) || Physics.SphereCast(focus, PathRoom, offset, offset.Length(), mask, out _)) continue;
                if (card.air) return new CutShot(offset, 40f, IsOpen: true);
                var seen = 0;
                foreach (var height in (ReadOnlySpan<float>)[0.12f, 0.5f, Math.Max(card.size - 0.15f, 1.5f)])
                    if (!Physics.Line(place, focus with { Y = ground + height }, mask)) seen++;
                var worth = 10 * seen + new CutShot(offset, 44f).Openness(focus);
                if (worth >= 10 * 3 + Glances.Length) return new CutShot(offset, 44f, IsOpen: true);
                if (worth > most) (best, most) = (offset, worth);
            }

        return most >= 0 ? new CutShot(best, 44f) : new CutShot(CinematicMoments.Clear(focus, focus + side * (0.6f * reach) + Vector3.UnitY * 0.4f) - focus, 50f);
    }

    /// <param name="part">Of the time that it shows, 0 to 1: the camera comes a little closer.</param>
    /// <param name="x">Where he stands in the picture, from the left.</param>
    public CinematicMoments.Pose Pose(Vector3 focus, float part, float aspect, float x)
    {
        var eased = 1f - (1f - part) * (1f - part);
        var at = CinematicMoments.Clear(focus, focus + (1f - 0.14f * eased) * Offset);
        var fov = Fov - 2f * eased;
        var half = MathF.Tan(fov * 0.5f * Maths.DegreesToRadians);
        var aside = Look.Euler(MathF.Atan(0.12f * half) * Maths.RadiansToDegrees, -MathF.Atan((2f * x - 1f) * Math.Max(aspect, 0.5f) * half) * Maths.RadiansToDegrees);
        return new CinematicMoments.Pose(at, Look.Along(focus - at) * aside, fov);
    }

    /// <summary>Of a few glances past him, how many don't end at a wall right there.</summary>
    private int Openness(Vector3 focus)
    {
        var pose = Pose(focus, 0f, 16f / 9f, 0.64f);
        var (half, reach, open) = (MathF.Tan(pose.Fov * 0.5f * Maths.DegreesToRadians), WallBehind * Offset.Length(), 0);
        foreach (var aside in Glances)
            if (!Physics.Ray(pose.Position, Vector3.Transform(new Vector3(aside * half * 16f / 9f, 0f, 1f), pose.Rotation), reach, Combatant.EnvMask, out _)) open++;
        return open;
    }

    private static float HeightAt(Vector3 place, Vector3 focus, EnemyIntel card) => card.air
        ? Physics.Ray(place with { Y = focus.Y }, -Vector3.UnitY, 120f, Combatant.EnvMask, out var below) ? below.Point.Y + 1.6f : focus.Y - Math.Max(card.size, 4f)
        : Physics.Ray(place with { Y = focus.Y + 0.5f }, -Vector3.UnitY, 5f, Combatant.EnvMask, out var floor) ? floor.Point.Y + 0.8f : focus.Y - 0.4f;
}
