namespace Quellor.Engine;

/// <summary>Lays a profile over the picture while it runs. Higher priorities have the last word, by their weight.</summary>
public sealed class PostVolume : Component
{
    private static readonly List<PostVolume> All = [];

    public PostProfile? Profile { get; set; } = new();

    public float Priority
    {
        get;
        set
        {
            field = value;
            if (All.Remove(this)) Insert();
        }
    }

    /// <summary>0 to 1.</summary>
    public float Weight { get; set; } = 1f;

    internal static PostSettings Blend()
    {
        var settings = PostSettings.Neutral;
        foreach (var volume in All)
            if (volume.Weight > 0f && volume.Profile is { } profile) settings.Add(profile, Math.Min(volume.Weight, 1f));
        return settings;
    }

    protected override void OnEnabled() => Insert();

    protected override void OnDisabled() => All.Remove(this);

    private void Insert()
    {
        var at = 0;
        while (at < All.Count && All[at].Priority <= Priority) at++;
        All.Insert(at, this);
    }

    [LoadHook(LoadPhase.StaticReset, 50)]
    internal static void ResetStatics() => All.Clear();
}
