namespace Quellor;

/// <summary>
/// Where a crate comes down: open, level ground that is near whoever called it, on foot too. All such ground of a map is found while it loads,
/// by what <see cref="SkyCheck"/> knows of the sky over it, so that a call has only to choose.
/// </summary>
public static class CareDropSpot
{
    /// <summary>How far the crate drifts while it falls, from how high, and how high the plane flies, in metres.</summary>
    public const float Drift = 6f, DropHeight = 50f, PlaneHeight = 55f;

    /// <summary>Metres that the crate keeps from the end of the fight's ground, and from the caller.</summary>
    private const float ZoneInset = 2f, LeastAway = 6f;

    /// <summary>Metres from the caller within which a chosen point is looked for first, and the longest way on foot to any place.</summary>
    private const float Close = 30f, NearWalk = 45f;

    /// <summary>Metres from another crate, fallen or not.</summary>
    private const float Apart = 2f;

    /// <summary>Metres: the room that the case needs, how uneven its ground may be, and the room of the canopy, which hangs so high.</summary>
    private const float CrateRadius = 1.1f, Uneven = 0.25f, CanopyRadius = 2.6f, CanopyHeight = 4.3f;

    private const float LaneHalf = 6f, LaneBefore = 95f, LaneAfter = 194f;

    /// <summary>Metres between places that are looked at.</summary>
    private const float Grid = 2f;

    /// <summary>A chosen point is one of so many that lie nearest to the smoke, and to so many others a way is looked for.</summary>
    private const int Choices = 3, MostWays = 12;

    private static readonly NavigationPath Path = new();
    private static readonly List<(Spot Spot, float Away)> Near = new(1024);
    private static readonly List<Spot> Open = new(1024), Points = new(32);
    private static int _scene = -1;
    private static Vector3? _last;

    /// <param name="Heading">The way in which the plane flies over it.</param>
    public readonly record struct Spot(Vector3 Ground, Vector3 Heading);

    /// <summary>Finds all places of the map. Call it when its ground is known.</summary>
    public static void Prepare()
    {
        if (_scene == Scenes.Active.Handle) return;
        (_scene, _last) = (Scenes.Active.Handle, null);
        Open.Clear();
        Points.Clear();
        CareDropPoints.TryGet(Scenes.Active.Name, out var points);
        foreach (var point in points)
            if (Land(point) is { } spot) Points.Add(spot);
        for (var x = -PlayArea.HalfX; x <= PlayArea.HalfX; x += Grid)
            for (var z = -PlayArea.HalfZ; z <= PlayArea.HalfZ; z += Grid)
                if (Land(PlayArea.Centre + new Vector3(x, 0f, z)) is { } spot) Open.Add(spot);
    }

    /// <param name="wanted">Where it was asked for.</param>
    /// <param name="caller">Where its caller stands.</param>
    public static Spot Find(Vector3 wanted, Vector3 caller, Vector3 heading)
    {
        Prepare();
        var home = FallGuard.GroundNear(caller);
        var spot = Choose(Points, wanted, home, Close, Choices) ?? Choose(Points, wanted, home, NearWalk, Choices) ?? Choose(Open, wanted, home, NearWalk, 1) ?? Nearest(home) ?? new Spot(home, Vector3.UnitZ);
        _last = spot.Ground;
        var wished = heading.Flat().Direction(spot.Heading);
        return new Spot(Below(spot.Ground), FallsFree(spot.Ground, wished) ? wished : spot.Heading);
    }

    /// <summary>One of those nearest to the smoke that aren't far to walk to, but not the last one again.</summary>
    private static Spot? Choose(List<Spot> among, Vector3 wanted, Vector3 home, float within, int choices)
    {
        Sort(among, wanted, home, within);
        Span<Spot> found = stackalloc Spot[choices];
        var (count, ways) = (0, 0);
        foreach (var (spot, _) in Near)
        {
            if (count == choices || ways == MostWays) break;
            if ((spot.Ground - _last.GetValueOrDefault(Vector3.One * float.MaxValue)).Flat().LengthSquared() < 1f || !MayLead(home, spot.Ground, NearWalk)) continue;
            ways++;
            if (WalkTo(spot, home) <= NearWalk) found[count++] = spot;
        }

        return count == 0 ? null : found[Dice.Rules.Range(0, count)];
    }

    /// <summary>Who is deep inside a building walks farther, but no farther than he has to.</summary>
    private static Spot? Nearest(Vector3 home)
    {
        Sort(Open, home, home, float.MaxValue);
        Span<Vector3> tried = stackalloc Vector3[2 * MostWays];
        var (best, least, ways) = ((Spot?)null, float.MaxValue, 0);
        foreach (var (spot, away) in Near)
        {
            if (ways == tried.Length || away >= least * least) break;
            if (IsBeside(spot.Ground, tried[..ways]) || !MayLead(home, spot.Ground, least)) continue;
            tried[ways++] = spot.Ground;
            if (WalkTo(spot, home) is var walk && walk < least) (best, least) = (spot, walk);
        }

        return best;
    }

    /// <summary>What can be told of a place without looking for the way.</summary>
    private static bool MayLead(Vector3 home, Vector3 ground, float within) => Navigation.LeastWay(home, ground) <= within && Navigation.Joins(home, ground) && HasRoom(ground);

    /// <summary>Neighbours have nearly the same way.</summary>
    private static bool IsBeside(Vector3 place, ReadOnlySpan<Vector3> others)
    {
        foreach (var other in others)
            if ((place - other).Flat().LengthSquared() < 16f * Grid * Grid) return true;
        return false;
    }

    private static void Sort(List<Spot> among, Vector3 by, Vector3 home, float within)
    {
        Near.Clear();
        foreach (var spot in among)
            if (Maths.FlatDistance(spot.Ground, home) is var away && away >= LeastAway && away <= within) Near.Add((spot, (spot.Ground - by).Flat().LengthSquared()));
        Near.Sort(static (one, other) => one.Away.CompareTo(other.Away));
    }

    private static float WalkTo(in Spot spot, Vector3 home) => Navigation.FindPath(home, spot.Ground, Path) && Path.Status == PathStatus.Complete ? Path.Length : float.MaxValue;

    /// <summary>Whether a crate can come down here. From the sky, only what lies on top can be reached.</summary>
    private static Spot? Land(Vector3 place)
    {
        place.Y = SkyCheck.Tops(place, 0.4f).Highest;
        if (!(place.Y > float.MinValue) || !InZone(place) || !Navigation.Sample(place, 0.8f, out var ground) || Math.Abs(ground.Y - place.Y) > 0.5f || !IsLevel(ground)) return null;
        foreach (var way in (ReadOnlySpan<Vector3>)[Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitX])
            if (FallsFree(ground, way)) return new Spot(ground, way);
        return null;
    }

    private static bool IsLevel(Vector3 ground)
    {
        var (lowest, highest) = SkyCheck.Tops(ground, CrateRadius);
        return lowest > ground.Y - Uneven && highest < ground.Y + Uneven;
    }

    /// <summary>What has been set up, lies there, hovers over it or is on its way down since the map was loaded.</summary>
    private static bool HasRoom(Vector3 ground) =>
        !Physics.CheckBox(ground + Vector3.UnitY * 0.875f, new Vector3(1.15f, 0.575f, 1.15f), Quaternion.Identity, Combatant.ShownMask | 1 << GameLayers.PlayerClip)
        && !SentryView.Crowded(ground, 1.5f) && !PlayerEquipment.AnyPlanted(ground, CrateRadius) && !CarePackage.Crowded(ground, Apart) && !RopeTransport.Crowded(ground)
        && !ExtractionHelicopter.Needs(ground) && !WeaponDropServer.AnyNear(ground, CrateRadius) && !EnemyMine.AnyNear(ground, CrateRadius) && !SapperCharge.AnyNear(ground, CrateRadius);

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

    internal static bool InZone(Vector3 place) =>
        !PlayZones.TryGet(Scenes.Active.Name, out var zone) || (place.Y >= zone.minY && (PlayZones.In(zone.main, place, -ZoneInset) || (zone.hasExtra && PlayZones.In(zone.extra, place, -ZoneInset))));

    private static Vector3 Below(Vector3 place) => Physics.Ray(place + Vector3.UnitY, -Vector3.UnitY, 3f, Combatant.EnvMask, out var ground) ? ground.Point : place;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_scene, _last) = (-1, null);
}
