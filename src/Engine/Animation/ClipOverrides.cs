namespace Quellor.Engine;

/// <summary>Other clips in place of a controller's own, by the name of the clip. Bodies of one kind share a set.</summary>
public sealed class ClipOverrides(string name = "")
{
    private readonly Dictionary<string, Clip> _clips = [];

    public string Name { get; } = name;

    /// <summary>The clip that plays in place of the one of this name; null gives the own one back.</summary>
    public Clip? this[string clip]
    {
        get => _clips.GetValueOrDefault(clip);
        set
        {
            if (value is null) _clips.Remove(clip);
            else _clips[clip] = value;
        }
    }

    internal Clip For(Clip clip) => _clips.GetValueOrDefault(clip.Name, clip);
}
