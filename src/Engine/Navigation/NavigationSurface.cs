namespace Quellor.Engine;

/// <summary>
/// Put one into a scene to have its navigation mesh built while it loads: right after the colliders are there,
/// and once more before the first frame should anything have added scenery meanwhile.
/// </summary>
[Order(update: -10_000)]
public sealed class NavigationSurface : Component
{
    /// <summary>The part of the world that can be walked on; null for everything that stands still.</summary>
    public Bounds? Area { get; set; }

    public NavigationSettings Settings { get; set; } = new();

    protected override void OnEnabled() => Navigation.Build(Area, Settings);

    protected override void OnStarted() => Navigation.Build(Area, Settings);

    protected override void OnDisabled() => Navigation.Clear();
}
