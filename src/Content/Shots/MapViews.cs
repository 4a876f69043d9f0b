/*
 * Photographs a finished map with nobody in it. Build builds the map, switches off its session and
 * wave director and adds a camera; Play shows the Stills of the derived class, then finds starts,
 * armories and spawn regions in the scene and works out a view for each. Each picture goes through
 * View, which needs the camera from Build. Stills must hold at least five entries, since Portrait
 * takes the first and the fifth.
 */
namespace Quellor.Content;

/// <summary>A map alone, before anybody comes: views of its own, then every start, station and gate. Derive one for each map.</summary>
public abstract class MapViews(SceneDefinition map) : Shot
{
    protected const float EyeHeight = 1.65f;

    private Camera _eyes = null!;

    public override string Name => map.Name.ToLowerInvariant();

    public string MapName => map.Name;

    /// <summary>From above, and as one sees it on foot.</summary>
    internal (string Name, Vector3 From, Vector3 To, float Field)[] Portrait => [Stills[0], Stills[4]];

    /// <summary>The four stills of its briefing first, then whatever else shows it well.</summary>
    protected abstract (string Name, Vector3 From, Vector3 To, float Field)[] Stills { get; }

    public override IEnumerable<float> Prepare() => map.Prepare();

    public override void Build()
    {
        map.Build();
        Scenes.FindFirst<GameSession>(includeInactive: true)?.Object.SetActive(false);
        Scenes.FindFirst<WaveDirector>(includeInactive: true)?.Object.SetActive(false);
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.Priority = 100);
    }

    public override IEnumerable<string> Play()
    {
        Run(0.5f);
        foreach (var (name, from, to, field) in Stills) yield return View(name, from, to, field);
        // Counts up until a number is missing: with PlayerSpawn_0, _1 and _3 in the scene, only
        // the first two are shown.
        for (var i = 0; Scenes.FindObject($"PlayerSpawn_{i}") is { } start; i++)
            yield return View($"start{i}", start.Transform.Position + Vector3.UnitY * EyeHeight, start.Transform.TransformPoint(new Vector3(0f, EyeHeight, 5f)), 70f);
        foreach (var station in Scenes.FindAll<Armory>())
        {
            var from = station.Transform.TransformPoint(new Vector3(0.9f, EyeHeight, 2.3f));
            // If anything is within 0.4 of the first place, the camera goes to the other side of
            // the station. That second place is not tested.
            if (Physics.CheckSphere(from, 0.4f, Physics.Everything)) from = station.Transform.TransformPoint(new Vector3(-0.7f, EyeHeight, 2.3f));
            yield return View($"station-{station.kind}", from, station.Transform.TransformPoint(new Vector3(0f, 1.3f, 0f)), 60f);
        }

        foreach (var region in Scenes.FindAll<SpawnRegion>())
        {
            var gate = region.gate!;
            yield return View($"gate-{region.zone}", Before(gate), gate.TransformPoint(new Vector3(0f, 1.6f, 0f)), 70f);
        }
    }

    /// <summary>A few steps in front of a gate, on the side where more room is.</summary>
    private static Vector3 Before(Transform gate)
    {
        const float Away = 9f, FromWall = 0.8f;
        // The gate's own position is the answer if no way offers more than 1 of room.
        var (best, most) = (gate.Position, 0f);
        foreach (var aside in (ReadOnlySpan<float>)[3.5f, -4f, 0f])
        {
            var start = gate.TransformPoint(new Vector3(0f, EyeHeight, 0.6f));
            var way = gate.TransformPoint(new Vector3(aside, EyeHeight, Away)) - start;
            // A ball of 0.4 is sent along the way instead of a thin ray, so that the camera does
            // not end up brushing a wall. After a hit it stops FromWall short of it.
            var room = Physics.SphereCast(start, 0.4f, way.Direction(), way.Length(), Physics.Everything, out var hit) ? hit.Distance - FromWall : way.Length();
            // A later way must beat the best by more than 1, which favours the earlier ones. At
            // scale 1 the free lengths are 9.1, 9.3 and 8.4, so in the open the first wins; if it
            // is blocked at 5 it has 4.2, and a free second way takes over.
            if (room > most + 1f) (best, most) = (start + way.Direction() * room, room);
        }

        return best;
    }

    internal string View(string name, Vector3 from, Vector3 to, float field)
    {
        _eyes.Watch(from, to, field);
        Run(0.05f);
        return name;
    }
}
