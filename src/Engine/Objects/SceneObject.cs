namespace Quellor.Engine;

/// <summary>
/// A named place in the scene that carries components. Its pose and its parent live in <see cref="Transform"/>.
/// </summary>
public sealed class SceneObject : EngineObject
{
    private static int _count;

    private readonly List<Component> _components = [];
    private bool _activeSelf = true;
    private int _layer;

    public SceneObject(string name = "Object", Transform? parent = null)
    {
        Name = name;
        Transform = new Transform(this);
        Scenes.Register(this);
        if (parent.Exists()) Transform.SetParent(parent, keepWorld: false);
    }

    /// <summary>For modules that keep layers in tables of their own.</summary>
    internal static Action<SceneObject>? LayerChanged { get; set; }

    [Live]
    public Transform Transform { get; }

    /// <summary>Which object of this run it is, from 1. Equal runs number theirs equally, so chance may follow it; an <see cref="EngineObject.Id"/> is another each time.</summary>
    public int Number { get; } = Diorama.Current?.Count() ?? ++_count;

    /// <summary>Index into <see cref="Layers"/>. Not inherited: see <see cref="SetLayer"/> for whole subtrees.</summary>
    public int Layer
    {
        get => _layer;
        set
        {
            if (_layer == value) return;
            _layer = value;
            LayerChanged?.Invoke(this);
        }
    }

    /// <summary>A free word to find special objects by, such as "Main" for the main camera.</summary>
    public string Tag { get; set; } = "";

    /// <summary>The handle of the scene that owns this object, or 0 when it outlives scene loads.</summary>
    public int SceneHandle { get; internal set; }

    /// <summary>The small world that it belongs to, or null for the scene.</summary>
    [Live]
    internal Diorama? Diorama { get; private set; }

    /// <summary>What this was spawned from, or null.</summary>
    public Template? Template { get; internal init; }

    /// <summary>Runs when the object is about to be destroyed, while all of it still exists.</summary>
    internal Action? BeforeEnd { get; set; }

    /// <summary>This object's own switch, whatever its parents say.</summary>
    public bool ActiveSelf => _activeSelf;

    /// <summary>True when this object and all its parents are switched on.</summary>
    public bool Active { get; private set; } = true;

    /// <summary>Counts activations, so that a sequence can tell a short switch-off from none.</summary>
    internal int ActivationStamp { get; private set; }

    public Items<Component> Components => new(_components);

    /// <summary>
    /// Adds a component. On an active object its creation and enable steps have run when this returns;
    /// under an inactive one they run on activation; while a scene or template is built, after the build.
    /// </summary>
    public T Add<T>() where T : Component, new() => (T)Add(new T());

    /// <summary>Adds a component after <paramref name="setUp"/> has filled its fields, so that its creation step sees them.</summary>
    public T Add<T>(Action<T> setUp) where T : Component, new()
    {
        var component = new T();
        setUp(component);
        return (T)Add(component);
    }

    private Component Add(Component component)
    {
        component.Attach(this);
        _components.Add(component);
        Scenes.Register(component);
        if (!Building.Defer(component)) component.Refresh();
        return component;
    }

    /// <summary>The first component of this type (or interface) on this object, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in _components)
            if (component is T match && !component.Destroyed) return match;
        return null;
    }

    public bool TryGet<T>([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? found) where T : class
    {
        found = Get<T>();
        return found is not null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>Looks on this object, then upwards through its parents.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (Transform? at = Transform; at is not null; at = at.Parent)
            if (at.Object.Get<T>() is { } match) return match;
        return null;
    }

    /// <summary>The first match on this object or below it, depth first.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !Active) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in Transform.Children)
            if (child.Object.GetInChildren<T>(includeInactive) is { } match) return match;
        return null;
    }

    /// <summary>Appends every match on this object and below it, depth first, to the caller's list.</summary>
    public void GetInChildren<T>(List<T> results, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !Active) return;
        foreach (var component in _components)
            if (component is T match && !component.Destroyed) results.Add(match);
        for (var i = 0; i < Transform.Children.Count; i++)
            Transform.Children[i].Object.GetInChildren(results, includeInactive);
    }

    public void SetActive(bool active)
    {
        if (_activeSelf == active) return;
        _activeSelf = active;
        RefreshActive();
    }

    /// <summary>Puts this object and everything below it on one layer.</summary>
    public void SetLayer(int layer)
    {
        Layer = layer;
        foreach (var child in Transform.Children) child.Object.SetLayer(layer);
    }

    /// <summary>Keeps this object, and what hangs below it, through scene loads.</summary>
    public SceneObject Persist()
    {
        Transform.SetParent(null, keepWorld: true);
        SetSceneHandle(0);
        return this;
    }

    /// <summary>Destroys at the end of the frame, or after some seconds of game time. Until then the object still exists.</summary>
    public void Destroy(float after = 0f) => Destruction.Later(this, after);

    /// <summary>Destroys before this call returns.</summary>
    public void DestroyNow() => Destruction.Now(this);

    internal void SetSceneHandle(int handle)
    {
        SceneHandle = handle;
        foreach (var child in Transform.Children) child.Object.SetSceneHandle(handle);
    }

    /// <summary>Whoever is the root of one keeps it.</summary>
    internal void SetDiorama(Diorama? diorama)
    {
        if (ReferenceEquals(Diorama, diorama) || ReferenceEquals(Diorama?.Object, this)) return;
        var before = Diorama;
        Diorama = diorama;
        foreach (var component in _components) component.ChangeTime(before);
        foreach (var child in Transform.Children) child.Object.SetDiorama(diorama);
    }

    internal void Remove(Component component) => _components.Remove(component);

    /// <summary>After the end. Somebody may hold this for long, and must not hold a whole match with it.</summary>
    internal void LetGo()
    {
        _components.Clear();
        _components.TrimExcess();
        BeforeEnd = null;
    }

    internal void RefreshActive()
    {
        var active = _activeSelf && (Transform.Parent?.Object.Active ?? true);
        if (active == Active) return;
        Active = active;
        if (active) ActivationStamp++;
        // By index: a step may add components or children while we walk.
        for (var i = 0; i < _components.Count; i++)
            if (!Building.Defer(_components[i])) _components[i].Refresh();
        for (var i = 0; i < Transform.Children.Count; i++) Transform.Children[i].Object.RefreshActive();
    }

    [LoadHook(LoadPhase.StaticReset, 1_000)]
    internal static void ResetStatics() => _count = 0;
}
