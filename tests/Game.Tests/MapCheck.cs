/*
 * Checks whether a loaded scene meets what a match expects of it and collects each failure as a
 * sentence in Faults. The constructor takes stock of the scene and picks the first player start as
 * _holdout, from which reachability is measured. All then runs the checks one after another and
 * returns the object itself, so a caller can go straight on to Faults. Most checks lean on the
 * probes Ground and Blocked, and the path searches share _path, whose content lasts only until the
 * next search.
 */
namespace Quellor.Game.Tests;

/// <summary>Goes over a loaded map as the match will use it, and names every place that it couldn't use.</summary>
internal sealed partial class MapCheck
{
    /// <summary>
    /// Inclusive: 128 breakable things pass, 129 are reported.
    /// </summary>
    private const int MostBreakables = 128;

    /// <summary>
    /// These fields are filled at construction, so the map must already be loaded and active. Gates
    /// and renderers are looked up once because several checks go through them again, the renderers
    /// for each place under open sky.
    /// </summary>
    private readonly string _map = Scenes.Active.Name;
    private readonly Vector3 _holdout;
    private readonly NavigationPath _path = new();
    private readonly List<SpawnRegion> _gates = Scenes.FindAll<SpawnRegion>();
    private readonly List<MeshRenderer> _renderers = Scenes.FindAll<MeshRenderer>();

    public MapCheck()
    {
        var spawns = GameSession.I!.playerSpawns;
        if (spawns.Length < 2) Faults.Add("Two players need a start each.");
        // Ground must lead from here to a place for it to count as reachable, so a badly placed
        // first start makes many other places fail too.
        if (spawns.Length > 0) _holdout = spawns[0].Position;
    }

    public List<string> Faults { get; } = [];

    /// <summary>
    /// Faults is never emptied, so a second call on the same object would list everything twice.
    /// </summary>
    public MapCheck All()
    {
        Match();
        Starts();
        Gates();
        Stations();
        Cover();
        FixedPlaces();
        Zone();
        Air();
        Landings();
        Names();
        Railings();
        foreach (var at in Footpaths.Closed()) Faults.Add($"Soldiers walk on at {at:0.0}, where a player is stopped.");
        // Traps are always reported; edges are dropped when the map's rules give a voidY. NaN
        // stands for no such height and equals nothing, not even itself, hence IsNaN.
        var (traps, edges) = Pitfalls.Find(_holdout);
        foreach (var at in traps) Faults.Add($"A player could get to {at:0.0}, but not away.");
        // Where a map names the height of its abyss, one may drop into it.
        if (!float.IsNaN(FallRules.ForMap(MapCatalog.Current?.id).voidY)) edges.Clear();
        foreach (var at in edges) Faults.Add($"Beside {at:0.0} a player could fall out of the map.");
        return this;
    }

    /// <summary>What every match looks for once.</summary>
    private void Match()
    {
        One<GameSession>(networked: true);
        One<WaveDirector>(networked: true);
        One<DestructibleManager>(networked: true);
        One<Economy>();
        One<MoodController>();
        // This one map is excused from the count; others need exactly one.
        if (_map != "Zirodidez") One<PlayArea>();
        // A missing manager counts as having no items, since its absence is already reported
        // above.
        var items = Scenes.FindFirst<DestructibleManager>()?.items ?? [];
        if (items.Length > MostBreakables) Faults.Add($"{items.Length} breakable things, more than {MostBreakables}");
        if (Scenes.FindFirst<MoodController>() is { } mood && !mood.moods.Any(one => one.name == mood.startMood)) Faults.Add($"No mood is called \"{mood.startMood}\".");

        void One<T>(bool networked = false) where T : Component
        {
            // The network test needs a single instance, so it is skipped when the count is wrong.
            // The NetworkObject must sit on the same object as the component.
            var found = Scenes.FindAll<T>();
            if (found.Count != 1) Faults.Add($"{found.Count} {typeof(T).Name}, not one");
            else if (networked && found[0].Object.Get<NetworkObject>() is null) Faults.Add($"{typeof(T).Name} isn't networked.");
        }
    }

    /// <summary>Players start here, come back here, and companions gather around them.</summary>
    private void Starts()
    {
        foreach (var spawn in GameSession.I!.playerSpawns) Ground(spawn.Object.Name, spawn.Position);
        var start = GameSession.I.playerSpawns[0];
        // The offsets are in the start's own space and turn with it. The search reaches 1.5 m, but
        // the ground found must still be within 0.25 m of the start's height.
        foreach (var aside in (ReadOnlySpan<Vector3>)[new(2.5f, 0f, 0f), new(-2.5f, 0f, 0f), new(0f, 0f, -2.5f)]) Ground($"beside the first start ({aside.X}, {aside.Z})", start.TransformPoint(aside), 1.5f);
    }

    private void Gates()
    {
        const float FromStart = 18f, Apart = 1.2f;
        if (_gates.Count is < 6 or > 8) Faults.Add($"{_gates.Count} gates, not 6 to 8");
        // Fewer distinct zones than gates means that at least two share one.
        if (_gates.DistinctBy(gate => gate.zone).Count() != _gates.Count) Faults.Add("Two gates have the same zone.");
        if (_gates.Count(gate => gate.openFromWave == 1) < 2) Faults.Add("The first wave comes through a single gate.");
        foreach (var region in _gates)
        {
            Ground($"gate {region.zone}", region.GatePosition);
            if (region.points.Length is < 4 or > 8) Faults.Add($"gate {region.zone}: {region.points.Length} places, not 4 to 8");
            for (var i = 0; i < region.points.Length; i++)
            {
                var (point, name) = (region.points[i].Position, $"{region.zone} {region.points[i].Object.Name}");
                Ground(name, point);
                foreach (var spawn in GameSession.I!.playerSpawns)
                {
                    // Looks from 1.6 m above the player's start to 1.2 m above the spawn point, so
                    // low cover that hides only the feet isn't enough.
                    if (Combatant.CanSee(spawn.Position + Vector3.UnitY * 1.6f, point + Vector3.UnitY * 1.2f)) Faults.Add($"{name}: seen from {spawn.Object.Name}");
                    if (Maths.FlatDistance(point, spawn.Position) < FromStart) Faults.Add($"{name}: too close to {spawn.Object.Name}");
                }

                // Comparing only with earlier points takes each pair once: four points give six
                // comparisons.
                for (var k = 0; k < i; k++)
                    if (Maths.FlatDistance(point, region.points[k].Position) < Apart) Faults.Add($"{name}: no room beside {region.points[k].Object.Name}");
                // An exit must exist and must itself lie outside the pockets, or soldiers would
                // still be inside after leaving.
                if (!SpawnPockets.TryExit(point, out var exit) || SpawnPockets.Contains(exit)) Faults.Add($"{name}: no way out of the room");
            }
        }
    }

    private void Stations()
    {
        var found = Scenes.FindAll<Armory>();
        // Going through the kinds rather than the stations also catches a kind that has no station
        // at all.
        foreach (var kind in Enum.GetValues<ArmoryKind>())
            if (found.Count(station => station.kind == kind) != 1) Faults.Add($"{found.Count(station => station.kind == kind)} stations for {kind}, not one");
        foreach (var station in found)
        {
            var (name, at) = ($"station {station.kind}", station.Transform.Position);
            // Where it stands, rounded to decimetres, is its name on the net: a shade more or less must not change it.
            if (OnEdge(at.X) || OnEdge(at.Z)) Faults.Add($"{name}: {at} lies between two decimetres");
            if (station.Object.Get<Collider>() is null) Faults.Add($"{name}: nothing to aim at");
            // The spot where a buyer stands, 1.15 m along the station's own Z axis; Landings
            // measures its walks to the same spot.
            var front = station.Transform.TransformPoint(new Vector3(0f, 0f, 1.15f));
            Ground($"in front of {name}", front, 0.3f);
            // The line starts 0.5 m ahead of the station's origin and rises from 1.2 to 1.6 m,
            // ending 2.4 m out at about eye height.
            if (Blocked(station.Transform.TransformPoint(new Vector3(0f, 1.2f, 0.5f)), station.Transform.TransformPoint(new Vector3(0f, 1.6f, 2.4f)), out var what)) Faults.Add($"{name}: hidden behind \"{what}\"");
        }

        // True within 1 cm of a rounding boundary: 2.35 gives 23.5, whose fraction 0.5 is on the
        // edge, while 2.31 gives 0.1 and isn't. The inner Abs makes negative coordinates behave
        // alike, as % keeps the sign.
        static bool OnEdge(float value) => MathF.Abs(MathF.Abs(value * 10f % 1f) - 0.5f) < 0.1f;
    }

    private void Cover()
    {
        const int Fewest = 100, Most = 300;
        // Both limits are allowed: 100 and 300 places pass.
        if (CoverPoint.All.Count is < Fewest or > Most) Faults.Add($"{CoverPoint.All.Count} places to take cover, not {Fewest} to {Most}");
        foreach (var point in CoverPoint.All)
            if (!point.IsHard) Faults.Add($"cover at {point.Transform.Position}: nothing solid in front");
    }

    /// <summary>Whoever leaves the zone is brought back, so all ground must lie in it.</summary>
    private void Zone()
    {
        if (!PlayZones.TryGet(_map, out var zone)) Faults.Add("The map has no play zone.");
        var pockets = _gates.ConvertAll(PlayZones.PocketOf);
        // Each corner of the navigation mesh must lie in the zone's rectangles or in some gate's
        // pocket. Triangles share corners, so Distinct keeps one position from being counted
        // repeatedly, and the result is a single fault with one example.
        var outside = Navigation.Triangles().Vertices.Where(corner => !PlayZones.InsideRects(zone, corner) && !pockets.Exists(pocket => PlayZones.In(pocket, corner, 0f))).Distinct().ToList();
        if (outside.Count > 0) Faults.Add($"ground outside the zone at {outside.Count} points, such as {outside[0]}");
    }

    /// <summary>Aircraft cross the map at 55 m.</summary>
    private void Air()
    {
        // Free leaves 7 m below the aircraft. Around spans a square of 400 m centred on the
        // origin, and a collider that only partly reaches into it counts.
        const float Free = 48f, Around = 200f;
        foreach (var collider in Scenes.FindAll<Collider>())
            if (collider.Bounds is var bounds && bounds.Max.Y > Free && bounds.Min.X < Around && bounds.Max.X > -Around && bounds.Min.Z < Around && bounds.Max.Z > -Around)
                Faults.Add($"\"{collider.Object.Name}\" reaches up to {bounds.Max.Y:0} m, where aircraft fly");
    }

    /// <summary>Whoever calls a team from where he buys it isn't left waiting for its soldiers.</summary>
    private void Landings()
    {
        const float Farthest = 60f;
        if (TeamLandings.Count == 0) Faults.Add("No helicopter can let a team down.");
        foreach (var at in Scenes.FindAll<Armory>().Select(station => station.Transform.TransformPoint(new Vector3(0f, 0f, 1.15f))))
        {
            var landing = TeamLandings.Find(at);
            // The limit applies to the path walked from the landing, not to the straight distance.
            // The order matters: Length means something only once the path is complete.
            if (!Navigation.Sample(at, 1f, out var home) || !Navigation.FindPath(landing.Ground, home, _path) || _path.Status != PathStatus.Complete || _path.Length > Farthest) Faults.Add($"A team called from {at:0.0} comes down at {landing.Ground:0.0}, {_path.Length:0} m away on foot.");
        }
    }

    /// <summary>Names tell what things are made of, those of groups last of all: one that says "Wood" would make everything in it wood.</summary>
    private void Names()
    {
        // Only roots without a collider and renderer of their own are taken as groups; a root that
        // has either is a thing and may be named after its material.
        foreach (var root in Scenes.FindAll<Collider>().Select(collider => collider.Transform.Root.Object).Distinct())
            if (root.Get<Collider>() is null && root.Get<MeshRenderer>() is null && SurfaceLookup.FromName(root.Name, out _)) Faults.Add($"The group \"{root.Name}\" is named like a material.");
        // Ground may be asphalt, which answers as concrete does, or wet.
        foreach (var collider in Scenes.FindAll<Collider>())
            if (!collider.IsTrigger && (Combatant.EnvMask & (1 << collider.Object.Layer)) != 0 && collider.Bounds.Size.Y > 1.05f && (!SurfaceLookup.TryClassify(collider, out var type) || type == SurfaceType.Water))
                Faults.Add($"\"{collider.Object.Name}\" stands there as if it were made of {(type == SurfaceType.Water ? "water" : "nothing in particular")}.");
        foreach (var language in (ReadOnlySpan<string>)["es", "ru", "en"])
        {
            // Knows is asked about the language chosen here, so this must come first. The choice
            // is shared state and stays at "en", the last in the list, after the check.
            Loc.Choice = language;
            foreach (var gate in _gates)
                if (!Loc.Knows(gate.landmark)) Faults.Add($"gate {gate.zone}: \"{gate.landmark}\" has no words in \"{language}\"");
        }
    }

    /// <summary>Soldiers know ledges, not railings: where ground goes on behind one, they walk through it, and players are caught.</summary>
    private void Railings()
    {
        const float Grain = 0.2f, Beside = 0.3f, Apart = 1.5f;
        // Kept across all bars, so hits closer than 1.5 m to a known one are merged even where two
        // railings meet.
        var found = new List<Vector3>();
        foreach (var bar in Scenes.FindAll<MeshCollider>())
        {
            if (bar.Object.Layer != GameLayers.PlayerClip) continue;
            var (low, high) = (bar.Bounds.Min, bar.Bounds.Max);
            // Samples start half a step outside the bounds: a bar from 0 to 1 is probed at -0.1,
            // 0.1 and so on up to 1.1, which also covers bars thinner than one step.
            for (var x = low.X - Grain * 0.5f; x <= high.X + Grain; x += Grain)
                for (var z = low.Z - Grain * 0.5f; z <= high.Z + Grain; z += Grain)
                    foreach (var across in (ReadOnlySpan<Vector3>)[Vector3.UnitX * Beside, Vector3.UnitZ * Beside])
                        foreach (var y in (ReadOnlySpan<float>)[low.Y, (low.Y + high.Y) * 0.5f])
                            if (Crossing(new Vector3(x, y, z), across) is { } at && !found.Exists(known => Vector3.Distance(known, at) < Apart)) found.Add(at);
        }

        foreach (var at in found) Faults.Add($"One walks through the railing at {at:0.0}.");

        static Vector3? Crossing(Vector3 at, Vector3 across)
        {
            // Both sides need ground, and the step between them must advance at least 0.3 m along
            // the probe: the full 0.6 m gives a dot product of 0.18 against the limit of 0.09.
            // This drops pairs that were both pulled to the same side.
            if (!Navigation.Sample(at - across, 0.5f, out var from) || !Navigation.Sample(at + across, 0.5f, out var to) || Vector3.Dot(to - from, across) < Beside * Beside) return null;
            // A hit here means that the navigation mesh ends between the two points, so soldiers
            // stop there as well.
            if (Navigation.Ray(from, to, out _)) return null;
            // Only a clip surface met half a metre above the ground makes this a crossing; the
            // point of contact is what gets reported.
            return Physics.Line(from + Vector3.UnitY * 0.5f, to + Vector3.UnitY * 0.5f, Layers.Mask("PlayerClip"), out var hit) ? hit.Point : null;
        }
    }
}
