/*
 * Finds a marksman a place to shoot or watch from, in stages that cost more as fewer places are
 * left. Search has Rate score each spot by cheap facts, Compete keep the best of each direction in
 * Slots, LookFrom test the sight lines of those, and only then seeks ways to the best three.
 * NearestPerch is the simpler search, which goes by distance and looks at no sight lines. Both end
 * in Take, which marks the spot as used, and Rate reads that mark in later searches. Slots is
 * shared by all searches, so they must not overlap.
 */
namespace Quellor;

// Cheap first, exact last: every place is rated by what is known of it, the best of each direction are looked from, and ways are sought to three.
public static partial class SniperOverwatch
{
    private const int PerSector = 2, MostLooks = 6, MostWays = 3;

    /// <summary>Metres between two marksmen, and between two places that count as one.</summary>
    private const float OwnGround = 4f, OnePlace = 5f;

    /// <summary>Who backs off wants to be this far from everybody.</summary>
    private const float BacksOffTo = 25f;

    /// <summary>
    /// Direction s owns the slots from s * PerSector on. This holds only until Search sorts the
    /// array; after that the index says nothing about direction. A slot is empty when its Spot is
    /// null.
    /// </summary>
    private static readonly Choice[] Slots = new Choice[Sectors * PerSector];

    /// <param name="Watched">Where the target is, or was seen last.</param>
    /// <param name="Second">Somebody else whom he sees.</param>
    /// <param name="Threats">Where everybody of the players' side is.</param>
    /// <param name="Snipers">Places that other marksmen hold.</param>
    internal readonly record struct Query(Vector3 Self, float RunSpeed, SniperBand Band, Vector3 Watched, Vector3? Second, float MinMove, bool BackOff, List<Vector3> Threats, List<Vector3> Snipers);

    /// <param name="Look">Where he aims while nobody is in sight.</param>
    internal readonly record struct Found(Vector3 At, Vector3 Look, float PathLength, bool Watches);

    private struct Choice
    {
        public Spot? Spot;
        public float Score;
        public SniperSpotFacts Facts;
        public Vector3 Look;
    }

    internal static Found? Search(in Query query)
    {
        Ensure();
        Array.Clear(Slots);
        var (house, second) = (HouseAt(query.Watched), query.Second is { } other ? HouseAt(other) : null);
        var lanes = new LanesOf(query.Watched, house);
        // Without a second target this is the default value, whose lane sets are both null, so its
        // Open is false for each eye.
        var more = second is null ? default : new LanesOf(query.Second!.Value, second);
        foreach (var spot in Spots) Rate(spot, query, house, second, lanes, more);
        // Best first, with empty slots last, so that the limited looks go to the most promising
        // places.
        Array.Sort(Slots, static (one, other) => (other.Spot is null ? float.MinValue : other.Score).CompareTo(one.Spot is null ? float.MinValue : one.Score));

        var looked = 0;
        for (var i = 0; i < Slots.Length; i++)
        {
            ref var slot = ref Slots[i];
            if (slot.Spot is null) continue;
            // Only places that pass count towards MostLooks. Once six have passed, the rest are
            // emptied without a look, which takes them out of the choice below.
            if (looked == MostLooks || !LookFrom(ref slot, query, house, second)) slot.Spot = null;
            else looked++;
        }

        Found? best = null;
        var (most, threatHere) = (float.MinValue, Nearest(query.Self, query.Threats));
        for (var way = 0; way < MostWays; way++)
        {
            var next = -1;
            // Sought anew in each round, because LookFrom has replaced the scores by which the
            // array was sorted.
            for (var i = 0; i < Slots.Length; i++)
                if (Slots[i].Spot is not null && (next < 0 || Slots[i].Score > Slots[next].Score)) next = i;
            if (next < 0) break;
            ref var slot = ref Slots[next];
            var at = slot.Spot!.At;
            // Emptied before the way is tested, so that the next round goes on to another place
            // whether or not this one is accepted.
            slot.Spot = null;
            (slot.Facts.pathLength, slot.Facts.pathClosest) = WayTo(query.Self, at, query.Threats);
            if (!SniperRules.PathValid(slot.Facts, query.RunSpeed, threatHere)) continue;
            slot.Facts.pathExposed = ExposedBends(query.Watched + Vector3.UnitY * EyeUp);
            // Scored again now that the facts about the way are known, so the second or third
            // place can still beat the first.
            var score = SniperRules.Score(slot.Facts, query.Band);
            if (score > most) (best, most) = (new Found(at, slot.Look, slot.Facts.pathLength, Watches: true), score);
        }

        Take(best);
        return best;
    }

    /// <summary>Where nothing is in sight of him, the nearest place that was chosen by hand.</summary>
    internal static Found? NearestPerch(in Query query)
    {
        var house = HouseAt(query.Watched);
        var inPocket = SpawnPockets.Contains(query.Self);
        // Each try takes the nearest perch farther away than the one before: with perches at 10,
        // 14 and 20 m, the second try starts beyond 10 and finds 14. The start at -1 lets in a
        // perch at distance 0.
        var beyond = -1f;
        for (var tries = 0; tries < MostWays; tries++)
        {
            Spot? nearest = null;
            var least = float.MaxValue;
            foreach (var spot in Spots)
            {
                var (away, range) = (Maths.FlatDistance(spot.At, query.Self), Maths.FlatDistance(spot.At, query.Watched));
                // The upper limit of the band is waived for somebody who still stands in a spawn
                // pocket; the lower limit holds for him too.
                if (!spot.Perch || away <= beyond || away >= least || range < Math.Max(query.Band.HardMin, SniperRules.NoBreach) || (range > query.Band.HardMax && !inPocket)) continue;
                if (Nearest(spot.At, query.Snipers) < OwnGround || Nearest(spot.At, query.Threats) < SniperRules.NoBreach || house.Contains(spot.At)) continue;
                (nearest, least) = (spot, away);
            }

            if (nearest is null) return null;
            beyond = least;
            var (length, closest) = WayTo(query.Self, nearest.At, query.Threats);
            // A negative length means that there is no way. A way that fails uses up a try, and
            // the loop moves on to the next perch.
            if (length < 0f || !SniperRules.KeepsClear(closest, Nearest(query.Self, query.Threats))) continue;
            Found found = new(nearest.At, query.Watched + Vector3.UnitY * ChestUp, length, Watches: false);
            Take(found);
            return found;
        }

        return null;
    }

    private static void Take(Found? found)
    {
        // Found carries only a position, so the spot is looked up again by exactly that position.
        // With null nothing is marked.
        if (found is { } taken && Spots.Find(spot => spot.At == taken.At) is { } place) place.UsedAt = Clock.Time;
    }

    private static void Rate(Spot spot, in Query query, House house, House? second, in LanesOf lanes, in LanesOf more)
    {
        var at = spot.At;
        // The way isn't known yet: -1 and the greatest float hold its place until Search has
        // called WayTo.
        var facts = new SniperSpotFacts
        {
            cover = spot.Cover, perch = spot.Perch, nearestSniper = Nearest(at, query.Snipers), nearestThreat = Nearest(at, query.Threats), fromHere = Maths.FlatDistance(at, query.Self),
            sinceUsed = Clock.Time - spot.UsedAt, pathLength = -1f, pathClosest = float.MaxValue,
        };
        // These limits don't depend on which target is watched, so they are tested once, before
        // the lanes and the scores for each target.
        if (facts.nearestSniper < OwnGround || facts.fromHere < query.MinMove || facts.nearestThreat < (query.BackOff ? BacksOffTo : SniperRules.NoBreach) || house.Contains(at) || second?.Contains(at) == true) return;
        facts.laneOpen = lanes.Open(at + Vector3.UnitY * EyeUp) || more.Open(at + Vector3.UnitY * EyeUp);
        var best = new Choice { Score = float.MinValue };
        Towards(query.Watched, house, query);
        if (second is not null) Towards(query.Second!.Value, second, query);
        if (best.Spot is not null) Compete(best, query.Watched);

        // Writes to the facts and the best choice of Rate, so a second call competes with the
        // first, and the spot enters Compete once, with its better score.
        void Towards(Vector3 watched, House roof, in Query query)
        {
            (facts.dist, facts.heightAdv, facts.playerIndoors) = (Maths.FlatDistance(at, watched), at.Y - watched.Y, roof.Indoors);
            if (SniperRules.CheapValid(facts, query.Band, query.RunSpeed) && SniperRules.CheapScore(facts, query.Band) is var score && score > best.Score) best = new Choice { Spot = spot, Facts = facts, Score = score };
        }
    }

    /// <summary>The two best of each direction stay, if they aren't almost the same place.</summary>
    private static void Compete(in Choice one, Vector3 watched)
    {
        // With 8 sectors, a yaw of 100 degrees would give 100 / 45 = 2 and so the first slot 4.
        // The remainder keeps an angle that rounds up to 360 from pointing past the last sector.
        var first = (int)(Maths.Repeat(Look.YawOf(one.Spot!.At - watched), 360f) / (360f / Sectors)) % Sectors * PerSector;
        var goes = first;
        for (var i = first; i < first + PerSector; i++)
        {
            // A near neighbour is the one to compete with, even if the other slot is empty;
            // otherwise one place could fill both slots of its direction.
            if (Slots[i].Spot is { } taken && Vector3.Distance(taken.At, one.Spot.At) < OnePlace)
            {
                goes = i;
                break;
            }

            // Without a neighbour an empty slot is preferred, and of two full ones the one with
            // the lower score.
            if (Slots[i].Spot is null ? Slots[goes].Spot is not null : Slots[goes].Spot is not null && Slots[i].Score < Slots[goes].Score) goes = i;
        }

        // On equal scores the one that came first stays.
        if (Slots[goes].Spot is null || one.Score > Slots[goes].Score) Slots[goes] = one;
    }

    /// <summary>False when nobody is in sight from there, nor a way out of his house.</summary>
    private static bool LookFrom(ref Choice slot, in Query query, House house, House? second)
    {
        // Starts from the lowest score, because the cheap score in the slot isn't comparable with
        // the full score given here.
        var (best, found) = (slot, false);
        best.Score = float.MinValue;
        for (var i = 0; i < (second is null ? 1 : 2); i++)
        {
            var (watched, roof, facts) = (i == 0 ? query.Watched : query.Second!.Value, i == 0 ? house : second!, slot.Facts);
            (facts.dist, facts.heightAdv, facts.playerIndoors, facts.exitsSeen) = (Maths.FlatDistance(slot.Spot!.At, watched), slot.Spot.At.Y - watched.Y, roof.Indoors, 0);
            if (!SniperRules.CheapValid(facts, query.Band, query.RunSpeed)) continue;
            var (eye, look) = (slot.Spot.At + Vector3.UnitY * EyeUp, watched + Vector3.UnitY * ChestUp);
            facts.seesPlayer = Combatant.CanSee(eye, look);
            // Exits matter only while the target himself is out of sight. Up to two are tried; the
            // first that can be seen becomes the point to aim at, and the second only raises the
            // count.
            for (var exit = 0; exit < Math.Min(2, roof.ExitCount) && !facts.seesPlayer; exit++)
                if (Combatant.CanSee(eye, roof.Exits[exit]) && facts.exitsSeen++ == 0) look = roof.Exits[exit];
            if (!SniperRules.Watches(facts) || SniperRules.Score(facts, query.Band) is var score && score <= best.Score) continue;
            (best.Facts, best.Look, best.Score, found) = (facts, look, score, true);
        }

        // Written back even when nothing was found; Search then empties the slot.
        slot = best;
        return found;
    }

    /// <summary>From where somebody can be seen, or where he must come out.</summary>
    private readonly struct LanesOf
    {
        private readonly LaneSet? _one, _other;

        public LanesOf(Vector3 feet, House house)
        {
            // Indoors the lanes start from the first two exits, and the position inside is left
            // out. Outdoors, or in a house without a known exit, there is one lane set, from chest
            // height at the target.
            var inside = house is { Indoors: true, ExitCount: > 0 };
            _one = LanesFrom(inside ? house.Exits[0] : feet + Vector3.UnitY * ChestUp);
            _other = inside && house.ExitCount > 1 ? LanesFrom(house.Exits[1]) : null;
        }

        public bool Open(Vector3 eye) => (_one is not null && IsOpen(_one, eye)) || (_other is not null && IsOpen(_other, eye));
    }
}
