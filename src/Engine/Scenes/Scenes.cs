namespace Quellor.Engine;

/// <summary>The loaded scene, its objects, and the way to the next one.</summary>
public static class Scenes
{
    private static readonly Dictionary<string, Func<SceneDefinition>> Definitions = [];
    private static readonly List<SceneObject> Objects = [];
    private static readonly ComponentIndex Index = new();
    private static SceneLoad? _pending;
    private static int _lastHandle;

    public static Scene Active { get; private set; } = Scene.None;

    /// <summary>After everything was created, before the scene's first frame.</summary>
    public static event Action<Scene>? Loaded;

    /// <summary>Before the objects of the scene are destroyed.</summary>
    public static event Action<Scene>? Unloading;

    /// <summary>Every load passes here; replace it to hold a load back or to send it another way.</summary>
    public static Func<string, SceneLoad> Loader { get; set; } = Begin;

    /// <summary>The load on its way, or null.</summary>
    public static SceneLoad? Pending => _pending;

    public static void Define(string name, Func<SceneDefinition> create) => Definitions[name] = create;

    public static void Define<T>() where T : SceneDefinition, new() => Define(new T().Name, () => new T());

    public static bool IsDefined(string name) => Definitions.ContainsKey(name);

    /// <summary>Replaces the scene. The change happens between two frames, never inside a component's step.</summary>
    public static SceneLoad Load(string name) => Loader(name);

    /// <summary>The load itself, for a replaced <see cref="Loader"/> to call.</summary>
    public static SceneLoad Begin(string name)
    {
        var load = new SceneLoad(name);
        if (!Definitions.ContainsKey(name)) Fail(load, "there is no scene of that name");
        else _pending = load;
        return load;
    }

    /// <summary>Gives up the load on its way, if there is one: the scene that is there stays.</summary>
    public static void Stay()
    {
        if (_pending is { } load) load.Abandoned = true;
        _pending = null;
    }

    /// <summary>The first living component of this type, in scene order.</summary>
    public static T? FindFirst<T>(bool includeInactive = false) where T : class => Index.First<T>(includeInactive);

    /// <summary>Fills the caller's list with every living component of this type.</summary>
    public static void FindAll<T>(List<T> results, bool includeInactive = false) where T : class
    {
        results.Clear();
        Index.All(results, includeInactive);
    }

    public static List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        var results = new List<T>();
        Index.All(results, includeInactive);
        return results;
    }

    /// <summary>The first object of exactly this name, or null.</summary>
    public static SceneObject? FindObject(string name, bool includeInactive = false)
    {
        foreach (var candidate in Objects)
            if (candidate.Name == name && !candidate.Destroyed && (includeInactive || candidate.Active)) return candidate;
        return null;
    }

    /// <summary>Carries a pending load on. Called between frames.</summary>
    internal static void Advance()
    {
        if (_pending is not { } load) return;
        try
        {
            load.Preparation ??= Definitions[load.Name]().Prepare().GetEnumerator();
            if (load.Preparation.MoveNext())
            {
                load.Progress = Math.Clamp(load.Preparation.Current, 0f, 1f) * 0.9f;
                return;
            }

            load.Progress = 0.9f;
            if (!load.MayActivate) return;
            _pending = null;
            Replace(load.Name);
            load.Progress = 1f;
            load.Done = true;
        }
        catch (Exception fault)
        {
            if (ReferenceEquals(_pending, load)) _pending = null;
            Fail(load, fault.ToString());
        }
    }

    /// <summary>Runs a load to its end at once. For tests and tools; the game uses <see cref="Load"/>.</summary>
    public static void LoadNow(string name)
    {
        var load = Begin(name);
        while (!load.Done && load.Error is null) Advance();
        if (load.Error is not null) throw new InvalidOperationException(load.Error);
    }

    /// <summary>True while a scene is being built and woken: what comes now is part of the scenery.</summary>
    internal static bool Replacing { get; private set; }

    /// <summary>True only while a scene's own builder runs, not while its components wake.</summary>
    internal static bool IsBuilding { get; private set; }

    internal static void Register(SceneObject sceneObject)
    {
        sceneObject.SceneHandle = Active.Handle;
        Objects.Add(sceneObject);
    }

    internal static void Register(Component component) => Index.Add(component);

    internal static void Forget(SceneObject sceneObject) => IdOrder.Remove(Objects, sceneObject);

    internal static void Forget(Component component) => Index.Remove(component);

    internal static void Notify(Step step, bool value)
    {
        foreach (var component in FindAll<Component>())
            if (component.Running) component.Steps.Run(component, step, value);
    }

    private static void Replace(string name)
    {
        if (Active != Scene.None) Event.Raise(Unloading, Active, nameof(Unloading));
        DestroySceneObjects();
        Leftovers.Sweep();
        Active = new Scene(name, ++_lastHandle);
        Replacing = true;
        try
        {
            Building.Run(() => Build(Definitions[name]()));
        }
        finally
        {
            Replacing = false;
        }

        Event.Raise(Loaded, Active, nameof(Loaded));
    }

    private static void Build(SceneDefinition definition)
    {
        IsBuilding = true;
        try
        {
            definition.Build();
        }
        finally
        {
            IsBuilding = false;
        }
    }

    private static void DestroySceneObjects()
    {
        foreach (var sceneObject in Objects.ToArray())
            if (sceneObject.SceneHandle != 0 && !sceneObject.Destroyed) sceneObject.DestroyNow();
    }

    private static void Fail(SceneLoad load, string why)
    {
        load.Error = $"Scene \"{load.Name}\" can't be loaded: {why}";
        Log.Error($"[Scenes] {load.Error}");
    }

    [LoadHook(LoadPhase.StaticReset, -1000)]
    internal static void ResetStatics()
    {
        foreach (var sceneObject in Objects.ToArray())
            if (!sceneObject.Destroyed) sceneObject.DestroyNow();
        Objects.Clear();
        Index.Clear();
        _pending = null;
        Active = Scene.None;
        Loaded = null;
        Unloading = null;
        Loader = Begin;
    }
}
