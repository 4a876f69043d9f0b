namespace Quellor;

/// <summary>
/// Where a helicopter can let a team down: level ground under open sky that it can fly to and away from. All such places of a map are found while
/// it loads, by what <see cref="SkyCheck"/> knows, so that a call has only to choose.
/// </summary>
public static class TeamLandings
{
    /// <summary>Metres between places that are looked at.</summary>
    private const float Grid = 3f;

    private const int Headings = 8;

    /// <summary>Metres: how uneven the ground may be, around the place and around the foot of each rope.</summary>
    private const float Uneven = 0.5f, GroundRadius = 1.8f, FootRadius = 0.5f;

    /// <summary>Metres within which soldiers touch the ground, and a little more.</summary>
    private const float SquadRadius = 4f;

    /// <summary>Metres of air that the helicopter needs around its middle, and below it.</summary>
    private const float RotorRadius = 5f, Belly = 2.5f;

    /// <summary>Metres from the caller: nobody lands on his head, and near ones come first.</summary>
    private const float LeastAway = 5f, Near = 70f;

    /// <summary>What a place that he doesn't see is worth less, in metres on foot.</summary>
    private const float UnseenCosts = 15f;

    /// <summary>To so many of them a way is looked for.</summary>
    private const int MostWays = 12;

    /// <summary>A way that is longer than this share of the straight one, and some metres, goes around something; it does so from all places so near.</summary>
    private const float DetourShare = 2f, DetourMetres = 15f, DetourRadius = 10f;

    /// <summary>The longer it is, the larger is the roof or the wall: from so far around at most, as a share of it and in metres, but only as high up.</summary>
    private const float BeyondShare = 0.2f, BeyondRadius = 20f, BeyondHeight = 1f;

    private static readonly NavigationPath Path = new();
    private static readonly List<(Vector3 Place, float Radius)> Detours = new(MostWays);
    private static readonly List<Place> Places = new(512);
    private static readonly List<(Place Place, float Away)> Sorted = new(512);
    private static int _scene = int.MinValue;

    public readonly record struct Landing(Vector3 Ground, Vector3 Heading);

    /// <param name="Ways">One bit for each heading in which a helicopter can fly over it.</param>
    private readonly record struct Place(Vector3 Ground, int Ways);

    /// <summary>Places of the map that is loaded.</summary>
    public static int Count
    {
        get
        {
            Prepare();
            return Places.Count;
        }
    }

    /// <summary>The nearest on foot for somebody who stands there, best in his sight.</summary>
    public static Landing Find(Vector3 caller)
    {
        Prepare();
        var home = FallGuard.GroundNear(caller);
        Sorted.Clear();
        Detours.Clear();
        foreach (var place in Places)
            if (Maths.FlatDistance(place.Ground, home) is >= LeastAway and var away) Sorted.Add((place, away));
        Sorted.Sort(static (one, other) => one.Away.CompareTo(other.Away));
        var (best, least, ways) = ((Place?)null, float.MaxValue, 0);
        foreach (var (place, away) in Sorted)
        {
            // No way is shorter than the straight one.
            if (ways == MostWays || away >= least || (best is not null && away > Near)) break;
            if (IsBeyond(place.Ground) || !HasRoom(place.Ground) || !Navigation.Joins(place.Ground, home)) continue;
            ways++;
            var walk = Navigation.FindPath(place.Ground, home, Path) && Path.Status == PathStatus.Complete ? Path.Length : float.MaxValue;
            if (walk > DetourShare * away + DetourMetres) Detours.Add((place.Ground, Math.Clamp(BeyondShare * walk, DetourRadius, BeyondRadius)));
            if (!Combatant.CanSee(home + Vector3.UnitY * 1.6f, place.Ground + Vector3.UnitY * 1.6f)) walk += UnseenCosts;
            if (walk < least) (best, least) = (place, walk);
        }

        // Deep below a roof they come down beside him all the same.
        return best is { } found ? new Landing(found.Ground, HeadingOf(Pick(found))) : new Landing(home, HeadingOf(Dice.Rules.Range(0, Headings)));
    }

    /// <summary>On the same roof, or behind the same wall, as one from which the way was too long.</summary>
    private static bool IsBeyond(Vector3 ground)
    {
        foreach (var (place, radius) in Detours)
            if (Vector3.Distance(place, ground) < (Math.Abs(place.Y - ground.Y) < BeyondHeight ? radius : DetourRadius)) return true;
        return false;
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Prepare());

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _scene = int.MinValue;
        Places.Clear();
    }

    private static void Prepare()
    {
        if (_scene == Scenes.Active.Handle) return;
        _scene = Scenes.Active.Handle;
        Places.Clear();
        for (var x = -PlayArea.HalfX; x <= PlayArea.HalfX; x += Grid)
            for (var z = -PlayArea.HalfZ; z <= PlayArea.HalfZ; z += Grid)
                if (Judge(PlayArea.Centre + new Vector3(x, 0f, z)) is { Ways: > 0 } place) Places.Add(place);
    }

    private static Place? Judge(Vector3 at)
    {
        at.Y = SkyCheck.Tops(at, 0.4f).Highest;
        if (!(at.Y > float.MinValue) || !CareDropSpot.InZone(at) || !Navigation.Sample(at, 0.8f, out var ground) || !IsLevel(ground, GroundRadius, ground.Y)) return null;
        var hover = ground + Vector3.UnitY * RopeTransport.HoverHeight;
        if (SkyCheck.Tops(hover, RotorRadius).Highest > hover.Y - RotorRadius || RopeTransport.MeetsCable(ground)) return null;
        var ways = 0;
        for (var i = 0; i < Headings; i++)
            if (IsLevel(RopeTransport.Below(hover, HeadingOf(i), 0), FootRadius, ground.Y) && IsLevel(RopeTransport.Below(hover, HeadingOf(i), 1), FootRadius, ground.Y) && FliesFree(hover, HeadingOf(i))) ways |= 1 << i;
        return new Place(ground, ways);
    }

    private static bool IsLevel(Vector3 at, float radius, float height)
    {
        var (lowest, highest) = SkyCheck.Tops(at, radius);
        return lowest > height - Uneven && highest < height + Uneven;
    }

    /// <summary>Nothing stands in its way, there and back.</summary>
    private static bool FliesFree(Vector3 hover, Vector3 heading)
    {
        var summit = SkyCheck.Summit + Belly;
        for (var part = 0.05f; part < 1f; part += 0.05f)
            foreach (var at in (ReadOnlySpan<Vector3>)[RopeTransport.WayIn(hover, heading, part), RopeTransport.WayOut(hover, heading, part)])
                if (at.Y < summit && SkyCheck.Tops(at, RotorRadius).Highest > at.Y - Belly) return false;
        return true;
    }

    /// <summary>Nothing has been set up or has fallen there since the map was loaded.</summary>
    private static bool HasRoom(Vector3 ground) =>
        !Physics.CheckBox(ground + Vector3.UnitY * 1.1f, new Vector3(1.8f, 0.5f, 1.8f), Quaternion.Identity, Combatant.EnvMask)
        && !AirSpace.IsTaken(ground, SquadRadius) && DangerZone.At(ground) is null;

    private static Vector3 HeadingOf(int way) => Look.Yaw(way * 360f / Headings).Forward();

    private static int Pick(in Place place)
    {
        var (first, chosen, least) = (Dice.Rules.Range(0, Headings), -1, float.MaxValue);
        for (var i = 0; i < Headings; i++)
        {
            var way = (first + i) % Headings;
            if ((place.Ways & 1 << way) == 0) continue;
            if (chosen < 0) chosen = way;
            // A mast is thinner than the steps in which the map was looked through.
            if (!RopeTransport.FliesFree(place.Ground, HeadingOf(way)) || RopeTransport.Detour(place.Ground, HeadingOf(way)) is var detour && detour >= least) continue;
            (chosen, least) = (way, detour);
            if (detour <= 0f) break;
        }

        return chosen;
    }
}
