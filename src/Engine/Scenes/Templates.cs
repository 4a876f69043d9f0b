namespace Quellor.Engine;

/// <summary>
/// A thing that can be made many times. Its builder fills one inactive prototype, which can be read and listed,
/// and runs again for every spawn.
/// </summary>
public sealed class Template(string name, Action<SceneObject> build)
{
    private SceneObject? _prototype;

    public string Name { get; } = name;

    /// <summary>Stable across builds and machines: peers name templates by it.</summary>
    public uint Hash { get; } = StableHash.Of(name);

    /// <summary>The inactive example. Read it, never change it.</summary>
    public SceneObject Prototype
    {
        get
        {
            if (_prototype.Exists()) return _prototype;
            _prototype = new SceneObject(Name) { SceneHandle = 0 };
            _prototype.SetActive(false);
            build(_prototype);
            _prototype.Persist();
            return _prototype;
        }
    }

    /// <summary>Makes a new one at this pose. Its components have been created and enabled when this returns.</summary>
    public SceneObject Spawn(Vector3 position = default, Quaternion? rotation = null, Transform? parent = null)
    {
        SceneObject made = null!;
        Building.Run(() =>
        {
            made = new SceneObject(Name, parent) { Template = this };
            made.Transform.SetPose(position, rotation ?? Quaternion.Identity);
            build(made);
        });
        return made;
    }
}

/// <summary>All templates, by name.</summary>
public static class Templates
{
    private static readonly Dictionary<string, Template> ByName = [];
    private static readonly List<(string Family, bool Whole, Func<string, Action<SceneObject>> Build)> StandIns = [];

    public static IReadOnlyCollection<Template> All => ByName.Values;

    public static Template Define(string name, Action<SceneObject> build) => ByName[name] = new Template(name, build);

    /// <summary>What takes the place of models that are missing.</summary>
    /// <param name="family">How their names begin. The first that fits counts.</param>
    /// <param name="build">Gives the builder for a missing name.</param>
    /// <param name="whole">It is the whole name of one model.</param>
    public static void StandIn(string family, Func<string, Action<SceneObject>> build, bool whole = false) => StandIns.Add((family, whole, build));

    /// <summary>A template, or what stands in for it; null when nothing does.</summary>
    public static Template? Find(string name)
    {
        if (ByName.TryGetValue(name, out var known)) return known;
        foreach (var (family, whole, build) in StandIns)
        {
            if (whole ? name != family : !name.StartsWith(family, StringComparison.Ordinal)) continue;
            Log.Warn($"[Art] The model \"{name}\" is missing: a plain one takes its place.");
            return Define(name, build(name));
        }

        return null;
    }

    /// <summary>For trials: as if nobody had ever made it.</summary>
    public static bool Remove(string name) => ByName.Remove(name);

    public static Template? Find(uint hash)
    {
        foreach (var template in ByName.Values)
            if (template.Hash == hash) return template;
        return null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        ByName.Clear();
        StandIns.Clear();
    }
}
