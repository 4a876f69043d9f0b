using System.Globalization;

namespace Quellor;

/// <summary>
/// Finds the places that late specials need: a pit for mortars, a point for ropes, a lane for a heavy gun. Those chosen by hand are tried against
/// the fight as it stands; where none will do, the ground is searched.
/// </summary>
public static partial class LateSpots
{
    private const int MaxCandidates = 40;

    /// <summary>Metres from which a bend of the way is a corner to watch, and not the doorway that one stands in.</summary>
    private const float CornerAway = 3f;

    private const float NoneNear = 999f;

    private static readonly NavigationPath Way = new();
    private static readonly HashSet<string> Warned = [];

    /// <param name="yaw">A pit's and a gun's front, or where the helicopter comes from.</param>
    /// <param name="placed">Chosen by hand.</param>
    public readonly record struct Found(Vector3 position, float yaw, bool placed)
    {
        public string How => placed ? "placed row" : "automatic";
    }

    /// <summary>Where the squad stands its ground.</summary>
    /// <param name="hint">For a map that doesn't say, without players.</param>
    public static Vector3 Holdout(Vector3 hint)
    {
        var at = GameSession.I.Live() is { playerSpawns: [var first, ..] } && first.Exists() ? first.Position
            : Combatant.PlayerSide.Find(body => body.isHuman).Live()?.Transform.Position ?? hint;
        return Navigation.Sample(at, 6f, out var ground) ? ground : at;
    }

    /// <summary>Metres over the ground, heights aside.</summary>
    public static float NearestPlayerSide(Vector3 point, bool standingHumans)
    {
        var least = NoneNear;
        foreach (var body in Combatant.PlayerSide)
            if (body.IsActive && !(standingHumans && (!body.isHuman || body.IsDowned))) least = Math.Min(least, Maths.FlatDistance(point, body.Transform.Position));
        return least;
    }

    /// <summary>Metres to the nearest gate, or to a place behind one.</summary>
    public static float NearestGate(Vector3 point, IReadOnlyList<SpawnRegion> gates)
    {
        var least = NoneNear;
        foreach (var gate in gates)
        {
            if (!gate.Exists()) continue;
            least = Math.Min(least, Maths.FlatDistance(point, gate.GatePosition));
            foreach (var place in gate.points)
                if (place.Exists()) least = Math.Min(least, Maths.FlatDistance(point, place.Position));
        }

        return least;
    }

    public static Vector3 SquadCentre(Vector3 holdout) =>
        Middle(static body => body is { isHuman: true, IsTargetable: true }) ?? Middle(static body => body.IsActive) ?? holdout;

    /// <summary>Metres on foot; -1 where no way leads.</summary>
    public static float PathLength(Vector3 from, Vector3 to) => Navigation.FindPath(from, to, Way) && Way.Status == PathStatus.Complete
        ? Way.Corners.Count < 2 ? Vector3.Distance(from, to) : Way.Length
        : -1f;

    /// <summary>Where somebody behind walls would first show up on his way here.</summary>
    public static Vector3 FirstCorner(Vector3 here, Vector3 his) =>
        Navigation.FindPath(here, his, Way) && Way.Corners.FindIndex(corner => Maths.FlatDistance(corner, here) > CornerAway) is >= 0 and var first ? Way.Corners[first] : his;

    /// <summary>One gets from here to the squad, or to where it makes its stand.</summary>
    public static bool Reaches(Vector3 point, Vector3 holdout) => Navigation.Sample(point, 2f, out var from)
        && ((Navigation.Sample(holdout, 3f, out var home) && Navigation.Joins(from, home)) || ReachesHuman(from));

    /// <summary>Who is down still counts: he may be helped up.</summary>
    public static bool ReachesHuman(Vector3 point)
    {
        if (!Navigation.Sample(point, 2f, out var from)) return false;
        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: true, IsActive: true } && Navigation.Sample(body.Transform.Position, 2f, out var to) && Navigation.Joins(from, to)) return true;
        return false;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Warned.Clear();
        _surveyed = int.MinValue;
        Pits.Clear();
    }

    private static Vector3? Middle(Predicate<Combatant> counts)
    {
        var (sum, count) = (Vector3.Zero, 0);
        foreach (var body in Combatant.PlayerSide)
            if (counts(body)) (sum, count) = (sum + body.Transform.Position, count + 1);
        return count > 0 ? sum / count : null;
    }

    private static float YawTo(Vector3 from, Vector3 to) => Maths.FlatDistance(from, to) > 0.1f ? Look.YawOf(to - from) : 0f;

    private static bool IsOpen(Vector3 ground) => !SkyCheck.Covered(ground);

    /// <summary>A row chosen by hand, on the ground if there is some.</summary>
    private static bool Stand(LateSpot row, out Vector3 at)
    {
        if (Navigation.Sample(row.Position, 3f, out at)) return true;
        at = row.Position;
        return false;
    }

    /// <summary>Once for each map and kind: rows that fail always should be mended.</summary>
    private static void Warn(string kind, int failed, int rows)
    {
        var scene = Scenes.Active.Name;
        if (failed == 0 || !Warned.Add($"{scene}/{kind}")) return;
        Log.Warn(string.Create(CultureInfo.InvariantCulture, $"[LateSpots] {scene}: {failed} of {rows} hand-placed {kind} spots failed their checks just now ")
            + "(off the NavMesh, under a roof, unreachable or too close to a player). If every one of them fails every time, fix the row in LateMapData.");
    }
}
