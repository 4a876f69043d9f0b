namespace Quellor.Engine;

/// <summary>
/// A scene written in code. <see cref="Build"/> creates its objects; their components wake when it has ended.
/// </summary>
public abstract class SceneDefinition
{
    /// <summary>The name by which the scene is loaded.</summary>
    public abstract string Name { get; }

    /// <summary>
    /// Work that may be spread over frames while the old scene is still shown, such as making textures.
    /// Yields its progress from 0 to 1; between two yields one frame passes.
    /// </summary>
    public virtual IEnumerable<float> Prepare() => [];

    public abstract void Build();
}

/// <summary>A loaded scene. Every load, also of the same scene, has a handle of its own, which is never 0 or negative.</summary>
public sealed record Scene(string Name, int Handle)
{
    public static readonly Scene None = new("", 0);
}

/// <summary>A scene load on its way.</summary>
public sealed class SceneLoad(string name)
{
    public string Name { get; } = name;

    /// <summary>From 0 to 1; 0.9 means that only the building itself is left.</summary>
    public float Progress { get; internal set; }

    public bool Done { get; internal set; }

    /// <summary>Why the load failed, or null.</summary>
    public string? Error { get; internal set; }

    /// <summary>Nobody wants to go there any more.</summary>
    public bool Abandoned { get; internal set; }

    /// <summary>While false, a prepared scene waits before it replaces the old one.</summary>
    public bool MayActivate { get; set; } = true;

    internal IEnumerator<float>? Preparation { get; set; }
}
