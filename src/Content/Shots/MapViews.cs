namespace Quellor.Content;

/// <summary>A map alone, before anybody comes: views of its own, then every start, station and gate. Derive one for each map.</summary>
public abstract class MapViews(SceneDefinition map) : Shot
{
    protected const float EyeHeight = 1.65f;

    private Camera _eyes = null!;

    public override string Name => map.Name.ToLowerInvariant();

    /// <summary>The four stills of its intro first, then whatever else shows it well.</summary>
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
        for (var i = 0; Scenes.FindObject($"PlayerSpawn_{i}") is { } start; i++)
            yield return View($"start{i}", start.Transform.Position + Vector3.UnitY * EyeHeight, start.Transform.TransformPoint(new Vector3(0f, EyeHeight, 5f)), 70f);
        foreach (var station in Scenes.FindAll<Armory>())
            yield return View($"station-{station.kind}", station.Transform.TransformPoint(new Vector3(0.9f, EyeHeight, 2.3f)), station.Transform.TransformPoint(new Vector3(0f, 1.3f, 0f)), 60f);
        foreach (var region in Scenes.FindAll<SpawnRegion>())
        {
            var gate = region.gate!;
            var from = gate.TransformPoint(new Vector3(3.5f, EyeHeight, 9f));
            if (Physics.CheckSphere(from, 0.5f, Physics.Everything)) from = gate.TransformPoint(new Vector3(-4f, EyeHeight, 9f));
            yield return View($"gate-{region.zone}", from, gate.TransformPoint(new Vector3(0f, 1.6f, 0f)), 70f);
        }
    }

    internal string View(string name, Vector3 from, Vector3 to, float field)
    {
        _eyes.Transform.Position = from;
        _eyes.Transform.LookAt(to);
        _eyes.FieldOfView = field;
        Run(0.05f);
        return name;
    }
}
