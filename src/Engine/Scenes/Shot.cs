namespace Quellor.Engine;

/// <summary>
/// A small scene that shows one thing alone: the picture one looks at, the scene a test steps, the place to work on a feature.
/// <c>./shots name</c> renders it. Every subclass is found by itself.
/// </summary>
public abstract class Shot : SceneDefinition
{
    public virtual int Width => 1280;

    public virtual int Height => 720;

    /// <summary>
    /// Plays the scene and yields once for each picture to take, with the picture's own name ("" when there is only one).
    /// Between two yields, move time on with <see cref="Run"/>.
    /// </summary>
    public virtual IEnumerable<string> Play()
    {
        Run(0.1f);
        yield return "";
    }

    /// <summary>Steps the scene without drawing.</summary>
    protected static void Run(float seconds) => Loop.StepFor(seconds);
}
