namespace Quellor;

/// <summary>
/// Where a crate comes down: open, level ground that is near whoever called it, on foot too. <see cref="SkyCheck"/> knows the sky over every
/// place since the map was loaded, so that looking at hundreds of them takes no time.
/// </summary>
public static class CareDropSpot
{
    /// <summary>How far the crate drifts while it falls, from how high, and how high the plane flies, in metres.</summary>
    public const float Drift = 6f, DropHeight = 50f, PlaneHeight = 55f;

    /// <summary>Metres that the crate keeps from the end of the fight's ground, and from the caller.</summary>
    private const float ZoneInset = 2f, LeastAway = 6f;

    /// <summary>Metres on foot that are near, and that are still no detour.</summary>
    private const float NearWalk = 45f, FarWalk = 90f;

    /// <summary>Metres: the room that the case needs, how uneven its ground may be, and the room of the canopy, which hangs so high.</summary>
    private const float CrateRadius = 1.1f, Uneven = 0.25f, CanopyRadius = 2.6f, CanopyHeight = 4.3f;

    private const float LaneHalf = 6f, LaneBefore = 95f, LaneAfter = 194f;

    /// <summary>A chosen point is one of so many that lie nearest to the smoke.</summary>
    private const int Choices = 3;

    private static readonly NavigationPath Path = new();
    private static readonly List<(Vector3 Point, float Away)> Near = new(32);
    private static (int Scene, Vector3 At) _last = (-1, default);

    /// <param name="Heading">The way in which the plane flies over it.</param>
    public readonly record struct Spot(Vector3 Ground, Vector3 Heading);

    /// <param name="wanted">Where it was asked for.</param>
    /// <param name="caller">Where its caller stands.</param>
    public static Spot Find(Vector3 wanted, Vector3 caller, Vector3 heading)
    {
        heading = heading.Flat() is var flat && flat.LengthSquared() > 0.0001f ? Vector3.Normalize(flat) : Vector3.UnitZ;
        var home = Navigation.Sample(caller, 3f, out var ground) || FallGuard.ResolveReference(GameSession.I.Live(), out ground) ? ground : caller;
        CareDropPoints.TryGet(Scenes.Active.Name, out var points);
        var spot = Chosen(points, wanted, home, heading, NearWalk) ?? Around(wanted, 16f, 1.6f, home, heading, NearWalk) ?? Around(home, 28f, 2f, home, heading, NearWalk)
            ?? Chosen(points, wanted, home, heading, FarWalk) ?? Around(home, 60f, 3f, home, heading, FarWalk) ?? new Spot(Below(home), heading);
        _last = (Scenes.Active.Handle, spot.Ground);
        return spot;
    }

    /// <summary>One of the chosen points that lie near the smoke, but not the last one again.</summary>
    private static Spot? Chosen(Vector3[] points, Vector3 wanted, Vector3 home, Vector3 heading, float walk)
    {
        Near.Clear();
        foreach (var point in points)
            if ((point - home).Flat().Length() is var away && away >= LeastAway && away <= walk && !IsLast(point)) Near.Add((point, (point - wanted).Flat().LengthSquared()));
        Near.Sort(static (one, other) => one.Away.CompareTo(other.Away));
        Span<Spot> found = stackalloc Spot[Choices];
        var count = 0;
        for (var i = 0; i < Near.Count && count < Choices; i++)
            if (Fits(Near[i].Point, home, heading, walk) is { } fits) found[count++] = fits;
        return count == 0 ? null : found[Dice.Rules.Range(0, count)];
    }

    /// <summary>The first place that will do, in rings from the middle outwards.</summary>
    private static Spot? Around(Vector3 middle, float radius, float step, Vector3 home, Vector3 heading, float walk)
    {
        for (var ring = 0; ring * step <= radius; ring++)
        {
            var count = ring == 0 ? 1 : Math.Max(6, Maths.RoundToInt(MathF.Tau * ring));
            for (var i = 0; i < count; i++)
            {
                var (sin, cos) = MathF.SinCos((0.37f * ring + i) * MathF.Tau / count);
                if (Fits(middle + new Vector3(cos, 0f, sin) * (ring * step), home, heading, walk) is { } fits) return fits;
            }
        }

        return null;
    }

    /// <param name="walk">The farthest way on foot.</param>
    private static Spot? Fits(Vector3 place, Vector3 home, Vector3 heading, float walk)
    {
        // From the sky, only what lies on top can be reached.
        var top = SkyCheck.Tops(place, 0.4f).Highest;
        if (!(top > float.MinValue) || !InZone(place with { Y = top }) || !Navigation.Sample(place with { Y = top }, 0.8f, out var ground)) return null;
        if (Math.Abs(ground.Y - top) > 0.5f || !IsLevel(ground) || (ground - home).Flat().Length() > walk) return null;
        for (var turn = 0; turn < 4; turn++)
        {
            var way = Vector3.Transform(heading, Look.Yaw(turn switch { 1 => 90f, 2 => -90f, 3 => 180f, _ => 0f }));
            if (!FallsFree(ground, way)) continue;
            return HasRoom(ground) && Navigation.Joins(home, ground) && Navigation.FindPath(home, ground, Path) && Path.Status == PathStatus.Complete && Path.Length <= walk ? new Spot(Below(ground), way) : null;
        }

        return null;
    }

    private static bool IsLevel(Vector3 ground)
    {
        var (lowest, highest) = SkyCheck.Tops(ground, CrateRadius);
        return lowest > ground.Y - Uneven && highest < ground.Y + Uneven;
    }

    /// <summary>What has been set up or lies there since the map was loaded.</summary>
    private static bool HasRoom(Vector3 ground) =>
        !Physics.CheckBox(ground + Vector3.UnitY * 0.875f, new Vector3(1.15f, 0.575f, 1.15f), Quaternion.Identity, Combatant.EnvMask | 1 << GameLayers.PlayerClip) && !SentryView.Crowded(ground, 1.5f);

    /// <summary>Nothing in the way of the crate, its canopy and the plane.</summary>
    private static bool FallsFree(Vector3 ground, Vector3 heading)
    {
        const float step = 4f;
        var summit = SkyCheck.Summit;
        for (var height = 0f; height <= DropHeight && ground.Y + height < summit; height += step)
        {
            var at = ground - heading * (Drift * height / DropHeight);
            if (SkyCheck.Tops(at, CanopyRadius).Highest > ground.Y + height + CanopyHeight || (height > 0f && SkyCheck.Tops(at, CrateRadius).Highest > ground.Y + height)) return false;
        }

        if (summit < ground.Y + PlaneHeight - LaneHalf) return true;
        for (var along = -LaneBefore; along <= LaneAfter; along += LaneHalf)
            if (SkyCheck.Tops(ground + heading * along, LaneHalf).Highest > ground.Y + PlaneHeight - LaneHalf) return false;
        return true;
    }

    private static bool InZone(Vector3 place) =>
        !PlayZones.TryGet(Scenes.Active.Name, out var zone) || (place.Y >= zone.minY && (PlayZones.In(zone.main, place, -ZoneInset) || (zone.hasExtra && PlayZones.In(zone.extra, place, -ZoneInset))));

    private static bool IsLast(Vector3 point) => _last.Scene == Scenes.Active.Handle && (point - _last.At).Flat().LengthSquared() < 1f;

    private static Vector3 Below(Vector3 place) => Physics.Ray(place + Vector3.UnitY, -Vector3.UnitY, 3f, Combatant.EnvMask, out var ground) ? ground.Point : place;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _last = (-1, default);
}
