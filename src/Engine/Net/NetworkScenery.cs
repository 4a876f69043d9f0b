namespace Quellor.Engine;

/// <summary>
/// The networked objects that a scene builds. Every peer builds them itself, in the same order, so a number names each of them.
/// </summary>
internal static class NetworkScenery
{
    private static readonly List<NetworkObject> Standing = [];

    /// <summary>Differs when two peers have built different scenes under one name.</summary>
    public static uint Hash { get; private set; }

    public static Items<NetworkObject> All => new(Standing);

    /// <summary>Nothing of it has been destroyed, or still has values of an earlier session.</summary>
    public static bool IsAsBuilt => Standing.TrueForAll(static one => one.Exists() && one.ObjectId == 0);

    public static NetworkObject? At(int index) => index < Standing.Count ? Standing[index].Live() : null;

    private static void Number(Scene scene)
    {
        Scenes.FindAll(Standing, includeInactive: true);
        // Not what objects of the scene spawned while they woke, nor prototypes that were built in passing.
        Standing.RemoveAll(one => !one.BuiltWithScene || one.Object.SceneHandle != scene.Handle);
        Standing.Sort((a, b) => a.Id.CompareTo(b.Id));
        for (var i = 0; i < Standing.Count; i++) Standing[i].SceneryIndex = i;
        Hash = StableHash.Of(string.Join("\n", Standing.Select(one => one.Name)));
        NetworkManager.Current?.Scenes.Stands(scene);
    }

    [LoadHook(LoadPhase.CodeLoaded, -100)]
    internal static void Watch() => Scenes.Loaded += Number;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Standing.Clear();
        Hash = 0;
    }
}
