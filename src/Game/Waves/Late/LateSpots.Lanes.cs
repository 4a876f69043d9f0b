namespace Quellor;

// A heavy gun stands where it can fire at the holdout, and where its crew soon gets to.
public static partial class LateSpots
{
    private const int LaneRings = 3, LanesARing = 10;
    private const float NearestLane = 27f, FarthestLane = 38f;
    private const float FreeInFront = 12f;
    private const float SameLevel = 9f;

    /// <summary>Where a crew can set up its gun, if anywhere.</summary>
    public static Found? GunLane(Vector3 crew, Vector3 hint)
    {
        var holdout = Holdout(hint);
        if (Navigation.Sample(crew, 3f, out var stands)) crew = stands;
        var lanes = new List<LaneCandidate>(MaxCandidates);
        foreach (var row in LateMapData.For(Scenes.Active.Name)?.gunLanes ?? []) lanes.Add(Judge(Stand(row, out var at), at, row.yaw, placed: true));
        Warn("gun lane", lanes.FindAll(static lane => lane is not { onNav: true, reachable: true, seesHoldout: true }).Count, lanes.Count);
        if (!lanes.Exists(LateRules2.LaneOk))
            for (var i = 0; i < LaneRings * LanesARing && lanes.Count < MaxCandidates; i++)
            {
                var (ring, turn) = (i / LanesARing, i % LanesARing);
                var radius = Maths.Lerp(NearestLane, FarthestLane, ring / (LaneRings - 1f));
                var place = holdout + Look.Yaw((0.33f * ring + turn) * 360f / LanesARing).Forward() * radius;
                if (Navigation.Sample(place, 2.5f, out var at) && MathF.Abs(at.Y - holdout.Y) <= SameLevel) lanes.Add(Judge(true, at, YawTo(at, holdout), placed: false));
            }

        return LateRules2.ChooseLane(lanes.ToArray()) is >= 0 and var best ? new Found(lanes[best].at, lanes[best].yaw, lanes[best].placed) : null;

        LaneCandidate Judge(bool onNav, Vector3 at, float yaw, bool placed)
        {
            var muzzle = at + Vector3.UnitY * LateEnemyTuning2.MuzzleY;
            var sees = onNav && (placed
                ? !Physics.Ray(muzzle, Look.Yaw(yaw).Forward(), FreeInFront, Combatant.EnvMask, out _)
                : Combatant.CanSee(muzzle, holdout + Vector3.UnitY * 1.2f) || Combatant.CanSee(muzzle, holdout + Vector3.UnitY * 1.7f));
            var walk = sees ? PathLength(crew, at) : -1f;
            return new LaneCandidate(at, yaw, placed, onNav, walk >= 0f, sees, Maths.FlatDistance(at, holdout), NearestPlayerSide(at, standingHumans: false), walk >= 0f ? walk : NoneNear);
        }
    }
}
