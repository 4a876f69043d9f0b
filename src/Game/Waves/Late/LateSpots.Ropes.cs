namespace Quellor;

// Ropes come down near the squad, wherever that is by now.
public static partial class LateSpots
{
    private const int Rings = 4, PlacesARing = 8;
    private const float NearestRing = 13.5f, FarthestRing = 23.5f;
    private const float LookFrom = 60f, LookDown = 90f;
    private const float LevelWith = 8f, Steepest = 0.75f;

    /// <summary>Metres from a gate towards the squad, and to the side of that way.</summary>
    private const float WayFrom = 34f, WayTo = 2f, WayStep = 4f;
    private static readonly float[] Asides = [0f, 5f, -5f];

    /// <summary>Metres above the ground at which the helicopter hovers, and the room that it needs there.</summary>
    private const float HoversAt = 13.5f, RotorRoom = 4.5f;

    /// <summary>Its rotors, metres above it and from their middle to a tip. Places that were chosen by hand have been looked at.</summary>
    private const float RotorUp = 2f, RotorReach = 5.5f;

    /// <summary>Where a helicopter can let soldiers down beside the squad, if anywhere.</summary>
    /// <param name="least">Metres to the nearest player.</param>
    public static Found? RopePoint(IReadOnlyList<SpawnRegion> gates, Vector3 hint, float least = LateSquads.RopeMin)
    {
        var holdout = Holdout(hint);
        var squad = SquadCentre(holdout);
        var ropes = new List<RopeCandidate>(MaxCandidates);
        foreach (var row in LateMapData.For(Scenes.Active.Name)?.ropePoints ?? []) ropes.Add(Judge(Stand(row, out var at), at, row.yaw, placed: true));
        if (!ropes.Exists(LateSquadRules.RopeOk))
            for (var i = 0; i < Rings * PlacesARing && ropes.Count < MaxCandidates; i++)
                if (Under(squad, i) is { } at) ropes.Add(Judge(true, at, YawTo(at, squad) + 90f, placed: false));

        return LateSquadRules.ChooseRope(ropes.ToArray()) is >= 0 and var best ? new Found(ropes[best].at, RopeTransport.FreeYaw(ropes[best].at, ropes[best].yaw), ropes[best].placed) : null;

        RopeCandidate Judge(bool onNav, Vector3 at, float yaw, bool placed)
        {
            // Ways take longest to find, so they are looked for last.
            var fromPlayers = NearestPlayerSide(at, standingHumans: true);
            var open = onNav && fromPlayers >= least && IsOpen(at);
            var roomy = open && HasAirRoom(at)
                && (placed || (!RopeTransport.MeetsCable(at) && !Physics.CheckBox(at + Vector3.UnitY * (HoversAt + RotorUp), new Vector3(RotorReach, 0.3f, RotorReach), Quaternion.Identity, Combatant.EnvMask)));
            var joined = roomy && Reaches(at, holdout);
            return new RopeCandidate(at, yaw, placed, joined, open, roomy, Maths.FlatDistance(at, holdout) < LateSquads.HoldoutRadius, fromPlayers, NearestGate(at, gates));
        }
    }

    /// <summary>Where a helicopter lets a boss down who comes by air in every case: beside the squad, else on the way from his gate to it, else before that gate.</summary>
    /// <param name="least">Metres to the nearest player.</param>
    public static Found InsertionPoint(IReadOnlyList<SpawnRegion> gates, Vector3 gate, float least)
    {
        if (RopePoint(gates, gate, least) is { } beside) return beside;
        var holdout = Holdout(gate);
        var way = SquadCentre(holdout) - gate;
        var (ahead, side) = (way.Flat().Direction(), Vector3.Cross(Vector3.UnitY, way.Flat().Direction()));
        for (var away = WayFrom; away >= WayTo; away -= WayStep)
            foreach (var aside in Asides)
            {
                var from = gate + ahead * away + side * aside + Vector3.UnitY * LookFrom;
                if (!Physics.Ray(from, -Vector3.UnitY, LookDown, Combatant.EnvMask, out var hit) || hit.Normal.Y < Steepest || MathF.Abs(hit.Point.Y - gate.Y) > LevelWith) continue;
                if (!Navigation.Sample(hit.Point, 2f, out var at) || MathF.Abs(at.Y - hit.Point.Y) > 1.5f || SpawnPockets.Contains(at)) continue;
                if (NearestPlayerSide(at, standingHumans: true) >= least && IsOpen(at) && HasAirRoom(at) && !RopeTransport.MeetsCable(at) && Reaches(at, holdout))
                    return new Found(at, RopeTransport.FreeYaw(at, YawTo(gate, holdout)), placed: false);
            }

        // Nearer to somebody than he would like is still better than through a roof.
        if (RopePoint(gates, gate) is { } near) return near;
        var exit = SpawnPockets.TryExit(gate, out var outside) ? outside : gate;
        return new Found(exit, RopeTransport.FreeYaw(exit, YawTo(exit, holdout)), placed: false);
    }

    /// <summary>While the map loads. Later a wreck may lie there, and that is nobody's fault.</summary>
    private static void TryRopeRows()
    {
        var (rows, holdout) = (LateMapData.For(Scenes.Active.Name)?.ropePoints ?? [], Holdout(default));
        Warn("rope point", rows.Count(row => !Stand(row, out var at) || !IsOpen(at) || !HasAirRoom(at) || !Reaches(at, holdout)), rows.Length);
    }

    /// <summary>The ground at one of the places around the squad, seen from above.</summary>
    private static Vector3? Under(Vector3 squad, int place)
    {
        var (ring, turn) = (place / PlacesARing, place % PlacesARing);
        var radius = Maths.Lerp(NearestRing, FarthestRing, ring / (Rings - 1f));
        var from = squad + Look.Yaw((0.5f * ring + turn) * 360f / PlacesARing).Forward() * radius + Vector3.UnitY * LookFrom;
        if (!Physics.Ray(from, -Vector3.UnitY, LookDown, Combatant.EnvMask, out var hit) || hit.Normal.Y < Steepest || MathF.Abs(hit.Point.Y - squad.Y) > LevelWith) return null;
        return Navigation.Sample(hit.Point, 2f, out var ground) && MathF.Abs(ground.Y - hit.Point.Y) <= 1.5f ? ground : null;
    }

    private static bool HasAirRoom(Vector3 at) =>
        !Physics.CheckBox(at + Vector3.UnitY * 1.1f, new Vector3(1.8f, 0.8f, 1.8f), Quaternion.Identity, Combatant.EnvMask)
        && !Physics.CheckSphere(at + Vector3.UnitY * HoversAt, RotorRoom, Combatant.EnvMask) && !RopeTransport.Crowded(at);
}
