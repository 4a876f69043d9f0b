/*
 * Tells how a place lies for marksmen, by roof checks, rays and walking paths. HouseAt and
 * LanesFrom each keep up to eight results and refill the oldest object in place, so whoever holds
 * on to one may later find it describing another spot. IsOpen estimates sight from such a lane set
 * without casting a ray. WayTo leaves its route in the shared Path, which ExposedBends reads, so
 * that call must directly follow the search it is about.
 */
namespace Quellor;

// What somebody's surroundings look like to a marksman: the roof over him, its ways out, and the directions from which he can be seen.
public static partial class SniperOverwatch
{
    private const int Sectors = 12, MostExits = 4;
    private const float RoofStep = 1.5f, RoofReach = 18f, BeyondRoof = 0.75f;
    private const float SameHouse = 4f, SameFloor = 1.5f, HouseSeconds = 15f;

    private const int Lanes = 32;
    private const float LaneLength = 62f, LaneUpTan = 0.11f, LaneSeconds = 4f, SameLane = 2f, UpperFrom = 2.5f;

    private static readonly List<House> Houses = new(8);
    private static readonly List<LaneSet> LaneSets = new(8);
    private static readonly NavigationPath Path = new();

    /// <summary>A roofed space around somebody.</summary>
    internal sealed class House
    {
        public readonly Vector3[] Exits = new Vector3[MostExits];
        public readonly float[] Reach = new float[Sectors];
        public Vector3 Feet;
        public float MadeAt;
        public bool Indoors;
        public int ExitCount;

        /// <summary>
        /// Takes the reach of the nearest sector, plus 2 m of slack. A bearing of 350 degrees gives
        /// 11.67, rounds to 12 and wraps to sector 0.
        /// </summary>
        public bool Contains(Vector3 point)
        {
            var way = (point - Feet).Flat();
            if (!Indoors || Math.Abs(point.Y - Feet.Y) > 6f) return false;
            return way.Length() < 2f || way.Length() < Reach[(int)MathF.Round(Maths.Repeat(Look.YawOf(way), 360f) / (360f / Sectors)) % Sectors] + 2f;
        }
    }

    private sealed class LaneSet
    {
        public readonly float[] Level = new float[Lanes], Up = new float[Lanes];
        public Vector3 From;
        public float MadeAt = float.MinValue;
    }

    /// <summary>The same for a while, as roofs don't move.</summary>
    internal static House HouseAt(Vector3 feet)
    {
        foreach (var known in Houses)
            if (Clock.Time - known.MadeAt < HouseSeconds && Maths.FlatDistance(known.Feet, feet) < SameHouse && Math.Abs(known.Feet.Y - feet.Y) < SameFloor) return known;
        // The capacity of 8 is the limit: below it a new entry is made, afterwards the oldest is
        // overwritten.
        var house = Houses.Count < Houses.Capacity ? new House() : Houses.MinBy(static one => one.MadeAt)!;
        if (!Houses.Contains(house)) Houses.Add(house);
        (house.Feet, house.MadeAt, house.ExitCount, house.Indoors) = (feet, Clock.Time, 0, SkyCheck.Covered(feet));
        // Outdoors, Reach may still hold values of an earlier place; Contains tests Indoors before
        // it reads them.
        if (house.Indoors) LookAround(house);
        return house;
    }

    private static void LookAround(House house)
    {
        var chest = house.Feet + Vector3.UnitY * ChestUp;
        var (first, last) = (-99, -99);
        for (var sector = 0; sector < Sectors; sector++)
        {
            var way = Look.Yaw(sector * 360f / Sectors).Forward();
            var reach = RoofStep;
            while (reach < RoofReach && SkyCheck.Covered(house.Feet + way * reach)) reach += RoofStep;
            // Stored before anything below can skip the sector, as Contains needs a reach for all
            // twelve.
            house.Reach[sector] = Math.Min(reach, RoofReach);
            // Neighbouring sectors count as one exit, and the last sector neighbours the first. An
            // unblocked opening over sectors 3 to 6 gives exits at 3 and 5.
            if (reach >= RoofReach || house.ExitCount == MostExits || sector - last < 2 || (sector == Sectors - 1 && first == 0)) continue;
            var exit = chest + way * (reach + BeyondRoof);
            // The roof may end behind a wall, which is no way out.
            if (Physics.Line(chest, exit, Combatant.EnvMask, out _)) continue;
            house.Exits[house.ExitCount++] = exit;
            if (first < 0) first = sector;
            last = sector;
        }
    }

    private static LaneSet LanesFrom(Vector3 from)
    {
        foreach (var known in LaneSets)
            if (Clock.Time - known.MadeAt < LaneSeconds && Vector3.Distance(known.From, from) < SameLane) return known;
        var lanes = LaneSets.Count < LaneSets.Capacity ? new LaneSet() : LaneSets.MinBy(static one => one.MadeAt)!;
        if (!LaneSets.Contains(lanes)) LaneSets.Add(lanes);
        (lanes.From, lanes.MadeAt) = (from, Clock.Time);
        for (var i = 0; i < Lanes; i++)
        {
            var way = Look.Yaw(i * 360f / Lanes).Forward();
            lanes.Level[i] = Free(way);
            // The second ray climbs 0.11 m per metre, nearly 7 m at full length, to pass over low
            // obstacles towards raised places.
            lanes.Up[i] = Free((way + Vector3.UnitY * LaneUpTan).Direction());
        }

        return lanes;

        float Free(Vector3 way) => Physics.Ray(from, way, LaneLength, Combatant.EnvMask, out var wall) ? wall.Distance : LaneLength;
    }

    private static bool IsOpen(LaneSet lanes, Vector3 eye)
    {
        var way = (eye - lanes.From).Flat();
        var free = eye.Y > lanes.From.Y + UpperFrom ? lanes.Up : lanes.Level;
        // The bearing falls between two rays, 11.25 degrees apart, and the longer one decides. At
        // 20 degrees these are lanes 1 and 2; after lane 31 comes 0. As free length ends at 62 m,
        // nothing beyond 64 m is open.
        var lane = (int)(Maths.Repeat(Look.YawOf(way), 360f) / (360f / Lanes)) % Lanes;
        return Math.Max(free[lane], free[(lane + 1) % Lanes]) >= way.Length() - 2f;
    }

    /// <summary>Metres on foot, below 0 where no way leads, and how near the way comes to anybody.</summary>
    internal static (float length, float closest) WayTo(Vector3 from, Vector3 to, List<Vector3> threats)
    {
        // Only the start is moved onto the walkable ground, within 2 m. Without threats, closest
        // stays at float.MaxValue on success too.
        if (!Navigation.Sample(from, 2f, out var start) || !Navigation.FindPath(start, to, Path) || Path.Status != PathStatus.Complete) return (-1f, float.MaxValue);
        var closest = float.MaxValue;
        for (var i = 0; i + 1 < Path.Corners.Count; i++)
            foreach (var threat in threats) closest = Math.Min(closest, FromLine(threat, Path.Corners[i], Path.Corners[i + 1]));
        return (Path.Length, closest);
    }

    /// <summary>How many bends of the last way can be seen from here.</summary>
    private static int ExposedBends(Vector3 eye)
    {
        // Long ways are sampled, so there are at most 11 sight checks: 13 corners give a step of 2
        // and six checks. Corner 0, the start, is left out.
        var (seen, step) = (0, Math.Max(1, (Path.Corners.Count - 1) / 6));
        for (var i = 1; i < Path.Corners.Count; i += step)
            if (Combatant.CanSee(eye, Path.Corners[i] + Vector3.UnitY * ChestUp)) seen++;
        return seen;
    }

    internal static float Nearest(Vector3 point, List<Vector3> others)
    {
        // An empty list gives 999, which passes for far away.
        var least = 999f;
        foreach (var other in others) least = Math.Min(least, Maths.FlatDistance(point, other));
        return least;
    }

    private static float FromLine(Vector3 point, Vector3 a, Vector3 b)
    {
        var (way, to) = ((b - a).Flat(), (point - a).Flat());
        // Clamping keeps the nearest point on the segment: from (13, 4) to the line (0, 0)-(10, 0)
        // it is 5 m. Segments of almost no length count as the point a. Height is ignored.
        return (to - way * (way.LengthSquared() > 0.0001f ? Maths.Clamp01(Vector3.Dot(to, way) / way.LengthSquared()) : 0f)).Length();
    }

    /// <summary>
    /// Both caches are tied to the scene's geometry, so Ensure calls this when the scene changes.
    /// </summary>
    private static void ForgetSights()
    {
        Houses.Clear();
        LaneSets.Clear();
    }
}
