/*
 * Gathers places for a mine from four sources, scores them with some chance mixed in, and returns
 * the best that can be reached. Pick first collects the shelves and drops old claims, because the
 * searches and Consider read them, and then tests the sorted candidates one by one. Consider is
 * the one gate to the candidates: it turns a place down or adds it with its score. OnRoute is a
 * separate search along a single path and leaves candidates and claims alone. The lists and the
 * path are static and reused, so two searches must not overlap.
 */
namespace Quellor;

// The search: many places are weighed by cheap tests, and the best few by whether one can walk there.
public static partial class MineSpots
{
    private const float DoorWidth = 3.2f, RouteStep = 2.5f;

    /// <summary>Metres kept from people, from other mines, from charges, and from where somebody stands who buys.</summary>
    private const float FromPeople = 8f, Apart = 5f, FromCharges = 3f, FromBuyers = 2.5f;

    private const float BuyerStands = 1.5f, FarthestWalk = 55f, DoorSearch = 45f;
    private const int RouteSamples = 40, DoorSamples = 10, Habits = 6, PathTries = 5;

    /// <summary>Seconds for which nobody else plans a mine there.</summary>
    private const float ClaimLasts = 25f;

    /// <summary>What each kind of place is worth before anything else, in points.</summary>
    private const float RouteDoor = 12f, HabitCell = 6f, HabitDoor = 4f, ShelfFront = 8f, AnyDoor = 5f;

    private static readonly List<(Vector3 At, float Score)> Candidates = new(64);
    private static readonly List<(Vector3 At, float Since)> Claims = new(8);
    private static readonly List<Armory> Shelves = new(8);
    /// <summary>
    /// Filled anew by each FindPath here, so its corners hold good only until the next one.
    /// </summary>
    private static readonly NavigationPath Way = new();

    /// <summary>Chooses a place and claims it.</summary>
    /// <param name="layer">Who will lay the mine.</param>
    /// <param name="threat">Whose eyes it should be hidden from.</param>
    public static Vector3? Pick(Vector3 layer, Vector3 threat)
    {
        Candidates.Clear();
        foreach (var station in Interactable.All)
            if (station is Armory { menuOnly: false } shelf) Shelves.Add(shelf);
        Claims.RemoveAll(static claim => Clock.Time - claim.Since > ClaimLasts);
        var from = new Search(layer, threat + Vector3.UnitY * 1.6f);

        OnRoutes(from);
        AmongHabits(from);
        BeforeShelves(from);
        AtDoors(from);
        // Emptied only now, because OnRoutes and BeforeShelves go through it and Consider needs it
        // to keep the buyers' ground free. Pick adds to it without emptying it first, so this must
        // not be skipped.
        Shelves.Clear();
        Candidates.Sort(static (one, other) => other.Score.CompareTo(one.Score));
        var tries = 0;
        foreach (var (at, _) in Candidates)
        {
            // Slopes are passed over before the count, so they use up none of the five tries; a
            // try is one question to Navigation.Joins.
            if (OnSlope(at)) continue;
            if (++tries > PathTries) break;
            if (!Navigation.Joins(layer, at)) continue;
            Claims.Add((at, Clock.Time));
            return at;
        }

        return null;
    }

    /// <summary>The narrowest place on the way between the two, if no better one was found.</summary>
    public static Vector3? OnRoute(Vector3 layer, Vector3 threat)
    {
        const float nearest = 5f, farthest = 22f, ideal = 12f, narrow = 3f;
        if (Navigation.Sample(threat, 3f, out var onGround)) threat = onGround;
        if (!Navigation.FindPath(layer, threat, Way) || Way.Corners.Count < 2) return null;
        var (best, most, walked) = ((Vector3?)null, float.MinValue, 0f);
        // The path runs from the layer to the threat, so taking its corners backwards makes walked
        // the metres from the threat.
        for (var i = Way.Corners.Count - 1; i > 0 && walked <= farthest; i--)
        {
            var (start, way) = (Way.Corners[i], Way.Corners[i - 1] - Way.Corners[i]);
            var length = way.Length();
            if (length < 0.01f) continue;
            for (var along = 0f; along < length && walked + along <= farthest; along++)
            {
                var (at, distance) = (start + way / length * along, walked + along);
                if (distance < nearest || EnemyAI.PlayerSideWithin(at, 6f) || EnemyMine.AnyNear(at, 4f) || SapperCharge.AnyNear(at, FromCharges) || SpawnSide(at) || PlayersAppear(at)) continue;
                var width = Width(at, way);
                // Narrowness outweighs distance: 2 m wide at 12 m gives -6 + 6 = 0, 2 m wide at 20
                // m gives -2, and 4 m wide at 12 m gives -12.
                var score = -3f * width - 0.25f * Math.Abs(distance - ideal) + (width < narrow ? 6f : 0f);
                // Being out of sight adds 2 points, so a place that couldn't win even with them is
                // spared the sight test.
                if (score + 2f <= most) continue;
                if (!Combatant.CanSee(threat + Vector3.UnitY * 1.6f, at + Vector3.UnitY * 0.3f)) score += 2f;
                if (score > most && !OnSlope(at)) (best, most) = (at, score);
            }

            walked += length;
        }

        return best;
    }

    /// <summary>From people to the shelves, and to whoever lays the mine.</summary>
    private static void OnRoutes(in Search from)
    {
        var left = RouteSamples;
        foreach (var body in Combatant.PlayerSide)
        {
            if (body is not { isHuman: true, IsActive: true }) continue;
            foreach (var shelf in Shelves) Along(body.Transform.Position, shelf.Transform.Position, from, ref left);
            Along(body.Transform.Position, from.Layer, from, ref left);
        }
    }

    private static void Along(Vector3 start, Vector3 end, in Search from, ref int left)
    {
        if (left < 1 || !Navigation.Sample(start, 3f, out start) || !Navigation.Sample(end, 3f, out end)) return;
        if (!Navigation.FindPath(start, end, Way) || Way.Status != PathStatus.Complete) return;
        // A random start varies the samples from call to call, and the remainder carries over
        // corners: with 4 m to the corner and next at 1, samples lie at 1 and 3.5 m, and the
        // following stretch begins at 6 - 4 = 2 m.
        var next = Dice.Rules.Range(0f, RouteStep);
        for (var i = 1; i < Way.Corners.Count && left > 0; i++)
        {
            var way = Way.Corners[i] - Way.Corners[i - 1];
            var length = way.Length();
            if (length < 0.01f) continue;
            // The budget is shared by all routes of one Pick, and a sample counts even where the
            // ground turns out to be wide.
            for (; next < length && left > 0; next += RouteStep, left--)
            {
                var at = Way.Corners[i - 1] + way / length * next;
                var width = Width(at, way);
                if (width < DoorWidth) Consider(from, at, RouteDoor + DoorWidth - width);
            }

            next -= length;
        }
    }

    private static void AmongHabits(in Search from)
    {
        Span<PlayerTrail.Cell> habits = stackalloc PlayerTrail.Cell[Habits];
        // Top returns how many cells it filled, and the rest of the span is cut off. Visits count
        // up to 10, so a habit in a doorway is worth 6 + 5 + 4 = 15 at most.
        foreach (var cell in habits[..PlayerTrail.Top(habits)])
            Consider(from, cell.At, HabitCell + 0.5f * Math.Min(cell.Visits, 10) + (Door(cell.At) < DoorWidth ? HabitDoor : 0f));
    }

    private static void BeforeShelves(in Search from)
    {
        foreach (var shelf in Shelves)
        {
            var place = shelf.Transform.Position;
            for (var i = 0; i < 4; i++)
            {
                // Gives -60, -20, 20 and 60 degrees, each up to 10 degrees off: a fan before the
                // shelf.
                var turn = 40f * i - 60f + Dice.Rules.Range(-10f, 10f);
                var at = place + Vector3.Transform(Ahead(shelf), Look.Yaw(turn)) * Dice.Rules.Range(3f, 6f);
                if (Maths.FlatDistance(at, place) > FromBuyers) Consider(from, at, ShelfFront);
            }
        }
    }

    private static void AtDoors(in Search from)
    {
        for (var i = 0; i < DoorSamples; i++)
        {
            var aside = Dice.Rules.InsideCircle() * DoorSearch;
            if (Navigation.Sample(from.Layer + new Vector3(aside.X, 0f, aside.Y), 3f, out var at) && Door(at) is < DoorWidth and var width) Consider(from, at, AnyDoor + DoorWidth - width);
        }
    }

    private static void Consider(in Search from, Vector3 at, float worth)
    {
        var distance = Vector3.Distance(at, from.Layer);
        // Sample moves the place to the ground, so the tests after it and the stored candidate use
        // the moved point, while distance was taken before, in a straight line.
        if (distance > FarthestWalk || !Navigation.Sample(at, 1.5f, out at) || SpawnSide(at) || PlayersAppear(at) || InBuyersWay(at) || EnemyAI.PlayerSideWithin(at, FromPeople)) return;
        if (EnemyMine.AnyNear(at, Apart) || SapperCharge.AnyNear(at, FromCharges)) return;
        foreach (var claim in Claims)
            if (Vector3.DistanceSquared(claim.At, at) < Apart * Apart) return;
        var hidden = !Combatant.CanSee(from.Eye, at + Vector3.UnitY * 0.3f);
        // A door worth 14 that is 20 m away and hidden gets 14 - 1.6 + 2 = 14.4, plus up to 4 by
        // chance, so places of nearly equal worth change their order.
        Candidates.Add((at, worth - 0.08f * distance + Dice.Rules.Range(0f, 4f) + (hidden ? 2f : 0f)));
    }

    private static bool InBuyersWay(Vector3 at)
    {
        foreach (var shelf in Shelves)
        {
            // Measured from the point 1.5 m before the shelf. Height is tested apart, so a place 2
            // m or more above or below isn't in the way.
            var offset = at - shelf.Transform.Position - Ahead(shelf) * BuyerStands;
            if (offset.Flat().Length() < FromBuyers && Math.Abs(offset.Y) < 2f) return true;
        }

        return false;
    }

    private static Vector3 Ahead(Armory shelf) => shelf.Transform.Forward.Flat().Direction(Vector3.UnitZ);

    /// <summary>
    /// Of the lists here only the claims carry meaning from one Pick to the next.
    /// </summary>
    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Claims.Clear();

    /// <param name="Eye">From where it should not be seen.</param>
    private readonly record struct Search(Vector3 Layer, Vector3 Eye);
}
