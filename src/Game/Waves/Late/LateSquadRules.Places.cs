using static Quellor.LateSquads;

namespace Quellor;

// Which places will do for late specials, and which is best.
public static partial class LateSquadRules
{
    private const float RopeBest = (RopeMin + RopeMax) / 2f;

    public static bool PitOk(PitCandidate pit) => pit is { onNav: true, openSky: true, reachable: true, fromPlayers: >= PitMinFromPlayers }
        && (pit.placed || pit is { fromHoldout: >= PitMinFromHoldout, fromGate: >= PitMinFromGate });

    public static bool RopeOk(RopeCandidate rope) => rope is { onNav: true, openSky: true, roomy: true, insideHoldout: false, fromGate: >= RopeMinFromGate }
        && rope.fromPlayers >= RopeMin && rope.fromPlayers <= (rope.placed ? RopePlacedMax : RopeMax);

    public static bool LaneOk(LaneCandidate lane) => lane is { reachable: true, passesSquad: false, fromPlayers: >= LaneMinFromPlayers }
        && (lane.placed || lane is { seesSquad: true, fromSquad: >= LaneMin and <= LaneMax });

    /// <summary>Far from the players; of those found on the ground, a long walk counts most. -1 for none.</summary>
    public static int ChoosePit(ReadOnlySpan<PitCandidate> pits) =>
        Choose(pits, PitOk, static pit => pit.placed, static pit => pit.placed ? pit.fromPlayers : Math.Min(pit.fromHoldout, PitBestPath) + 0.01f * Math.Min(pit.fromPlayers, 200f));

    /// <summary>Near the players, but not on their heads. -1 for none.</summary>
    public static int ChooseRope(ReadOnlySpan<RopeCandidate> ropes) =>
        Choose(ropes, RopeOk, static rope => rope.placed, static rope => rope.placed ? -rope.fromPlayers : -Math.Abs(rope.fromPlayers - RopeBest));

    /// <summary>One that can fire at once, and among those the shortest walk for the crew. -1 for none.</summary>
    public static int ChooseLane(ReadOnlySpan<LaneCandidate> lanes) => Choose(lanes, LaneOk, static lane => lane.seesSquad, static lane => -lane.fromCrew);

    private static int Choose<T>(ReadOnlySpan<T> places, Func<T, bool> passes, Func<T, bool> first, Func<T, float> worth)
    {
        var best = -1;
        for (var i = 0; i < places.Length; i++)
        {
            if (!passes(places[i])) continue;
            if (best < 0 || (first(places[i]) == first(places[best]) ? worth(places[i]) > worth(places[best]) : first(places[i]))) best = i;
        }

        return best;
    }
}
