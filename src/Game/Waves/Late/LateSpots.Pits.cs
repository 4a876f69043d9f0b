namespace Quellor;

// Pits lie far from everybody, so the whole map is looked through for them. That is done while it loads; later only players have moved, or set something up.
public static partial class LateSpots
{
    private const int AutoSamples = 220;
    private const float RoomRadius = 1.6f;

    /// <summary>Metres from the middle of a pit to whatever else stands there: sandbags go all around it.</summary>
    private const float Dug = 2.5f;

    private static readonly List<PitCandidate> Pits = new(MaxCandidates);
    private static int _surveyed = int.MinValue;

    /// <summary>Where a mortar team can shell the squad from, if anywhere.</summary>
    public static Found? MortarPit(IReadOnlyList<SpawnRegion> gates, Vector3 hint)
    {
        Survey(gates, hint);
        Span<PitCandidate> now = stackalloc PitCandidate[Pits.Count];
        for (var i = 0; i < now.Length; i++) now[i] = Pits[i] with { fromPlayers = AirSpace.IsTaken(Pits[i].at, Dug) ? 0f : NearestPlayerSide(Pits[i].at, standingHumans: false) };
        Warn("mortar pit", Pits.FindAll(static pit => pit is { placed: true } and not { onNav: true, openSky: true, reachable: true }).Count, Pits.FindAll(static pit => pit.placed).Count);
        return LateSquadRules.ChoosePit(now) is >= 0 and var best ? new Found(now[best].at, now[best].yaw, now[best].placed) : null;
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookMaps() => MapCatalog.WhenLoaded(static _ => Explore());

    private static void Explore()
    {
        Survey([.. Scenes.FindAll<SpawnRegion>()], Vector3.Zero);
        TryRopeRows();
    }

    private static void Survey(IReadOnlyList<SpawnRegion> gates, Vector3 hint)
    {
        if (_surveyed == Scenes.Active.Handle) return;
        _surveyed = Scenes.Active.Handle;
        Pits.Clear();
        var holdout = Holdout(hint);
        foreach (var row in LateMapData.For(Scenes.Active.Name)?.mortarPits ?? [])
        {
            var onNav = Stand(row, out var at);
            Pits.Add(Judge(at, placed: true, onNav, onNav && IsOpen(at)));
        }

        foreach (var at in Farthest(holdout, MaxCandidates - Pits.Count)) Pits.Add(Judge(at, placed: false, onNav: true, openSky: true));

        PitCandidate Judge(Vector3 at, bool placed, bool onNav, bool openSky)
        {
            var walk = onNav ? PathLength(holdout, at) : -1f;
            return new PitCandidate(at, YawTo(at, holdout), placed, onNav, openSky, walk >= 0f, walk >= 0f ? walk : Maths.FlatDistance(at, holdout), NoneNear, NearestGate(at, gates));
        }
    }

    /// <summary>Open ground with room for a team, as far from the holdout as there is.</summary>
    private static IEnumerable<Vector3> Farthest(Vector3 holdout, int most)
    {
        var ground = Navigation.Triangles();
        var places = new List<Vector3>();
        for (var i = 0; i < ground.Count; i += Math.Max(1, ground.Count / AutoSamples))
            if (Navigation.Sample(ground.Center(i), 1.5f, out var at) && Maths.FlatDistance(at, holdout) >= LateSquads.PitMinFromPlayers - 0.5f && IsOpen(at) && HasRoom(at)) places.Add(at);
        return places.OrderByDescending(at => Maths.FlatDistance(at, holdout)).Take(most);
    }

    private static bool HasRoom(Vector3 at)
    {
        for (var angle = 0f; angle < 360f; angle += 60f)
            if (!Navigation.Sample(at + Look.Yaw(angle).Forward() * RoomRadius, 0.8f, out var rim) || MathF.Abs(rim.Y - at.Y) > 0.5f) return false;
        return !Physics.CheckBox(at + Vector3.UnitY * 1.1f, new Vector3(1.4f, 0.7f, 1.4f), Quaternion.Identity, Combatant.EnvMask);
    }
}
