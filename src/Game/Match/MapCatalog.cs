namespace Quellor;

/// <summary>One map of the game.</summary>
/// <param name="id">Lower case; looked up without regard to case.</param>
public sealed record MapInfo(string id, string sceneName)
{
    public bool InBuild => Scenes.IsDefined(sceneName);

    [Pending("Profile and ranks")]
    public bool Unlocked => id == MapCatalog.DefaultId;
}

/// <summary>All maps, in the order in which they open.</summary>
public static class MapCatalog
{
    public const string DefaultId = "zirodidez";

    public static readonly MapInfo[] All =
    [
        new("zirodidez", "Zirodidez"),
        new("redline",   "Redline"),
        new("dustline",  "Dustline"),
        new("rimeyard",  "Rimeyard"),
        new("chaffmoor", "Chaffmoor"),
        new("nightweir", "Nightweir"),
        new("stillcrane", "Stillcrane"),
        new("panefall",  "Panefall"),
        new("emberloft", "Emberloft"),
        new("kilnscar",  "Kilnscar"),
    ];

    public static MapInfo? Get(string? id) => Array.Find(All, map => map.id.Equals(id, StringComparison.OrdinalIgnoreCase));

    /// <summary>The map that this scene shows, or null for the menu and every other scene.</summary>
    public static MapInfo? ForScene(string? sceneName) => Array.Find(All, map => map.sceneName.Equals(sceneName, StringComparison.OrdinalIgnoreCase));

    /// <summary>The map of this id if it can be played, else the first one that can.</summary>
    public static MapInfo? Playable(string? id) =>
        Get(id) is { InBuild: true, Unlocked: true } wanted ? wanted : Array.Find(All, map => map is { InBuild: true, Unlocked: true });
}
