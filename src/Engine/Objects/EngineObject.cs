using System.Diagnostics.CodeAnalysis;

namespace Quellor.Engine;

/// <summary>
/// Anything the engine can destroy while the game still holds a reference to it: scene objects,
/// components, meshes, textures. A destroyed one reads as missing: ask <c>x.Exists()</c>, never <c>x == null</c>.
/// </summary>
public abstract class EngineObject
{
    private static int _lastId;

    /// <summary>Positive, and never given out twice in one process, so it may key maps and caches.</summary>
    public int Id { get; } = Interlocked.Increment(ref _lastId);

    public string Name { get; set; } = "";

    /// <summary>True from the moment of destruction on. Prefer <see cref="Existence.Exists"/>.</summary>
    public bool Destroyed { get; internal set; }

    /// <summary>Its last steps run. Whoever destroys it once more from there changes nothing.</summary>
    internal bool Ending { get; set; }

    public override string ToString() => $"{GetType().Name} \"{Name}\"{(Destroyed ? " (destroyed)" : "")}";
}

/// <summary>The two questions one asks of a reference that may have been destroyed in the meantime.</summary>
public static class Existence
{
    /// <summary>False for null and for everything that was destroyed.</summary>
    public static bool Exists([NotNullWhen(true)] this EngineObject? target) => target is not null && !target.Destroyed;

    /// <summary>The object itself, or null when it is gone: <c>enemy.Live()?.Name</c>.</summary>
    public static T? Live<T>(this T? target) where T : EngineObject => target is not null && !target.Destroyed ? target : null;
}
