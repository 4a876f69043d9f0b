namespace Quellor;

// A heavy gun stands where it can fire at the squad, on its crew's side of it: nobody carries one past those whom it is for.
public static partial class LateSpots
{
    private const int LaneRings = 3, LanesARing = 10;
    private const float NearestLane = 27f, FarthestLane = 38f;
    private const float FreeInFront = 12f;
    private const float SameLevel = 9f;

    /// <summary>Metres from one place on the crew's way to the next that is looked at.</summary>
    private const float LaneStep = 3f;

    /// <summary>A way that comes so much nearer to the squad than it ends, as a share, leads past it.</summary>
    private const float PassesWithin = 0.8f;

    /// <summary>Where a crew can set up its gun, if anywhere.</summary>
    public static Found? GunLane(Vector3 crew, Vector3 hint)
    {
        var squad = WaveDirector.NearestHuman(crew)?.Transform.Position ?? Holdout(hint);
        if (Navigation.Sample(crew, 3f, out var stands)) crew = stands;
        var lanes = new List<LaneCandidate>(MaxCandidates);
        var rows = LateMapData.For(Scenes.Active.Name)?.gunLanes ?? [];
        var failed = 0;
        foreach (var row in rows)
        {
            var lane = Stand(row, out var at) && IsFree(at, row.yaw) ? Judge(at, row.yaw, placed: true) : default;
            if (!lane.reachable) failed++;
            else if (LateSquadRules.InGunArc(new Vector2(at.X, at.Z), row.yaw, new Vector2(squad.X, squad.Z))) lanes.Add(lane);
        }

        Warn("gun lane", failed, rows.Length);
        if (!lanes.Exists(static lane => lane.seesSquad && LateSquadRules.LaneOk(lane)) && PathLength(crew, squad) > 0f) lanes.AddRange(Steps(Way).ToArray().Select(OnGround).Where(IsLevel).Select(Seek));
        if (!lanes.Exists(LateSquadRules.LaneOk)) lanes.AddRange(Around(squad).Where(IsLevel).Select(Seek));
        return LateSquadRules.ChooseLane(lanes.ToArray()) is >= 0 and var best ? new Found(lanes[best].at, lanes[best].yaw, lanes[best].placed) : null;

        LaneCandidate Seek(Vector3 at) => Judge(at, YawTo(at, squad), placed: false);

        LaneCandidate Judge(Vector3 at, float yaw, bool placed)
        {
            var muzzle = at + Vector3.UnitY * LateSquads.MuzzleY;
            var sees = Combatant.CanSee(muzzle, squad + Vector3.UnitY * 1.2f) || Combatant.CanSee(muzzle, squad + Vector3.UnitY * 1.7f);
            var (away, walk) = (Vector3.Distance(at, squad), placed || sees ? PathLength(crew, at) : -1f);
            var passes = walk >= 0f && Steps(Way).Any(step => Vector3.Distance(step, squad) < PassesWithin * away);
            return new LaneCandidate(at, yaw, placed, walk >= 0f, sees, passes, away, NearestPlayerSide(at, standingHumans: false), walk);
        }
    }

    private static bool IsFree(Vector3 at, float yaw) => !Physics.Ray(at + Vector3.UnitY * LateSquads.MuzzleY, Look.Yaw(yaw).Forward(), FreeInFront, Combatant.EnvMask, out _);

    /// <summary>Between two bends of a way, the ground may lie above or below it.</summary>
    private static Vector3 OnGround(Vector3 at) => Navigation.Sample(at, 2f, out var ground) ? ground : at;

    /// <summary>On stairs its tripod would hang in the air.</summary>
    private static bool IsLevel(Vector3 at) => !MineSpots.OnSlope(at);

    private static IEnumerable<Vector3> Around(Vector3 squad)
    {
        for (var i = 0; i < LaneRings * LanesARing; i++)
        {
            var (ring, turn) = (i / LanesARing, i % LanesARing);
            var radius = Maths.Lerp(NearestLane, FarthestLane, ring / (LaneRings - 1f));
            var place = squad + Look.Yaw((0.33f * ring + turn) * 360f / LanesARing).Forward() * radius;
            if (Navigation.Sample(place, 2.5f, out var at) && MathF.Abs(at.Y - squad.Y) <= SameLevel) yield return at;
        }
    }

    /// <summary>Places along a way, a few metres apart.</summary>
    private static IEnumerable<Vector3> Steps(NavigationPath way)
    {
        for (var i = 1; i < way.Corners.Count; i++)
        {
            var (from, to) = (way.Corners[i - 1], way.Corners[i]);
            var length = Vector3.Distance(from, to);
            for (var along = 0f; along < length; along += LaneStep) yield return Vector3.Lerp(from, to, along / length);
        }
    }
}
